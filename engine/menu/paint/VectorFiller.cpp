/*
 * Turns outlines into triangles with a fading rim, filling wherever the winding number is not 0. A
 * single part that runs once around its middle becomes a fan. Otherwise the sides are collected as
 * edges sorted by their top, and a sweep goes down from stop to stop: there the crossed edges are
 * put in order, paired into spans, and compared with the spans before. A span that ends is written
 * as a trapezoid, and level rims close the tops and bottoms. The target, colour and rim set by
 * Fill are shared by the steps after it.
 */
#include "engine/menu/paint/VectorFiller.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

namespace engine::menu {

namespace {

/// Units; what is nearer lies in one place.
constexpr float Near = 1e-3f;

bool AreNear(Vec2 a, Vec2 b) { return std::abs(a.X - b.X) < Near && std::abs(a.Y - b.Y) < Near; }

/// An edge that is all but level would cross others at heights that floats cannot tell apart.
Vec2 OnWholeRow(Vec2 point) { return {point.X, std::floor(point.Y * 128.0f + 0.5f) / 128.0f}; }

/// 1 or -1 when the outline goes once around the point, clockwise or against, and never turns back; else 0.
float TurnAround(std::span<const Vec2> outline, Vec2 center) {
    Vec2 before = outline.back() - center;
    const float turn = Cross(before, outline.front() - center) > 0.0f ? 1.0f : -1.0f;
    int rounds = 0;
    for (const Vec2 point : outline) {
        const Vec2 ray = point - center;
        if (Cross(before, ray) * turn <= 0.0f) return 0.0f;
        // A pentagram drawn in one line turns steadily but goes around twice, so it fails here.
        rounds += before.Y < 0.0f && ray.Y >= 0.0f;
        before = ray;
    }
    return rounds == 1 ? turn : 0.0f;
}

} // namespace

void VectorPath::Clear() {
    Points.clear();
    Parts.clear();
}

void VectorPath::BeginPart() { Parts.push_back({static_cast<std::uint32_t>(Points.size())}); }

void VectorPath::Add(Vec2 point) {
    // The sum is finite only if both coordinates are. A part must have been begun, since the last
    // one is read.
    if (!std::isfinite(point.X + point.Y) || (Parts.back().Count > 0 && AreNear(point, Points.back()))) return;
    Points.push_back(point);
    ++Parts.back().Count;
}

void VectorPath::Close() {
    Part& part = Parts.back();
    part.Closed = true;
    if (part.Count < 2 || !AreNear(Points[part.From], Points.back())) return;
    Points.pop_back();
    --part.Count;
}

Vec2 LeftOf(Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    return Vec2{way.Y, -way.X} / std::max(way.Length(), 1e-9f);
}

void FindMiters(std::span<const Vec2> outline, std::vector<Vec2>& miters) {
    miters.resize(outline.size());
    Vec2 before = LeftOf(outline.back(), outline.front());
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const Vec2 after = LeftOf(outline[i], outline[i + 1 == outline.size() ? 0 : i + 1]);
        miters[i] = Miter(before, after);
        before = after;
    }
}

// The bound comes before the cast, so that even infinity gives 256; a NaN fails the comparison and
// gives 1.
int PieceCount(float wanted) { return wanted > 1.0f ? static_cast<int>(std::ceil(std::min(wanted, 256.0f))) : 1; }

int PiecesOfArc(float radiusInPixels, float radians) {
    // A chord strays from its arc by about radius * angle * angle / 8. A quarter circle of radius
    // 29 wants sqrt(30 / 1.2) * 1.57 = 7.9, so 8 pieces.
    return PieceCount(std::abs(radians) * std::sqrt((radiusInPixels + 1.0f) / (8.0f * CurveTolerance)));
}

void VectorFiller::Fill(const VectorPath& core, Color32 color, float rim, VectorMesh& target) {
    _target = &target;
    _color = color;
    _rim = rim;
    if (color.A == 0 || core.Points.size() < 3) return;
    if (core.Parts.size() == 1 && FillAsFan(core.Points)) return;
    CollectEdges(core);
    Sweep();
}

