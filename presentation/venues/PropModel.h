#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Material.h"
#include "engine/Math.h"
#include "engine/Mesh.h"
#include "engine/Node.h"
#include "engine/Resources.h"

namespace presentation {

/// A modelled thing, as a resource holds it. Its makers and readers add it under its path.
struct PropModel {
    struct Part {
        std::string Name;
        engine::Vec3 Position{};
        engine::Quaternion Rotation = engine::Quaternion::Identity;
        engine::Vec3 Scale = engine::One;
        /// May be null.
        std::shared_ptr<engine::Mesh> Mesh;
        std::vector<std::shared_ptr<engine::Material>> Materials;
    };
    /// The first one is the model itself; the others lie below it.
    std::vector<Part> Parts;

    /// Null when there is none.
    static std::shared_ptr<const PropModel> Load(std::string_view path) {
        return engine::Resources::Load<const PropModel>(path);
    }
    /// A copy below `parent` that shares meshes and materials.
    engine::Node& Place(engine::Node& parent) const;
    /// What all renderers below take up in the world; nothing without any.
    static std::optional<engine::Bounds> Measure(const engine::Node& placed);
};

} // namespace presentation
