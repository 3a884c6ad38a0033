/*
 * Draws small scenes through a Headless program and judges the pixels that come back. A test
 * places meshes, asks Frame() for a Picture, and uses Eye->ToScreen to find which pixel shows a
 * given place in the world. Picture rows count from the bottom while Canvas rows count from the
 * top, so menu tests turn one into the other with 64 minus the row. Ambient, Quality and Pipeline
 * settings outlive a single program, which is why tests that change Quality or Pipeline assign {}
 * once they are done with them.
 */
#include <gtest/gtest.h>
#include <malloc.h>

#include "engine/core/Log.h"
#include "engine/gui/Canvas.h"
#include "engine/platform/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "tools/harness/Headless.h"
#include "tools/scene/TestScene.h"

using namespace engine;

namespace {

constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1}, White{1, 1, 1};

/// R, G, B, W, or . for dark; ? for mixtures.
char Ink(const Picture& picture, int x, int y) {
    // Each channel must be clearly on (above 200) or clearly off (below 60). One blended channel,
    // such as 128, is enough to make the pixel a '?', so a test for a pure colour also fails on a
    // smeared edge.
    const Color32 c = picture.At(x, y);
    const bool r = c.R > 200, g = c.G > 200, b = c.B > 200;
    const bool clear = (r || c.R < 60) && (g || c.G < 60) && (b || c.B < 60);
    return !clear ? '?' : r && g && b ? 'W' : r ? 'R' : g ? 'G' : b ? 'B' : '.';
}

// Listens to Log::Written, which is told of a line as it is written, so the count is complete when
// the action returns. Lines of every kind but Info count, errors as well as warnings.
int CountWarnings(const std::function<void()>& action) {
    int count = 0;
    auto token = Log::Written().Add([&](const LogLine& line) { count += line.Kind != LogKind::Info; });
    action();
    token.End();
    return count;
}

// Paint() hands out the same canvas each time, so a test fills Shown once and it appears in every
// frame. The program is given a plain pointer to a menu that is declared after it and so dies
// first; the tests therefore call SetMenu(nullptr) before they end.
struct StillMenu : MenuInterface {
    Canvas Shown;

    void HandleEvents() override {}
    void Update() override {}
    const Canvas& Paint() override { return Shown; }
};

} // namespace

// Puts a different colour on each side of the centre, so that a picture flipped along X or Y would
// swap or lose letters. The eye looks along +Z, with +X to the right and +Y up.
TEST(Drawing, TheWorldIsNotMirrored) {
    Headless program;
    const float size = 1.0f;
    program.Place(Mesh::Cube(), {2, 0, 8}, program.Plain(Red), {size, size, size});
    program.Place(Mesh::Cube(), {-2, 0, 8}, program.Plain(Green), {size, size, size});
    program.Place(Mesh::Cube(), {0, 2, 8}, program.Plain(Blue), {size, size, size});
    // Seen from its face, and from behind.
    program.Place(Mesh::Quad(), {0, 0, 8}, program.Plain(White));
    // Turned by 180 degrees this quad shows its back, which is not drawn; the pixel is expected to
    // stay dark.
    program.Place(Mesh::Quad(), {0, -2, 8}, program.Plain(White)).Owner().SetRotation(Quaternion::Euler(0, 180, 0));
    // Mirrored things are not turned inside out.
    program.Place(Mesh::Cube(), {2, -2, 8}, program.Plain(Green), {-size, size, size});
    const Picture picture = program.Frame();
    const auto at = [&](Vec3 place) {
        const Vec3 pixel = program.Eye->ToScreen(place);
        return Ink(picture, static_cast<int>(pixel.X), static_cast<int>(pixel.Y));
    };
    // The picture is 64 pixels wide and high, so its middle is 32, and a value above 40 is plainly
    // to the right or above.
    EXPECT_GT(program.Eye->ToScreen({2, 0, 8}).X, 40.0f);
    EXPECT_GT(program.Eye->ToScreen({0, 2, 8}).Y, 40.0f);
    // A place behind the eye must not get a positive Z; X and Y alone could not tell it from one
    // in front.
    EXPECT_LE(program.Eye->ToScreen({0, 0, -1}).Z, 0.0f);
    // A cube of size 1 centred at z 8 has its near face at 7.5. The probe aims at that face, since
    // a point inside the cube would land on a slightly different pixel.
    EXPECT_EQ(at({2, 0, 7.5f}), 'R');
    EXPECT_EQ(at({-2, 0, 7.5f}), 'G');
    EXPECT_EQ(at({0, 2, 7.5f}), 'B');
    EXPECT_EQ(at({0, 0, 8}), 'W');
    EXPECT_EQ(at({0, -2, 8}), '.');
    EXPECT_EQ(at({2, -2, 7.5f}), 'G');

    // ScreenRay must undo ToScreen: a place is turned into a pixel, the pixel into a ray, and
    // walking the ray as far as the place is from its origin must lead back to within 0.01 of it.
    const Ray ray = program.Eye->ScreenRay({program.Eye->ToScreen({2, 0, 8}).X, program.Eye->ToScreen({2, 0, 8}).Y});
    EXPECT_LT(Vec3::Distance(ray.At(Vec3::Distance(ray.Origin, {2, 0, 8})), {2, 0, 8}), 0.01f);
}

