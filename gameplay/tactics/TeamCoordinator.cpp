/*
 * Keeps a team's shared rally state and steadies where its athletes go. ResetForRally clears the
 * play, the defensive read and the block commitment, which also have clearing methods of their
 * own. Place and DefencePlace keep targets from shifting needlessly and within reach before the
 * attack, while LimitBlockDrift uses BlockFlightClear to cut a blocker's sideways carry until he
 * keeps clear of his neighbours.
 */
#include "gameplay/tactics/TeamCoordinator.h"

#include <algorithm>

namespace gameplay {
namespace {

/// How far from the net a back-row hitter plants, so as not to step on the attack line.
constexpr float AttackLineHold = 3.6f;
/// Defenders are in place this long before the attack.
constexpr float DefenceSetBefore = 0.1f;
constexpr float DefenceReach = 0.3f;

} // namespace

TeamCoordinator::TeamCoordinator(TeamState& team, const CourtGeometry& geometry, const GameplayTuning& tuning)
    : _team(team), _geometry(geometry), _tuning(tuning) {}

void TeamCoordinator::ResetForRally() {
    HoldTheAttackLine();
    ResetReceivePattern();

    Receiver = Setter = Hitter = std::nullopt;
    SetterIsEmergency = false;
    ChosenPlay.reset();
    OfferedPlays.reset();
    PassQuality = 0.0f;
    PancakedPass = false;

    ClearDefensiveRead();
    ClearCommitment();
    _watchingSetter = false;
    _netRecoverySegment = -1;
    _blockJumps = {};
    _fastBalls = {};
    ForgetCover();
    ForgetDefence();

    for (Athlete& athlete : _team.ActiveAthletes()) athlete.Highlighted = false;
    // A stored point knows no sprints, so none begins in one.
    for (Athlete& athlete : _team.Athletes()) athlete.EndSprint();
}

void TeamCoordinator::HoldTheAttackLine() {
    // The hold is written onto each athlete, so it must be set again whenever rows, tuning or
    // warm-up change. Front-row athletes get 0.
    const bool held = _tuning.BackRowAttack && !_warmUp.On;
    for (Athlete& athlete : _team.ActiveAthletes())
        athlete.AttackLineHold = held && !IsFrontRow(athlete.Id()) ? AttackLineHold : 0.0f;
}

// Of the helper side just AttackX is dropped; Direction survives. Resetting the read also discards
// the tap decision.
void TeamCoordinator::ClearDefensiveRead() {
    _read = {};
    _helperSide.AttackX.reset();
    PrimaryBlocker = HelperBlocker = FreeBlocker = std::nullopt;
    KnownAttackX = KnownAttackContactTime = std::nullopt;
}

void TeamCoordinator::ForgetTapDecision() {
    _read.TapConfirmed = false;
    _read.TapWaited.clear();
}

void TeamCoordinator::ClearCommitment() {
    CommittedThreat.reset();
    CommittedAttackX.reset();
    Shade = BlockShade::None;
    _committedBlockers.clear();
}

void TeamCoordinator::SetCheckpointHelperShoulderDirection(float direction) {
    CheckpointGuard::Require(direction == 1.0f || direction == -1.0f, "Invalid helper direction");
    _helperSide.Direction = direction;
}

void TeamCoordinator::Place(Athlete& athlete, Vec3 place, AthleteTask task) {
    const bool stands = athlete.Task() == AthleteTask::Cover || athlete.Task() == AthleteTask::Defend;
    // The new place is compared with the old target, not with the athlete's position, so a slow
    // drift adds up and moves him in the end. With a dead zone of 0.3, a shift of 0.2 keeps the
    // target but still updates the task.
    const bool keeps = _tuning.PlaceDeadZone > 0.0f && stands &&
                       Vec3::HorizontalDistance(athlete.Target(), place) < _tuning.PlaceDeadZone;
    athlete.SetTarget(keeps ? athlete.Target() : place, task);
}

Vec3 TeamCoordinator::DefencePlace(const Athlete& athlete, Vec3 place, bool keep, float now) {
    if (!_tuning.StablePlaces) return place;
    // Without a remembered place, `keep` falls through and a new one is worked out.
    if (keep)
        if (const Vec3* known = _defence.Places.Find(athlete.Id())) return *known;

    if (KnownAttackContactTime) {
        const float budget = std::max(0.0f, *KnownAttackContactTime - now - DefenceSetBefore);
        const auto late = [&](Vec3 target) { return athlete.TimeToReachWithoutMemo(target, DefenceReach) > budget; };
        if (late(place)) {
            const Vec3 from = athlete.Position().Horizontal();
            const Vec3 way = place - from;
            // Halves the way five times; `low` is the largest share found in time, to 1/32 of the
            // way. If he can cover 0.7 of it, `low` goes 0.5, 0.625, 0.6875. Zero means he stays
            // where he is.
            float low = 0.0f;
            float high = 1.0f;
            for (int round = 0; round < 5; ++round) {
                const float middle = (low + high) / 2.0f;
                (late(from + way * middle) ? high : low) = middle;
            }
            place = from + way * low;
        }
    }
    _defence.Places.Set(athlete.Id(), place);
    return place;
}

float TeamCoordinator::LimitBlockDrift(const Athlete& blocker, float carry, float flightSeconds) const {
    if (carry == 0.0f || !(_tuning.BlockerSpacing > 0.0f)) return carry;
    // A carry of 0.8 is tried as 0.8, 0.4, 0.2 and 0.1, then given up for 0.
    for (int attempt = 0; attempt < 4; ++attempt, carry /= 2.0f)
        if (BlockFlightClear(blocker, carry, flightSeconds, _tuning.BlockerSpacing)) return carry;
    return 0.0f;
}

bool TeamCoordinator::BlockFlightClear(const Athlete& blocker, float carry, float flightSeconds, float spacing) const {
    constexpr int Samples = 12;
    for (const Athlete& other : std::as_const(_team).ActiveAthletes()) {
        if (other.Id() == blocker.Id() || other.Away) continue;
        const AthleteAction& action = other.Action();
        const bool blocks = action.Kind() == AthleteActionKind::Block && action.IsProtected();
        if (!blocks && other.Task() != AthleteTask::Block) continue;

        const bool drifts = blocks && other.IsAirborne();
        const float drift = drifts ? other.AirDriftX() : 0.0f;
        // A neighbour drifts only until he lands and stands still for the remaining samples.
        const float landIn = drifts ? std::max(0.0f, action.Profile->Landing - action.Elapsed) : 0.0f;
        // Blockers already closer than the spacing need only come no closer: at 0.7 apart with a
        // spacing of 1, the limit is 0.6999. The small allowance absorbs rounding when both drift
        // alike.
        const float least = std::min(spacing, Vec3::HorizontalDistance(blocker.Position(), other.Position())) - 1e-4f;
        for (int i = 1; i <= Samples; ++i) {
            const float t = static_cast<float>(i) * flightSeconds / static_cast<float>(Samples);
            Vec3 a = blocker.Position();
            Vec3 b = other.Position();
            a.X += carry * t;
            b.X += drift * std::min(t, landIn);
            if (Vec3::HorizontalDistance(a, b) < least) return false;
        }
    }
    return true;
}

} // namespace gameplay
