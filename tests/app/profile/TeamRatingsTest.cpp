/*
 * Checks that a club's ratings grow with the cards and training in its profile, that a rival rates
 * higher at a higher difficulty, and that Edge turns the largest gap between two teams into a
 * localized sentence.
 */
#include "app/profile/career/TeamRatings.h"

#include <gtest/gtest.h>

#include "app/profile/ProfileData.h"
#include "presentation/text/Loc.h"

namespace {

using app::MatchDifficulty;
using app::ProfileData;
using app::TeamRatings;
using presentation::Loc;

TEST(TeamRatings, RiseWithCardsTrainingAndForm) {
    ProfileData profile;
    const TeamRatings fresh = TeamRatings::Club(profile);
    EXPECT_EQ(fresh.Teamwork, 70);
    profile.Cards = {{"tactics", 6, 0}, {"player-1", 9, 0}};
    profile.Training = {3, 3, 3};
    const TeamRatings trained = TeamRatings::Club(profile);
    EXPECT_GT(trained.Attack, fresh.Attack);
    EXPECT_GT(trained.Block, fresh.Block);
    EXPECT_GT(trained.Defense, fresh.Defense);
    // 0.88 * 0.7 = 0.616, and 70 / 0.616 = 113.6, which is rounded to 114.
    EXPECT_EQ(trained.Teamwork, 114) << "70 / (0.88 * 0.7)";
}

TEST(TeamRatings, KnowAStrongerRival) {
    const TeamRatings easy = TeamRatings::Opponent("net_wall", MatchDifficulty::Introductory);
    const TeamRatings hard = TeamRatings::Opponent("net_wall", MatchDifficulty::Challenging);
    EXPECT_GT(hard.Teamwork, easy.Teamwork);
    // Block may stay level between the difficulties; Teamwork has to rise.
    EXPECT_GE(hard.Block, easy.Block);
}

TEST(TeamRatings, NameTheLargestDifference) {
    const TeamRatings even{100, 100, 100, 100};
    const auto yours = [](const char* area) { return Loc::F("stat.edge.yours", Loc::T(area)); };
    EXPECT_EQ(TeamRatings::Edge(even, even), Loc::T("stat.edge.even"));
    // A gap of 5 either way still counts as even; 6 is the first to be named.
    EXPECT_EQ(TeamRatings::Edge({105, 95, 100, 100}, even), Loc::T("stat.edge.even"));
    EXPECT_EQ(TeamRatings::Edge({106, 100, 100, 100}, even), yours("stat.rating.attack"));
    // Block leads by 7 and defense trails by 7, so the earlier area wins. Trailing by 8, defense
    // takes over.
    EXPECT_EQ(TeamRatings::Edge({100, 107, 93, 100}, even), yours("stat.rating.block")) << "the first of equals";
    EXPECT_EQ(TeamRatings::Edge({100, 107, 92, 100}, even), Loc::F("stat.edge.theirs", Loc::T("stat.rating.defense")));
}

} // namespace
