/*
 * Records a path as points and turns it into a mesh by filling or stroking it. Curves and arcs are
 * cut into straight pieces as they are added, fine enough for the size of a pixel. Fill moves the
 * outline inwards and hands it to the filler; Stroke tries the band first and otherwise walks
 * around the line and fills that outline. Neither clears the path, so both can be applied to it.
 * The path and the buffers belong to the thread, not to the painter, so a second painter made
 * there clears the path of the first.
 */
#include "engine/menu/paint/VectorPainter.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/menu/paint/VectorBand.h"
#include "engine/menu/paint/VectorFiller.h"

// A shape is drawn half a pixel smaller all round (its core), with a rim of one pixel that fades out. What is thinner
// than a pixel keeps a sliver of a core and grows paler instead.

namespace engine::menu {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;
/// Pixels.
constexpr float ThinnestCore = 0.05f;

/// From the end of `ray`, which is added too.
void AddArc(VectorPath& path, Vec2 center, Vec2 ray, float radians, float pixel) {
    const int pieces = PiecesOfArc(ray.Length() / pixel, radians);
    const float step = radians / static_cast<float>(pieces);
    const float cos = std::cos(step), sin = std::sin(step);
    for (int i = 0; i <= pieces; ++i) {
        path.Add(center + ray);
        ray = {ray.X * cos - ray.Y * sin, ray.X * sin + ray.Y * cos};
    }
}

struct Bulk {
    /// 1 when the path runs clockwise on the whole, else -1.
    float Turn = 1.0f;
    /// The width of a sliver; about half of that for what is round.
    float Thickness = 0.0f;
};

Bulk BulkOf(const VectorPath& path) {
    float signedArea = 0.0f, area = 0.0f, length = 0.0f;
    for (const VectorPath::Part& part : path.Parts) {
        if (part.Count < 3) continue;
        const std::span<const Vec2> points = path.PointsOf(part);
        Vec2 before = points.back();
        for (const Vec2 point : points) {
            // Twice the area of a triangle from the part's first point. A sliver of 100 by 1 gives
            // 200 / 202, about its width, and a circle gives its radius.
            const float piece = Cross(before - points.front(), point - points.front());
            signedArea += piece;
            area += std::abs(piece);
            length += Vec2::Distance(before, point);
            before = point;
        }
    }
    return {signedArea < 0.0f ? -1.0f : 1.0f, length > 0.0f ? area / length : 0.0f};
}

/// Walks around a line, always on its left.
struct Outliner : VectorPen {
    VectorPath& Core;

    // One loop: along the left side, around the end, back along the other side and around the
    // start. It needs two points; with just those, it is made of the caps alone.
    void AroundOpen(std::span<const Vec2> line) const {
        const std::size_t last = line.size() - 1;
        Core.BeginPart();
        for (std::size_t i = 1; i < last; ++i) AddJoin(line[i - 1], line[i], line[i + 1]);
        AddCap(line[last - 1], line[last]);
        for (std::size_t i = last - 1; i > 0; --i) AddJoin(line[i + 1], line[i], line[i - 1]);
        AddCap(line[1], line[0]);
        Core.Close();
    }

    void AroundClosed(std::span<const Vec2> line) const {
        const std::size_t count = line.size();
        Core.BeginPart();
        for (std::size_t i = count; i < 2 * count; ++i)
            AddJoin(line[(i - 1) % count], line[i % count], line[(i + 1) % count]);
        Core.Close();
        Core.BeginPart();
        // The way back winds against the first loop, so the two windings cancel in the middle of
        // the ring and it stays open.
        for (std::size_t i = 2 * count; i > count; --i)
            AddJoin(line[(i + 1) % count], line[i % count], line[(i - 1) % count]);
        Core.Close();
    }

    void AddCap(Vec2 from, Vec2 end) const {
        const Vec2 left = LeftOf(from, end);
        if (Cap == LineCap::Round) return AddArc(Core, end, left * HalfWidth, Pi, Pixel);
        const Vec2 tip = end + Vec2{-left.Y, left.X} * Overhang(Vec2::Distance(from, end));
        Core.Add(tip + left * HalfWidth);
        Core.Add(tip - left * HalfWidth);
    }

    void AddJoin(Vec2 from, Vec2 corner, Vec2 to) const {
        const Vec2 before = LeftOf(from, corner), after = LeftOf(corner, to);
        const float sin = Cross(before, after), cos = Vec2::Dot(before, after);
        // The outline lies on the left, so a turn to the left has it on the inner side.
        const bool isInside = sin < 0.0f;
        const float shorter = std::min(Vec2::Distance(from, corner), Vec2::Distance(corner, to));
        if (isInside ? HasRoomInside(-sin, cos, shorter) : IsPointed(cos))
            return Core.Add(corner + (before + after) * (HalfWidth / (1.0f + cos)));
        if (!isInside && Join == LineJoin::Round)
            return AddArc(Core, corner, before * HalfWidth, std::abs(std::atan2(sin, cos)), Pixel);
        // What remains is a bevel, a miter past its limit, or an inner side without room.
        Core.Add(corner + before * HalfWidth);
        // By way of the corner itself, the loop that this makes winds like the rest.
        if (isInside) Core.Add(corner);
        Core.Add(corner + after * HalfWidth);
    }
};

} // namespace

struct VectorPainter::Workspace {
    VectorPath Path;
    VectorPath Core;
    std::vector<Vec2> Miters;
    VectorFiller Filler;
    VectorBand Band;

    static Workspace& OfThisThread() {
        thread_local Workspace workspace;
        return workspace;
    }
};

