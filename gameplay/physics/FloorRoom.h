#pragma once

#include <algorithm>

#include "gameplay/core/Identifiers.h"
#include "gameplay/core/TeamSide.h"

namespace gameplay {

/// The strip of floor that team-mates keep clear of while an athlete lies there and gets up.
struct FloorRoom {
    AthleteId Athlete;
    Vec3 From;
    Vec3 To;
    /// Metres that others keep from the strip.
    float Clearance;
    /// Metres that those who play the ball keep from it; never more than `Clearance`.
    float Edge;
    /// Seconds until the athlete begins to get up.
    float LyingFor;
    /// Seconds until the room ends.
    float Remaining;
    /// Keeps the place of an athlete who is not on the floor.
    bool Holder;

    FloorRoom(AthleteId athlete, Vec3 from, Vec3 to, float clearance, float edge, float lyingFor, float remaining,
              bool holder = false)
        : Athlete(athlete),
          From(from.Horizontal()),
          To(to.Horizontal()),
          Clearance(clearance),
          Edge(std::min(edge, clearance)),
          LyingFor(std::max(0.0f, lyingFor)),
          Remaining(remaining),
          Holder(holder) {}

    static FloorRoom Keeping(AthleteId athlete, Vec3 at) { return {athlete, at, at, 0.0f, 0.0f, 0.0f, 0.0f, true}; }

    bool Lying() const { return LyingFor > 0.0f; }
    Vec3 Nearest(Vec3 p) const;
    float DistanceTo(Vec3 p) const;
    float Keep(bool edge) const { return edge ? Edge : Clearance; }
    bool Contains(Vec3 p, bool edge) const { return DistanceTo(p) < Keep(edge); }
    /// Whether the room still counts `after` seconds from now; `rising` says whether those who get up count.
    bool InTheWay(float after, bool rising) const { return !Holder && (Lying() ? after < LyingFor : rising); }
};

} // namespace gameplay
