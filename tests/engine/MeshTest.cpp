/*
 * Checks mesh data through its index lists: the shared shapes, the joining of two meshes and the
 * bone weights of each vertex. Which way a triangle faces is read from the cross product of its
 * edges, so both the order of corners and the stored normals are covered.
 */
#include <gtest/gtest.h>

#include "engine/render/Mesh.h"

using namespace engine;

TEST(Mesh, SharedShapesFaceOutwardsAndHaveTheirSize) {
    const struct {
        const Mesh& Shape;
        Vec3 Size;
    } rows[] = {{*Mesh::Cube(), {1, 1, 1}}, {*Mesh::Sphere(), {1, 1, 1}}, {*Mesh::Cylinder(), {1, 2, 1}}};
    for (const auto& [shape, size] : rows) {
        EXPECT_LT(Vec3::Distance(shape.Bounds().Size(), size), 0.01f) << shape.Name;
        const MeshData& data = shape.Data();
        const auto& triangles = data.SubMeshes.front();
        for (std::size_t i = 0; i < triangles.size(); i += 3) {
            const Vec3 a = data.Positions[triangles[i]], b = data.Positions[triangles[i + 1]],
                       c = data.Positions[triangles[i + 2]];
            const Vec3 face = Vec3::Cross(b - a, c - a);
            // The poles of the sphere have triangles without area.
            if (face.Length() < 1e-7f) continue;
            // The shapes are centred on the origin, so the sum of the corners points outwards from
            // the middle of the triangle.
            EXPECT_GT(Vec3::Dot(face, a + b + c), 0.0f) << shape.Name << " triangle " << i / 3;
            EXPECT_GT(Vec3::Dot(face, data.Normals[triangles[i]]), 0.0f) << shape.Name << " normal " << i / 3;
        }
    }
    // Six faces with four corners each: corners are not shared between faces, since each face
    // needs its own normal.
    EXPECT_EQ(Mesh::Cube()->Data().VertexCount(), 24);
    EXPECT_EQ(Mesh::Quad()->Data().Normals.front(), -Forward);
}

TEST(Mesh, AppendingPlacesFillsAndKeepsFaces) {
    MeshData all = Mesh::Cube()->Data();
    MeshData other = Mesh::Cube()->Data();
    // The first cube has no colours, so joining must fill its 24 vertices with black to keep
    // colours and positions in step.
    other.Colors.assign(24, Color::White);
    // Mirrored: the faces must still look outwards.
    all.Append(other, Matrix4::Place({5, 0, 0}, Quaternion::Identity, {-1, 1, 1}));
    ASSERT_EQ(all.VertexCount(), 48);
    ASSERT_EQ(all.SubMeshes.size(), 1u);
    EXPECT_EQ(all.TriangleCount(), 24);
    EXPECT_EQ(all.Colors.front(), Color::Black);
    EXPECT_EQ(all.Colors.back(), Color::White);
    const auto& triangles = all.SubMeshes.front();
    // The first cube takes 12 * 3 = 36 indices, so the mirrored one starts here.
    for (std::size_t i = 36; i < triangles.size(); i += 3) {
        const Vec3 a = all.Positions[triangles[i]], b = all.Positions[triangles[i + 1]],
                   c = all.Positions[triangles[i + 2]];
        EXPECT_GT(Vec3::Dot(Vec3::Cross(b - a, c - a), all.Normals[triangles[i]]), 0.0f);
    }
}

TEST(Mesh, WeightsComeHeaviestFirstAndInAnyNumber) {
    MeshData mesh;
    mesh.Positions.resize(2);
    const BoneWeight many[] = {{0, 0.1f}, {1, 0.5f}, {2, 0.0f}, {3, 0.15f}, {4, 0.05f}, {5, 0.2f}};
    // Each call gives weights to the next vertex. The zero weight is dropped, which leaves five,
    // sorted as 0.5, 0.2, 0.15, 0.1, 0.05.
    mesh.AddWeights(many);
    mesh.AddWeights(std::span(many).first(1));
    ASSERT_EQ(mesh.WeightsOf(0).size(), 5u);
    EXPECT_EQ(mesh.WeightsOf(0)[0], (BoneWeight{1, 0.5f}));
    EXPECT_EQ(mesh.WeightsOf(0)[4], (BoneWeight{4, 0.05f}));
    ASSERT_EQ(mesh.WeightsOf(1).size(), 1u);
}
