/*
 * Checks how athletes on the floor take up room and how others keep clear of them. The geometry
 * and steering tests pass hand-made FloorRoom values to FloorBody, so distances and times are
 * exact. The fixture tests instead put real athletes into a dive, derive the room from their
 * action with TryGetRoom, and ask Crowded whether a team-mate may go down there. Time decides
 * throughout: a body blocks while it lies, counts differently while it gets up, and then drops
 * out.
 */
#include <gtest/gtest.h>

#include "gameplay/physics/Athlete.h"
#include "gameplay/physics/FloorBody.h"
#include "tests/ExpectNear.h"

using namespace gameplay;

namespace {

constexpr AthleteId Runner{1};
constexpr AthleteId Fallen{2};

/// A body along Z at the origin that lies for another second.
FloorRoom Body(float lyingFor = 1.0f) {
    // The numbers are a clearance of 0.8 for athletes who leave the ball alone, an edge of 0.55
    // for the one who plays it, the time left lying, and the time until the body is gone, 0.7 s
    // later.
    return {Fallen, {0.0f, 0.0f, -1.0f}, {0.0f, 0.0f, 1.0f}, 0.8f, 0.55f, lyingFor, lyingFor + 0.7f};
}

float NearestApproach(Vec3 from, Vec3 to, const FloorRoom& room) {
    return FloorBody::SegmentDistance(from, to, room.From, room.To);
}

struct FloorBodyTest : testing::Test {
    // The roster entries come before the athletes because members are built in order and the
    // athletes are constructed from them.
    RosterAthlete FirstInfo{.Id = Runner, .Name = "", .Attributes = {}};
    RosterAthlete SecondInfo{.Id = Fallen, .Name = "", .Attributes = {}};
    Athlete First{FirstInfo, TeamSide::Near, {0.0f, 0.0f, -5.0f}};
    Athlete Second{SecondInfo, TeamSide::Near, {1.0f, 0.0f, -5.0f}};
    const Athlete* Team[2] = {&First, &Second};

    /// Puts the second athlete `elapsed` seconds into a dive straight ahead.
    ContactStance Dive(float elapsed) {
        const ContactStance stance(AthleteActionKind::Dive, 2.4f, {1.0f, 0.95f, -3.8f}, {0.0f, 0.0f, 1.0f});
        // The action has to be started before its stance and elapsed time can be filled in.
        // Writing Elapsed directly places the athlete anywhere in the dive without stepping the
        // simulation.
        EXPECT_TRUE(Second.TryStartAction(AthleteActionKind::Dive, 1));
        Second.Action().ContactStance = stance;
        Second.Action().Elapsed = elapsed;
        return stance;
    }
};

} // namespace

TEST(FloorGeometry, MeasuresSegments) {
    using FloorBody::SegmentDistance;
    const Vec3 a{-1.0f, 0.0f, 0.0f};
    const Vec3 b{1.0f, 0.0f, 0.0f};
    EXPECT_EQ(SegmentDistance(a, b, {0.0f, 0.0f, -1.0f}, {0.0f, 0.0f, 1.0f}), 0.0f);
    // The heights differ by up to 5 m, yet the distance is the 1 m between the lines on the floor:
    // Y is ignored.
    EXPECT_EQ(SegmentDistance(a, b, {-1.0f, 5.0f, 1.0f}, {1.0f, 2.0f, 1.0f}), 1.0f);
    EXPECT_FALSE(FloorBody::SegmentsCross(a, b, b, {1.0f, 0.0f, 1.0f})) << "a touch";
    // One full turn is taken off an angle beyond pi, so 7 becomes about 0.717.
    EXPECT_FLOAT_EQ(FloorBody::Wrap(7.0f), 7.0f - 6.2831855f);
    // The edge may not exceed the clearance, so 0.9 is cut to 0.5.
    EXPECT_EQ(FloorRoom(Runner, a, b, 0.5f, 0.9f, 0.0f, 1.0f).Edge, 0.5f);
}

