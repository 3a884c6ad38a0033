#pragma once

#include <array>

#include "engine/core/Math.h"

/// Where the club's team stands in its gym. Stage space: metres, with the camera at negative Z.
namespace presentation::MenuStage {

/// The stage's own place in the gym; turned, in degrees. In the arena it stands in the middle.
inline constexpr engine::Vec3 Position{-0.46f, 0.0f, -2.26f};
inline constexpr float Yaw = -28.0f;

/// In the order of the roster.
inline constexpr std::array<engine::Vec3, 7> Spots{{{-1.05f, 0.0f, -3.45f},
                                                    {-1.45f, 0.0f, -2.5f},
                                                    {-0.5f, 0.0f, -2.45f},
                                                    {0.5f, 0.0f, -2.62f},
                                                    {1.0f, 0.0f, -3.5f},
                                                    {1.45f, 0.0f, -2.48f},
                                                    {-0.05f, 0.0f, -3.8f}}};
inline constexpr engine::Vec3 GroupCentre{0.0f, 0.0f, -3.1f};

} // namespace presentation::MenuStage