// Lines, zones and marks lie on each other; seen from afar the upper one must win in every pixel.
TEST(Drawing, ThinLayersOnTheFloorDoNotFlicker) {
    // A narrow view from about 18 units away leaves little depth between the layers, which is
    // where they would start to fight for pixels.
    Headless program(120, 200);
    program.Eye->FieldOfView = 20.0f;
    // All three boxes are centred so that only their tops differ: red ends at -0.05 + 0.05 = 0,
    // blue at 0.0004 and white at 0.0016. White lies highest and must cover the other two.
    program.Place(Mesh::Cube(), {0, -0.05f, 0}, program.Plain(Red), {18, 0.1f, 30});
    program.Place(Mesh::Cube(), {0, 0.0f, 0}, program.Plain(Blue), {16, 0.0008f, 26});
    program.Place(Mesh::Cube(), {0, 0.0f, 0}, program.Plain(White), {14, 0.0032f, 22});
    for (int step = 0; step < 6; ++step) {
        // Each step shifts the eye by 0.173 along all three axes, up to 0.865 at the last, so the
        // layers are met at six different distances and angles rather than at one lucky one.
        const float way = static_cast<float>(step) * 0.173f;
        program.Eye->Owner().SetPosition({way, 3.0f + way, -18.0f + way});
        program.Eye->Owner().LookAt({0, 0, 0});
        const Picture picture = program.Frame();
        int wrong = 0;
        // The samples stay half a unit or more inside the white box, which reaches 7 to each side
        // and 11 to each end, so its edges and what lies beyond them are not counted as errors.
        for (float x = -6.5f; x < 6.5f; x += 0.1f)
            for (float z = -10.0f; z < 9.5f; z += 0.1f) {
                // The height of the white top, half of 0.0032, so the pixel found is the one that
                // shows this very spot.
                const Vec3 pixel = program.Eye->ToScreen({x, 0.0016f, z});
                // Places outside the picture are skipped, and so is its outermost row or column,
                // so that At() is asked only for pixels that exist.
                if (pixel.X < 1 || pixel.X >= 119 || pixel.Y < 1 || pixel.Y >= 199) continue;
                wrong += Ink(picture, static_cast<int>(pixel.X), static_cast<int>(pixel.Y)) != 'W';
            }
        EXPECT_EQ(wrong, 0) << "step " << step;
    }
}

