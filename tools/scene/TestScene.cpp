/*
 * Builds a volleyball hall in code, with light, floor, walls, net, twelve figures and a ball, and
 * keeps the ball flying. OnCreated calls the builders in turn; the walls carry the light of the
 * fixed lamps in their vertex colours, reckoned once by LitBoxes. BuildFloor collects its
 * materials in _polished, and OnLateTick has the finished hall drawn into a cube map for them,
 * once and again after the window is renewed. OnTick moves the ball and throws sparks at each end
 * of its way, while OnGui lays a title and three buttons on top and counts the presses.
 */
#include "tools/scene/TestScene.h"

#include "engine/core/Time.h"
#include "engine/gui/Gui.h"
#include "engine/platform/Application.h"
#include "engine/platform/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "tools/scene/Figure.h"

using namespace engine;

namespace {

// A new material for each call, so what a builder sets on it afterwards touches only the boxes
// that were given the same pointer.
std::shared_ptr<Material> Painted(const Color& color, float smoothness = 0.3f, const char* shader = "Lit") {
    auto material = std::make_shared<Material>(Shader::Find(shader));
    material->SetColor(color);
    material->Set("_Smoothness", smoothness);
    material->Instanced = true;
    return material;
}

// The size goes into the node's scale, so a caller that swaps the mesh afterwards, as for halos,
// spots and posts, keeps the stretch. The renderer is returned for such changes.
MeshRenderer& Box(Node& parent, const char* name, Vec3 center, Vec3 size, std::shared_ptr<Material> material) {
    Node& node = Node::Create(name, &parent);
    node.SetLocalPosition(center);
    node.SetLocalScale(size);
    return node.Add<MeshRenderer>(Mesh::Cube(), std::move(material));
}

/// The same for the same place, between 0 and 1.
float Chance(int x, int y, int z = 0) {
    const auto bits = [](int v) { return static_cast<std::uint32_t>(v); };
    std::uint32_t n = bits(x) * 73856093u ^ bits(y) * 19349663u ^ bits(z) * 83492791u;
    n = (n ^ n >> 13) * 1274126177u;
    return static_cast<float>((n ^ n >> 16) & 0xFFFF) / 65535.0f;
}

/// Planks side by side, about a mean of one half in the light that they leave.
Picture PaintPlanks() {
    constexpr int Size = 1024, Rows = 16, Width = Size / Rows;
    Picture picture(Size, Size);
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            const int row = x / Width;
            // Each row starts somewhere else, so the ends of neighbouring planks do not line up.
            // The remainder lets a plank run over the edge of the picture, which therefore repeats
            // along its length without a break.
            const int shift = static_cast<int>(Chance(row, 1) * Size);
            const int along = (y + shift) % Size, length = Size / 2;
            const int plank = along / length;
            const float tone = Chance(row, plank, 7);
            float grain = 0.0f;
            // Three layers of streaks, each twice as wide and long as the last: 3, 6 and 12 texels
            // across, 90, 180 and 360 along. Blending runs only across. Every layer adds between
            // -0.5 and 0.5.
            for (int octave = 0; octave < 3; ++octave) {
                const int step = 3 << octave;
                const float share = static_cast<float>(x % step) / static_cast<float>(step);
                const int streak = along / (90 << octave);
                grain += base::Lerp(Chance(x / step, streak, row * 8 + octave),
                                    Chance(x / step + 1, streak, row * 8 + octave), share) -
                         0.5f;
            }
            // A stored 0.725 is about 0.48 in linear light under the sRGB curve, close to the one
            // half that is wanted. Tone moves it by at most 0.065 and grain by at most 0.0525.
            float light = 0.725f + (tone - 0.5f) * 0.13f + grain * 0.035f;
            if (x % Width == 0 || along % length < 2) light *= 0.86f;
            const float warm = (tone - 0.5f) * 0.03f;
            picture.At(x, y) = Color{light + warm, light, light - warm};
        }
    return picture;
}

// The picture, over a million texels, is painted once for the whole run; each call makes its own
// texture from it.
std::shared_ptr<Texture> Planks() {
    static const Picture planks = PaintPlanks();
    return std::make_shared<Texture>(planks);
}

struct Lamp {
    Vec3 At;
    Color Tint;
};

