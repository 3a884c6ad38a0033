#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace engine {
class Font;
}
namespace engine::menu {
class Panel;
}

namespace presentation {

/// The fonts that make every language drawable.
class PhoneFonts {
public:
    static constexpr std::string_view General = "NotoSans-General";
    static constexpr std::string_view Japanese = "NotoSansJP";
    static constexpr std::string_view Korean = "NotoSansKR";
    static constexpr std::string_view Chinese = "NotoSansSC";
    static constexpr std::string_view Thai = "NotoSansThai";
    static constexpr std::string_view TraditionalChinese = "NotoSansTC";

    /// No line begins with one of these.
    static constexpr std::string_view Leading =
        ")]}）］｝〕〉》」』】〙〗〟’”｠»ヽヾーァィゥェォッャュョヮヵヶぁぃぅぇぉっゃゅょゎゕゖ"
        "ㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ々〻‐゠–〜～？！?!‼⁇⁈⁉・、：；，。．:;,.%％";
    /// No line ends with one of these.
    static constexpr std::string_view Following = "([{（［｛〔〈《「『【〘〖〝‘“｟«";

    /// The fonts that are asked for letters which a face lacks, the language's own script first.
    static std::span<const std::string_view> Order(std::string_view locale);
    /// A display face ("BarlowCondensed-Bold"), in its version for the language in use where there is one; null when
    /// missing.
    static std::shared_ptr<engine::Font> Face(std::string_view name);

    /// Gives all text the language's fallbacks and the rules for line breaks.
    static void UseFallbacks(std::string_view locale);
    /// `UseFallbacks`, and draws the language's letters ahead of time for the panel's running text.
    static void Use(engine::menu::Panel& panel, std::string_view locale);
    /// A fallback font; a missing one is null, with one warning.
    static std::shared_ptr<engine::Font> Asset(std::string_view name);
    /// Each letter beyond ASCII in the language's table, once.
    static std::string Letters(std::string_view locale);
};

} // namespace presentation
