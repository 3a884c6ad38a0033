#pragma once

#include <cstdint>
#include <memory>

#include "engine/render/Camera.h"

namespace engine {

/// For the engine's own sources: smooths the edges of a finished picture.
class EdgeSmoother {
public:
    /// Takes the picture that is to be smoothed into `target`.
    RenderTexture& Given(const RenderTexture& target);
    void Smooth(RenderTexture& target, Camera::Antialiasing way);
    /// Each frame: gives its room on the graphics card back once nobody has needed it for a while.
    void Rest();

private:
    std::shared_ptr<RenderTexture> _given, _lines, _shares;
    std::int64_t _used = 0;
};

} // namespace engine
