#pragma once

#include <cstdint>

namespace presentation {

/// What a loose ball can meet.
enum class BallSurface : std::int32_t { Floor = 0, Board = 1, Net = 2, Body = 3 };

} // namespace presentation
