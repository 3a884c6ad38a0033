/*
 * Answers questions about the rally from the user's side and gathers the points that a picture
 * should hold. It reads the match anew at each call and keeps no results. Points are turned into
 * the view before they are handed out, and the flight plan is read only once the ball is known to
 * fly.
 */
#include "presentation/ball_and_cameras/cameras/RallyView.h"

#include <cmath>

namespace presentation {

using base::Clamp;
using gameplay::ContactKind;
using gameplay::MatchPhase;
using gameplay::PlannedContact;
using gameplay::TeamSide;

namespace {

// Half the room, counted from the middle of the court. As it is the same on both sides, turning a
// point doesn't change whether it lies inside.
constexpr float RoomX = 9.0f;
constexpr float RoomZ = 13.5f;

} // namespace

engine::Vec3 RallyView::Chased(Vec3 point) {
    return {Clamp(point.X, -RoomX, RoomX), Clamp(point.Y, 0.0f, 9.0f), Clamp(point.Z, -RoomZ, RoomZ)};
}

const PlannedContact* RallyView::ComingContact() const {
    const PlannedContact* contact = Contact();
    // A touch planned for 10.0 is gone at 10.0, while Contact still returns it.
    return contact && contact->SimTime > Now() ? contact : nullptr;
}

engine::Vec3 RallyView::PlaceOf(const PlannedContact& contact) const {
    return Turn(Match.Team(contact.Team).Get(contact.Athlete).Position());
}

bool RallyView::Serving(const gameplay::MatchSimulation& match) {
    return (match.Phase() == MatchPhase::PreServe || match.Phase() == MatchPhase::ServeAim) && !match.Feeder();
}

const gameplay::Athlete& RallyView::Server(TeamSide side) const {
    const gameplay::TeamState& team = Match.Team(side);
    const gameplay::LineupController& lineup = team.Lineup();
    return team.Get(lineup.RegularAtSlot(lineup.SlotAtCourtPosition(1)));
}

bool RallyView::LooseOffBlock() const {
    // Contact, not ComingContact: a touch whose time has come but which is still planned also
    // means that somebody is at the ball.
    if (!InPlay() || !IsBallFlying() || Contact() || Flight()->ShotKind() != ContactKind::Block) return false;
    const auto lands = Flight()->SimTimeDescendingTo(gameplay::CourtGeometry::BallRadius);
    if (!lands) return false;
    const Vec3 spot = Flight()->PositionAt(*lands);
    // The spot isn't turned, which makes no difference to absolute values. A ball whose centre
    // lands on the line isn't loose.
    return std::abs(spot.X) > gameplay::CourtGeometry::HalfWidth ||
           std::abs(spot.Z) > gameplay::CourtGeometry::HalfLength;
}

bool RallyView::PlayedOffBlock() const {
    const PlannedContact* contact = ComingContact();
    return InPlay() && IsBallFlying() && contact && IsOurs(*contact) && Flight()->ShotKind() == ContactKind::Block;
}

bool RallyView::AttackAtUs() const {
    const PlannedContact* contact = ComingContact();
    return InPlay() && IsBallFlying() && contact && IsOurs(*contact) && Flight()->InitiatingTeam() != User &&
           (Flight()->ShotKind() == ContactKind::Attack || Flight()->ShotKind() == ContactKind::Tip);
}

bool RallyView::OurAttackFlying() const {
    return InPlay() && IsBallFlying() && Flight()->InitiatingTeam() == User &&
           (Flight()->ShotKind() == ContactKind::Attack || Flight()->ShotKind() == ContactKind::Tip) &&
           !(Contact() && IsOurs(*Contact()));
}

std::optional<RallyView::Arrival> RallyView::TryArrival() const {
    if (!InPlay()) return std::nullopt;
    // A planned touch goes before the fall of the ball. At 12.0, a touch at 12.8 gives 0.8
    // seconds; the result is above 0 on both ways.
    if (const PlannedContact* contact = ComingContact()) return Arrival{Turn(contact->Point), contact->SimTime - Now()};
    if (!IsBallFlying()) return std::nullopt;
    const auto time = Flight()->SimTimeDescendingTo(1.0f);
    if (!time || *time <= Now()) return std::nullopt;
    return Arrival{Turn(Flight()->PositionAt(*time)), *time - Now()};
}

void RallyView::Needed(Points& into) const {
    into.clear();
    into.push_back(Chased(Ball()));
    const PlannedContact* contact = Contact();
    const auto arrival = TryArrival();
    // Without a planned touch, an arrival outside the room is dropped, or a ball flying far off
    // would pull the picture after it. A planned one counts wherever it is.
    if (arrival && (contact || (std::abs(arrival->Point.X) <= RoomX && std::abs(arrival->Point.Z) <= RoomZ))) {
        for (const Vec3 beside : {Vec3{-1.5f, 0.0f, 0.0f}, Vec3{1.5f, 0.0f, 0.0f}, Vec3{0.0f, 0.0f, -1.5f},
                                  Vec3{0.0f, 0.0f, 1.5f}, Vec3{0.0f, 2.3f, 0.0f}})
            into.push_back(arrival->Point + beside);
    }
    if (!contact) return;
    const Vec3 point = Turn(contact->Point), athlete = PlaceOf(*contact);
    into.insert(into.end(), {point, point.WithY(0.0f), athlete, athlete + Vec3{0.0f, 2.0f, 0.0f}});
}

void RallyView::Wanted(Points& into) const {
    into.clear();
    for (const TeamSide side : {TeamSide::Near, TeamSide::Far}) {
        for (const gameplay::Athlete& athlete : Match.Team(side).ActiveAthletes()) {
            const Vec3 place = Turn(athlete.Position());
            into.insert(into.end(), {place, place + Vec3{0.0f, 2.0f, 0.0f}});
        }
    }
}

void RallyView::LooseBall(Points& into, float lead) const {
    into.clear();
    if (!IsBallFlying()) return;
    into.push_back(Chased(Ball()));
    const auto lands = Flight()->SimTimeDescendingTo(gameplay::CourtGeometry::BallRadius);
    if (!lands) return;
    const float ahead = Now() + lead;
    // At 20.0 with a landing at 21.5, a lead of 1 gives the place at 21.0; a lead of 2, or of 0,
    // gives the landing.
    into.push_back(Chased(Turn(Flight()->PositionAt(lead > 0.0f && ahead < *lands ? ahead : *lands))));
}

void RallyView::PlayedBall(Points& into, bool withBall) const {
    into.clear();
    const PlannedContact* contact = Contact();
    if (!contact) return;
    if (withBall) into.push_back(Chased(Ball()));
    const Vec3 athlete = Chased(PlaceOf(*contact));
    // The heights replace the athlete's own, so the picture reaches from the floor to 1.9 even if
    // he is in the air.
    into.insert(into.end(), {Chased(Turn(contact->Point)), athlete.WithY(0.0f), athlete.WithY(1.9f)});
}

void RallyView::AttackFlight(Points& into, float reach) const {
    into.clear();
    if (!IsBallFlying()) return;
    into.push_back(Chased(Ball()));
    Vec3 end;
    if (const PlannedContact* contact = ComingContact()) {
        end = Chased(Turn(contact->Point));
    } else {
        const auto lands = Flight()->SimTimeDescendingTo(gameplay::CourtGeometry::BallRadius);
        // With no landing still to come, the list holds just the ball.
        if (!lands || *lands <= Now()) return;
        end = Chased(Turn(Flight()->PositionAt(*lands)));
    }
    into.push_back(end);
    // Near the edge the strip gets shorter: an end at 8 with a reach of 2 gives 6, 8 and 9.
    for (const float x : {end.X - reach, end.X, end.X + reach}) into.push_back({Clamp(x, -RoomX, RoomX), 0.0f, end.Z});
}

} // namespace presentation
