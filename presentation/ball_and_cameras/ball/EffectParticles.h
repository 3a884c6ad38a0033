#pragma once

#include <memory>
#include <string>

#include "engine/render/ParticleSystem.h"
#include "engine/scene/Node.h"

namespace presentation {

/// The factor by which an effect is drawn larger there, since it is far from the camera: 1 to 2.
float FarFactor(engine::Vec3 at);

/// For trails behind the ball, which they never hide. Null without the shader.
std::shared_ptr<engine::Material> StreakMaterial(std::string name);

/// Particles that are only thrown or left behind, never sprayed. Null without the shader.
struct EffectParticles {
    std::string Name;
    std::string_view Shader;
    int Most = 0;
    float Gravity = 0.0f;
    /// Size over life, as a share of that at birth.
    engine::Range Growth{1.0f, 1.0f};
    /// The share of speed that air takes away sixty times a second.
    float Drag = 0.0f;
    /// Drawn out along their flight; otherwise they come up softly, like smoke.
    bool AreStretched = false;

    engine::ParticleSystem* Under(engine::Node& parent) const;
};

} // namespace presentation
