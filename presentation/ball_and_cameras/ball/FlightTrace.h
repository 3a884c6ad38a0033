#pragma once

#include <array>
#include <optional>

#include "engine/core/Color.h"
#include "engine/core/Math.h"

namespace engine {
class MeshRenderer;
class Node;
class ParticleSystem;
class TrailRenderer;
} // namespace engine

namespace presentation {

/// What a staged ball leaves in the air: a bright core to its trail, sparks, and rings that widen where it has been.
class FlightTrace {
public:
    struct Look {
        int Rings;
        float SparksPerMetre;
        bool HasCore;
    };

    explicit FlightTrace(engine::Node& parent);

    /// A new flight begins.
    void Begin();
    /// Draws the trace of a ball that has come this far, or, without a look, of one that leaves none.
    void Follow(engine::Vec3 ball, float metresFlown, const std::optional<Look>& look, engine::Color ink);
    /// Time passes for the rings.
    void Pass(float seconds) { _now += seconds; }
    void DrawRings();
    void HideRings();
    /// Nothing of it is left.
    void Clear();
    int RingsShown() const { return _shown; }

private:
    static constexpr std::size_t MostRings = 4;

    struct Ring {
        engine::MeshRenderer* Quad = nullptr;
        engine::Vec3 At;
        /// Of length 1.
        engine::Vec3 Way;
        engine::Color Ink;
        float Size = 1.0f;
        /// By `_now`; none while the place is free.
        std::optional<float> Born;
    };

    void AddRing(engine::Vec3 at, engine::Vec3 way, engine::Color ink);
    void Draw(const Ring& ring) const;

    engine::TrailRenderer* _core = nullptr;
    engine::ParticleSystem* _sparks = nullptr;
    std::array<Ring, MostRings> _rings;
    /// Of the present flight.
    int _ringsMade = 0;
    int _shown = 0;
    float _now = 0.0f;
    engine::Vec3 _ballWas;
};

} // namespace presentation
