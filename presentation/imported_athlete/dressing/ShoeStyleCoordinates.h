#pragma once

#include "engine/render/Mesh.h"

/// Where the styles of shoes are drawn: one modelled pair looks like many.
namespace presentation::ShoeStyleCoordinates {

/// Texture channel 3 tells of each vertex how far it lies from the toe to the heel and from the floor to the top (0 to
/// 1), how much it faces sideways (0 to 1), and where it lies across its own shoe (-1 to 1). The blue of the vertex
/// colour is 1 on laces alone. Positions must be those of the body at rest, with the toes towards +Z.
void Bake(engine::MeshData& pair);

} // namespace presentation::ShoeStyleCoordinates
