#pragma once

#include <memory>
#include <span>

#include "engine/render/Mesh.h"
#include "engine/scene/Node.h"

/// The skin of the procedural athlete. Its four sub-meshes take kit, skin, dark and trim.
namespace presentation::AthleteSkinMesh {

/// `bones` are those of `AthleteSkeleton` at rest.
std::shared_ptr<engine::Mesh> Build(const engine::Node& root, std::span<engine::Node* const> bones, int appearance);

} // namespace presentation::AthleteSkinMesh
