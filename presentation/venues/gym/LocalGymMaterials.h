#pragma once

#include <string_view>

#include "engine/core/Color.h"
#include "presentation/venues/MobileArenaArt.h"

namespace presentation {

class PresentationResources;

/// What the models of the club's gym are painted with.
class LocalGymMaterials {
public:
    /// The model whose set is shaded, and whose lamps may be lit.
    static constexpr std::string_view Roof = "ceiling";

    /// New materials for all surfaces of the model `asset`, in the present mood; most models can share those of "".
    static SurfaceSet Create(PresentationResources& owner, std::string_view asset);
    /// A factor of the roof's colours.
    static engine::Color RoofShade();
    /// Gives a material the weave of the gym's cloth.
    static void Weave(engine::Material& material);
};

} // namespace presentation
