#pragma once

#include <cstdint>

namespace presentation {

/// Whose idle motion it is; equal keys move alike.
struct CourtIdleKey {
    std::int32_t MatchSeed = 1;
    std::int32_t StableId = 0;
    /// Index in the roster; negative when unknown.
    std::int32_t PersonalityOrdinal = -1;
    std::int32_t Team = 0;
};

enum class IdlePosture : std::int32_t { Ready = 0, Watch = 1, Relaxed = 2, Recovery = 3 };
enum class IdleGesture : std::int32_t { None = 0, Glance = 1, WristAdjustment = 2, ShoulderAdjustment = 3 };
enum class IdleAttention : std::int32_t { Ball = 0, Court = 1 };

struct CourtIdleFrame {
    IdlePosture Posture = IdlePosture::Ready;
    IdlePosture NextPosture = IdlePosture::Ready;
    /// 0 to 1, towards the next posture.
    double PostureBlend = 0.0;
    IdleGesture Gesture = IdleGesture::None;
    double GestureWeight = 0.0;
    IdleAttention Attention = IdleAttention::Court;
    double AttentionIntensity = 0.0;
    /// Seconds.
    double LoopTime = 0.0;
    /// Metres.
    double Breathing = 0.0;
    bool OwnsPose = false;
    bool Quiet = false;
};

/// How an athlete stands about, as a function of match, athlete and time alone: a replayed point looks the same.
namespace CourtIdleDirector {

inline constexpr std::int32_t RosterSize = 14;

/// `ownsPose`: nothing else moves the body. Raises for a time that is negative or not finite.
CourtIdleFrame Sample(const CourtIdleKey& key, bool inPlay, bool ownsPose, bool reducedMotion, double presentationTime);
/// 0, 1 or 2.
std::int32_t Style(const CourtIdleKey& key);
std::uint32_t Seed(const CourtIdleKey& key, std::uint32_t domain);
double DominantDwell(const CourtIdleKey& key);
double QuietGestureDuration(const CourtIdleKey& key);
double Smooth(double progress);
double Envelope(double time, double start, double duration, double fade);
std::uint32_t Mix(std::uint32_t hash, std::uint32_t value);

} // namespace CourtIdleDirector
} // namespace presentation
