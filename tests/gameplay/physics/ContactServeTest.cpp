/*
 * Checks how a serve gets from aim, skill and power to a flight. The plain tests read the solver's
 * sums directly, while the ServeContactTest cases change the shared Stroke, pass it to
 * ServeFromContact and inspect the resulting plan. Tuning and Solver keep their settings within a
 * test, so later steps build on earlier ones. Draw counts are checked along with the flights,
 * because a changed number of draws would alter every random result that follows.
 */
#include "tests/gameplay/physics/ContactFixture.h"

using namespace gameplay;

namespace {

struct ServeContactTest : ContactTest {
    ServeStroke Stroke{.Team = TeamSide::Near,
                       .Server = Player,
                       .ContactPoint = {0.5f, 2.6f, -9.2f},
                       .TargetU = 2.0f,
                       .TargetV = 7.0f,
                       .ServeSkill = 0.5f,
                       .SimTime = 3.0f,
                       .Power = 0.8f};
};

INSTANTIATE_TEST_SUITE_P(Balls, ServeContactTest, testing::Bool(), BallName);

} // namespace

// Favouring is decided per side and per kind of touch: the chosen kind counts for Near alone,
// ExactFeeds adds attacks for Far but not serves, and a spared user is favoured even for a kind
// that was not chosen.
TEST(ContactSolver, FavoursTheUsersTouches) {
    Contacts touches;
    ContactSolver& solver = touches.Solver;
    solver.SetFavourUser(UserFavour::Serves);
    EXPECT_TRUE(solver.Favoured(TeamSide::Near, UserFavour::Serves));
    EXPECT_FALSE(solver.Favoured(TeamSide::Near, UserFavour::Sets));
    EXPECT_FALSE(solver.Favoured(TeamSide::Far, UserFavour::Serves));
    solver.ExactFeeds = true;
    EXPECT_TRUE(solver.Favoured(TeamSide::Far, UserFavour::Attacks));
    EXPECT_FALSE(solver.Favoured(TeamSide::Far, UserFavour::Serves));
    bool spared = true;
    // The lambda captures the local by reference, so clearing the flag later ends the sparing
    // without installing another callback.
    solver.UserSpared = [&] { return spared; };
    EXPECT_TRUE(solver.Favoured(TeamSide::Near, UserFavour::Sets));
    spared = false;
    // Sparing has not overwritten the chosen favour, which is still there once it ends.
    EXPECT_EQ(solver.FavourUser(), UserFavour::Serves);
    EXPECT_THROW(ContactSolver(touches.Geometry, touches.Tuning, DeterministicRandom(1), {}, TeamSide{2}),
                 base::ArgumentOutOfRangeError);
}

TEST(ServeContact, ReadsAimSkillAndPower) {
    Contacts touches;
    GameplayTuning& tuning = touches.Tuning;
    const ContactSolver& solver = touches.Solver;
    // Aims outside the allowed area are pulled to its edge, and the two sides have different
    // limits: 6 across becomes 4.1 for Near, but -6 becomes -4.5 for Far.
    const auto users = solver.ServeAim(TeamSide::Near, 6.0f, 12.0f);
    EXPECT_FLOAT_EQ(users.U, 4.1f);
    EXPECT_FLOAT_EQ(users.V, 8.6f);
    const auto rivals = solver.ServeAim(TeamSide::Far, -6.0f, 0.0f);
    EXPECT_FLOAT_EQ(rivals.U, -4.5f);
    EXPECT_FLOAT_EQ(rivals.V, 0.5f);

    tuning.UserServeErrorScale = 0.5f;
    EXPECT_FLOAT_EQ(solver.ServeErrorRadius(0.5f, 1.0f, false), 1.26f);
    EXPECT_FLOAT_EQ(solver.ServeErrorRadius(0.5f, 0.4f, false), 0.9f);
    EXPECT_FLOAT_EQ(solver.ServeErrorRadius(0.5f, 1.0f, true), 1.26f * 1.45f);
    // The fourth argument takes the place of the 1.45 jump factor and the last one brings in
    // UserServeErrorScale: 1.26 * 2.0 * 0.5 = 1.26.
    EXPECT_FLOAT_EQ(solver.ServeErrorRadius(0.5f, 1.0f, true, 2.0f, true), 1.26f);

    tuning.UserServeSoftPower = 0.6f;
    tuning.UserServeHardClearance = 0.05f;
    // Hardness is the share of the way from the soft power to full power: (0.8 - 0.6) / (1.0 -
    // 0.6) = 0.5.
    EXPECT_FLOAT_EQ(solver.UserServeHardness(0.8f), 0.5f);
    EXPECT_FLOAT_EQ(solver.UserServeClearance(0.8f, 0.5f), 0.25f);
    tuning.UserServeHardStartClearance = 0.25f;
    EXPECT_FLOAT_EQ(solver.UserServeClearance(0.69f, 0.5f), 0.45f);
    // At hardness 0.5 the clearance lies midway between the hard start and the hard end: (0.25 +
    // 0.05) / 2 = 0.15.
    EXPECT_FLOAT_EQ(solver.UserServeClearance(0.8f, 0.5f), 0.15f);
}

