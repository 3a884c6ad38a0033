/*
 * Reads heat and low-power mode once a second and passes on only what changed: the frame rate
 * straight to the application, the picture size by way of MobilePipeline.
 */
#include "presentation/device/PictureScaleWatcher.h"

#include <utility>

#include "engine/core/Time.h"
#include "engine/platform/Application.h"
#include "engine/scene/Node.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/MobilePipeline.h"
#include "presentation/services/platform/PlatformServices.h"

namespace presentation {

void PictureScaleWatcher::Ensure() {
    static engine::Ref<PictureScaleWatcher> instance;
    if (!instance) instance = engine::Node::Create("Brimvale picture scale").Add<PictureScaleWatcher>();
}

void PictureScaleWatcher::OnTick() {
    constexpr float Every = 1.0f;
    // _next starts at 0, so the first tick looks at once.
    if (engine::Time::Now() < _next) return;
    _next = engine::Time::Now() + Every;
    const bool lowPower = PlatformServices::Current().LowPowerMode();
    const int fps = GraphicsTier::FrameRateFor(lowPower);
    if (std::exchange(_askedFps, fps) != fps) engine::Application::Current().TargetFrameRate = fps;
    const int side =
        GraphicsTier::IosShortSideFor(PlatformServices::Current().ThermalState(), lowPower, MobilePipeline::CloseUp());
    // The side only shows that something changed; ApplyRenderScale reads the state again and sets
    // the scale itself.
    if (std::exchange(_asked, side) != side) MobilePipeline::ApplyRenderScale();
}

} // namespace presentation
