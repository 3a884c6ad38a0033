#pragma once

#include <string>
#include <string_view>

namespace presentation {

class HudTexts;

/// The action pill's words in the player's language, from the English prompt. A translation marks its gesture with
/// underscores: "_SWIPE TO_ SERVE".
namespace PromptWords {

struct Parts {
    /// May be empty.
    std::string_view Gesture;
    std::string_view Action;
    bool ActionFirst = false;
};

/// English words as the end of a key: "TAP ON GREEN" becomes "tap-on-green".
std::string LowerSlug(std::string_view english);

Parts Split(const HudTexts& texts, std::string_view prompt);
/// Without the marks.
std::string_view Line(const HudTexts& texts, std::string_view prompt);
/// For "LINE", "LEFT" and the like.
std::string_view Direction(const HudTexts& texts, std::string_view direction);

} // namespace PromptWords
} // namespace presentation
