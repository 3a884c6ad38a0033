/*
 * Tests how TeamState groups its athletes by the current lineup and looks them up by id. Rotations
 * and libero changes are made on the lineup, and the rows, the active six and the bench must
 * follow.
 */
#include "gameplay/tactics/TeamState.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Errors.h"
#include "tests/gameplay/tactics/TestTeam.h"

namespace gameplay {
namespace {

using testing::ElementsAre;
using T = TestTeam;

template <typename Members>
std::vector<AthleteId> Ids(const Members& members) {
    std::vector<AthleteId> ids;
    for (const Athlete& athlete : members) ids.push_back(athlete.Id());
    return ids;
}

TEST(TeamState, ItsRowsFollowTheLineup) {
    TestTeam team;
    // Taken once and read again after the rotation: it must follow the lineup, not keep the
    // athletes it first had. The order runs from position 4 to 2.
    const auto frontRow = team.State.FrontRowAthletes();
    EXPECT_THAT(Ids(frontRow), ElementsAre(T::Opposite, T::Middle1, T::Outside1));
    EXPECT_EQ(team.State.BenchedAthlete()->Id(), T::Libero);

    team.State.Lineup().Rotate();
    EXPECT_THAT(Ids(frontRow), ElementsAre(T::Outside2, T::Opposite, T::Middle1));

    team.State.Lineup().ApplyLiberoPolicyAtDeadBall(false);
    EXPECT_THAT(Ids(team.State.ActiveAthletes()),
                ElementsAre(T::Setter, T::Outside1, T::Middle1, T::Opposite, T::Outside2, T::Libero));
    EXPECT_EQ(team.State.BenchedAthlete()->Id(), T::Middle2);
}

TEST(TeamState, KnowsOnlyItsOwnAthletes) {
    TestTeam team;
    EXPECT_EQ(team.State.DesignatedSetter(), T::Setter);
    EXPECT_EQ(team.State.Get(T::Libero).Position(), (Vec3{5.8f, 0, -1.5f}));
    EXPECT_THROW(team.State.Get(AthleteId{200}), base::ArgumentError);

    EXPECT_EQ(team.State.SkillLevel(T::Outside1, SkillLine::Wall), 0);
    std::array<std::int32_t, 35> levels{};
    // The levels lie in one row, five skills for each of seven athletes, so Outside1, the second,
    // starts at index 5.
    levels[1 * 5 + static_cast<std::size_t>(SkillLine::Wall)] = 7;
    team.State.Skills = TeamSkillLevels(levels);
    EXPECT_EQ(team.State.SkillLevel(T::Outside1, SkillLine::Wall), 7);
    // An unknown id has level 0 here, while Get throws for it.
    EXPECT_EQ(team.State.SkillLevel(AthleteId{200}, SkillLine::Wall), 0);
}

} // namespace
} // namespace gameplay