TEST(FloorSteering, MovesADestinationOffABody) {
    const FloorRoom rooms[] = {Body(), FloorRoom::Keeping(AthleteId{3}, {4.0f, 0.0f, 4.0f})};
    const Vec3 from{3.0f, 0.0f, 0.5f};
    const auto reachable = [&](Vec3 target, float after, bool ball) {
        return FloorBody::Reachable(target, rooms, Runner, from, after, ball);
    };
    // The target is moved to the clearance plus a margin of 0.05, so 0.8 gives 0.85. It lies at x
    // = -0.2 but comes out at positive x, where the athlete is.
    ExpectNear(reachable({-0.2f, 1.0f, 0.5f}, 0.0f, false), {0.85f, 0.0f, 0.5f}); // toward the side it comes from
    // Whoever plays the ball may come closer: the edge of 0.55 plus 0.05.
    ExpectNear(reachable({-0.2f, 0.0f, 0.5f}, 0.0f, true), {0.6f, 0.0f, 0.5f});
    ExpectNear(reachable({0.0f, 0.0f, 1.3f}, 0.0f, false), {0.0f, 0.0f, 1.85f});  // beyond an end, straight on
    ExpectNear(reachable({-0.2f, 0.0f, 0.5f}, 1.0f, false), {-0.2f, 0.0f, 0.5f}); // up again by then
    // A team-mate who keeps his place is not a lying body and leaves the destination alone.
    ExpectNear(reachable({4.0f, 0.0f, 4.0f}, 0.0f, false), {4.0f, 0.0f, 4.0f});
}

TEST(FloorSteering, RunsAroundTheFirstBodyInTheWay) {
    const FloorRoom further(AthleteId{3}, {-5.0f, 0.0f, -1.0f}, {-5.0f, 0.0f, 1.0f}, 0.8f, 0.55f, 1.0f, 1.0f);
    // The farther body stands first on purpose: the first one in the way must be found by
    // position, not by its place in the array.
    const FloorRoom rooms[] = {further, Body()};
    const Vec3 from{4.0f, 0.0f, 0.3f};
    const Vec3 target{-8.0f, 0.0f, 0.3f};
    const auto steer = [&](std::span<const FloorRoom> around, Vec3 at, float after, bool ball, float rising = 0.0f) {
        return FloorBody::Steer(at, target, around, Runner, after, ball, rising);
    };
    const Vec3 turned = steer(rooms, from, 0.0f, false);
    // The steering point is as far away as the target, so a detour changes the direction but not
    // the distance, 4 + 8 = 12.
    EXPECT_NEAR(Vec3::HorizontalDistance(from, turned), 12.0f, 1e-4f);
    // From z = 0.3 the end at z = 1 is 0.7 away and the other 1.3, so the path turns toward
    // positive Z.
    EXPECT_GT(turned.Z, 0.3f) << "the shorter way leads past the nearer end";
    EXPECT_NEAR(NearestApproach(from, turned, rooms[1]), 0.85f, 1e-3f);
    EXPECT_NEAR(NearestApproach(from, steer(rooms, from, 0.0f, true), rooms[1]), 0.6f, 1e-3f);
    EXPECT_EQ(steer({}, from, 0.0f, false), target);
    EXPECT_EQ(steer(rooms, from, 1.0f, false), target) << "both are up by then";

    // Those who get up count only for athletes who leave the ball alone.
    const FloorRoom rising[] = {FloorRoom(Fallen, {}, {}, 1.2f, 1.2f, 0.0f, 0.5f)};
    EXPECT_NE(steer(rising, from, 0.0f, false), target);
    EXPECT_EQ(steer(rising, from, 0.0f, true), target);

    // From inside a room, straight out of it first.
    ExpectNear(steer(rooms, {0.3f, 0.0f, 0.0f}, 0.0f, false).Horizontal().Normalized(), {1.0f, 0.0f, 0.0f}, 0.05f);
}

TEST(FloorSteering, HoldersCountForThoseWhoGetUp) {
    const FloorRoom holder[] = {FloorRoom::Keeping(Fallen, Vec3::Zero)};
    const Vec3 from{3.0f, 0.0f, 0.1f};
    const Vec3 target{-3.0f, 0.0f, 0.1f};
    // A holder is ignored while the last argument is zero; a positive one makes the runner go
    // round him.
    EXPECT_EQ(FloorBody::Steer(from, target, holder, Runner, 0.0f, false, 0.0f), target);
    const Vec3 turned = FloorBody::Steer(from, target, holder, Runner, 0.0f, false, 1.0f);
    EXPECT_NEAR(NearestApproach(from, turned, holder[0]), 1.05f, 1e-3f);
}

