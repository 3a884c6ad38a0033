#pragma once

#include <array>
#include <optional>

#include "gameplay/physics/AthleteActionProfile.h"
#include "presentation/athletes/SyncFrame.h"

/// What blockers at the net look to: the ball, their own hands, and the team-mates beside them.
namespace presentation {

/// How far the arms are up, 0 to 1.
float BlockArms(const gameplay::AthleteActionProfile& profile, float elapsed);
bool LateBlock(float distanceToTarget, float speed, float groundLeft);

/// Team-mates beside an athlete at the net, nearest blockers first; those missing are zero.
struct BlockPartners {
    /// The direction from each of them.
    std::array<Vec3, 3> Away{};
    /// The floor point halfway to each.
    std::array<Vec3, 3> At{};
};
BlockPartners FindPartners(const MatchAthlete& athlete, bool onBench);

struct BlockTouch {
    float SimTime;
    Vec3 Point;
};
/// Where and when the ball will meet this blocker's hands.
std::optional<BlockTouch> PredictBlockTouch(const MatchAthlete& athlete, float presentationTime, float lag);

/// Half of the width that the hands cover.
float BlockHalfWidth(const MatchAthlete& athlete);
/// The ball touches the hands with its surface, not only with its centre.
bool BlockHandsMeetBallSurface(const MatchAthlete& athlete);
/// Distance to the next blocking team-mate to the left (-1) or right (+1) of the figure; infinite without one.
float BlockRoom(const MatchAthlete& athlete, const engine::Node& rig, float side);
/// Seconds until the block should begin, while a blocker waits for it.
std::optional<float> BlockPreLead(const MatchAthlete& athlete, float time);

} // namespace presentation
