#pragma once

// For sources only: each use builds a table of names at compile time.

#include <array>
#include <cstddef>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>

/// The names of an enumeration's values, as they stand in the code.
namespace base {

/// Values from 0 to below this are known. A longer enumeration states its own.
template <typename E>
inline constexpr std::size_t EnumRange = 64;

namespace enum_names {

/// Empty when the enumeration does not name that value.
template <auto Value>
constexpr std::string_view Find() {
    // "... [with auto Value = gameplay::TeamSide::Near; ...]", or "(gameplay::TeamSide)7" where there is no name.
    const std::string_view text = __PRETTY_FUNCTION__;
    const std::size_t start = text.find("Value = ") + 8;
    const std::string_view value = text.substr(start, text.find_first_of(";]", start) - start);
    return value.front() == '(' ? std::string_view{} : value.substr(value.rfind(':') + 1);
}

template <typename E, std::size_t... I>
constexpr std::array<std::string_view, sizeof...(I)> All(std::index_sequence<I...>) {
    return {Find<static_cast<E>(I)>()...};
}

template <typename E>
inline constexpr auto Names = All<E>(std::make_index_sequence<EnumRange<E>>());

} // namespace enum_names

/// Empty when there is no such value.
template <typename E>
requires std::is_enum_v<E>
constexpr std::string_view NameOf(E value) {
    const auto index = static_cast<std::size_t>(value);
    return index < EnumRange<E> ? enum_names::Names<E>[index] : std::string_view{};
}

/// Whether the enumeration has that value. Ask before using one that was read from a file.
template <typename E>
requires std::is_enum_v<E>
constexpr bool IsDefined(E value) { return !NameOf(value).empty(); }

/// The value of exactly that name.
template <typename E>
requires std::is_enum_v<E>
constexpr std::optional<E> FromName(std::string_view name) {
    for (std::size_t i = 0; i < EnumRange<E> && !name.empty(); ++i)
        if (enum_names::Names<E>[i] == name) return static_cast<E>(i);
    return std::nullopt;
}

} // namespace base
