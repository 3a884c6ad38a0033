/*
 * Checks the solvers that correct a body after its clip has posed it: legs, hands on the ball, and
 * distance from the net and from team mates. The fixture's Pose plays the part of the animation:
 * it sets the bones afresh from a clip, moves its clock on by one frame and returns the frame that
 * a solver works on. Solvers with a memory are kept over many such frames, so the tests see how
 * they ease in and out; for a touch, a fresh Reach gets a single frame. The outcome is measured on
 * bones or on the skin.
 */
#include <gtest/gtest.h>

#include "gameplay/core/CourtGeometry.h"
#include "presentation/imported_athlete/limbs/Feet.h"
#include "presentation/imported_athlete/limbs/LimbSolvers.h"
#include "presentation/imported_athlete/limbs/NetClearance.h"
#include "presentation/imported_athlete/limbs/PartnerClearance.h"
#include "presentation/imported_athlete/limbs/Reach.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using engine::Quaternion;
using engine::Vec3;
using gameplay::ContactStance;
using Action = gameplay::AthleteActionKind;
using enum ImportedMotion;

constexpr float Step = 1.0f / 60.0f;

/// A bare body that is posed as a clip has it, frame by frame.
struct Limbs : testing::Test {
    Headless Program;
    // Stands before Body, which is built on it.
    engine::Node& Spot = engine::Node::Create("Spot");
    ImportedBody Body{Spot, ImportedAthleteLibrary::LoadWithVariants(), {}};
    // Lasts from one Pose to the next, so a test sets what it needs once and changes it as it
    // goes.
    SampleRequest Ask;
    float Time = 0.0f;

    // Every call writes the pose anew, so whatever a solver did to the bones in the last frame is
    // gone and has to be done again.
    BodyFrame Pose(ImportedMotion kind, float source) {
        const MotionRecord& motion = *Body.Library->FindExact(kind);
        const engine::Rig& rig = Body.Mixer.Rig();
        rig.Take(motion.Clip->Sample(source, rig.Rest()));
        Body.Root.SetLocal({}, Ask.Facing);
        // Puts the hips straight above the root and keeps only their height, so the clip cannot
        // carry the body away from its spot.
        Body.Hips.SetPosition(Body.Root.ToWorld({0.0f, Body.Root.ToLocal(Body.Hips.Position()).Y, 0.0f}));
        // The lift measured for this motion is scaled to the size of the body; the height of a
        // jump comes on top as it is.
        Body.Move(engine::Up * (Body.Support(motion).RootOffset.At(source) * Body.ReachScale + Ask.Air));
        Time += Step;
        Ask.Time = Time;
        BodyFrame frame{Ask, Body};
        frame.Time = Time;
        frame.Dt = Step;
        frame.Playing = &motion;
        frame.Source = source;
        if (Ask.Action) frame.Elapsed = Ask.ActionElapsed.value_or(0.0f);
        return frame;
    }
    BodyFrame Pose(ImportedMotion kind) { return Pose(kind, Body.Library->FindExact(kind)->ContactTime); }

    /// Metres from the skin of both arms to the surface of a ball of that radius.
    float Gap(Vec3 ball, float radius = gameplay::CourtGeometry::BallRadius) const {
        using enum engine::HumanBone;
        SkinnedContactSurface skin(Body.Model.GetAllBelow<engine::SkinnedMeshRenderer>(),
                                   {Body.Bone(LeftHand), Body.Bone(RightHand), Body.Bone(LeftLowerArm),
                                    Body.Bone(RightLowerArm), Body.Bone(RightMiddle3)});
        // The surface has to be brought up to the bones as they are now, after the solver has
        // moved them.
        skin.Update();
        // Stays infinite when no point is found on either arm, so that a missing arm fails the
        // test.
        float nearest = std::numeric_limits<float>::infinity();
        for (const bool left : {true, false}) {
            Vec3 at;
            if (skin.Closest(ball, left, true, at, Action::Receive))
                nearest = std::min(nearest, Vec3::Distance(at, ball));
        }
        // Counts both ways: a hand 1 cm inside the ball is as far off as one 1 cm above it.
        return std::abs(nearest - radius);
    }
};

