/*
 * Moves the team while the ball flies towards its first contact. MoveForFirstContact takes the
 * planned contact from the context, sends that athlete to it and starts his motion when the time
 * comes, then places the setter and the others around him. GuardSetterTip separately sends the
 * setter's guard to the net and starts his block against a second-touch tip. Both compare the
 * current time with the flight, so they have to be called repeatedly: a start that is not yet due
 * is simply left for a later call.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "gameplay/tactics/Formations.h"
#include "gameplay/tactics/PlayPlanner.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

/// Nobody else moves this near to a digger.
constexpr float DiggersRoom = 1.8f;
/// A setter this near to the pass need not run to his spot.
constexpr float SetterStaysWithin = 0.8f;
constexpr float TipReaction = 0.1f;

} // namespace

/// Whoever plays the ball goes to it, the setter to his spot, and all others to where their attack begins. After an
/// attack or a block, defenders stay where they defend.
void TeamCoordinator::MoveForFirstContact(const CoordinatorContext& context) {
    const BallFlightPlan& plan = *context.Plan;
    const PlannedContact* contact = context.PlannedContact;
    const ContactKind shot = plan.ShotKind();
    const bool attacked = shot == ContactKind::Attack || shot == ContactKind::Tip;
    const bool dig = attacked || shot == ContactKind::Block;
    // The loop below leaves the chaser out, so whatever run he gets must come from this call.
    const Athlete* chaser = dig && !contact ? ChaseUnreachableBall(plan, context.Now) : nullptr;
    // Nobody can set his own pass, so another athlete is named when the designated setter plays
    // first.
    const AthleteId setter = ActingSetter(contact ? std::optional(contact->Athlete) : std::nullopt);
    const bool ownSetter = contact && setter == _team.DesignatedSetter();
    // The setter reads the ball before he leaves: with a reaction delay of 0.2 s he is released no
    // sooner than 0.2 s after it set out.
    const bool setterGoes =
        _tuning.SetterReleasesOnDig && ownSetter && context.Now >= plan.StartSimTime() + _team.ReadReactionDelay;

    for (Athlete& athlete : _team.ActiveAthletes()) {
        if (contact && athlete.Id() == contact->Athlete) {
            athlete.SetTarget(contact->RootTarget(), AthleteTask::Receive);
            athlete.Highlighted = true;
            if (!context.FirstTouchWaitsForTap)
                PrepareGroundContact(athlete, *contact, context.Now, _tuning.UserTouchStartsOnTap && HumanInput);
            continue;
        }
        if (&athlete == chaser) continue;

        const bool sets = athlete.Id() == setter;
        // Without a contact, infinity makes the nearness tests below fail, so nobody makes room
        // for a digger who does not exist.
        const float fromContact = contact ? Vec3::HorizontalDistance(athlete.Position(), contact->Point)
                                          : std::numeric_limits<float>::infinity();
        const bool defends = athlete.Task() == AthleteTask::Cover || athlete.Task() == AthleteTask::Defend;
        const bool released = setterGoes && sets && fromContact > DiggersRoom;
        // Defenders keep the places they were given, apart from a released setter and those in the
        // air, who get a new target below.
        if (dig && defends && !released && !athlete.IsAirborne()) continue;

        // A setter 1.0 m from the contact is beyond 0.8 m and goes to his spot. On a dig, one who
        // was defending on the floor has already been held above unless he is more than 1.8 m
        // away.
        if (sets && ownSetter && fromContact <= SetterStaysWithin)
            StayPut(athlete, AthleteTask::Defend);
        else if (sets)
            Send(athlete, SetterSpot(), AthleteTask::Set);
        else if (attacked && fromContact <= DiggersRoom)
            StayPut(athlete, AthleteTask::Base);
        else if (!HoldOriginalReceiveSetter(athlete))
            TakeFirstContactPlace(athlete, shot == ContactKind::Serve);
    }
}

// Front-row athletes go to where their approach starts. In the back row, the pattern's receivers
// take their receive anchor on a serve. Others go to base, by rotation on a serve and by defensive
// spot on other balls.
void TeamCoordinator::TakeFirstContactPlace(Athlete& athlete, bool serve) {
    const AthleteId id = athlete.Id();
    if (IsFrontRow(id)) {
        Send(athlete, Formations::ApproachStart(LaneOf(id, nullptr), _tuning.ApproachStartV), AthleteTask::Approach);
        return;
    }
    const std::int32_t position = _team.Lineup().CourtPositionOf(id).value_or(6);
    const ReceiveAttackPlan* pattern = FirstAttackPlan();
    const bool receives = serve && pattern && pattern->IsReceiver(id);
    Send(athlete, receives ? ReceiveAnchor(position) : Formations::Base(serve ? position : BackRowSpotOf(id)),
         AthleteTask::Base);
}

// If the designated setter plays the ball, a libero on court takes over, then the athlete nearest
// to the setter's spot. The setter is named after all if nobody else is there.
AthleteId TeamCoordinator::ActingSetter(std::optional<AthleteId> firstContact) const {
    const AthleteId setter = _team.DesignatedSetter();
    // An empty optional never equals an id, so the setter is also returned when no contact is
    // planned.
    if (firstContact != setter) return setter;
    if (_team.Lineup().IsLiberoOnCourt()) return _team.Lineup().LiberoId();
    const Athlete* nearest =
        Nearest(Floor(SetterSpot()), [&](const Athlete& athlete) { return athlete.Id() != setter && !athlete.Away; });
    return nearest ? nearest->Id() : setter;
}

// Starts the motion so that its moment of contact meets the ball. With a lead of 0.30 s, the
// normal start lies between 0.30 and about 0.267 s before contact. At 0.20 s only a late receive
// or dig still starts, squeezed into the time left.
void TeamCoordinator::PrepareGroundContact(Athlete& athlete, const PlannedContact& contact, float now, bool late) {
    if (!athlete.IsAvailableForNewAction()) return;
    // The later choice wins: a given stance overrides the dive, and the dive overrides the motion
    // picked by height.
    AthleteActionKind kind = AthleteActionProfiles::GroundContact(contact.Kind, contact.Point.Y);
    if (contact.RequiresDive) kind = AthleteActionKind::Dive;
    if (contact.Stance) kind = contact.Stance->Kind();
    const bool canHurry = kind == AthleteActionKind::Receive || kind == AthleteActionKind::Dig;
    float lead = AthleteActionProfiles::Get(kind).Contact;
    // A reflex lead can shorten the wind-up but not lengthen it: 0.30 and 0.18 give 0.18 s.
    if (canHurry && contact.ReflexLead > 0.0f) lead = std::min(lead, contact.ReflexLead);

    const float untilContact = contact.SimTime - now;
    if (untilContact > lead) return;
    // The window is a thirtieth of a second wide, so without `late` a call has to fall inside it
    // or no motion starts.
    if (untilContact >= lead - 1.0f / 30.0f)
        athlete.TryStartGroundContact(contact);
    else if (late && canHurry && untilContact > 0.0f)
        athlete.TryStartGroundContact(contact, untilContact);
}

AthleteId TeamCoordinator::BackRowDefender(std::int32_t spot) const {
    return _tuning.BackRowSwitch ? DefensiveSlots().At(spot) : _team.Lineup().OccupantAtPosition(spot);
}

// Searches BackRowDefender backwards, from athlete to spot. Front-row athletes, and those no spot
// is found for, get their rotation position.
std::int32_t TeamCoordinator::BackRowSpotOf(AthleteId athlete) const {
    const std::int32_t position = _team.Lineup().CourtPositionOf(athlete).value_or(6);
    if (!LineupController::IsFrontRowPosition(position))
        for (const std::int32_t spot : RotationLeftToRight)
            if (BackRowDefender(spot) == athlete) return spot;
    return position;
}

// Acts on a tip after exactly two opposing hits, from 0.1 s after it sets out until it crosses the
// net. A guard who is to dig the ball is left to his dig.
void TeamCoordinator::GuardSetterTip(const CoordinatorContext& context) {
    const BallFlightPlan& plan = *context.Plan;
    const float now = context.Now;
    const std::optional<float> crossing = plan.SimTimeAtNetPlane();
    if (!_watchingSetter || plan.ShotKind() != ContactKind::Tip || context.Ledger->HitsUsedBy(Opponent(Side())) != 2 ||
        !crossing || *crossing <= now || now < plan.StartSimTime() + TipReaction)
        return;

    Athlete& guard = _team.Get(SetterGuard());
    const Vec3 ball = plan.PositionAt(*crossing);
    const bool digs = context.PlannedContact && context.PlannedContact->Athlete == guard.Id();
    const AthleteAttributes& body = guard.Attributes();
    if (digs || ball.Y > body.StandingReach + 0.9f * body.JumpHeight + 0.05f) return;
    // The guard runs as soon as the tip is read, well ahead of the jump. A ball crossing at 4.5 is
    // treated as crossing at 4.1.
    Send(guard, BlockSpot(LaneU(base::Clamp(ball.X, -4.1f, 4.1f))), AthleteTask::Block);

    const float lead = AthleteActionProfiles::Get(AthleteActionKind::Block).GameplayContactLead;
    // TakeBlockJumpPress stands last, so a press is asked for only once the time, the guard and
    // his place allow the jump.
    if (now < *crossing - lead || !guard.IsAvailableForNewAction() || JustUpFromTheFloor(guard) ||
        Vec3::HorizontalDistance(guard.Position(), guard.Target()) > 0.65f ||
        (ManualBlockJump && !TakeBlockJumpPress(now)))
        return;
    _blockJumps.Lateness.Set(guard.Id(), _tuning.BlockLatenessAtPlant ? LatenessAtPlant(guard, lead) : 0.0f);
    StartBlockJump(guard, plan.SegmentId(), lead, false);
}

} // namespace gameplay
