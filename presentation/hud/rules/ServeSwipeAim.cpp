/*
 * Turns a swipe on the screen into a place across the other court by laying it on the floor
 * through a stored camera matrix. AimU takes an anchor known both on the screen and on the floor,
 * probes a second floor point along the swipe, and extends the line through both to the wanted
 * depth. SwipeToward goes the other way, from an aim to a direction on the screen. GuiPoint and
 * TryFloorPoint are the two mappings beneath them and undo each other for floor points in view.
 * The frame has to be valid first, because its picture's width and height are divisors.
 */
#include "presentation/hud/rules/ServeSwipeAim.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace presentation {

using engine::Vec2;
using engine::Vec3;
using engine::Vec4;

namespace {

constexpr int Probes = 5;

// The outermost aim on one side; exactly 0 counts as the positive side.
float OuterU(float side) { return side >= 0.0f ? ServeSwipeAim::MaxU : -ServeSwipeAim::MaxU; }

struct Anchor {
    Vec2 Gui;
    CourtAim Aim;
};

// Both halves of the anchor must describe one spot, or the line in AimU would be skewed. A start
// above the horizon has no floor, so the pair then falls back to the server's feet as a whole.
Anchor AnchorOf(const ServeAimFrame& frame, std::optional<Vec2> origin) {
    if (origin)
        if (const auto floor = ServeSwipeAim::TryFloorPoint(frame, *origin)) return {*origin, *floor};
    return {ServeSwipeAim::GuiPoint(frame, frame.ServerWorld), frame.Server};
}

/// A place of the floor along the swipe; a shorter way is tried when the first ones end above the horizon.
std::optional<CourtAim> Probe(const ServeAimFrame& frame, Vec2 from, Vec2 direction) {
    // In a picture 1920 by 1080 the tries are 129.6, 64.8, 32.4, 16.2 and 8.1 pixels long. Halving
    // keeps the direction, so a shorter try still lies on the same line.
    float step = ServeSwipeAim::ProbeStep * std::min(frame.Pixels.Width, frame.Pixels.Height);
    for (int i = 0; i < Probes; ++i, step *= 0.5f)
        if (const auto floor = ServeSwipeAim::TryFloorPoint(frame, from + direction * step)) return floor;
    return std::nullopt;
}

} // namespace

ServeAimFrame::ServeAimFrame(const engine::Matrix4& viewProjection, engine::Rect pixels, float screenHeight,
                             gameplay::TeamSide user, Vec3 serverWorld)
    : ViewProjection(viewProjection),
      Pixels(pixels),
      ScreenHeight(screenHeight),
      User(user),
      ServerWorld(serverWorld),
      Server(ServeSwipeAim::ToAim(user, serverWorld)),
      Valid(pixels.Width > 0.0f && pixels.Height > 0.0f) {}

ServeAimFrame ServeAimFrame::Capture(const engine::Matrix4& viewProjection, engine::Rect pixels, float screenHeight,
                                     const gameplay::MatchSimulation& match) {
    const gameplay::TeamState& team = match.UserTeam();
    // The default frame has Valid false, which is how a caller learns that there is nobody to aim
    // from.
    if (!team.Lineup().HasServer()) return {};
    const gameplay::Athlete& server = team.Get(team.Lineup().ServerId());
    // A server still walking to his place is taken to stand there already, if that place is behind
    // an end line. The absolute value makes the test hold for both ends of the court.
    const Vec3 feet = std::abs(server.Target().Z) > ServeSwipeAim::ServeLine ? server.Target() : server.Position();
    return {viewProjection, pixels, screenHeight, match.Config().UserTeam, feet.WithY(0.0f)};
}

bool ServeAimFrame::Shows(CourtAim aim) const {
    const Vec3 spot = gameplay::TeamSpace::OpponentCourtToWorld(User, aim.U, aim.V);
    const Vec4 clip = ViewProjection.Apply(Vec4(spot, 1.0f));
    // Comparing with W avoids a division and also rejects a point with negative W, since an
    // absolute value cannot be below it.
    return std::abs(clip.X) <= clip.W && std::abs(clip.Y) <= clip.W;
}

CourtAim ServeSwipeAim::ToAim(gameplay::TeamSide user, Vec3 world) {
    // The far team looks at the court turned by half a circle, so both axes change sign.
    return user == gameplay::TeamSide::Near ? CourtAim{world.X, world.Z} : CourtAim{-world.X, -world.Z};
}

