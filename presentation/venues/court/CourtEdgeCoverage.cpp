/*
 * Gives a shader the centre, size and neighbours of the flat rectangles in a mesh, and sets up the
 * materials that go with it. Annotate splits a mesh into connected groups, keeps those that are
 * rectangles along two axes, finds the faces that share an edge and writes the result into texture
 * channels 1 to 3. MaterialFor and AddInteriorDepth keep their materials in the shared resources,
 * so pieces reuse them. Prepared registers the meshes made from models before it loads one by
 * name.
 */
#include "presentation/venues/court/CourtEdgeCoverage.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numeric>
#include <optional>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/models/Model.h"
#include "engine/platform/Resources.h"
#include "engine/scene/Node.h"

namespace presentation {

using engine::Mesh;
using engine::MeshData;
using engine::MeshRenderer;
using engine::Vec3;
using engine::Vec4;

void CourtEdgeCoverage::Enable(engine::Material& material, bool net) {
    material.Switch(Keyword, true);
    material.SetQueue(net ? Net : Surfaces);
    material.SetPass("DepthOnly", false);
}

// Makes one copy for each pair of source and queue and leaves the source as it is. The entry is
// held by reference, so filling it also stores it for the next call.
CourtEdgeCoverage::MaterialPtr CourtEdgeCoverage::MaterialFor(const MaterialPtr& source,
                                                              PresentationResources& resources, int queue) {
    MaterialPtr& material = resources.EdgeMaterials[{source, queue}];
    if (!material) {
        constexpr int LastSolid = 2499;
        material = resources.Own(source->Copy());
        // Queues above 2499 are set up as the net.
        Enable(*material, queue > LastSolid);
        // Enable has just set a queue of its own, so the wanted one must follow it.
        material->SetQueue(queue);
    }
    return material;
}

// Draws the same mesh once more from a child node, with a depth material shared by all pieces. The
// piece must have a mesh, as its submeshes are counted.
void CourtEdgeCoverage::AddInteriorDepth(const MeshRenderer& piece, PresentationResources& resources) {
    MaterialPtr& material = resources.EdgeDepthMaterial;
    if (!material) {
        material = resources.Own(
            std::make_shared<engine::Material>(engine::Shader::Find("BrimvaleEdgeDepth"), std::string(DepthName)));
        material->Instanced = true;
    }
    // Draws recognises the child by this name.
    engine::Node& node = engine::Node::Create(DepthName, &piece.Owner());
    node.Layer = piece.Owner().Layer;
    auto& depth = node.Add<MeshRenderer>(piece.Mesh, material);
    // One entry for each submesh, so that the depth material covers the whole mesh.
    depth.Materials.assign(piece.Mesh->Data().SubMeshes.size(), material);
    depth.Shadows = engine::ShadowMode::Off;
}

bool CourtEdgeCoverage::Draws(const MeshRenderer& piece) {
    return piece.Owner().Name == DepthName || (piece.Material() && piece.Material()->IsOn(Keyword));
}

// Drops triangles but keeps vertices and submeshes, even empty ones, so indices and the order of
// materials stay valid.
void CourtEdgeCoverage::KeepTopSurface(MeshData& mesh) {
    for (auto& triangles : mesh.SubMeshes) {
        MeshData::Triangles kept;
        for (std::size_t t = 0; t + 2 < triangles.size(); t += 3) {
            const Vec3 a = mesh.Positions[triangles[t]];
            const Vec3 n = Vec3::Cross(mesh.Positions[triangles[t + 1]] - a, mesh.Positions[triangles[t + 2]] - a);
            // Drops what faces down or sideways and triangles without area, whose normal is 0. The
            // sideways parts may add up to a ten-thousandth of the upward one.
            if (n.Y <= 0.0f || std::fabs(n.X) + std::fabs(n.Z) > 0.0001f * n.Y) continue;
            kept.insert(kept.end(), {triangles[t], triangles[t + 1], triangles[t + 2]});
        }
        triangles = std::move(kept);
    }
}

// ---- Faces and what joins them

namespace {

constexpr float LeastSize = 0.00000001f;

float Along(Vec3 v, int axis) { return axis == 0 ? v.X : axis == 1 ? v.Y : v.Z; }
Vec3 OnAxis(int axis, float length) {
    return {axis == 0 ? length : 0.0f, axis == 1 ? length : 0.0f, axis == 2 ? length : 0.0f};
}

/// Vertices that triangles connect.
struct VertexGroup {
    std::vector<std::uint32_t> Vertices;
    /// Of triangles that face along an axis, and of those that face against it.
    float Front = 0.0f, Back = 0.0f;
};

/// A flat rectangle that lies along two axes.
struct FlatFace {
    std::vector<std::uint32_t> Vertices;
    engine::Bounds Box;
    int U = 0, V = 0;
    /// The axis along which it faces, counted from 1; negative against it.
    int Code = 0;
    /// The codes of the faces beyond its edges, 0 where nothing is: at the lower and upper end of U, then of V.
    std::array<int, 4> Beyond{};
};

/// In the order of their first vertices; vertices without a triangle form groups without area.
std::vector<VertexGroup> GroupsOf(const MeshData& mesh) {
    // Each vertex begins as its own group, and each triangle merges the groups of its corners.
    // Only shared indices connect: a box with four separate vertices on each side yields six
    // groups, although their corners coincide.
    std::vector<std::uint32_t> parent(mesh.Positions.size());
    std::iota(parent.begin(), parent.end(), 0u);
    // Follows the parents to the vertex that stands for the group, and shortens the way for later
    // searches.
    const auto root = [&](std::uint32_t vertex) {
        while (parent[vertex] != vertex) vertex = parent[vertex] = parent[parent[vertex]];
        return vertex;
    };
    for (const auto& triangles : mesh.SubMeshes)
        for (std::size_t t = 0; t + 2 < triangles.size(); t += 3)
            for (const std::size_t corner : {t + 1, t + 2}) parent[root(triangles[corner])] = root(triangles[t]);

    std::vector<VertexGroup> groups;
    std::unordered_map<std::uint32_t, std::size_t> places;
    // Runs through the vertices in order, so a group gets its place when its first vertex turns
    // up. Afterwards each root has an entry in `places`.
    for (std::uint32_t vertex = 0; vertex < parent.size(); ++vertex) {
        const auto [place, isNew] = places.try_emplace(root(vertex), groups.size());
        if (isNew) groups.emplace_back();
        groups[place->second].Vertices.push_back(vertex);
    }
    for (const auto& triangles : mesh.SubMeshes)
        for (std::size_t t = 0; t + 2 < triangles.size(); t += 3) {
            const Vec3 a = mesh.Positions[triangles[t]];
            const Vec3 n = Vec3::Cross(mesh.Positions[triangles[t + 1]] - a, mesh.Positions[triangles[t + 2]] - a);
            const float x = std::fabs(n.X), y = std::fabs(n.Y), z = std::fabs(n.Z);
            // The largest part of the normal picks the axis. The normal's length is twice the
            // triangle's area: sides of 2 and 3 at a right angle give 6, so 3 is added.
            const int axis = x > y ? (x > z ? 0 : 2) : (y > z ? 1 : 2);
            VertexGroup& group = groups[places[root(triangles[t])]];
            (Along(n, axis) >= 0.0f ? group.Front : group.Back) += 0.5f * n.Length();
        }
    return groups;
}

// Accepts a group only if it fills its flat bounding box. On success the vertices are moved out of
// the group, which must not be used again.
std::optional<FlatFace> FaceOf(const MeshData& mesh, VertexGroup& group) {
    constexpr float Tolerance = 0.005f;
    if (group.Front == 0.0f && group.Back == 0.0f) return std::nullopt;
    Vec3 low = mesh.Positions[group.Vertices.front()], high = low;
    for (const std::uint32_t vertex : group.Vertices) {
        const Vec3 at = mesh.Positions[vertex];
        low = {std::min(low.X, at.X), std::min(low.Y, at.Y), std::min(low.Z, at.Z)};
        high = {std::max(high.X, at.X), std::max(high.Y, at.Y), std::max(high.Z, at.Z)};
    }
    FlatFace face;
    face.Box = engine::Bounds::Between(low, high);
    const Vec3 size = face.Box.Size();
    // The thinnest axis is the one the face looks along; U and V follow it in the cycle X, Y, Z. A
    // level face has thin 1, so U is Z and V is X.
    const int thin = size.X < size.Y && size.X < size.Z ? 0 : size.Y <= size.X && size.Y < size.Z ? 1 : 2;
    face.U = (thin + 1) % 3;
    face.V = (thin + 2) % 3;
    const float u = Along(size, face.U), v = Along(size, face.V), area = u * v;
    // Turns away lines and points, and groups thicker than 0.5 percent of their shorter side.
    if (u <= LeastSize || v <= LeastSize || Along(size, thin) > Tolerance * std::min(u, v)) return std::nullopt;
    // Each side that has triangles must cover the whole rectangle. For 2 by 3 that is 6, give or
    // take 0.03; a lone triangle has 3 and is refused. A face with triangles on both sides passes.
    for (const float side : {group.Front, group.Back})
        if (side != 0.0f && std::fabs(side - area) > Tolerance * area) return std::nullopt;
    // The direction comes from the first vertex's normal, not from the winding. Without a normal
    // for each vertex, the face counts as looking along the axis.
    const bool isAgainst =
        mesh.Normals.size() == mesh.Positions.size() && Along(mesh.Normals[group.Vertices.front()], thin) < 0.0f;
    // Counted from 1 because 0 has no sign and stands for no neighbour: against Z gives -3.
    face.Code = isAgainst ? -(thin + 1) : thin + 1;
    face.Vertices = std::move(group.Vertices);
    return face;
}

/// Gives one number to all points that are no further apart than the tolerance.
class PointWelder {
public:
    // The tolerance must be above 0, as CellOf divides by it.
    explicit PointWelder(float tolerance) : _tolerance(tolerance) {}

