#pragma once

namespace engine {
class Camera;
class Node;
} // namespace engine

namespace presentation {

/// Effects over the picture of a match. There are none yet.
class PlayPicture {
public:
    static bool Wanted() { return false; }

    PlayPicture(engine::Camera& /*camera*/, engine::Node& /*hall*/) {}
    /// Once a frame, when the camera stands.
    void Draw() {}
};

} // namespace presentation
