/*
 * Plans a front-row attack on a ball the opponents sent over without attacking, in place of an
 * ordinary reception. PlanFirstBallChoice rules out flights and athletes that do not qualify,
 * FirstBallAttack looks for a point where each remaining athlete can spike, and the one with the
 * best slack becomes Receiver. The result keeps the contact kind Dig but carries a spike's air
 * frame and the IsFirstBallChoice mark.
 */
#include <algorithm>
#include <cmath>

#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

constexpr float HeightStep = 0.15f;
constexpr float LeastAboveNet = 0.15f;
/// The ball is hit this much below the hitter's highest reach, and below the top of its flight.
constexpr float BelowReach = 0.02f;
constexpr float BelowApex = 0.1f;
constexpr float GiftNotice = 0.45f;
constexpr float ApproachReach = 0.4f;

/// Balls that come over without having been attacked.
bool IsGift(ContactKind shot) {
    switch (shot) {
        case ContactKind::Receive:
        case ContactKind::Dig:
        case ContactKind::Set:
        case ContactKind::EmergencySet:
        case ContactKind::FreeBall:
        case ContactKind::SafeReturn:
            return true;
        default:
            return false;
    }
}

} // namespace

std::optional<PlannedContact> TeamCoordinator::PlanFirstBallChoice(const BallFlightPlan& plan,
                                                                   const ContactLedger& ledger, float now) {
    if (_tuning.MeshFlightsNotPlayed && OpponentFlightMeetsMesh(plan)) return std::nullopt;
    // Runs before the tests below, so it also takes effect for flights that offer no such choice.
    PaceFor(plan, ledger);
    if (plan.InitiatingTeam() == Side() || ledger.HitsUsedBy(Side()) > 0 || SmallCast() || !IsGift(plan.ShotKind()))
        return std::nullopt;

    Best<PlannedContact> best;
    for (const Athlete& athlete : _team.FrontRowAthletes()) {
        if (athlete.Away || athlete.Info().Role == Role::Libero ||
            !ledger.Evaluate(Side(), athlete.Id(), ContactKind::Attack).IsLegal)
            continue;
        if (const auto contact = FirstBallAttack(athlete, plan, now)) best.Offer(contact->PreparationSlack, *contact);
    }
    // Without a candidate the Receiver stays as it was.
    if (best) Receiver = best->Athlete;
    return best.Candidate();
}

std::optional<PlannedContact> TeamCoordinator::FirstBallAttack(const Athlete& athlete, const BallFlightPlan& plan,
                                                               float now) const {
    const float top = std::min(athlete.Attributes().AttackReach() - BelowReach, plan.ApexHeight() - BelowApex);
    const float lowest = _geometry.NetHeight() + LeastAboveNet;
    if (top < lowest) return std::nullopt;
    // Reach 3.1, apex 3.5 and net 2.43 give a top of 3.08 and a lowest of 2.58, so 4 steps. The
    // loop includes the last one and tries 3.08, 2.93, 2.78, 2.63 and, clamped, 2.58.
    const int steps = static_cast<int>(std::ceil((top - lowest) / HeightStep));
    for (int i = 0; i <= steps; ++i) {
        const float height = std::max(lowest, top - HeightStep * static_cast<float>(i));
        const auto meeting = FindInterceptOnOurSide(plan, now, height);
        if (!meeting) continue;
        const Vec3 point = meeting->Point;
        const float left = meeting->Time - now;
        // A point behind the attack line, outside the sidelines or too soon only rules out this
        // height; a lower one may still do.
        if (std::abs(point.Z) > CourtGeometry::AttackLineDistance || std::abs(point.X) > CourtGeometry::HalfWidth ||
            left < GiftNotice || !athlete.CanMeetAttackContact(point, left, AthleteActionKind::Spike))
            continue;

        const AirContactFrame frame = athlete.CreateAirContactFrame(point, AthleteActionKind::Spike);
        const float toStart = left - SpikeProfile().GameplayContactLead - athlete.GroundActionDelay();
        // The slack is the tighter of two limits: starting the spike on time, and reaching the
        // plant before takeoff. With 1.2 left, 0.3 from takeoff to contact and an approach of 0.6,
        // the plant leaves 0.3.
        const float toPlant = left - (SpikeProfile().Contact - SpikeProfile().Takeoff) -
                              athlete.TimeToApproach(athlete.AttackPlant(frame), ApproachReach);
        return PlannedContact{.Team = Side(),
                              .Athlete = athlete.Id(),
                              .Point = point,
                              .SimTime = meeting->Time,
                              .Kind = ContactKind::Dig,
                              .SegmentId = plan.SegmentId(),
                              .PreparationSlack = std::min(toStart, toPlant),
                              .IsFirstBallChoice = true,
                              .AirFrame = frame};
    }
    return std::nullopt;
}

} // namespace gameplay
