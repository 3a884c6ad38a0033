/*
 * Times the last frame on the processor and on the graphics card. A component, added once to a
 * node of its own, notes at each frame's end how much real time has passed since the frame's
 * frozen start. The card's time is fetched from the engine and kept for the rest of the frame.
 */
#include "presentation/device/FrameTimes.h"

#include <cstdint>

#include "engine/core/Time.h"
#include "engine/platform/Application.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scene.h"

namespace presentation {

namespace {

/// Listens as long as the scene lives.
class FrameWatch final : public engine::Component {
public:
    float Milliseconds = 0.0f;

private:
    // The frame's own time was frozen when it began.
    const base::Subscription _ended = engine::Application::Current().FrameEnded.Add(
        [this] { Milliseconds = static_cast<float>((engine::Time::Real() - engine::Time::NowExact()) * 1000.0); });
};

engine::Ref<FrameWatch>& Watch() {
    static engine::Ref<FrameWatch> watch;
    return watch;
}

} // namespace

void FrameTimes::Ensure() {
    if (!Watch()) Watch() = engine::Node::Create("Brimvale frame times").Add<FrameWatch>();
}

float FrameTimes::MainMs() { return Watch() ? Watch()->Milliseconds : 0.0f; }

float FrameTimes::GpuMs() {
    // Holds the frame number of the last reading, so that later calls in one frame return the same
    // figure.
    static std::int64_t askedAt = -1;
    static float milliseconds = 0.0f;
    if (askedAt != engine::Time::Frame()) milliseconds = engine::Graphics::GpuMs();
    askedAt = engine::Time::Frame();
    return milliseconds;
}

} // namespace presentation
