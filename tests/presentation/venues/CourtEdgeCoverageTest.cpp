/*
 * Checks the values that edge coverage writes into the extra texture coordinates of a mesh, and
 * which triangle lists it accepts as rectangular faces. A cube is annotated whole, then cut down
 * to its top and annotated again, because the values depend on the neighbouring faces. A second
 * test feeds triangle lists over four corners.
 */
#include "presentation/venues/court/CourtEdgeCoverage.h"

#include <gtest/gtest.h>

namespace presentation {
namespace {

using engine::Mesh;
using engine::MeshData;
using engine::Vec3;
using engine::Vec4;

/// The values of the first vertex that lies on the top.
Vec4 OnTop(const MeshData& mesh, std::size_t channel) {
    // On a cube the normal tells the top apart, as the sides have Y = 0 there and the bottom has
    // -1.
    for (std::size_t i = 0; i < mesh.Positions.size(); ++i)
        if (mesh.Normals[i].Y > 0.5f) return mesh.Uv[channel][i];
    return {};
}

TEST(CourtEdgeCoverage, EveryFaceKnowsItsSizeAndWhatJoinsIt) {
    MeshData cube = Mesh::Cube()->Data();
    ASSERT_TRUE(CourtEdgeCoverage::Annotate(cube));
    EXPECT_EQ(OnTop(cube, 1), (Vec4{0.0f, 0.5f, 0.0f, 2.0f}));
    EXPECT_EQ(OnTop(cube, 2), (Vec4{0.5f, 0.5f, 0.0f, 1.0f}));
    EXPECT_EQ(OnTop(cube, 3), (Vec4{-3.0f, 3.0f, -1.0f, 1.0f}));

    CourtEdgeCoverage::KeepTopSurface(cube);
    // One rectangle is left, made of two triangles.
    EXPECT_EQ(cube.TriangleCount(), 2);
    ASSERT_TRUE(CourtEdgeCoverage::Annotate(cube));
    EXPECT_EQ(OnTop(cube, 3), Vec4{}) << "nothing joins a painted line";
}

TEST(CourtEdgeCoverage, OnlyWholeRectanglesAreFaces) {
    using Corners = std::vector<std::uint32_t>;
    const struct {
        const char* What;
        Corners Triangles;
        bool IsFace;
    } rows[] = {
        {"a rectangle", {0, 1, 2, 0, 2, 3}, true},
        {"seen from both sides", {0, 1, 2, 0, 2, 3, 2, 1, 0, 3, 2, 0}, true},
        {"halves that face different ways", {0, 1, 2, 3, 2, 0}, false},
        {"one half", {0, 1, 2}, false},
    };
    for (const auto& row : rows) {
        MeshData mesh;
        // The corners run around a rectangle 2 wide and 1 high, so 0-2 is the diagonal that both
        // halves share. Listing the second half as 3, 2, 0 turns it round against the first.
        mesh.Positions = {{0, 0, 0}, {0, 1, 0}, {2, 1, 0}, {2, 0, 0}};
        mesh.SubMeshes = {row.Triangles};
        EXPECT_EQ(CourtEdgeCoverage::Annotate(mesh), row.IsFace) << row.What;
    }
}

} // namespace
} // namespace presentation
