#pragma once

#include <cstdint>

namespace engine {

/// What the device is asked to do. A plain record; `Pipeline` says what is done.
struct Quality {
    enum class ShadowUse : std::int32_t { Off, HardOnly, All };

    /// Lights beyond the main one.
    int PixelLights = 2;
    /// Samples for each pixel; below 2 means one.
    int SampleCount = 4;
    ShadowUse Shadows = ShadowUse::All;
    /// 0 low to 3 very high.
    int ShadowResolution = 2;
    /// Metres.
    float ShadowDistance = 42.0f;
    int ShadowCascades = 2;
    /// The nearer one's share of the distance.
    float CascadeSplit = 0.55f;
    /// Display refreshes for each picture; 0 follows the frame rate alone.
    int VSync = 1;
    /// Influences for each vertex of a skinned mesh: 1, 2 or 4.
    int BoneWeights = 4;
    /// How often textures loaded from now on are halved.
    int TextureLimit = 0;

    static Quality& Current();
};

/// How the 3D picture is drawn. Takes effect in the next picture.
struct Pipeline {
    /// Of the screen's size; menus and GUI stay sharp.
    float RenderScale = 1.0f;
    int SampleCount = 4;
    int ShadowMapSize = 2048;
    /// Metres; 0 draws no shadows.
    float ShadowDistance = 42.0f;
    int ShadowCascades = 2;
    float CascadeSplit = 0.55f;
    int AdditionalLights = 1;

    static Pipeline& Current();
};

} // namespace engine
