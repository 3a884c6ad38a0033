#pragma once

#include <map>
#include <memory>
#include <unordered_set>
#include <utility>

#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

namespace presentation {

/// Keeps what was built at run time for the nodes below its own: meshes, materials, textures. They go with the node.
class PresentationResources : public engine::Component {
public:
    /// The one on `root`, added when it has none.
    static PresentationResources& For(engine::Node& root) { return root.GetOrAdd<PresentationResources>(); }

    /// Returns what it is given, so that making a thing and keeping it is one expression.
    template <typename T>
    std::shared_ptr<T> Own(std::shared_ptr<T> resource) {
        if (resource) _owned.insert(resource);
        return resource;
    }

    /// By source material and render queue: what covers the edges of the court.
    std::map<std::pair<std::shared_ptr<engine::Material>, int>, std::shared_ptr<engine::Material>> EdgeMaterials;
    std::shared_ptr<engine::Material> EdgeDepthMaterial;

protected:
    void OnDestroyed() override;

private:
    std::unordered_set<std::shared_ptr<const void>> _owned;
};

} // namespace presentation
