#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/menu/paint/VectorPainter.h"

namespace engine::menu {

/// Runs of points, one after the other.
struct VectorPath {
    struct Part {
        std::uint32_t From = 0;
        std::uint32_t Count = 0;
        bool Closed = false;
    };

    std::vector<Vec2> Points;
    std::vector<Part> Parts;

    void Clear();
    void BeginPart();
    /// To the last part. A point that lies on the one before it, or nowhere, is left out.
    void Add(Vec2 point);
    /// Takes back a last point that lies on the first.
    void Close();
    std::span<const Vec2> PointsOf(const Part& part) const { return {Points.data() + part.From, part.Count}; }
};

/// Positive when `b` points clockwise of `a` on the screen.
constexpr float Cross(Vec2 a, Vec2 b) { return a.X * b.Y - a.Y * b.X; }
/// Of length 1, to the left of the way as the screen shows it: outwards on a clockwise outline.
Vec2 LeftOf(Vec2 from, Vec2 to);
/// The step at a corner that moves both of its edges by 1, from what is left of each. At a sharp tip it stays below 3.
inline Vec2 Miter(Vec2 before, Vec2 after) {
    return (before + after) / std::max(1.0f + Vec2::Dot(before, after), 0.25f);
}
/// That of each corner of a closed outline.
void FindMiters(std::span<const Vec2> outline, std::vector<Vec2>& miters);

/// Pixels that the straight pieces of a curve may stray from it.
inline constexpr float CurveTolerance = 0.15f;
/// Rounded up, and from 1 to 256.
int PieceCount(float wanted);
int PiecesOfArc(float radiusInPixels, float radians);

/// Covers what a path winds around with triangles that do not overlap, and lays a rim around them that fades out.
class VectorFiller {
public:
    void Fill(const VectorPath& core, Color32 color, float rim, VectorMesh& target);

private:
    /// A side of the outline that is not level.
    struct Edge {
        Vec2 Top;
        Vec2 Bottom;
        /// The miters at its ends, on the side of greater x.
        Vec2 TopMiter;
        Vec2 BottomMiter;
        float Slope = 0.0f;
        int Winding = 0;

        float XAt(float y) const { return y >= Bottom.Y ? Bottom.X : Top.X + (y - Top.Y) * Slope; }
        Vec2 MiterAt(float y) const { return Vec2::Lerp(TopMiter, BottomMiter, (y - Top.Y) / (Bottom.Y - Top.Y)); }
    };
    /// What lies between two edges, from a height down to the sweep.
    struct Span {
        const Edge* Left = nullptr;
        const Edge* Right = nullptr;
        float Top = 0.0f;
    };
    /// Where a span that begins (+1) or ends (-1) at the sweep has its left side; its right side undoes that.
    struct Mark {
        float X = 0.0f;
        int Change = 0;
    };

    bool FillAsFan(std::span<const Vec2> outline);
    void CollectEdges(const VectorPath& core);
    void Sweep();
    float SortAndFindNextStop(float y, float limit);
    void FindSpans(float y);
    void ReplaceSpans(float y);
    void AddMarks(const Span& span, float y, int change);
    void AddTrapezoid(const Span& span, float bottom);
    void AddLevelRims(float y);
    std::uint32_t AddRimmed(Vec2 point, Vec2 outwards);
    void AddQuad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d);

    VectorMesh* _target = nullptr;
    Color32 _color;
    float _rim = 0.0f;
    std::vector<Vec2> _miters;
    std::vector<Edge> _edges;
    std::vector<const Edge*> _crossed;
    std::vector<Span> _spans;
    std::vector<Span> _nextSpans;
    std::vector<Mark> _marks;
};

} // namespace engine::menu
