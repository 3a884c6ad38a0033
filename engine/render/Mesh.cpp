/*
 * Computes on the plain arrays of a mesh, gives each `Mesh` its serial and bounds, and builds the
 * four shared shapes. `MeshData` keeps its lists parallel to `Positions`, and the winding of a
 * triangle decides where it faces, so moving and appending must preserve both. Normals have to be
 * there before tangents are computed. The shapes fill in positions, normals and channel 0
 * themselves, then pass through `Finished` for their tangents.
 */
#include "engine/render/Mesh.h"

#include <algorithm>
#include <atomic>
#include <cmath>

#include "engine/gpu/Device.h"

namespace engine {

int MeshData::TriangleCount() const {
    std::size_t indices = 0;
    for (const Triangles& triangles : SubMeshes) indices += triangles.size();
    return static_cast<int>(indices / 3);
}

std::span<const BoneWeight> MeshData::WeightsOf(int vertex) const {
    const auto v = static_cast<std::size_t>(vertex);
    // Vertex v owns the entries from `WeightStart[v]` up to `WeightStart[v + 1]`: with starts {0,
    // 2, 3}, vertex 1 has the single entry 2. A mesh without weights, or a vertex past the list,
    // gives an empty span.
    if (v + 1 >= WeightStart.size()) return {};
    return std::span(Weights).subspan(WeightStart[v], WeightStart[v + 1] - WeightStart[v]);
}

void MeshData::AddWeights(std::span<const BoneWeight> weights) {
    if (WeightStart.empty()) WeightStart.push_back(0);
    const auto first = static_cast<std::ptrdiff_t>(Weights.size());
    for (const BoneWeight& weight : weights)
        if (weight.Weight > 0.0f) Weights.push_back(weight);
    // Sorts only the new vertex's entries; those of earlier vertices stay where their starts
    // point. Equal weights keep their given order.
    std::stable_sort(Weights.begin() + first, Weights.end(),
                     [](const BoneWeight& a, const BoneWeight& b) { return a.Weight > b.Weight; });
    // Pushed even when no weight was kept, or later vertices would read their neighbour's
    // influences.
    WeightStart.push_back(static_cast<std::uint32_t>(Weights.size()));
}

namespace {

// Visits the triangles of all sub-meshes in order; one or two indices left over at the end of a
// list are ignored.
template <typename F>
void ForEachTriangle(const MeshData& mesh, F&& visit) {
    for (const auto& triangles : mesh.SubMeshes)
        for (std::size_t i = 0; i + 2 < triangles.size(); i += 3)
            visit(triangles[i], triangles[i + 1], triangles[i + 2]);
}

} // namespace

void MeshData::ComputeNormals() {
    Normals.assign(Positions.size(), {});
    ForEachTriangle(*this, [&](std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        // Left unnormalised, the cross product is twice the triangle's area long, which gives
        // larger faces their greater say. Right-angled legs of 2 and 2 count 4, legs of 1 and 1
        // count 1.
        const Vec3 face = Vec3::Cross(Positions[b] - Positions[a], Positions[c] - Positions[a]);
        for (const std::uint32_t v : {a, b, c}) Normals[v] += face;
    });
    // Not `Normalized`: the faces of a small mesh are tiny, and count all the same.
    for (Vec3& n : Normals)
        if (const float length = n.Length(); length > 0.0f) n = n / length;
}

void MeshData::ComputeTangents() {
    // This default stays wherever no direction can be found, so the list has an entry for each
    // vertex even after the early return.
    Tangents.assign(Positions.size(), {1.0f, 0.0f, 0.0f, 1.0f});
    const auto& uv = Uv[0];
    if (uv.size() != Positions.size() || Normals.size() != Positions.size()) return;
    std::vector<Vec3> along(Positions.size()), across(Positions.size());
    ForEachTriangle(*this, [&](std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        const Vec3 p = Positions[b] - Positions[a], q = Positions[c] - Positions[a];
        const Vec2 s = uv[b].Xy() - uv[a].Xy(), t = uv[c].Xy() - uv[a].Xy();
        // Twice the signed area in texture space. At zero the picture has no direction on this
        // triangle, and the division below would fail.
        const float size = s.X * t.Y - t.X * s.Y;
        if (size == 0.0f) return;
        // Solves p = u * s.X + v * s.Y and q = u * t.X + v * t.Y. With s = (2, 0) and t = (0, 1),
        // size is 2, u is p / 2 and v is q.
        const Vec3 u = (p * t.Y - q * s.Y) / size, v = (q * s.X - p * t.X) / size;
        for (const std::uint32_t vertex : {a, b, c}) {
            along[vertex] += u;
            across[vertex] += v;
        }
    });
    for (std::size_t i = 0; i < Positions.size(); ++i) {
        const Vec3 n = Normals[i];
        // Takes out the part along the normal, so that the tangent lies in the surface.
        const Vec3 u = along[i] - n * Vec3::Dot(n, along[i]);
        const float length = u.Length();
        if (length < 1e-20f) continue;
        // W becomes -1 where the texture is mirrored, that is, where the second direction runs
        // against Cross(n, u).
        Tangents[i] = Vec4(u / length, Vec3::Dot(Vec3::Cross(n, u), across[i]) < 0.0f ? -1.0f : 1.0f);
    }
}

void MeshData::Move(const Matrix4& by) {
    for (Vec3& p : Positions) p = by.Point(p);
    // Normals follow the faces, also when the matrix stretches them or turns the mesh inside out.
    const Vec3 x = by.Direction(engine::Right), y = by.Direction(engine::Up), z = by.Direction(engine::Forward);
    // Cross products of the moved axes carry normals without an inverse. Stretching X by 2 turns
    // (1, 1, 0) into (1, 2, 0), still upright on the stretched surface; the moved direction (2, 1,
    // 0) would not be.
    const Vec3 yz = Vec3::Cross(y, z), zx = Vec3::Cross(z, x), xy = Vec3::Cross(x, y);
    // A mirroring matrix reverses these cross products, hence the factor -1 below.
    const bool mirrors = Vec3::Dot(x, yz) < 0.0f;
    for (Vec3& n : Normals) {
        const Vec3 turned = (yz * n.X + zx * n.Y + xy * n.Z) * (mirrors ? -1.0f : 1.0f);
        if (const float length = turned.Length(); length > 0.0f) n = turned / length;
    }
    for (Vec4& t : Tangents) {
        // Tangents lie in the surface and go straight through the matrix. W changes sign with a
        // mirror, because Cross(n, t) does.
        const Vec3 turned = by.Direction(t.Xyz());
        if (const float length = turned.Length(); length > 0.0f) t = Vec4(turned / length, mirrors ? -t.W : t.W);
    }
    // Mirroring reverses the winding; swapping two corners makes the triangles face along their
    // normals again.
    if (mirrors)
        for (Triangles& triangles : SubMeshes)
            for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) std::swap(triangles[i + 1], triangles[i + 2]);
}

