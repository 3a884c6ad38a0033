/*
 * Builds the hall and checks what the arena's dressing, reflection and lighting make of it. The
 * fixture's builder has to put up the plain hall first, because dressing works on those pieces: it
 * repaints some, switches others off and adds models in their place. The board test makes its own
 * small hall instead. Quality, pipeline and ambient settings are shared by the whole process, so
 * the order in which they are read, changed and given back matters.
 */
#include "presentation/venues/arena/ArenaDressing.h"

#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "presentation/venues/arena/ArenaLighting.h"
#include "presentation/venues/arena/ArenaReflection.h"
#include "presentation/venues/arena/MobileArenaModels.h"
#include "tests/presentation/venues/ArenaFixture.h"

using namespace presentation;
using engine::Renderer;

TEST_F(ArenaFixture, DressingRepaintsTheHall) {
    Builder.Build();
    ArenaDressing::Dress(Builder, Hall, true);
    EXPECT_EQ(Paint("Floor")->Color(), ArenaDressing::Court);
    EXPECT_EQ(Paint("AttackZone")->Color(), ArenaDressing::FrontZone);
    EXPECT_EQ(Paint("Far gym wall")->Color(), ArenaDressing::HallWall);
    EXPECT_NE(Paint("Architecture column")->Color(), ArenaDressing::Navy) << "it shared its paint with the wall band";
    EXPECT_FALSE(Piece("Bleacher seats").Get<Renderer>()->IsActive());

    EXPECT_EQ(Paint("End board")->Color(), ArenaDressing::Ribbon);
    // The glow is read after a score has been shown, so an update that put the boards back to
    // another brightness would be noticed.
    Builder.ShowScore(0, 0, gameplay::TeamSide::Near);
    EXPECT_FLOAT_EQ(Paint("Side board near")->Float("_Glow"), 0.95f);
    EXPECT_FLOAT_EQ(Paint("End board")->Float("_Glow"), 0.6f);
}

TEST_F(ArenaFixture, ModelsTakeThePlaceOfBoxes) {
    Builder.Build();
    ArenaDressing::Dress(Builder, Hall, true);
    for (const char* model : {"Scorer table model", "Scorer chair model", "NearBench model", "FarBench model",
                              "Far wall model", "Near wall model", "Identity wall cabinet", "Lighting rig",
                              "Scoreboard cabinet", "Combined LED modules", "Local board details", "Ball cart"})
        EXPECT_TRUE(Hall.Child(model)) << model;
    // Replaced boxes stay in the hall but must be inactive. They are found by the start of their
    // names, and some of these are cut to spare the new models: "Scorer table t" does not match
    // "Scorer table model".
    for (const Renderer* box : Hall.GetAllBelow<Renderer>())
        for (const char* replaced : {"Side board", "End board", "Scorer table t", "Scorer monitor", "Scorer chair s",
                                     "Far gym wall", "Near wall band", "Lamp truss", "Arena roof", "Scoreboard crown"})
            EXPECT_FALSE(box->IsActive() && box->Owner().Name.starts_with(replaced)) << box->Owner().Name;
}

