#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Color.h"

namespace engine {

/// Pixels in memory, row by row from the bottom.
struct Picture {
    int Width = 0;
    int Height = 0;
    std::vector<Color32> Pixels;

    Picture() = default;
    Picture(int width, int height, Color32 fill = {0, 0, 0, 0});

    Color32& At(int x, int y) { return Pixels[Index(x, y)]; }
    const Color32& At(int x, int y) const { return Pixels[Index(x, y)]; }

    /// From the bytes of a PNG or JPEG file; raises `base::FormatError`.
    static Picture Decode(std::string_view bytes);
    std::string EncodePng() const;

    friend bool operator==(const Picture&, const Picture&) = default;

private:
    std::size_t Index(int x, int y) const {
        return static_cast<std::size_t>(y) * static_cast<std::size_t>(Width) + static_cast<std::size_t>(x);
    }
};

} // namespace engine
