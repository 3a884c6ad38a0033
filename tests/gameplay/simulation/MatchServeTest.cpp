/*
 * Puts the serve through its paces in two ways: some tests step a whole match until the server
 * strikes, others hand a made-up ServeDecision straight to ExecuteServe through the probe. Either
 * way the results are read back from the match: the ball's plan, the last serve, the published
 * events and the serve state that holds the penalty for the receivers. Executing directly skips
 * the aiming phase, so a test can fix power, jump and origin without waiting for them to come
 * about.
 */
#include <gtest/gtest.h>

#include "gameplay/simulation/MatchSimulation.h"

namespace gameplay {

// Only a tag that selects the MatchProbe specialization below, so a declaration is enough. A tag
// of its own keeps this probe a different type from the probes in other test files.
struct ServeTest;
template <>
struct MatchProbe<ServeTest> {
    static void Serve(MatchSimulation& match, const ServeDecision& decision) { match.ExecuteServe(decision); }
    static const auto& State(const MatchSimulation& match) { return match._serve; }
    static float Hardness(const MatchSimulation& match, float power) { return match._solver.UserServeHardness(power); }
    static bool ServerAtSpot(const MatchSimulation& match) { return match.ServerAtSpot(); }
};
using Probe = MatchProbe<ServeTest>;

namespace {

// Asks the rules which team serves and its lineup who the server is. The reference points into the
// match, so it must not outlive it.
Athlete& Server(MatchSimulation& match) {
    TeamState& team = match.Team(match.Rules().ServingTeam());
    return team.Get(team.Lineup().ServerId());
}

TEST(MatchServe, IsStruckAtTheTimeForWhichItWasDecided) {
    // Braces rather than parentheses: MatchSimulation match(MatchConfig()) would declare a
    // function.
    MatchSimulation match{MatchConfig()};
    EXPECT_FALSE(match.ServeContactTime());
    while (!match.ServeContactTime()) match.Step();
    EXPECT_EQ(match.Phase(), MatchPhase::ServeAim);
    // Copied out now, because the optional is empty again once the serve has been struck, which is
    // also what ends the next loop.
    const float contact = *match.ServeContactTime();
    while (match.ServeContactTime()) match.Step();

    EXPECT_EQ(match.Phase(), MatchPhase::InPlay);
    // The clock moves in steps and may be up to a sixtieth of a second off, while the plan and the
    // event must carry the decided time exactly.
    EXPECT_NEAR(match.Clock().SimTime(), contact, 1.0f / 60.0f);
    EXPECT_EQ(match.Ball().Plan()->StartSimTime(), contact);
    EXPECT_EQ(match.Events().OfType<ContactResolvedEvent>().back()->SimTime, contact);
    EXPECT_EQ(match.LastServe()->Team, TeamSide::Near);
    EXPECT_EQ(match.NextContactSide(), TeamSide::Far);
}

TEST(MatchServe, OnlyTheUsersOwnPowerTroublesTheReceivers) {
    MatchConfig config;
    config.Tuning.UserServePowerPace = true;
    config.Tuning.UserServeShankFliesOff = true;
    config.Tuning.UserServePassPenalty = 0.2f;
    const MatchSimulation sample(config);
    const float standing = 0.2f * Probe::Hardness(sample, 0.9f);
    // Were this zero, the rows that expect the standing penalty would not differ from those that
    // expect none.
    ASSERT_GT(standing, 0.0f);
    // Power 1.0 and 0.9 expect the same penalty, so hardness has levelled off by 0.9. At 0.7
    // nothing is added, yet the segment is still marked, because marking depends on the serve
    // being the user's and not on its power.
    const struct {
        const char* What;
        float Power;
        bool Jump, FromUser;
        TeamSide Server;
        float Penalty;
        bool Marked, ShankOff;
    } cases[] = {
        {"as hard as a standing serve can be", 1.0f, false, true, TeamSide::Near, standing, true, true},
        {"not quite", 0.9f, false, true, TeamSide::Near, standing, true, true},
        {"soft", 0.7f, false, true, TeamSide::Near, 0.0f, true, true},
        {"a jump serve", 1.0f, true, true, TeamSide::Near, 0.0f, true, false},
        {"decided for the user", 1.0f, false, false, TeamSide::Near, 0.0f, false, false},
        {"the rival's", 1.0f, false, false, TeamSide::Far, 0.0f, false, false},
    };
    for (const auto& row : cases) {
        config.FirstServer = row.Server;
        MatchSimulation match(config);
        Probe::Serve(match, {row.Power, 0.0f, 6.0f, row.Jump, row.FromUser});
        EXPECT_FLOAT_EQ(Probe::State(match).HardPenalty, row.Penalty) << row.What;
        // -1 stands for no marked segment; otherwise the mark must name the flight that the serve
        // itself has just begun.
        EXPECT_EQ(Probe::State(match).HardSegment, row.Marked ? match.Ball().CurrentSegmentId() : -1) << row.What;
        EXPECT_EQ(Probe::State(match).HardShankOff, row.ShankOff) << row.What;
    }
}

TEST(MatchServe, TheServersLevelsDecideHowMuchPowerTroubles) {
    MatchConfig config;
    config.Tuning.UserServePowerPace = true;
    config.Tuning.UserServeLevels = true;
    MatchSimulation match(config);
    const UserServeBar bar = match.UserServeBarFor(TeamSide::Near);
    // Halfway between where a serve becomes hard and where it goes out, so it presses the
    // receivers at whatever levels the server has.
    const float power = (bar.HardFrom + bar.OutAbove) / 2.0f;
    Probe::Serve(match, {power, 0.0f, 6.0f, false, true});
    EXPECT_GT(Probe::State(match).HardPenalty, 0.0f);
    EXPECT_EQ(Probe::State(match).HardPenalty, bar.PassPenalty(bar.Pressure(power, false), false));
}

TEST(MatchServe, AJumpServeIsStruckInTheAir) {
    for (const bool running : {false, true}) {
        MatchSimulation match{MatchConfig()};
        const float lift = match.Tuning().ServeJumpContactLift;
        // Taken before any jump begins, so that the lift is added to the height of a server on the
        // ground.
        const Vec3 standing = Server(match).ServeContactPoint();
        if (running) {
            ASSERT_TRUE(Server(match).TryStartJumpServe(0, lift, std::nullopt));
        }
        Probe::Serve(match, {0.95f, 0.0f, 6.0f, true, false});
        EXPECT_FLOAT_EQ(match.Ball().Plan()->StartPosition().Y, standing.Y + lift) << running;
        EXPECT_TRUE(match.LastServe()->Jump);
        EXPECT_TRUE(match.Events().OfType<SkillMomentEvent>().empty()) << "he has not learnt it";
    }
}

TEST(MatchServe, TheServerIsReadyBehindTheLineAndAtHisPlace) {
    MatchSimulation match{MatchConfig()};
    Athlete& server = Server(match);
    EXPECT_TRUE(Probe::ServerAtSpot(match));
    const Vec3 spot = server.Position();
    // No step follows, so only his target has moved; a server with somewhere left to go does not
    // count as ready.
    server.SetTarget(spot + Vec3{0.26f, 0.0f, 0.0f}, AthleteTask::Serve);
    EXPECT_FALSE(Probe::ServerAtSpot(match)) << "on his way";
    // Subtracting spot.Z cancels the old depth and leaves him at exactly Z = -8.8, inside a
    // baseline that lies 9 m from the net.
    server.SnapTo(spot.WithY(0.0f) + Vec3{0.0f, 0.0f, -8.8f - spot.Z});
    EXPECT_FALSE(Probe::ServerAtSpot(match)) << "on the court";
}

} // namespace
} // namespace gameplay