TEST(Drawing, QueuesLayersAndHidingDecideWhatIsSeen) {
    Headless program;
    auto far = program.Plain(Red), near = program.Plain(Green);
    program.Place(Mesh::Quad(), {0, 0, 6}, far, {9, 9, 1});
    auto& front = program.Place(Mesh::Quad(), {0, 0, 5}, near, {9, 9, 1});
    // Every call draws a new frame, so each change made between two calls shows in the next
    // letter.
    const auto center = [&] { return Ink(program.Frame(), 32, 32); };
    EXPECT_EQ(center(), 'G');
    front.ForcedOff = true;
    EXPECT_EQ(center(), 'R');
    front.ForcedOff = false;
    front.Owner().Layer = 3;
    // The mask has one bit for each layer. With bit 3 cleared the eye passes over the green quad,
    // now on layer 3, and sees the red one behind it.
    program.Eye->Layers = ~(1u << 3);
    EXPECT_EQ(center(), 'R');
    program.Eye->Layers = ~0u;
    // With Only, the quad may still throw a shadow but is not itself seen, so red shows again.
    front.Shadows = ShadowMode::Only;
    EXPECT_EQ(center(), 'R');
    front.Shadows = ShadowMode::On;

    // See-through things come last and mix: green over red, half and half.
    auto glass = std::make_shared<Material>(Shader::Sprite());
    // Blue at alpha 0.5 over green gives 0.5 * 255, about 128, in both channels. Had the glass
    // been drawn before the green quad, or hidden it, the two would not be equal.
    glass->SetColor({0, 0, 1, 0.5f});
    program.Place(Mesh::Quad(), {0, 0, 4}, glass, {9, 9, 1});
    const Color32 mixed = program.Frame().At(32, 32);
    EXPECT_NEAR(mixed.G, 128, 6);
    EXPECT_NEAR(mixed.B, 128, 6);

    // One mesh drawn from code, for this frame alone.
    Graphics::Draw(Mesh::Quad(), Matrix4::Place({0, 0, 2}, {}, {9, 9, 1}), program.Plain(White));
    // The two lines are alike but their order matters: the first call draws the frame the quad was
    // queued for, the second draws the next one, where it must be gone.
    EXPECT_EQ(center(), 'W');
    EXPECT_NE(center(), 'W');
}

// Looks straight down on a gray floor with a cube above it and compares spots inside and outside
// the cube's shadow.
TEST(Drawing, ShadowsFallAwayFromTheLamp) {
    Headless program(100, 100);
    program.Eye->Owner().SetPosition({0, 12, 0});
    program.Eye->Owner().SetRotation(Quaternion::Euler(90, 0, 0));
    Ambient::Current() = {{0.2f, 0.2f, 0.2f}, {0.2f, 0.2f, 0.2f}, {0.2f, 0.2f, 0.2f}};
    auto gray = std::make_shared<Material>(Shader::Find("Lit"));
    gray->SetColor({0.5f, 0.5f, 0.5f});
    // The floor is 1 thick and centred at -0.5, so its top is at height 0, the height at which
    // brightness() looks.
    program.Place(Mesh::Cube(), {0, -0.5f, 0}, gray, {30, 1, 30});
    program.Place(Mesh::Cube(), {0, 2, 0}, gray, {1, 1, 1});
    Node& lamp = Node::Create("Lamp");
    // The light falls at 45 degrees, so a thing 2 above the floor throws its shadow 2 further
    // along X: the cube at x 0 darkens the floor around x 2.
    lamp.SetRotation(Quaternion::Euler(45, 90, 0));
    auto& light = lamp.Add<Light>();
    light.Shadows = Light::Softness::Soft;
    const Picture picture = program.Frame();
    const auto brightness = [&](float x, float z) {
        const Vec3 pixel = program.Eye->ToScreen({x, 0, z});
        return static_cast<int>(picture.At(static_cast<int>(pixel.X), static_cast<int>(pixel.Y)).G);
    };
    // The light travels towards +X and down.
    EXPECT_LT(brightness(2.0f, 0) + 40, brightness(-2.0f, 0));
    // Both spots are lit, one on the lamp's side of the cube and one 3 units beside the shadow, so
    // they must look nearly alike.
    EXPECT_NEAR(brightness(-2.0f, 0), brightness(2.0f, 3.0f), 3);
    // This cube hangs above z 3 just as the first hangs above z 0. If it threw a shadow, it would
    // fall on (2, 0, 3), which was lit in the earlier picture.
    program.Place(Mesh::Cube(), {0, 2, 3}, std::make_shared<Material>(Shader::Sprite()));
    const Vec3 behindGlass = program.Eye->ToScreen({2, 0, 3});
    const auto x = static_cast<int>(behindGlass.X), y = static_cast<int>(behindGlass.Y);
    EXPECT_EQ(program.Frame().At(x, y), picture.At(x, y)) << "see-through things throw no shadow";
    // Turning shadows off must leave a spot that no shadow reached exactly as bright as before.
    light.Shadows = Light::Softness::None;
    EXPECT_EQ(program.Frame().At(10, 10), picture.At(10, 10));
}

