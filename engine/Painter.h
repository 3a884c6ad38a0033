#pragma once

#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Graphics.h"
#include "engine/Picture.h"

/// For the engine's own sources: draws what cameras see and what canvases hold.
namespace engine {

class Painter {
public:
    /// All active cameras: first those into textures, then those for the screen.
    static void DrawCameras();
    static void Draw(const Camera& camera);
    static void DrawCube(const Camera& camera, RenderTexture& cube);
    /// Over the finished 3D picture.
    static void Draw(const Canvas& canvas);
    /// Puts the picture into the window, which is the current frame buffer 0.
    static void Present(int width, int height);

    static Picture Read(const RenderTexture& texture);
    static Picture ReadScreen();

    /// Forgets what was asked to be drawn in this frame.
    static void EndFrame();
    static void Close();
    static int Calls();
};

} // namespace engine
