/*
 * Decides when blockers leave the floor, how late each jump counts, and which space their hands
 * close above the net. TryBlockJumps goes one of two ways: a manual press sends the ready blockers
 * up with the shortest lead, otherwise each one waits until the peak expected from the attack
 * contact time is near enough. Both ways note a lateness per athlete in _blockJumps, which
 * BuildBlockVolumes later passes on with the volume. A lead is the time in seconds from the
 * decision until the hands are highest.
 */
#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/core/GameplayClock.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

/// A press this old still counts.
constexpr float PressGrace = 0.15f;

/// From the take-off until the hands are highest.
float Rise() { return BlockProfile().Contact - BlockProfile().Takeoff; }
/// The least time from the decision to jump until then.
float LeastLead() { return Rise() + 0.02f; }

// Nought at the athlete's target, rising to one at BlockLateDistance and staying there; with a
// distance of 0.5, standing 0.2 off gives 0.4.
float LatenessFrom(Vec3 place, const Athlete& athlete, const GameplayTuning& tuning) {
    return base::Clamp01(Vec3::HorizontalDistance(place, athlete.Target()) / tuning.BlockLateDistance);
}

} // namespace

bool TeamCoordinator::JustUpFromTheFloor(const Athlete& athlete) const {
    return _tuning.BlockerBusyNoJump && athlete.SinceFloorClip() < _tuning.BlockerRiseGrace;
}

bool TeamCoordinator::CanJumpToBlock(const Athlete& athlete) const {
    return athlete.IsAvailableForNewAction() && !JustUpFromTheFloor(athlete) && AtNet(athlete.Position());
}

AthleteList TeamCoordinator::ReadyBlockers() {
    AthleteList ready;
    for (const auto& blocker : {PrimaryBlocker, HelperBlocker, FreeBlocker})
        if (blocker && CanJumpToBlock(_team.Get(*blocker))) ready.AddOnce(&_team.Get(*blocker));
    return ready;
}

// The press is taken out whether or not it still counts, so one press cannot start another jump in
// a later step.
bool TeamCoordinator::TakeBlockJumpPress(float now) {
    const std::optional<float> pressedAt = std::exchange(_blockJumps.PressedAt, std::nullopt);
    return pressedAt && now - *pressedAt <= PressGrace;
}

// A lead shorter than Contact is taken to skip the beginning of the jump, which also shortens the
// time left for moving. With Takeoff 0.3, Contact 0.5 and lead 0.4, 0.1 is skipped and the plant
// comes after 0.2.
float TeamCoordinator::LatenessAtPlant(const Athlete& athlete, float lead) const {
    const float untilTakeoff = std::max(0.0f, BlockProfile().Takeoff - std::max(0.0f, BlockProfile().Contact - lead));
    return LatenessFrom(athlete.BlockPlantAfter(untilTakeoff), athlete, _tuning);
}

float TeamCoordinator::LatenessOfPlace(const Athlete& athlete, float lead) const {
    return _tuning.BlockLatenessAtPlant ? LatenessAtPlant(athlete, lead)
                                        : LatenessFrom(athlete.Position(), athlete, _tuning);
}

// The noise depends on segment, side and athlete but not on the clock, so the miss holds still
// while TryBlockJump waits for the peak. A Block skill of 0.5 leaves a factor of 0.7 on the
// spread, and a slow set lowers that to 0.42.
float TeamCoordinator::TimingMiss(const Athlete& athlete) const {
    if (!(_tuning.BlockTimingSpread > 0.0f) || !KnownAttackContactTime) return 0.0f;
    // A set in the air for a second is easier to time.
    const bool slowSet = _read.OpponentSetAt && *KnownAttackContactTime - *_read.OpponentSetAt >= 1.0f;
    const float skill = base::Clamp01(athlete.Attributes().Block);
    return (1.0f - 0.6f * skill) * (slowSet ? 0.6f : 1.0f) * _tuning.BlockTimingSpread *
           ReadNoise(_read.Segment, athlete.Id().Value + 10);
}

// KnownAttackContactTime is read without a check, so callers must make sure it is set.
float TeamCoordinator::BlockPeak(const Athlete& athlete) const {
    return *KnownAttackContactTime + _tuning.BlockJumpPeakDelay + TimingMiss(athlete);
}

void TeamCoordinator::TryBlockJumps(float now) {
    if (ManualBlockJump) {
        JumpOnPress(now);
    } else if (KnownAttackContactTime) {
        for (Athlete* athlete : ReadyBlockers()) TryBlockJump(*athlete, now);
    }
}

// Called step after step, it returns without effect until the peak is within the longest useful
// lead. Whoever cannot get to his target before take-off drops through to the late jump at the
// end.
void TeamCoordinator::TryBlockJump(Athlete& athlete, float now) {
    const float travel = athlete.TimeToReach(athlete.Target(), 0.0f);
    if (travel <= BlockProfile().Takeoff) {
        const float least = LeastLead();
        const float most = base::Clamp(travel + Rise(), BlockProfile().GameplayContactLead, BlockProfile().Contact);
        const float peak = BlockPeak(athlete);
        if (now < peak - most) return;

        const float lead = base::Clamp(peak - now, least, most);
        // A late decision shortens the lead and with it the run, which has to fit into lead minus
        // Rise. With a lead of 0.25 and a rise of 0.2, a travel above 0.05 no longer fits.
        if (travel <= BlockProfile().Takeoff - (BlockProfile().Contact - lead)) {
            // The step in which a punctual blocker notices that it is time makes nobody late.
            const float unavoidable = _tuning.BlockLatenessAtPlant ? GameplayClock::FixedStep : 0.0f;
            // Time spent waiting for the tap is not held against this blocker, but a wrong place
            // still is.
            const bool heldForTap = _read.TapConfirmed && !CommittedThreat && _read.TapWaited.Contains(athlete.Id());
            const float byTime =
                heldForTap ? 0.0f
                           : base::Clamp01((most - lead - unavoidable) / std::max(0.01f, most - least - unavoidable));
            _blockJumps.Lateness.Set(athlete.Id(), std::max(byTime, LatenessOfPlace(athlete, lead)));
            StartBlockJump(athlete, -1, lead, false);
            return;
        }
    }
    const float gap = Vec3::HorizontalDistance(athlete.Position(), athlete.Target());
    if (SetAllowsLateJump() && gap <= _tuning.LateBlockJumpReach) TryBlockJumpAt(athlete, now);
}

