#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace app {
struct PlayerPreferences;
} // namespace app

/// How the player likes to play: with chips, with swipes, or with both. Stored as a number.
namespace presentation::ControlStyles {

inline constexpr std::int32_t Both = 0;
inline constexpr std::int32_t Chips = 1;
inline constexpr std::int32_t Swipes = 2;
inline constexpr std::int32_t Recommended = Both;
/// As a choice lists them.
inline constexpr std::array InOrder{Chips, Both, Swipes};

constexpr bool IsValid(std::int32_t style) { return style >= Both && style <= Swipes; }
/// `Both` when the stored one is not valid.
std::int32_t Of(const app::PlayerPreferences& preferences);

constexpr bool AllowsChips(std::int32_t style) { return style != Swipes; }
constexpr bool AllowsSwipes(std::int32_t style) { return style != Chips; }

/// The same in every language.
std::string_view Name(std::int32_t style);
std::string Label(std::int32_t style);
std::string Summary(std::int32_t style);

} // namespace presentation::ControlStyles
