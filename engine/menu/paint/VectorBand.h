#pragma once

#include <span>
#include <vector>

#include "engine/menu/paint/VectorPainter.h"

namespace engine::menu {

/// What a line is drawn with. Lengths are units.
struct VectorPen {
    /// Of the stroke's core, without its rim.
    float HalfWidth = 0.0f;
    float Pixel = 1.0f;
    LineJoin Join = LineJoin::Miter;
    LineCap Cap = LineCap::Butt;

    /// Whether the outer edges meet in one point at a corner that turns by an angle of that cosine.
    bool IsPointed(float cos) const;
    /// Whether the inner edges do, within half of the shorter of the two pieces.
    bool HasRoomInside(float sin, float cos, float shorterPiece) const {
        return sin * HalfWidth <= 0.5f * shorterPiece * (1.0f + cos);
    }
    /// How far the core reaches past the end of a piece of that length.
    float Overhang(float piece) const;
};

/// The quick way to stroke a line that keeps turning to one side and cannot cover itself (a ring, an arc, a box, a
/// straight piece): one strip of triangles along it.
class VectorBand {
public:
    /// Adds nothing, and is false, for any other line.
    bool Stroke(std::span<const Vec2> line, bool isClosed, const VectorPen& pen, Color32 color, VectorMesh& target);

private:
    /// A cut across the band, from its left to its right; the steps lead from the core to the end of the rim.
    struct Rib {
        Vec2 Left;
        Vec2 Right;
        Vec2 LeftStep;
        Vec2 RightStep;
    };
    struct Piece {
        /// Of length 1.
        Vec2 Left;
        float Length = 0.0f;
    };

    bool AddJoin(Vec2 corner, const Piece& before, const Piece& after);
    void AddEnd(Vec2 end, const Piece& piece, float way);
    bool IsConvexInside() const;
    void RoundOff(Vec2 end, const Piece& piece, float way);
    void Emit(bool isClosed, Color32 color, VectorMesh& target) const;

    VectorPen _pen;
    /// Positive for a line that runs clockwise.
    float _turn = 0.0f;
    std::vector<Piece> _pieces;
    std::vector<Rib> _ribs;
};

} // namespace engine::menu
