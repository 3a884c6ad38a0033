#pragma once

#include <memory>
#include <vector>

#include "engine/render/Mesh.h"

namespace presentation {

/// How far the skin of a mesh lies from its bones. Found once for each mesh, which takes a moment: ask before play.
class SkinnedReach {
public:
    struct Bone {
        int Index;
        /// Metres from the bone to the farthest vertex that it moves.
        float Reach;
    };

    /// Only the bones that move a vertex. Valid until the next mesh is asked for.
    static const std::vector<Bone>& Of(const std::shared_ptr<engine::Mesh>& mesh);
};

} // namespace presentation
