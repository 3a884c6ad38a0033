/*
 * Maps seconds of play to moments of a clip, so that getting up takes less time than was recorded.
 * The dive uses fixed knots, read forwards by SourceTime and Rate and backwards by UntilStanding.
 * FloorRise instead fills a table of clip times and ages with one of its planners, and SourceAt
 * interpolates in it. A planner must have answered true before the table is read, since a failed
 * one may already have overwritten part of it.
 */
#include "presentation/body/GetUpTiming.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "engine/core/Math.h"

namespace presentation {

// ---- DiveGetUp

namespace {

/// The rise: moments of the clip, and the seconds spent from each to the next.
constexpr std::array Knots{DiveGetUp::RiseFrom, 7.5f, 8.7f, DiveGetUp::StandingSource, 10.3f};
// The first three add up to 0.82, which with SpliceAction makes StandingAction, 2.22; all four
// make Duration, 2.745. Change them together.
constexpr std::array Spans{0.3f, 0.3f, 0.22f, 0.525f};

/// The clip's time and pace, some seconds into the rise.
struct RiseMoment {
    float Source;
    float Rate;
};

// Uses up whole spans until the rest falls within one. For 0.45, the first span leaves 0.15,
// halfway through the second: source 8.1 at rate 4.
RiseMoment RiseAt(float elapsed) {
    for (std::size_t i = 0; i < Spans.size(); ++i) {
        const float way = Knots[i + 1] - Knots[i];
        if (elapsed <= Spans[i]) return {Knots[i] + way * elapsed / Spans[i], way / Spans[i]};
        elapsed -= Spans[i];
    }
    return {Knots.back(), 1.0f};
}

} // namespace

// The dive runs in real time from 1.6 to 3.0, then the source jumps to 6.6, leaving out what lies
// between.
float DiveGetUp::SourceTime(float elapsed) {
    return elapsed <= SpliceAction ? SegmentBegin + std::max(0.0f, elapsed) : RiseAt(elapsed - SpliceAction).Source;
}

float DiveGetUp::Rate(float elapsed) { return elapsed <= SpliceAction ? 1.0f : RiseAt(elapsed - SpliceAction).Rate; }

float DiveGetUp::UntilStanding(float source) {
    if (source < RiseFrom) return StandingAction - (source - SegmentBegin);
    float left = 0.0f;
    for (std::size_t i = 0; i < Spans.size(); ++i) {
        // Only what lies between the source and standing counts; spans already passed, and the one
        // after standing, come out at zero or less. From 8.1 there remain 0.15 + 0.22 = 0.37
        // seconds.
        const float part = std::min(Knots[i + 1], StandingSource) - std::max(Knots[i], source);
        if (part > 0.0f) left += part / (Knots[i + 1] - Knots[i]) * Spans[i];
    }
    return left;
}

// ---- FloorRise

namespace {

// Shares of the standing hips' height.
constexpr float LowShare = 0.88f;
constexpr float StandShare = 0.93f;

// How many seconds of the clip pass in one: while it rises, and while it hardly moves.
constexpr float RiseRate = 1.4f;
constexpr float HoldRate = 4.0f;
/// m/s of the hips.
constexpr float HoldSlope = 0.15f;

constexpr float MaximumSeconds = 1.2f;
constexpr float FadeTail = 0.35f;
/// Who is not down yet falls within that time.
constexpr float FallAhead = 0.3f;
constexpr float Sample = 1.0f / 30.0f;
constexpr int BackSamples = 16;

bool GoesDown(const engine::Curve& hips, float low, float from, float to) {
    for (float time = from; time <= to + 0.0001f; time += Sample)
        if (hips.At(time) < low) return true;
    return false;
}

} // namespace

// Ages must grow strictly, because SourceAt divides by their differences. An entry that is no
// later than the last one replaces its source instead. The caller makes sure there is room.
void FloorRise::Add(float source, float age) {
    const bool later = _count == 0 || age > _age[static_cast<std::size_t>(_count - 1)];
    if (later) ++_count;
    const auto last = static_cast<std::size_t>(_count - 1);
    _source[last] = source;
    if (later) _age[last] = age;
}

// Takes the hips' first key as the standing height, so the curve has to begin with the athlete
// upright.
bool FloorRise::Plan(const engine::Curve& hips, float source, float end, float minimum) {
    if (hips.Keys.size() < 2 || source >= end) return false;
    const float stand = hips.Keys.front().Value;
    const float low = LowShare * stand;
    if (stand <= 0.0f || !GoesDown(hips, low, source, std::min(end, source + FallAhead))) return false;

    _count = 0;
    Add(source, 0.0f);
    float age = 0.0f;
    float lowest = hips.At(source);
    while (source < end && _count < Capacity) {
        const float next = std::min(end, source + Sample);
        const float seconds = next - source;
        const float slope = std::abs(hips.At(next) - hips.At(source)) / seconds;
        // A step of 1/30 second costs about 0.008 seconds where the hips hardly move and about
        // 0.024 where they do.
        age += seconds / (slope < HoldSlope ? HoldRate : RiseRate);
        Add(next, age);
        lowest = std::min(lowest, hips.At(next));
        // Being upright ends the rise only after the hips have been low; otherwise a fall that is
        // just beginning would end it at once.
        if (hips.At(next) >= StandShare * stand && lowest < low) break;
        source = next;
    }
    if (age > MaximumSeconds) {
        // Scaling every age alike keeps their order and the relative pace: a rise of 1.8 seconds
        // has its ages cut to two thirds.
        for (int i = 0; i < _count; ++i) _age[static_cast<std::size_t>(i)] *= MaximumSeconds / age;
        age = MaximumSeconds;
    }
    if (age <= minimum) return false;
    _rate = 1.0f;
    _standing = age;
    _lowest = lowest / stand;
    return true;
}

bool FloorRise::PlanDive(float source, float minimum) {
    const float standing = DiveGetUp::UntilStanding(source);
    if (standing <= minimum) return false;
    _count = 0;
    for (float age = 0.0f; _count < Capacity; age += Sample) {
        const float at = std::min(age, standing);
        // Counts back from StandingAction so that the last entry is the standing moment. From
        // source 8.1 it starts at action time 1.85, which gives 8.1 again.
        Add(DiveGetUp::SourceTime(DiveGetUp::StandingAction - standing + at), at);
        if (age >= standing) break;
    }
    _standing = standing;
    _lowest = 0.0f;
    // A border between spans belongs to the earlier one, so the rate is read just after it: 2
    // rather than 2.5.
    _rate = DiveGetUp::Rate(DiveGetUp::StandingAction + 0.001f);
    return true;
}

// Runs the clip backwards, eased at both ends. From 2.4 to 1.0 takes one second, and the zero rate
// then holds the clip at `begin`.
bool FloorRise::PlanBack(float source, float begin) {
    if (source <= begin + Sample) return false;
    _count = 0;
    const float duration = (source - begin) / RiseRate;
    for (int i = 0; i <= BackSamples; ++i) {
        const float share = static_cast<float>(i) / BackSamples;
        Add(base::Lerp(source, begin, engine::Smoothstep(share)), duration * share);
    }
    _standing = duration;
    _lowest = 1.0f;
    _rate = 0.0f;
    return true;
}

float FloorRise::SourceAt(float age) const {
    if (_count == 0) return 0.0f;
    const auto ages = std::span(_age).first(static_cast<std::size_t>(_count));
    const auto next = static_cast<std::size_t>(std::ranges::upper_bound(ages, age) - ages.begin());
    if (next == 0) return _source.front();
    // Past the table the clip goes on at the planner's rate while Weight fades it out.
    if (next == ages.size()) return _source[next - 1] + (age - ages.back()) * _rate;
    const float share = (age - ages[next - 1]) / (ages[next] - ages[next - 1]);
    return base::Lerp(_source[next - 1], _source[next], share);
}

float FloorRise::Weight(float age) const { return 1.0f - engine::Smoothstep((age - _standing) / FadeTail); }

float FloorRise::Duration() const { return _standing + FadeTail; }

} // namespace presentation