    // Cells are as wide as the tolerance, so a point near enough lies in the same cell or one next
    // to it, 27 in all. A match takes the known point's number and is not stored, so a chain of
    // close points does not drift.
    std::size_t NumberOf(Vec3 point) {
        const Cell middle{CellOf(point.X), CellOf(point.Y), CellOf(point.Z)};
        for (std::int64_t x = -1; x <= 1; ++x)
            for (std::int64_t y = -1; y <= 1; ++y)
                for (std::int64_t z = -1; z <= 1; ++z) {
                    const auto cell = _cells.find({middle[0] + x, middle[1] + y, middle[2] + z});
                    if (cell == _cells.end()) continue;
                    for (const std::size_t known : cell->second)
                        if (Vec3::Distance(_points[known], point) <= _tolerance) return known;
                }
        _cells[middle].push_back(_points.size());
        _points.push_back(point);
        return _points.size() - 1;
    }

private:
    using Cell = std::array<std::int64_t, 3>;
    struct CellHash {
        std::size_t operator()(const Cell& cell) const {
            std::uint64_t hash = 0;
            for (const std::int64_t part : cell) hash = (hash ^ static_cast<std::uint64_t>(part)) * 0x9E3779B97F4A7C15u;
            return static_cast<std::size_t>(hash ^ hash >> 32);
        }
    };

