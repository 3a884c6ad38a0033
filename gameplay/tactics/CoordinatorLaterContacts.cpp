/*
 * Plans how the team plays its second and third contacts, how it sends a ball back safely, and
 * where a save should go. Planning starts by setting the pace for the flight. The second contact
 * and the safe return then walk a list of motions in order of preference and stop at the first one
 * that somebody can do, comparing athletes only within that motion. The second contact leaves its
 * choice in Setter and SetterIsEmergency, the attack in Hitter, and an empty result means that
 * nobody qualified.
 */
#include <algorithm>

#include "base/Errors.h"
#include "base/Numbers.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

using enum AthleteActionKind;

/// The ways to set and to send a ball back, the preferred one first.
constexpr std::array<AthleteActionKind, 4> SetMotions{Set, Receive, Dig, Dive};
constexpr std::array<AthleteActionKind, 3> ReturnMotions{FreeBall, Dive, Dig};

/// Seconds of slack that a set by bumping costs the libero.
constexpr float LiberoBumpCost = 0.05f;
// Taken off the score of an emergency setter who must dive, so at equal preference a dive wins
// only with over half a second more slack.
constexpr float DiveCost = 0.5f;
/// Where a back-row attack must be planted; a little less than the hold that puts it there.
constexpr float BackRowPlantV = 3.599f;

/// Who should set in the setter's place, in seconds of slack.
float EmergencySetterPreference(Role role) {
    // The bonus is added to the preparation slack and the highest sum wins: an opposite with 0.20
    // s scores 0.50 and beats a middle blocker with 0.35 s, who scores 0.45.
    switch (role) {
        case Role::Setter:
            return 0.0f;
        case Role::OutsideHitter:
            return 0.2f;
        case Role::MiddleBlocker:
            return 0.1f;
        case Role::Opposite:
            return 0.3f;
        case Role::Libero:
            return 0.35f;
    }
    throw base::ArgumentOutOfRangeError("role");
}

/// Off the net, the ball is played by reflex.
std::optional<float> ReflexOffTheNet(AthleteActionKind motion, bool offTheNet) {
    // An engaged zero is not the same as an empty optional: Set, Dive and FreeBall get no value
    // even off the net.
    return offTheNet && (motion == Receive || motion == Dig) ? std::optional(0.0f) : std::nullopt;
}

} // namespace

std::optional<PlannedContact> TeamCoordinator::PlanSecondContact(const BallFlightPlan& plan,
                                                                 const ContactLedger& ledger, float now,
                                                                 bool offTheNet) {
    PaceFor(plan, ledger);
    // A later motion is tried only when the earlier one has no candidate, so a Set with little
    // slack still wins over a Receive with plenty.
    for (const AthleteActionKind motion : SetMotions)
        if (auto contact = PlanSecondContactWithMotion(plan, ledger, now, motion, offTheNet)) return contact;
    return std::nullopt;
}