// Binds a quad wholly to its second bone and checks that drawing and Bake() both put it where that
// bone is.
TEST(Drawing, ASkinnedMeshFollowsItsBones) {
    Headless program;
    MeshData data = Mesh::Quad()->Data();
    for (int v = 0; v < 4; ++v) data.AddWeights(std::array{BoneWeight{1, 1.0f}});
    // A vertex goes through the bind pose of its bone and then through the bone's own place. The
    // pose takes 1 off Y and the hand adds (2, 1, 8), so the quad's middle ends at (2, 0, 8).
    data.BindPoses = {Matrix4::Identity, Matrix4::Move({0, -1, 0})};
    Node& body = Node::Create("body");
    auto& skin = body.Add<SkinnedMeshRenderer>();
    skin.Mesh = std::make_shared<Mesh>("skin", std::move(data));
    // The bones carry the quad 8 units away from the body's own node, so the bounds are made wide
    // enough to hold the place where it is really drawn.
    skin.LocalBounds = Bounds{{}, {20, 20, 20}};
    skin.SetMaterial(program.Plain(Red));
    Node& hip = Node::Create("hip");
    Node& hand = Node::Create("hand", &hip);
    hand.SetPosition({2, 1, 8});
    // The order counts: a BoneWeight names its bone by index, and the same index picks the bind
    // pose. Index 1 is the hand here.
    skin.Bones = {hip, hand};
    const Vec3 pixel = program.Eye->ToScreen({2, 0, 8});
    const auto x = static_cast<int>(pixel.X), y = static_cast<int>(pixel.Y);
    EXPECT_EQ(Ink(program.Frame(), x, y), 'R');
    MeshData pose;
    skin.Bake(pose);
    // The quad's first corner is at (-0.5, -0.5, 0); moved by (2, 0, 8) it becomes (1.5, -0.5, 8).
    EXPECT_LT(Vec3::Distance(pose.Positions.front(), {1.5f, -0.5f, 8}), 1e-4f);
    // A lost bone leaves the skin where it was.
    hand.Destroy();
    // One frame passes before the one that is looked at, so the skin must keep its place for
    // longer than the first frame after the loss.
    program.Frame();
    EXPECT_EQ(Ink(program.Frame(), x, y), 'R');
}

TEST(Drawing, ASkinnedMeshHeedsAsManyBonesAsItIsTold) {
    Headless program;
    MeshData data = Mesh::Quad()->Data();
    // The two weights pull the quad between the bones: 0.4 * -2.5 + 0.6 * 2.5 = 0.5. If only one
    // bone is heeded, the heavier one takes it all and the quad stands at 2.5. Being 1 wide, it
    // covers 0 to 1 in one case and 2 to 3 in the other, so the probes cannot be mistaken for each
    // other.
    for (int v = 0; v < 4; ++v) data.AddWeights(std::array{BoneWeight{0, 0.4f}, BoneWeight{1, 0.6f}});
    data.BindPoses.resize(2);
    auto& skin = Node::Create("body").Add<SkinnedMeshRenderer>();
    skin.Mesh = std::make_shared<Mesh>("skin", std::move(data));
    skin.LocalBounds = Bounds{{}, {20, 20, 20}};
    skin.SetMaterial(program.Plain(Red));
    Node& left = Node::Create("left");
    Node& right = Node::Create("right");
    left.SetPosition({-2.5f, 0, 8});
    right.SetPosition({2.5f, 0, 8});
    skin.Bones = {left, right};
    const auto at = [&](float x) {
        return Ink(program.Frame(), static_cast<int>(program.Eye->ToScreen({x, 0, 8}).X), 32);
    };
    EXPECT_EQ(at(0.5f), 'R');
    skin.BoneWeights = 1;
    EXPECT_EQ(at(2.5f), 'R');
    // Zero on the skin means that it sets no limit of its own, and the one in Quality takes over.
    skin.BoneWeights = 0;
    Quality::Current().BoneWeights = 1;
    EXPECT_EQ(at(2.5f), 'R');
    // Quality is shared, so the limit would otherwise reach the tests that run after this one.
    Quality::Current() = {};
}

