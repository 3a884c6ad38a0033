#pragma once

#include <string_view>

#include "engine/render/Material.h"

/// Chooses what a kit's shader draws, so that a kit pays only for what is printed on it. Asked for after the values
/// have been written.
namespace presentation::KitShaderVariant {

inline constexpr std::string_view VolleyKitShader = "Brimvale/Volley Kit";
inline constexpr std::string_view FabKitShader = "Brimvale/Fab Kit";

/// Turns on the artwork of the one collection that a garment shows; nothing for other shaders.
void Apply(engine::Material& material);
/// Whether a garment, of any shader, is a shirt with name and number; and whether it has a pattern or a fade.
void ApplyShirt(engine::Material& material, bool isShirt);

/// The switch for a design of shirt or shorts; empty for a plain kit.
std::string_view VolleyKitKeyword(float collection, float opponent);
/// The switch for a design of whatever else is worn.
std::string_view FabKitKeyword(float collection, float opponent, float shoe);

} // namespace presentation::KitShaderVariant
