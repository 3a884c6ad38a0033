#pragma once

#include <cmath>
#include <cstdint>

#include "gameplay/core/TeamSide.h"

namespace gameplay {

enum class NetHeightProfile : std::int32_t { Men243 = 0, Women224 = 1 };

/// The court, its net and the room around it, in metres.
class CourtGeometry {
public:
    /// From the middle of the court to a sideline, and from the net to an end line.
    static constexpr float HalfWidth = 4.5f;
    static constexpr float HalfLength = 9.0f;
    static constexpr float AttackLineDistance = 3.0f;
    static constexpr float BallRadius = 0.105f;

    explicit CourtGeometry(NetHeightProfile profile = NetHeightProfile::Men243);
    static CourtGeometry Default() { return CourtGeometry(); }

    NetHeightProfile Profile() const { return _profile; }
    float NetHeight() const { return _netHeight; }
    /// How far play goes on beyond the lines.
    static constexpr float FreeZoneMargin() { return 3.0f; }
    /// Height of the band along the top of the net.
    static constexpr float TapeBand() { return 0.08f; }
    /// How near to the net's plane an athlete may stand.
    static constexpr float CenterLineBuffer() { return 0.35f; }
    /// What a landing may miss the lines by, beyond the ball's radius.
    static constexpr float BoundaryTolerance() { return 0.02f; }

    /// A ball that touches a line is in.
    bool IsInsideScoringCourt(Vec3 floorPoint) const {
        const float margin = BoundaryTolerance() + BallRadius;
        return std::abs(floorPoint.X) <= HalfWidth + margin && std::abs(floorPoint.Z) <= HalfLength + margin;
    }
    bool IsInsidePlayableZone(float x, float z) const {
        return std::abs(x) <= FreeZoneMargin() + HalfWidth && std::abs(z) <= FreeZoneMargin() + HalfLength;
    }
    static constexpr TeamSide SideOfZ(float z) { return z < 0.0f ? TeamSide::Near : TeamSide::Far; }
    /// Whether a ball may pass over the net there: between the antennas.
    bool IsWithinCrossingSpace(float x) const { return std::abs(x) <= HalfWidth + BallRadius; }
    /// The nearest place, on the floor, where an athlete of that side may be.
    Vec3 ClampAthletePosition(TeamSide side, Vec3 p) const;

private:
    NetHeightProfile _profile;
    float _netHeight;
};

} // namespace gameplay