TEST_F(Limbs, AFootGoesToItsPlaceAndKeepsItsTurn) {
    Pose(Ready);
    const Quaternion turn = Body.Foot(true).Rotation();
    const Vec3 place = Body.Foot(true).Position() + Vec3{-0.1f, 0.05f, 0.15f};
    SolveLeg(Body, true, place);
    EXPECT_LT(Vec3::Distance(Body.Foot(true).Position(), place), 0.001f);
    EXPECT_LT(Quaternion::Angle(Body.Foot(true).Rotation(), turn), 0.1f);

    // Taken after the left foot was moved. The hips then go down 5 cm and forward 10 cm, and the
    // right foot must not go with them.
    const Footing feet = Footing::Of(Body);
    DrawBack(Body, {0.0f, -0.05f, 0.1f}, feet);
    EXPECT_LT(Vec3::Distance(Body.Foot(false).Position(), feet.Right), 0.001f);
}

TEST_F(Limbs, EveryTouchFromTheFloorLiesOnTheBall) {
    struct Touch {
        ImportedMotion Motion;
        Action Kind;
        gameplay::StanceVariant Variant = {};
    };
    const Touch touches[] = {
        {Receive, Action::Receive},
        {Set, Action::Set},
        {Dive, Action::Dive},
        {Pancake, Action::Dive, {.Pancake = true}},
        {Dig, Action::Dig},
        {DigLeft, Action::Dig, {.Lunge = -1}},
        {DigRight, Action::Dig, {.Lunge = 1}},
        {DigPlatform, Action::Dig, {.Platform = true}},
        {DigAbsorb, Action::Dig, {.Platform = true, .Stand = ContactStance::StandAbsorb}},
        {DigStepLeft, Action::Dig, {.Platform = true, .Stand = ContactStance::StandLeft}},
        {DigStepRight, Action::Dig, {.Platform = true, .Stand = ContactStance::StandRight}},
        {DigStepForwardLeft, Action::Dig, {.Platform = true, .Stand = ContactStance::StandForwardLeft}},
        {DigStepForwardRight, Action::Dig, {.Platform = true, .Stand = ContactStance::StandForwardRight}},
    };
    gameplay::AthleteAction action;
    Ask.Action = &action;
    // Full weight and a relative time of 0 stand for the very moment of contact, and Pose takes
    // the clip at its contact time to match.
    Ask.ContactWeight = 1.0f;
    Ask.ContactRelativeTime = 0.0f;
    for (const Touch& touch : touches)
        for (const Vec3 off :
             {Vec3{}, Vec3{0.06f, 0.0f, 0.0f}, Vec3{-0.06f, 0.05f, 0.05f}, Vec3{0.0f, -0.03f, -0.07f}}) {
            const Vec3 effector = ContactStance::Effector(touch.Kind, Body.Order.StandingReach, touch.Variant);
            // The ball rests on the point where the stance has the hands, then is moved a few
            // centimetres aside, so that the arms have something to correct.
            Vec3 ball = effector + engine::Up * gameplay::CourtGeometry::BallRadius + off;
            // Keeps the low balls of dives above the floor: the centre is never lower than the
            // radius plus 3.5 cm.
            ball.Y = std::max(ball.Y, gameplay::CourtGeometry::BallRadius + 0.035f);
            // A new identity makes each ball an action of its own, though the same object is used
            // again.
            action.Identity++;
            action.Profile = &gameplay::AthleteActionProfiles::Get(touch.Kind);
            action.ContactStance.emplace(touch.Kind, Body.Order.StandingReach, ball, engine::Forward, touch.Variant);
            Ask.ContactBall = ball;
            Reach reach;
            reach.MeetOnTheFloor(Pose(touch.Motion));
            EXPECT_LT(Gap(ball), 0.02f) << NameOf(touch.Motion) << " " << off.ToString();
        }
}

