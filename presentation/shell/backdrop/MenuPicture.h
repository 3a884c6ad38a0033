#pragma once

#include <array>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/render/Camera.h"

namespace presentation {

/// The backdrop as a picture that menus show: finer than the screen on devices that can afford it, and drawn more
/// seldom while nothing moves. Where the device does not ask for it, the camera draws to the screen.
class MenuPicture {
public:
    using Picture = std::shared_ptr<engine::RenderTexture>;

    explicit MenuPicture(engine::Camera& eye) : _eye(eye) {}

    /// Smoothed as the device's menus are.
    static Picture Make(std::string name, int width, int height);

    /// Every frame, once the camera stands. Has it draw or rest.
    void Present(bool isMoving);
    /// The same while the camera draws into somebody else's picture.
    void StandAside(bool isMoving);
    /// Nobody sees it. What it showed last stays, until it is wanted again.
    void Rest();
    /// Something has changed that the next picture has to show.
    void Refresh() { _isStale = true; }
    /// The camera draws to the screen again. The picture stays, to be shown at once when it is wanted again.
    void End();
    /// The last one. Null before the first.
    const Picture& Shown() const { return _picture; }

    /// Slow frames whose work was done early wait for the display; fewer pixels would not help. Times of the processor
    /// and the graphics card in milliseconds; those of 0 are unknown.
    static bool IsPacedNotLoaded(std::span<const float> main, std::span<const float> gpu, int floorFps);

private:
    struct Size {
        int Width = 0;
        int Height = 0;

        friend bool operator==(const Size&, const Size&) = default;
    };
    /// Those of the last seconds, for `IsPacedNotLoaded`.
    struct Samples {
        std::array<float, 256> Main{};
        std::array<float, 256> Gpu{};
        std::size_t Count = 0;
    };

    /// As the device's tier says it: "smaa", "fxaa", or anything else for none.
    void Smooth(std::string_view mode);
    Size WantedSize();
    /// Has the camera draw into a picture of the wanted size.
    void Aim();
    /// Has the camera draw now, or rest until the next frame's turn.
    void Pace(bool isMoving);
    void Adapt(bool isMoving);
    void StepDown();

    engine::Camera& _eye;
    Picture _picture;
    Size _size;
    /// When it got its size; -1 before that.
    float _sizedAt = -1.0f;
    bool _isStale = true;
    std::int64_t _drawnFrame = -1;

    // Seconds
    float _frameAverage = 1.0f / 60.0f;
    float _settledSince = 0.0f;
    /// Since when frames are slow; -1 while they are not.
    float _slowSince = -1.0f;
    Samples _samples;
};

} // namespace presentation
