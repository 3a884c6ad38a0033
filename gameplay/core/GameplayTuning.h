#pragma once

#include <cstdint>
#include <string_view>

namespace gameplay {

/// The constants of play that every part of a match reads. The fields, their meaning and their defaults stand in
/// GameplayTuningFields.h.
struct GameplayTuning {
#define TUNING_FIELD(Type, Name, Default) Type Name = Default;
#include "gameplay/core/GameplayTuningFields.h"
#undef TUNING_FIELD

    template <typename Visit>
    static constexpr void ForEachField(Visit&& visit) {
#define TUNING_FIELD(Type, Name, Default) visit(#Name, &GameplayTuning::Name);
#include "gameplay/core/GameplayTuningFields.h"
#undef TUNING_FIELD
    }

    bool operator==(const GameplayTuning&) const = default;

    /// Raises `InvalidOperationError`, which names the first value that no match could be played with.
    void Validate() const;
    /// Raise when the value is not above 0, or not within 0..1.
    static void Positive(float value, std::string_view name);
    static void Rate(float value, std::string_view name);

    /// Height on the body above which a hard ball knocks an athlete down.
    float KnockDownAbove() const { return KnockDownHeight > 0.0f ? KnockDownHeight : ReflexBodyArmsHigh; }
    float HeadShotAbove() const { return HeadShotHeight > 0.0f ? HeadShotHeight : KnockDownAbove(); }
    /// How far from the net blockers stand.
    float BlockSpotDepth() const { return BlockStandDepth > 0.0f ? BlockStandDepth : 0.6f; }
    /// Degrees by which punctual blocking hands press down, and late ones lean.
    float BlockPress() const { return BlockPressMax > 0.0f ? BlockPressMax : 25.0f; }
    float BlockLean() const { return BlockLateLean > 0.0f ? BlockLateLean : 30.0f; }
    /// Chance that a blocker of that skill (0..1) only touches the ball softly.
    float SoftChanceFor(float blockSkill) const;
};

} // namespace gameplay
