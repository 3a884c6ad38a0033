/*
 * Checks how club colours reach the ball, the floor and the small preview tiles, and how
 * registered models are fitted into the hall. The tests put cubes of known size and colour under
 * the paths that the art code loads, then compare material colours and measured bounds. What a
 * path yields is shared state, so a test registers its model before it calls the code that loads
 * it.
 */
#include "presentation/venues/court/ClubLookArt.h"

#include "engine/models/Model.h"
#include "engine/platform/Resources.h"
#include "presentation/imported_athlete/KitAppearance.h"
#include "presentation/venues/court/DownloadedCourtDecor.h"
#include "presentation/venues/court/DownloadedVolleyballArt.h"
#include "tests/presentation/venues/ArenaFixture.h"

using namespace presentation;
using app::ClubLooks;
using engine::Color;
using engine::MeshRenderer;
using engine::Vec3;
using KitAppearance::ToColor;

namespace {

constexpr app::BallColours Pastel{{0.9f, 0.7f, 0.7f}, {0.7f, 0.9f, 0.7f}, {0.7f, 0.7f, 0.9f}};

/// A cube of that size around `center`, with a material for each colour.
void AddModel(const char* path, Vec3 center, Vec3 size, std::vector<Color> colors) {
    // The loader copies path data and colours, because it can run after AddModel has returned and
    // its arguments are gone.
    engine::Resources::Add<const engine::Model>(path, [=] {
        engine::Model model;
        auto& part = model.Parts.emplace_back(
            engine::Model::Part{"Model", center, engine::Quaternion::Identity, size, engine::Mesh::Cube(), {}});
        for (const Color& color : colors) part.Materials.push_back(CourtMaterials::MakeMaterial(color));
        return std::make_shared<const engine::Model>(std::move(model));
    });
}

// The colours come in the order of the material slots, so a comparison also checks which slot got
// which colour.
std::vector<Color> ColorsOf(const engine::Node& node) {
    std::vector<Color> colors;
    for (const auto& material : node.GetBelow<MeshRenderer>()->Materials) colors.push_back(material->Color());
    return colors;
}

} // namespace

TEST_F(ArenaFixture, ABallChangesItsLookAnyNumberOfTimes) {
    EXPECT_EQ(DownloadedVolleyballArt::CreateBall(Hall).GetBelow<MeshRenderer>()->Material()->Shader()->Name(),
              "Brimvale/Ball panel");

    // With a null model at this path the ball falls back to the plain shader.
    engine::Resources::Add<const engine::Model>("BrimvaleArt/Ball/BrimvaleBall", [] { return nullptr; });
    engine::Node& plain = DownloadedVolleyballArt::CreateBall(Hall);
    EXPECT_EQ(plain.GetBelow<MeshRenderer>()->Material()->Shader()->Name(), "Brimvale/Ball");

    // These three colours differ clearly from one another and from those painted later. The
    // expected order below is Third, First, Second for slots 0, 1 and 2.
    AddModel("DownloadedArt/Volleyball", {}, engine::One,
             {{0.7f, 0.7f, 0.75f}, {0.75f, 0.3f, 0.1f}, {0.0f, 0.3f, 0.7f}});
    const engine::Node& ball = DownloadedVolleyballArt::CreateBall(Hall, Pastel);
    const std::vector<Color> pastel{ToColor(Pastel.Third), ToColor(Pastel.First), ToColor(Pastel.Second)};
    EXPECT_EQ(ColorsOf(ball), pastel);
    ClubLookArt::PaintBall(ball, ClubLooks::ClassicBall);
    EXPECT_EQ(ColorsOf(ball).front(), ToColor(ClubLooks::ClassicBall.Third));
    // By now the model's own colours are gone from the ball. Getting the pastel order back shows
    // that a slot keeps its role however often it is painted.
    ClubLookArt::PaintBall(ball, Pastel);
    EXPECT_EQ(ColorsOf(ball), pastel);
}

