/*
 * Checks how a quick match gets its opponent: the draw is made from a seed among the rivals the
 * career has opened, stored in the profile, and kept until it can no longer be played or is
 * redrawn. A match in progress pins its draw.
 */
#include "app/profile/matches/QuickMatchRules.h"

#include <gtest/gtest.h>

#include "app/profile/ProfileData.h"

namespace {

using app::ProfileData;
using app::QuickMatchRules;

ProfileData LocalChampion() {
    ProfileData profile;
    // These six cleared fixtures are what opens the six opponents expected below; an empty career
    // leaves only local_club.
    profile.ClearedFixtureIds = {"local-01", "local-02", "local-03", "local-04", "local-05", "local-06"};
    return profile;
}

TEST(QuickMatchRules, DrawsFromTheRivalsMet) {
    ProfileData fresh;
    EXPECT_EQ(QuickMatchRules::Redraw(fresh, 5).OpponentId, "local_club");

    ProfileData profile = LocalChampion();
    EXPECT_EQ(
        QuickMatchRules::AvailableOpponents(profile),
        (std::vector<std::string>{"river_hawks", "heavy_hitters", "floor_defense", "thunder", "foxes", "net_wall"}));
    EXPECT_EQ(QuickMatchRules::Redraw(profile, 1).OpponentId, "thunder");
    // A copy, because the next Redraw overwrites the draw in the profile.
    const std::string id = profile.QuickMatchDraw.Id;
    EXPECT_EQ(QuickMatchRules::Redraw(profile, 42).OpponentId, "heavy_hitters");
    EXPECT_NE(profile.QuickMatchDraw.Id, id);
    EXPECT_EQ(QuickMatchRules::EnsureDraw(profile, 1).Seed, 42) << "a draw that can be played is kept";
}

TEST(QuickMatchRules, ADrawBeingPlayedStays) {
    ProfileData profile = LocalChampion();
    profile.ActiveSession.QuickMatchDrawId = QuickMatchRules::Redraw(profile, 1).Id;
    // Thunder is no longer open after this, so only the running match can keep the draw alive.
    // Once the session is reset, EnsureDraw falls back to local_club.
    profile.ClearedFixtureIds.clear();
    EXPECT_EQ(QuickMatchRules::EnsureDraw(profile, 2).OpponentId, "thunder");
    EXPECT_THROW(QuickMatchRules::Redraw(profile, 2), base::InvalidOperationError);
    profile.ActiveSession = {};
    EXPECT_EQ(QuickMatchRules::EnsureDraw(profile, 2).OpponentId, "local_club");
}

TEST(QuickMatchRules, ValidatesTheStoredDraw) {
    using app::MatchDifficulty;
    // A draw is either wholly empty or wholly filled: a seed without an opponent, or an opponent
    // without a seed, is refused.
    const std::pair<app::QuickMatchDrawData, bool> draws[] = {
        {{}, true},
        {{"", "", 5, MatchDifficulty::Standard}, false},
        {{"", "foxes", 0, MatchDifficulty::Standard}, false},
        {{"a", "foxes", 5, MatchDifficulty::Standard}, true},
        {{" ", "foxes", 5, MatchDifficulty::Standard}, false},
        {{"a", "vipers", 5, MatchDifficulty::Standard}, false},
        {{"a", "foxes", 5, MatchDifficulty::Challenging}, false},
        {{"", "", 0, static_cast<MatchDifficulty>(3)}, false},
    };
    for (const auto& [draw, valid] : draws) {
        ProfileData profile = LocalChampion();
        profile.QuickMatchDraw = draw;
        if (valid)
            EXPECT_NO_THROW(QuickMatchRules::Validate(profile));
        else
            EXPECT_THROW(QuickMatchRules::Validate(profile), base::InvalidOperationError) << draw.OpponentId;
    }
}

} // namespace
