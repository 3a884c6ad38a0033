#pragma once

#include <optional>

#include "engine/core/Math.h"
#include "engine/core/Rect.h"
#include "gameplay/core/TeamSide.h"
#include "presentation/hud/rules/CourtAim.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

/// The camera's picture of the court when a serve gesture began; a camera that moves on does not bend the aim.
struct ServeAimFrame {
    ServeAimFrame() = default;
    ServeAimFrame(const engine::Matrix4& viewProjection, engine::Rect pixels, float screenHeight,
                  gameplay::TeamSide user, engine::Vec3 serverWorld);
    /// For the user's server, on the floor where he will stand when he serves. Not valid without a server.
    static ServeAimFrame Capture(const engine::Matrix4& viewProjection, engine::Rect pixels, float screenHeight,
                                 const gameplay::MatchSimulation& match);

    /// That place of the other court is in the picture.
    bool Shows(CourtAim aim) const;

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

/// Metres from the net beyond which a server stands behind the end line.
inline constexpr float ServeLine = 8.8f;
inline constexpr float MaxU = 4.3f;
inline constexpr float CornerU = 3.6f;
inline constexpr float MiddleHalf = 1.8f;
/// Share of the picture's shorter side.
inline constexpr float ProbeStep = 0.12f;

CourtAim ToAim(gameplay::TeamSide user, engine::Vec3 world);
/// The lane of a serve chip: a corner or the middle.
float Snap(float u);
engine::Vec2 GuiPoint(const ServeAimFrame& frame, engine::Vec3 world);
/// A player who sees the lane in that picture may mean it by such an aim.
bool PointsAtLane(const ServeAimFrame& frame, CourtAim aim);
/// The floor under a point of the picture.
std::optional<CourtAim> TryFloorPoint(const ServeAimFrame& frame, engine::Vec2 gui);
/// The direction, of length 1, of a swipe that would aim there; without a start, from the server's feet.
engine::Vec2 SwipeToward(const ServeAimFrame& frame, std::optional<engine::Vec2> from, CourtAim aim);
/// Where the swipe's line over the floor meets that depth. It begins under `origin`, or else at the server's feet.
float AimU(const ServeAimFrame& frame, engine::Vec2 swipe, float depth, std::optional<engine::Vec2> origin = {});

} // namespace ServeSwipeAim
} // namespace presentation
