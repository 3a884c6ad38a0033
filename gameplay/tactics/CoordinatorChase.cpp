/*
 * Sends somebody after a ball that no regular contact will reach. ChaseUnreachableBall tests
 * whether the ball is worth a run, tries RunAtBlockOut for a ball off our own block, and otherwise
 * takes the nearest athlete able to chase. ChaseUnplayedBall is the simpler way: with no contact
 * planned, it sends the nearest one allowed to touch the ball to the landing point. Both work from
 * the time at which the flight plan brings the ball down to its own radius above the floor.
 */
#include <algorithm>

#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

/// A dive gains this much ground.
constexpr float DiveReach = 1.8f;

/// The ball's height at a usual reception.
float ReceiveHeight() {
    return ContactStance::Effector(AthleteActionKind::Receive, 2.4f).Y + CourtGeometry::BallRadius;
}

bool CanChase(const Athlete& athlete) {
    return !athlete.Away && !athlete.IsAirborne() && athlete.Activity() != AthleteActivity::Diving &&
           !athlete.IsKnockedDown();
}

} // namespace

/// Nobody can play the ball, but it comes down in our court, or may be saved after our own block: the nearest one runs
/// for it as soon as he can have read it, and throws himself at it in the last moment.
Athlete* TeamCoordinator::ChaseUnreachableBall(const BallFlightPlan& plan, float now) {
    const bool block = plan.ShotKind() == ContactKind::Block;
    const bool own = plan.InitiatingTeam() == Side();
    const std::optional<float> lands = plan.SimTimeDescendingTo(CourtGeometry::BallRadius);
    // Of our own shots, just a block is worth chasing; a ball that does not come down, or is down
    // already, is not.
    if ((own && !block) || !lands || *lands <= now) return nullptr;

    Vec3 ball = plan.PositionAt(*lands);
    const bool chasesOut = own && _tuning.ChaseBlockOuts;
    if (chasesOut && !_geometry.IsInsidePlayableZone(ball.X, ball.Z))
        if (const auto meeting = FindInterceptOnOurSide(plan, now, ReceiveHeight())) ball = meeting->Point;
    // The ball must come down on our half, and inside the lines unless we are saving one off our
    // own block.
    if (CourtGeometry::SideOfZ(ball.Z) != Side() || (!chasesOut && !_geometry.IsInsideScoringCourt(ball)))
        return nullptr;

    const bool ownBlockOut = ReadsOwnBlockOut(plan);
    if (ownBlockOut)
        if (Athlete* runner = RunAtBlockOut(plan, now, *lands)) return runner;

    Athlete* chaser = Nearest(ball, CanChase);
    float delay = ownBlockOut ? 0.0f : _team.ReadReactionDelay;
    // The shares multiply: a delay of 0.4, a CoverReadsBlock of 0.5 and a UserChaseReadShare of
    // 0.5 leave 0.1 seconds.
    if (block && !own) delay *= 1.0f - _tuning.CoverReadsBlock;
    if (HumanInput) delay *= _tuning.UserChaseReadShare;
    // Before the delay is over the chaser is already named to the caller but gets no new target.
    if (!chaser || now < plan.StartSimTime() + delay) return chaser;

    const Vec3 way = (chaser->Position() - ball).Horizontal();
    const float distance = way.HorizontalLength();
    const float shortBy = HumanInput && !chasesOut ? _tuning.UserChaseStopsShort : 0.0f;
    // Handling the near case first also keeps a distance of zero out of the division below. From 4
    // away with shortBy at 1, the target lies a quarter of the way back from the ball, 1 short of
    // it.
    if (shortBy > 0.0f && distance <= shortBy)
        StayPut(*chaser, AthleteTask::Defend);
    else
        chaser->SetTarget(shortBy > 0.0f ? ball + way * (shortBy / distance) : ball, AthleteTask::Defend);

    // True once the time left is no longer than a dive needs to reach its contact.
    const bool lastMoment = DiveProfile().Contact >= *lands - now;
    if (!_tuning.ChaseWithoutLateDive && lastMoment && distance <= DiveReach && chaser->IsAvailableForNewAction())
        chaser->StartDive(ball, plan.SegmentId());
    return chaser;
}

