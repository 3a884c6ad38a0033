#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Math.h"

namespace engine {

struct BoneWeight {
    int Bone = 0;
    float Weight = 0.0f;

    friend bool operator==(const BoneWeight&, const BoneWeight&) = default;
};

/// The plain arrays of a mesh. A worker may fill or read them. Every list but `Positions` may be empty, else it has one
/// entry for each vertex. A triangle (a, b, c) faces along Cross(b - a, c - a).
struct MeshData {
    using Triangles = std::vector<std::uint32_t>;

    std::vector<Vec3> Positions;
    std::vector<Vec3> Normals;
    /// W is the side on which the second tangent lies, 1 or -1.
    std::vector<Vec4> Tangents;
    /// In the lit program rgb is the light of fixed lamps and alpha the openness to ambient light.
    std::vector<Color> Colors;
    /// Four channels. Channel 0 places textures; `Uv[0]` uses X and Y, counted from the bottom left.
    std::array<std::vector<Vec4>, 4> Uv;
    std::vector<Triangles> SubMeshes;

    /// All influences, vertex by vertex, the heaviest first; `WeightStart` has one entry more than there are vertices.
    std::vector<BoneWeight> Weights;
    std::vector<std::uint32_t> WeightStart;
    /// One for each bone: from the mesh to the bone at rest.
    std::vector<Matrix4> BindPoses;

    int VertexCount() const { return static_cast<int>(Positions.size()); }
    int TriangleCount() const;
    std::span<const BoneWeight> WeightsOf(int vertex) const;
    /// Appends the influences of the next vertex: sorted, those without weight left out.
    void AddWeights(std::span<const BoneWeight> weights);

    /// Each vertex faces as its triangles do on average, larger ones counting more.
    void ComputeNormals();
    /// Along the first direction of channel 0.
    void ComputeTangents();
    Bounds ComputeBounds() const { return Bounds::Around(Positions); }
    void Move(const Matrix4& by);
    /// Adds the other's vertices and triangles, sub-mesh by sub-mesh, or all into the first one. Lists that only one of
    /// the two has are filled with zeros, colours with (0, 0, 0, 1).
    void Append(const MeshData& other, const Matrix4& place = {}, bool merge = false);
};

struct GpuMesh;

/// A shape that renderers share. Held by renderers, caches and whoever made it. Readable for ever; drawn from a copy on
/// the graphics card, which follows each `Edit`.
class Mesh {
public:
    std::string Name;

    Mesh();
    /// Bounds come from the positions.
    explicit Mesh(std::string name, MeshData data = {});
    ~Mesh();
    Mesh(const Mesh&) = delete;
    Mesh& operator=(const Mesh&) = delete;

    const MeshData& Data() const { return _data; }
    /// For one change; ask again for the next. The bounds stay until `SetBounds` or `UpdateBounds`.
    MeshData& Edit() {
        ++_version;
        return _data;
    }
    const engine::Bounds& Bounds() const { return _bounds; }
    void SetBounds(const engine::Bounds& bounds) { _bounds = bounds; }
    void UpdateBounds() { _bounds = _data.ComputeBounds(); }

    /// Coarser versions of the same shape, finest first; the mesh itself is level 0. The last one of a mesh that
    /// follows bones throws its shadow and is never seen; the one before it is drawn where the mesh is small in the
    /// picture.
    std::vector<std::shared_ptr<Mesh>> Coarser;

    std::shared_ptr<Mesh> Copy() const;
    /// Numbers meshes in the order in which they were made.
    std::uint32_t Serial() const { return _serial; }

    // Shared shapes, centred at the origin.
    /// Edge 1, 24 vertices.
    static const std::shared_ptr<Mesh>& Cube();
    /// Diameter 1.
    static const std::shared_ptr<Mesh>& Sphere();
    /// Diameter 1, height 2.
    static const std::shared_ptr<Mesh>& Cylinder();
    /// Edge 1 in the plane Z = 0, facing -Z: an eye that looks along +Z sees it.
    static const std::shared_ptr<Mesh>& Quad();

private:
    friend class Device;

    MeshData _data;
    engine::Bounds _bounds;
    std::uint32_t _version = 1;
    std::uint32_t _serial = 0;
    mutable GpuMesh* _gpu = nullptr;
};

} // namespace engine