// Two equal quads stand on either side of a lamp that shines on layer 29 alone. Nothing but the
// layer tells them apart, so a difference in brightness must come from the mask.
TEST(Drawing, ALampShinesOnItsLayersAlone) {
    Headless program;
    // Without any ambient light, the quad that the lamp passes over stays black instead of merely
    // darker.
    Ambient::Current() = {Color::Black, Color::Black, Color::Black};
    auto white = std::make_shared<Material>(Shader::Find("Lit"));
    program.Place(Mesh::Quad(), {-2, 0, 8}, white, {3, 3, 1});
    program.Place(Mesh::Quad(), {2, 0, 8}, white, {3, 3, 1}).Owner().Layer = 29;
    Node& node = Node::Create("Lamp");
    node.SetPosition({0, 0, 6});
    auto& lamp = node.Add<Light>();
    // The lamp hangs 2 in front of the quads and 2 to the side of each centre, about 2.8 away,
    // well within its range of 9.
    lamp.Shape = Light::Kind::Point;
    lamp.Range = 9;
    lamp.Intensity = 3;
    lamp.Layers = 1u << 29;
    const Picture picture = program.Frame();
    // Columns 20 and 44 are each 12 from the middle of the 64, one on each quad.
    EXPECT_LT(picture.At(20, 32).G, 10);
    EXPECT_GT(picture.At(44, 32).G, 60);
    Ambient::Current() = {};
}

TEST(Drawing, RibbonsSpritesAndParticlesFaceTheEye) {
    Headless program;
    const auto glass = std::make_shared<Material>(Shader::Sprite());
    auto& line = Node::Create("line").Add<LineRenderer>();
    line.Points = {{-3, 2, 8}, {3, 2, 8}};
    line.StartWidth = line.EndWidth = 1;
    line.StartColor = line.EndColor = Red;
    line.SetMaterial(glass);
    Node& place = Node::Create("sprite");
    place.SetPosition({0, 0, 8});
    auto& sprite = place.Add<SpriteRenderer>();
    sprite.Picture = Texture::White();
    sprite.Tint = Green;
    Node& source = Node::Create("particles");
    source.SetPosition({0, -2, 8});
    auto& particles = source.Add<ParticleSystem>();
    particles.SetMaterial(glass);
    particles.Set.StartColor = Blue;
    // Emit() stops at this limit, so asking for 9 leaves 3, and Count() says so before any frame
    // has run.
    particles.Set.MaxParticles = 3;
    particles.Emit(9);
    EXPECT_EQ(particles.Count(), 3);
    const Picture picture = program.Frame();
    const auto at = [&](Vec3 spot) {
        const Vec3 pixel = program.Eye->ToScreen(spot);
        return Ink(picture, static_cast<int>(pixel.X), static_cast<int>(pixel.Y));
    };
    EXPECT_EQ(at({2, 2, 8}), 'R');
    EXPECT_EQ(at({0, 0, 8}), 'G');
    EXPECT_EQ(at({0, -2, 8}), 'B');
}

// Draws the world at 0.4 of the size and the menu at full size. The red quad fills the view, so a
// gap left by the enlarging would show at the corners.
TEST(Drawing, ASmallerPictureIsEnlargedAndMenusStaySharp) {
    Headless program;
    program.Place(Mesh::Quad(), {0, 0, 5}, program.Plain(Red), {30, 30, 1});
    StillMenu menu;
    // A single pixel in column 11, row 11 from the top, which is row 64 - 12 = 52 of the picture.
    // Its neighbours at 10 and 12 must stay red; had the menu been enlarged with the world, white
    // would have spread over them.
    menu.Shown.Fill({11, 11, 1, 1}, White);
    program.App.SetMenu(&menu);
    program.Eye->KeepsOpaqueCopy = true;
    // 64 * 0.4 is 25.6, no whole number, so the sizes must be rounded and the result must still
    // fill all 64 pixels.
    Pipeline::Current().RenderScale = 0.4f;
    const Picture picture = program.Frame();
    Pipeline::Current() = {};
    program.App.SetMenu(nullptr);
    EXPECT_EQ(picture.Width, 64);
    EXPECT_EQ(Ink(picture, 11, 64 - 12), 'W');
    for (const auto& [x, y] : {std::pair{0, 0}, {63, 63}, {10, 52}, {12, 52}}) EXPECT_EQ(Ink(picture, x, y), 'R');
}

