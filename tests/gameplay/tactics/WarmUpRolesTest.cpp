/*
 * Checks how a team's coordinator casts a warm-up drill: who stays, where the others wait, who
 * feeds the ball, and that a repeated order moves nobody. The tests set a cast or change the
 * line-up, then read the athletes' state or ask the coordinator.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/gameplay/tactics/TestTeam.h"

namespace gameplay {
namespace {

using T = TestTeam;
using testing::ElementsAre;
using testing::IsEmpty;

// The ids keep the order of the team's athletes, and the ElementsAre expectations rely on it.
std::vector<AthleteId> Present(TestTeam& team) {
    std::vector<AthleteId> ids;
    for (const Athlete& athlete : team.State.Athletes())
        if (!athlete.Away) ids.push_back(athlete.Id());
    return ids;
}

TEST(WarmUpRoles, ADrillBringsOnlyItsCast) {
    using enum WarmUpCast;
    // On court: Outside2 Opposite Middle1 / Middle2 Setter Outside1.
    TestTeam team(TeamSide::Near, {}, 1);
    // One team goes through the casts in turn, so an athlete sent away by one drill has to come
    // back for a later one.
    const auto castOf = [&](WarmUpCast cast) {
        team.Coordinator().SetWarmUp(cast, true, false, false);
        return Present(team);
    };
    EXPECT_THAT(castOf(Server | Passer), ElementsAre(T::Outside1, T::Middle2));
    EXPECT_THAT(castOf(Setter | Middle), ElementsAre(T::Setter, T::Middle1));
    EXPECT_THAT(castOf(LeftHitter | RightHitter), ElementsAre(T::Opposite, T::Outside2));
    // Hitters takes in the middle as well, whom the left and right hitters alone leave out.
    EXPECT_THAT(castOf(Hitters), ElementsAre(T::Middle1, T::Opposite, T::Outside2));
    EXPECT_THAT(castOf(None), IsEmpty());
    EXPECT_EQ(castOf(Everyone).size(), 6u);
    EXPECT_EQ(team.Coordinator().SmallCast(), false);
}

TEST(WarmUpRoles, TheRestWaitsBesideTheCourt) {
    TestTeam team;
    team.Coordinator().SetWarmUp(WarmUpCast::Server | WarmUpCast::Passer, false, false, true);
    // The opposite is neither server nor passer here, so he stands at the waiting place.
    EXPECT_EQ(team.Get(T::Opposite).Position(), (Vec3{-7.3f, 0, -8.0f}));
    EXPECT_TRUE(team.Coordinator().SmallCast());
    EXPECT_FALSE(team.Coordinator().CanBlock());
    EXPECT_TRUE(team.Coordinator().TakesFirstBall(team.Coordinator().WarmUpFeeder()));
    EXPECT_FALSE(team.Coordinator().TakesFirstBall(T::Outside2));
}

TEST(WarmUpRoles, TheLiberoFeedsWhenHeCan) {
    TestTeam team(TeamSide::Near, {}, 1);
    EXPECT_EQ(team.Coordinator().WarmUpFeeder(), T::Middle2) << "the setter stands in position 6";
    // Until this call the libero is on the bench. Afterwards the feeder changes without a new
    // drill being set.
    team.State.Lineup().ApplyLiberoPolicyAtDeadBall(false);
    EXPECT_EQ(team.Coordinator().WarmUpFeeder(), T::Libero);
}

TEST(WarmUpRoles, NobodyIsMovedTwice) {
    TestTeam team;
    const WarmUpCast cast = WarmUpCast::Setter | WarmUpCast::Hitters;
    team.Coordinator().SetWarmUp(cast, true, false, false);
    // Moved by hand, he shows whether the next call places him again. The same cast and flags must
    // leave him there, while one changed flag makes it another drill.
    team.Get(T::Opposite).SnapTo({1, 0, -2});
    team.Coordinator().SetWarmUp(cast, true, false, false);
    EXPECT_EQ(team.Get(T::Opposite).Position(), (Vec3{1, 0, -2}));
    team.Coordinator().SetWarmUp(cast, false, false, false);
    EXPECT_NE(team.Get(T::Opposite).Position(), (Vec3{1, 0, -2})) << "the drill has changed";
}

} // namespace
} // namespace gameplay
