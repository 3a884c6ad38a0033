/*
 * Decides from frame times when a match should run at a lower rate, and which rate that is. Frame
 * gathers samples into a window, Judge closes it after two seconds, and enough late windows in a
 * row set `_pending`; further frames are then refused until Take or Retarget sets a rate. The
 * static functions work out paced rates and the steps to remember without touching an object. Each
 * `now` must come from the same clock.
 */
#include "presentation/device/FrameRateStep.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "base/Numbers.h"
#include "base/Text.h"

namespace presentation {

namespace {

constexpr float JudgedSeconds = 2.0f;
/// Longer frames load something.
constexpr float HitchSeconds = 0.25f;
/// Of a frame's budget: from when on it is late, and how busy a timed device must be for the rate to be at fault.
constexpr float LateBudgets = 1.25f, BusyBudgets = 0.9f;
/// Late frames that make a window late; the second, when the next step would halve the rate.
constexpr float LateWindowShare = 0.1f, HalvingShare = 0.25f;
/// Late windows in a row; more of them when nothing tells what took the time.
constexpr int LateWindows = 2, UntimedLateWindows = 4;
/// Of the higher rate's budget, over so many timed windows, for a step to be given back.
constexpr float Headroom = 0.75f;
constexpr int RelaxWindows = 30;
constexpr int HighestStep = 45, SlowestRate = 30;
constexpr int MostSteps = 3;

double KnownRefresh(double refresh) {
    // Readings below 20 Hz count as unknown, and 60 is assumed instead.
    constexpr double Unknown = 20.0, Usual = 60.0;
    return refresh < Unknown ? Usual : refresh;
}

} // namespace

FrameRateStep::FrameRateStep(int fps) : _fps(std::max(1, fps)) {}

// ---- Judging

bool FrameRateStep::Frame(float seconds, float mainSeconds, float gpuSeconds, float now) {
    // Written as a negation, the third test also refuses a frame time that is not a number.
    if (_pending || seconds > HitchSeconds || !(seconds > 0.0f) || now < _countFrom) return false;
    if (_windowFrom == Never) _windowFrom = now;
    ++_frames;
    // At 60 fps a frame is late beyond 1.25 / 60 s, about 20.8 ms.
    if (seconds > LateBudgets / static_cast<float>(_fps)) ++_late;
    _main.Add(mainSeconds);
    _gpu.Add(gpuSeconds);
    return now - _windowFrom >= JudgedSeconds && Judge(now);
}

bool FrameRateStep::Judge(float now) {
    const float share = static_cast<float>(_late) / static_cast<float>(_frames);
    const float main = _main.Median(), gpu = _gpu.Median();
    const float busy = BusyBudgets / static_cast<float>(_fps);
    const bool isTimed = main > 0.0f && gpu > 0.0f;
    // At 60 fps with both times known, the larger median must reach 15 ms, or the lateness is not
    // blamed on the rate. A step from 60 to 30 needs a quarter of the frames late, one from 60 to
    // 40 a tenth.
    const bool isLate =
        share >= (Halves(_fps, Refresh) ? HalvingShare : LateWindowShare) && (!isTimed || std::max(main, gpu) >= busy);
    ClearWindow();
    _windowFrom = now;
    ++_judged;
    if (isTimed) {
        ++_timed;
        _mainSum += main;
        _gpuSum += gpu;
    }
    if (!isLate) {
        _lateInARow = 0;
        return false;
    }
    // A busy main thread is reason enough for the shorter wait, even when the GPU time is unknown.
    const int needed = main >= busy || isTimed ? LateWindows : UntimedLateWindows;
    if (++_lateInARow < needed || !CanStep()) return false;
    _reason = {share, main * 1000.0f, gpu * 1000.0f};
    return _pending = true;
}

void FrameRateStep::ClearWindow() {
    _frames = _late = 0;
    _main.Clear();
    _gpu.Clear();
}

void FrameRateStep::ForgetJudged() {
    _judged = _timed = 0;
    _mainSum = _gpuSum = 0.0f;
}

// A longer wait goes on: 45 seconds begun at 100 and resumed at 110 still leave 35, not 5.
void FrameRateStep::Resume(float now) { Restart(now, std::max(_countFrom - now, Settle)); }

void FrameRateStep::Restart(float now, float settle) {
    ClearWindow();
    _windowFrom = Never;
    _lateInARow = 0;
    _countFrom = now + settle;
}

void FrameRateStep::Retarget(int fps, float now) {
    _fps = std::max(1, fps);
    _pending = false;
    Resume(now);
    // The means were measured at the old rate and say nothing about the new one.
    ForgetJudged();
}

int FrameRateStep::Take(double refresh, float now) {
    Refresh = refresh;
    _fps = Below(_fps, refresh);
    _pending = false;
    Restart(now);
    ForgetJudged();
    return _fps;
}

bool FrameRateStep::CanStep() const {
    if (_fps <= SlowestRate) return false;
    const int below = Below(_fps, Refresh);
    // On a 25 Hz display Below gives 30, which does not divide it, so there is no step to take.
    return below < _fps && Divides(Refresh, below);
}

float FrameRateStep::Median(std::span<float> values) {
    if (values.empty()) return 0.0f;
    std::ranges::sort(values);
    const std::size_t middle = values.size() / 2;
    return values.size() % 2 == 1 ? values[middle] : (values[middle - 1] + values[middle]) * 0.5f;
}

// ---- Rates

int FrameRateStep::Paced(double refresh, int cap) {
    refresh = KnownRefresh(refresh);
    for (int refreshes = 1; refreshes < 10; ++refreshes) {
        // Rounded up, so 59.94 Hz gives 60; the 0.01 keeps a reading of 60.005 from becoming 61.
        const int rate = static_cast<int>(std::ceil(refresh / refreshes - 0.01));
        if (rate <= cap) return rate;
    }
    return SlowestRate;
}

int FrameRateStep::Below(int fps, double refresh) {
    return std::max(SlowestRate, std::min(Paced(refresh, std::min(HighestStep, fps - 1)), fps));
}

bool FrameRateStep::Divides(double refresh, int fps) {
    const double refreshes = KnownRefresh(refresh) / fps;
    // Paced rates are rounded up and may miss the first test: at 100 Hz, 34 stands for 33.3, and
    // 100 / 34 is 2.94.
    return std::abs(refreshes - std::nearbyint(refreshes)) <= 0.02 || Paced(refresh, fps) == fps;
}

bool FrameRateStep::Halves(int fps, double refresh) { return fps >= 2 * Below(fps, refresh); }

// From 60 at 120 Hz the first step gives 40 and the second 30, where it stays.
int FrameRateStep::After(int fps, int steps, double refresh) {
    for (; steps > 0 && fps > SlowestRate; --steps) {
        const int next = Below(fps, refresh);
        if (next >= fps || !Divides(refresh, next)) break;
        fps = next;
    }
    return fps;
}

// ---- What is remembered

int FrameRateStep::ToRemember(int steps) { return std::clamp(steps, 0, MaxRemembered); }

int FrameRateStep::StartSteps(int remembered, int thisLaunch) {
    return std::clamp(std::max(ToRemember(remembered), thisLaunch), 0, MostSteps);
}

std::optional<int> FrameRateStep::UpSteps(int baseFps, int steps, int fps, double refresh) {
    // Steps that changed nothing are passed over: from 60 at 60 Hz two steps give 30, as one does,
    // so the answer is 0.
    for (int fewer = steps - 1; fewer >= 0; --fewer)
        if (fps < After(baseFps, fewer, refresh)) return fewer;
    return std::nullopt;
}

int FrameRateStep::Relaxed(int steps, int timedWindows, float meanMainMs, float meanGpuMs, int upFps) {
    if (steps < 1 || timedWindows < RelaxWindows || meanMainMs <= 0.0f || meanGpuMs <= 0.0f || upFps < 1)
        return std::max(0, steps);
    // For a return to 60 both means must lie below 12.5 ms.
    const float room = Headroom * 1000.0f / static_cast<float>(upFps);
    return meanMainMs < room && meanGpuMs < room ? steps - 1 : steps;
}

FrameRateStep::MatchEnd FrameRateStep::AfterMatch(const Match& match) {
    if (match.Pending) {
        // The step that was asked for has not been taken yet, so it is added here.
        const int steps = match.Steps + 1;
        return {match.Throttled ? std::nullopt : std::optional(ToRemember(steps)), std::max(match.LaunchSteps, steps)};
    }
    const bool isEasy =
        match.Fps < match.UpFps && match.UpSteps && *match.UpSteps < match.Steps && match.Steps >= 1 &&
        match.Steps == match.StepsAtBegin &&
        Relaxed(match.Steps, match.TimedWindows, match.MeanMainMs, match.MeanGpuMs, match.UpFps) < match.Steps;
    if (!isEasy) return {std::nullopt, match.LaunchSteps};
    // The smaller value keeps a return from raising the stored count: with 0 remembered and 1 step
    // to go back to, 0 is written.
    return {std::min(*match.UpSteps, std::max(0, match.Remembered)), std::min(match.LaunchSteps, *match.UpSteps), true};
}

bool FrameRateStep::SwitchOn(std::string_view text) {
    std::string word(base::Trim(text));
    std::ranges::transform(word, word.begin(),
                           [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; });
    return word != "false" && word != "0";
}

} // namespace presentation
