#pragma once

#include "presentation/body/CourtIdleDirector.h"
#include "presentation/imported_athlete/ImportedBody.h"

namespace presentation {

/// Lays breathing and small gestures over a body that stands about. `forward` is where its athlete looks by and large.
void ApplyCourtIdle(const ImportedBody& body, const CourtIdleFrame& idle, engine::Vec3 forward);

/// Degrees by which a head sways that glances at something.
float GlanceSway(const CourtIdleFrame& idle, float time);

} // namespace presentation