// Samples the rest of the flight at 24 moments and picks the athlete and place with the most time
// to spare. It returns null if no run is good enough, and the caller then falls back on the
// nearest athlete.
Athlete* TeamCoordinator::RunAtBlockOut(const BallFlightPlan& plan, float now, float lands) {
    constexpr int Samples = 24;
    // Whoever runs already goes on, if he can.
    const bool runs = _runner.Segment == plan.SegmentId() && CanChase(_team.Get(_runner.Athlete));
    AthleteList runners;
    for (Athlete& athlete : _team.ActiveAthletes())
        if (runs ? athlete.Id() == _runner.Athlete : CanChase(athlete)) runners.push_back(&athlete);

    struct Run {
        gameplay::Athlete* Athlete = nullptr;
        Vec3 Spot;
    };
    Best<Run> best(0.0001f);
    const float ceiling = ReceiveHeight() + 0.1f;
    for (int i = 1; i <= Samples; ++i) {
        const float t = now + (lands - now) * static_cast<float>(i) / static_cast<float>(Samples);
        const Vec3 ball = plan.PositionAt(t);
        if (ball.Y > ceiling || CourtGeometry::SideOfZ(ball.Z) != Side()) continue;
        // The ball may be where no athlete can stand, so the run goes to the nearest place
        // allowed.
        const Vec3 spot = _geometry.ClampAthletePosition(Side(), ball);
        for (Athlete* athlete : runners) {
            const float left = (t - now) - DiveProfile().Contact;
            // Most runs are too long to be the best; that needs no look ahead.
            if (best && left - athlete->LeastTimeToReach(spot, DiveReach, false) <= best.Score()) continue;
            // The score is the time left after run and dive: a ball 1.2 seconds away, a dive
            // contact of 0.3 and a run of 0.7 leave 0.2. Skipping by LeastTimeToReach is correct
            // as long as that is never longer than the real run.
            best.Offer(left - athlete->TimeToReachWithoutMemo(spot, DiveReach), {athlete, spot});
        }
    }
    if (!best) return nullptr;

    Athlete& runner = *best->Athlete;
    _runner = {plan.SegmentId(), runner.Id()};
    // The lower limit of one means that the tuning can speed the runner up but not slow him down.
    runner.SetRunScale(std::max(1.0f, _tuning.BlockOutRunScale));
    runner.SetTarget(best->Spot, AthleteTask::Defend);
    return &runner;
}

// Plan and Ledger are read without a check, so the context must carry both.
std::optional<AthleteId> TeamCoordinator::ChaseUnplayedBall(const CoordinatorContext& context) {
    const BallFlightPlan& plan = *context.Plan;
    const std::optional<float> lands = plan.SimTimeDescendingTo(CourtGeometry::BallRadius);
    if (context.PlannedContact || !lands || *lands <= context.Now) return std::nullopt;
    const Vec3 landing = plan.PositionAt(*lands);
    if (!(landing.Z * SignZ(Side()) > 0.0f)) return std::nullopt;

    const ContactLedger& ledger = *context.Ledger;
    // Whoever touched the ball last may not play it twice in a row. If the other team touched it
    // last, the value is empty and nobody is excluded.
    const std::optional<AthleteId> last = ledger.LastTouchTeam() == Side() ? ledger.LastContactAthlete() : std::nullopt;
    Best<Athlete*> nearest;
    for (Athlete& athlete : _team.ActiveAthletes())
        if (!athlete.Away && !athlete.IsKnockedDown() && athlete.Id() != last)
            nearest.Offer(-Vec3::HorizontalDistance(athlete.Position(), landing), &athlete);
    if (!nearest) return std::nullopt;
    (*nearest)->SetTarget(landing, AthleteTask::Defend);
    return (*nearest)->Id();
}

} // namespace gameplay
