/*
 * Derives the phase of an action from its elapsed time and its profile's moments, testing
 * completion first and letting the contact last one fixed step past its moment.
 */
#include "gameplay/physics/AthleteAction.h"

#include "gameplay/core/GameplayClock.h"

namespace gameplay {

AthleteActionPhase AthleteAction::Phase() const {
    if (!Profile) return AthleteActionPhase::None;
    if (Remaining() <= 0.0f) return AthleteActionPhase::Complete;
    if (Elapsed < Profile->Contact) return AthleteActionPhase::Preparation;
    if (Elapsed <= Profile->Contact + GameplayClock::FixedStep) return AthleteActionPhase::Contact;
    if (Elapsed < Profile->FollowThroughEnd) return AthleteActionPhase::FollowThrough;
    return AthleteActionPhase::Recovery;
}

} // namespace gameplay
