#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "gameplay/core/MatchEventLog.h"
#include "gameplay/core/RallyResult.h"
#include "gameplay/core/TeamSide.h"
#include "presentation/athletes/courtside/CourtsideClips.h"
#include "presentation/athletes/courtside/CourtsideFigure.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

/// The first referee on his stand, opposite the benches, and a coach before each bench. They begin as figures of boxes;
/// in each of the next frames one of them gets his modelled body.
class CourtsidePresenter final : public engine::Component, public gameplay::IMatchEventSink {
public:
    static constexpr engine::Vec3 RefereeStand{-5.85f, 0.0f, 0.0f};

    /// The match must outlive the node.
    static CourtsidePresenter& Create(engine::Node& hall, gameplay::MatchSimulation& match,
                                      std::optional<engine::Color> nearKit, std::optional<engine::Color> farKit);

    /// `courtside` is the node to which the presenter is about to be added.
    CourtsidePresenter(engine::Node& courtside, gameplay::MatchSimulation& match, std::optional<engine::Color> nearKit,
                       std::optional<engine::Color> farKit);

    /// Once a frame.
    void Sync(float simTime, bool reducedMotion);
    void Publish(const gameplay::MatchEventPtr& event) override;

    RefereeSignal Signal() const { return _signal; }
    /// Who scored, while the point is shown.
    std::optional<gameplay::TeamSide> CelebratingTeam() const { return _celebrating; }

    /// The clip that the referee plays; empty for none.
    std::string_view OfficialClip() const { return _official.Clip ? _official.Clip->Name() : std::string_view(); }

    engine::Node& NearCoach() const { return _near.Root(); }
    engine::Node& FarCoach() const { return _far.Root(); }
    engine::Node& Referee() const { return _referee.Root(); }
    engine::Node& Stand() const { return _stand; }

    /// What the referee shows after the point itself.
    static RefereeSignal SignalFor(gameplay::RallyEndReason reason);

protected:
    void OnCreated() override;

private:
    struct Wardrobe;
    CourtsidePresenter(engine::Node& courtside, gameplay::MatchSimulation& match, const Wardrobe& wardrobe,
                       engine::Color nearKit, engine::Color farKit);

    engine::Routine BringBodies();
    RefereeSignal SignalAt(float simTime) const;
    /// A clip, and the seconds since its start.
    struct Official {
        std::shared_ptr<const engine::Clip> Clip;
        float Age = 0.0f;
    };
    Official OfficialAt(float simTime) const;
    void FollowMatch(float simTime);
    /// Everybody, also in a pause: a body that was just made has no pose yet.
    void PoseAnew();
    void SyncReferee(float simTime, bool reducedMotion);
    void SyncCoaches(float simTime, bool reducedMotion);

    gameplay::MatchSimulation& _match;
    engine::Node& _stand;
    CourtsideFigure _referee;
    CourtsideFigure _near;
    CourtsideFigure _far;
    const engine::Color _nearKit;
    const engine::Color _farKit;
    /// Null until they are loaded.
    std::shared_ptr<const CourtsideClips> _clips;

    /// Of the last rally, until the next serve.
    std::optional<gameplay::RallyResult> _result;
    std::int32_t _lastRally = -1;
    gameplay::TeamSide _server = gameplay::TeamSide::Near;
    // In the match's time.
    float _rallyAt = 0.0f;
    float _serveAt = -100.0f;

    RefereeSignal _signal = RefereeSignal::Idle;
    Official _official;
    std::optional<gameplay::TeamSide> _celebrating;
    base::Subscription _listening;
};

} // namespace presentation
