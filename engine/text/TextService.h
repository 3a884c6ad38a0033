#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/Rect.h"
#include "engine/text/Font.h"

namespace engine {

class Texture;

enum class TextAnchor : std::int32_t {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};

struct TextStyle {
    /// Null takes the default font.
    std::shared_ptr<Font> Face;
    /// Pixels as they are on the screen: letters are drawn for this size, and a matrix that enlarges them blurs them.
    float Size = 14.0f;
    /// Thickened, or slanted, where the face itself is not.
    bool Bold = false;
    bool Italic = false;
    TextAnchor Anchor = TextAnchor::UpperLeft;
    /// Breaks lines at the room's width.
    bool Wraps = false;
    /// Ends what does not fit with "…".
    bool Ellipsis = false;
    /// Pixels between two characters.
    float LetterSpacing = 0.0f;
    /// From line to line, as a share of the font's own.
    float LineSpacing = 1.0f;

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

/// A text ready to be drawn: pixels from the top left of its room.
struct TextLayout {
    struct Quad {
        Rect Place;
        /// In the page, from its bottom left.
        Rect Uv;
        std::uint32_t Page = 0;
    };
    struct Line {
        Rect Place;
        /// Bytes of the text.
        std::uint32_t From = 0;
        std::uint32_t To = 0;
    };

    /// Of the widest line, and of all lines together: whole pixels, in which the text fits.
    Vec2 Size;
    std::vector<Line> Lines;
    std::vector<Quad> Quads;
    std::vector<std::shared_ptr<Texture>> Pages;
};

/// Measures and shapes texts for GUI, menus and the world alike, so that measuring agrees with drawing to the pixel.
/// Results are kept: the same text, style and room cost one look-up.
class TextService {
public:
    /// A room of no width or height sets no limit there, and the text starts at its corner, centre or end.
    static std::shared_ptr<const TextLayout> Lay(std::string_view text, const TextStyle& style, Vec2 room = {});
    static Vec2 Measure(std::string_view text, const TextStyle& style, float width = 0.0f);

    /// Asked in this order for characters that a face lacks.
    static void SetFallbacks(std::vector<std::shared_ptr<Font>> fonts);
    /// What no line break makes narrower: the widest word.
    static float WidestWord(std::string_view text, const TextStyle& style);
    /// Characters that may not begin a line, those that may not end one, and the language whose words stay whole.
    static void SetLineRules(std::string_view leading, std::string_view following, std::string_view language = {});
    /// Draws the characters ahead of time.
    static void Warm(std::string_view characters, const TextStyle& style);
};

} // namespace engine
