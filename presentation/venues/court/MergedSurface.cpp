/*
 * Joins the sub-meshes of many pieces into one mesh for each material, and keeps it in step with
 * which pieces are shown. Merge sorts the parts into surfaces and silences the pieces' own
 * drawing. After that, Collect compares each part's visibility with what was last joined, and
 * calls Rebuild when they differ.
 */
#include "presentation/venues/court/MergedSurface.h"

#include <algorithm>
#include <limits>
#include <map>

namespace presentation {

using engine::MeshData;

// Renumbers vertices in the order in which the triangles first use them: indices 5, 8, 6, 5, 6, 9
// become 0, 1, 2, 0, 2, 3, with four vertices copied. `subMesh` must exist in `whole`. Of the
// texture coordinates only channel 0 is taken.
MeshData MergedSurface::Cut(const MeshData& whole, std::size_t subMesh) {
    constexpr auto Unused = std::numeric_limits<std::uint32_t>::max();
    std::vector<std::uint32_t> newNumbers(whole.Positions.size(), Unused);
    MeshData part;
    auto& triangles = part.SubMeshes.emplace_back();
    for (const std::uint32_t vertex : whole.SubMeshes[subMesh]) {
        if (newNumbers[vertex] == Unused) {
            newNumbers[vertex] = static_cast<std::uint32_t>(part.Positions.size());
            const auto take = [&](auto& to, const auto& from) {
                // A stream that the source lacks stays empty, so each one is either empty or as
                // long as the positions.
                if (!from.empty()) to.push_back(from[vertex]);
            };
            take(part.Positions, whole.Positions);
            take(part.Normals, whole.Normals);
            take(part.Tangents, whole.Tangents);
            take(part.Colors, whole.Colors);
            take(part.Uv[0], whole.Uv[0]);
        }
        triangles.push_back(newNumbers[vertex]);
    }
    return part;
}

void MergedSurface::Merge(engine::Node& root, std::span<MeshRenderer* const> pieces) {
    engine::Node& all = engine::Node::Create("Merged surfaces", &root);
    // Behind the near end line, where cameras stand, lies what a match seldom sees.
    constexpr float BehindCameras = -16.0f;
    std::map<std::pair<const engine::Material*, bool>, MergedSurface*> surfaces;
    for (MeshRenderer* piece : pieces) {
        // Judged by the centre in the root's space: a piece centred at Z -17 counts as behind, one
        // at -15 does not, however far it reaches.
        const bool isBehind = root.ToLocal(piece->Bounds().Center).Z < BehindCameras;
        const std::size_t parts = std::min(piece->Materials.size(), piece->Mesh->Data().SubMeshes.size());
        for (std::size_t part = 0; part < parts; ++part) {
            const auto& material = piece->Materials[part];
            // A new key yields a null slot, which is filled below. The first piece of a group
            // decides whether the whole surface receives shadows.
            MergedSurface*& surface = surfaces[{material.get(), isBehind}];
            if (!surface) {
                surface = &engine::Node::Create("Merged " + material->Name, &all).Add<MergedSurface>();
                surface->SetMaterial(material);
                surface->Shadows = engine::ShadowMode::Off;
                surface->ReceivesShadows = piece->ReceivesShadows;
            }
            surface->_parts.push_back({piece, part});
        }
        // Stops the piece from being drawn twice. Its node must stay active, since IsShown would
        // otherwise drop it from the surface.
        piece->ForcedOff = true;
    }
    for (MergedSurface* surface : all.GetAllBelow<MergedSurface>(engine::Inactive::Include)) surface->Rebuild();
}

void MergedSurface::Collect(engine::DrawList& list) {
    // Has to come before the base call, so that this very draw list already gets the new mesh.
    if (std::ranges::any_of(_parts, [](const Part& part) { return part.Merged != part.IsShown(); })) Rebuild();
    MeshRenderer::Collect(list);
}

// Reads the pieces' placement afresh, so a piece moved since the last time jumps to its new place
// once any part of this surface appears or vanishes. With nothing shown the mesh is null.
void MergedSurface::Rebuild() {
    const engine::Matrix4 fromWorld = Owner().WorldToLocal();
    MeshData merged;
    for (Part& part : _parts) {
        part.Merged = part.IsShown();
        if (part.Merged)
            merged.Append(Cut(part.Piece->Mesh->Data(), part.SubMesh), fromWorld * part.Piece->Owner().LocalToWorld());
    }
    Mesh = merged.Positions.empty() ? nullptr : std::make_shared<engine::Mesh>(Owner().Name, std::move(merged));
}

} // namespace presentation
