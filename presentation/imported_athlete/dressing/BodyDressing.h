#pragma once

#include "engine/core/Color.h"
#include "presentation/imported_athlete/ImportedBody.h"

namespace presentation {

/// Skin, eyes, hair and clothes of one body.
class BodyDressing {
public:
    /// Unbuilt: the body stays as its model is.
    BodyDressing(ImportedBody& /*body*/, engine::Color /*shirt*/) {}

    /// Tells the eyes where the head looks, in the world.
    void LookAlong(engine::Vec3 /*direction*/) {}
};

} // namespace presentation
