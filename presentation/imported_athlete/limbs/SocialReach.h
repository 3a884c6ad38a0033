#pragma once

#include "presentation/imported_athlete/ImportedBody.h"

namespace presentation {

/// Where a hand goes to a team-mate.
struct SocialHand {
    engine::Vec3 Target;
    /// Along which the fingers of a hand lie that is laid on a shoulder; else zero.
    engine::Vec3 Fingers;
};

/// Reaches for team-mates by a weight of 0 to 1, after the body was posed.
void ReachForMate(const ImportedBody& body, bool left, const SocialHand& hand, float weight);

} // namespace presentation
