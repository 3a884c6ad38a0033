/*
 * Turns colours from the kit and shoe catalogues into engine colours for drawing. Functions that
 * take an id look the colour up in `KitCatalog` first. Catalogue colours pass through `ToColor`,
 * which makes them opaque, while an absent gradient becomes `NoGradient`.
 */
#include "presentation/imported_athlete/KitAppearance.h"

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"

using app::KitCatalog;
using engine::Color;

namespace presentation::KitAppearance {
namespace {

Color ToGradient(const std::optional<app::KitColor>& color) { return color ? ToColor(*color) : NoGradient; }

} // namespace

Color Libero() { return ToColor(KitCatalog::LiberoDefault); }
Color Regular(std::string_view id) { return ToColor(KitCatalog::Shirt(id)); }
Color UserLibero(std::string_view id) { return ToColor(KitCatalog::Libero(id)); }
Color OpponentLibero(std::string_view userKit) { return ToColor(KitCatalog::OpponentLibero(userKit)); }

LiberoColors LiberoDesign(const app::KitDefinition& kit) {
    const auto design = KitCatalog::LiberoDesign(kit);
    return {ToColor(design.Shirt), ToColor(design.Trim), ToColor(design.Ink)};
}

// Yellow (1, 1, 0) gives 0.299 + 0.587 = 0.886, above 0.65, so it gets dark ink; pure green gives
// 0.587 and still gets light ink.
Color Trim(Color shirt) {
    constexpr Color DarkInk{0.06f, 0.1f, 0.17f};
    constexpr Color LightInk{0.98f, 0.98f, 0.91f};
    const float luma = 0.299f * shirt.R + 0.587f * shirt.G + 0.114f * shirt.B;
    return luma > 0.65f ? DarkInk : LightInk;
}

// A number colour set on the kit is taken without regard to contrast; only without one does the
// shirt's brightness choose the ink.
Color Number(const app::KitDefinition& kit) { return kit.Number ? ToColor(*kit.Number) : Trim(ToColor(kit.Shirt)); }
Color Gradient(const app::KitDefinition& kit) { return ToGradient(kit.Gradient); }
Color LiberoGradient(const app::KitDefinition& kit) { return ToGradient(KitCatalog::LiberoGradient(kit)); }

ShoeColors Footwear(const app::ShoeDefinition& shoe, const app::KitDefinition& kit) {
    return {ToColor(shoe.Upper),
            ToColor(shoe.Sole),
            ToColor(app::ShoeCatalog::Stripe(shoe, kit)),
            shoe.Cut == app::ShoeCut::High ? 1.0f : 0.0f,
            shoe.Pattern(),
            shoe.Design,
            ToColor(shoe.Heel)};
}

} // namespace presentation::KitAppearance