// The fourteen ceiling lamps must come first, since BuildHall takes the first 14 for its visible
// lamps. The nine after them stand before the flags.
const std::vector<Lamp>& Lamps() {
    static const std::vector<Lamp> lamps = [] {
        std::vector<Lamp> all;
        for (const float x : {-4.2f, 4.2f})
            for (int row = 0; row < 7; ++row)
                all.push_back({{x, 8.6f, -12.0f + 4.8f * static_cast<float>(row)}, {1.0f, 0.86f, 0.66f}});
        for (int flag = 0; flag < 9; ++flag)
            all.push_back({{-8.8f + 2.2f * static_cast<float>(flag), 8.3f, 16.9f}, {0.8f, 0.62f, 0.42f}});
        return all;
    }();
    return lamps;
}

/// The light of fixed lamps at a place, as vertex colours carry it.
Color LampLight(Vec3 at, Vec3 normal) {
    Color sum{0.0f, 0.0f, 0.0f, 0.85f};
    for (const Lamp& lamp : Lamps()) {
        const Vec3 way = lamp.At - at;
        // Keeps a corner very close to a lamp from growing bright without bound.
        const float square = std::max(LengthSquared(way), 0.35f);
        // The cosine of the angle to the lamp, with the falloff by the square of the distance; a
        // face turned away gets 0. Looking straight at a lamp 2 away, it gets 0.42 / 4 = 0.105 of
        // its tint. Nothing is tested for being in the way.
        const float share = std::max(Vec3::Dot(normal, way) / std::sqrt(square), 0.0f) * 0.42f / square;
        sum = {sum.R + lamp.Tint.R * share, sum.G + lamp.Tint.G * share, sum.B + lamp.Tint.B * share, sum.A};
    }
    return sum.Picked();
}

/// Boxes merged into one mesh, cut fine enough to carry light at their corners.
class LitBoxes {
public:
    // `cell` is the wanted distance between vertices. The light is only reckoned there, so boxes
    // with quick changes of light ask for a finer one.
    void Add(Vec3 center, Vec3 size, float cell = 1.0f) {
        for (std::size_t axis = 0; axis < 3; ++axis)
            for (const float side : {-1.0f, 1.0f}) AddSide(center, {size.X, size.Y, size.Z}, axis, side, cell);
    }
    // Hands the mesh over, so it comes last and once. The vertices are already in the hall's
    // coordinates, which LampLight needs, and the node is left where its parent is.
    void Place(Node& parent, const char* name, std::shared_ptr<Material> material) {
        auto& renderer = Node::Create(name, &parent)
                             .Add<MeshRenderer>(std::make_shared<Mesh>(name, std::move(_mesh)), std::move(material));
        renderer.Shadows = ShadowMode::Off;
    }

private:
    // At least one cell, however thin the side: 0.12 / 0.7 rounds to 0 and becomes 1, while 7.4 /
    // 0.7 gives 11.
    static int Cells(float length, float cell) {
        return std::clamp(static_cast<int>(std::lround(length / cell)), 1, 48);
    }

    // A grid for one side, with vertices of its own; edges stay sharp because no normal is shared
    // with another side.
    void AddSide(Vec3 center, const std::array<float, 3>& lengths, std::size_t axis, float side, float cell) {
        static constexpr std::array<Vec3, 3> Axes{Right, Up, Forward};
        const std::size_t a = (axis + 1) % 3, b = (axis + 2) % 3;
        const Vec3 normal = Axes[axis] * side;
        const Vec3 middle = center + normal * (lengths[axis] * 0.5f);
        const int across = Cells(lengths[a], cell), along = Cells(lengths[b], cell);
        const auto first = static_cast<std::uint32_t>(_mesh.Positions.size());
        for (int j = 0; j <= along; ++j)
            for (int i = 0; i <= across; ++i) {
                const float u = (static_cast<float>(i) / static_cast<float>(across) - 0.5f) * lengths[a];
                const float v = (static_cast<float>(j) / static_cast<float>(along) - 0.5f) * lengths[b];
                const Vec3 at = middle + Axes[a] * u + Axes[b] * v;
                _mesh.Positions.push_back(at);
                _mesh.Normals.push_back(normal);
                _mesh.Colors.push_back(LampLight(at, normal));
            }
        const auto row = static_cast<std::uint32_t>(across) + 1;
        for (std::uint32_t j = 0; j < static_cast<std::uint32_t>(along); ++j)
            for (std::uint32_t i = 0; i + 1 < row; ++i) {
                // Vertices lie row after row, so q is the next one after p along b. With across =
                // 2 a row has 3, and the square at i = 0, j = 1 has p = first + 3 and q = first +
                // 6.
                const std::uint32_t p = first + j * row + i, q = p + row;
                // a, b and the axis turn in a circle, so the side alone decides which way a square faces.
                const auto square =
                    side > 0.0f ? std::array{p, p + 1, q + 1, p, q + 1, q} : std::array{p, q + 1, p + 1, p, q, q + 1};
                _mesh.SubMeshes[0].insert(_mesh.SubMeshes[0].end(), square.begin(), square.end());
            }
    }

