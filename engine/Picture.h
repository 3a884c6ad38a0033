#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Color.h"

namespace engine {

/// Pixels in memory, row by row from the bottom.
struct Picture {
    int Width = 0;
    int Height = 0;
    std::vector<Color32> Pixels;

    Picture() = default;
    Picture(int width, int height, Color32 fill = {0, 0, 0, 0});

    Color32& At(int x, int y) { return Pixels[static_cast<std::size_t>(y * Width + x)]; }
    const Color32& At(int x, int y) const { return Pixels[static_cast<std::size_t>(y * Width + x)]; }

    /// From the bytes of a PNG or JPEG file; raises `base::FormatError`.
    static Picture Decode(std::string_view bytes);
    std::string EncodePng() const;

    friend bool operator==(const Picture&, const Picture&) = default;
};

} // namespace engine
