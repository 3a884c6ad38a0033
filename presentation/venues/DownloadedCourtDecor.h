#pragma once

#include "engine/Node.h"

namespace presentation {

/// Modelled props beside the arena's court. Holds the place until they are written.
class DownloadedCourtDecor {
public:
    static void Build(engine::Node& /*root*/) {}
};

} // namespace presentation
