#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/render/Graphics.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"

/// For the engine's own sources: what lies on the graphics card. Things upload themselves when they are first used, and
/// again when the device is a new one. They may be dropped from any thread; the main thread frees them.
namespace engine {

struct GpuMesh {
    struct Part {
        std::uint32_t From = 0;
        std::uint32_t Count = 0;
    };

    std::uint32_t Device = 0;
    std::uint32_t Version = 0;
    std::uint32_t Array = 0;
    std::uint32_t Vertices = 0;
    std::uint32_t Indices = 0;
    std::uint32_t IndexType = 0;
    /// Bits by `Attribute` and `VertexKind`.
    std::uint16_t Layout = 0;
    std::vector<Part> Parts;
};

/// Where the attributes of all programs lie.
enum Attribute : std::uint32_t {
    AtPosition,
    AtNormal,
    AtTangent,
    AtColor,
    AtUv0,
    AtUv1,
    AtUv2,
    AtUv3,
    AtBones,
    AtWeights
};

constexpr std::uint16_t BitOf(Attribute attribute) { return static_cast<std::uint16_t>(1u << attribute); }

/// What else tells vertices apart.
enum VertexKind : std::uint16_t {
    /// Four numbers in the first texture channel.
    WideUv0 = 1u << (AtWeights + 1),
    /// Written anew for each picture.
    FreshVertices = 1u << (AtWeights + 2)
};

/// What tells textures apart for a driver that compiles their reading into programs.
enum TextureKind : std::uint8_t {
    DataTexture = 1,
    AlphaTexture = 2,
    CubeTexture = 4,
    /// Not a power of two.
    OddWidth = 8,
    OddHeight = 16,
    HasLevels = 32,
    ClampedTexture = 64,
    PointTexture = 128
};

/// A frame buffer with what it draws into.
struct GpuTarget {
    std::uint32_t Frame = 0;
    std::uint32_t Color = 0;
    std::uint32_t Depth = 0;
    int Width = 0;
    int Height = 0;
    int Samples = 0;
};

class Device {
public:
    /// With a new graphics context current. Everything uploaded to an earlier one counts as lost.
    static void Open();
    static void Close();
    /// 0 while there is none.
    static std::uint32_t Serial();

    /// Whether the driver has an extension.
    static bool Offers(std::string_view extension);

    /// All textures are bound here, so that what is bound already costs nothing. Null binds none.
    static void Bind(std::uint32_t unit, const Texture* texture);
    static void Bind(std::uint32_t unit, std::uint32_t target, std::uint32_t handle);
    /// Uploads it when needed, and leaves it bound to a unit that no program uses.
    static std::uint32_t HandleOf(const Texture& texture);
    static void ActivateSpareUnit();
    /// Bits of `TextureKind`.
    static std::uint8_t KindOf(const Texture& texture) { return texture._kind; }
    /// A small one of that kind, shared.
    static const std::shared_ptr<Texture>& Example(std::uint8_t kind);
    static const GpuMesh& Use(const Mesh& mesh);
    /// They have been uploaded, perhaps before their last change.
    static bool Knows(const Texture& texture) { return texture._device == Serial(); }
    static bool Knows(const Mesh& mesh) { return mesh._gpu && mesh._gpu->Device == Serial(); }

    /// Makes the target anew when its size or samples differ.
    static void Fit(GpuTarget& target, int width, int height, int samples, bool depth);
    static void Free(GpuTarget& target);

    enum class Kind : std::uint8_t { Texture, Buffer, Array, Program, Frame, Storage };
    static void Drop(Kind kind, std::uint32_t handle, std::uint32_t device);
    static void Drop(GpuMesh* mesh);
    /// Frees what was dropped.
    static void Sweep();

    static Graphics::Counts Living();
    static void Count(int Graphics::Counts::*what, int change);

private:
    static void Upload(Texture& texture, std::uint32_t unit);
    static void Upload(const Mesh& mesh, GpuMesh& to);
};

} // namespace engine
