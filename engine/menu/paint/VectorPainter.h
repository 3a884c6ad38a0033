#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/gui/Canvas.h"

namespace engine::menu {

/// Coloured triangles, as `Canvas::Add` takes them without a texture.
struct VectorMesh {
    std::vector<Canvas::Vertex> Vertices;
    std::vector<std::uint32_t> Indices;

    /// Keeps the memory.
    void Clear() {
        Vertices.clear();
        Indices.clear();
    }
};

enum class LineJoin { Miter, Bevel, Round };
enum class LineCap { Butt, Square, Round };

/// Turns paths into triangles with smooth edges; x to the right, y down. A painter is cheap to make: all painters of a
/// thread share their working memory, so only the newest one may be used.
class VectorPainter {
public:
    Color FillColor = Color::Black;
    Color StrokeColor = Color::Black;
    float LineWidth = 1.0f;
    LineJoin Join = LineJoin::Miter;
    LineCap Cap = LineCap::Butt;

    /// Adds to `target`. Edges are made one pixel soft, and curves as fine as pixels show.
    VectorPainter(VectorMesh& target, float pixelsPerUnit);

    void BeginPath();
    void MoveTo(Vec2 point);
    /// Without a point before it, it only moves.
    void LineTo(Vec2 point);
    void CurveTo(Vec2 firstControl, Vec2 secondControl, Vec2 end);
    /// A line to its start, then the arc. Degrees from +x towards +y: clockwise when `to` is the greater. A whole
    /// circle that begins its part of the path closes it.
    void Arc(Vec2 center, float radius, float fromDegrees, float toDegrees);
    void ClosePath();

    /// By the non-zero rule; open parts count as closed. The path stays.
    void Fill();
    /// Where a stroke covers itself it is mixed in once. The path stays.
    void Stroke();

    /// Triangles with a colour at each corner and hard edges; the indices count from the first of these vertices.
    void AddMesh(std::span<const Canvas::Vertex> vertices, std::span<const std::uint32_t> indices);

private:
    struct Workspace;

    VectorMesh& _target;
    /// A pixel in units.
    float _pixel;
    Workspace& _work;
};

} // namespace engine::menu
