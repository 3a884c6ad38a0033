/*
 * Computes the hardware around the scoreboard and the long board in code, without models. A table
 * lists bevelled plates in the hall's coordinates; Build sorts them by kind of surface into one
 * mesh each, so that many plates need few renderers. AddPlate makes a plate from three
 * eight-cornered rings, and AddTriangle gives each triangle its own corners. A child node with a
 * fixed name holds the result and marks the hall as done.
 */
#include "presentation/venues/arena/LocalArenaBoards.h"

#include <array>
#include <memory>

#include "engine/render/Renderer.h"
#include "presentation/device/PresentationResources.h"

namespace presentation {

using engine::Color;
using engine::MeshData;
using engine::Node;
using engine::Vec3;

namespace {

// The values index both BoardSurfaces and the meshes in Build, so a new kind needs a row at the
// same place in that table.
enum Hardware : std::size_t { Frames, Shells, Faces, Panels, Lights };

struct BoardSurface {
    const char* Name;
    Color Paint;
    float Metallic, Smoothness, Glow;
};

/// In the order of `Hardware`.
constexpr BoardSurface BoardSurfaces[] = {
    {"Board brushed frames", {0.32f, 0.38f, 0.44f}, 0.65f, 0.4f, 0.0f},
    {"Board cabinet shells", {0.025f, 0.035f, 0.055f}, 0.15f, 0.28f, 0.0f},
    {"Board recessed faces", {0.012f, 0.021f, 0.035f}, 0.0f, 0.16f, 0.0f},
    {"Board team panels", {0.12f, 0.17f, 0.24f}, 0.25f, 0.28f, 0.0f},
    {"Board edge lights", {0.48f, 0.65f, 0.8f}, 0.0f, 0.25f, 0.4f},
};

/// A box with cut-off corners and a bevelled front, which looks towards the court.
struct Plate {
    Hardware Of;
    /// The middle of its front.
    Vec3 Front;
    // Z is the depth behind the front, away from the court: the scoreboard frame starts at z =
    // 19.555 and ends at 19.975.
    Vec3 Size;
    // Both how far the front is drawn in and how deep the slope behind it goes. It must stay below
    // half the width and height, or the front turns inside out, and must not exceed the depth.
    float Bevel;
    /// A second one hangs at -x.
    bool Mirrored = false;
};

constexpr Plate Plates[] = {
    // The scoreboard.
    {Frames, {0.0f, 7.9f, 19.555f}, {11.65f, 3.05f, 0.42f}, 0.11f},
    {Shells, {0.0f, 7.9f, 19.547f}, {11.32f, 2.77f, 0.17f}, 0.045f},
    {Faces, {2.18f, 7.61f, 19.542f}, {3.38f, 1.78f, 0.09f}, 0.035f, true},
    {Lights, {2.18f, 6.62f, 19.52f}, {3.34f, 0.045f, 0.04f}, 0.012f, true},
    {Panels, {5.61f, 6.56f, 19.53f}, {0.1f, 0.1f, 0.045f}, 0.025f, true},
    {Panels, {5.61f, 9.24f, 19.53f}, {0.1f, 0.1f, 0.045f}, 0.025f, true},
    // The long board.
    {Frames, {0.0f, 1.34f, 17.31f}, {17.68f, 2.76f, 0.4f}, 0.1f},
    {Shells, {0.0f, 1.34f, 17.295f}, {17.4f, 2.48f, 0.19f}, 0.045f},
    {Faces, {0.0f, 1.34f, 17.255f}, {6.94f, 2.23f, 0.1f}, 0.05f},
    {Panels, {6.06f, 1.34f, 17.255f}, {4.89f, 2.23f, 0.1f}, 0.05f, true},
    {Lights, {6.06f, 0.3f, 17.22f}, {4.5f, 0.05f, 0.04f}, 0.012f, true},
    {Frames, {3.55f, 1.34f, 17.225f}, {0.075f, 2.25f, 0.075f}, 0.018f, true},
};

using Ring = std::array<Vec3, 8>;

/// A rectangle without its corners, clockwise for who sees the front.
Ring RingAround(Vec3 middle, float halfWidth, float halfHeight, float corner) {
    // Starts at the upper left. With w = 2, h = 1 and c = 0.1 the first corners are (-1.9, 1),
    // (1.9, 1) and (2, 0.9).
    const float w = halfWidth, h = halfHeight, c = corner;
    Ring ring{{{c - w, h, 0.0f},
               {w - c, h, 0.0f},
               {w, h - c, 0.0f},
               {w, c - h, 0.0f},
               {w - c, -h, 0.0f},
               {c - w, -h, 0.0f},
               {-w, c - h, 0.0f},
               {-w, h - c, 0.0f}}};
    for (Vec3& point : ring) point = point + middle;
    return ring;
}

/// With corners of its own, so that every face is flat.
void AddTriangle(MeshData& mesh, Vec3 a, Vec3 b, Vec3 c) {
    for (const Vec3 corner : {a, b, c}) {
        // The index is taken before the corner is added, when the number of positions is just the
        // index of the new one.
        mesh.SubMeshes[0].push_back(static_cast<std::uint32_t>(mesh.Positions.size()));
        mesh.Positions.push_back(corner);
    }
}

// The inner ring lies in the front plane, drawn in by the bevel; the middle one has full size and
// lies one bevel deeper; the last closes the back.
void AddPlate(MeshData& mesh, Vec3 front, const Plate& plate) {
    const float w = plate.Size.X / 2.0f, h = plate.Size.Y / 2.0f, b = plate.Bevel;
    const Vec3 behind = front + engine::Forward * plate.Size.Z;
    const Ring inner = RingAround(front, w - b, h - b, b / 2.0f),
               middle = RingAround(front + engine::Forward * b, w, h, b), back = RingAround(behind, w, h, b);
    // Each of the eight steps adds a slice of the front, two triangles of the slope, two of the
    // side and a slice of the back, so a plate has 48 triangles.
    for (std::size_t i = 0; i < inner.size(); ++i) {
        const std::size_t j = (i + 1) % inner.size();
        AddTriangle(mesh, front, inner[i], inner[j]);
        AddTriangle(mesh, inner[i], middle[i], middle[j]);
        AddTriangle(mesh, inner[i], middle[j], inner[j]);
        AddTriangle(mesh, middle[i], back[i], back[j]);
        AddTriangle(mesh, middle[i], back[j], middle[j]);
        // Runs the other way round than the front, because this face looks away from the court.
        AddTriangle(mesh, behind, back[j], back[i]);
    }
}

} // namespace

void LocalArenaBoards::Build(Node& hall) {
    constexpr const char* Name = "Local board details";
    if (hall.Child(Name)) return;
    std::array<MeshData, std::size(BoardSurfaces)> meshes;
    // AddTriangle writes into the first sub-mesh without checking, so it has to exist before any
    // plate is added.
    for (MeshData& mesh : meshes) mesh.SubMeshes.resize(1);
    for (const Plate& plate : Plates) {
        AddPlate(meshes[plate.Of], plate.Front, plate);
        // Shifts the plate to -x instead of scaling by -1, which would turn its triangles inside
        // out. The shape is symmetric, so the result is the same.
        if (plate.Mirrored) AddPlate(meshes[plate.Of], {-plate.Front.X, plate.Front.Y, plate.Front.Z}, plate);
    }

    Node& details = Node::Create(Name, &hall);
    auto& owner = PresentationResources::For(hall);
    for (std::size_t i = 0; i < meshes.size(); ++i) {
        const BoardSurface& surface = BoardSurfaces[i];
        const auto paint =
            owner.Own(std::make_shared<engine::Material>(engine::Shader::Find("BrimvaleProp"), surface.Name));
        paint->SetColor(surface.Paint);
        paint->Set("_Metallic", surface.Metallic);
        paint->Set("_Smoothness", surface.Smoothness);
        paint->Set("_Glow", surface.Glow);
        // Normals need the finished positions and must be there before the mesh data is moved away
        // in the next step.
        meshes[i].ComputeNormals();
        const auto mesh = owner.Own(std::make_shared<engine::Mesh>(surface.Name, std::move(meshes[i])));
        Node::Create(surface.Name, &details).Add<engine::MeshRenderer>(mesh, paint).Shadows = engine::ShadowMode::Off;
    }
}

} // namespace presentation
