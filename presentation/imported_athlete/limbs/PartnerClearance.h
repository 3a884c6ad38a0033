#pragma once

#include <array>

#include "presentation/imported_athlete/BodyFrame.h"
#include "presentation/imported_athlete/limbs/EasedArm.h"

namespace presentation {

/// Keeps team-mates who stand side by side out of each other. Each stays on his own side of a plane between them, which
/// comes near only by and by.
class PartnerClearance {
public:
    void KeepApart(const BodyFrame& frame);
    /// Corrects a little more, after the body was moved again within the frame.
    void KeepApartAgain(const BodyFrame& frame);
    /// A team-mate is near, or has just left.
    bool IsBusy() const;

private:
    /// A plane that is there, or still fades after its team-mate has left.
    struct Plane {
        SampleRequest::PartnerPlane Last;
        float Weight = 0.0f;

        bool Counts() const { return Weight > 0.0f; }
        /// How deep a ball is behind it.
        float operator()(engine::Vec3 centre, float radius) const;
    };

    void PushArms(const ImportedBody& body, bool left) const;
    bool IsAtRest() const;

    std::array<Plane, 3> _planes;
    // By which the body is moved aside for its trunk, and for its arms, and each foot.
    engine::Vec3 _trunkAside;
    engine::Vec3 _armsAside;
    std::array<engine::Vec3, 2> _feetAside;
    FeetAside _feet;
    std::array<EasedArm, 2> _arms;
};

} // namespace presentation
