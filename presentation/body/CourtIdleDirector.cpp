/*
 * Turns an athlete's key and a time into a complete idle frame, keeping nothing between calls, so
 * times may be sampled in any order. Sample takes the posture from a repeating cycle and the
 * gesture from a series of time slots, then adds breathing and loop time. Each of these starts at
 * an offset hashed from the key with its own domain constant, so athletes don't move in step and
 * the offsets of one athlete are not tied together.
 */
#include "presentation/body/CourtIdleDirector.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "base/Errors.h"

namespace presentation {
namespace {

// What the key's hash is for.
constexpr std::uint32_t Cycle = 1668899685;
constexpr std::uint32_t GestureSlot = 1734701940;
constexpr std::uint32_t Phase = 1885888883;

// Style picks the starting entry and the cycle walks on from there. Ready is left out because it
// is the default that Sample uses in play.
constexpr std::array Standing{IdlePosture::Watch, IdlePosture::Relaxed, IdlePosture::Recovery};
constexpr double CycleSeconds = 30.0;
constexpr double SecondPostureEnds = 26.0;
constexpr double PostureBlendSeconds = 0.8;
constexpr double SlotSeconds = 7.0;
constexpr double BreathSeconds = 3.6;

/// Tells apart the athletes of a team who share a style.
double Variation(const CourtIdleKey& key) { return key.PersonalityOrdinal < 0 ? 0.0 : key.PersonalityOrdinal / 3; }

struct Postures {
    IdlePosture Now = IdlePosture::Ready;
    IdlePosture Next = IdlePosture::Ready;
    double Blend = 0.0;
};

Postures PosturesAt(const CourtIdleKey& key, double time) {
    // The hash starts the athlete 0 to 29.999 seconds into the cycle. The remainder stays below
    // the last end, so the search below always finds a phase.
    const double at = std::fmod(CourtIdleDirector::Seed(key, Cycle) % 30000 / 1000.0 + time, CycleSeconds);
    const std::array ends{CourtIdleDirector::DominantDwell(key), SecondPostureEnds, CycleSeconds};
    const auto phase =
        static_cast<std::size_t>(std::ranges::find_if(ends, [&](double end) { return at < end; }) - ends.begin());
    const std::size_t first = static_cast<std::size_t>(CourtIdleDirector::Style(key)) + phase;
    // The blend stays 0 until 0.8 seconds before the phase ends and reaches 1 at the end, where
    // the next posture takes over at blend 0 without a jump. With an end of 18 and `at` 17.6 it is
    // 0.5.
    return {Standing[first % 3], Standing[(first + 1) % 3],
            CourtIdleDirector::Smooth((at - ends[phase] + PostureBlendSeconds) / PostureBlendSeconds)};
}

struct WeightedGesture {
    IdleGesture Gesture = IdleGesture::None;
    double Weight = 0.0;
};

// Odd slots are glances for everyone; only even slots show what is particular to a style.
IdleGesture QuietGesture(std::int32_t style, double slot) {
    if (std::fmod(slot, 2.0) != 0.0 || style == 0) return IdleGesture::Glance;
    return style == 1 ? IdleGesture::WristAdjustment : IdleGesture::ShoulderAdjustment;
}

WeightedGesture GestureAt(const CourtIdleKey& key, bool inPlay, double time) {
    const double offset = CourtIdleDirector::Seed(key, GestureSlot) % 200 / 100.0;
    const double slot = std::floor((offset + time) / SlotSeconds);
    const double duration = inPlay ? 1.8 : CourtIdleDirector::QuietGestureDuration(key);
    // The gesture begins one second into its slot. With offset 0.5 and time 8 the slot is 1, so a
    // gesture of 1.8 seconds runs from 7.5 to 9.3 and has full weight now.
    const double weight = CourtIdleDirector::Envelope(time, SlotSeconds * slot - offset + 1.0, duration, 0.3);
    if (weight == 0.0) return {};
    return {inPlay ? IdleGesture::Glance : QuietGesture(CourtIdleDirector::Style(key), slot), weight};
}

} // namespace

CourtIdleFrame CourtIdleDirector::Sample(const CourtIdleKey& key, bool inPlay, bool ownsPose, bool reducedMotion,
                                         double presentationTime) {
    if (!std::isfinite(presentationTime) || presentationTime < 0.0)
        throw base::ArgumentOutOfRangeError("presentationTime");
    const Postures postures = inPlay ? Postures{} : PosturesAt(key, presentationTime);
    const WeightedGesture gesture =
        ownsPose && !reducedMotion ? GestureAt(key, inPlay, presentationTime) : WeightedGesture{};
    const double phase = Seed(key, Phase) % 1000 / 1000.0;
    const double breath = reducedMotion ? 0.0015 : 0.006;

    CourtIdleFrame frame;
    frame.Posture = postures.Now;
    frame.NextPosture = postures.Next;
    frame.PostureBlend = postures.Blend;
    frame.Gesture = gesture.Gesture;
    frame.GestureWeight = gesture.Weight;
    frame.Attention = inPlay ? IdleAttention::Ball : IdleAttention::Court;
    // Without the pose, attention and breathing stay 0, while posture and loop time are still
    // filled in.
    if (ownsPose) {
        frame.AttentionIntensity = inPlay ? 0.8 : 0.4;
        frame.Breathing = breath * std::sin(2.0 * std::numbers::pi * (presentationTime / BreathSeconds + phase));
    }
    frame.LoopTime = (0.94 + 0.06 * Style(key)) * presentationTime + 3.0 * phase;
    frame.OwnsPose = ownsPose;
    frame.Quiet = reducedMotion;
    return frame;
}

std::int32_t CourtIdleDirector::Style(const CourtIdleKey& key) {
    const auto team = static_cast<std::uint32_t>(key.Team);
    const auto who = static_cast<std::uint32_t>(key.PersonalityOrdinal >= 0 ? key.PersonalityOrdinal : key.StableId);
    const std::uint32_t match = static_cast<std::uint32_t>(key.MatchSeed) * 1345077009u;
    // Added in 64 bits because a sum that wrapped at 32 bits would change the remainder by 3.
    return static_cast<std::int32_t>((std::uint64_t{team} + who + match) % 3);
}

std::uint32_t CourtIdleDirector::Seed(const CourtIdleKey& key, std::uint32_t domain) {
    std::uint32_t hash = 2166136261u;
    for (const std::int32_t value : {key.MatchSeed, key.Team, key.StableId})
        hash = Mix(hash, static_cast<std::uint32_t>(value));
    return Mix(hash, domain);
}

// FNV-1a over the four bytes, lowest first. Shifting instead of reading memory gives the same hash
// on any byte order.
std::uint32_t CourtIdleDirector::Mix(std::uint32_t hash, std::uint32_t value) {
    for (int shift = 0; shift < 32; shift += 8) hash = (hash ^ (value >> shift & 0xFFu)) * 16777619u;
    return hash;
}

// Ordinal 7 gives 14 + 2 * 2 = 18 seconds, and the last of the roster, 13, gives 22. The result
// must stay below SecondPostureEnds, or the second posture gets no time.
double CourtIdleDirector::DominantDwell(const CourtIdleKey& key) {
    return key.PersonalityOrdinal < 0 ? 18.0 : 14.0 + 2.0 * Variation(key);
}

double CourtIdleDirector::QuietGestureDuration(const CourtIdleKey& key) {
    return key.PersonalityOrdinal < 0 ? 1.8 : 1.0 + 0.2 * Variation(key);
}

double CourtIdleDirector::Smooth(double progress) {
    const double p = std::clamp(progress, 0.0, 1.0);
    return p * p * (3.0 - 2.0 * p);
}

// Zero at both ends and outside them. The ramp is at most half the duration, so that a short
// gesture still reaches full weight: 0.4 seconds with a fade of 0.3 ramps for 0.2.
double CourtIdleDirector::Envelope(double time, double start, double duration, double fade) {
    if (time <= start || duration <= 0.0 || time >= start + duration) return 0.0;
    const double ramp = std::min(fade, duration / 2.0);
    return Smooth((time - start) / ramp) * Smooth((start + duration - time) / ramp);
}

} // namespace presentation
