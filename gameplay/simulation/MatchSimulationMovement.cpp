/*
 * Moves the athletes each step and keeps their bodies from overlapping. UpdateMovement gives each
 * team's coordinator a snapshot of the rally to choose targets from; StepAthletes then advances
 * the athletes and corrects their positions, first between team-mates and then around bodies on
 * the floor. Both refresh the shared floor-room lists that the athletes find their way by. One who
 * is to play the ball keeps his line, and others give way to him. SetBodies separately tells the
 * ball which standing athletes it may strike.
 */
#include <algorithm>
#include <cmath>

#include "gameplay/physics/FloorBody.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

/// Team-mates farther apart than their spacing and this are not looked at.
constexpr float SpacingHorizon = 1.0f;
/// Two who close faster than this, m/s, pass beside each other. They see it coming so many seconds ahead, and not on
/// the last metre to their places.
constexpr float SidestepSpeed = 2.0f;
// Limits how far ahead a meeting is foreseen: at 5 m/s it covers 2 m.
constexpr float SidestepForesight = 0.4f;
constexpr float SidestepFromTarget = 1.0f;
/// One who is pushed this near to his place, beyond the spacing, has his place moved too.
constexpr float SettlingMargin = 0.3f;

// The body that a ball can hit, and how far out a ball may land for it to be in the way.
constexpr float BodyRadius = 0.2f;
constexpr float BodyBottom = 0.35f;
constexpr float ReachToHeight = 1.3f;
constexpr float BodyLandingX = 4.8f;
constexpr float BodyLandingZ = 9.3f;

// The second athlete is moved along the direction and the first against it.
struct Push {
    Vec3 Direction; ///< from the first athlete to the second
    // How much is missing to the wanted gap; positive in each push made below.
    float Depth;
};

// A blocker counts from the moment he has the task until his protected block action is over, even
// if the task changes first.
bool IsBlocking(const Athlete& athlete) {
    return athlete.Task() == AthleteTask::Block ||
           (athlete.Action().IsProtected() && athlete.Action().Kind() == AthleteActionKind::Block);
}

/// A blocker whom another blocker does not move.
bool IsHeld(const Athlete& athlete) {
    // A protected block action isn't listed as a hindrance, so blockers in the air are held by
    // their activity and those on the ground can still shift.
    const AthleteActivity activity = athlete.Activity();
    return activity == AthleteActivity::Airborne || activity == AthleteActivity::Diving ||
           activity == AthleteActivity::Recovering ||
           (athlete.Action().IsProtected() && athlete.Action().Kind() != AthleteActionKind::Block);
}

/// An athlete whom his team-mates go around. With `floorBodiesMove`, one who gets up from the floor is none.
bool IsFixed(const Athlete& athlete, bool floorBodiesMove) {
    const AthleteAction& action = athlete.Action();
    if (athlete.IsAirborne() || athlete.Activity() == AthleteActivity::Diving || athlete.Task() == AthleteTask::Block)
        return true;
    // A protected action normally fixes the athlete. When floor bodies may move, one with a floor
    // stance is released as soon as his action is no longer committed.
    return action.IsProtected() && (!floorBodiesMove || action.IsGameplayCommitted() ||
                                    FloorBody::KindOf(action.ContactStance) == FloorBody::Kind::None);
}

float FromTarget(const Athlete& athlete) { return Vec3::HorizontalDistance(athlete.Position(), athlete.Target()); }

// Foresees where two athletes pass nearest and pushes them apart across their line of closing.
// With b at (1.5, 0, 0.2) from a, closing at (-5, 0, 0) and a gap of 0.8, they are nearest after
// 0.3 s at 0.2. The push is then 0.6 along +Z.
std::optional<Push> Sidestep(const Athlete& a, const Athlete& b, Vec3 between, float gap) {
    const Vec3 closing = (b.Velocity() - a.Velocity()).Horizontal();
    const float speedSquared = Vec3::Dot(closing, closing);
    // Pairs already inside the gap are left to Separate, and those near their places aren't led
    // off them.
    if (speedSquared <= SidestepSpeed * SidestepSpeed || between.Length() < gap ||
        FromTarget(a) <= SidestepFromTarget || FromTarget(b) <= SidestepFromTarget)
        return std::nullopt;
    const float untilNearest = std::min(-Vec3::Dot(closing, between) / speedSquared, SidestepForesight);
    // The two are moving apart, so there is nothing to avoid.
    if (untilNearest <= 0.0f) return std::nullopt;
    const float nearest = (between + closing * untilNearest).Length();
    if (nearest >= gap) return std::nullopt;
    const Vec3 aside = Vec3{closing.Z, 0.0f, -closing.X}.Normalized();
    // Of the two sideways directions, the one on which b already stands is taken, so the paths
    // don't cross.
    return Push{Vec3::Dot(aside, between) < 0.0f ? -aside : aside, gap - nearest};
}

