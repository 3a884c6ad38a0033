/*
 * Checks one label's text for three faults and reports the first it meets, as a short reason
 * followed by the text. TextFault reduces rich text to plain, takes the label's resolved style at
 * the panel's scale, and then looks in turn for missing glyphs, for long runs of digits and, after
 * laying the text out at the label's width, for bad line breaks.
 */
#include "tools/menus/hand/TextFaults.h"

#include <unicode/uchar.h>

#include <algorithm>

#include "base/Text.h"
#include "base/ThaiMarks.h"
#include "engine/menu/Panel.h"
#include "engine/text/TextService.h"
#include "engine/text/TextShaper.h"
#include "presentation/widgets/PhoneFonts.h"

using namespace engine;
using presentation::PhoneFonts;

namespace {

// Glyph index 0 is what fonts keep for a character they lack.
bool LacksAGlyph(std::string_view text, const TextStyle& letters) {
    return std::ranges::any_of(Shape(base::PlainThai(text), letters),
                               [](const ShapedGlyph& glyph) { return glyph.Glyph == 0; });
}

bool HasUngroupedNumber(std::string_view text) {
    // A folder is called what it is called; its name may break behind each slash.
    if (text.find("/\u200B") != text.npos) return false;
    // Any other sign sets the run back to 0: "1,234" never gets past 3, while "1234" reaches 4 and
    // is reported.
    int digits = 0;
    return std::ranges::any_of(text,
                               [&](char sign) { return (digits = sign >= '0' && sign <= '9' ? digits + 1 : 0) > 3; });
}

bool IsIn(std::string_view set, char16_t unit) { return base::ToUtf16(set).find(unit) != std::string::npos; }

/// Chinese, Japanese and Thai have no spaces to break at.
bool IsOfAWord(char16_t unit) { return u_isalnum(unit) && (unit < 0x0E00 || unit >> 8 == 0x1E || unit >= 0xAC00); }

bool BreaksBadly(std::string_view text, const TextLayout& layout) {
    // The first line has no break before it, so the search begins at the second; the caller makes
    // sure that there is a first.
    return std::any_of(layout.Lines.begin() + 1, layout.Lines.end(), [&](const TextLayout::Line& line) {
        const char16_t last = base::ToUtf16(text.substr(0, line.From)).back();
        const char16_t next = base::ToUtf16(text.substr(line.From)).front();
        return last == u'\u2060' || next == u'\u2060' || IsIn(PhoneFonts::Leading, next) ||
               IsIn(PhoneFonts::Following, last) || (IsOfAWord(last) && IsOfAWord(next));
    });
}

} // namespace

std::optional<std::string> TextFault(const menu::Label& label) {
    if (label.Text().empty()) return {};
    const std::string text = label.IsRich() ? menu::RichText::Read(label.Text()).Plain : label.Text();
    const menu::Style& style = label.Resolved();
    const float scale = label.Panel()->Scale();
    TextStyle letters;
    letters.Face = style.Font;
    letters.Size = style.FontSize * scale;
    letters.LetterSpacing = style.LetterSpacing * scale;
    letters.Wraps = style.TextWraps;
    if (LacksAGlyph(text, letters)) return "no glyph: " + text;
    if (HasUngroupedNumber(text)) return "no group marks: " + text;
    const auto layout = TextService::Lay(text, letters, {label.TextBox().Width * scale, 0});
    if (!layout->Lines.empty() && BreaksBadly(text, *layout)) return "bad break: " + text;
    return {};
}
