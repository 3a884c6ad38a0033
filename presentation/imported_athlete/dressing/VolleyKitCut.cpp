/*
 * Takes the measures of garments from the places in texture channel 1. The spans are plain least
 * and greatest values. Armpit looks for the lowest point at the outer edge of a tank, and Neckline
 * needs that height to tell the collar from the other open edges of a jersey. Nothing is stored
 * between calls.
 */
#include "presentation/imported_athlete/dressing/VolleyKitCut.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

namespace presentation::VolleyKitCut {
namespace {

using engine::MeshData;
using engine::Vec4;

template <typename Measure>
Span SpanOf(const engine::Mesh& garment, const Measure& measure) {
    const std::vector<Vec4>& places = garment.Data().Uv[1];
    if (places.empty()) return {};
    // Starts from a real place; starting from zero, shorts between 0.70 and 1.05 would seem to
    // reach down to 0.
    Span span{measure(places.front()), measure(places.front())};
    for (const Vec4& place : places) {
        span.Least = std::min(span.Least, measure(place));
        span.Greatest = std::max(span.Greatest, measure(place));
    }
    return span;
}

/// For each vertex the first one at the same place.
std::vector<std::uint32_t> Welded(const MeshData& data) {
    std::map<std::tuple<long, long, long>, std::uint32_t> first;
    std::vector<std::uint32_t> welded;
    // Cells of a tenth of a millimetre.
    const auto step = [](float metres) { return std::lround(metres * 10000.0f); };
    for (const engine::Vec3& at : data.Positions) {
        const auto number = static_cast<std::uint32_t>(welded.size());
        welded.push_back(first.try_emplace({step(at.X), step(at.Y), step(at.Z)}, number).first->second);
    }
    return welded;
}

/// Vertices on edges that have a triangle on one side only.
std::vector<std::uint32_t> OpenEdges(const MeshData& data) {
    // Without welding, an edge whose vertices are doubled would count once on each side and look
    // open.
    const std::vector<std::uint32_t> welded = Welded(data);
    std::map<std::pair<std::uint32_t, std::uint32_t>, int> uses;
    for (const MeshData::Triangles& triangles : data.SubMeshes)
        for (std::size_t i = 0; i < triangles.size(); ++i) {
            // The third corner leads back to the first: after 5 comes 3.
            const std::size_t next = i % 3 == 2 ? i - 2 : i + 1;
            // Ordered by number, because neighbouring triangles may run along an edge in opposite
            // directions.
            ++uses[std::minmax({welded[triangles[i]], welded[triangles[next]]})];
        }
    std::vector<std::uint32_t> open;
    for (const auto& [edge, count] : uses)
        if (count == 1) open.insert(open.end(), {edge.first, edge.second});
    std::ranges::sort(open);
    // A vertex on a rim belongs to two open edges and would otherwise weigh twice in the means of
    // Neckline.
    open.erase(std::unique(open.begin(), open.end()), open.end());
    return open;
}

// Value needs at least one Add; Neckline checks the counts first.
struct Mean {
    float Sum = 0.0f;
    int Count = 0;

    void Add(float value) {
        Sum += value;
        ++Count;
    }
    float Value() const { return Sum / static_cast<float>(Count); }
};

} // namespace

Span Sideways(const engine::Mesh& garment) {
    // Keeps the sign: a sleeve from -0.7 to -0.3 gives just that, while Width gives 0.3 to 0.7.
    return SpanOf(garment, [](const Vec4& place) { return place.X; });
}
Span Width(const engine::Mesh& garment) {
    return SpanOf(garment, [](const Vec4& place) { return std::abs(place.X); });
}
Span Height(const engine::Mesh& garment) {
    return SpanOf(garment, [](const Vec4& place) { return place.Y; });
}

float Armpit(const engine::Mesh& tank, float shoulder) {
    constexpr float Edge = 0.006f;
    const Span height = Height(tank);
    // Only the upper half counts, since a hem may be as wide as the shoulders.
    const float middle = (height.Least + height.Greatest) * 0.5f;
    float lowest = height.Greatest;
    bool found = false;
    for (const Vec4& place : tank.Data().Uv[1])
        if (place.Y > middle && std::abs(place.X) > shoulder - Edge) {
            lowest = std::min(lowest, place.Y);
            found = true;
        }
    return found ? lowest : 0.0f;
}

AthleteClothing::VolleyCover::Collar Neckline(const engine::Mesh& jersey, float armpit) {
    constexpr float OverArmpit = 0.04f, UnderTop = 0.14f, Widest = 0.12f, Middle = 0.03f, Aside = 0.85f;
    constexpr std::size_t FewestVertices = 6;
    const MeshData& data = jersey.Data();
    const std::vector<Vec4>& places = data.Uv[1];
    // The open edges are numbered by position, so each position needs its place.
    if (places.size() != data.Positions.size()) return {};

    // With the armpit at 1.30 and the top at 1.50 this is the greater of 1.34 and 1.36.
    const float foot = std::max(armpit + OverArmpit, Height(jersey).Greatest - UnderTop);
    std::vector<std::uint32_t> collar = OpenEdges(data);
    std::erase_if(collar, [&](std::uint32_t i) { return places[i].Y <= foot || std::abs(places[i].X) >= Widest; });
    if (collar.size() < FewestVertices) return {};

    float halfWidth = 0.0f;
    for (const std::uint32_t i : collar) halfWidth = std::max(halfWidth, std::abs(places[i].X));
    Mean front, back, side;
    for (const std::uint32_t i : collar) {
        const float aside = std::abs(places[i].X);
        if (aside > Aside * halfWidth) side.Add(places[i].Y);
        if (aside < Middle) (data.Positions[i].Z > 0.0f ? front : back).Add(places[i].Y);
    }
    // One missing part voids the whole collar, which also keeps Value from dividing by zero.
    if (!front.Count || !back.Count || !side.Count) return {};
    return {front.Value(), back.Value(), side.Value(), halfWidth};
}

} // namespace presentation::VolleyKitCut
