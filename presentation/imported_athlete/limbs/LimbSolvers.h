#pragma once

#include "presentation/imported_athlete/ImportedBody.h"

/// Moves hands and feet of a posed body to points of the world.
namespace presentation {

/// Shoulder, elbow and wrist, or hip joint, knee and ankle.
using Limb = std::array<engine::Node*, 3>;

/// Brings the end of a limb to the target, or as near as it reaches, bent towards `pole`. The end turns with the limb.
void SolveChain(const Limb& limb, engine::Vec3 target, engine::Vec3 pole);
/// Bends an arm by `weight`, 0 to 1, of the way to where its hand is at the target.
void SolveArm(const ImportedBody& body, bool left, engine::Vec3 target, engine::Vec3 pole, float weight);
/// The foot keeps its turn.
void SolveLeg(const ImportedBody& body, bool left, engine::Vec3 target);

/// Where the ankles are.
struct Footing {
    engine::Vec3 Left;
    engine::Vec3 Right;

    static Footing Of(const ImportedBody& body) { return {body.Foot(true).Position(), body.Foot(false).Position()}; }
    /// Puts both feet back after the body has moved.
    void Restore(const ImportedBody& body) const;
};

/// Moves the body over its feet. One that `stands` goes down as well where its legs would be too short.
void DrawBack(const ImportedBody& body, engine::Vec3 by, const Footing& feet, bool stands = false);

/// The feet of a body that is moved aside: they go with it in a jump, and stay on the floor. Somebody who lands aside
/// stands there at first.
class FeetAside {
public:
    /// Where the feet now belong, for a body that is moved by `aside` at up to `speed` metres a second.
    Footing Step(const ImportedBody& body, bool onFloor, engine::Vec3 aside, float speed, float dt);
    bool IsAtRest() const { return engine::LengthSquared(_by) < 1e-10f; }

private:
    engine::Vec3 _by;
};

/// Moves a bone's turn on by a turn in the world.
inline void Turn(engine::Node& bone, engine::Quaternion by) { bone.SetRotation(by * bone.Rotation()); }

} // namespace presentation
