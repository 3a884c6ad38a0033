/*
 * Keeps the list of enabled lights and picks at most three from it: a key, a fill and a lamp.
 * Lights join and leave the list as they are enabled and disabled, and `ChooseLights` walks it
 * anew on each call.
 */
#include "engine/render/Light.h"

#include <utility>

#include "engine/gpu/Drawn.h"
#include "engine/render/Quality.h"

namespace engine {

std::vector<Light*>& ActiveLights() {
    // Never freed, so a light destroyed while the program ends still finds a list to leave.
    static auto& lights = *new std::vector<Light*>;
    return lights;
}

Light::~Light() { std::erase(ActiveLights(), this); }
void Light::OnEnabled() { ActiveLights().push_back(this); }
void Light::OnDisabled() { std::erase(ActiveLights(), this); }

ChosenLights ChooseLights() {
    ChosenLights chosen;
    const auto isStronger = [](const Light& a, const Light& b) {
        // Shadows count before intensity: a light of 0.5 with shadows beats one of 2 without.
        const bool first = a.Shadows != Light::Softness::None, second = b.Shadows != Light::Softness::None;
        return first != second ? first : a.Intensity > b.Intensity;
    };
    for (const Light* light : ActiveLights()) {
        if (light->IsDestroyed()) continue;
        if (light->Shape == Light::Kind::Point) {
            if (!chosen.Lamp) chosen.Lamp = light;
        } else if (!chosen.Key || isStronger(*light, *chosen.Key)) {
            chosen.Fill = std::exchange(chosen.Key, light);
        } else if (!chosen.Fill || light->Intensity > chosen.Fill->Intensity) {
            chosen.Fill = light;
        }
    }
    if (Pipeline::Current().AdditionalLights < 1) chosen.Fill = chosen.Lamp = nullptr;
    return chosen;
}

Ambient& Ambient::Current() {
    static Ambient ambient;
    return ambient;
}

ColorGrade& ColorGrade::Current() {
    static ColorGrade grade;
    return grade;
}

} // namespace engine
