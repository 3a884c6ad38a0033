#pragma once

#include <optional>

#include "app/catalogues/ClubLooks.h"
#include "engine/scene/Node.h"

namespace presentation {

/// Every drawn ball, and the modelled net.
class DownloadedVolleyballArt {
public:
    /// A node "Ball" with a ball of diameter 1 below it. Without colours, a modelled one wears those of the match.
    static engine::Node& CreateBall(engine::Node& parent, const std::optional<app::BallColours>& colours = {});
    /// False when the caller has to build its own net. `height` is that of its tape, `span` its width.
    static bool TryCreateNet(engine::Node& parent, float height, float span);
};

} // namespace presentation
