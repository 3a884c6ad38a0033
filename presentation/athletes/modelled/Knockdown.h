#pragma once

#include "gameplay/core/Identifiers.h"
#include "gameplay/physics/AthleteAction.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"

namespace presentation {

/// What somebody plays whom the ball knocks down: first the hit, then one of several falls.
ImportedMotion KnockdownMotion(const ImportedAthleteLibrary& library, gameplay::AthleteId athlete,
                               const gameplay::AthleteAction& action, float elapsed);

} // namespace presentation
