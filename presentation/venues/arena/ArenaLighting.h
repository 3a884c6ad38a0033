#pragma once

#include <string>

#include "engine/render/Quality.h"
#include "engine/scene/Node.h"

namespace presentation {

/// The light of a match hall, and the quality of its shadows.
class ArenaLighting {
public:
    static constexpr float KeyIntensity = 0.9f;
    static constexpr float Exposure = 0.86f;

    /// Lamps from above, and a little blue from below so that faces do not go black.
    static engine::Node& Create(std::string name);
    static void ApplyAmbient();

    /// The shadow settings of a moment, to be put back later.
    class HeldQuality {
    public:
        void Restore() const;

    private:
        friend class ArenaLighting;
        engine::Quality _quality;
    };
    static HeldQuality HoldQuality();
    /// The shadows of a match.
    static void ApplyShadowQuality();
};

} // namespace presentation
