/*
 * Selects fonts and line-break rules by language. The script table gives an order of fallback
 * names, `Asset` turns these into fonts that it keeps, and `UseFallbacks` hands them to the text
 * service. `Use` does this before warming letters, so that they are looked up in the new fonts.
 * `Face` goes by the language that `Loc` has in use, so that must be set beforehand, while the
 * other methods take the locale as an argument.
 */
#include "presentation/widgets/PhoneFonts.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <map>
#include <set>
#include <vector>

#include "base/Text.h"
#include "engine/menu/Panel.h"
#include "engine/platform/Resources.h"
#include "engine/text/TextService.h"
#include "presentation/text/Loc.h"

using engine::Font;
using engine::TextService;

namespace presentation {
namespace {

struct Script {
    std::string_view Locale;
    std::string_view FaceSuffix;
    std::vector<std::string_view> Order;
};

const Script& ScriptOf(std::string_view locale) {
    using F = PhoneFonts;
    // Locales must match exactly; "ja-JP" would get `other`. The order matters because Chinese,
    // Japanese and Korean fonts share code points but draw them differently, and the first font
    // that has a letter wins. The tables are static, so the spans from `Order` stay valid.
    static const Script scripts[] = {
        {"ja", "", {F::Japanese, F::Chinese, F::Korean, F::General, F::Thai}},
        {"ko", "", {F::Korean, F::Japanese, F::Chinese, F::General, F::Thai}},
        {"zh-Hans", "-zh", {F::Chinese, F::Japanese, F::Korean, F::General, F::Thai}},
        {"zh-Hant", "-hant", {F::TraditionalChinese, F::Chinese, F::Japanese, F::Korean, F::General, F::Thai}},
        {"th", "-th", {F::Thai, F::General, F::Japanese, F::Chinese, F::Korean}},
    };
    static const Script other{"", "", {F::General, F::Japanese, F::Chinese, F::Korean, F::Thai}};
    const Script* found = std::ranges::find(scripts, locale, &Script::Locale);
    return found != std::end(scripts) ? *found : other;
}

// The scale is read after arranging the panel, and letters are warmed at the scaled size, not the
// style's own.
void Warm(engine::menu::Panel& panel, std::string_view letters) {
    panel.Arrange();
    engine::TextStyle style;
    style.Size *= panel.Scale();
    TextService::Warm(letters, style);
}

} // namespace

std::span<const std::string_view> PhoneFonts::Order(std::string_view locale) { return ScriptOf(locale).Order; }

std::shared_ptr<Font> PhoneFonts::Face(std::string_view name) {
    const std::string path = "Fonts/" + std::string(name);
    // For "th", "Fonts/BarlowCondensed-Bold-th" is tried before "Fonts/BarlowCondensed-Bold".
    const auto version = Font::Find(path + std::string(ScriptOf(Loc::Locale()).FaceSuffix));
    return version ? version : Font::Find(path);
}

void PhoneFonts::UseFallbacks(std::string_view locale) {
    std::vector<std::shared_ptr<Font>> fonts;
    for (const std::string_view name : Order(locale))
        if (auto font = Asset(name)) fonts.push_back(std::move(font));
    TextService::SetLineRules(Leading, Following, locale);
    TextService::SetFallbacks(std::move(fonts));
}

void PhoneFonts::Use(engine::menu::Panel& panel, std::string_view locale) {
    UseFallbacks(locale);
    Warm(panel, Letters(locale));
}

std::shared_ptr<Font> PhoneFonts::Asset(std::string_view name) {
    // Never freed, so no font is destroyed through this map at exit. A failed lookup stays in it
    // as null, which is why it is neither repeated nor reported again.
    static auto& assets = *new std::map<std::string, std::shared_ptr<Font>>;
    const auto [entry, isNew] = assets.try_emplace("Fonts/Noto/" + std::string(name));
    auto& [path, font] = *entry;
    if (isNew) font = Font::Find(path);
    if (isNew && !font) engine::Log::Warning("[Brimvale] Fallback font missing: " + path);
    return font;
}

std::string PhoneFonts::Letters(std::string_view locale) {
    const auto table = engine::Resources::Load<const std::string>("Text/" + std::string(locale));
    if (!table) return {};
    // The set removes repeats and sorts: "é, É, é" becomes "Éé". Characters written as surrogate
    // pairs are left out, and so are not warmed.
    std::set<char16_t> letters;
    for (const char16_t unit : base::ToUtf16(*table))
        if (unit > 0x7F && !U_IS_SURROGATE(unit) && !u_isUWhiteSpace(unit)) letters.insert(unit);
    return base::ToUtf8(std::u16string(letters.begin(), letters.end()));
}

} // namespace presentation
