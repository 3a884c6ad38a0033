/*
 * Drops, throws and rolls a ball through small halls of boxes and floors, and checks bounces,
 * contacts and the search for the first obstacle on a path. A hall is gathered in a Builder, or
 * read from marked scene nodes, and then belongs to the ball. Launch sets the ball going and Step
 * moves it, adding what it meets to a list if one is given. Collide can be asked alone, for a
 * single box.
 */
#include "presentation/venues/bounce/LooseBall.h"

#include <gtest/gtest.h>

#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "presentation/venues/bounce/BallStop.h"

namespace presentation {
namespace {

using engine::Quaternion;
using engine::Vec3;
using Impacts = std::vector<LooseBall::Impact>;

constexpr float Radius = 0.105f;

// The last two numbers are the share of speed given back by the face, 0.5, and the share kept
// along it, 0.85.
LooseBall::Solid Box(Vec3 center, Vec3 halfSize, BallSurface surface = BallSurface::Board) {
    return {surface, center, Quaternion::Identity, halfSize, 0.5f, 0.85f};
}

// No floor is added, so the ball gets the plain one at height 0.
LooseBall InHall(std::initializer_list<LooseBall::Solid> solids) {
    LooseBall::Builder hall;
    for (const LooseBall::Solid& solid : solids) hall.Add(solid);
    return LooseBall(std::move(hall));
}

TEST(LooseBall, BouncesLowerAndLowerThenRollsToRest) {
    LooseBall ball = InHall({});
    ball.Launch({0.0f, Radius, 0.0f}, {2.0f, -5.0f, 0.0f}, {});
    Impacts impacts;
    // The ball starts touching the floor and the step is short, so gravity adds little: 5 comes
    // back as about 3.78, and the 2 along the floor keeps 0.86 of itself.
    ball.Step(1.0f / 240.0f, Radius, {}, &impacts);
    ASSERT_EQ(impacts.size(), 1u);
    EXPECT_EQ(impacts[0].Surface, BallSurface::Floor);
    EXPECT_EQ(impacts[0].Normal, engine::Up);
    EXPECT_NEAR(ball.Velocity().Y, 3.78f, 0.05f);
    EXPECT_NEAR(ball.Velocity().X, 2.0f * 0.86f, 0.01f);

    // Higher than any bounce here, so the first one always passes; after that each must stay below
    // 0.8 of the one before.
    float top = 100.0f;
    for (int bounce = 0; bounce < 3; ++bounce) {
        float highest = 0.0f;
        // Runs until the next impact and notes the highest place on the way. The list is cleared
        // first, or the last impact would end the loop at once.
        for (impacts.clear(); impacts.empty(); highest = std::max(highest, ball.Position().Y))
            ball.Step(1.0f / 60.0f, Radius, {}, &impacts);
        EXPECT_LT(highest, 0.8f * top);
        top = highest;
    }
    while (std::abs(ball.Velocity().Y) > 0.0f) ball.Step(1.0f / 60.0f, Radius, {}, nullptr);
    ball.Step(1.0f / 60.0f, Radius, {}, nullptr);
    // Rolling towards +X turns the ball backwards about Z, hence the sign: at a speed of 1 the
    // spin is -1 / 0.105 = -9.52.
    EXPECT_NEAR(ball.Spin().Z, -ball.Velocity().X / Radius, 0.01f) << "It rolls without sliding.";
    for (int i = 0; i < 600 && !ball.Resting(); ++i) ball.Step(1.0f / 60.0f, Radius, {}, nullptr);
    EXPECT_TRUE(ball.Resting());
    EXPECT_NEAR(ball.Position().Y, Radius, 0.003f);
}

TEST(LooseBall, FindsTheFloorUnderIt) {
    LooseBall::Builder hall;
    // The builder is handed over as a copy here, so floors can still be added to it below.
    EXPECT_EQ(LooseBall(hall).FloorAt(0.0f, 0.0f), 0.0f);
    hall.Floor({-1.0f, 1.0f, -1.0f, 1.0f, 0.5f});
    hall.Floor({1.0f, 2.0f, -1.0f, 1.0f, 0.8f});
    hall.Floor({-9.0f, -8.0f, -1.0f, 1.0f, 0.2f});
    const LooseBall ball(hall);
    EXPECT_EQ(ball.FloorAt(0.0f, 0.0f), 0.5f);
    EXPECT_EQ(ball.FloorAt(1.0f, 0.0f), 0.8f) << "The higher one counts where two meet.";
    // X 50 is nearest to the floor at 0.8, but the lowest of the three counts and not the nearest.
    EXPECT_EQ(ball.FloorAt(50.0f, 0.0f), 0.2f) << "Beyond all floors lies the lowest.";
}

TEST(LooseBall, IsTurnedBackByBoxes) {
    struct Row {
        const char* What;
        Vec3 Position;
        Vec3 Velocity;
        Vec3 PositionAfter;
        Vec3 VelocityAfter;
        float Into;
    };
    // The face is at X 1, so the ball's centre belongs at 1 + 0.105 = 1.105, and at 1.1 it is 5 mm
    // too deep. The first row gives 4 * 0.5 = 2 back and keeps 2 * 0.85 = 1.7 along the face. At
    // 0.4 there is no bounce, and the speed along the face stays whole. At 1.106 the ball is not
    // moved but still loses its speed into the box. Inside, it leaves by the nearest face, and by
    // X when X and Y are equal.
    const Row rows[] = {
        {"bounces off", {1.1f, 0.0f, 0.0f}, {-4.0f, 2.0f, 0.0f}, {1.105f, 0.0f, 0.0f}, {2.0f, 1.7f, 0.0f}, 4.0f},
        {"too slow to bounce", {1.1f, 0.0f, 0.0f}, {-0.4f, 2.0f, 0.0f}, {1.105f, 0.0f, 0.0f}, {0.0f, 2.0f, 0.0f}, 0.4f},
        {"within 2 mm", {1.106f, 0.0f, 0.0f}, {-0.4f, 0.0f, 0.0f}, {1.106f, 0.0f, 0.0f}, {0.0f, 0.0f, 0.0f}, 0.4f},
        {"flies away", {1.1f, 0.0f, 0.0f}, {3.0f, 1.0f, 0.0f}, {1.105f, 0.0f, 0.0f}, {3.0f, 1.0f, 0.0f}, 0.0f},
        {"inside, as near to x as to y", {0.5f, -0.5f, 0.0f}, {}, {1.105f, -0.5f, 0.0f}, {}, 0.0f},
        {"inside, near to the far side", {0.0f, 0.0f, -0.9f}, {}, {0.0f, 0.0f, -1.105f}, {}, 0.0f},
    };
    const LooseBall::Solid box = Box({}, engine::One);
    for (const Row& row : rows) {
        Vec3 position = row.Position, velocity = row.Velocity;
        // Position and velocity are changed in place; Into is the speed at which the ball met the
        // face, 0 if it was leaving.
        const auto met = LooseBall::Collide(position, velocity, Radius, box);
        ASSERT_TRUE(met) << row.What;
        EXPECT_LT(Vec3::Distance(position, row.PositionAfter), 1e-5f) << row.What;
        EXPECT_LT(Vec3::Distance(velocity, row.VelocityAfter), 1e-5f) << row.What;
        EXPECT_NEAR(met->Into, row.Into, 1e-5f) << row.What;
    }
    Vec3 position{1.11f, 0.0f, 0.0f}, velocity{-9.0f, 0.0f, 0.0f};
    // At 5 mm from the face even a speed of 9 is no contact: only the given place counts, not
    // where the ball will be next.
    EXPECT_FALSE(LooseBall::Collide(position, velocity, Radius, box));
}

TEST(LooseBall, IsKnockedAwayByAthletes) {
    const LooseBall::Body runner{{0.0f, 0.0f, 0.0f}, {3.0f, 0.0f, 0.0f}, LooseBall::BodyRadius, 1.8f};
    const auto after = [&](Vec3 position, Vec3 velocity, Impacts& impacts) {
        LooseBall ball = InHall({});
        ball.Launch(position, velocity, {});
        // The step is so short that gravity and the way travelled hardly touch the numbers, which
        // leaves the push of the runner alone.
        ball.Step(1e-4f, Radius, std::span(&runner, 1), &impacts);
        return ball;
    };

    Impacts run;
    const LooseBall kicked = after({0.3f, 1.0f, 0.0f}, {}, run);
    ASSERT_EQ(run.size(), 1u);
    EXPECT_EQ(run[0].BodyIndex, 0);
    EXPECT_NEAR(run[0].Into, 3.0f, 0.01f);
    // The resting ball leaves 0.9 faster than the 3 he runs at.
    EXPECT_NEAR(kicked.Velocity().X, 3.9f, 0.01f) << "He runs into it.";

    Impacts along;
    const LooseBall carried = after({0.3f, 1.0f, 0.0f}, {3.1f, 0.0f, 0.0f}, along);
    EXPECT_TRUE(along.empty()) << "As fast as he is, it is only pushed out of him.";
    // It is set down where the two just touch: about 0.22 for him and 0.105 for the ball.
    EXPECT_NEAR(carried.Position().X, 0.325f, 1e-3f);

    Impacts above;
    after({0.1f, 2.0f, 0.0f}, {}, above);
    // The lowest point of the ball is 2 - 0.105 = 1.895, above his 1.8.
    EXPECT_TRUE(above.empty());
}

TEST(LooseBall, DropsTheTimeOfAnEndlessFrame) {
    LooseBall ball = InHall({});
    ball.Launch({0.0f, 500.0f, 0.0f}, {}, {});
    ball.Step(10.0f, Radius, {}, nullptr);
    const float fallen = 500.0f - ball.Position().Y;
    EXPECT_GT(fallen, 50.0f);
    // The fall must be shorter than 4.1 seconds would give, so most of the ten are dropped. All
    // ten would make it nearly six times as long.
    EXPECT_LT(fallen, 0.5f * LooseBall::Gravity * 4.1f * 4.1f);
}

TEST(LooseBall, ForeseesWhereAFlightMeetsTheHall) {
    // Flies along X at 1 per second, so times and places are the same numbers.
    const auto path = [](float t) { return Vec3{t, 1.0f, 0.0f}; };
    const LooseBall hall = InHall({Box({0.0f, 1.0f, 0.0f}, {0.2f, 0.2f, 0.2f}),
                                   Box({2.0f, 1.0f, 0.0f}, {0.1f, 1.0f, 1.0f}, BallSurface::Net),
                                   Box({5.0f, 1.0f, 0.0f}, {0.5f, 1.0f, 1.0f})});
    const auto contact = hall.FirstContact(path, 0.0f, 8.0f, Radius);
    ASSERT_TRUE(contact) << "Neither where it starts nor the net counts, but the wall does.";
    // The wall begins at 5 - 0.5 = 4.5, and the ball touches it 0.105 earlier.
    EXPECT_NEAR(*contact, 4.395f, 0.005f);
    EXPECT_FALSE(hall.FirstContact(path, 0.0f, 4.39f, Radius));
    EXPECT_EQ(hall.FirstContact(path, 0.0f, 4.3955f, Radius), 4.3955f) << "The end itself is looked at.";
}

TEST(LooseBall, KnowsTheHallByItsMarkedPieces) {
    engine::Node& root = engine::Node::Create("Hall");
    // The scale serves as the full size of the piece, so the slab at -0.5 with a height of 1 has
    // its top at 0.
    const auto piece = [&](const char* name, Vec3 at, Vec3 size) -> engine::Node& {
        engine::Node& node = engine::Node::Create(name, &root);
        node.SetLocalPosition(at);
        node.SetLocalScale(size);
        return node;
    };
    BallStop::Floor(piece("Slab", {0.0f, -0.5f, 0.0f}, {20.0f, 1.0f, 30.0f}));
    BallStop::Mark(piece("Wall", {10.0f, 2.0f, 0.0f}, {0.5f, 4.0f, 30.0f}), 0.6f)
        .SetLocalRotation(Quaternion::AngleAxis(90.0f, engine::Up));
    BallStop::Mark(piece("Away", {}, engine::One), 0.5f).SetActive(false);
    auto& seats = piece("Seats", {0.0f, 0.0f, 8.0f}, {2.0f, 1.0f, 1.0f}).Add<BallStopField>();
    // These places are local to the node, whose scale of 2 along X spreads them and doubles their
    // width.
    for (const float x : {-1.0f, 0.0f, 1.0f})
        seats.Add({{x, 0.5f, 0.0f}, {0.2f, 0.5f, 0.3f}}, 0.4f, 0.7f, BallSurface::Board);

    const LooseBall hall = LooseBall::ForHall(root, gameplay::CourtGeometry());
    // The hall is read before the scene goes and must hold its own copy; root and seats may not be
    // used after this.
    engine::Scene::Clear();

    EXPECT_EQ(hall.FloorAt(0.0f, 0.0f), 0.0f);
    // The wall, three seats and the net make five. The slab is a floor and no solid, and the
    // inactive piece is left out.
    ASSERT_EQ(hall.Solids().size(), 5u);
    const LooseBall::Solid& wall = hall.Solids()[0];
    EXPECT_NEAR(wall.Max.X - wall.Min.X, 30.0f, 1e-3f) << "The wall is turned.";
    EXPECT_EQ(wall.Bounce, 0.6f);
    const LooseBall::Solid& seat = hall.Solids()[1];
    // The first seat: -1 * 2 = -2 along X, 8 from the node along Z, and a half width of 0.2 * 2 =
    // 0.4.
    EXPECT_LT(Vec3::Distance(seat.Center, {-2.0f, 0.5f, 8.0f}), 1e-5f);
    EXPECT_LT(Vec3::Distance(seat.HalfSize, {0.4f, 0.5f, 0.3f}), 1e-5f);
    EXPECT_EQ(hall.Solids()[4].Surface, BallSurface::Net);
    EXPECT_NEAR(hall.Solids()[4].Max.Y, 2.43f, 1e-5f);

    LooseBall ball = hall;
    // The third seat stands at X 2 with its top at 1, so the ball falls onto it before it could
    // reach the floor.
    ball.Launch({2.0f, 3.0f, 8.0f}, {}, {});
    for (int i = 0; i < 30; ++i) ball.Step(1.0f / 60.0f, Radius, {}, nullptr);
    Impacts impacts;
    while (impacts.empty()) ball.Step(1.0f / 60.0f, Radius, {}, &impacts);
    EXPECT_EQ(impacts[0].Surface, BallSurface::Board) << "It falls onto a seat.";
}

} // namespace
} // namespace presentation
