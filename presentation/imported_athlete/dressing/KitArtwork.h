#pragma once

#include <string>
#include <string_view>

#include "engine/render/Material.h"
#include "engine/render/Texture.h"

namespace presentation {

/// What a single design prints all over its shirt.
namespace ShirtArtwork {

void Apply(engine::Material& material, std::int32_t design);

} // namespace ShirtArtwork

/// The prints of the small sets and of the curated ones. Two kits and a pair of shoes share a picture.
namespace SevenCollectionArtwork {

/// Writes where a material finds its prints; a design that has none clears what an earlier one left.
void Apply(engine::Material& material, std::int32_t design, bool shoe);
/// In which names are printed on the shirts of a design.
std::string_view FontFor(std::int32_t design);
/// Null when missing.
std::shared_ptr<engine::Texture> Texture(std::string_view key);

} // namespace SevenCollectionArtwork

namespace HalloweenArtwork {

void Apply(engine::Material& material, std::int32_t design, bool shoe);

} // namespace HalloweenArtwork

} // namespace presentation