std::optional<Push> Separate(Vec3 between, float gap) {
    const float distance = between.Length();
    if (distance >= gap) return std::nullopt;
    // Two athletes on the same spot have no direction between them. A fixed one avoids dividing by
    // zero.
    return Push{distance <= 0.0001f ? Vec3{1.0f, 0.0f, 0.0f} : between / distance, gap - distance};
}

void ListFallen(const TeamState& team, std::vector<FloorRoom>& rooms) {
    rooms.clear();
    for (const Athlete& athlete : team.ActiveAthletes())
        if (const auto room = FloorBody::TryGetRoom(athlete)) rooms.push_back(*room);
}

bool HasRoom(const std::vector<FloorRoom>& rooms, AthleteId athlete) {
    return std::any_of(rooms.begin(), rooms.end(), [&](const FloorRoom& room) { return room.Athlete == athlete; });
}

} // namespace

// Rooms and setter facing come first, so the coordinators choose targets with both up to date. The
// sides are then handled one after the other.
void MatchSimulation::UpdateMovement() {
    if (Tuning().FloorBodyRoom) RefreshFloorRooms();
    if (Tuning().SetFacesTarget) FaceSetterToTarget();

    for (const TeamSide side : BothSides) {
        TeamState& team = Team(side);
        const std::optional<AttackDecision>& attack = _attack.Decision[side];
        // A spike is assumed until a tip has been decided.
        const AthleteActionKind finish =
            attack && attack->Kind == ShotKind::Tip ? AthleteActionKind::Tip : AthleteActionKind::Spike;
        if (attack) team.Get(attack->Hitter).SelectAttackFinish(finish);

        const TeamSide opponent = Opponent(side);
        // Plan and PlannedContact are null when the ball has no flight or no planned contact, so a
        // reader must allow for that.
        const CoordinatorContext context{.Now = _clock.SimTime(),
                                         .LeavingBall = LeftTheBall(side) || HoldsForDiveTap(side),
                                         .Phase = Phase(),
                                         .Plan = _ball.Plan().get(),
                                         .Ledger = &_ledger,
                                         .NextContactSide = _planning.NextContactSide,
                                         .PlannedContact = _ball.PlannedContact.get(),
                                         .AttackFinish = finish,
                                         .OpponentSetContactTime = _set.ContactTime[opponent],
                                         .ServingTeamIsUs = side == _rules.ServingTeam(),
                                         .OpponentSetterCanTip = SetterCanAttack(opponent),
                                         .OpponentDecoyX = _set.DecoyX[opponent],
                                         .FirstTouchWaitsForTap = FirstTouchWaitsForTap(side)};
        TeamCoordinator& coordinator = team.Coordinator();
        // Remembered before the update, so the cue sounds when a free blocker appears and not on
        // each step while he stays free.
        const bool hadFreeBlocker = coordinator.FreeBlocker.has_value();
        coordinator.UpdateMovement(context);
        coordinator.UpdateLiberoExchangeTargets();
        if (!hadFreeBlocker && coordinator.FreeBlocker) Cue(side, labels::FreeBlockerReadsTheSet);
    }
}

// The corrections come after all athletes of a team have stepped, since they compare final
// positions. Floor bodies are handled last and have the last word over spacing.
void MatchSimulation::StepAthletes() {
    for (const TeamSide side : BothSides) {
        TeamState& team = Team(side);
        for (Athlete& athlete : team.Athletes()) athlete.Step(StepSeconds, Geometry());
        KeepSpacing(team);
        if (Tuning().FloorBodyRoom) KeepOffFloorBodies(team);
    }
    // Needed once more because the stepping and nudging above have moved the bodies.
    if (Tuning().FloorBodyRoom) RefreshFloorRooms();
}

bool MatchSimulation::IsPlannedAthlete(const Athlete& athlete) const {
    const ContactRef& planned = _ball.PlannedContact;
    return planned && planned->Team == athlete.Side() && planned->Athlete == athlete.Id();
}

// Names those who don't make way for somebody getting up from the floor; he has to yield to them
// instead.
bool MatchSimulation::HoldsLine(const Athlete& athlete) const {
    return athlete.IsAirborne() || athlete.Task() == AthleteTask::Block || athlete.Action().IsGameplayCommitted() ||
           IsPlannedAthlete(athlete);
}