void MeshData::Append(const MeshData& other, const Matrix4& place, bool merge) {
    const std::size_t before = Positions.size();
    MeshData moved = other;
    moved.Move(place);
    const auto join = [&](auto& own, const auto& added, const auto& missing) {
        if (own.empty() && added.empty()) return;
        // The first resize fills in for own vertices that lacked the list, the second for added
        // ones. Four vertices without normals, joined by three with them, give four zeros and then
        // the three.
        own.resize(before, missing);
        own.insert(own.end(), added.begin(), added.end());
        own.resize(before + other.Positions.size(), missing);
    };
    join(Normals, moved.Normals, Vec3{});
    join(Tangents, moved.Tangents, Vec4{});
    join(Colors, moved.Colors, Color::Black);
    for (std::size_t channel = 0; channel < Uv.size(); ++channel) join(Uv[channel], moved.Uv[channel], Vec4{});
    Positions.insert(Positions.end(), moved.Positions.begin(), moved.Positions.end());
    if (!WeightStart.empty() || !other.WeightStart.empty()) {
        // Gives own vertices without weights empty ranges: four of them need five zeros.
        // `AddWeights` then finds the list begun and adds one end for each new vertex.
        WeightStart.resize(before + 1, WeightStart.empty() ? 0 : WeightStart.back());
        for (int v = 0; v < other.VertexCount(); ++v) AddWeights(other.WeightsOf(v));
    }
    // Bone numbers are taken over unshifted, so where both meshes have bones they must number them
    // alike.
    if (BindPoses.empty()) BindPoses = other.BindPoses;
    for (std::size_t part = 0; part < moved.SubMeshes.size(); ++part) {
        const std::size_t to = merge ? 0 : part;
        if (SubMeshes.size() <= to) SubMeshes.resize(to + 1);
        // Indices count from the other mesh's first vertex: after 24 own vertices, its index 2
        // becomes 26.
        for (const std::uint32_t index : moved.SubMeshes[part])
            SubMeshes[to].push_back(static_cast<std::uint32_t>(before) + index);
    }
}

