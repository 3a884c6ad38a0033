#pragma once

#include <memory>
#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"

/// Drawing without a node.
namespace engine {

struct DrawOptions {
    int Layer = 0;
    /// Null: for every camera.
    const Camera* Only = nullptr;
    ShadowMode Shadows = ShadowMode::Off;
    bool ReceivesShadows = false;
    int SubMesh = 0;
};

class Graphics {
public:
    /// In this frame only, in its place in the drawing order.
    static void Draw(std::shared_ptr<Mesh> mesh, const Matrix4& place, std::shared_ptr<Material> material,
                     const DrawOptions& options = {});

    struct Item {
        std::shared_ptr<engine::Mesh> Mesh;
        std::shared_ptr<engine::Material> Material;
        Matrix4 Place;
    };
    /// Clears the target and draws flat pictures into it at once: X and Y of `area` span its width and height, upwards.
    static void DrawFlat(RenderTexture& target, const Color& clear, const Rect& area, const std::vector<Item>& items);

    /// One of the six sides of a cube texture, as `Camera::DrawCube` draws them all; the last one ends the picture.
    static void DrawCubeSide(const Camera& camera, RenderTexture& cube, int side);
    static constexpr int CubeSides = 6;

    /// What now lives on the graphics card.
    struct Counts {
        int Textures = 0;
        int Meshes = 0;
        int Programs = 0;
        int Targets = 0;

        friend bool operator==(const Counts&, const Counts&) = default;
    };
    static Counts Living();
    /// Draw calls of the last frame, and the triangles that they drew; those of shadows too.
    static int Calls();
    static int Triangles();
    /// How long the graphics card drew the latest frame that is known, in milliseconds; 0 where the driver does not
    /// tell.
    static float GpuMs();

    /// Drivers take long over what is drawn for the first time. Once a frame has lasted so many seconds, cameras leave
    /// such things on the screen to the next one, so that a loading screen goes on moving; 0 draws everything at once.
    static inline double PatienceForNew = 0.0;
    /// The last frame has left something out.
    static bool IsIncomplete();
};

} // namespace engine
