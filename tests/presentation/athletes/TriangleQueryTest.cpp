/*
 * Compares the triangle query with a plain search through a random cloud of small triangles. Both
 * have to name the same triangle, by the index of its first corner, after a fresh build as well as
 * after one that is told the triangles are the same as before. A second test covers ties and input
 * without a single triangle.
 */
#include "presentation/body/TriangleQuery.h"

#include <gtest/gtest.h>

#include <random>

#include "presentation/body/SkinnedContactSurface.h"

using engine::Vec3;

namespace presentation {
namespace {

struct Cloud {
    // The fixed seed makes each run build the same cloud and ask the same points.
    std::mt19937 Random{7};
    std::vector<Vec3> Corners;

    float Number(float range) { return std::uniform_real_distribution<float>(-range, range)(Random); }
    Vec3 Point(float range) {
        const float x = Number(range);
        const float y = Number(range);
        return {x, y, Number(range)};
    }
    explicit Cloud(int triangles) {
        for (int i = 0; i < triangles; ++i) {
            const Vec3 center = Point(1.0f);
            for (int corner = 0; corner < 3; ++corner) Corners.push_back(center + Point(0.1f));
        }
    }
    /// By asking every triangle.
    int Nearest(Vec3 p) const {
        float best = std::numeric_limits<float>::infinity();
        int corner = -1;
        for (std::size_t i = 0; i < Corners.size(); i += 3) {
            const Vec3 near = SkinnedContactSurface::ClosestPoint(p, Corners[i], Corners[i + 1], Corners[i + 2]);
            // Only a smaller distance replaces the best, so the first of several equal triangles
            // wins. The index is that of a corner: the sixth triangle gives 15. An empty cloud
            // gives -1.
            if (engine::LengthSquared(near - p) >= best) continue;
            best = engine::LengthSquared(near - p);
            corner = static_cast<int>(i);
        }
        return corner;
    }
};

TEST(TriangleQuery, FindsWhatAskingEveryTriangleFinds) {
    for (const int chunk : {1, 4}) {
        Cloud cloud(230);
        TriangleQuery query;
        query.Build(cloud.Corners, false, chunk);
        for (int round = 0; round < 2; ++round) {
            for (int i = 0; i < 100; ++i) {
                // The cloud reaches to about 1.1 on each axis, so points up to 1.5 also ask from
                // outside it.
                const Vec3 p = cloud.Point(1.5f);
                Vec3 point;
                int corner = -1;
                ASSERT_TRUE(query.Closest(p, point, corner));
                EXPECT_EQ(corner, cloud.Nearest(p));
            }
            // The same triangles elsewhere.
            for (Vec3& corner : cloud.Corners) corner = Vec3{corner.Z * 2.0f, corner.X, corner.Y};
            // Number and order of the corners are unchanged but their places are not, so the
            // second round would find wrong triangles if old positions were still in use.
            query.Build(cloud.Corners, true, chunk);
        }
    }
}

TEST(TriangleQuery, EqualTrianglesAndNone) {
    const std::vector<Vec3> one{{0.0f, 0.0f, 0.0f}, {1.0f, 0.0f, 0.0f}, {0.0f, 1.0f, 0.0f}};
    std::vector<Vec3> many;
    for (int i = 0; i < 40; ++i) many.insert(many.end(), one.begin(), one.end());
    TriangleQuery query;
    Vec3 point;
    int corner = 0;
    query.Build(many, false);
    ASSERT_TRUE(query.Closest({0.25f, 0.25f, 1.0f}, point, corner));
    // All 40 copies are equally near, and the first has to win, as in the plain search.
    EXPECT_EQ(corner, 0);
    EXPECT_EQ(point, (Vec3{0.25f, 0.25f, 0.0f}));

    // A build that claims to be the same, but is not.
    query.Build(std::span(many).first(2), true);
    EXPECT_FALSE(query.Closest({}, point, corner));
    EXPECT_EQ(corner, -1);
}

} // namespace
} // namespace presentation
