#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/render/Renderer.h"

namespace engine {

/// A corner of what is shaped anew for each picture: ribbons, particles, letters.
struct FreshVertex {
    Vec3 At;
    Vec2 Uv;
    /// As given to shaders: already linear.
    Color Tint = Color::White;
};

/// One mesh part with one material.
struct DrawItem {
    const Mesh* Shape = nullptr;
    int Part = 0;
    // Instead of a mesh: a range of the fresh indices.
    std::uint32_t FreshFrom = 0;
    std::uint32_t FreshCount = 0;

    const Material* Look = nullptr;
    const Values* Overrides = nullptr;
    Matrix4 Place;
    /// Into `DrawList::Bones`; -1 for rigid things.
    int Bones = -1;
    /// Influences that count for each vertex.
    int BoneWeights = 0;
    int Layer = 0;
    bool ReceivesShadows = true;
    /// Bit 0: the camera sees it; bits 1 to 4: it throws a shadow into that cascade.
    std::uint8_t Views = 0;
    float Distance = 0.0f;
};

/// What one camera draws. `Renderer::Collect` adds to it.
struct DrawList {
    // The eye.
    Vec3 Eye;
    Vec3 Right = engine::Right;
    Vec3 Up = engine::Up;
    Vec3 Forward = engine::Forward;

    /// Of a metre that is seen from a metre away.
    float PixelsPerMetre = 0.0f;

    /// The main light's shadows have hard edges.
    bool HardShadows = false;

    std::vector<DrawItem> Items;
    std::vector<Matrix4> Bones;
    std::vector<FreshVertex> Fresh;
    std::vector<std::uint32_t> FreshIndices;

    /// All parts of the mesh with the renderer's materials, if something of the bounds is seen or throws a shadow.
    void Add(const Renderer& from, const Mesh& shape, const Matrix4& place, const Bounds& bounds);
    /// The same for a mesh that follows bones; `pose` is asked only when needed.
    void AddSkinned(const SkinnedMeshRenderer& from, const Mesh& shape, const Bounds& bounds);
    /// Triangles in the world; the indices count from the first of these vertices. `values`, when given, stand in for
    /// the renderer's own overrides.
    void Add(const Renderer& from, const Material& look, std::span<const FreshVertex> vertices,
             std::span<const std::uint32_t> indices, const Bounds& bounds, const Values* values = nullptr);

    /// Half-spaces that hold what a view sees: nx, ny, nz, distance.
    using Planes = std::array<Vec4, 6>;
    std::vector<Planes> Views;
    std::uint8_t ViewsOf(const Bounds& bounds, ShadowMode shadows) const;

    void Clear();
};

} // namespace engine
