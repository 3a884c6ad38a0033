/*
 * Moves a team that defends: it settles what the team may know of the opponent's attack, turns
 * that into a place to block, and sends the front row there or to its bases. MoveForDefense runs
 * the chain in a fixed order: ReadOpponent updates the knowledge, ThreatX picks the x to defend,
 * BlockX shifts it, and PlaceBlock or WaitAtTheNet moves the athletes. What was read stays between
 * steps in _read, KnownAttackX and KnownAttackContactTime, so the later stages rely on
 * ReadOpponent having run first. Athletes the block does not need come back as spares and go to
 * PlaceFloorDefence.
 */
#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

/// An attack struck this far from the net comes from the back row.
constexpr float BackRowReadDepth = 1.8f;
/// Blockers stand no farther out than this.
constexpr float WidestBlock = 4.1f;
/// A read error grows with the reaction delay, from this one on.
constexpr float UsualReactionDelay = 0.35f;

} // namespace

// Needs a flight and a ledger in the context, as both are dereferenced; Plan is null while the
// ball is held.
void TeamCoordinator::MoveForDefense(const CoordinatorContext& context) {
    ReadOpponent(context);
    const PlannedContact* attack = context.PlannedContact;
    // The read has caught up with the commitment: the attack is known and its hitter is the one
    // the block committed to. ThreatX may then use the known x instead of the committed one.
    const bool committedRead = _tuning.BlockReadsCommittedHitter && KnownAttackX && KnownAttackContactTime && attack &&
                               attack->Kind == ContactKind::Attack && CommittedThreat == attack->Athlete;
    const std::optional<float> threatX = ThreatX(context, committedRead);
    UpdateDefensiveExchange(threatX.has_value(), context.Plan->SegmentId());

    // PlaceBlock fills these roles again each step, so an athlete who has lost the role does not
    // keep it.
    FreeBlocker = HelperBlocker = std::nullopt;
    AthleteList spares;
    if (threatX) {
        spares = PlaceBlock(BlockX(*threatX, committedRead));
        TryBlockJumps(context.Now);
    } else {
        PrimaryBlocker.reset();
        WaitAtTheNet(context.Now);
    }
    PlaceFloorDefence(context, threatX, spares);
}

void TeamCoordinator::ReadOpponent(const CoordinatorContext& context) {
    const PlannedContact* contact = context.PlannedContact;
    const bool attacked = contact && contact->Kind == ContactKind::Attack;
    const std::optional<float> setAt = context.OpponentSetContactTime;
    const int hitsUsed = context.Ledger->HitsUsedBy(Opponent(Side()));
    // An attack is read only when the opponent has used exactly two contacts. In other states all
    // knowledge is dropped except the time of the set, so nothing from one attack leaks into the
    // next.
    if (hitsUsed != 2 || (_tuning.BlockReadNeedsAttack && !attacked)) {
        _read = {};
        _read.OpponentSetAt = setAt;
        KnownAttackX = KnownAttackContactTime = std::nullopt;
        // After one contact the setter himself is the threat if he can tip, unless the block is
        // already committed to an attack.
        _watchingSetter = hitsUsed == 1 && context.OpponentSetterCanTip && contact && !CommittedAttackX;
        return;
    }

    _watchingSetter = false;
    _read.OpponentSetAt = setAt;
    if (!setAt) return;
    // What is known is of an earlier attack.
    if (KnownAttackContactTime && *KnownAttackContactTime <= *setAt) KnownAttackContactTime.reset();
    if (!attacked) return;

    float freeze = 0.0f;
    // One front-row athlete near the decoy holds up the read of the whole team, because the read
    // is shared.
    for (const Athlete& athlete : _team.FrontRowAthletes())
        if (context.OpponentDecoyX &&
            std::abs(athlete.Position().X - *context.OpponentDecoyX) <= _tuning.DecoyFreezeReach)
            freeze = _tuning.DecoyFreeze;
    float delay = _team.ReadReactionDelay;
    const float fastFlight = (_tuning.QuickSetFlightTime + _tuning.FastSetFlightTime) / 2.0f;
    // A set whose flight is shorter than the mean of the quick and fast times is read sooner: with
    // TempoBlockRead 0.25, a delay of 0.4 becomes 0.3.
    if (_tuning.TempoBlockRead > 0.0f && contact->SimTime - *setAt < fastFlight) delay *= 1.0f - _tuning.TempoBlockRead;
    // A set at 10.0 with delay 0.35 and freeze 0.2 is read from 10.55 on. The freeze only
    // postpones the read; it is not part of the delay passed along.
    if (context.Now >= *setAt + delay + freeze) ReadAttack(*contact, *setAt, delay);
}

