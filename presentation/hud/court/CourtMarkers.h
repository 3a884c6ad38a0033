#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Material;
class Mesh;
class MeshRenderer;
class ParticleSystem;
} // namespace engine

namespace presentation {

/// A ring on the floor; metres.
struct CourtRing {
    /// Its height does not count.
    engine::Vec3 Center;
    float Radius = 0.0f;
    float Width = 0.0f;
    engine::Color Color;
    /// Opacity of the disc inside.
    float Fill = 0.0f;
    /// The share of the ring that is drawn; none for all of it.
    std::optional<float> Sweep{};
    // A second, broad ring between two radii.
    float BandInner = 0.0f;
    float BandOuter = 0.0f;
    engine::Color Band = engine::Color::Clear;
};

/// The rings on the court's floor, told anew for each frame between `Begin` and `End`; and the winner's confetti.
class CourtMarkers final : public engine::Component {
public:
    /// Of the first ring above the floor.
    static constexpr float Height = 0.028f;
    static constexpr int ConfettiCount = 150;

    static CourtMarkers& Create(engine::Node& root);

    void Begin() { _used = 0; }
    /// Over those before it.
    void Ring(const CourtRing& ring);
    void End();
    /// Rings in this frame.
    int Active() const { return static_cast<int>(_used); }

    /// Lets it fall from a box of that size, in the ink and in gold.
    void Confetti(engine::Vec3 over, engine::Vec3 spread, engine::Color ink);
    int ConfettiAlive() const;

private:
    engine::MeshRenderer& NextQuad();
    void Fall(engine::Color color, int count);

    std::shared_ptr<engine::Material> _material;
    std::shared_ptr<engine::Mesh> _quad;
    std::vector<engine::MeshRenderer*> _pool;
    std::size_t _used = 0;
    engine::ParticleSystem* _confetti = nullptr;
};

} // namespace presentation
