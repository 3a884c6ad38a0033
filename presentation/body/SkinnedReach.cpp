/*
 * Measures how far from each bone's origin the vertices it holds lie, in the bone's own space and
 * so whatever the pose. The answer is searched once for each mesh and then kept by its serial
 * number.
 */
#include "presentation/body/SkinnedReach.h"

#include <algorithm>
#include <map>

namespace presentation {

namespace {

constexpr std::size_t MostMeshes = 256;

std::vector<SkinnedReach::Bone> ReachOf(const engine::MeshData& mesh) {
    // -1 marks a bone that holds no vertex and is left out below; a reach of 0 still counts.
    std::vector<float> reach(mesh.BindPoses.size(), -1.0f);
    for (int vertex = 0; vertex < mesh.VertexCount(); ++vertex)
        for (const engine::BoneWeight& held : mesh.WeightsOf(vertex)) {
            const auto bone = static_cast<std::size_t>(held.Bone);
            const engine::Vec3 seen = mesh.BindPoses[bone].Point(mesh.Positions[static_cast<std::size_t>(vertex)]);
            reach[bone] = std::max(reach[bone], seen.Length());
        }
    std::vector<SkinnedReach::Bone> bones;
    for (std::size_t i = 0; i < reach.size(); ++i)
        if (reach[i] >= 0.0f) bones.push_back({static_cast<int>(i), reach[i]});
    return bones;
}

} // namespace

const std::vector<SkinnedReach::Bone>& SkinnedReach::Of(const std::shared_ptr<engine::Mesh>& mesh) {
    struct Known {
        std::weak_ptr<engine::Mesh> Mesh;
        std::vector<Bone> Bones;
    };
    static std::map<std::uint32_t, Known> all;

    const auto found = all.find(mesh->Serial());
    if (found != all.end()) return found->second.Bones;
    // Only entries of meshes that are gone make room, so the store can outgrow `MostMeshes` while
    // more are alive.
    if (all.size() >= MostMeshes) std::erase_if(all, [](const auto& known) { return known.second.Mesh.expired(); });
    return all.emplace(mesh->Serial(), Known{mesh, ReachOf(mesh->Data())}).first->second.Bones;
}

} // namespace presentation
