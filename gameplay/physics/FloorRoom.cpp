/*
 * Measures from a point to the room's strip by way of the shared segment geometry.
 */
#include "gameplay/physics/FloorRoom.h"

#include "gameplay/physics/FloorBody.h"

namespace gameplay {

Vec3 FloorRoom::Nearest(Vec3 p) const { return FloorBody::NearestOnSegment(From, To, p); }

float FloorRoom::DistanceTo(Vec3 p) const { return Vec3::HorizontalDistance(p, Nearest(p)); }

} // namespace gameplay
