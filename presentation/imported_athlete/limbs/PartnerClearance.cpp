/*
 * Holds a body behind up to three planes towards its team-mates, by bending its arms and shifting
 * trunk and feet. `KeepApart` first updates the planes' weights, then corrects trunk, arms and
 * legs in turn, each measured on the body as the step before left it. The offsets persist between
 * frames, so they grow and shrink at a limited speed. `KeepApartAgain` relies on the weights that
 * `KeepApart` has set and only pushes the arms.
 */
#include "presentation/imported_athlete/limbs/PartnerClearance.h"

#include <algorithm>

namespace presentation {

using engine::Vec3;

namespace {

constexpr float PartnerGap = 0.02f;
/// Seconds in which a plane comes to its place or leaves, and from how far.
constexpr float PlaneFade = 0.15f;
constexpr float PlaneFrom = 0.3f;
/// Metres a second by which a body moves aside.
constexpr float AsideRate = 1.5f;

} // namespace

float PartnerClearance::Plane::operator()(Vec3 centre, float radius) const {
    const float nearness = engine::Smoothstep(Weight);
    // Positive means too deep. At weight 0.5 the plane still lies 0.15 m back: a ball of radius
    // 0.1 with its centre 0.05 in front gives 0.1 + 0.02 - 0.05 - 0.15 = -0.08, which is clear; at
    // full weight it is 0.07 deep.
    return radius + PartnerGap - Vec3::Dot(centre - Last.At, Last.Away) - PlaneFrom * (1.0f - nearness);
}

bool PartnerClearance::IsBusy() const { return std::ranges::any_of(_planes, &Plane::Counts); }

bool PartnerClearance::IsAtRest() const {
    const auto still = [](Vec3 aside) { return engine::LengthSquared(aside) < 1e-10f; };
    return !IsBusy() && still(_trunkAside) && still(_armsAside) && _feet.IsAtRest() &&
           std::ranges::all_of(_feetAside, still) && std::ranges::all_of(_arms, &EasedArm::IsAtRest);
}

void PartnerClearance::PushArms(const ImportedBody& body, bool left) const {
    for (const Plane& plane : _planes)
        if (plane.Counts()) PushArmClear(body, left, plane.Last.Away, plane);
}

void PartnerClearance::KeepApart(const BodyFrame& frame) {
    for (std::size_t i = 0; i < _planes.size(); ++i) {
        const SampleRequest::PartnerPlane& asked = frame.Ask.Partners[i];
        // Who gets up from the floor has no room to step aside.
        const bool there = !frame.Rising && engine::LengthSquared(asked.Away) > 0.5f;
        // Kept when the team-mate goes, so that the fading plane still has a place and a
        // direction.
        if (there) _planes[i].Last = asked;
        _planes[i].Weight = engine::MoveTowards(_planes[i].Weight, there ? 1.0f : 0.0f, frame.Dt / PlaneFade);
    }
    // Fading planes and leftover offsets keep the work below going until all have run out.
    if (IsAtRest()) return;

    const ImportedBody& body = frame.Body;
    /// Far enough from all team-mates for what `depth` measures, and as far on the way there as the body can be.
    const auto stepAside = [&](Vec3& aside, const auto& depth) {
        Vec3 wanted;
        for (const Plane& plane : _planes) {
            if (!plane.Counts()) continue;
            // Measured with the shift so far: of two planes facing alike, 0.05 and 0.08 deep, the
            // second adds only 0.03.
            const float deep = depth([&](Vec3 centre, float radius) { return plane(centre + wanted, radius); });
            wanted += plane.Last.Away * std::max(0.0f, deep);
        }
        // The cap on the time step holds a long frame to 0.15 m.
        aside = engine::MoveTowards(aside, wanted, AsideRate * std::min(frame.Dt, 0.1f));
    };
    // Takes the offsets of the last frame, so it comes before they are stepped.
    const Footing feet = _feet.Step(body, frame.OnFloor(), _trunkAside + _armsAside, AsideRate, frame.Dt);
    const auto moveAside = [&](Vec3 aside) {
        if (engine::LengthSquared(aside) > 0.0f || !_feet.IsAtRest()) DrawBack(body, aside, feet, frame.OnFloor());
    };

    stepAside(_trunkAside, [&](const auto& into) { return BodyMeasure::Trunk(body, into); });
    moveAside(_trunkAside);
    for (const bool left : {true, false}) {
        // Taken before the push, since the easing needs both poses.
        const ArmPose clip = ArmPose::Of(body.Arm(left));
        PushArms(body, left);
        _arms[left].Ease(body.Arm(left), clip, frame.Dt);
    }
    stepAside(_armsAside, [&](const auto& into) { return BodyMeasure::Arms(body, into); });
    moveAside(_armsAside);
    for (const bool left : {true, false}) {
        Vec3& aside = _feetAside[left];
        stepAside(aside, [&](const auto& into) { return BodyMeasure::Leg(body, left, into); });
        if (engine::LengthSquared(aside) > 0.0f) SolveLeg(body, left, body.Foot(left).Position() + aside);
    }
}

void PartnerClearance::KeepApartAgain(const BodyFrame& frame) {
    if (!IsBusy()) return;
    for (const bool left : {true, false}) {
        const ArmPose before = ArmPose::Of(frame.Body.Arm(left));
        PushArms(frame.Body, left);
        EasedArm::Limit(frame.Body.Arm(left), before);
    }
}

} // namespace presentation
