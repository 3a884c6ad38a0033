#pragma once

#include <array>
#include <cstdint>

/// For the engine's own sources.
namespace engine {

/// What a driver may compile a program anew for, besides its variant.
struct DrawState {
    enum class DepthUse : std::uint8_t { Write, Test, Ignore, None };

    /// A `Blending`; a `Canvas::Mixing` for canvases.
    std::uint8_t Mix = 0;
    /// None: the target has no depth.
    DepthUse Depth = DepthUse::Write;
    /// What the program reads of each vertex: bits by `Attribute` and `VertexKind`.
    std::uint16_t Vertices = 0;
    /// Those that the program looks at, as `Device::KindOf` has them.
    std::array<std::uint8_t, 16> Textures{};
    std::uint8_t TextureCount = 0;

    friend bool operator==(const DrawState&, const DrawState&) = default;
};

} // namespace engine
