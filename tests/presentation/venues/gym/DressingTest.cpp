/*
 * Checks how the gym is dressed: its daylight, near wall, slat panels, net, merged surfaces, props
 * and floor prints. Most tests dress the hall through the fixture and then look up pieces and
 * paints by name, so renaming a piece breaks them. The triangle counters at the top let tests
 * compare what is drawn before and after a change without knowing the meshes. Settings that shape
 * the build, such as the mood or a graphics tier, are put in place before the hall is built.
 */
#include "base/Errors.h"
#include "engine/models/Model.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/court/MergedSurface.h"
#include "presentation/venues/gym/LocalGym.h"
#include "presentation/venues/gym/LocalGymMaterials.h"
#include "tests/presentation/venues/gym/GymFixture.h"

using namespace presentation;
using engine::Color;
using engine::MeshRenderer;
using engine::Node;
using engine::Vec3;

namespace {

// One row for each mood: the start of the window picture's name, the numbers of active pieces and
// the exact paint values expected.
struct Daylight {
    LocalLook::Mood Mood;
    const char* View;
    int Shafts, Patches, ShadowBoxes;
    float Sheen, LampGlow;
};

class GymMood : public GymFixture, public testing::WithParamInterface<Daylight> {};

// Counts what the merged surfaces hold at the moment; a surface may have no mesh and then adds
// nothing.
int MergedTriangles(const Node& hall) {
    int triangles = 0;
    for (const auto* surface : hall.GetAllBelow<MergedSurface>())
        if (surface->Mesh) triangles += surface->Mesh->Data().TriangleCount();
    return triangles;
}

// Counts the source meshes below a piece without asking whether they are shown. Each renderer must
// have a mesh.
int Triangles(const Node& piece) {
    int triangles = 0;
    for (const auto* part : piece.GetAllBelow<MeshRenderer>()) triangles += part->Mesh->Data().TriangleCount();
    return triangles;
}

} // namespace

TEST_P(GymMood, DecidesWhatFallsThroughTheWindows) {
    const Daylight& expected = GetParam();
    Dress(expected.Mood);
    // Finding the text at position 0 means that the name starts with it, so a longer texture name
    // passes too.
    EXPECT_EQ(Paint("Local exterior daylight")->Texture()->Name.find(expected.View), 0u);
    EXPECT_EQ(Count("Local light shaft"), expected.Shafts);
    EXPECT_EQ(Count("Local sun patches"), expected.Patches);
    EXPECT_EQ(Count("Local shadow stand-in"), expected.ShadowBoxes);
    EXPECT_EQ(Paint("Floor")->Float("_Smoothness"), expected.Sheen);
    const auto roof = LocalGymMaterials::Create(PresentationResources::For(Hall), "ceiling");
    EXPECT_EQ(roof.at("Local diffuser")->Float("_Glow"), expected.LampGlow);
}

// The rows are named Mood0 to Mood3 by their position, so inserting one renames those after it.
// Golden differs most: six shafts, no shadow boxes and a duller floor at 0.21.
INSTANTIATE_TEST_SUITE_P(All, GymMood,
                         testing::Values(Daylight{LocalLook::Mood::Afternoon, "WindowViewAfternoon", 0, 1, 20, 0.38f,
                                                  0.55f},
                                         Daylight{LocalLook::Mood::Evening, "WindowViewEvening", 0, 0, 20, 0.38f, 0.9f},
                                         Daylight{LocalLook::Mood::Overcast, "Local cloud", 0, 0, 20, 0.38f, 0.55f},
                                         Daylight{LocalLook::Mood::Golden, "Local sunset", 6, 0, 0, 0.21f, 0.9f}),
                         [](const auto& info) { return "Mood" + std::to_string(info.index); });