std::optional<PlannedContact> TeamCoordinator::PlanSecondContactWithMotion(const BallFlightPlan& plan,
                                                                           const ContactLedger& ledger, float now,
                                                                           AthleteActionKind motion, bool offTheNet) {
    const auto allowed = [&](AthleteId athlete, ContactKind kind) {
        return ledger.Evaluate(Side(), athlete, kind).IsLegal;
    };
    // Candidates are sought as EmergencySet, the designated setter's included; `planned` decides
    // the final kind.
    const Incoming ball{plan, now, ContactKind::EmergencySet, 0.0f, ReflexOffTheNet(motion, offTheNet)};
    // The stance is checked as well as the motion, because LiberoSet may answer a request for a
    // Set with a Receive stance.
    const auto isSet = [&](const PlannedContact& contact) {
        return motion == Set && contact.Stance->Kind() == Set && !contact.RequiresDive &&
               contact.PreparationSlack >= _tuning.ComfortableSetPreparationSlack;
    };
    // Records the athlete in Setter as a side effect, so it must run only on the contact that is
    // returned.
    const auto planned = [&](PlannedContact contact) {
        contact.Kind = isSet(contact) ? ContactKind::Set : ContactKind::EmergencySet;
        if (!_tuning.NetSaveKeepsReflex) contact.ReflexLead = 0.0f;
        Setter = contact.Athlete;
        return contact;
    };

    const AthleteId designated = _team.DesignatedSetter();
    std::optional<PlannedContact> setters;
    if (allowed(designated, ContactKind::Set)) setters = GroundCandidate(_team.Get(designated), ball, motion);
    // A setter who need not dive is taken at once, whatever slack the others have; too little
    // slack merely marks the set as an emergency.
    if (setters && !setters->RequiresDive) {
        SetterIsEmergency = !isSet(*setters);
        return planned(*setters);
    }

    Best<PlannedContact> best;
    for (const Athlete& athlete : _team.ActiveAthletes()) {
        // A setter who has to dive for the ball competes with the others.
        if ((athlete.Id() == designated && !setters) || !allowed(athlete.Id(), ContactKind::EmergencySet)) continue;
        const Role role = athlete.Info().Role;
        const auto candidate =
            motion == Set && role == Role::Libero ? LiberoSet(athlete, ball) : GroundCandidate(athlete, ball, motion);
        if (!candidate) continue;
        const float dive = candidate->RequiresDive ? DiveCost : 0.0f;
        // A diving setter with 0.60 s scores 0.60 + 0 - 0.5 = 0.10 and loses to an outside hitter
        // with 0.05 s, who scores 0.25.
        best.Offer(candidate->PreparationSlack + EmergencySetterPreference(role) - dive, *candidate);
    }
    if (!best) return std::nullopt;
    SetterIsEmergency = true;
    return planned(*best);
}

// Keeps the libero's Set only if the ball is met on or behind the attack line, and otherwise falls
// back to a Receive. In front of the line that costs 0.05 s, which brings the libero's bonus from
// 0.35 down to 0.30, level with the opposite's.
std::optional<PlannedContact> TeamCoordinator::LiberoSet(const Athlete& libero, const Incoming& ball) const {
    const auto behindAttackLine = [&](const PlannedContact& contact) {
        return TeamSpace::ToLocal(Side(), contact.Point).V >= CourtGeometry::AttackLineDistance;
    };
    auto contact = GroundCandidate(libero, ball, Set);
    if (contact && behindAttackLine(*contact)) return contact;
    contact = GroundCandidate(libero, ball, Receive);
    if (contact && !behindAttackLine(*contact)) contact->PreparationSlack -= LiberoBumpCost;
    return contact;
}

std::optional<PlannedContact> TeamCoordinator::PlanThirdContact(const BallFlightPlan& plan, const ContactLedger& ledger,
                                                                float now, AthleteActionKind finish) {
    PaceFor(plan, ledger);
    if (!ChosenPlay || ChosenPlay->Template == PlayTemplateKind::FreeBall ||
        !ledger.Evaluate(Side(), ChosenPlay->Hitter, ContactKind::Attack).IsLegal)
        return std::nullopt;
    Athlete& hitter = _team.Get(ChosenPlay->Hitter);
    // Aims just under full reach. If the peak of the flight is too low for that, the height drops
    // to 0.1 below the peak, but not under 1.6: a reach of 3.20 gives 3.18, and a peak of 3.00
    // lowers it to 2.90.
    float height = hitter.Attributes().AttackReach() - 0.02f;
    const float apex = plan.ApexHeight();
    if (apex < height + 0.05f) height = std::max(apex - 0.1f, 1.6f);
    const std::optional<Intercept> meeting = FindInterceptOnOurSide(plan, now, height);
    if (!meeting) return std::nullopt;

    const float untilContact = meeting->Time - now;
    if (ChosenPlay->BackRow() && !PlantsBehindAttackLine(hitter, AttackFrame(hitter, meeting->Point, finish)))
        return std::nullopt;
    if (!hitter.CanMeetAttackContact(meeting->Point, untilContact, finish)) return std::nullopt;
    // Binding changes the athlete, so it waits until the checks above have passed; a rejected
    // attack leaves Hitter as it was.
    hitter.BindPreparedAttack(meeting->Point, untilContact, finish, plan.SegmentId());
    Hitter = hitter.Id();
    return PlannedContact{.Team = Side(),
                          .Athlete = hitter.Id(),
                          .Point = meeting->Point,
                          .SimTime = meeting->Time,
                          .Kind = ContactKind::Attack,
                          .SegmentId = plan.SegmentId(),
                          .AirFrame = AttackFrame(hitter, meeting->Point, finish)};
}

