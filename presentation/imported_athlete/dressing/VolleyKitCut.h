#pragma once

#include "presentation/imported_athlete/clothing/AthleteClothing.h"

/// Measures clothes by texture channel 1, their place on the standing body.
namespace presentation::VolleyKitCut {

struct Span {
    float Least = 0.0f;
    float Greatest = 0.0f;
};

/// Zero for a mesh without places.
Span Sideways(const engine::Mesh& garment);
/// Distances from the middle of the body.
Span Width(const engine::Mesh& garment);
Span Height(const engine::Mesh& garment);

/// Where the armholes of a sleeveless jersey end; `shoulder` is its greatest width.
float Armpit(const engine::Mesh& tank, float shoulder);
/// All zero when no open collar is found.
AthleteClothing::VolleyCover::Collar Neckline(const engine::Mesh& jersey, float armpit);

} // namespace presentation::VolleyKitCut
