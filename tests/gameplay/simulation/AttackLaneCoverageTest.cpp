/*
 * Checks when blockers close an attack lane and when that makes a tip worthwhile. Duel clears the
 * far court except for one blocker, whom PutBlocker places and, if asked, lifts into a jump. The
 * tests then question AttackLaneCoverage about the line from the hitter at x = -3.
 */
#include "gameplay/simulation/AttackLaneCoverage.h"

#include <gtest/gtest.h>

#include "gameplay/simulation/MatchSimulation.h"

namespace gameplay {
namespace {

/// The near side's left hitter attacks from x = -3; one far blocker stands opposite him.
struct Duel {
    MatchSimulation Match{MatchConfig()};
    AthleteId Hitter = (*Match.Team(TeamSide::Near).FrontRowAthletes().begin()).Id();
    // Match must be declared before this reference, which points into it.
    Athlete& Blocker = *Match.Team(TeamSide::Far).FrontRowAthletes().begin();

    Duel() {
        // Every defender goes deep first, so that nobody but the blocker can affect the lane.
        for (Athlete& defender : Match.Team(TeamSide::Far).ActiveAthletes()) defender.SnapTo({0.0f, 0.0f, 8.0f});
        Match.Team(TeamSide::Near).Get(Hitter).SnapTo({-3.0f, 0.0f, -1.0f});
    }
    void PutBlocker(float x, float z, bool jumps) {
        Blocker.SnapTo({x, 0.0f, z});
        Blocker.SetTarget({x, 0.0f, z}, AthleteTask::Block);
        if (!jumps) return;
        ASSERT_TRUE(Blocker.TryStartJumpAction(AthleteActionKind::Block, -1, 0.7f, std::nullopt, true));
        // Steps for at most one second and stops as soon as the hands are above the net, because
        // coverage is judged at that instant of the jump.
        for (int i = 0; i < 60 && !Blocker.HandsAboveNet(Match.Geometry().NetHeight()); ++i)
            Blocker.Step(1.0f / 60.0f, Match.Geometry());
    }
    bool CoversLine() const { return AttackLaneCoverage::Covers(Match, TeamSide::Near, Hitter, -3.0f, 7.0f); }
    bool GuardsLine(float seconds) const {
        return AttackLaneCoverage::Guards(Match, TeamSide::Near, Hitter, -3.0f, 7.0f, seconds);
    }
};

TEST(AttackLaneCoverage, OnlyHandsAboveTheNetCover) {
    Duel duel;
    duel.PutBlocker(-3.0f, 0.6f, false);
    EXPECT_FALSE(duel.CoversLine());
    // Guards accepts a blocker who is in place but has not jumped, while Covers does not.
    EXPECT_TRUE(duel.GuardsLine(0.0f));
    duel.PutBlocker(-3.0f, 0.6f, true);
    EXPECT_TRUE(duel.CoversLine());
}

TEST(AttackLaneCoverage, ABlockerElsewhereDoesNotCover) {
    // Standing 1 m to the side or, in the second case, 1.2 m from the net instead of 0.6 is enough
    // to leave the line open, even in a full jump.
    Duel away;
    away.PutBlocker(-2.0f, 0.6f, true);
    EXPECT_FALSE(away.CoversLine());
    Duel deep;
    deep.PutBlocker(-3.0f, 1.2f, true);
    EXPECT_FALSE(deep.CoversLine());
}

TEST(AttackLaneCoverage, ACoveredLineWithNobodyShortIsTheMomentForATip) {
    Duel duel;
    // At x = -3.3 the blocker takes the line but leaves the cross-court lane free.
    duel.PutBlocker(-3.3f, 0.6f, true);
    const AttackLaneCoverage coverage = AttackLaneCoverage::Evaluate(duel.Match, TeamSide::Near, duel.Hitter);
    EXPECT_TRUE(coverage.LineCovered);
    EXPECT_FALSE(coverage.CrossCovered);
    EXPECT_NEAR(coverage.NearestShortDefenderMetres, 6.0f, 1e-4f);
    EXPECT_TRUE(coverage.TipMomentOpen());
    // A covered line is not enough when a defender is 2.5 m away, and an uncovered line rules out
    // the tip even at 9 m.
    EXPECT_FALSE(TipMoment::Evaluate(true, false, 2.5f));
    EXPECT_FALSE(TipMoment::Evaluate(false, false, 9.0f));
}

} // namespace
} // namespace gameplay
