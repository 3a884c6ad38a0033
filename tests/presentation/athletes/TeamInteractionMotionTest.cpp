/*
 * Plays the break after a rally for the seven athletes of the near team and checks how they
 * gather, cheer, react, change places and go home. Break holds one motion and one drawn frame for
 * each athlete; events reach the motions through Publish, and Draw then samples them at 60 frames
 * a second. The match itself is never advanced, so each athlete's place in it stays fixed while
 * the drawn position moves away and comes back. Draw also checks speed and direction in passing,
 * so a test that only waits for something still fails on a jump.
 */
#include "presentation/athletes/between_rallies/TeamInteractionMotion.h"

#include <gtest/gtest.h>

#include <array>
#include <set>

#include "tests/presentation/athletes/TestMatch.h"

namespace presentation {
namespace {

using engine::Vec3;
using gameplay::AthleteId;
using gameplay::MatchPhase;
using gameplay::TeamSide;

/// The near team after a rally. Its athletes are seen where the match has them until their interaction moves them.
struct Break {
    explicit Break(bool serializedExchange = false) : Match(Config(serializedExchange)) {
        // Draw measures the first step from this position. Left at its default, the frame would
        // seem to leap onto the court.
        for (std::size_t i = 0; i < Motions.size(); ++i) Frames[i].Position = Normal(i);
    }

    gameplay::MatchSimulation Match;
    std::array<TeamInteractionMotion, 7> Motions;
    std::array<TeamInteractionMotion::Frame, 7> Frames;
    std::array<bool, 7> Running{};
    float Time = 10.0f;
    /// Enough for all to gather, wherever they stand.
    float Budget = 6.0f;
    /// The next rally to end decides the match.
    bool LastPoint = false;

    const gameplay::TeamState& Team() const { return Match.Near(); }
    const gameplay::Athlete& Athlete(std::size_t i) const { return Team().Athletes().begin()[static_cast<long>(i)]; }
    Vec3 Normal(std::size_t i) const { return Athlete(i).Position(); }

    // The circumstances come by value because each athlete gets his own visible position written
    // into them before his motion sees the event.
    void Publish(const gameplay::MatchEventPtr& event, TeamInteractionMotion::Circumstances now = {}) {
        for (std::size_t i = 0; i < Motions.size(); ++i) {
            now.VisiblePosition = Normal(i);
            Motions[i].Publish(event, Team(), Athlete(i), now);
        }
    }
    // Without a style, a gesture or a rally number the motions get empty values and rally 0.
    // Budget and LastPoint are read here, so a test has to set them before the call.
    void EndRally(TeamSide scorer, std::optional<std::int32_t> style = std::nullopt,
                  std::optional<KillGesture> beat = std::nullopt, std::int32_t rally = 0) {
        gameplay::RallyResult result;
        result.Scorer = scorer;
        result.MatchEnded = LastPoint;
        const auto ended = std::make_shared<gameplay::RallyEndedEvent>(result, "");
        ended->RallyId = rally;
        TeamInteractionMotion::Circumstances now;
        now.Budget = Budget;
        now.ChosenStyle = style;
        now.Beat = beat;
        Publish(ended, now);
    }
    void ExchangeLibero() {
        const gameplay::LineupController& lineup = Team().Lineup();
        const bool on = lineup.IsLiberoOnCourt();
        // The lineup is only read: with the libero on court the event names the athlete he
        // replaced, otherwise whoever occupies position 6.
        const AthleteId regular = on ? *lineup.LiberoReplacedAthlete() : lineup.OccupantAtPosition(6);
        const auto kind =
            on ? gameplay::LiberoTransitionKind::LiberoEntered : gameplay::LiberoTransitionKind::RegularReturned;
        Publish(std::make_shared<gameplay::RotationChangedEvent>(TeamSide::Near, 1,
                                                                 gameplay::LiberoTransition{kind, regular, 0}));
    }