void TeamCoordinator::TryBlockJumpAt(Athlete& athlete, float now) {
    if (!CanJumpToBlock(athlete)) return;
    const float least = LeastLead();
    // The upper bound must not fall below the lower one, or the clamp further down would get a
    // reversed range.
    const float most = std::max(BlockProfile().GameplayContactLead, least);
    const float peak = BlockPeak(athlete);
    if (now < peak - most) return;

    const float lead = base::Clamp(peak - now, least, most);
    // Worked out before the start but stored after it, so a refused jump leaves the earlier value
    // alone.
    const float lateness = LatenessOfPlace(athlete, lead);
    if (StartBlockJump(athlete, -1, lead, true)) _blockJumps.Lateness.Set(athlete.Id(), lateness);
}

void TeamCoordinator::JumpOnPress(float now) {
    if (!TakeBlockJumpPress(now)) return;
    for (Athlete* athlete : ReadyBlockers()) {
        _blockJumps.Lateness.Set(athlete->Id(), LatenessFrom(athlete->Position(), *athlete, _tuning));
        StartBlockJump(*athlete, -1, LeastLead(), false);
    }
}

bool TeamCoordinator::StartBlockJump(Athlete& athlete, std::int32_t segment, float lead, bool whereHeStands) {
    return athlete.TryStartJumpAction(AthleteActionKind::Block, segment, 0.9f * athlete.Attributes().JumpHeight, lead,
                                      whereHeStands);
}

std::pair<float, float> TeamCoordinator::BlockPairTravel(float worldX) const {
    const float x = base::Clamp(worldX, -4.1f, 4.1f);
    const float laneU = LaneU(x);
    const AthleteList row = SortedFrontRowByDistance(x, false);
    const auto travel = [&](const Athlete& athlete, TeamPoint spot) {
        return athlete.TimeToReachWithoutMemo(Floor(spot), 0.0f);
    };
    const float first = row.empty() ? 0.0f : travel(*row[0], BlockSpot(laneU));
    // With no second blocker the travel is the largest float, so he reads as one who never gets
    // there in time.
    const float second = row.size() < 2 ? std::numeric_limits<float>::max()
                                        : travel(*row[1], HelperSpot(laneU, HelperDirection(*row[1], laneU)));
    return {first, second};
}

// Treats the arm as the long side of a right triangle: it reaches forward past the net by over,
// and what remains goes upwards from the shoulder. An arm of 0.8 with over 0.48 adds 0.64 of
// height. An arm too short to get across gives minus infinity, which BuildBlockVolumes drops.
float TeamCoordinator::BlockHandsTop(float standingReach, float airHeight, float depth, const GameplayTuning& tuning) {
    const float arm = tuning.ArmPerHeight * standingReach / 1.3f;
    const float over = std::max(0.0f, depth - tuning.BlockShoulderLean) + tuning.BlockHandsOverNet;
    if (arm <= over) return -std::numeric_limits<float>::infinity();
    return standingReach - arm + airHeight + std::sqrt(arm * arm - over * over);
}

// The result refers to a member that the next call clears and fills again, so it must not be kept
// across calls.
const std::vector<BlockVolume>& TeamCoordinator::BuildBlockVolumes() {
    constexpr float HandsEdge = 0.05f;
    const float bottom = _geometry.NetHeight() + 0.02f;
    const float surface = _tuning.BlockHandsMeetBallSurface ? CourtGeometry::BallRadius : 0.0f;
    _volumes.clear();
    for (const Athlete& athlete : _team.FrontRowAthletes()) {
        if (athlete.Info().Role == Role::Libero || athlete.ActionTask() != AthleteTask::Block ||
            athlete.Action().ContactRegistered || !athlete.HandsAboveNet(_geometry.NetHeight()) ||
            !AtNet(athlete.Position()))
            continue;
        const float reach = athlete.Attributes().StandingReach;
        const float depth = std::abs(athlete.Position().Z);
        const float top = _tuning.BlockArmReach ? BlockHandsTop(reach, athlete.AirHeight(), depth, _tuning)
                                                : reach + athlete.AirHeight();
        if (_tuning.BlockArmReach && top < bottom) continue;

        const std::int32_t wall = _team.SkillLevel(athlete.Id(), SkillLine::Wall);
        const float widened = wall >= 1 ? SkillRules::WallHalfWidthFactor(wall) : 1.0f;
        // An athlete without a noted lateness counts as punctual.
        _volumes.push_back({athlete.Id(), Side(), athlete.Position().X, _tuning.BlockHandHalfWidth * widened + surface,
                            bottom, top + HandsEdge + surface, _blockJumps.Lateness.ValueOr(athlete.Id(), 0.0f)});
    }
    return _volumes;
}

} // namespace gameplay
