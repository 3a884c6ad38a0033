#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/text/TextService.h"
#include "engine/text/Typeface.h"

/// For the engine's own sources.
namespace engine {

/// A letter in its line. Distances are shares of the font size.
struct ShapedGlyph {
    const Typeface* Face = nullptr;
    GlyphEffects Effects;
    std::uint32_t Glyph = 0;
    /// The byte at which its characters begin. Letters that belong together share it.
    std::uint32_t From = 0;
    float Advance = 0.0f;
    // From the pen, upwards.
    float X = 0.0f;
    float Y = 0.0f;
    bool IsSpace = false;
};

/// The letters of a text without line breaks, in the fonts that have them.
std::vector<ShapedGlyph> Shape(std::string_view text, const TextStyle& style);

/// What `Shape` turns to for characters that a style's own font lacks.
std::vector<std::shared_ptr<Font>>& FallbackFonts();

} // namespace engine
