#pragma once

#include <memory>

#include "engine/render/Material.h"
#include "engine/scene/Node.h"
#include "presentation/athletes/figure/AthleteSkeleton.h"

namespace presentation {

/// Stands for an athlete whose modelled body cannot be made, in the middle of a spike.
class StillFigure {
public:
    StillFigure(engine::Node& place, int index, float standingReach);

    void Wear(const engine::Color& shirt, const engine::Color& number) const;

private:
    engine::Node& _place;
    std::shared_ptr<engine::Material> _shirt;
    std::shared_ptr<engine::Material> _trim;
    std::unique_ptr<AthleteSkeleton> _figure;
};

} // namespace presentation
