/*
 * Puts glass in the window bays, stands a view of the outside behind it, and shows the sun's way
 * in as shafts in the air and patches on the floor. Both sun effects are meshes worked out
 * beforehand: the corners of a window are followed along the sun by Landing() and joined by
 * AddQuad(). The view and the strength of the shafts come from the mood in LocalLook, so that must
 * be set first. The PresentationResources of the hall own the meshes and materials made here.
 */
#include "engine/platform/Resources.h"
#include "engine/render/Texture.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/arena/ArenaDressing.h"
#include "presentation/venues/court/CourtMaterials.h"
#include "presentation/venues/gym/LocalGym.h"

/// The gym's glass, what is seen through it, and the sun that falls in.
namespace presentation {

using engine::Color;
using engine::Material;
using engine::Mesh;
using engine::MeshData;
using engine::Node;
using engine::Texture;
using engine::Vec3;
using engine::Vec4;
using MaterialPtr = CourtMaterials::MaterialPtr;

namespace {

// Sill and Lintel bound the opening the sun passes, for shafts and patches alike; a shaft is 3
// wide, a little narrower than its pane of 3.2. PatchY lifts the patches off height 0, so that
// they do not share a plane with a floor there.
constexpr float GlassX = -11.32f, PaneHalfWidth = 1.6f, Sill = 3.7f, Lintel = 8.4f;
constexpr float ShaftHalfWidth = 1.5f, PatchY = 0.006f;
// Bays before this one get glass and a sun patch, but no shaft.
constexpr int FirstShaftBay = 7;

constexpr const char* EveningView = "BrimvaleArt/Local/WindowViewEvening";
constexpr const char* AfternoonView = "BrimvaleArt/Local/WindowViewAfternoon";
/// Where along the hall the view's picture begins and ends.
constexpr float ViewLow = -35.0f, ViewHigh = 55.0f;

/// Null when the shader is missing.
MaterialPtr OwnMaterial(Node& hall, const std::string& shaderName) {
    const auto shader = engine::Shader::Find("BrimvaleArt/Local/" + shaderName);
    return shader ? PresentationResources::For(hall).Own(std::make_shared<Material>(shader, shaderName)) : nullptr;
}

std::shared_ptr<Mesh> Shaped(Node& hall, const char* name, MeshData data) {
    return PresentationResources::For(hall).Own(std::make_shared<Mesh>(name, std::move(data)));
}

// Returns the new node so that a caller can still change it, as the corner window does with its
// scale.
Node& Show(Node& hall, const char* name, Vec3 at, const std::shared_ptr<Mesh>& mesh, const MaterialPtr& material) {
    Node& piece = Node::Create(name, &hall);
    piece.SetLocalPosition(at);
    piece.Add<engine::MeshRenderer>(mesh, material).ReceivesShadows = false;
    return piece;
}

// Texture places for corners that go up first and then across, the order of Opening(). AcrossFirst
// is for quads whose second corner lies beside the first.
constexpr std::array<Vec4, 4> UpFirst{{{0.0f, 0.0f}, {0.0f, 1.0f}, {1.0f, 1.0f}, {1.0f, 0.0f}}};
constexpr std::array<Vec4, 4> AcrossFirst{{{0.0f, 0.0f}, {1.0f, 0.0f}, {1.0f, 1.0f}, {0.0f, 1.0f}}};

void AddQuad(MeshData& mesh, const std::array<Vec3, 4>& corners, const std::array<Vec4, 4>& uv) {
    // Taken before the corners go in, as indices count from the start of the whole mesh: the
    // second quad begins at 4 and gets 4, 5, 6, 4, 6, 7.
    const auto first = static_cast<std::uint32_t>(mesh.Positions.size());
    mesh.Positions.insert(mesh.Positions.end(), corners.begin(), corners.end());
    mesh.Uv[0].insert(mesh.Uv[0].end(), uv.begin(), uv.end());
    // Growing the list fills only the new places, so earlier quads keep their normals. This needs
    // one normal for each position beforehand.
    mesh.Normals.resize(mesh.Positions.size(),
                        Vec3::Cross(corners[1] - corners[0], corners[3] - corners[0]).Normalized());
    mesh.SubMeshes.resize(1);
    for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) mesh.SubMeshes[0].push_back(first + corner);
}

/// An upright rectangle in the plane X = 0.
std::array<Vec3, 4> Opening(float bottom, float top, float halfWidth) {
    return {{{0.0f, bottom, -halfWidth}, {0.0f, top, -halfWidth}, {0.0f, top, halfWidth}, {0.0f, bottom, halfWidth}}};
}

/// Where the sun that passes `from` has come down to `height`.
Vec3 Landing(Vec3 from, Vec3 sunAngles, float height) {
    // The sun must shine downwards, or the division has no useful result. With way.Y = -0.5,
    // coming down from 8.4 to 2.7 takes 5.7 / 0.5 = 11.4 steps of `way`.
    const Vec3 way = engine::Quaternion::Euler(sunAngles) * engine::Forward;
    return from + way * ((from.Y - height) / -way.Y);
}

// Row 0 has the colour `bottom` and row 31 `top`; both columns are alike. Clamping keeps the two
// ends from blending into each other at the edge.
std::shared_ptr<Texture> Sky(const char* name, const Color& bottom, const Color& top) {
    constexpr int Rows = 32;
    engine::Picture picture(2, Rows);
    for (int row = 0; row < Rows; ++row)
        picture.At(0, row) = picture.At(1, row) =
            Color::Lerp(bottom, top, engine::Smoothstep(static_cast<float>(row) / (Rows - 1.0f)));
    auto sky = std::make_shared<Texture>(std::move(picture),
                                         engine::TextureOptions{.Wrap = engine::TextureWrap::Clamp, .Mipmaps = false});
    sky->Name = name;
    return sky;
}

// Overcast and golden skies are plain gradients; the evening and the afternoon have a picture of
// their own, stretched between ViewLow and ViewHigh.
MaterialPtr View(Node& hall) {
    if (LocalLook::Overcast() || LocalLook::Golden()) {
        const auto sky = OwnMaterial(hall, "Backdrop");
        sky->SetTexture(LocalLook::Golden() ? Sky("Local sunset", LocalLook::SunsetBottom, LocalLook::SunsetTop)
                                            : Sky("Local cloud", LocalLook::CloudBottom, LocalLook::CloudTop));
        return sky;
    }
    const auto town = OwnMaterial(hall, "WindowView");
    town->SetTexture(engine::Resources::Load<Texture>(LocalLook::Evening() ? EveningView : AfternoonView));
    town->Set("_View", Vec4{ViewLow, ViewHigh});
    return town;
}

} // namespace

