/*
 * Turns a name into a small coverage texture that can be printed on cloth. A request is trimmed,
 * put in capitals and looked up by font and text; on a miss its letters are drawn into one line of
 * bytes, squeezed if that is too wide, and handed to a texture. An empty line or print is the
 * sign, passed from step to step, that there is nothing to show. Finished prints stay in a static
 * map that has no lock, so requests must keep to one thread.
 */
#include "presentation/imported_athlete/dressing/JerseyName.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "base/Text.h"
#include "engine/text/Characters.h"
#include "engine/text/Font.h"
#include "engine/text/Typeface.h"
#include "presentation/text/Loc.h"

namespace presentation::JerseyName {
namespace {

// Shares of the font's size.
constexpr float UsualCapHeight = 0.7f;
constexpr float BlankWidth = 0.3f;
/// Above and below capitals, as a share of their height.
constexpr float Margin = 0.08f;

struct Line {
    int Width = 0;
    /// Rows from the bottom.
    std::vector<std::uint8_t> Cover;
};

float CapHeight(const engine::Typeface& face) {
    const std::uint32_t x = face.GlyphOf(U'X');
    return x ? static_cast<float>(face.Draw(x, 100.0f).Top) / 100.0f : UsualCapHeight;
}

/// Without letters that the font has, the line is empty.
Line Written(const engine::Typeface& face, std::string_view text) {
    // Chosen so that a capital and its two margins fill the height. With a cap height of 0.7 the
    // size is 64 / (0.7 * 1.16), about 78.8: capitals are some 55 pixels tall, and the baseline
    // lies 4 rows above the bottom.
    const float size = static_cast<float>(Height) / (CapHeight(face) * (1.0f + 2.0f * Margin));
    const int baseline = static_cast<int>(std::lround(Margin * CapHeight(face) * size));
    const std::u32string characters = engine::Characters(text);
    float length = 0.0f;
    bool hasLetters = false;
    for (const char32_t character : characters) {
        const std::uint32_t glyph = face.GlyphOf(character);
        // A space may have a glyph of its own, so it does not count as a letter.
        hasLetters |= glyph && character != U' ';
        length += (glyph ? face.AdvanceOf(glyph) : BlankWidth) * size;
    }
    if (!hasLetters) return {};

    Line line{std::max(static_cast<int>(std::ceil(length)), 1), {}};
    line.Cover.resize(static_cast<std::size_t>(line.Width * Height));
    float pen = 0.0f;
    for (const char32_t character : characters) {
        const std::uint32_t glyph = face.GlyphOf(character);
        if (!glyph) {
            pen += BlankWidth * size;
            continue;
        }
        // The fraction of the pen goes into the drawing and its whole part into the place below,
        // so that spacing is not rounded letter by letter.
        const engine::GlyphPicture letter = face.Draw(glyph, size, pen - std::floor(pen));
        for (int row = 0; row < letter.Height; ++row)
            for (int column = 0; column < letter.Width; ++column) {
                const int x = static_cast<int>(pen) + letter.Left + column, y = baseline + letter.Top - 1 - row;
                if (x < 0 || x >= line.Width || y < 0 || y >= Height) continue;
                auto& cover = line.Cover[static_cast<std::size_t>(y * line.Width + x)];
                // Boxes of neighbouring letters can overlap; the greater cover keeps an empty
                // corner of one from erasing the other.
                cover = std::max(cover, letter.Cover[static_cast<std::size_t>(row * letter.Width + column)]);
            }
        pen += face.AdvanceOf(glyph) * size;
    }
    return line;
}

/// Long names are squeezed into the widest print.
Line Squeezed(const Line& line) {
    if (line.Width <= MaxWidth) return line;
    Line narrow{MaxWidth, std::vector<std::uint8_t>(static_cast<std::size_t>(MaxWidth * Height))};
    for (int y = 0; y < Height; ++y)
        for (int x = 0; x < MaxWidth; ++x) {
            // From a width of 1000, column 1 averages the old columns 1 and 2, since 1000 / 512 =
            // 1 and 2000 / 512 = 3. The line is wider than the print here, so the span holds at
            // least one column and the division never meets zero.
            const int from = x * line.Width / MaxWidth, to = (x + 1) * line.Width / MaxWidth;
            int sum = 0;
            for (int i = from; i < to; ++i) sum += line.Cover[static_cast<std::size_t>(y * line.Width + i)];
            narrow.Cover[static_cast<std::size_t>(y * MaxWidth + x)] = static_cast<std::uint8_t>(sum / (to - from));
        }
    return narrow;
}

Print Make(const std::string& text, std::string_view fontPath) {
    const auto font = engine::Font::Find(fontPath);
    if (!font) return {};
    const Line line = Squeezed(Written(font->Face(), text));
    if (line.Width == 0) return {};
    engine::TextureOptions options;
    options.Wrap = engine::TextureWrap::Clamp;
    auto letters = std::make_shared<engine::Texture>(line.Width, Height, line.Cover, options);
    letters->Name = "Jersey name " + text;
    return {letters, static_cast<float>(line.Width) / static_cast<float>(Height)};
}

} // namespace

std::optional<std::string> LastName(std::string_view name) {
    const std::string_view trimmed = base::Trim(name);
    if (trimmed.empty()) return std::nullopt;
    // Without a space, rfind gives npos, and npos + 1 wraps to 0: the whole name is returned.
    return std::string(trimmed.substr(trimmed.rfind(' ') + 1));
}

Print For(std::string_view name, std::string_view font) {
    // Allocated once and never destroyed, so the textures it holds are not released while statics
    // are torn down.
    static auto& made = *new std::map<std::string, Print>;
    const std::string text = Loc::UpperName(base::Trim(name));
    if (text.empty()) return {};
    const std::string key = std::string(font) + "|" + text;
    if (const auto known = made.find(key); known != made.end()) return known->second;
    const Print print = Make(text, font);
    // A print without letters is not remembered, so the next request tries the font again.
    return print.Letters ? made[key] = print : print;
}

} // namespace presentation::JerseyName
