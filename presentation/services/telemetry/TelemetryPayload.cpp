/*
 * Builds the names and values that go out with events and user properties. Match describes one
 * record, Progress the player's standing around a match, and UserProperties the profile as a
 * whole; the small label methods below give them fixed texts. Nothing is stored: each result
 * depends on the arguments and the catalogues alone. Values that are undefined or unknown are left
 * out, and numbers are brought into range before they are added.
 */
#include "presentation/services/telemetry/TelemetryPayload.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerObjectives.h"
#include "base/EnumNames.h"
#include "base/Lists.h"
#include "presentation/hud/rules/ControlStyles.h"
#include "presentation/training/rules/MatchHints.h"

namespace presentation {

using app::AppMatchMode;
using app::CareerCatalog;
using app::ProfileData;

namespace {

// The longest time reported for a match, one day; Match cuts longer ones down to it.
constexpr double MostSeconds = 86400.0;
constexpr std::int32_t Leagues = 3;

std::int64_t NotNegative(std::int64_t count) { return std::max<std::int64_t>(count, 0); }

/// Null unless it is a match of the career that the catalogue knows.
const app::CareerFixture* FixtureOf(AppMatchMode mode, std::string_view fixtureId) {
    return mode == AppMatchMode::Career ? CareerCatalog::Find(fixtureId) : nullptr;
}

} // namespace

TelemetryPayload::Parameters TelemetryPayload::Match(const TelemetryRecord& record) {
    // Not-a-number would pass through the clamp, so it is caught first. 90000 seconds become 86400
    // and -5 becomes 0, but infinity also becomes 0, not the maximum.
    const double seconds = std::isfinite(record.Seconds) ? std::clamp(record.Seconds, 0.0, MostSeconds) : 0.0;
    Parameters all = {{"foreground_seconds", seconds},
                      {"receptions", NotNegative(record.Receptions)},
                      {"attempts", NotNegative(record.Attempts)},
                      {"missed", NotNegative(record.Missed)}};
    const auto add = [&](std::string_view key, std::string_view value) {
        all.emplace_back(std::string(key), std::string(value));
    };
    // ModeLabel returns an empty text for a value outside the enumeration, so such a mode is left
    // out here instead of being sent without a name.
    if (record.Mode && base::IsDefined(*record.Mode)) add("mode", ModeLabel(*record.Mode));
    if (record.Difficulty && base::IsDefined(*record.Difficulty)) add("difficulty", base::NameOf(*record.Difficulty));
    if (CareerCatalog::Find(record.Fixture)) add("fixture", record.Fixture);
    if (base::Contains(CareerCatalog::ProfileIds(), record.Opponent)) add("opponent", record.Opponent);
    if (base::Contains(MatchHints::CoreMoments, record.Moment)) add("moment", record.Moment);
    if (record.Level && base::IsDefined(*record.Level)) add(LevelKey, base::NameOf(*record.Level));
    // The check has to come first, because ControlsLabel names every style other than its two
    // special ones "Chips and swipes".
    if (record.Controls && ControlStyles::IsValid(*record.Controls)) add(ControlsKey, ControlsLabel(*record.Controls));
    return all;
}

TelemetryPayload::Parameters TelemetryPayload::Progress(const ProfileData& before, AppMatchMode mode,
                                                        std::string_view fixtureId,
                                                        const app::MatchResultData* result) {
    const app::CareerFixture* fixture = FixtureOf(mode, fixtureId);
    // A career match counts for its own league, even one the player has already won. Other matches
    // count for the first league not yet won; with all three won, LeagueReached gives 3 and the
    // minimum makes it 2, the last index.
    const std::int32_t league =
        fixture ? CareerCatalog::LeagueOf(*fixture) : std::min(LeagueReached(before), Leagues - 1);
    Parameters all = {{"league", LeagueLabel(league)}, {"card_levels", CardLevels(before)}};
    const auto add = [&](const char* key, std::int64_t number) { all.emplace_back(key, number); };
    if (fixture) {
        const app::FixtureRecordData* known = app::CareerObjectives::FindRecord(before, fixtureId);
        // The record holds the attempts before this match, so 4 are sent as 5, and a fixture
        // without a record is sent as 1. Widening before the addition keeps the largest stored
        // count from overflowing.
        add("fixture_attempt", known ? std::int64_t{known->Attempts} + 1 : 1);
        add("losses_since_win", known ? known->LossesSinceWin : 0);
    }
    if (result) {
        add("user_score", NotNegative(result->UserScore));
        add("opponent_score", NotNegative(result->OpponentScore));
        // Counts the set bits: a mask of 5, binary 101, gives 2 stars. The cast is needed because
        // std::popcount takes unsigned types only.
        add("stars_new", std::popcount(static_cast<std::uint32_t>(result->FreshStarMask)));
    }
    return all;
}

TelemetryPayload::Properties TelemetryPayload::UserProperties(const ProfileData& profile) {
    const std::int32_t league = LeagueReached(profile);
    // Ids that the catalogue no longer finds are not counted, so the number can be smaller than
    // the list.
    const auto cleared =
        std::ranges::count_if(profile.ClearedFixtureIds, [](const std::string& id) { return CareerCatalog::Find(id); });
    // With all leagues won, league is 3, which LeagueLabel would clamp to the name of the last
    // one; hence the text of its own.
    Properties all = {
        {std::string(ControlsKey), std::string(ControlsLabel(ControlStyles::Of(profile.Preferences)))},
        {"league_reached", league < Leagues ? LeagueLabel(league) : "All leagues won"},
        {"fixtures_cleared", std::to_string(cleared)},
        {"matches_played", std::string(MatchesBucket(profile.CompletedMatches))},
        {"career_runs", std::to_string(profile.CareerRuns)},
    };
    // The property is missing altogether while no level has been chosen.
    if (const auto level = app::TimingLevels::Chosen(profile.Preferences))
        all.emplace_back(std::string(LevelKey), std::string(base::NameOf(*level)));
    return all;
}

std::int32_t TelemetryPayload::LeagueReached(const ProfileData& profile) {
    // Stops at the first league that is not complete: with the first and third won but not the
    // second, the result is 1.
    std::int32_t league = 0;
    while (league < Leagues && CareerCatalog::ChapterComplete(profile, league)) ++league;
    return league;
}

std::string TelemetryPayload::LeagueLabel(std::int32_t league) {
    // Any number is brought into 0 to 2 before it becomes an index, so ChapterNames must hold at
    // least three names.
    return CareerCatalog::ChapterNames()[static_cast<std::size_t>(std::clamp(league, 0, Leagues - 1))];
}

std::int64_t TelemetryPayload::CardLevels(const ProfileData& profile) {
    std::int64_t levels = 0;
    for (const app::CardStackData& card : profile.Cards) levels += NotNegative(card.Level);
    return levels;
}

std::string_view TelemetryPayload::MatchesBucket(std::int32_t matches) {
    // Each test relies on those above it: 4 gives "1-4", 5 gives "5-19" and 100 gives "100+".
    // Negative counts fall under "None".
    if (matches < 1) return "None";
    if (matches < 5) return "1-4";
    if (matches < 20) return "5-19";
    if (matches < 50) return "20-49";
    return matches < 100 ? "50-99" : "100+";
}

std::string_view TelemetryPayload::ModeLabel(AppMatchMode mode) {
    switch (mode) {
        case AppMatchMode::Career:
            return "League";
        case AppMatchMode::Exhibition:
            return "Quick match";
        case AppMatchMode::Tutorial:
            return "Training match";
        case AppMatchMode::Practice:
            return "Warm-up";
    }
    return {};
}

std::string_view TelemetryPayload::ControlsLabel(std::int32_t style) {
    if (style == ControlStyles::Chips) return "Chips only";
    return style == ControlStyles::Swipes ? "Swipes only" : "Chips and swipes";
}

std::string_view TelemetryPayload::ChoiceSource(bool isFirstRun, bool isWarmUp, bool isMatch) {
    // The first flag that is set wins, so a warm-up within the first run is reported as "First
    // run".
    if (isFirstRun) return "First run";
    if (isWarmUp) return "Warm-up";
    return isMatch ? "Match" : "Settings";
}

std::string_view TelemetryPayload::PlacementLabel(app::RewardClaimKind kind) {
    using Kind = app::RewardClaimKind;
    switch (kind) {
        case Kind::BagCut:
            return "bag_cut";
        case Kind::ResultDouble:
            return "result_x2";
        case Kind::PracticeOpen:
            return "practice_open";
        case Kind::GoldVideo:
            return "gold_tile";
        case Kind::GiftDouble:
            return "gift_x2";
        case Kind::BagGoldDouble:
            return "bag_coins_x2";
        case Kind::GemsVideo:
            return "gems_tile";
        // Handled by name so that the switch covers this kind too; it shares "other" with values
        // outside the enumeration.
        case Kind::ResultCredits:
            break;
    }
    return "other";
}

} // namespace presentation
