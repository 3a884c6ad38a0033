#pragma once

#include "engine/core/Rect.h"

namespace engine {

/// The window, or the offscreen picture of a headless run. Pixels, from the bottom left.
class Screen {
public:
    static int Width() { return _width; }
    static int Height() { return _height; }
    static Vec2 Size() { return {static_cast<float>(_width), static_cast<float>(_height)}; }
    /// What notches and round corners leave free.
    static Rect SafeArea();
    /// Left out of the safe area at each edge.
    static void SetInsets(float left, float bottom, float right, float top);
    /// Dots per inch; 0 when the device does not tell.
    static float Dpi() { return _dpi; }
    /// Hertz; 60 when the device does not tell.
    static float RefreshRate() { return _refreshRate; }
    /// As when the display changes it; a window's own display is asked again each second.
    static void SetRefreshRate(float hertz) { _refreshRate = hertz; }
    /// Takes effect in the next frame. A display that is filled may change its rate, too (hertz; 0 leaves it).
    static void Resize(int width, int height, int refreshRate = 0);

private:
    friend class Application;

    static inline int _width = 390;
    static inline int _height = 844;
    static inline int _wantedWidth = 0;
    static inline int _wantedHeight = 0;
    static inline int _wantedRate = 0;
    static inline float _dpi = 0.0f;
    static inline float _refreshRate = 60.0f;
    static inline float _insets[4] = {0.0f, 0.0f, 0.0f, 0.0f};
};

} // namespace engine