void LocalGym::Windows(Node& hall) {
    MeshData rectangle;
    // Centred on height 0, because each pane's node is placed at the middle of its window.
    AddQuad(rectangle, Opening(-PaneHeight / 2.0f, PaneHeight / 2.0f, PaneHalfWidth), UpFirst);
    const auto pane = Shaped(hall, "Local window pane", std::move(rectangle));
    const auto glass = OwnMaterial(hall, "WindowGlass");
    for (int bay = 0; bay < WindowBays; ++bay)
        Show(hall, "Local window glass", {GlassX, WindowCenter, BayZ(bay)}, pane, glass);
    // The same pane on the opposite wall, scaled to 3.3 high and 2 * 1.35 = 2.7 wide, the size of
    // the corner window's box among the ball stops.
    Show(hall, "Local high corner window glass", {-GlassX, 6.85f, 17.25f}, pane, glass)
        .SetLocalScale({1.0f, 3.3f / PaneHeight, 1.35f / PaneHalfWidth});

    const auto view = View(hall);
    CourtMaterials::Box(hall, "Local exterior daylight", {-15.5f, 6.0f, 0.0f}, {0.1f, 20.0f, 90.0f}, view);
    // The backdrop reaches well past the corner window, from z = 10.5 to 26.5 against 15.9 to
    // 18.6, so that a slanting look through the glass still meets it.
    CourtMaterials::Box(hall, "Local corner exterior daylight", {13.0f, 6.85f, 18.5f}, {0.1f, 10.0f, 16.0f},
                        PresentationResources::For(hall).Own(view->Copy()));
}

void LocalGym::LightShafts(Node& hall) {
    const auto light = OwnMaterial(hall, "LightShaft");
    if (!light) return;
    light->Set("_Strength", LocalLook::Now().ShaftStrength);
    light->SetColor(LocalLook::GoldenHaze);
    // The strength set above is only a start: once SetShafts() has the material,
    // LocalLook::Moments() overwrites it.
    light->Set("_Fade", 1.0f);

    const auto outline = Opening(Sill, Lintel, ShaftHalfWidth);
    // Follows the golden sun whatever the mood, and stops in the air at GoldenHazeFloor instead of
    // on the floor.
    const auto fallen = [](Vec3 from) { return Landing(from, LocalLook::GoldenSun, LocalLook::GoldenHazeFloor); };
    MeshData sides;
    // Each edge of the opening is drawn out into one side wall, and the remainder joins the last
    // corner to the first. The shaft has no end faces. U runs from 0 at the window to 1 where the
    // light ends.
    for (std::size_t edge = 0; edge < outline.size(); ++edge) {
        const Vec3 a = outline[edge], b = outline[(edge + 1) % outline.size()];
        AddQuad(sides, {a, b, fallen(b), fallen(a)}, UpFirst);
    }
    const auto shaft = Shaped(hall, "Local light shaft", std::move(sides));
    // All bays share one mesh, since moving along the hall does not change how the light falls.
    // The nodes must stay at height 0, or the shafts would end at another height than
    // GoldenHazeFloor.
    for (int bay = FirstShaftBay; bay < WindowBays; ++bay)
        Show(hall, "Local light shaft", {GlassX, 0.0f, BayZ(bay)}, shaft, light);
    LocalLook::SetShafts(light);
}

void LocalGym::SunPatches(Node& hall) {
    const auto light = OwnMaterial(hall, "SunPatch");
    if (!light) return;
    const auto fallen = [](float y, float z) { return Landing({GlassX, y, z}, ArenaDressing::LocalSun, PatchY); };
    MeshData patches;
    for (int bay = 0; bay < WindowBays; ++bay) {
        const float from = BayZ(bay) - PaneHalfWidth, to = BayZ(bay) + PaneHalfWidth;
        // The sill's edge lands nearest the wall and the lintel's farthest: they come down 3.694
        // and 8.394, so the far edge lies about 2.27 times as far away. The corners are already in
        // the hall's coordinates, hence one node at the origin for all bays.
        AddQuad(patches, {fallen(Sill, from), fallen(Sill, to), fallen(Lintel, to), fallen(Lintel, from)}, AcrossFirst);
    }
    Show(hall, "Local sun patches", {}, Shaped(hall, "Local sun patches", std::move(patches)), light);
}

} // namespace presentation