TEST_F(GymFixture, TheNearWallRepeatsTheFarOne) {
    Dress();
    Node& origin = LocalGym::NearWallFrame(Hall);
    EXPECT_EQ(Count("Local near wall frame"), 1);
    // The near wall's frame is a half turn with a shift along z: x goes from 2 to -2, and z from
    // 18 to -18 - 11.3 = -29.3.
    EXPECT_LT(Vec3::Distance(origin.ToWorld({2.0f, 3.0f, 18.0f}), {-2.0f, 3.0f, -29.3f}), 0.001f);
    EXPECT_NEAR(engine::Model::Measure(Piece("Local near league banner"))->Center.Y, 4.0f, 0.05f);
    EXPECT_EQ(Count("League banner export"), 2) << "the near banners leave theirs to the sign";
    for (const auto* part : Piece("Local near banners").GetAllBelow<MeshRenderer>())
        EXPECT_LT(part->Bounds().Max().Z, -29.0f) << part->Owner().Name;
}

TEST_F(GymFixture, SlatPanelsFillTheRoomBetweenThePillars) {
    Dress();
    const auto bays = Hall.FindContaining("Local slat bay");
    ASSERT_EQ(bays.size(), 14u);
    EXPECT_NEAR(bays[1]->LocalScale().X, 1.0f, 0.0001f);
    // The last bay is squeezed to about 92 percent of its width, while the second keeps its full
    // size.
    EXPECT_NEAR(bays.back()->LocalScale().X, 0.9216f, 0.0001f);
}

TEST_F(GymFixture, TheNetsBandsLieOverItsCordsAsPlayersSeeThem) {
    // Reloaded before Build, so that the net is made under this setting.
    GraphicsTier::Reload("edgeCoverage = on");
    Builder.Build();
    const auto& net = *Piece("Net").GetBelow<engine::MeshRenderer>();
    ASSERT_EQ(net.Materials.size(), 2u) << "cords, then bands";
    for (const float z : {-15.0f, 15.0f}) {
        Window.Eye->Owner().SetPosition({0.0f, 5.0f, z});
        // The queues are read after a frame with the eye in its new place. Bands must come later
        // than cords from both ends of the court, so an order that suits one side is not enough.
        Window.Frame();
        EXPECT_GT(net.Materials[1]->Queue(), net.Materials[0]->Queue()) << "seen from z = " << z;
    }
}

TEST_F(GymFixture, StillPiecesAreDrawnTogetherAndCanBeSwitchedOff) {
    Dress();
    EXPECT_LE(Hall.GetAllBelow<MergedSurface>().size(), 60u);
    // The rack is measured on its own first, so the merged total can be expected to fall by
    // exactly that number.
    const int all = MergedTriangles(Hall), rack = Triangles(Piece("Local ball-rack"));
    ASSERT_GT(rack, 0);
    Piece("Local ball-rack").SetActive(false);
    // The merged meshes are compared after a frame, which lets them take up the switch.
    Window.Frame();
    EXPECT_EQ(MergedTriangles(Hall), all - rack);
    Piece("Local ball-rack").SetActive(true);
    Window.Frame();
    EXPECT_EQ(MergedTriangles(Hall), all);

    GraphicsTier::Simplify(Hall, Hall.ChildCount(), GraphicsTier::Decor::Simple);
    Window.Frame();
    // The simple decor must drop more triangles than the rack alone did.
    EXPECT_LT(MergedTriangles(Hall), all - rack);
}

TEST_F(GymFixture, AMissingModelIsReported) {
    // LocalGym treats an unknown model as an error, while MobileArenaArt answers with nothing.
    // Neither may leave a half-made node in the hall.
    EXPECT_THROW(LocalGym::Place(Hall, "piano", {}), base::InvalidOperationError);
    EXPECT_FALSE(MobileArenaArt::Place(Hall, "piano", "Piano", {}, 0.0f));
    EXPECT_EQ(Hall.ChildCount(), 0);
}

