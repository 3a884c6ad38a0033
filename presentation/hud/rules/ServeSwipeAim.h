#pragma once

#include <optional>

#include "engine/Math.h"
#include "engine/Rect.h"
#include "gameplay/core/TeamSide.h"

namespace engine {
class Camera;
} // namespace engine

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

/// A place that the user aims at: `U` metres to the right as he faces the net, `V` metres beyond the net. His own half
/// has a negative `V`.
struct CourtAim {
    float U = 0.0f;
    float V = 0.0f;

    bool operator==(const CourtAim&) const = default;
};

/// The camera's picture of the court when a serve gesture began; a camera that moves on does not bend the aim.
struct ServeAimFrame {
    ServeAimFrame() = default;
    ServeAimFrame(const engine::Matrix4& viewProjection, engine::Rect pixels, float screenHeight,
                  gameplay::TeamSide user, engine::Vec3 serverWorld);
    /// The server's feet count at the height of the floor.
    static ServeAimFrame From(const engine::Camera& camera, gameplay::TeamSide user, engine::Vec3 serverFeet,
                              float screenHeight);
    /// For the user's server, where he will stand when he serves. Not valid without a camera or a server.
    static ServeAimFrame Capture(const engine::Camera* camera, const gameplay::MatchSimulation& match,
                                 float screenHeight);

    engine::Matrix4 ViewProjection;
    /// On the screen, from the bottom left.
    engine::Rect Pixels;
    float ScreenHeight = 0.0f;
    gameplay::TeamSide User = gameplay::TeamSide::Near;
    engine::Vec3 ServerWorld;
    CourtAim Server;
    bool Valid = false;
};

/// Reads a swipe over the picture as an aim across the other court. GUI points count from the top left.
namespace ServeSwipeAim {

inline constexpr float MaxU = 4.3f;
inline constexpr float CornerU = 3.6f;
inline constexpr float MiddleHalf = 1.8f;
/// Share of the picture's shorter side.
inline constexpr float ProbeStep = 0.12f;

CourtAim ToAim(gameplay::TeamSide user, engine::Vec3 world);
/// The lane of a serve chip: a corner or the middle.
float Snap(float u);
engine::Vec2 GuiPoint(const ServeAimFrame& frame, engine::Vec3 world);
/// The floor under a point of the picture.
std::optional<CourtAim> TryFloorPoint(const ServeAimFrame& frame, engine::Vec2 gui);
/// The direction, of length 1, of a swipe that would aim there; without a start, from the server's feet.
engine::Vec2 SwipeToward(const ServeAimFrame& frame, std::optional<engine::Vec2> from, CourtAim aim);
/// Where the swipe's line over the floor meets that depth. It begins under `origin`, or else at the server's feet.
float AimU(const ServeAimFrame& frame, engine::Vec2 swipe, float depth, std::optional<engine::Vec2> origin = {});

} // namespace ServeSwipeAim
} // namespace presentation