TEST(Drawing, FlatPicturesKeepTheirColoursAndSides) {
    Headless program;
    program.Frame();
    RenderTexture target({8, 4, false, false, 1, false});
    const auto at = [](float x, float y) { return Matrix4::Place({x, y, 0}, {}, {2, 1, 1}); };
    const Color ink{0.2f, 0.4f, 0.6f};
    // The area starts at (10, 20) and is 4 by 2, drawn on 8 by 4 pixels, so a unit is 2 pixels.
    // The red quad covers 10 to 12 by 20 to 21, which is columns 0 to 3 of rows 0 and 1. The other
    // covers 12 to 14 by 21 to 22, columns 4 to 7 of rows 2 and 3. The rest keeps the green
    // background.
    Graphics::DrawFlat(
        target, Green, {10, 20, 4, 2},
        {{Mesh::Quad(), program.Plain(Red), at(11, 20.5f)}, {Mesh::Quad(), program.Plain(ink), at(13, 21.5f)}});
    const Picture picture = target.Read();
    EXPECT_EQ(Ink(picture, 1, 0), 'R');
    EXPECT_EQ(Ink(picture, 1, 3), 'G');
    EXPECT_NEAR(picture.At(6, 3).G, Color32(ink).G, 4);
}

TEST(Drawing, CamerasDrawIntoTexturesNowAndInOrder) {
    Headless program;
    program.Place(Mesh::Quad(), {0, 0, 5}, program.Plain(Red), {9, 9, 1});
    Node& other = Node::Create("other");
    auto& camera = other.Add<Camera>();
    // A camera that is off is left out of the program's frames, so what is read from the target
    // below comes from the direct call of Draw().
    camera.SetEnabled(false);
    camera.Target = std::make_shared<RenderTexture>(RenderTexture::Layout{16, 8, false, true, 4, false});
    // The right half of 16 columns is 8 to 15. Column 12 is in its middle and shows the quad,
    // while column 2 lies outside and must stay without red.
    camera.Viewport = {0.5f, 0, 0.5f, 1};
    program.Frame();
    camera.Draw();
    const Picture drawn = camera.Target->Read();
    EXPECT_EQ(Ink(drawn, 12, 4), 'R');
    EXPECT_EQ(drawn.At(2, 4).R, 0);

    // Over the main camera, in a corner of the screen.
    camera.Target = nullptr;
    // A quarter of 64 is 16 pixels, so (5, 5) is inside the corner and (40, 5) is left to the main
    // camera.
    camera.Viewport = {0, 0, 0.25f, 0.25f};
    // The higher depth is drawn later, over the main camera. With no layers to see, it paints only
    // its blue background.
    camera.Depth = 1;
    camera.Layers = 0;
    camera.Background = Blue;
    camera.SetEnabled(true);
    const Picture screen = program.Frame();
    EXPECT_EQ(Ink(screen, 5, 5), 'B');
    EXPECT_EQ(Ink(screen, 40, 5), 'R');
}

// Compares each way of smoothing with a picture of the same view drawn four times finer. The less
// a smoothed picture differs from the mean of the fine one, the better it is, and each method must
// beat plain drawing by its own margin.
TEST(Drawing, EdgesOfAFinishedPictureCanBeSmoothed) {
    using enum Camera::Antialiasing;
    constexpr int Size = 64, Finer = 4;
    Headless program;
    program.Frame();
    // Turned by 17 degrees, the quad has no edge that runs along the pixels, so all four sides
    // come out as steps.
    program.Place(Mesh::Quad(), {0, 0, 8}, program.Plain(White), {5, 5, 1})
        .Owner()
        .SetRotation(Quaternion::Euler(0, 0, 17));
    // Each call gives the eye a new target, square at either size, so the view is the same and
    // only its fineness and smoothing differ.
    const auto draw = [&](Camera::Antialiasing edges, int finer) {
        program.Eye->Target = std::make_shared<RenderTexture>(RenderTexture::Layout{Size * finer, Size * finer});
        program.Eye->Edges = edges;
        program.Eye->Draw();
        return program.Eye->Target->Read();
    };
    const Picture truth = draw(None, Finer);
    /// The sum of what each pixel is off the mean of the finer ones.
    const auto error = [&](Camera::Antialiasing edges) {
        const Picture picture = draw(edges, 1);
        double sum = 0.0;
        for (int i = 0; i < Size * Size; ++i) {
            const int x = i % Size, y = i / Size;
            double mean = 0.0;
            // Walks over the 4 by 4 fine pixels that make up one coarse pixel. For pixel (1, 0)
            // these are columns 4 to 7 of rows 0 to 3. If half of them are white the mean is
            // 127.5, and an unsmoothed pixel, being 255 or 0, is off by that much.
            for (int part = 0; part < Finer * Finer; ++part)
                mean += truth.At(x * Finer + part % Finer, y * Finer + part / Finer).G / double{Finer * Finer};
            sum += std::abs(mean - picture.At(x, y).G);
        }
        return sum;
    };
    const double plain = error(None), rough = error(Rough), fast = error(Fxaa), fine = error(Smaa);
    EXPECT_LT(rough, 0.7 * plain);
    EXPECT_LT(fast, 0.5 * plain);
    EXPECT_LT(fine, 0.3 * plain);
    // The four sums go into the test report, so that a margin that shrinks can be seen before it
    // fails.
    RecordProperty("errors", std::to_string(plain) + ", " + std::to_string(rough) + ", " + std::to_string(fast) + ", " +
                                 std::to_string(fine));
}

