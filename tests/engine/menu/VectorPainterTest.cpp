/*
 * Blends the triangles a VectorPainter emits into a 100 by 100 grid of opacities and compares that
 * with known areas, distances and winding numbers. Coverage runs a painting once on a fresh mesh
 * and keeps just the grid. The geometry helpers work from the painting's points, not from its
 * mesh, so their answer is independent. Random shapes come from fixed seeds, so a failing round
 * can be repeated.
 */
#include "engine/menu/paint/VectorPainter.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <numbers>
#include <numeric>
#include <random>

#include "engine/menu/paint/VectorFiller.h"

namespace engine::menu {
namespace {

constexpr float Pi = std::numbers::pi_v<float>;
constexpr int Side = 100;

using Painting = std::function<void(VectorPainter&)>;

/// How much of each pixel a painting covers, mixed as the graphics card would.
class Coverage {
public:
    // Indices are read in threes, so their count must be a multiple of three. An index past the
    // last vertex throws from at() instead of reading stray memory.
    explicit Coverage(const Painting& paint) {
        VectorMesh mesh;
        VectorPainter painter(mesh, 1.0f);
        paint(painter);
        for (std::size_t i = 0; i < mesh.Indices.size(); i += 3)
            Mix(mesh.Vertices.at(mesh.Indices[i]), mesh.Vertices.at(mesh.Indices[i + 1]),
                mesh.Vertices.at(mesh.Indices[i + 2]));
    }

    // Slightly off the true centre, so that samples miss common edges. The diagonal from (10, 10)
    // to (90, 90) runs through (50.5, 50.5) but not (50.50137, 50.50291); a sample on an edge
    // shared by two triangles would be blended twice.
    static Vec2 CenterOf(int x, int y) { return {static_cast<float>(x) + 0.50137f, static_cast<float>(y) + 0.50291f}; }
    float At(int x, int y) const { return _alpha[static_cast<std::size_t>(y * Side + x)]; }
    float Most() const { return std::ranges::max(_alpha); }
    float Area() const { return std::accumulate(_alpha.begin(), _alpha.end(), 0.0f); }

private:
    // The weights u, v and w belong to a, b and c and add up to 1. Dividing by the signed area
    // makes them non-negative inside the triangle for either winding.
    void Mix(const Canvas::Vertex& a, const Canvas::Vertex& b, const Canvas::Vertex& c) {
        const float whole = Cross(b.At - a.At, c.At - a.At);
        if (whole == 0.0f) return;
        const auto [left, right] = std::minmax({a.At.X, b.At.X, c.At.X});
        const auto [top, bottom] = std::minmax({a.At.Y, b.At.Y, c.At.Y});
        for (int y = std::max(0, static_cast<int>(top)); y <= std::min(Side - 1, static_cast<int>(bottom)); ++y)
            for (int x = std::max(0, static_cast<int>(left)); x <= std::min(Side - 1, static_cast<int>(right)); ++x) {
                const Vec2 p = CenterOf(x, y);
                const float u = Cross(b.At - p, c.At - p) / whole, v = Cross(c.At - p, a.At - p) / whole;
                const float w = Cross(a.At - p, b.At - p) / whole;
                if (u < 0.0f || v < 0.0f || w < 0.0f) continue;
                float& alpha = _alpha[static_cast<std::size_t>(y * Side + x)];
                // Two layers of 0.4 give 0.4 + 0.6 * 0.4 = 0.64, which is how a stroke blended
                // twice shows up.
                alpha += (1.0f - alpha) * (u * a.Tint.A + v * b.Tint.A + w * c.Tint.A) / 255.0f;
            }
    }

