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

/// The materials of an athlete's mesh, with the rim: in the last part's own material where that can carry it, else
/// drawn over the last part, which costs as much as the part itself.
Materials Attach(Materials materials, std::size_t subMeshes);
bool CanCarry(const engine::Material& material);

} // namespace presentation::AthleteRim
