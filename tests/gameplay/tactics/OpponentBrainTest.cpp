/*
 * Tests how the computer's team decides on serves, sets, setter tips, attacks and block commits.
 * The fixture sets a far team with an OpponentBrain against a near team, both snapped into
 * formation. Tests change Profile, Tuning or the athletes' places after the brain is built and
 * expect the next decision to follow. The random source has a fixed seed, so the counts over many
 * decisions repeat from run to run, and the checkpoint test shows that stream and memory can be
 * resumed.
 */
#include "gameplay/tactics/OpponentBrain.h"

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/tactics/PlayPlanner.h"
#include "tests/gameplay/tactics/TestTeam.h"

namespace gameplay {
namespace {

using T = TestTeam;

PlayOption Option(int id, PlayTemplateKind kind, AthleteId hitter, Lane lane) {
    return {id, kind, hitter, lane, "", {}, {}, {}};
}

/// The computer plays on the far side against the same club.
class Brain : public testing::Test {
protected:
    Brain() {
        Own.Coordinator().SnapToFormation(false);
        Opponent.Coordinator().SnapToFormation(false);
    }

    // The draw count comes back in the random checkpoint, so the team checkpoint filled along the
    // way is thrown away. The difference between two calls is what one decision has drawn.
    std::int64_t Draws() const {
        TeamCheckpoint ignored;
        return Mind.CaptureCheckpoint(ignored).DrawCount;
    }

    /// How many of 500 attacks aim left of the middle, as the attacker sees it.
    int AttacksToTheLeft() {
        int left = 0;
        for (int i = 0; i < 500; ++i) left += Mind.DecideAttack(Opponent.State, Contact, false).U < 0.0f;
        return left;
    }

