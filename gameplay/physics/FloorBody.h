#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "gameplay/physics/ContactStance.h"
#include "gameplay/physics/FloorRoom.h"

namespace gameplay {

class Athlete;

/// Athletes lying on the floor after a dive or a dig, and how the others run around them. All in the plane of the
/// floor: results have Y = 0.
namespace FloorBody {

enum class Kind : std::int32_t { None = 0, Dive = 1, Pancake = 2, DigAhead = 3, DigLeft = 4, DigRight = 5 };

/// A body as it lies, seen from where its athlete stood at the contact: X to the right, Z forward.
struct Shape {
    float FromX;
    float FromZ;
    float ToX;
    float ToZ;
    /// Metres that others keep from a lying body.
    float Lying;
    /// Metres that those who play the ball keep from it.
    float Edge;
    /// Metres that others keep from one who gets up, first and last.
    float RisingFrom;
    float RisingTo;
    /// Seconds of getting up.
    float Rise;
};

/// Added to every distance kept, so that a way around a body does not touch its room.
inline constexpr float SteerMargin = 0.05f;
/// Two lying bodies nearer than this crowd each other.
inline constexpr float TwoBodiesApart = 0.9f;

// Geometry.
Vec3 NearestOnSegment(Vec3 a, Vec3 b, Vec3 p);
float SegmentDistance(Vec3 p1, Vec3 q1, Vec3 p2, Vec3 q2);
/// Only a true crossing counts, not a touch.
bool SegmentsCross(Vec3 p1, Vec3 q1, Vec3 p2, Vec3 q2);
/// The sign tells on which side of the line from `a` to `b` the point lies.
float Side(Vec3 a, Vec3 b, Vec3 p);
/// An angle brought into -pi to pi.
float Wrap(float a);

// Steering. `after` is how many seconds from now the athlete gets there; `ball` whether it plays the ball, and so may
// pass closer.

/// The destination, moved out of the rooms in which it lies.
Vec3 Reachable(Vec3 target, std::span<const FloorRoom> rooms, AthleteId self, Vec3 from, float after, bool ball);
/// The nearest place outside a room for a point inside it, toward the side of `from`.
Vec3 OutOf(const FloorRoom& room, Vec3 p, Vec3 from, bool edge);
/// The point to run toward right now. `rising` is the athlete's own clearance while it gets up, else 0.
Vec3 Steer(Vec3 position, Vec3 target, std::span<const FloorRoom> rooms, AthleteId self, float after, bool ball,
           float rising);

// Bodies.
/// `None` for a contact that leaves the athlete on its feet.
Kind KindOf(const std::optional<ContactStance>& stance);
const Shape& ShapeOf(Kind kind);
/// A floor point given in an athlete's own frame.
Vec3 InFrame(Vec3 root, Vec3 forward, float x, float z);
/// The room of an athlete who lies or gets up at this moment.
std::optional<FloorRoom> TryGetRoom(const Athlete& athlete);
/// The room that a planned contact will need.
std::optional<FloorRoom> TryGetPlannedRoom(AthleteId athlete, const ContactStance& stance, Vec3 root);
/// Whether a planned room comes too close to one who still lies when the athlete is down.
bool Crowds(const FloorRoom& planned, float secondsToDown, std::span<const FloorRoom> rooms);
/// Whether a planned contact would end on or beside a team-mate.
bool Crowded(const Athlete& athlete, const ContactStance& stance, Vec3 root, float secondsToContact,
             std::span<const Athlete* const> team);

} // namespace FloorBody
} // namespace gameplay
