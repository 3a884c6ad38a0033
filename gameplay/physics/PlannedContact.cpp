/*
 * Takes the athlete's floor point and facing from the stance first, then the air frame, and
 * otherwise from plain defaults.
 */
#include "gameplay/physics/PlannedContact.h"

namespace gameplay {

Vec3 PlannedContact::RootTarget() const {
    if (Stance) return Stance->RootTarget();
    return AirFrame ? AirFrame->RootTarget() : Point.Horizontal();
}

Vec3 PlannedContact::ContactForward() const {
    if (Stance) return Stance->ContactForward();
    return AirFrame ? AirFrame->ContactForward() : Vec3{0.0f, 0.0f, -SignZ(Team)};
}

} // namespace gameplay
