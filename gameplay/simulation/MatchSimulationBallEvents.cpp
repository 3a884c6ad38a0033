/*
 * Takes each event of the ball's flight to its consequence. HandleBallEvent picks the handler by
 * kind; floor and antenna events end the rally, with the ledger's last touch deciding who wins it,
 * while net, block and body events replace the flight with a new one. What is known about a flight
 * is stored under its segment id, so a handler that replaces it moves what must survive to the new
 * id, drops the old prompts, launches, and then plans the next contact.
 */
#include <algorithm>
#include <iterator>
#include <limits>
#include <string>
#include <utility>

#include "base/Format.h"
#include "base/Numbers.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

/// A defender this near to the landing was late; farther off, the court was open.
constexpr float OpenCourtDistance = 1.5f;
/// From the height on a body at which the ball strikes to that of the arms that meet it.
constexpr float ArmsAboveImpact = 0.35f;
/// The quality of a reflex dig that came too soon to be more than luck.
constexpr float HelplessReflexQuality = 0.1f;

struct Call {
    RallyEndReason Reason;
    std::string_view Evidence;
};

/// What it means that the ball falls to the floor after a last touch of that kind: out, in the other side's court, or
/// in the court of the side that touched it.
struct FloorCalls {
    ContactKind LastTouch;
    Call Outside;
    RallyEndReason OnOtherCourt;
    Call OnOwnCourt;
};

constexpr Call Out{RallyEndReason::AttackOut, labels::Out};
constexpr Call Dropped{RallyEndReason::BallDownOwnSide, labels::BallDown};
constexpr Call IntoNet{RallyEndReason::AttackIntoNet, labels::BallDown};

// The middle entry for the other court is a bare reason, because KillEvidence works out the words
// from where the defenders stood. Every kind that can be the last touch before the floor needs a
// row, or CallsAfter throws.
constexpr FloorCalls AllFloorCalls[] = {
    {ContactKind::Serve,
     {RallyEndReason::ServeOut, labels::Out},
     RallyEndReason::Ace,
     {RallyEndReason::ServeIntoNet, labels::BallDown}},
    {ContactKind::Receive, Out, RallyEndReason::OverpassDropped, Dropped},
    {ContactKind::Dig, Out, RallyEndReason::OverpassDropped, Dropped},
    {ContactKind::Set, Out, RallyEndReason::OverpassDropped, Dropped},
    {ContactKind::EmergencySet, Out, RallyEndReason::OverpassDropped, Dropped},
    {ContactKind::Attack, Out, RallyEndReason::AttackKill, IntoNet},
    {ContactKind::Tip, Out, RallyEndReason::TipKill, IntoNet},
    {ContactKind::FreeBall, Out, RallyEndReason::FreeBallDropped, IntoNet},
    {ContactKind::SafeReturn, Out, RallyEndReason::FreeBallDropped, IntoNet},
    {ContactKind::Block,
     {RallyEndReason::TouchOut, labels::LastTouchBlock},
     RallyEndReason::BlockPoint,
     {RallyEndReason::BallDownOwnSide, labels::SoftBlockNotCovered}},
};

// Throws for a kind without a row, so that no rally is awarded on a guess.
const FloorCalls& CallsAfter(ContactKind lastTouch) {
    const auto* const calls = std::ranges::find(AllFloorCalls, lastTouch, &FloorCalls::LastTouch);
    if (calls == std::end(AllFloorCalls))
        throw base::InvalidOperationError(
            base::Format("Unhandled contact kind {0}", static_cast<std::int32_t>(lastTouch)));
    return *calls;
}

} // namespace

void MatchSimulation::HandleBallEvent(const BallEvent& event) {
    // Whoever launches the next flight looks at this one until he is done.
    const FlightRef flight = _ball.Plan();
    const BallFlightPlan& plan = *flight;
    // Set before the dispatch, so that whichever handler calls the solver finds the spin at the
    // moment of this event.
    _solver.IncomingSpin = plan.SpinAt(event.SimTime);
    switch (event.Kind) {
        case BallEventKind::Floor:
            return AdjudicateFloor(event, plan);
        case BallEventKind::NetBody:
            return ReboundOffTheNet(plan, _solver.NetBodyRebound(plan, event.Position, event.Velocity, event.SimTime),
                                    labels::Net);
        case BallEventKind::Tape:
            return ReboundOffTheNet(plan, _solver.TapeDeflection(plan, event.Position, event.Velocity, event.SimTime),
                                    labels::Tape);
        // Crossing the net changes nothing here; the flight simply goes on.
        case BallEventKind::NetCrossed:
            return;
        case BallEventKind::ExternalCrossing:
            return AdjudicateExternalCrossing(event, plan);
        case BallEventKind::BlockContact:
            return ResolveBlock(event, plan);
        case BallEventKind::PlannedContactReached:
            return VerifyAndResolveContact(event, plan);
        case BallEventKind::BodyContact:
            return ResolveBodyContact(event, plan);
    }
    // Reached only by a value outside the cases above, since each of them returns.
    throw base::InvalidOperationError(base::Format("Unhandled ball event {0}", static_cast<std::int32_t>(event.Kind)));
}

