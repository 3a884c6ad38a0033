/*
 * Converts between image files and pixels in memory through the stb libraries. Files start with
 * the top row and `Picture` with the bottom one, so both directions pass through `CopyFlipped`.
 */
#include "engine/render/Picture.h"

#include <algorithm>
#include <cstring>
#include <memory>

#include <stb_image.h>
#include <stb_image_write.h>

#include "base/Errors.h"

namespace engine {

namespace {

// Files begin with the top row.
void CopyFlipped(const Color32* from, Color32* to, int width, int height) {
    // With a height of 3, row 0 goes to row 2 and row 1 stays. The two buffers must not overlap.
    for (int y = 0; y < height; ++y) std::copy_n(from + y * width, width, to + (height - 1 - y) * width);
}

} // namespace

Picture::Picture(int width, int height, Color32 fill)
    : Width(width), Height(height), Pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height), fill) {}

Picture Picture::Decode(std::string_view bytes) {
    int width = 0, height = 0, channels = 0;
    // The 4 asks for RGBA whatever the file holds, which the cast to `Color32` below relies on.
    // The pointer frees stb's buffer even when allocating the picture throws.
    const std::unique_ptr<stbi_uc, void (*)(void*)> pixels(
        stbi_load_from_memory(reinterpret_cast<const stbi_uc*>(bytes.data()), static_cast<int>(bytes.size()), &width,
                              &height, &channels, 4),
        stbi_image_free);
    if (!pixels) throw base::FormatError("Not a picture");
    Picture picture(width, height);
    CopyFlipped(reinterpret_cast<const Color32*>(pixels.get()), picture.Pixels.data(), width, height);
    return picture;
}

std::string Picture::EncodePng() const {
    std::vector<Color32> rows(Pixels.size());
    CopyFlipped(Pixels.data(), rows.data(), Width, Height);
    std::string bytes;
    // stb hands over the file in pieces, so each is appended.
    const auto append = [](void* to, void* data, int size) {
        static_cast<std::string*>(to)->append(static_cast<const char*>(data), static_cast<std::size_t>(size));
    };
    if (!stbi_write_png_to_func(append, &bytes, Width, Height, 4, rows.data(), Width * 4))
        throw base::InvalidOperationError("A picture without pixels has no file");
    return bytes;
}

} // namespace engine
