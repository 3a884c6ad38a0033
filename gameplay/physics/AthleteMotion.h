/*
 * Moves a Motion, which holds position and velocity, toward a target over one short slice of time.
 * IntegrateTravel brings it to rest on the target, while IntegrateRunIn arrives with speed left
 * for a jump. Callers run one of the two and then KeepOnCourt for each slice. The athlete's own
 * position and velocity stay untouched until a caller copies the Motion back.
 */
#pragma once

// For the athlete's own sources: one small step over the floor. Movement and prediction take the same steps,
// predictions by the hundred.

#include <algorithm>
#include <cmath>

#include "gameplay/physics/Athlete.h"

namespace gameplay {

inline void Athlete::IntegrateTravel(Motion& motion, Vec3 target, float speed, float dt, TravelPace pace) {
    const Vec3 way = target - motion.Position;
    const float distance = way.HorizontalLength();
    const float snap = std::max(0.002f, pace.Braking * 4.0f * (TravelStep * TravelStep));
    // Snaps only when one slice of braking can absorb the remaining speed, so a fast pass over the
    // target is not stopped dead.
    if (distance < snap && motion.Velocity.HorizontalLength() <= pace.Braking * dt) {
        motion = {target, Vec3::Zero};
        return;
    }

    const Vec3 direction = distance > 1e-7f ? way / distance : Vec3::Zero;
    // Two steps' worth of braking are kept in hand.
    const float stopping = std::max(0.0f, std::sqrt(2.0f * pace.Braking * distance) - 2.0f * pace.Braking * dt);
    // Far out the square root rules, close in the linear term does. With braking 20 and dt 1/120,
    // a distance of 1 allows about 5.99, while 0.01 allows 0.2 instead of 0.30.
    const float wanted = std::min(speed, std::min(stopping, 20.0f * distance));
    Vec3 change = direction * wanted - motion.Velocity;
    const float limit = (Vec3::Dot(change, motion.Velocity) < 0.0f ? pace.Braking : pace.Acceleration) * dt;
    const float size = change.HorizontalLength();
    if (size > limit) change = change * (limit / size);

    const Vec3 velocity = motion.Velocity + change;
    const Vec3 step = (motion.Velocity + velocity) * dt / 2.0f;
    if (distance < 0.001f && limit >= motion.Velocity.HorizontalLength() && step.HorizontalLength() >= distance &&
        Vec3::Dot(step, way) >= 0.0f)
        motion = {target, Vec3::Zero};
    else
        motion = {motion.Position + step, velocity};
}

inline void Athlete::IntegrateRunIn(Motion& motion, Vec3 target, float dt, float runIn) const {
    const Vec3 way = (target - motion.Position).Horizontal();
    const float distance = way.HorizontalLength();
    if (distance < 0.0001f) {
        motion.Position = target;
        // If takeoff falls within this slice the speed is kept for the jump. A NaN runIn fails the
        // test, so the speed is bled off.
        if (dt >= runIn) return;
        const float speed = motion.Velocity.HorizontalLength();
        motion.Velocity = speed > 0.0001f
                              ? motion.Velocity * (std::max(0.0f, speed - 2.0f * RunThrough->Accel * dt) / speed)
                              : Vec3::Zero;
        return;
    }

    const Vec3 direction = way / distance;
    // The speed from which Brake still gets down to PlantSpeed at the target: PlantSpeed 2, Brake
    // 6 and distance 1 give 4. RunThrough must hold a value here.
    float wanted = std::min(ApproachSpeed(), std::sqrt(RunThrough->PlantSpeed * RunThrough->PlantSpeed +
                                                       2.0f * RunThrough->Brake * distance));
    if (runIn > 0.001f && std::isfinite(runIn)) wanted = std::min(wanted, distance / runIn);
    Vec3 change = direction * wanted - motion.Velocity;
    const bool slowing = Vec3::Dot(change, motion.Velocity) < 0.0f;
    const float limit = (slowing ? 2.0f * RunThrough->Accel : RunThrough->Accel) * dt;
    const float size = change.HorizontalLength();
    if (size > limit) change = change * (limit / size);

    const Vec3 velocity = motion.Velocity + change;
    const Vec3 step = (motion.Velocity + velocity) * dt / 2.0f;
    // A step that would pass the target ends on it but keeps its velocity.
    motion = {Vec3::Dot(step, direction) >= distance ? target : motion.Position + step, velocity};
}

inline void Athlete::KeepOnCourt(Motion& motion, const CourtGeometry& geometry) const {
    const Vec3 inside = geometry.ClampAthletePosition(_side, motion.Position);
    // Touching the bounds costs the whole velocity, including the part along the line.
    if (inside != motion.Position) motion = {inside, Vec3::Zero};
}

} // namespace gameplay
