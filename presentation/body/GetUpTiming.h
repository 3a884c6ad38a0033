#pragma once

#include <array>

#include "engine/core/Curve.h"

namespace presentation {

/// When the one clip of a dive and its rise shows what: the dive in real time, then the rise, so that the athlete
/// stands when the match lets him go. Seconds.
namespace DiveGetUp {

inline constexpr const char* ClipName = "Dive_GetUp";
inline constexpr float SegmentBegin = 1.6f;
inline constexpr float Splice = 3.0f;
inline constexpr float RiseFrom = 6.6f;
inline constexpr float SpliceBlend = 0.2f;
inline constexpr float SpliceAction = 1.4f;
inline constexpr float StandingSource = 9.25f;

/// Of the whole clip as it is played, and until the athlete stands.
inline constexpr float Duration = 2.745f;
inline constexpr float StandingAction = 2.22f;

float SourceTime(float elapsed);
float Rate(float elapsed);
float UntilStanding(float source);

} // namespace DiveGetUp

/// Plays the rise of any clip so that its still moments pass quickly.
class FloorRise {
public:
    /// Each plans anew, and is false when there is nothing to rise from. `hips` is the height over the clip's time.
    bool Plan(const engine::Curve& hips, float source, float end, float minimum);
    bool PlanDive(float source, float minimum);
    bool PlanBack(float source, float begin);

    /// The clip's time, so many seconds into the rise.
    float SourceAt(float age) const;
    /// Fades once the athlete stands.
    float Weight(float age) const;
    float Duration() const;
    float Standing() const { return _standing; }
    /// The lowest the hips get, as a share of their height when standing.
    float Lowest() const { return _lowest; }

private:
    static constexpr int Capacity = 512;

    void Add(float source, float age);

    std::array<float, Capacity> _source{};
    std::array<float, Capacity> _age{};
    int _count = 0;
    float _rate = 0.0f;
    float _standing = 0.0f;
    float _lowest = 1.0f;
};

} // namespace presentation
