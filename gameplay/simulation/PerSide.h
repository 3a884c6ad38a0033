/*
 * Keeps a value for each team side and lets code loop over both values or both sides.
 */
#pragma once

#include <array>

#include "gameplay/core/TeamSide.h"

namespace gameplay {

/// One value for each side of the net.
template <typename T>
struct PerSide {
    std::array<T, 2> Values{};

    // The enum's number is the index, so TeamSide may only hold 0 and 1.
    T& operator[](TeamSide side) { return Values[static_cast<std::size_t>(side)]; }
    const T& operator[](TeamSide side) const { return Values[static_cast<std::size_t>(side)]; }

    auto begin() { return Values.begin(); }
    auto end() { return Values.end(); }
    auto begin() const { return Values.begin(); }
    auto end() const { return Values.end(); }
};

inline constexpr std::array BothSides{TeamSide::Near, TeamSide::Far};

} // namespace gameplay
