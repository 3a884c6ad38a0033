/*
 * Opens a font file and gives its measures, its glyph numbers and grey pictures of its glyphs.
 * FreeType draws and HarfBuzz shapes from the same bytes in `_file`, which therefore have to
 * outlive both. `Draw` is const but sets the size and the glyph slot of the shared face, so two
 * calls on one typeface must not overlap.
 */
#include "engine/text/Typeface.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H
#include <hb.h>

#include <algorithm>
#include <cmath>

#include "base/Errors.h"

namespace engine {

namespace {

constexpr int BoldWeight = 600;
/// Thicker by this share of the size.
constexpr float Thickening = 1.0f / 28.0f;
/// To the right for each step upwards, in 16.16.
constexpr FT_Fixed Slant = 0x3400;

FT_Library Library() {
    // If this throws, the static stays unmade and the next call tries again.
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) throw base::InvalidOperationError("Letters cannot be drawn");
        return made;
    }();
    return library;
}

// To 26.6 fixed point: 1.5 pixels become 96.
FT_Pos Fixed(float pixels) { return static_cast<FT_Pos>(std::lround(pixels * 64.0f)); }

} // namespace

Typeface::Typeface(const std::string& file) : _file(hb_blob_create_from_file_or_fail(file.c_str())) {
    unsigned int size = 0;
    const char* bytes = _file ? hb_blob_get_data(_file, &size) : nullptr;
    const auto* start = reinterpret_cast<const FT_Byte*>(bytes);
    if (!bytes || FT_New_Memory_Face(Library(), start, static_cast<FT_Long>(size), 0, &_face) != 0 ||
        !FT_IS_SCALABLE(_face)) {
        // The destructor does not run when a constructor throws, so what was opened is released
        // here.
        if (_face) FT_Done_Face(_face);
        hb_blob_destroy(_file);
        throw base::FormatError("Not a font: " + file);
    }
    _units = static_cast<float>(_face->units_per_EM);
    Ascent = static_cast<float>(_face->ascender) / _units;
    // FreeType counts the descender upwards, so it is mostly negative: -512 at 2048 units becomes
    // 0.25.
    Descent = -static_cast<float>(_face->descender) / _units;
    LineHeight = static_cast<float>(_face->height) / _units;
    const auto* weights = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(_face, FT_SFNT_OS2));
    IsBold = weights && weights->usWeightClass >= BoldWeight;
    IsItalic = _face->style_flags & FT_STYLE_FLAG_ITALIC;

    hb_face_t* face = hb_face_create(_file, 0);
    _shaper = hb_font_create(face);
    // The font holds its own reference to the face, so this one can go.
    hb_face_destroy(face);
}

Typeface::~Typeface() {
    hb_font_destroy(_shaper);
    // The face reads from the blob's memory and has to go first.
    FT_Done_Face(_face);
    hb_blob_destroy(_file);
}

std::uint32_t Typeface::GlyphOf(char32_t character) const { return FT_Get_Char_Index(_face, character); }

float Typeface::AdvanceOf(std::uint32_t glyph) const {
    return static_cast<float>(hb_font_get_glyph_h_advance(_shaper, glyph)) / _units;
}

GlyphPicture Typeface::Draw(std::uint32_t glyph, float size, float shift, GlyphEffects effects) const {
    GlyphPicture picture;
    // At 72 dots per inch a point is a pixel; a width of 0 takes the height's value.
    FT_Set_Char_Size(_face, 0, Fixed(size), 72, 72);
    if (FT_Load_Glyph(_face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return picture;
    FT_GlyphSlot slot = _face->glyph;
    if (slot->format != FT_GLYPH_FORMAT_OUTLINE) return picture;
    if (effects.Thick) FT_Outline_Embolden(&slot->outline, Fixed(size * Thickening));
    if (effects.Slanted) {
        // 0x3400 / 0x10000 is about 0.203, so a point 100 above the baseline moves 20.3 to the
        // right, and the baseline stays.
        const FT_Matrix slant{0x10000, Slant, 0, 0x10000};
        FT_Outline_Transform(&slot->outline, &slant);
    }
    FT_Outline_Translate(&slot->outline, Fixed(shift), 0);
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return picture;

    const FT_Bitmap& bitmap = slot->bitmap;
    picture = {slot->bitmap_left, slot->bitmap_top, static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), {}};
    picture.Cover.reserve(bitmap.width * bitmap.rows);
    for (unsigned int row = 0; row < bitmap.rows; ++row) {
        // `pitch` is the distance between rows and may differ from the width, so rows are copied
        // one by one without padding.
        const std::uint8_t* line = bitmap.buffer + static_cast<std::ptrdiff_t>(row) * bitmap.pitch;
        picture.Cover.insert(picture.Cover.end(), line, line + bitmap.width);
    }
    return picture;
}

} // namespace engine