    MeshData _mesh = [] {
        MeshData mesh;
        mesh.SubMeshes.resize(1);
        return mesh;
    }();
};

} // namespace

void TestScene::OnCreated() {
    // Clearing the flag makes the next OnLateTick draw the reflection anew. The callback holds
    // `this`, which is why OnDestroyed ends it.
    _renewed = Application::Current().WindowRenewed.Add([this] { _captured = false; });
    BuildLight();
    BuildFloor();
    BuildHall();
    BuildNet();
    BuildFigures();
    BuildBall();

    Node& eye = Node::Create("Main Camera", &Owner());
    eye.SetPosition({0, 3.0f, -16.0f});
    eye.LookAt({0, 1.6f, 0});
    auto& camera = eye.Add<Camera>();
    camera.IsMain = true;
    camera.Near = 0.3f;
}

void TestScene::OnDestroyed() { _renewed.End(); }

void TestScene::BuildLight() {
    Ambient::Current() = {{0.361f, 0.413f, 0.55f}, {0.361f, 0.413f, 0.55f}, {0.224f, 0.232f, 0.275f}};
    const auto shine = [&](const char* name, Vec3 turn, const Color& tint, float intensity) -> Light& {
        Node& node = Node::Create(name, &Owner());
        node.SetRotation(Quaternion::Euler(turn));
        auto& light = node.Add<Light>();
        light.Tint = tint;
        light.Intensity = intensity;
        return light;
    };
    auto& key = shine("Key", {60, 15, 0}, {1, 0.86f, 0.64f}, 1.03f);
    key.Shadows = Light::Softness::Soft;
    key.ShadowStrength = 0.6f;
    key.ShadowBias = 0.035f;
    shine("Fill", {38, 150, 0}, {1, 0.88f, 0.7f}, 0.387f);
    Shader::Global().Set("_BrimvaleHallShade", Vec4{0.5f, 3.0f, 1.0f / 5.5f, 0.0f});
    Shader::Global().Set("_BrimvaleHallHaze", Vec4{0.4f, 0.48f, 0.6f, 0.07f});
    Shader::Global().Set("_BrimvaleHallHazeRange", Vec4{196.0f, 1.0f / 960.0f, 0.0f, 0.0f});
}

void TestScene::BuildFloor() {
    const auto planks = Planks();
    // Every wood has a material of its own but the same planks, and enters _polished, the list
    // that CaptureReflection later hands the cube map to.
    const auto wood = [&](const Color& color, float strength) {
        auto material = Painted(color, 0.38f);
        material->Set("_BaseMap", planks);
        material->Set("_MapStrength", strength);
        material->Set("_Metres", 1.6f);
        material->Set("_ByWorld", 1.0f);
        material->Set("_Reflect", 0.45f);
        material->Set("_Pool", Vec4{0.62f, 0.0f, 5.5f});
        material->Set("_PoolCourt", Vec4{0.0f, 0.0f, 4.5f, 9.0f});
        material->Set("_PoolColor", Color{0.01f, 0.03f, 0.08f});
        _polished.push_back(material);
        return material;
    };
    // The layers are stacked by hairs so that no two tops coincide: the free zone ends at -0.01,
    // the floor at 0, the front zone at 0.003 and the lines at 0.005.
    Box(Owner(), "Free zone", {0.1f, -0.06f, -4}, {22.2f, 0.1f, 44}, wood({0.056f, 0.4f, 0.505f}, 0.6f));
    Box(Owner(), "Floor", {0, -0.005f, 0}, {9, 0.01f, 18}, wood({0.63f, 0.395f, 0.225f}, 1.0f));
    Box(Owner(), "Front zone", {0, 0.002f, 0}, {9, 0.002f, 6}, wood({0.545f, 0.305f, 0.175f}, 1.0f));
    auto paint = Painted({0.98f, 0.96f, 0.86f}, 0.38f);
    paint->Set("_Reflect", 0.45f);
    _polished.push_back(paint);
    for (const float side : {-1.0f, 1.0f}) {
        Box(Owner(), "Sideline", {4.475f * side, 0.004f, 0}, {0.05f, 0.002f, 18}, paint);
        Box(Owner(), "Baseline", {0, 0.004f, 8.975f * side}, {9, 0.002f, 0.05f}, paint);
        Box(Owner(), "Attack line", {0, 0.004f, 3.0f * side}, {9, 0.002f, 0.05f}, paint);
    }
    Box(Owner(), "Centre line", {0, 0.004f, 0}, {9, 0.002f, 0.05f}, paint);
}

