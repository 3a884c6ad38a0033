/*
 * Splits an action prompt into its gesture and its action. The English prompt, made into a slug,
 * is the key of the translation, whose underscores enclose the gesture; without a translation the
 * English pattern decides. Looked-up texts are kept in HudTexts, and the parts are views, so they
 * must not outlive those texts or the prompt.
 */
#include "presentation/hud/panels/PromptWords.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <array>

#include "base/Text.h"
#include "presentation/hud/skin/HudTexts.h"

namespace presentation {

namespace {

constexpr std::string_view To = " TO ";
constexpr std::string_view Dot = " · ";
constexpr std::array<std::string_view, 4> LeadingActions{"SET · ", "SET / TIP · ", "BLOCK · ", "SEND OVER · "};

/// Empty when the tables have none.
std::string_view Translated(const HudTexts& texts, std::string_view prompt) {
    return texts.Kept({"Prompt", prompt},
                      [&] { return Loc::TOr("hint.prompt." + PromptWords::LowerSlug(prompt), {}); });
}

// Decodes UTF-8, so that letters of other scripts count, while spaces and punctuation do not.
bool HasLetter(std::string_view text) {
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(text.data());
    for (std::size_t at = 0; at < text.size();) {
        UChar32 character = 0;
        U8_NEXT(bytes, at, text.size(), character);
        if (u_isalpha(character)) return true;
    }
    return false;
}

// "SWIPE TO SERVE" gives the gesture "SWIPE TO" and the action "SERVE". "BLOCK · HOLD" gives
// "HOLD" and "BLOCK", action first.
PromptWords::Parts SplitEnglish(std::string_view prompt) {
    if (const std::size_t to = prompt.find(To); to != prompt.npos)
        return {prompt.substr(0, to + To.size() - 1), prompt.substr(to + To.size())};
    if (std::ranges::none_of(LeadingActions, [&](auto action) { return prompt.starts_with(action); }))
        return {{}, prompt};
    const std::size_t dot = prompt.find(Dot);
    return {prompt.substr(dot + Dot.size()), prompt.substr(0, dot), true};
}

} // namespace

std::string PromptWords::LowerSlug(std::string_view english) { return base::Lower(Loc::Slug(english)); }

PromptWords::Parts PromptWords::Split(const HudTexts& texts, std::string_view prompt) {
    const std::string_view words = Translated(texts, prompt);
    if (words.empty()) return SplitEnglish(prompt);
    const std::size_t opens = words.find('_');
    const std::size_t closes = opens == words.npos ? opens : words.find('_', opens + 1);
    // Without a pair of marks the whole line becomes the action and the gesture stays empty.
    if (closes == words.npos) return {{}, Line(texts, prompt)};
    const std::string_view before = words.substr(0, opens);
    // The words on both sides of the gesture form the action. It goes first only if a letter
    // stands before the gesture.
    return {base::Trim(words.substr(opens + 1, closes - opens - 1)),
            base::Trim(texts.Joined({before, words.substr(closes + 1)})), HasLetter(before)};
}

std::string_view PromptWords::Line(const HudTexts& texts, std::string_view prompt) {
    return texts.Kept({"Prompt line", prompt}, [&] {
        std::string words(Translated(texts, prompt));
        if (words.empty()) return std::string(prompt);
        std::erase(words, '_');
        return words;
    });
}

std::string_view PromptWords::Direction(const HudTexts& texts, std::string_view direction) {
    return texts.Kept({"Direction", direction},
                      [&] { return Loc::TOr("hint.direction." + LowerSlug(direction), direction); });
}

} // namespace presentation
