/*
 * Runs whole warm-up routines with a simulated player and checks how the coach judges, teaches and
 * briefs. Most tests step the match frame by frame through the trainee and then read results,
 * verdicts or guides from the coach. Endings too rare to wait for are published to the coach by
 * hand, with the match standing still. Verdicts are compared as translated text, because that is
 * the form in which the coach gives them out.
 */
#include <array>
#include <cstdlib>
#include <map>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/EnumNames.h"
#include "presentation/text/Loc.h"
#include "presentation/training/rules/WarmUpBriefing.h"
#include "tests/presentation/training/rules/Trainee.h"

namespace presentation {
namespace {

using Manner = Trainee::Manner;

TEST(WarmUpCoach, ExactPlayWinsEveryDrill) {
    // More by hand: WARM_UPS=100.
    const char* const wanted = std::getenv("WARM_UPS");
    // A value that is no number becomes zero routines. The share is then zero divided by zero,
    // which fails the comparison below instead of passing without a ball played.
    const int routines = wanted ? std::atoi(wanted) : 40;
    std::array<int, WarmUpExercises::Order.size()> hits{};
    for (int seed = 1; seed <= routines; ++seed) {
        Trainee trainee(seed, Manner::Exact);
        ASSERT_TRUE(trainee.PlayRoutine()) << "seed " << seed;
        for (std::size_t i = 0; i < hits.size(); ++i) hits[i] += trainee.Coach.Results()[i];
    }
    for (std::size_t i = 0; i < hits.size(); ++i) {
        // Hits are added up per exercise over all seeds, so one unlucky routine does not fail the
        // test as long as nine balls in ten succeed overall.
        const double share = static_cast<double>(hits[i]) / (WarmUpCoach::Balls * routines);
        EXPECT_GE(share, 0.9) << base::NameOf(WarmUpExercises::Order[i]);
        if (wanted) std::printf("%s %.3f\n", std::string(base::NameOf(WarmUpExercises::Order[i])).c_str(), share);
    }
}

// The verdicts of 24 routines, six seeds for each of four manners, go into one set. A word may
// come from any of them, so this shows that each listed verdict can be reached, not which manner
// leads to it.
TEST(WarmUpCoach, HasAWordForEachWayToPlay) {
    std::set<std::string> heard;
    for (const Manner manner : {Manner::Exact, Manner::Elsewhere, Manner::Early, Manner::Idle})
        for (int seed = 1; seed <= 6; ++seed) {
            Trainee trainee(seed, manner);
            ASSERT_TRUE(trainee.PlayRoutine()) << "manner " << static_cast<int>(manner) << ", seed " << seed;
            heard.merge(trainee.Verdicts);
        }
    for (const char* const verdict : {"on-target", "in-missed-the-zone", "in-the-cart", "missed-the-cart", "wrong-cart",
                                      "blocked", "no-block", "diving-save", "down", "no-swing"})
        EXPECT_TRUE(heard.contains(Loc::T("warm-up.coach.verdict." + std::string(verdict)))) << verdict;
}

TEST(WarmUpCoach, FramesThatHangCostNoBall) {
    // One each half second, in each routine a frame later.
    constexpr int Every = 30;
    // The long frame lasts as long as twelve normal ones. With moment 7 it falls on frames 7, 37,
    // 67 and so on, and the outer loop shifts it through all 30 places, so that it meets the
    // moments of play at different points.
    for (int moment = 0; moment < Every; ++moment) {
        Trainee trainee(moment + 1, Manner::Exact);
        for (int frame = 0; !trainee.Coach.RoutineDone(); ++frame) {
            ASSERT_LT(frame, Trainee::Longest) << moment;
            trainee.Frame(frame % Every == moment ? 0.2f : 1.0f / 60.0f);
        }
        // The trainee plays exactly, so any of these verdicts would mean that the long frame had
        // cost him his chance to act.
        for (const char* const lost : {"missed", "no-swing", "no-block", "too-late", "down"})
            EXPECT_FALSE(trainee.Verdicts.contains(Loc::T("warm-up.coach.verdict." + std::string(lost))))
                << lost << ", " << moment;
    }
}

TEST(WarmUpCoach, ABlockedBallIsNotPlayedOn) {
    for (int seed = 1; seed <= 20; ++seed) {
        Trainee trainee(seed, Manner::Exact);
        trainee.Coach.Start(WarmUpExercise::Block, false);
        while (!trainee.Coach.VerdictGood()) trainee.Frame();
        // Counting starts once the block has been judged good. The ball must then leave play in
        // under 150 frames, which is two and a half seconds at the default step.
        int frames = 0;
        for (; trainee.Match.Phase() == gameplay::MatchPhase::InPlay; ++frames) trainee.Frame();
        EXPECT_LT(frames, 5 * 60 / 2) << seed;
    }
}

/// Balls that seldom end so are judged from the events alone.
TEST(WarmUpCoach, JudgesRareBalls) {
    using namespace gameplay;
    const auto touch = [](ContactKind kind) {
        ContactRecord record;
        record.Kind = kind;
        return std::make_shared<ContactResolvedEvent>(record);
    };
    const auto ends = [](RallyEndReason reason) {
        return std::make_shared<RepEndedEvent>(reason, TeamSide::Far, "", "", std::nullopt);
    };
    const AthleteId hitter{11}, other{12};
    // One hitter threatens in all three lanes, so whichever lane the coach has lit, athlete 11 is
    // the one to block and athlete 12 is wrong.
    const std::vector<ThreatOption> threats{{hitter, Lane::Left}, {hitter, Lane::Middle}, {hitter, Lane::Right}};
    const struct {
        WarmUpExercise Exercise;
        const char* Verdict;
        std::vector<MatchEventPtr> Events;
    } cases[] = {
        {WarmUpExercise::Serve, "net", {ends(RallyEndReason::ServeIntoNet)}},
        {WarmUpExercise::Serve, "out", {ends(RallyEndReason::ServeOut)}},
        {WarmUpExercise::Pass, "missed", {ends(RallyEndReason::Ace)}},
        {WarmUpExercise::Pass, "missed-the-cart", {touch(ContactKind::FreeBall), ends(RallyEndReason::Ace)}},
        {WarmUpExercise::Spike, "out", {touch(ContactKind::Attack), ends(RallyEndReason::AttackOut)}},
        {WarmUpExercise::Spike, "net", {touch(ContactKind::Attack), ends(RallyEndReason::AttackKill)}},
        {WarmUpExercise::Spike, "no-swing", {ends(RallyEndReason::AttackKill)}},
        {WarmUpExercise::Block,
         "wrong-hitter",
         {std::make_shared<DefenseOptionsChangedEvent>(TeamSide::Near, OpportunityId(1), threats, 1.0f),
          std::make_shared<BlockCommittedEvent>(TeamSide::Near, other, std::vector<AthleteId>()),
          ends(RallyEndReason::AttackOut)}},
        {WarmUpExercise::Block,
         "too-late",
         {std::make_shared<BlockCommittedEvent>(TeamSide::Near, hitter, std::vector<AthleteId>()),
          ends(RallyEndReason::AttackKill)}},
        {WarmUpExercise::Dive, "dug-up", {touch(ContactKind::Dig)}},
    };
    // Each case gets a new trainee whose frames are never run, so the listed events alone lead to
    // the verdict. Their order matters: a touch before the end turns a missed pass into one that
    // missed the cart, and a kill without a swing into a ball in the net.
    for (const auto& [exercise, verdict, events] : cases) {
        Trainee trainee(1, Manner::Idle);
        trainee.Coach.Start(exercise, false);
        // Start gives up the ball that was on, and this end without a reason belongs to that ball.
        // It has to come first, so that the end in the case's own events is taken for the new
        // ball.
        trainee.Coach.Publish(std::make_shared<RepEndedEvent>(std::nullopt, std::nullopt, "", "", std::nullopt));
        EXPECT_EQ(trainee.Coach.VerdictSerial(), 0) << "the ball before was given up";
        for (const MatchEventPtr& event : events) trainee.Coach.Publish(event);
        EXPECT_EQ(trainee.Coach.Verdict(), Loc::T("warm-up.coach.verdict." + std::string(verdict)));
        // The dive is the only case here that ends well.
        EXPECT_EQ(trainee.Coach.VerdictGood(), exercise == WarmUpExercise::Dive);
    }
}

TEST(WarmUpCoach, TeachesTwoBallsOnce) {
    Trainee trainee(3, Manner::Exact, {WarmUpExercise::Serve, WarmUpExercise::Block});
    std::vector<WarmUpExercise> taught;
    const base::Subscription hearing =
        trainee.Coach.Taught.Add([&](WarmUpExercise exercise) { taught.push_back(exercise); });
    // Kept by exercise and ball. A guide stays up for many frames, and the set folds these into
    // one entry while still showing whether a second kind appeared during the same ball.
    std::map<std::pair<WarmUpExercise, int>, std::set<TeachingGuideKind>> guides;
    while (!trainee.Coach.RoutineDone()) {
        trainee.Frame();
        if (const auto guide = trainee.Coach.Guide(0))
            guides[{trainee.Coach.Exercise(), trainee.Coach.Ball()}].insert(guide->Kind);
    }
    EXPECT_THAT(taught, testing::ElementsAre(WarmUpExercise::Serve, WarmUpExercise::Block));
    using testing::Pair;
    // The match has to be complete, so a guide on a third ball, or in an exercise that was not to
    // be taught, fails the test too. In both exercises the gesture changes from the first ball to
    // the second.
    EXPECT_THAT(guides, testing::UnorderedElementsAre(
                            Pair(Pair(WarmUpExercise::Serve, 0), testing::ElementsAre(TeachingGuideKind::ServeDrag)),
                            Pair(Pair(WarmUpExercise::Serve, 1), testing::ElementsAre(TeachingGuideKind::TapChip)),
                            Pair(Pair(WarmUpExercise::Block, 0), testing::ElementsAre(TeachingGuideKind::SwipeLane)),
                            Pair(Pair(WarmUpExercise::Block, 1), testing::ElementsAre(TeachingGuideKind::TapChip))));
}

// An idle trainee does not tap at receptions, so the acceptance noted by hand is the only tap the
// coach hears of. The wait for the guide is limited to 600 frames, ten seconds at the default
// step.
TEST(WarmUpCoach, ItsHandStopsTappingOnceThePlayerHasTapped) {
    Trainee trainee(3, Manner::Idle, {WarmUpExercise::Pass});
    trainee.Coach.Start(WarmUpExercise::Pass, false);
    for (int frame = 0; frame < 600 && !trainee.Coach.Guide(0); ++frame) trainee.Frame();
    ASSERT_TRUE(trainee.Coach.Guide(0));
    trainee.Coach.NoteAccepted({.Prompt = gameplay::PromptKind::Reception});
    trainee.Frame();
    EXPECT_FALSE(trainee.Coach.Guide(0));
}

TEST(WarmUpCoach, ABallThatIsGivenUpIsNotJudged) {
    Trainee trainee(5, Manner::Exact);
    while (trainee.Match.Phase() != gameplay::MatchPhase::InPlay) trainee.Frame();
    // The serial is read while the ball is in play, and the drill is changed before that ball can
    // end. Its end must leave the serial alone.
    const int before = trainee.Coach.VerdictSerial();
    trainee.Coach.Start(WarmUpExercise::Pass, false);
    while (trainee.Match.Phase() == gameplay::MatchPhase::InPlay) trainee.Frame();
    EXPECT_EQ(trainee.Coach.VerdictSerial(), before);
    // The given-up ball does not count towards the new drill either, which still stands at its
    // first ball.
    EXPECT_EQ(trainee.Coach.Ball(), 0);
    EXPECT_EQ(trainee.Match.Feed()->Kind, gameplay::FeedKind::Serve);
}

TEST(WarmUpCoach, TheCardsSwipesLeadToEachZone) {
    for (const WarmUpExercise exercise : {WarmUpExercise::Serve, WarmUpExercise::Spike}) {
        Trainee trainee(2, Manner::Idle);
        trainee.Coach.Start(exercise, true);
        const auto card = trainee.Coach.Briefing(0);
        // Asking twice with the same argument gives an equal card, and another argument gives a
        // different one.
        EXPECT_EQ(card, trainee.Coach.Briefing(0));
        EXPECT_NE(card, trainee.Coach.Briefing(1));
        std::set<int> reached;
        // Several swipes may lead to one column, so the columns are gathered in a set: all three
        // must be reached, while exactly one swipe is lit.
        for (const BriefingSwipe& swipe : card->Swipes) reached.insert(swipe.Column);
        EXPECT_THAT(reached, testing::ElementsAre(0, 1, 2)) << card->Title;
        EXPECT_EQ(std::ranges::count(card->Swipes, true, &BriefingSwipe::Lit), 1) << card->Title;
    }
}

} // namespace
} // namespace presentation
