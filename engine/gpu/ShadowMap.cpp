/*
 * Lays a square box, seen from the light, around each slice of the camera's view, and owns the
 * depth texture with one layer for each of them. Planning comes first: it sizes the texture,
 * writes matrices and offsets to the view block and gives the draw list the planes for culling.
 * Then each layer is begun and drawn into, and the whole is bound for reading. The planned count
 * can be zero while the texture stays.
 */
#include "engine/gpu/ShadowMap.h"

#include <GLES3/gl3.h>

#include <algorithm>

#include "engine/gpu/Device.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/scene/Node.h"

namespace engine {

// A point is inside the clip volume when -w <= x <= w, and likewise for y and z. So the last row
// plus or minus another row gives a plane whose product with the point is not negative inside. The
// planes are not normalised: the sign is meaningful, the value is no distance.
DrawList::Planes PlanesOf(const Matrix4& clip) {
    DrawList::Planes planes;
    const auto row = [&](std::size_t r) { return Vec4{clip.At(r, 0), clip.At(r, 1), clip.At(r, 2), clip.At(r, 3)}; };
    const Vec4 w = row(3);
    for (std::size_t axis = 0; axis < 3; ++axis) {
        const Vec4 r = row(axis);
        planes[axis * 2] = {w.X + r.X, w.Y + r.Y, w.Z + r.Z, w.W + r.W};
        planes[axis * 2 + 1] = {w.X - r.X, w.Y - r.Y, w.Z - r.Z, w.W - r.W};
    }
    return planes;
}

// Moves -1..1 to 0..1 on each axis. The length of the depth row is clip depth per metre, halved
// like the depth itself: with 0.05 per metre and a bias of 0.1, 0.0025 comes off.
Matrix4 ToShadowMap(const Matrix4& clip, float bias) {
    Matrix4 half;
    for (std::size_t axis = 0; axis < 3; ++axis) half.At(axis, axis) = half.At(axis, 3) = 0.5f;
    const float depthPerMetre = Vec3{clip.At(2, 0), clip.At(2, 1), clip.At(2, 2)}.Length();
    half.At(2, 3) -= 0.5f * bias * depthPerMetre;
    return half * clip;
}

namespace {

// Casters count when they stand up to this far on the lamp's side.
constexpr float BeforeView = 40.0f;

struct Sphere {
    /// Along the line of sight.
    float Middle = 0.0f;
    float Radius = 0.0f;
};

/// The smallest one about the part of the view between two distances. `slope` is how far the picture's corner lies from
/// the line of sight at distance 1, squared.
Sphere SphereAbout(float from, float to, float slope) {
    // Here the near and far corners are equally far away: from 2 to 10 with slope 0.25 gives 7.5
    // and a radius of about 5.59 to both. For a wide view that point would lie past the far end,
    // so it stops there.
    const float middle = std::min((from + to) * 0.5f * (1.0f + slope), to);
    const auto reach = [&](float at) { return std::sqrt((at - middle) * (at - middle) + slope * at * at); };
    return {middle, std::max(reach(from), reach(to))};
}

} // namespace

void ShadowMap::Plan(const Camera& camera, Vec3 eye, Quaternion turn, const Light& light, ViewBlock& block,
                     DrawList& list) {
    const Pipeline& pipeline = Pipeline::Current();
    _planned = std::clamp(pipeline.ShadowCascades, 1, MostCascades);
    // Has to come before the loop, which measures texels by `_size`.
    Fit(std::max(pipeline.ShadowMapSize, 16), _planned);
    const float height = std::tan(Radians(camera.FieldOfView) * 0.5f), width = height * camera.Aspect();
    const float slope = height * height + width * width;
    const Quaternion lamp = light.Owner().Rotation();
    float from = camera.Near;
    for (int i = 0; i < _planned; ++i) {
        // The last cascade has exponent 0 and reaches the full distance. With distance 100, split
        // 0.4 and three cascades, they end at 16, 40 and 100.
        const float to =
            pipeline.ShadowDistance * std::pow(pipeline.CascadeSplit, static_cast<float>(_planned - 1 - i));
        const Sphere sphere = SphereAbout(from, std::max(to, from), slope);
        from = to;
        // The square keeps its size when the camera turns and moves by whole texels, so that edges do not crawl.
        const float texel = std::ceil(sphere.Radius * 2.0f) / static_cast<float>(_size);
        // Half of the rounded-up diameter: a radius of 5.59 gives 12 across, so 6.
        const float half = texel * static_cast<float>(_size) * 0.5f;
        // In the light's own axes, since the steps of a texel lie along them. Z is depth and needs
        // no steps.
        Vec3 center = lamp.Inverse() * (eye + turn * Forward * sphere.Middle);
        center.X = std::floor(center.X / texel) * texel;
        center.Y = std::floor(center.Y / texel) * texel;

        Matrix4 box;
        box.At(0, 0) = box.At(1, 1) = 1.0f / half;
        // Depth -1 lies BeforeView in front of the center, and 1 lies `half` behind it.
        box.At(2, 2) = 2.0f / (BeforeView + half);
        box.At(2, 3) = (BeforeView - half) / (BeforeView + half);
        const Matrix4 clip = box * Matrix4::Place(lamp * center - eye, lamp).Inverse();
        block.ShadowFromEye[static_cast<std::size_t>(i)] = clip;
        (&block.ShadowOffsets.X)[i] = texel * light.NormalBias;
        // The block's matrix takes places counted from the eye, but the planes are tested in the
        // world, so the eye is taken off first.
        list.Views.push_back(PlanesOf(clip * Matrix4::Move(-eye)));
    }
    block.Shadow = {static_cast<float>(_planned), 1.0f / static_cast<float>(_size), 0.0f, 0.0f};
}

void ShadowMap::Fit(int size, int layers) {
    // Storage made by glTexStorage3D cannot change its size, so another size or number of layers
    // needs a new texture. The frame buffer is kept.
    if (_texture && _size == size && _layers == layers) return;
    Device::Bind(0, GL_TEXTURE_2D_ARRAY, 0);
    if (_texture) glDeleteTextures(1, &_texture);
    if (!_frame) glGenFramebuffers(1, &_frame);
    _size = size;
    _layers = layers;
    glGenTextures(1, &_texture);
    Device::Bind(0, GL_TEXTURE_2D_ARRAY, _texture);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_DEPTH_COMPONENT16, size, size, layers);
    // A lookup then gives the result of comparing with the stored depth, not the depth itself, as
    // a shadow sampler requires.
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D_ARRAY, filter, GL_LINEAR);
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D_ARRAY, wrap, GL_CLAMP_TO_EDGE);
}

void ShadowMap::Prepare() {
    const Pipeline& pipeline = Pipeline::Current();
    if (!_texture) Fit(std::max(pipeline.ShadowMapSize, 16), std::clamp(pipeline.ShadowCascades, 1, MostCascades));
}

void ShadowMap::Begin(int cascade) {
    // Drawing into a texture that is also bound for reading is undefined in GL.
    Device::Bind(0, GL_TEXTURE_2D_ARRAY, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, _frame);
    glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, _texture, 0, cascade);
    glViewport(0, 0, _size, _size);
    // The scissor would also limit the clearing. The depth mask does so too, so depth writing has
    // to be on when this is called.
    glDisable(GL_SCISSOR_TEST);
    glClear(GL_DEPTH_BUFFER_BIT);
}

void ShadowMap::Bind() const { Device::Bind(0, GL_TEXTURE_2D_ARRAY, _texture); }

} // namespace engine
