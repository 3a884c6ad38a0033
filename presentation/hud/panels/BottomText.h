#pragma once

#include <string_view>

namespace presentation {

class HudState;
class HudTexts;

/// How the match stands, for the foot of the screen. In the player's language; either may be empty.
struct BottomText {
    static BottomText Of(const HudState& state, const HudTexts& texts);

    std::string_view Title;
    std::string_view Line{};
};

} // namespace presentation
