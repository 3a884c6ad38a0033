#pragma once

#include <string>

#include "engine/core/Math.h"
#include "engine/scene/Node.h"

namespace presentation {

/// Modelled props beside the court.
class DownloadedCourtDecor {
public:
    /// Stands the model on `position`, `height` metres tall and turned by `yaw` degrees. Null when there is none.
    static engine::Node* Place(engine::Node& parent, const std::string& asset, engine::Vec3 position, float height,
                               float yaw);
    /// All models of the arena, with its nearest spectators.
    static void Build(engine::Node& hall);
};

} // namespace presentation
