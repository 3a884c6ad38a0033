/*
 * Lists the enabled cameras and converts between the world, shares of the viewport (0 to 1 from
 * the bottom left) and pixels. The pixel methods go through the share methods, so both agree on
 * lens and aspect. Drawing is passed to the current painter and does nothing without one.
 */
#include "engine/render/Camera.h"

#include "engine/gpu/Drawn.h"
#include "engine/gpu/Painter.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Node.h"

namespace engine {

std::vector<Camera*>& ActiveCameras() {
    // Never destroyed, so that a camera that dies late can still take itself off the list.
    static auto& cameras = *new std::vector<Camera*>;
    return cameras;
}

Camera::~Camera() { std::erase(ActiveCameras(), this); }
void Camera::OnEnabled() { ActiveCameras().push_back(this); }
void Camera::OnDisabled() { std::erase(ActiveCameras(), this); }

Camera* Camera::Main() {
    // When several are marked as main, the one enabled first wins.
    for (Camera* camera : ActiveCameras())
        if (camera->IsMain && !camera->IsDestroyed()) return camera;
    return nullptr;
}

Notice<Camera&>& Camera::Drawing() {
    static auto& drawing = *new Notice<Camera&>("Camera");
    return drawing;
}

Rect Camera::PixelRect() const {
    const Vec2 size =
        Target ? Vec2{static_cast<float>(Target->Width()), static_cast<float>(Target->Height())} : Screen::Size();
    return {Viewport.X * size.X, Viewport.Y * size.Y, Viewport.Width * size.X, Viewport.Height * size.Y};
}

float Camera::Aspect() const {
    if (FixedAspect) return *FixedAspect;
    const Rect pixels = PixelRect();
    return pixels.Height > 0.0f ? pixels.Width / pixels.Height : 1.0f;
}

// Built from position and rotation only, so the owner's scale does not distort the view.
Matrix4 Camera::View() const { return Matrix4::Place(Owner().Position(), Owner().Rotation()).Inverse(); }

// The eye looks along +Z and clip space has its depth along +Z too, so nothing is negated; that X keeps its side is
// what makes a triangle that faces the eye run clockwise on the screen.
Matrix4 Camera::Projection() const {
    // The field of view is the vertical angle in degrees; 90 gives a lens of 1.
    const float lens = 1.0f / std::tan(Radians(FieldOfView) * 0.5f);
    Matrix4 m;
    m.Cells.fill(0.0f);
    m.At(0, 0) = lens / Aspect();
    m.At(1, 1) = lens;
    // Together with the next cell this sends `Near` to -1 and `Far` to 1. With 1 and 3 the cells
    // are 2 and -3: depth 1 gives (2 - 3) / 1 = -1, depth 3 gives (6 - 3) / 3 = 1.
    m.At(2, 2) = (Far + Near) / (Far - Near);
    m.At(2, 3) = -2.0f * Far * Near / (Far - Near);
    m.At(3, 2) = 1.0f;
    return m;
}

Vec3 Camera::ToViewport(Vec3 world) const {
    const Vec3 seen = Owner().Rotation().Inverse() * (world - Owner().Position());
    // Avoids a division by zero for a point level with the eye. Points behind the eye come out
    // mirrored, and the returned Z, negative there, tells them apart.
    const float depth = seen.Z != 0.0f ? seen.Z : 1e-6f;
    // Half the lens of `Projection`, as shares span 1 where clip space spans 2.
    const float lens = 0.5f / std::tan(Radians(FieldOfView) * 0.5f);
    return {0.5f + seen.X * lens / (Aspect() * depth), 0.5f + seen.Y * lens / depth, seen.Z};
}

Vec3 Camera::ToScreen(Vec3 world) const {
    const Vec3 share = ToViewport(world);
    const Rect pixels = PixelRect();
    return {pixels.X + share.X * pixels.Width, pixels.Y + share.Y * pixels.Height, share.Z};
}

Ray Camera::ViewportRay(Vec2 share) const {
    const float reach = std::tan(Radians(FieldOfView) * 0.5f);
    const Vec3 way{(share.X * 2.0f - 1.0f) * reach * Aspect(), (share.Y * 2.0f - 1.0f) * reach, 1.0f};
    const Vec3 direction = Owner().Rotation() * way.Normalized();
    // `way` reaches depth 1, so `Near` times its length is the distance to the near plane along
    // this ray, and the ray starts there.
    return {Owner().Position() + direction * (Near * way.Length()), direction};
}

Ray Camera::ScreenRay(Vec2 pixel) const {
    const Rect pixels = PixelRect();
    return ViewportRay({(pixel.X - pixels.X) / pixels.Width, (pixel.Y - pixels.Y) / pixels.Height});
}

void Camera::Draw() {
    if (Painter* painter = Painter::Current()) painter->Draw(*this);
}

void Camera::DrawCube(RenderTexture& cube) {
    if (Painter* painter = Painter::Current()) painter->DrawCube(*this, cube);
}

} // namespace engine