TEST_F(GymFixture, PropsSharePaintByModelSurfaceAndTint) {
    engine::Resources::Add<const engine::Model>("BrimvaleArt/Pad", [] {
        engine::Model model;
        auto& part = model.Parts.emplace_back(engine::Model::Part{.Name = "Pad", .Mesh = engine::Mesh::Cube()});
        // The three names carry different endings, and their order gives the indices used below: 0
        // for vinyl, 1 for chrome, 2 for velvet.
        for (const char* name : {"Pad vinyl.002", "Chrome (Instance)", "Velvet.red"})
            part.Materials.push_back(std::make_shared<engine::Material>(nullptr, name));
        return std::make_shared<const engine::Model>(std::move(model));
    });
    const auto paints = [&](std::optional<Color> tint, const SurfaceSet& overrides = {}) {
        return MobileArenaArt::Place(Hall, "Pad", "Pad", {}, 0.0f, tint, overrides)->Get<MeshRenderer>()->Materials;
    };
    const Color red{1.0f, 0.0f, 0.0f};
    const auto plain = paints({}), tinted = paints(red);
    // Equal pointers show that the paint is shared. Asking again after the tinted pad also shows
    // that a tint does not displace the plain paint.
    EXPECT_EQ(paints({}), plain);
    EXPECT_EQ(tinted[0]->Color(), red);
    // The tint reaches the vinyl but leaves the chrome's colour alone.
    EXPECT_EQ(tinted[1]->Color(), plain[1]->Color());
    EXPECT_EQ(plain[1]->Float("_Metallic"), 1.0f);
    EXPECT_EQ(plain[2]->Name, "Prop Velvet.red");
    // An override is found by the model's own surface name, without the "Prop " that the finished
    // paint carries.
    EXPECT_EQ(paints({}, {{"Velvet.red", tinted[0]}})[2], tinted[0]);
}

TEST_F(GymFixture, OnlyTheClubsOwnSponsorShowsAsARule) {
    Dress();
    Builder.ShowClubFlag({engine::Texture::White(), Color::White, nullptr}, Color::Black, "Otters", true);
    EXPECT_TRUE(Paint("FreeZone")->IsOn("BRIMVALE_FLOOR_PRINT"));
    // A print slot with an ink of zero alpha stays invisible although printing is switched on for
    // this paint.
    EXPECT_EQ(Paint("FreeZone")->ColorOf("_PrintInkB").A, 0.0f);
    EXPECT_FALSE(Paint("Floor")->IsOn("BRIMVALE_FLOOR_PRINT"));
    // Sixteen tiles, four more sides for each of three bands, and four prints on the posts.
    EXPECT_EQ(Triangles(Piece("Local sponsor boards")), 2 * (16 + 12 + 4));
}

TEST_F(GymFixture, PrintsStayOnTheFloorOfATurnedHall) {
    GraphicsTier::Reload("sponsors = all");
    // Moved and turned before dressing, so a print laid out in the hall's local numbers would miss
    // its place in the world.
    Hall.SetLocal({3.0f, 0.0f, 0.0f}, engine::Quaternion::AngleAxis(90.0f, engine::Up));
    Dress();
    Builder.ShowClubFlag({engine::Texture::White(), Color::White, nullptr}, Color::Black, "Otters", false);
    const engine::Vec4 crest = Paint("Floor")->Vector("_PrintA"), axes = Paint("Floor")->Vector("_PrintAxes");
    const Vec3 at = Hall.ToWorld({0.0f, 0.0f, 5.7f});
    // The four axis numbers work as two rows that turn world x and z into print coordinates; the
    // crest's centre is held in those coordinates.
    EXPECT_NEAR(at.X * axes.X + at.Z * axes.Y, crest.X, 0.001f);
    EXPECT_NEAR(at.X * axes.Z + at.Z * axes.W, crest.Y, 0.001f);
    EXPECT_EQ(Paint("Floor")->ColorOf("_PrintInk2").A, 0.0f) << "a crest without an emblem";
    // The strip is one more rectangle of two triangles: 66 in all, against 64 without it.
    EXPECT_EQ(Triangles(Piece("Local sponsor boards")), 2 * (16 + 12 + 4 + 1)) << "with the strip";
}