// Builds one list per side from the bodies on the floor. If one of them is getting up, those who
// hold their line are added as rooms to avoid.
void MatchSimulation::RefreshFloorRooms() {
    for (const TeamSide side : BothSides) {
        TeamState& team = Team(side);
        std::vector<FloorRoom>& rooms = _movement.FloorRooms[side];
        ListFallen(team, rooms);
        // Those who get up make way for whoever keeps his place.
        if (!std::all_of(rooms.begin(), rooms.end(), [](const FloorRoom& room) { return room.Lying(); }))
            for (const Athlete& athlete : team.ActiveAthletes())
                if (!athlete.Away && HoldsLine(athlete) && !HasRoom(rooms, athlete.Id()))
                    rooms.push_back(FloorRoom::Keeping(athlete.Id(), athlete.Position()));

        // Handing out the list drops what the athletes have predicted, so it is done only when that may be outdated.
        const bool changed = !rooms.empty() || _movement.HadFloorRooms[side];
        // Kept for the next call, so the step on which the last room disappears still counts as a
        // change and the athletes learn of it.
        _movement.HadFloorRooms[side] = !rooms.empty();
        for (Athlete& athlete : team.Athletes()) {
            // An athlete who has no list yet gets one even if nothing changed.
            if (changed || !athlete.FloorRooms()) athlete.SetFloorRooms(&rooms);
            athlete.KeepsLine = IsPlannedAthlete(athlete);
        }
    }
}

// A spacing or step of zero or less switches this off. Each pair is visited once, and later pairs
// see the positions that earlier ones left.
void MatchSimulation::KeepSpacing(TeamState& team) {
    if (Tuning().AthleteSpacing <= 0.0f || Tuning().AthleteSpacingStep <= 0.0f) return;
    AthleteList athletes;
    for (Athlete& athlete : team.ActiveAthletes()) athletes.push_back(&athlete);
    for (std::size_t i = 0; i < athletes.size(); ++i)
        for (std::size_t j = i + 1; j < athletes.size(); ++j) KeepApart(*athletes[i], *athletes[j]);
}

// Works out the gap for the pair, who of the two must stay, and a push that is spread over several
// steps.
void MatchSimulation::KeepApart(Athlete& a, Athlete& b) {
    const Vec3 between = (b.Position() - a.Position()).Horizontal();
    // A cheap way out for distant pairs; the extra metre leaves room for a sidestep to be
    // foreseen.
    if (between.Length() >= Tuning().AthleteSpacing + SpacingHorizon) return;

    // Both must be blocking for the blockers' own gap to apply; a blocker and a passer keep the
    // ordinary one.
    const bool blockers = Tuning().BlockerSpacing > 0.0f && IsBlocking(a) && IsBlocking(b);
    const float gap = blockers ? Tuning().BlockerSpacing : Tuning().AthleteSpacing;
    // The athlete who plays the ball stays in any case. Between blockers the looser test applies,
    // so that they can close up or shift along the net.
    const auto stays = [&](const Athlete& athlete) {
        return IsPlannedAthlete(athlete) || (blockers ? IsHeld(athlete) : IsFixed(athlete, Tuning().FloorBodyRoom));
    };
    const bool aStays = stays(a);
    const bool bStays = stays(b);
    if (aStays && bStays) return;

    // The sidestep goes first because it lets two runners pass, where plain separation would only
    // push them back.
    std::optional<Push> push = Sidestep(a, b, between, gap);
    if (!push) push = Separate(between, gap);
    if (!push) return;

    const float depth = std::min(push->Depth, Tuning().AthleteSpacingStep);
    // If one stays, the other takes the whole step, otherwise each takes half. A depth of 0.3 with
    // a step of 0.05 moves one by 0.05 or both by 0.025.
    const Vec3 move = push->Direction * (aStays || bStays ? depth : depth * 0.5f);
    const bool stopRun = Tuning().SpacingStopsTheRun;
    const auto nudge = [&](Athlete& athlete, Vec3 by, const Athlete& other) {
        // With a gap of 0.8, an athlete within 1.1 of his target is settling.
        const bool settling = FromTarget(athlete) <= gap + SettlingMargin;
        athlete.Nudge(by, Geometry(), settling, stopRun, stopRun ? std::optional(other.Position()) : std::nullopt);
    };
    if (!aStays) nudge(a, -move, b);
    if (!bStays) nudge(b, move, a);
}

