#pragma once

#include <functional>
#include <optional>

#include "engine/core/Math.h"
#include "presentation/body/ImportedMotion.h"

namespace presentation {

/// One side step of a blocker, drawn by one clip from start to end.
class BlockStepPhrase {
public:
    /// The clip for a step of that length, or none.
    using Chooser = std::function<std::optional<ImportedMotion>(float metres, bool right)>;

    /// How much of the step is done, 0 to 1. `side` is the direction of the step.
    float Along(bool right, const Chooser& stepFor, engine::Vec3 position, engine::Vec3 side, engine::Vec3 toTarget);
    /// Whether the athlete is still on its way; if not, the step is over.
    bool Slowing(engine::Vec3 position, engine::Vec3 velocity, float& progress);
    void Clear();

    const std::optional<ImportedMotion>& Phrase() const { return _phrase; }

private:
    /// The rest has to get this much shorter before another clip is asked for.
    static constexpr float ShortenedBy = 0.5f;

    bool _moving = false;
    bool _right = false;
    engine::Vec3 _from;
    engine::Vec3 _along;
    float _total = 0.0f;
    std::optional<ImportedMotion> _phrase;
};

} // namespace presentation
