#pragma once

#include "presentation/imported_athlete/clothing/AthleteClothing.h"

/// Where garments sit and how thick they are. Places are those of texture channel 1 of a dressed mesh: sideways, up
/// and, from the middle of the body, backward.
namespace presentation::GarmentPatterns {

using Measure = std::function<float(engine::Vec3)>;

struct Garment {
    /// One of `AthleteClothing`.
    float Code;
    /// Metres inside the pattern; the cloth ends at zero.
    Measure Inside;
    /// Metres from the skin to the cloth.
    Measure Thickness;
    int Smoothing;
    /// Never reaches below the skin.
    bool KeepsFloor = false;
    /// Falls from the chest and swings with the pelvis.
    bool Hangs = false;
    /// Can be taken off by the shader.
    bool Collapsible = false;
};

Garment Jersey(const AthleteClothing::Lines& lines);
Garment Shorts(const AthleteClothing::Lines& lines);
Garment Shoes(const AthleteClothing::Lines& lines);
Garment KneePads(const AthleteClothing::Lines& lines);

/// How deep skin lies under the modelled kit that `order` tells of.
Measure ModelledCover(const AthleteClothing::Order& order);

/// 1 before the body, 0 behind it.
float Front(float depth);

} // namespace presentation::GarmentPatterns
