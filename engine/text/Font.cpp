/*
 * Turns characters into glyph metrics and places in one atlas, keyed by character and pixel size,
 * for meshes made of letters. `Prepare` draws what is not yet known; when the page is full it lets
 * `Letters::Grow` start a larger one and draw the known glyphs again. Corners read before that are
 * stale, so `Rebuilt` is raised once the material shows the new page. `GlyphOf` goes through
 * `Prepare` first, so asking for a glyph can also rebuild the atlas.
 */
#include "engine/text/Font.h"

#include <map>

#include "engine/platform/Resources.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/text/Characters.h"
#include "engine/text/GlyphPage.h"
#include "engine/text/Typeface.h"

namespace engine {

namespace {

constexpr int FirstAtlas = 256;
constexpr int LargestAtlas = 4096;

} // namespace

/// The font's own atlas.
struct Font::Letters {
    using Key = std::pair<char32_t, int>;

    GlyphPage Page{FirstAtlas};
    /// By character and size; nothing for what the font lacks.
    std::map<Key, std::optional<Glyph>> Known;
    std::shared_ptr<engine::Material> Look;

    /// False when the page is full.
    bool Add(const Typeface& face, const Key& key);
    void Grow(const Typeface& face);
};

bool Font::Letters::Add(const Typeface& face, const Key& key) {
    const auto size = static_cast<float>(key.second);
    const std::uint32_t number = face.GlyphOf(key.first);
    // Number 0 means the font lacks the character. The empty entry counts as known, so it is not
    // looked up again.
    if (!number) {
        Known[key] = std::nullopt;
        return true;
    }
    const GlyphPicture picture = face.Draw(number, size);
    const auto place = Page.Add(picture);
    // At the largest size a letter without room is still stored, with its metrics but with all
    // corners at zero. Returning false there would keep `Prepare` and `Grow` looping.
    if (!place && Page.Size() < LargestAtlas) return false;
    const auto left = static_cast<float>(picture.Left), top = static_cast<float>(picture.Top);
    const Rect uv = place.value_or(Rect{});
    Known[key] = Glyph{left,
                       left + static_cast<float>(picture.Width),
                       top - static_cast<float>(picture.Height),
                       top,
                       face.AdvanceOf(number) * size,
                       {uv.X, uv.Y},
                       {uv.XMax(), uv.Y},
                       {uv.X, uv.YMax()},
                       {uv.XMax(), uv.YMax()}};
    return true;
}

void Font::Letters::Grow(const Typeface& face) {
    for (bool fits = false; !fits;) {
        // Doubles from 256 up to 4096 at most, because `Add` returns false only below that size.
        Page = GlyphPage(Page.Size() * 2);
        fits = true;
        // `Add` overwrites entries that exist already, so the map keeps its nodes while it is
        // walked. After the first failure the rest is skipped and the next round places all of
        // them anew.
        for (const auto& [key, glyph] : Known) fits = fits && Add(face, key);
    }
}

Font::Font(std::string path, std::unique_ptr<Typeface> face)
    : _path(std::move(path)), _name(_path.substr(_path.rfind('/') + 1)), _face(std::move(face)) {}

Font::~Font() = default;

std::shared_ptr<Font> Font::Open(std::string path, const std::string& file) {
    return std::shared_ptr<Font>(new Font(std::move(path), std::make_unique<Typeface>(file)));
}

std::shared_ptr<Font> Font::Find(std::string_view path) { return Resources::Load<Font>(path); }

const std::shared_ptr<Font>& Font::Default() {
    // Looked up once, so a missing font stays null. The pointer is left on the heap and not
    // destroyed at exit.
    static auto& font = *new std::shared_ptr<Font>(Find("Fonts/Barlow-Regular"));
    return font;
}

const Font* Font::Bold() const {
    constexpr std::string_view regular = "-Regular";
    const std::string_view path = _path;
    const std::string_view family = path.ends_with(regular) ? path.substr(0, path.size() - regular.size()) : path;
    // "Fonts/Barlow-Regular" becomes "Fonts/Barlow-Bold". The bare pointer relies on fonts being
    // kept for the life of the program.
    return Find(std::string(family) + "-Bold").get();
}

const std::string& Font::Name() const { return _name; }
float Font::Ascent(float size) const { return _face->Ascent * size; }
float Font::Descent(float size) const { return _face->Descent * size; }
float Font::LineHeight(float size) const { return _face->LineHeight * size; }

Font::Letters& Font::Own() {
    if (!_letters) _letters = std::make_unique<Letters>();
    return *_letters;
}

void Font::Prepare(std::string_view text, int size) { Prepare(Characters(text), size); }

void Font::Prepare(std::u32string_view characters, int size) {
    Letters& own = Own();
    bool grew = false;
    for (const char32_t character : characters) {
        const Letters::Key key{character, size};
        // `Grow` places only the known glyphs, so the new one is tried again afterwards, and the
        // page may double more than once.
        while (!own.Known.contains(key) && !own.Add(*_face, key)) {
            own.Grow(*_face);
            grew = true;
        }
    }
    if (!grew) return;
    if (own.Look) own.Look->SetTexture(own.Page.Texture());
    Rebuilt().Raise(*this);
}

std::optional<Font::Glyph> Font::GlyphOf(char32_t character, int size) {
    Prepare({&character, 1}, size);
    return Own().Known.at({character, size});
}

const std::shared_ptr<Texture>& Font::Atlas() { return Own().Page.Texture(); }

const std::shared_ptr<engine::Material>& Font::Material() {
    Letters& own = Own();
    if (!own.Look) {
        own.Look = std::make_shared<engine::Material>(Shader::Find("Text"), _name);
        own.Look->SetTexture(own.Page.Texture());
    }
    return own.Look;
}

Notice<Font&>& Font::Rebuilt() {
    static auto& event = *new Notice<Font&>("Font");
    return event;
}

} // namespace engine
