#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/Color.h"
#include "engine/render/Picture.h"

namespace engine {

enum class TextureFilter : std::uint8_t { Point, Smooth };
enum class TextureWrap : std::uint8_t { Repeat, Clamp };
/// Colours become linear when read; `Data` (normals, roughness, masks) is taken as it is.
enum class TextureContent : std::uint8_t { Colors, Data };

struct TextureOptions {
    TextureFilter Filter = TextureFilter::Smooth;
    TextureWrap Wrap = TextureWrap::Repeat;
    TextureContent Content = TextureContent::Colors;
    bool Mipmaps = true;
};

/// A picture on the graphics card. Texture coordinates count from the bottom left, as the rows of a `Picture` do; a
/// loaded file lies the right way up. Held by materials, styles, caches and whoever made it.
class Texture {
public:
    std::string Name;

    /// Uploaded when it is first drawn.
    explicit Texture(Picture picture, TextureOptions options = {});
    /// One byte a pixel, read as alpha with white.
    Texture(int width, int height, std::span<const std::uint8_t> alpha, TextureOptions options = {});
    virtual ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return _width; }
    int Height() const { return _height; }
    const TextureOptions& Options() const { return _options; }

    /// The pixels in memory; empty once they have been forgotten, for alpha textures and for render textures.
    const Picture& Pixels() const { return _picture; }
    /// Replaces a part; the texture must still have its pixels.
    void Write(int x, int y, const Picture& part);
    void WriteAlpha(int x, int y, int width, int height, std::span<const std::uint8_t> alpha);
    /// Gives the pixels once more, should the graphics card lose them.
    std::function<engine::Picture()> Source;
    /// Keeps the picture on the graphics card alone, if there is a `Source`.
    void ForgetPixels();
    /// Gives its room on the graphics card back although others still hold it; menus show nothing in its place.
    void Release();
    bool IsReleased() const { return _isReleased; }

    // One by one pixel, shared.
    static const std::shared_ptr<Texture>& White();
    static const std::shared_ptr<Texture>& Black();
    static const std::shared_ptr<Texture>& Gray();
    /// A normal that points straight out.
    static const std::shared_ptr<Texture>& Flat();

protected:
    Texture(int width, int height, TextureOptions options);

    /// Bits of `TextureKind`.
    std::uint8_t _kind = 0;

private:
    friend class Device;

    int _width = 0;
    int _height = 0;
    TextureOptions _options;
    Picture _picture;
    std::vector<std::uint8_t> _alpha;
    bool _forgets = false;
    bool _isReleased = false;

    // On the graphics card: the handle, of which device, and the rows written since the last upload.
    std::uint32_t _handle = 0;
    std::uint32_t _device = 0;
    std::uint32_t _target = 0;
    int _staleFrom = 0;
    int _staleTo = 0;

    void MarkStale(int from, int to);
};

/// A picture that cameras draw into. It holds colours as they are shown, for menus and GUI.
class RenderTexture : public Texture {
public:
    struct Layout {
        int Width = 0;
        int Height = 0;
        bool Cube = false;
        bool Depth = true;
        /// Samples for each pixel; below 2 means one.
        int Samples = 1;
        bool Mipmaps = false;
    };

    explicit RenderTexture(const Layout& layout);
    ~RenderTexture() override;

    const Layout& Format() const { return _layout; }
    /// Waits for the graphics card; colours as shown.
    Picture Read() const;

private:
    friend class Device;

    Layout _layout;
};

} // namespace engine
