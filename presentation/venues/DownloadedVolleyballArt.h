#pragma once

#include "engine/Node.h"

namespace presentation {

/// Modelled balls and nets. Holds the place until they are written.
class DownloadedVolleyballArt {
public:
    /// False when the caller has to build its own net.
    static bool TryCreateNet(engine::Node& /*parent*/, float /*height*/, float /*span*/) { return false; }
};

} // namespace presentation
