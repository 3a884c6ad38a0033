/*
 * Checks how hitters approach the net between the pass and the set: where they wait, when they run
 * in, how they recover from a bad spot and who jumps as a decoy. The fixture starts with a pass in
 * the air and a set planned at second 1. A test then offers or chooses plays through the
 * coordinator and lets time run, so that each decision moves the athletes. MeetsTheSet goes on
 * from there, sends the high ball to the left and asks whether the hitter can reach it.
 */
#include "gameplay/tactics/PlayPlanner.h"
#include "tests/gameplay/tactics/TestRally.h"

namespace gameplay {
namespace {

using T = TestTeam;
using enum PlayTemplateKind;

/// A pass on its way to the setter, who will set at second 1.
struct BeforeTheSet : TestRally {
    // The pass is segment 1 and reaches the setter after 1 s, the moment of the planned set. Three
    // hitters start at the beginning of their approach; Outside2 is not placed here, as his attack
    // comes from the back row.
    explicit BeforeTheSet(const GameplayTuning& tuning) : TestRally(tuning) {
        Get(T::Setter).SnapTo({1, 0, -1.5f});
        Fly(TestFlight(ContactKind::Receive, TeamSide::Near, {-3, 1, -6}, {1, 2.3f, -1.5f}, 1.0f), TeamSide::Near,
            {ContactKind::Receive}, TeamSide::Near);
        const Vec3 point{1, 2.4f, -1.3f};
        Expect(PlannedContact{.Athlete = T::Setter,
                              .Point = point,
                              .SimTime = 1.0f,
                              .Kind = ContactKind::Set,
                              .SegmentId = 1,
                              .Stance = Get(T::Setter).CreateContactStance(point, AthleteActionKind::Set)});
        for (const AthleteId hitter : {T::Outside1, T::Middle1, T::Opposite})
            Get(hitter).SnapTo(Place(Formations::ApproachStart(LaneOf(hitter), Tuning.ApproachStartV)));
    }

    void Offer(std::vector<PlayOption> plays) {
        Coordinator().OfferedPlays = std::make_shared<const std::vector<PlayOption>>(std::move(plays));
    }
    Lane LaneOf(AthleteId hitter) const {
        // The lane follows from the lineup and from who sets, so the starting places stay right if
        // the rotation changes.
        return PlayPlanner::AttackLane(State.Lineup(), State.Roster(), T::Setter, hitter);
    }
    bool Jumps(AthleteId athlete) { return Get(athlete).Action().Kind() == AthleteActionKind::Spike; }