TEST_F(ArenaFixture, PropsStandOnTheirPlace) {
    // Nothing is registered under this name, so there is no node to return.
    EXPECT_FALSE(DownloadedCourtDecor::Place(Hall, "nothing", {}, 1.0f, 0.0f));
    // The centre lies off the origin on purpose. A cube 4 high placed with height 2 is halved, and
    // its middle must end at Y = 0 + 2 / 2 = 1 above the asked place, with the model's own offset
    // cancelled.
    AddModel("DownloadedArt/crate", {3.0f, -2.0f, 1.0f}, {1.0f, 4.0f, 1.0f}, {Color::White});
    engine::Node* crate = DownloadedCourtDecor::Place(Hall, "crate", {5.0f, 0.0f, -1.0f}, 2.0f, 90.0f);
    ASSERT_TRUE(crate);
    EXPECT_EQ(crate->Name, "Downloaded crate");
    const engine::Bounds bounds = *engine::Model::Measure(*crate);
    EXPECT_LT(Vec3::Distance(bounds.Center, {5.0f, 1.0f, -1.0f}), 0.001f) << bounds.Center.ToString();
    EXPECT_NEAR(bounds.Size().Y, 2.0f, 0.001f);
}

TEST_F(ArenaFixture, AModelledNetSpansTheCourt) {
    LeaveOutModelledNet();
    EXPECT_FALSE(DownloadedVolleyballArt::TryCreateNet(Hall, 2.24f, 10.6f));
    // The model is 9 wide, so it has to be stretched to reach the 10.6 asked for.
    AddModel("DownloadedArt/CourtNet", {}, {9.0f, 1.0f, 0.1f}, {Color::White});
    EXPECT_TRUE(DownloadedVolleyballArt::TryCreateNet(Hall, 2.24f, 10.6f));
    EXPECT_NEAR(engine::Model::Measure(Piece("Net"))->Size().X, 10.6f, 0.001f);
    // The net is lowered by the difference to a height of 2.43: 2.24 - 2.43 = -0.19.
    EXPECT_NEAR(Piece("Net").LocalPosition().Y, -0.19f, 0.001f);
    // Takes the cube out of use again by putting the null loader back at its path.
    LeaveOutModelledNet();
}

TEST_F(ArenaFixture, CourtLooksPaintTheFloorAlone) {
    Builder.Build();
    // Read before painting, since the check is that this colour stays as it was.
    const Color line = Paint("Sideline+")->Color();
    ClubLookArt::PaintFloor(Hall, ClubLooks::HarborCourt);
    EXPECT_EQ(Paint("Floor")->Color(), ToColor(ClubLooks::HarborCourt.Court));
    EXPECT_EQ(Paint("FreeZone")->Color(), ToColor(ClubLooks::HarborCourt.Surround));
    EXPECT_EQ(Paint("Sideline+")->Color(), line);
}

TEST(ClubLookArt, TilesShowCourtAndBall) {
    const Headless window;
    const engine::Picture court = ClubLookArt::CourtTile("test", ClubLooks::HarborCourt)->Pixels();
    // Column 48 is the middle of the tile. The two line pixels below mirror each other about (48,
    // 32): 36 columns and 18 rows to either side.
    EXPECT_EQ(court.At(48, 10), engine::Color32(Color{0.1f, 0.12f, 0.16f})) << "the net";
    EXPECT_EQ(court.At(12, 14), court.At(84, 50)) << "lines";
    // Column 40 is 8 from the net and column 20 is 28 from it, so they fall into different zones
    // of one half.
    EXPECT_NE(court.At(20, 30), court.At(40, 30)) << "the front zone";

    const auto tile = ClubLookArt::BallTile("test", ClubLooks::ClassicBall);
    // Compares the pointers, not the pixels: asking again with the same name and look must hand
    // out the same tile.
    EXPECT_EQ(tile, ClubLookArt::BallTile("test", ClubLooks::ClassicBall));
    const engine::Picture& ball = tile->Pixels();
    // The corner lies outside the round ball and must be fully transparent.
    EXPECT_EQ(ball.At(0, 0), engine::Color32(0, 0, 0, 0));
    const engine::Color32 middle = ball.At(36, 37);
    EXPECT_EQ(middle.A, 255);
    EXPECT_EQ(middle.R, middle.B) << "white is the brightest of the three";
}
