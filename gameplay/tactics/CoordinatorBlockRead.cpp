/*
 * Handles what the block knows and decides before it jumps: whether a player's tap confirms the
 * read or commits to an attacker, who may still close as the helper, and where he stands.
 * CommitBlock first offers the tap to the current read in _read; if it does not answer that, it
 * records a committed threat and picks up to two blockers. The timing checks work back from the
 * known attack contact time, and BlockFormationFeedback afterwards judges the hands that are above
 * the net.
 */
#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

bool TeamCoordinator::BlocksOnTapOnly() const { return HumanInput && _tuning.UserBlockNeedsTap; }

bool TeamCoordinator::TapIsDecision() const {
    return BlocksOnTapOnly() && _tuning.UserTapIsDecision && !BlocksOnCommitOnly();
}

bool TeamCoordinator::NoTapNoBlock() const { return TapIsDecision() && _tuning.UserNoTapNoBlock; }

float TeamCoordinator::DuelInset() const {
    return _tuning.DuelBlockInset > 0.0f ? _tuning.DuelBlockInset : StandingBlockInset;
}

std::optional<AthleteId> TeamCoordinator::ConfirmedReadHitter() const {
    return _read.TapConfirmed ? _read.Hitter : std::nullopt;
}

// A committed threat rules this out, so after a commit the next tap goes down the commit path of
// CommitBlock.
bool TeamCoordinator::TapAnswersRead(AthleteId attacker) const {
    return TapIsDecision() && !CommittedThreat && KnownAttackX && _read.Hitter == attacker;
}

bool TeamCoordinator::TapConfirmsReadDouble(AthleteId attacker) const {
    return TapAnswersRead(attacker) && _read.Helper;
}

std::vector<AthleteId> TeamCoordinator::CommitBlock(AthleteId attacker, float attackerWorldX, BlockShade shade) {
    // Confirming leaves the committed threat and blockers untouched; the blockers the read has
    // already named are simply reported back.
    if (TapAnswersRead(attacker)) {
        _read.TapConfirmed = true;
        std::vector<AthleteId> blockers;
        for (const auto& blocker : {PrimaryBlocker, HelperBlocker})
            if (blocker) blockers.push_back(*blocker);
        return blockers;
    }

    if (_blockExchange.Ownership && _committedBlockers.empty() && !_tuning.BlockExchangeKeepsSpots)
        _blockExchange.Ownership = ClosestFrontOwnership({});
    const bool changesTarget = CommittedThreat && *CommittedThreat != attacker;
    _watchingSetter = false;
    Shade = shade;
    CommittedThreat = attacker;
    CommittedAttackX = attackerWorldX;
    _helperSide.AttackX.reset();

    // A second commit to the same attacker keeps the chosen pair and just updates the shade and
    // the position.
    if (changesTarget || _committedBlockers.empty()) {
        // Whoever jumps already cannot be called back.
        AthleteIds jumping;
        for (const AthleteId id : _committedBlockers) {
            const Athlete& blocker = _team.Get(id);
            if (blocker.IsAirborne() || blocker.Action().IsProtected()) jumping.push_back(id);
        }
        _committedBlockers.clear();
        // Athletes already jumping use up places in the pair: with one in the air, one more is
        // chosen here, and the jumper is put behind him in the list.
        for (const Athlete* athlete : SortedFrontRowByDistance(attackerWorldX, true))
            if (!jumping.Contains(athlete->Id()) && _committedBlockers.size() + jumping.size() < 2)
                _committedBlockers.push_back(athlete->Id());
        for (const AthleteId id : jumping) _committedBlockers.push_back(id);
    }
    return {_committedBlockers.begin(), _committedBlockers.end()};
}

bool TeamCoordinator::SetAllowsLateJump() const {
    return _tuning.LateBlockJump && _read.OpponentSetAt && KnownAttackContactTime &&
           *KnownAttackContactTime - *_read.OpponentSetAt >= _tuning.LateBlockJumpMinFlight;
}

bool TeamCoordinator::ReadHelperCanClose(const Athlete& helper, float laneU, float now) const {
    if (!_tuning.ReadBlockDouble || !KnownAttackX || !KnownAttackContactTime || helper.Info().Role == Role::Libero)
        return false;
    // Once chosen, the helper stays accepted, otherwise the passing of time would turn him away in
    // the middle of his run.
    if (_read.Helper == helper.Id()) return true;

    const Vec3 spot = Floor(HelperSpot(laneU, HelperDirection(helper, laneU)));
    const float latest = LatestUsefulCommit(*KnownAttackContactTime, helper.TimeToReach(spot, 0.0f), _tuning);
    if (now <= latest) return true;
    // Time lost is turned into ground lost: 0.1 seconds too late at a speed of 4 leaves him 0.4
    // short, which a LateBlockJumpReach of 0.4 or more still covers.
    return SetAllowsLateJump() && _tuning.LateBlockJumpReach >= (now - latest) * helper.Attributes().Speed;
}

// Counts back from the wanted peak through the rise and the run. Contact at 10.0, a peak delay of
// 0.05, a rise of 0.2 and a travel of 0.6 make 9.25 the last moment to set off.
float TeamCoordinator::LatestUsefulCommit(float attackContactTime, float travelSeconds, const GameplayTuning& tuning) {
    const AthleteActionProfile& block = AthleteActionProfiles::Get(AthleteActionKind::Block);
    return tuning.BlockJumpPeakDelay + attackContactTime - (block.Contact - block.Takeoff) - travelSeconds;
}