VectorPainter::VectorPainter(VectorMesh& target, float pixelsPerUnit)
    : _target(target), _pixel(1.0f / pixelsPerUnit), _work(Workspace::OfThisThread()) {
    BeginPath();
}

void VectorPainter::BeginPath() { _work.Path.Clear(); }

void VectorPainter::MoveTo(Vec2 point) {
    _work.Path.BeginPart();
    _work.Path.Add(point);
}

void VectorPainter::LineTo(Vec2 point) {
    VectorPath& path = _work.Path;
    if (path.Points.empty()) return MoveTo(point);
    // After a close, drawing goes on from the closed part's first point, in a new part.
    if (path.Parts.back().Closed) MoveTo(path.Points[path.Parts.back().From]);
    path.Add(point);
}

void VectorPainter::CurveTo(Vec2 firstControl, Vec2 secondControl, Vec2 end) {
    VectorPath& path = _work.Path;
    if (path.Points.empty()) MoveTo(firstControl);
    // A first control that is not finite was left out, so there is still no start.
    if (path.Points.empty()) return;
    const Vec2 start = path.Parts.back().Closed ? path.Points[path.Parts.back().From] : path.Points.back();
    // The second differences bound how far the curve strays from its chords. At 20 pixels,
    // sqrt(0.75 * 20 / 0.15) = 10 pieces; controls spaced evenly on a straight line give 1.
    const float bend = std::max((start - firstControl * 2.0f + secondControl).Length(),
                                (firstControl - secondControl * 2.0f + end).Length());
    const int pieces = PieceCount(std::sqrt(0.75f * bend / (CurveTolerance * _pixel)));
    for (int i = 1; i <= pieces; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(pieces), s = 1.0f - t;
        LineTo(start * (s * s * s) + firstControl * (3.0f * s * s * t) + secondControl * (3.0f * s * t * t) +
               end * (t * t * t));
    }
}

void VectorPainter::Arc(Vec2 center, float radius, float fromDegrees, float toDegrees) {
    const float from = fromDegrees * Pi / 180.0f;
    const Vec2 ray = Vec2{std::cos(from), std::sin(from)} * radius;
    const float sweep = std::clamp(toDegrees - fromDegrees, -360.0f, 360.0f);
    VectorPath& path = _work.Path;
    LineTo(center + ray);
    // Only an arc that begins its own part is closed; after earlier points, a full turn stays a
    // piece of the line.
    const bool isRing = std::abs(sweep) == 360.0f && path.Parts.back().Count == 1;
    AddArc(path, center, ray, sweep * Pi / 180.0f, _pixel);
    if (!isRing) return;
    // Rounding has carried the last point a little off the first.
    path.Points.back() = path.Points[path.Parts.back().From];
    path.Close();
}

void VectorPainter::ClosePath() {
    if (!_work.Path.Parts.empty() && _work.Path.Parts.back().Count > 0) _work.Path.Close();
}

void VectorPainter::Fill() {
    auto& [path, core, miters, filler, band] = _work;
    const Bulk bulk = BulkOf(path);
    // At 0.4 pixels thick, the inset is 0.19 from both sides, which leaves a core of 0.02, and the
    // colour drops to 0.4 of its alpha.
    const float inset = 0.5f * std::min(_pixel, (1.0f - ThinnestCore) * bulk.Thickness);
    core.Clear();
    for (const VectorPath::Part& part : path.Parts) {
        std::span<const Vec2> points = path.PointsOf(part);
        if (points.size() > 1 && Vec2::Distance(points.front(), points.back()) < CurveTolerance * _pixel)
            points = points.first(points.size() - 1);
        if (points.size() < 3) continue;
        FindMiters(points, miters);
        core.BeginPart();
        // A hole that runs against the outer outline grows by the same sign that makes the outside
        // shrink.
        for (std::size_t i = 0; i < points.size(); ++i) core.Add(points[i] - miters[i] * (inset * bulk.Turn));
    }
    filler.Fill(core, FillColor.WithAlpha(FillColor.A * std::min(bulk.Thickness / _pixel, 1.0f)), _pixel, _target);
}

void VectorPainter::Stroke() {
    auto& [path, core, miters, filler, band] = _work;
    if (!(LineWidth > 0.0f)) return;
    const VectorPen pen{0.5f * std::max(LineWidth - _pixel, ThinnestCore * _pixel), _pixel, Join, Cap};
    const Color32 color = StrokeColor.WithAlpha(StrokeColor.A * std::min(LineWidth / _pixel, 1.0f));
    if (color.A == 0 || path.Points.size() < 2) return;
    // Closed with only two points, a part is stroked like an open line.
    const auto isLoop = [](const VectorPath::Part& part) { return part.Closed && part.Count > 2; };
    if (path.Parts.size() == 1 && band.Stroke(path.Points, isLoop(path.Parts.front()), pen, color, _target)) return;

    const Outliner outliner{pen, core};
    core.Clear();
    for (const VectorPath::Part& part : path.Parts) {
        if (isLoop(part))
            outliner.AroundClosed(path.PointsOf(part));
        else if (part.Count > 1)
            outliner.AroundOpen(path.PointsOf(part));
    }
    // All outlines go into one fill, so a see-through line does not grow darker where it crosses
    // itself.
    filler.Fill(core, color, _pixel, _target);
}

void VectorPainter::AddMesh(std::span<const Canvas::Vertex> vertices, std::span<const std::uint32_t> indices) {
    const auto first = static_cast<std::uint32_t>(_target.Vertices.size());
    _target.Vertices.insert(_target.Vertices.end(), vertices.begin(), vertices.end());
    // The given indices count from 0, so they are moved by what the target already holds.
    for (const std::uint32_t index : indices) _target.Indices.push_back(first + index);
}

} // namespace engine::menu
