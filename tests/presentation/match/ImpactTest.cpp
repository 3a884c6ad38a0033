/*
 * Tells a match about touches, cues and rally ends made by hand, and reads what the call-out,
 * trail, net and camera kick make of them. The fixture publishes through the match's own events,
 * which Feedback and Accents hear, and time passes only where a test steps the match. One test
 * plays on by itself and measures how far the shown ball and its striker lag behind the
 * simulation. The last two check the figures of ImpactFeel and ContactHaptics without any match.
 */
#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "presentation/live_match/ContactHaptics.h"
#include "presentation/live_match/ImpactAccents.h"
#include "presentation/live_match/ImpactFeedback.h"
#include "presentation/live_match/ImpactFeel.h"
#include "tests/presentation/athletes/TestMatch.h"

using namespace gameplay;

namespace presentation {

namespace {

/// A match that stands still while its touches are told by hand.
struct Impacts : testing::Test {
    // The order of these members matters: Feedback and Accents are created from Hall and Match, so
    // both must exist by then.
    MatchSimulation Match{TestMatch()};
    engine::Node& Hall = engine::Node::Create("Hall");
    engine::Node& Net = engine::Node::Create("Net", &Hall);
    ImpactFeedback& Feedback = ImpactFeedback::Create(Hall, Match);
    ImpactAccents& Accents = ImpactAccents::Create(Hall, Match);

    // The nodes belong to the scene and are only referred to here. They are cleared in the
    // destructor's body, while Match, which they were given, is still alive.
    ~Impacts() override { engine::Scene::Clear(); }

