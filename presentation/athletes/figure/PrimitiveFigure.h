/*
 * Holds the scene nodes of a simple figure, fastened to a rig and coloured with three shared
 * materials; Place takes the FigurePose whose joints the parts follow.
 */
#pragma once

#include <array>
#include <memory>

#include "engine/render/Material.h"
#include "engine/scene/Node.h"
#include "presentation/athletes/figure/ProceduralPose.h"

namespace presentation {

/// An athlete of boxes and balls.
class PrimitiveFigure {
public:
    struct Materials {
        std::shared_ptr<engine::Material> Kit;
        std::shared_ptr<engine::Material> Skin;
        std::shared_ptr<engine::Material> Dark;
    };

    PrimitiveFigure(engine::Node& rig, const Materials& materials);
    void Place(const FigurePose& pose);

private:
    /// Of one side.
    struct Limb {
        // None of these pointers has a default, so each must be set before it is read.
        engine::Node* UpperArm;
        engine::Node* Forearm;
        engine::Node* Hand;
        engine::Node* Thigh;
        engine::Node* Shin;
        engine::Node* Shoe;
    };

    engine::Node* _body;
    engine::Node* _head;
    engine::Node* _shorts;
    std::array<Limb, 2> _limbs;
};

} // namespace presentation
