#pragma once

#include "presentation/imported_athlete/ImportedBody.h"

namespace presentation {

/// Where a hand goes to a team-mate.
struct SocialHand {
    engine::Vec3 Target;
    /// Along which the fingers of a hand lie that is laid on a shoulder; else zero.
    engine::Vec3 Fingers;

    // ---- Between the world and the axes of a standing body
    SocialHand SeenFrom(const engine::Node& body) const {
        return {body.ToLocal(Target), body.DirectionToLocal(Fingers)};
    }
    SocialHand From(const engine::Node& body) const { return {body.ToWorld(Target), body.DirectionToWorld(Fingers)}; }
    /// 1 for a hand that goes ahead or aside in the body's axes, down to 0 for one that would go behind its back.
    float Ahead() const;
};

/// Reaches for team-mates by a weight of 0 to 1, after the body was posed.
void ReachForMate(const ImportedBody& body, bool left, const SocialHand& hand, float weight);

} // namespace presentation