bool VectorFiller::FillAsFan(std::span<const Vec2> outline) {
    Vec2 sum;
    for (const Vec2 point : outline) sum = sum + point;
    const Vec2 center = sum / static_cast<float>(outline.size());
    const float turn = TurnAround(outline, center);
    if (turn == 0.0f) return false;

    FindMiters(outline, _miters);
    const auto hub = static_cast<std::uint32_t>(_target->Vertices.size());
    _target->Vertices.push_back({center, {}, _color});
    // The last corner's index, before that corner is added: with the hub at 0, four corners lie at
    // 1, 3, 5 and 7.
    auto before = static_cast<std::uint32_t>(hub + 2 * outline.size() - 1);
    for (std::size_t i = 0; i < outline.size(); ++i) {
        // Miters point left, which is inwards on an outline that runs against the clock, so the
        // turn flips them.
        const std::uint32_t corner = AddRimmed(outline[i], _miters[i] * turn);
        _target->Indices.insert(_target->Indices.end(),
                                {hub, before, corner, before, before + 1, corner, before + 1, corner + 1, corner});
        before = corner;
    }
    return true;
}

void VectorFiller::CollectEdges(const VectorPath& core) {
    _edges.clear();
    for (const VectorPath::Part& part : core.Parts) {
        if (part.Count < 3) continue;
        const std::span<const Vec2> outline = core.PointsOf(part);
        FindMiters(outline, _miters);
        for (std::size_t from = outline.size() - 1, to = 0; to < outline.size(); from = to++) {
            // Sides that share a corner have it moved to the same row, so the outline stays
            // closed.
            const Vec2 start = OnWholeRow(outline[from]), end = OnWholeRow(outline[to]), way = end - start;
            // Edges are kept from top to bottom, with the direction in the winding. An upward one
            // has its miters negated so that they point to greater x as well. Level ones are
            // dropped, and AddLevelRims makes up their rims.
            if (way.Y > 0.0f)
                _edges.push_back({start, end, _miters[from], _miters[to], way.X / way.Y, 1});
            else if (way.Y < 0.0f)
                _edges.push_back({end, start, _miters[to] * -1.0f, _miters[from] * -1.0f, way.X / way.Y, -1});
        }
    }
    // The sweep keeps pointers into this list, so it must not change from here on.
    std::ranges::sort(_edges, {}, [](const Edge& edge) { return edge.Top.Y; });
}

// From the top down, stopping wherever an edge begins, ends or crosses another.
void VectorFiller::Sweep() {
    constexpr float never = std::numeric_limits<float>::infinity();
    _crossed.clear();
    _spans.clear();
    auto next = _edges.begin();
    for (float y = _edges.empty() ? never : next->Top.Y; y < never;) {
        std::erase_if(_crossed, [y](const Edge* edge) { return edge->Bottom.Y <= y; });
        for (; next != _edges.end() && next->Top.Y <= y; ++next) _crossed.push_back(&*next);
        // With no edge left the limit stays infinite, which ends the loop after the last spans are
        // written out.
        float limit = next == _edges.end() ? never : next->Top.Y;
        for (const Edge* edge : _crossed) limit = std::min(limit, edge->Bottom.Y);
        const float stop = SortAndFindNextStop(y, limit);
        FindSpans(y);
        ReplaceSpans(y);
        y = stop;
    }
}

float VectorFiller::SortAndFindNextStop(float y, float limit) {
    // Edges that meet at the sweep are told apart a little below it.
    const float below = std::min(std::max(y + Near, std::nextafter(y, limit)), limit);
    // With a stop closer than Near, the middle is compared, because edges may meet again at the
    // stop itself.
    const auto isLeftOf = [y, below](const Edge* a, const Edge* b) {
        const float middle = below - y < Near * 0.9f ? (y + below) * 0.5f : below;
        return a->XAt(middle) < b->XAt(middle);
    };
    // They are nearly in order from the last stop.
    for (std::size_t i = 1; i < _crossed.size(); ++i)
        for (std::size_t j = i; j > 0 && isLeftOf(_crossed[j], _crossed[j - 1]); --j)
            std::swap(_crossed[j], _crossed[j - 1]);

    for (std::size_t i = 1; i < _crossed.size(); ++i) {
        const Edge &left = *_crossed[i - 1], &right = *_crossed[i];
        if (left.Slope <= right.Slope || left.XAt(limit) <= right.XAt(limit) + Near) continue;
        // Left at x 0 with slope 1 and right at x 4 with slope -1 meet 4 / 2 = 2 below y.
        const float crossing = y + (right.XAt(y) - left.XAt(y)) / (left.Slope - right.Slope);
        // Not before `below`, so that the sweep moves on even where the crossing rounds to y.
        limit = std::min(std::max(crossing, below), limit);
    }
    return limit;
}

