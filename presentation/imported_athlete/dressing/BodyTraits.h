#pragma once

#include <cstdint>

#include "engine/core/Color.h"

/// What follows from the number by which a body's looks are chosen.
namespace presentation::BodyTraits {

engine::Color SkinTone(std::int32_t appearance);
engine::Color HairTone(std::int32_t appearance);
engine::Color Iris(std::int32_t appearance);
/// Of knee pads, wristbands and arm sleeves.
engine::Color GearColor(std::int32_t appearance);

// What an athlete wears on the arms; they add up.
inline constexpr std::int32_t Wristbands = 1;
inline constexpr std::int32_t RightSleeve = 2;
inline constexpr std::int32_t LeftSleeve = 4;
std::int32_t GearOf(std::int32_t appearance);

/// From 1 to 100.
std::int32_t JerseyNumber(std::int32_t appearance);

} // namespace presentation::BodyTraits
