#pragma once

#include "presentation/imported_athlete/dressing/ModelledKit.h"

/// Some designs are no court shoes: the modelled pair becomes a slim one of former days, or a runner with a thick sole.
namespace presentation::ShoeSilhouettes {

/// Gives the worn pair the shape of a design; one shape serves all who wear it. Nothing without shoes.
void Apply(ModelledKit::Worn& kit, std::int32_t shoeDesign);

} // namespace presentation::ShoeSilhouettes