TEST_P(ServeContactTest, FliesOverTheNetToItsAim) {
    Solver.SetFavourUser(UserFavour::Serves);
    for (const bool jump : {false, true}) {
        SCOPED_TRACE(jump);
        Stroke.Jump = jump;
        // The jump contact is worked out from the standing one and overwrites it, so the standing
        // serve has to come first in the loop.
        if (jump) Stroke.ContactPoint = Solver.JumpServeContactPoint(Stroke.ContactPoint);
        const ContactResolution serve = Solver.ServeFromContact(Stroke);
        ExpectAt(LandingOf(serve), 2.0f, -7.0f);
        EXPECT_GE(OverTape(*serve.Plan), (jump ? Tuning.ServeJumpNetClearance : Tuning.ServeNetClearance) - 0.001f);
        EXPECT_EQ(serve.Plan->StartSimTime(), 3.0f);
        EXPECT_EQ(serve.Kind, ContactKind::Serve);
        EXPECT_EQ(serve.Participants, std::vector{Player});
        // Spin needs both a jump serve and the ball that bends; a standing serve has none with
        // either ball.
        EXPECT_EQ(serve.Plan->Spin() != Vec3::Zero, jump && GetParam());
    }
    EXPECT_EQ(Touches.Draws(), 4) << "a favoured serve draws its error too";
    EXPECT_EQ(Touches.Flights, 2);
}

TEST_P(ServeContactTest, MissesWithinItsErrorRadius) {
    Stroke.Team = TeamSide::Far;
    // Turns the Near contact point half way round the court's centre and then restores its height,
    // since negating the whole vector would put the ball under the floor.
    Stroke.ContactPoint = -Stroke.ContactPoint.Horizontal() + Vec3::Up * 2.6f;
    // The skill and power here must match those in Stroke, or the limits below would belong to
    // another serve.
    const float radius = Solver.ServeErrorRadius(0.5f, 0.8f, false);
    float farthest = 0.0f;
    for (int i = 0; i < 30; ++i) {
        const ContactResolution serve = Solver.ServeFromContact(Stroke);
        const TeamPoint landing = LandingOf(serve);
        const float off = std::hypot(landing.U - 2.0f, landing.V + 7.0f);
        // The landing is off by just the length of the sampled error, so the flight itself adds no
        // miss beyond the 5 cm tolerance.
        EXPECT_NEAR(off, serve.Plan->DeterministicErrorSample().Length(), 0.05f);
        farthest = std::max(farthest, off);
    }
    EXPECT_LE(farthest, radius + 0.05f);
    // The lower bound guards against an error that is far too small, which the upper bound alone
    // would accept.
    EXPECT_GT(farthest, radius * 0.7f);
}

TEST_P(ServeContactTest, TheUsersPowerCanMiss) {
    Tuning.UserPowerMisses = true;
    Stroke.UserPower = true;
    Stroke.Power = 0.5f;
    const ContactResolution soft = Solver.ServeFromContact(Stroke);
    // Too little power decides the miss by itself, so no random number is used.
    EXPECT_EQ(Touches.Draws(), 0);
    // The ball passes lower than the whole tape band, so it meets the net and does not merely clip
    // the tape.
    EXPECT_LT(OverTape(*soft.Plan), -Touches.Geometry.TapeBand());
    EXPECT_EQ(soft.DebugReason, "serve too soft: net");
    EXPECT_EQ(soft.Quality, 0.5f);

    Stroke.Power = 1.05f;
    const ContactResolution hard = Solver.ServeFromContact(Stroke);
    EXPECT_EQ(Touches.Draws(), 3);
    // Near serves toward positive Z, where the court ends at 9 m, so this target is one to two
    // metres out.
    EXPECT_GE(hard.Plan->NominalTarget().Z, 10.0f);
    EXPECT_LE(hard.Plan->NominalTarget().Z, 11.0f);

    // Favouring serves overrides the power miss: the same 0.5 that went into the net now reaches
    // the aim.
    Solver.SetFavourUser(UserFavour::Serves);
    Stroke.Power = 0.5f;
    ExpectAt(LandingOf(Solver.ServeFromContact(Stroke)), 2.0f, -7.0f);
}

