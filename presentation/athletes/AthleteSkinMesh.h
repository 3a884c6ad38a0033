#pragma once

#include <memory>
#include <span>

#include "engine/Mesh.h"
#include "engine/Node.h"

/// The skin of the procedural athlete. Its four sub-meshes take kit, skin, dark and trim.
namespace presentation::AthleteSkinMesh {

/// `bones` are those of `AthleteSkeleton` at rest; the lengths are those of its upper arms and hands.
std::shared_ptr<engine::Mesh> Build(const engine::Node& root, std::span<engine::Node* const> bones, float arm,
                                    float palm, int appearance);

} // namespace presentation::AthleteSkinMesh
