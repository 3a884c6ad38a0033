/*
 * Places the back row and the spare blockers against the expected attack. PlaceFloorDefence
 * settles on the attack's X, asks KeepsScheme whether the present scheme still holds, has
 * ChooseScheme pick another if not, and sends the athletes to its spots. These calls share
 * _defence, which keeps athletes from wavering when the reading of the attack flickers.
 * KeepsScheme updates that state, so it has to run before a scheme is chosen.
 */
#include <algorithm>
#include <cmath>

#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

/// A situation has settled when it is this old.
constexpr float SchemeSettle = 0.1f;
/// The attack may move by this much within one situation.
constexpr float SameAttackReach = 0.5f;

} // namespace

void TeamCoordinator::PlaceFloorDefence(const CoordinatorContext& context, std::optional<float> threatX,
                                        const AthleteList& spares) {
    const std::optional<float> attackX = DefendedAttackX(threatX);
    // Without StablePlaces, KeepsScheme is not even called and a scheme is chosen anew on each
    // call.
    const bool keep = _tuning.StablePlaces && KeepsScheme(attackX, context.Plan->SegmentId(), context.Now);
    if (!keep) {
        _defence.Scheme = ChooseScheme(attackX);
        _defence.Settled = context.Now - _defence.Since >= SchemeSettle;
        _defence.ForLane = attackX.has_value();
    }
    // KeepsScheme says yes only when a scheme exists, so there is one here on both paths.
    const DefenseScheme::Assignment& scheme = *_defence.Scheme;
    const auto place = [&](Athlete& athlete, TeamPoint spot, AthleteTask task) {
        Place(athlete, DefencePlace(athlete, Floor(spot), keep, context.Now), task);
    };

    const DefenseScheme::Slots slots = DefensiveSlots();
    for (const auto& [spot, position] : DefenseScheme::BackRowAnchors(scheme))
        place(_team.Get(slots.At(position)), spot, AthleteTask::Defend);

    AthleteList leftToRight = spares;
    // Sorting by block home rather than present place keeps two spares from swapping sides as they
    // run past each other.
    leftToRight.Sort([&](const Athlete* a, const Athlete* b) { return BlockHome(a->Id()).U < BlockHome(b->Id()).U; });
    TeamPoint cover = scheme.OffBlockerShortCover;
    for (std::size_t i = 0; i < leftToRight.size(); ++i) {
        const float u = UOf(*leftToRight[i]);
        // Two spares split to -2 and 2. A single one covers on the side where he stands: a cover
        // at 2 with him at -1.5 becomes -2. Within 0.5 of the middle the scheme's side stands, so
        // small steps do not flip it.
        if (leftToRight.size() > 1)
            cover.U = i == 0 ? -2.0f : 2.0f;
        else if (_tuning.StablePlaces && std::abs(cover.U) > 1.0f && std::abs(u) > 0.5f)
            cover.U = std::copysign(cover.U, u);
        place(*leftToRight[i], cover, AthleteTask::Cover);
    }
}

// The known attack wins once it lies more than FreeBlockerLaneGap from the committed one.
// Otherwise the threat stands, and the known attack fills in for a missing threat only when a tap
// decides and its contact time is known.
std::optional<float> TeamCoordinator::DefendedAttackX(std::optional<float> threatX) const {
    if (KnownAttackX && CommittedAttackX && std::abs(*KnownAttackX - *CommittedAttackX) > FreeBlockerLaneGap)
        return KnownAttackX;
    return !threatX && TapIsDecision() && KnownAttackContactTime ? KnownAttackX : threatX;
}

bool TeamCoordinator::KeepsScheme(std::optional<float> attackX, std::int32_t segment, float now) {
    Defence& defence = _defence;
    // The distance is taken from the attack that opened the situation, not from the last call:
    // after 1.0, a reading of 1.3 is the same attack and 1.6 is a new one.
    const bool sameAttack = attackX && defence.AttackX ? std::abs(*attackX - *defence.AttackX) <= SameAttackReach
                                                       : attackX.has_value() == defence.AttackX.has_value();
    if (segment != defence.Segment || !sameAttack) {
        defence.Segment = segment;
        defence.AttackX = attackX;
        defence.Since = now;
        defence.Settled = false;
    }
    // A situation begun at 10.00 keeps the old scheme until about 10.10, when one new choice is
    // made. If there is no attack to read by then, a scheme made for a lane is kept.
    const bool settles = now - defence.Since >= SchemeSettle && !defence.Settled;
    return defence.Scheme && (!settles || (!attackX && defence.ForLane));
}

// One blocker is enough. With StablePlaces it counts that he was sent, not that he has arrived, so
// the answer does not change while he runs.
bool TeamCoordinator::BlockFormed(float attackX) const {
    for (const Athlete& athlete : std::as_const(_team).FrontRowAthletes()) {
        const bool stands =
            AtNet(athlete.Position()) && std::abs(athlete.Position().X - attackX) <= _tuning.BlockCloseDistance;
        if (_tuning.StablePlaces ? SentToBlock(athlete, attackX) : stands) return true;
    }
    return false;
}

DefenseScheme::Assignment TeamCoordinator::ChooseScheme(std::optional<float> attackX) const {
    DefenseScheme::Assignment scheme = DefenseScheme::Balanced();
    if (attackX) {
        const float attackU = LaneU(*attackX);
        const bool formed = BlockFormed(*attackX);
        FixedList<float, 3> blockersU;
        // The list stays empty until the block is formed, so ForBlock is given no blockers before
        // then.
        for (const Athlete& athlete : std::as_const(_team).FrontRowAthletes())
            if (formed && SentToBlock(athlete, *attackX)) blockersU.push_back(LaneU(athlete.Target().X));
        scheme =
            _team.Profile().ReadsBlockShadow
                ? DefenseScheme::ForBlock(attackU, {blockersU.begin(), blockersU.size()},
                                          _tuning.BlockHandHalfWidth + CourtGeometry::BallRadius, _tuning.DefenceApart)
                : DefenseScheme::ForAttackLane(attackU, formed);
    }
    if (_tuning.DefenceApart) scheme.Position6.V = std::min(scheme.Position6.V, DefenseScheme::MiddleBackDepth);
    return scheme;
}

} // namespace gameplay
