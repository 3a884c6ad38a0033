#pragma once

#include <array>
#include <cstddef>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace presentation {

/// The languages that the game speaks, and which of them suits a phone.
class PhoneLanguages {
public:
    /// In the order of the language list on screen.
    static constexpr std::array<std::string_view, 17> Released = {"en", "es", "pt-BR", "fr",      "de",     "it",
                                                                  "nl", "pl", "tr",    "ru",      "id",     "vi",
                                                                  "th", "ja", "ko",    "zh-Hans", "zh-Hant"};
    /// Those to translate into: all but English.
    static constexpr std::span<const std::string_view> Planned = std::span(Released).subspan<1>();

    /// The language's name in itself; a tag without one is its own name.
    static std::string NativeName(std::string_view locale);

    /// The player's choice when it is offered, else what suits the phone.
    static std::string Resolve(std::string_view chosen, const std::vector<std::string>& preferred,
                               std::span<const std::string_view> offered = Released);
    /// The first offered language that matches the phone's tags, best loved first; else English.
    static std::string Pick(const std::vector<std::string>& preferred,
                            std::span<const std::string_view> offered = Released);

    /// The subtag at an index ("br" for "pt-BR" and 1), or nothing.
    static std::string Part(std::string_view tag, std::size_t index);
    /// "Hans" or "Hant" for a Chinese tag.
    static std::string_view ChineseScript(std::string_view tag);
};

} // namespace presentation
