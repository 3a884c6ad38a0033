/*
 * Checks what happens when the ball reaches a planned touch: whether a user's receiver may take
 * it, what follows a miss, and how a resolved touch changes the rally and the defence's knowledge.
 * RallyScene supplies the match and the touches before; the probe then hands a contact and an
 * event straight to the step under test. Reach and Resolve read the ball's current flight, so the
 * tests make a touch before calling them. Results are read from the cues, the failure text, the
 * plan and the side to play next.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/simulation/Labels.h"
#include "tests/gameplay/simulation/RallyScene.h"

namespace gameplay {

// A mere tag without a definition. It gives these tests their own specialization of MatchProbe,
// next to the one for RallyScene that they also use.
struct ContactsTest;
template <>
struct MatchProbe<ContactsTest> {
    static bool Authorized(MatchSimulation& match, const PlannedContact& contact) {
        return match.ReceptionAuthorized(contact);
    }
    static void Reach(MatchSimulation& match, const PlannedContact& contact, BallEvent event) {
        const auto flight = match._ball.Plan();
        // The event came in by value, so the contact is attached to a copy and the caller can use
        // the same event again, as the test of repeated misses does.
        event.Contact = std::make_shared<const PlannedContact>(contact);
        match.VerifyAndResolveContact(event, *flight);
    }
    // Skips the check that Reach goes through and carries the touch out at once, by the athlete
    // whom the contact names.
    static void Resolve(MatchSimulation& match, const PlannedContact& contact, const BallEvent& event) {
        const auto flight = match._ball.Plan();
        match.ResolveContact(contact, match.Team(contact.Team).Get(contact.Athlete), event, *flight);
    }
    static std::string Failure(const MatchSimulation& match) { return match._reception.Failure; }
};

namespace {

using Probe = MatchProbe<ContactsTest>;
using enum TeamSide;
using testing::Contains;
using testing::Not;

constexpr Vec3 NearCourt{0.0f, 0.1f, -6.0f};

TEST(MatchContacts, AUserReceivesOnlyWhatHeTappedFor) {
    const struct {
        const char* What;
        // Allowed needs a prompt that is meant for this receiver and was either answered or marked
        // for automatic recovery. An answer alone is not enough: in the fourth row the tap was for
        // the player in position 5.
        bool Prompted, ForHim, Answered, Automatic, Allowed;
    } cases[] = {
        {"tapped", true, true, true, false, true},
        {"no time to tap", true, true, false, true, true},
        {"not tapped", true, true, false, false, false},
        {"tapped for somebody else", true, false, true, false, false},
        {"never asked", false, false, false, false, false},
    };
    for (const auto& row : cases) {
        // A new scene for each row, because a refusal leaves a cue and a failure text behind that
        // would spoil the next row.
        RallyScene rally(RallyScene::Played());
        rally.Touch(Far, ContactKind::Serve, {0.0f, 2.6f, 9.0f}, NearCourt);
        const PlannedContact contact = rally.Contact(rally.At(Near, 6), ContactKind::Receive, NearCourt);
        std::shared_ptr<Prompt> prompt;
        if (row.Prompted) {
            prompt = MatchProbe<RallyScene>::Open(rally.Match, PromptKind::Reception, Near);
            prompt->Hitter = rally.At(Near, row.ForHim ? 6 : 5).Id();
            prompt->Answered = row.Answered;
            prompt->AutomaticRecovery = row.Automatic;
        }
        EXPECT_EQ(Probe::Authorized(rally.Match, contact), row.Allowed) << row.What;
        EXPECT_EQ(Probe::Failure(rally.Match), row.Allowed ? "" : labels::TooLateNoTap) << row.What;
        // A refusal also closes the prompt, while a permitted touch leaves it open. In the row
        // without a prompt the null pointer ends the condition before IsOpen is called, which
        // gives the expected false.
        EXPECT_EQ(prompt && MatchProbe<RallyScene>::IsOpen(rally.Match, *prompt), row.Allowed) << row.What;
        EXPECT_EQ(rally.Cues().size(), row.Allowed ? 0u : 1u);
    }
    // Without the played configuration no prompt is opened here, and the touch is still permitted.
    RallyScene rally;
    EXPECT_TRUE(Probe::Authorized(rally.Match, rally.Contact(rally.At(Near, 6), ContactKind::Dig, NearCourt)))
        << "the autopilot needs no taps";
}

TEST(MatchContacts, AMissedBallIsPlannedAnewTwice) {
    RallyScene rally;
    rally.Touch(Far, ContactKind::Serve, {0.0f, 2.6f, 9.0f}, NearCourt);
    const PlannedContact contact = rally.Contact(rally.At(Near, 2), ContactKind::Receive, NearCourt);
    const BallEvent event = rally.Event(BallEventKind::PlannedContactReached, NearCourt);
    // The first two misses each leave a new plan behind, the third leaves none. The limit keeps a
    // ball that nobody reaches from being planned for ever.
    for (const bool plannedAnew : {true, true, false}) {
        Probe::Reach(rally.Match, contact, event);
        EXPECT_EQ(rally.Match.Ball().PlannedContact != nullptr, plannedAnew);
    }
    // The serve is still the last touch, so a miss does not count as a hit.
    EXPECT_EQ(rally.LastKind(), ContactKind::Serve);
}

TEST(MatchContacts, AUsersReceiverThrowsHimselfAfterABallOutOfReach) {
    for (const bool crowded : {false, true}) {
        MatchConfig config = RallyScene::Played();
        config.Tuning.FloorBodyRoom = true;
        RallyScene rally(config);
        rally.Touch(Far, ContactKind::Serve, {0.0f, 2.6f, 9.0f}, NearCourt);
        Athlete& receiver = rally.At(Near, 6);
        // The receiver stands 1.5 m behind the ball, too far to play it standing.
        receiver.SnapTo({0.0f, 0.0f, -7.5f});
        if (crowded) {
            rally.At(Near, 5).SnapTo({0.0f, 0.0f, -6.5f});
            // The team mate is already diving, one metre in front of the receiver and on the line
            // to the ball. With FloorBodyRoom on, the receiver must not throw himself into that
            // space.
            rally.At(Near, 5).StartDive({0.5f, 0.5f, -6.5f});
        }
        const auto prompt = MatchProbe<RallyScene>::Open(rally.Match, PromptKind::Reception, Near);
        prompt->Hitter = receiver.Id();
        // The tap is in, so the failure below comes from the distance and not from a missing
        // answer.
        prompt->Answered = true;
        Probe::Reach(rally.Match, rally.Contact(receiver, ContactKind::Receive, NearCourt),
                     rally.Event(BallEventKind::PlannedContactReached, NearCourt));
        EXPECT_EQ(receiver.Activity() == AthleteActivity::Diving, !crowded);
        // The user is told the same reason whether or not the receiver dived.
        EXPECT_THAT(rally.Cues(), Contains(labels::OutOfReach));
        EXPECT_EQ(Probe::Failure(rally.Match), labels::OutOfReach);
    }
}

TEST(MatchContacts, ADesperateTouchGoesToATeamMateWhileThereAreHitsLeft) {
    for (const int hits : {1, 2}) {
        RallyScene rally;
        for (int i = 0; i < hits; ++i) rally.Touch(Near, ContactKind::Dig);
        const Vec3 ball{0.0f, 1.0f, -5.0f};
        // After one hit this touch is the second, and a team mate may still play the third. After
        // two hits it is the third itself, so it has to send the ball over the net.
        const ContactKind kind = hits == 1 ? ContactKind::FreeBall : ContactKind::SafeReturn;
        Probe::Resolve(rally.Match, rally.Contact(rally.At(Near, 3), kind, ball),
                       rally.Event(BallEventKind::PlannedContactReached, ball));
        if (hits == 1) {
            EXPECT_THAT(rally.Cues(), Contains(labels::SavingThirdBall));
            EXPECT_EQ(rally.Match.NextContactSide(), Near);
        } else {
            EXPECT_EQ(rally.LastKind(), ContactKind::SafeReturn);
            EXPECT_EQ(rally.Match.NextContactSide(), Far);
        }
    }
}

TEST(MatchContacts, TheDefenceForgetsAnAttackOnceItIsStruckButNotWhenItIsBlocked) {
    RallyScene rally;
    // The touches below are made by the near side, but it is the far side's knowledge that they
    // change.
    TeamCoordinator& defence = rally.Match.Team(Far).Coordinator();
    const auto read = [&] {
        defence.KnownAttackX = 1.0f;
        defence.CommittedThreat = rally.At(Near, 4).Id();
    };
    read();
    rally.Touch(Near, ContactKind::Set);
    EXPECT_FALSE(defence.KnownAttackX);
    EXPECT_TRUE(defence.CommittedThreat) << "the block goes up for it";
    // The set has wiped the attack's place, so it is entered again before the block is tried.
    read();
    rally.Touch(Near, ContactKind::Block);
    EXPECT_TRUE(defence.KnownAttackX);
    // The attack clears both entries, unlike the set, which spares the threat, and the block,
    // which spares the place.
    rally.Touch(Near, ContactKind::Attack);
    EXPECT_FALSE(defence.KnownAttackX);
    EXPECT_FALSE(defence.CommittedThreat);
}

TEST(MatchContacts, SomeTouchesAreNeverPlanned) {
    RallyScene rally;
    rally.Touch(Near, ContactKind::Dig);
    const BallEvent event = rally.Event(BallEventKind::PlannedContactReached, NearCourt);
    const struct {
        ContactKind Kind;
        const char* Error;
    } cases[] = {{ContactKind::Block, "Block is never a planned contact"},
                 {static_cast<ContactKind>(42), "Unhandled planned contact kind 42"}};
    for (const auto& [kind, error] : cases) {
        // The exception is caught by hand because its text is compared too. If nothing is thrown,
        // ADD_FAILURE reports the case, and the loop goes on to the next one.
        try {
            Probe::Resolve(rally.Match, rally.Contact(rally.At(Near, 6), kind, NearCourt), event);
            ADD_FAILURE() << error;
        } catch (const base::InvalidOperationError& raised) {
            EXPECT_STREQ(raised.what(), error);
        }
    }
}

} // namespace
} // namespace gameplay
