/*
 * Checks the shipped motions against what the simulation assumes of them. The fixture loads the
 * library with moods and builds one Figure for each of the four bodies; a test poses a Figure at
 * some time of a clip and then reads its bones. Positions are mostly taken relative to the floor
 * under the hips. The rest compares marks, support curves and lengths without posing anything.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <set>

#include "gameplay/physics/Athlete.h"
#include "presentation/body/GetUpTiming.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"
#include "tools/harness/Headless.h"
#include "tools/strips/Meeting.h"

namespace presentation {
namespace {

using enum ImportedMotion;
using engine::HumanBone;
using engine::Up;
using engine::Vec3;
using Library = ImportedAthleteLibrary;

// A reference height in metres: clips must begin with the hips above 0.8 of it, that is 0.912.
constexpr float StandingHips = 1.14f;

// Strong and Female must describe the model in Body, because they choose the support curves. Body
// keeps its last pose, so At and UnderHips answer for the latest call of Pose.
struct Figure {
    Mannequin Body;
    bool Strong, Female;

    const BodySupport& Support(const MotionRecord& motion) const { return motion.SupportFor(Strong, Female); }
    Vec3 At(HumanBone bone) const { return Body.Bone(bone).Position(); }

    /// On the floor, and with the hips wherever the clip has carried them.
    void Pose(const MotionRecord& motion, float time) {
        Body.Root().SetPosition(Up * Support(motion).RootOffset.At(time));
        Body.Pose(motion.Clip, time);
    }
    // Subtracting this removes the travel along the floor but keeps the height of what is
    // measured.
    Vec3 UnderHips() const { return {At(HumanBone::Hips).X, 0.0f, At(HumanBone::Hips).Z}; }
};

// Program is declared first, so it exists before the library is loaded and outlives both the
// library and the figures.
struct Motions : testing::Test {
    Headless Program;
    Library::Ptr Shipped = Library::LoadWithMoods();
    std::vector<Figure> Figures;

    void SetUp() override {
        // A fatal failure here keeps the test body from running, so the bodies may rely on a valid
        // library and four figures.
        ASSERT_TRUE(Shipped && Shipped->IsValid());
        // The regular male body has to stay first: tests that need a single body take the front
        // one.
        Figures.push_back({Mannequin(*Shipped->Model), false, false});
        Figures.push_back({Mannequin(*Shipped->StrongModel), true, false});
        Figures.push_back({Mannequin(*Shipped->FemaleModel), false, true});
        Figures.push_back({Mannequin(*Shipped->FemaleStrongModel), true, true});
    }

    // The reference points into Shipped and lives as long as the fixture. A missing motion throws
    // with its name.
    const MotionRecord& Of(ImportedMotion kind) const {
        if (const MotionRecord* motion = Shipped->FindExact(kind)) return *motion;
        throw std::out_of_range("the library has no " + std::string(NameOf(kind)));
    }
};

TEST_F(Motions, AllAreThereAndAMatchLoadsNoMoodsButItsGestures) {
    const auto match = Library::LoadWithGestures();
    // The moods that a match has to load all the same.
    const std::set takes{Victory, VictoryOther, Excited, FlexCheer, DanceHipHop};
    for (int number = 0; number < ImportedMotionCount; ++number) {
        const auto kind = static_cast<ImportedMotion>(number);
        EXPECT_TRUE(Shipped->FindExact(kind)) << NameOf(kind);
        // Compares two truths, so both directions are tested: a motion is absent from the match
        // exactly when it is a mood outside takes.
        EXPECT_EQ(match->FindExact(kind) == nullptr, Library::IsMood(kind) && !takes.contains(kind)) << NameOf(kind);
    }
    std::uintmax_t bytes = 0;
    for (const auto& file : std::filesystem::directory_iterator("assets/Athlete/Motions")) bytes += file.file_size();
    EXPECT_LT(bytes, 5'000'000u);
}

TEST_F(Motions, EveryTakeOfAnActionKeepsTheSimulationsTimes) {
    using gameplay::AthleteActionKind;
    // Starts at 1, leaving out the action with value 0, and ends with KnockedDown; an action added
    // after that would not be covered.
    for (int number = 1; number <= static_cast<int>(AthleteActionKind::KnockedDown); ++number) {
        const auto& profile = gameplay::AthleteActionProfiles::Get(static_cast<AthleteActionKind>(number));
        const ImportedMotion own = Of(Library::ActionMotion(profile.Kind)).Kind;
        for (const MotionRecord& motion : Shipped->Motions) {
            // Variants are held to the same times as the action's own motion, since either may be
            // played for it.
            if (motion.Kind != own && !Library::IsVariantOf(motion.Kind, own)) continue;
            SCOPED_TRACE(NameOf(motion.Kind));
            const std::pair<float, float> marks[] = {
                {motion.ContactTime, profile.Contact},         {motion.FollowThroughEnd, profile.FollowThroughEnd},
                {motion.TakeoffTime, profile.Takeoff},         {motion.LandingTime, profile.Landing},
                {motion.TossReleaseTime, profile.TossRelease},
            };
            // Marks are in clip time, the profile's in time since the action began. A mark of 1.2
            // in a segment from 0.4 has to match 0.8. A negative mark means there is none and is
            // compared unshifted, so the profile must have the same negative value.
            for (const auto& [mark, wanted] : marks)
                EXPECT_NEAR(mark < 0.0f ? mark : mark - motion.SegmentBegin, wanted, 0.001f);
            EXPECT_NEAR(motion.PlaybackDuration(), profile.Release, 0.001f);
            EXPECT_FALSE(motion.Loop);
        }
    }
}

TEST_F(Motions, CheersLastAsLongAsTheyAreShown) {
    EXPECT_NEAR(Of(Celebrate).Clip->Length(), 1.667f, 0.001f);
    // Seconds for which each cheer is on show. The clip may be longer but not shorter, or it would
    // run out while still shown.
    const std::pair<ImportedMotion, float> shownUntil[] = {
        {Victory, 3.0f},     {VictoryOther, 2.35f}, {HappyGesture, 1.25f}, {Excited, 2.4f},
        {FlexCheer, 3.4f},   {Cheering, 2.4f},      {Battlecry, 1.9f},     {SpinCheer, 1.8f},
        {DanceHipHop, 3.0f}, {DanceTwist, 4.4f},    {DanceSwing, 4.2f},
    };
    for (const auto& [kind, seconds] : shownUntil) {
        EXPECT_GE(Of(kind).Clip->Length(), seconds) << NameOf(kind);
        EXPECT_FALSE(Of(kind).Loop) << "a loop would not play from its window: " << NameOf(kind);
    }
}

TEST_F(Motions, EveryBodyMeetsTheBallWhereTheSimulationHasIt) {
    for (const MotionRecord& motion : Shipped->Motions) {
        // Motions without a meeting have no ball to touch and are passed over.
        const auto meeting = Meeting::Of(motion.Kind);
        if (!meeting) continue;
        for (Figure& figure : Figures) {
            figure.Pose(motion, motion.ContactTime);
            // The meeting point is given relative to the floor beneath the hips, so the found one
            // is brought to the same origin. Ten centimetres of error are allowed, for all four
            // bodies.
            const Vec3 found = Meeting::Locate(meeting->With, figure.Body) - figure.UnderHips();
            EXPECT_LT(Vec3::Distance(found, meeting->Point), 0.1f) << NameOf(motion.Kind) << figure.Female;
        }
    }
}

TEST_F(Motions, JumpsLeaveAndMeetTheFloorAtTheirMarks) {
    for (const MotionRecord& motion : Shipped->Motions) {
        // A negative takeoff marks a motion that does not jump.
        if (motion.TakeoffTime < 0.0f) continue;
        SCOPED_TRACE(NameOf(motion.Kind));
        for (const Figure& figure : Figures) {
            const engine::Curve& offset = figure.Support(motion).RootOffset;
            // Just outside the flight the offset is nearly nothing. For a takeoff at 0.5 this
            // looks at 0.48, and the next loop at 0.56.
            for (const float down : {motion.TakeoffTime - 0.02f, motion.LandingTime + 0.02f})
                EXPECT_NEAR(offset.At(down), 0.0f, 0.035f);
            // In the air the offset lowers the root by more than five centimetres, taking out
            // height that the clip itself contains.
            for (const float up : {motion.TakeoffTime + 0.06f, motion.LandingTime - 0.06f})
                EXPECT_LT(offset.At(up), -0.05f);
        }
    }
}

TEST_F(Motions, StartsCoverTheGroundEntryByEntry) {
    // Metres covered by the hips at steps of a fifteenth of a second. Entry 3 of SprintStart means
    // 0.267 m after 0.2 s; the last, entry 14, lies at 0.933 s, just beyond the 0.9 s of playback.
    const std::pair<ImportedMotion, std::vector<float>> starts[] = {
        {SprintStart,
         {0, 0.067f, 0.157f, 0.267f, 0.377f, 0.517f, 0.693f, 0.894f, 1.075f, 1.306f, 1.558f, 1.836f, 1.966f, 2.263f,
          2.413f}},
        {WalkStart, {0,      0.001f, 0.003f, 0.008f, 0.03f, 0.055f, 0.096f, 0.151f, 0.197f, 0.248f,
                     0.314f, 0.385f, 0.469f, 0.571f, 0.68f, 0.79f,  0.885f, 1.022f, 1.154f, 1.22f}},
    };
    EXPECT_NEAR(Of(SprintStart).PlaybackDuration(), 0.9f, 0.001f);
    EXPECT_NEAR(Of(WalkStart).PlaybackDuration(), 1.233f, 0.001f);
    Figure& figure = Figures.front();
    for (const auto& [kind, distances] : starts) {
        const MotionRecord& motion = Of(kind);
        figure.Pose(motion, motion.SegmentBegin);
        // The clip need not begin at the origin, so distances count from the hips at the segment's
        // start.
        const float from = figure.UnderHips().Z;
        for (std::size_t i = 0; i < distances.size(); ++i) {
            // SourceTime turns time since the start of playback into clip time, which is what Pose
            // needs.
            figure.Pose(motion, motion.SourceTime(static_cast<float>(i) / 15.0f));
            EXPECT_NEAR(figure.UnderHips().Z - from, distances[i], 0.005f) << NameOf(kind) << " entry " << i;
        }
    }
}

TEST_F(Motions, TheJumpServeRunsAndTossesAsTheSimulationDoes) {
    const MotionRecord& motion = Of(JumpServe);
    for (float time = 1.0f; time <= motion.TakeoffTime; time += 0.1f)
        EXPECT_NEAR(motion.RegularSupport.Run.At(time), gameplay::Athlete::JumpServeHips(time), 0.03f) << time;
    for (Figure& figure : Figures) {
        // The toss leaves the hand 0.98 s before contact. The stored release point must be where
        // the right hand then is, relative to the floor under the hips, for each body.
        figure.Pose(motion, motion.ContactTime - 0.98f);
        const Vec3 hand = figure.At(HumanBone::RightHand) - figure.UnderHips();
        EXPECT_LT(Vec3::Distance(hand, figure.Support(motion).TossReleaseHand), 0.02f);
    }
}

TEST_F(Motions, TheDiveLiesStillAcrossItsCutAndThenStands) {
    const MotionRecord& dive = Of(Dive);
    EXPECT_TRUE(dive.TrimmedDive());
    // Compares pointers: both motions must share one clip, not two of equal content.
    EXPECT_EQ(Of(Recovery).Clip, dive.Clip);
    EXPECT_NEAR(dive.Clip->Length(), 10.3f, 0.001f);
    const engine::Curve& hips = dive.RegularSupport.HipHeight;
    // The hips are low at the splice, still below 0.88 of their first height at 8.7 s, and back
    // above 0.93 of it at StandingSource. Moving one of these times means looking at the curve
    // again.
    EXPECT_LT(hips.At(DiveGetUp::Splice), 0.25f);
    EXPECT_LT(hips.At(8.7f), 0.88f * hips.At(0.0f));
    EXPECT_GT(hips.At(DiveGetUp::StandingSource), 0.93f * hips.At(0.0f));

    Figure& figure = Figures.front();
    for (const HumanBone bone : {HumanBone::Head, HumanBone::LeftHand, HumanBone::RightLowerArm, HumanBone::LeftToes}) {
        figure.Pose(dive, DiveGetUp::Splice);
        const Vec3 lying = figure.At(bone);
        // Playback may jump from Splice to RiseFrom because the body lies the same at both. Four
        // bones spread over the body may differ by less than a centimetre.
        figure.Pose(dive, DiveGetUp::RiseFrom);
        EXPECT_LT(Vec3::Distance(figure.At(bone), lying), 0.01f) << engine::NameInFiles(bone);
    }
}

TEST_F(Motions, CurvesBelongToTheirBodyAndClipsBeginStanding) {
    for (const MotionRecord& motion : Shipped->Motions) {
        SCOPED_TRACE(NameOf(motion.Kind));
        // A loop has to start at the beginning of its clip; motions that do not loop may start
        // anywhere.
        EXPECT_TRUE(!motion.Loop || motion.SegmentBegin == 0.0f);
        for (Figure& figure : Figures) {
            const BodySupport& support = figure.Support(motion);
            ASSERT_FALSE(support.HipHeight.Keys.empty());
            EXPECT_GT(support.HipHeight.Keys.front().Value, 0.8f * StandingHips);
            for (float time = 0.0f; time < motion.Clip->Length(); time += 0.1f) {
                figure.Pose(motion, time);
                // Pose moves the root by RootOffset, so the posed hips stand at the sum of both
                // curves. Curves taken from another body would show up here as a difference of
                // more than a centimetre.
                const float hips = support.HipHeight.At(time) + support.RootOffset.At(time);
                ASSERT_NEAR(figure.At(HumanBone::Hips).Y, hips, 0.01f) << time;
                // Neither foot's toe joint may come within a centimetre of the floor, or sink
                // through it.
                ASSERT_GT(std::min(figure.At(HumanBone::LeftToes).Y, figure.At(HumanBone::RightToes).Y), 0.01f) << time;
            }
        }
    }
}

TEST_F(Motions, AGaitAtItsStrideKeepsItsPlantedFootInPlace) {
    // The heading in degrees towards which each gait travels, 0 being forward and positive ones to
    // the right.
    const std::pair<ImportedMotion, float> headings[] = {
        {Walk, 0},        {Jog, 0},    {Sprint, 0},      {Forward, 0}, {ForwardRight, 45}, {Right, 90},
        {BackRight, 135}, {Back, 180}, {BackLeft, -135}, {Left, -90},  {ForwardLeft, -45},
    };
    for (const auto& [kind, heading] : headings) {
        const MotionRecord& motion = Of(kind);
        SCOPED_TRACE(NameOf(kind));
        EXPECT_TRUE(motion.Loop);
        for (Figure& figure : Figures) {
            const BodySupport& support = figure.Support(motion);
            // Turns one whole cycle's travel, which lies along Z, to the gait's heading.
            const Vec3 stride = engine::Quaternion::Euler(0.0f, heading, 0.0f) * Vec3{0.0f, 0.0f, support.StrideMeters};
            const auto toesAt = [&](float phase) {
                figure.Pose(motion, phase * motion.Clip->Length());
                // Adds the ground covered so far to a foot measured under pinned hips. With a
                // stride of 1.5 m the body goes 0.18 m between phases 0.1 and 0.22, so the foot
                // must slip back by as much, to 2.5 cm, to stay in place.
                return figure.At(HumanBone::LeftToes) - figure.UnderHips() + stride * phase;
            };
            // All gaits share one phase, in which the left foot lands at 0.
            EXPECT_GT(support.LeftPlant.At(0.1f * motion.Clip->Length()), 0.5f);
            EXPECT_LT(support.LeftPlant.At(0.75f * motion.Clip->Length()), 0.5f);
            EXPECT_LT(Vec3::Distance(toesAt(0.1f), toesAt(0.22f)), 0.025f);
        }
    }
}

TEST_F(Motions, WhatIsPlayedOnTheSpotKeepsItsPlantedFeetStillUnderPinnedHips) {
    for (const ImportedMotion kind : {Ready, Receive, Set, Spike, Tip, Block, Serve, Landing, DigPlatform, DigStepLeft,
                                      DigStepForwardRight, SprintStop, HitByBall, FallBack, Celebrate}) {
        const MotionRecord& motion = Of(kind);
        for (Figure& figure : Figures) {
            Vec3 planted;
            bool stood = false;
            for (float time = 0.0f; time < motion.SegmentEnd; time += 1.0f / 30.0f) {
                figure.Pose(motion, time);
                const Vec3 toes = figure.At(HumanBone::LeftToes) - figure.UnderHips();
                // Standing takes both a nearly full plant value and toes close to the floor, so a
                // foot that is just landing or lifting is not held to its place.
                const bool stands = figure.Support(motion).LeftPlant.At(time) >= 0.9f && toes.Y <= 0.037f;
                // The reference is renewed until the foot stands and then kept from its first
                // standing frame. Slow drift therefore adds up against the limit of 7 cm instead
                // of hiding in small steps. While the foot is in the air the distance is 0.
                if (!stands || !stood) planted = toes;
                stood = stands;
                ASSERT_LT(Vec3::Distance(toes, planted), 0.07f) << NameOf(kind) << " at " << time;
            }
        }
    }
}

TEST_F(Motions, RunInsAndBlockStepsOnlyEverGoOn) {
    // Requires movement in one direction, allowing 3 mm back per step of 0.02 s, and returns the
    // whole distance. A sign of -1 makes leftward travel positive.
    const auto travel = [](const engine::Curve& curve, float until, float sign) {
        for (float time = 0.0f; time < until; time += 0.02f)
            EXPECT_GE(sign * (curve.At(time + 0.02f) - curve.At(time)), -0.003f) << time;
        return sign * (curve.At(until) - curve.At(0.0f));
    };
    for (const Figure& figure : Figures) {
        for (const ImportedMotion kind : {SpikeForward, FakeJump})
            EXPECT_GT(travel(figure.Support(Of(kind)).Run, Of(kind).TakeoffTime, 1.0f), 3.0f) << NameOf(kind);
        for (const MotionRecord& step : Shipped->Motions) {
            if (!Library::IsBlockStep(step.Kind)) continue;
            const bool right = NameOf(step.Kind).ends_with("Right");
            const float metres = travel(figure.Support(step).LateralTravel, step.SegmentEnd, right ? 1.0f : -1.0f);
            // Closes the circle: the distance measured from a step's own curve must lead
            // BlockStepFor back to that step. Two steps of nearly equal length on one side could
            // break this.
            EXPECT_EQ(Shipped->BlockStepFor(metres, right), step.Kind);
        }
    }
}

} // namespace
} // namespace presentation
