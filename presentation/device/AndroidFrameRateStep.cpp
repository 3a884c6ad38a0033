/*
 * Lowers the target frame rate during matches and settles at their end what later ones begin with.
 * MatchReady leads to Begin, which picks a starting rate and fills `_step`; OnTick then feeds it
 * frame times and takes a step that it asks for only while the ball is dead. Leave weighs the
 * match, may store a new count in the preferences, and restores the base rate. An empty `_step`
 * means that no match is being watched. The steps of this run are shared in a static beside the
 * single instance.
 */
#include "presentation/device/AndroidFrameRateStep.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Application.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Scene.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/device/FrameTimes.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/MobilePipeline.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/services/platform/PlatformServices.h"

namespace presentation {

namespace {

constexpr int LeastSteppedFps = 55;
// The GPU time is asked for on one frame in four; the others pass 0, which counts as unknown and
// stays out of the median.
constexpr int FramesBetweenGpuTimes = 4;
constexpr const char* NotKept = ": power saving or heat";

engine::Ref<AndroidFrameRateStep>& RateInstance() {
    static engine::Ref<AndroidFrameRateStep> instance;
    return instance;
}

/// Steps taken in this run of the program.
int& LaunchSteps() {
    static int steps = 0;
    return steps;
}

template <typename... T>
void Note(const char* format, T... values) {
    char line[160];
    std::snprintf(line, sizeof line, format, values...);
    engine::Log::Info(std::string("MATCH FPS STEP ") + line);
}

/// Another build or graphics card begins anew.
std::string RememberedPrefix() {
    const engine::Platform& platform = engine::Platform::Current();
    return platform.GraphicsDevice + '|' + platform.Version + '|' + platform.BuildId + '|';
}

int RememberedSteps() {
    const std::string text = engine::Preferences::Current().Text(AndroidFrameRateStep::Remembered).value_or("");
    const std::string prefix = RememberedPrefix();
    // A text from another build or graphics card does not match and gives 0 steps, so the full
    // rate is tried again.
    if (!text.starts_with(prefix)) return 0;
    int steps = 0;
    const char* const end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data() + prefix.size(), end, steps);
    // The number must fill the rest of the text: after the prefix, "2" gives 2, "2x" gives 0, and
    // "7" is clamped to 2.
    return error == std::errc() && stop == end ? FrameRateStep::ToRemember(steps) : 0;
}

void WriteSteps(int steps) {
    auto& preferences = engine::Preferences::Current();
    preferences.SetText(AndroidFrameRateStep::Remembered,
                        RememberedPrefix() + std::to_string(FrameRateStep::ToRemember(steps)));
    preferences.Save();
}

/// What a device does to save power or to cool down says nothing about later matches.
bool IsThrottled() {
    const bool saves = PlatformServices::Current().LowPowerMode();
    const int thermal = PlatformServices::Current().ThermalState();
    Note("power: saver %s, thermal %d", saves ? "True" : "False", thermal);
    return saves || thermal >= PlatformServices::Serious;
}

void SetTargetRate(int fps) { engine::Application::Current().TargetFrameRate = fps; }

double Percent(float share) { return static_cast<double>(share) * 100.0; }

} // namespace

void AndroidFrameRateStep::Ensure() {
    if (!RateInstance()) RateInstance() = engine::Node::Create("Brimvale match frame rate").Add<AndroidFrameRateStep>();
}

void AndroidFrameRateStep::MatchReady(LiveMatch& match, bool compiled) {
    if (RateInstance()) RateInstance()->Begin(match, compiled);
}

bool AndroidFrameRateStep::Stepped() {
    const AndroidFrameRateStep* rate = RateInstance();
    return rate && rate->_step && rate->_step->Fps() < rate->_baseFps;
}

void AndroidFrameRateStep::Begin(LiveMatch& match, bool compiled) {
    // A match that is still being watched is closed first, while `_baseFps` still belongs to it.
    if (_step) Leave();
    _match = match;
    _baseFps = GraphicsTier::FrameRateFor(PlatformServices::Current().LowPowerMode());
    // Returning here leaves `_step` empty, so this match is neither watched nor slowed.
    if (!RemoteEnabled || !GraphicsTier::FpsStepOn() || _baseFps < LeastSteppedFps) return;

    const float now = engine::Time::Now();
    _refresh = static_cast<double>(engine::Screen::RefreshRate());
    _refreshMoved = false;
    _refreshCheckedAt = now;
    // The larger count wins: 1 remembered and 2 taken in this run begin at 2. The copy lets Leave
    // tell whether the match added steps.
    _steps = _stepsAtBegin = FrameRateStep::StartSteps(RememberedSteps(), LaunchSteps());
    const int fps = FrameRateStep::After(_baseFps, _steps, _refresh);
    SetTargetRate(fps);
    _step.emplace(fps);
    _step->Refresh = _refresh;
    _step->Restart(now, compiled ? FrameRateStep::Settle : FrameRateStep::ColdSettle);
    if (_steps >= 1) Note("%d remembered (%d step%s, %.0f Hz)", fps, _steps, _steps >= 2 ? "s" : "", _refresh);
}

void AndroidFrameRateStep::OnTick() {
    if (!_step) return;
    if (!_match || !_match->PresentationReady() || !_match->Simulation() || MobilePipeline::Menus()) {
        Leave();
        return;
    }
    const float now = engine::Time::Now();
    FollowRefreshRate(now);
    Watch(now);
    if (_match->Simulation()->Phase() != gameplay::MatchPhase::DeadBall) return;
    // A pending step goes first: it uses the new refresh rate itself and clears the flag, so no
    // retarget is needed after it.
    if (_step->Pending())
        TakeStep(now);
    else if (_refreshMoved)
        Retarget(now);
}

