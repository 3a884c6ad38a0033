/*
 * Checks the clocks that turn game time and covered ground into a position in an animation clip:
 * blocks fitted to a running action, a step that restarts while it is still fading, and phrases
 * played between two gaits. The fixture keeps one body, one request and one action, and its
 * helpers pack them into the frames that the tests feed to a clock in order of time. The last two
 * tests need no body and call the travel filter and the run rule directly.
 */
#include <gtest/gtest.h>

#include "presentation/imported_athlete/ClipPlayback.h"
#include "presentation/imported_athlete/motion/BlockClock.h"
#include "presentation/imported_athlete/motion/GaitPhrases.h"
#include "presentation/imported_athlete/motion/TravelStartStop.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using enum ImportedMotion;
using Action = gameplay::AthleteActionKind;

constexpr float Step = 1.0f / 60.0f;

struct MotionClocks : testing::Test {
    Headless Program;
    ImportedBody Body{engine::Node::Create("Spot"), ImportedAthleteLibrary::LoadWithVariants(), {}};
    SampleRequest Ask;
    gameplay::AthleteAction Running;

    BodyFrame Frame(float time) {
        BodyFrame frame{Ask, Body};
        frame.Time = time;
        frame.Dt = Step;
        return frame;
    }
    // Time and elapsed are separate so that a clip can join an action late: time 0 with elapsed
    // 0.3 begins 0.3 seconds into the block. The frame points at the fixture's own Running, so a
    // changed Identity reaches the clock.
    BodyFrame Blocking(float time, float elapsed) {
        BodyFrame frame = Frame(time);
        Running.Profile = &gameplay::AthleteActionProfiles::Get(Action::Block);
        frame.Protected = &Running;
        frame.Elapsed = elapsed;
        return frame;
    }
    const MotionRecord& Take(ImportedMotion kind) const { return *Body.Library->FindExact(kind); }
};

TEST_F(MotionClocks, ABlockMeetsTheBallAndLandsWithItsActionHoweverLateItBegins) {
    const auto& profile = gameplay::AthleteActionProfiles::Get(Action::Block);
    for (const ImportedMotion kind : {Block, BlockReaction})
        for (const float start : {0.0f, profile.Takeoff * 0.6f, profile.Takeoff - 0.01f}) {
            const MotionRecord& take = Take(kind);
            BlockClock clock;
            // Running is the same object in all cases; the new identity is what makes it another
            // action.
            Running.Identity++;
            float last = clock.Source(Blocking(0.0f, start), take);
            for (float elapsed = start; elapsed < profile.Release; elapsed += Step) {
                const float source = clock.Source(Blocking(elapsed, elapsed), take);
                EXPECT_GE(source, last) << "it never runs back";
                last = source;
            }
            // Asked of the same clock after its run, so the answers belong to this late start.
            // Takeoff may be off by 0.076 seconds, but contact and landing must fit within a
            // thousandth.
            const auto at = [&](float elapsed) { return *clock.SourceAt(take, Running, elapsed); };
            EXPECT_NEAR(at(profile.Takeoff), take.TakeoffTime, 0.076f) << NameOf(kind) << start;
            EXPECT_NEAR(at(profile.Contact), take.ContactTime, 0.001f);
            EXPECT_NEAR(at(profile.Landing), take.LandingTime, 0.001f);
        }
}

TEST_F(MotionClocks, ABlockerWhoIsReadyGoesOnIntoHisBlock) {
    const auto& profile = gameplay::AthleteActionProfiles::Get(Action::Block);
    const float begins = profile.Contact - profile.GameplayContactLead;
    BlockClock clock;
    float time = 0.0f, last = 0.0f;
    // The lead shrinks by 1/60 from 0.2, so the clip is led in for about twelve frames. Time and
    // last carry over into the next loop, where the first frame of the real block is measured
    // against the last one before it.
    for (float lead = 0.2f; lead > 0.0f; lead -= Step, time += Step)
        last = clock.PreSource(Frame(time), Take(Block), lead);
    for (int i = 0; i < 20; ++i, time += Step) {
        const float source = clock.Source(Blocking(time, begins + static_cast<float>(i) * Step), Take(Block));
        EXPECT_GE(source, last - 0.001f);
        // A clip at normal speed moves about 0.017 seconds a frame, so this allows nearly five
        // times that speed but no jump.
        EXPECT_LT(source - last, 0.08f) << "frame " << i;
        last = source;
    }
}