TEST_P(ServeContactTest, FailsForTheRivalOfASparedUser) {
    Solver.UserSpared = [] { return true; };
    Stroke.Team = TeamSide::Far;
    Stroke.ContactPoint.Z = 9.2f;
    EXPECT_LT(OverTape(*Solver.ServeFromContact(Stroke).Plan), 0.0f);
}

TEST_P(ServeContactTest, TheUsersPowerSetsClearanceAndStray) {
    Tuning.UserServePowerPace = true;
    // With no ordinary error radius, differences between the serves below come from the elevation
    // stray alone.
    Tuning.ServeErrorRadiusBase = Tuning.ServeErrorRadiusSkill = 0.0f;
    Stroke.UserPower = true;
    Stroke.UserClearance = 1.5f;
    const ContactResolution lobbed = Solver.ServeFromContact(Stroke);
    EXPECT_GE(OverTape(*lobbed.Plan), 1.5f - 0.001f);

    // NaN means that no clearance is chosen, so the power sets it again.
    Stroke.UserClearance = std::numeric_limits<float>::quiet_NaN();
    Stroke.Power = 1.0f;
    // The reference serve has to be taken before the sigma is raised, as the comparisons below
    // need a flight without stray.
    const Vec3 straight = Solver.ServeFromContact(Stroke).Plan->InitialVelocity();
    Tuning.UserServeElevationSigma = 3.0f;
    Tuning.UserServeLowStray = 0.0f;
    const std::int64_t draws = Touches.Draws();
    float highest = 0.0f;
    for (int i = 0; i < 20; ++i) {
        const Vec3 strayed = Solver.ServeFromContact(Stroke).Plan->InitialVelocity();
        EXPECT_NEAR(strayed.Length(), straight.Length(), 0.001f);
        // An unchanged X to Z ratio and an unchanged speed show that the stray tilts the launch up
        // or down without turning it sideways.
        EXPECT_NEAR(strayed.X / strayed.Z, straight.X / straight.Z, 1e-4f);
        EXPECT_GE(strayed.Y, straight.Y - 1e-4f) << "low strays are switched off";
        highest = std::max(highest, strayed.Y);
    }
    EXPECT_GT(highest, straight.Y + 0.2f);
    // Each serve here uses five numbers, including those whose low stray is suppressed.
    EXPECT_EQ(Touches.Draws(), draws + 20 * 5);
}

TEST(ServeContact, AFirmStandingServeFloats) {
    Contacts touches(true);
    touches.Tuning.FloatServeKnuckle = 0.1f;
    touches.Solver.SetFavourUser(UserFavour::Serves);
    const auto serve = [&](float power) {
        return touches.Solver.Serve(TeamSide::Near, Player, {0.0f, 0.0f, -9.3f}, -2.0f, 8.0f, 0.5f, 0.0f, power);
    };
    const ContactResolution firm = serve(1.0f);
    EXPECT_GT(firm.Plan->LateMovement(0.8f, 0.4f), 0.01f);
    ExpectAt(LandingOf(firm), -2.0f, -8.0f, 0.2f);
    // The two draws belong to the serve's error. Taking the wobble from the same stream would make
    // later touches depend on whether a serve floats.
    EXPECT_EQ(touches.Draws(), 2) << "the wobble has a stream of its own";

    touches.Tuning.FloatKnuckleSoftSpeed = 30.0f;
    touches.Tuning.FloatKnuckleFirmSpeed = 40.0f;
    // Below the soft speed there is no wobble, and even this full-power serve is slower than 30.
    EXPECT_EQ(serve(1.0f).Plan->LateMovement(0.8f, 0.4f), 0.0f);
}
