#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct FT_FaceRec_;
struct hb_blob_t;
struct hb_font_t;

namespace engine {

/// How much of each pixel a letter covers, rows from the top.
struct GlyphPicture {
    /// From the pen on the baseline to the upper left corner: pixels to the right, and upwards.
    int Left = 0;
    int Top = 0;
    int Width = 0;
    int Height = 0;
    std::vector<std::uint8_t> Cover;
};

/// What a font does not have by itself.
struct GlyphEffects {
    bool Thick = false;
    bool Slanted = false;

    friend bool operator==(const GlyphEffects&, const GlyphEffects&) = default;
};

/// The letters of one font file; for the engine's own sources. Distances are shares of the font size.
class Typeface {
public:
    /// Raises `base::FormatError` when the file holds no font.
    explicit Typeface(const std::string& file);
    ~Typeface();
    Typeface(const Typeface&) = delete;
    Typeface& operator=(const Typeface&) = delete;

    float Ascent = 0.0f;
    float Descent = 0.0f;
    float LineHeight = 0.0f;
    bool IsBold = false;
    bool IsItalic = false;

    /// 0 when the font lacks the character.
    std::uint32_t GlyphOf(char32_t character) const;
    float AdvanceOf(std::uint32_t glyph) const;
    /// `shift` moves the letter to the right, by less than a pixel.
    GlyphPicture Draw(std::uint32_t glyph, float size, float shift = 0.0f, GlyphEffects effects = {}) const;

    /// Counts in `Units` to the font size.
    hb_font_t* Shaper() const { return _shaper; }
    float Units() const { return _units; }

private:
    hb_blob_t* _file = nullptr;
    FT_FaceRec_* _face = nullptr;
    hb_font_t* _shaper = nullptr;
    float _units = 1000.0f;
};

} // namespace engine
