/*
 * Checks the referee and the two coaches, whose poses follow from match events and from the time
 * handed to Sync. Events are published straight into a match whose clock the tests leave standing,
 * so a test moves the people by passing later times. The first tests look at simple figures, the
 * later ones at modelled bodies that are there after a few frames. The far team is on the side of
 * positive Z, which is how the tests tell where a hand points.
 */
#include <algorithm>
#include <functional>

#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/athletes/courtside/CourtsidePresenter.h"
#include "tests/presentation/athletes/TestMatch.h"
#include "tests/presentation/venues/ArenaFixture.h"

using namespace presentation;
using gameplay::RallyEndReason;
using gameplay::TeamSide;

namespace {

struct Courtside : ArenaFixture {
    gameplay::MatchSimulation Match{TestMatch()};
    CourtsidePresenter& People = CourtsidePresenter::Create(Hall, Match, std::nullopt, std::nullopt);

    // The people were created with a reference to Match. Clearing here removes them while Match
    // still exists; the base destructor runs only after Match is gone.
    ~Courtside() override { engine::Scene::Clear(); }

    // The presenter reacts once to a rally id, so a test that ends a further rally has to raise
    // this first.
    std::int32_t Rally = 3;

    float Now() const { return Match.Clock().SimTime(); }
    void EndRally(RallyEndReason reason, TeamSide scorer, bool matchEnded = false) {
        gameplay::RallyResult result;
        result.RallyId = Rally;
        result.Reason = reason;
        result.Scorer = scorer;
        result.MatchEnded = matchEnded;
        // Goes round the simulation, so neither score nor phase nor clock changes with it.
        Match.Events().Publish(std::make_shared<gameplay::RallyEndedEvent>(result, ""));
    }
    void Pause() {
        Match.Commands().Enqueue(std::make_shared<gameplay::PauseMatchCommand>(TeamSide::Near, 0.0));
        // The command waits in the queue until the match advances; a step of zero seconds carries
        // it out without moving the time.
        Match.Advance(0.0f);
        ASSERT_TRUE(Match.Clock().IsPaused());
    }
    // Counts from the match clock, not from the previous call. After(0.4f) followed by After(0.5f)
    // is a step of 0.1 seconds, and a smaller value later goes back in time.
    RefereeSignal After(float seconds) {
        People.Sync(Now() + seconds, false);
        return People.Signal();
    }
};

} // namespace

TEST_F(Courtside, TheRefereeShowsWhoScoredThenWhy) {
    EXPECT_EQ(After(0.0f), RefereeSignal::Idle);
    EndRally(RallyEndReason::TouchOut, TeamSide::Far, true);
    EXPECT_EQ(After(0.4f), RefereeSignal::Point);
    EXPECT_EQ(People.CelebratingTeam(), TeamSide::Far);
    EXPECT_GT(People.Referee().Find("LeftHand")->Position().Z, 0.9f) << "he points at the far team";
    EXPECT_EQ(After(0.5f), RefereeSignal::Touch);
    EXPECT_EQ(After(2.0f), RefereeSignal::MatchOver);
    EXPECT_EQ(After(9.0f), RefereeSignal::MatchOver);
    EXPECT_FALSE(People.CelebratingTeam());

    // A serve prompt ends even the signal for the end of the match.
    Match.Events().Publish(
        std::make_shared<gameplay::ServePromptEvent>(TeamSide::Near, gameplay::OpportunityId(1), Now()));
    EXPECT_EQ(After(0.5f), RefereeSignal::Serve);
    EXPECT_LT(People.Referee().Find("RightHand")->Position().Z, -0.8f);
    EXPECT_EQ(After(1.0f), RefereeSignal::Idle);
    // Rally is still 3, the id that was already shown above.
    EndRally(RallyEndReason::TouchOut, TeamSide::Far);
    EXPECT_EQ(After(1.0f), RefereeSignal::Idle) << "told a second time of the same rally";
}

