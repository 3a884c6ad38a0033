/*
 * Collects simple shapes into one mesh for each material, so a prop of many pieces needs few
 * renderers. The shape methods each work out a placement and pass it to Add(); Place() then puts
 * the collected meshes on a node.
 */
#include "presentation/venues/warm_up/PropBuilder.h"

#include <algorithm>

namespace presentation {

using engine::Matrix4;
using engine::Quaternion;
using engine::Vec3;

void PropBuilder::Box(Vec3 center, Vec3 size, const MaterialPtr& material, float yaw) {
    Add(engine::Mesh::Cube()->Data(), Matrix4::Place(center, Quaternion::Yaw(yaw), size), material);
}

// The length is halved because the scale suits a cylinder 2 high. The ends must differ, or there
// is no direction to turn to.
void PropBuilder::Tube(Vec3 from, Vec3 to, float diameter, const MaterialPtr& material) {
    const Vec3 way = to - from;
    Add(engine::Mesh::Cylinder()->Data(),
        Matrix4::Place((from + to) * 0.5f, Quaternion::FromTo(engine::Up, way),
                       {diameter, 0.5f * way.Length(), diameter}),
        material);
}

void PropBuilder::Knob(Vec3 at, float diameter, const MaterialPtr& material) {
    Add(engine::Mesh::Sphere()->Data(), Matrix4::Place(at, {}, engine::One * diameter), material);
}

// `right` and `up` are whole edges, so their lengths give the size. The quad is a copy; changing
// its texture places leaves the shared one alone.
void PropBuilder::Picture(Vec3 center, Vec3 right, Vec3 up, const MaterialPtr& material, engine::Vec2 repeat) {
    engine::MeshData quad = engine::Mesh::Quad()->Data();
    for (engine::Vec4& at : quad.Uv[0]) at = {at.X * repeat.X, at.Y * repeat.Y};
    Add(quad, Matrix4::Place(center, Quaternion::Look(Vec3::Cross(right, up), up), {right.Length(), up.Length(), 1.0f}),
        material);
}

void PropBuilder::Add(const engine::MeshData& shape, const Matrix4& place, const MaterialPtr& material) {
    // Materials are compared by pointer: two equal ones still make two parts.
    auto part = std::ranges::find(_parts, material, &Part::Material);
    if (part == _parts.end()) part = _parts.insert(part, {material, std::make_shared<engine::Mesh>("Warm-up prop")});
    part->Mesh->Edit().Append(shape, place, true);
}

std::vector<engine::MeshRenderer*> PropBuilder::Place(engine::Node& thing, bool shadows) const {
    std::vector<engine::MeshRenderer*> placed;
    for (const Part& part : _parts) {
        // Needed because shapes were appended since. Things placed from one builder share these
        // meshes.
        part.Mesh->UpdateBounds();
        auto& renderer = thing.Add<engine::MeshRenderer>(part.Mesh, part.Material);
        renderer.Shadows = shadows ? engine::ShadowMode::On : engine::ShadowMode::Off;
        renderer.ReceivesShadows = shadows;
        placed.push_back(&renderer);
    }
    return placed;
}

} // namespace presentation