// Asks for two things: the plant lies far enough from the net, and the jump from it is no longer
// than the larger broad jump less the approach slack. Without the second, a plant far behind the
// line would pass although the ball is out of reach from it.
bool TeamCoordinator::PlantsBehindAttackLine(const Athlete& hitter, const AirContactFrame& frame) const {
    const Vec3 plant = hitter.AttackPlant(frame);
    const float longestJump = std::max(_tuning.BroadJumpMax, _tuning.BackRowBroadJumpMax) - _tuning.ApproachRunSlack;
    return TeamSpace::ToLocal(Side(), plant).V >= BackRowPlantV &&
           Vec3::HorizontalDistance(plant, frame.RootTarget()) <= longestJump;
}

// Takes the contact kind from the caller and ranks athletes by slack alone. An empty `exclude`
// equals no id, so nobody is left out.
std::optional<PlannedContact> TeamCoordinator::PlanSafeReturn(const BallFlightPlan& plan, const ContactLedger& ledger,
                                                              float now, ContactKind kind,
                                                              std::optional<AthleteId> exclude, bool offTheNet) {
    PaceFor(plan, ledger);
    for (const AthleteActionKind motion : ReturnMotions) {
        const Incoming ball{plan, now, kind, 0.0f, ReflexOffTheNet(motion, offTheNet)};
        Best<PlannedContact> best;
        for (const Athlete& athlete : _team.ActiveAthletes()) {
            if (athlete.Id() == exclude || !ledger.Evaluate(Side(), athlete.Id(), kind).IsLegal) continue;
            if (const auto contact = GroundCandidate(athlete, ball, motion))
                best.Offer(contact->PreparationSlack, *contact);
        }
        if (best) return *best;
    }
    return std::nullopt;
}

std::optional<Vec3> TeamCoordinator::RecoveryTarget(AthleteId saver, Vec3 contact, float flightTime) {
    if (_tuning.UserDefenceRunScale > 1.0f && HumanInput)
        for (Athlete& athlete : _team.ActiveAthletes()) athlete.SetRunScale(1.0f);

    Best<Vec3> cheapest;
    for (const Athlete& athlete : _team.ActiveAthletes()) {
        if (athlete.Id() == saver || athlete.Away) continue;
        const TeamPoint place = TeamSpace::ToLocal(Side(), athlete.Position());
        // A stance built at the origin yields the offset of the hands alone; added to the clamped
        // place, it gives the ball position to aim at.
        const Vec3 hands = athlete.CreateContactStance(Vec3::Zero, FreeBall).WorldEffectorOffset();
        const Vec3 target = Floor({base::Clamp(place.U, -3.5f, 3.5f), base::Clamp(place.V, 2.5f, 6.0f)}) + hands +
                            Vec3::Up * CourtGeometry::BallRadius;
        // Holds back 0.15 s of the flight as a margin.
        if (!athlete.CanPrepareContact(target, flightTime - 0.15f, FreeBall)) continue;
        const float travel = athlete.TimeToContactStance(athlete.CreateContactStance(target, FreeBall));
        // Negated because the highest score wins. Distance weighs 0.08 per unit: travel 0.5 over
        // distance 5 costs 0.90 and beats travel 0.6 over distance 4, which costs 0.92.
        cheapest.Offer(-(travel + 0.08f * Vec3::HorizontalDistance(contact, target)), target);
    }
    return cheapest.Candidate();
}

} // namespace gameplay