void TestScene::BuildHall() {
    LitBoxes slats, backing, plaster, beams, cloth, gold;
    backing.Add({0, 4.6f, 18.6f}, {22.6f, 9.6f, 0.3f});
    for (int i = 0; i < 112; ++i) {
        const float x = -11.1f + 0.2f * static_cast<float>(i);
        // Leaves two gaps around x = -6.6 and 6.6: the slats at 6.3, 6.5, 6.7 and 6.9 fall away on
        // either side.
        if (std::abs(std::abs(x) - 6.6f) > 0.35f) slats.Add({x, 5.0f, 18.4f}, {0.1f, 7.4f, 0.12f}, 0.7f);
    }
    for (const float side : {-1.0f, 1.0f}) plaster.Add({11.3f * side, 4.6f, -4.0f}, {0.3f, 9.6f, 46.0f});
    plaster.Add({0, 9.6f, -4.0f}, {22.6f, 0.2f, 46.0f});
    // The beams keep the lamps' spacing of 4.8 but are half a step off, so the lamps hang between
    // them: -12 lies midway between -14.4 and -9.6.
    for (int i = 0; i < 9; ++i) beams.Add({0, 9.1f, -14.4f + 4.8f * static_cast<float>(i)}, {22.6f, 0.75f, 0.45f});
    gold.Add({0, 8.8f, 18.3f}, {22.4f, 0.04f, 0.1f});
    gold.Add({0, 1.3f, 18.1f}, {14.0f, 0.05f, 0.1f});
    cloth.Add({0, 0.65f, 18.3f}, {22.4f, 1.3f, 0.3f}, 0.6f);

    slats.Place(Owner(), "Slats", Painted({0.4f, 0.3f, 0.235f}, 0.5f));
    backing.Place(Owner(), "Backing", Painted({0.07f, 0.08f, 0.1f}, 0.15f));
    plaster.Place(Owner(), "Plaster", Painted({0.2f, 0.28f, 0.42f}, 0.2f));
    beams.Place(Owner(), "Beams", Painted({0.2f, 0.17f, 0.15f}, 0.3f));
    gold.Place(Owner(), "Gold", Painted({0.84f, 0.57f, 0.15f}, 0.4f));
    cloth.Place(Owner(), "Padding", Painted({0.065f, 0.12f, 0.22f}, 0.5f));

    auto glow = Painted({1, 0.95f, 0.86f});
    glow->Set("_Glow", 0.9f);
    auto halo = std::make_shared<Material>(Shader::Find("Glow"));
    halo->Switch("ROUND", true);
    halo->SetColor({1, 0.82f, 0.55f, 0.2f});
    for (std::size_t i = 0; i < 14; ++i) {
        const Vec3 at = Lamps()[i].At;
        Box(Owner(), "Lamp", at, {0.5f, 0.08f, 2.6f}, glow).Shadows = ShadowMode::Off;
        auto& air = Box(Owner(), "Halo", at - Up * 0.1f, {3.4f, 6.0f, 1}, halo);
        air.Mesh = Mesh::Quad();
        // The turn lays the quad flat, so its height of 6.0 runs along the hall.
        air.Owner().SetLocalRotation(Quaternion::Euler(-90, 0, 0));
        air.Shadows = ShadowMode::Off;
    }

    static constexpr std::array<std::uint32_t, 9> Flags{0x2B4A6F, 0xE8862E, 0x2F7F6B, 0xF2EBD8, 0x2E9AA6,
                                                        0xC0392B, 0x5A8F3C, 0xD9B23A, 0x8C2F39};
    for (std::size_t i = 0; i < Flags.size(); ++i) {
        // The same steps as the flag lamps in Lamps, which puts one lamp in front of each flag;
        // change both together.
        const float x = -8.8f + 2.2f * static_cast<float>(i);
        LitBoxes flag;
        flag.Add({x, 7.0f, 18.2f}, {1.25f, 1.8f, 0.02f}, 0.2f);
        flag.Place(Owner(), "Flag", Painted(Color::Hex(Flags[i]), 0.15f));
    }
    LitBoxes frame, board;
    // Frame, board and writing step towards the court, with their fronts at 18.05, 18.03 and
    // 17.98, so that each stands clear of the last.
    frame.Add({0, 4.5f, 18.15f}, {6.2f, 2.2f, 0.2f}, 0.5f);
    frame.Place(Owner(), "Board frame", Painted({0.56f, 0.6f, 0.66f}, 0.5f));
    board.Add({0, 4.5f, 18.04f}, {5.9f, 1.9f, 0.02f}, 0.5f);
    board.Place(Owner(), "Board", Painted({0.03f, 0.035f, 0.045f}, 0.6f));
    const auto write = [&](const char* words, Vec3 at, float height, const Color& ink) {
        Node& node = Node::Create(words, &Owner());
        node.SetPosition(at);
        auto& text = node.Add<TextMesh>();
        text.Text = words;
        text.Face = Font::Find("Fonts/BarlowCondensed-Bold");
        text.FontSize = 96;
        // Dividing by the font size cancels it, so `height` alone sets how large the words stand.
        text.CharacterSize = height * 10.0f / 96.0f;
        text.Anchor = TextAnchor::MiddleCenter;
        text.Tint = ink;
        text.Shadows = ShadowMode::Off;
        text.SetMaterial(std::make_shared<Material>(Shader::Find("SignText")));
    };
    write("21", {-1.4f, 4.3f, 17.98f}, 1.3f, {1, 0.62f, 0.1f});
    write("18", {1.4f, 4.3f, 17.98f}, 1.3f, {1, 0.62f, 0.1f});
    write("HOME", {-1.4f, 5.15f, 17.98f}, 0.36f, {0.85f, 0.88f, 0.92f});
    write("GUEST", {1.4f, 5.15f, 17.98f}, 0.36f, {0.85f, 0.88f, 0.92f});
}

