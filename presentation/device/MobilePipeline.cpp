/*
 * Copies the quality that is set into the render pipeline and works out the scale of the picture.
 * FromQuality rewrites the whole set of values and ends with ApplyRenderScale, which can also run
 * alone when heat, battery or view change. Two static flags, for menus and for close-ups, feed
 * into the results, so their setters store the flag first and then recompute.
 */
#include "presentation/device/MobilePipeline.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>

#include "base/Numbers.h"
#include "engine/platform/Application.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Screen.h"
#include "engine/render/Quality.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/SoftwarePictureGovernor.h"
#include "presentation/hud/rules/CourtHudLayout.h"
#include "presentation/services/platform/PlatformServices.h"

namespace presentation {
namespace {

using engine::Pipeline;
using engine::Quality;
using engine::Screen;

// The room is a millionth of the larger value. The tiny floor is needed for two zeros, as the
// strict comparison would find 0 < 0 false.
bool IsClose(float a, float b) {
    const float room =
        std::max(0.000001f * std::max(std::abs(a), std::abs(b)), 8.0f * std::numeric_limits<float>::min());
    return std::abs(a - b) < room;
}

int SampleCount() {
    const int samples = MobilePipeline::Menus() ? GraphicsTier::MenuMsaaSamples() : Quality::Current().SampleCount;
    return std::max(1, samples);
}

} // namespace

void MobilePipeline::FromQuality() {
    const Quality& quality = Quality::Current();
    Pipeline& pipeline = Pipeline::Current();
    pipeline.ShadowDistance = quality.Shadows == Quality::ShadowUse::Off ? 0.0f : quality.ShadowDistance;
    pipeline.ShadowCascades = std::clamp(quality.ShadowCascades, 1, 4);
    pipeline.CascadeSplit = quality.CascadeSplit;
    pipeline.ShadowMapSize = ShadowMapSize(quality.ShadowResolution);
    pipeline.SampleCount = SampleCount();
    // One of the pixel lights is left out of the count: 4 give 3, and 0 stays 0.
    pipeline.AdditionalLights = std::max(0, quality.PixelLights - 1);
    ApplyRenderScale();
}

void MobilePipeline::ApplyRenderScale() {
    const auto device = engine::Platform::Current().Device;
    const int width = Screen::Width(), height = Screen::Height();
    // Kept when no branch below sets another, as on other devices where the governor names no
    // scale.
    float scale = Pipeline::Current().RenderScale;
    // Menus come before the device, so neither heat nor a cap shrinks them.
    if (_menus) {
        scale = 1.0f;
    } else if (device == engine::Platform::Kind::Iphone) {
        const int side = GraphicsTier::IosShortSideFor(PlatformServices::Current().ThermalState(),
                                                       PlatformServices::Current().LowPowerMode(), _closeUp);
        scale = RenderScaleFor(width, height, side);
    } else if (device == engine::Platform::Kind::Android) {
        scale = AndroidRenderScaleFor(width, height, GraphicsTier::ShortSide(),
                                      GraphicsTier::AndroidPictureShortSideFor(_closeUp));
    } else if (const auto affordable = SoftwarePictureGovernor::Scale()) {
        scale = *affordable;
    }
    if (!IsClose(Pipeline::Current().RenderScale, scale)) Pipeline::Current().RenderScale = scale;
}

void MobilePipeline::SetMenus(bool menus) {
    if (_menus == menus) return;
    _menus = menus;
    Pipeline::Current().SampleCount = SampleCount();
    ApplyRenderScale();
}

void MobilePipeline::SetCloseUp(bool closeUp) {
    if (_closeUp == closeUp) return;
    _closeUp = closeUp;
    ApplyRenderScale();
}

// Portrait and landscape give the same result. A cap of 0 or less means no limit; off tablets, a
// cap of 720 on 1080 by 2400 gives 0.667.
float MobilePipeline::RenderScaleFor(int width, int height, int cap) {
    const int shortSide = std::min(width, height), longSide = std::max(width, height);
    if (cap <= 0 || cap >= shortSide) return 1.0f;
    if (CourtHudLayout::IsTablet(static_cast<float>(shortSide), static_cast<float>(longSide))) return 1.0f;
    return static_cast<float>(cap) / static_cast<float>(shortSide);
}

float MobilePipeline::AndroidRenderScaleFor(int width, int height, int screenCap, int picture) {
    const int shortSide = std::min(width, height), longSide = std::max(width, height);
    if (screenCap <= 0 || screenCap >= shortSide) return RenderScaleFor(shortSide, longSide, picture);
    // The scale then counts from the capped screen. For 1440 by 3200 with a screen cap of 1080 the
    // long side becomes 2400, and a picture of 720 gives 720 / 1080 = 0.667 rather than 0.5. The
    // long side matters for the tablet test alone.
    const float capped = static_cast<float>(longSide) * static_cast<float>(screenCap) / static_cast<float>(shortSide);
    return RenderScaleFor(screenCap, static_cast<int>(base::RoundHalfEven(capped)), picture);
}

// Levels 0, 1 and 2 give 512, 1024 and 2048; anything else, negative too, gives 4096.
int MobilePipeline::ShadowMapSize(int level) { return level >= 0 && level <= 2 ? 512 << level : 4096; }

std::string MobilePipeline::DescribeEffective() {
    const Pipeline& pipeline = Pipeline::Current();
    const auto word = [](bool on) { return on ? "True" : "False"; };
    // Cuts off the fraction: 1079 at 0.5 is reported as 539.
    const auto pixels = [&](int side) { return static_cast<int>(static_cast<float>(side) * pipeline.RenderScale); };
    char text[512];
    // Longer text is cut to 511 characters, not written past the buffer.
    std::snprintf(text, sizeof text,
                  "api=%s screen=%dx%d render=%dx%d scale=%.3f refresh=%.2f fps=%d vsync=%d msaaRequested=%d "
                  "shadowMap=%d cascades=%d shadowDistance=%.1f plainSurface=%s fusedRim=%s compactSkin=%s "
                  "floorNoDetail=%s rim=%s",
                  engine::Platform::Current().GraphicsInterface.c_str(), Screen::Width(), Screen::Height(),
                  pixels(Screen::Width()), pixels(Screen::Height()), static_cast<double>(pipeline.RenderScale),
                  static_cast<double>(Screen::RefreshRate()), engine::Application::Current().TargetFrameRate,
                  Quality::Current().VSync, pipeline.SampleCount, pipeline.ShadowMapSize, pipeline.ShadowCascades,
                  static_cast<double>(pipeline.ShadowDistance), word(GraphicsTier::PlainSurfaceOn()),
                  word(GraphicsTier::FusedRimOn()), word(GraphicsTier::CompactSkinOn()),
                  word(GraphicsTier::FloorNoDetailOn()), word(GraphicsTier::RimOn()));
    return text;
}

} // namespace presentation
