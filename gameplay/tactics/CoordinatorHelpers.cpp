/*
 * Holds small shared rules for placing athletes on the floor and at the net, and for telling
 * whether one is busy with a ball.
 */
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

bool TeamCoordinator::AtNet(Vec3 place) { return std::abs(place.Z) <= 1.0f; }

void TeamCoordinator::Send(Athlete& athlete, TeamPoint place, AthleteTask task) {
    athlete.SetTarget(Floor(place), task);
}

void TeamCoordinator::StayPut(Athlete& athlete, AthleteTask task) {
    // Dropping the height keeps the target on the floor even during a jump.
    athlete.SetTarget(athlete.Position().Horizontal(), task);
}

TeamPoint TeamCoordinator::BlockSpot(float laneU) const { return {laneU, _tuning.BlockSpotDepth()}; }

float TeamCoordinator::ShoulderWidth() const { return 2.0f * _tuning.BlockHandHalfWidth - 0.04f; }

TeamPoint TeamCoordinator::HelperSpot(float laneU, float direction, float seam) const {
    // With shoulders 0.56 wide, lane 1.0, direction -1 and seam 0.1, the helper stands at 0.34.
    return BlockSpot(base::Clamp(laneU + direction * (ShoulderWidth() + seam), -4.2f, 4.2f));
}

float TeamCoordinator::HelperDirection(const Athlete& helper, float laneU) const {
    return UOf(helper) < laneU ? -1.0f : 1.0f;
}

// A registered contact ends the play even if the action still runs.
bool TeamCoordinator::IsPlaying(const Athlete& athlete, std::int32_t segment) {
    const AthleteAction& action = athlete.Action();
    return action.IsProtected() && action.SegmentId == segment && !action.ContactRegistered;
}

} // namespace gameplay
