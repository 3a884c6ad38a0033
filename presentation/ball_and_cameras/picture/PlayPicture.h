#pragma once

#include <memory>
#include <optional>

#include "engine/scene/Object.h"

namespace engine {
class Camera;
class Material;
class Mesh;
class Node;
} // namespace engine

namespace presentation {

/// The finish of a match's picture in the club's gym, for one camera: darker corners, walls and roof a little out of
/// focus, and in the golden hour a glow in the air. What the device cannot afford is left out.
class PlayPicture {
public:
    /// Not in the arena, nor when a developer asks for the plain picture.
    static bool Wanted();

    PlayPicture(engine::Camera& camera, engine::Node& hall);
    /// Gives the camera its setting back.
    ~PlayPicture();
    PlayPicture(const PlayPicture&) = delete;
    PlayPicture& operator=(const PlayPicture&) = delete;

    /// Once a frame, when the camera stands.
    void Draw() const;

    bool Vignette() const { return _vignette.Shape != nullptr; }
    bool SoftHall() const { return _curtain.Shape != nullptr; }
    bool AirGlow() const { return _glow.Shape != nullptr; }

    /// How far the vignette darkens a place of the picture, from -1 to 1 each way.
    static float ShadeAt(float x, float y);
    /// Warm air across the far part of the hall, with the alpha `most` where it is thickest. Feathered, it fades out
    /// towards its sides and its top.
    static std::shared_ptr<engine::Mesh> AirGlowMesh(float most, bool feathered);

private:
    struct Veil {
        std::shared_ptr<engine::Mesh> Shape;
        std::shared_ptr<engine::Material> Look;
    };

    engine::Ref<engine::Camera> _camera;
    engine::Ref<engine::Node> _hall;
    Veil _vignette, _curtain, _glow;
    /// Whether the camera kept a copy of the solid things before the curtain asked for one.
    std::optional<bool> _heldCopy;
};

} // namespace presentation
