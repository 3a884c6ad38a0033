#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Color.h"
#include "engine/render/Material.h"
#include "engine/scene/Node.h"

namespace presentation {

/// Materials by the names of the surfaces that they paint.
using SurfaceSet = std::map<std::string, std::shared_ptr<engine::Material>, std::less<>>;

/// Places the models of halls. A model only names its surfaces; what they look like is said here, or by the caller.
class MobileArenaArt {
public:
    /// The model "BrimvaleArt/" + `model`; null when it or its shader is missing. `tint` recolours the surfaces that
    /// allow it, `overrides` paint those that they name. Pieces below one parent share their other materials.
    static engine::Node* Place(engine::Node& parent, const std::string& model, std::string name, engine::Vec3 position,
                               float yaw, const std::optional<engine::Color>& tint = std::nullopt,
                               const SurfaceSet& overrides = {});

    /// A material's name without what tools add to it: " (Instance)", ".002".
    static std::string SurfaceName(std::string_view material);
};

} // namespace presentation
