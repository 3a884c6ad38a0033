#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace gameplay {

/// The special skills that an athlete can train.
enum class SkillLine : std::int32_t { CannonSpike = 0, Wall = 1, DiveSave = 2, JumpServe = 3, SetterTip = 4 };

/// Each athlete's level, 0..9, in each special skill.
class TeamSkillLevels {
public:
    static constexpr int RosterSize = 7;
    static constexpr int MaxLevel = 9;
    static constexpr int LineCount = 5;

    /// No skills at all.
    TeamSkillLevels() = default;
    static TeamSkillLevels None() { return {}; }
    /// `flat` holds `lineCount` levels for each athlete in turn; a negative count is found from the list's length.
    /// Lists written with fewer or more skills than there are now load too.
    explicit TeamSkillLevels(std::span<const std::int32_t> flat, int lineCount = -1);

    /// 0 for an athlete who is not in the roster.
    int Level(int rosterIndex, SkillLine line) const;
    bool Any() const { return _any; }
    std::vector<std::int32_t> ToArray() const { return {_levels.begin(), _levels.end()}; }

    bool operator==(const TeamSkillLevels&) const = default;

private:
    std::array<std::int32_t, RosterSize * LineCount> _levels{};
    bool _any = false;
};

/// What a level of a special skill is worth. Levels beyond 0..9 count as the nearest.
namespace SkillRules {

inline constexpr float CannonMinPower = 0.9f;
inline constexpr float CannonMinQuality = 0.7f;
inline constexpr float CannonSpeedPerLevel = 0.015f;
inline constexpr float WallWidthPerLevel = 0.027f;
inline constexpr float WallFirmEdgeAtMax = 0.65f;
inline constexpr float DivePenaltyAtMax = 0.12f;
inline constexpr float CannonDigPenaltyPerLevel = 0.02f;
inline constexpr float CannonFirmEdgeLossPerLevel = 0.02f;
inline constexpr float MinFirmEdge = 0.2f;
inline constexpr float DiveFloorBase = 0.08f;
inline constexpr float DiveFloorPerLevel = 0.03f;
inline constexpr float JumpServeGainAtMax = 1.1f;

int Bounded(int level);

float CannonSpeedFactor(int level);
bool CannonApplies(int level, bool spike, float power, float quality);
/// Taken off a dig against a cannon spike.
float CannonDigPenalty(int level);

float WallHalfWidthFactor(int level);
float WallFirmEdge(int level);
/// How far from the middle of the hands a block is still firm, 0..1.
float FirmEdge(int wallLevel, int cannonLevel);

float DiveQualityFloor(int level);
float DivePenalty(float basePenalty, int level);

bool CanJumpServe(int level);
float JumpServeErrorGain(int level, float untrained);
bool CanSetterTip(int level);

/// 0..3: how loudly the presentation shows the skill.
int Tier(int level);
std::string_view Name(SkillLine line);

} // namespace SkillRules
} // namespace gameplay