// The second argument of EndRally is the winner: the opponent of the last side to touch the ball
// if it lands out or in that side's own court, and that side itself if it lands in the other
// court.
void MatchSimulation::AdjudicateFloor(const BallEvent& event, const BallFlightPlan& plan) {
    const Vec3 landing = event.Position;
    if (IsWarmUp()) _warmUp.FloorLanding = landing;

    // If the ledger has no touch yet, the flight itself tells who sent it and how.
    const TeamSide last = _ledger.LastTouchTeam().value_or(plan.InitiatingTeam());
    const ContactKind kind = _ledger.LastKind().value_or(plan.ShotKind());
    const FloorCalls& calls = CallsAfter(kind);
    // A pass that its own side then let fall is no ace, however it was received.
    const bool shanked =
        kind == ContactKind::Receive && _ledger.HitsUsedBy(last) == 1 && plan.SegmentId() != _planning.UntouchedSegment;

    if (!Geometry().IsInsideScoringCourt(landing)) {
        // A failed first pass that flies out is the server's ace, not an attack out, though the
        // same side wins the point.
        const Call call = shanked ? Call{RallyEndReason::Ace, labels::ServeShankedOut} : calls.Outside;
        return EndRally(call.Reason, Opponent(last), event.EventId, call.Evidence);
    }
    const TeamSide side = CourtGeometry::SideOfZ(landing.Z);
    if (side != last)
        return EndRally(calls.OnOtherCourt, last, event.EventId, KillEvidence(calls.OnOtherCourt, landing, side));

    const bool attack = kind == ContactKind::Attack || kind == ContactKind::Tip;
    // Applies to a ball meant to go over that fell in its own court with no hits left. With
    // AttackIntoNetCalled on, attacks and tips keep their call into the net.
    const bool outOfHits =
        IsAttackOverNet(kind) && !(attack && Tuning().AttackIntoNetCalled) && _ledger.RemainingHits(last) == 0;
    // Later lines override earlier ones: the table's call holds unless the pass was shanked, and
    // lack of hits outranks both.
    Call call = calls.OnOwnCourt;
    if (shanked) call = {RallyEndReason::Ace, labels::ServeShanked};
    if (outOfHits) call = {RallyEndReason::NoHitsRemaining, labels::NoHitsRemaining};
    EndRally(call.Reason, Opponent(last), event.EventId, call.Evidence);
}

std::string MatchSimulation::KillEvidence(RallyEndReason reason, Vec3 landing, TeamSide defendingSide) const {
    // A recorded reception failure explains the point better than distances do, but only if it
    // belongs to the flight now ending and to the side that lost the ball.
    if (IsCurrentFlight(_reception.FailureSegment) && _reception.FailureTeam == defendingSide)
        return _reception.Failure;

    // With no active athletes the distance stays at its maximum, and the court counts as open.
    float nearest = std::numeric_limits<float>::max();
    for (const Athlete& athlete : Team(defendingSide).ActiveAthletes())
        nearest = std::min(nearest, Vec3::HorizontalDistance(athlete.Position(), landing));
    const bool open = nearest > OpenCourtDistance;
    // Named only when a defender was near the landing, because the open court is tested first
    // below. A nearest defender 2.0 away makes it open, one 1.0 away does not.
    const bool blockLate = IsCurrentFlight(_attack.BlockLateSegment) && _attack.BlockLateTeam == defendingSide;
    switch (reason) {
        case RallyEndReason::Ace:
            return std::string(open ? labels::OpenCourt : labels::ReceiverLate);
        case RallyEndReason::AttackKill:
        case RallyEndReason::TipKill:
            return std::string(open ? labels::OpenCourt : blockLate ? labels::BlockArrivedLate : labels::DefenderLate);
        case RallyEndReason::BlockPoint:
            return std::string(labels::AttackIntoBlock);
        case RallyEndReason::OverpassDropped:
        case RallyEndReason::FreeBallDropped:
            return std::string(labels::NotCovered);
        default:
            return {};
    }
}