    // The route and combination options are switched on explicitly, so the tests do not depend on
    // their defaults.
    static GameplayTuning Routes() {
        GameplayTuning tuning;
        tuning.ApproachRunThrough = tuning.CombinationRoutes = tuning.FastBallRoutes = tuning.RouteDecoys = true;
        tuning.Combinations = tuning.BackRowAttack = true;
        return tuning;
    }
    static inline const PlayOption Left{.Template = HighLeft, .Hitter = T::Outside1, .Lane = Lane::Left};
    static inline const PlayOption FastLeftPlay{.Template = FastLeft, .Hitter = T::Outside1, .Lane = Lane::Left};
    static inline const PlayOption Quick{.Template = CentralQuick, .Hitter = T::Middle1, .Lane = Lane::Middle};
    // The opposite attacks left of the centre here, away from his usual side, so his route differs
    // clearly from a wait on the right.
    static inline const PlayOption Cross{
        .Template = CrossX, .Hitter = T::Opposite, .Lane = Lane::Middle, .Flight = 1.03f, .TargetU = -0.6f};
    static inline const PlayOption PipePlay{
        .Template = Pipe, .Hitter = T::Outside2, .Lane = Lane::Middle, .TargetU = 0.0f, .TargetV = 2.1f};
};

/// The setter sets the high ball that was called to the left; the hitter meets it, or the answer is no.
bool MeetsTheSet(BeforeTheSet& rally) {
    // The decisions before the set have to run first, because they bring the hitter to where his
    // approach starts.
    rally.RunUntil(1.0f);
    const float reach = rally.Get(T::Outside1).Attributes().AttackReach();
    const float flight = rally.Tuning.HighSetFlightTime;
    // The ball is aimed at the point this hitter can reach, so a miss comes from his movement and
    // not from a bad set.
    const Vec3 end = PlayPlanner::ContactPoint(BeforeTheSet::Left, rally.Tuning, TeamSide::Near, reach);
    const BallFlightPlan set = TestFlight(ContactKind::Set, TeamSide::Near, {1, 2.4f, -1.3f}, end, flight, 2);
    // The set becomes segment 2, and the contacts so far are a receive and a set. The next one is
    // therefore the third, which PlanThirdContact plans.
    rally.Fly(set, TeamSide::Near, {ContactKind::Receive, ContactKind::Set}, TeamSide::Near);
    // Time restarts with the new flight, so the contact planned below is counted in seconds from
    // the set.
    rally.Context.Now = 0.0f;
    rally.Expect(rally.Coordinator().PlanThirdContact(set, rally.Ledger, 0.0f, AthleteActionKind::Spike));
    // No contact was planned, so the hitter could not get there.
    if (!rally.Contact) return false;
    rally.RunUntil(rally.Contact->SimTime);
    return rally.Get(T::Outside1).CanContactAirBall(2, rally.Contact->Point);
}

TEST(Approach, TheHitterWaitsRunsInAndMeetsTheSet) {
    BeforeTheSet rally(BeforeTheSet::Routes());
    rally.Coordinator().ChosenPlay = BeforeTheSet::Left;
    rally.Decide(0.1f);
    ExpectPlace(rally.TargetOf(T::Outside1), {-3.6f, 3.6f});
    EXPECT_TRUE(MeetsTheSet(rally));
    EXPECT_EQ(rally.Get(T::Setter).Action().Kind(), AthleteActionKind::Set);
}

TEST(Approach, WhoBacksOutFromTheNetTurnsInTime) {
    // Sixty starting moments, one for each frame of the second before the set. Step 30 moves him
    // at 0.5 s, and step 59 leaves him about 0.017 s before the ball is set.
    for (int step = 0; step < 60; ++step) {
        BeforeTheSet rally(BeforeTheSet::Routes());
        rally.Coordinator().ChosenPlay = BeforeTheSet::Left;
        rally.RunUntil(static_cast<float>(step) / 60.0f);
        // A spot 0.4 from the net leaves no room for a run-up, so he must first back out and then
        // turn round.
        rally.Get(T::Outside1).SnapTo(rally.Place({-3.0f, 0.4f}));
        EXPECT_TRUE(MeetsTheSet(rally)) << "he left the net in step " << step;
    }
}

TEST(Approach, HittersOnOfferShowTheirRoutes) {
    BeforeTheSet rally(BeforeTheSet::Routes());
    rally.Offer({BeforeTheSet::Quick, BeforeTheSet::Cross, BeforeTheSet::PipePlay});
    rally.Decide(0.1f);
    ExpectPlace(rally.TargetOf(T::Opposite), {rally.Tuning.CombinationInsideU, rally.Tuning.CombinationInsideV});
    // He has no play on offer and keeps to his ordinary starting place.
    ExpectPlace(rally.TargetOf(T::Outside1), {-3.6f, 3.6f});
    ExpectPlace(rally.TargetOf(T::Outside2), {0.0f, rally.Tuning.BackRowApproachV});

    // Shortly before his jump he runs in.
    rally.Decide(1.0f);
    // The target has moved from the waiting place towards the play's own point at -0.6, left of
    // the centre.
    EXPECT_LT(rally.TargetOf(T::Opposite).U, 0.0f);

    // Once a play is chosen, the offered routes no longer count. The opposite goes back to his
    // ordinary start, and the back-row hitter covers.
    rally.Coordinator().ChosenPlay = BeforeTheSet::Left;
    rally.Decide(0.2f);
    ExpectPlace(rally.TargetOf(T::Opposite), {3.6f, 3.6f});
    EXPECT_EQ(rally.Get(T::Outside2).Task(), AthleteTask::Cover);
}

TEST(Approach, RunnersWithoutTheBallJumpAsDecoys) {
    const struct {
        PlayOption Call;
        std::vector<PlayOption> Offered;
        AthleteId Runner;
        // Being offered a play is needed for a decoy jump but is not enough. With the quick
        // called, the fast left hitter does not jump, and with only the pipe on offer the outside
        // hitter has no route to run.
        bool Jumps;
    } cases[] = {
        {BeforeTheSet::Cross, {BeforeTheSet::Quick, BeforeTheSet::Cross}, T::Middle1, true},
        {BeforeTheSet::PipePlay, {BeforeTheSet::FastLeftPlay, BeforeTheSet::PipePlay}, T::Outside1, true},
        {BeforeTheSet::FastLeftPlay, {BeforeTheSet::FastLeftPlay, BeforeTheSet::Quick}, T::Middle1, true},
        {BeforeTheSet::Quick, {BeforeTheSet::FastLeftPlay, BeforeTheSet::Quick}, T::Outside1, false},
        {BeforeTheSet::PipePlay, {BeforeTheSet::PipePlay}, T::Outside1, false},
    };
    for (const auto& [call, offered, runner, jumps] : cases) {
        BeforeTheSet rally(BeforeTheSet::Routes());
        rally.Offer(offered);
        // The first decision is made while the plays are merely on offer, so the runners are on
        // their routes before the call is known.
        rally.Decide(0.0f);
        rally.Coordinator().ChosenPlay = call;
        bool jumped = false;
        while (rally.Context.Now < 1.5f) {
            // Steps of a millisecond sample the flag often, and the result is latched, so a jump
            // that is over before 1.5 s still counts.
            rally.RunUntil(rally.Context.Now + 0.001f);
            jumped = jumped || rally.Get(runner).DecoyJump;
        }
        EXPECT_EQ(jumped, jumps) << static_cast<int>(call.Template) << " with athlete " << runner.Value;
    }
}

} // namespace
} // namespace gameplay
