#include "presentation/venues/arena/ArenaDressing.h"

#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "presentation/venues/arena/ArenaLighting.h"
#include "presentation/venues/arena/ArenaReflection.h"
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
    EXPECT_TRUE(Piece("Scorer table top").IsActive());

    EXPECT_EQ(Paint("End board")->Color(), ArenaDressing::Ribbon);
    Builder.ShowScore(0, 0, gameplay::TeamSide::Near);
    EXPECT_FLOAT_EQ(Paint("Side board near")->Float("_Glow"), 0.95f);
    EXPECT_FLOAT_EQ(Paint("End board")->Float("_Glow"), 0.6f);
}

TEST_F(ArenaFixture, TheFloorReflectsWhatIsNotHidden) {
    Builder.Build();
    Renderer* always = Piece("Tape").Get<Renderer>();
    Renderer* once = Piece("BottomTape").Get<Renderer>();
    always->ForcedOff = true;
    const std::array<Renderer*, 2> hidden{always, once};
    const auto picture = ArenaReflection::Capture(Hall, hidden, engine::Color::Black);
    EXPECT_TRUE(always->ForcedOff);
    EXPECT_FALSE(once->ForcedOff);
    EXPECT_EQ(Paint("Floor")->TextureOf("_Reflection"), picture);
    EXPECT_FALSE(Paint("PaddedPost")->TextureOf("_Reflection"));
}

TEST(ArenaLighting, AMatchGivesTheShadowSettingsBack) {
    const Headless window;
    engine::Quality& quality = engine::Quality::Current();
    const engine::Quality before = quality;
    quality.Shadows = engine::Quality::ShadowUse::Off;
    quality.ShadowDistance = 20.0f;

    const auto held = ArenaLighting::HoldQuality();
    ArenaLighting::ApplyShadowQuality();
    EXPECT_FLOAT_EQ(engine::Pipeline::Current().ShadowDistance, 42.0f);
    held.Restore();
    EXPECT_FLOAT_EQ(quality.ShadowDistance, 20.0f);
    EXPECT_FLOAT_EQ(engine::Pipeline::Current().ShadowDistance, 0.0f) << "there are no shadows";
    quality = before;
}

TEST_F(ArenaFixture, AMatchIsBrighterOnTheCourtThanAround) {
    engine::Node& key = ArenaLighting::Create("Gym Light");
    ArenaLighting::ApplyAmbient();
    const float sky = engine::Ambient::Current().Sky.G;
    ArenaDressing::Light(&key);
    EXPECT_LT(engine::Ambient::Current().Sky.G, sky);
    EXPECT_FLOAT_EQ(key.Get<engine::Light>()->Intensity, 1.18f * 0.774f);
    ArenaDressing::Light(nullptr);
}
