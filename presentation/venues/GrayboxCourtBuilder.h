#pragma once

#include <memory>

#include "engine/Color.h"
#include "engine/Material.h"

namespace presentation {

/// Builds the court and its hall, and gives everybody the materials of which such things are made.
class GrayboxCourtBuilder {
public:
    /// A plain surface of that colour. Opaque ones are drawn together. Raises when its shader is missing.
    static std::shared_ptr<engine::Material> MakeMaterial(const engine::Color& color, bool transparent = false);
};

} // namespace presentation
