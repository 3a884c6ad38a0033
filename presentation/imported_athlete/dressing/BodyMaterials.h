#pragma once

#include <string_view>

#include "engine/render/Renderer.h"
#include "presentation/imported_athlete/ImportedBody.h"

/// The looks of a body's parts apart from clothes.
namespace presentation::BodyMaterials {

using List = std::vector<std::shared_ptr<engine::Material>>;

/// What a part of a body is, by its name.
enum class Part { Skin, Hair, Eyebrows, Eyes };
Part PartOf(std::string_view name);

/// Hair and eyebrows.
List Hair(const ImportedBody& body, const engine::SkinnedMeshRenderer& part);
List Eyes(const ImportedBody& body, const engine::SkinnedMeshRenderer& part);
/// `wrist` is half the way from one wrist to the other.
List Skin(const ImportedBody& body, const engine::SkinnedMeshRenderer& part, float wrist);

} // namespace presentation::BodyMaterials
