#pragma once

#include "app/catalogues/OpponentKitCatalog.h"
#include "presentation/imported_athlete/dressing/BodyDressing.h"

namespace presentation {

namespace KitAppearance {

/// The player's club.
void Dress(BodyDressing& athlete, const app::KitDefinition& kit, const app::ShoeDefinition& shoe, bool libero);

} // namespace KitAppearance

namespace OpponentKitAppearance {

/// A computer club, in colours that were chosen against the player's.
void Dress(BodyDressing& body, const app::OpponentKitLook& look, bool libero);

} // namespace OpponentKitAppearance

} // namespace presentation
