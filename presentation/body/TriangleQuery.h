#pragma once

#include <span>
#include <vector>

#include "engine/core/Math.h"

namespace presentation {

/// Finds the point of many triangles that lies nearest to a given one. Triangles that only moved cost a refit.
class TriangleQuery {
public:
    /// Three corners for each triangle; they stay the caller's and must live as long as questions are asked.
    /// `sameTriangles`: they only moved since the last build. `chunk` triangles in a row share a box.
    void Build(std::span<const engine::Vec3> corners, bool sameTriangles, int chunk = 1);
    /// `corner` is the index of the triangle's first corner, -1 when there is none. Of equally near triangles the first
    /// one counts.
    bool Closest(engine::Vec3 p, engine::Vec3& point, int& corner) const;

private:
    struct Box {
        engine::Vec3 Min;
        engine::Vec3 Max;

        /// Around no point at all.
        static Box Empty();
        void Add(const Box& other);
        void Add(engine::Vec3 point) { Add(Box{point, point}); }
        /// The square of the distance to the box; 0 inside.
        float Distance(engine::Vec3 p) const;
    };
    /// `chunk` triangles in a row, or what is left of them.
    struct Item {
        TriangleQuery::Box Box;
        /// By which the tree is split.
        engine::Vec3 Center;
    };
    struct Node {
        TriangleQuery::Box Box;
        int Start = 0;
        /// Of a leaf; 0 for an inner node.
        int Count = 0;
        int Left = -1;
        int Right = -1;
    };
    struct Nearest {
        engine::Vec3 Point;
        int Corner;
        float Distance;
    };

    std::span<const engine::Vec3> CornersOf(int item) const;
    Box BoxOf(int start, int count) const;
    int BuildNode(int start, int count);
    int Split(int start, int count, const Box& box);
    void Refit(int node);
    void Visit(int node, engine::Vec3 p, Nearest& best) const;
    void Visit(std::span<const engine::Vec3> triangles, engine::Vec3 p, Nearest& best) const;

    std::span<const engine::Vec3> _corners;
    std::vector<Item> _items;
    /// Numbers of items; each node covers a stretch of them.
    std::vector<int> _order;
    std::vector<Node> _nodes;
    int _chunk = 1;
};

} // namespace presentation
