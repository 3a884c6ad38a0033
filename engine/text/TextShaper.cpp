/*
 * Splits a text into stretches that one font can draw and has HarfBuzz turn each into glyphs,
 * measured in shares of the font size. `Shape` walks through the characters and asks `PenCase` for
 * a pen; when the pen changes, `ShapeRun` adds the stretch behind it, and the last one follows
 * after the loop. Glyphs keep byte positions in the whole text, which lets the typesetter cut
 * lines without shaping again. The fallback fonts are shared by the whole program.
 */
#include "engine/text/TextShaper.h"

#include <hb.h>
#include <unicode/uchar.h>
#include <unicode/uscript.h>

#include <optional>

#include "engine/text/Characters.h"

namespace engine {

namespace {

struct Pen {
    const Typeface* Face = nullptr;
    GlyphEffects Effects;

    // Glyph 0 is the sign for a missing character.
    bool Has(char32_t character) const { return Face && Face->GlyphOf(character) != 0; }
    friend bool operator==(const Pen&, const Pen&) = default;
};

/// Finds for each character the font that draws it.
class PenCase {
public:
    // A font that is bold or italic itself counts like the style's wish, so fallback fonts are
    // made to match it.
    PenCase(const Font& font, const TextStyle& style)
        : _bold(style.Bold || font.Face().IsBold), _italic(style.Italic || font.Face().IsItalic), _own(PenOf(font)) {}

    Pen For(char32_t character, const std::optional<Pen>& before) const {
        // Invisible characters stay with the pen before them even if its font lacks them, so they
        // do not split a stretch. Shared signs stay only if that font has them, and ASCII goes
        // straight to the style's own font.
        if (before && character >= 0x80 && (IsInvisible(character) || (IsShared(character) && before->Has(character))))
            return *before;
        if (_own.Has(character)) return _own;
        for (const auto& font : FallbackFonts())
            if (font && font->Face().GlyphOf(character)) return PenOf(*font);
        // No font has the character, so the own font shows its sign for a missing one.
        return _own;
    }

    /// Where the style's own font is narrow, its spaces would not part figures from the wide letters of another.
    Pen ForSpace(char32_t before, char32_t after) const {
        for (const char32_t neighbour : {before, after}) {
            // A neighbour that many scripts share says nothing about the font and counts as the
            // own one.
            const Pen pen = IsShared(neighbour) ? _own : For(neighbour, {});
            if (pen != _own && pen.Has(U' ')) return pen;
        }
        return _own;
    }

private:
    Pen PenOf(const Font& font) const {
        // A real bold font comes first; thickening is left for when there is none or its face is
        // not bold.
        const Font* bold = _bold && !font.Face().IsBold ? font.Bold() : nullptr;
        const Typeface& face = (bold ? *bold : font).Face();
        return {&face, {_bold && !face.IsBold, _italic && !face.IsItalic}};
    }

    static bool IsInvisible(char32_t character) {
        return u_hasBinaryProperty(static_cast<UChar32>(character), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
    }

    /// Marks, and signs that many scripts use. They look as the letters before them: a Chinese quotation mark is not an
    /// English one.
    static bool IsShared(char32_t character) {
        UErrorCode error = U_ZERO_ERROR;
        const UScriptCode script = uscript_getScript(static_cast<UChar32>(character), &error);
        return script == USCRIPT_COMMON || script == USCRIPT_INHERITED;
    }

    // Both stand before `_own`, because members are initialised in this order and `PenOf` reads
    // them to make it.
    bool _bold;
    bool _italic;
    Pen _own;
};

/// Adds the letters of one stretch of text that one font draws.
void ShapeRun(std::string_view text, std::uint32_t from, std::uint32_t to, const Pen& pen, bool joins,
              std::vector<ShapedGlyph>& glyphs) {
    // One buffer serves each call, so two calls must not overlap.
    static hb_buffer_t* const buffer = hb_buffer_create();
    static const hb_language_t language = hb_language_from_string("en", -1);
    hb_buffer_clear_contents(buffer);
    // The buffer gets the whole text and a range in it: HarfBuzz sees the neighbours of the
    // stretch, and clusters count bytes from the start of the text.
    hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), from, static_cast<int>(to - from));
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_set_language(buffer, language);
    hb_buffer_guess_segment_properties(buffer);
    // Letters that are set apart cannot share one glyph.
    const hb_feature_t apart[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END},
                                  {HB_TAG('c', 'l', 'i', 'g'), 0, 0, HB_FEATURE_GLOBAL_END}};
    hb_shape(pen.Face->Shaper(), buffer, apart, joins ? 0 : 2);

    unsigned int count = 0;
    const hb_glyph_info_t* letters = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    // HarfBuzz scales a new font to the units of its face: an advance of 1024 at 2048 units
    // becomes 0.5.
    const float unit = 1.0f / pen.Face->Units();
    for (unsigned int i = 0; i < count; ++i) {
        std::uint32_t at = letters[i].cluster;
        const char32_t character = NextCharacter(text, at);
        // After shaping, `codepoint` holds the number of a glyph, not a character.
        glyphs.push_back({pen.Face, pen.Effects, letters[i].codepoint, letters[i].cluster,
                          static_cast<float>(places[i].x_advance) * unit, static_cast<float>(places[i].x_offset) * unit,
                          static_cast<float>(places[i].y_offset) * unit,
                          u_isUWhiteSpace(static_cast<UChar32>(character)) != 0});
    }
}

} // namespace

// Change it through `TextService::SetFallbacks`, which also forgets the texts shaped with the old
// list.
std::vector<std::shared_ptr<Font>>& FallbackFonts() {
    static auto& fonts = *new std::vector<std::shared_ptr<Font>>;
    return fonts;
}

std::vector<ShapedGlyph> Shape(std::string_view text, const TextStyle& style) {
    std::vector<ShapedGlyph> glyphs;
    const Font* font = (style.Face ? style.Face : Font::Default()).get();
    if (!font) return glyphs;
    const PenCase pens(*font, style);
    std::optional<Pen> pen;
    std::uint32_t from = 0;
    char32_t before = U' ';
    for (std::uint32_t at = 0; at < text.size();) {
        const std::uint32_t here = at;
        const char32_t character = NextCharacter(text, at);
        std::uint32_t ahead = at;
        // Looks ahead with a copy of the position, so the next character is still visited. A space
        // at the very end has no neighbour to part and goes the usual way.
        const Pen next = character == U' ' && at < text.size() ? pens.ForSpace(before, NextCharacter(text, ahead))
                                                               : pens.For(character, pen);
        before = character;
        // If the own font lacks the last sign of "ab漢", bytes 0 to 2 are shaped here and bytes 2
        // to 5 after the loop.
        if (pen && next != *pen) {
            ShapeRun(text, from, here, *pen, style.LetterSpacing == 0.0f, glyphs);
            from = here;
        }
        pen = next;
    }
    if (pen) ShapeRun(text, from, static_cast<std::uint32_t>(text.size()), *pen, style.LetterSpacing == 0.0f, glyphs);
    return glyphs;
}

} // namespace engine
