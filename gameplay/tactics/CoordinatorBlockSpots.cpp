/*
 * Settles which front-row athlete holds which of the block spots 4, 3 and 2, and who is nearest to
 * an attack. The desired spot follows from role and rotation, but after an exchange
 * _blockExchange.Ownership overrides it until everybody is home again. ObserveContact sets that
 * ownership as touches happen, and UpdateDefensiveExchange refreshes or ends it while play goes
 * on. SortedFrontRowByDistance then orders the row for the choice of blockers.
 */
#include <algorithm>
#include <cmath>

#include "gameplay/tactics/Formations.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

/// An athlete this near to the base of his spot, sideways, is home.
constexpr float HomeReach = 0.75f;

using Layout = std::array<std::int32_t, 3>;
/// Every way to give three athletes the three spots.
constexpr std::array<Layout, 6> Layouts{{{4, 3, 2}, {4, 2, 3}, {3, 4, 2}, {3, 2, 4}, {2, 4, 3}, {2, 3, 4}}};

// Setters, opposites and other roles not named here share spot 2; the caller decides where a
// libero goes.
std::int32_t SpotOfRole(Role role, std::int32_t liberoSpot) {
    switch (role) {
        case Role::OutsideHitter:
            return 4;
        case Role::MiddleBlocker:
            return 3;
        case Role::Libero:
            return liberoSpot;
        default:
            return 2;
    }
}

} // namespace

TeamPoint TeamCoordinator::BlockBaseOf(std::int32_t spot) { return Formations::BlockBase(spot); }

// Temporary ownership comes first; without an entry the desired spot applies.
std::int32_t TeamCoordinator::BlockOwnershipSpotOf(AthleteId athlete) const {
    const std::int32_t* owned = _blockExchange.Ownership ? _blockExchange.Ownership->Find(athlete) : nullptr;
    return owned ? *owned : DesiredBlockSpotOf(athlete);
}

// Back-row athletes get their own position number back, so the result is a block spot just for the
// front row. An athlete missing from the lineup is treated as standing at position 3.
std::int32_t TeamCoordinator::DesiredBlockSpotOf(AthleteId athlete) const {
    const std::int32_t position = _team.Lineup().CourtPositionOf(athlete).value_or(3);
    if (!LineupController::IsFrontRowPosition(position)) return position;
    if (_reception.PatternDefense) return FrontRowSpots().ValueOr(athlete, position);
    return _tuning.FrontRowSwitch ? SwitchedBlockSpot(position) : position;
}

// Hands out the wanted spots from left to right, first come first served, then gives whoever is
// left the nearest free one. Outside hitters at 4 and 3 with the setter at 2 give 4, none, 2 at
// first, and the second pass fills in 3. The position must be 4, 3 or 2, as it becomes an index at
// the end.
std::int32_t TeamCoordinator::SwitchedBlockSpot(std::int32_t position) const {
    // Of positions 4, 3 and 2; 0 for one who has none yet.
    Layout spots{};
    const auto taken = [&](std::int32_t spot) { return std::find(spots.begin(), spots.end(), spot) != spots.end(); };
    for (std::size_t i = 0; i < spots.size(); ++i) {
        const std::int32_t own = FrontRowLeftToRight[i];
        const AthleteId occupant = _team.Lineup().OccupantAtPosition(own);
        const std::int32_t wanted =
            occupant == _team.DesignatedSetter() ? 2 : SpotOfRole(_team.Roster().RoleOf(occupant), own);
        if (!taken(wanted)) spots[i] = wanted;
    }
    for (std::size_t i = 0; i < spots.size(); ++i) {
        if (spots[i] != 0) continue;
        Best<std::int32_t> nearest;
        for (const std::int32_t spot : FrontRowLeftToRight)
            if (!taken(spot)) nearest.Offer(-static_cast<float>(std::abs(spot - FrontRowLeftToRight[i])), spot);
        spots[i] = *nearest;
    }
    return spots[static_cast<std::size_t>(4 - position)];
}

