#pragma once

#include <string>

namespace presentation {

/// Brings the picture's pipeline in line with the quality that is set, and its scale in line with the device.
class MobilePipeline {
public:
    static void FromQuality();
    static void ApplyRenderScale();

    /// Menus are drawn with all pixels.
    static bool Menus() { return _menus; }
    static void SetMenus(bool menus);
    /// Replays from close by have a scale of their own.
    static bool CloseUp() { return _closeUp; }
    static void SetCloseUp(bool closeUp);

    /// The scale that gives the short side `cap` pixels; 1 when it has no more, and on tablets.
    static float RenderScaleFor(int width, int height, int cap);
    /// `RenderScaleFor` where the screen itself is capped already.
    static float AndroidRenderScaleFor(int width, int height, int screenCap, int picture);
    /// By the quality's level of shadow resolution.
    static int ShadowMapSize(int level);
    static std::string DescribeEffective();

private:
    static inline bool _menus = false;
    static inline bool _closeUp = false;
};

} // namespace presentation
