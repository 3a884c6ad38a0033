/*
 * Builds nodes from a model's list of parts, and measures what has been placed. The first part
 * hangs below the parent and all others directly below the first, so their positions are relative
 * to it.
 */
#include "presentation/venues/PropModel.h"

#include "engine/Renderer.h"

namespace presentation {

engine::Node& PropModel::Place(engine::Node& parent) const {
    engine::Node* model = nullptr;
    for (const Part& part : Parts) {
        engine::Node& node = engine::Node::Create(part.Name, model ? model : &parent);
        node.SetLocal(part.Position, part.Rotation);
        node.SetLocalScale(part.Scale);
        if (part.Mesh) node.Add<engine::MeshRenderer>(part.Mesh).Materials = part.Materials;
        if (!model) model = &node;
    }
    // `Parts` must hold at least one entry, as the first becomes the result.
    return *model;
}

std::optional<engine::Bounds> PropModel::Measure(const engine::Node& placed) {
    std::optional<engine::Bounds> all;
    for (const auto* part : placed.GetAllBelow<engine::Renderer>(engine::Inactive::Include))
        all = all ? all->With(part->Bounds()) : part->Bounds();
    return all;
}

} // namespace presentation
