/*
 * Finds the floor point from which an athlete's arms meet a ball at a given point. Each kind and
 * variant has a fixed arm position in the body's own frame, which is scaled by reach, turned to
 * the facing and subtracted from the ball's point. The constructor does this once, and the queries
 * measure against the stored result. Moving the root cannot mend a wrong height, so that is a
 * separate question.
 */
#include "gameplay/physics/ContactStance.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>

#include "base/Errors.h"
#include "gameplay/core/CourtGeometry.h"
#include "gameplay/physics/AirContactFrame.h"

namespace gameplay {

namespace {

/// The standing reach for which the body's measures are given.
constexpr float ReferenceReach = 2.4f;

void Validate(AthleteActionKind kind, const StanceVariant& variant) {
    const bool dig = kind == AthleteActionKind::Dig;
    if (!dig && variant.Platform) throw base::ArgumentError("Only a dig has a platform variant.");
    if (kind != AthleteActionKind::Dive && variant.Pancake) throw base::ArgumentError("Only a dive ends in a pancake.");
    // The first check ties a platform to a dig, so a stand from 1 to 5 implies a dig as well. Zero
    // passes for every kind, being both the kneeling stand and the default.
    if (variant.Stand != 0 && !(variant.Stand > 0 && variant.Stand < 6 && variant.Platform))
        throw base::ArgumentError("Only a platform dig is taken standing.");
    if (variant.Lunge != 0 && !(dig && !variant.Platform && std::abs(variant.Lunge) == 1))
        throw base::ArgumentError("Only a one-arm dig lunges to a side.");
}

Vec3 DigEffector(const StanceVariant& variant) {
    // Kneeling skips the switch and takes the platform line further down. The default case serves
    // the forward-right stand, since the constructor has already refused numbers above 5.
    if (variant.Platform && variant.Stand != ContactStance::StandKneel) {
        switch (variant.Stand) {
            case ContactStance::StandAbsorb:
                return {-0.002f, 1.292f, 0.145f};
            case ContactStance::StandLeft:
                return {-0.343f, 1.139f, 0.347f};
            case ContactStance::StandRight:
                return {0.416f, 1.165f, 0.289f};
            case ContactStance::StandForwardLeft:
                return {-0.065f, 0.927f, 0.63f};
            default:
                return {-0.004f, 0.898f, 0.635f};
        }
    }
    if (variant.Lunge < 0) return {-1.336f, 1.105f, 0.016f};
    if (variant.Lunge > 0) return {1.271f, 1.018f, 0.159f};
    if (variant.Platform) return {0.091f, 0.66f, 0.492f};
    return {-0.211f, 0.788f, 1.333f};
}

Vec3 ReferenceEffector(AthleteActionKind kind, const StanceVariant& variant) {
    switch (kind) {
        case AthleteActionKind::Dig:
            return DigEffector(variant);
        case AthleteActionKind::Dive:
            return variant.Pancake ? Vec3{0.297f, 0.033f, 1.266f} : Vec3{-0.000553f, 0.951592f, 1.207179f};
        case AthleteActionKind::Receive:
        case AthleteActionKind::FreeBall:
            return {-0.039f, 1.431f, 0.65f};
        case AthleteActionKind::Set:
        case AthleteActionKind::EmergencySet:
            return {-0.005f, 2.422f, 0.33f};
        default:
            throw base::ArgumentOutOfRangeError("Only grounded source contact actions have this contract. (kind)");
    }
}

} // namespace

ContactStance::ContactStance(AthleteActionKind kind, float standingReach, Vec3 point, Vec3 forward,
                             const StanceVariant& variant)
    : _kind(kind), _point(point), _variant(variant) {
    Validate(kind, variant);
    _localEffector = Effector(kind, standingReach, variant);
    if (!point.IsFinite() || !forward.IsFinite() || forward.HorizontalLength() < 0.001f)
        throw base::ArgumentError("Contact frame requires a finite point and horizontal facing.");
    // Has to be set before the root, because WorldEffectorOffset turns the arms by this facing.
    _contactForward = forward.Horizontal().Normalized();
    _rootTarget = (point - WorldEffectorOffset()).Horizontal();
}

Vec3 ContactStance::WorldEffectorOffset() const { return AirContactFrame::Transform(_localEffector, _contactForward); }

bool ContactStance::Contains(Vec3 root, Vec3 ball) const {
    // The small slack absorbs rounding for a root exactly HorizontalTolerance away, which puts the
    // ball right on the radius.
    return Vec3::Distance(EffectorAt(root), ball) <= ContactRadius + 0.0001f;
}

float ContactStance::HorizontalTolerance() const {
    const float off = _point.Y - _localEffector.Y;
    return std::sqrt(std::max(0.0f, ContactRadius * ContactRadius - off * off));
}

bool ContactStance::CompatibleHeight() const { return std::fabs(_point.Y - _localEffector.Y) <= ContactRadius; }

Vec3 ContactStance::Effector(AthleteActionKind kind, float standingReach, const StanceVariant& variant) {
    // Scales all three axes, so a longer reach also moves the root further from the ball: a reach
    // of 2.64 m multiplies by 1.1 and lifts the set from 2.422 to about 2.664 m.
    return ReferenceEffector(kind, variant) * (standingReach / ReferenceReach);
}

float ContactStance::PreferredHeight(AthleteActionKind kind, float standingReach) {
    return Effector(kind, standingReach).Y + CourtGeometry::BallRadius;
}

} // namespace gameplay
