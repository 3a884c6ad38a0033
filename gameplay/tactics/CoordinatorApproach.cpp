/*
 * Steers the hitters, decoys and cover around the set and the attack, giving out targets and
 * starting jumps as they fall due. Both entry points compare the time left until a contact with
 * the time an athlete needs to run in, and so choose between waiting at the approach start and
 * going to the plant. Once a hitter is running in, later calls keep him at it. Before a play is
 * chosen, front-row hitters may already run combination or fast-ball routes from the offered
 * plays; after the call, some of those routes become decoy jumps. `_fastBalls` remembers these
 * runners and routes between calls.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "gameplay/core/GameplayClock.h"
#include "gameplay/tactics/Formations.h"
#include "gameplay/tactics/PlayPlanner.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

using enum AthleteActionKind;

/// Seconds by which a back-row hitter starts his run-up earlier, and hitters on a route.
constexpr float BackRowRunMargin = 0.15f;
constexpr float RouteMargin = 0.15f;
/// A hitter on his way out, so near to his plant, needs at least so many seconds to turn and run in.
constexpr float BackingOutDistance = 1.0f;
constexpr float BackingOutApproach = 0.55f;
/// How deep the back row covers, as a share of its base.
constexpr float CoverShare = 0.85f;

/// From the take-off to the contact.
float ApproachLead(AthleteActionKind finish) {
    const AthleteActionProfile& profile = AthleteActionProfiles::Get(finish);
    return profile.Contact - profile.Takeoff;
}

/// Seconds that he could still wait before he runs in to his plant.
float TimeToSpare(const Athlete& hitter, Vec3 plant, float untilContact, AthleteActionKind finish) {
    return untilContact - ApproachLead(finish) - hitter.TimeToApproach(plant, 0.0f);
}

// The side's sign turns the Z velocity so that one test serves both teams.
bool BacksOut(const Athlete& hitter, Vec3 plant) {
    return hitter.Velocity().Z * SignZ(hitter.Side()) > 0.0f &&
           Vec3::HorizontalDistance(hitter.Position(), plant) <= BackingOutDistance;
}

/// The jump is to start at this step, or should have started before.
bool JumpIsDue(float untilContact, AthleteActionKind finish) {
    return untilContact <= AthleteActionProfiles::Get(finish).GameplayContactLead + GameplayClock::FixedStep;
}

Vec3 PlantOf(const Athlete& hitter, Vec3 point, AthleteActionKind finish) {
    return hitter.AttackPlant(hitter.CreateAirContactFrame(point, finish));
}

// Both conditions count: the flag alone does not hold him once the action is no longer protected.
bool JumpsAsDecoy(const Athlete& athlete) { return athlete.DecoyJump && athlete.Action().IsProtected(); }

} // namespace

// Each athlete gets the first duty that fits, so the order of the branches is the priority:
// chasing, setting, holding as the original setter, hitting the call, running beside it, and
// covering.
void TeamCoordinator::MoveForSecondContact(const CoordinatorContext& context) {
    const PlannedContact* set = context.PlannedContact;
    const std::optional<AthleteId> chaser = ChaseUnplayedBall(context);
    for (Athlete& athlete : _team.ActiveAthletes()) {
        const AthleteId id = athlete.Id();
        // Without a chaser the optional is empty and equals no id, so nobody is skipped.
        if (id == chaser) continue;
        if (set && id == set->Athlete) {
            athlete.SetTarget(set->RootTarget(), AthleteTask::Set);
            athlete.Highlighted = true;
            PrepareGroundContact(athlete, *set, context.Now, false);
            continue;
        }
        if (HoldOriginalReceiveSetter(athlete)) continue;

        const bool frontRow = IsFrontRow(id);
        // A back-row athlete named by a play that is not a back-row attack falls through to cover.
        if (ChosenPlay && ChosenPlay->Hitter == id && (frontRow || ChosenPlay->BackRow())) {
            RunUp(athlete, set, context.Now, context.AttackFinish);
        } else if (frontRow) {
            RunBesideTheCall(athlete, set, context.Now);
        } else if (const PlayOption* play = ChosenPlay ? nullptr : BackRowBallOnOffer(id)) {
            // He just takes up his starting place here; the run-up itself waits until the play is
            // chosen.
            Send(athlete, PlayPlanner::ApproachStart(*play, _tuning), AthleteTask::Approach);
        } else {
            TeamPoint place = Formations::Base(BackRowSpotOf(id));
            // A base depth of 6 becomes 5.1; the place across the court stays as it is.
            place.V *= CoverShare;
            Send(athlete, place, AthleteTask::Cover);
        }
    }
}

void TeamCoordinator::MoveForThirdContact(const CoordinatorContext& context) {
    const PlannedContact* contact = context.PlannedContact;
    if (!contact) {
        // Coverage goes first, so the orders of the chase are the last ones given.
        MoveForAttackCoverage(Hitter, std::nullopt);
        ChaseUnplayedBall(context);
        return;
    }
    Athlete& athlete = _team.Get(contact->Athlete);
    athlete.Highlighted = true;
    if (contact->Kind == ContactKind::Attack || contact->IsFirstBallChoice) {
        const AthleteActionKind finish = context.AttackFinish;
        const float untilContact = contact->SimTime - context.Now;
        const Vec3 plant = athlete.AttackPlant(AttackFrame(athlete, contact->Point, finish));
        // A first-ball attack and a committed action must not be sent back to the approach start.
        // The check for `ChosenPlay` also protects `CanWait`, which reads it without a test of its
        // own.
        const bool mayWait = !contact->IsFirstBallChoice && !athlete.Action().IsGameplayCommitted() && ChosenPlay &&
                             ChosenPlay->Hitter == athlete.Id();
        if (mayWait && CanWait(athlete, plant, untilContact, finish)) {
            Send(athlete, PlayPlanner::ApproachStart(*ChosenPlay, _tuning), AthleteTask::Approach);
        } else {
            athlete.SetTarget(plant, AthleteTask::Approach);
            RunInto(athlete, untilContact, finish);
            if (JumpIsDue(untilContact, finish))
                athlete.TryStartAttackContact(contact->Point, contact->SegmentId, finish, untilContact);
        }
    } else {
        athlete.SetTarget(contact->RootTarget(), AthleteTask::Receive);
        PrepareGroundContact(athlete, *contact, context.Now, false);
    }
    MoveForAttackCoverage(athlete.Id(), contact->Point);
}

// Needs a chosen play. The set has not been played yet, so the attack is timed from the planned
// set: a set at 10.0 s with a flight of 0.8 s leaves 1.3 s at 9.5 s.
void TeamCoordinator::RunUp(Athlete& hitter, const PlannedContact* setContact, float now, AthleteActionKind finish) {
    const Vec3 point = PlayPlanner::ContactPoint(*ChosenPlay, _tuning, Side(), hitter.Attributes().AttackReach());
    const Vec3 plant = PlantOf(hitter, point, finish);
    std::optional<float> untilContact;
    if (setContact) untilContact = setContact->SimTime + ChosenPlay->FlightTime(_tuning) - now;
    if (CanWait(hitter, plant, untilContact, finish)) {
        Send(hitter, PlayPlanner::ApproachStart(*ChosenPlay, _tuning), AthleteTask::Approach);
        return;
    }
    hitter.SetTarget(plant, AthleteTask::Approach);
    // Without a planned set there is no contact time, so he can be given the plant as a target but
    // neither a pace nor a jump.
    if (!untilContact) return;
    RunInto(hitter, *untilContact, finish);
    if (JumpIsDue(*untilContact, finish)) hitter.TryStartAttackContact(point, -1, finish, untilContact);
}

bool TeamCoordinator::CanWait(const Athlete& hitter, Vec3 plant, std::optional<float> untilContact,
                              AthleteActionKind finish) const {
    // A hitter already heading for this plant never turns back. Without this, small changes in the
    // spare time could send him to and fro between the start and the plant.
    const bool runsIn =
        hitter.Task() == AthleteTask::Approach && Vec3::HorizontalDistance(hitter.Target(), plant) <= 0.1f;
    if (!_tuning.ApproachRunThrough || runsIn) return false;
    const float margin = _tuning.ApproachRunMargin + (ChosenPlay->BackRow() ? BackRowRunMargin : 0.0f);
    // With no contact time known, he stays back until the set is planned.
    if (!untilContact) return true;
    // If 1.0 s remain, the lead is 0.3 s and the run takes 0.1 s, he would have 0.6 s to spare;
    // while backing out near the plant he is given just 0.15 s.
    float spare = TimeToSpare(hitter, plant, *untilContact, finish);
    // Passing his plant, he would count as arrived there.
    if (BacksOut(hitter, plant)) spare = std::min(spare, *untilContact - ApproachLead(finish) - BackingOutApproach);
    return spare > margin;
}

// The athlete is told the time to his take-off, not to the contact.
void TeamCoordinator::RunInto(Athlete& athlete, float untilContact, AthleteActionKind finish) const {
    if (_tuning.ApproachRunThrough) athlete.RunInto(untilContact - ApproachLead(finish));
}

// A frame already prepared wins, so the plant stays with the jump he has prepared. The fallback
// frame is computed in either case, because `value_or` takes a finished value.
AirContactFrame TeamCoordinator::AttackFrame(const Athlete& hitter, Vec3 point, AthleteActionKind finish) {
    return hitter.PreparedAirFrame().value_or(hitter.CreateAirContactFrame(point, finish));
}

// The order matters: the lane's start is the default place, the two route steps may replace it,
// and the decoy check reads the route that the fast-ball step has just stored. `Send` is skipped
// when a decoy has received his own target.
void TeamCoordinator::RunBesideTheCall(Athlete& hitter, const PlannedContact* setContact, float now) {
    if (DecoyRunsTheQuick(hitter, setContact, now)) return;
    TeamPoint place = Formations::ApproachStart(LaneOf(hitter.Id(), setContact), _tuning.ApproachStartV);
    RunsTheCombination(hitter, setContact, now, place);
    RunsTheFastBall(hitter, setContact, now, place);
    if (!JumpsHisRouteAsDecoy(hitter, now)) Send(hitter, place, AthleteTask::Approach);
}

// The lanes depend on who sets, so the planned setter takes precedence over the designated one.
Lane TeamCoordinator::LaneOf(AthleteId hitter, const PlannedContact* setContact) const {
    return PlayPlanner::AttackLane(_team.Lineup(), _team.Roster(),
                                   setContact ? setContact->Athlete : _team.DesignatedSetter(), hitter,
                                   FirstAttackPlan());
}

// Once a combination is called, the middle blocker in the middle lane runs as if a quick set were
// coming to him. One already in his decoy jump gets no new orders, and true still keeps the caller
// from sending him elsewhere.
bool TeamCoordinator::DecoyRunsTheQuick(Athlete& athlete, const PlannedContact* setContact, float now) {
    if (!ChosenPlay || !ChosenPlay->Combination() || !setContact) return false;
    if (JumpsAsDecoy(athlete)) return true;
    if (athlete.Info().Role != Role::MiddleBlocker || LaneOf(athlete.Id(), setContact) != Lane::Middle) return false;

    const Vec3 point = TeamSpace::ToWorld(Side(), PlayPlanner::LaneU(Lane::Middle, _tuning, true),
                                          _tuning.AttackContactV, athlete.Attributes().AttackReach() - 0.02f);
    athlete.SetTarget(PlantOf(athlete, point, Spike), AthleteTask::Approach);
    const float untilContact = setContact->SimTime + _tuning.QuickSetFlightTime - now;
    if (JumpIsDue(untilContact, Spike)) athlete.TryStartDecoyJump(point, untilContact);
    return true;
}

Vec3 TeamCoordinator::SpikeRoot(const Athlete& hitter, const PlayOption& play) const {
    const Vec3 point = PlayPlanner::ContactPoint(play, _tuning, Side(), hitter.Attributes().AttackReach());
    return hitter.CreateAirContactFrame(point, Spike).RootTarget();
}

void TeamCoordinator::RunsTheCombination(const Athlete& athlete, const PlannedContact* setContact, float now,
                                         TeamPoint& place) const {
    if (!_tuning.CombinationRoutes || ChosenPlay || !OfferedPlays) return;
    const auto play = std::find_if(OfferedPlays->begin(), OfferedPlays->end(), [&](const PlayOption& option) {
        return option.Combination() && option.Hitter == athlete.Id();
    });
    if (play == OfferedPlays->end()) return;

    // Keeps the side of the court that the lane gave him: an inside U of 1.5 becomes -1.5 for a
    // lane start at -4. `place` must therefore hold the lane's start on entry.
    place = {_tuning.CombinationInsideU * base::Sign(place.U), _tuning.CombinationInsideV};
    if (!setContact) return;
    const Vec3 root = SpikeRoot(athlete, *play);
    const float untilContact = setContact->SimTime + play->FlightTime(_tuning) - now;
    // Until the spare time is down to the margin he waits at the inside place; then his target
    // becomes the spot for the spike.
    if (TimeToSpare(athlete, root, untilContact, Spike) <= RouteMargin) place = TeamSpace::ToLocal(Side(), root);
}

void TeamCoordinator::RunsTheFastBall(const Athlete& athlete, const PlannedContact* setContact, float now,
                                      TeamPoint& place) {
    if (!_tuning.FastBallRoutes || !OfferedPlays || !setContact) return;
    // A new offer drops the old runners and routes, which belonged to plays that no longer count.
    if (_fastBalls.For != OfferedPlays) {
        _fastBalls = {};
        _fastBalls.For = OfferedPlays;
    }
    const PlayOption* fast = nullptr;
    for (const PlayOption& option : *OfferedPlays) {
        if (option.Hitter != athlete.Id()) continue;
        // A combination on offer to him rules out a fast-ball route, wherever it stands in the
        // list, so the place chosen for the combination survives.
        if (option.Combination()) return;
        if (option.IsFast()) fast = &option;
    }
    if (!fast) return;

    const Vec3 root = SpikeRoot(athlete, *fast);
    const float contactTime = setContact->SimTime + fast->FlightTime(_tuning);
    // Time and call are checked only before he starts. Once listed as a runner he keeps his route
    // for this offer, even if the call then goes elsewhere.
    if (!_fastBalls.Runners.Contains(athlete.Id())) {
        const bool calledOff = ChosenPlay && !IsDecoyOfTheCall(athlete.Id(), fast->IsQuick());
        if (calledOff || TimeToSpare(athlete, root, contactTime - now, Spike) > RouteMargin) return;
        _fastBalls.Runners.push_back(athlete.Id());
    }
    const Vec3 point = PlayPlanner::ContactPoint(*fast, _tuning, Side(), athlete.Attributes().AttackReach());
    // Stored anew at each call, so the route follows changes in the planned set time.
    _fastBalls.Routes.Set(athlete.Id(), {point, contactTime, fast->IsQuick()});
    place = TeamSpace::ToLocal(Side(), root);
}

bool TeamCoordinator::IsDecoyOfTheCall(AthleteId hitter, bool quick) const {
    if (!_tuning.RouteDecoys || !ChosenPlay || ChosenPlay->Template == PlayTemplateKind::FreeBall ||
        ChosenPlay->Hitter == hitter || ChosenPlay->Combination())
        return false;
    // A quick runner is a decoy for a call that is fast but not quick; a runner on a slower fast
    // ball is one for a call that is not fast.
    return quick ? ChosenPlay->IsFast() && !ChosenPlay->IsQuick() : !ChosenPlay->IsFast();
}

bool TeamCoordinator::JumpsHisRouteAsDecoy(Athlete& athlete, float now) {
    if (JumpsAsDecoy(athlete)) return true;
    const Route* known = _fastBalls.Routes.Find(athlete.Id());
    if (!known || !IsDecoyOfTheCall(athlete.Id(), known->Quick)) return false;
    const Route route = *known;
    const float untilContact = route.Time - now;
    // Too late to jump in time, so the route is dropped and the caller's `Send` takes over. The
    // slack keeps a rounding error from rejecting a jump that is exactly on time.
    if (untilContact < AthleteActionProfiles::Get(Spike).GameplayContactLead - GameplayClock::TimeSlack) {
        _fastBalls.Routes.Remove(athlete.Id());
        return false;
    }
    athlete.SetTarget(athlete.CreateAirContactFrame(route.Point, Spike).RootTarget(), AthleteTask::Approach);
    if (JumpIsDue(untilContact, Spike)) athlete.TryStartDecoyJump(route.Point, untilContact);
    return true;
}

// The result points into `OfferedPlays`, so use it before the offer changes. The first matching
// option wins.
const PlayOption* TeamCoordinator::BackRowBallOnOffer(AthleteId hitter) const {
    if (!_tuning.BackRowAttack || !OfferedPlays) return nullptr;
    for (const PlayOption& option : *OfferedPlays)
        if (option.BackRow() && option.Hitter == hitter) return &option;
    return nullptr;
}

} // namespace gameplay
