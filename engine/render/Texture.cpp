/*
 * Keeps a texture's pixels in memory and notes which rows the graphics card has yet to receive.
 * Constructors mark everything stale, and later writes widen that one range of rows through
 * `MarkStale`; the handle and device number tell where the uploaded copy lives. Colour pixels,
 * alpha bytes and render targets share the class, and which buffer is filled decides which kind of
 * write is allowed. A few shared single pixel textures stand in as plain values.
 */
#include "engine/render/Texture.h"

#include <algorithm>

#include "base/Errors.h"
#include "engine/gpu/Device.h"
#include "engine/gpu/Painter.h"

namespace engine {

namespace {

std::uint8_t KindOfTexture(int width, int height, const TextureOptions& options) {
    // Odd here means not a power of two: 64 & 63 is 0, but 96 & 95 is 64.
    const auto isOdd = [](int size) { return (size & (size - 1)) != 0; };
    int kind = 0;
    if (options.Content == TextureContent::Data) kind |= DataTexture;
    if (isOdd(width)) kind |= OddWidth;
    if (isOdd(height)) kind |= OddHeight;
    // A single pixel has no smaller level to make.
    if (options.Mipmaps && std::max(width, height) > 1) kind |= HasLevels;
    if (options.Wrap == TextureWrap::Clamp) kind |= ClampedTexture;
    if (options.Filter == TextureFilter::Point) kind |= PointTexture;
    return static_cast<std::uint8_t>(kind);
}

} // namespace

Texture::Texture(int width, int height, TextureOptions options)
    : _kind(KindOfTexture(width, height, options)), _width(width), _height(height), _options(options) {
    if (width < 1 || height < 1) throw base::ArgumentOutOfRangeError("A texture needs at least one pixel");
    // All rows wait for the first upload.
    _staleTo = height;
}

// The size is read before the pixels are moved out of `picture`.
Texture::Texture(engine::Picture picture, TextureOptions options) : Texture(picture.Width, picture.Height, options) {
    _picture = std::move(picture);
}

Texture::Texture(int width, int height, std::span<const std::uint8_t> alpha, TextureOptions options)
    : Texture(width, height, options) {
    _kind |= AlphaTexture;
    _alpha.assign(alpha.begin(), alpha.end());
    // Fills up with zeros, or cuts off, to exactly one byte a pixel; `WriteAlpha` counts on that
    // size.
    _alpha.resize(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
}

Texture::~Texture() { Device::Drop(Device::Kind::Texture, _handle, _device); }

// Copies row by row, as the part is usually narrower than the texture. Everything is checked
// first, so a refused write changes nothing.
void Texture::Write(int x, int y, const engine::Picture& part) {
    if (_picture.Pixels.empty()) throw base::InvalidOperationError("The texture keeps no pixels: " + Name);
    if (x < 0 || y < 0 || x + part.Width > _width || y + part.Height > _height)
        throw base::ArgumentOutOfRangeError("The part lies outside the texture: " + Name);
    for (int row = 0; row < part.Height; ++row) std::copy_n(&part.At(0, row), part.Width, &_picture.At(x, y + row));
    MarkStale(y, y + part.Height);
}

void Texture::WriteAlpha(int x, int y, int width, int height, std::span<const std::uint8_t> alpha) {
    // `_alpha` is filled by the alpha constructor alone, so an empty one tells the other kinds
    // apart.
    if (_alpha.empty()) throw base::InvalidOperationError("Not an alpha texture: " + Name);
    if (x < 0 || y < 0 || x + width > _width || y + height > _height ||
        alpha.size() < static_cast<std::size_t>(width) * static_cast<std::size_t>(height))
        throw base::ArgumentOutOfRangeError("The part lies outside the texture: " + Name);
    for (int row = 0; row < height; ++row)
        std::copy_n(alpha.begin() + row * width, width, _alpha.begin() + (y + row) * _width + x);
    MarkStale(y, y + height);
}

// Rows count from `from` up to but without `to`, and a range with `from` at or past `to` is empty.
// There is just one range: rows 2 to 4 and then 10 to 12 become 2 to 12, including those between.
void Texture::MarkStale(int from, int to) {
    const bool isClean = _staleFrom >= _staleTo;
    _staleFrom = isClean ? from : std::min(_staleFrom, from);
    _staleTo = isClean ? to : std::max(_staleTo, to);
}

void Texture::Release() {
    Device::Drop(Device::Kind::Texture, _handle, _device);
    // Zeroed so that the destructor does not drop the same handle a second time.
    _handle = _device = 0;
    _isReleased = true;
}

// Without a `Source` the pixels could not be had again, so they stay. Rows still waiting for
// upload also keep them for now; only the flag is set then. Once they are gone, `Write` throws.
void Texture::ForgetPixels() {
    if (!Source) return;
    _forgets = true;
    // Mere braces would keep the room.
    if (_device && _staleFrom >= _staleTo) _picture.Pixels = std::vector<Color32>();
}

namespace {

std::shared_ptr<Texture> Pixel(const char* name, Color32 color, TextureContent content = TextureContent::Colors) {
    TextureOptions options;
    options.Mipmaps = false;
    options.Content = content;
    auto texture = std::make_shared<Texture>(Picture(1, 1, color), options);
    texture->Name = name;
    return texture;
}

} // namespace

const std::shared_ptr<Texture>& Texture::White() {
    // Held through a pointer that is not freed, so that no texture destructor runs at exit, when
    // the device may be gone.
    static auto& texture = *new std::shared_ptr<Texture>(Pixel("white", {255, 255, 255}));
    return texture;
}

const std::shared_ptr<Texture>& Texture::Black() {
    static auto& texture = *new std::shared_ptr<Texture>(Pixel("black", {0, 0, 0}));
    return texture;
}

const std::shared_ptr<Texture>& Texture::Gray() {
    // As `Data`, so 128 is read as about 0.5 and not darkened by the change to linear.
    static auto& texture = *new std::shared_ptr<Texture>(Pixel("gray", {128, 128, 128}, TextureContent::Data));
    return texture;
}

const std::shared_ptr<Texture>& Texture::Flat() {
    // Normals are stored as half the value plus a half: 128 gives nearly 0 and 255 gives 1, so
    // this is (0, 0, 1).
    static auto& texture = *new std::shared_ptr<Texture>(Pixel("flat", {128, 128, 255}, TextureContent::Data));
    return texture;
}

namespace {

TextureOptions DrawnOptions(const RenderTexture::Layout& layout) {
    TextureOptions options;
    options.Wrap = TextureWrap::Clamp;
    // What was drawn must not be made linear again when it is read as a texture.
    options.Content = TextureContent::Data;
    options.Mipmaps = layout.Mipmaps;
    return options;
}

} // namespace

RenderTexture::RenderTexture(const Layout& layout)
    : Texture(layout.Width, layout.Height, DrawnOptions(layout)), _layout(layout) {
    // Added here because the options, from which the base class works out the other bits, do not
    // tell of cubes.
    if (layout.Cube) _kind |= CubeTexture;
}

RenderTexture::~RenderTexture() = default;

engine::Picture RenderTexture::Read() const {
    Painter* painter = Painter::Current();
    if (!painter) throw base::InvalidOperationError("Nothing has been drawn yet: " + Name);
    return painter->Read(*this);
}

} // namespace engine