void TestScene::BuildNet() {
    MeshData cords;
    cords.SubMeshes.resize(1);
    const auto strip = [&](float x, float y, float width, float height) {
        const auto first = static_cast<std::uint32_t>(cords.Positions.size());
        for (const Vec3 corner :
             {Vec3{x, y, 0}, Vec3{x, y + height, 0}, Vec3{x + width, y + height, 0}, Vec3{x + width, y, 0}}) {
            cords.Positions.push_back(corner);
            cords.Normals.push_back(-Forward);
        }
        // Both windings of the same four corners, so the cords show from either side with only one
        // set of vertices.
        for (const std::uint32_t v : {0u, 1u, 2u, 0u, 2u, 3u, 0u, 2u, 1u, 0u, 3u, 2u})
            cords.SubMeshes[0].push_back(first + v);
    };
    for (float x = -4.75f; x <= 4.75f; x += 0.12f) strip(x, 1.43f, 0.009f, 1.0f);
    for (int i = 0; i < 9; ++i) strip(-4.75f, 1.43f + 0.12f * static_cast<float>(i), 9.5f, 0.009f);
    Node::Create("Net", &Owner())
        .Add<MeshRenderer>(std::make_shared<Mesh>("Net", std::move(cords)), Painted({0.08f, 0.1f, 0.13f}, 0.0f))
        .Shadows = ShadowMode::Off;

    const auto tape = Painted({0.96f, 0.96f, 0.89f}), red = Painted({0.98f, 0.19f, 0.13f}),
               pad = Painted({0.06f, 0.38f, 0.78f}, 0.4f);
    Box(Owner(), "Tape", {0, 2.395f, 0}, {9.5f, 0.07f, 0.03f}, tape);
    Box(Owner(), "Lower tape", {0, 1.43f, 0}, {9.5f, 0.05f, 0.025f}, tape);
    for (const float side : {-1.0f, 1.0f}) {
        // Nine bands of 0.2 run from 1.43 to 3.23 and, beginning with red, also end with it.
        for (int band = 0; band < 9; ++band)
            Box(Owner(), "Antenna", {4.5f * side, 1.53f + 0.2f * static_cast<float>(band), 0}, {0.03f, 0.2f, 0.03f},
                band % 2 ? tape : red);
        auto& post = Box(Owner(), "Post", {5.3f * side, 1.2f, 0}, {0.24f, 1.2f, 0.24f}, pad);
        post.Mesh = Mesh::Cylinder();
    }
}

