#pragma once

// For sources only.

#include <unicode/utf8.h>

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

/// The character at a byte of a UTF-8 text; `at` moves on to the next one. Bytes that are not UTF-8 read as U+FFFD.
inline char32_t NextCharacter(std::string_view text, std::uint32_t& at) {
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(text.data());
    const auto length = static_cast<std::int32_t>(text.size());
    auto index = static_cast<std::int32_t>(at);
    UChar32 character = 0;
    U8_NEXT_OR_FFFD(bytes, index, length, character);
    at = static_cast<std::uint32_t>(index);
    return static_cast<char32_t>(character);
}

inline std::u32string Characters(std::string_view text) {
    std::u32string characters;
    for (std::uint32_t at = 0; at < text.size();) characters += NextCharacter(text, at);
    return characters;
}

} // namespace engine
