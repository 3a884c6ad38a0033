/*
 * Checks what GraphicsTier takes away from a hall so that it is cheaper to draw: small pieces,
 * mesh detail, shadows, the fill light and the drawing order of floor layers. The tests build a
 * small tree of nodes, set a static switch of the tier, call the function that obeys it and read
 * back renderers, materials or shader globals. Switches and scene are shared by the whole process,
 * so the fixture loads the tier before a test and cleans both up after it. Two further tests cover
 * the bounds of athletes and the lifetime of meshes owned by a node.
 */
#include <gtest/gtest.h>

#include "engine/render/Light.h"
#include "engine/scene/Scene.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/PresentationResources.h"

namespace presentation {
namespace {

using engine::Mesh;
using engine::MeshRenderer;
using engine::Node;
using engine::Vec3;

/// A hall as the venue builds it: parts with pieces in them, known by their names.
class HallDetailTest : public testing::Test {
protected:
    HallDetailTest() { GraphicsTier::EnsureLoaded(); }
    // Reload takes back the static switches that a test has set, which would otherwise reach the
    // next test in the same process.
    ~HallDetailTest() override {
        engine::Scene::Clear();
        GraphicsTier::Reload();
    }

    // Pieces added under the same part name share one parent. A part takes its place among the
    // hall's children when it is first named, and the part counts given to ApplyToHall rely on
    // that order.
    MeshRenderer& Add(const char* part, const char* piece) {
        Node* parent = Hall.Child(part);
        if (!parent) parent = &Node::Create(part, &Hall);
        return Node::Create(piece, parent).Add<MeshRenderer>(Shape);
    }

    // Level 0 is the mesh itself with 1200 triangles, level 1 has 500 and level 2 has 350. A
    // renderer's Level is compared with these steps, so adding a coarser one changes what the flag
    // below must end at.
    static std::shared_ptr<Mesh> WithLevels() {
        const auto level = [](std::size_t triangles) {
            engine::MeshData data;
            data.Positions = {Vec3{}, engine::Up, engine::Right};
            data.SubMeshes = {engine::MeshData::Triangles(3 * triangles)};
            return std::make_shared<Mesh>("level", std::move(data));
        };
        auto shape = level(1200);
        shape->Coarser = {level(500), level(350)};
        return shape;
    }