void VectorFiller::FindSpans(float y) {
    _nextSpans.clear();
    int winding = 0;
    for (const Edge* edge : _crossed) {
        // Windings of 1, 1, -1, -1 give one span from the first edge to the fourth, so overlaps
        // are covered once.
        if (winding == 0) _nextSpans.push_back({edge, edge, y});
        winding += edge->Winding;
        _nextSpans.back().Right = edge;
    }
}

// A span whose two edges stay goes on growing.
void VectorFiller::ReplaceSpans(float y) {
    _marks.clear();
    for (const Span& span : _spans) {
        const auto same = std::ranges::find(_nextSpans, span.Left, &Span::Left);
        if (same != _nextSpans.end() && same->Right == span.Right) {
            // Taking over the older top puts off the trapezoid, and tells the span from a new one
            // in the test below.
            same->Top = span.Top;
            continue;
        }
        AddTrapezoid(span, y);
        AddMarks(span, y, -1);
    }
    for (const Span& span : _nextSpans)
        if (span.Top == y) AddMarks(span, y, 1);
    AddLevelRims(y);
    std::swap(_spans, _nextSpans);
}

void VectorFiller::AddMarks(const Span& span, float y, int change) {
    _marks.push_back({span.Left->XAt(y), change});
    _marks.push_back({span.Right->XAt(y), -change});
}

void VectorFiller::AddTrapezoid(const Span& span, float bottom) {
    const auto corner = [this](const Edge& edge, float y, float side) {
        return AddRimmed({edge.XAt(y), y}, edge.MiterAt(y) * side);
    };
    const std::uint32_t topLeft = corner(*span.Left, span.Top, -1.0f);
    const std::uint32_t topRight = corner(*span.Right, span.Top, 1.0f);
    const std::uint32_t bottomRight = corner(*span.Right, bottom, 1.0f);
    const std::uint32_t bottomLeft = corner(*span.Left, bottom, -1.0f);
    AddQuad(topLeft, topRight, bottomRight, bottomLeft);
    AddQuad(topLeft + 1, topLeft, bottomLeft, bottomLeft + 1);
    AddQuad(topRight, topRight + 1, bottomRight + 1, bottomRight);
}

// Where a span begins and none ends, the outline runs level above it, and the other way round.
void VectorFiller::AddLevelRims(float y) {
    std::ranges::sort(_marks, {}, &Mark::X);
    int begun = 0;
    for (std::size_t i = 0; i + 1 < _marks.size(); ++i) {
        begun += _marks[i].Change;
        // If 0 to 10 ends where 0 to 4 begins, the stretch up to 4 cancels out and only 4 to 10
        // gets a rim, downwards.
        if (begun == 0 || _marks[i + 1].X - _marks[i].X < 10.0f * Near) continue;
        const Vec2 outwards{0.0f, begun > 0 ? -1.0f : 1.0f};
        const std::uint32_t left = AddRimmed({_marks[i].X, y}, outwards);
        const std::uint32_t right = AddRimmed({_marks[i + 1].X, y}, outwards);
        AddQuad(left, left + 1, right + 1, right);
    }
}

// The point in full colour, and after it the clear one at the end of its rim.
std::uint32_t VectorFiller::AddRimmed(Vec2 point, Vec2 outwards) {
    const auto index = static_cast<std::uint32_t>(_target->Vertices.size());
    _target->Vertices.push_back({point, {}, _color});
    _target->Vertices.push_back({point + outwards * _rim, {}, {_color.R, _color.G, _color.B, 0}});
    return index;
}

void VectorFiller::AddQuad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    _target->Indices.insert(_target->Indices.end(), {a, b, c, a, c, d});
}

} // namespace engine::menu
