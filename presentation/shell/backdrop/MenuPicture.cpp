/*
 * Draws the menu backdrop into a render texture whose size and smoothing follow the graphics tier,
 * the screen and how well the device keeps up. Each frame, Present aims the camera at a picture of
 * the wanted size, and Pace decides whether the camera draws or the last picture stays. Adapt then
 * watches the frame average while the view rests, and may raise a step count that every instance
 * shares, so one slow menu makes later pictures cheaper too. A change in what is seen has to set
 * _isStale, or the old picture stays until its turn comes.
 */
#include "presentation/shell/backdrop/MenuPicture.h"

#include <algorithm>
#include <cstdio>
#include <vector>

#include "base/Numbers.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Application.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Screen.h"
#include "engine/render/Quality.h"
#include "presentation/device/FrameTimes.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/MobilePipeline.h"
#include "presentation/services/platform/PlatformServices.h"

namespace presentation {

using engine::Time;

namespace {

constexpr float LongestSide = 3600.0f;
constexpr float OrdinaryFrame = 1.0f / 60.0f;
/// The share of a new frame in the average.
constexpr float Newest = 0.05f;

// Seconds.
constexpr float SizeHolds = 1.0f, SettlesIn = 3.0f, SlowFor = 2.0f;

/// Steps that the pictures have been made cheaper by, for as long as the program runs.
std::size_t& StepsDown() {
    static std::size_t steps = 0;
    return steps;
}

/// Scales of the picture, from the device's own down. One more step leaves out the smoothing.
std::vector<float> Levels() {
    std::vector<float> levels{GraphicsTier::MenuPictureScale()};
    // Just the scales below the device's own are added: 1.25 gives 1.25, 1, 0.875, 0.75, while
    // 0.875 gives 0.875, 0.75. The margin of 0.001 keeps a nearly equal scale from becoming a step
    // that changes nothing.
    for (const float lower : {1.0f, 0.875f, 0.75f})
        if (lower < levels.front() - 0.001f) levels.push_back(lower);
    return levels;
}

float ScaleNow() {
    const auto levels = Levels();
    // The step count can reach the number of levels, one past the last index; the smallest scale
    // then stays in use.
    return levels[std::min(StepsDown(), levels.size() - 1)];
}

// With four levels, steps 0 to 3 keep the tier's samples and step 4 goes down to one.
int SamplesNow() { return StepsDown() < Levels().size() ? std::max(GraphicsTier::MenuMsaaSamples(), 1) : 1; }

int Pixels(int side, float scale) { return static_cast<int>(base::RoundHalfEven(static_cast<float>(side) * scale)); }

// Frames are slow below this rate: a target of 60 gives 48, a target of 30 gives 28.
int FloorFps() { return engine::Application::Current().TargetFrameRate < 55 ? 28 : 48; }

} // namespace

MenuPicture::Picture MenuPicture::Make(std::string name, int width, int height) {
    const bool isSharp = GraphicsTier::MenuSharpOn();
    const engine::RenderTexture::Layout layout{
        .Width = width, .Height = height, .Samples = isSharp ? SamplesNow() : engine::Pipeline::Current().SampleCount};
    auto picture = std::make_shared<engine::RenderTexture>(layout);
    picture->Name = std::move(name);
    if (isSharp)
        engine::Log::Info("MENU PICTURE " + picture->Name + " " + std::to_string(width) + "x" + std::to_string(height) +
                          " msaa=" + std::to_string(layout.Samples) + "/" +
                          std::to_string(GraphicsTier::MenuMsaaSamples()));
    return picture;
}

MenuPicture::Size MenuPicture::WantedSize() {
    // An answer holds for one second, so a new screen size or thermal state is followed with that
    // delay. Setting _sizedAt to -1 forces a fresh look.
    if (_sizedAt >= 0.0f && Time::Now() - _sizedAt < SizeHolds && _size.Width > 0) return _size;
    _sizedAt = Time::Now();
    Size size{std::max(engine::Screen::Width(), 1), std::max(engine::Screen::Height(), 1)};
    if (engine::Platform::Current().Device == engine::Platform::Kind::Iphone) {
        const int side = std::min(size.Width, size.Height);
        const int cap =
            GraphicsTier::ShortSideFor(side, GraphicsTier::IosShortSideSerious, GraphicsTier::IosShortSideLow,
                                       PlatformServices::Current().ThermalState(), false);
        // A cap of 0 or less limits nothing. Otherwise both sides shrink by one share to keep the
        // shape: 2796x1290 with a cap of 1080 becomes 2341x1080.
        if (cap > 0 && cap < side) {
            const float share = static_cast<float>(cap) / static_cast<float>(side);
            size = {Pixels(size.Width, share), Pixels(size.Height, share)};
        }
    }
    // The longer side stays within the limit: 2796 at scale 1.5 would be 4194, so the scale drops
    // to about 1.288.
    const float scale = std::min(ScaleNow(), LongestSide / static_cast<float>(std::max(size.Width, size.Height)));
    return _size = {Pixels(size.Width, scale), Pixels(size.Height, scale)};
}

void MenuPicture::Smooth(std::string_view mode) {
    using enum engine::Camera::Antialiasing;
    _eye.Edges = mode == "smaa" ? Smaa : mode == "fxaa" ? Fxaa : None;
}

void MenuPicture::Present(bool isMoving) {
    if (GraphicsTier::MenuSharpOn()) Aim();
    StandAside(isMoving);
}

void MenuPicture::Aim() {
    const Size size = WantedSize();
    // Only a different size brings a new picture; a changed sample count alone does not, which is
    // why StepDown drops the picture itself.
    if (!_picture || Size{_picture->Width(), _picture->Height()} != size)
        _picture = Make("Menu picture", size.Width, size.Height);
    if (_eye.Target != _picture) {
        _eye.Target = _picture;
        // A picture that has just become the target may be new or out of date, so Pace must draw
        // at once instead of waiting for its turn.
        _isStale = true;
    }
}

void MenuPicture::StandAside(bool isMoving) {
    if (!GraphicsTier::MenuSharpOn()) return _eye.SetEnabled(true);
    MobilePipeline::SetMenus(true);
    Smooth(GraphicsTier::MenuAntialiasing());
    Pace(isMoving);
}

void MenuPicture::Pace(bool isMoving) {
    // This has to be read before the flag is cleared below. Each refresh starts the settling time
    // again.
    if (_isStale) _settledSince = Time::Now();
    const int target = engine::Application::Current().TargetFrameRate;
    const int every = target < 1 || target > 30 ? GraphicsTier::MenuEveryFrames() : GraphicsTier::MenuEveryAt30();
    // With an interval of 3, a picture drawn in frame 100 is drawn again in frame 103, unless
    // movement or a refresh comes first.
    const bool draws = isMoving || _isStale || Time::Frame() - _drawnFrame >= every;
    _eye.SetEnabled(draws);
    if (draws) {
        _isStale = false;
        _drawnFrame = Time::Frame();
    }
    Adapt(isMoving);
}

void MenuPicture::Rest() {
    _eye.SetEnabled(false);
    _isStale = true;
}

void MenuPicture::End() {
    // The camera may be drawing into somebody else's picture, and that target must stay.
    if (_picture && _eye.Target == _picture) _eye.Target = nullptr;
    Smooth("none");
    _sizedAt = -1.0f;
    _isStale = true;
}

void MenuPicture::Adapt(bool isMoving) {
    const float now = Time::Now();
    // Movement, and the first three seconds after a refresh or a step down, start the measurement
    // over, so their cost does not count as slowness.
    if (isMoving || now - _settledSince < SettlesIn) {
        _frameAverage = OrdinaryFrame;
        _slowSince = -1.0f;
        return;
    }
    // A single long frame hardly counts: 50 ms lifts an average of 16.7 ms to 18.3 ms, still under
    // the 20.8 ms that 48 fps allows.
    _frameAverage += (Time::Delta() - _frameAverage) * Newest;
    if (_frameAverage <= 1.0f / static_cast<float>(FloorFps())) {
        _slowSince = -1.0f;
        return;
    }
    // The first slow frame starts the clock and empties the samples; the frames after it fill
    // them, up to the arrays' 256.
    if (_slowSince < 0.0f) {
        _slowSince = now;
        _samples.Count = 0;
        return;
    }
    if (_samples.Count < _samples.Main.size()) {
        _samples.Main[_samples.Count] = FrameTimes::MainMs();
        _samples.Gpu[_samples.Count++] = FrameTimes::GpuMs();
    }
    // Two unbroken seconds of slowness are needed. After the last step nothing cheaper is left.
    if (now - _slowSince < SlowFor || StepsDown() >= Levels().size()) return;
    // Whatever the verdict, the next one needs another full two seconds and new samples.
    _slowSince = -1.0f;
    const auto taken = [&](const auto& times) { return std::span(times).first(_samples.Count); };
    if (!IsPacedNotLoaded(taken(_samples.Main), taken(_samples.Gpu), FloorFps())) StepDown();
}

void MenuPicture::StepDown() {
    ++StepsDown();
    _sizedAt = -1.0f;
    // The last step keeps the scale, so Aim would see the same size and go on with the old
    // samples. End comes before the reset because it compares the camera's target with _picture.
    if (StepsDown() == Levels().size()) {
        // Of the same size, but without smoothing.
        End();
        _picture = nullptr;
    }
    _settledSince = Time::Now();
    _frameAverage = OrdinaryFrame;
    char line[96];
    std::snprintf(line, sizeof line, "MENU PICTURE STEP %zu: %.0f fps, scale %.3f, msaa %d", StepsDown(),
                  1.0 / std::max(static_cast<double>(Time::Delta()), 0.001), static_cast<double>(ScaleNow()),
                  SamplesNow());
    engine::Log::Info(line);
}

bool MenuPicture::IsPacedNotLoaded(std::span<const float> main, std::span<const float> gpu, int floorFps) {
    constexpr std::size_t Fewest = 10;
    std::vector<float> mains, gpus;
    for (std::size_t i = 0; i < main.size(); ++i) {
        // Times are kept in pairs, so one unknown value drops both. The gpu span must be at least
        // as long as main.
        if (main[i] <= 0.0f || gpu[i] <= 0.0f) continue;
        mains.push_back(main[i]);
        gpus.push_back(gpu[i]);
    }
    // Too few known pairs prove nothing, and the caller then steps down.
    if (mains.size() < Fewest) return false;
    const auto mostly = [](std::vector<float>& times) {
        std::ranges::sort(times);
        // The time at three quarters of the sorted list: of 12 times, the tenth smallest. A few
        // outliers do not decide.
        return times[times.size() * 3 / 4];
    };
    // Three quarters of a frame at the floor rate, in milliseconds: 15.6 at 48 fps, 26.8 at 28
    // fps.
    const float budget = 750.0f / static_cast<float>(floorFps);
    return mostly(mains) < budget && mostly(gpus) < budget;
}

} // namespace presentation
