#pragma once

// For sources only.

#include <array>
#include <charconv>
#include <concepts>
#include <string>
#include <string_view>
#include <type_traits>

#include "base/EnumNames.h"

namespace base {

/// Numbers in their shortest decimal form, enumerations by name, identifiers as they print themselves.
template <typename T>
std::string ToText(const T& value) {
    if constexpr (std::is_convertible_v<const T&, std::string_view>) {
        return std::string(std::string_view(value));
    } else if constexpr (std::is_enum_v<T>) {
        return std::string(NameOf(value));
    } else if constexpr (std::is_arithmetic_v<T>) {
        char text[32];
        return {text, std::to_chars(text, text + sizeof text, value).ptr};
    } else {
        return value.ToString();
    }
}

/// The pattern with `{0}`, `{1}` and so on replaced by the arguments.
template <typename... Args>
std::string Format(std::string_view pattern, const Args&... args) {
    const std::array<std::string, sizeof...(Args)> texts{ToText(args)...};
    std::string result;
    while (!pattern.empty()) {
        const std::size_t brace = pattern.find('{');
        result += pattern.substr(0, brace);
        if (brace == std::string_view::npos) break;
        result += texts.at(static_cast<std::size_t>(pattern[brace + 1] - '0'));
        pattern.remove_prefix(brace + 3);
    }
    return result;
}

} // namespace base
