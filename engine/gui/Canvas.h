#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Rect.h"

namespace engine {

class Texture;
struct TextLayout;

/// Flat pictures for the screen, drawn in the order in which they are added and mixed as colours are shown. Pixels
/// from the top left. Menus and GUI fill it; the engine draws it over the 3D picture.
class Canvas {
public:
    struct Vertex {
        Vec2 At;
        /// From the bottom left of the texture.
        Vec2 Uv;
        Color32 Tint;
    };
    /// A box with round corners, anywhere on the screen.
    struct RoundBox {
        /// From the screen to the box's own pixels, which count from its centre.
        Affine2 FromScreen;
        Vec2 HalfSize;
        /// Clockwise from the top left.
        std::array<float, 4> Radii{};

        friend bool operator==(const RoundBox&, const RoundBox&) = default;
    };
    /// How a batch meets what is there. All but the first serve `Fade`, and keep a share in the screen's alpha.
    enum class Mixing : std::uint8_t {
        Over,
        /// The share becomes its alpha.
        SetShare,
        /// The share shrinks by what it covers.
        TakeShare,
        AddShare,
        /// The colour there is multiplied by the share; then as `SetShare`.
        Dim,
        /// Its colour is added, times the share; then as `TakeShare`.
        Under
    };
    /// One call to the graphics card. Plain colours go along with any texture, except for grounds.
    struct Batch {
        std::shared_ptr<engine::Texture> Texture;
        std::optional<Rect> Clip;
        std::optional<RoundBox> Mask;
        std::uint32_t From = 0;
        std::uint32_t Count = 0;
        Mixing Mix = Mixing::Over;
        /// Plain colours on so many pixels that a processor had better not look up a texture for each.
        bool IsGround = false;
    };

    /// All that is added goes through it.
    Affine2 Matrix;
    /// Nothing outside is drawn. Not moved by `Matrix`.
    std::optional<Rect> Clip;
    /// Nothing outside is drawn, with a smooth edge. Holds together with `Clip`.
    std::optional<RoundBox> Mask;

    void Fill(const Rect& area, const Color& color);
    /// The part of the texture that `uv` spans, from its bottom left, upright.
    void Draw(const Rect& area, const std::shared_ptr<Texture>& texture, const Color& tint = Color::White,
              const Rect& uv = {0.0f, 0.0f, 1.0f, 1.0f});
    /// Corners keep their size, given as pixels of the texture: left, right, top, bottom.
    void DrawSliced(const Rect& area, const std::shared_ptr<Texture>& texture, const Vec4& border, const Color& tint);
    void Draw(const TextLayout& text, Vec2 at, const Color& tint);
    /// Triangles of any kind; the indices count from the first of these vertices. Null draws plain colours.
    void Add(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices,
             std::span<const std::uint32_t> indices, float opacity = 1.0f);

    /// What is added until `Fade` is faded as one picture: its layers do not shine through each other. Such groups
    /// do not nest, and lie within the `Clip` that is set at both calls.
    void BeginGroup();
    void Fade(float opacity);
    bool IsGrouping() const { return _group.has_value(); }

    void Clear();
    const std::vector<Vertex>& Vertices() const { return _vertices; }
    const std::vector<std::uint32_t>& Indices() const { return _indices; }
    const std::vector<Batch>& Batches() const { return _batches; }

private:
    /// Where it begins.
    struct Group {
        std::size_t FirstVertex;
        std::size_t FirstBatch;
    };

    Batch& BatchFor(const std::shared_ptr<Texture>& texture, bool isGround);
    /// In screen pixels, whatever the matrix and the mask.
    Batch Veil(const Rect& area, int alpha, Mixing mix);
    /// The batch's triangles from front to back.
    Batch Reversed(Batch batch);

    std::vector<Vertex> _vertices;
    std::vector<std::uint32_t> _indices;
    std::vector<Batch> _batches;
    std::optional<Group> _group;
};

} // namespace engine
