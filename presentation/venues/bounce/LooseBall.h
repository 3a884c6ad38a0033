#pragma once

#include <functional>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "gameplay/core/CourtGeometry.h"
#include "presentation/venues/bounce/BallSurface.h"

namespace engine {
class Node;
} // namespace engine

namespace presentation {

/// A ball that nobody plays any more. It bounces and rolls through the hall until it lies still. Metres, seconds and
/// radians, in the world.
class LooseBall {
public:
    using Vec3 = engine::Vec3;
    using Quaternion = engine::Quaternion;

    /// A box that stands in the ball's way.
    struct Solid {
        Solid(BallSurface surface, Vec3 center, Quaternion rotation, Vec3 halfSize, float bounce, float grip);

        Vec3 Center;
        Vec3 HalfSize;
        /// The corners of the upright box around it.
        Vec3 Min;
        Vec3 Max;
        Quaternion Rotation;
        Quaternion Inverse;
        /// The share of its speed that the ball keeps: into the surface, and along it.
        float Bounce;
        float Grip;
        BallSurface Surface;
    };

    /// A piece of level floor.
    struct Patch {
        float MinX;
        float MaxX;
        float MinZ;
        float MaxZ;
        float Top;
    };

    /// An athlete: an upright cylinder.
    struct Body {
        Vec3 Feet;
        Vec3 Velocity;
        float Radius;
        float Height;
    };

    struct Impact {
        Vec3 Point;
        /// From the obstacle to the ball.
        Vec3 Normal;
        /// Speed into the surface.
        float Into = 0.0f;
        /// Before the impact.
        float Speed = 0.0f;
        BallSurface Surface{};
        /// In the list given to `Step`; -1 for all but bodies.
        int BodyIndex = -1;
    };

    /// Solids `Start` up to `End`. Those of a bounded run lie between its corners and are passed over together.
    struct Run {
        int Start = 0;
        int End = 0;
        bool Bounded = false;
        Vec3 Min{};
        Vec3 Max{};
    };

    /// Collects the hall.
    class Builder {
    public:
        void Add(const LooseBall::Solid& solid);
        void Floor(const Patch& patch) { Patches.push_back(patch); }
        /// Solids added until `EndGroup` are tested together first, so they should lie close to each other.
        void BeginGroup() { _group = static_cast<int>(Solids.size()); }
        void EndGroup();

        std::vector<LooseBall::Solid> Solids;
        std::vector<Patch> Patches;
        std::vector<Run> Runs;

    private:
        static constexpr int NoGroup = -1;
        int _group = NoGroup;
    };

    static constexpr float Gravity = 9.81f;
    /// Below this a ball stops against a surface instead of bouncing.
    static constexpr float SettleSpeed = 0.45f;
    static constexpr float BodyRadius = 0.22f;

    explicit LooseBall(Builder hall);
    /// Among all that the active nodes below `root` put in the ball's way, and the net.
    static LooseBall ForHall(const engine::Node& root, const gameplay::CourtGeometry& geometry);

    void Launch(Vec3 position, Vec3 velocity, Vec3 spin);
    /// Adds what the ball met to `impacts`, which may be null.
    void Step(float seconds, float radius, std::span<const Body> bodies, std::vector<Impact>* impacts);

    Vec3 Position() const { return _position; }
    Vec3 Velocity() const { return _velocity; }
    Vec3 Spin() const { return _spin; }
    bool Resting() const { return _resting; }
    std::span<const Solid> Solids() const { return _solids; }

    float FloorAt(float x, float z) const;
    /// When a ball on that path first touches something other than the net. What it touches at `from` does not count.
    std::optional<float> FirstContact(const std::function<Vec3(float)>& path, float from, float to, float radius) const;

    static bool Touches(Vec3 position, float radius, const Solid& solid);
    struct Collision {
        Vec3 Normal;
        /// 0 for a ball that moves away.
        float Into = 0.0f;
    };
    /// Moves the ball out of the solid and turns it back; nothing when they are apart.
    static std::optional<Collision> Collide(Vec3& position, Vec3& velocity, float radius, const Solid& solid);
    /// The share of its speed that a ball keeps on the floor.
    static float FloorBounce(float into);

private:
    void Substep(float seconds, float radius, std::span<const Body> bodies, std::vector<Impact>* impacts);
    void Move(float seconds);
    bool MeetFloor(float radius, std::vector<Impact>* impacts);
    bool MeetSolids(float radius, std::vector<Impact>* impacts);
    void MeetBodies(float radius, std::span<const Body> bodies, std::vector<Impact>* impacts);
    void Settle(float radius);

    std::vector<Solid> _solids;
    std::vector<Patch> _floor;
    std::vector<Run> _runs;
    float _lowest = 0.0f;
    Vec3 _position;
    Vec3 _velocity;
    Vec3 _spin;
    bool _resting = false;
    /// It lay on something at the end of the last step.
    bool _supported = false;
};

} // namespace presentation
