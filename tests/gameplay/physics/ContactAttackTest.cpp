/*
 * Checks how an attack stroke becomes a ball flight: where it lands, whether it clears the net,
 * when it goes wrong and how many random numbers it takes. The parameterised tests run once with
 * air and once without, each on a fresh solver, so changes to stroke or tuning do not leak between
 * them. Draw counts are asserted beside the results because a solver's calls share one random
 * sequence, and an extra draw would shift later outcomes.
 */
#include "gameplay/physics/BallShooter.h"
#include "tests/gameplay/physics/ContactFixture.h"

using namespace gameplay;

namespace {

struct AttackContactTest : ContactTest {
    // The ball is 3.1 m up and 1.2 m on the near side of the net. TargetV counts metres beyond the
    // net, so 6 here becomes -6 in the striking team's own coordinates.
    AttackStroke Stroke{.Team = TeamSide::Near,
                        .Hitter = Player,
                        .BallPosition = {-3.1f, 3.1f, -1.2f},
                        .TargetU = 2.0f,
                        .TargetV = 6.0f,
                        .Kind = ShotKind::Spike,
                        .ExecutionQuality = 0.8f,
                        .AttackSkill = 0.6f};

    std::int64_t DrawsOfOne() {
        const std::int64_t before = Touches.Draws();
        Solver.Attack(Stroke);
        return Touches.Draws() - before;
    }
};

INSTANTIATE_TEST_SUITE_P(Balls, AttackContactTest, testing::Bool(), BallName);

} // namespace

TEST_P(AttackContactTest, FliesToItsAimOverTheNet) {
    Solver.SetFavourUser(UserFavour::Attacks);
    const ContactResolution spike = Solver.Attack(Stroke);
    ExpectAt(LandingOf(spike), 2.0f, -6.0f);
    EXPECT_GE(OverTape(*spike.Plan), 0.049f);
    EXPECT_EQ(spike.Kind, ContactKind::Attack);
    EXPECT_EQ(spike.Quality, 0.8f);

    Stroke.Kind = ShotKind::Tip;
    // An aim 9 m to the side is pulled in to 4.1 m.
    Stroke.TargetU = -9.0f;
    Stroke.TargetV = 2.0f;
    const ContactResolution tip = Solver.Attack(Stroke);
    ExpectAt(LandingOf(tip), -4.1f, -2.0f);
    EXPECT_EQ(tip.Kind, ContactKind::Tip);
    EXPECT_EQ(tip.Plan->Spin(), Vec3::Zero);

    const std::int64_t draws = Touches.Draws();
    // This kind is refused before the first draw, so the failed call leaves the random sequence
    // where it was.
    Stroke.Kind = ShotKind{2};
    EXPECT_THROW(Solver.Attack(Stroke), base::ArgumentOutOfRangeError);
    EXPECT_EQ(Touches.Draws(), draws);
}

TEST_P(AttackContactTest, IsSlowedUntilItClearsTheNet) {
    // The same search, with every flight in full.
    const BallAero air = BallAero::From(Tuning);
    const auto clears = [&](Vec3 start, Vec3 target, float time, const BallSpin& spin) {
        const Vec3 v0 = GetParam() ? BallShooter::Solve(start, target, time, spin, air).Velocity
                                   : Ballistics::SolveInitialVelocity(start, target, time, Ballistics::Gravity);
        const auto flight = BallTrajectory::Integrate(start, v0, spin, Knuckle::None, air);
        const auto atNet = GetParam() ? flight.TimeAtNetPlane() : Ballistics::TimeToNetPlane(start.Z, v0.Z);
        // A flight that does not reach the net plane, or would reach it only after landing, has
        // nothing to clear.
        if (!atNet || *atNet > time) return true;
        const Vec3 over =
            GetParam() ? flight.PositionAt(*atNet) : Ballistics::PositionAt(start, v0, *atNet, Ballistics::Gravity);
        return over.Y - CourtGeometry::BallRadius - Touches.Geometry.NetHeight() >= 0.05f;
    };
    int softened = 0;
    for (const Vec3 start : {Vec3{-3.1f, 3.2f, -1.2f}, {0.0f, 2.7f, -0.6f}, {3.0f, 2.5f, -3.0f}, {1.0f, 2.2f, -6.0f}}) {
        for (const Vec3 target : {Vec3{2.0f, 0.105f, 2.0f}, {-4.0f, 0.105f, 5.0f}, {0.0f, 0.105f, 8.8f}}) {
            SCOPED_TRACE(start.ToString() + target.ToString());
            const float straight = std::max(0.18f, Vec3::Distance(start, target) / 23.0f);
            const BallSpin spin = Solver.SpikeSpin(start, target, 1.0f, 1.0f, 1.0f);
            const float latest = std::max(straight, 0.9f);
            // The first pair is 6.77 m apart, so it starts at 0.294 s. Twenty-one steps would give
            // 0.924 s, which is why the check below cuts the result to the 0.9 s limit. That check
            // is exact, so the steps must be summed as the solver sums them.
            float time = straight;
            while (time < latest && !clears(start, target, time, spin)) time += 0.03f;
            const auto preview = Solver.PreviewSpike(start, target, 1.0f, 1.0f);
            EXPECT_EQ(preview.FlightSeconds, std::min(time, latest));
            EXPECT_EQ(preview.Softened, time > straight);
            softened += preview.Softened;
        }
    }
    // Guards the test itself: without slowed flights the comparisons above would prove little.
    EXPECT_GT(softened, 2);
    EXPECT_EQ(Touches.Draws(), 0);
}

