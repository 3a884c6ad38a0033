/*
 * Steps the picture between the entries of Sides according to how late its frames come. Frame
 * stores each usable frame in a ring, Look sums up the recent ones, and then TryBack, TryDown and
 * TryUp are asked in turn, of which at most one acts. Change clears the history, so each step is
 * judged by its own frames. The times passed as `now` must come from one clock that does not run
 * backwards.
 */
#include "presentation/device/PictureGovernor.h"

#include <algorithm>
#include <cmath>

namespace presentation {
namespace {

constexpr float Window = 2.0f;
/// As much of the window as it takes to judge.
constexpr float FullWindow = 1.5f;
constexpr float Settle = 3.0f;
constexpr float MatchSettle = 5.0f;
// Times the budget: at 30 frames a second a frame is late after 41.7 milliseconds.
constexpr float Late = 1.25f;
constexpr float MissShare = 0.1f;
constexpr float Hitch = 0.25f;
constexpr float QuietForGpu = 4.0f;
constexpr float GpuHeadroom = 0.8f;
constexpr float FirstTry = 20.0f;
constexpr float LongestTry = 160.0f;
constexpr float TryFails = 6.0f;
/// A descent helped unless this much of the lateness stayed.
constexpr float Helped = 0.7f;
constexpr float HelpedFrames = 0.97f;
/// The share of the graphics card's time that grows with the number of pixels.
constexpr float PixelShare = 0.6f;
constexpr float Remembered = 120.0f;

constexpr int LastStep = static_cast<int>(PictureGovernor::Sides.size()) - 1;

} // namespace

PictureGovernor::PictureGovernor(int fps, int startStep)
    : _budget(1.0f / static_cast<float>(std::max(1, fps))),
      _step(std::clamp(startStep, 0, LastStep)),
      _tryAfter(FirstTry),
      _holdFor(FirstTry) {}

void PictureGovernor::Restart(float now) {
    _count = 0;
    _quietSince = Never;
    _descent.reset();
    // Frame waits Settle seconds after _changedAt, so a time 2 seconds ahead makes it 5.
    _changedAt = now + MatchSettle - Settle;
}

bool PictureGovernor::Frame(float seconds, float gpuSeconds, float now) {
    if (!(seconds > 0.0f) || seconds > Hitch || now - _changedAt < Settle) return false;
    const int capacity = static_cast<int>(_samples.size());
    _samples[static_cast<std::size_t>(_next)] = {now, seconds, gpuSeconds};
    _next = (_next + 1) % capacity;
    _count = std::min(_count + 1, capacity);

    const History history = Look(now);
    // Plus infinity marks late frames and minus infinity a fresh start; the next clean look
    // replaces either with the time.
    if (!history.IsClean)
        _quietSince = std::numeric_limits<float>::infinity();
    else if (std::isinf(_quietSince))
        _quietSince = now;
    return TryBack(history, now) || TryDown(history, now) || TryUp(history, now);
}

PictureGovernor::History PictureGovernor::Look(float now) const {
    const int capacity = static_cast<int>(_samples.size());
    int frames = 0, late = 0, timed = 0;
    float seconds = 0.0f, gpu = 0.0f, oldest = now;
    for (; frames < _count; ++frames) {
        // Runs from the newest sample back. Frame has just stored one at `now`, so the count
        // divided by below is at least 1.
        const Sample& sample = _samples[static_cast<std::size_t>((_next - 1 - frames + capacity) % capacity)];
        if (sample.At < now - Window) break;
        oldest = sample.At;
        seconds += sample.Seconds;
        if (sample.Seconds > Late * _budget) ++late;
        if (!(sample.GpuSeconds > 0.0f)) continue;
        gpu += sample.GpuSeconds;
        ++timed;
    }
    History history;
    const auto count = static_cast<float>(frames);
    history.LateShare = static_cast<float>(late) / count;
    history.MeanSeconds = seconds / count;
    history.Gpu = timed >= 1 && timed >= frames / 2 ? gpu / static_cast<float>(timed) : 0.0f;
    history.IsFull = now - oldest >= FullWindow;
    history.IsMissing = static_cast<float>(late) >= MissShare * count;
    history.IsClean = late == 0;
    return history;
}

/// At the smallest picture the way down ends. Where it was no use, the larger picture comes back for a while.
bool PictureGovernor::TryBack(const History& history, float now) {
    if (!history.IsFull || !_descent || (history.IsMissing && _step != LastStep)) return false;
    const Descent descent = *_descent;
    _descent.reset();
    // A descent begun with 50 % late helped if that fell below 35 %, or the mean time by more than
    // 3 %.
    if (!history.IsMissing || history.LateShare < Helped * descent.LateShare ||
        history.MeanSeconds < HelpedFrames * descent.MeanSeconds)
        return false;
    _holdUntil = now + _holdFor;
    _holdFor = std::min(LongestTry, 2.0f * _holdFor);
    Change(descent.From, now, history.Gpu, "back");
    return true;
}

bool PictureGovernor::TryDown(const History& history, float now) {
    if (!history.IsFull || !history.IsMissing || _step == LastStep) return false;
    // With the graphics card well inside the budget something else is slow, and fewer pixels would
    // not help.
    const bool otherLimit = history.Gpu > 0.0f && history.Gpu < GpuHeadroom * _budget;
    if (otherLimit || now < _holdUntil) return false;
    // Lateness this soon after a blind try means it failed, so the next waits twice as long, up to
    // LongestTry.
    if (now - _triedAt < TryFails) _tryAfter = std::min(LongestTry, 2.0f * _tryAfter);
    const Descent descent = _descent.value_or(Descent{_step, history.LateShare, history.MeanSeconds});
    Change(_step + 1, now, history.Gpu, "down");
    // Only now, since Change clears it. It keeps the start of the whole way down, not of this
    // step.
    _descent = descent;
    return true;
}

bool PictureGovernor::TryUp(const History& history, float now) {
    if (_step == 0 || !history.IsClean) return false;
    const float quiet = now - _quietSince;
    if (history.Gpu > 0.0f) {
        const auto larger = static_cast<std::size_t>(_step - 1);
        const float ratio = static_cast<float>(Sides[larger]) / static_cast<float>(Side());
        const Measured& known = _measured[larger];
        // A recent measurement beats the estimate. From 540 to 630 the ratio is 1.167, so 20 ms
        // become about 24.3, under the 26.7 allowed at 30 frames a second.
        const float predicted = known.Gpu > 0.0f && now - known.At <= Remembered
                                    ? known.Gpu
                                    : history.Gpu * (PixelShare * ratio * ratio + 1.0f - PixelShare);
        if (quiet < QuietForGpu || predicted >= GpuHeadroom * _budget) return false;
        Change(_step - 1, now, history.Gpu, "up");
        return true;
    }
    if (quiet < _tryAfter) return false;
    _triedAt = now;
    Change(_step - 1, now, 0.0f, "try");
    return true;
}

void PictureGovernor::Change(int step, float now, float gpu, std::string_view reason) {
    // Must come before _step changes, as the time belongs to the side being left.
    if (gpu > 0.0f) _measured[static_cast<std::size_t>(_step)] = {gpu, now};
    _step = step;
    _reason = reason;
    _changedAt = now;
    _quietSince = Never;
    _count = 0;
    _descent.reset();
}

} // namespace presentation
