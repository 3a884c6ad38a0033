/*
 * Checks what the match itself decides about the user's power: when a serve jumps, how skills and
 * attributes shape the bars, how wide the timing windows are, and what a spike preview, a set in
 * flight or a possible double block reports. Questions that depend on configuration alone are put
 * to a MatchSimulation built straight from a config. Those that need a ball in the air or an open
 * prompt use a UserRally, where touches and prompts must come before the question.
 */
#include <array>
#include <cmath>
#include <map>

#include <gtest/gtest.h>

#include "tests/gameplay/simulation/UserRally.h"

namespace gameplay {
namespace {

using Probe = MatchProbe<UserRally>;
using enum TeamSide;

// The same level goes to the whole roster, so a test does not depend on who happens to serve or
// hit. The other skill lines stay at 0.
TeamSkillLevels Everybody(SkillLine line, int level) {
    std::array<std::int32_t, TeamSkillLevels::RosterSize * TeamSkillLevels::LineCount> levels{};
    for (int athlete = 0; athlete < TeamSkillLevels::RosterSize; ++athlete)
        levels[static_cast<std::size_t>(athlete * TeamSkillLevels::LineCount + static_cast<int>(line))] = level;
    return TeamSkillLevels(levels);
}

TEST(UserPower, AServeJumpsWhereItIsAllowedAndHardEnough) {
    using enum ServeKind;
    const struct {
        TeamSide Side;
        bool Risk;
        int Level;
        float Power;
        ServeKind Kind;
        bool Jumps;
    } cases[] = {{Far, true, 0, 0.9f, Auto, true},      {Far, true, 0, 0.89f, Auto, false},
                 {Far, false, 0, 1.0f, Jump, false},    {Near, true, 0, 1.0f, Auto, false},
                 {Near, true, 3, 1.0f, Auto, true},     {Near, true, 3, 0.5f, Jump, true},
                 {Near, true, 3, 1.0f, Standing, false}};
    for (const auto& row : cases) {
        MatchConfig config = RallyScene::Played();
        config.ServeRisk = row.Risk;
        config.UserSkills = Everybody(SkillLine::JumpServe, row.Level);
        const MatchSimulation match(config);
        EXPECT_EQ(match.ServeJumps(row.Side, row.Power, row.Kind), row.Jumps) << row.Power << " " << row.Level;
    }
}

TEST(UserPower, TheServeBarDecidesFromWhenTheUserJumps) {
    MatchConfig config = RallyScene::Played();
    config.Tuning.UserServePowerPace = true;
    config.Tuning.UserServeLevels = true;
    // The largest float is a threshold that no power on the bar reaches, so comparisons need no
    // special case for a user who cannot jump.
    EXPECT_EQ(MatchSimulation(config).JumpServeFrom(Near), std::numeric_limits<float>::max());
    config.UserSkills = Everybody(SkillLine::JumpServe, 9);
    const MatchSimulation match(config);
    EXPECT_EQ(match.JumpServeFrom(Near), match.UserServeBarFor(Near).JumpFrom);
    // The far side keeps its fixed threshold even though the user's serve levels are switched on.
    EXPECT_EQ(match.JumpServeFrom(Far), 0.9f);
}

TEST(UserPower, ABetterAthleteHasABetterBar) {
    const auto server = [](int rotation) {
        MatchConfig config = RallyScene::Played();
        config.UserStartingRotation = rotation;
        const MatchSimulation match(config);
        const Athlete& athlete = match.Team(Near).Get(match.Team(Near).Lineup().ServerId());
        return std::pair{athlete.Attributes().Serve, match.UserServeBarFor(Near).HardFrom};
    };
    // The map sorts the six servers by their serve attribute, so its first entry is the weakest
    // and its last the strongest. Equal attributes keep only the first server. The stronger one
    // must reach the hard range at a lower power.
    std::map<float, float> hardFrom;
    for (int rotation = 0; rotation < 6; ++rotation) hardFrom.insert(server(rotation));
    EXPECT_GT(hardFrom.begin()->second, hardFrom.rbegin()->second);

    MatchConfig config = RallyScene::Played();
    config.Tuning.UserBarRoomLow = 0.5f;
    config.Tuning.UserBarRoomHigh = 0.8f;
    const AthleteId opposite{103}, setter{100};
    const MatchSimulation match(config);
    EXPECT_GT(match.UserSpikeBarFor(opposite, 0.9f, 0.0f).Rating, match.UserSpikeBarFor(setter, 0.9f, 0.0f).Rating);
    // The earlier match was built before this change and stands for the team without raised
    // levels.
    config.UserSkills = Everybody(SkillLine::CannonSpike, 9);
    EXPECT_GT(MatchSimulation(config).UserBarRoomFor(opposite).Share, match.UserBarRoomFor(opposite).Share);
}

TEST(UserPower, RelaxedTimingOpensTheWindowsWider) {
    MatchConfig config;
    EXPECT_EQ(MatchSimulation(config).AttackWindow(), config.Tuning.AttackWindowBefore);
    config.RelaxedTiming = true;
    const MatchSimulation relaxed(config);
    EXPECT_EQ(relaxed.AttackWindow(), config.Tuning.RelaxedAttackWindow);
    EXPECT_EQ(relaxed.ReceptionWindow(), config.Tuning.RelaxedReceiveWindow);
}

TEST(UserPower, ASpikeIsPreviewedOnceThereIsAHitter) {
    UserRally rally;
    rally.Touch(Near, ContactKind::Set);
    // A touch alone is not enough: without an attack prompt there is no hitter whose contact could
    // be previewed.
    EXPECT_FALSE(rally.Match.PreviewUserSpike(0.0f, 6.0f, 0.9f));

    const auto attack = Probe::Open(rally.Match, PromptKind::Attack, Near, 1.0f);
    attack->Hitter = rally.At(Near, 4).Id();
    rally.Match.Team(Near).Coordinator().ChosenPlay = PlayOption{.OptionId = 1, .Hitter = attack->Hitter};
    EXPECT_FALSE(rally.Match.PreviewUserSpike(0.0f, 6.0f, 0.9f)) << "no contact is planned";
    // Once the hitter is preparing, the preview no longer needs a planned contact, so the same
    // prompt now gives a result.
    attack->Preparing = true;
    const auto preview = rally.Match.PreviewUserSpike(4.5f, 9.0f, 0.9f);
    ASSERT_TRUE(preview);
    EXPECT_GT(preview->FlightSeconds, 0.0f);
    // A target far outside is brought back to the corner at 4.5 and 9, so it has the same flight
    // time as that corner. More power to the same corner must take less time.
    EXPECT_EQ(rally.Match.PreviewUserSpike(50.0f, 90.0f, 0.9f)->FlightSeconds, preview->FlightSeconds);
    EXPECT_LT(rally.Match.PreviewUserSpike(4.5f, 9.0f, 1.0f)->FlightSeconds, preview->FlightSeconds);
}

TEST(UserPower, KnowsTheSetInTheAir) {
    UserRally rally;
    rally.Touch(Near, ContactKind::Set, {1.0f, 2.4f, -1.0f}, {-3.0f, 3.0f, -1.0f}, 0.8f);
    EXPECT_EQ(rally.Match.SetInFlightQuality(Near), 0.8f);
    // NaN stands for no set in flight. It is unequal even to itself, so callers must test it with
    // isnan, as is done here.
    EXPECT_TRUE(std::isnan(rally.Match.SetInFlightQuality(Far)));
    // The next touch ends the set's flight, and its quality goes with it.
    rally.Touch(Near, ContactKind::Attack);
    EXPECT_TRUE(std::isnan(rally.Match.SetInFlightQuality(Near)));
}

TEST(UserPower, ADoubleBlockIsPossibleWhileTheHelperCanCome) {
    UserRally rally;
    EXPECT_TRUE(rally.Match.BlockDoubleStillPossible(Near, Lane::Left)) << "nobody knows yet when they attack";
    // A contact at time 0 leaves the helper no time to move, so the double block is ruled out. An
    // unset time counts as still possible.
    rally.Match.Team(Near).Coordinator().KnownAttackContactTime = 0.0f;
    EXPECT_FALSE(rally.Match.BlockDoubleStillPossible(Near, Lane::Left));
    EXPECT_GT(rally.Match.BlockLaneX(Near, Lane::Left), 0.0f) << "their left is on the user's right";
}

} // namespace
} // namespace gameplay
