/*
 * Checks how team mates are kept apart and which bodies a ball can hit. Players are put at exact
 * places, and the probe runs a single pass of one rule, so the expected shifts of a few
 * centimetres are those of one pass and not the final distance. The spacing tests cover standing,
 * blocking, jumping and running players; the floor tests cover the room around somebody who dives,
 * lies or gets up. The last test counts the bodies collected for serves that land in or out.
 */
#include <cmath>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "gameplay/physics/Ballistics.h"
#include "gameplay/physics/FloorBody.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

struct MovementTest;
template <>
struct MatchProbe<MovementTest> {
    static void KeepSpacing(MatchSimulation& match) { match.KeepSpacing(match.Team(TeamSide::Near)); }
    static void KeepOffFloorBodies(MatchSimulation& match) { match.KeepOffFloorBodies(match.Team(TeamSide::Near)); }
    static void RefreshFloorRooms(MatchSimulation& match) { match.RefreshFloorRooms(); }
    static void UpdateMovement(MatchSimulation& match) { match.UpdateMovement(); }
    /// Whom a ball on its way to the far side can hit.
    static std::vector<AthleteId> Bodies(MatchSimulation& match) {
        // The side is set before the bodies are collected. The result is then read from
        // BodyScratch, and the athletes' ids are copied out of it for the caller.
        match._planning.NextContactSide = TeamSide::Far;
        match.SetBodies();
        std::vector<AthleteId> athletes;
        for (const BodyCapsule& body : match._movement.BodyScratch) athletes.push_back(body.Athlete);
        return athletes;
    }
    // The mark names the current segment, so it holds for this flight and not for one launched
    // later under a new id. It therefore has to be set after the launch.
    static void LeaveIt(MatchSimulation& match) {
        match._planning.LeftSegment = match._ball.CurrentSegmentId();
        match._planning.LeftBy = TeamSide::Far;
    }
};
using Probe = MatchProbe<MovementTest>;

namespace {

constexpr float StepSeconds = 1.0f / 60.0f;

/// A match whose near team stands scattered, too far apart to get in each other's way.
struct Scattered {
    explicit Scattered(const MatchConfig& config) : Match(config) {
        int i = 0;
        for (Athlete& athlete : Match.Team(TeamSide::Near).ActiveAthletes()) {
            // Two rows with x at -4, 0 and 4: player 4, for example, gets 4 % 3 = 1 and stands at
            // x = 0, z = -5.5. The nearest neighbours are 3 m apart.
            athlete.SnapTo({static_cast<float>(i % 3) * 4.0f - 4.0f, 0.0f, i < 3 ? -8.5f : -5.5f});
            ++i;
        }
    }
    Athlete& Active(int slot) { return Match.Team(TeamSide::Near).Get(Match.Near().Lineup().OccupantAtSlot(slot)); }