    /// Nobody who is drawn moves faster than a run, or backwards.
    void Draw(MatchPhase phase = MatchPhase::DeadBall, bool returnForServe = false) {
        constexpr float Dt = 1.0f / 60.0f;
        Time += Dt;
        for (std::size_t i = 0; i < Motions.size(); ++i) {
            const Vec3 before = Frames[i].Position;
            Running[i] = Motions[i].Sample(Time, phase, Normal(i), Frames[i], returnForServe, Normal(i));
            // Whoever is not running is put back at his place in the match before the step is
            // measured. A motion that ends far from home therefore breaks the limit of 4.6 / 60,
            // about 0.077 m a frame.
            if (!Running[i]) Frames[i].Position = Normal(i);
            const Vec3 step = Frames[i].Position - before;
            EXPECT_LE(step.Length(), 4.6f * Dt) << i << " at " << Time;
            if (Running[i] && Frames[i].Moving) {
                // Zero is allowed, since someone may be marked as moving in a frame in which he
                // does not get on.
                EXPECT_GE(Vec3::Dot(Frames[i].Facing * engine::Forward, step), 0.0f) << i << " at " << Time;
            }
        }
    }
    /// Seconds until the condition holds, at most 15.
    template <typename Done>
    float Until(Done done) {
        // The condition is asked before each frame, so one that already holds takes no time.
        // Running out of time fails nothing here: the caller sees about 15 seconds and has to
        // check the result.
        const float start = Time;
        while (Time < start + 15.0f && !done()) Draw();
        return Time - start;
    }
    // Looks at all seven frames, whether or not their motion is running.
    int Count(bool TeamInteractionMotion::Frame::*what) const {
        return static_cast<int>(std::ranges::count_if(Frames, [&](const auto& frame) { return frame.*what; }));
    }
    bool Everybody(bool runs) const {
        return std::ranges::all_of(Running, [&](bool running) { return running == runs; });
    }

private:
    static gameplay::MatchConfig Config(bool serializedExchange) {
        gameplay::MatchConfig config = TestMatch();
        config.Tuning.SerializeLiberoExchange = serializedExchange;
        return config;
    }
};

TEST(TeamInteraction, WinnersGatherCheerTogetherAndWalkHome) {
    for (std::int32_t style = 0; style < 5; ++style) {
        SCOPED_TRACE(style);
        Break now;
        now.EndRally(TeamSide::Near, style);
        const auto cheers = [&] {
            return std::ranges::count_if(now.Frames, [](const auto& f) { return f.Progress > 0.0f; }) > 0;
        };
        // Gathering ends when the first athlete shows progress in the cheer. What follows is
        // measured from that moment.
        const float gathered = now.Until(cheers);
        EXPECT_LT(gathered, 4.5f);
        float farthest = 0.0f, jump = 0.0f;
        std::set<std::int32_t> partners;
        std::array<float, 7> touched{};
        const float start = now.Time;
        // Maxima over 1.6 seconds are kept because contact and jump last only for a part of the
        // cheer.
        while (now.Time < start + 1.6f) {
            now.Draw();
            for (std::size_t i = 0; i < 7; ++i) {
                const auto& frame = now.Frames[i];
                if (!now.Running[i]) continue;
                touched[i] = std::max(touched[i], frame.ContactWeight);
                jump = std::max(jump, frame.Jump);
                // The set grows over the whole window, so a partner exchanged halfway through the
                // cheer would show as one value too many.
                partners.insert(frame.LeftPartner.Value);
                for (std::size_t k = 0; k < 7; ++k)
                    if (now.Running[k])
                        farthest = std::max(farthest, Vec3::Distance(frame.Position, now.Frames[k].Position));
            }
        }
        EXPECT_LT(farthest, 1.9f) << "stand in one circle";
        // Styles 1 and 3 do without touching. In the others six of the seven reach full contact.
        EXPECT_EQ(std::ranges::count(touched, 1.0f), style == 1 || style == 3 ? 0 : 6);
        // In style 0 the six have six different left partners; in the other styles a single value
        // is shared.
        EXPECT_EQ(partners.size(), style == 0 ? 6u : 1u);
        EXPECT_NEAR(jump, style == 3 ? 0.24f : 0.0f, 0.01f);
        EXPECT_LT(now.Until([&] { return now.Everybody(false); }), 6.0f);
    }
}

TEST(TeamInteraction, WhoHasWonTheMatchCheersUntilThePictureGoes) {
    Break now;
    now.LastPoint = true;
    now.Budget = 9.0f;
    now.EndRally(TeamSide::Near, 3);
    now.ExchangeLibero();
    int cheers = 0;
    std::set<std::size_t> together;
    // The clock starts at 10, so this runs for 20 seconds, well past the budget of 9.
    for (float before = 0.0f; now.Time < 30.0f; now.Draw(MatchPhase::MatchOver)) {
        const float progress = std::ranges::max(now.Frames, {}, &TeamInteractionMotion::Frame::Progress).Progress;
        // Counts beginnings only: a cheer adds one in the frame in which the highest progress
        // leaves zero, and nothing while it goes on.
        cheers += before == 0.0f && progress > 0.0f;
        before = progress;
        // Looks only after second 20. The budget has run out at 19 by then, so these athletes are
        // in a cheer that goes on beyond it.
        for (std::size_t i = 0; now.Time > 20.0f && i < 7; ++i)
            if (now.Frames[i].Progress > 0.0f) together.insert(i);
    }
    EXPECT_GE(cheers, 6);
    EXPECT_EQ(together.size(), 6u) << "nobody leaves to change places with the libero";
    EXPECT_EQ(now.Count(&TeamInteractionMotion::Frame::Moving), 0);
}

TEST(TeamInteraction, HandsOfPartnersMeetInOnePlace) {
    for (const std::int32_t style : {2, 4}) {
        Break now;
        now.EndRally(TeamSide::Near, style);
        now.Until([&] { return now.Frames[0].ContactWeight == 1.0f; });
        // Each pair is counted from both sides. Three couples with joined right hands give 3 * 2 =
        // 6 in style 2, while six hands in one spot would give 30. In style 4 a right hand meets a
        // left one, so a ring of six gives 6 as well.
        int pairs = 0;
        for (const auto& a : now.Frames)
            for (const auto& b : now.Frames)
                if (&a != &b && a.ContactWeight > 0.0f &&
                    Vec3::Distance(a.RightHand, style == 2 ? b.RightHand : b.LeftHand) < 0.001f)
                    ++pairs;
        EXPECT_EQ(pairs, 6) << style;
    }
}

TEST(TeamInteraction, LosersReactAndStayInPlace) {
    Break now;
    now.EndRally(TeamSide::Far);
    now.Draw();
    EXPECT_EQ(now.Count(&TeamInteractionMotion::Frame::Reaction), 6);
    EXPECT_NEAR(now.Motions[0].RequiredDuration(), 0.9f, 0.001f);
    // One frame has been drawn already, so the reactions last a little over 0.6 seconds in all,
    // less than the required duration of 0.9.
    EXPECT_NEAR(now.Until([&] { return now.Everybody(false); }), 0.6f, 0.05f);
}

TEST(TeamInteraction, TheScorerCheersForHimselfTowardsTheCamera) {
    Break now;
    const KillGesture beat{now.Athlete(1).Id(), ImportedMotion::Excited, 0.5f, 2.0f, 3.0f};
    now.EndRally(TeamSide::Near, 3, beat);
    now.Draw();
    const auto& scorer = now.Frames[1];
    EXPECT_TRUE(scorer.Solo);
    EXPECT_EQ(scorer.NativeMotion, ImportedMotion::Excited);
    const Vec3 toCamera = (TeamInteractionMotion::CameraFloor - scorer.Position).Normalized();
    // Both directions have length one, so 0.85 allows him to be turned about 32 degrees away from
    // the camera.
    EXPECT_GT(Vec3::Dot(scorer.Facing * engine::Forward, toCamera), 0.85f);
    EXPECT_NEAR(now.Until([&] { return !now.Frames[1].Solo; }), 1.5f, 0.05f);
    EXPECT_EQ(now.Count(&TeamInteractionMotion::Frame::Solo), 0);
}

TEST(TeamInteraction, EverybodyGoesHomeForTheServe) {
    Break now;
    now.EndRally(TeamSide::Near, 3);
    for (int i = 0; i < 60; ++i) now.Draw();
    EXPECT_EQ(now.Count(&TeamInteractionMotion::Frame::Moving), 6);
    // Gives up after 600 frames and then returns 10 seconds, which the limit on the result
    // rejects.
    const auto walkHome = [&](MatchPhase phase, bool returnForServe) {
        int frames = 0;
        while (!now.Everybody(false) && frames < 600) {
            now.Draw(phase, returnForServe);
            ++frames;
        }
        return static_cast<float>(frames) / 60.0f;
    };
    EXPECT_LT(walkHome(MatchPhase::PreServe, true), 3.5f);

    now.EndRally(TeamSide::Near, 3);
    now.Draw();
    now.Publish(std::make_shared<gameplay::ServePromptEvent>(TeamSide::Near, gameplay::OpportunityId{1}, 0.0f));
    // The phase is still DeadBall and no return is asked for, so only the serve prompt can have
    // ended the motion. Sample is called directly because Draw would measure the leap home as a
    // step.
    EXPECT_FALSE(now.Motions[0].Sample(now.Time, MatchPhase::DeadBall, {}, now.Frames[0], false, std::nullopt));
}

TEST(TeamInteraction, TheLiberoSlapsHandsAtTheSideline) {
    for (const bool walkedByTheMatch : {false, true}) {
        Break now(walkedByTheMatch);
        // The exchange needs a budget, since it is published after the rally has ended and
        // competes with the losers' reaction for the same break.
        now.Budget = 9.0f;
        now.EndRally(TeamSide::Far);
        now.ExchangeLibero();
        float slap = 0.0f;
        now.Until([&] {
            for (const auto& frame : now.Frames) slap = std::max(slap, frame.ContactWeight);
            // Nobody is running before the first frame, so without the wait of one second this
            // would hold at once and no slap would be seen.
            return now.Time > 11.0f && now.Everybody(false);
        });
        EXPECT_EQ(slap, walkedByTheMatch ? 0.0f : 1.0f);
        // Tells an exchange that has finished from a wait that ran out of time.
        EXPECT_TRUE(now.Everybody(false));
    }
}

TEST(TeamInteraction, AMatchGoesThroughAllStyles) {
    std::set<std::int32_t> seen;
    for (std::int32_t rally = 0; rally < 5; ++rally) {
        Break now;
        // Both -1 and 5 lie just outside the styles 0 to 4. Each round starts with a new Break, so
        // nothing is remembered, and the rally numbers 0 to 4 still have to lead to five different
        // styles.
        now.EndRally(TeamSide::Near, rally == 2 ? 5 : -1, std::nullopt, rally);
        now.Draw();
        seen.insert(now.Frames[0].Style);
        EXPECT_EQ(now.Frames[0].Style == 0, rally == 0);
    }
    EXPECT_EQ(seen.size(), 5u);
}

} // namespace
} // namespace presentation
