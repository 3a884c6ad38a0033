/*
 * Plays whole matches with different kinds of users and checks how they end. User::Play drives
 * each match, and the subclasses change only Answer, so one serves and does nothing else while
 * another sends invalid commands first. The checks read the phase, the score, the contact counts
 * and the refusals that the user gathered on the way. The last test does without a user and
 * advances the simulation itself, to see what happens when nobody answers.
 */
#include <cstdint>
#include <limits>
#include <memory>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/profile/ProfileData.h"
#include "app/profile/matches/AppMatchConfigFactory.h"
#include "gameplay/simulation/MatchFingerprint.h"
#include "tests/match/ClubMatch.h"
#include "tests/match/User.h"

namespace match {
namespace {

using namespace gameplay;
using testing::Contains;
using testing::IsEmpty;
using testing::IsSupersetOf;

constexpr float Frame = 1.0f / 60.0f;
constexpr int MostFrames = User::MostFrames;
constexpr float NotANumber = std::numeric_limits<float>::quiet_NaN();

// The autopilot is off, so the near team depends on the commands it is sent, and it serves first,
// so the first prompt of the match is already one for the user. The seed is fixed at 7, which lets
// two matches made here be compared.
MatchConfig UserMatch(Play play) {
    MatchConfig config = ClubMatch("local_club", "floor_defense", 7, play);
    config.UserTeamAutopilot = false;
    config.FirstServer = TeamSide::Near;
    return config;
}

int Made(const User& user, ContactKind kind) { return user.Contacts[static_cast<std::size_t>(kind)]; }

TEST(UserPlay, AWholeMatchByHand) {
    User user(UserMatch(Play::Phone));
    user.Play();
    EXPECT_EQ(user.Match.Phase(), MatchPhase::MatchOver);
    EXPECT_THAT(user.Refusals, IsEmpty());
    for (const ContactKind kind : {ContactKind::Serve, ContactKind::Receive, ContactKind::Set, ContactKind::Attack})
        EXPECT_GT(Made(user, kind), 0) << static_cast<int>(kind);

    // A second user with the same configuration gives the same answers at the same moments, so the
    // two matches must end with equal fingerprints. Anything random outside the seed would show
    // here.
    User again(UserMatch(Play::Phone));
    again.Play();
    EXPECT_EQ(MatchFingerprint::Exact(again.Match), MatchFingerprint::Exact(user.Match));
}

TEST(UserPlay, WhoIsLateLosesBallsButNotTheMatch) {
    User user(UserMatch(Play::Phone));
    // A reception falls due 0.05 s before its deadline plus Late, which is now 0.55 s after the
    // deadline. An attack is likewise answered 0.6 s after its ideal moment.
    user.Late = 0.6f;
    user.Play();
    EXPECT_EQ(user.Match.Phase(), MatchPhase::MatchOver);
    EXPECT_GT(user.Match.Rules().ScoreFar(), user.Match.Rules().ScoreNear());
}

/// Never touches a ball but his own serve, which goes straight at the rivals.
class Server final : public User {
public:
    using User::User;

protected:
    void Answer(PromptKind kind, OpportunityId id) override {
        // Play has already noted the prompt as answered, so returning here leaves it unanswered
        // for good.
        if (kind != PromptKind::Serve) return;
        // The depth varies with the seed between three values: seed 1 gives 6, seed 2 gives 7 and
        // seed 3 gives 5.
        const float deep = 5.0f + static_cast<float>(Match.Config().Seed % 3);
        Match.Commands().Enqueue(std::make_shared<const ServeAtCommand>(TeamSide::Near, id, 0.0f, deep, Now(), 0.7f));
    }
};

TEST(UserPlay, TheFirstMatchIsWonByServesAlone) {
    app::MatchSessionData session;
    session.Id = "first";
    session.Mode = app::AppMatchMode::Tutorial;
    session.OpponentId = "local_club";
    // The session's own seed is the loop counter, so each of the 20 rounds creates its match from
    // a different one.
    for (session.Seed = 1; session.Seed <= 20; ++session.Seed) {
        Server user(app::AppMatchConfigFactory::Create(session, 1));
        user.Play();
        EXPECT_GT(user.Match.Rules().ScoreNear(), user.Match.Rules().ScoreFar()) << "seed " << session.Seed;
    }
}

TEST(UserPlay, SlowFramesNeverPauseAMatch) {
    // At 2 frames a second a frame lasts 0.5 s and at 10 it lasts 0.1 s. Play shortens a frame to
    // the clock's LongestFrame where that is less, and this is what has to keep the stall count at
    // 0.
    for (int rate = 2; rate <= 10; ++rate) {
        MatchConfig config = UserMatch(Play::Phone);
        config.DecisionSlowdownEnabled = true;
        User user(config);
        user.FrameSeconds = 1.0f / static_cast<float>(rate);
        user.Play();
        EXPECT_EQ(user.Match.Clock().StallCount(), 0) << rate << " frames a second";
        EXPECT_EQ(user.Match.Phase(), MatchPhase::MatchOver) << rate << " frames a second";
    }
}

/// Sends nonsense before every sensible answer.
class Confused final : public User {
public:
    using User::User;

protected:
    void Answer(PromptKind kind, OpportunityId id) override {
        // Prompt 3 becomes 1003, an id that differs from the prompt being answered.
        const OpportunityId stale{id.Value + 1000};
        Send<ReceiveTapCommand>(stale);
        // The id is right and only the aim is not a number. Comparisons with NaN are false, so a
        // plain check for too small or too large would let it pass.
        Match.Commands().Enqueue(
            std::make_shared<const ServeAtCommand>(TeamSide::Near, id, NotANumber, 7.0f, Now(), 0.75f));
        Match.Commands().Enqueue(std::make_shared<const CommitAttackCommand>(TeamSide::Near, id, 0.0f, 6.0f,
                                                                             ShotKind::Spike, Now(), NotANumber));
        Send<ChooseSetOptionCommand>(id, 99);
        Send<CommitBlockCommand>(id, AthleteId{9999});
        // The id is the open one, but the timestamp lies 50 seconds ahead of the match's real
        // time.
        Match.Commands().Enqueue(std::make_shared<const ReceiveTapCommand>(TeamSide::Near, id, Now() + 50.0));
        // Lets the match work through the bad commands before the sensible answer is sent, so
        // their refusals cannot depend on it.
        Match.Advance(Frame);

        if (kind == PromptKind::Serve) {
            // Each command gets a frame of its own: the pause must hold before the tap arrives, or
            // the tap would not be refused for it. The resume must be through before the real
            // serve is sent below, or that would be refused as well.
            Send<PauseMatchCommand>();
            Match.Advance(Frame);
            Send<ReceiveTapCommand>(id);
            Match.Advance(Frame);
            Send<ResumeMatchCommand>();
            Match.Advance(Frame);
        }

        // Frames have passed since Play chose this prompt, so it is answered only if it is still
        // open.
        for (const MatchSimulation::OpenPrompt& prompt : Match.OpenPrompts())
            if (prompt.Opportunity == id) User::Answer(kind, id);
    }
};

TEST(UserPlay, NonsenseIsRefusedAndTheMatchGoesOn) {
    Confused user(UserMatch(Play::Phone));
    user.Play();
    EXPECT_EQ(user.Match.Phase(), MatchPhase::MatchOver);
    // A superset is enough, because the user also sends commands of the wrong kind for a prompt,
    // which may be refused for other reasons.
    EXPECT_THAT(user.Refusals, IsSupersetOf({"Match is paused", "Invalid serve aim", "Invalid attack aim",
                                             "Option 99 is not eligible", "Attacker A9999 is not a displayed threat",
                                             "Invalid, paused, or expired input timestamp"}));
}

TEST(UserPlay, WhoDoesNothingIsWaitedFor) {
    MatchSimulation plain(UserMatch(Play::Plain));
    for (int frame = 0; frame < MostFrames && plain.Phase() != MatchPhase::IdlePause; ++frame) plain.Advance(Frame);
    ASSERT_EQ(plain.Phase(), MatchPhase::IdlePause);
    // Another 600 frames, or 10 seconds, show that the pause does not end by itself.
    for (int frame = 0; frame < 600; ++frame) plain.Advance(Frame);
    ASSERT_EQ(plain.Phase(), MatchPhase::IdlePause);
    plain.Commands().Enqueue(std::make_shared<const ContinueCommand>(TeamSide::Near, plain.Clock().RealTimeElapsed()));
    // Two frames give the queued command time to take effect before the phase is read.
    plain.Advance(Frame);
    plain.Advance(Frame);
    EXPECT_NE(plain.Phase(), MatchPhase::IdlePause);

    MatchSimulation phone(UserMatch(Play::Phone));
    for (int frame = 0; frame < 60 * 60; ++frame) phone.Advance(Frame);
    EXPECT_EQ(phone.Phase(), MatchPhase::ServeAim);
    // After 3600 frames, a full minute, the rally id still equals that of a newly made match, so
    // no rally was played while the server was waited for.
    EXPECT_EQ(phone.Rules().RallyId(), MatchSimulation(UserMatch(Play::Phone)).Rules().RallyId());
}

} // namespace
} // namespace match
