#pragma once

#include <cstdint>
#include <deque>
#include <optional>
#include <span>

#include "gameplay/core/Checkpoint.h"
#include "gameplay/core/DeterministicRandom.h"
#include "gameplay/core/Identifiers.h"
#include "gameplay/core/MatchTerms.h"
#include "gameplay/core/PlayOption.h"
#include "gameplay/core/TeamSpace.h"

namespace gameplay {

struct GameplayTuning;
struct OpponentProfile;
struct PlayPlanResult;
class TeamState;

/// Decides for one team what its user would decide: serves, sets, attacks and block commitments. Every draw comes from
/// its own random stream, and the order of the draws is part of the game. Aims are places on the other court:
/// u as the deciding team sees it, v metres beyond the net.
class OpponentBrain {
public:
    struct Attack {
        float U = 0.0f;
        float V = 0.0f;
        ShotKind Kind = ShotKind::Spike;
        float Power = 1.0f;
    };

    /// Keeps looking at `team`, `profile` and `tuning`.
    OpponentBrain(const TeamState& team, const OpponentProfile& profile, const DeterministicRandom& random,
                  const GameplayTuning& tuning);

    float ReactionDelay() const;
    void RememberOpponentSet(Lane lane);

    bool DecideServeGoesForIt();
    TeamPoint DecideServeCorner();
    bool DecideServeJumps(std::optional<AthleteId> server);
    TeamPoint DecideServeTarget(const TeamState& opponent);

    /// A negative pass quality means that it does not matter.
    PlayOption DecideSet(const PlayPlanResult& plan, const TeamState& opponent, float passQuality);
    /// Where the setter tips the ball over instead of setting it, if he does.
    std::optional<TeamPoint> DecideSetterTip(const TeamState& opponent);
    Attack DecideAttack(const TeamState& opponent, Vec3 contactPoint, bool blockFormed);
    /// The attacker on whom the block commits, if it does.
    std::optional<AthleteId> DecideBlockCommit(std::span<const ThreatOption> threats, const TeamState& opponent);

    /// Writes the memory into the team's record and answers the state of the random stream.
    RandomCheckpoint CaptureCheckpoint(TeamCheckpoint& checkpoint) const;
    void RestoreCheckpoint(const TeamCheckpoint& checkpoint, const RandomCheckpoint& random);

private:
    struct AttackShot {
        float U;
        float V;
        float Power;
        float Preference;
    };
    struct WeightedAim {
        TeamPoint Aim;
        float Weight;
    };

    const PlayOption* BestSet(const PlayPlanResult& plan, const TeamState& opponent, float passQuality,
                              bool combinationsOnly);
    /// How strongly the opponent covers a shot, on the floor and with his block.
    float ShotWeight(const AttackShot& shot, const TeamState& opponent, Vec3 contactPoint, float contactV) const;
    /// The short place farthest from every opponent, if any is farther than `gap`.
    std::optional<TeamPoint> OpenShortPlace(const TeamState& opponent, float v, float gap) const;
    std::optional<Lane> FavouriteLane() const;

    const TeamState& _team;
    const OpponentProfile& _profile;
    DeterministicRandom _random;
    const GameplayTuning& _tuning;
    /// Oldest first.
    std::deque<Lane> _opponentSetMemory;
    std::optional<Lane> _lastOwnLane;
};

} // namespace gameplay
