/*
 * Gathers scaled real time and pays it out in whole steps, keeping the fraction for the next
 * frame. Each stretch of real time is also recorded with its match time and scale, which is how a
 * past moment is mapped back. The owner calls Advance, runs the steps it returns and completes
 * each one, which moves the tick. Pausing drops the gathered fraction but keeps the drawn
 * position, and checkpoints carry the counters and the recent history.
 */
#include "gameplay/core/GameplayClock.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

#include "base/Errors.h"
#include "base/Numbers.h"
#include "gameplay/core/Checkpoint.h"

namespace gameplay {
namespace {

constexpr std::size_t MaxHistory = 8192;
constexpr std::size_t DroppedHistory = 4096;
/// A frame of an exact number of steps counts in full, however it was rounded.
constexpr float StepSlack = 1e-7f;
constexpr double TimestampSlack = 1e-5;
constexpr float MinTimeScale = 0.25f;
/// Ten seconds of play in one frame: no clock of ours allows more.
constexpr std::int32_t MaxStoredSteps = 600;

} // namespace

int GameplayClock::Advance(float realDeltaSeconds) {
    // The negated comparison also catches not-a-number. Such a frame is not recorded at all, so
    // real time stands still for it.
    if (!(realDeltaSeconds >= 0.0f) || std::isinf(realDeltaSeconds)) return 0;
    // At scale 1 the limit is 8 / 60 = 0.133 real seconds; at scale 0.5 it is twice that. The long
    // frame is then recorded as a pause, so it counts as real time but not as active time.
    if (!_isPaused && _timeScale * realDeltaSeconds > static_cast<float>(MaxStepsPerAdvance) * FixedStep) {
        ++_stallCount;
        Pause();
    }
    const float scale = _isPaused ? 0.0f : _timeScale;
    // Recorded before the fraction is updated, because the interval must start at the match time
    // where the last frame ended.
    Record(realDeltaSeconds, _accumulator + SimTime(), scale);
    if (_isPaused) return 0;

    // With nothing gathered, 0.025 s at scale 1 is 1.5 steps: one is returned and 0.0083 s stays.
    // The slack can round up to a whole step, so the remainder is held at 0 or above.
    const float gathered = scale * realDeltaSeconds + _accumulator;
    const int steps = std::min(MaxStepsPerAdvance, base::Truncate<std::int32_t>((gathered + StepSlack) / FixedStep));
    _accumulator = std::max(0.0f, gathered + static_cast<float>(steps) * -FixedStep);
    return steps;
}

// Stays 0.1 percent under the limit that Advance tests, so that a frame of this length is not
// taken for a stall through rounding.
float GameplayClock::LongestFrame() const {
    return static_cast<float>(MaxStepsPerAdvance) * FixedStep / _timeScale * 0.999f;
}

// The tick has already moved, so the step began one FixedStep before SimTime. At scale 0.5 it
// takes 1/30 of a real second.
void GameplayClock::AccrueDirectStepRealTime() { Record(FixedStep / _timeScale, SimTime() - FixedStep, _timeScale); }

void GameplayClock::Record(float delta, float simStart, float scale) {
    const double start = _realTimeElapsed;
    _realTimeElapsed += static_cast<double>(delta);
    if (scale > 0.0f) _activeRealTimeElapsed += static_cast<double>(delta);
    // All at once: growing a long history would cost a step its time.
    _history.reserve(MaxHistory + 1);
    _history.push_back({start, _realTimeElapsed, simStart, scale});
    // Drops 4096 intervals at once, leaving 4097, so that the costly shift happens rarely and not
    // at every frame.
    if (_history.size() > MaxHistory) _history.erase(_history.begin(), _history.begin() + DroppedHistory);
}

void GameplayClock::Pause() {
    // Must come before the fraction is cleared, because StepAlpha reads it.
    if (!_isPaused) _frozenAlpha = StepAlpha();
    _accumulator = 0.0f;
    _isPaused = true;
}

void GameplayClock::Resume() {
    if (!_isPaused) return;
    // If drawing froze at 0.6 and the new fraction is only 0.2, StepAlpha stays at 0.6 until the
    // fraction passes it or a step completes.
    _resumeFloorAlpha = _frozenAlpha;
    _resumeFloorTick = _tick;
    _isPaused = false;
}

void GameplayClock::SetTimeScale(float scale) {
    if (!std::isfinite(scale)) throw base::ArgumentError("Invalid time scale");
    // A scale of 0 becomes 0.25, so the divisions by the time scale never meet zero.
    _timeScale = base::Clamp(scale, MinTimeScale, 1.0f);
}

float GameplayClock::StepEndSimTime() const {
    // Multiplies the tick in double and rounds once, so no error builds up over a long match.
    return static_cast<float>(static_cast<double>(_tick + 1) * static_cast<double>(FixedStep));
}

float GameplayClock::TimeAfter(float duration) const {
    return static_cast<float>(static_cast<double>(_tick) * static_cast<double>(FixedStep) +
                              static_cast<double>(duration));
}

std::optional<float> GameplayClock::TryMapTimestamp(double timestamp) const {
    if (!(timestamp >= 0.0) || timestamp > _realTimeElapsed + TimestampSlack) return std::nullopt;
    // Searches from the newest interval, so a moment on the border of two belongs to the later
    // one. If that is a pause, there is no match time.
    const auto interval = std::find_if(_history.rbegin(), _history.rend(), [&](const Interval& i) {
        return i.RealStart - TimestampSlack <= timestamp && timestamp <= i.RealEnd + TimestampSlack;
    });
    // Before the first frame is recorded, only the moment 0 has an answer.
    if (interval == _history.rend()) return timestamp == 0.0 && _tick == 0 ? std::optional(SimTime()) : std::nullopt;
    if (interval->Scale == 0.0f) return std::nullopt;
    // For an interval from real 10.0 and match 4.0 at scale 0.5, the moment 10.01 gives 4.005.
    return interval->SimStart + interval->Scale * static_cast<float>(timestamp - interval->RealStart);
}

float GameplayClock::StepAlpha() const {
    if (_isPaused) return _frozenAlpha;
    const float alpha = base::Clamp01(_accumulator / FixedStep);
    return _tick == _resumeFloorTick ? std::max(alpha, _resumeFloorAlpha) : alpha;
}

float GameplayClock::PresentationTime() const {
    // At tick 120 and alpha 0.5 this is 119.5 steps, about 1.992 s: half a step behind SimTime.
    return static_cast<float>((static_cast<double>(_tick - 1) + static_cast<double>(StepAlpha())) *
                              static_cast<double>(FixedStep));
}

ClockCheckpoint GameplayClock::CaptureCheckpoint() const {
    const double oldest = _realTimeElapsed - CheckpointHistorySeconds;
    // Starts at the newest interval, which is kept however old it is, and walks back while the one
    // before still ends within the kept span.
    auto first = _history.empty() ? _history.end() : _history.end() - 1;
    while (first != _history.begin() && first != _history.end() && (first - 1)->RealEnd >= oldest) --first;

    ClockCheckpoint checkpoint;
    checkpoint.Tick = _tick;
    checkpoint.Accumulator = _accumulator;
    checkpoint.TimeScale = _timeScale;
    checkpoint.MaxStepsPerAdvance = MaxStepsPerAdvance;
    checkpoint.StallCount = _stallCount;
    // Stored as bit patterns, so that the restored doubles are identical to the last bit.
    checkpoint.RealTimeElapsedBits = std::bit_cast<std::int64_t>(_realTimeElapsed);
    checkpoint.ActiveRealTimeElapsedBits = std::bit_cast<std::int64_t>(_activeRealTimeElapsed);
    for (; first != _history.end(); ++first)
        checkpoint.History.push_back({std::bit_cast<std::int64_t>(first->RealStart),
                                      std::bit_cast<std::int64_t>(first->RealEnd), first->SimStart, first->Scale});
    return checkpoint;
}

void GameplayClock::RestoreCheckpoint(const ClockCheckpoint& checkpoint) {
    using CheckpointGuard::Finite;
    using CheckpointGuard::Require;
    const double elapsed = checkpoint.RealTimeElapsed();
    const double active = checkpoint.ActiveRealTimeElapsed();
    Require(checkpoint.Tick >= 0 && checkpoint.MaxStepsPerAdvance > 0 &&
                checkpoint.MaxStepsPerAdvance <= MaxStoredSteps && checkpoint.StallCount >= 0,
            "Invalid clock");
    Finite(std::array{static_cast<double>(checkpoint.Accumulator), static_cast<double>(checkpoint.TimeScale), elapsed,
                      active});
    Require(checkpoint.Accumulator >= 0.0f && checkpoint.Accumulator < FixedStep &&
                checkpoint.TimeScale >= MinTimeScale && checkpoint.TimeScale <= 1.0f && elapsed >= 0.0 &&
                active >= 0.0 && active <= elapsed,
            "Invalid clock bounds");

    // Built aside and moved in at the end: the members are written only after all the checks.
    std::vector<Interval> history;
    // Below any valid start, so the first interval may begin at 0. Later ones may touch or leave
    // gaps but not overlap.
    double previousEnd = -1.0;
    for (const ClockIntervalCheckpoint& stored : checkpoint.History) {
        const Interval interval{stored.Start(), stored.End(), stored.SimStart, stored.Scale};
        Finite(std::array{interval.RealStart, interval.RealEnd, static_cast<double>(interval.SimStart),
                          static_cast<double>(interval.Scale)});
        Require(interval.RealStart >= 0.0 && interval.RealStart >= previousEnd &&
                    interval.RealStart <= interval.RealEnd && interval.RealEnd <= elapsed && interval.Scale >= 0.0f &&
                    interval.Scale <= 1.0f,
                "Invalid clock history");
        previousEnd = interval.RealEnd;
        history.push_back(interval);
    }

    _tick = checkpoint.Tick;
    _accumulator = checkpoint.Accumulator;
    _timeScale = checkpoint.TimeScale;
    MaxStepsPerAdvance = checkpoint.MaxStepsPerAdvance;
    _stallCount = checkpoint.StallCount;
    _realTimeElapsed = elapsed;
    _activeRealTimeElapsed = active;
    _history = std::move(history);
}

} // namespace gameplay
