#pragma once

#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"

/// For the engine's own sources: what is switched on, in the order in which it was.
namespace engine {

std::vector<Light*>& ActiveLights();
std::vector<Camera*>& ActiveCameras();
/// Every renderer alive, in order of creation.
std::vector<Renderer*>& AllRenderers();

/// The lights that a picture is drawn with; null where there is none.
struct ChosenLights {
    const Light* Key = nullptr;
    const Light* Fill = nullptr;
    const Light* Lamp = nullptr;
};
ChosenLights ChooseLights();

} // namespace engine
