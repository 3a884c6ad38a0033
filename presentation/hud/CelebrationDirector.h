#pragma once

#include <cstdint>
#include <optional>

#include "gameplay/core/MatchEventLog.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace presentation {

enum class Celebration : std::int32_t {
    None = 0,
    HighFives = 1,
    DoubleHighFives = 2,
    Circle = 3,
    Cheer = 4,
    JumpingCheer = 5,
    MatchWon = 6,
};

/// How a point is celebrated by the side that won it.
struct PointCelebration {
    std::int32_t Rally = 0;
    gameplay::TeamSide Scorer{};
    /// How big the point was, 0 to 1.
    float Weight = 0.0f;
    presentation::Celebration Celebration = presentation::Celebration::None;

    /// The style of the team's interaction; none for no celebration.
    std::optional<std::int32_t> Style() const;
};

/// Listens to one match and decides how each point is celebrated.
class CelebrationDirector final : public gameplay::IMatchEventSink {
public:
    /// The match's director; made on first use.
    static CelebrationDirector& Attach(gameplay::MatchSimulation& match);
    /// The one attached, or null.
    static CelebrationDirector* For(const gameplay::MatchSimulation& match);
    void Detach();

    void Publish(const gameplay::MatchEventPtr& event) override;
    /// The same answer to everybody who asks about a point.
    const PointCelebration& PointFor(const gameplay::RallyEndedEvent& ended);
};

} // namespace presentation
