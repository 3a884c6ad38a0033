#pragma once

#include <cstdint>

#include "base/Vec3.h"

namespace gameplay {

using base::Vec3;

/// `Near` plays on the half with Z < 0, `Far` on the other. Also the index into arrays of two.
enum class TeamSide : std::int32_t { Near = 0, Far = 1 };

constexpr TeamSide Opponent(TeamSide side) { return side == TeamSide::Near ? TeamSide::Far : TeamSide::Near; }

/// The sign of Z on that side's half.
constexpr float SignZ(TeamSide side) { return side == TeamSide::Near ? -1.0f : 1.0f; }

constexpr int Index(TeamSide side) { return static_cast<int>(side); }

} // namespace gameplay
