#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Rect.h"
#include "engine/text/Typeface.h"

namespace engine {

class Texture;

/// A texture full of letters, side by side in rows; for the engine's own sources.
class GlyphPage {
public:
    explicit GlyphPage(int size);

    /// Where the letter lies in the texture, as shares of it from the bottom left. Nothing when it has no room.
    std::optional<Rect> Add(const GlyphPicture& glyph);

    const std::shared_ptr<engine::Texture>& Texture() const { return _texture; }
    int Size() const { return _size; }

private:
    struct Row {
        int From = 0;
        int Height = 0;
        int Used = 0;
    };

    Row* RowFor(int width, int height);

    int _size;
    int _used = 0;
    std::vector<Row> _rows;
    std::shared_ptr<engine::Texture> _texture;
};

} // namespace engine
