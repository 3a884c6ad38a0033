/*
 * Builds the trail material and the particle systems that ball effects share, and works out how
 * much larger an effect far from the camera is drawn. `Under` turns its fields into a child node
 * whose particle system is already playing; callers may still adjust `Set` on the result, once
 * they have checked it for null.
 */
#include "presentation/ball_and_cameras/ball/EffectParticles.h"

#include "engine/render/Camera.h"
#include "engine/render/Material.h"

namespace presentation {

float FarFactor(engine::Vec3 at) {
    /// Metres up to which effects have their own size.
    constexpr float Near = 9.0f;
    const engine::Camera* eye = engine::Camera::Main();
    // At 13.5 metres this gives 13.5 / 9 = 1.5; from 18 metres on it stays at 2.
    return eye ? base::Clamp(engine::Vec3::Distance(eye->Owner().Position(), at) / Near, 1.0f, 2.0f) : 1.0f;
}

std::shared_ptr<engine::Material> StreakMaterial(std::string name) {
    const auto shader = engine::Shader::Find("BrimvaleTrail");
    if (!shader) return nullptr;
    auto material = std::make_shared<engine::Material>(shader, std::move(name));
    material->Switch("SOFT_SIDES", true);
    material->Set("_HeadFade", 0.1f);
    return material;
}

engine::ParticleSystem* EffectParticles::Under(engine::Node& parent) const {
    const auto shader = engine::Shader::Find(Shader);
    if (!shader) return nullptr;
    auto material = std::make_shared<engine::Material>(shader, Name);
    material->Switch("ROUND", true);

    auto& particles = engine::Node::Create(Name, &parent).Add<engine::ParticleSystem>();
    particles.SetMaterial(material);
    particles.Shadows = engine::ShadowMode::Off;
    particles.ReceivesShadows = false;
    engine::ParticleSystem::Settings& set = particles.Set;
    set.MaxParticles = Most;
    set.Gravity = Gravity;
    set.Growth = Growth;
    if (Drag > 0.0f) {
        set.SpeedLimit = 0.15f;
        set.Dampening = Drag;
    }
    if (AreStretched) {
        set.Fade = {{0.0f, 1.0f}, {0.5f, 0.8f}, {1.0f, 0.0f}};
        set.Stretched = true;
        set.LengthScale = 1.6f;
        set.SpeedScale = 0.09f;
    } else {
        // Rises from 0 to its peak at 0.12 of life, whereas the stretched kind starts at full
        // strength.
        set.Fade = {{0.0f, 0.0f}, {0.12f, 1.0f}, {0.5f, 0.55f}, {1.0f, 0.0f}};
    }
    particles.Play();
    return &particles;
}

} // namespace presentation
