#pragma once

#include <cstdint>

#include "engine/core/Rect.h"
#include "engine/render/Camera.h"
#include "engine/scene/Node.h"
#include "presentation/ball_and_cameras/replays/ReplayFraming.h"
#include "presentation/ball_and_cameras/replays/ReplaySegment.h"

namespace presentation {

class ReplayShot;

/// The eye of the replays. While it is on, the live camera goes on working, for those who ask where it looks, but draws
/// nothing.
class ReplayCamera {
public:
    explicit ReplayCamera(engine::Node& parent);

    void TurnOn();
    void TurnOff();
    engine::Camera& Eye() const { return _eye; }

    /// The next picture is the first of a segment: it follows from none before.
    void Cut() { _isSettled = false; }
    /// `ball` is where it is drawn.
    void Follow(const ReplaySegment& segment, const ReplayShot& shot, float time, engine::Vec3 ball);

private:
    void KeepInPicture(engine::Vec3 subject, engine::Quaternion wanted, float dt);

    engine::Camera& _eye;
    /// The live camera while it draws nothing, and what it drew.
    engine::Ref<engine::Camera> _live;
    std::uint32_t _liveLayers = 0;
    bool _isSettled = false;
};

} // namespace presentation
