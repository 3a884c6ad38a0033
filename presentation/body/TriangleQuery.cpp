/*
 * Finds the nearest point by searching a tree of boxes. Build cuts the corners into items of
 * `chunk` triangles, boxes each item and splits them into nodes; when the triangles only moved, it
 * keeps the tree and renews its boxes. Closest starts at node 0 and skips boxes that lie farther
 * off than the best point so far. Distances are squared throughout. The corners are only viewed,
 * so after they move Build must run again before the next question.
 */
#include "presentation/body/TriangleQuery.h"

#include <limits>
#include <numeric>

#include "presentation/body/SkinnedContactSurface.h"

using engine::Vec3;

namespace presentation {
namespace {

constexpr float Endless = std::numeric_limits<float>::infinity();

float Along(Vec3 v, int axis) { return axis == 0 ? v.X : axis == 1 ? v.Y : v.Z; }

int LongestAxis(Vec3 size) {
    if (size.X > size.Y && size.X > size.Z) return 0;
    return size.Y > size.Z ? 1 : 2;
}

} // namespace

// Inverted bounds, so that the first point added becomes both corners of the box.
TriangleQuery::Box TriangleQuery::Box::Empty() { return {{Endless, Endless, Endless}, {-Endless, -Endless, -Endless}}; }

void TriangleQuery::Box::Add(const Box& other) {
    Min = engine::Min(Min, other.Min);
    Max = engine::Max(Max, other.Max);
}

float TriangleQuery::Box::Distance(Vec3 p) const {
    // On each axis at most one difference is positive, and the zero drops the other: for a box
    // from 0 to 1 and p at 3, max(-3, 2) gives 2, which adds 4 to the square.
    return engine::LengthSquared(engine::Max(engine::Max(Min - p, p - Max), {}));
}

std::span<const Vec3> TriangleQuery::CornersOf(int item) const {
    const auto size = static_cast<std::size_t>(_chunk) * 3;
    const std::size_t first = static_cast<std::size_t>(item) * size;
    // The last item may be short: with 7 triangles in chunks of 3, item 2 starts at corner 18 and
    // gets the 3 corners that are left.
    return _corners.subspan(first, std::min(size, _corners.size() - first));
}

void TriangleQuery::Build(std::span<const Vec3> corners, bool sameTriangles, int chunk) {
    const std::size_t used = corners.size() / 3 * 3;
    chunk = std::max(chunk, 1);
    // Worked out before the members below are overwritten, since it compares with the last build.
    const bool refits = sameTriangles && used == _corners.size() && chunk == _chunk && !_nodes.empty();
    _corners = corners.first(used);
    _chunk = chunk;

    const std::size_t each = static_cast<std::size_t>(chunk) * 3;
    _items.resize((used + each - 1) / each);
    for (std::size_t i = 0; i < _items.size(); ++i) {
        Item& item = _items[i];
        const std::span<const Vec3> points = CornersOf(static_cast<int>(i));
        item.Box = Box::Empty();
        for (const Vec3 point : points) item.Box.Add(point);
        item.Center = chunk > 1 ? (item.Box.Min + item.Box.Max) * 0.5f : (points[0] + points[1] + points[2]) / 3.0f;
    }
    if (refits) {
        Refit(0);
        return;
    }
    _order.resize(_items.size());
    std::iota(_order.begin(), _order.end(), 0);
    _nodes.clear();
    if (!_items.empty()) BuildNode(0, static_cast<int>(_items.size()));
}

TriangleQuery::Box TriangleQuery::BoxOf(int start, int count) const {
    Box box = Box::Empty();
    for (int i = start; i < start + count; ++i) box.Add(_items[static_cast<std::size_t>(_order[i])].Box);
    return box;
}

int TriangleQuery::BuildNode(int start, int count) {
    const int leaf = _chunk > 1 ? 2 : 8;
    const auto index = static_cast<int>(_nodes.size());
    const Box box = BoxOf(start, count);
    // Pushed before its children, which makes the root node 0. It is filled in later by index,
    // because the recursion may move the vector's storage.
    _nodes.push_back({box, start, count});
    if (count <= leaf) return index;

    const int left = Split(start, count, box);
    const int low = BuildNode(start, left);
    const int high = BuildNode(start + left, count - left);
    _nodes[index] = {box, start, 0, low, high};
    return index;
}

/// Brings the items of the lower half to the front, and tells how many they are.
int TriangleQuery::Split(int start, int count, const Box& box) {
    const int axis = LongestAxis(box.Max - box.Min);
    const float middle = (Along(box.Min, axis) + Along(box.Max, axis)) / 2.0f;
    const auto first = _order.begin() + start;
    const auto second = std::partition(first, first + count, [&](int item) {
        return Along(_items[static_cast<std::size_t>(item)].Center, axis) < middle;
    });
    const auto left = static_cast<int>(second - first);
    // When all centers fall on one side, halving by count keeps both parts non-empty, so that the
    // recursion ends.
    return left == 0 || left == count ? count / 2 : left;
}

void TriangleQuery::Refit(int node) {
    Node& it = _nodes[static_cast<std::size_t>(node)];
    if (it.Count > 0) {
        it.Box = BoxOf(it.Start, it.Count);
        return;
    }
    // Children come first, because this box is joined from theirs.
    Refit(it.Left);
    Refit(it.Right);
    it.Box = _nodes[static_cast<std::size_t>(it.Left)].Box;
    it.Box.Add(_nodes[static_cast<std::size_t>(it.Right)].Box);
}

bool TriangleQuery::Closest(Vec3 p, Vec3& point, int& corner) const {
    Nearest best{{}, -1, Endless};
    if (!_nodes.empty()) Visit(0, p, best);
    point = best.Point;
    corner = best.Corner;
    return corner >= 0;
}

void TriangleQuery::Visit(int node, Vec3 p, Nearest& best) const {
    const Node& it = _nodes[static_cast<std::size_t>(node)];
    // Strictly greater: a box at the same distance may still hold an earlier triangle, which wins
    // a tie.
    if (it.Box.Distance(p) > best.Distance) return;
    if (it.Count == 0) {
        // The nearer child is likely to shrink the best distance, so that the other can be
        // skipped.
        const bool leftFirst = _nodes[static_cast<std::size_t>(it.Left)].Box.Distance(p) <=
                               _nodes[static_cast<std::size_t>(it.Right)].Box.Distance(p);
        Visit(leftFirst ? it.Left : it.Right, p, best);
        Visit(leftFirst ? it.Right : it.Left, p, best);
        return;
    }
    for (int i = it.Start; i < it.Start + it.Count; ++i) {
        const int item = _order[static_cast<std::size_t>(i)];
        if (_items[static_cast<std::size_t>(item)].Box.Distance(p) <= best.Distance) Visit(CornersOf(item), p, best);
    }
}

void TriangleQuery::Visit(std::span<const Vec3> triangles, Vec3 p, Nearest& best) const {
    for (std::size_t i = 0; i < triangles.size(); i += 3) {
        const Vec3 near = SkinnedContactSurface::ClosestPoint(p, triangles[i], triangles[i + 1], triangles[i + 2]);
        const float distance = engine::LengthSquared(near - p);
        // The span is a part of `_corners`, so the difference of the pointers is the index in the
        // whole list.
        const auto corner = static_cast<int>(triangles.data() + i - _corners.data());
        if (distance < best.Distance || (distance == best.Distance && corner < best.Corner))
            best = {near, corner, distance};
    }
}

} // namespace presentation
