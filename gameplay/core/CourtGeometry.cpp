/*
 * Sets the net height from a profile and keeps athletes on their own side of the court.
 */
#include "gameplay/core/CourtGeometry.h"

#include "base/Errors.h"
#include "base/Numbers.h"

namespace gameplay {
namespace {

float HeightOf(NetHeightProfile profile) {
    switch (profile) {
        case NetHeightProfile::Men243:
            return 2.43f;
        case NetHeightProfile::Women224:
            return 2.24f;
    }
    // Reached when a number outside the enumeration was cast to a profile; the constructor then
    // raises.
    throw base::ArgumentOutOfRangeError("Unknown net height profile");
}

} // namespace

CourtGeometry::CourtGeometry(NetHeightProfile profile) : _profile(profile), _netHeight(HeightOf(profile)) {}

// The limits come to 7.5 across and 0.35 to 12 from the net, so for Near {10, 1, -0.1} becomes
// {7.5, 0, -0.35}.
Vec3 CourtGeometry::ClampAthletePosition(TeamSide side, Vec3 p) const {
    constexpr float Across = FreeZoneMargin() + HalfWidth;
    constexpr float Deep = HalfLength + FreeZoneMargin();
    const float x = base::Clamp(p.X, -Across, Across);
    const float z = side == TeamSide::Far ? base::Clamp(p.Z, CenterLineBuffer(), Deep)
                                          : base::Clamp(p.Z, -Deep, -CenterLineBuffer());
    return {x, 0.0f, z};
}

} // namespace gameplay
