/*
 * Measures how deep balls along the body reach into the net's room around the plane Z = 0, and
 * moves the body out of it. `KeepOff` draws the body back for the trunk, bends the arms, then
 * draws back again for what the eased arms still lack. The amounts drawn back, the feet's offset
 * and the arm followers carry over between frames; `KeepOffAgain` does not advance them.
 */
#include "presentation/imported_athlete/limbs/NetClearance.h"

namespace presentation {

using engine::Vec3;

namespace {

constexpr float Gap = 0.03f;
/// Metres across for each metre over the tape.
constexpr float OverTapeReach = 4.0f;
constexpr float MeshDepth = 1.0f;

/// Metres a second by which a body draws back, and returns. What drives it away may last for a single frame, and must
/// not shake it.
constexpr float BackRate = 2.4f;
constexpr float ReturnRate = 0.8f;

/// Hips to head, and the legs of somebody who jumps.
float TrunkIn(const BodyFrame& frame, const NetRoom& net) {
    const float trunk = BodyMeasure::Trunk(frame.Body, net);
    if (frame.OnFloor()) return trunk;
    return std::max({trunk, BodyMeasure::Leg(frame.Body, true, net), BodyMeasure::Leg(frame.Body, false, net)});
}

float BodyIn(const BodyFrame& frame, const NetRoom& net) {
    return std::max(TrunkIn(frame, net), BodyMeasure::Arms(frame.Body, net));
}

} // namespace

float NetRoom::operator()(Vec3 centre, float radius) const {
    const float over = std::max(0.0f, centre.Y - radius - Top) * OverTapeReach;
    const float under = ToFloor ? 0.0f : std::max(0.0f, Top - MeshDepth - (centre.Y + radius));
    // Positive is too deep: beside the mesh with `Across` 1, a ball of radius 0.04 at Z -0.05
    // gives 0.02. With its underside 0.1 over the tape it may go 0.4 farther.
    return Across * centre.Z + radius + Gap - over - under;
}

void NetClearance::KeepOff(const BodyFrame& frame) {
    const NetRoom net{frame.Ask.NetAcross, frame.Ask.NetTop};
    const ImportedBody& body = frame.Body;
    if (net.Across == 0.0f) {
        _intrusion = _left = std::nullopt;
        _trunkBack = _armsBack = 0.0f;
        // The current pose stands in for the clip, so the followers head for no turn and the rest
        // of the old bend fades.
        for (const bool left : {true, false})
            if (EasedArm& arm = _arms[left]; !arm.IsAtRest())
                arm.Ease(body.Arm(left), ArmPose::Of(body.Arm(left)), frame.Dt);
        return;
    }
    // Taken before the body moves, as both draws below put the feet on these points; the amounts
    // are still those of the last frame.
    const Footing feet = _feet.Step(body, frame.OnFloor(), net.Away() * (_trunkBack + _armsBack), BackRate, frame.Dt);
    const auto drawBack = [&](float& back, float depth) {
        const float wanted = std::max(0.0f, depth), rate = wanted > back ? BackRate : ReturnRate;
        back = engine::MoveTowards(back, wanted, rate * std::min(frame.Dt, 0.1f));
        // Also runs with nothing to draw back while the feet have an offset left to lose.
        if (back > 0.0f || !_feet.IsAtRest()) DrawBack(body, net.Away() * back, feet, frame.OnFloor());
    };
    _intrusion = BodyIn(frame, net);
    drawBack(_trunkBack, TrunkIn(frame, net));
    for (const bool left : {true, false}) {
        const ArmPose clip = ArmPose::Of(body.Arm(left));
        PushArmClear(body, left, net.Away(), NetRoom::ForArms(frame.Ask));
        _arms[left].Ease(body.Arm(left), clip, frame.Dt);
    }
    drawBack(_armsBack, BodyMeasure::Arms(body, net));
    _left = BodyIn(frame, net);
}

void NetClearance::KeepOffAgain(const BodyFrame& frame) {
    const NetRoom net{frame.Ask.NetAcross, frame.Ask.NetTop};
    if (net.Across == 0.0f) return;
    for (const bool left : {true, false}) {
        const ArmPose before = ArmPose::Of(frame.Body.Arm(left));
        PushArmClear(frame.Body, left, net.Away(), NetRoom::ForArms(frame.Ask));
        EasedArm::Limit(frame.Body.Arm(left), before);
    }
    _left = BodyIn(frame, net);
}

} // namespace presentation
