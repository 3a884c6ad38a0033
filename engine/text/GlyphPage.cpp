#include "engine/text/GlyphPage.h"

#include "engine/render/Texture.h"

namespace engine {

namespace {

TextureOptions Options() {
    TextureOptions options;
    options.Wrap = TextureWrap::Clamp;
    options.Content = TextureContent::Data;
    return options;
}

/// Free pixels around a letter. Large ones are also seen from afar, where several pixels of the page become one.
int MarginOf(const GlyphPicture& glyph) { return 1 + std::max(glyph.Width, glyph.Height) / 16; }

} // namespace

GlyphPage::GlyphPage(int size)
    : _size(size), _texture(std::make_shared<engine::Texture>(size, size, std::span<const std::uint8_t>(), Options())) {
    _texture->Name = "Letters";
}

GlyphPage::Row* GlyphPage::RowFor(int width, int height) {
    Row* best = nullptr;
    for (Row& row : _rows)
        if (row.Height >= height && row.Used + width <= _size && (!best || row.Height < best->Height)) best = &row;
    // A row much too high is left to larger letters while there is room for a row that fits.
    const bool hasRoom = _used + height <= _size && width <= _size;
    if (hasRoom && (!best || best->Height > height + height / 4 + 2)) {
        best = &_rows.emplace_back(Row{_used, height, 0});
        _used += height;
    }
    return best;
}

std::optional<Rect> GlyphPage::Add(const GlyphPicture& glyph) {
    if (glyph.Width == 0 || glyph.Height == 0) return Rect{};
    const int margin = MarginOf(glyph);
    Row* row = RowFor(glyph.Width + 2 * margin, glyph.Height + 2 * margin);
    if (!row) return std::nullopt;
    const int x = row->Used + margin, y = row->From + margin;
    row->Used += glyph.Width + 2 * margin;

    static std::vector<std::uint8_t> upwards;
    upwards.clear();
    for (int line = glyph.Height - 1; line >= 0; --line) {
        const auto from = glyph.Cover.begin() + line * glyph.Width;
        upwards.insert(upwards.end(), from, from + glyph.Width);
    }
    _texture->WriteAlpha(x, y, glyph.Width, glyph.Height, upwards);
    const float texel = 1.0f / static_cast<float>(_size);
    return Rect{static_cast<float>(x) * texel, static_cast<float>(y) * texel, static_cast<float>(glyph.Width) * texel,
                static_cast<float>(glyph.Height) * texel};
}

} // namespace engine
