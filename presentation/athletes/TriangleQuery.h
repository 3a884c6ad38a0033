#pragma once

#include <span>
#include <vector>

#include "engine/Math.h"

namespace presentation {

/// Finds the point of many triangles that lies nearest to a given one. Triangles that only moved cost a refit.
class TriangleQuery {
public:
    /// Three corners for each triangle; they stay the caller's and must live as long as questions are asked.
    /// `sameTriangles`: they only moved since the last build. `chunk` triangles in a row share a box.
    void Build(std::span<const engine::Vec3> corners, bool sameTriangles, int chunk = 1);
    /// `corner` is the index of the triangle's first corner, -1 when there is none.
    bool Closest(engine::Vec3 p, engine::Vec3& point, int& corner) const;

private:
    struct Node {
        engine::Vec3 Min;
        engine::Vec3 Max;
        int Start = 0;
        /// Of a leaf; 0 for an inner node.
        int Count = 0;
        int Left = -1;
        int Right = -1;
    };

    std::span<const engine::Vec3> _corners;
    std::vector<int> _order;
    std::vector<Node> _nodes;
};

} // namespace presentation
