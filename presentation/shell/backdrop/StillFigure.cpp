/*
 * Builds a skeleton figure, holds it in one pose and lets its colours be changed later. The
 * constructor shares its shirt and trim materials with the skeleton, so Wear recolours them in
 * place instead of building the figure again.
 */
#include "presentation/shell/backdrop/StillFigure.h"

#include <array>

#include "engine/text/TextMesh.h"
#include "presentation/imported_athlete/KitAppearance.h"
#include "presentation/venues/court/CourtMaterials.h"

namespace presentation {

using engine::Color;

namespace {

// Taken in turn by index: 3 % 2 is 1, so index 3 has the second.
constexpr std::array FigureSkins{Color{0.79f, 0.54f, 0.36f}, Color{0.48f, 0.28f, 0.18f}};
constexpr Color FigureShorts{0.07f, 0.12f, 0.19f};
/// Seconds to the touch.
constexpr float SwingMoment = -0.55f;

} // namespace

// The materials must be declared before _figure in the class, since its looks are filled from
// them.
StillFigure::StillFigure(engine::Node& place, int index, float standingReach)
    : _place(place),
      _shirt(CourtMaterials::MakeMaterial(Color::White)),
      _trim(CourtMaterials::MakeMaterial(Color::White)),
      _figure(std::make_unique<AthleteSkeleton>(
          place,
          AthleteSkeleton::Looks{.Kit = _shirt,
                                 .Skin = CourtMaterials::MakeMaterial(FigureSkins[static_cast<std::size_t>(index) % 2]),
                                 .Dark = CourtMaterials::MakeMaterial(FigureShorts),
                                 .Trim = _trim,
                                 .Appearance = index + 1},
          standingReach)) {
    // Applied once; no later call here moves the figure.
    _figure->Apply(AthleteShotMotion::Sample(false, SwingMoment, {}, 0.0f, false, {}), {}, 0.0f);
}

void StillFigure::Wear(const Color& shirt, const Color& number) const {
    _shirt->SetColor(shirt);
    _trim->SetColor(KitAppearance::Trim(shirt));
    // Texts on inactive nodes are tinted too, so they have the right colour when switched on.
    for (engine::TextMesh* text : _place.GetAllBelow<engine::TextMesh>(engine::Inactive::Include)) text->Tint = number;
}

} // namespace presentation
