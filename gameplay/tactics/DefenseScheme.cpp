/*
 * Works out where the back row and the short cover stand against an attack, and which athlete
 * takes which back-row place. ForBlock merges the blockers' reach into covered stretches of the
 * net, projects their edges into the court as a shadow from the attacker, and places the defenders
 * beside it or in its seam; without blockers it uses the fixed places of ForAttackLane.
 * DefensiveSlots separately matches athletes to places by role. The functions keep no state, and u
 * runs across the court while v runs away from the net.
 */
#include "gameplay/tactics/DefenseScheme.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/tactics/FixedList.h"

namespace gameplay::DefenseScheme {
namespace {

/// The attacker is taken to hit from this far beyond the net.
constexpr float ShadowHitterDepth = 1.5f;
/// Between a defender and the edge of the block's shadow.
constexpr float ShadowMargin = 0.5f;
/// The middle-back defender keeps this far from each of the others, across the court.
constexpr float MiddleBackClear = 2.5f;
/// Nobody defends nearer to a sideline.
constexpr float Widest = 4.1f;

/// A stretch of the net that the block covers.
struct Covered {
    float From = 0.0f;
    float To = 0.0f;
};
using CoveredNet = FixedList<Covered, 3>;

CoveredNet CoverOf(std::span<const float> blockersU, float handReach) {
    FixedList<float, 3> sorted;
    for (const float u : blockersU) sorted.push_back(u);
    sorted.Sort();
    CoveredNet covered;
    // Going from left to right, one look at the last stretch is enough to merge: blockers at 2.2
    // and 3.0 with a reach of 0.5 cover 1.7 to 2.7 and 2.5 to 3.5, which become 1.7 to 3.5.
    for (const float u : sorted) {
        if (!covered.empty() && covered.back().To >= u - handReach)
            covered.back().To = u + handReach;
        else
            covered.push_back({u - handReach, u + handReach});
    }
    return covered;
}

/// The middle-back defender's u: in the seam of the block, or else in the wider lane beside it.
float MiddleBackU(float attackU, const CoveredNet& covered, float s, float near, float far) {
    constexpr float Depth = 7.9f;
    if (covered.size() >= 2) return ShadowRay(attackU, (covered[0].To + covered[1].From) / 2.0f, Depth);
    const float nearEdge = ShadowRay(attackU, near, Depth);
    const float farEdge = ShadowRay(attackU, far, Depth);
    // Lane widths are measured from the shadow's edge to 4.1 on that side, and 0 means the lane is
    // closed. For an attack at 3 with cover from 2.2 to 3.3, the edges fall at about -2.01 and
    // 4.88, so the near lane is closed, the far one is 2.09 wide and the defender goes to about
    // -3.06.
    const float nearLane = std::max(0.0f, Widest - s * nearEdge);
    const float farLane = std::max(0.0f, s * farEdge + Widest);
    if (nearLane == 0.0f && farLane == 0.0f) return 0.3f * attackU;
    return nearLane > farLane ? (s * Widest + nearEdge) / 2.0f : (farEdge - s * Widest) / 2.0f;
}

// Clamps u to stay 2.5 from both neighbours, or takes their midpoint if they are under 5 apart:
// between 3.7 and -2.6 the range is -0.1 to 1.2.
float KeepApart(float u, float lineU, float crossU) {
    const float low = std::min(lineU, crossU) + MiddleBackClear;
    const float high = std::max(lineU, crossU) - MiddleBackClear;
    return low <= high ? base::Clamp(u, low, high) : (lineU + crossU) / 2.0f;
}

/// `s` is the attacker's side; the line defender stands on it.
Assignment Arrange(float s, TeamPoint line, TeamPoint cross, TeamPoint middleBack, TeamPoint shortCover) {
    // The first place is the one at positive u and the third the one at negative u, so line and
    // cross swap with the attacker's side.
    return s > 0.0f ? Assignment{line, middleBack, cross, shortCover} : Assignment{cross, middleBack, line, shortCover};
}

// Where a role likes to defend, and its turn to choose; the lowest Priority goes first.
struct Preference {
    std::int32_t Position;
    std::int32_t Priority;
};

Preference PreferenceOf(Role role) {
    switch (role) {
        case Role::Setter:
            return {1, 0};
        case Role::Libero:
            return {5, 1};
        case Role::Opposite:
            return {1, 2};
        case Role::OutsideHitter:
            return {6, 3};
        case Role::MiddleBlocker:
            break;
    }
    return {6, 4};
}

/// False when the place is taken.
bool Take(Slots& slots, std::int32_t position, AthleteId athlete) {
    // A position other than 1 or 5 is treated as 6.
    AthleteId& slot = position == 1 ? slots.Position1 : position == 5 ? slots.Position5 : slots.Position6;
    if (slot != AthleteId{}) return false;
    slot = athlete;
    return true;
}

} // namespace

Assignment Balanced() { return {{3.2f, 6.4f}, {0, 7.6f}, {-3.2f, 6.4f}, {0, 3.2f}}; }

Assignment ForAttackLane(float attackU, bool blockFormed) {
    // A central attack has no line side, so the places are symmetrical; further out they are
    // mirrored through `s`.
    if (std::abs(attackU) < 1.2f) return {{3.3f, 5.8f}, {0, blockFormed ? 7.9f : 7.0f}, {-3.3f, 5.8f}, {0, 2.4f}};
    const float s = attackU > 0.0f ? 1.0f : -1.0f;
    return Arrange(s, {s * 3.7f, 6.8f}, {s * -2.6f, blockFormed ? 7.4f : 6.6f}, {s * -0.4f, blockFormed ? 6.2f : 5.6f},
                   {s * -2.2f, 3.2f});
}

float ShadowRay(float attackU, float netU, float v) {
    // Follows the straight line from the hitter through netU to depth v. At v = 0 it gives netU
    // itself; an attack at 3 past 2.2 reaches 3 - 0.8 * 5 = -1 at v = 6.
    return attackU + (netU - attackU) * (v + ShadowHitterDepth) / ShadowHitterDepth;
}

Assignment ForBlock(float attackU, std::span<const float> blockersU, float handReach, bool apart) {
    if (blockersU.empty()) return ForAttackLane(attackU, false);
    const CoveredNet covered = CoverOf(blockersU, handReach);
    const float left = covered[0].From;
    const float right = covered.back().To;
    const float s = attackU >= 0.0f ? 1.0f : -1.0f;
    const float near = s > 0.0f ? right : left;
    const float far = s > 0.0f ? left : right;

    // Stands half a unit outside the shadow, but at least 3.2 out. For an attack at 3, a near edge
    // of 3.1 gives 3.54 + 0.5 = 4.04; an edge of 3.3 gives 5.12, past the limit, so the block has
    // the line and the defender moves up to v = 4.2.
    const float lineOut = std::max(s * (s * ShadowMargin + ShadowRay(attackU, near, 6.6f)), 3.2f);
    const TeamPoint line = lineOut > Widest ? TeamPoint{s * 2.6f, 4.2f} : TeamPoint{s * lineOut, 6.6f};
    // The same on the far side: an edge of 1.9 projects to -2.72, which puts the cross defender at
    // 3.22 on the side away from the attacker.
    const float crossOut = std::max(-s * (ShadowRay(attackU, far, 6.3f) - s * ShadowMargin), 2.6f);
    const TeamPoint cross = crossOut > Widest ? TeamPoint{s * -3.0f, 4.5f} : TeamPoint{-s * crossOut, 6.3f};

    float middle = MiddleBackU(attackU, covered, s, near, far);
    if (apart) middle = KeepApart(middle, line.U, cross.U);
    // When the cross defender has moved up to u = 3.0, the short cover shifts from 2.2 to 1.2 on
    // that side to leave more room between them.
    const TeamPoint shortCover = apart && crossOut > Widest ? TeamPoint{s * -1.2f, 3.0f} : TeamPoint{s * -2.2f, 3.2f};
    return Arrange(s, line, cross, {base::Clamp(middle, -Widest, Widest), 7.9f}, shortCover);
}

std::array<std::pair<TeamPoint, std::int32_t>, 3> BackRowAnchors(const Assignment& assignment) {
    return {{{assignment.Position1, 1}, {assignment.Position6, 6}, {assignment.Position5, 5}}};
}

AthleteId Slots::At(std::int32_t position) const {
    return position == 1 ? Position1 : position == 6 ? Position6 : position == 5 ? Position5 : AthleteId{};
}

// Preferred places are given out first, and only then do those who lost out take their own
// position or the next free one of 6, 5 and 1. With a setter, an opposite in position 6 and an
// outside hitter, the setter gets 1, the outside hitter 6, and the opposite ends in 5 instead of
// pushing the outside hitter out.
Slots DefensiveSlots(std::span<const BackRowAthlete> backRow) {
    FixedList<BackRowAthlete, 3> inOrder;
    for (const BackRowAthlete& athlete : backRow) inOrder.push_back(athlete);
    inOrder.Sort([](const BackRowAthlete& a, const BackRowAthlete& b) {
        const std::int32_t first = PreferenceOf(a.Role).Priority;
        const std::int32_t second = PreferenceOf(b.Role).Priority;
        return first != second ? first < second : a.Position < b.Position;
    });

    Slots slots;
    FixedList<BackRowAthlete, 3> waiting;
    for (const BackRowAthlete& athlete : inOrder)
        if (!Take(slots, PreferenceOf(athlete.Role).Position, athlete.Athlete)) waiting.push_back(athlete);
    for (const BackRowAthlete& athlete : waiting)
        for (const std::int32_t position : {athlete.Position, 6, 5, 1})
            if (Take(slots, position, athlete.Athlete)) break;
    return slots;
}

} // namespace gameplay::DefenseScheme
