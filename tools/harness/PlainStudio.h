#pragma once

#include <array>

#include "engine/render/Light.h"
#include "tools/harness/Headless.h"

/// Where bodies are looked at: a dark ground, a sun with soft shadows, and a floor of squares in two tones.
namespace PlainStudio {

inline std::shared_ptr<engine::Material> Lit(const engine::Color& color) {
    auto material = std::make_shared<engine::Material>(engine::Shader::Find("Lit"));
    material->SetColor(color);
    return material;
}

inline std::array<std::shared_ptr<engine::Material>, 2> FloorTones() {
    return {Lit(engine::Color::Hex(0xb98a55)), Lit(engine::Color::Hex(0xa37646))};
}

inline void Illuminate(Headless& studio) {
    studio.Eye->Background = engine::Color::Hex(0x2c3a52);
    auto& sun = engine::Node::Create("Sun").Add<engine::Light>();
    sun.Owner().SetRotation(engine::Quaternion::Euler(58.0f, 25.0f, 0.0f));
    sun.Shadows = engine::Light::Softness::Soft;
    engine::Ambient::Current() = {{0.45f, 0.47f, 0.52f}, {0.3f, 0.3f, 0.32f}, {0.2f, 0.16f, 0.13f}};
}

} // namespace PlainStudio
