#pragma once

#include <cstdint>

namespace gameplay {

/// What the user's team has trained: three levels of 0..3, each of which takes 4 % off an error or a delay.
class UserTrainingModifiers {
public:
    UserTrainingModifiers() = default;
    UserTrainingModifiers(int reception, int precision, int coordination);
    static UserTrainingModifiers None() { return {}; }

    std::int32_t Reception() const { return _reception; }
    std::int32_t Precision() const { return _precision; }
    std::int32_t Coordination() const { return _coordination; }

    /// Multiplies the time a perfect reception needs.
    float ReceptionFactor() const { return Factor(_reception); }
    /// Multiplies the spread of placed balls.
    float PrecisionFactor() const { return Factor(_precision); }
    /// Multiplies the team's delay in reading the play.
    float CoordinationFactor() const { return Factor(_coordination); }
    static constexpr float Factor(int level) { return 1.0f - 0.04f * static_cast<float>(level); }

    bool operator==(const UserTrainingModifiers&) const = default;

private:
    std::int32_t _reception = 0;
    std::int32_t _precision = 0;
    std::int32_t _coordination = 0;
};

} // namespace gameplay