TEST_P(AttackContactTest, TheUsersPowerCanMiss) {
    Tuning.UserPowerMisses = true;
    Stroke.UserPower = true;
    Stroke.Power = 0.5f;
    const ContactResolution soft = Solver.Attack(Stroke);
    EXPECT_LT(OverTape(*soft.Plan), 0.0f);
    EXPECT_EQ(soft.DebugReason, "spike too soft: net");
    EXPECT_EQ(Touches.Draws(), 2);

    Stroke.Power = 1.05f;
    const ContactResolution hard = Solver.Attack(Stroke);
    EXPECT_GE(hard.Plan->NominalTarget().Z, 10.0f);
    EXPECT_EQ(hard.DebugReason, "spike too hard: out");
    EXPECT_EQ(Touches.Draws(), 5);

    // Slack widens the accepted range, so the same 1.05 passes. The capital S matters, as the
    // fault reasons above start in lower case.
    Stroke.PowerSlack = 0.1f;
    EXPECT_EQ(Solver.Attack(Stroke).DebugReason.substr(0, 6), "Spike ");
}

TEST(AttackContact, PowerIsJudgedByTheFirstContact) {
    Contacts touches;
    GameplayTuning& t = touches.Tuning;
    const ContactSolver& solver = touches.Solver;
    constexpr float None = std::numeric_limits<float>::quiet_NaN();
    EXPECT_EQ(solver.UserPowerMiss(TeamSide::Near, 0.1f), 0) << "misses are switched off";
    t.UserPowerMisses = t.UserSpikePowerRisk = true;
    t.UserSpikePoorEdge = 0.9f;
    t.UserSpikePoorHard = 0.7f;
    EXPECT_EQ(solver.UserPowerMiss(TeamSide::Near, 0.55f), -1);
    EXPECT_EQ(solver.UserPowerMiss(TeamSide::Near, 0.55f, 0.1f), 0);
    EXPECT_EQ(solver.UserPowerMiss(TeamSide::Near, 1.05f), 1);
    EXPECT_EQ(solver.UserPowerMiss(TeamSide::Far, 1.05f), 0);
    // NaN stands for no grade. A power of 0.95 is over the poor edge of 0.9 only when the low
    // grade 0.5 is given, and a slack of 0.1 moves that edge to 1.0.
    EXPECT_EQ(solver.UserSpikePowerMiss(0.95f, 0.0f, None), 0);
    EXPECT_EQ(solver.UserSpikePowerMiss(0.95f, 0.0f, 0.5f), 1);
    EXPECT_EQ(solver.UserSpikePowerMiss(0.95f, 0.1f, 0.5f), 0);
    EXPECT_FALSE(solver.UserSpikePoorSet(t.UserSpikeGoodSet));
    // Halfway from UserSpikePoorHard to UserSpikePoorEdge: (0.8 - 0.7) / (0.9 - 0.7) = 0.5.
    EXPECT_FLOAT_EQ(solver.UserSpikeHardRamp(0.8f, 0.0f, 0.5f), 0.5f);
    EXPECT_FLOAT_EQ(solver.UserSpikeHardRamp(0.925f, 0.0f, None), 0.5f);
}

TEST_P(AttackContactTest, GoesWrongAtItsErrorRate) {
    Stroke.Team = TeamSide::Far;
    Stroke.BallPosition = {3.1f, 3.1f, 1.2f};
    Stroke.ExecutionQuality = 0.0f;
    Stroke.AttackSkill = 0.0f;
    Stroke.SetQuality = 0.0f;
    // Without placement scatter, a nominal target far from the aim at U 2, V -6 must come from a
    // fault.
    Tuning.SpikePlacementSigmaBase = Tuning.SpikePlacementSigmaError = 0.0f;
    Tuning.SpikeErrorRate = 1.0f;
    int net = 0, longBalls = 0, wide = 0;
    // About 200 of the 400 spikes should fail: 70 in the net, 90 long and 40 wide.
    for (int i = 0; i < 400; ++i) {
        const ContactResolution spike = Solver.Attack(Stroke);
        const TeamPoint nominal = TeamSpace::ToLocal(TeamSide::Far, spike.Plan->NominalTarget());
        net += spike.DebugReason == "spike error: net";
        longBalls += nominal.V < -9.3f;
        wide += nominal.U > 4.7f;
    }
    // Never more than half of all spikes.
    EXPECT_NEAR(net, 70, 25);
    EXPECT_NEAR(longBalls, 90, 25);
    EXPECT_NEAR(wide, 40, 20);

    Solver.ExactFeeds = true;
    for (int i = 0; i < 20; ++i) EXPECT_EQ(DrawsOfOne(), 3) << "a favoured spike draws its chance, but no fault";
    Tuning.SpikeErrorRate = 0.0f;
    // At a zero rate the chance is not drawn at all, which saves one draw.
    EXPECT_EQ(DrawsOfOne(), 2);
    Stroke.Kind = ShotKind::Tip;
    EXPECT_EQ(DrawsOfOne(), 2);
}

TEST_P(AttackContactTest, TheSetterTipsShortOverTheBlock) {
    Tuning.TipPlacementSigmaBase = 0.0f;
    const ContactResolution tip = Solver.SetterTip(TeamSide::Near, Player, {1.0f, 2.5f, -1.0f}, 0.0f, 5.0f, 1.0f, 0.0f);
    ExpectAt(LandingOf(tip), 0.0f, -3.0f);
    EXPECT_GE(OverTape(*tip.Plan), 0.149f);
    EXPECT_EQ(tip.Kind, ContactKind::Tip);
}
