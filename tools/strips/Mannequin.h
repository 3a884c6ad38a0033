#pragma once

#include "engine/models/Model.h"
#include "engine/models/PoseMixer.h"
#include "presentation/imported_athlete/BodyShape.h"

/// A modelled body in its true shape, to be dressed and posed for a picture.
class Mannequin {
public:
    explicit Mannequin(const engine::Model& body)
        : _root(body.Place(nullptr)), _mixer(engine::Rig(_root), std::array<std::shared_ptr<const engine::Clip>, 1>{}) {
        presentation::ShapeBody(_mixer.Rig());
    }

    engine::Node& Root() const { return _root; }
    engine::Node& Bone(engine::HumanBone bone) const { return *_mixer.Rig().Bone(bone); }

    void Pose(const std::shared_ptr<const engine::Clip>& clip, float time) {
        _mixer.Body.front() = {clip, time, 1.0f};
        _mixer.Evaluate();
    }

private:
    engine::Node& _root;
    engine::PoseMixer _mixer;
};
