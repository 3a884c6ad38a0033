/*
 * Finds the end of a hand; without a middle finger it goes on from the wrist, in the line of the
 * forearm, by 18 cm.
 */
#include "presentation/imported_athlete/limbs/BodyMeasure.h"

namespace presentation {

engine::Vec3 BodyMeasure::Fingertip(const ImportedBody& body, bool left) {
    constexpr float HandLength = 0.18f;
    const engine::Node* tip = body.Bone(left ? engine::HumanBone::LeftMiddle3 : engine::HumanBone::RightMiddle3);
    if (tip) return tip->Position();
    const auto arm = body.Arm(left);
    const engine::Vec3 wrist = arm[2]->Position();
    return wrist + (wrist - arm[1]->Position()).Normalized() * HandLength;
}

} // namespace presentation