    // Whoever stands at position 4 now; it stays the same athlete as long as the lineup does not
    // rotate.
    AthleteId Hitter(TeamSide side) const { return Match.Team(side).Lineup().OccupantAtPosition(4); }
    void Tell(const MatchEventPtr& event) { Match.Events().Publish(event); }
    void Cue(const char* text) { Tell(std::make_shared<LiveCueEvent>(std::nullopt, text)); }
    void Touch(TeamSide side, ContactKind kind, float speed) {
        ContactRecord contact;
        contact.Team = side;
        contact.Kind = kind;
        contact.Participants = {Hitter(side)};
        // All of the speed lies along Z, so the length of the vector is exactly the speed the test
        // names.
        contact.OutgoingVelocity = {0.0f, 0.0f, speed};
        Tell(std::make_shared<ContactResolvedEvent>(contact));
    }
    void Skill(SkillLine line, int level) {
        Tell(std::make_shared<SkillMomentEvent>(TeamSide::Near, Hitter(TeamSide::Near), line, level));
    }
    void End(RallyEndReason reason, TeamSide scorer, const char* evidence = "") {
        RallyResult result;
        result.Reason = reason;
        result.Scorer = scorer;
        result.Evidence = evidence;
        Tell(std::make_shared<RallyEndedEvent>(result, ""));
    }
};

} // namespace

TEST_F(Impacts, OnlyHardSpikesLeaveATrail) {
    // For a spike without a skill the limit lies above 15 and no higher than 16. The dig that
    // follows takes the trail away again.
    Touch(TeamSide::Near, ContactKind::Attack, 15.0f);
    EXPECT_FALSE(Feedback.StrongTrail());
    Touch(TeamSide::Far, ContactKind::Attack, 16.0f);
    EXPECT_TRUE(Feedback.StrongTrail());
    Touch(TeamSide::Near, ContactKind::Dig, 9.0f);
    EXPECT_FALSE(Feedback.StrongTrail());
    EXPECT_EQ(Feedback.Cue(), "PASS CONTACT");
}

TEST_F(Impacts, ASkillIsNamedWithItsTouch) {
    const std::string name = Match.Near().Get(Hitter(TeamSide::Near)).Info().Name;
    // The skill is told before its touch and waits for it. Level 7 reads as "III", and the spike
    // leaves a trail at a speed of 10, which would be too slow without the skill.
    Skill(SkillLine::CannonSpike, 7);
    Touch(TeamSide::Near, ContactKind::Attack, 10.0f);
    EXPECT_EQ(Feedback.Cue(), ImpactFeedback::Callout(name, SkillLine::CannonSpike, 7));
    EXPECT_TRUE(Feedback.Cue().ends_with("CANNON SPIKE III"));
    EXPECT_EQ(Feedback.SkillTier(), 3);
    EXPECT_TRUE(Feedback.StrongTrail());

    Skill(SkillLine::SetterTip, 9);
    Touch(TeamSide::Near, ContactKind::Tip, 5.0f);
    EXPECT_TRUE(Feedback.Cue().ends_with("SETTER TIP III"));
    // A tip is named with its rank but does not count as a tier, and the 3 of the spike before it
    // must not linger.
    EXPECT_EQ(Feedback.SkillTier(), 0);

    // One whose touch is the other team's is dropped.
    Skill(SkillLine::DiveSave, 9);
    Touch(TeamSide::Far, ContactKind::Block, 5.0f);
    EXPECT_EQ(Feedback.Cue(), "BLOCK TOUCH");
    // The near team's next touch gets its plain name, so the dive save was not kept waiting.
    Touch(TeamSide::Near, ContactKind::Dig, 5.0f);
    EXPECT_EQ(Feedback.Cue(), "PASS CONTACT");
}

TEST_F(Impacts, ABallOffTheNetIsToldToItsEnd) {
    // The cue is remembered until the rally ends, where the reason completes it.
    Cue("NET · PLAY ON");
    EXPECT_EQ(Feedback.Cue(), "NET · PLAY ON");
    End(RallyEndReason::NoHitsRemaining, TeamSide::Far);
    EXPECT_EQ(Feedback.Cue(), "NET · NO HITS LEFT");

    Cue("TAPE · PLAY ON");
    // A further touch means that the ball was played on, so the cue goes and the ending no longer
    // speaks of the tape.
    Touch(TeamSide::Far, ContactKind::Set, 5.0f);
    EXPECT_EQ(Feedback.Cue(), "");
    End(RallyEndReason::AttackKill, TeamSide::Near, "OPEN COURT");
    EXPECT_EQ(Feedback.Cue(), "OPEN COURT");
    // The same ending as before, but scored by the far team: its evidence is not shown.
    End(RallyEndReason::AttackKill, TeamSide::Far, "OPEN COURT");
    EXPECT_EQ(Feedback.Cue(), "");
}

TEST_F(Impacts, TheNetSwaysAndComesToRest) {
    // A net away from the origin shows that the sway is added to its own place and leaves nothing
    // behind.
    Net.SetLocalPosition({0.0f, 1.9f, 0.0f});
    Cue("NET");
    engine::Scene::Tick();
    EXPECT_FLOAT_EQ(Net.LocalPosition().Z, 0.07f);
    // Steps move the match's time and a tick lets the net follow. After 4 steps it has swung to
    // the other side, and after 40 it is back exactly.
    for (int i = 0; i < 4; ++i) Match.Step();
    engine::Scene::Tick();
    EXPECT_LT(Net.LocalPosition().Z, 0.0f);
    for (int i = 0; i < 36; ++i) Match.Step();
    engine::Scene::Tick();
    EXPECT_EQ(Net.LocalPosition(), engine::Vec3(0.0f, 1.9f, 0.0f));
}

TEST_F(Impacts, HardStrikesKickTheCamera) {
    Touch(TeamSide::Near, ContactKind::Serve, 14.0f);
    EXPECT_EQ(Accents.KickStrength(), 0.0f);
    Touch(TeamSide::Near, ContactKind::Block, 5.0f);
    // A block kicks even at a speed of 5, with 0.45, which is also the least strength that
    // ImpactFeel::HoldSeconds answers with a hold. It does not flash.
    EXPECT_FLOAT_EQ(Accents.KickStrength(), 0.45f);
    EXPECT_FALSE(Accents.Flashing());
    Touch(TeamSide::Near, ContactKind::Attack, 24.0f);
    // A spike at 24 gives the full kick, and it replaces the weaker one of the block.
    EXPECT_FLOAT_EQ(Accents.KickStrength(), 1.0f);
    EXPECT_EQ(Accents.KickDirection(), engine::Forward);
    EXPECT_TRUE(Accents.Flashing());
    // Ten steps are enough for the kick to be over.
    for (int i = 0; i < 10; ++i) Match.Step();
    EXPECT_EQ(Accents.KickStrength(), 0.0f);
}

/// In a whole match the ball is held at strikes only, never before its flight began, and never for long.
TEST_F(Impacts, BallAndStrikerAreHeldTogether) {
    int held = 0;
    for (int step = 0; step < 20'000 && Match.Phase() != MatchPhase::MatchOver; ++step) {
        Match.Step();
        const float now = Match.Clock().SimTime();
        const float debt = Accents.BallDebt(now);
        ASSERT_GE(debt, 0.0f);
        ASSERT_LE(debt, ImpactFeel::HoldLongest);
        if (!(debt > 0.0f)) continue;
        // Counts steps with a hold, not strikes; one strike can give several.
        ++held;
        const BallFlightPlan& flight = *Match.Ball().Plan();
        // The ball is shown where it was at now - debt. At 10.03 with a debt of 0.03 that is
        // 10.00, which must not lie before the flight began.
        ASSERT_GE(now - debt, flight.StartSimTime());
        ASSERT_NE(flight.ShotKind(), ContactKind::Set);
        const AthleteId striker = flight.InitiatingAthlete().value();
        const std::int64_t action = Match.Team(flight.InitiatingTeam()).Get(striker).Action().Identity;
        const float pose = Accents.PoseDebt(flight.InitiatingTeam(), striker, action, now);
        // The striker lags exactly as much as the ball, unless the athlete has no action any more,
        // which is identity 0.
        ASSERT_TRUE(pose == debt || action == 0);
        // The same question for the other team must give nothing, so only the striker's side is
        // held.
        ASSERT_EQ(Accents.PoseDebt(Opponent(flight.InitiatingTeam()), striker, action, now), 0.0f);
    }
    EXPECT_GT(held, 100);
}

TEST(ImpactFeel, AHoldIsCaughtUpWith) {
    // Below 0.45 there is no hold at all. The hold of a strike starts higher, at 0.035, and both
    // reach 0.055 at full strength.
    EXPECT_EQ(ImpactFeel::HoldSeconds(0.44f), 0.0f);
    EXPECT_FLOAT_EQ(ImpactFeel::HoldSeconds(0.45f), 0.025f);
    EXPECT_FLOAT_EQ(ImpactFeel::HoldSeconds(1.0f), 0.055f);
    EXPECT_FLOAT_EQ(ImpactFeel::StrikeHoldSeconds(0.0f), 0.035f);
    EXPECT_FLOAT_EQ(ImpactFeel::StrikeHoldSeconds(1.0f), 0.055f);

    EXPECT_EQ(ImpactFeel::Debt(1.0f, 1.0f, 0.05f), 0.0f);
    // The hold begins at 1.0 and lasts 0.05. At 1.03 the debt is the 0.03 gone by since then; at
    // 1.13, which is 0.08 after the release, half of the 0.05 is still owed; by 1.3 it is paid.
    EXPECT_NEAR(ImpactFeel::Debt(1.03f, 1.0f, 0.05f), 0.03f, 1e-6f);
    EXPECT_NEAR(ImpactFeel::Debt(1.13f, 1.0f, 0.05f), 0.025f, 1e-6f);
    EXPECT_EQ(ImpactFeel::Debt(1.3f, 1.0f, 0.05f), 0.0f);
}

TEST(ContactHaptics, HarderIsStronger) {
    // Only the first pulse of the pattern is compared, for the same kind of touch at two speeds.
    EXPECT_FLOAT_EQ(ContactHaptics::PatternFor(ContactKind::Attack, 24.0f)[0].Intensity, 0.8f);
    EXPECT_FLOAT_EQ(ContactHaptics::PatternFor(ContactKind::Attack, 8.0f)[0].Intensity, 0.35f);
    EXPECT_EQ(ContactHaptics::SkillPattern(0).size(), 1u);
    EXPECT_EQ(ContactHaptics::SkillPattern(9).size(), 3u);
}

} // namespace presentation
