#pragma once

#include <memory>
#include <vector>

#include "base/Subscription.h"
#include "engine/core/Math.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace presentation {

/// Draws the net's tapes after the net or before it, as the side from which each camera sees them demands.
class CourtEdgeCoverageOrder final : public engine::Component {
public:
    /// The plane lies within `space`. `frontAbove`: from before it, the tape is drawn after the net.
    static void Add(engine::Node& owner, const std::shared_ptr<engine::Material>& material, const engine::Node& space,
                    engine::Vec3 point, engine::Vec3 normal, bool frontAbove);

protected:
    void OnEnabled() override;
    void OnDisabled() override { _drawing.End(); }

private:
    struct Band {
        std::weak_ptr<engine::Material> Material;
        engine::Ref<const engine::Node> Space;
        engine::Vec3 Point;
        engine::Vec3 Normal;
        bool FrontAbove;
    };

    void Sort(const engine::Camera& camera) const;

    std::vector<Band> _bands;
    base::Subscription _drawing;
};

} // namespace presentation