TEST(Drawing, CanvasCountsFromTheTopLeftAndKeepsColours) {
    Headless program;
    // Pixel (0, 0) is the lower left one, so the odd colour must appear in the lower left quarter
    // of the drawn picture.
    Picture flag(2, 2, Color32(Red));
    flag.At(0, 0) = Color32(Color{0.2f, 0.4f, 0.6f});
    TextureOptions options;
    // Each of the four pixels becomes a block of 8 by 8. Point filtering keeps the blocks' colours
    // from running into each other.
    options.Filter = TextureFilter::Point;
    StillMenu menu;
    menu.Shown.Fill({0, 0, 32, 8}, {0.2f, 0.4f, 0.6f});
    menu.Shown.Draw({0, 32, 16, 16}, std::make_shared<Texture>(flag, options));
    // The clip holds for what is added after it. The two shapes above lie outside it and must
    // still be seen, while the white square of 32 is cut down to 48 to 56.
    menu.Shown.Clip = Rect{48, 48, 8, 8};
    menu.Shown.Fill({32, 32, 32, 32}, White);
    program.App.SetMenu(&menu);
    const Picture screen = program.Frame();
    const Color32 expected(Color{0.2f, 0.4f, 0.6f});
    // Row 62 from the bottom is row 1 from the top, inside the bar of 8; row 50 is row 13 from the
    // top, below it.
    EXPECT_EQ(screen.At(2, 62), expected);
    EXPECT_EQ(Ink(screen, 2, 50), '.');
    // The picture's first row is its lowest.
    EXPECT_NEAR(screen.At(3, 64 - 46).G, expected.G, 1);
    // Row 33 from the top is in the upper half of the picture drawn from 32 to 48, and row 45,
    // read just before, is in the lower half.
    EXPECT_EQ(Ink(screen, 3, 64 - 34), 'R');
    EXPECT_EQ(Ink(screen, 50, 64 - 50), 'W');
    EXPECT_EQ(Ink(screen, 40, 64 - 40), '.');
    program.App.SetMenu(nullptr);
}

// A shader that cannot be found is told of once, when it is first drawn, and the shape is still
// drawn in its own colour. Missing textures, materials, meshes and values are passed over without
// a word.
TEST(Drawing, WhatIsMissingCostsAWarningAndNoFrame) {
    Headless program;
    auto& shape =
        program.Place(Mesh::Quad(), {0, 0, 5}, std::make_shared<Material>(Shader::Find("No such shader")), {9, 9, 1});
    shape.Material()->SetColor(Green);
    EXPECT_EQ(CountWarnings([&] { program.Frame(); }), 1);
    // The warning must not come again with every frame, so the second frame is counted by itself.
    EXPECT_EQ(CountWarnings([&] { EXPECT_EQ(Ink(program.Frame(), 32, 32), 'G'); }), 0);
    shape.Material()->SetTexture(nullptr);
    shape.Materials.push_back(nullptr);
    auto picture = std::make_shared<Material>(Shader::Find("Plain"));
    picture->SetTexture(nullptr);
    picture->Set("_Unknown", 1.0f);
    // Setting a value that the shader does not know is allowed but leaves nothing behind.
    EXPECT_FALSE(picture->Has("_Unknown"));
    shape.Materials.push_back(picture);
    shape.Mesh = std::make_shared<Mesh>("empty");
    Node::Create("bare").Add<MeshRenderer>();
    Node::Create("bare").Add<SkinnedMeshRenderer>();
    EXPECT_EQ(CountWarnings([&] { program.Frame(); }), 0);
}

