/*
 * Finds, for one moment, the point an athlete should run toward so as to keep clear of bodies on
 * the floor. Steer first moves the goal out of the rooms, then leads an athlete who stands inside
 * a room out of it, and only otherwise bends the straight way past the first room it meets.
 * Nothing is remembered between calls, so a path around a body comes from asking again as the
 * athlete moves.
 */
#include <algorithm>
#include <cmath>
#include <limits>

#include "base/Numbers.h"
#include "gameplay/physics/FloorBody.h"

namespace gameplay::FloorBody {

namespace {

/// What one athlete has to keep clear of on its way.
struct Way {
    AthleteId Self;
    float After;
    bool Ball;
    float Rising;

    bool Blocks(const FloorRoom& room) const {
        if (room.Athlete == Self) return false;
        // A holder counts only while this athlete itself gets up. For one who plays the ball,
        // `!Ball` leaves out bodies that are already getting up.
        return room.Holder ? Rising > 0.0f : room.InTheWay(After, !Ball);
    }
    float Keep(const FloorRoom& room) const { return room.Holder ? Rising : room.Keep(Ball); }
};

/// A quick answer for most rooms: their box lies off the box of the way from `a` to `b`.
bool FarFrom(const FloorRoom& room, Vec3 a, Vec3 b, float keep) {
    // The extra millimetre keeps rounding from dismissing a room that the exact distance test
    // would still count.
    const float gap = keep + 0.001f;
    return std::max(a.X, b.X) + gap < std::min(room.From.X, room.To.X) ||
           std::min(a.X, b.X) - gap > std::max(room.From.X, room.To.X) ||
           std::max(a.Z, b.Z) + gap < std::min(room.From.Z, room.To.Z) ||
           std::min(a.Z, b.Z) - gap > std::max(room.From.Z, room.To.Z);
}

/// The room that the straight way meets first.
const FloorRoom* FirstInTheWay(const Way& way, std::span<const FloorRoom> rooms, Vec3 from, Vec3 goal, Vec3 direction) {
    const FloorRoom* first = nullptr;
    float nearest = std::numeric_limits<float>::infinity();
    for (const FloorRoom& room : rooms) {
        const float keep = way.Keep(room);
        if (!way.Blocks(room) || FarFrom(room, from, goal, keep)) continue;
        if (!(SegmentDistance(from, goal, room.From, room.To) < keep)) continue;
        // The direction has unit length, so this is metres along the way; on a tie the earlier
        // room stays.
        const float along = Vec3::Dot(room.Nearest(from) - from, direction);
        if (along >= nearest) continue;
        nearest = along;
        first = &room;
    }
    return first;
}

/// The smaller turn away from `heading` that passes a body at a distance of `radius` from both of its ends.
float TurnPast(const FloorRoom& room, Vec3 from, float heading, float radius) {
    // Both ends widen one range of blocked turns. A body shrunk to a point 2 m straight ahead with
    // a radius of 1 m gives asin(0.5), so 30 degrees either way, and the tie goes to `high`.
    float high = -std::numeric_limits<float>::infinity();
    float low = std::numeric_limits<float>::infinity();
    for (const Vec3 end : {room.From, room.To}) {
        const Vec3 toEnd = (end - from).Horizontal();
        const float distance = toEnd.HorizontalLength();
        const float bearing = Wrap(std::atan2(toEnd.X, toEnd.Z) - heading);
        // Within the radius there is no tangent and asin would get a value above 1, so a quarter
        // turn stands in.
        const float width = distance > radius ? std::asin(radius / distance) : base::Pi / 2.0f;
        high = std::max(high, bearing + width);
        low = std::min(low, bearing - width);
    }
    return std::fabs(high) <= std::fabs(low) ? high : low;
}

} // namespace

Vec3 OutOf(const FloorRoom& room, Vec3 p, Vec3 from, bool edge) {
    const Vec3 nearest = room.Nearest(p);
    const Vec3 axis = (room.To - room.From).Horizontal();
    Vec3 away = (p - nearest).Horizontal();
    if (axis.HorizontalLength() > 1e-4f) {
        const Vec3 normal = Vec3{-axis.Z, 0.0f, axis.X}.Normalized();
        const float s = Vec3::Dot(p - room.From, axis) / Vec3::Dot(axis, axis);
        const float side = Vec3::Dot((from - room.From).Horizontal(), normal);
        // Beside the body, the side of `from` decides, even if `p` lies on the other side, so the
        // athlete need not cross the body. Beyond an end, the direction away from the nearest
        // point stays.
        if (0.0f < s && s < 1.0f && std::fabs(side) > 1e-4f) away = normal * base::Sign(side);
    }
    // A point on the strip itself gives no direction. It then goes toward `from`, and along X if
    // that coincides too, so that there is something to normalize.
    if (away.HorizontalLength() < 1e-4f) {
        away = (from - nearest).Horizontal();
        if (away.HorizontalLength() < 1e-4f) away = {1.0f, 0.0f, 0.0f};
    }
    return (nearest + away.Normalized() * (room.Keep(edge) + SteerMargin)).Horizontal();
}

Vec3 Reachable(Vec3 target, std::span<const FloorRoom> rooms, AthleteId self, Vec3 from, float after, bool ball) {
    Vec3 goal = target.Horizontal();
    // Each room tests the goal as the rooms before it have left it, so the order of the span can
    // matter.
    for (const FloorRoom& room : rooms)
        if (room.Athlete != self && room.InTheWay(after, !ball) && room.Contains(goal, ball))
            goal = OutOf(room, goal, from, ball);
    return goal;
}

Vec3 Steer(Vec3 position, Vec3 target, std::span<const FloorRoom> rooms, AthleteId self, float after, bool ball,
           float rising) {
    if (rooms.empty()) return target;
    const Vec3 from = position.Horizontal();
    const Vec3 goal = Reachable(target, rooms, self, from, after, ball);
    const float distance = Vec3::HorizontalDistance(from, goal);
    if (distance < 1e-4f) return goal;

    const Way way{self, after, ball, rising};
    for (const FloorRoom& room : rooms) {
        const float keep = way.Keep(room);
        if (!way.Blocks(room) || FarFrom(room, from, from, keep) || !(room.DistanceTo(from) < keep)) continue;
        // A room made by `Keeping` has no clearance of its own, so the exit is measured with the
        // athlete's own `rising`.
        const Vec3 exit = room.Holder
                              ? room.From + (from - room.From).Horizontal().Normalized() * (rising + SteerMargin)
                              : OutOf(room, from, from, ball);
        const float length = std::max(distance, Vec3::HorizontalDistance(from, exit));
        return from + (exit - from).Horizontal().Normalized() * length;
    }

    const Vec3 direction = (goal - from) / distance;
    const FloorRoom* blocking = FirstInTheWay(way, rooms, from, goal, direction);
    if (!blocking) return goal;
    const float heading = std::atan2(direction.X, direction.Z);
    // The margin lets the new way pass outside the distance that made the room block. The point
    // returned is as far off as the goal, only turned.
    const float turned = heading + TurnPast(*blocking, from, heading, way.Keep(*blocking) + SteerMargin);
    return from + Vec3{std::sin(turned), 0.0f, std::cos(turned)} * distance;
}

} // namespace gameplay::FloorBody