    TestTeam Own{TeamSide::Far};
    TestTeam Opponent{TeamSide::Near};
    OpponentProfile Profile;
    GameplayTuning Tuning;
    // Members are built in the order of their declaration, so this one has to stay below Own,
    // Profile and Tuning, which its initializer uses.
    OpponentBrain Mind{Own.State, Profile, DeterministicRandom(7), Tuning};
    // Three metres to the attacker's left, one metre from the net and three metres up. For the far
    // side that is world x = +3.
    const Vec3 Contact = TeamSpace::ToWorld(TeamSide::Far, -3.0f, 1.0f, 3.0f);
    const std::vector<ThreatOption> Threats{{T::Opposite, Lane::Right, "", false},
                                            {T::Outside1, Lane::Left, "", false}};
};

TEST_F(Brain, DrawsAsOftenAsItAlwaysDid) {
    Profile.JumpServes = false;
    const PlayPlanResult single{{Option(1, PlayTemplateKind::HighLeft, T::Outside1, Lane::Left)}, {}};
    // All decisions share one seeded stream, so a single draw more or less would shift the
    // decisions that come after it. That is why even a certain answer, such as the refused jump
    // serve, has a fixed count.
    const struct {
        const char* Name;
        std::int64_t Draws;
        std::function<void()> Decide;
    } rows[] = {
        {"goes for it", 1, [&] { Mind.DecideServeGoesForIt(); }},
        {"corner", 1, [&] { Mind.DecideServeCorner(); }},
        {"jump serve of a team that has none", 1, [&] { EXPECT_FALSE(Mind.DecideServeJumps(T::Setter)); }},
        {"serve target", 1, [&] { Mind.DecideServeTarget(Opponent.State); }},
        {"the only set", 0, [&] { Mind.DecideSet(single, Opponent.State, 1.0f); }},
        {"setter tip", 1, [&] { Mind.DecideSetterTip(Opponent.State); }},
        {"attack", 11, [&] { Mind.DecideAttack(Opponent.State, Contact, false); }},
        {"no threat to block", 0, [&] { Mind.DecideBlockCommit({}, Opponent.State); }},
    };
    // The rows run on the same brain one after another; comparing with the count just before keeps
    // them independent of each other.
    for (const auto& row : rows) {
        const std::int64_t before = Draws();
        row.Decide();
        EXPECT_EQ(Draws() - before, row.Draws) << row.Name;
    }
}

TEST_F(Brain, TheBestServersKeepTheirJumpServe) {
    Tuning.ServerKeepsServe = true;
    const auto jumpers = [&](float rate) {
        Tuning.ServeJumpRate = rate;
        Profile.ServeAggression = 1.0f;
        std::vector<int> ids;
        for (int slot = 0; slot < 6; ++slot) {
            // Asking slot by slot returns the ids in slot order, not in order of jumping strength.
            const AthleteId server = Own.State.Lineup().RegularAtSlot(slot);
            if (Mind.DecideServeJumps(server)) ids.push_back(server.Value);
        }
        return ids;
    };
    // 1.5 servers are two. Middle1 and the opposite jump highest.
    EXPECT_EQ(jumpers(0.25f), (std::vector{T::Middle1.Value, T::Opposite.Value}));
    // Six regulars at a rate of 0.05 make 0.3 servers, which rounds to none.
    EXPECT_TRUE(jumpers(0.05f).empty());
}

TEST_F(Brain, CautiousServersStayOffTheLines) {
    Profile.ServeAggression = 0.0f;
    int deep = 0;
    // With no aggression the deep target lies at 6.5, and fewer than 15 of 500 serves may go
    // there. Full aggression moves it to 8.3 and must send more than 150 there. The sum is written
    // out below so that the exact float comparison holds.
    for (int i = 0; i < 500; ++i) deep += Mind.DecideServeTarget(Opponent.State).V == 6.5f;
    EXPECT_LT(deep, 15);
    Profile.ServeAggression = 1.0f;
    deep = 0;
    for (int i = 0; i < 500; ++i) deep += Mind.DecideServeTarget(Opponent.State).V == 6.5f + 1.8f;
    EXPECT_GT(deep, 150);
}

TEST_F(Brain, SetsWhereTheBlockIsNot) {
    const PlayPlanResult plan{{Option(1, PlayTemplateKind::HighLeft, T::Outside1, Lane::Left),
                               Option(2, PlayTemplateKind::HighRight, T::Opposite, Lane::Right)},
                              {}};
    // Puts the near team's three front-row players at one x and counts how many of 100 sets go to
    // the right lane. The expected 100 and 0 leave no room for chance.
    const auto lanesRight = [&](float blockX) {
        for (const AthleteId blocker : {T::Middle1, T::Outside1, T::Opposite})
            Opponent.Get(blocker).SnapTo({blockX, 0, -0.6f});
        int right = 0;
        for (int i = 0; i < 100; ++i) right += Mind.DecideSet(plan, Opponent.State, 0.9f).Lane == Lane::Right;
        return right;
    };
    // The far team's left is at positive x.
    EXPECT_EQ(lanesRight(3.1f), 100);
    EXPECT_EQ(lanesRight(-3.1f), 0);
}

TEST_F(Brain, AFastSetThatItDoesNotWantLeavesTheConservativeOne) {
    // Both options are fast and neither is wanted, yet a set has to be chosen: it falls back to
    // the first option.
    Profile.QuickTendency = 0.0f;
    const PlayPlanResult plan{{Option(1, PlayTemplateKind::FastLeft, T::Outside1, Lane::Left),
                               Option(2, PlayTemplateKind::FastRight, T::Opposite, Lane::Right)},
                              {}};
    EXPECT_EQ(Mind.DecideSet(plan, Opponent.State, 1.0f).OptionId, 1);
}

TEST_F(Brain, TheSetterTipsOnlyIntoAGap) {
    Profile.SetterDumpTendency = 1.0f;
    // With everyone seven metres back, the space behind the net is open and the tip goes to the
    // left.
    for (Athlete& athlete : Opponent.State.Athletes()) athlete.SnapTo({0, 0, -7});
    ASSERT_TRUE(Mind.DecideSetterTip(Opponent.State));
    EXPECT_EQ(Mind.DecideSetterTip(Opponent.State), (TeamPoint{-2.5f, 1.8f}));
    const std::array guards{T::Middle1, T::Outside1, T::Opposite};
    // The guards stand one metre from the net at x = -2.5, 0 and 2.5, which closes the gap.
    for (std::size_t i = 0; i < guards.size(); ++i)
        Opponent.Get(guards[i]).SnapTo({-2.5f + 2.5f * static_cast<float>(i), 0, -1.0f});
    EXPECT_EQ(Mind.DecideSetterTip(Opponent.State), std::nullopt);
}

TEST_F(Brain, AttacksWhereNobodyStands) {
    // The far attacker sees world x mirrored.
    for (Athlete& athlete : Opponent.State.Athletes()) athlete.SnapTo({3, 0, -6.5f});
    const int awayFromThem = AttacksToTheLeft();
    for (Athlete& athlete : Opponent.State.Athletes()) athlete.SnapTo({-3, 0, -6.5f});
    // Defenders at world x = 3 stand on the far attacker's left, those at -3 on his right. Moving
    // them across must bring over 100 more of the 500 attacks to the left.
    EXPECT_LT(awayFromThem + 100, AttacksToTheLeft());
}

TEST_F(Brain, BlocksTheLaneThatItHasSeenMost) {
    Profile.BlockCommitEagerness = 1.0f;
    EXPECT_EQ(Mind.DecideBlockCommit(Threats, Opponent.State), T::Opposite) << "the stronger attacker";
    Profile.AdaptsToPatterns = true;
    // The memory keeps the last four sets: Middle, Right, Left, Left. Left leads Right by two to
    // one, which outweighs the stronger attacker on the right.
    for (const Lane lane : {Lane::Right, Lane::Left, Lane::Middle, Lane::Right, Lane::Left, Lane::Left})
        Mind.RememberOpponentSet(lane);
    EXPECT_EQ(Mind.DecideBlockCommit(Threats, Opponent.State), T::Outside1);
    Profile.BlockCommitEagerness = 0.0f;
    EXPECT_EQ(Mind.DecideBlockCommit(Threats, Opponent.State), std::nullopt);
}

TEST_F(Brain, ThinksOnFromACheckpoint) {
    // Of three sets to the left and three to the right, the last four remain, oldest first. Left
    // is stored as 0 and Right as 2.
    for (int i = 0; i < 6; ++i) Mind.RememberOpponentSet(i < 3 ? Lane::Left : Lane::Right);
    Mind.DecideAttack(Opponent.State, Contact, false);
    TeamCheckpoint stored;
    const RandomCheckpoint random = Mind.CaptureCheckpoint(stored);
    EXPECT_EQ(stored.OpponentSetMemory, (std::vector{0, 2, 2, 2}));

    // The same seed alone would start the stream from its beginning. The random checkpoint must
    // carry it past the first attack, so that both brains aim the next one alike.
    OpponentBrain restored(Own.State, Profile, DeterministicRandom(7), Tuning);
    restored.RestoreCheckpoint(stored, random);
    EXPECT_EQ(restored.DecideAttack(Opponent.State, Contact, false).U,
              Mind.DecideAttack(Opponent.State, Contact, false).U);

    // Five entries are one more than the memory holds; 3 and -1 lie just outside the stored lane
    // values 0 to 2.
    for (const std::vector<std::int32_t>& memory : {std::vector{0, 1, 2, 0, 1}, std::vector{3}, std::vector{-1}}) {
        stored.OpponentSetMemory = memory;
        EXPECT_THROW(restored.RestoreCheckpoint(stored, random), base::ArgumentError);
    }
}

} // namespace
} // namespace gameplay