// Works from position 2 up to 4, and whoever finds his spot taken waits for the remainder. With
// outside hitters at 2 and 4 and a middle at 3, the first gets 4, the middle 3, and the last is
// left with 2.
BlockSpots TeamCoordinator::FrontRowSpots() const {
    BlockSpots spots;
    const auto taken = [&](std::int32_t spot) {
        return std::any_of(spots.begin(), spots.end(), [&](const auto& entry) { return entry.Value == spot; });
    };
    AthleteIds late;
    for (const std::int32_t position : {2, 3, 4}) {
        const AthleteId occupant = _team.Lineup().OccupantAtPosition(position);
        const std::int32_t wanted = SpotOfRole(_team.Roster().RoleOf(occupant), 4);
        if (taken(wanted))
            late.push_back(occupant);
        else
            spots.Set(occupant, wanted);
    }
    // The Contains test ends the search for an athlete at his first free spot; without it he would
    // go on to take later ones.
    for (const AthleteId athlete : late)
        for (const std::int32_t spot : {2, 3, 4})
            if (!spots.Contains(athlete) && !taken(spot)) spots.Set(athlete, spot);
    return spots;
}

AthleteId TeamCoordinator::SetterGuard() const {
    for (const std::int32_t position : {3, 4, 2}) {
        const AthleteId occupant = _team.Lineup().OccupantAtPosition(position);
        if (BlockOwnershipSpotOf(occupant) == 3) return occupant;
    }
    return _team.Lineup().OccupantAtPosition(3);
}

void TeamCoordinator::ObserveContact(TeamSide side, ContactKind kind) {
    const bool block = kind == ContactKind::Block;
    // Our own touches just mark that the spots must be decided anew; that happens at the
    // opponent's next touch other than a block. Our own serve under a pattern defence is the
    // exception and sets them at once.
    if (side == Side()) {
        if (kind == ContactKind::Serve && _reception.PatternDefense)
            _blockExchange.Ownership = ExchangeOwnership(true);
        else if (!block && _tuning.BlockExchangeKeepsSpots && _blockExchange.Ownership)
            _blockExchange.Redecide = true;
        return;
    }
    if (!block && _blockExchange.Redecide && _blockExchange.Ownership) {
        // Clearing the whole exchange also drops Redecide, so the decision is not repeated at each
        // further touch.
        _blockExchange = {};
        _blockExchange.Ownership = ExchangeOwnership(false);
    }
    if (!_reception.Plan) return;
    // The opponent's serve opens the reception, and his next touch that is not a block closes it.
    // A block in between leaves the plan standing.
    if (!_reception.Started) {
        _reception.Started = kind == ContactKind::Serve;
    } else if (!block) {
        _blockExchange.Ownership = ExchangeOwnership(false);
        _reception.Plan.reset();
        _reception.Started = false;
    }
}

float TeamCoordinator::OffDesiredSpot(const Athlete& athlete) const {
    return std::abs(UOf(athlete) - BlockBaseOf(DesiredBlockSpotOf(athlete.Id())).U);
}

// It is all or nothing: one athlete too far from his desired spot sends the whole row to the
// closest arrangement. A middle who is near enough keeps spot 3 even then. At a serve, distance
// does not matter.
BlockSpots TeamCoordinator::ExchangeOwnership(bool serve) const {
    if (!_tuning.BlockExchangeKeepsSpots) return ClosestFrontOwnership({});
    BlockSpots desired;
    std::optional<AthleteId> middle;
    bool everybodyNear = true;
    for (const Athlete& athlete : _team.FrontRowAthletes()) {
        const std::int32_t spot = DesiredBlockSpotOf(athlete.Id());
        const bool near = serve || _tuning.BlockExchangeReach >= OffDesiredSpot(athlete);
        if (near && spot == 3) middle = athlete.Id();
        everybodyNear = everybodyNear && near;
        desired.Set(athlete.Id(), spot);
    }
    return everybodyNear ? desired : ClosestFrontOwnership(middle);
}

// Tries the six arrangements and takes the one with the smallest sum of squared sideways
// distances. Squaring favours shared effort: two athletes off by 1 cost 2, while one off by 2
// costs 4.
BlockSpots TeamCoordinator::ClosestFrontOwnership(std::optional<AthleteId> middle) const {
    FixedList<const Athlete*, 3> row;
    for (const Athlete& athlete : _team.FrontRowAthletes()) row.push_back(&athlete);
    // Each layout entry belongs to the athlete at the same index, and sorting by id makes that
    // pairing independent of the order in which the team lists them.
    row.Sort([](const Athlete* a, const Athlete* b) { return a->Id().Value < b->Id().Value; });

    Best<const Layout*> closest;
    for (const Layout& layout : Layouts) {
        float cost = 0.0f;
        bool keepsMiddle = true;
        for (std::size_t i = 0; i < row.size(); ++i) {
            const float off = UOf(*row[i]) - BlockBaseOf(layout[i]).U;
            cost += off * off;
            // An empty middle equals no id, so in that case no arrangement is ruled out.
            if (row[i]->Id() == middle && layout[i] != 3) keepsMiddle = false;
        }
        if (keepsMiddle) closest.Offer(-cost, &layout);
    }

    BlockSpots spots;
    for (std::size_t i = 0; i < row.size(); ++i) spots.Set(row[i]->Id(), (**closest)[i]);
    return spots;
}

