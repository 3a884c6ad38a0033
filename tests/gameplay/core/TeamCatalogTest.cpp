/*
 * Checks the fixed list of teams and the rosters built from it. A team is looked up by its id, its
 * stars scale a common template into athlete attributes, and the stars can be worked out again
 * from the finished roster. Opponent profiles lead to a roster too, including profiles whose id is
 * not in the catalog.
 */
#include "gameplay/core/TeamCatalog.h"

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/core/DefaultRosters.h"

namespace gameplay {
namespace {

TEST(TeamCatalog, HoldsAPracticeClubAndThreeLeagues) {
    // Three leagues of six teams and the practice club: 3 * 6 + 1 = 19. The careers leave the club
    // out.
    EXPECT_EQ(TeamCatalog::All().size(), 19u);
    EXPECT_EQ(TeamCatalog::Careers().size(), 18u);
    for (int league = 0; league < TeamCatalog::LeagueCount; ++league) {
        const auto teams = TeamCatalog::League(league);
        ASSERT_EQ(teams.size(), 6u);
        for (int slot = 0; slot < 6; ++slot) EXPECT_EQ(teams[static_cast<std::size_t>(slot)]->Slot(), slot);
    }
    EXPECT_THROW(TeamCatalog::League(3), base::ArgumentOutOfRangeError);
    EXPECT_EQ(TeamCatalog::Resolve("heavy_hitters").DisplayName(), "Fireballs");
    // Lookup goes by id and not by display name. Find answers an unknown id with nothing, Resolve
    // throws.
    EXPECT_FALSE(TeamCatalog::Find("Fireballs"));
    EXPECT_THROW(TeamCatalog::Resolve("Fireballs"), base::ArgumentError);
}

TEST(TeamCatalog, StarsScaleTheTemplateAndCanBeReadBack) {
    // One star goes half the way from the template to the lower bound, (0.6 + 0) / 2 = 0.3. Five
    // stars go half the way to the upper one, (5.4 + 7) / 2 = 6.2.
    EXPECT_FLOAT_EQ(TeamCatalog::Scaled(0.6f, 1, 0, 1), 0.3f);
    EXPECT_FLOAT_EQ(TeamCatalog::Scaled(5.4f, 5, 4.2f, 7), 6.2f);
    EXPECT_THROW(TeamCatalog::Scaled(1, 6, 0, 1), base::ArgumentOutOfRangeError);

    const TeamRoster fireballs = TeamCatalog::Roster(TeamCatalog::Resolve("heavy_hitters"));
    EXPECT_FLOAT_EQ(fireballs.Athletes()[6].Attributes.Passing, 0.45f);
    EXPECT_FLOAT_EQ(fireballs.Athletes()[0].Attributes.Attack, 0.5125f);
    // StarsOf has to undo Scaled for every team in the catalog, so a change to one of them needs
    // the other.
    for (const TeamDefinition& team : TeamCatalog::All())
        EXPECT_EQ(TeamCatalog::StarsOf(TeamCatalog::Roster(team)), team.Stars()) << team.DisplayName();
}

TEST(DefaultRosters, BuildsTheTeamOfAnyProfile) {
    OpponentProfile profile = OpponentProfile::Of("falcons");
    profile.PassingMultiplier = 1.2f;
    TeamRoster falcons = DefaultRosters::Opponent(profile);
    EXPECT_EQ(falcons.TeamName(), "Falcons");
    EXPECT_EQ(falcons.Athletes()[0].Id, AthleteId{200});
    EXPECT_FLOAT_EQ(falcons.Athletes()[0].Attributes.JumpHeight, 0.68f);
    // A multiplier of 1.2 may not lift an attribute above 1.
    EXPECT_LE(falcons.Athletes()[6].Attributes.Passing, 1.0f);

    // An id the catalog does not hold still gives a full team, with names after the position and
    // the plain template attributes.
    profile = {};
    profile.Id = "somebody";
    profile.DisplayName = "Somebody";
    const TeamRoster stranger = DefaultRosters::Opponent(profile);
    EXPECT_EQ(stranger.Athletes()[1].Name, "Outside 1");
    EXPECT_EQ(stranger.Athletes()[1].Attributes, DefaultRosters::TemplateAttributes(1));
}

TEST(OpponentProfile, EveryCallGivesACopy) {
    // A new configuration starts with the practice club's profile.
    EXPECT_EQ(OpponentProfile::LocalClub(), OpponentProfile{});
    OpponentProfile changed = OpponentProfile::NetWall();
    changed.Aggression = 1;
    EXPECT_EQ(OpponentProfile::NetWall().Aggression, 0.45f);
    EXPECT_EQ(OpponentProfile::AllRelease().size(), 19u);
}

} // namespace
} // namespace gameplay
