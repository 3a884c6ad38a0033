#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/gpu/BlockStream.h"
#include "engine/gpu/Device.h"
#include "engine/gpu/DrawList.h"
#include "engine/gpu/DrawOrder.h"
#include "engine/gpu/EdgeSmoother.h"
#include "engine/gpu/GpuTimer.h"
#include "engine/gpu/ShadowMap.h"
#include "engine/gui/Canvas.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"

namespace engine {

struct ChosenLights;

/// For the engine's own sources: draws what cameras see and what canvases hold, into a picture of the screen's size
/// that is then shown. There is one for each device.
class Painter {
public:
    /// Null while there is no device.
    static Painter* Current();
    static void Close();

    /// All active cameras: first those into textures, then those for the screen.
    void DrawCameras();
    void Draw(const Camera& camera);
    void DrawCube(const Camera& camera, RenderTexture& cube);
    void DrawCubeSide(const Camera& camera, RenderTexture& cube, int side);
    void DrawFlat(RenderTexture& target, const Color& clear, const Rect& area,
                  const std::vector<Graphics::Item>& items);
    /// Over the finished 3D picture.
    void Draw(const Canvas& canvas);
    /// Into the window, which is frame buffer 0.
    void Present(int width, int height);

    /// Draws nothing, but in the way in which something will be drawn: some drivers compile only then.
    void Rehearse(ShaderProgram& program, std::uint32_t variant, const DrawState& state);

    Picture Read(const RenderTexture& texture);
    Picture ReadScreen();

    int Calls = 0;
    int Triangles = 0;
    GpuTimer Timer;
    /// Nobody looks at the screen's next pictures, so they are not drawn.
    bool IsUnseen = false;
    /// Something new had to wait for a later frame.
    bool IsIncomplete = false;

private:
    struct View {
        Vec3 Eye;
        Quaternion Turn;
        Matrix4 Projection;
        Rect Pixels;
        std::uint32_t Frame = 0;
        /// A side of a reflection: seen in a mirror, and kept for bright lamps.
        bool Captures = false;
    };
    /// What a camera draws into before it is copied into its texture.
    struct Side {
        GpuTarget Target;
        std::int64_t Used = 0;
    };

    Painter();

    void DrawView(const View& view, const Camera& camera);
    ViewBlock Begin(const View& view);
    void PutLights(const ChosenLights& lights, const View& view, const Camera& camera, ViewBlock& block);
    std::array<std::uint32_t, MostCascades> PutCasters(ViewBlock& block, const ChosenLights& lights);
    void KeepOpaqueCopy(const View& view);
    void DrawIntoTexture(const Camera& camera);
    /// A copy, in drawing order: listeners may switch cameras on and off, or destroy them.
    void ListCameras();
    /// Gives the screen the scene's picture, at the screen's size.
    void FillScreen();
    void Gather(const Camera& camera);
    void PutBones();
    std::uint32_t PutGlobals();
    void Upload();
    /// `views` tells where the block of each cascade lies.
    void DrawShadows(std::span<const std::uint32_t> views);
    void Run(const std::vector<DrawCall>& calls, bool isMirror);
    /// Whether the graphics card or its driver must make something ready for it.
    bool IsNew(const DrawCall& call, bool hasDepth) const;
    /// Something new is left to a later frame.
    bool HasToWait();
    DrawState StateOf(const DrawCall& call, const ShaderProgram::Compiled& program, bool hasDepth) const;
    void RehearseCanvas(ShaderProgram& program, const DrawState& state);
    void Draw(ShaderProgram& program, const std::vector<Canvas::Vertex>& vertices,
              const std::vector<std::uint32_t>& indices, std::span<const Canvas::Batch> batches);
    void BindLook(const DrawCall& call);
    void DrawShape(const DrawCall& call);
    GpuTarget& SideFor(int width, int height, int samples);
    /// What is drawn or read next is the texture's.
    void TurnTo(const Texture& texture);
    void CopyInto(RenderTexture& texture, std::uint32_t frame, std::uint32_t face);
    Picture ReadFrame(std::uint32_t frame, int width, int height) const;

    std::uint32_t _device = 0;
    double _frameBegan = 0.0;
    bool _hasDrawnNew = false;
    /// What is drawn now shows in the next frames as well.
    bool _isPatient = false;
    /// The driver knows how a reflection is blurred.
    bool _hasReflected = false;
    GpuTarget _scene, _screen;
    std::vector<std::unique_ptr<Side>> _sides;
    std::shared_ptr<RenderTexture> _opaque, _scaled;
    EdgeSmoother _edges;
    ShadowMap _shadows;

    std::uint32_t _blocks = 0;
    std::uint32_t _copyFrame = 0;
    std::uint32_t _flatSampler = 0;
    GpuMesh _fresh, _flat;

    DrawList _list;
    BlockStream _stream;
    DrawOrder _order;
    std::array<DrawOrder, MostCascades> _casters;
    std::vector<Ref<Camera>> _cameras;
    /// Where the bones of a figure lie, by its first one.
    std::vector<std::uint32_t> _boneBlocks;
};

/// What `Graphics::Draw` was asked for in this frame.
struct DrawRequest {
    std::shared_ptr<Mesh> Shape;
    std::shared_ptr<Material> Look;
    Matrix4 Place;
    DrawOptions Options;
};
std::vector<DrawRequest>& DrawRequests();

} // namespace engine
