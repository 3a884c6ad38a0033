#pragma once

#include <memory>
#include <string>

#include "engine/core/Color.h"
#include "engine/core/Math.h"
#include "engine/render/Mesh.h"

namespace presentation {

/// Many supporters in one mesh. Their program moves them: channel 0 holds the phase of a supporter (0 to 1, or
/// `Still`), whether the part swings with the arms, and whether it is held up; channel 1 the shoulder about which it
/// swings, and its lift.
class CrowdMesh {
public:
    struct Motion {
        float Phase = 0.0f;
        bool IsArm = false;
        /// A flag or a scarf: it is shown, where bare arms are thrown up.
        bool IsHeld = false;
        engine::Vec3 Shoulder{};
        /// Metres by which a held thing goes up when its owner cheers.
        float Lift = 0.0f;
    };
    /// The phase of what never moves.
    static constexpr float Still = 10.0f;

    CrowdMesh() { _data.SubMeshes.resize(1); }

    void Vertex(engine::Vec3 at, engine::Vec3 normal, const engine::Color& color, const Motion& motion);
    /// Without its underside, unless it swings.
    void Cuboid(engine::Vec3 center, engine::Vec3 size, const engine::Color& color, const Motion& motion);
    /// A seated supporter of boxes, who looks along -Z.
    void Figure(engine::Vec3 seat, float scale, const engine::Color& shirt, const engine::Color& skin,
                const engine::Color& hair, float phase);

    bool IsEmpty() const { return _data.Positions.empty(); }
    int VertexCount() const { return _data.VertexCount(); }
    engine::MeshData::Triangles& Triangles() { return _data.SubMeshes.front(); }
    /// Around the vertices from `first` on.
    engine::Bounds BoundsFrom(int first) const;

    /// The finished mesh, a little paler than its parts; its bounds leave room for all movements.
    std::shared_ptr<engine::Mesh> Finish(std::string name, bool moves);

private:
    engine::MeshData _data;
};

} // namespace presentation