Athlete* TeamCoordinator::TapHelper(const AthleteList& frontRow, float lone, float now) {
    Best<Athlete*> nearest;
    for (Athlete* athlete : frontRow) {
        if (athlete->Info().Role == Role::Libero) continue;
        const float base = Floor(WaitingBase(athlete->Id())).X;
        // Athletes who wait close to the lone blocker's place are passed over. Best keeps the
        // highest score, so the distance is offered with a minus sign.
        if (std::abs(base - lone) > StandingBlockReach) nearest.Offer(-std::abs(athlete->Position().X - lone), athlete);
    }
    Athlete* helper = *nearest;
    if (!helper || !ReadHelperCanClose(*helper, LaneU(lone), now)) return nullptr;

    const float fromHelper = lone <= helper->Position().X ? 1.0f : -1.0f;
    // Away from the middle the helper closes on the infield side; within 1.0 of the centre he
    // takes the side he comes from. With lone at 3.0, no seam and a half width of 0.3, he goes to
    // 3.0 - 0.56 = 2.44.
    const float direction = std::abs(lone) >= 1.0f ? -base::Sign(lone) : fromHelper;
    const float apart = _read.Seam + 2.0f * _tuning.BlockHandHalfWidth - 0.04f;
    const float x = base::Clamp(lone + direction * apart, -4.2f, 4.2f);
    // If a missing tap means no block, he takes the place under the Cover task rather than Block.
    Send(*helper, BlockSpot(LaneU(x)), NoTapNoBlock() ? AthleteTask::Cover : AthleteTask::Block);
    _read.Helper = HelperBlocker = helper->Id();
    _read.TapWaited.AddOnce(helper->Id());
    return helper;
}

float TeamCoordinator::ShadeDirection(BlockShade shade, float attackX) {
    if (shade == BlockShade::None) return 0.0f;
    const float line = attackX >= 0.0f ? 1.0f : -1.0f;
    return shade == BlockShade::Line ? line : -line;
}

// Moves the target towards the middle of the court, further for a set that leaves little time to
// read. An attack at 3.0 read for 0.5 seconds gives 2.35; one at 1.5 stays as it is.
float TeamCoordinator::ReadBlockTarget(float attackX, float readableSetTime, bool keepsExactLane) {
    if (keepsExactLane || std::abs(attackX) < 2.0f) return attackX;
    return attackX - base::Sign(attackX) * (readableSetTime < 0.65f ? 0.65f : 0.45f);
}

// The same segment, salt and side give the same value, so callers may ask again in each step.
// Adding two even draws and taking off one yields a range from -1 to 1 in which small values are
// the likelier: 0.25 and 0.5 make -0.25.
float TeamCoordinator::ReadNoise(std::int32_t segmentId, std::int32_t salt) const {
    constexpr std::uint64_t MixA = 0xBF58476D1CE4E5B9u;
    constexpr std::uint64_t MixB = 0x94D049BB133111EBu;
    std::uint64_t h = static_cast<std::uint32_t>(segmentId) * 0x9E3779B97F4A7C15u +
                      static_cast<std::uint64_t>(std::int64_t{salt}) * MixA +
                      static_cast<std::uint64_t>(Index(Side())) * MixB;
    h = (h ^ h >> 30) * MixA;
    h = (h ^ h >> 27) * MixB;
    h ^= h >> 31;
    const auto unit = [](std::uint64_t bits) { return static_cast<float>(bits & 0xFFFFFF) / 16777215.0f; };
    return unit(h) + unit(h >> 24) - 1.0f;
}

// An empty text means that nobody is up. With a free blocker set, the others do not count towards
// the block, and their jump without him is reported as a gap.
std::string_view TeamCoordinator::BlockFormationFeedback() const {
    const float halfWidth = _tuning.BlockHandHalfWidth;
    std::int32_t blockers = 0;
    bool othersJump = false;
    bool meetsAttack = !KnownAttackX;
    float left = std::numeric_limits<float>::infinity();
    float right = -left;
    for (const Athlete& athlete : _team.FrontRowAthletes()) {
        if (athlete.Task() != AthleteTask::Block || !AtNet(athlete.Position()) ||
            !athlete.HandsAboveNet(_geometry.NetHeight()))
            continue;
        if (FreeBlocker && *FreeBlocker != athlete.Id()) {
            othersJump = true;
            continue;
        }
        const float x = athlete.Position().X;
        ++blockers;
        left = std::min(left, x);
        right = std::max(right, x);
        if (KnownAttackX && std::abs(x - *KnownAttackX) <= halfWidth + 0.3f) meetsAttack = true;
    }

    if (blockers == 0) return othersJump ? "GAP" : "";
    if (!meetsAttack) return "GAP";
    if (blockers == 1) return "SINGLE";
    const float hand = halfWidth + (_tuning.BlockHandsMeetBallSurface ? CourtGeometry::BallRadius : 0.0f);
    // Hands count as closed while the outermost blockers are no more than two reaches and 0.05
    // apart; with a reach of 0.4 that is 0.85.
    return right - left > 2.0f * hand + 0.05f ? "GAP" : "DOUBLE";
}

} // namespace gameplay
