/*
 * Makes the computer answer prompts and checks what it chose. The tests open a prompt, bring its
 * decision time forward to now and run one update, after which the decision can be read from the
 * match state or its events. The scene has to be complete before that update, because the computer
 * decides from the last touch, the planned contact and the options present then. One test instead
 * plays whole matches to their end and compares their fingerprints.
 */
#include <gtest/gtest.h>

#include "gameplay/simulation/MatchFingerprint.h"
#include "tests/gameplay/simulation/UserRally.h"

namespace gameplay {
namespace {

using Probe = MatchProbe<UserRally>;
using enum TeamSide;

/// The prompt's moment has come, and the computer decides.
void Decide(UserRally& rally, const std::shared_ptr<Prompt>& prompt) {
    // The decision falls due at the current time, so the single update below is enough and the
    // clock need not run.
    prompt->AiDecisionSimTime = rally.Match.Clock().SimTime();
    Probe::Update(rally.Match);
}

// The same seed must give exactly the same match however the time is cut into frames; anything
// decided per frame rather than per simulation step would show here.
TEST(ComputerDecisions, DoNotDependOnFrames) {
    for (const std::uint64_t seed : {4u, 7u}) {
        std::string games[3];
        // Zero stands for uneven frames, which run through seven lengths from 0.0103 s to 0.0721 s
        // and start over.
        const float frames[] = {1.0f / 60.0f, 1.0f / 144.0f, 0.0f};
        for (int i = 0; i < 3; ++i) {
            MatchConfig config;
            config.Seed = seed;
            MatchSimulation match(config);
            for (int frame = 0; match.Phase() != MatchPhase::MatchOver; ++frame)
                match.Advance(frames[i] > 0.0f ? frames[i] : 0.0103f * static_cast<float>(frame % 7 + 1));
            games[i] = MatchFingerprint::Exact(match);
        }
        EXPECT_EQ(games[0], games[1]);
        EXPECT_EQ(games[0], games[2]);
    }
}

TEST(ComputerDecisions, ADrillsRivalPlaysWhatIsFed) {
    MatchConfig config = RallyScene::Played();
    config.WarmUp = WarmUpFeed{.Team = Far,
                               .RivalCast = WarmUpCast::Everyone,
                               .TargetU = 2.0f,
                               .TargetV = 7.0f,
                               .Power = 0.9f,
                               .RivalSetLane = Lane::Left,
                               .RivalTips = true};
    UserRally rally(config);
    Decide(rally, Probe::Open(rally.Match, PromptKind::Serve, Far, 9.0f));
    const ServeDecision serve = *Probe::Serve(rally.Match);
    // The fed target is 2.0 and the serve's U is -2.0: the sign is turned for the far side, while
    // V stays 7.0.
    EXPECT_EQ(serve.U, -2.0f);
    EXPECT_EQ(serve.V, 7.0f);
    EXPECT_EQ(serve.Power, 0.9f);
    EXPECT_FALSE(serve.Jump);

    // Options 2 and 3 both go to the left lane that the drill asks for, so the lane alone does not
    // settle the choice; the high ball is taken over the fast one.
    Probe::Plan(rally.Match, Far) = PlayPlanResult{
        {{.OptionId = 1, .Template = PlayTemplateKind::HighRight, .Hitter = rally.At(Far, 2).Id(), .Lane = Lane::Right},
         {.OptionId = 2, .Template = PlayTemplateKind::FastLeft, .Hitter = rally.At(Far, 4).Id(), .Lane = Lane::Left},
         {.OptionId = 3, .Template = PlayTemplateKind::HighLeft, .Hitter = rally.At(Far, 4).Id(), .Lane = Lane::Left}},
        {}};
    // A touch by the near side makes the ball the far side's to play, as its set choice requires.
    rally.Touch(Near, ContactKind::Serve);
    rally.Match.Ball().PlannedContact =
        std::make_shared<const PlannedContact>(rally.Contact(rally.At(Far, 3), ContactKind::Set, {-1.0f, 2.4f, 1.4f}));
    const auto choice = Probe::Open(rally.Match, PromptKind::SetChoice, Far, 0.4f);
    Decide(rally, choice);
    EXPECT_TRUE(choice->Answered);
    EXPECT_EQ(rally.Match.Far().Coordinator().ChosenPlay->OptionId, 3);

    // This prompt was not opened by the test. It follows from the set just chosen, so the set has
    // to be decided first.
    Decide(rally, rally.Asked(PromptKind::Attack, Far));
    const AttackDecision attack = *Probe::Attack(rally.Match, Far);
    EXPECT_EQ(attack.Kind, ShotKind::Tip);
    EXPECT_EQ(attack.U, -2.0f);
    // Athlete 4 is the hitter of option 3, so the attack carries on the chosen play.
    EXPECT_EQ(attack.Hitter, rally.At(Far, 4).Id());
}

// A decision that falls due while the server is still busy is put off, not lost.
TEST(ComputerDecisions, ABusyServerServesLater) {
    UserRally rally;
    Probe::SetPhase(rally.Match, MatchPhase::ServeAim);
    Athlete& server = rally.At(Near, 1);
    // Segment -1 ties the action to no flight; it merely keeps the server occupied.
    ASSERT_TRUE(server.TryStartAction(AthleteActionKind::Receive, -1));
    const auto prompt = Probe::Open(rally.Match, PromptKind::Serve, Near, 9.0f);
    Decide(rally, prompt);
    EXPECT_FALSE(prompt->Answered || Probe::Serve(rally.Match));
    while (!server.IsAvailableForNewAction()) server.Step(1.0f / 60.0f, rally.Match.Geometry());
    // The decision time is not set again: it is still due from before, and the update succeeds now
    // that the server is free.
    Probe::Update(rally.Match);
    EXPECT_TRUE(prompt->Answered && Probe::Serve(rally.Match));
}

// When the last touch was a set, the block goes to the hitter of the planned contact. When it was
// a receive there is no set to read, so the prompt is answered without a commitment.
TEST(ComputerDecisions, ABlockThatReadsTheSetGoesWhereItGoes) {
    for (const bool inTheAir : {true, false}) {
        UserRally rally;
        rally.Touch(Near, inTheAir ? ContactKind::Set : ContactKind::Receive);
        const Athlete& hitter = rally.At(Near, 4);
        rally.Match.Ball().PlannedContact =
            std::make_shared<const PlannedContact>(rally.Contact(hitter, ContactKind::Attack, {-3.4f, 3.0f, -1.2f}));
        const auto prompt = Probe::Open(rally.Match, PromptKind::BlockCommit, Far, 1.0f);
        // The hitter comes second, so a block that simply took the first threat would fail.
        prompt->Threats = {{rally.At(Near, 2).Id(), Lane::Right}, {hitter.Id(), Lane::Left}};
        prompt->ReadCommittedSet = true;
        Decide(rally, prompt);
        EXPECT_TRUE(prompt->Answered);
        const auto committed = rally.Match.Events().OfType<BlockCommittedEvent>();
        ASSERT_EQ(committed.size(), inTheAir ? 1u : 0u);
        for (const auto& block : committed) EXPECT_EQ(block->TargetAttacker, hitter.Id());
    }
}

} // namespace
} // namespace gameplay
