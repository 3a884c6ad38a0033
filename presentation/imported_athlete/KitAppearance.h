#pragma once

#include <cstdint>
#include <string_view>

#include "app/catalogues/KitColor.h"
#include "app/catalogues/KitDefinition.h"
#include "app/catalogues/ShoeDefinition.h"
#include "engine/core/Color.h"

/// The colours of kits as they are drawn; all but `NoGradient` are opaque.
namespace presentation::KitAppearance {

/// Its alpha of 0 says that a kit has no gradient.
inline constexpr engine::Color NoGradient{1.0f, 1.0f, 1.0f, 0.0f};

constexpr engine::Color ToColor(app::KitColor color) { return {color.R, color.G, color.B, 1.0f}; }

/// The default libero's shirt.
engine::Color Libero();
// By kit id; an unknown one counts as the first kit.
engine::Color Regular(std::string_view id);
engine::Color UserLibero(std::string_view id);
/// What the other club's libero wears against the user's kit.
engine::Color OpponentLibero(std::string_view userKit);

struct LiberoColors {
    engine::Color Shirt;
    engine::Color Trim;
    engine::Color Number;
};
LiberoColors LiberoDesign(const app::KitDefinition& kit);

/// Dark on a light shirt, light on a dark one.
engine::Color Trim(engine::Color shirt);
engine::Color Number(const app::KitDefinition& kit);
engine::Color Gradient(const app::KitDefinition& kit);
engine::Color LiberoGradient(const app::KitDefinition& kit);

struct ShoeColors {
    engine::Color Upper;
    engine::Color Sole;
    /// The stripe.
    engine::Color Band;
    /// 1 for a high cut, else 0.
    float Cut;
    std::int32_t Pattern;
    std::int32_t Design;
    engine::Color Heel;
};
ShoeColors Footwear(const app::ShoeDefinition& shoe, const app::KitDefinition& kit);

} // namespace presentation::KitAppearance