TEST_F(Courtside, CoachesFollowBallAndScore) {
    const auto hands = [&](engine::Node& coach) {
        return engine::Vec3::Distance(coach.Find("LeftHand")->Position(), coach.Find("RightHand")->Position());
    };
    EndRally(RallyEndReason::Ace, TeamSide::Near);
    // Reduced motion is on here, which gives poses that can be measured to a millimetre.
    People.Sync(Now() + 1.0f, true);
    EXPECT_NEAR(hands(People.NearCoach()), 0.2f, 0.001f) << "he claps";
    EXPECT_GT(People.FarCoach().Find("RightHand")->Position().Y, 1.6f) << "he holds his head";

    const float before = hands(People.NearCoach());
    Pause();
    // The time passed in is 5 seconds on, yet a paused match must leave the hands where they were.
    People.Sync(Now() + 5.0f, true);
    EXPECT_FLOAT_EQ(hands(People.NearCoach()), before);
}

namespace {

/// The same people with their modelled bodies, played on at sixty pictures a second.
struct ModelledCourtside : Courtside {
    // Runs ahead of the match clock, which Play does not touch.
    float Time = Now();
    /// Loaded already, so that no signal comes late.
    std::vector<std::shared_ptr<const engine::Clip>> Signals;

    ModelledCourtside() {
        for (const std::string& path : engine::Resources::List("Athlete/Signals"))
            Signals.push_back(engine::Clip::Load(path));
        // The figures start as boxes and get their modelled bodies over the next frames; Bone
        // needs the "Coach body" node to be there.
        for (int frame = 0; frame < 5; ++frame) Window.App.Frame();
    }

    void Play(
        float seconds, bool reducedMotion = false, const std::function<void()>& look = [] {}) {
        // The end is fixed once at the start, and Time may pass it by less than one picture. The
        // next Play goes on from there.
        for (const float end = Time + seconds; Time < end;) {
            Time += 1.0f / 60.0f;
            People.Sync(Time, reducedMotion);
            look();
        }
    }
    static engine::Vec3 Bone(const engine::Node& figure, engine::HumanBone bone) {
        // The referee's model hangs below a node of this name too, so it serves all three figures.
        return engine::Rig(*figure.Find("Coach body")).Bone(bone)->Position();
    }
};

} // namespace

TEST_F(ModelledCourtside, TheRefereeSignalsTowardsTheRightTeam) {
    using enum engine::HumanBone;
    // Side is the sign of Z on the scorer's side. Multiplying by it lets both rows share the same
    // limits.
    struct Point {
        TeamSide Scorer;
        engine::HumanBone Hand;
        float Side;
        const char *Team, *Why;
    };
    const auto hand = [&](engine::HumanBone bone) { return Bone(People.Referee(), bone); };
    for (const Point& point :
         {Point{TeamSide::Far, LeftHand, 1.0f, "Referee_Team_to_Serve_L", "Referee_Ball_In_L"},
          Point{TeamSide::Near, RightHand, -1.0f, "Referee_Team_to_Serve_R", "Referee_Ball_In_R"}}) {
        EndRally(RallyEndReason::AttackKill, point.Scorer, true);
        // Back to the match clock, from which the new event is timed; the previous Play had run
        // ahead of it.
        Time = Now();
        Play(0.5f);
        EXPECT_EQ(People.OfficialClip(), point.Team);
        EXPECT_GT(hand(point.Hand).Z * point.Side, 0.7f) << "he points at who scored";
        // Now 0.5 + 1.2 = 1.7 seconds after the rally, past the team signal and into the reason.
        // Another second leads to the end of the set.
        Play(1.2f);
        EXPECT_EQ(People.OfficialClip(), point.Why);
        // The arm that did not point at the scorer shows the opposite floor, hence the negative
        // limit.
        const engine::HumanBone other = point.Hand == LeftHand ? RightHand : LeftHand;
        EXPECT_LT(hand(other).Z * point.Side, -0.3f) << "and at the floor on which the ball fell";
        Play(1.0f);
        EXPECT_EQ(People.OfficialClip(), "Referee_End_of_Set");

        Match.Events().Publish(
            std::make_shared<gameplay::ServePromptEvent>(point.Scorer, gameplay::OpportunityId(1), Now()));
        Time = Now();
        Play(0.5f);
        EXPECT_GT(hand(point.Hand).Z * point.Side, 0.7f) << "the same team serves";
        // Without a new id the second row's rally would be ignored.
        ++Rally;
    }
}

