/*
 * Keeps the list of living renderers and lets each kind hand its geometry to a `DrawList`.
 * Constructors and destructors maintain the list, while `Collect` passes on a mesh, a skinned mesh
 * or a sprite's quad together with its world bounds. Skinning rests on `Pose`, which `Bake` reuses
 * to compute deformed vertices on the CPU.
 */
#include "engine/render/Renderer.h"

#include "engine/gpu/DrawList.h"
#include "engine/gpu/Drawn.h"
#include "engine/scene/Node.h"

namespace engine {

std::vector<Renderer*>& AllRenderers() {
    // Never destroyed, so that renderers which die at program exit can still take themselves out.
    static auto& renderers = *new std::vector<Renderer*>;
    return renderers;
}

Renderer::Renderer() { AllRenderers().push_back(this); }
Renderer::~Renderer() { std::erase(AllRenderers(), this); }

MeshRenderer::MeshRenderer(std::shared_ptr<engine::Mesh> mesh, const std::shared_ptr<engine::Material>& material)
    : Mesh(std::move(mesh)) {
    if (material) SetMaterial(material);
}

Bounds MeshRenderer::Bounds() const {
    return Mesh ? Mesh->Bounds().Moved(Owner().LocalToWorld()) : engine::Bounds{Owner().Position(), {}};
}

void MeshRenderer::Collect(DrawList& list) {
    if (!Mesh) return;
    const int coarsest = static_cast<int>(Mesh->Coarser.size());
    // `Coarser` starts at level 1, hence the minus one. Level 5 of a mesh with two coarser shapes
    // draws the second; a mesh with none draws itself.
    const engine::Mesh& shape =
        Level > 0 && coarsest > 0 ? *Mesh->Coarser[static_cast<std::size_t>(std::min(Level, coarsest) - 1)] : *Mesh;
    list.Add(*this, shape, Owner().LocalToWorld(), Bounds());
}

const std::vector<Matrix4>& SkinnedMeshRenderer::Pose() const {
    const auto& atRest = Mesh->Data().BindPoses;
    // Resizing keeps the matrices of the last call, so a bone that is gone stays where it was; one
    // never seen is the identity. The mesh must be set, and the next call overwrites the result.
    _pose.resize(atRest.size(), Matrix4::Identity);
    for (std::size_t i = 0; i < std::min(atRest.size(), Bones.size()); ++i)
        if (const Node* bone = Bones[i]) _pose[i] = bone->LocalToWorld() * atRest[i];
    return _pose;
}

Bounds SkinnedMeshRenderer::Bounds() const {
    const Node* root = RootBone;
    // The root bone counts only along with `LocalBounds`, as the mesh's own bounds are in this
    // node's frame.
    if (!root || !LocalBounds) root = &Owner();
    return (LocalBounds ? *LocalBounds : Mesh ? Mesh->Bounds() : engine::Bounds{}).Moved(root->LocalToWorld());
}

void SkinnedMeshRenderer::Collect(DrawList& list) {
    if (Mesh && !Mesh->Data().BindPoses.empty()) list.AddSkinned(*this, *Mesh, Bounds());
}

void SkinnedMeshRenderer::Bake(MeshData& pose) const {
    if (!Mesh) return;
    const MeshData& data = Mesh->Data();
    const Matrix4 toLocal = Owner().WorldToLocal();
    // A copy, since the matrices are changed next and `_pose` must stay in the world.
    std::vector<Matrix4> bones = Pose();
    for (Matrix4& bone : bones) bone = toLocal * bone;

    const auto count = data.Positions.size();
    pose.Positions.resize(count);
    pose.Normals.resize(data.Normals.size());
    pose.Tangents.resize(data.Tangents.size());
    for (std::size_t v = 0; v < count; ++v) {
        Vec3 at, normal, tangent;
        for (const BoneWeight& influence : data.WeightsOf(static_cast<int>(v))) {
            const Matrix4& bone = bones[static_cast<std::size_t>(influence.Bone)];
            at += bone.Point(data.Positions[v]) * influence.Weight;
            if (!data.Normals.empty()) normal += bone.Direction(data.Normals[v]) * influence.Weight;
            if (!data.Tangents.empty()) tangent += bone.Direction(data.Tangents[v].Xyz()) * influence.Weight;
        }
        pose.Positions[v] = at;
        // A blend of several directions comes out shorter than one, so its length is restored.
        if (!data.Normals.empty()) pose.Normals[v] = normal.Normalized();
        if (!data.Tangents.empty()) pose.Tangents[v] = Vec4(tangent.Normalized(), data.Tangents[v].W);
    }
}

Bounds SpriteRenderer::Bounds() const {
    return engine::Bounds{{}, {Size.X * 0.5f, Size.Y * 0.5f, 0.0f}}.Moved(Owner().LocalToWorld());
}

void SpriteRenderer::Collect(DrawList& list) {
    static const engine::Material plain(Shader::Sprite(), "Sprite");
    if (!Picture) return;
    // Copied anew each time, so the picture wins over a "_MainTex" among the overrides. The draw
    // list receives the address, which is why this is a member and not a local.
    _values = Overrides;
    _values.Set("_MainTex", Picture);
    const Matrix4& place = Owner().LocalToWorld();
    const Color tint = Tint.Linear();
    std::array<FreshVertex, 4> corners;
    for (std::size_t i = 0; i < 4; ++i) {
        // Runs (0,0), (0,1), (1,1), (1,0), around the quad, as the triangles below expect.
        const Vec2 uv{i / 2 == 1 ? 1.0f : 0.0f, i == 1 || i == 2 ? 1.0f : 0.0f};
        corners[i] = {place.Point({(uv.X - 0.5f) * Size.X, (uv.Y - 0.5f) * Size.Y, 0.0f}), uv, tint};
    }
    static constexpr std::array<std::uint32_t, 6> Triangles{0, 1, 2, 0, 2, 3};
    list.Add(*this, Material() ? *Materials.front() : plain, corners, Triangles, Bounds(), &_values);
}

} // namespace engine
