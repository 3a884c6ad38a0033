/*
 * Builds the whole court and checks its pieces by name: places and sizes, the number of boxes in
 * merged meshes, shadows and what stops a loose ball. Further tests cover the choice of venue by a
 * word and the pattern settings of court materials. Tests that count on the court's own net call
 * LeaveOutModelledNet before Build, because the builder looks for the model while it builds.
 */
#include "presentation/venues/MobileVenue.h"
#include "presentation/venues/bounce/BallStop.h"
#include "tests/presentation/venues/ArenaFixture.h"

using namespace presentation;
using engine::MeshRenderer;
using engine::ShadowMode;
using engine::Vec3;

namespace {

void ExpectNear(Vec3 a, Vec3 b, const std::string& what) {
    EXPECT_LT(Vec3::Distance(a, b), 0.0001f) << what << ": " << a.ToString() << " instead of " << b.ToString();
}

} // namespace

TEST_F(ArenaFixture, TheCourtHasItsMeasures) {
    LeaveOutModelledNet();
    Builder.Build();
    struct Row {
        const char* Name;
        Vec3 Center, Size;
    };
    // The lines lie inside the floor: the sideline ends at 4.475 + 0.025 = 4.5, half of 9, and the
    // baseline at 8.975 + 0.025 = 9, half of 18. The top of the tape is at 2.395 + 0.035 = 2.43.
    for (const Row& row : {Row{"FreeZone", {0.1f, -0.06f, -4.0f}, {19.2f, 0.1f, 39.0f}},
                           Row{"Floor", {0.0f, -0.005f, 0.0f}, {9.0f, 0.01f, 18.0f}},
                           Row{"Sideline+", {4.475f, 0.004f, 0.0f}, {0.05f, 0.002f, 18.0f}},
                           Row{"Baseline-", {0.0f, 0.004f, -8.975f}, {9.0f, 0.002f, 0.05f}},
                           Row{"Tape", {0.0f, 2.395f, 0.0f}, {10.6f, 0.07f, 0.03f}},
                           Row{"End board", {0.1f, 0.4f, 15.7f}, {19.72f, 0.8f, 0.12f}}}) {
        ExpectNear(Piece(row.Name).LocalPosition(), row.Center, row.Name);
        ExpectNear(Piece(row.Name).LocalScale(), row.Size, row.Name);
    }
    // Merged meshes keep no count of their parts, so it is worked out from the vertices: 24 for a
    // box with four on each of six faces, 4 for a flat strip.
    const auto boxesOf = [&](const char* name, int corners) {
        return Piece(name).Get<MeshRenderer>()->Mesh->Data().VertexCount() / corners;
    };
    // 20 + 4 + 34 makes 58 boxes in a single mesh.
    EXPECT_EQ(boxesOf("FIVB markings", 24), 4 * 5 + 4 + 2 * 17);
    EXPECT_EQ(boxesOf("Net", 4), 89 + 9) << "single precision decides on the last cord";
    int trianglesOfABall = 0;
    // A part may come without a mesh and then adds nothing.
    for (const auto& part : engine::Model::Load("BrimvaleArt/Ball/BallCartBall")->Parts)
        if (part.Mesh) trianglesOfABall += part.Mesh->Data().TriangleCount();
    // The 14 balls are merged into one mesh, so the count must be an exact multiple of one ball's
    // triangles.
    EXPECT_EQ(Piece("Cart balls").Get<MeshRenderer>()->Mesh->Data().TriangleCount(), 14 * trianglesOfABall);
}

TEST_F(ArenaFixture, AWomensNetHangsLower) {
    // Uses a builder of its own, as the fixture's has the default height. The tape drops by 0.19,
    // from 2.395 to 2.205, which puts its top at 2.205 + 0.035 = 2.24.
    GrayboxCourtBuilder(Hall, gameplay::CourtGeometry(gameplay::NetHeightProfile::Women224)).Build();
    EXPECT_FLOAT_EQ(Piece("Tape").LocalPosition().Y, 2.205f);
    EXPECT_FLOAT_EQ(Piece("BottomTape").LocalPosition().Y, 1.24f);
    EXPECT_FLOAT_EQ(Piece("PaddedPost").LocalPosition().Y, 0.85f);
}

TEST_F(ArenaFixture, OnlyWhatStandsLowCastsShadows) {
    LeaveOutModelledNet();
    Builder.Build();
    const auto shadows = [&](const char* name) { return Piece(name).Get<MeshRenderer>()->Shadows; };
    for (const char* name : {"PaddedPost", "Tape", "End board"}) EXPECT_EQ(shadows(name), ShadowMode::On) << name;
    for (const char* name : {"Floor", "Sideline+", "Net", "Arena lamp", "Far gym wall"})
        EXPECT_EQ(shadows(name), ShadowMode::Off) << name;
}

TEST_F(ArenaFixture, ALooseBallMeetsFloorsWallsAndPosts) {
    Builder.Build();
    for (const char* floor : {"Floor", "FreeZone", "Gym apron", "Near end floor"})
        EXPECT_TRUE(Piece(floor).Get<BallStop>()->Ground) << floor;
    EXPECT_FLOAT_EQ(Piece("PaddedPost").Get<BallStop>()->Bounce, 0.35f);
    // This stop has no renderer: it holds the ball without being seen.
    EXPECT_FALSE(Piece("Hall side ball stop").Get<engine::Renderer>());
    EXPECT_FALSE(Piece("Tape").Get<BallStop>());
}

// Case and surrounding blanks do not matter, but the word must match as a whole. A longer word, an
// empty one or no value at all means the local arena.
TEST(MobileVenue, OnlyOneWordMeansTheArena) {
    EXPECT_FALSE(MobileVenue::IsLocal("bowl"));
    EXPECT_FALSE(MobileVenue::IsLocal("  BOWL "));
    EXPECT_TRUE(MobileVenue::IsLocal("bowls"));
    EXPECT_TRUE(MobileVenue::IsLocal(""));
    EXPECT_TRUE(MobileVenue::IsLocal(std::nullopt));
}

TEST(CourtMaterials, PatternsBelongToOpaqueSurfaces) {
    const Headless window;
    const auto wall = CourtMaterials::MakeMaterial({0.5f, 0.5f, 0.5f});
    EXPECT_TRUE(wall->Instanced);
    EXPECT_TRUE(wall->TextureOf("_Detail"));
    CourtMaterials::Textured(wall, CourtMaterials::Surface::Ribs, 1.6f, 0.5f, 0.25f);
    // The mask picks one of four patterns by its channel, and the ribs sit in the third.
    EXPECT_EQ(wall->Vector("_DetailMask"), (engine::Vec4{0.0f, 0.0f, 1.0f, 0.0f}));
    // The second argument makes a material that is not instanced, unlike the wall above.
    EXPECT_FALSE(CourtMaterials::MakeMaterial(engine::Color::White, true)->Instanced);
}
