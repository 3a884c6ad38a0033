#pragma once

#include <optional>
#include <string_view>

#include "app/catalogues/KitDefinition.h"
#include "engine/core/Color.h"

namespace presentation {

class ArtPen;

/// What shirts and shoes are drawn with besides their ink. An absent colour follows from the others.
struct KitInks {
    std::optional<engine::Color> Trim = std::nullopt;
    app::KitPattern Pattern = app::KitPattern::None;
    /// A shoe's sole.
    std::optional<engine::Color> Number = std::nullopt;
    std::optional<engine::Color> Gradient = std::nullopt;
};

/// The vector drawings of the menus' symbols.
namespace ArtDrawings {

bool Has(std::string_view symbol);
/// A volleyball for a name that has no drawing.
void Draw(const ArtPen& pen, std::string_view symbol, const engine::Color& ink, const KitInks& kit = {});

void Shirt(const ArtPen& pen, const engine::Color& ink, const KitInks& kit, bool isLibero);
void Shoe(const ArtPen& pen, const engine::Color& ink, const KitInks& kit, bool isHigh);

} // namespace ArtDrawings

} // namespace presentation
