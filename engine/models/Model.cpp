/*
 * Finds parts of a loaded model by name, sets the model up as scene nodes, and measures what
 * stands in the scene.
 */
#include "engine/models/Model.h"

#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {

const Model::Part* Model::Find(std::string_view name) const {
    // Skips the first part, which is the model itself. The list must hold at least that one.
    const auto part = std::find_if(Parts.begin() + 1, Parts.end(), [&](const Part& p) { return p.Name == name; });
    return part != Parts.end() ? &*part : nullptr;
}

Node& Model::Place(Node* parent) const {
    std::vector<Node*> nodes;
    nodes.reserve(Parts.size());
    // A parent stands before its children in the list, so its node is already there when a child
    // asks for it.
    for (const Part& part : Parts) {
        Node& node = Node::Create(part.Name, nodes.empty() ? parent : nodes[part.Parent]);
        node.SetLocal(part.Position, part.Rotation);
        node.SetLocalScale(part.Scale);
        nodes.push_back(&node);
    }
    // Needs a second pass: a bone may stand later in the list than the mesh that it moves.
    for (std::size_t i = 0; i < Parts.size(); ++i) {
        const Part& part = Parts[i];
        if (!part.Mesh) continue;
        if (part.Bones.empty()) {
            nodes[i]->Add<MeshRenderer>(part.Mesh).Materials = part.Materials;
            continue;
        }
        auto& skin = nodes[i]->Add<SkinnedMeshRenderer>();
        skin.Mesh = part.Mesh;
        skin.Materials = part.Materials;
        for (const std::size_t bone : part.Bones) skin.Bones.emplace_back(nodes[bone]);
        skin.RootBone = nodes[part.RootBone];
        skin.LocalBounds = part.Room;
    }
    return *nodes.front();
}

std::optional<Bounds> Model::Measure(const Node& placed) {
    std::optional<Bounds> all;
    for (const auto* part : placed.GetAllBelow<Renderer>(Inactive::Include))
        all = all ? all->With(part->Bounds()) : part->Bounds();
    return all;
}

} // namespace engine
