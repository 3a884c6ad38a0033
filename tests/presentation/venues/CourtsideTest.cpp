#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/venues/crowd/CourtsidePresenter.h"
#include "tests/presentation/athletes/TestMatch.h"
#include "tests/presentation/venues/ArenaFixture.h"

using namespace presentation;
using gameplay::RallyEndReason;
using gameplay::TeamSide;

namespace {

struct Courtside : ArenaFixture {
    gameplay::MatchSimulation Match{TestMatch()};
    CourtsidePresenter& People = CourtsidePresenter::Create(Hall, Match, std::nullopt, std::nullopt);

    ~Courtside() override { engine::Scene::Clear(); }

    float Now() const { return Match.Clock().SimTime(); }
    void EndRally(RallyEndReason reason, TeamSide scorer, bool matchEnded = false) {
        gameplay::RallyResult result;
        result.RallyId = 3;
        result.Reason = reason;
        result.Scorer = scorer;
        result.MatchEnded = matchEnded;
        Match.Events().Publish(std::make_shared<gameplay::RallyEndedEvent>(result, ""));
    }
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

    Match.Events().Publish(
        std::make_shared<gameplay::ServePromptEvent>(TeamSide::Near, gameplay::OpportunityId(1), Now()));
    EXPECT_EQ(After(0.5f), RefereeSignal::Serve);
    EXPECT_LT(People.Referee().Find("RightHand")->Position().Z, -0.8f);
    EXPECT_EQ(After(1.0f), RefereeSignal::Idle);
    EndRally(RallyEndReason::TouchOut, TeamSide::Far);
    EXPECT_EQ(After(1.0f), RefereeSignal::Idle) << "told a second time of the same rally";
}

TEST_F(Courtside, CoachesFollowBallAndScore) {
    const auto hands = [&](engine::Node& coach) {
        return engine::Vec3::Distance(coach.Find("LeftHand")->Position(), coach.Find("RightHand")->Position());
    };
    EndRally(RallyEndReason::Ace, TeamSide::Near);
    People.Sync(Now() + 1.0f, true);
    EXPECT_NEAR(hands(People.NearCoach()), 0.2f, 0.001f) << "he claps";
    EXPECT_GT(People.FarCoach().Find("RightHand")->Position().Y, 1.6f) << "he holds his head";

    const float before = hands(People.NearCoach());
    Match.Commands().Enqueue(std::make_shared<gameplay::PauseMatchCommand>(TeamSide::Near, 0.0));
    Match.Advance(0.0f);
    ASSERT_TRUE(Match.Clock().IsPaused());
    People.Sync(Now() + 5.0f, true);
    EXPECT_FLOAT_EQ(hands(People.NearCoach()), before);
}
