#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/render/Material.h"

/// The line of light round all modelled bodies.
namespace presentation::AthleteRim {

using Materials = std::vector<std::shared_ptr<engine::Material>>;

/// What draws it over a body; null where there is none.
const std::shared_ptr<engine::Material>& Light();
/// How the hall lights them. Without a colour, strength and power are the usual ones too.
void Look(std::optional<engine::Color> color, float strength, float power);

/// The materials of an athlete's mesh, with the rim: in its last part's own material where the device asks for that and
/// the material can, else drawn over the last part.
Materials Attach(Materials materials, std::size_t subMeshes);
bool CanCarry(const engine::Material& material);

} // namespace presentation::AthleteRim
