#pragma once

#include <array>
#include <vector>

#include "engine/menu/paint/Surface.h"
#include "engine/menu/style/Style.h"

namespace engine::menu {

/// Paints an element's background, picture and border, with smooth corners.
class BoxPainter {
public:
    /// A box in pixels; sides and corners clockwise from the top and the top left.
    struct Shape {
        Rect Outer;
        std::array<float, 4> Radii{};
        std::array<float, 4> Borders{};

        Shape(const Surface& surface, const Style& style);
        /// Within the border.
        Rect Inner() const;
        bool IsRound() const { return Radii != std::array<float, 4>{}; }
        bool HasBorder() const { return Borders != std::array<float, 4>{}; }
    };

    void Paint(const Surface& surface, const Style& style);

private:
    /// A cut across the border.
    struct Rib {
        Vec2 Outer, Inner;
        Vec2 Outwards;
        /// The upright and the level side that meet in its corner.
        std::uint8_t Upright, Level;
    };

    void Trace(const Shape& shape);
    void PaintPicture(const Surface& surface, const Style& style, const Shape& shape);
    /// `frame` is where the whole of the texture lies.
    void Fill(Canvas& canvas, Color32 color, const std::shared_ptr<Texture>& texture = nullptr,
              const Rect& frame = {0, 0, 1, 1});
    void PaintBorder(const Surface& surface, const Style& style, const Shape& shape);
    /// Joins each rib's vertices to those of the next.
    void JoinRibs(std::uint32_t verticesEach);

    std::vector<Rib> _ribs;
    /// The fill ends below the border, so that it neither shows at the outer edge nor through a faded element.
    bool _hasSolidBorder = false;
    std::vector<Canvas::Vertex> _vertices;
    std::vector<std::uint32_t> _indices;
};

} // namespace engine::menu
