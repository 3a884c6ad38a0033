#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/Fields.h"
#include "gameplay/core/TeamTrait.h"

namespace gameplay {

/// How the computer plays a team. The defaults are those of the practice club. Tendencies, chances and preferences
/// are 0..1.
struct OpponentProfile {
    /// The catalogue club it belongs to.
    std::string Id = "local_club";
    std::string DisplayName = "Local Club";
    /// For the player to read: how they play, and what to learn against them.
    std::string VisibleTendency = "Conservative high sets and safe serving";
    std::string PlayerLesson = "Learn the basic rally";
    TeamTrait Trait = TeamTrait::None;
    /// Seconds before the computer answers, and before its team reads the play.
    float ReactionDelay = 0.35f;
    float BlockCommitEagerness = 0.15f;
    float TipTendency = 0.15f;
    float SetterDumpTendency = 0.06f;
    float QuickTendency = 0.1f;
    float MiddleSetPreference = 0.0f;
    float WingSetPreference = 0.0f;
    float WingBlockPreference = 0.0f;
    /// The block reads a high set once it is on its way, with this chance of reading it right.
    bool ReadBlockAfterSet = false;
    float ReadBlockAccuracy = 1.0f;
    bool SeekOpenShortTips = false;
    float Aggression = 0.3f;
    float ServeAggression = 0.2f;
    bool JumpServes = true;
    float SpikePowerScale = 1.0f;
    bool ServesAtWeakestPasser = false;
    bool ServesAtSetter = false;
    /// The block leans on the lane that the user sets most, of as many sets as it remembers.
    bool AdaptsToPatterns = false;
    std::int32_t MemoryLength = 4;
    // Scale the athletes' skills.
    float PassingMultiplier = 1.0f;
    float AttackMultiplier = 1.0f;
    float BlockMultiplier = 1.0f;
    float ServeMultiplier = 1.0f;
    float DigReflexReach = 1.0f;
    /// The back row stands where its own block does not cover.
    bool ReadsBlockShadow = true;
    /// How much an attacker minds the block.
    float BlockReadWeight = 1.0f;

    BRIMVALE_FIELDS(OpponentProfile, Id, DisplayName, VisibleTendency, PlayerLesson, Trait, ReactionDelay,
                    BlockCommitEagerness, TipTendency, SetterDumpTendency, QuickTendency, MiddleSetPreference,
                    WingSetPreference, WingBlockPreference, ReadBlockAfterSet, ReadBlockAccuracy, SeekOpenShortTips,
                    Aggression, ServeAggression, JumpServes, SpikePowerScale, ServesAtWeakestPasser, ServesAtSetter,
                    AdaptsToPatterns, MemoryLength, PassingMultiplier, AttackMultiplier, BlockMultiplier,
                    ServeMultiplier, DigReflexReach, ReadsBlockShadow, BlockReadWeight)
    bool operator==(const OpponentProfile&) const = default;

    /// Raises `InvalidOperationError` with the first value out of its range.
    void Validate() const;

    /// A new copy of a catalogue club's profile; raises for an unknown club.
    static OpponentProfile Of(std::string_view id);
    static OpponentProfile LocalClub() { return Of("local_club"); }
    static OpponentProfile HeavyHitters() { return Of("heavy_hitters"); }
    static OpponentProfile NetWall() { return Of("net_wall"); }
    static OpponentProfile FloorDefense() { return Of("floor_defense"); }
    static OpponentProfile QuickTempo() { return Of("quick_tempo"); }
    static OpponentProfile BalancedFinalist() { return Of("balanced_finalist"); }
    /// Of every catalogue club, in its order.
    static std::vector<OpponentProfile> AllRelease();

private:
    void Check(float value, float min, float max, std::string_view name) const;
};

} // namespace gameplay