void AndroidFrameRateStep::FollowRefreshRate(float now) {
    if (now - _refreshCheckedAt < 1.0f) return;
    _refreshCheckedAt = now;
    const auto refresh = static_cast<double>(engine::Screen::RefreshRate());
    // Half a hertz of tolerance keeps a reading of 59.94 after 60 from counting as a change.
    if (std::abs(refresh - _refresh) <= 0.5) return;
    _refresh = refresh;
    _refreshMoved = true;
}

void AndroidFrameRateStep::Watch(float now) {
    const gameplay::MatchSimulation& match = *_match->Simulation();
    if (match.Clock().IsPaused() || match.Phase() == gameplay::MatchPhase::MatchOver) {
        // Repeated on every tick of the pause, this keeps pushing the start of counting ahead, so
        // frames count again only some seconds after play goes on.
        _step->Resume(now);
        return;
    }
    if (!_step->Counting(now)) return;
    const bool asksGpu = engine::Time::Frame() % FramesBetweenGpuTimes == 0;
    const float gpu = asksGpu ? FrameTimes::GpuMs() / 1000.0f : 0.0f;
    // True just once for a step, since a pending one refuses further frames; the note is not
    // repeated.
    if (!_step->Frame(engine::Time::Delta(), FrameTimes::MainMs() / 1000.0f, gpu, now)) return;
    const FrameRateStep::Reason& reason = _step->LastReason();
    Note("asked at %d: %.0f %% late, main %.1f ms, gpu %.1f ms", _step->Fps(), Percent(reason.LateShare),
         static_cast<double>(reason.MainMs), static_cast<double>(reason.GpuMs));
}

void AndroidFrameRateStep::TakeStep(float now) {
    _refreshMoved = false;
    const int before = _step->Fps(), fps = _step->Take(_refresh, now);
    // Raised even when the device is throttled: later matches of this run then begin lower, while
    // the stored count is left alone.
    LaunchSteps() = std::max(LaunchSteps(), ++_steps);
    const bool isKept = !IsThrottled();
    if (isKept) WriteSteps(_steps);
    SetTargetRate(fps);
    Note("%d -> %d (%.0f Hz, step %d%s%s)", before, fps, _refresh, _steps, isKept ? "" : ", not kept",
         isKept ? "" : NotKept);
}

void AndroidFrameRateStep::Retarget(float now) {
    _refreshMoved = false;
    // The judge needs the new refresh rate even when the frame rate stays as it is.
    _step->Refresh = _refresh;
    // Counted anew from the base rate with the same steps: from 60, one step is 40 on a 120 Hz
    // display but 30 on a 60 Hz one.
    const int fps = FrameRateStep::After(_baseFps, _steps, _refresh);
    if (fps == _step->Fps()) return;
    SetTargetRate(fps);
    _step->Retarget(fps, now);
    Note("%d at %.0f Hz (step %d)", fps, _refresh, _steps);
}

/// A step that was still asked for counts from the next match on; one that an easy match did not need is given back.
void AndroidFrameRateStep::Leave() {
    const bool isPending = _step->Pending();
    // A match that took a step and asks for no other has nothing to settle here, as TakeStep has
    // already recorded it.
    if (isPending || (_steps > 0 && _steps == _stepsAtBegin)) {
        const int fps = _step->Fps();
        const auto up = FrameRateStep::UpSteps(_baseFps, _steps, fps, _refresh);
        // With no step to give back this equals the current rate, which rules out a return in
        // AfterMatch.
        const int upFps = up ? FrameRateStep::After(_baseFps, *up, _refresh) : fps;
        // IsThrottled writes a note, so it is asked only when a step is pending.
        const FrameRateStep::MatchEnd end = FrameRateStep::AfterMatch({.StepsAtBegin = _stepsAtBegin,
                                                                       .Steps = _steps,
                                                                       .Pending = isPending,
                                                                       .Remembered = RememberedSteps(),
                                                                       .LaunchSteps = LaunchSteps(),
                                                                       .TimedWindows = _step->TimedWindows(),
                                                                       .Fps = fps,
                                                                       .UpSteps = up,
                                                                       .MeanMainMs = _step->MeanMainMs(),
                                                                       .MeanGpuMs = _step->MeanGpuMs(),
                                                                       .UpFps = upFps,
                                                                       .Throttled = isPending && IsThrottled()});
        LaunchSteps() = end.LaunchSteps;
        if (end.Write) WriteSteps(*end.Write);
        if (end.GaveBack)
            Note("back to %d for the next match: main %.1f ms, gpu %.1f ms over %d timed windows at %d", upFps,
                 static_cast<double>(_step->MeanMainMs()), static_cast<double>(_step->MeanGpuMs()),
                 _step->TimedWindows(), fps);
        else if (isPending)
            Note("kept for the next match (step %d%s%s)", _steps + 1, end.Write ? "" : ", this launch only",
                 end.Write ? "" : NotKept);
    }
    // Only now, because the notes above still read its means and windows.
    _step.reset();
    _match = nullptr;
    SetTargetRate(_baseFps);
}

void AndroidFrameRateStep::OnPaused(bool paused) {
    // Counting waits again after the program was paused, so that the gap and the frames right
    // after it are not judged.
    if (!paused && _step) _step->Resume(engine::Time::Now());
}

} // namespace presentation