void TeamCoordinator::ReadAttack(const PlannedContact& attack, float setAt, float delay) {
    const float x = attack.Point.X;
    // The time is empty until the first reading of this attack, so the automatic target is chosen
    // once and does not shift on later steps.
    if (!KnownAttackContactTime) {
        bool exact = _team.IsUserControlled();
        for (const Athlete& athlete : _team.FrontRowAthletes())
            exact = exact ||
                    (AtNet(athlete.Position()) && std::abs(athlete.Position().X - x) <= _tuning.BlockHandHalfWidth);
        _read.AutomaticTargetX = ReadBlockTarget(x, attack.SimTime - setAt - delay, exact);
    }
    // A tap decision belongs to one hitter. This has to be compared before the hitter is
    // overwritten below.
    if (_read.Hitter != attack.Athlete) ForgetTapDecision();
    _read.Hitter = attack.Athlete;
    _read.Segment = attack.SegmentId;
    if (_tuning.ReadBlockDouble) {
        // The error scales with the team's delay: at 0.7 it is twice as large as at the usual
        // 0.35.
        _read.Offset =
            ReadNoise(attack.SegmentId, 1) * _tuning.BlockReadError * (_team.ReadReactionDelay / UsualReactionDelay);
        // Maps noise from -1..1 to 0..1, so -1 leaves no seam and 1 gives the full BlockSeamMax.
        _read.Seam = _tuning.BlockSeamMax * (0.5f * ReadNoise(attack.SegmentId, 2) + 0.5f);
    }

    KnownAttackX = x;
    KnownAttackContactTime = attack.SimTime;
    const float depth = std::abs(attack.Point.Z);
    // The ball takes a while from a back-row attacker to the net.
    if (_tuning.BackRowAttack && depth >= BackRowReadDepth)
        *KnownAttackContactTime += (depth - _tuning.AttackContactV) / _tuning.BackRowBlockSpeed;
}

// The tests run in order of priority. A team without a user prefers what it read and falls back on
// the commitment; a user's team puts the commitment first, unless the read already confirms it. An
// empty result sends the front row to WaitAtTheNet.
std::optional<float> TeamCoordinator::ThreatX(const CoordinatorContext& context, bool committedRead) const {
    if (_watchingSetter) return context.PlannedContact->Point.X;
    if (!_team.IsUserControlled()) return KnownAttackX ? KnownAttackX : CommittedAttackX;
    if (committedRead) return KnownAttackX;
    if (CommittedAttackX) return CommittedAttackX;
    const bool waitsForTap = BlocksOnTapOnly() && !(TapIsDecision() && _read.TapConfirmed);
    return BlocksOnCommitOnly() || waitsForTap ? std::nullopt : KnownAttackX;
}

// KnownAttackX must be set. A positive inset moves the block towards the centre, 3 with an inset
// of 0.3 becoming 2.7 before the read offset, and is ignored within 1 of the middle.
float TeamCoordinator::BesideKnownAttack(float inset) const {
    const float x = *KnownAttackX;
    const float inwards = std::abs(x) < 1.0f ? 0.0f : -base::Sign(x);
    return x + _read.Offset + inwards * inset;
}

void TeamCoordinator::WaitAtTheNet(float now) {
    // Where the user's lone blocker stands who has the attack within reach of his base.
    std::optional<float> lone;
    const Athlete* helper = nullptr;
    if (BlocksOnTapOnly() && !BlocksOnCommitOnly() && KnownAttackX && KnownAttackContactTime) {
        lone = BesideKnownAttack(TapIsDecision() ? DuelInset() : StandingBlockInset);
        AthleteList frontRow;
        for (Athlete& athlete : _team.FrontRowAthletes()) frontRow.push_back(&athlete);
        if (TapIsDecision()) helper = TapHelper(frontRow, *lone, now);
    }

    for (Athlete& athlete : _team.FrontRowAthletes()) {
        if (&athlete == helper) continue;
        const TeamPoint base = WaitingBase(athlete.Id());
        const bool stepsIn =
            lone && athlete.Info().Role != Role::Libero && std::abs(Floor(base).X - *lone) <= StandingBlockReach;
        if (!stepsIn) {
            Send(athlete, base, AthleteTask::Block);
            continue;
        }
        // Under NoTapNoBlock he still goes to the spot, but as cover, and no automatic jump is
        // tried for him.
        Send(athlete, BlockSpot(LaneU(*lone)), NoTapNoBlock() ? AthleteTask::Cover : AthleteTask::Block);
        if (!ManualBlockJump && !NoTapNoBlock()) TryBlockJumpAt(athlete, now);
    }
}