TEST(Drawing, APictureLostWithTheWindowCostsNoFrame) {
    Headless program;
    const auto lost = std::make_shared<Texture>(Picture(2, 2, Color32(Red)));
    // Stands for a file that has vanished: once the pixels are forgotten, asking the source for
    // them again fails.
    lost->Source = []() -> Picture { throw std::runtime_error("its file is gone"); };
    lost->ForgetPixels();
    StillMenu menu;
    menu.Shown.Draw({0, 0, 64, 64}, lost);
    program.App.SetMenu(&menu);
    // The pixels were given up before the first frame, yet that frame must still show them.
    EXPECT_EQ(Ink(program.Frame(), 32, 32), 'R');
    // Capacity and not size is checked, because a vector that is merely cleared keeps its memory.
    EXPECT_EQ(lost->Pixels().Pixels.capacity(), 0u) << "it is held twice";
    // With a new window the picture would have to come from its source again, which throws; the
    // frame must go on without it.
    program.App.RenewWindow();
    EXPECT_NO_THROW(program.Frame());
    program.App.SetMenu(nullptr);
}

TEST(Drawing, SurvivesResizingALostWindowAndEveryListener) {
    Headless program(90, 160);
    Node::Create("Scene").Add<TestScene>();
    // The scene draws with a camera of its own from here on. The eye's node is gone, so
    // program.Eye is not used again in this test.
    program.Eye->Owner().Destroy();
    auto token = Camera::Drawing().Add([](Camera&) { throw std::runtime_error("on purpose"); });
    program.Frame();
    token.End();
    for (int i = 0; i < 4; ++i) {
        // The sizes run from 60 by 100 to 81 by 133, odd ones among them, and each picture must
        // have the new size in the very next frame.
        Screen::Resize(60 + 7 * i, 100 + 11 * i);
        const Picture picture = program.Frame();
        EXPECT_EQ(picture.Width, 60 + 7 * i);
        EXPECT_EQ(picture.Height, 100 + 11 * i);
    }
    Screen::Resize(90, 160);
    program.App.PushClock(0.0);
    // The pictures before and after the new window are compared pixel by pixel, so nothing may
    // move between them; one frame passes first to let the scene settle at its new size.
    program.Frame();
    const Picture whole = program.Frame();
    program.App.RenewWindow();
    EXPECT_TRUE(program.Frame() == whole);

    // The camera is destroyed by a listener while it is about to draw. That frame must end well,
    // and so must the next, which has no camera at all.
    auto last = Camera::Drawing().Add([](Camera& camera) { camera.Owner().Destroy(); });
    program.Frame();
    last.End();
    EXPECT_EQ(Camera::Main(), nullptr);
    program.Frame();
}

TEST(Drawing, AHundredScenesLeaveNothingBehind) {
    Headless program(24, 48);
    program.Eye->Owner().Destroy();
    // Small shadow maps, and small reflections below, keep a hundred scenes quick to draw.
    Pipeline::Current().ShadowMapSize = 128;
    struct Left {
        Graphics::Counts OnCard;
        int Nodes = 0;
        std::size_t Bytes = 0;
    };
    const auto build = [&](int scenes) {
        for (int i = 0; i < scenes; ++i) {
            Node& root = Node::Create("Scene");
            root.Add<TestScene>().ReflectionSize = 16;
            program.Frame();
            root.Destroy();
            // The frame after Destroy() has no scene in it and gives things that are let go late
            // their turn before anything is counted.
            program.Frame();
        }
        return Left{Graphics::Living(), Scene::NodeCount(), mallinfo2().uordblks};
    };
    // The first 20 scenes fill whatever is kept on purpose, such as shared meshes and shaders, so
    // only growth during the 80 that follow counts as a leak. The two are built in the order
    // written.
    const Left early = build(20), late = build(80);
    EXPECT_EQ(early.OnCard, late.OnCard);
    EXPECT_EQ(early.Nodes, late.Nodes);
    // Memory may differ a little, but 100,000 bytes over 80 scenes is 1,250 for each, less than a
    // scene that stayed behind would be likely to take.
    EXPECT_LT(late.Bytes, early.Bytes + 100'000);
    Pipeline::Current() = {};
}

TEST(Drawing, EqualRunsDrawEqualPictures) {
    // Each run has a program of its own, which is gone before the next begins, so anything carried
    // over from the first run would show as a difference in the sixth frame.
    const auto run = [] {
        Headless program(90, 160);
        program.Eye->Owner().Destroy();
        Node::Create("Scene").Add<TestScene>();
        for (int i = 0; i < 5; ++i) program.App.Frame();
        return program.Frame();
    };
    EXPECT_TRUE(run() == run());
}