void TestScene::BuildFigures() {
    struct Player {
        float X, Z;
        std::uint32_t Shirt, Shorts, Skin;
    };
    static constexpr std::array<Player, 12> Players{{{-3.2f, -6.4f, 0x149FA9, 0x0F1A33, 0xC98A5E},
                                                     {0.1f, -7.6f, 0xFAC033, 0x0F1A33, 0xE0A57E},
                                                     {3.3f, -6.2f, 0x149FA9, 0x0F1A33, 0x7A4A30},
                                                     {-2.6f, -2.2f, 0x149FA9, 0x0F1A33, 0xE0A57E},
                                                     {0.5f, -1.4f, 0x149FA9, 0x0F1A33, 0x5E3826},
                                                     {2.7f, -2.6f, 0x149FA9, 0x0F1A33, 0xC98A5E},
                                                     {-2.8f, 1.2f, 0xED543D, 0xF2EDE6, 0x7A4A30},
                                                     {0.2f, 1.1f, 0xED543D, 0xF2EDE6, 0xE0A57E},
                                                     {2.9f, 1.4f, 0xED543D, 0xF2EDE6, 0xC98A5E},
                                                     {-3.0f, 6.0f, 0xED543D, 0xF2EDE6, 0xE0A57E},
                                                     {0.0f, 7.2f, 0xF2EDE6, 0x33343D, 0x5E3826},
                                                     {3.1f, 6.2f, 0xED543D, 0xF2EDE6, 0xC98A5E}}};
    auto spot = std::make_shared<Material>(Shader::Find("Shade"));
    spot->Switch("ROUND", true);
    spot->SetColor({0, 0, 0, 0.5f});
    for (std::size_t i = 0; i < Players.size(); ++i) {
        const Player& player = Players[i];
        Node& node = Node::Create("Figure " + std::to_string(i), &Owner());
        node.SetPosition({player.X, 0, player.Z});
        // Those beyond the net turn round, so both teams face it.
        if (player.Z > 0) node.SetRotation(Quaternion::Euler(0, 180, 0));
        const auto dark = Painted(Color::Hex(player.Shorts), 0.2f);
        // In the order of Looks; `dark` serves the shorts and the hair. The phase shifts each
        // figure by 0.37 seconds from the last.
        node.Add<Figure>(
            Figure::Looks{Painted(Color::Hex(player.Shirt), 0.25f), Painted(Color::Hex(player.Skin), 0.35f), dark,
                          Painted({0.95f, 0.95f, 0.93f}, 0.4f)},
            static_cast<float>(i) * 0.37f);
        // Above the lines, whose tops are at 0.005, or the two would fight for the same depth.
        auto& shade = Box(Owner(), "Spot", {player.X, 0.012f, player.Z}, {1.3f, 1.1f, 1}, spot);
        shade.Mesh = Mesh::Quad();
        shade.Owner().SetLocalRotation(Quaternion::Euler(90, 0, 0));
        shade.Shadows = ShadowMode::Off;
    }
    // Needs the loop above to have made that figure. The label hangs on its outer node and so does
    // not bob with the pelvis.
    Node& name = Node::Create("Name", Scene::Find("Figure 1"));
    name.SetLocalPosition({0, 2.3f, 0});
    auto& text = name.Add<TextMesh>();
    text.Text = "LIBERO · 7";
    text.Face = Font::Find("Fonts/BarlowCondensed-Bold");
    text.FontSize = 96;
    text.CharacterSize = 0.022f;
    text.Tint = Color::Hex(0xFFE08A);
    text.Anchor = TextAnchor::LowerCenter;
    text.Shadows = ShadowMode::Off;
}

