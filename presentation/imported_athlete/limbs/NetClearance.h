#pragma once

#include <array>
#include <optional>

#include "presentation/imported_athlete/BodyFrame.h"
#include "presentation/imported_athlete/limbs/EasedArm.h"

namespace presentation {

/// The room that the net takes, as one side sees it.
struct NetRoom {
    /// +1 when the half beyond is that of positive Z, -1 for the other; 0 where no net is near.
    float Across = 0.0f;
    /// Height of the tape.
    float Top = 0.0f;
    /// There is no room under the mesh either.
    bool ToFloor = false;

    /// As the arms of somebody in that frame see it.
    static NetRoom ForArms(const SampleRequest& ask) { return {ask.NetAcross, ask.NetTop, ask.NetToFloor}; }

    /// How deep a ball is in it. Over the tape it may be the farther across the higher it is, as a blocker's hands are;
    /// under the mesh likewise.
    float operator()(engine::Vec3 centre, float radius) const;
    /// Out of it.
    engine::Vec3 Away() const { return {0.0f, 0.0f, -Across}; }
};

/// Keeps all parts of a body on its own side of the net: arms bend away, and the body draws back over its feet.
class NetClearance {
public:
    /// Away from the net what was corrected fades.
    void KeepOff(const BodyFrame& frame);
    /// Corrects a little more, after the body was moved again within the frame.
    void KeepOffAgain(const BodyFrame& frame);

    /// Metres of the deepest part before and after the correction; none away from the net.
    std::optional<float> Intrusion() const { return _intrusion; }
    std::optional<float> IntrusionLeft() const { return _left; }

private:
    std::optional<float> _intrusion;
    std::optional<float> _left;
    // By which the body is drawn back for its trunk, and for its arms.
    float _trunkBack = 0.0f;
    float _armsBack = 0.0f;
    FeetAside _feet;
    std::array<EasedArm, 2> _arms;
};

} // namespace presentation
