/*
 * Prepares picture, frame rate, resolution and sound, then starts the helpers that run beside the
 * game and at last puts the application shell into the scene. The picture is chosen first, because
 * the later steps ask GraphicsTier and LeanPicture about it.
 */
#include "presentation/startup/BrimvaleBootstrap.h"

#include <algorithm>

#include "base/Numbers.h"
#include "engine/platform/Application.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Resources.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/sound/SoundDevice.h"
#include "presentation/device/AndroidFrameRateStep.h"
#include "presentation/device/AndroidPerformanceBenchmark.h"
#include "presentation/device/AndroidPictureGovernor.h"
#include "presentation/device/FrameTimes.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/LeanPicture.h"
#include "presentation/device/MobilePipeline.h"
#include "presentation/device/SoftwarePictureGovernor.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/menus/RenderPass.h"
#include "presentation/preparation/PipelineWarmUp.h"
#include "presentation/services/DevOptions.h"
#include "presentation/services/platform/PlatformServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/sound/AudioMix.h"
#include "presentation/startup/ImguiPrimer.h"

namespace presentation {
namespace {

/// A player's processor draws. Programs without a window may take their time.
bool HasNoCard() { return engine::Platform::Current().DrawsInSoftware && !engine::Application::Current().IsHeadless(); }

} // namespace

void BrimvaleBootstrap::EnsureRunner() {
    ChoosePicture();
    engine::Application::Current().TargetFrameRate =
        GraphicsTier::FrameRateFor(PlatformServices::Current().LowPowerMode());
    GraphicsTier::ApplyTextureLimit();
    if (LeanPicture::IsOn()) GraphicsTier::ApplyQuality();
    MobilePipeline::FromQuality();
    CapAndroidResolution();
    engine::SoundDevice::Gain = AudioMix::MasterGain;

    AndroidPictureGovernor::Ensure();
    // The lean picture can also be asked for on a machine with a graphics card, so being lean is
    // not enough to need this governor.
    if (LeanPicture::IsOn() && HasNoCard()) SoftwarePictureGovernor::Ensure();
    FrameTimes::Ensure();
    AndroidFrameRateStep::Ensure();
    ImguiPrimer::Ensure();
    PipelineWarmUp::Ensure();

    // A second call finds the node of the first and adds no second shell. The benchmark is tried
    // last, so it cannot start beside a match or shell that is already there; once started, it
    // takes the shell's place.
    if (engine::Scene::Find<MatchRunner>() || engine::Scene::Find("Brimvale") ||
        AndroidPerformanceBenchmark::TryStart())
        return;
    engine::Node::Create("Brimvale").Add<ApplicationShell>(RenderPass::Make);
}

void BrimvaleBootstrap::ChoosePicture() {
    const auto asked = DevOptions::Value("-brimvale-picture", "BRIMVALE_PICTURE");
    // A request outweighs what the device suggests, and a requested value other than "lean" gives
    // the full picture.
    const bool isLean = asked ? *asked == "lean" : HasNoCard();
    const auto settings = isLean ? engine::Resources::ReadFile("GraphicsTiers/Software.txt") : std::nullopt;
    GraphicsTier::Prescribe(settings.value_or(""));
}

void BrimvaleBootstrap::CapAndroidResolution() {
    if (engine::Platform::Current().Device != engine::Platform::Kind::Android) return;
    const int width = engine::Screen::Width(), height = engine::Screen::Height();
    const int cap = GraphicsTier::ShortSide(), shortSide = std::min(width, height);
    // A cap below 1 means no limit. A screen whose short side is already within the cap stays as
    // it is, so this only ever shrinks.
    if (cap < 1 || cap >= shortSide) return;
    const float scale = static_cast<float>(cap) / static_cast<float>(shortSide);
    const auto scaled = [&](int side) {
        return static_cast<int>(base::RoundHalfEven(scale * static_cast<float>(side)));
    };
    // Both sides share one scale, which keeps the shape: with a cap of 1080, 1440 x 3200 becomes
    // 1080 x 2400.
    engine::Screen::Resize(scaled(width), scaled(height));
}

} // namespace presentation
