/*
 * Lays up to three sheets over one camera's view of the gym: a curtain around the court, a glow at
 * its far end and a vignette before the lens. The constructor picks them by device tier, golden
 * hour and shader support, and builds their meshes and materials once. Draw then only places them
 * each frame: curtain and glow stand in the hall's space, while the vignette follows the camera
 * and so needs its final pose. The curtain changes a setting of the camera, which the destructor
 * puts back.
 */
#include "presentation/ball_and_cameras/picture/PlayPicture.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/render/Graphics.h"
#include "engine/scene/Node.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/services/DevOptions.h"
#include "presentation/venues/MobileVenue.h"
#include "presentation/venues/court/CourtMaterials.h"
#include "presentation/venues/gym/LocalLook.h"

namespace presentation {

using base::Clamp01;
using base::Lerp;
using engine::Color;
using engine::Matrix4;
using engine::Mesh;
using engine::MeshData;
using engine::Smoothstep;
using engine::Vec3;

namespace {

constexpr float Edge = 0.12f, Top = 0.08f;
constexpr Color Dark{0.02f, 0.03f, 0.07f};
constexpr float CurtainSide = 10.75f, CurtainTop = 9.6f, CurtainNear = -30.1f, CurtainFar = 15.95f;
constexpr float GlowSide = 10.8f, GlowBottom = 2.4f, GlowTop = 10.4f, GlowZ = 11.0f;
// Shares of the sheet's width and height over which a feathered glow fades out.
constexpr engine::Vec2 GlowFeather{0.2f, 0.25f};
constexpr int VignetteQueue = 3999, GlowQueue = 3020;

/// A sheet of cells. `vertex` gives the place and colour for shares across and up; cells whose corners all have less
/// alpha than `faintest` are left out.
template <typename Vertex>
MeshData Grid(std::uint32_t columns, std::uint32_t rows, float faintest, Vertex vertex) {
    MeshData grid;
    for (std::uint32_t row = 0; row <= rows; ++row)
        for (std::uint32_t column = 0; column <= columns; ++column) {
            const auto [at, color] = vertex(static_cast<float>(column) / static_cast<float>(columns),
                                            static_cast<float>(row) / static_cast<float>(rows));
            grid.Positions.push_back(at);
            grid.Colors.push_back(color);
        }
    auto& triangles = grid.SubMeshes.emplace_back();
    for (std::uint32_t row = 0; row < rows; ++row)
        for (std::uint32_t column = 0; column < columns; ++column) {
            // Vertices lie row by row, one more in a row than there are cells. With 12 columns,
            // the cell at row 1, column 0 has its lower left corner at 13 and the upper left one
            // at 26.
            const std::uint32_t here = row * (columns + 1) + column, above = here + columns + 1;
            const auto cell = {here, above, here + 1, here + 1, above, above + 1};
            // One corner that is strong enough keeps the cell, so a fade is not cut off halfway.
            // The vertices of dropped cells stay in the mesh, which keeps the numbering above
            // valid.
            if (std::ranges::any_of(cell, [&](std::uint32_t corner) { return grid.Colors[corner].A >= faintest; }))
                triangles.insert(triangles.end(), cell);
        }
    return grid;
}

std::shared_ptr<Mesh> VignetteMesh() {
    const auto vertex = [](float across, float up) {
        const Vec3 at{2.0f * across - 1.0f, 2.0f * up - 1.0f, 0.0f};
        return std::pair(at, Dark.WithAlpha(PlayPicture::ShadeAt(at.X, at.Y)));
    };
    auto mesh = std::make_shared<Mesh>("Play vignette", Grid(12, 24, 0.004f, vertex));
    mesh->SetBounds({{}, {1.0f, 1.0f, 0.05f}});
    return mesh;
}

// Rises from nothing at the bottom to full strength at 55% of the height, and falls from 1 at the
// left to 0.25 at the right. Smoothstep has to hold at 1 past its range, as `up / 0.55f` reaches
// 1.8.
float GlowAt(float across, float up) { return Smoothstep(up / 0.55f) * (1.0f - 0.75f * Smoothstep(across)); }

// The bottom needs no feather, because GlowAt is already 0 there.
float FeatherAt(float across, float up) {
    return Smoothstep(std::min(across, 1.0f - across) / GlowFeather.X) * Smoothstep((1.0f - up) / GlowFeather.Y);
}

/// The far wall, the side walls and the ceiling of a box around the court, facing inwards.
std::shared_ptr<Mesh> CurtainMesh() {
    constexpr Vec3 FarLeft{-CurtainSide, 0.0f, CurtainFar}, Up{0.0f, CurtainTop, 0.0f};
    constexpr Vec3 Across{2.0f * CurtainSide, 0.0f, 0.0f}, Back{0.0f, 0.0f, CurtainNear - CurtainFar};
    MeshData box;
    auto& triangles = box.SubMeshes.emplace_back();
    // Each side has four vertices of its own. Seen from inside the box, `right` and `up` must
    // point right and up; swapping them, or reordering the indices, turns the side outwards.
    const auto side = [&](Vec3 corner, Vec3 right, Vec3 up) {
        const auto first = static_cast<std::uint32_t>(box.Positions.size());
        box.Positions.insert(box.Positions.end(), {corner, corner + right, corner + right + up, corner + up});
        for (const std::uint32_t vertex : {0u, 2u, 1u, 0u, 3u, 2u}) triangles.push_back(first + vertex);
    };
    // Far wall, left wall, right wall and ceiling. The near end and the floor stay open.
    side(FarLeft, Across, Up);
    side(FarLeft + Back, -Back, Up);
    side(FarLeft + Across, Back, Up);
    side(FarLeft + Up, Across, Back);
    return std::make_shared<Mesh>("Soft hall curtain", std::move(box));
}

std::shared_ptr<engine::Material> VertexColours(int queue) {
    auto look = CourtMaterials::MakeMaterial(Color::White, true);
    look->SetQueue(queue);
    return look;
}

/// Lays the square from -1 to 1 over all that the camera sees, with a little to spare.
Matrix4 BeforeTheLens(const engine::Camera& camera) {
    // Kept beyond the near plane, or the sheet would be clipped away. With Near at 0.1 the
    // distance is 0.3; at a field of view of 60 degrees the half height is then 0.3 * 0.577 *
    // 1.02, about 0.18.
    const float distance = std::max(1.5f * camera.Near, 0.3f);
    const float half = distance * std::tan(engine::Radians(camera.FieldOfView) / 2.0f) * 1.02f;
    return camera.Owner().LocalToWorld() * Matrix4::Place(engine::Forward * distance, engine::Quaternion::Identity,
                                                          {half * camera.Aspect(), half, 1.0f});
}

} // namespace

bool PlayPicture::Wanted() {
    return MobileVenue::Local() && !DevOptions::Switch("-brimvale-plain-picture", "BRIMVALE_PLAIN_PICTURE");
}

PlayPicture::PlayPicture(engine::Camera& camera, engine::Node& hall) : _camera(camera), _hall(hall) {
    if (GraphicsTier::VignetteOn()) {
        _vignette = {VignetteMesh(), VertexColours(VignetteQueue)};
        // The glow hangs on the vignette's tier too: where that is off, there is no glow even in
        // the golden hour.
        if (LocalLook::Golden()) _glow = {AirGlowMesh(LocalLook::AirGlow, false), VertexColours(GlowQueue)};
    }
    const auto soft = engine::Shader::Find("BrimvaleSoftHall");
    if (!GraphicsTier::SoftHallOn() || !soft || !soft->IsSupported()) return;
    _curtain = {CurtainMesh(), std::make_shared<engine::Material>(soft, "Soft hall")};
    // Set only once the curtain exists, so that an empty `_heldCopy` tells the destructor to leave
    // the camera alone.
    _heldCopy = std::exchange(camera.KeepsOpaqueCopy, true);
}

PlayPicture::~PlayPicture() {
    if (_camera && _heldCopy) _camera->KeepsOpaqueCopy = *_heldCopy;
}

void PlayPicture::Draw() const {
    if (!_camera || !_hall) return;
    const auto draw = [&](const Veil& veil, const Matrix4& place) {
        engine::Graphics::Draw(veil.Shape, place, veil.Look, {.Only = _camera});
    };
    draw(_curtain, _hall->LocalToWorld());
    draw(_glow, _hall->LocalToWorld());
    draw(_vignette, BeforeTheLens(*_camera));
}

float PlayPicture::ShadeAt(float x, float y) {
    // `down` runs from 0 at the top to 1 at the bottom. The shade is centred at 0.56, a little
    // below the middle.
    const float down = (1.0f - y) / 2.0f, offCentre = 2.0f * (down - 0.56f);
    const float out = std::sqrt(0.9025f * x * x + 0.64f * offCentre * offCentre);
    // Clamped before the power, since a negative base with a broken exponent gives no number. The
    // edge shade starts at 0.55 from the centre and is full at 1.3; the top shade takes the upper
    // 30%.
    const float edge = std::pow(Clamp01((out - 0.55f) / 0.75f), 2.2f),
                top = std::pow(Clamp01(1.0f - down / 0.3f), 1.5f);
    // Combined like two sheets laid over each other, so the sum cannot pass 1. In an upper corner
    // both are full: 1 - 0.88 * 0.92 is about 0.19. In the middle both are 0.
    return 1.0f - (1.0f - Edge * edge) * (1.0f - Top * top);
}

std::shared_ptr<Mesh> PlayPicture::AirGlowMesh(float most, bool feathered) {
    const auto vertex = [&](float across, float up) {
        const float alpha = most * GlowAt(across, up) * (feathered ? FeatherAt(across, up) : 1.0f);
        return std::pair(Vec3{Lerp(-GlowSide, GlowSide, across), Lerp(GlowBottom, GlowTop, up), GlowZ},
                         LocalLook::AirGlowColor.WithAlpha(alpha));
    };
    return std::make_shared<Mesh>("Golden hour air", Grid(10, 8, 0.0f, vertex));
}

} // namespace presentation
