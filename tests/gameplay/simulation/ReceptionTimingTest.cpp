/*
 * Checks how the time of the user's tap shapes a reception: its quality, the width of the timing
 * bands, the slow motion that gives him time, and whether a dive is thrown or missed. Most tests
 * offer a contact some seconds ahead, then send a tap or call the matching internal step through
 * the probe. Deadlines are often overwritten, which reaches the last moment without stepping the
 * match there.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/gameplay/simulation/UserRally.h"

namespace gameplay {
namespace {

using Probe = MatchProbe<UserRally>;
using enum TeamSide;

TEST(ReceptionTiming, GradesATapByItsDistanceFromTheContact) {
    // Quality rises in a line from 0.65 at -0.45 to 1.0 at -0.05 and stays flat outside. Halfway,
    // at -0.275, it is 0.65 + 0.35 / 2 = 0.825.
    EXPECT_EQ(MatchSimulation::ReceiveTimingQuality(-0.5f), 0.65f);
    EXPECT_EQ(MatchSimulation::ReceiveTimingQuality(-0.45f), 0.65f);
    EXPECT_NEAR(MatchSimulation::ReceiveTimingQuality(-0.275f), 0.825f, 1e-5f);
    EXPECT_EQ(MatchSimulation::ReceiveTimingQuality(-0.05f), 1.0f);
    // With its own bounds the ramp runs from -0.65 to -0.15, and -0.4 is again the middle.
    EXPECT_NEAR(MatchSimulation::ReceiveTimingQuality(-0.4f, 0.65f, 0.15f), 0.825f, 1e-5f);
}

TEST(ReceptionTiming, BandsShrinkWithSlowMotion) {
    MatchConfig config = UserRally::Tapped();
    config.DecisionSlowdownEnabled = true;
    config.Tuning.UserPassBandsInRealTime = true;
    config.Tuning.UserLatePassRoom = 0.1f;
    config.Tuning.UserOrangePassRoom = 0.2f;
    UserRally rally(config);
    EXPECT_FLOAT_EQ(rally.Match.LatePassRoom(Near), 0.1f);
    // Time at half speed halves the bands in simulated seconds, so they last as long for the user:
    // 0.1 becomes 0.05, and the orange band starts at (0.1 + 0.2) * 0.5 = 0.15. Without a prompt
    // the full width holds.
    rally.Receive(0.5f)->ReadableScale = 0.5f;
    EXPECT_FLOAT_EQ(rally.Match.LatePassRoom(Near), 0.05f);
    EXPECT_FLOAT_EQ(rally.Match.OrangePassStart(Near), 0.15f);
    // The far side is not the user's and gets no room at all.
    EXPECT_EQ(rally.Match.LatePassRoom(Far), 0.0f);
}

TEST(ReceptionTiming, TheGameSlowsSoThatTheUserCanReact) {
    MatchConfig config = UserRally::Tapped();
    config.DecisionSlowdownEnabled = true;
    config.Tuning.UserReactionSecondsSlowBall = 0.45f;
    config.Tuning.UserReactionSecondsDive = 0.8f;
    config.Tuning.UserDiveSlowFloor = 0.3f;
    UserRally rally(config);
    const Prompt slow;
    Prompt dive;
    dive.DiveStart = true;
    // The scale is the time left divided by the reaction time wanted, held between a floor and 1.
    // So 0.9 / 0.45 is cut to 1, 0.2 / 0.45 gives 0.444, and 0.1 / 0.45 = 0.222 is raised to 0.4.
    EXPECT_EQ(Probe::ReadableScale(rally.Match, 0.9f, slow), 1.0f);
    EXPECT_NEAR(Probe::ReadableScale(rally.Match, 0.2f, slow), 0.444f, 1e-3f);
    EXPECT_EQ(Probe::ReadableScale(rally.Match, 0.1f, slow), 0.4f);
    // A dive has its own reaction time and floor: 0.1 / 0.8 = 0.125 is raised to 0.3.
    EXPECT_EQ(Probe::ReadableScale(rally.Match, 0.1f, dive), 0.3f);

    const auto prompt = rally.Receive(0.3f);
    EXPECT_NEAR(rally.Match.Clock().TimeScale(), 0.667f, 1e-3f);
    // The answer ends the slow motion at once; until then 0.3 / 0.45 = 0.667 applies.
    rally.Send<ReceiveTapCommand>(*prompt);
    EXPECT_EQ(rally.Match.Clock().TimeScale(), 1.0f);
}

TEST(ReceptionTiming, AHurriedBlockerIsHelpedWithTheNextBall) {
    // Right after a block a warning of 0.6 s is short enough for help and 0.75 s is not. At 0.44 s
    // help is still given 0.4 s after the block but not at 0.5 s. A negative SinceBlock gives
    // none, however short the warning.
    const struct {
        float Warning, SinceBlock;
        bool Saved;
    } cases[] = {
        {0.6f, 0.0f, true}, {0.75f, 0.0f, false}, {0.44f, 0.4f, true}, {0.44f, 0.5f, false}, {0.1f, -1.0f, false}};
    for (const auto& row : cases)
        EXPECT_EQ(MatchSimulation::NeedsBlockHandoffSave(row.Warning, row.SinceBlock), row.Saved) << row.Warning;
}

/// The user's dives start on his tap, up to the last useful moment.
MatchConfig DivesOnTap() {
    MatchConfig config = UserRally::Tapped();
    config.Tuning.UserDiveOnTap = true;
    config.Tuning.UserDiveTapWindow = 0.3f;
    config.Tuning.UserDiveTapToTheLast = true;
    return config;
}

TEST(ReceptionTiming, ADiveWithoutATapIsMissed) {
    UserRally rally(DivesOnTap());
    const auto prompt = rally.Receive(0.5f, ContactKind::Attack, true);
    EXPECT_TRUE(prompt->DiveStart);
    // The last useful tap comes 0.15 s before the contact at 0.5. Before that deadline the call
    // below must leave the prompt open.
    EXPECT_FLOAT_EQ(prompt->DeadlineSimTime, 0.35f);
    Probe::MissUntappedDives(rally.Match);
    EXPECT_TRUE(rally.Asked(PromptKind::Reception));

    // Moves the deadline to the start of the match, so the next call finds it passed.
    prompt->DeadlineSimTime = 0.0f;
    Probe::MissUntappedDives(rally.Match);
    EXPECT_FALSE(rally.Asked(PromptKind::Reception));
    EXPECT_EQ(rally.LastCue(), "MISSED RECEIVE");
    EXPECT_TRUE(rally.Match.LeftTheBall(Near));
    EXPECT_EQ(Probe::Reception(rally.Match).Failure, "TOO LATE · NO TAP");
}

TEST(ReceptionTiming, ALateTapThrowsAShorterDiveToTheSide) {
    // Both taps come at the deadline and both are accepted, but only the contact 0.2 s away leaves
    // the 0.15 s that a dive needs.
    for (const float seconds : {0.2f, 0.1f}) {
        UserRally rally(DivesOnTap());
        rally.Touch(Far, ContactKind::Attack, {0.0f, 3.0f, 1.0f}, {0.0f, 0.1f, -6.0f});
        Athlete& receiver = rally.At(Near, 6);
        receiver.SnapTo({-1.5f, 0.0f, -6.0f});
        PlannedContact contact = rally.Contact(receiver, ContactKind::Dig, {0.0f, 0.95f, -6.0f});
        contact.SimTime = seconds;
        contact.RequiresDive = true;
        const auto prompt = rally.Offer(contact);
        prompt->DeadlineSimTime = 0.0f;
        rally.Send<ReceiveTapCommand>(*prompt);
        EXPECT_TRUE(prompt->Answered);
        EXPECT_EQ(receiver.Activity() == AthleteActivity::Diving, seconds >= 0.15f);
    }
}

TEST(ReceptionTiming, ATappedDiveIsThrownAsSoonAsTheReceiverCan) {
    MatchConfig config = DivesOnTap();
    config.Tuning.UserTouchStartsOnTap = true;
    UserRally rally(config);
    rally.Touch(Far, ContactKind::Attack, {0.0f, 3.0f, 1.0f}, {0.0f, 0.1f, -6.0f});
    Athlete& receiver = rally.At(Near, 6);
    // 2.5 m from the ball is out of a dive's reach. The tap is kept, and the dive starts on the
    // first step after the receiver has come within 1.5 m.
    receiver.SnapTo({-2.5f, 0.0f, -6.0f});
    PlannedContact contact = rally.Contact(receiver, ContactKind::Dig, {0.0f, 0.95f, -6.0f});
    contact.SimTime = 0.3f;
    contact.RequiresDive = true;
    const auto prompt = rally.Offer(contact);
    rally.Send<ReceiveTapCommand>(*prompt);
    ASSERT_TRUE(prompt->Answered);
    EXPECT_NE(receiver.Activity(), AthleteActivity::Diving) << "still too far away";
    receiver.SnapTo({-1.5f, 0.0f, -6.0f});
    rally.Match.Step();
    EXPECT_EQ(receiver.Activity(), AthleteActivity::Diving);
}

TEST(ReceptionTiming, AFirstBallThatNobodySpikesIsPassed) {
    UserRally rally;
    rally.Touch(Far, ContactKind::FreeBall, {0.0f, 2.0f, 5.0f}, {0.0f, 0.1f, -3.0f});
    PlannedContact choice = rally.Contact(rally.At(Near, 3), ContactKind::Dig, {0.0f, 3.0f, -1.5f});
    choice.IsFirstBallChoice = true;
    // At 0.04 s the user may still choose to spike. At 0.03 s the fallback answers for him with a
    // pass of quality 0.35.
    choice.SimTime = 0.04f;
    const auto prompt = rally.Offer(choice);
    Probe::FallBackFromFirstBall(rally.Match);
    EXPECT_FALSE(prompt->Answered);
    choice.SimTime = 0.03f;
    const auto last = rally.Offer(choice);
    Probe::FallBackFromFirstBall(rally.Match);
    EXPECT_TRUE(last->Answered);
    EXPECT_EQ(last->ReceiveQuality, 0.35f);
    EXPECT_EQ(rally.LastCue(), "NO SPIKE · PASSED IT");
}

TEST(ReceptionTiming, ABallOffTheOwnBlockIsDivedForAtTheLastMoment) {
    MatchConfig config;
    config.Tuning.LateShortDive = true;
    UserRally rally(config);
    rally.Touch(Near, ContactKind::Attack);
    // The block sends the ball straight down onto this spot. The loop below steps until the ball
    // will be no higher than this a quarter of a second later.
    const Vec3 ball{1.5f, 0.95f, 4.0f};
    rally.Touch(Far, ContactKind::Block, {1.5f, 5.0f, 4.0f}, {1.5f, 0.1f, 4.0f});
    while (rally.Match.Ball().PositionAt(rally.Match.Clock().SimTime() + 0.25f).Y > ball.Y) rally.Match.Step();
    // Sends the whole team out of reach first, so that the one defender placed 1.5 m from the ball
    // afterwards is the only candidate.
    for (Athlete& athlete : rally.Match.Team(Far).ActiveAthletes()) athlete.SnapTo({-4.0f, 0.0f, 8.5f});
    Athlete& defender = rally.At(Far, 5);
    defender.SnapTo({ball.X + 1.5f, 0.0f, ball.Z});
    Probe::ExpectTouchBy(rally.Match, Far);
    Probe::PlanLateDig(rally.Match);
    // Stops here if no dig was planned, since the next line dereferences it.
    ASSERT_TRUE(rally.Match.Ball().PlannedContact);
    EXPECT_EQ(rally.Match.Ball().PlannedContact->Athlete, defender.Id());
    EXPECT_EQ(defender.Activity(), AthleteActivity::Diving);
}

} // namespace
} // namespace gameplay
