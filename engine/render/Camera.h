#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "engine/core/Color.h"
#include "engine/core/Notice.h"
#include "engine/core/Rect.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace engine {

/// An eye that looks along its node's +Z.
class Camera : public Component {
public:
    enum class Clearing : std::int32_t { Color, DepthOnly, Nothing };
    /// Ways to smooth edges in the finished picture: roughly, by their contrast, or by their shapes. Each is better and
    /// dearer than the one before.
    enum class Antialiasing : std::int32_t { None, Rough, Fxaa, Smaa };

    ~Camera() override;

    /// Vertical, in degrees.
    float FieldOfView = 60.0f;
    /// Metres. Not below 0.1, or thin layers on the floor flicker.
    float Near = 0.3f;
    float Far = 300.0f;
    /// Width to height; without it, that of the picture.
    std::optional<float> FixedAspect;
    /// Where on the screen, in shares of it, from the bottom left.
    Rect Viewport{0.0f, 0.0f, 1.0f, 1.0f};
    /// Draws into this instead of the screen.
    std::shared_ptr<RenderTexture> Target;
    /// Higher ones draw over lower ones.
    float Depth = 0.0f;
    Clearing Clears = Clearing::Color;
    Color Background{0.05f, 0.07f, 0.12f, 1.0f};
    /// A bit for each layer that it draws.
    std::uint32_t Layers = ~0u;
    bool DrawsShadows = true;
    /// Several samples for each pixel, as `Pipeline` says.
    bool Smooths = true;
    /// On top of that, for a camera with a `Target`.
    Antialiasing Edges = Antialiasing::None;
    /// See-through things can look at a copy of the solid ones ("_OpaqueTexture").
    bool KeepsOpaqueCopy = false;

    /// The active one marked as main, or null.
    static Camera* Main();
    bool IsMain = false;

    float Aspect() const;
    /// Pixels that the picture covers.
    Rect PixelRect() const;

    /// Pixels from the bottom left, and in Z the distance along the view: 0 or less lies behind.
    Vec3 ToScreen(Vec3 world) const;
    /// As `ToScreen`, but X and Y run from 0 to 1 over the camera's own picture.
    Vec3 ToViewport(Vec3 world) const;
    Ray ScreenRay(Vec2 pixel) const;
    Ray ViewportRay(Vec2 share) const;

    Matrix4 View() const;
    /// For OpenGL's clip space; the change of hand lies in it.
    Matrix4 Projection() const;

    /// Draws now, in the middle of a frame, also while disabled.
    void Draw();
    /// All six sides, as seen from its node.
    void DrawCube(RenderTexture& cube);

    /// Each time a camera begins to draw, before it chooses what.
    static Notice<Camera&>& Drawing();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace engine
