#pragma once

// For the sources that read style sheets.

#include <algorithm>
#include <string_view>
#include <vector>

namespace engine::menu {

inline constexpr std::string_view Blanks = " \t\r\n";

/// Even when empty, it stays a part of `text`.
inline std::string_view Trimmed(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
    return text.substr(0, text.find_last_not_of(Blanks) + 1);
}

/// The trimmed parts between any of the separators; empty ones are left out.
inline std::vector<std::string_view> Split(std::string_view text, std::string_view separators = Blanks) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        const std::size_t end = std::min(text.find_first_of(separators), text.size());
        if (const std::string_view part = Trimmed(text.substr(0, end)); !part.empty()) parts.push_back(part);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

} // namespace engine::menu