// Pushes athletes out of the space around a fallen team-mate. Whoever is free to move gives way;
// if he holds his line, the fallen one moves, provided he is already getting up.
void MatchSimulation::KeepOffFloorBodies(TeamState& team) {
    if (Tuning().AthleteSpacingStep <= 0.0f) return;
    std::vector<FloorRoom>& rooms = _movement.FloorRooms[team.Side()];
    // Listed anew because the athletes have moved since. This also drops the entries for those who
    // keep their line, so only bodies on the floor are handled here.
    ListFallen(team, rooms);
    for (const FloorRoom& room : rooms) {
        Athlete& fallen = team.Get(room.Athlete);
        for (Athlete& other : team.ActiveAthletes()) {
            if (&other == &fallen || other.Away) continue;
            const Vec3 place = other.Position().Horizontal();
            // With a clearance of 0.9 and a distance of 0.6, 0.3 is missing.
            const float tooNear = room.Clearance - room.DistanceTo(place);
            if (tooNear <= 0.0f) continue;

            Athlete* moved = &other;
            Vec3 way;
            // Two athletes who are both on the floor don't take this branch, so neither is led
            // around the other.
            if (!HoldsLine(other) && !HasRoom(rooms, other.Id())) {
                way = FloorBody::OutOf(room, place, place, false) - place;
                // Skips a way too short to give a direction, since it is divided by its length
                // below.
                if (way.Length() <= 1e-5f) continue;
            } else {
                // One who lies, flies or is committed to his action can't be shifted, so the
                // overlap stands for now.
                if (room.Lying() || fallen.IsAirborne() || fallen.Action().IsGameplayCommitted()) continue;
                moved = &fallen;
                way = (fallen.Position() - place).Horizontal();
                // Both are on the same spot, so a fixed direction replaces the missing one.
                if (way.Length() < 1e-5f) way = {1.0f, 0.0f, 0.0f};
            }
            const float step = std::min(tooNear, Tuning().AthleteSpacingStep);
            moved->Nudge(way / way.Length() * step, Geometry(), false, Tuning().SpacingStopsTheRun);
        }
    }
}

// Gathers the bodies the ball may strike: those of the side it is coming to, and only when that
// side has no planned contact, hasn't let the ball go, and the ball lands near its court.
void MatchSimulation::SetBodies() {
    std::vector<BodyCapsule>& bodies = _movement.BodyScratch;
    bodies.clear();
    const BallFlightPlan* flight = _ball.Plan().get();
    const std::optional<TeamSide> side = _planning.NextContactSide;
    const ContactRef& planned = _ball.PlannedContact;
    if (Tuning().BodyContacts && flight && side && *side != flight->InitiatingTeam() &&
        !(planned && planned->Team == *side) && !LeftTheBall(*side) && BodyLandingIn(*flight)) {
        // The ledger must judge the touch as the kind it would be, a reception after a serve and a
        // dig otherwise.
        const ContactKind kind = flight->ShotKind() == ContactKind::Serve ? ContactKind::Receive : ContactKind::Dig;
        for (const Athlete& athlete : Team(*side).ActiveAthletes()) {
            const std::optional<BodyCapsule> body = StandingBody(athlete);
            // An athlete who may not legally touch the ball is left out.
            if (body && _ledger.Evaluate(*side, athlete.Id(), kind).IsLegal) bodies.push_back(*body);
        }
    }
    // Handed over even when empty, so the bodies of an earlier step don't linger.
    _ball.SetBodies(bodies);
}

// Only an athlete who is free, unprotected and not away has a body here; one who is acting meets
// the ball through his contact instead.
std::optional<BodyCapsule> MatchSimulation::StandingBody(const Athlete& athlete) {
    if (!athlete.IsAvailableForNewAction() || athlete.Action().IsProtected() || athlete.Away) return std::nullopt;
    // Takes body height as standing reach over 1.3 and lowers it by the radius, as the capsule's
    // round end adds that again. A reach of 2.6 gives a height of 2.0 and an upper centre at 1.8.
    const float top = athlete.AirHeight() + athlete.Attributes().StandingReach / ReachToHeight - BodyRadius;
    return BodyCapsule{.Athlete = athlete.Id(),
                       .Team = athlete.Side(),
                       .Bottom = athlete.Position().WithY(athlete.AirHeight() + BodyBottom),
                       .Top = athlete.Position().WithY(top),
                       .Radius = BodyRadius};
}

// The landing point is worked out once per flight and kept under its segment, since SetBodies may
// ask again for the same flight.
bool MatchSimulation::BodyLandingIn(const BallFlightPlan& flight) {
    if (_movement.BodyReadSegment != flight.SegmentId()) {
        const std::optional<float> landing = flight.SimTimeDescendingTo(CourtGeometry::BallRadius);
        // A flight that never comes down to ball height is judged by its starting point.
        const Vec3 place = landing ? flight.PositionAt(*landing) : flight.StartPosition();
        _movement.BodyReadSegment = flight.SegmentId();
        _movement.BodyReadIn = std::abs(place.X) <= BodyLandingX && std::abs(place.Z) <= BodyLandingZ;
    }
    return _movement.BodyReadIn;
}

} // namespace gameplay
