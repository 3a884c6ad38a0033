/*
 * Turns card levels into better attributes, skill levels and the ratings shown for them. Rows
 * decides which stats count for a role, and nearly everything else asks it, directly or through
 * Has. Attributes raises one athlete, and Apply and the team ratings both go through it, so the
 * numbers shown match those applied. Levels are matched to athletes by roster position, and
 * nothing is stored between calls.
 */
#include "app/economy/PlayerCards.h"

#include <algorithm>

#include "base/EnumNames.h"
#include "base/Lists.h"
#include "base/Numbers.h"
#include "gameplay/core/TeamRoster.h"
#include "gameplay/core/TeamSkills.h"
#include "presentation/text/Loc.h"

namespace app {

using gameplay::AthleteAttributes;
using gameplay::Role;
using gameplay::SkillLine;
using gameplay::TeamSkillLevels;

namespace {

float AthleteAttributes::*AttributeOf(PlayerStat stat) {
    switch (stat) {
        case PlayerStat::Attack:
            return &AthleteAttributes::Attack;
        case PlayerStat::Block:
            return &AthleteAttributes::Block;
        case PlayerStat::Defence:
            // Defence is the one stat whose attribute has another name.
            return &AthleteAttributes::Passing;
        case PlayerStat::Serve:
            return &AthleteAttributes::Serve;
        case PlayerStat::Setting:
            return &AthleteAttributes::Setting;
        case PlayerStat::Reaction:
            break;
    }
    return &AthleteAttributes::Reaction;
}

// A short or empty list reads as level 0, which is how missing cards come to have no effect.
std::int32_t LevelAt(const std::vector<std::int32_t>& levels, std::size_t index) {
    return index < levels.size() ? levels[index] : 0;
}

/// The shown ratings of a team's athletes, in the stats that count for each and that `counts` accepts.
template <typename Counts>
std::vector<std::int32_t> ShownRows(const gameplay::TeamRoster& roster, const std::vector<std::int32_t>& levels,
                                    Counts&& counts) {
    std::vector<std::int32_t> shown;
    for (std::size_t i = 0; i < roster.Athletes().size(); ++i) {
        const gameplay::RosterAthlete& athlete = roster.Athletes()[i];
        const auto raised = PlayerCards::Attributes(athlete.Role, athlete.Attributes, LevelAt(levels, i));
        for (const PlayerStat stat : PlayerCards::Rows(athlete.Role))
            if (counts(stat)) shown.push_back(PlayerCards::Shown(stat, raised));
    }
    return shown;
}

std::int32_t Mean(const std::vector<std::int32_t>& values, std::int32_t ofNone) {
    std::int32_t sum = 0;
    for (const std::int32_t value : values) sum += value;
    // Whole division drops the fraction: 70 and 75 give 72.
    return values.empty() ? ofNone : sum / static_cast<std::int32_t>(values.size());
}

} // namespace

// More than a display order: adding Serve to a role also gives it the jump serve, and adding
// Reaction makes Attributes replace its own reaction time. A role that is neither setter nor
// libero gets the hitter's rows.
const std::vector<PlayerStat>& PlayerCards::Rows(Role role) {
    using enum PlayerStat;
    static const std::vector<PlayerStat> setter = {Setting, Block, Defence, Serve};
    static const std::vector<PlayerStat> libero = {Setting, PlayerStat::Reaction, Defence};
    static const std::vector<PlayerStat> hitter = {Attack, Block, Defence, Serve};
    return role == Role::Setter ? setter : role == Role::Libero ? libero : hitter;
}

bool PlayerCards::Has(Role role, PlayerStat stat) { return base::Contains(Rows(role), stat); }

std::string PlayerCards::Name(PlayerStat stat) {
    return presentation::Loc::T("stat." + std::string(base::NameOf(stat)));
}

// Champion levels 10 to 12 count as 9 in whatever goes through here; ChampionReaction reads the
// unbounded level instead.
std::int32_t PlayerCards::Bounded(std::int32_t level) { return std::clamp(level, 0, MaxLevel); }

float PlayerCards::RatingShare(std::int32_t level) {
    return static_cast<float>(Bounded(level)) * RatingShareAtMax / static_cast<float>(MaxLevel);
}

// Closes a share of the gap to 1: a value of 0.4 at level 3 gains a third of 0.6 and becomes 0.6.
// At level 9 it reaches 1.
float PlayerCards::Raised(float value, std::int32_t level) { return (1.0f - value) * RatingShare(level) + value; }

// Lower is quicker. The time falls evenly from 1 at level 0 to 0.5 at level 9, whatever the
// athlete's own value.
float PlayerCards::Reaction(std::int32_t level) {
    return 1.0f + static_cast<float>(Bounded(level)) * (ReactionAtMax - 1.0f) / static_cast<float>(MaxLevel);
}

float PlayerCards::ChampionReaction(float own, std::int32_t level) {
    const auto steps = static_cast<float>(std::clamp(level - MaxLevel, 0, 3));
    // Each level above 9 takes 5% off the athlete's own time, but not past 0.5: at level 12, 0.9
    // becomes 0.85 * 0.9 = 0.765.
    return std::max(ReactionAtMax, (1.0f - ChampionReactionStep * steps) * own);
}

bool PlayerCards::ChampionReadsSooner(Role role) { return !Has(role, PlayerStat::Reaction); }

AthleteAttributes PlayerCards::Attributes(Role role, const AthleteAttributes& own, std::int32_t level) {
    AthleteAttributes raised = own;
    // Without this return, a libero at level 0 would lose their own reaction time to the 1.0 that
    // Reaction(0) gives.
    if (level <= 0) return raised;
    // Reaction is left out because Raised moves values towards 1, which would slow a quick
    // athlete.
    for (const PlayerStat stat : Rows(role))
        if (stat != PlayerStat::Reaction) raised.*AttributeOf(stat) = Raised(own.*AttributeOf(stat), level);
    if (!ChampionReadsSooner(role))
        raised.Reaction = Reaction(level);
    else if (level > MaxLevel)
        raised.Reaction = ChampionReaction(own.Reaction, level);
    return raised;
}

std::vector<std::pair<SkillLine, std::int32_t>> PlayerCards::SpecialSkills(Role role) {
    std::vector<std::pair<SkillLine, std::int32_t>> skills;
    if (Has(role, PlayerStat::Serve)) skills.emplace_back(SkillLine::JumpServe, JumpServeLevel);
    if (role == Role::Setter) skills.emplace_back(SkillLine::SetterTip, SetterTipLevel);
    return skills;
}

std::int32_t PlayerCards::LineLevel(Role role, SkillLine line, std::int32_t level) {
    const std::int32_t bounded = Bounded(level);
    switch (line) {
        case SkillLine::CannonSpike:
            return Has(role, PlayerStat::Attack) ? bounded : 0;
        case SkillLine::Wall:
            return Has(role, PlayerStat::Block) ? bounded : 0;
        case SkillLine::DiveSave:
            return Has(role, PlayerStat::Defence) ? bounded : 0;
        case SkillLine::JumpServe:
        case SkillLine::SetterTip:
            break;
    }
    // Below its starting level a special skill is 0, and from there it takes the card's full
    // level: a jump serve goes from 0 at level 3 to 4 at level 4.
    for (const auto& [special, from] : SpecialSkills(role))
        if (special == line && bounded >= from) return bounded;
    return 0;
}

gameplay::TeamRoster PlayerCards::Apply(const gameplay::TeamRoster& roster, const std::vector<std::int32_t>& levels) {
    gameplay::TeamRoster raised = roster;
    for (std::size_t i = 0; i < roster.Athletes().size(); ++i) {
        const gameplay::RosterAthlete& athlete = roster.Athletes()[i];
        raised.AttributesAt(static_cast<int>(i)) = Attributes(athlete.Role, athlete.Attributes, LevelAt(levels, i));
    }
    return raised;
}

std::vector<std::int32_t> PlayerCards::SkillLevels(const gameplay::TeamRoster& roster,
                                                   const std::vector<std::int32_t>& levels) {
    std::vector<std::int32_t> flat;
    // Lays out one row per athlete with one entry per line, so the SkillLine values must run from
    // 0 to LineCount - 1 without gaps.
    for (std::size_t i = 0; i < roster.Athletes().size(); ++i)
        for (int line = 0; line < TeamSkillLevels::LineCount; ++line)
            flat.push_back(LineLevel(roster.Athletes()[i].Role, static_cast<SkillLine>(line), LevelAt(levels, i)));
    const bool any = std::any_of(flat.begin(), flat.end(), [](std::int32_t level) { return level > 0; });
    return any ? Saved(flat) : std::vector<std::int32_t>();
}

std::vector<std::int32_t> PlayerCards::Saved(const std::vector<std::int32_t>& flat) {
    constexpr std::size_t lines = TeamSkillLevels::LineCount;
    // Lists of another length, such as those already shortened, are returned as they are.
    if (flat.size() != TeamSkillLevels::RosterSize * lines) return flat;
    // Starting at lines - 1 means that only the last column can be dropped, even if others are all
    // zero. With five lines, a level at index 9 gives 9 % 5 + 1 = 5 and keeps every column.
    std::size_t used = lines - 1;
    for (std::size_t i = 0; i < flat.size(); ++i)
        if (flat[i] > 0) used = std::max(used, i % lines + 1);
    std::vector<std::int32_t> saved;
    for (std::size_t i = 0; i < flat.size(); ++i)
        if (i % lines < used) saved.push_back(flat[i]);
    return saved;
}

std::int32_t PlayerCards::Shown(PlayerStat stat, const AthleteAttributes& attributes) {
    const float value = attributes.*AttributeOf(stat);
    // Quicker is better, and 1 is the middle.
    return Rating(AttributeOf(stat) == &AthleteAttributes::Reaction ? 0.5f + (1.0f - value) : value);
}

std::int32_t PlayerCards::Rating(float value) {
    return std::clamp(base::Truncate<std::int32_t>(base::RoundHalfEven(value * 100.0f)), 0, 100);
}

std::int32_t PlayerCards::TeamLevel(const gameplay::TeamRoster& roster, const std::vector<std::int32_t>& levels) {
    // The mean runs over stats, not athletes, so a libero weighs three rows and the others four.
    return Mean(ShownRows(roster, levels, [](PlayerStat) { return true; }), 0);
}

std::int32_t PlayerCards::TeamRow(const gameplay::TeamRoster& roster, const std::vector<std::int32_t>& levels,
                                  PlayerStat stat) {
    // The -1 keeps a stat that nobody has apart from a real rating of 0.
    return Mean(ShownRows(roster, levels, [&](PlayerStat row) { return row == stat; }), -1);
}

} // namespace app
