/*
 * Checks how points are weighed, which celebration and gesture follow, and how the crowd rises
 * with the rally. Most tests use a fixture that publishes serve and contact events by hand and
 * asks the director directly about finished rallies. The last test lets whole simulated matches
 * run and examines the points that the director gathered.
 */
#include "presentation/hud/rules/CelebrationDirector.h"

#include <gmock/gmock.h>

#include <memory>

#include "tests/presentation/athletes/TestMatch.h"

using namespace gameplay;

namespace presentation {

namespace {

/// A match whose rallies are told by hand.
struct Celebrations : testing::Test {
    // Must stay above Director, since members are initialised in order of declaration and Attach
    // needs a finished match.
    MatchSimulation Match{TestMatch()};
    CelebrationDirector& Director = CelebrationDirector::Attach(Match);
    std::int32_t Rally = 0;

    // Runs before the members are destroyed, so the director lets go while the match still exists.
    ~Celebrations() override { Director.Detach(); }

    void Serve(TeamSide side) {
        Match.Events().Publish(std::make_shared<ServePromptEvent>(side, OpportunityId{1}, 0.0f));
    }
    void Touch(TeamSide side, AthleteId athlete, float speed) {
        ContactRecord contact;
        contact.Team = side;
        contact.Participants = {athlete};
        contact.OutgoingVelocity = {0.0f, 0.0f, speed};
        Match.Events().Publish(std::make_shared<ContactResolvedEvent>(contact));
    }
    // Gives each rally a new number, starting at 1, because the director recognises a rally by it.
    // The score is the one after the point.
    const PointCelebration& Point(TeamSide scorer, RallyEndReason reason, int near, int far) {
        RallyResult result;
        result.RallyId = ++Rally;
        result.Scorer = scorer;
        result.Reason = reason;
        result.ScoreNear = near;
        result.ScoreFar = far;
        return Director.PointFor(RallyEndedEvent(result, ""));
    }
};

} // namespace

TEST_F(Celebrations, EachReasonMakesAPointBigger) {
    const auto weigh = [](PointFacts facts) { return CelebrationDirector::Weigh(facts); };
    PointFacts ace{.Reason = RallyEndReason::Ace, .Contacts = 1, .StrikeSpeed = 26.0f};
    std::vector<std::string> why;
    EXPECT_FLOAT_EQ(CelebrationDirector::Weigh(ace, &why), 0.6f);
    EXPECT_THAT(why, testing::ElementsAre("Ace", "big hit"));

    // The facts pile up in one object, so each expectation contains those before it: 0.05 for the
    // point, 0.12 more with 6 contacts, 0.30 more with 10, then 0.08 for a run of 3 or 0.20 for a
    // run of 9.
    PointFacts out{.Reason = RallyEndReason::AttackOut};
    EXPECT_FLOAT_EQ(weigh(out), 0.05f);
    out.Contacts = 6;
    EXPECT_FLOAT_EQ(weigh(out), 0.17f);
    out.Contacts = 10;
    EXPECT_FLOAT_EQ(weigh(out), 0.35f);
    out.Run = 3;
    EXPECT_FLOAT_EQ(weigh(out), 0.43f);
    out.Run = 9;
    EXPECT_FLOAT_EQ(weigh(out), 0.55f);
    out.Comeback = true;
    out.OpponentMatchPoint = true;
    EXPECT_FLOAT_EQ(weigh(out), 1.0f);
}

TEST_F(Celebrations, ACelebrationFitsIntoItsTime) {
    const auto choose = [](float weight, float budget, Celebration last) {
        // A fixed seed makes each choice repeatable, so the weight, the time and the last
        // celebration alone explain the differences.
        DeterministicRandom random(3);
        return CelebrationDirector::Celebrate({}, weight, budget, last, random);
    };
    EXPECT_EQ(choose(0.6f, 2.6f, Celebration::None), Celebration::Cheer);
    EXPECT_EQ(choose(0.6f, 2.0f, Celebration::None), Celebration::HighFives);
    EXPECT_EQ(choose(0.6f, 2.0f, Celebration::HighFives), Celebration::DoubleHighFives);
    EXPECT_EQ(choose(0.9f, 2.8f, Celebration::None), Celebration::JumpingCheer);
    // Even without any time left something is chosen, and it differs from the last one.
    EXPECT_EQ(choose(0.9f, 0.0f, Celebration::DoubleHighFives), Celebration::HighFives);
    for (std::uint64_t seed = 0; seed < 20; ++seed) {
        DeterministicRandom random(seed);
        const auto next = CelebrationDirector::Celebrate({}, 0.0f, 9.0f, Celebration::Circle, random);
        EXPECT_TRUE(CelebrationDirector::IsRoutine(next));
        EXPECT_NE(next, Celebration::Circle);
    }
}

TEST_F(Celebrations, ALongChaseIsCountedOnce) {
    Serve(TeamSide::Far);
    // At 1 to 5 the scorer is still four behind, so there is no comeback yet. Drawing level at 5
    // to 5 is one, and 6 to 6 must not tell of the same chase again.
    const PointCelebration& first = Point(TeamSide::Near, RallyEndReason::AttackOut, 1, 5);
    EXPECT_THAT(first.Why, testing::Not(testing::Contains("comeback")));
    EXPECT_THAT(Point(TeamSide::Near, RallyEndReason::AttackOut, 5, 5).Why, testing::Contains("comeback"));
    EXPECT_THAT(Point(TeamSide::Near, RallyEndReason::AttackOut, 6, 6).Why,
                testing::Not(testing::Contains("comeback")));

    // Whoever asks again gets what is known, and changes nothing.
    RallyResult again;
    // Only the number is filled in, which is enough to get the very same object back. The next
    // point then says "run of 4", as four points were told; had the repeated question counted, it
    // would be 5.
    again.RallyId = first.Rally;
    EXPECT_EQ(&Director.PointFor(RallyEndedEvent(again, "")), &first);
    EXPECT_THAT(Point(TeamSide::Near, RallyEndReason::AttackOut, 7, 6).Why, testing::Contains("run of 4"));
}

TEST_F(Celebrations, TheCrowdRisesWithTheRally) {
    EXPECT_FLOAT_EQ(CelebrationDirector::CrowdLift(6), 0.0f);
    // Fits a straight line that leaves 0 at 6 contacts and gains 0.7 / 9 with each further one: 4
    // beyond give about 0.31. It would meet the ceiling of 0.7 at 15.
    EXPECT_FLOAT_EQ(CelebrationDirector::CrowdLift(10), 0.7f * 4.0f / 9.0f);
    EXPECT_FLOAT_EQ(CelebrationDirector::CrowdLift(40), 0.7f);
    Serve(TeamSide::Near);
    Touch(TeamSide::Near, Match.Near().Lineup().ServerId(), 15.0f);
    EXPECT_EQ(Director.RallyContacts(), 1);
    // The next serve prompt sets the count back to zero, without any end of the rally being told.
    Serve(TeamSide::Near);
    EXPECT_EQ(Director.RallyContacts(), 0);
}

/// Points of a whole match: only the user's scorers make gestures, each another one the next time, and nobody who is
/// about to serve.
TEST(CelebrationDirector, ScorersHaveGesturesOfTheirOwn) {
    std::map<std::int32_t, std::vector<ScorerGesture>> gestures;
    for (std::uint64_t seed = 1; seed <= 6; ++seed) {
        MatchSimulation match(TestMatch(seed));
        CelebrationDirector& director = CelebrationDirector::Attach(match);
        ASSERT_EQ(CelebrationDirector::For(match), &director);
        ASSERT_TRUE(match.RunToCompletion(200'000));
        EXPECT_EQ(director.Points().back()->Celebration, Celebration::MatchWon);
        std::map<std::int32_t, ScorerGesture> last;
        for (const auto& point : director.Points()) {
            EXPECT_EQ(point->ScorerAthlete.has_value(), point->Gesture != ScorerGesture::None);
            if (!point->ScorerAthlete) continue;
            EXPECT_EQ(point->Scorer, match.Config().UserTeam);
            // try_emplace leaves an existing entry alone, so former still holds the scorer's
            // previous gesture. For a first point it holds the present one, which is why isFirst
            // has to excuse the comparison.
            const auto [former, isFirst] = last.try_emplace(point->ScorerAthlete->Value, point->Gesture);
            EXPECT_TRUE(isFirst || former->second != point->Gesture);
            former->second = point->Gesture;
            gestures[point->ScorerAthlete->Value].push_back(point->Gesture);
        }
        // Detaching comes before the match goes out of scope, and afterwards the match no longer
        // knows a director.
        director.Detach();
        EXPECT_EQ(CelebrationDirector::For(match), nullptr);
    }
    // Makes sure that some scorer did make a gesture, as the checks in the loop would pass without
    // one.
    EXPECT_FALSE(gestures.empty());
}

} // namespace presentation
