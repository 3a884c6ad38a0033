#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Math.h"
#include "engine/core/Notice.h"

namespace engine {

class Material;
class Texture;
class Typeface;

/// One typeface, from a font file. Shared and kept for the life of the program. Characters it lacks come from the
/// fallback fonts of `TextService`, except in `GlyphOf`. A font "Name-Regular" or "Name" is drawn bold with
/// "Name-Bold", where there is one.
class Font {
public:
    /// Relative to the pen on the baseline, upwards, in pixels of the asked size.
    struct Glyph {
        float Left = 0.0f;
        float Right = 0.0f;
        float Bottom = 0.0f;
        float Top = 0.0f;
        float Advance = 0.0f;
        // Corners in the atlas.
        Vec2 BottomLeft, BottomRight, TopLeft, TopRight;
    };

    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    /// By resource path ("Fonts/Barlow-Regular"); null when missing.
    static std::shared_ptr<Font> Find(std::string_view path);
    /// What is drawn with where nothing else is named; null when missing.
    static const std::shared_ptr<Font>& Default();

    const std::string& Name() const;
    /// Pixels above and below the baseline (both positive), and from line to line, at a size.
    float Ascent(float size) const;
    float Descent(float size) const;
    float LineHeight(float size) const;

    // Single glyphs, for meshes that are made of letters.
    /// Puts the glyphs into the atlas; may rebuild it.
    void Prepare(std::string_view text, int size);
    /// Nothing when the font lacks the character.
    std::optional<Glyph> GlyphOf(char32_t character, int size);
    const std::shared_ptr<Texture>& Atlas();
    /// Shows the atlas in the vertex colours, over everything nearer.
    const std::shared_ptr<engine::Material>& Material();
    /// The atlas was replaced: glyphs asked for earlier lie elsewhere now.
    static Notice<Font&>& Rebuilt();

    // For the engine's own sources.
    const Typeface& Face() const { return *_face; }
    /// The same letters in bold, or null.
    const Font* Bold() const;

private:
    friend class Resources;

    struct Letters;

    Font(std::string path, std::unique_ptr<Typeface> face);
    /// Raises `base::FormatError` when the file holds no font.
    static std::shared_ptr<Font> Open(std::string path, const std::string& file);

    Letters& Own();
    void Prepare(std::u32string_view characters, int size);

    std::string _path;
    std::string _name;
    std::unique_ptr<Typeface> _face;
    std::unique_ptr<Letters> _letters;
};

} // namespace engine
