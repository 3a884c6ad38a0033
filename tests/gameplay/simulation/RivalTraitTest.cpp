/*
 * Checks how an opponent's trait changes its live profile as points go by, and what the match
 * remembers about the score for that purpose. No ball is flown: the probe ends a rally with a
 * given scorer and begins the next point at once, and the tests then read the profile.
 */
#include <algorithm>

#include <gtest/gtest.h>

#include "gameplay/simulation/MatchSimulation.h"

namespace gameplay {

struct RivalTraitTest;
template <>
struct MatchProbe<RivalTraitTest> {
    static void Play(MatchSimulation& match, TeamSide scorer, RallyEndReason reason = RallyEndReason::AttackOut) {
        match.EndRally(reason, scorer, 1, "");
        match.BeginPoint(false);
    }
    // A let ends the rally without a scorer, yet begins a new point like any other rally.
    static void PlayLet(MatchSimulation& match) {
        match._rules.AbortRallyAsLet();
        match.BeginPoint(false);
    }
};
using Probe = MatchProbe<RivalTraitTest>;

namespace {

constexpr TeamSide User = TeamSide::Near;
constexpr TeamSide Rival = TeamSide::Far;

MatchConfig Against(TeamTrait trait) {
    MatchConfig config;
    config.Scoring = ScoringProfile("Long", 25, 2, 30);
    config.OpponentProfile.Trait = trait;
    return config;
}

TEST(RivalTrait, MomentumLastsAsLongAsTheStreakAndSurvivesALet) {
    MatchSimulation match(Against(TeamTrait::Momentum));
    // A reference into the match's own config, so it shows each change. The usual value is copied
    // before the first point.
    const OpponentProfile& live = match.Config().OpponentProfile;
    const float usual = live.Aggression;
    Probe::Play(match, Rival);
    // One point is no streak yet. The second adds 0.15, a let between them neither breaks the
    // streak nor raises the bonus, and a point for the user takes it away.
    EXPECT_EQ(live.Aggression, usual);
    Probe::PlayLet(match);
    Probe::Play(match, Rival);
    EXPECT_FLOAT_EQ(live.Aggression, usual + 0.15f);
    Probe::PlayLet(match);
    EXPECT_FLOAT_EQ(live.Aggression, usual + 0.15f);
    Probe::Play(match, User);
    EXPECT_EQ(live.Aggression, usual);
}

TEST(RivalTrait, ASecondWindQuickensTheTeamWithinItsBounds) {
    // Two lost points cut the delay to 88 %: 0.12 becomes 0.1056, while 0.1 would become 0.088 and
    // is held at the lower bound of 0.1.
    for (const float usual : {0.12f, 0.1f}) {
        MatchConfig config = Against(TeamTrait::SecondWind);
        config.OpponentProfile.ReactionDelay = usual;
        MatchSimulation match(config);
        Probe::Play(match, User);
        Probe::Play(match, User);
        EXPECT_FLOAT_EQ(match.Config().OpponentProfile.ReactionDelay, std::max(0.1f, usual * 0.88f));
        // The far team keeps its own copy of the delay, which must follow the profile.
        EXPECT_EQ(match.Far().ReadReactionDelay, match.Config().OpponentProfile.ReactionDelay);
    }
}

TEST(RivalTrait, KnowsTheDeficitAndTheLastBlock) {
    MatchSimulation match(Against(TeamTrait::Rise));
    Probe::Play(match, Rival, RallyEndReason::BlockPoint);
    EXPECT_TRUE(match.RivalSituation().WonLastOnBlock());
    // Leading 1 to 0 counts as no deficit, not as a negative one.
    EXPECT_EQ(match.RivalSituation().Deficit(), 0);
    for (int i = 0; i < 5; ++i) Probe::Play(match, User);
    // Five user points against one make a deficit of 4, and the point won by a block is no longer
    // the last.
    EXPECT_EQ(match.RivalSituation(), TraitSituation(5, 0, 4, false));
    EXPECT_TRUE(match.RivalTraitAdjustment().Any());
}

} // namespace
} // namespace gameplay