    // The scene owns this node. The reference is dead once the scene is cleared or the node
    // destroyed and swept.
    Node& Hall = Node::Create("Court");
    std::shared_ptr<Mesh> Shape = WithLevels();
};

TEST_F(HallDetailTest, SimpleHallsLoseSmallThingsAndKeepTheirShapes) {
    // The order of these calls matters. Plant 1, club flags, banners, bleacher and floor become
    // the first five parts, and the second plant comes sixth, just beyond the count of 5. Its
    // leaves therefore stay on, although the same piece in the first plant goes. The coach stands
    // under Courtside, beyond the count as well, and is still switched off.
    const auto& plant = Add("Local plant 1", "Leaves");
    const auto& finial = Add("Local club flags", "Brass Finial");
    const auto& flag = Add("Local club flags", "Club flag export 3");
    const auto& banner = Add("Local Banners", "League banner");
    const auto& cloth = Add("Local Banners", "Cloth");
    const auto& cushion = Add("Local bleacher", "Seat Cushion");
    const auto& floor = Add("Floor", "Boards");
    const auto& late = Add("Local plant 2", "Leaves");
    const auto& coach = Node::Create("NearCoach", &Node::Create("Courtside", &Hall)).Add<MeshRenderer>(Shape);
    const int parts = 5;

    GraphicsTier::HallDecor = GraphicsTier::Decor::Simple;
    GraphicsTier::ApplyToHall(Hall, parts, nullptr);
    EXPECT_FALSE(plant.IsEnabled());
    EXPECT_FALSE(finial.IsEnabled());
    EXPECT_FALSE(coach.IsEnabled());
    EXPECT_TRUE(late.IsEnabled()) << "it is no part of the hall";
    EXPECT_EQ(flag.Level, 2) << "the coarsest there is";
    EXPECT_EQ(banner.Level, 0);
    EXPECT_EQ(cloth.Level, 1);
    EXPECT_EQ(cushion.Level, 1);
    EXPECT_EQ(floor.Level, 0);

    // Applied on top of the simple hall: the banner that had kept its full shape and the cushion
    // that was only made coarser now go too, while the floor stays.
    GraphicsTier::Simplify(Hall, parts, GraphicsTier::Decor::Removed);
    EXPECT_FALSE(banner.IsEnabled());
    EXPECT_FALSE(cushion.IsEnabled());
    EXPECT_TRUE(floor.IsEnabled());
}

// The count of 1 covers the wall alone, and the stands are handed over as a node of their own. The
// athlete is in neither and keeps its shadow. A renderer that exists only for its shadow has
// nothing left to do, so it is expected to be disabled and not merely set to Off.
TEST_F(HallDetailTest, WithoutHallShadowsOnlyAthletesCastThem) {
    auto& wall = Add("Wall", "Panel");
    auto& hidden = Add("Wall", "Shadow shape");
    hidden.Shadows = engine::ShadowMode::Only;
    auto& athlete = Add("Athlete", "Body");
    auto& fan = Add("Stands", "Fan");
    GraphicsTier::HallShadows = false;
    GraphicsTier::ApplyToHall(Hall, 1, Hall.Child("Stands"));
    EXPECT_EQ(wall.Shadows, engine::ShadowMode::Off);
    EXPECT_FALSE(hidden.IsEnabled());
    EXPECT_EQ(fan.Shadows, engine::ShadowMode::Off);
    EXPECT_EQ(athlete.Shadows, engine::ShadowMode::On);
}

TEST_F(HallDetailTest, TheFillLightMovesIntoTheShaders) {
    auto& fill = Node::Create("Gym Fill Light").Add<engine::Light>();
    fill.Owner().SetRotation(engine::Quaternion::Euler({90.0f, 0.0f, 0.0f}));
    fill.Tint = {1.0f, 0.5f, 0.25f};
    fill.Intensity = 2.0f;
    auto& key = Node::Create("Gym Light").Add<engine::Light>();

    // Dereferences what Find returns, so the global must exist even when the fill is not folded
    // in, and std::get throws if it is no Vec4.
    const auto global = [](const char* name) { return std::get<engine::Vec4>(*engine::Shader::Global().Find(name)); };
    GraphicsTier::FillInAmbient = false;
    GraphicsTier::FoldFillIntoAmbient();
    EXPECT_TRUE(fill.IsEnabled());
    EXPECT_EQ(global("_BrimvaleFill").X, 0.0f);

    GraphicsTier::FillInAmbient = true;
    GraphicsTier::FoldFillIntoAmbient();
    EXPECT_FALSE(fill.IsEnabled());
    EXPECT_TRUE(key.IsEnabled());
    // Tint times intensity: 1.0 * 2.0 gives 2.0 for red, and 0.25 * 2.0 gives 0.5 for blue. The
    // light is turned by 90 degrees about X to shine straight down, so the direction towards it is
    // up, with Y at 1.
    EXPECT_EQ(global("_BrimvaleFill").X, 2.0f);
    EXPECT_EQ(global("_BrimvaleFill").Z, 0.5f);
    EXPECT_NEAR(global("_BrimvaleFillDir").Y, 1.0f, 1e-5f) << "towards the light";
    // The globals belong to no node, so clearing the scene is not relied on to take the fill away.
    GraphicsTier::ClearFill();
}

// Drawing the upper layer first lets the depth test reject the covered pixels of those below. The
// lines, with their top at 0.01, get 1950 and the wood 1951. Wood is used at 0 and at -0.01 but
// has a single queue, that of its higher layer. The step at 0.1 and the lamp at 5 are no flat
// floor layers and stay at 2000.
TEST_F(HallDetailTest, FloorLayersAreDrawnFromTheHighestDown) {
    const auto layer = [&](const char* name, float top, float thickness,
                           const std::shared_ptr<engine::Material>& material) {
        auto& renderer = Add("Floor", name);
        renderer.Mesh = Mesh::Cube();
        renderer.SetMaterial(material);
        renderer.Owner().SetLocalScale({9.0f, thickness, 18.0f});
        // The cube is centred on its node, so half the thickness is taken off to put its upper
        // face at `top`: boards 0.1 thick with their top at 0 are centred at -0.05.
        renderer.Owner().SetLocalPosition({0.0f, top - 0.5f * thickness, 0.0f});
    };
    // Each call makes a new material, because the queue is a property of the material and not of
    // the renderer.
    const auto material = [] { return std::make_shared<engine::Material>(engine::Shader::Find("BrimvaleGraybox")); };
    const auto wood = material(), lines = material(), step = material(), lamp = material();
    layer("Boards", 0.0f, 0.1f, wood);
    layer("Lines", 0.01f, 0.01f, lines);
    layer("More boards", -0.01f, 0.1f, wood);
    layer("Step", 0.1f, 0.2f, step);
    layer("Lamp", 5.0f, 0.1f, lamp);
    GraphicsTier::FloorOrder = true;
    GraphicsTier::OrderFloor(Hall);
    EXPECT_EQ(lines->Queue(), 1950);
    EXPECT_EQ(wood->Queue(), 1951);
    EXPECT_EQ(step->Queue(), 2000);
    EXPECT_EQ(lamp->Queue(), 2000);
}

TEST_F(HallDetailTest, AthletesGetBoundsThatHoldForEveryPose) {
    Node& athlete = Node::Create("Athlete");
    athlete.SetLocalScale(2.0f);
    athlete.SetPosition({3.0f, 0.0f, -2.0f});
    auto& skin = Node::Create("Skin", &athlete).Add<engine::SkinnedMeshRenderer>();
    GraphicsTier::FixedBounds = true;
    GraphicsTier::LightenAthlete(athlete);
    ASSERT_TRUE(skin.LocalBounds);
    // The skin has no transform of its own, so the athlete's scale of 2 is all that enlarges the
    // bounds: 1.4 and 6.0 in the world are 0.7 and 3.0 in local units.
    const engine::Bounds world = skin.LocalBounds->Moved(skin.Owner().LocalToWorld());
    EXPECT_NEAR(world.Center.Y, 1.4f, 1e-4f);
    EXPECT_NEAR(world.Size().X, 6.0f, 1e-4f);
}

TEST_F(HallDetailTest, WhatWasBuiltForANodeGoesWithIt) {
    // Held weakly, so that the test does not keep the mesh alive itself. For the same reason it
    // takes a new mesh and not Shape, which the fixture holds. Owning the same mesh a second time
    // must not keep it from being released.
    std::weak_ptr<Mesh> shape;
    {
        auto& resources = PresentationResources::For(Hall);
        EXPECT_EQ(&resources, &PresentationResources::For(Hall));
        shape = resources.Own(WithLevels());
        resources.Own(shape.lock());
    }
    EXPECT_FALSE(shape.expired());
    Hall.Destroy();
    // The mesh is expected to be gone only after the sweep that follows Destroy.
    engine::Scene::Sweep();
    EXPECT_TRUE(shape.expired());
}

} // namespace
} // namespace presentation
