#pragma once

#include <memory>

#include "engine/scene/Node.h"

namespace engine {
class Material;
} // namespace engine

namespace presentation {

class HudState;

/// The cross on the floor where the swipe in progress aims.
class AimMarker {
public:
    explicit AimMarker(engine::Node& parent);
    ~AimMarker();
    AimMarker(const AimMarker&) = delete;
    AimMarker& operator=(const AimMarker&) = delete;

    void Sync(const HudState& state);

private:
    engine::Ref<engine::Node> _cross;
    std::shared_ptr<engine::Material> _material;
};

} // namespace presentation
