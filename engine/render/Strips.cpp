/*
 * Turns lines and trails into flat ribbons of triangles that face the eye, built anew each time
 * they are collected. `Collect` lists knots with a place, a width and a share of the way;
 * `AddRibbon` spreads each into two vertices and hands the mesh to the draw list. A trail gathers
 * its own points in `OnLateTick` and drops them by age, so its ribbon depends on that call having
 * run.
 */
#include "engine/render/Strips.h"

#include "engine/core/Time.h"
#include "engine/gpu/DrawList.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

struct Knot {
    Vec3 At;
    float Width = 0.0f;
    /// 0 at the start, 1 at the end.
    float Share = 0.0f;
};

/// A ribbon through the knots, its face towards the eye, with half-round ends when `caps` is above 0.
void AddRibbon(DrawList& list, const Renderer& from, std::vector<Knot>& knots, const Color& start, const Color& end,
               int caps, const Bounds& bounds) {
    if (knots.size() < 2 || !from.Material()) return;
    // Static so that their memory is used again; two calls must therefore not run at the same
    // time.
    static std::vector<FreshVertex> vertices;
    static std::vector<std::uint32_t> triangles;
    static std::vector<Knot> all;
    vertices.clear();
    triangles.clear();
    all.clear();

    // A round end is a few more knots of shrinking width.
    const auto cap = [&](const Knot& knot, Vec3 out, bool first) {
        const float length = out.Length();
        // Neighbours in one place give no direction to point the cap in, and the division below
        // would fail.
        if (caps <= 0 || length < 1e-6f) return;
        for (int i = 1; i <= caps; ++i) {
            // Knots must stay in order along the ribbon, so the front cap runs from the tip
            // inwards. With `caps` 2 its shares are 2/3 and 1/3, at the back 1/3 and 2/3; at 2/3
            // the width is sqrt(1 - 4/9), about 0.75 of the full one.
            const float share = static_cast<float>(first ? caps + 1 - i : i) / static_cast<float>(caps + 1);
            const Vec3 at = knot.At + out * (share * knot.Width * 0.5f / length);
            all.push_back({at, knot.Width * std::sqrt(1.0f - share * share), knot.Share});
        }
    };
    cap(knots.front(), knots.front().At - knots[1].At, true);
    all.insert(all.end(), knots.begin(), knots.end());
    cap(knots.back(), knots.back().At - knots[knots.size() - 2].At, false);

    const Color first = start.Linear(), last = end.Linear();
    for (std::size_t i = 0; i < all.size(); ++i) {
        // From the knot before to the one after, which halves the bend at a corner; the end knots
        // stand in for their missing neighbour.
        const Vec3 along = all[std::min(i + 1, all.size() - 1)].At - all[i > 0 ? i - 1 : 0].At;
        Vec3 side = Vec3::Cross(list.Eye - all[i].At, along);
        const float length = side.Length();
        // Seen exactly end on, there is no sideways direction, and the ribbon shrinks to nothing
        // here.
        side = length > 1e-9f ? side * (all[i].Width * 0.5f / length) : Vec3{};
        const Color tint = Color::Lerp(first, last, all[i].Share);
        vertices.push_back({all[i].At + side, {all[i].Share, 1.0f}, tint});
        vertices.push_back({all[i].At - side, {all[i].Share, 0.0f}, tint});
        if (i == 0) continue;
        // Even vertices lie on one edge, odd ones on the other. For the second knot `a` is 0 and
        // `b` is 2: triangles 0 2 1 and 1 2 3.
        const auto b = static_cast<std::uint32_t>(i * 2), a = b - 2;
        for (const std::uint32_t v : {a, b, a + 1, a + 1, b, b + 1}) triangles.push_back(v);
    }
    list.Add(from, *from.Materials.front(), vertices, triangles, bounds);
}

} // namespace

Bounds LineRenderer::Bounds() const {
    const engine::Bounds own = engine::Bounds::Around(Points);
    engine::Bounds world = InWorldSpace ? own : own.Moved(Owner().LocalToWorld());
    // Widths are in world units whatever the node's scale, so half the larger one is added after
    // the move.
    const float reach = std::max(StartWidth, EndWidth) * 0.5f;
    world.Extents += {reach, reach, reach};
    return world;
}

void LineRenderer::Collect(DrawList& list) {
    static std::vector<Knot> knots;
    knots.clear();
    // Closing repeats the first point at the end: four points give five knots, the last with share
    // 1. Two points stay open.
    const std::size_t count = Points.size() + (Closed && Points.size() > 2 ? 1 : 0);
    for (std::size_t i = 0; i < count; ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(count - 1);
        const Vec3 point = Points[i % Points.size()];
        knots.push_back(
            {InWorldSpace ? point : Owner().ToWorld(point), base::Lerp(StartWidth, EndWidth, share), share});
    }
    AddRibbon(list, *this, knots, StartColor, EndColor, 0, Bounds());
}

void TrailRenderer::OnLateTick() {
    const float now = Time::Now();
    // Runs even when not emitting, so that a trail that was switched off still fades away.
    std::erase_if(_trail, [&](const Point& point) { return now - point.Born > Seconds; });
    const Vec3 at = Owner().Position();
    if (Emitting && (_trail.empty() || Vec3::Distance(_trail.back().At, at) >= MinVertexDistance))
        _trail.push_back({at, now});
}

Bounds TrailRenderer::Bounds() const {
    engine::Bounds all{Owner().Position(), {}};
    for (const Point& point : _trail) all = all.With({point.At, {}});
    const float reach = std::max(StartWidth, EndWidth) * 0.5f;
    all.Extents += {reach, reach, reach};
    return all;
}

void TrailRenderer::Collect(DrawList& list) {
    static std::vector<Knot> knots;
    knots.clear();
    const float now = Time::Now();
    // It starts at the node itself and ends with the oldest point.
    if (Emitting && !_trail.empty()) knots.push_back({Owner().Position(), StartWidth, 0.0f});
    for (auto point = _trail.rbegin(); point != _trail.rend(); ++point) {
        // By age, not by distance: with `Seconds` 0.5 a point 0.1 seconds old has share 0.2. The
        // lower limit avoids dividing by zero.
        const float share = std::min((now - point->Born) / std::max(Seconds, 1e-6f), 1.0f);
        // The newest point often lies where the node is; a doubled knot would leave the cap
        // without a direction.
        if (!knots.empty() && Vec3::Distance(knots.back().At, point->At) < 1e-5f) continue;
        knots.push_back({point->At, base::Lerp(StartWidth, EndWidth, share), share});
    }
    AddRibbon(list, *this, knots, StartColor, EndColor, CapVertices, Bounds());
}

} // namespace engine