/// As somebody who has just run there.
TEST_F(Limbs, ASetterWhoIsStillLowRisesToTheBall) {
    gameplay::AthleteAction action;
    action.Identity = 1;
    action.Profile = &gameplay::AthleteActionProfiles::Get(Action::Set);
    Ask.Action = &action;
    Ask.ContactWeight = 1.0f;
    Ask.ContactRelativeTime = 0.0f;
    const Vec3 ball = ContactStance::Effector(Action::Set, Body.Order.StandingReach, gameplay::StanceVariant{}) +
                      engine::Up * gameplay::CourtGeometry::BallRadius;
    action.ContactStance.emplace(Action::Set, Body.Order.StandingReach, ball, engine::Forward,
                                 gameplay::StanceVariant{});
    Ask.ContactBall = ball;
    // The order matters: the frame and the feet are taken from the clip's pose, and only then is
    // the body lowered by 25 cm. The reach has to make up for that while the feet stay where they
    // were.
    const BodyFrame frame = Pose(Set);
    const Footing feet = Footing::Of(Body);
    DrawBack(Body, {0.0f, -0.25f, 0.0f}, feet);
    Reach reach;
    reach.MeetOnTheFloor(frame);
    EXPECT_LT(Gap(ball), 0.02f);
    EXPECT_LT(Vec3::Distance(Footing::Of(Body).Left, feet.Left), 0.01f);
}

TEST_F(Limbs, EveryBlowLiesOnTheBallAsItIsDrawn) {
    const std::pair<ImportedMotion, Action> blows[] = {{Serve, Action::Serve},
                                                       {JumpServe, Action::JumpServe},
                                                       {Spike, Action::Spike},
                                                       {SpikeForward, Action::Spike},
                                                       {Tip, Action::Tip}};
    constexpr float DrawnRadius = 0.168f;
    gameplay::AthleteAction action;
    Ask.Action = &action;
    Ask.ContactWeight = 1.0f;
    Ask.ContactRelativeTime = 0.0f;
    Ask.JumpServeOnPalm = true;
    Ask.Air = 0.5f;
    for (const auto& [motion, kind] : blows)
        for (const Vec3 off : {Vec3{}, Vec3{0.04f, 0.0f, 0.0f}, Vec3{-0.02f, 0.03f, 0.02f}}) {
            // Pose lifts the body by the same Ask.Air, so ball and hand keep the distance they
            // would have without the jump.
            const Vec3 ball =
                gameplay::AirContactFrame::LocalBallCenter(kind, Body.Order.StandingReach) + off + engine::Up * Ask.Air;
            action.Identity++;
            action.Profile = &gameplay::AthleteActionProfiles::Get(kind);
            Ask.ContactBall = ball;
            Reach reach;
            reach.MeetInTheAir(Pose(motion));
            // A tip is measured against the radius used in play, the other blows against the drawn
            // one.
            EXPECT_LT(Gap(ball, kind == Action::Tip ? gameplay::CourtGeometry::BallRadius : DrawnRadius), 0.02f)
                << NameOf(motion) << " " << off.ToString();
        }
}