void MatchSimulation::AdjudicateExternalCrossing(const BallEvent& event, const BallFlightPlan& plan) {
    const TeamSide last = _ledger.LastTouchTeam().value_or(plan.InitiatingTeam());
    const bool serve = _ledger.LastKind().value_or(plan.ShotKind()) == ContactKind::Serve;
    EndRally(serve ? RallyEndReason::ServeAntenna : RallyEndReason::AttackAntenna, Opponent(last), event.EventId,
             labels::OutsideTheAntenna);
}

// The order matters: the tap is carried before the old prompts are invalidated, the marks move
// before the launch, and the recovery cue comes last because it reads what the planning decided.
void MatchSimulation::ReboundOffTheNet(const BallFlightPlan& plan, const FlightRef& rebound, std::string_view surface) {
    Cue(std::nullopt, surface);
    if (Tuning().NetEndsUnstruckActions) InvalidateUnstruckActions(plan.SegmentId());
    CarryTap(plan, *rebound, false);
    InvalidatePromptsForSegment(plan.SegmentId());

    const std::int32_t segment = rebound->SegmentId();
    _planning.OffTheNetSegment = segment;
    // What was let go before the net stays so after it.
    if (_planning.LeftSegment == plan.SegmentId()) _planning.LeftSegment = segment;
    // An untouched flight stays untouched after the net, and its rebound also counts as left.
    if (_planning.UntouchedSegment == plan.SegmentId()) _planning.UntouchedSegment = _planning.LeftSegment = segment;
    // Launched directly, without the registration that blocks and bodies go through, as the net is
    // no side's touch.
    _ball.Launch(rebound);
    PlanDeflected(*rebound);
    PublishNetRecoveryCue(*rebound, surface);
}

void MatchSimulation::PublishNetRecoveryCue(const BallFlightPlan& rebound, std::string_view surface) {
    const std::optional<TeamSide> next = _planning.NextContactSide;
    if (next) Team(*next).Coordinator().TrackNetRebound(rebound.SegmentId());

    const ContactRef& planned = _ball.PlannedContact;
    // The first match wins. A serve that falls back to the server's side is named before a lack of
    // hits, and a missing planned contact before the kind of contact that is planned.
    std::string_view outlook = labels::StillLive;
    if (rebound.ShotKind() == ContactKind::Serve && next == rebound.InitiatingTeam())
        outlook = labels::ServeIntoNet;
    else if (next && _ledger.RemainingHits(*next) == 0)
        outlook = labels::NoHitsLeft;
    else if (!planned)
        outlook = labels::BallDropping;
    else if (planned->Kind == ContactKind::FreeBall || planned->Kind == ContactKind::SafeReturn)
        outlook = labels::EmergencyReturn;
    Cue(std::nullopt, std::string(surface).append(labels::Separator).append(outlook));
}

// Moves the user's answer from one flight to the next, so that a deflection does not demand a
// second tap. The old carried tap is taken out first, so it is lost if the tuning forbids carrying
// or its id does not match.
void MatchSimulation::CarryTap(const BallFlightPlan& from, const BallFlightPlan& to, bool block) {
    const std::optional<CarriedTap> carried = std::exchange(_reception.CarriedTap, std::nullopt);
    _reception.OffTheBlock.reset();
    if (!Tuning().UserTapStaysWithBall || (block && Tuning().UserBlockTouchNeedsNewTap)) return;

    _reception.OffTheBlock = {from.SegmentId(), to.SegmentId()};
    // This lets one tap survive several deflections: carried from flight 7 to 8, it moves on to 9
    // if 8 is deflected too.
    if (carried && carried->SegmentId == from.SegmentId())
        _reception.CarriedTap = {carried->Team, to.SegmentId(), carried->Quality, carried->EarlyArmed};
    for (const PromptRef& prompt : _prompt.Open) {
        // Only a plain reception that was really answered counts, not one recovered automatically
        // or meant as a first-ball shot or free ball. A match here replaces the tap carried above.
        const bool tapped = prompt->Kind == PromptKind::Reception && prompt->SegmentId == from.SegmentId() &&
                            prompt->Answered && !prompt->AutomaticRecovery && !prompt->FirstBallShot &&
                            !prompt->FreeBall && TapOnly(prompt->Team);
        if (tapped) _reception.CarriedTap = {prompt->Team, to.SegmentId(), prompt->ReceiveQuality, prompt->EarlyArmed};
    }
}

