#pragma once

#include <memory>
#include <vector>

#include "engine/models/PoseMixer.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "gameplay/core/MatchEventLog.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

class LiveMatch;

/// Makes the hall's modelled spectators cheer after each rally, until the next serve is prepared.
class CrowdPresenter final : public engine::Component, public gameplay::IMatchEventSink {
public:
    /// The name of those who cheer.
    static constexpr const char* CheeringAnchor = "Downloaded Female_Sitting_Cheering";

    /// Once the hall is dressed: who is hidden by then never cheers. The match must outlive the node.
    static CrowdPresenter& Create(engine::Node& hall, gameplay::MatchSimulation& match);

    CrowdPresenter(gameplay::MatchSimulation& match, const LiveMatch* runner);

    bool ClipAvailable() const { return _clip != nullptr; }
    /// Spectators who play the clip.
    int AnimatedFigures() const { return static_cast<int>(_figures.size()); }
    /// Spectators who hop instead, because there is no clip or they have no bones.
    int BobbingFigures() const { return static_cast<int>(_bobbers.size()); }
    bool Reacting() const;

    void Publish(const gameplay::MatchEventPtr& event) override;

protected:
    void OnCreated() override;
    void OnLateTick() override;

private:
    struct Bobber {
        engine::Ref<engine::Node> Body;
        engine::Vec3 Rest;
    };

    void Bind(engine::Node& anchor);
    void Stop();

    gameplay::MatchSimulation& _match;
    /// Null outside a runner.
    const LiveMatch* _runner;
    std::shared_ptr<const engine::Clip> _clip;
    std::vector<engine::PoseMixer> _figures;
    std::vector<Bobber> _bobbers;
    /// Match time.
    float _playUntil = -1.0f;
    float _lastSim = 0.0f;
    /// Seconds that the reaction has played.
    float _played = 0.0f;
    base::Subscription _listening;
};

} // namespace presentation