    std::vector<float> _alpha = std::vector<float>(Side * Side);
};

// The first point goes out as MoveTo and again as LineTo, so the path starts with a segment of no
// length. Needs at least one point and leaves the path open.
void Trace(VectorPainter& painter, const std::vector<Vec2>& points) {
    painter.MoveTo(points.front());
    for (const Vec2 point : points) painter.LineTo(point);
}

// One Fill takes the parts together, so an inner part of opposite winding can cut a hole. The
// points are copied because the painting runs later.
Painting Filled(std::vector<std::vector<Vec2>> parts) {
    return [parts](VectorPainter& painter) {
        for (const auto& part : parts) Trace(painter, part);
        painter.Fill();
    };
}

Painting Stroked(std::vector<Vec2> line, float width, LineJoin join, LineCap cap, float alpha = 1.0f) {
    return [=](VectorPainter& painter) {
        painter.StrokeColor = Color::White.WithAlpha(alpha);
        painter.LineWidth = width;
        painter.Join = join;
        painter.Cap = cap;
        Trace(painter, line);
        painter.Stroke();
    };
}

// Projects p onto each segment and clamps to its ends: from (13, 4) to the segment (0, 0)-(10, 0),
// t is 1.3, clamped to 1, and the distance 5. The 1e-9 floor keeps a repeated point from dividing
// zero by zero.
float DistanceToLine(Vec2 p, const std::vector<Vec2>& line) {
    float nearest = std::numeric_limits<float>::infinity();
    for (std::size_t i = 1; i < line.size(); ++i) {
        const Vec2 way = line[i] - line[i - 1];
        const float t = std::clamp(Vec2::Dot(p - line[i - 1], way) / std::max(Vec2::Dot(way, way), 1e-9f), 0.0f, 1.0f);
        nearest = std::min(nearest, Vec2::Distance(p, line[i - 1] + way * t));
    }
    return nearest;
}

// Counts signed crossings of a level ray from p, so the last point must repeat the first. Zero
// belongs to the non-negative side, which makes a corner exactly level with p count once, not
// twice.
int WindingAround(Vec2 p, const std::vector<Vec2>& closed) {
    int winding = 0;
    for (std::size_t i = 1; i < closed.size(); ++i) {
        const Vec2 a = closed[i - 1] - p, b = closed[i] - p;
        if ((a.Y < 0.0f) != (b.Y < 0.0f) && (Cross(a, b) > 0.0f) == (a.Y < 0.0f)) winding += a.Y < 0.0f ? 1 : -1;
    }
    return winding;
}

/// On a coarse grid, so that level edges, shared corners and edges on one another are common.
std::vector<Vec2> Scribble(std::mt19937& random) {
    std::vector<Vec2> points(3 + random() % 8);
    for (Vec2& point : points) {
        // Coordinates are 15, 25 and so on up to 85, which leaves a stroke of width 12 room inside
        // the grid.
        point.X = static_cast<float>(15 + random() % 8 * 10);
        point.Y = static_cast<float>(15 + random() % 8 * 10);
    }
    return points;
}

TEST(VectorPainter, CoversTheAreaOfEachShape) {
    const std::vector<Vec2> square{{10, 10}, {90, 10}, {90, 90}, {10, 90}};
    const std::vector<Vec2> corner{{20, 20}, {70, 20}, {70, 70}};
    // The hollow shape is 6400 less a 40 by 60 notch, the sliver 80 * 0.3. Each leg of the corner
    // stroke covers 50 * 20, and a miter fills the outer 10 by 10 square that balances the overlap
    // inside. A bevel loses half that square, 50, and two square caps add 200 each. Round trades
    // the square for a quarter disc, 25 Pi, and adds two half discs, 100 Pi.
    const struct {
        const char* Name;
        Painting Paint;
        float Area;
    } rows[] = {
        {"square", Filled({square}), 6400},
        {"against the clock", Filled({{{10, 10}, {10, 90}, {90, 90}}}), 3200},
        {"hollow", Filled({{{10, 10}, {30, 10}, {30, 70}, {70, 70}, {70, 10}, {90, 10}, {90, 90}, {10, 90}}}), 4000},
        {"hole", Filled({square, {{30, 30}, {30, 70}, {70, 70}, {70, 30}}}), 4800},
        {"no hole", Filled({square, {{30, 30}, {70, 30}, {70, 70}, {30, 70}}}), 6400},
        {"sliver", Filled({{{10, 20}, {90, 40}, {90, 40.3f}, {10, 20.3f}}}), 24},
        {"disc",
         [](VectorPainter& p) {
             p.Arc({50, 50}, 40, 0, 360);
             p.Fill();
         },
         Pi * 1600},
        {"ring",
         [](VectorPainter& p) {
             p.LineWidth = 6;
             p.Arc({50, 50}, 40, 0, -360);
             p.ClosePath();
             p.Stroke();
         },
         Pi * 80 * 6},
        {"curve",
         [](VectorPainter& p) {
             // The curve is x = 80(3t² - 2t³), y = 240t(1 - t) from its base line, and integrating
             // y over x gives 0.6 of the 80 by 80 box.
             p.MoveTo({10, 90});
             p.CurveTo({10, 10}, {90, 10}, {90, 90});
             p.Fill();
         },
         0.6f * 6400},
        {"miter, butt", Stroked(corner, 20, LineJoin::Miter, LineCap::Butt), 2000},
        {"bevel, square", Stroked(corner, 20, LineJoin::Bevel, LineCap::Square), 2000 - 50 + 400},
        {"round", Stroked(corner, 20, LineJoin::Round, LineCap::Round), 1900 + Pi * 125},
        {"hair", Stroked({{10, 20}, {90, 80}}, 0.4f, LineJoin::Miter, LineCap::Butt), 40},
    };
    // The fixed 3 pixels carry the thin shapes, where 0.8 percent is next to nothing.
    for (const auto& row : rows)
        EXPECT_NEAR(Coverage(row.Paint).Area(), row.Area, 0.008f * row.Area + 3.0f) << row.Name;
}

TEST(VectorPainter, MakesEdgesOnePixelSoft) {
    const Coverage box(Filled({{{10.25f, 10}, {90, 10}, {90, 90}, {10.25f, 90}}}));
    EXPECT_NEAR(box.At(9, 50), 0.0f, 0.01f);
    // The edge at 10.25 leaves three quarters of pixel 10 covered. The edge at 90 lies on a pixel
    // border, so both its neighbours stay sharp.
    EXPECT_NEAR(box.At(10, 50), 0.75f, 0.01f);
    EXPECT_NEAR(box.At(11, 50), 1.0f, 0.01f);
    EXPECT_NEAR(box.At(89, 50), 1.0f, 0.01f);
    EXPECT_NEAR(box.At(90, 50), 0.0f, 0.01f);
}

TEST(VectorPainter, FillsAnyScribbleByTheNonZeroRule) {
    std::mt19937 random(1);
    for (int round = 0; round < 100; ++round) {
        std::vector<Vec2> points = Scribble(random);
        points.push_back(points.front());
        const Coverage coverage(Filled({points}));
        int wrong = 0;
        for (int y = 0; y < Side; ++y)
            for (int x = 0; x < Side; ++x) {
                const Vec2 p = Coverage::CenterOf(x, y);
                // Pixels near an edge are skipped, since softening makes them neither 0 nor 1.
                if (DistanceToLine(p, points) > 4.5f)
                    wrong += std::abs(coverage.At(x, y) - (WindingAround(p, points) != 0 ? 1.0f : 0.0f)) > 0.01f;
            }
        EXPECT_EQ(wrong, 0) << round;
    }
}

TEST(VectorPainter, MixesAStrokeInOnceWhereItCoversItself) {
    std::mt19937 random(2);
    for (int round = 0; round < 100; ++round) {
        const std::vector<Vec2> line = Scribble(random);
        const Coverage coverage(Stroked(line, 12, LineJoin::Round, LineCap::Round, 0.4f));
        int missed = 0, doubled = 0;
        for (int y = 0; y < Side; ++y)
            for (int x = 0; x < Side; ++x) {
                const float distance = DistanceToLine(Coverage::CenterOf(x, y), line), alpha = coverage.At(x, y);
                // The stroke reaches 6 from its line. Between 5 and 7 nothing is checked, which
                // leaves room for the soft rim.
                missed += (distance < 5.0f && alpha < 0.39f) || (distance > 7.0f && alpha > 0.05f);
                doubled += distance < 3.0f && alpha > 0.41f;
            }
        EXPECT_EQ(missed, 0) << round;
        EXPECT_EQ(doubled, 0) << round;
    }
}

// A second part that draws nothing keeps a stroke from the quick way of rings and arcs.
TEST(VectorPainter, StrokesArcsAndBentLinesAlikeAloneAndAmongOthers) {
    std::mt19937 random(3);
    const auto upTo = [&](unsigned most) { return static_cast<float>(random() % (most + 1)); };
    for (int round = 0; round < 400; ++round) {
        // Sweeps run from -400 to 400 degrees, so some arcs go past a full turn in either
        // direction. Both kinds of shape are drawn from the generator in each round, whichever is
        // painted.
        const float radius = 2 + upTo(28), from = upTo(360), sweep = upTo(800) - 400, width = 2 + upTo(14);
        std::vector<Vec2> line = Scribble(random);
        line.resize(std::min(line.size(), std::size_t{2} + random() % 4));
        const auto join = static_cast<LineJoin>(random() % 3);
        const auto cap = static_cast<LineCap>(random() % 3);
        const bool isClosed = random() % 3 == 0;
        const auto stroked = [&](bool isAlone) {
            return Coverage([&](VectorPainter& painter) {
                painter.StrokeColor = Color::White.WithAlpha(0.5f);
                painter.LineWidth = width;
                painter.Join = join;
                painter.Cap = cap;
                round % 2 == 0 ? painter.Arc({50, 50}, radius, from, from + sweep) : Trace(painter, line);
                if (isClosed) painter.ClosePath();
                if (!isAlone) painter.MoveTo({0, 0});
                painter.Stroke();
            });
        };
        const Coverage alone = stroked(true), among = stroked(false);
        int differing = 0;
        for (int y = 0; y < Side; ++y)
            for (int x = 0; x < Side; ++x) differing += std::abs(alone.At(x, y) - among.At(x, y)) > 0.15f;
        EXPECT_LE(differing, 2) << round;
    }
}

TEST(VectorPainter, StrokesAWholeCircleWithoutASeam) {
    const Coverage ring([](VectorPainter& painter) {
        painter.LineWidth = 20;
        // The circle's rightmost point is (50, 50) and the band there spans x from about 40 to 60,
        // so the window checked below lies wholly inside it.
        painter.Arc({-350, 50}, 400, 0, 360);
        painter.Stroke();
    });
    for (int y = 45; y < 55; ++y)
        for (int x = 42; x < 58; ++x) ASSERT_NEAR(ring.At(x, y), 1.0f, 0.01f) << x << " " << y;
}

TEST(VectorPainter, DrawsNothingOfWhatIsNoShape) {
    constexpr float nan = std::numeric_limits<float>::quiet_NaN();
    const Coverage coverage([](VectorPainter& painter) {
        painter.ClosePath();
        painter.MoveTo({nan, 1});
        painter.CurveTo({nan, 1}, {2, nan}, {nan, nan});
        painter.Arc({50, 50}, nan, 0, nan);
        painter.ClosePath();
        // A line from a point to itself has neither area nor length, so it must leave no dot.
        painter.MoveTo({5, 5});
        painter.LineTo({5, 5});
        painter.Fill();
        painter.Stroke();
    });
    EXPECT_EQ(coverage.Most(), 0.0f);
}

TEST(VectorPainter, CountsTheIndicesOfAMeshFromItsOwnVertices) {
    VectorMesh mesh;
    VectorPainter painter(mesh, 2.0f);
    const std::vector<Canvas::Vertex> corners(3);
    const std::vector<std::uint32_t> triangle{0, 2, 1};
    painter.AddMesh(corners, triangle);
    // The second copy must move up by the three vertices already there: 0, 2, 1 becomes 3, 5, 4.
    painter.AddMesh(corners, triangle);
    EXPECT_EQ(mesh.Indices, (std::vector<std::uint32_t>{0, 2, 1, 3, 5, 4}));
}

} // namespace
} // namespace engine::menu
