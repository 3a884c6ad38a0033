#pragma once

#include <cstdint>

#include "engine/gpu/DrawList.h"
#include "engine/gpu/ViewBlock.h"

namespace engine {

class Camera;
class Light;

/// Half-spaces that hold what a view sees, from its clip matrix for places in the world.
DrawList::Planes PlanesOf(const Matrix4& clip);

/// What the main light sees of the part of the hall before a camera: a layer for each cascade.
class ShadowMap {
public:
    /// Lays the cascades and adds their views to the list. `block` then holds the light's own clip matrices.
    void Plan(const Camera& camera, Vec3 eye, Quaternion turn, const Light& light, ViewBlock& block, DrawList& list);
    int Count() const { return _planned; }
    void None() { _planned = 0; }

    /// There is a map, even if nothing has thrown a shadow yet.
    void Prepare();
    /// Makes the layer the frame buffer to draw into, and clears it.
    void Begin(int cascade);
    void Bind() const;

private:
    void Fit(int size, int layers);

    std::uint32_t _texture = 0;
    std::uint32_t _frame = 0;
    int _size = 0;
    int _layers = 0;
    int _planned = 0;
};

/// From the light's clip space to its map, with the bias in metres taken off the depth.
Matrix4 ToShadowMap(const Matrix4& clip, float bias);

} // namespace engine
