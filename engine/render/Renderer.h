#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace engine {

enum class ShadowMode : std::int32_t { Off, On, Only };

struct DrawList;

/// Whatever is seen in the scene.
class Renderer : public Component {
public:
    ~Renderer() override;

    /// One for each sub-mesh. Each one more draws the last sub-mesh again.
    std::vector<std::shared_ptr<engine::Material>> Materials;
    ShadowMode Shadows = ShadowMode::On;
    bool ReceivesShadows = true;
    /// A second way of hiding, apart from the component's own switch.
    bool ForcedOff = false;
    /// Values of this renderer alone, over those of its materials.
    Values Overrides;

    /// The first one, or null.
    std::shared_ptr<engine::Material> Material() const { return Materials.empty() ? nullptr : Materials.front(); }
    void SetMaterial(const std::shared_ptr<engine::Material>& material) { Materials.assign(1, material); }

    /// In the world.
    virtual engine::Bounds Bounds() const = 0;
    /// Adds what is to be drawn in this frame.
    virtual void Collect(DrawList& list) = 0;

protected:
    Renderer();
};

class MeshRenderer : public Renderer {
public:
    std::shared_ptr<engine::Mesh> Mesh;
    /// Draws `Mesh->Coarser` of this level; 0 is the mesh itself.
    int Level = 0;

    MeshRenderer() = default;
    explicit MeshRenderer(std::shared_ptr<engine::Mesh> mesh,
                          const std::shared_ptr<engine::Material>& material = nullptr);

    engine::Bounds Bounds() const override;
    void Collect(DrawList& list) override;
};

/// A mesh that follows bones: a node for each bind pose of the mesh.
class SkinnedMeshRenderer : public Renderer {
public:
    std::shared_ptr<engine::Mesh> Mesh;
    std::vector<Ref<Node>> Bones;
    /// The frame of `LocalBounds`; without one, this node.
    Ref<Node> RootBone;
    /// Without them the mesh's own bounds count, in the frame of this node.
    std::optional<engine::Bounds> LocalBounds;
    /// Influences for each vertex, 1, 2 or 4; 0 follows `Quality`.
    int BoneWeights = 0;

    engine::Bounds Bounds() const override;
    void Collect(DrawList& list) override;

    /// The present pose with all influences, in the frame of this node. Only positions, normals and tangents are
    /// written.
    void Bake(MeshData& pose) const;
    /// From the mesh to the world, for each bone; a destroyed bone keeps its last place.
    const std::vector<Matrix4>& Pose() const;

private:
    mutable std::vector<Matrix4> _pose;
};

/// A picture in the plane Z = 0 of its node, read by an eye that looks along +Z. Its material, when it has none, is the
/// plain see-through one; the picture is the material's "_MainTex".
class SpriteRenderer : public Renderer {
public:
    std::shared_ptr<engine::Texture> Picture;
    Color Tint = Color::White;
    /// Metres.
    Vec2 Size{1.0f, 1.0f};

    engine::Bounds Bounds() const override;
    void Collect(DrawList& list) override;

private:
    Values _values;
};

} // namespace engine
