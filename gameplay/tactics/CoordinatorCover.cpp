/*
 * Places the athletes who are not hitting around their own attacker, ready for a ball that comes
 * back. MoveForAttackCoverage splits the back row into close and deep, gives the front row
 * numbered slots near the ball, then sends the back row to close spots, shared lanes or fixed
 * lanes. Places are worked out in the team's own coordinates, U across the court and V away from
 * the net, and pass through Floor before Place. With StablePlaces on, the slots, close flags and
 * inside choice stay in _cover from step to step until the hitter changes or coverage pauses.
 */
#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

/// The layout is forgotten when the team has not covered for this long.
constexpr float CoverMemory = 1.0f / 24.0f;

/// Nobody covers nearer to a sideline.
float KeepIn(float u) { return base::Clamp(u, -3.5f, 3.5f); }

} // namespace

void TeamCoordinator::MoveForAttackCoverage(std::optional<AthleteId> hitter, std::optional<Vec3> anchor) {
    // With neither anchor nor hitter the cover forms around the middle, 1 from the net. An anchor
    // wins over the hitter's position.
    TeamPoint ball{0.0f, 1.0f};
    if (anchor || hitter) ball = TeamSpace::ToLocal(Side(), anchor ? *anchor : _team.Get(*hitter).Position());
    ball.U = KeepIn(ball.U);
    // This test must run before the next two lines overwrite the hitter and time it compares.
    // Otherwise old slots would carry over to a new attack.
    if (_tuning.StablePlaces && (hitter != _cover.Hitter || _now - _cover.At > CoverMemory)) ForgetCover();
    _cover.Hitter = hitter;
    _cover.At = _now;

    AthleteList close;
    AthleteList deep;
    for (const std::int32_t spot : RotationLeftToRight) {
        Athlete& athlete = _team.Get(BackRowDefender(spot));
        if (athlete.Id() == hitter || athlete.IsAirborne()) continue;
        (CoversClose(athlete) ? close : deep).push_back(&athlete);
    }
    // The front row has to know whether a back-row athlete closes, because that moves its second
    // slot under CoverTwoClose.
    CoverFromTheFrontRow(hitter, ball, !close.empty());
    if (!close.empty()) {
        CoverCloseFromTheBackRow(close, ball.U);
        ShareDeepLanes(deep, ball.U);
        return;
    }
    for (Athlete* athlete : deep) {
        const std::int32_t spot = BackRowSpotOf(athlete->Id());
        // With the ball at U 2, spot 5 goes to 0.3 - 3 = -2.7 and spot 1 to 3.3, both 5.8 deep,
        // while spot 6 stands at 0.3 and 7 deep.
        const float lane = spot == 5 ? -3.0f : spot == 1 ? 3.0f : 0.0f;
        Place(*athlete, Floor({0.15f * ball.U + lane, spot == 6 ? 7.0f : 5.8f}), AthleteTask::Cover);
    }
}

// With StablePlaces the first answer for an athlete is stored and repeated until the cover is
// forgotten, so crossing the CoverCloseDepth line does not move him between the close and deep
// groups.
bool TeamCoordinator::CoversClose(const Athlete& athlete) {
    const float depth = TeamSpace::ToLocal(Side(), athlete.Position()).V;
    const bool near = _tuning.CoverCloseDepth > 0.0f && depth <= _tuning.CoverCloseDepth;
    if (!_tuning.StablePlaces) return near;
    if (!_cover.Close.Contains(athlete.Id())) _cover.Close.Set(athlete.Id(), near);
    return *_cover.Close.Find(athlete.Id());
}

void TeamCoordinator::CoverFromTheFrontRow(std::optional<AthleteId> hitter, TeamPoint ball, bool backRowCloses) {
    AthleteList coverers;
    for (Athlete& athlete : _team.FrontRowAthletes())
        if (athlete.Id() != hitter && !athlete.IsAirborne() && !JumpsHisRouteAsDecoy(athlete, _now))
            coverers.push_back(&athlete);
    // The order only matters to those who have no slot yet, and a travel time takes a look ahead.
    const bool settled = _tuning.StablePlaces && std::all_of(coverers.begin(), coverers.end(), [&](const Athlete* a) {
                             return _cover.Slot.Contains(a->Id());
                         });
    const Vec3 nearest = Floor(NearestCoverPlace(ball));
    if (!settled)
        coverers.Sort([&](const Athlete* a, const Athlete* b) {
            const float travelA = a->TimeToReach(nearest);
            const float travelB = b->TimeToReach(nearest);
            // Equal travel times are split by id, so a tie cannot make two athletes swap slots.
            return travelA != travelB ? travelA < travelB : a->Id().Value < b->Id().Value;
        });

    std::int32_t order = 0;
    for (Athlete* athlete : coverers) {
        const std::int32_t slot = CoverSlot(athlete->Id(), order++);
        Place(*athlete, Floor(FrontCoverPlace(athlete->Id(), slot, ball, backRowCloses)), AthleteTask::Cover);
    }
}

