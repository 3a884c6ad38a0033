/*
 * Turns a team's trait and its recent run of points into changes to how it plays, and supplies the
 * trait's name and line of text. A TraitSituation is checked when built, so Adjust can compare its
 * counts without checking them again. Adjust returns a change only when the trait's own condition
 * holds, and otherwise none.
 */
#include "gameplay/core/TeamTrait.h"

#include <array>

#include "base/Errors.h"

namespace gameplay {

TraitSituation::TraitSituation(int lostInARow, int wonInARow, int deficit, bool wonLastOnBlock)
    : _lostInARow(lostInARow), _wonInARow(wonInARow), _deficit(deficit), _wonLastOnBlock(wonLastOnBlock) {
    if (lostInARow < 0 || wonInARow < 0 || deficit < 0) throw base::ArgumentOutOfRangeError("lostInARow");
    // The last point was either won or lost, so at least one streak must be zero.
    if (lostInARow > 0 && wonInARow > 0) throw base::InvalidOperationError("A team cannot be on both streaks");
}

namespace TeamTraitRules {
namespace {

// Both views are empty by default, which is what entry 0 and a trait outside the table give.
struct Text {
    std::string_view Name;
    std::string_view Line;
};

/// By the trait's number.
constexpr std::array<Text, 19> Texts{{
    {},
    {"Second Wind", "A bad run wakes them up."},
    {"Heavy Hit", "A clean swing arrives heavy."},
    {"Last Touch", "They keep the ball off the floor."},
    {"Thunder Serve", "Their serve comes at you."},
    {"Quick Feet", "Nothing lands cheap against them."},
    {"Iron Wall", "Their blockers own the net."},
    {"Snake Shot", "They find the angle you left open."},
    {"Never Down", "They get up and keep playing."},
    {"Sky High", "They swing from above the block."},
    {"Momentum", "Two points in a row and they go for everything."},
    {"Fake Out", "The swing you read is rarely the one they take."},
    {"Dominance", "A stuff at the net and the next ball comes straight back."},
    {"Rise", "They play their best volleyball from behind."},
    {"Quick Tempo", "The ball is up and gone before your block sets."},
    {"Pack", "Their two blockers move as one."},
    {"Dragon Strike", "A perfect approach ends the rally."},
    {"Court Vision", "Their setter is reading your block."},
    {"Apex", "There is nothing to take away from them."},
}};

Text TextOf(TeamTrait trait) {
    // A negative value would turn into a huge index here, so the single upper bound below catches
    // both ends.
    const auto index = static_cast<std::size_t>(trait);
    return index < Texts.size() ? Texts[index] : Text{};
}

} // namespace

// These are the four traits that Adjust tests. A new trait with a condition there belongs in this
// list too.
bool ReadsTheScore(TeamTrait trait) {
    return trait == TeamTrait::SecondWind || trait == TeamTrait::Momentum || trait == TeamTrait::Dominance ||
           trait == TeamTrait::Rise;
}

// A trait has one value, so at most one branch applies and effects never add up. Fields not named
// in a result keep their defaults.
TraitAdjustment Adjust(TeamTrait trait, const TraitSituation& situation) {
    if (trait == TeamTrait::SecondWind && situation.LostInARow() >= StreakLength)
        return {.ReactionScale = SecondWindReaction};
    if (trait == TeamTrait::Momentum && situation.WonInARow() >= StreakLength)
        return {.AggressionDelta = MomentumAggression, .ServeAggressionDelta = MomentumServeAggression};
    // Dominance depends on the last point alone and needs no streak, unlike Second Wind and
    // Momentum, which wait for StreakLength points in a row.
    if (trait == TeamTrait::Dominance && situation.WonLastOnBlock())
        return {.AggressionDelta = DominanceAggression, .QuickTendencyDelta = DominanceQuick};
    if (trait == TeamTrait::Rise && situation.Deficit() >= RiseDeficit)
        return {.ReactionScale = RiseReaction, .AggressionDelta = RiseAggression, .QuickTendencyDelta = RiseQuick};
    return TraitAdjustment::None();
}

// The views point at string literals, so they stay valid after the temporary Text is gone.
std::string_view Name(TeamTrait trait) { return TextOf(trait).Name; }
std::string_view Line(TeamTrait trait) { return TextOf(trait).Line; }

} // namespace TeamTraitRules
} // namespace gameplay