TEST_F(ArenaFixture, WholeModulesFillABoard) {
    struct Case {
        float Length;
        int Modules;
    };
    // The number of modules is whole and their width gives way: 3.36 takes four of 0.84, 4.8 takes
    // five of 0.96, 1.2 takes one of 1.2 and 2.4 takes three of 0.8.
    for (const auto& [length, modules] : {Case{3.36f, 4}, {4.8f, 5}, {1.2f, 1}, {2.4f, 3}}) {
        engine::Node& hall = engine::Node::Create("Boards", &Hall);
        const auto paint = CourtMaterials::MakeMaterial(engine::Color::White);
        CourtMaterials::Box(hall, "End board", {1.0f, 0.4f, 5.0f}, {length, 0.8f, 0.12f}, paint);
        MobileArenaModels::Dress(hall, false);
        const auto module = engine::Model::Load("BrimvaleArt/Boards/BoardModule");
        int faces = 0;
        // Counts the triangles of one module's lit face, three indices to a triangle. Materials
        // and submeshes are paired by index.
        for (const auto& part : module->Parts)
            for (std::size_t i = 0; part.Mesh && i < part.Materials.size(); ++i)
                if (part.Materials[i]->Name == "LED module face")
                    faces += static_cast<int>(part.Mesh->Data().SubMeshes[i].size()) / 3;
        for (const auto* all : hall.GetAllBelow<engine::MeshRenderer>()) {
            // Other combined meshes may bear the same name, so the faces are picked out by the
            // board's own paint.
            if (all->Owner().Name != "Combined LED modules" || all->Material() != paint) continue;
            EXPECT_EQ(all->Mesh->Data().TriangleCount(), modules * faces) << length;
            EXPECT_NEAR(all->Bounds().Size().X, length, 0.01f);
            // The box is centred at 5.0 and 0.12 deep, which puts its front at 5.0 - 0.06 = 4.94.
            EXPECT_NEAR(all->Bounds().Center.Z, 4.94f, 0.02f) << "its front stands where the board's was";
            // Zero now marks that the mesh was found. If none matches, the count stays as it was
            // and the check after the loop fails.
            faces = 0;
        }
        EXPECT_EQ(faces, 0) << "no modules";
        hall.Destroy();
    }
}

TEST_F(ArenaFixture, TheFloorReflectsWhatIsNotHidden) {
    Builder.Build();
    Renderer* always = Piece("Tape").Get<Renderer>();
    Renderer* once = Piece("BottomTape").Get<Renderer>();
    // Both renderers are handed over to be hidden, but only this one was off beforehand.
    // Afterwards each must have its own earlier state back, not simply be switched on.
    always->ForcedOff = true;
    const std::array<Renderer*, 2> hidden{always, once};
    // Drawing is spread over calls until one returns false, and the floor must not show the
    // texture before that.
    ArenaReflection reflection(Hall, engine::Color::Black);
    while (reflection.Draw(hidden)) EXPECT_FALSE(Paint("Floor")->TextureOf("_Reflection")) << "it is not complete";
    EXPECT_TRUE(always->ForcedOff);
    EXPECT_FALSE(once->ForcedOff);
    EXPECT_TRUE(Paint("Floor")->TextureOf("_Reflection"));
    EXPECT_FALSE(Paint("PaddedPost")->TextureOf("_Reflection"));
}

TEST(ArenaLighting, AMatchGivesTheShadowSettingsBack) {
    const Headless window;
    engine::Quality& quality = engine::Quality::Current();
    const engine::Quality before = quality;
    quality.Shadows = engine::Quality::ShadowUse::Off;
    quality.ShadowDistance = 20.0f;

    // Taken before the match's settings are applied, so that it holds the distance of 20 set
    // above.
    const auto held = ArenaLighting::HoldQuality();
    ArenaLighting::ApplyShadowQuality();
    EXPECT_FLOAT_EQ(engine::Pipeline::Current().ShadowDistance, 42.0f);
    held.Restore();
    EXPECT_FLOAT_EQ(quality.ShadowDistance, 20.0f);
    // The quality gets its 20 back, but the pipeline gets zero because shadows are off.
    EXPECT_FLOAT_EQ(engine::Pipeline::Current().ShadowDistance, 0.0f) << "there are no shadows";
    // The settings are shared, so tests that run later need the first values back.
    quality = before;
}

TEST_F(ArenaFixture, AMatchIsBrighterOnTheCourtThanAround) {
    engine::Node& key = ArenaLighting::Create("Gym Light");
    ArenaLighting::ApplyAmbient();
    // Read between the two calls, since Light darkens the ambient sky that ApplyAmbient has set.
    const float sky = engine::Ambient::Current().Sky.G;
    ArenaDressing::Light(&key);
    EXPECT_LT(engine::Ambient::Current().Sky.G, sky);
    EXPECT_FLOAT_EQ(key.Get<engine::Light>()->Intensity, 1.18f * 0.774f);
    // There may be no key light to dim; here the call only has to return.
    ArenaDressing::Light(nullptr);
}
