/*
 * Keeps the enabled lights in the order of their enabling, and one shared Ambient and ColorGrade.
 */
#include "engine/Light.h"

#include "engine/Drawn.h"

namespace engine {

std::vector<Light*>& ActiveLights() {
    // Never freed, so a light destroyed at program exit still finds it.
    static auto& lights = *new std::vector<Light*>;
    return lights;
}

Light::~Light() { std::erase(ActiveLights(), this); }
void Light::OnEnabled() { ActiveLights().push_back(this); }
void Light::OnDisabled() { std::erase(ActiveLights(), this); }

Ambient& Ambient::Current() {
    static Ambient ambient;
    return ambient;
}

ColorGrade& ColorGrade::Current() {
    static ColorGrade grade;
    return grade;
}

} // namespace engine