namespace {

std::uint32_t NextMeshSerial() {
    // Atomic, so meshes made on several threads still get different numbers.
    static std::atomic<std::uint32_t> last = 0;
    return ++last;
}

} // namespace

Mesh::Mesh() : Mesh(std::string()) {}
Mesh::Mesh(std::string name, MeshData data) : Name(std::move(name)), _data(std::move(data)), _serial(NextMeshSerial()) {
    UpdateBounds();
}
Mesh::~Mesh() { Device::Drop(_gpu); }

std::shared_ptr<Mesh> Mesh::Copy() const {
    auto copy = std::make_shared<Mesh>(Name, _data);
    // The constructor computed bounds from the positions; this restores ones given by `SetBounds`.
    // The coarser levels are shared with the original, not copied.
    copy->_bounds = _bounds;
    copy->Coarser = Coarser;
    return copy;
}

namespace {

/// A square of edge 1 about `center`; `up` is the picture's upper side as seen from outside.
void AddSquare(MeshData& mesh, Vec3 center, Vec3 normal, Vec3 up) {
    // `normal` and `up` must be perpendicular unit vectors, or the square is skewed or collapses.
    const Vec3 right = Vec3::Cross(normal, up);
    const auto first = static_cast<std::uint32_t>(mesh.Positions.size());
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
        mesh.Positions.push_back(center + right * (corner.X - 0.5f) + up * (corner.Y - 0.5f));
        mesh.Normals.push_back(normal);
        mesh.Uv[0].push_back(Vec4(corner));
    }
    for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) mesh.SubMeshes[0].push_back(first + corner);
}

MeshData Empty() {
    MeshData mesh;
    mesh.SubMeshes.resize(1);
    return mesh;
}

std::shared_ptr<Mesh> Finished(const char* name, MeshData mesh) {
    mesh.ComputeTangents();
    return std::make_shared<Mesh>(name, std::move(mesh));
}

std::shared_ptr<Mesh> MakeCube() {
    MeshData mesh = Empty();
    // Each side has four vertices of its own, so edges stay sharp and each side shows the whole
    // texture.
    for (const Vec3 normal : {Right, -Right, Forward, -Forward}) AddSquare(mesh, normal * 0.5f, normal, Up);
    // `Up` is parallel to these normals and would give no right side, so Forward stands in,
    // reversed for the bottom.
    for (const Vec3 normal : {Up, -Up}) AddSquare(mesh, normal * 0.5f, normal, Forward * normal.Y);
    return Finished("Cube", std::move(mesh));
}

std::shared_ptr<Mesh> MakeSphere() {
    constexpr int Around = 32, Down = 20;
    MeshData mesh = Empty();
    // Both loops include their last step: column 32 repeats the place of column 0 with u = 1, so
    // the texture does not run backwards across the seam. That makes 21 * 33 = 693 vertices.
    for (int row = 0; row <= Down; ++row)
        for (int column = 0; column <= Around; ++column) {
            const float u = static_cast<float>(column) / Around, v = static_cast<float>(row) / Down;
            const float sine = std::sin(v * base::Pi), turn = u * 2.0f * base::Pi;
            const Vec3 out{sine * std::cos(turn), std::cos(v * base::Pi), sine * std::sin(turn)};
            mesh.Positions.push_back(out * 0.5f);
            mesh.Normals.push_back(out);
            mesh.Uv[0].push_back({u, 1.0f - v});
        }
    for (std::uint32_t row = 0; row < Down; ++row)
        for (std::uint32_t column = 0; column < Around; ++column) {
            const std::uint32_t a = row * (Around + 1) + column, below = a + Around + 1;
            for (const std::uint32_t v : {a, a + 1, below, a + 1, below + 1, below}) mesh.SubMeshes[0].push_back(v);
        }
    return Finished("Sphere", std::move(mesh));
}

