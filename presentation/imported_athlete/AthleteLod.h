#pragma once

#include <string>

#include "engine/models/Model.h"

/// The coarser versions of modelled athletes. What has none is drawn in full.
namespace presentation::AthleteLod {

using Piece = std::shared_ptr<const engine::Model>;

/// Of a face, a hairstyle or a beard.
Piece Hair(const Piece& full);
/// The skin of a body.
Piece Body(const Piece& full);
/// Of the clothes in a file; null when there are none.
Piece Kit(const std::string& path);
/// Gives the meshes of a body, a face, a hairstyle or clothes a coarser version to be seen from afar, and one that
/// throws their shadow. `isReduced` tells that they come from the functions above, and need only the latter.
void Attach(const engine::Model& model, bool isReduced);

} // namespace presentation::AthleteLod