void TestScene::BuildBall() {
    // Three colours in turning bands.
    Picture picture(256, 128);
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            const float u = static_cast<float>(x) / 256.0f, v = static_cast<float>(y) / 128.0f;
            // `u * 6` gives six bands around the ball, each colour twice, and ends on a multiple
            // of 3, so the edges of the picture meet. The sine twists them. Adding 6 keeps the
            // value positive, as fmod keeps the sign. At u = 0.25, v = 0 the sum is 7.5, which
            // leaves 1.5, the second colour.
            const float band = std::fmod(u * 6.0f + 0.8f * std::sin(v * 2.0f * base::Pi) + 6.0f, 3.0f);
            const float seam = std::fmod(band, 1.0f);
            Color color = band < 1.0f   ? Color::Hex(0xF2B01E)
                          : band < 2.0f ? Color::Hex(0x1F5FD0)
                                        : Color::Hex(0xF4F2EA);
            if (seam < 0.04f) color = color.Scaled(0.6f);
            picture.At(x, y) = (color.Linear().Scaled(0.5f)).Picked();
        }
    auto skin = Painted(Color::White, 0.45f);
    skin->Set("_BaseMap", std::make_shared<Texture>(std::move(picture)));
    skin->Set("_MapStrength", 1.0f);
    Node& ball = Node::Create("Ball", &Owner());
    ball.SetLocalScale(0.336f);
    ball.Add<MeshRenderer>(Mesh::Sphere(), skin);
    _ball = ball;

    auto& trail = ball.Add<TrailRenderer>();
    trail.Seconds = 0.36f;
    trail.StartWidth = 0.24f;
    trail.StartColor = {1.0f, 0.95f, 0.75f, 0.6f};
    trail.EndColor = {0.3f, 0.78f, 1.0f, 0.0f};
    trail.CapVertices = 3;
    trail.Shadows = ShadowMode::Off;
    auto streak = std::make_shared<Material>(Shader::Find("Glow"));
    streak->Switch("SOFT_SIDES", true);
    trail.SetMaterial(streak);
    _trail = trail;

    auto sparks = std::make_shared<Material>(Shader::Find("Glow"));
    sparks->Switch("ROUND", true);
    // Below the ball, so CaptureReflection leaves the sparks out together with it.
    auto& system = Node::Create("Sparks", &ball).Add<ParticleSystem>();
    system.SetMaterial(sparks);
    system.Shadows = ShadowMode::Off;
    system.Set.MaxParticles = 160;
    system.Set.Lifetime = {0.18f, 0.42f};
    system.Set.Speed = {0.2f, 1.6f};
    system.Set.Size = {0.07f, 0.16f};
    system.Set.Shape = ParticleSystem::Emitter::Sphere;
    system.Set.Radius = 0.07f;
    system.Set.PerMetre = 7.0f;
    system.Set.Gravity = 0.35f;
    system.Set.Growth = {1.0f, 0.25f};
    system.Set.Stretched = true;
    system.Set.LengthScale = 1.6f;
    system.Set.SpeedScale = 0.09f;
    system.Set.StartColor = {0.3f, 0.78f, 1.0f};
    system.Set.OtherColor = Color{0.9f, 0.96f, 1.0f};
    system.Play();
    _sparks = system;
}

void TestScene::OnTick() {
    // Over the net and back, a second and a half each way.
    const float round = std::fmod(Time::Now(), 3.0f), way = round < 1.5f ? round / 1.5f : 2.0f - round / 1.5f;
    // The product peaks at 0.25 half way, so the ball rises to about 3.8 on the way out and 5.05
    // on the way back. Both flights begin and end at 2.3, so the change of factor makes no jump.
    const float height = 2.3f + 11.0f * way * (1.0f - way) * (round < 1.5f ? 0.55f : 1.0f);
    _ball->SetPosition({-1.2f + 2.2f * way, height, -3.4f + 7.0f * way});
    _ball->SetLocalRotation(Quaternion::Euler(Time::Now() * 420.0f, 30.0f, 0.0f));
    // Counts the flights, changing when the ball turns round. Comparing with the last count gives
    // one burst for each turn, however many frames a flight takes.
    const float turn = std::floor(Time::Now() / 1.5f);
    if (turn != _threw) {
        _threw = turn;
        for (int i = 0; i < 24; ++i) {
            // 0.2618 radians is 15 degrees, so 24 sparks close the circle.
            const float angle = static_cast<float>(i) * 0.2618f;
            _sparks->Emit({_ball->Position(),
                           {3.0f * std::cos(angle), 1.5f * std::sin(angle * 3.0f), 3.0f * std::sin(angle)},
                           0.12f,
                           0.5f,
                           Color{1.0f, 0.84f, 0.42f}});
        }
    }
}

