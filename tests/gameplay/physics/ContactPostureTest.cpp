/*
 * Checks the geometry that ties a ball to a body: from a contact point and a facing follow the
 * place where the athlete's root must stand and how far off the ball may be. Grounded postures
 * have one type, and jumping contacts have another that adds a height off the floor. A planned
 * contact uses the jumping frame when it has one and simple defaults otherwise. Error messages are
 * compared as text, so rewording one breaks a test.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "base/Errors.h"
#include "gameplay/physics/AirContactFrame.h"
#include "gameplay/physics/ContactStance.h"
#include "gameplay/physics/PlannedContact.h"
#include "tests/ErrorOf.h"
#include "tests/ExpectNear.h"

using namespace gameplay;
using enum AthleteActionKind;

namespace {

constexpr Vec3 Ahead{0.0f, 0.0f, 1.0f};

} // namespace

TEST(ContactStance, StandsWhereTheArmsMeetTheBall) {
    const ContactStance stance(Receive, 2.4f, {-0.039f, 1.431f, 0.65f}, Ahead);
    ExpectNear(stance.RootTarget(), Vec3::Zero);
    EXPECT_FLOAT_EQ(stance.HorizontalTolerance(), 0.15f);
    // The tolerance is a distance from the ideal point: 0.65 + 0.15 = 0.8 is still inside, 0.8002
    // is not.
    EXPECT_TRUE(stance.Contains(Vec3::Zero, {-0.039f, 1.431f, 0.8f}));
    EXPECT_FALSE(stance.Contains(Vec3::Zero, {-0.039f, 1.431f, 0.8002f}));

    const ContactStance higher(Receive, 2.4f, {0.0f, 1.531f, 0.0f}, Ahead);
    // A height error uses up part of the same radius: 0.1 m too high leaves sqrt(0.15² - 0.1²) =
    // 0.1118 m sideways, and 0.16 m too high leaves nothing.
    EXPECT_NEAR(higher.HorizontalTolerance(), 0.1118f, 1e-4f);
    const ContactStance tooHigh(Receive, 2.4f, {0.0f, 1.591f, 0.0f}, Ahead);
    EXPECT_FALSE(tooHigh.CompatibleHeight());
    EXPECT_EQ(tooHigh.HorizontalTolerance(), 0.0f);

    // To the athlete's right is X on the far side too, where it faces the other way.
    const ContactStance turned(Dig, 2.4f, {0.0f, 1.0f, 0.0f}, {0.0f, 0.0f, -2.0f}, {.Lunge = 1});
    // The facing has length 2, which must not stretch the offsets. The ball belongs 1.271 to the
    // right and 0.159 ahead; facing -Z turns both round, so the root stands at positive X and Z.
    ExpectNear(turned.RootTarget(), {1.271f, 0.0f, 0.159f});
}

TEST(ContactStance, KnowsEachPostureOfABody) {
    const auto effector = [](AthleteActionKind kind, const StanceVariant& variant) {
        // Offsets grow in proportion to the size argument: 2.16 / 0.9 = 2.4, so the division gives
        // the figures for size 2.4.
        return ContactStance::Effector(kind, 2.16f, variant) / 0.9f;
    };
    ExpectNear(effector(Dig, {.Platform = true}), {0.091f, 0.66f, 0.492f});
    ExpectNear(effector(Dig, {.Platform = true, .Stand = ContactStance::StandAbsorb}), {-0.002f, 1.292f, 0.145f});
    ExpectNear(effector(Dig, {.Platform = true, .Stand = ContactStance::StandForwardRight}), {-0.004f, 0.898f, 0.635f});
    ExpectNear(effector(Dig, {}), {-0.211f, 0.788f, 1.333f});
    ExpectNear(effector(Dig, {.Lunge = -1}), {-1.336f, 1.105f, 0.016f});
    ExpectNear(effector(Dive, {.Pancake = true}), {0.297f, 0.033f, 1.266f});
    EXPECT_FLOAT_EQ(ContactStance::PreferredHeight(Set, 2.4f), 2.527f);
}

TEST(ContactStance, RefusesWhatNoBodyDoes) {
    const auto refusal = [](AthleteActionKind kind, const StanceVariant& variant, Vec3 forward = Ahead) {
        return ErrorOf<base::ArgumentError>([&] { ContactStance(kind, 2.4f, Vec3::Up, forward, variant); });
    };
    EXPECT_EQ(refusal(Set, {.Platform = true}), "Only a dig has a platform variant.");
    EXPECT_EQ(refusal(Dig, {.Pancake = true}), "Only a dive ends in a pancake.");
    EXPECT_EQ(refusal(Dig, {.Stand = 3}), "Only a platform dig is taken standing.");
    EXPECT_EQ(refusal(Dig, {.Lunge = 2}), "Only a one-arm dig lunges to a side.");
    // A lunge of -1 is valid with one arm, so the platform alone causes this refusal.
    EXPECT_EQ(refusal(Dig, {.Platform = true, .Lunge = -1}), "Only a one-arm dig lunges to a side.");
    EXPECT_EQ(refusal(Receive, {}, Vec3::Up), "Contact frame requires a finite point and horizontal facing.");
    EXPECT_NE(refusal(Spike, {}).find("Only grounded source contact actions have this contract."), std::string::npos);
}

TEST(AirContactFrame, PutsTheHandOnTheBall) {
    const AirContactFrame frame(Spike, 2.4f, {0.0f, 3.2f, 1.0f}, Ahead);
    // The ball is 0.292 m ahead of the root and 2.581 m above the feet; the jump supplies the rest
    // of the 3.2 m.
    ExpectNear(frame.RootTarget(), {0.067583f, 0.0f, 0.707858f});
    EXPECT_NEAR(frame.ContactAirHeight(), 0.618844f, 1e-5f);
    const float height = frame.ContactAirHeight();
    EXPECT_TRUE(frame.Contains(frame.RootTarget(), height, frame.Point(), Spike));
    EXPECT_FALSE(frame.Contains(frame.RootTarget(), height, frame.Point() + Vec3{0.05f, 0.0f, 0.0f}, Spike));
    EXPECT_FALSE(frame.Contains(frame.RootTarget(), height, frame.Point(), Tip));

    EXPECT_THROW(AirContactFrame(Spike, 0.0f, Vec3::Up, Ahead), base::ArgumentError);
    // NaN fails every ordered comparison, so a plain test for sizes at or below zero would let it
    // through.
    EXPECT_THROW(AirContactFrame(Spike, NAN, Vec3::Up, Ahead), base::ArgumentError);
    EXPECT_THROW(AirContactFrame(Spike, 2.4f, Vec3::Up, Vec3::Up), base::ArgumentError);
    EXPECT_THROW(AirContactFrame::LocalPatch(Block), base::ArgumentOutOfRangeError);
}

TEST(AirContactFrame, FollowsTheBallWithinLimits) {
    AirContactFrame frame(Tip, 2.3f, {0.0f, 3.1f, 1.0f}, Ahead);
    const Vec3 root = frame.RootTarget();
    EXPECT_THROW(frame.AdjustedTo({0.3f, 3.1f, 1.0f}, root, frame.ContactAirHeight(), 0.25f),
                 base::ArgumentOutOfRangeError);
    for (const Vec3 ball : {Vec3{0.2f, 3.1f, 1.0f}, Vec3{0.3f, 3.0f, 1.1f}}) {
        // The 0.25 m limit counts from the frame being adjusted, not from the first one: the
        // second ball is 0.33 m from the original point but 0.17 m from the previous ball. Root
        // and jump height stay as they were.
        frame = frame.AdjustedTo(ball, root, frame.ContactAirHeight(), 0.25f);
        EXPECT_EQ(frame.Point(), ball);
        EXPECT_EQ(frame.RootTarget(), root);
        ExpectNear(frame.BallCenterAt(root, frame.ContactAirHeight(), Tip), ball);
    }
}

TEST(PlannedContact, FacesTheNetWithoutAPosture) {
    PlannedContact contact{.Team = TeamSide::Far, .Point = {1.0f, 2.0f, 3.0f}};
    EXPECT_EQ(contact.RootTarget(), (Vec3{1.0f, 0.0f, 3.0f}));
    // The far side stands at positive Z, so facing the net means -Z.
    EXPECT_EQ(contact.ContactForward(), (Vec3{0.0f, 0.0f, -1.0f}));
    contact.AirFrame = AirContactFrame(Spike, 2.4f, contact.Point, {1.0f, 0.0f, 0.0f});
    EXPECT_EQ(contact.ContactForward(), (Vec3{1.0f, 0.0f, 0.0f}));
    EXPECT_EQ(contact.RootTarget(), contact.AirFrame->RootTarget());
}