float TeamCoordinator::BlockX(float threatX, bool committedRead) const {
    float x = threatX;
    if (!_watchingSetter) {
        if (!_team.IsUserControlled()) x = _read.AutomaticTargetX.value_or(threatX);
        if (_tuning.ReadBlockDouble && !CommittedThreat && KnownAttackX) {
            // PlaceBlock records the helper after this has run, so the choice between the double
            // and the lone inset follows an earlier step.
            const float beside = _read.Helper ? _tuning.ReadBlockDoubleInset - _tuning.BlockHandHalfWidth + 0.02f
                                              : _tuning.LoneBlockInset;
            x = BesideKnownAttack(TapIsDecision() ? DuelInset() : beside);
        }
        if (CommittedAttackX && (committedRead || threatX == *CommittedAttackX))
            x += BlockShadeOffset * ShadeDirection(Shade, *CommittedAttackX);
    }
    return base::Clamp(x, -WidestBlock, WidestBlock);
}

// Sources are added from most to least binding, and AddOnce keeps an athlete at his first place.
// With Ownership the first order is stored and reused, so changing distances do not swap the
// blockers of one exchange.
AthleteList TeamCoordinator::BlockOrder(float blockX) {
    AthleteList order;
    if (_watchingSetter) order.push_back(&_team.Get(SetterGuard()));
    for (const AthleteId id : _committedBlockers) order.AddOnce(&_team.Get(id));
    if (!_watchingSetter) {
        if (order.empty() && PrimaryBlocker) {
            // A blocker already in the air or in a protected action stays first, whoever is nearer
            // now.
            Athlete& primary = _team.Get(*PrimaryBlocker);
            if (primary.IsAirborne() || primary.Action().IsProtected()) order.push_back(&primary);
        }
        if (_blockExchange.Ownership)
            for (const AthleteId id : _blockExchange.ThreatOrder) order.AddOnce(&_team.Get(id));
    }
    for (Athlete* athlete : SortedFrontRowByDistance(blockX, true)) order.AddOnce(athlete);
    if (!_watchingSetter && _blockExchange.Ownership && _blockExchange.ThreatOrder.empty())
        for (const Athlete* athlete : order) _blockExchange.ThreatOrder.push_back(athlete->Id());
    return order;
}

/// The first in the order blocks, and the second helps him if he can close the gap in time. The others guard the place
/// of an attack elsewhere, or are free.
AthleteList TeamCoordinator::PlaceBlock(float blockX) {
    const AthleteList order = BlockOrder(blockX);
    const float lane = LaneU(blockX);
    // The helper's side is chosen again only when the block's x changes, so he does not change
    // sides while both blockers are still moving.
    if ((CommittedThreat || _tuning.ReadBlockDouble) && order.size() >= 2 && _helperSide.AttackX != blockX)
        _helperSide = {HelperDirection(*order[1], lane), blockX};

    AthleteList spares;
    for (std::size_t i = 0; i < order.size(); ++i) {
        Athlete& athlete = *order[i];
        if (i == 0) {
            PrimaryBlocker = athlete.Id();
            Send(athlete, BlockSpot(lane), AthleteTask::Block);
            athlete.Highlighted = CommittedThreat || athlete.IsAirborne();
        } else if (_watchingSetter) {
            Send(athlete, BlockHome(athlete.Id()), AthleteTask::Block);
        } else if (i == 1 && (CommittedThreat || ReadHelperCanClose(athlete, lane, _now))) {
            HelperBlocker = athlete.Id();
            if (!CommittedThreat) _read.Helper = athlete.Id();
            const float seam = CommittedThreat ? 0.0f : _read.Seam;
            Send(athlete, HelperSpot(lane, _helperSide.Direction, seam), AthleteTask::Block);
            athlete.Highlighted = CommittedThreat || athlete.IsAirborne();
        } else if (!_team.FreeBlockerReadsSet || !CommittedThreat) {
            spares.push_back(&athlete);
        } else if (!KnownAttackX) {
            Send(athlete, BlockHome(athlete.Id()), AthleteTask::Block);
        } else if (std::abs(*KnownAttackX - blockX) > FreeBlockerLaneGap) {
            // The known attack is far from the committed lane, so this blocker goes there alone.
            // Within FreeBlockerLaneGap he becomes a spare instead.
            FreeBlocker = athlete.Id();
            Send(athlete, BlockSpot(LaneU(base::Clamp(*KnownAttackX, -WidestBlock, WidestBlock))), AthleteTask::Block);
        } else {
            spares.push_back(&athlete);
        }
    }
    return spares;
}

} // namespace gameplay