void TestScene::OnLateTick() {
    // Sets the flag and tells its old value in one go, so the capture runs once until a renewed
    // window clears it.
    if (!std::exchange(_captured, true)) CaptureReflection();
}

void TestScene::CaptureReflection() {
    // What moves would stand frozen in the picture. Net and spots are found by their node names,
    // so renaming those nodes brings them into the reflection.
    std::vector<Renderer*> moving;
    for (Renderer* renderer : Owner().GetAllBelow<Renderer>())
        if (dynamic_cast<SkinnedMeshRenderer*>(renderer) || renderer->Owner().Name == "Net" ||
            renderer->Owner().Name == "Spot" || renderer->Owner().IsBelow(*_ball) || &renderer->Owner() == _ball)
            moving.push_back(renderer);
    for (Renderer* renderer : moving) renderer->ForcedOff = true;
    Node& eye = Node::Create("Reflection eye", &Owner());
    eye.SetPosition({0, 1.5f, -2});
    auto& camera = eye.Add<Camera>();
    camera.SetEnabled(false);
    camera.Near = 0.1f;
    camera.Far = 120.0f;
    camera.DrawsShadows = false;
    auto cube =
        std::make_shared<RenderTexture>(RenderTexture::Layout{ReflectionSize, ReflectionSize, true, true, 1, true});
    camera.DrawCube(*cube);
    eye.Destroy();
    for (Renderer* renderer : moving) renderer->ForcedOff = false;
    for (const auto& material : _polished) {
        material->Set("_Reflection", std::static_pointer_cast<Texture>(cube));
        material->Set("_ReflectOn", 1.0f);
        // Must be where the eye stood. The box follows the inside of the hall, such as 9.6 - 0.1 =
        // 9.5 for the ceiling and -4 - 23 = -27 for the near end.
        material->Set("_ReflectProbe", Vec4{0, 1.5f, -2});
        material->Set("_ReflectBoxMin", Vec4{-11.2f, -0.2f, -27});
        material->Set("_ReflectBoxMax", Vec4{11.2f, 9.5f, 18.4f});
    }
}

void TestScene::OnGui() {
    if (!ShowsGui) return;
    // Sizes are written for a screen 390 wide; at 780 pixels a unit is 2.
    const float unit = Screen::Size().X / 390.0f;
    // Turned over because the layout counts Y downwards: the title sits near `Y` and the buttons
    // near `YMax`.
    const Rect safe = FlippedY(Screen::SafeArea(), Screen::Size().Y);
    GuiStyle title = Gui::LabelStyle();
    title.Text.Size = 22.0f * unit;
    title.Text.Bold = true;
    title.Text.Anchor = TextAnchor::MiddleCenter;
    Gui::Label({safe.X, safe.Y + 10.0f * unit, safe.Width, 34.0f * unit}, "Tap to receive", title);
    GuiStyle button = Gui::ButtonStyle();
    button.Text.Size = 17.0f * unit;
    // Three buttons and four gaps of 10. On a width of 390 that is 350 / 3, about 116.7 each.
    const float width = (safe.Width - 40.0f * unit) / 3.0f;
    static constexpr std::array<const char*, 3> Words{"Quick", "High", "Back row"};
    for (std::size_t i = 0; i < Words.size(); ++i) {
        const Rect place{safe.X + 10.0f * unit + static_cast<float>(i) * (width + 10.0f * unit),
                         safe.YMax() - 70.0f * unit, width, 50.0f * unit};
        if (Gui::Button(place, Words[i], button)) ++Presses;
    }
}
