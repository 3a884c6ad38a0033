/*
 * Stores the special skill levels of a roster and turns a level into its effect in play. The
 * constructor reads a flat list, athlete by athlete, into a fixed table of seven rows with one
 * column per skill line. The numeric rules pass levels through Bounded, so out-of-range input
 * gives the effect of the nearest valid level.
 */
#include "gameplay/core/TeamSkills.h"

#include <algorithm>

#include "base/EnumNames.h"
#include "base/Errors.h"
#include "base/Numbers.h"

namespace gameplay {

// Stops the build if a skill line is added or removed without changing LineCount, which sizes the
// table and the names.
static_assert(base::IsDefined(static_cast<SkillLine>(TeamSkillLevels::LineCount - 1)) &&
              !base::IsDefined(static_cast<SkillLine>(TeamSkillLevels::LineCount)));

TeamSkillLevels::TeamSkillLevels(std::span<const std::int32_t> flat, int lineCount) {
    const std::int64_t size = std::ssize(flat);
    if (size == 0) return;
    // A length that is not a multiple of seven falls back to LineCount, which makes the next check
    // fail. That check also refuses a count of zero for a non-empty list, so the divisions below
    // cannot divide by zero.
    const std::int64_t lines = lineCount >= 0 ? lineCount : size % RosterSize == 0 ? size / RosterSize : LineCount;
    if (size != lines * RosterSize)
        throw base::InvalidOperationError("Skill levels must cover seven athletes per line");
    for (std::int64_t i = 0; i < size; ++i) {
        const std::int32_t level = flat[static_cast<std::size_t>(i)];
        if (level < 0 || level > MaxLevel) throw base::InvalidOperationError("Skill level outside 0..9");
        const std::int64_t line = i % lines;
        // Skills beyond the known lines are dropped after their level is checked, and do not count
        // towards Any.
        if (line >= LineCount) continue;
        _levels[static_cast<std::size_t>(i / lines * LineCount + line)] = level;
        _any |= level > 0;
    }
}

int TeamSkillLevels::Level(int rosterIndex, SkillLine line) const {
    if (rosterIndex < 0 || rosterIndex >= RosterSize) return 0;
    return _levels[static_cast<std::size_t>(rosterIndex) * LineCount + static_cast<std::size_t>(line)];
}

namespace SkillRules {
namespace {

constexpr auto MaxLevel = static_cast<float>(TeamSkillLevels::MaxLevel);
constexpr float FirmEdgeUntrained = 0.5f;

float Level(int level) { return static_cast<float>(Bounded(level)); }

} // namespace

int Bounded(int level) { return base::Clamp(level, 0, TeamSkillLevels::MaxLevel); }

float CannonSpeedFactor(int level) { return 1.0f + CannonSpeedPerLevel * Level(level); }

bool CannonApplies(int level, bool spike, float power, float quality) {
    return spike && level > 0 && power >= CannonMinPower && quality >= CannonMinQuality;
}

float CannonDigPenalty(int level) { return CannonDigPenaltyPerLevel * Level(level); }

float WallHalfWidthFactor(int level) { return 1.0f + WallWidthPerLevel * Level(level); }

float WallFirmEdge(int level) {
    return FirmEdgeUntrained + (WallFirmEdgeAtMax - FirmEdgeUntrained) * Level(level) / MaxLevel;
}

// A wall level of 0 against a cannon level of 9 gives 0.5 - 0.18 = 0.32.
float FirmEdge(int wallLevel, int cannonLevel) {
    return std::max(MinFirmEdge, WallFirmEdge(wallLevel) - CannonFirmEdgeLossPerLevel * Level(cannonLevel));
}

float DiveQualityFloor(int level) { return level < 1 ? 0.0f : DiveFloorBase + DiveFloorPerLevel * Level(level); }

float DivePenalty(float basePenalty, int level) {
    // A penalty already at or below the trained one is kept, as the blend below would otherwise
    // raise it with training.
    if (basePenalty <= DivePenaltyAtMax) return basePenalty;
    return basePenalty - (basePenalty - DivePenaltyAtMax) * Level(level) / MaxLevel;
}

bool CanJumpServe(int level) { return level > 0; }

float JumpServeErrorGain(int level, float untrained) {
    // Level 1 only unlocks the serve, so the gain starts to fall at level 2 and takes eight steps
    // to its best at 9. From 1.5 untrained, level 5 is halfway: 1.3.
    if (level < 2) return untrained;
    const float best = std::min(untrained, JumpServeGainAtMax);
    return untrained - (untrained - best) * (Level(level) - 1.0f) / (MaxLevel - 1.0f);
}

bool CanSetterTip(int level) { return level > 0; }

int Tier(int level) { return level <= 0 ? 0 : level <= 3 ? 1 : level <= 6 ? 2 : 3; }

std::string_view Name(SkillLine line) {
    constexpr std::array<std::string_view, TeamSkillLevels::LineCount> Names{"CANNON SPIKE", "WALL", "DIVE SAVE",
                                                                             "JUMP SERVE", "SETTER TIP"};
    return Names.at(static_cast<std::size_t>(line));
}

} // namespace SkillRules
} // namespace gameplay
