#pragma once

#include <array>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

/// A skinned body for looking at the engine and measuring it: seventeen bones, four materials, some 2,000 triangles.
class Figure : public engine::Component {
public:
    using Looks = std::array<std::shared_ptr<engine::Material>, 4>;

    /// Shirt, skin, shorts and hair, shoes. `phase` in seconds, so that several do not move as one.
    Figure(Looks looks, float phase) : _looks(std::move(looks)), _phase(phase) {}

    engine::SkinnedMeshRenderer& Skin() const { return *_skin; }

protected:
    void OnCreated() override;
    void OnTick() override;

private:
    Looks _looks;
    float _phase = 0.0f;
    std::vector<engine::Ref<engine::Node>> _bones;
    engine::Ref<engine::SkinnedMeshRenderer> _skin;
};
