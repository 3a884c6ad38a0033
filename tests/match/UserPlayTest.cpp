#include <array>
#include <cstdint>
#include <limits>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "gameplay/simulation/MatchFingerprint.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "tests/match/ClubMatch.h"

namespace match {
namespace {

using namespace gameplay;
using testing::Contains;
using testing::IsEmpty;
using testing::IsSupersetOf;

constexpr float Frame = 1.0f / 60.0f;
constexpr int MostFrames = 60 * 60 * 40;
constexpr float NotANumber = std::numeric_limits<float>::quiet_NaN();

MatchConfig UserMatch(Play play) {
    MatchConfig config = ClubMatch("local_club", "floor_defense", 7, play);
    config.UserTeamAutopilot = false;
    config.FirstServer = TeamSide::Near;
    return config;
}

/// Somebody who answers what he is asked, through commands only, at a moment of his choice.
class User : public IMatchEventSink {
public:
    explicit User(const MatchConfig& config) : Match(config), _listening(Match.Events().AddListener(*this)) {}

    void Publish(const MatchEventPtr& event) override {
        if (const auto* sets = As<PlayOptionsChangedEvent>(event)) _sets = sets->Options;
        if (const auto* threats = As<DefenseOptionsChangedEvent>(event)) _threats = threats->Threats;
        if (const auto* attack = As<AttackPromptEvent>(event)) _attackAt = attack->ContactSimTime;
        if (const auto* refused = As<CommandRejectedEvent>(event)) Refusals.insert(refused->Reason);
        if (const auto* contact = As<ContactResolvedEvent>(event))
            if (contact->Record.Team == TeamSide::Near) ++Contacts[static_cast<std::size_t>(contact->Record.Kind)];
    }

    /// Answers every prompt once, `Late` seconds after its best moment.
    void Play() {
        for (int frame = 0; frame < MostFrames && Match.Phase() != MatchPhase::MatchOver; ++frame) {
            Match.Advance(Frame);
            for (const MatchSimulation::OpenPrompt& prompt : Match.OpenPrompts())
                if (prompt.Team == TeamSide::Near && !_answered.contains(prompt.Opportunity.Value) && IsDue(prompt)) {
                    _answered.insert(prompt.Opportunity.Value);
                    Answer(prompt.Kind, prompt.Opportunity);
                }
        }
    }

    template <typename Command, typename... Args>
    void Send(Args... args) {
        Match.Commands().Enqueue(std::make_shared<const Command>(TeamSide::Near, args..., Now()));
    }
    double Now() const { return Match.Clock().RealTimeElapsed(); }

    MatchSimulation Match;
    float Late = 0.0f;
    std::set<std::string> Refusals;
    std::array<int, 10> Contacts{};

protected:
    virtual void Answer(PromptKind kind, OpportunityId id) {
        switch (kind) {
            case PromptKind::Serve:
                Match.Commands().Enqueue(
                    std::make_shared<const ServeAtCommand>(TeamSide::Near, id, 1.0f, 7.0f, Now(), 0.75f));
                break;
            case PromptKind::Reception:
                Send<ReceiveTapCommand>(id);
                break;
            case PromptKind::SetChoice:
                Send<ChooseSetOptionCommand>(id, _sets[static_cast<std::size_t>(id.Value) % _sets.size()].OptionId);
                break;
            case PromptKind::Attack: {
                const float u = id.Value % 2 == 0 ? 3.0f : -3.0f;
                Match.Commands().Enqueue(std::make_shared<const CommitAttackCommand>(TeamSide::Near, id, u, 6.5f,
                                                                                     ShotKind::Spike, Now(), 0.8f));
                break;
            }
            case PromptKind::BlockCommit:
                Send<CommitBlockCommand>(id, _threats.front().Attacker);
                break;
        }
    }

private:
    base::Subscription _listening;

    bool IsDue(const MatchSimulation::OpenPrompt& prompt) const {
        float best = 0.0f;
        if (prompt.Kind == PromptKind::Reception) best = prompt.DeadlineSimTime - 0.05f;
        if (prompt.Kind == PromptKind::Attack) best = _attackAt - Match.AttackIdealLead();
        return Match.Clock().SimTime() >= best + Late;
    }

