/*
 * Works out from the match how blockers at the net are to be drawn: how high the arms are, who
 * stands near, how much room there is to a side, and when a block should begin or touch the ball.
 * The functions keep nothing between calls, so each answer depends on the athlete, the match and
 * the times handed in. The touch is predicted by following the ball to the plane of the hands and
 * asking how high and wide the blocker reaches there. An empty answer means that there is nothing
 * to prepare for.
 */
#include "presentation/athletes/motion/BlockPairing.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "gameplay/tactics/FixedList.h"
#include "presentation/athletes/motion/DefenseMotion.h"

using gameplay::Athlete;
using gameplay::AthleteTask;
using gameplay::CourtGeometry;
using Kind = gameplay::AthleteActionKind;

namespace presentation {
namespace {

// Seconds in which the arms go up after the take-off, and down before the landing.
constexpr float BlockArmsRise = 0.24f;
constexpr float BlockArmsFall = 0.16f;

/// Distance to the net within which athletes have to keep clear of each other, and how far that reaches.
constexpr float NetGuardReach = 1.5f;
constexpr float PartnerReach = 1.8f;
/// A blocker jumps from no farther.
constexpr float BlockDepth = 1.0f;

/// Seconds for which a ball that has passed the hands still counts, and for which one to come does.
constexpr float BlockTouchWindow = 0.18f;
constexpr float BlockTouchAhead = 0.5f;
/// Over the net by less, nothing is blocked.
constexpr float OverNet = 0.02f;

// How early a jump is prepared for, and how long after its due time that still holds; then how
// near his place, in metres, and how slow, in metres per second, the blocker has to be.
constexpr float BlockPreSeconds = 0.35f;
constexpr float BlockPreOverrun = 0.12f;
constexpr float BlockPreReach = 0.35f;
constexpr float BlockPreSpeed = 0.8f;

bool InBlockAction(const Athlete& athlete) {
    return athlete.Action().IsProtected() && athlete.Action().Kind() == Kind::Block;
}

// The task counts before the action has begun, and the action counts after the task has changed.
bool IsBlocking(const Athlete& athlete) { return athlete.Task() == AthleteTask::Block || InBlockAction(athlete); }

bool IsAtNet(const Athlete& athlete, float within) { return std::abs(athlete.Position().Z) <= within; }

/// When the ball crosses the plane of the hands, or that of the net where it was struck from beyond the hands.
std::optional<float> CrossingOf(const gameplay::BallFlightPlan& plan, const MatchAthlete& athlete, float& plane) {
    const gameplay::TeamSide side = athlete.Team.Side();
    plane = DefenseMotion::BlockPlaneZ(side, athlete.Tuning());
    // A ball that starts on the blocker's side of the hands never comes to them from the front.
    // With a sign of 1 and the hands at -0.3, one struck at -0.1 is measured at the net instead.
    if ((plan.StartPosition().Z - plane) * gameplay::SignZ(side) >= 0.0f) plane = 0.0f;
    return DefenseMotion::BlockPlaneCrossing(plan, plane);
}

/// The simulation looks for touches once a step.
float NextStep(float time) {
    constexpr float Step = gameplay::GameplayClock::FixedStep;
    // The small allowance keeps a time that lies on a step from being rounded up to the next. With
    // steps of 0.02, 0.05 would become 0.06 and 0.04 would stay.
    return std::ceil(time / Step - 0.0001f) * Step;
}

/// How high the blocker will reach in so many seconds; none while he is not in the air by then, or not above the net.
std::optional<float> HandsTopIn(float seconds, const MatchAthlete& athlete) {
    const gameplay::AthleteActionProfile& block = gameplay::AthleteActionProfiles::Get(Kind::Block);
    // The action's own clock at the moment asked for; only from take-off until before landing is
    // there a reach.
    const float elapsed = seconds + athlete.Action().Elapsed;
    if (elapsed < block.Takeoff || elapsed >= block.Landing) return std::nullopt;

    const float net = athlete.Match->Geometry().NetHeight() + OverNet;
    const float reach = athlete.Athlete.Attributes().StandingReach;
    const float air = athlete.Athlete.AirHeightAtRelativeContactTime(seconds + athlete.Action().RelativeContactTime());
    // Written as a negation so that a height that is not a number is turned away too.
    if (!(air + reach >= net)) return std::nullopt;
    const float top =
        DefenseMotion::BlockHandsTop(reach, air, std::abs(athlete.Athlete.Position().Z), athlete.Tuning());
    // The reach without the part that the hands add has to clear the net as well, but the full top
    // is what is returned.
    return top - DefenseMotion::HandsOverReach >= net ? std::optional(top) : std::nullopt;
}

} // namespace

// The lower of the two ramps counts: 0.12 seconds after take-off the arms are half up, unless the
// landing is already near. In a short jump the ramps meet before the arms are fully up.
float BlockArms(const gameplay::AthleteActionProfile& profile, float elapsed) {
    const float rise = engine::Smoothstep((elapsed - profile.Takeoff) / BlockArmsRise);
    const float fall = engine::Smoothstep((profile.Landing - elapsed) / BlockArmsFall);
    return std::min(rise, fall);
}

// One sign is enough: hardly any ground time left, still running, or still more than 0.25 metres
// from his place.
bool LateBlock(float distanceToTarget, float speed, float groundLeft) {
    return groundLeft < 0.03f || speed > 1.0f || distanceToTarget > 0.25f;
}

BlockPartners FindPartners(const MatchAthlete& athlete, bool onBench) {
    BlockPartners partners;
    const Athlete& self = athlete.Athlete;
    if (!athlete.Match || onBench || !IsAtNet(self, NetGuardReach)) return partners;

    struct Mate {
        const Athlete* Body = nullptr;
        float Order = 0.0f;
    };
    gameplay::FixedList<Mate, 7> mates;
    for (const Athlete& other : athlete.Team.Athletes()) {
        if (other.Id() == self.Id() || other.Away || !athlete.Team.Lineup().IsActive(other.Id())) continue;
        // One of the two has to be blocking; two who merely stand at the net do not count as
        // partners.
        if (!IsAtNet(other, NetGuardReach) || !(IsBlocking(self) || IsBlocking(other))) continue;
        const float distance = Vec3::HorizontalDistance(self.Position(), other.Position());
        // From the same spot there is no direction in which to keep away.
        if (distance < 0.001f || distance > PartnerReach) continue;
        // Blockers sort before all others, since their order is never above zero: one at 1.5
        // metres gets -0.3 and comes before an idle one at 0.5.
        mates.push_back({&other, IsBlocking(other) ? distance - PartnerReach : distance});
    }
    mates.Sort([](const Mate& a, const Mate& b) { return a.Order < b.Order; });

    // Only the nearest find a place; entries without a mate stay as they were made.
    for (std::size_t i = 0; i < std::min(mates.size(), partners.Away.size()); ++i) {
        const Vec3 there = mates[i].Body->Position();
        // Points from the mate to the athlete, level with the ground, and so gives the way to move
        // clear of him.
        partners.Away[i] = (self.Position() - there).Horizontal().Normalized();
        partners.At[i] = ((self.Position() + there) * 0.5f).Horizontal();
    }
    return partners;
}

std::optional<BlockTouch> PredictBlockTouch(const MatchAthlete& athlete, float presentationTime, float lag) {
    const Athlete& self = athlete.Athlete;
    // Only an active blocker who is no libero, and whose action has not registered its contact
    // yet, can still touch the ball.
    if (!athlete.InPlay() || self.Action().ContactRegistered || self.ActionTask() != AthleteTask::Block ||
        self.Info().Role == gameplay::Role::Libero || !athlete.Team.Lineup().IsActive(self.Id()))
        return std::nullopt;
    const auto& plan = athlete.Match->Ball().Plan();
    if (!plan || plan->InitiatingTeam() == athlete.Team.Side()) return std::nullopt;

    float plane = 0.0f;
    const std::optional<float> crossing = CrossingOf(*plan, athlete, plane);
    // At a time of 10, crossings from 9.82 to 10.5 count.
    if (!crossing || *crossing < presentationTime - BlockTouchWindow || *crossing > presentationTime + BlockTouchAhead)
        return std::nullopt;
    const Vec3 ball = plan->PositionAt(*crossing);
    const CourtGeometry& geometry = athlete.Match->Geometry();
    // It is the underside of the ball that has to clear the net, so its centre must be a radius
    // higher still.
    if (!geometry.IsWithinCrossingSpace(ball.X) ||
        ball.Y - CourtGeometry::BallRadius < geometry.NetHeight() + OverNet || !IsAtNet(self, BlockDepth))
        return std::nullopt;

    // The hands are measured at the step in which the touch would be found, not at the crossing
    // itself. `lag` is taken off because the action's elapsed time is counted from the
    // presentation time plus that much.
    const std::optional<float> top = HandsTopIn(NextStep(*crossing) - (presentationTime + lag), athlete);
    // Either the surface of the ball is enough for a touch, or its centre has to lie within the
    // hands; the margin widens height and width alike.
    const float margin = BlockHandsMeetBallSurface(athlete) ? CourtGeometry::BallRadius : 0.0f;
    // On the ground he is still on his way, so the place he is heading for counts.
    const float at = self.IsAirborne() ? self.Position().X : self.Target().X;
    if (!top || ball.Y > *top + margin || std::abs(ball.X - at) > BlockHalfWidth(athlete) + margin) return std::nullopt;
    return BlockTouch{*crossing, {ball.X, ball.Y, plane}};
}

float BlockHalfWidth(const MatchAthlete& athlete) {
    const int level = athlete.Team.SkillLevel(athlete.Athlete.Id(), gameplay::SkillLine::Wall);
    return athlete.Tuning().BlockHandHalfWidth * gameplay::SkillRules::WallHalfWidthFactor(level);
}

bool BlockHandsMeetBallSurface(const MatchAthlete& athlete) { return athlete.Tuning().BlockHandsMeetBallSurface; }

// Looks only at front-row mates who block. With others at 0.9 and -0.6 across, a positive side has
// 0.9 of room; a side with nobody has no limit.
float BlockRoom(const MatchAthlete& athlete, const engine::Node& rig, float side) {
    float room = std::numeric_limits<float>::infinity();
    for (const Athlete& other : athlete.Team.FrontRowAthletes()) {
        const bool jumps = other.IsAirborne() && other.ActionTask() == AthleteTask::Block;
        if (other.Id() == athlete.Athlete.Id() || !(jumps || InBlockAction(other))) continue;
        const float across = rig.ToLocal(other.Position()).X;
        // Somebody exactly in the middle counts for the positive side.
        if ((across >= 0.0f) == (side >= 0.0f)) room = std::min(room, std::abs(across));
    }
    return room;
}

// Only for a blocker who already waits at his place, and only while the other team plans an attack
// or a tip.
std::optional<float> BlockPreLead(const MatchAthlete& athlete, float time) {
    const Athlete& self = athlete.Athlete;
    const bool waits = self.Task() == AthleteTask::Block && IsAtNet(self, BlockDepth) &&
                       Vec3::HorizontalDistance(self.Position(), self.Target()) <= BlockPreReach &&
                       self.Velocity().HorizontalLength() <= BlockPreSpeed;
    if (!athlete.InPlay() || !waits) return std::nullopt;
    const auto& planned = athlete.Match->Ball().PlannedContact;
    if (!planned || planned->Team == athlete.Team.Side() ||
        (planned->Kind != gameplay::ContactKind::Attack && planned->Kind != gameplay::ContactKind::Tip))
        return std::nullopt;

    // The start of the block that brings its contact moment to the peak of the jump. With a hit at
    // 10, a peak delay of 0.3 and a contact lead of 0.2, the block is due at 10.1, so at 9.9 the
    // lead is 0.2.
    const float lead = planned->SimTime + athlete.Tuning().BlockJumpPeakDelay -
                       gameplay::AthleteActionProfiles::Get(Kind::Block).GameplayContactLead - time;
    if (lead > BlockPreSeconds || lead < -BlockPreOverrun) return std::nullopt;
    // A start that is slightly overdue reads as due now, so the answer stays between 0 and 0.35.
    return std::max(0.0f, lead);
}

} // namespace presentation