/// Somebody who stands with raised hands, so near the net that they would be in it.
TEST_F(Limbs, ABodyDrawsBackFromTheNetWithoutASnapAndKeepsItsFeet) {
    Spot.SetPosition({0.0f, 0.0f, -0.2f});
    Ask.NetAcross = 1.0f;
    Ask.NetTop = 2.43f;
    // One object for all frames, as it has to remember how far it has drawn the body back.
    NetClearance net;
    std::array<Vec3, 2> last{};
    for (int i = 0; i < 90; ++i) {
        const BodyFrame frame = Pose(BlockPosture);
        const Footing feet = Footing::Of(Body);
        net.KeepOff(frame);
        EXPECT_LT(Vec3::Distance(Footing::Of(Body).Left, feet.Left), 0.005f);
        for (const bool left : {true, false}) {
            const Vec3 hand = Body.Arm(left)[2]->Position();
            // The first frame has nothing to be compared with. After it a hand may move less than
            // 12 cm a frame, so the body cannot jump clear of the net at once.
            EXPECT_TRUE(i == 0 || Vec3::Distance(hand, last[left]) < 0.12f) << "frame " << i;
            last[left] = hand;
        }
    }
    EXPECT_GT(*net.Intrusion(), 0.1f);
    EXPECT_LT(*net.IntrusionLeft(), 0.01f);

    // How far KeepOff moves the hips towards negative Z in one frame, which is away from the net
    // for somebody standing at -0.2.
    const auto back = [&](ImportedMotion motion) {
        const BodyFrame frame = Pose(motion);
        const float hips = Body.Hips.Position().Z;
        net.KeepOff(frame);
        return hips - Body.Hips.Position().Z;
    };
    const float before = back(BlockPosture);
    // A single frame of Idle may give back less than 2 cm.
    EXPECT_GT(back(Idle), before - 0.02f) << "nor does it snap back when its arms leave the net for a frame";
}

TEST_F(Limbs, TeamMatesKeepOutOfEachOther) {
    Ask.Partners[0] = {{0.12f, 0.0f, 0.0f}, {-1.0f, 0.0f, 0.0f}};
    PartnerClearance partners;
    // How far a ball-shaped part reaches past the partner's place at X = 0.12. A centre at 0.05
    // with a radius of 0.1 is 0.03 beyond; below zero it keeps clear.
    const auto beyond = [&](Vec3 centre, float radius) { return centre.X + radius - 0.12f; };
    for (int i = 0; i < 60; ++i) partners.KeepApart(Pose(Block));
    EXPECT_LT(std::max(BodyMeasure::Trunk(Body, beyond), BodyMeasure::Arms(Body, beyond)), 0.0f);
    // With the partner gone the same object goes on, and has a second to let the body return.
    Ask.Partners[0] = {};
    for (int i = 0; i < 60; ++i) partners.KeepApart(Pose(Block));
    EXPECT_FALSE(partners.IsBusy());
    EXPECT_LT(Body.Hips.Position().HorizontalLength(), 0.001f) << "he has his place again";
}

/// The body turns and moves on under feet that its clip has on the floor.
TEST_F(Limbs, StandingFeetStayUntilTheyAreLetGoAndThenEase) {
    Feet feet;
    Vec3 last, first;
    for (int i = 0; i < 40; ++i) {
        const bool stopping = i < 20;
        // Moves on by 5 mm a frame up to frame 20, then rests at 10 cm. The clip is held at time
        // 0, so all the movement of the feet comes from here.
        Spot.SetPosition({0.005f * static_cast<float>(std::min(i, 20)), 0.0f, 0.0f});
        const BodyFrame frame = Pose(Idle, 0.0f);
        feet.Stop(frame, stopping);
        feet.EaseLetGo(frame);
        // Comes after both corrections, so that the next frame starts from the feet as they were
        // shown.
        feet.Remember(Body);
        const Vec3 foot = Body.Foot(true).Position();
        if (i == 0) first = foot;
        // By frame 19 the body has gone 9.5 cm while the foot may be off by less than 2 mm. Once
        // let go it has to catch up, but by less than 3 cm a frame.
        if (stopping)
            EXPECT_LT(Vec3::HorizontalDistance(foot, first), 0.002f) << "frame " << i;
        else
            EXPECT_LT(Vec3::HorizontalDistance(foot, last), 0.03f) << "frame " << i;
        last = foot;
    }
    EXPECT_NEAR(last.X, first.X + 0.1f, 0.005f);
}

} // namespace
} // namespace presentation