void TeamCoordinator::UpdateDefensiveExchange(bool threat, std::int32_t segment) {
    BlockExchange& exchange = _blockExchange;
    if (!exchange.Ownership) return;
    // Ownership ends here, once no threat or commitment remains and the whole row is within
    // HomeReach of the desired spots.
    if (!threat && _committedBlockers.empty()) {
        exchange.ThreatOrder.clear();
        exchange.ThreatSegment = -1;
        bool everybodyHome = true;
        for (const Athlete& athlete : _team.FrontRowAthletes())
            everybodyHome = everybodyHome && OffDesiredSpot(athlete) <= HomeReach;
        if (everybodyHome) {
            exchange.Ownership.reset();
            return;
        }
    }
    // A threat is handled once per segment, so the spots do not change under the blockers while
    // the same ball flies. Without a threat -1 is stored, and later segments pass this test again.
    if (!_committedBlockers.empty() || segment == exchange.ThreatSegment) return;
    if (!_tuning.BlockExchangeKeepsSpots) exchange.Ownership = ClosestFrontOwnership({});
    exchange.ThreatOrder.clear();
    exchange.ThreatSegment = threat ? segment : -1;
}

// Orders by the distance from home lane to attack lane where that applies, then by travel time,
// then by id so that ties come out the same each time. Athletes who are away are left out, so the
// row can be shorter than three.
AthleteList TeamCoordinator::SortedFrontRowByDistance(float worldX, bool memoise) const {
    const float attackU = LaneU(worldX);
    const Vec3 target = Floor(BlockSpot(attackU));
    const bool byLane = !_blockExchange.Ownership || _tuning.BlockExchangeKeepsSpots;
    const auto laneGap = [&](const Athlete& athlete) { return std::abs(attackU - BlockHome(athlete.Id()).U); };
    const auto travel = [&](const Athlete& athlete) {
        return memoise ? athlete.TimeToReach(target, 0.0f) : athlete.TimeToReachWithoutMemo(target, 0.0f);
    };

    AthleteList row;
    for (Athlete& athlete : _team.FrontRowAthletes())
        if (!athlete.Away) row.push_back(&athlete);
    row.Sort([&](const Athlete* a, const Athlete* b) {
        if (byLane) {
            const float gapA = laneGap(*a);
            const float gapB = laneGap(*b);
            if (gapA != gapB) return gapA < gapB;
        }
        const float travelA = travel(*a);
        const float travelB = travel(*b);
        return travelA != travelB ? travelA < travelB : a->Id().Value < b->Id().Value;
    });
    return row;
}

std::int32_t TeamCoordinator::BlockPressureAt(float worldX, float radius) const {
    std::int32_t near = 0;
    for (const Athlete& athlete : _team.FrontRowAthletes())
        if (std::abs(athlete.Position().X - worldX) <= radius) ++near;
    return near;
}

// Judges by where he is sent, not by where he is. With a half width of 0.4 his target may be up to
// 1.6 from the attack.
bool TeamCoordinator::SentToBlock(const Athlete& blocker, float attackX) const {
    return blocker.Task() == AthleteTask::Block && AtNet(blocker.Target()) &&
           std::abs(blocker.Target().X - attackX) <= 4.0f * _tuning.BlockHandHalfWidth;
}

DefenseScheme::Slots TeamCoordinator::DefensiveSlots() const {
    std::array<DefenseScheme::BackRowAthlete, 3> backRow;
    std::size_t i = 0;
    for (const std::int32_t position : {1, 6, 5}) {
        const AthleteId occupant = _team.Lineup().OccupantAtPosition(position);
        backRow[i++] = {occupant, position, _team.Roster().RoleOf(occupant)};
    }
    return DefenseScheme::DefensiveSlots(backRow);
}

} // namespace gameplay