void MatchSimulation::InvalidateUnstruckActions(std::int32_t segmentId) {
    for (const TeamSide side : BothSides)
        for (Athlete& athlete : Team(side).ActiveAthletes()) {
            AthleteAction& action = athlete.Action();
            // Detaches the action from the flight that has ended; actions that already made their
            // contact keep their id.
            if (action.SegmentId == segmentId && !action.ContactRegistered) action.SegmentId = NoSegment;
        }
}

void MatchSimulation::ResolveBodyContact(const BallEvent& event, const BallFlightPlan& plan) {
    if (!event.Body) throw base::InvalidOperationError("Body event has no body");
    const BodyCapsule& body = *event.Body;
    const ContactKind kind = plan.ShotKind() == ContactKind::Serve ? ContactKind::Receive : ContactKind::Dig;
    // Rivals do not play such a ball; nor do they save it by standing in its way.
    const bool isLeft = FavouredTouch(plan);
    // An empty result, whether from a ball that is left or a reflex that was not possible, falls
    // through to a plain bounce off the body.
    std::optional<ContactResolution> bounce = isLeft ? std::nullopt : ReflexOffTheBody(body, event, plan, kind);
    if (!bounce) bounce = _solver.OffTheBody(body, event.Position, event.Velocity, kind, event.SimTime);
    LaunchOffTheBody(*bounce, body.Team, event, plan);
    // The mark must carry the id of the bounce, not of the flight that hit the body, or it would
    // be out of date as soon as the new flight is launched.
    if (isLeft) {
        _planning.LeftSegment = bounce->Plan->SegmentId();
        _planning.LeftBy = body.Team;
    }

    Athlete& athlete = Team(body.Team).Get(body.Athlete);
    // Height on the body, not above the floor: a ball at 2.3 that strikes an athlete 0.6 in the
    // air hits at 1.7.
    const float aboveFeet = event.Position.Y - athlete.AirHeight();
    if (Tuning().KnockDowns && aboveFeet > Tuning().KnockDownAbove() &&
        event.Velocity.Length() >= Tuning().KnockDownSpeed)
        athlete.KnockDown(plan.SegmentId());
    // Comes after the knock-down, so that the next contact is planned with the athlete already in
    // that state.
    PlanDeflected(*bounce->Plan);
}

void MatchSimulation::LaunchOffTheBody(const ContactResolution& bounce, TeamSide side, const BallEvent& event,
                                       const BallFlightPlan& plan) {
    InvalidatePromptsForSegment(plan.SegmentId());
    TeamCoordinator& coordinator = Team(side).Coordinator();
    // Both fields are overwritten, so the coordinator does not keep the judgement of an earlier
    // pass. SpikeLayoutQuality later hands this quality to the spike.
    coordinator.PassQuality = bounce.Quality;
    coordinator.PancakedPass = false;
    RegisterAndLaunch(bounce, side, event.Velocity, true);
}

void MatchSimulation::PlanDeflected(const BallFlightPlan& flight) {
    // A new flight begins its count of replans afresh, and must do so before it is first planned.
    _planning.ReplansThisSegment = 0;
    PlanNextContact(flight);
}

std::optional<ContactResolution> MatchSimulation::ReflexOffTheBody(const BodyCapsule& body, const BallEvent& event,
                                                                   const BallFlightPlan& plan, ContactKind kind) {
    const GameplayTuning& tuning = Tuning();
    if (!tuning.ReflexBodyDig || TapOnly(body.Team)) return std::nullopt;
    // A ball at height 1.0 on a body whose bottom is at 0.2 puts the arms at 0.8 + 0.35 = 1.15.
    // Outside the tuning's limits there is no reflex, and the caller lets the ball bounce.
    const float arms = event.Position.Y - body.Bottom.Y + ArmsAboveImpact;
    if (arms < tuning.ReflexBodyArmsLow || arms > tuning.ReflexBodyArmsHigh) return std::nullopt;

    const float passing = base::Clamp01(Team(body.Team).Get(body.Athlete).Attributes().Passing);
    // Reaction time runs from the start of this flight, so a ball deflected close by leaves little
    // of it.
    const bool inTime = event.SimTime - plan.StartSimTime() >= tuning.ReflexBodyReaction;
    // With a base of 0.2 and a skill share of 0.4, a passer of 0.5 digs at 0.4. Too late to react,
    // passing has no say and the low fixed quality applies.
    const float quality =
        inTime ? tuning.ReflexBodyDigBase + passing * tuning.ReflexBodyDigSkill : HelplessReflexQuality;
    ContactResolution dig =
        _solver.Pass(body.Team, body.Athlete, event.Position, event.Velocity, quality, kind, event.SimTime);
    Cue(body.Team, labels::ReflexDig);
    return dig;
}

} // namespace gameplay