// The limits belong to the middle: 1.8 gives 0, while 1.9 gives 3.6.
float ServeSwipeAim::Snap(float u) { return u < -MiddleHalf ? -CornerU : u > MiddleHalf ? CornerU : 0.0f; }

bool ServeSwipeAim::PointsAtLane(const ServeAimFrame& frame, CourtAim aim) {
    constexpr float Beside = 0.6f;
    const float lane = Snap(aim.U);
    // An aim of 3.1 is 0.5 from the corner lane at 3.6 and counts; 2.9 snaps there too but is 0.7
    // away and does not.
    return std::abs(aim.U - lane) <= Beside && frame.Shows({lane, aim.V});
}

Vec2 ServeSwipeAim::GuiPoint(const ServeAimFrame& frame, Vec3 world) {
    const Vec4 clip = frame.ViewProjection.Apply(Vec4(world, 1.0f));
    const float w = std::abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
    const float x = frame.Pixels.X + (clip.X / w * 0.5f + 0.5f) * frame.Pixels.Width;
    const float y = frame.Pixels.Y + (clip.Y / w * 0.5f + 0.5f) * frame.Pixels.Height;
    // Pixels counts from the bottom and GUI points from the top, hence the flip; TryFloorPoint
    // undoes it.
    return {x, frame.ScreenHeight - y};
}

std::optional<CourtAim> ServeSwipeAim::TryFloorPoint(const ServeAimFrame& frame, Vec2 gui) {
    const float x = 2.0f * (gui.X - frame.Pixels.X) / frame.Pixels.Width - 1.0f;
    const float y = 2.0f * (frame.ScreenHeight - gui.Y - frame.Pixels.Y) / frame.Pixels.Height - 1.0f;
    const engine::Matrix4 back = frame.ViewProjection.Inverse();
    // The same screen point at both ends of the depth range gives two world points, and the line
    // of sight runs through them.
    const Vec4 nearClip = back.Apply({x, y, -1.0f, 1.0f});
    const Vec4 farClip = back.Apply({x, y, 1.0f, 1.0f});
    const Vec3 from = nearClip.Xyz() / nearClip.W;
    const Vec3 to = farClip.Xyz() / farClip.W;
    const float fall = from.Y - to.Y;
    // So written that a picture without depth, which gives no numbers, has no floor either.
    if (!(fall > 1e-6f) || !(from.Y > 0.0f)) return std::nullopt;
    // The share of the way at which height reaches 0: from 8 down to -72 the fall is 80 and the
    // share 0.1. A share above 1 is accepted, so floor beyond the far end still counts.
    return ToAim(frame.User, from + (to - from) * (from.Y / fall));
}

Vec2 ServeSwipeAim::SwipeToward(const ServeAimFrame& frame, std::optional<Vec2> from, CourtAim aim) {
    const Vec2 target = GuiPoint(frame, gameplay::TeamSpace::OpponentCourtToWorld(frame.User, aim.U, aim.V));
    const Vec2 way = target - from.value_or(GuiPoint(frame, frame.ServerWorld));
    // When start and target coincide there is no direction to normalise, so the result is straight
    // up the screen, where GUI Y shrinks.
    return Vec2::Dot(way, way) < 1e-6f ? Vec2{0.0f, -1.0f} : way / way.Length();
}

float ServeSwipeAim::AimU(const ServeAimFrame& frame, Vec2 swipe, float depth, std::optional<Vec2> origin) {
    const Anchor anchor = AnchorOf(frame, origin);
    if (Vec2::Dot(swipe, swipe) < 1e-6f) return base::Clamp(anchor.Aim.U, -MaxU, MaxU);
    const Vec2 direction = swipe / swipe.Length();
    const auto floor = Probe(frame, anchor.Gui, direction);
    // With no floor along the swipe, only its left or right sense is left to go by.
    if (!floor) return OuterU(direction.X);
    const float across = floor->U - anchor.Aim.U;
    const float deeper = floor->V - anchor.Aim.V;
    // A line that gains no depth cannot be extended forward to the wanted one, so it goes to the
    // outer edge on its side, or to the middle if it hardly moves across.
    if (deeper <= 0.001f) return std::abs(across) < 1e-4f ? 0.0f : OuterU(across);
    // From U 1, V -9 to a probe at U 1.2, V -7 the line gains 0.1 across per metre; at depth 6
    // that is 1 + 15 * 0.1 = 2.5.
    return base::Clamp(anchor.Aim.U + (depth - anchor.Aim.V) * across / deeper, -MaxU, MaxU);
}

} // namespace presentation
