#pragma once

#include <array>

#include "engine/core/Math.h"

/// For the engine's own sources: the blocks that all programs read, as common.glsl declares them. Places count from the
/// eye, so that far things keep their precision.
namespace engine {

inline constexpr int MostCascades = 4;
inline constexpr std::size_t MostInstances = 128;
inline constexpr std::size_t MostBones = 256;

enum BlockBinding : std::uint32_t { ViewBinding, GlobalsBinding, ValuesBinding, InstancesBinding, BonesBinding };

struct ViewBlock {
    Matrix4 ClipFromEye;
    std::array<Matrix4, MostCascades> ShadowFromEye;
    /// In the world; W is 1 while a reflection is captured.
    Vec4 Eye;
    Vec4 Forward;
    Vec4 Sky, Equator, Ground;
    /// Towards the light; W is how dark its shadow is.
    Vec4 ToKey;
    Vec4 Key;
    Vec4 ToFill;
    Vec4 Fill;
    /// W is one over the squared range.
    Vec4 Lamp;
    Vec4 LampLight;
    /// Number of cascades, one texel of the map.
    Vec4 Shadow;
    /// Metres along the normal, for each cascade.
    Vec4 ShadowOffsets;
    Vec4 Grade;
    /// Width and height in pixels, and the seconds.
    Vec4 Picture;
};

/// Three rows of an affine map.
struct RowsBlock {
    std::array<Vec4, 3> Rows;

    RowsBlock() = default;
    RowsBlock(const Matrix4& place, Vec3 eye) {
        const auto& m = place.Cells;
        Rows = {Vec4{m[0], m[4], m[8], m[12] - eye.X}, Vec4{m[1], m[5], m[9], m[13] - eye.Y},
                Vec4{m[2], m[6], m[10], m[14] - eye.Z}};
    }
};

struct InstanceBlock {
    RowsBlock Place;
    /// Receives shadows, is lit by the lamp, influences for each vertex.
    Vec4 Flags;
};

} // namespace engine
