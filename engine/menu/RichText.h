#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine::menu {

/// A text with its tags `<u>`, `<s>` and `<nobr>` taken out. Anything else in brackets is text.
struct RichText {
    /// A line under or through some bytes of `Plain`.
    struct Stroke {
        std::uint32_t From = 0;
        std::uint32_t To = 0;
        bool IsThrough = false;
    };

    /// With word joiners where it may not break.
    std::string Plain;
    std::vector<Stroke> Strokes;

    static RichText Read(std::string_view text);
};

} // namespace engine::menu
