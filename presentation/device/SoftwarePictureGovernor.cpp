/*
 * Each tick gives the last frame's duration to one of two pixel budgets, for matches or for menus,
 * and then has the render scale applied. A camera event marks that a hall was drawn; the tick
 * reads and clears that mark, so frames without a hall are not judged.
 */
#include "presentation/device/SoftwarePictureGovernor.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scene.h"
#include "presentation/device/MobilePipeline.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {
namespace {

engine::Ref<SoftwarePictureGovernor>& TheGovernor() {
    static engine::Ref<SoftwarePictureGovernor> instance;
    return instance;
}

float WindowPixels() { return engine::Screen::Size().X * engine::Screen::Size().Y; }

} // namespace

void SoftwarePictureGovernor::Ensure() {
    if (!TheGovernor())
        TheGovernor() = engine::Node::Create("Brimvale software picture").Add<SoftwarePictureGovernor>();
}

std::optional<float> SoftwarePictureGovernor::Scale() {
    if (!TheGovernor()) return std::nullopt;
    // Pixels grow with the square of the scale, hence the root: a budget of a quarter of the
    // window's pixels gives 0.5. A budget above the window's size gives 1.
    return std::min(1.0f, std::sqrt(TheGovernor()->Shown().Pixels() / WindowPixels()));
}

PixelGovernor& SoftwarePictureGovernor::Shown() { return LiveMatch::Drawn() > 0 ? _match : _menus; }

void SoftwarePictureGovernor::OnCreated() {
    // A camera with a target of its own, or without layers, does not count as a hall.
    _drawing = engine::Camera::Drawing().Add(
        [this](const engine::Camera& camera) { _isHall |= !camera.Target && camera.Layers != 0; });
}

void SoftwarePictureGovernor::OnTick() {
    PixelGovernor& shown = Shown();
    (&shown == &_match ? _menus : _match).Rest();
    const float before = shown.Pixels();
    const bool isLoading = engine::Graphics::PatienceForNew > 0.0;
    // The exchange stands first so that the mark is cleared even while loading.
    if (std::exchange(_isHall, false) && !isLoading)
        shown.Frame(engine::Time::Delta(), WindowPixels());
    else
        shown.Rest();
    if (shown.Pixels() != before)
        engine::Log::Info("SOFTWARE PICTURE " + std::to_string(std::lround(shown.Pixels())) + " pixels");
    // The window may have another size, too.
    MobilePipeline::ApplyRenderScale();
}

} // namespace presentation