    // Rounds down rather than towards 0; otherwise the cell around 0 would be twice as wide as the
    // others.
    std::int64_t CellOf(float along) const { return static_cast<std::int64_t>(std::floor(along / _tolerance)); }

    float _tolerance;
    std::vector<Vec3> _points;
    std::unordered_map<Cell, std::vector<std::size_t>, CellHash> _cells;
};

void JoinFaces(std::vector<FlatFace>& faces, float tolerance) {
    PointWelder points(tolerance);
    /// The first face at each edge, and which of its edges that is.
    std::map<std::pair<std::size_t, std::size_t>, std::pair<FlatFace*, std::size_t>> edges;
    // The map points into `faces`, so the list must not grow or shrink in this loop.
    for (FlatFace& face : faces) {
        const Vec3 u = OnAxis(face.U, Along(face.Box.Extents, face.U)),
                   v = OnAxis(face.V, Along(face.Box.Extents, face.V));
        const Vec3 middle = face.Box.Center;
        const std::array corners{points.NumberOf(middle - u - v), points.NumberOf(middle - u + v),
                                 points.NumberOf(middle + u - v), points.NumberOf(middle + u + v)};
        // In the order of Beyond: lower U, upper U, lower V, upper V. The first pair, for example,
        // holds the two corners at minus u.
        static constexpr std::array<std::array<std::size_t, 2>, 4> Ends{{{0, 1}, {2, 3}, {0, 2}, {1, 3}}};
        for (std::size_t edge = 0; edge < Ends.size(); ++edge) {
            // Sorted, so that two faces find the same edge whichever way each runs along it.
            const auto [from, to] = std::minmax(corners[Ends[edge][0]], corners[Ends[edge][1]]);
            const auto [known, isNew] = edges.try_emplace({from, to}, &face, edge);
            if (isNew) continue;
            // Both faces note each other's code. A third face at this edge gets the first one's
            // code and replaces the second in the first one's entry.
            const auto& [other, itsEdge] = known->second;
            face.Beyond[edge] = other->Code;
            other->Beyond[itsEdge] = face.Code;
        }
    }
}

/// Open edges at a depth where something else begins count as joined.
void BuryEdges(std::vector<FlatFace>& faces, const engine::Bounds& whole, float tolerance, float below, float above) {
    const auto isAt = [&](float a, float b) { return std::fabs(a - b) <= tolerance; };
    for (FlatFace& face : faces) {
        const float x = face.Box.Center.X;
        // A cap looks along X and lies at either end of the whole mesh.
        const bool isCap = std::abs(face.Code) == 1 && (isAt(x, whole.Min().X) || isAt(x, whole.Max().X));
        for (std::size_t edge = 0; edge < 4; ++edge) {
            const int across = edge < 2 ? face.U : face.V, along = edge < 2 ? face.V : face.U;
            // Leaves joined edges alone, and edges that run along Z, which have no single depth.
            if (face.Beyond[edge] != 0 || along == 2) continue;
            const float side = edge % 2 == 0 ? -1.0f : 1.0f;
            const float z = (face.Box.Center + OnAxis(across, side * Along(face.Box.Extents, across))).Z;
            // A cap gets its own code, as if it went on in its plane. Other faces get 3 here or -3
            // at the upper depth, as if they met a face that looks along or against Z.
            if (isAt(z, below))
                face.Beyond[edge] = isCap ? face.Code : 3;
            else if (isAt(z, above))
                face.Beyond[edge] = isCap ? face.Code : -3;
        }
    }
}

} // namespace

bool CourtEdgeCoverage::Annotate(MeshData& mesh, float buriedBelowZ, float buriedAboveZ) {
    std::vector<FlatFace> faces;
    for (VertexGroup& group : GroupsOf(mesh))
        if (auto face = FaceOf(mesh, group)) faces.push_back(std::move(*face));
    // Nothing has been written yet, so a mesh without flat faces stays as it was.
    if (faces.empty()) return false;

    const engine::Bounds whole = mesh.ComputeBounds();
    // Grows with the mesh: a diagonal of 30 allows 0.00006. The lower limit keeps it above 0,
    // which PointWelder needs.
    const float tolerance = std::max(0.000002f * whole.Size().Length(), LeastSize);
    JoinFaces(faces, tolerance);
    BuryEdges(faces, whole, tolerance, buriedBelowZ, buriedAboveZ);

    // Vertices outside the faces keep these zeros. The last number in channel 2 tells them apart,
    // since it is 1 for vertices of a face.
    for (std::size_t channel = 1; channel < 4; ++channel) mesh.Uv[channel].assign(mesh.Positions.size(), Vec4{});
    for (const FlatFace& face : faces) {
        const auto number = [](int value) { return static_cast<float>(value); };
        const auto& beyond = face.Beyond;
        for (const std::uint32_t vertex : face.Vertices) {
            mesh.Uv[1][vertex] = Vec4(face.Box.Center, number(face.U));
            mesh.Uv[2][vertex] = {Along(face.Box.Extents, face.U), Along(face.Box.Extents, face.V), number(face.V),
                                  1.0f};
            mesh.Uv[3][vertex] = {number(beyond[0]), number(beyond[1]), number(beyond[2]), number(beyond[3])};
        }
    }
    return true;
}

// ---- Pieces of models

namespace {

// Null when the mesh has no flat face. The data is moved only after Annotate has filled it in.
std::shared_ptr<Mesh> Annotated(const char* name, MeshData data) {
    return CourtEdgeCoverage::Annotate(data) ? std::make_shared<Mesh>(name, std::move(data)) : nullptr;
}

/// The net's cords, then its tape: the model has them the other way round.
std::shared_ptr<Mesh> NetCoverage() {
    const auto model = engine::Model::Load("DownloadedArt/CourtNet");
    if (!model) return nullptr;
    const auto part = std::ranges::find_if(model->Parts, [](const auto& each) { return each.Mesh != nullptr; });
    if (part == model->Parts.end()) return nullptr;
    MeshData data = part->Mesh->Data();
    // Works on a copy, so the model keeps its own order.
    std::ranges::reverse(data.SubMeshes);
    return Annotated("CourtNetCoverage", std::move(data));
}

/// The timber of all slats of a wall, without what lies behind them.
std::shared_ptr<Mesh> SlatsCoverage(const char* name, const char* path, std::string_view slats) {
    const auto model = engine::Model::Load(path);
    if (!model) return nullptr;
    // Stays empty if no part's name begins with `slats`; Annotated then returns null.
    MeshData timber;
    for (const auto& part : model->Parts) {
        if (!part.Mesh || !part.Name.starts_with(slats)) continue;
        MeshData piece = part.Mesh->Data();
        // Keeps only the last submesh, so each slat's mesh needs at least one.
        piece.SubMeshes.erase(piece.SubMeshes.begin(), piece.SubMeshes.end() - 1);
        timber.Append(piece, {}, true);
    }
    return Annotated(name, std::move(timber));
}

} // namespace

std::shared_ptr<Mesh> CourtEdgeCoverage::Prepared(const char* name) {
    // Runs once, at the first call, so the names are registered before the first load below and
    // not again later.
    static const bool areKnown = [] {
        using engine::Resources;
        Resources::Add<Mesh>("CourtNetCoverage", NetCoverage);
        Resources::Add<Mesh>("FarSlatsCoverage", [] {
            return SlatsCoverage("FarSlatsCoverage", "BrimvaleArt/Local/Acoustics", "Far acoustic slat");
        });
        Resources::Add<Mesh>("NearSlatsCoverage", [] {
            return SlatsCoverage("NearSlatsCoverage", "BrimvaleArt/Local/near-wall", "Near acoustic slat");
        });
        return true;
    }();
    return areKnown ? engine::Resources::Load<Mesh>(name) : nullptr;
}

} // namespace presentation
