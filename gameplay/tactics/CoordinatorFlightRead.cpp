/*
 * Works out where a flight goes and judges from it whether the team should play the ball, leave it
 * or chase it. Landing and crossing points come from the flight plan, while the kind of shot and
 * the team that sent it decide how strictly they are read. DefenceRunScale turns the landing side
 * into a running speed and remembers that side per flight segment. PaceFor then gives the speed to
 * the athletes.
 */
#include <algorithm>
#include <cmath>

#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

// How far out a ball must land for a team to trust its eyes and leave it.
constexpr float ServeOutMargin = 0.35f;
constexpr float AttackOutMargin = 0.6f;
/// A ball is met no sooner than this.
constexpr float ShortestNotice = 0.03f;

// The point is the ball's centre at the moment its underside touches the floor, so its height is
// one radius.
std::optional<Vec3> LandingPoint(const BallFlightPlan& plan) {
    const auto time = plan.SimTimeDescendingTo(CourtGeometry::BallRadius);
    return time ? std::optional(plan.PositionAt(*time)) : std::nullopt;
}

} // namespace

// True when an opposing ball will strike the mesh below the tape. With a net of 2.43 m, a tape
// band of 0.07 m and a radius of 0.105 m, the centre must cross below 2.465 m. A ball that would
// touch only the tape does not count.
bool TeamCoordinator::OpponentFlightMeetsMesh(const BallFlightPlan& plan) const {
    if (plan.InitiatingTeam() == Side() || CourtGeometry::SideOfZ(plan.StartPosition().Z) == Side()) return false;
    const auto crossing = plan.SimTimeAtNetPlane();
    if (!crossing) return false;
    const Vec3 ball = plan.PositionAt(*crossing);
    return _geometry.IsWithinCrossingSpace(ball.X) &&
           ball.Y - CourtGeometry::BallRadius < _geometry.NetHeight() - CourtGeometry::TapeBand();
}

std::optional<TeamCoordinator::Intercept> TeamCoordinator::FindInterceptOnOurSide(const BallFlightPlan& plan, float now,
                                                                                  float height,
                                                                                  float beyondZone) const {
    const auto time = plan.SimTimeDescendingTo(height);
    if (!time || *time <= now + ShortestNotice) return std::nullopt;
    const Vec3 point = plan.PositionAt(*time);
    if (CourtGeometry::SideOfZ(point.Z) != Side() || std::abs(point.Z) < CourtGeometry::CenterLineBuffer() / 2.0f)
        return std::nullopt;
    // The point is drawn inwards for the zone test: 7.5 m with 1 m beyond is tested as 6.5 m. The
    // intercept returned keeps the true point.
    const float x = std::max(0.0f, std::abs(point.X) - beyondZone);
    const float z = std::max(0.0f, std::abs(point.Z) - beyondZone);
    if (!_geometry.IsInsidePlayableZone(x, z)) return std::nullopt;
    return Intercept{point, *time};
}

bool TeamCoordinator::ReadsOut(const BallFlightPlan& plan, float margin) const {
    const auto landing = LandingPoint(plan);
    if (!landing || CourtGeometry::SideOfZ(landing->Z) != Side() || _geometry.IsInsideScoringCourt(*landing))
        return false;
    // The larger overshoot counts. A ball 0.5 m wide but well short of the end line gives 0.5, so
    // a serve is left at its margin of 0.35, while an attack is still played at 0.6.
    return margin <=
           std::max(std::abs(landing->X) - CourtGeometry::HalfWidth, std::abs(landing->Z) - CourtGeometry::HalfLength);
}

bool TeamCoordinator::ReadsFlightAsOut(const BallFlightPlan& plan) const {
    switch (plan.ShotKind()) {
        case ContactKind::Serve:
            return ReadsOut(plan, ServeOutMargin);
        case ContactKind::Attack:
            return ReadsOut(plan, AttackOutMargin);
        case ContactKind::Block:
            // A ball going out off our own block was last touched by this team, so leaving it
            // would lose the rally.
            return _tuning.LeaveTheirBlockOuts && plan.InitiatingTeam() != Side() && ReadsOut(plan, AttackOutMargin);
        default:
            return false;
    }
}

// No margin applies here, unlike in ReadsOut, because a ball even slightly out has to be saved.
bool TeamCoordinator::ReadsOwnBlockOut(const BallFlightPlan& plan) const {
    if (!_tuning.SaveBlockOuts || !_tuning.ChaseBlockOuts || plan.ShotKind() != ContactKind::Block ||
        plan.InitiatingTeam() != Side())
        return false;
    const auto landing = LandingPoint(plan);
    return landing && CourtGeometry::SideOfZ(landing->Z) == Side() && !_geometry.IsInsideScoringCourt(*landing);
}

// Gives 1 unless a human plays this team, it has not touched the ball yet, and an opposing attack
// or a block by either side comes down on our half.
float TeamCoordinator::DefenceRunScale(const BallFlightPlan* plan, const ContactLedger& ledger) {
    if (!(_tuning.UserDefenceRunScale > 1.0f) || !plan || !HumanInput || ledger.HitsUsedBy(Side()) > 0) return 1.0f;
    const bool attacked = plan->ShotKind() == ContactKind::Attack || plan->ShotKind() == ContactKind::Tip;
    const bool defended = plan->ShotKind() == ContactKind::Block || (attacked && plan->InitiatingTeam() != Side());
    if (!defended) return 1.0f;
    // The landing is worked out once per segment, so a changed flight needs a new segment id to be
    // read again.
    if (_landing.Segment != plan->SegmentId()) {
        const auto landing = LandingPoint(*plan);
        _landing = {plan->SegmentId(), landing && CourtGeometry::SideOfZ(landing->Z) == Side()};
    }
    return _landing.Ours ? _tuning.UserDefenceRunScale : 1.0f;
}

void TeamCoordinator::PaceFor(const BallFlightPlan& plan, const ContactLedger& ledger) {
    if (!(_tuning.UserDefenceRunScale > 1.0f) || !HumanInput) return;
    const float scale = DefenceRunScale(&plan, ledger);
    const bool chasing = _tuning.BlockOutRunScale > 1.0f && ReadsOwnBlockOut(plan);
    // During a chase scales are only raised, so a faster chaser keeps his pace. Otherwise they are
    // set outright, which also brings athletes back to 1 when the defence is over.
    for (Athlete& athlete : _team.ActiveAthletes())
        if (!chasing || athlete.RunScale() < scale) athlete.SetRunScale(scale);
}

} // namespace gameplay
