#include "gameplay/physics/AthleteAction.h"

namespace gameplay {

AthleteActionPhase AthleteAction::Phase() const {
    if (!Profile) return AthleteActionPhase::None;
    if (Remaining() <= 0.0f) return AthleteActionPhase::Complete;
    if (Elapsed < Profile->Contact) return AthleteActionPhase::Preparation;
    if (Elapsed <= Profile->Contact + 1.0f / 60.0f) return AthleteActionPhase::Contact;
    if (Elapsed < Profile->FollowThroughEnd) return AthleteActionPhase::FollowThrough;
    return AthleteActionPhase::Recovery;
}

} // namespace gameplay