// A known athlete keeps his slot, and a newcomer takes the lowest number nobody holds: with 0 and
// 2 taken he gets 1. A slot stays held while its owner is skipped, for example in the air.
std::int32_t TeamCoordinator::CoverSlot(AthleteId athlete, std::int32_t order) {
    if (!_tuning.StablePlaces) return order;
    if (const std::int32_t* known = _cover.Slot.Find(athlete)) return *known;
    const auto held = [&](std::int32_t slot) {
        return std::any_of(_cover.Slot.begin(), _cover.Slot.end(), [&](const auto& e) { return e.Value == slot; });
    };
    std::int32_t slot = 0;
    while (held(slot)) ++slot;
    _cover.Slot.Set(athlete, slot);
    return slot;
}

TeamPoint TeamCoordinator::NearestCoverPlace(TeamPoint ball) const {
    // With CoverTwoClose a ball at U 2, V 1 gives U 1.6 and depth 3.5, before CoverDepth tightens
    // it.
    return _tuning.CoverTwoClose ? TeamPoint{0.8f * ball.U, CoverDepth(base::Clamp(ball.V + 2.5f, 3.0f, 4.0f))}
                                 : TeamPoint{0.75f * ball.U, CoverDepth(base::Clamp(ball.V + 1.5f, 2.0f, 3.5f))};
}

TeamPoint TeamCoordinator::FrontCoverPlace(AthleteId athlete, std::int32_t slot, TeamPoint ball,
                                           bool backRowCloses) const {
    const float side = CoverSide(ball.U);
    if (slot == 0) return NearestCoverPlace(ball);
    if (!_tuning.CoverTwoClose) return {KeepIn(0.35f * ball.U + (slot == 1 ? side : -side)), 3.8f};
    if (slot > 1) return BlockBaseOf(DesiredBlockSpotOf(athlete));
    // With the ball at U 2 and no back-row closer, the second slot is at 1.6 - 1.9 = -0.3 when
    // CoverSide is 1, and at 3.5 when it is -1.
    return backRowCloses ? TeamPoint{0.25f * ball.U, 5.2f}
                         : TeamPoint{KeepIn(0.8f * ball.U - 1.9f * side), CoverDepth(3.0f)};
}

// Needs at least one athlete, since the central case reads the front of the list; the caller
// checks this.
void TeamCoordinator::CoverCloseFromTheBackRow(const AthleteList& athletes, float ballU) {
    const bool central = std::abs(ballU) < 1.0f;
    const float middle = (_tuning.CoverTwoClose ? 0.8f : 0.75f) * ballU;
    float side = -base::Sign(ballU);
    if (central) {
        side = UOf(*athletes.front()) >= middle ? 1.0f : -1.0f;
        if (_tuning.StablePlaces) {
            // Zero means no side is chosen yet. Reusing the stored side stops the places from
            // flipping when the athlete crosses the middle.
            if (_cover.Inside == 0.0f) _cover.Inside = side;
            side = _cover.Inside;
        }
    }
    const float spread = _tuning.CoverTwoClose ? 1.9f : 1.6f;
    for (std::size_t i = 0; i < athletes.size(); ++i) {
        TeamPoint place{KeepIn(middle + spread * (i == 0 ? side : -side)), CoverDepth(3.0f)};
        // Off centre both go to the inside. A ball at U 2.5 gives a middle of 2, so the first
        // stands at 0.1 and the second at -1, deeper.
        if (i == 1 && _tuning.CoverTwoClose && !central) place = {KeepIn(middle + 3.0f * side), 4.2f};
        if (i > 1) place = {KeepIn(0.35f * ballU - CoverSide(ballU)), 3.8f};
        Place(*athletes[i], Floor(place), AthleteTask::Cover);
    }
}

void TeamCoordinator::ShareDeepLanes(const AthleteList& athletes, float ballU) {
    const bool alone = athletes.size() == 1;
    for (std::size_t i = 0; i < athletes.size(); ++i) {
        const float lane = alone ? 0.0f : i == 0 ? -2.25f : 2.25f;
        Place(*athletes[i], Floor({0.15f * ballU + lane, alone ? 6.5f : 6.2f}), AthleteTask::Cover);
    }
}

// The condition covers both tests, so without CoverMirrored the answer is -1 wherever the ball is.
float TeamCoordinator::CoverSide(float ballU) const { return _tuning.CoverMirrored && ballU >= 0.0f ? 1.0f : -1.0f; }

float TeamCoordinator::CoverDepth(float v) const {
    return _tuning.CoverTighten > 0.0f ? std::max(1.5f, v - _tuning.CoverTighten) : v;
}

} // namespace gameplay