/// The clip would run back through the whole step within a tenth of a second.
TEST_F(MotionClocks, AStepThatBeginsAnewWhileItIsStillSeenFadesBesideItself) {
    ClipPlayback clips(*Body.Library);
    float time = 0.0f;
    const auto play = [&](ImportedMotion motion, float progress) {
        Ask.Motion = motion;
        Ask.ActionProgress = progress;
        BodyFrame frame = Frame(time += Step);
        clips.Step(frame);
        return frame.Source;
    };
    float left = 0.0f;
    for (float progress = 0.0f; progress < 0.95f; progress += 0.02f) left = play(BlockSwingRight, progress);
    for (int i = 0; i < 3; ++i) play(BlockPosture, 0.0f);
    const auto seen = [&] {
        const auto slot =
            std::ranges::find(Body.Mixer.Body, Take(BlockSwingRight).Clip, &engine::PoseMixer::Slot::Clip);
        return slot->Time;
    };
    for (int i = 0; i < 5; ++i) {
        const float source = play(BlockSwingRight, 0.0f);
        EXPECT_EQ(seen(), source);
        // The clip's slot is back at the new source while the splice stays at or past the place
        // where the first swing was left, so both passes are in the mix.
        EXPECT_GE(Body.Mixer.Splice.Time, left) << "the last step goes on";
    }
    for (int i = 0; i < 30; ++i) play(BlockSwingRight, 0.0f);
    EXPECT_EQ(Body.Mixer.Splice.Weight, 0.0f);
}

TEST_F(MotionClocks, ABodyStepsIntoAndOutOfARun) {
    struct Change {
        ImportedMotion From, To;
        std::optional<ImportedMotion> Phrase;
        SampleRequest Ask = {};
    };
    const Change changes[] = {
        {Ready, Sprint, SprintStart},
        {Idle, Walk, WalkStart},
        {Idle, Walk, SprintStart, {.RunAhead = true}},
        {Walk, Ready, WalkStop},
        {Sprint, Ready, SprintStop},
        {Sprint, Ready, std::nullopt, {.Pivoting = true}},
        {Sprint, Ready, std::nullopt, {.Settle = true}},
        {Ready, BlockPosture, BlockPostureIn},
        {BlockPosture, Ready, BlockPostureOut},
        {Left, Ready, std::nullopt},
    };
    // New phrases and a wholly replaced Ask keep one row from touching the next. The first Step
    // sets the gait to leave, the second makes the change: Idle to Walk gives WalkStart, but
    // SprintStart once RunAhead is set.
    for (const Change& change : changes) {
        GaitPhrases phrases;
        Ask = change.Ask;
        phrases.Step(Frame(0.0f), change.From);
        phrases.Step(Frame(5.0f), change.To);
        EXPECT_EQ(phrases.Playing(), change.Phrase) << NameOf(change.From) << " to " << NameOf(change.To);
    }
}

TEST_F(MotionClocks, AStartFollowsTheGroundThatIsCoveredAndWaitsWithTheBody) {
    GaitPhrases phrases;
    phrases.Step(Frame(0.0f), Ready);
    float source = 0.0f, time = 1.0f;
    // The ground is scaled by the body's reach, so the numbers below do not hang on its size.
    // Returns whether the phrase ended in this frame; source keeps its last value once nothing
    // plays.
    const auto go = [&](float metres) {
        BodyFrame frame = Frame(time += Step);
        frame.Travelled = metres * Body.ReachScale;
        const bool ended = phrases.Step(frame, Walk);
        if (phrases.Playing()) source = phrases.Source(frame, Take(WalkStart)) - Take(WalkStart).SegmentBegin;
        return ended;
    };
    for (int i = 0; i < 10; ++i) go(0.05f);
    EXPECT_NEAR(source, 0.82f, 0.001f);
    go(0.0f);
    EXPECT_NEAR(source, 0.82f, 0.001f);
    // Ten steps of 0.05 came before, so these fourteen reach 1.2 metres with the phrase still
    // going, and the next one ends it at 1.25.
    for (int i = 0; i < 14; ++i) EXPECT_FALSE(go(0.05f));
    EXPECT_TRUE(go(0.05f)) << "the next stride begins anew";
}

TEST(TravelStartStop, LeavesOutSmallMovesAndBridgesShortPauses) {
    TravelStartStop filter;
    EXPECT_EQ(filter.Step(Forward, 9.0f, {0.2f, 0.25f}), Ready);
    EXPECT_EQ(filter.Step(Forward, 9.9f, {0.2f, 0.35f}), Forward);
    // Idle is held back at 10.0 and 10.1 and let through at 10.15. The small move at 10.2 is then
    // refused like the first one, as there is no travel left to bridge.
    EXPECT_EQ(filter.Step(Idle, 10.0f, {}), Forward);
    EXPECT_EQ(filter.Step(Idle, 10.1f, {}), Forward);
    EXPECT_EQ(filter.Step(Idle, 10.15f, {}), Idle);
    EXPECT_EQ(filter.Step(Forward, 10.2f, {0.2f, 0.25f}), Ready) << "it has stopped";
}

TEST(TravelStartStop, AWayMustBeLongEnoughToRun) {
    EXPECT_TRUE(IsRun(2.0f, 8.0f, 4.0f, 4.0f));
    EXPECT_FALSE(IsRun(1.9f, 8.0f, 4.0f, 4.0f));
    EXPECT_FALSE(IsRun(2.0f, 2.5f, 4.0f, 4.0f));
    EXPECT_FALSE(IsRun(2.0f, 8.0f, 4.0f, 0.0f));
}

} // namespace
} // namespace presentation