TEST_F(ModelledCourtside, TheRefereeWatchesBothHalvesWithHisArmsDown) {
    using enum engine::HumanBone;
    const engine::Node& head = *engine::Rig(*People.Referee().Find("Coach body")).Bone(Head);
    std::vector<engine::Vec3> looks;
    float hands = -1.0f;
    // Ten seconds give about 600 pictures, enough to see him turn both ways. The highest hand over
    // all of them is kept, measured from the hips.
    Play(10.0f, false, [&] {
        const auto height = [&](engine::HumanBone bone) { return Bone(People.Referee(), bone).Y; };
        looks.push_back(head.Forward());
        hands = std::max({hands, height(LeftHand) - height(Hips), height(RightHand) - height(Hips)});
    });
    // Compares by Z alone, so the two results are his looks furthest towards each half.
    const auto [near, far] = std::ranges::minmax(looks, {}, &engine::Vec3::Z);
    EXPECT_LT(near.Z, -0.4f);
    EXPECT_GT(far.Z, 0.4f);
    EXPECT_LT(hands, 0.05f) << "a raised hand would be a signal";
}

TEST_F(ModelledCourtside, CoachesPaceBetweenRalliesWithoutSliding) {
    using enum engine::HumanBone;
    const float nearHome = People.NearCoach().Position().Z, farHome = People.FarCoach().Position().Z;
    std::array<engine::Vec3, 2> feet{};
    float slid = 0.0f, at = farHome;
    Play(3.0f, false, [&] {
        const std::array now{Bone(People.FarCoach(), LeftFoot), Bone(People.FarCoach(), RightFoot)};
        // Height is left out, as a lifted foot that comes down in place has not slid.
        const auto moved = [&](std::size_t i) { return std::hypot(now[i].X - feet[i].X, now[i].Z - feet[i].Z); };
        if (std::exchange(at, People.FarCoach().Position().Z) != at) slid += std::min(moved(0), moved(1));
        feet = now;
    });
    // The coaches walk in opposite directions, so the signs differ.
    EXPECT_NEAR(People.NearCoach().Position().Z - nearHome, -0.405f, 0.001f);
    EXPECT_NEAR(People.FarCoach().Position().Z - farHome, 0.54f, 0.001f);
    EXPECT_LT(slid, 0.1f) << "one foot always stands while he walks";

    Play(3.0f, true);
    EXPECT_NEAR(People.FarCoach().Position().Z, farHome, 0.001f) << "calmer, he goes back to his place";
}

/// A match that is taken up again is built while it waits for the player.
TEST_F(ModelledCourtside, WhoComesDuringAPauseStandsThereWithHisArmsDown) {
    using enum engine::HumanBone;
    // The match must be paused before the new people are created, since the test is about that
    // order.
    Pause();
    const auto& late = CourtsidePresenter::Create(Hall, Match, std::nullopt, std::nullopt);
    EXPECT_GT(late.NearCoach().Find("LeftHand")->Position().Y, 0.9f) << "still of boxes, with his hands at his belt";
    // Only frames pass here, without a Sync from the test, and the new bodies must still leave the
    // pose in which models are delivered.
    for (int frame = 0; frame < 5; ++frame) Window.App.Frame();
    for (const engine::Node* figure : {&late.Referee(), &late.NearCoach(), &late.FarCoach()})
        for (const engine::HumanBone hand : {LeftHand, RightHand})
            EXPECT_LT(Bone(*figure, hand).Y, Bone(*figure, Hips).Y + 0.15f) << figure->Name;
}