TEST_F(FloorBodyTest, ADiverLiesAndGetsUp) {
    Dive(0.5f);
    auto room = FloorBody::TryGetRoom(Second);
    ASSERT_TRUE(room);
    // Lying ends at 0.5 + 0.95 = 1.45 s and the room disappears at 0.5 + 1.65 = 2.15 s; the
    // elapsed times tried below sit on the first limit and just past the second.
    EXPECT_FLOAT_EQ(room->LyingFor, 0.95f);
    EXPECT_FLOAT_EQ(room->Remaining, 1.65f);
    ExpectNear(room->From, {1.0f, 0.0f, -6.0f});
    ExpectNear(room->To, {1.0f, 0.0f, -4.0f});

    Second.Action().Elapsed = 1.45f;
    room = FloorBody::TryGetRoom(Second);
    ASSERT_TRUE(room);
    EXPECT_FALSE(room->Lying());
    EXPECT_FLOAT_EQ(room->Clearance, 1.45f);
    // Once the athlete is getting up, the long body gives way to a single point.
    EXPECT_EQ(room->From, room->To);

    Second.Action().Elapsed = 2.16f;
    EXPECT_FALSE(FloorBody::TryGetRoom(Second));
    // The elapsed time goes back to one that gave a room before, so that Away alone can explain
    // the empty result.
    Second.Action().Elapsed = 0.5f;
    Second.Away = true;
    EXPECT_FALSE(FloorBody::TryGetRoom(Second));
}

TEST_F(FloorBodyTest, KnowsWhichContactsEndOnTheFloor) {
    const auto kind = [](AthleteActionKind action, const StanceVariant& variant) {
        return FloorBody::KindOf(ContactStance(action, 2.4f, Vec3::Up, {0.0f, 0.0f, 1.0f}, variant));
    };
    EXPECT_EQ(FloorBody::KindOf(std::nullopt), FloorBody::Kind::None);
    EXPECT_EQ(kind(AthleteActionKind::Receive, {}), FloorBody::Kind::None);
    // A dig on the platform stays on its feet. Without it, the sign of Lunge chooses the side, and
    // zero means straight ahead.
    EXPECT_EQ(kind(AthleteActionKind::Dig, {.Platform = true}), FloorBody::Kind::None);
    EXPECT_EQ(kind(AthleteActionKind::Dig, {}), FloorBody::Kind::DigAhead);
    EXPECT_EQ(kind(AthleteActionKind::Dig, {.Lunge = -1}), FloorBody::Kind::DigLeft);
    EXPECT_EQ(kind(AthleteActionKind::Dig, {.Lunge = 1}), FloorBody::Kind::DigRight);
    EXPECT_EQ(kind(AthleteActionKind::Dive, {.Pancake = true}), FloorBody::Kind::Pancake);
}

TEST_F(FloorBodyTest, NobodyDivesOntoATeamMate) {
    const ContactStance mine(AthleteActionKind::Dive, 2.4f, {0.4f, 0.95f, -3.8f}, {0.0f, 0.0f, 1.0f});
    const auto crowded = [&](float secondsToContact) {
        return FloorBody::Crowded(First, mine, mine.RootTarget(), secondsToContact, Team);
    };
    EXPECT_FALSE(crowded(0.5f)) << "a team-mate who is free can step aside";
    Dive(0.5f);
    EXPECT_TRUE(crowded(0.5f));
    // The other diver lies for 0.95 s more, which is over before a contact 1.5 s away.
    EXPECT_FALSE(crowded(1.5f)) << "he is up before the athlete is down";

    // One who holds his place counts where he stands, though he does not lie.
    Second.SnapTo({0.8f, 0.0f, -5.0f});
    EXPECT_FALSE(crowded(0.5f));
    // The position is unchanged from the check above, so the Block task alone turns the answer
    // round.
    Second.SetTarget({0.8f, 0.0f, -5.0f}, AthleteTask::Block);
    EXPECT_TRUE(crowded(0.5f));
}
