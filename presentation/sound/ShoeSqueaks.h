#pragma once

#include <cstdint>
#include <limits>
#include <unordered_map>

namespace presentation {

/// Hears from the way athletes run when their shoes squeak: on a hard stop and on a landing, not too often.
class ShoeSqueaks {
public:
    /// The least speed, m/s, from which a stop is hard, and the share of it that may be left.
    static constexpr float PlantFrom = 4.0f;
    static constexpr float PlantShare = 0.35f;
    /// Match seconds within which the stop must happen.
    static constexpr float PeakWindow = 0.45f;
    /// Real seconds between two squeaks of an athlete, and of the whole court.
    static constexpr float AthleteGap = 1.0f;
    static constexpr float CourtGap = 0.3f;
    /// Real seconds for which a squeak waits for its turn.
    static constexpr float Hold = 0.4f;

    /// Whether the athlete's shoes squeak now. Call it once a frame for each; `speed` is m/s along the floor.
    bool Observe(std::int32_t athlete, float speed, bool airborne, float simTime, float realTime);
    void Clear();

    std::int32_t Squeaks() const { return _squeaks; }

private:
    static constexpr float Never = -std::numeric_limits<float>::infinity();

    struct State {
        float Peak = 0.0f;
        float PeakAt = 0.0f;
        float LastAt = Never;
        float PendingAt = 0.0f;
        bool Airborne = false;
        bool Pending = false;
    };

    /// Whether what the athlete just did is worth a squeak.
    static bool Plants(State& state, float speed, bool airborne, float simTime);

    std::unordered_map<std::int32_t, State> _athletes;
    float _courtLast = Never;
    std::int32_t _squeaks = 0;
};

} // namespace presentation
