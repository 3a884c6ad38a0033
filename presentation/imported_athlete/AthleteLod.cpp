/*
 * Finds coarser models by the name of the full one and hangs their meshes, along with thinned
 * shadow meshes, on the full meshes as `Coarser`. The shadows are made here: `Clustered` merges
 * near vertices and `ShadowOf` wraps the result. `Attach` changes the meshes that the model's
 * parts point to and passes over those that already have coarser versions, so a second call adds
 * nothing to them.
 */
#include "presentation/imported_athlete/AthleteLod.h"

#include <array>
#include <cmath>
#include <map>

#include "engine/render/Mesh.h"

namespace presentation::AthleteLod {
namespace {

/// Metres between the vertices of what throws the shadow of a body, and of a reduced one.
constexpr float ShadowGrain = 0.025f;
constexpr float ReducedShadowGrain = 0.05f;

Piece Coarser(const Piece& full, const char* ending) {
    // An empty `full` comes back empty without a load, and a name without a coarser file gives
    // back `full`.
    const Piece coarse = full ? engine::Model::Load("AthleteLod/" + full->Name() + ending) : nullptr;
    return coarse ? coarse : full;
}

/// One vertex is left of all within a cube of that size.
engine::MeshData Clustered(const engine::MeshData& fine, float size) {
    engine::MeshData coarse;
    coarse.BindPoses = fine.BindPoses;
    std::map<std::array<int, 3>, std::uint32_t> cubes;
    std::vector<std::uint32_t> nowAt;
    for (int v = 0; v < fine.VertexCount(); ++v) {
        const engine::Vec3 at = fine.Positions[static_cast<std::size_t>(v)];
        // Rounds down rather than towards zero, so that the cube around the origin is not twice as
        // wide: with a size of 0.05, -0.01 falls into -1 and 0.01 into 0.
        const auto cell = [size](float along) { return static_cast<int>(std::floor(along / size)); };
        const auto next = static_cast<std::uint32_t>(coarse.Positions.size());
        const auto [cube, isNew] = cubes.try_emplace({cell(at.X), cell(at.Y), cell(at.Z)}, next);
        // For each fine vertex, the index of the one that now stands for it; the triangles are
        // translated through it.
        nowAt.push_back(cube->second);
        if (!isNew) continue;
        coarse.Positions.push_back(at);
        coarse.AddWeights(fine.WeightsOf(v));
    }
    // All submeshes end up in this single one.
    auto& triangles = coarse.SubMeshes.emplace_back();
    for (const auto& part : fine.SubMeshes)
        for (std::size_t i = 0; i + 2 < part.size(); i += 3) {
            const std::array corners{nowAt[part[i]], nowAt[part[i + 1]], nowAt[part[i + 2]]};
            // A triangle with two corners in one cube has shrunk to a line or a point.
            if (corners[0] != corners[1] && corners[1] != corners[2] && corners[2] != corners[0])
                triangles.insert(triangles.end(), corners.begin(), corners.end());
        }
    return coarse;
}

/// Whether one can stand in for the other: the same pose moves both.
bool AreOnSameBones(const engine::Mesh& a, const engine::Mesh& b) { return a.Data().BindPoses == b.Data().BindPoses; }

std::shared_ptr<engine::Mesh> ShadowOf(const engine::Mesh& mesh, float grain) {
    return std::make_shared<engine::Mesh>(mesh.Name + " shadow", Clustered(mesh.Data(), grain));
}

} // namespace

Piece Hair(const Piece& full) { return Coarser(full, ""); }
Piece Body(const Piece& full) { return Coarser(full, "Body"); }
Piece Kit(const std::string& path) { return engine::Model::Load(path + "Lod"); }

void Attach(const engine::Model& model, bool isReduced) {
    if (isReduced) {
        for (const engine::Model::Part& part : model.Parts)
            if (part.Mesh && part.Mesh->Coarser.empty())
                part.Mesh->Coarser = {ShadowOf(*part.Mesh, ReducedShadowGrain)};
        return;
    }
    const std::string& name = model.Name();
    for (const std::string& path :
         {"AthleteLod/" + name, "AthleteLod/" + name + "Body", "AthleteKit/" + name + "Lod"}) {
        const Piece coarse = engine::Model::Load(path);
        if (!coarse) continue;
        for (const engine::Model::Part& part : model.Parts) {
            const engine::Model::Part* const match = part.Mesh ? coarse->Find(part.Name) : nullptr;
            // The first path with a match wins, since `Coarser` is no longer empty for those after
            // it.
            if (match && match->Mesh && part.Mesh->Coarser.empty() && AreOnSameBones(*part.Mesh, *match->Mesh))
                part.Mesh->Coarser = {match->Mesh, ShadowOf(*match->Mesh, ShadowGrain)};
        }
    }
}

} // namespace presentation::AthleteLod