    // Has to be declared before Ada and Bea, whose initializers already look up athletes in it.
    // Members are initialized in the order of their declaration.
    MatchSimulation Match;
    Athlete& Ada = Active(0);
    Athlete& Bea = Active(1);
};

TEST(MatchMovement, TeamMatesKeepTheirDistance) {
    using enum AthleteTask;
    const struct {
        const char* What;
        // The spacing is 0.6 m and a pair is moved by at most 0.06 m in one pass. At 0.4 m apart
        // 0.2 m is missing, so each gives way by the full 0.03 m; at 0.58 m only 0.02 m is
        // missing, which makes 0.01 m each. If one of them is in the air or blocks, the other
        // takes the whole 0.06 m.
        float Apart;
        AthleteTask Tasks[2];
        bool AdaJumps;
        // The smaller spacing for a pair of blockers. With 0 they are not moved at all; with 0.25
        // and 0.21 m apart 0.04 m is missing, so each moves 0.02 m.
        float BlockerSpacing;
        float Moved[2]; ///< to the right
    } cases[] = {
        {"both give way", 0.4f, {Base, Base}, false, 0.0f, {-0.03f, 0.03f}},
        {"only what is missing", 0.58f, {Base, Base}, false, 0.0f, {-0.01f, 0.01f}},
        {"far enough", 0.6f, {Base, Base}, false, 0.0f, {0.0f, 0.0f}},
        {"one is in the air", 0.4f, {Base, Base}, true, 0.0f, {0.0f, 0.06f}},
        {"one blocks", 0.4f, {Base, Block}, false, 0.0f, {-0.06f, 0.0f}},
        {"blockers stand where they stand", 0.3f, {Block, Block}, false, 0.0f, {0.0f, 0.0f}},
        {"blockers may be close", 0.3f, {Block, Block}, false, 0.25f, {0.0f, 0.0f}},
        {"but not that close", 0.21f, {Block, Block}, false, 0.25f, {-0.02f, 0.02f}},
        {"on the same spot", 0.0f, {Base, Base}, false, 0.0f, {-0.03f, 0.03f}},
    };
    for (const auto& row : cases) {
        MatchConfig config;
        config.Tuning.BlockerSpacing = row.BlockerSpacing;
        Scattered scene(config);
        // At z = -2 the pair is at least 3.5 m from the scattered players, so nobody else pushes
        // them. In the row with a distance of 0 there is no direction between the two, and they
        // are still expected to part along x.
        const Vec3 places[] = {{0.0f, 0.0f, -2.0f}, {row.Apart, 0.0f, -2.0f}};
        for (int i = 0; i < 2; ++i) {
            scene.Active(i).SnapTo(places[i]);
            scene.Active(i).SetTarget(places[i], row.Tasks[i]);
        }
        if (row.AdaJumps) scene.Ada.StartJump(1.0f, 0.5f);
        Probe::KeepSpacing(scene.Match);
        EXPECT_NEAR(scene.Ada.Position().X, places[0].X + row.Moved[0], 1e-5f) << row.What;
        EXPECT_NEAR(scene.Bea.Position().X, places[1].X + row.Moved[1], 1e-5f) << row.What;
        // If the target stayed behind, a standing player would walk back to it and into the team
        // mate again.
        EXPECT_NEAR(scene.Bea.Target().X, scene.Bea.Position().X, 1e-5f) << row.What << ": his place moves with him";
    }
}

TEST(MatchMovement, RunnersPassBesideEachOther) {
    Scattered scene{MatchConfig()};
    scene.Ada.SnapTo({-2.5f, 0.0f, -2.0f});
    // The 0.1 m between the two lines decides who passes on which side: Ada has the larger z and
    // is moved further that way.
    scene.Bea.SnapTo({2.5f, 0.0f, -2.1f});
    scene.Ada.SetTarget({4.0f, 0.0f, -2.0f}, AthleteTask::Base);
    scene.Bea.SetTarget({-4.0f, 0.0f, -2.1f}, AthleteTask::Base);
    // The runners are stepped until they are 1.3 m apart, so that both are moving towards each
    // other when the rule is applied. That is well before the 0.6 m at which standing players give
    // way.
    while (scene.Bea.Position().X - scene.Ada.Position().X > 1.3f)
        for (Athlete* runner : {&scene.Ada, &scene.Bea}) runner->Step(StepSeconds, scene.Match.Geometry());

    const Vec3 before = scene.Ada.Position();
    Probe::KeepSpacing(scene.Match);
    EXPECT_NEAR(scene.Ada.Position().X, before.X, 0.001f);
    EXPECT_NEAR(scene.Ada.Position().Z, before.Z + 0.03f, 0.001f);
    // A runner's target is left alone, unlike that of a standing player, whose target is shifted
    // along with him.
    EXPECT_EQ(scene.Ada.Target().Z, -2.0f) << "he still wants to get there";
}

TEST(MatchMovement, NobodyStandsOnAFallenTeamMate) {
    MatchConfig config;
    config.Tuning.FloorBodyRoom = true;
    Scattered scene(config);
    // Steps Ada alone, so Bea stays exactly where the test has put her.
    const auto step = [&](float seconds) {
        for (float time = 0.0f; time < seconds; time += StepSeconds)
            scene.Ada.Step(StepSeconds, scene.Match.Geometry());
    };
    scene.Ada.SnapTo({0.0f, 0.0f, -2.0f});
    scene.Ada.StartDive({2.0f, 0.3f, -2.0f});
    step(0.6f);
    ASSERT_TRUE(FloorBody::TryGetRoom(scene.Ada)->Lying());

    const Vec3 fallen = scene.Ada.Position();
    // Bea stands 0.3 m from the fallen player. Ada cannot give way, so Bea takes the whole 0.06 m
    // instead of half of it.
    const Vec3 beside = fallen + Vec3{0.0f, 0.0f, -0.3f};
    scene.Bea.SnapTo(beside);
    Probe::KeepOffFloorBodies(scene.Match);
    EXPECT_NEAR(scene.Bea.Position().Z, beside.Z - 0.06f, 1e-4f) << "he steps away";
    EXPECT_EQ(scene.Ada.Position(), fallen);

    // Now neither can move: one is blocking and the other is lying, so the overlap is left as it
    // is.
    scene.Bea.SetTarget(scene.Bea.Position(), AthleteTask::Block);
    const Vec3 blocking = scene.Bea.Position();
    Probe::KeepOffFloorBodies(scene.Match);
    EXPECT_EQ(scene.Bea.Position(), blocking) << "a blocker stays";
    EXPECT_EQ(scene.Ada.Position(), fallen) << "and the other lies";

    step(1.0f);
    ASSERT_FALSE(FloorBody::TryGetRoom(scene.Ada)->Lying());
    // Measured after the second of stepping, because Ada may have moved in that time; the next
    // pass has to add 0.06 m to this distance.
    const float apart = Vec3::Distance(scene.Ada.Position(), blocking);
    Probe::KeepOffFloorBodies(scene.Match);
    EXPECT_EQ(scene.Bea.Position(), blocking);
    EXPECT_NEAR(Vec3::Distance(scene.Ada.Position(), blocking), apart + 0.06f, 1e-4f) << "getting up, he makes way";
}

TEST(MatchMovement, TheWholeSideKnowsWhoLiesOnTheFloor) {
    MatchConfig config;
    config.Tuning.FloorBodyRoom = true;
    Scattered scene(config);
    Probe::RefreshFloorRooms(scene.Match);
    ASSERT_TRUE(scene.Bea.FloorRooms());
    EXPECT_TRUE(scene.Bea.FloorRooms()->empty());

    // The blocking task comes before the dive because the second count below depends on it: a
    // blocker needs room from a player who is getting up.
    scene.Bea.SetTarget(scene.Bea.Position(), AthleteTask::Block);
    scene.Ada.StartDive(scene.Ada.Position() + Vec3{1.0f, 0.3f, 0.0f});
    Probe::RefreshFloorRooms(scene.Match);
    EXPECT_EQ(scene.Bea.FloorRooms()->size(), 1u) << "his own";
    // 96 steps are 1.6 s, as long as the two waits in the test above, after which the diver no
    // longer lies but is getting up.
    for (int i = 0; i < 96; ++i) scene.Ada.Step(StepSeconds, scene.Match.Geometry());
    Probe::RefreshFloorRooms(scene.Match);
    ASSERT_EQ(scene.Bea.FloorRooms()->size(), 2u) << "getting up, he makes way for the blocker";
    EXPECT_TRUE(scene.Bea.FloorRooms()->back().Holder);
    for (const Athlete& athlete : scene.Match.Near().Athletes())
        EXPECT_EQ(athlete.FloorRooms(), scene.Bea.FloorRooms()) << "the bench too";
}

TEST(MatchMovement, ABallThatLandsInCanHitWhoeverStandsThere) {
    MatchConfig config;
    config.Tuning.BodyContacts = true;
    MatchSimulation match(config);
    const auto serve = [&](float landingZ) {
        const Vec3 start{0.0f, 2.5f, -9.0f};
        const Vec3 landing{0.0f, CourtGeometry::BallRadius, landingZ};
        match.Ball().Launch(std::make_shared<const BallFlightPlan>(
            match.Ball().AllocateSegmentId(), start,
            Ballistics::SolveInitialVelocity(start, landing, 1.2f, Ballistics::Gravity), 0.0f, ContactKind::Serve,
            landing, TeamSide::Near, std::nullopt, 1.0f, Vec3::Zero, Ballistics::Gravity));
        return Probe::Bodies(match).size();
    };
    // The end line is 9 m from the net. A landing 0.2 m behind it still counts as in for this
    // purpose, one 0.4 m behind it does not, and then no body is collected.
    EXPECT_EQ(serve(9.4f), 0u) << "it flies out";
    EXPECT_EQ(serve(9.2f), 6u);

    Athlete& busy = *match.Team(TeamSide::Far).ActiveAthletes().begin();
    // The dive goes to the player's own place, so he stays where he is. What takes him out of the
    // six is that he is busy, not that he has moved.
    busy.StartDive(busy.Position());
    EXPECT_EQ(serve(9.2f), 5u);
    EXPECT_FALSE(MatchSimulation::StandingBody(busy));

    Probe::LeaveIt(match);
    EXPECT_EQ(Probe::Bodies(match).size(), 0u) << "who lets the ball go, steps aside";
}

} // namespace
} // namespace gameplay
