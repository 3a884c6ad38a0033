/*
 * Checks which motion is shown for what an athlete does and how he travels. Choose turns pose,
 * direction and contact into a motion; TravelMotion proposes one from the velocity, and KeepSprint
 * and HoldTravel then weigh it against the one playing, so that the picture does not flicker at a
 * border.
 */
#include "presentation/imported_athlete/MotionChoice.h"

#include <gtest/gtest.h>

namespace presentation {
namespace {

using engine::Vec3;
using gameplay::ContactKind;
using enum ImportedMotion;

TEST(MotionChoice, ShowsWhatTheAthleteIsDoing) {
    struct Case {
        AthletePose Pose;
        Vec3 Travel;
        bool Receiving;
        ContactKind Kind;
        ImportedMotion Shown;
    };
    // Sideways travel counts from somewhere between 0.45 and 0.46 of the forward part, and the
    // same holds the other way round. Receiving goes before running, but not before a spike.
    const Case cases[] = {
        {AthletePose::Run, {}, false, ContactKind::Receive, Ready},
        {AthletePose::Run, {0.45f, 0.0f, 1.0f}, false, ContactKind::Receive, Forward},
        {AthletePose::Run, {0.46f, 0.0f, 1.0f}, false, ContactKind::Receive, ForwardRight},
        {AthletePose::Run, {1.0f, 0.0f, 0.45f}, false, ContactKind::Receive, Right},
        {AthletePose::Run, {-1.0f, 0.0f, -1.0f}, false, ContactKind::Receive, BackLeft},
        {AthletePose::Run, {1.0f, 0.0f, 0.0f}, true, ContactKind::Dig, Dig},
        {AthletePose::Run, {1.0f, 0.0f, 0.0f}, true, ContactKind::Receive, Receive},
        {AthletePose::Spike, {}, true, ContactKind::Dig, Spike},
    };
    for (const Case& c : cases)
        EXPECT_EQ(MotionChoice::Choose(c.Pose, c.Travel, c.Receiving, c.Kind, false), c.Shown)
            << static_cast<int>(c.Pose) << ' ' << c.Travel.X << ' ' << c.Travel.Z;
}

TEST(MotionChoice, ARunEndsLaterThanItBegins) {
    // The speed at which a sprint starts lies between 2.6 and 2.8, the one at which it ends
    // between 2.4 and 2.6. At 2.6 the motion already playing decides.
    const auto gait = [](ImportedMotion playing, float speed) {
        const Vec3 velocity = engine::Forward * speed;
        return MotionChoice::KeepSprint(MotionChoice::TravelMotion(velocity, false), playing, velocity);
    };
    EXPECT_EQ(gait(Walk, 2.6f), Walk);
    EXPECT_EQ(gait(Walk, 2.8f), Sprint);
    EXPECT_EQ(gait(Sprint, 2.6f), Sprint);
    EXPECT_EQ(gait(Sprint, 2.4f), Walk);
}

TEST(MotionChoice, ASmallTurnKeepsTheStep) {
    const auto shown = [](float degrees, float playedFor) {
        const Vec3 velocity = engine::Quaternion::AngleAxis(degrees, engine::Up) * engine::Forward * 1.5f;
        return MotionChoice::HoldTravel(MotionChoice::TravelMotion(velocity, false), Walk, playedFor, velocity, false);
    };
    EXPECT_EQ(shown(50.0f, 0.1f), Walk) << "a neighbouring way has to last";
    EXPECT_EQ(shown(50.0f, 0.25f), ForwardRight);
    EXPECT_EQ(shown(90.0f, 0.1f), Right) << "a sharp turn shows at once";
    // However long the walk has lasted, 30 degrees are too few to leave it; 45 are enough.
    EXPECT_EQ(shown(30.0f, 1.0f), Walk);
    EXPECT_EQ(shown(45.0f, 1.0f), ForwardRight);
}

} // namespace
} // namespace presentation
