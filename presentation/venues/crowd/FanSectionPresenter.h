#pragma once

#include <utility>
#include <vector>

#include "engine/core/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "gameplay/core/MatchEventLog.h"
#include "presentation/venues/crowd/FanStands.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

class LiveMatch;

/// The supporters of both teams, who live with the match.
class FanSectionPresenter final : public engine::Component, public gameplay::IMatchEventSink {
public:
    /// Fills the stands. The match must outlive the node.
    static FanSectionPresenter& Create(engine::Node& hall, gameplay::MatchSimulation& match,
                                       const engine::Color& nearKit, const engine::Color& farKit);

    FanSectionPresenter(gameplay::MatchSimulation& match, const LiveMatch* runner,
                        std::vector<FanStands::Section> stands)
        : _match(match), _runner(runner), _stands(std::move(stands)) {}

    int Sections() const { return static_cast<int>(_stands.size()); }
    /// People, in all stands.
    int Supporters() const;
    bool Celebrating() const { return Envelope() > 0.0f; }
    /// How much that side's supporters cheer now, 0 to 1.
    float Cheer(gameplay::TeamSide side) const { return side == _cheering ? Envelope() : 0.0f; }

    void Publish(const gameplay::MatchEventPtr& event) override;

protected:
    void OnCreated() override;
    void OnLateTick() override;

private:
    float Envelope() const;

    gameplay::MatchSimulation& _match;
    /// Null outside a runner.
    const LiveMatch* _runner;
    std::vector<FanStands::Section> _stands;
    gameplay::TeamSide _cheering = gameplay::TeamSide::Near;
    // In the match's time.
    float _cheerFrom = -100.0f;
    float _cheerUntil = -100.0f;
    /// The last cheer never ends.
    bool _matchWon = false;
    base::Subscription _listening;
};

} // namespace presentation
