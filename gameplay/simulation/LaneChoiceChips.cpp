/*
 * Turns play options and threats into the buttons from which the user chooses a set or an attacker
 * to block. `ForSet` fills one chip for each lane with a set, a free ball or a reason why there is
 * none, `ForCombination` gives at most one more, and `ForBlock` makes one for each threat. Lanes
 * come in as the acting team sees them and are turned into screen lanes for display.
 * `LaneChip::Label` makes the button's text from the finished chip.
 */
#include "gameplay/simulation/LaneChoiceChips.h"

#include <algorithm>
#include <cstdlib>

#include "base/Format.h"
#include "gameplay/simulation/Labels.h"

namespace gameplay {

std::string LaneChip::Label() const {
    if (!Available) return LaneName + "\n" + Reason;
    if (FreeBall) return LaneName + "\n" + std::string(labels::ChipFreeBall);

    // At most one suffix is shown: a combination hides the fast mark, and either hides that the
    // second blocker is late. A committed "MID" chip with jersey 12 and no second blocker reads "✓
    // MID", then "#12 · SINGLE".
    std::string suffix;
    if (Play)
        suffix = std::string(labels::Separator) + *Play;
    else if (Fast)
        suffix = labels::ChipFast;
    else if (!Reachable)
        suffix = labels::ChipSingle;
    return base::Format("{0}{1}\n#{2}{3}", Committed ? labels::ChipCommitted : "", LaneName, Jersey, suffix);
}

namespace LaneChoiceChips {

namespace {

constexpr std::int32_t CombinationLane = 3;

/// The set that a lane's chip stands for: its first, but a slow one rather than a fast one.
const PlayOption* OptionOf(std::span<const PlayOption> options, Lane lane, bool& fast) {
    const PlayOption* pick = nullptr;
    fast = false;
    for (const PlayOption& option : options) {
        if (option.Lane != lane || option.Template == PlayTemplateKind::FreeBall || option.Combination()) continue;
        // Noted even when a slow set is picked, so a chip can be marked fast while its option is
        // the slow one.
        fast = fast || option.IsFast();
        // The first slow set stays: fast A, slow B, slow C picks B. The pointer goes into the
        // caller's span.
        if (!pick || (pick->IsFast() && !option.IsFast())) pick = &option;
    }
    return pick;
}

std::optional<std::string> RouteOf(std::span<const PlayOption> options, AthleteId hitter) {
    std::optional<std::string> route;
    // There is no early exit, so the last matching combination names the route.
    for (const PlayOption& option : options)
        if (option.Combination() && option.Hitter == hitter)
            route = option.Template == PlayTemplateKind::CrossX ? labels::ChipRouteX : labels::ChipTandem;
    return route;
}

std::string ReasonFor(std::span<const std::string> reasons, Lane lane) {
    // Reasons are matched by the team's own lane name, so "MIDDLE:" is looked for and not the
    // screen's "MID:". "LEFT: HITTER RECOVERING" comes back as "RECOVERING".
    const std::string prefix = std::string(TeamLaneLabel(lane)) + ":";
    for (const std::string& reason : reasons)
        if (reason.starts_with(prefix)) return ShortReason(std::string_view(reason).substr(prefix.size()));
    return {};
}

void Replace(std::string& text, std::string_view from, std::string_view to) {
    // Goes on behind the inserted text, so that is not searched again. `from` must not be empty,
    // or the search would always succeed.
    for (std::size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size())
        text.replace(at, from.size(), to);
}

} // namespace

std::int32_t ScreenLaneIndex(TeamSide team, Lane lane) {
    const auto index = static_cast<std::int32_t>(lane);
    // The far team faces the other way: its left, 0, appears at 2.
    return team == TeamSide::Far ? 2 - index : index;
}

std::string_view ScreenLaneName(std::int32_t screenLane) {
    return screenLane == 0 ? labels::ChipLeft : screenLane == 1 ? labels::ChipMid : labels::ChipRight;
}

std::string_view ScreenLaneLabel(TeamSide team, Lane lane) { return ScreenLaneName(ScreenLaneIndex(team, lane)); }

std::string_view TeamLaneLabel(Lane lane) {
    return lane == Lane::Left ? labels::ChipLeft : lane == Lane::Middle ? labels::ChipMiddle : labels::ChipRight;
}

// 207 becomes 8 and -5 becomes 6, so the range is 1 to 100. Taking the remainder first keeps `abs`
// away from the smallest integer, whose absolute value does not fit.
std::int32_t JerseyNumber(std::int32_t appearance) { return std::abs(appearance % 100) + 1; }

std::string WithCannon(std::string_view label, std::int32_t cannonLevel) {
    std::string text(label);
    if (cannonLevel < 1) return text;
    text += ' ';
    for (const std::int32_t from : {1, 4, 7})
        if (cannonLevel >= from) text += labels::ChipStar;
    return text;
}

std::string ShortReason(std::string_view reason) {
    std::string text(reason);
    Replace(text, "HITTER OUT OF POSITION", "OUT OF POSITION");
    Replace(text, "HITTER RECOVERING", "RECOVERING");
    constexpr std::string_view space = " \t\r\n";
    const std::size_t first = text.find_first_not_of(space);
    return first == std::string::npos ? std::string() : text.substr(first, text.find_last_not_of(space) - first + 1);
}

std::array<LaneChip, 3> ForSet(std::span<const PlayOption> options, std::span<const std::string> reasons, TeamSide user,
                               bool routes) {
    // `all_of` is true for an empty list, so emptiness is ruled out first; `options.front()` below
    // relies on it.
    const bool onlyFreeBall = !options.empty() && std::ranges::all_of(options, [](const PlayOption& option) {
        return option.Template == PlayTemplateKind::FreeBall;
    });

    std::array<LaneChip, 3> chips;
    for (const Lane lane : {Lane::Left, Lane::Middle, Lane::Right}) {
        LaneChip chip;
        chip.ScreenLane = ScreenLaneIndex(user, lane);
        chip.LaneName = ScreenLaneName(chip.ScreenLane);
        if (const PlayOption* option = OptionOf(options, lane, chip.Fast)) {
            if (option->BackRow()) chip.LaneName = labels::ChipBackRow;
            chip.Jersey = JerseyNumber(option->Hitter);
            chip.OptionId = option->OptionId;
            chip.Athlete = option->Hitter;
            if (routes) chip.Play = RouteOf(options, option->Hitter);
        } else if (lane == Lane::Middle && onlyFreeBall) {
            chip.FreeBall = true;
            chip.OptionId = options.front().OptionId;
            chip.Athlete = options.front().Hitter;
            chip.Reason = labels::ChipFreeBall;
        } else {
            chip.Available = false;
            chip.OptionId = -1;
            chip.Reason = ReasonFor(reasons, lane);
            if (chip.Reason.empty()) chip.Reason = labels::ChipNoHitter;
        }
        // Stored by screen lane, so the row runs from the left for the far team too.
        chips[static_cast<std::size_t>(chip.ScreenLane)] = std::move(chip);
    }
    return chips;
}

std::optional<LaneChip> ForCombination(std::span<const PlayOption> options) {
    const PlayOption* pick = nullptr;
    for (const PlayOption& option : options) {
        if (!option.Combination()) continue;
        // True while the pick can still be improved: a tandem gives way to a later X, and the
        // first X stays.
        const bool better = pick && pick->Template != PlayTemplateKind::CrossX;
        if (!pick || (better && option.Template == PlayTemplateKind::CrossX)) pick = &option;
    }
    if (!pick) return std::nullopt;

    LaneChip chip;
    chip.ScreenLane = CombinationLane;
    chip.LaneName = pick->Template == PlayTemplateKind::CrossX ? labels::ChipTheX : labels::ChipTandem;
    chip.Jersey = JerseyNumber(pick->Hitter);
    chip.OptionId = pick->OptionId;
    chip.Athlete = pick->Hitter;
    return chip;
}

std::vector<LaneChip> ForBlock(std::span<const ThreatOption> threats, TeamSide user, std::optional<AthleteId> committed,
                               std::span<const AthleteId> helperCannotReach) {
    std::vector<LaneChip> chips;
    for (const ThreatOption& threat : threats) {
        LaneChip chip;
        // The threats' lanes are the attackers' own, hence the opponent's side: for a near user
        // their left is screen lane 2.
        chip.ScreenLane = ScreenLaneIndex(Opponent(user), threat.Lane);
        chip.LaneName = threat.BackRow ? labels::ChipBackRow : ScreenLaneName(chip.ScreenLane);
        chip.Jersey = JerseyNumber(threat.Attacker);
        chip.Athlete = threat.Attacker;
        chip.Committed = committed == threat.Attacker;
        chip.Reachable = std::ranges::find(helperCannotReach, threat.Attacker) == helperCannotReach.end();
        chips.push_back(std::move(chip));
    }
    // Stable, so two attackers in one screen lane keep the order of `threats`.
    std::ranges::stable_sort(chips, {}, &LaneChip::ScreenLane);
    return chips;
}

} // namespace LaneChoiceChips
} // namespace gameplay
