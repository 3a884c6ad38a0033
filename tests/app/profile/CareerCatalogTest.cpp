/*
 * Checks the career ladder by asking the catalogue which fixtures exist, what a profile has
 * opened, how fast a match runs and how strong a rival is. Progress lives in the profile, as
 * cleared fixture ids and earned trophy ids, so a test fills a profile and hands it to the
 * lookups. Leagues and slots count from 0, while the round text counts from 1.
 */
#include "app/profile/career/CareerCatalog.h"

#include <gtest/gtest.h>

#include "app/profile/ProfileData.h"
#include "base/Errors.h"
#include "gameplay/core/OpponentProfile.h"
#include "gameplay/core/TeamSkills.h"

namespace {

using app::AppMatchMode;
using app::CareerCatalog;
using app::MatchDifficulty;
using app::ProfileData;

// Clears fixtures from the bottom of the ladder up, so the count alone says how far the club has
// come: 6 ends the first league, 18 the last. The count must not exceed the list, since the index
// follows it unchecked.
ProfileData WithCleared(int fixtures) {
    ProfileData profile;
    for (int i = 0; i < fixtures; ++i)
        profile.ClearedFixtureIds.push_back(CareerCatalog::Fixtures()[static_cast<std::size_t>(i)].Id);
    return profile;
}

TEST(CareerCatalog, IsALadderOfThreeLeagues) {
    ASSERT_EQ(CareerCatalog::Fixtures().size(), 18u);
    const app::CareerFixture& regional = *CareerCatalog::Find("regional-03");
    EXPECT_EQ(regional.OpponentId, "falcons");
    EXPECT_EQ(regional.ChapterName, "Regional League");
    // Six local fixtures take indexes 0 to 5, so the third regional one gets 6 + 2 = 8. Its slot
    // within the league is 2, which the round text shows as 3.
    EXPECT_EQ(regional.Index, 8);
    EXPECT_EQ(regional.Difficulty, MatchDifficulty::Standard);
    EXPECT_EQ(CareerCatalog::SlotOf(regional), 2);
    EXPECT_EQ(CareerCatalog::Round("regional-03"), "Match 3 of 6");
    // A league has six matches; a number beyond them gives an empty text, not an error.
    EXPECT_EQ(CareerCatalog::Round("regional-07"), "");
    EXPECT_TRUE(CareerCatalog::IsLeagueFinal(*CareerCatalog::Find("local-06")));
    EXPECT_EQ(CareerCatalog::LeagueOfRival("balanced_finalist"), 2);
}

TEST(CareerCatalog, OpensFixtureByFixture) {
    const ProfileData fresh;
    EXPECT_EQ(CareerCatalog::NextFixture(fresh)->Id, "local-01");
    EXPECT_TRUE(CareerCatalog::IsAvailable(fresh, "local-01"));
    EXPECT_FALSE(CareerCatalog::IsAvailable(fresh, "local-02"));
    EXPECT_FALSE(CareerCatalog::DifficultyUnlocked(fresh, MatchDifficulty::Challenging));

    const ProfileData first = WithCleared(6);
    EXPECT_TRUE(CareerCatalog::IsAvailable(first, "regional-01"));
    EXPECT_TRUE(CareerCatalog::ChapterComplete(first, 0));
    EXPECT_TRUE(CareerCatalog::OpponentUnlocked(first, "foxes"));
    EXPECT_FALSE(CareerCatalog::OpponentUnlocked(first, "vipers"));
    // With the whole ladder cleared there is no next fixture, so callers have to check for null.
    EXPECT_EQ(CareerCatalog::NextFixture(WithCleared(18)), nullptr);
}

TEST(CareerCatalog, KeepsWonLeaguesOpenAfterARestart) {
    ProfileData profile;
    // No fixture is cleared here, so the won league and the open difficulty can come from the
    // trophy alone.
    profile.EarnedTrophyIds = {"regional"};
    EXPECT_TRUE(CareerCatalog::LeagueWon(profile, 1));
    EXPECT_TRUE(CareerCatalog::DifficultyUnlocked(profile, MatchDifficulty::Challenging));
    EXPECT_THROW(CareerCatalog::LeagueWon(profile, 3), base::ArgumentOutOfRangeError);
}

TEST(CareerCatalog, KnowsFixturesByTheirOldNames) {
    // Old ids numbered the leagues in one run: local-14 is 14 - 12 = 2, hence national-02. Ids
    // outside that pattern come back unchanged, such as 19, which lies past the 18 fixtures, or a
    // number with one digit or a sign.
    const std::pair<const char*, const char*> ids[] = {
        {"local-07", "regional-01"}, {"local-12", "regional-06"}, {"local-14", "national-02"},
        {"local-18", "national-06"}, {"local-06", "local-06"},    {"local-19", "local-19"},
        {"local-7", "local-7"},      {"local-+7", "local-+7"},    {"regional-02", "regional-02"}};
    for (const auto& [old, now] : ids) EXPECT_EQ(CareerCatalog::MigratedFixtureId(old), now);
}

TEST(CareerCatalog, PlaysFasterFromLeagueToLeague) {
    const auto speed = [](int cleared, AppMatchMode mode, const char* fixture = "") {
        return CareerCatalog::GameSpeed(WithCleared(cleared), mode, fixture);
    };
    EXPECT_EQ(speed(18, AppMatchMode::Tutorial), 0.9f);
    // Thirteen cleared fixtures reach the national league, yet a regional career match stays at
    // 0.95. An exhibition has no fixture and goes by progress.
    EXPECT_EQ(speed(13, AppMatchMode::Career, "regional-02"), 0.95f);
    EXPECT_EQ(speed(6, AppMatchMode::Exhibition), 0.95f);
    EXPECT_EQ(speed(18, AppMatchMode::Exhibition), 1.0f);
    EXPECT_EQ(speed(18, AppMatchMode::Career, "local-01"), 1.0f);
}

TEST(CareerCatalog, TunesRivalsForTheDifficulty) {
    const auto shadows = CareerCatalog::ConfiguredOpponent("shadows", MatchDifficulty::Introductory);
    EXPECT_EQ(shadows.TipTendency, 0.5f);
    EXPECT_FALSE(shadows.JumpServes);

    const auto own = CareerCatalog::Opponent("dragons");
    const auto dragons = CareerCatalog::ConfiguredOpponent("dragons", MatchDifficulty::Introductory);
    EXPECT_EQ(dragons.JumpServes, own.JumpServes);
    EXPECT_EQ(dragons.SpikePowerScale, 1.0f);
    EXPECT_EQ(dragons.TipTendency, own.TipTendency);
    EXPECT_EQ(dragons.AttackMultiplier, own.AttackMultiplier);
    EXPECT_FLOAT_EQ(dragons.ReactionDelay, own.ReactionDelay + 0.05f);

    EXPECT_EQ(CareerCatalog::ConfiguredOpponent("balanced_finalist", MatchDifficulty::Challenging).BlockCommitEagerness,
              0.4f);
    // Balanced in its own league only.
    EXPECT_FLOAT_EQ(CareerCatalog::ConfiguredOpponent("vipers", MatchDifficulty::Standard).AttackMultiplier,
                    1.14f * 0.9f);
    // At Standard the multiplier is 1.14 * 0.9 = 1.026, so a harder match does not simply reuse
    // the same figure.
    EXPECT_FLOAT_EQ(CareerCatalog::ConfiguredOpponent("vipers", MatchDifficulty::Challenging).AttackMultiplier, 1.08f);
    EXPECT_THROW(CareerCatalog::Opponent("nobody"), base::ArgumentError);
    for (const std::string& rival : CareerCatalog::ProfileIds())
        for (const int difficulty : {0, 1, 2})
            EXPECT_NO_THROW(CareerCatalog::ConfiguredOpponent(rival, static_cast<MatchDifficulty>(difficulty)));
}

TEST(CareerCatalog, GivesRivalsTheSkillOfTheirClub) {
    using gameplay::SkillLine;
    const auto power = CareerCatalog::OpponentSkills("heavy_hitters", 1);
    EXPECT_EQ(power.Level(0, SkillLine::CannonSpike), 0) << "a setter does not spike";
    EXPECT_EQ(power.Level(1, SkillLine::CannonSpike), 3);
    EXPECT_EQ(power.Level(1, SkillLine::Wall), 0);
    // The third argument lifts skills a club has, here up to level 9. A club without skills, like
    // local_club below, gains nothing from it.
    EXPECT_EQ(CareerCatalog::OpponentSkills("guardians", 2, 6).Level(6, SkillLine::DiveSave), 9);
    EXPECT_FALSE(CareerCatalog::OpponentSkills("river_hawks", 2).Any());
    EXPECT_FALSE(CareerCatalog::OpponentSkills("local_club", 2, 5).Any());
    EXPECT_THROW(CareerCatalog::OpponentSkills("foxes", 3), base::ArgumentOutOfRangeError);
    EXPECT_THROW(CareerCatalog::OpponentSkills("foxes", 0, -1), base::ArgumentOutOfRangeError);
}

} // namespace
