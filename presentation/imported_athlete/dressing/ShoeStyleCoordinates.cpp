/*
 * Writes into a pair of shoes, for each vertex, where it lies on its own shoe, and marks the laces
 * in the blue of its colour. Bake splits the pair at the middle of its box, measures each half and
 * fills texture channel 3. Only then can MarkLaces run, for it groups the vertices into connected
 * pieces and judges each piece by the values in that channel.
 */
#include "presentation/imported_athlete/dressing/ShoeStyleCoordinates.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>

namespace presentation {
namespace {

using engine::Bounds;
using engine::MeshData;
using engine::Vec3;
using engine::Vec4;

/// From 0 at the lower edge of a box to 1 at the upper one; 0 in a flat box.
float Share(float at, float low, float high) { return high > low ? base::Clamp01((at - low) / (high - low)) : 0.0f; }

Vec4 StyleOf(Vec3 at, Vec3 normal, const Bounds& shoe) {
    const Vec3 low = shoe.Min(), high = shoe.Max();
    // The toes have the greatest Z, hence the reversed share. Facing sideways counts from a normal
    // X of 0.2 and is full at 0.7.
    return {1.0f - Share(at.Z, low.Z, high.Z), Share(at.Y, low.Y, high.Y),
            engine::Smoothstep((std::abs(normal.X) - 0.2f) * 2.0f), 2.0f * Share(at.X, low.X, high.X) - 1.0f};
}

/// Gives all vertices of a connected piece the same number.
std::vector<std::uint32_t> PiecesOf(const MeshData& mesh) {
    std::vector<std::uint32_t> leader(mesh.Positions.size());
    std::iota(leader.begin(), leader.end(), 0u);
    const auto leaderOf = [&](std::uint32_t vertex) {
        while (leader[vertex] != vertex) vertex = leader[vertex] = leader[leader[vertex]];
        return vertex;
    };
    // Vertices at one place, to a hundred-thousandth of a unit, are joined first; otherwise a
    // piece would fall apart wherever its vertices are doubled.
    std::map<std::array<long, 3>, std::uint32_t> first;
    for (std::uint32_t vertex = 0; vertex < leader.size(); ++vertex) {
        const Vec3 at = mesh.Positions[vertex] * 1e5f;
        const std::array key{std::lround(at.X), std::lround(at.Y), std::lround(at.Z)};
        leader[vertex] = leaderOf(first.emplace(key, vertex).first->second);
    }
    // Joins each corner to the first of its triangle: indices 12, 13 and 14 all go to the vertex
    // at 12.
    for (const auto& triangles : mesh.SubMeshes)
        for (std::size_t i = 0; i < triangles.size(); ++i)
            leader[leaderOf(triangles[i])] = leaderOf(triangles[i - i % 3]);
    // Until this pass an entry may point to a vertex that has a leader of its own.
    for (std::uint32_t& vertex : leader) vertex = leaderOf(vertex);
    return leader;
}

/// A lace lies on the upper middle of a shoe and crosses most of it.
bool IsLace(const Bounds& styles) {
    const Vec3 low = styles.Min(), high = styles.Max();
    // Z holds the place across the shoe, which runs from -1 to 1, so a piece from -0.5 to 0.4
    // spans 0.9 and is wide enough.
    return low.X > 0.26f && high.X < 0.7f && low.Y > 0.45f && high.Y < 0.86f && high.X - low.X > 0.2f &&
           high.Z - low.Z > 0.8f;
}

void MarkLaces(MeshData& mesh) {
    const auto pieces = PiecesOf(mesh);
    std::map<std::uint32_t, std::vector<Vec3>> places;
    for (std::size_t vertex = 0; vertex < pieces.size(); ++vertex) {
        const Vec4& style = mesh.Uv[3][vertex];
        places[pieces[vertex]].push_back({style.X, style.Y, style.W});
    }
    mesh.Colors.resize(mesh.Positions.size(), engine::Color::White);
    for (const auto& [piece, styles] : places) {
        // Blue is written for lace and other pieces alike, because the white that fills new
        // colours would mark everything as lace. Red and green stay as they were.
        const float blue = IsLace(Bounds::Around(styles)) ? 1.0f : 0.0f;
        for (std::size_t vertex = 0; vertex < pieces.size(); ++vertex)
            if (pieces[vertex] == piece) mesh.Colors[vertex].B = blue;
    }
}

} // namespace

void ShoeStyleCoordinates::Bake(MeshData& pair) {
    const float middle = Bounds::Around(pair.Positions).Center.X;
    std::array<std::vector<Vec3>, 2> shoes;
    for (const Vec3& at : pair.Positions) shoes[at.X < middle].push_back(at);
    const std::array boxes{Bounds::Around(shoes[0]), Bounds::Around(shoes[1])};
    pair.Uv[3].clear();
    for (std::size_t vertex = 0; vertex < pair.Positions.size(); ++vertex) {
        const Vec3 at = pair.Positions[vertex];
        const Vec3 normal = vertex < pair.Normals.size() ? pair.Normals[vertex] : engine::Right;
        pair.Uv[3].push_back(StyleOf(at, normal, boxes[at.X < middle]));
    }
    MarkLaces(pair);
}

} // namespace presentation
