/*
 * Simulates a sphere that bounces and rolls among oriented boxes, level floor patches and moving
 * upright cylinders. A Builder first gathers the hall as solids, patches and runs, which the
 * constructor takes over. Launch then sets the state that Step advances in short substeps: move,
 * meet floor, solids and bodies in that order, then settle. Whether something held the ball up at
 * the end of one substep decides whether the next one rolls it or lets it fall. FirstContact and
 * Touches query the same kind of solids without changing the ball.
 */
#include "presentation/venues/bounce/LooseBall.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/scene/Node.h"
#include "presentation/venues/bounce/BallStop.h"

namespace presentation {

using engine::LengthSquared;
using engine::Quaternion;
using engine::Vec3;

namespace {

// Per metre, as Move multiplies it by the square of the speed: at 10 m/s the ball loses 1.2 m/s
// each second.
constexpr float Drag = 0.012f;
constexpr float SpinDecay = 0.4f;
// In m/s², independent of speed, so it brings even a slow ball to a full stop.
constexpr float RollingDrag = 0.55f;
constexpr float RestSpeed = 0.04f;
constexpr float FloorGrip = 0.86f;
constexpr float BodyBounce = 0.3f;
constexpr float BodyGrip = 0.7f;
constexpr float NetBounce = 0.12f;
constexpr float NetGrip = 0.45f;
/// A surface this near counts as touched.
constexpr float Skin = 0.002f;
// A call to Step runs at most 480 substeps of at most 1/120 s, so it advances the ball by no more
// than 4 seconds; time beyond that is dropped.
constexpr float TargetStep = 1.0f / 240.0f;
constexpr float LongestStep = 1.0f / 120.0f;
constexpr float MaxSteps = 480.0f;

// Compares the upright box around the ball, so near a corner it can say yes although the ball
// itself is clear. It is a cheap first test, not proof of contact.
bool Reaches(Vec3 position, float radius, Vec3 min, Vec3 max) {
    return position.X + radius >= min.X && position.X - radius <= max.X && position.Y + radius >= min.Y &&
           position.Y - radius <= max.Y && position.Z + radius >= min.Z && position.Z - radius <= max.Z;
}

bool Reaches(Vec3 position, float radius, const LooseBall::Run& run) {
    return !run.Bounded || Reaches(position, radius, run.Min, run.Max);
}

bool Reaches(Vec3 position, float radius, const LooseBall::Solid& solid) {
    return Reaches(position, radius, solid.Min, solid.Max);
}

// Clamps each axis by itself. A point inside the box comes back unchanged, so its distance to the
// result is 0.
Vec3 NearestWithin(Vec3 point, Vec3 halfSize) { return engine::Max(-halfSize, engine::Min(point, halfSize)); }

// Zero counts as positive, so a ball at the exact centre of a box still gets a normal of length 1.
float Sign(float value) { return value < 0.0f ? -1.0f : 1.0f; }

/// From the middle of a box out through the face that is nearest to `point`, by `Depth` metres.
struct WayOut {
    Vec3 Normal;
    float Depth;
};
// Compares the room left to the faces on each axis; ties go to X, then Y. For half sizes (1, 0.5,
// 2) and the point (0.2, -0.4, 0) the room is 0.8, 0.1 and 2, so the way out is (0, -1, 0) by 0.1.
WayOut ThroughNearestFace(Vec3 point, Vec3 halfSize) {
    const Vec3 room{halfSize.X - std::abs(point.X), halfSize.Y - std::abs(point.Y), halfSize.Z - std::abs(point.Z)};
    if (room.X <= room.Y && room.X <= room.Z) return {{Sign(point.X), 0.0f, 0.0f}, room.X};
    if (room.Y <= room.Z) return {{0.0f, Sign(point.Y), 0.0f}, room.Y};
    return {{0.0f, 0.0f, Sign(point.Z)}, room.Z};
}

void Tell(std::vector<LooseBall::Impact>* impacts, const LooseBall::Impact& impact) {
    if (impacts) impacts->push_back(impact);
}

} // namespace

// ---- The hall

LooseBall::Solid::Solid(BallSurface surface, Vec3 center, Quaternion rotation, Vec3 halfSize, float bounce, float grip)
    : Center(center),
      HalfSize(halfSize),
      Rotation(rotation),
      Inverse(rotation.Inverse()),
      Bounce(bounce),
      Grip(grip),
      Surface(surface) {
    const Vec3 a = rotation * engine::Right;
    const Vec3 b = rotation * engine::Up;
    const Vec3 c = rotation * engine::Forward;
    // On each world axis the box reaches as far as its three turned half sides together. Half
    // sizes of 1 on X and Z, turned 45 degrees about Y, reach 1.41 along both.
    const auto extent = [&](float x, float y, float z) {
        return halfSize.X * std::abs(x) + halfSize.Y * std::abs(y) + halfSize.Z * std::abs(z);
    };
    const Vec3 extents{extent(a.X, b.X, c.X), extent(a.Y, b.Y, c.Y), extent(a.Z, b.Z, c.Z)};
    Min = center - extents;
    Max = center + extents;
}

void LooseBall::Builder::Add(const LooseBall::Solid& solid) {
    Solids.push_back(solid);
    // Inside a group only the list grows; EndGroup makes the run. A group must be closed before
    // the hall is handed over, or its solids belong to no run and are passed over.
    if (_group != NoGroup) return;
    const int count = static_cast<int>(Solids.size());
    // Lengthens the last open run if this solid follows directly on it: with a run from 0 to 2 and
    // now 3 solids, the run ends at 3.
    if (!Runs.empty() && !Runs.back().Bounded && Runs.back().End + 1 == count)
        Runs.back().End = count;
    else
        Runs.push_back({count - 1, count});
}

void LooseBall::Builder::EndGroup() {
    // Fetches the start and closes the group in one go, so an EndGroup without a BeginGroup adds
    // nothing.
    const int start = std::exchange(_group, NoGroup);
    const int end = static_cast<int>(Solids.size());
    if (start == NoGroup || start == end) return;
    // Begins with the corners of the first solid; beginning with zeros would stretch the run to
    // the world's origin.
    Run run{start, end, true, Solids[static_cast<std::size_t>(start)].Min, Solids[static_cast<std::size_t>(start)].Max};
    for (int i = start + 1; i < end; ++i) {
        run.Min = engine::Min(run.Min, Solids[static_cast<std::size_t>(i)].Min);
        run.Max = engine::Max(run.Max, Solids[static_cast<std::size_t>(i)].Max);
    }
    Runs.push_back(run);
}

LooseBall::LooseBall(Builder hall)
    : _solids(std::move(hall.Solids)), _floor(std::move(hall.Patches)), _runs(std::move(hall.Runs)) {
    // FloorAt falls back on this height beside all patches. Without any patch it stays 0.
    const auto lowest = std::ranges::min_element(_floor, {}, &Patch::Top);
    if (lowest != _floor.end()) _lowest = lowest->Top;
}

LooseBall LooseBall::ForHall(const engine::Node& root, const gameplay::CourtGeometry& geometry) {
    Builder hall;
    for (const IBallStops* stops : root.GetAllBelow<IBallStops>()) stops->AddTo(hall);
    // The box ends at the net's height and reaches 1 m down from there: for a height of 2.4 it
    // spans 1.4 to 2.4.
    hall.Add({BallSurface::Net,
              {0.0f, geometry.NetHeight() - 0.5f, 0.0f},
              Quaternion::Identity,
              {5.3f, 0.5f, 0.02f},
              NetBounce,
              NetGrip});
    return LooseBall(std::move(hall));
}

float LooseBall::FloorAt(float x, float z) const {
    std::optional<float> top;
    // Where patches overlap, the highest one counts; their borders belong to them.
    for (const Patch& patch : _floor)
        if (x >= patch.MinX && x <= patch.MaxX && z >= patch.MinZ && z <= patch.MaxZ)
            top = top ? std::max(*top, patch.Top) : patch.Top;
    return top.value_or(_lowest);
}

bool LooseBall::Touches(Vec3 position, float radius, const Solid& solid) {
    if (!Reaches(position, radius, solid)) return false;
    // In the solid's own frame the box is upright, so the nearest point is a plain clamp. A ball
    // exactly one radius away does not touch.
    const Vec3 local = solid.Inverse * (position - solid.Center);
    return LengthSquared(local - NearestWithin(local, solid.HalfSize)) < radius * radius;
}

std::optional<float> LooseBall::FirstContact(const std::function<Vec3(float)>& path, float from, float to,
                                             float radius) const {
    if (from >= to) return std::nullopt;
    // These solids stay ignored for the whole path, even if the ball leaves them and comes back.
    std::vector<int> ignored;
    const Vec3 start = path(from);
    for (int i = 0; i < static_cast<int>(_solids.size()); ++i)
        if (Touches(start, radius, _solids[static_cast<std::size_t>(i)])) ignored.push_back(i);

    for (int sample = 1;; ++sample) {
        const float t = from + static_cast<float>(sample) * TargetStep;
        // The last sample lies within half a step of `to`, and one that falls past it is pulled
        // back. From 0 to 0.011 the third sample, 0.0125, is tested at 0.011.
        if (t > to + 0.5f * TargetStep) return std::nullopt;
        const float time = std::min(t, to);
        const Vec3 position = path(time);
        for (const Run& run : _runs) {
            if (!Reaches(position, radius, run)) continue;
            for (int i = run.Start; i < run.End; ++i) {
                const Solid& solid = _solids[static_cast<std::size_t>(i)];
                if (solid.Surface != BallSurface::Net && Touches(position, radius, solid) &&
                    std::ranges::find(ignored, i) == ignored.end())
                    return time;
            }
        }
    }
}

// ---- The ball

void LooseBall::Launch(Vec3 position, Vec3 velocity, Vec3 spin) {
    _position = position;
    _velocity = velocity;
    _spin = spin;
    // Both flags must be cleared: a ball still marked as resting would not move at all, and a
    // supported one with little vertical speed would skip gravity.
    _resting = false;
    _supported = false;
}

void LooseBall::Step(float seconds, float radius, std::span<const Body> bodies, std::vector<Impact>* impacts) {
    // Written this way round so that NaN is turned away too.
    if (!(seconds > 0.0f)) return;
    const float wanted = std::ceil(seconds / TargetStep);
    // 0.01 s makes 2.4, so 3 substeps of 0.0033 s. Infinity takes a single substep, which the next
    // line cuts to 1/120 s.
    const int steps = wanted < 2.0f || std::isinf(wanted) ? 1 : static_cast<int>(std::min(wanted, MaxSteps));
    const float step = std::min(seconds / static_cast<float>(steps), LongestStep);
    for (int i = 0; i < steps; ++i) Substep(step, radius, bodies, impacts);
}

void LooseBall::Substep(float seconds, float radius, std::span<const Body> bodies, std::vector<Impact>* impacts) {
    // A resting ball still goes through the tests below, so an athlete who walks into it can set
    // it rolling.
    if (!_resting) Move(seconds);
    const bool onFloor = MeetFloor(radius, impacts);
    const bool onSolid = MeetSolids(radius, impacts);
    MeetBodies(radius, bodies, impacts);
    _supported = onFloor || onSolid;
    if (_supported) Settle(radius);
}

void LooseBall::Move(float seconds) {
    // The ball also counts as supported in the substep in which it bounces, hence the test of its
    // vertical speed.
    if (_supported && std::abs(_velocity.Y) <= SettleSpeed) {
        _velocity.Y = 0.0f;
        const float speed = _velocity.HorizontalLength();
        _velocity = speed > 1e-5f ? _velocity * (std::max(speed - RollingDrag * seconds, 0.0f) / speed) : Vec3::Zero;
    } else {
        _velocity.Y -= Gravity * seconds;
    }
    // The limit of 1 lets drag stop the ball but not turn it round.
    _velocity -= _velocity * std::min(_velocity.Length() * Drag * seconds, 1.0f);
    _position += _velocity * seconds;
    _spin = _spin * (1.0f - std::min(SpinDecay * seconds, 1.0f));
}

// 0.78 up to 3 m/s, falling evenly to 0.58 from 20 m/s on; 11.5 m/s gives 0.68.
float LooseBall::FloorBounce(float into) { return 0.78f - 0.2f * base::Clamp01((into - 3.0f) / 17.0f); }

bool LooseBall::MeetFloor(float radius, std::vector<Impact>* impacts) {
    const float floor = FloorAt(_position.X, _position.Z);
    const float bottom = _position.Y - radius;
    // The skin keeps a rolling ball supported when rounding leaves it a hair above the floor.
    if (bottom > floor + Skin) return false;
    if (floor > bottom) _position.Y = floor + radius;

    const float into = -_velocity.Y;
    if (into > SettleSpeed) {
        Tell(impacts, {_position.WithY(floor), engine::Up, into, _velocity.Length(), BallSurface::Floor});
        const float back = FloorBounce(into) * into;
        // An impact at 5 m/s returns about 3.8 m/s. One at 0.5 would return 0.39, below
        // SettleSpeed, so the bouncing ends there.
        _velocity = (_velocity * FloorGrip).WithY(back < SettleSpeed ? 0.0f : back);
    } else if (into > 0.0f) {
        _velocity.Y = 0.0f;
    }
    return true;
}

std::optional<LooseBall::Collision> LooseBall::Collide(Vec3& position, Vec3& velocity, float radius,
                                                       const Solid& solid) {
    const Vec3 local = solid.Inverse * (position - solid.Center);
    const Vec3 off = local - NearestWithin(local, solid.HalfSize);
    const float square = LengthSquared(off);

    WayOut out;
    if (square > 1e-10f) {
        // Within the skin the ball counts as met, but it is not pushed, as the depth is then 0.
        if (square >= (radius + Skin) * (radius + Skin)) return std::nullopt;
        const float distance = std::sqrt(square);
        out = {off / distance, std::max(radius - distance, 0.0f)};
    } else {
        // The centre is inside the box, so there is no direction from the surface to it. The
        // radius is added to bring the whole ball out, not just its centre.
        out = ThroughNearestFace(local, solid.HalfSize);
        out.Depth += radius;
    }

    const Vec3 normal = solid.Rotation * out.Normal;
    position += normal * out.Depth;
    const float away = Vec3::Dot(velocity, normal);
    if (away >= 0.0f) return Collision{normal};
    const Vec3 along = velocity - normal * away;
    // With normal up, Bounce 0.5 and Grip 0.8, (3, -4, 0) becomes (2.4, 2, 0). A slow approach
    // only loses its part into the surface.
    velocity = away < -SettleSpeed ? along * solid.Grip - normal * (away * solid.Bounce) : along;
    return Collision{normal, -away};
}

bool LooseBall::MeetSolids(float radius, std::vector<Impact>* impacts) {
    bool supported = false;
    for (const Run& run : _runs) {
        if (!Reaches(_position, radius, run)) continue;
        for (int i = run.Start; i < run.End; ++i) {
            const Solid& solid = _solids[static_cast<std::size_t>(i)];
            if (!Reaches(_position, radius, solid)) continue;
            // Must be read before Collide changes the velocity. Collide also moves the ball, so
            // later solids meet it at its new place.
            const float speed = _velocity.Length();
            const std::optional<Collision> met = Collide(_position, _velocity, radius, solid);
            if (!met) continue;
            // Surfaces up to about 45 degrees from level hold the ball up.
            if (met->Normal.Y > 0.7f) supported = true;
            if (met->Into <= SettleSpeed) continue;
            Tell(impacts, {_position - met->Normal * radius, met->Normal, met->Into, speed, solid.Surface});
            _resting = false;
        }
    }
    return supported;
}

void LooseBall::MeetBodies(float radius, std::span<const Body> bodies, std::vector<Impact>* impacts) {
    for (std::size_t i = 0; i < bodies.size(); ++i) {
        const Body& body = bodies[i];
        if (_position.Y + radius < body.Feet.Y || _position.Y - radius > body.Feet.Y + body.Height) continue;
        const Vec3 off = (_position - body.Feet).Horizontal();
        const float reach = body.Radius + radius;
        const float distance = off.Length();
        if (distance >= reach) continue;
        // On the cylinder's axis there is no direction outwards, so any fixed one will do.
        const Vec3 normal = distance > 1e-4f ? off / distance : engine::Right;
        _position = (body.Feet + normal * reach).WithY(_position.Y);

        const Vec3 bodyVelocity = body.Velocity.Horizontal();
        // The bounce is worked out as the body sees it. A body that walks at 2 m/s into a still
        // ball sends it off at 2 + 0.3 * 2 = 2.6 m/s.
        const Vec3 relative = _velocity - bodyVelocity;
        const float away = Vec3::Dot(relative, normal);
        if (away >= 0.0f) continue;
        const float speed = _velocity.Length();
        _velocity = bodyVelocity + (relative - normal * away) * BodyGrip - normal * (BodyBounce * away);
        Tell(impacts, {_position - normal * radius, normal, -away, speed, BallSurface::Body, static_cast<int>(i)});
        _resting = false;
    }
}

void LooseBall::Settle(float radius) {
    // The spin of a ball that rolls without slipping: 1 m/s at a radius of 0.1 m gives 10 rad/s.
    if (std::abs(_velocity.Y) < SettleSpeed) _spin = Vec3{_velocity.Z, 0.0f, -_velocity.X} / std::max(radius, 0.01f);
    // Substep calls this only for a supported ball, so one that is slow at the top of its flight
    // does not freeze in the air.
    if (std::abs(_velocity.Y) < 1e-4f && _velocity.HorizontalLength() < RestSpeed) {
        _velocity = {};
        _spin = {};
        _resting = true;
    }
}

} // namespace presentation
