/*
 * Checks which rosters are accepted, how the service order rotates, and when the libero changes
 * places with a middle. The lineup keeps the rotation and the current exchange between calls, so
 * the steps within a test build on each other. After a rotation the libero policy has to run
 * before the lineup is sure to be valid again.
 */
#include "gameplay/core/LineupController.h"

#include <algorithm>

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/core/Checkpoint.h"
#include "gameplay/core/DefaultRosters.h"

namespace gameplay {
namespace {

// The player's club, numbered 100 to 106 in the order of its service, the libero last.
constexpr AthleteId Setter{100};
// The middles are three places apart in the order, so one is in the back row whenever the other is
// in front.
constexpr AthleteId FirstMiddle{102};
constexpr AthleteId SecondMiddle{105};
constexpr AthleteId Libero{106};

LineupController Lineup(int rotation) {
    return LineupController::CreateDefault(DefaultRosters::PlayerClub(), rotation);
}

TEST(TeamRoster, IsSevenOfTheRightRoles) {
    const std::vector<RosterAthlete> good = DefaultRosters::PlayerClub().Athletes();
    // The third case also breaks the roles, so its message shows that duplicate ids are checked
    // first. In the fourth, Reaction is reported ahead of Passing.
    const struct {
        void (*Break)(std::vector<RosterAthlete>&);
        const char* Problem;
    } cases[] = {
        {[](auto& a) { a.pop_back(); }, "Roster X must have exactly 7 athletes, has 6"},
        {[](auto& a) { a[2].Role = Role::OutsideHitter; }, "Roster X must be S, OH, OH, MB, MB, OPP, L"},
        {[](auto& a) { a[1].Id = a[0].Id, a[2].Role = Role::Libero; }, "Duplicate athlete id A100 in roster X"},
        {[](auto& a) { a[0].Name = "Y", a[0].Attributes.Reaction = a[0].Attributes.Passing = 2; },
         "X/Y: Reaction 2 outside 0.5..1.5"},
    };
    for (const auto& [breakIt, problem] : cases) {
        std::vector<RosterAthlete> athletes = good;
        breakIt(athletes);
        try {
            const TeamRoster roster("X", athletes);
            ADD_FAILURE() << problem;
        } catch (const base::InvalidOperationError& error) {
            EXPECT_STREQ(error.what(), problem);
        }
    }
    std::vector<RosterAthlete> shuffled = good;
    std::ranges::reverse(shuffled);
    const TeamRoster roster("X", shuffled);
    EXPECT_EQ(roster.IndexOf(Libero), 0);
    // Find counts in the roster's own order, so in the reversed list athlete 101 is the second
    // outside hitter. An unknown id gives -1 from IndexOf but throws from RoleOf.
    EXPECT_EQ(roster.Find(Role::OutsideHitter, 1), AthleteId{101});
    EXPECT_EQ(roster.IndexOf(AthleteId{9}), -1);
    EXPECT_THROW(roster.RoleOf(AthleteId{9}), base::ArgumentError);
    EXPECT_THROW(roster.Find(Role::OutsideHitter, 2), base::InvalidOperationError);
}

TEST(LineupController, RotatesThroughTheOrderOfService) {
    LineupController lineup = Lineup(0);
    EXPECT_EQ(lineup.ServerId(), Setter);
    for (int i = 0; i < 6; ++i) {
        EXPECT_EQ(lineup.ServerId(), AthleteId{100 + i});
        EXPECT_EQ(lineup.CourtPositionOf(lineup.OccupantAtPosition(4)), 4);
        lineup.Rotate();
    }
    EXPECT_EQ(lineup.ServerId(), Setter);
    // Rotations wrap at six, below zero as well: 7 becomes 1 and -1 becomes 5.
    EXPECT_EQ(Lineup(7).RotationIndex(), 1);
    EXPECT_EQ(Lineup(-1).RotationIndex(), 5);
}

TEST(LineupController, TheLiberoStandsInForAMiddleOfTheBackRow) {
    // The second middle begins in position 6.
    LineupController lineup = Lineup(0);
    EXPECT_EQ(lineup.ApplyLiberoPolicyAtDeadBall(true),
              (LiberoTransition{LiberoTransitionKind::LiberoEntered, SecondMiddle, 5}));
    EXPECT_EQ(lineup.CourtPositionOf(Libero), 6);
    EXPECT_FALSE(lineup.IsActive(SecondMiddle));
    EXPECT_EQ(lineup.LiberoReplacedAthlete(), SecondMiddle);

    lineup.Rotate();
    EXPECT_EQ(lineup.ApplyLiberoPolicyAtDeadBall(true), LiberoTransition{});
    // Two rotations take the libero from position 6 through 5 to 4, in the front row. Rotate does
    // not swap him out itself, so Validate fails until the policy has run.
    lineup.Rotate();
    EXPECT_TRUE(lineup.IsFrontRow(Libero));
    EXPECT_THROW(lineup.Validate(), base::InvalidOperationError);
    EXPECT_EQ(lineup.ApplyLiberoPolicyAtDeadBall(false).Kind, LiberoTransitionKind::RegularReturned);

    // Not again before a rally was played; then for the other middle, who only stays to serve.
    EXPECT_EQ(lineup.ApplyLiberoPolicyAtDeadBall(false), LiberoTransition{});
    // Entering again needs a completed rally; leaving does not, as the return above shows.
    lineup.OnRallyCompleted();
    // With true the middle in position 1 stays on to serve. With false the libero takes that
    // place, and ServerId throws because he may not serve. The next true brings the middle back,
    // which makes four exchanges in all.
    EXPECT_EQ(lineup.ApplyLiberoPolicyAtDeadBall(true), LiberoTransition{});
    EXPECT_EQ(lineup.ApplyLiberoPolicyAtDeadBall(false).Regular, FirstMiddle);
    EXPECT_EQ(lineup.CourtPositionOf(Libero), 1);
    EXPECT_THROW(lineup.ServerId(), base::InvalidOperationError);
    EXPECT_EQ(lineup.ApplyLiberoPolicyAtDeadBall(false), LiberoTransition{});
    EXPECT_EQ(lineup.ApplyLiberoPolicyAtDeadBall(true).Regular, FirstMiddle);
    EXPECT_EQ(lineup.ReplacementCount(), 4);
}

TEST(LineupController, RestoresAndRefusesWhatNoTeamCanBe) {
    LineupController lineup = Lineup(3);
    // At rotation 3 the first middle is in position 6, so the checkpoint is taken with the libero
    // on court.
    lineup.ApplyLiberoPolicyAtDeadBall(false);
    TeamCheckpoint good;
    lineup.CaptureCheckpoint(good);
    // Starts from another rotation, so agreement can only come from the checkpoint.
    LineupController restored = Lineup(0);
    restored.RestoreCheckpoint(good);
    EXPECT_EQ(restored.ActiveAthletes(), lineup.ActiveAthletes());
    EXPECT_EQ(restored.RotationIndex(), 3);

    void (*const breaks[])(TeamCheckpoint&) = {
        [](auto& c) { c.ServiceOrder[0] = Libero.Value; },
        [](auto& c) { c.ServiceOrder[0] = c.ServiceOrder[1]; },
        [](auto& c) { c.ServiceOrder.pop_back(); },
        [](auto& c) { c.RotationIndex = 6; },
        [](auto& c) { c.LiberoSlot = -2; },
        [](auto& c) { c.ReplacementCount = -1; },
    };
    for (const auto breakIt : breaks) {
        // Each case spoils a new copy, so exactly one thing is wrong with it.
        TeamCheckpoint broken = good;
        breakIt(broken);
        EXPECT_THROW(restored.RestoreCheckpoint(broken), base::ArgumentError);
    }
}

} // namespace
} // namespace gameplay