std::shared_ptr<Mesh> MakeCylinder() {
    constexpr int Around = 32;
    MeshData mesh = Empty();
    auto& triangles = mesh.SubMeshes[0];
    const auto add = [&](Vec3 at, Vec3 normal, Vec4 uv) {
        mesh.Positions.push_back(at);
        mesh.Normals.push_back(normal);
        mesh.Uv[0].push_back(uv);
    };
    const auto rim = [](int column) {
        const float turn = static_cast<float>(column) / Around * 2.0f * base::Pi;
        return Vec3{std::cos(turn) * 0.5f, 0.0f, std::sin(turn) * 0.5f};
    };
    for (int column = 0; column <= Around; ++column) {
        const float u = static_cast<float>(column) / Around;
        // The rim has radius 0.5, so doubling it gives a unit normal.
        add(rim(column) + Up, rim(column) * 2.0f, {u, 1.0f});
        add(rim(column) - Up, rim(column) * 2.0f, {u, 0.0f});
        if (column == 0) continue;
        // Vertices come in pairs, top then bottom: column 1 joins 0 and 1 to 2 and 3.
        const auto b = static_cast<std::uint32_t>(column * 2), a = b - 2;
        for (const std::uint32_t v : {a, b, a + 1, b, b + 1, a + 1}) triangles.push_back(v);
    }
    // The caps need their own vertices, since their normals differ from those of the side.
    for (const Vec3 normal : {Up, -Up}) {
        const auto center = static_cast<std::uint32_t>(mesh.Positions.size());
        add(normal, normal, {0.5f, 0.5f});
        for (int column = 0; column < Around; ++column) {
            const Vec3 at = rim(column);
            add(at + normal, normal, {at.X + 0.5f, at.Z + 0.5f});
            const std::uint32_t a = center + 1 + static_cast<std::uint32_t>(column);
            // Wraps from column 31 to 0. No seam vertex is needed here, as the texture follows X
            // and Z.
            const std::uint32_t b = center + 1 + static_cast<std::uint32_t>((column + 1) % Around);
            // The bottom cap takes the opposite order, so that it faces down.
            for (const std::uint32_t v : {center, normal.Y > 0.0f ? b : a, normal.Y > 0.0f ? a : b})
                triangles.push_back(v);
        }
    }
    return Finished("Cylinder", std::move(mesh));
}

std::shared_ptr<Mesh> MakeQuad() {
    MeshData mesh = Empty();
    AddSquare(mesh, {}, -Forward, Up);
    return Finished("Quad", std::move(mesh));
}

} // namespace

const std::shared_ptr<Mesh>& Mesh::Cube() {
    // Built on the first call and never freed, so its destructor does not run at program exit.
    // Callers share this mesh: an `Edit` reaches all of them, and a private change needs a `Copy`.
    static auto& mesh = *new std::shared_ptr<Mesh>(MakeCube());
    return mesh;
}

const std::shared_ptr<Mesh>& Mesh::Sphere() {
    static auto& mesh = *new std::shared_ptr<Mesh>(MakeSphere());
    return mesh;
}

const std::shared_ptr<Mesh>& Mesh::Cylinder() {
    static auto& mesh = *new std::shared_ptr<Mesh>(MakeCylinder());
    return mesh;
}

const std::shared_ptr<Mesh>& Mesh::Quad() {
    static auto& mesh = *new std::shared_ptr<Mesh>(MakeQuad());
    return mesh;
}

} // namespace engine
