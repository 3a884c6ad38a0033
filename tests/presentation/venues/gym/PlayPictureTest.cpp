/*
 * Checks the shading laid over the play camera's picture, first as numbers and then in a rendered
 * frame. PlayPicture changes the camera while it lives and gives it back when it is destroyed.
 */
#include "presentation/ball_and_cameras/picture/PlayPicture.h"

#include "tests/presentation/venues/gym/GymFixture.h"

using namespace presentation;

TEST(PlayPicture, DarkensTheTopCornersMostAndGlowsOnTheLeft) {
    EXPECT_NEAR(PlayPicture::ShadeAt(-1.0f, 1.0f), 0.1904f, 0.0005f);
    EXPECT_NEAR(PlayPicture::ShadeAt(1.0f, -1.0f), 0.082f, 0.001f);
    EXPECT_EQ(PlayPicture::ShadeAt(0.0f, -0.12f), 0.0f);
    const auto glow = PlayPicture::AirGlowMesh(0.16f, false)->Data().Colors;
    EXPECT_EQ(glow.front().A, 0.0f);
    // The last eleven colours run from 0.16 down to 0.04, a quarter of the strength.
    EXPECT_FLOAT_EQ(glow[glow.size() - 11].A, 0.16f);
    EXPECT_FLOAT_EQ(glow.back().A, 0.04f);
}

TEST_F(GymFixture, ThePictureHasWhatTheDeviceAffordsAndGivesTheCameraBack) {
    engine::Camera& camera = *Window.Eye;
    camera.Background = engine::Color::White;
    LocalLook::Set(Mood::Golden);
    {
        const PlayPicture picture(camera, Hall);
        EXPECT_TRUE(picture.Vignette() && picture.AirGlow() && picture.SoftHall() && camera.KeepsOpaqueCopy);
        picture.Draw();
        const engine::Picture seen = Window.Frame();
        EXPECT_EQ(seen.At(32, 34).B, 255) << "through the curtain";
        // The white background stays full near the middle and darkens in the corner.
        EXPECT_LT(seen.At(63, 63).B, 225);
    }
    EXPECT_FALSE(camera.KeepsOpaqueCopy);

    GraphicsTier::Reload("vignette = off\nsoftHall = off");
    const PlayPicture plain(camera, Hall);
    // The air glow goes as well, though neither setting names it.
    EXPECT_FALSE(plain.Vignette() || plain.AirGlow() || plain.SoftHall() || camera.KeepsOpaqueCopy);
}
