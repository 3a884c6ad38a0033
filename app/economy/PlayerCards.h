#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace gameplay {
enum class Role : std::int32_t;
enum class SkillLine : std::int32_t;
struct AthleteAttributes;
class TeamRoster;
} // namespace gameplay

namespace app {

enum class PlayerStat : std::int32_t { Attack = 0, Block = 1, Defence = 2, Serve = 3, Setting = 4, Reaction = 5 };

/// What the level of an athlete's card does on court, and the numbers that show it. `levels` follow the roster; without
/// any, cards have no effect.
class PlayerCards {
public:
    static constexpr std::int32_t MaxLevel = 9;
    static constexpr float RatingShareAtMax = 1.0f;
    static constexpr float ReactionAtMax = 0.5f;
    static constexpr float ChampionReactionStep = 0.05f;
    static constexpr std::int32_t JumpServeLevel = 4;
    static constexpr std::int32_t SetterTipLevel = 4;

    /// The stats that count for a role, in the order shown.
    static const std::vector<PlayerStat>& Rows(gameplay::Role role);
    static bool Has(gameplay::Role role, PlayerStat stat);
    static std::string Name(PlayerStat stat);

    static std::int32_t Bounded(std::int32_t level);
    static float RatingShare(std::int32_t level);
    static float Raised(float value, std::int32_t level);
    static float Reaction(std::int32_t level);
    static float ChampionReaction(float own, std::int32_t level);
    /// Whether levels above 9 quicken the reaction of that role.
    static bool ChampionReadsSooner(gameplay::Role role);
    static gameplay::AthleteAttributes Attributes(gameplay::Role role, const gameplay::AthleteAttributes& own,
                                                  std::int32_t level);

    /// Skills that a role gets at a certain level.
    static std::vector<std::pair<gameplay::SkillLine, std::int32_t>> SpecialSkills(gameplay::Role role);
    static std::int32_t LineLevel(gameplay::Role role, gameplay::SkillLine line, std::int32_t level);

    static gameplay::TeamRoster Apply(const gameplay::TeamRoster& roster, const std::vector<std::int32_t>& levels);
    /// The team's skill levels in their saved form, or nothing when there are none.
    static std::vector<std::int32_t> SkillLevels(const gameplay::TeamRoster& roster,
                                                 const std::vector<std::int32_t>& levels);
    /// Skill levels without the last skill when nobody has it, as older saves hold them.
    static std::vector<std::int32_t> Saved(const std::vector<std::int32_t>& flat);

    /// Ratings from 0 to 100.
    static std::int32_t Shown(PlayerStat stat, const gameplay::AthleteAttributes& attributes);
    static std::int32_t Rating(float value);
    static std::int32_t TeamLevel(const gameplay::TeamRoster& roster, const std::vector<std::int32_t>& levels);
    /// -1 when no athlete has that stat.
    static std::int32_t TeamRow(const gameplay::TeamRoster& roster, const std::vector<std::int32_t>& levels,
                                PlayerStat stat);
};

} // namespace app