    std::vector<PlayOption> _sets;
    std::vector<ThreatOption> _threats;
    float _attackAt = 0.0f;
    std::set<std::int32_t> _answered;
};

int Made(const User& user, ContactKind kind) { return user.Contacts[static_cast<std::size_t>(kind)]; }

TEST(UserPlay, AWholeMatchByHand) {
    User user(UserMatch(Play::Phone));
    user.Play();
    EXPECT_EQ(user.Match.Phase(), MatchPhase::MatchOver);
    EXPECT_THAT(user.Refusals, IsEmpty());
    for (const ContactKind kind : {ContactKind::Serve, ContactKind::Receive, ContactKind::Set, ContactKind::Attack})
        EXPECT_GT(Made(user, kind), 0) << static_cast<int>(kind);

    User again(UserMatch(Play::Phone));
    again.Play();
    EXPECT_EQ(MatchFingerprint::Exact(again.Match), MatchFingerprint::Exact(user.Match));
}

TEST(UserPlay, WhoIsLateLosesBallsButNotTheMatch) {
    User user(UserMatch(Play::Phone));
    user.Late = 0.6f;
    user.Play();
    EXPECT_EQ(user.Match.Phase(), MatchPhase::MatchOver);
    EXPECT_GT(user.Match.Rules().ScoreFar(), user.Match.Rules().ScoreNear());
}

/// Sends nonsense before every sensible answer.
class Confused final : public User {
public:
    using User::User;

protected:
    void Answer(PromptKind kind, OpportunityId id) override {
        const OpportunityId stale{id.Value + 1000};
        Send<ReceiveTapCommand>(stale);
        Match.Commands().Enqueue(
            std::make_shared<const ServeAtCommand>(TeamSide::Near, id, NotANumber, 7.0f, Now(), 0.75f));
        Match.Commands().Enqueue(std::make_shared<const CommitAttackCommand>(TeamSide::Near, id, 0.0f, 6.0f,
                                                                             ShotKind::Spike, Now(), NotANumber));
        Send<ChooseSetOptionCommand>(id, 99);
        Send<CommitBlockCommand>(id, AthleteId{9999});
        Match.Commands().Enqueue(std::make_shared<const ReceiveTapCommand>(TeamSide::Near, id, Now() + 50.0));
        Match.Advance(Frame);

        if (kind == PromptKind::Serve) {
            Send<PauseMatchCommand>();
            Match.Advance(Frame);
            Send<ReceiveTapCommand>(id);
            Match.Advance(Frame);
            Send<ResumeMatchCommand>();
            Match.Advance(Frame);
        }

        for (const MatchSimulation::OpenPrompt& prompt : Match.OpenPrompts())
            if (prompt.Opportunity == id) User::Answer(kind, id);
    }
};

TEST(UserPlay, NonsenseIsRefusedAndTheMatchGoesOn) {
    Confused user(UserMatch(Play::Phone));
    user.Play();
    EXPECT_EQ(user.Match.Phase(), MatchPhase::MatchOver);
    EXPECT_THAT(user.Refusals, IsSupersetOf({"Match is paused", "Invalid serve aim", "Invalid attack aim",
                                             "Option 99 is not eligible", "Attacker A9999 is not a displayed threat",
                                             "Invalid, paused, or expired input timestamp"}));
}

TEST(UserPlay, WhoDoesNothingIsWaitedFor) {
    MatchSimulation plain(UserMatch(Play::Plain));
    for (int frame = 0; frame < MostFrames && plain.Phase() != MatchPhase::IdlePause; ++frame) plain.Advance(Frame);
    ASSERT_EQ(plain.Phase(), MatchPhase::IdlePause);
    for (int frame = 0; frame < 600; ++frame) plain.Advance(Frame);
    ASSERT_EQ(plain.Phase(), MatchPhase::IdlePause);
    plain.Commands().Enqueue(std::make_shared<const ContinueCommand>(TeamSide::Near, plain.Clock().RealTimeElapsed()));
    plain.Advance(Frame);
    plain.Advance(Frame);
    EXPECT_NE(plain.Phase(), MatchPhase::IdlePause);

    MatchSimulation phone(UserMatch(Play::Phone));
    for (int frame = 0; frame < 60 * 60; ++frame) phone.Advance(Frame);
    EXPECT_EQ(phone.Phase(), MatchPhase::ServeAim);
    EXPECT_EQ(phone.Rules().RallyId(), MatchSimulation(UserMatch(Play::Phone)).Rules().RallyId());
}

} // namespace
} // namespace match
