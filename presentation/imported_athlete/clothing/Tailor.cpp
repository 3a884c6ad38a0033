/*
 * Dresses a copy of a body mesh. It finds the body's axes and scale, joins vertices at one
 * position into spots, then marks the skin under modelled clothes or cuts garments out of the
 * skin, and finally drops the triangles that lie deep enough under cloth. The depth of cover is
 * kept per spot and only grows, while garment triangles wait in a list of their own. Measuring and
 * welding must therefore come first, and leaving out skin last.
 */
#include "presentation/imported_athlete/clothing/Tailor.h"

#include <algorithm>
#include <limits>

#include "base/Errors.h"

namespace presentation {

using base::Clamp01;
using engine::Vec3;
using engine::Vec4;

namespace {

/// Skin so many metres under cloth is not drawn.
constexpr float Hidden = 0.025f;

/// How two measures go together, from -1 to 1.
double Correlation(std::span<const Vec3> points, float Vec3::*axis, std::span<const Vec4> places,
                   float Vec4::*measure) {
    double x = 0.0, y = 0.0, xx = 0.0, yy = 0.0, xy = 0.0;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const double a = static_cast<double>(points[i].*axis), b = static_cast<double>(places[i].*measure);
        x += a;
        y += b;
        xx += a * a;
        yy += b * b;
        xy += a * b;
    }
    const double n = static_cast<double>(points.size());
    const double spread = (xx / n - x * x / n / n) * (yy / n - y * y / n / n);
    // The covariance over the root of both variances. The floor under the product keeps a measure
    // that is constant from dividing by zero; it then correlates with nothing.
    return (xy / n - x * y / n / n) / std::sqrt(std::max(spread, 1e-12));
}

// Needs at least one value, as an empty range has no least or greatest.
float Spread(const std::vector<float>& values) {
    const auto [least, greatest] = std::ranges::minmax(values);
    return greatest - least;
}

/// The mean of the values that are at heights between the two; none without any.
std::optional<float> MeanDepth(std::span<const Vec3> places, float low, float high) {
    float sum = 0.0f, count = 0.0f;
    for (const Vec3& place : places)
        if (place.Y > low && place.Y < high) {
            sum += place.Z;
            count += 1.0f;
        }
    return count > 0.0f ? std::optional(sum / count) : std::nullopt;
}

} // namespace

// _body refers into the mesh, so _mesh must be kept as long as the tailor and be declared before
// _body, since members are initialised in that order.
Tailor::Tailor(std::shared_ptr<const engine::Mesh> body, AthleteClothing::Order order)
    : _mesh(std::move(body)), _body(_mesh->Data()), _order(std::move(order)) {
    const std::size_t count = _body.Positions.size();
    if (_body.Uv[1].size() != count || _body.Normals.size() != count)
        throw base::InvalidOperationError("no bind coordinates");
    if (_body.WeightStart.size() != count + 1) throw base::InvalidOperationError("no skin weights");
}

engine::MeshData Tailor::Sew() {
    MeasureBody();
    Weld();
    _sewn = _body;
    _sewn.Uv[1].clear();
    for (const Vec3& place : _places) _sewn.Uv[1].emplace_back(place);
    // Emit adds nothing to this channel, so the body's own list would end up shorter than the
    // positions once garments are appended.
    _sewn.Uv[3].clear();
    _sewn.Uv[2].assign(_places.size(), {AthleteClothing::Skin, 0.0f});

    if (_order.Modelled) {
        // The cover has to be known before the collar is tucked, because skin that is already
        // hidden is left where it is.
        Cover(GarmentPatterns::ModelledCover(_order));
        if (_order.Volley.IsWorn() && _order.Volley.HasNeckline()) TuckUnderCollar();
        if (_order.ShellShorts) Sew(GarmentPatterns::Shorts(_order.Lines));
    } else {
        Sew(GarmentPatterns::Jersey(_order.Lines));
        Sew(GarmentPatterns::Shorts(_order.Lines));
        Sew(GarmentPatterns::Shoes(_order.Lines));
    }
    Sew(GarmentPatterns::KneePads(_order.Lines));
    LeaveOutCoveredSkin();
    return std::move(_sewn);
}

/// The signed axis of the mesh along which a measure of the standing body grows.
Vec3 Tailor::AxisOf(float Vec4::*measure) const {
    Vec3 best;
    double strongest = 0.0;
    for (const auto& [axis, way] :
         {std::pair{&Vec3::X, engine::Right}, {&Vec3::Y, engine::Up}, {&Vec3::Z, engine::Forward}}) {
        const double together = Correlation(_body.Positions, axis, _body.Uv[1], measure);
        // The sign does not count for strength, only for the way: a mesh whose X falls as the
        // measure grows yields the negative of Right. On a tie the earlier axis stays.
        if (std::abs(together) <= strongest) continue;
        strongest = std::abs(together);
        best = together < 0.0 ? -way : way;
    }
    return best;
}

/// A body may tell only where its skin lies sideways and upward. Its depth then comes from its shape, and toes show
/// which way is forward.
void Tailor::MeasureBody() {
    _side = AxisOf(&Vec4::X);
    _up = AxisOf(&Vec4::Y);
    const Vec3 backward = Vec3::Cross(_side, _up);
    const bool hasDepth = std::ranges::any_of(_body.Uv[1], [](const Vec4& at) { return std::abs(at.Z) > 1e-5f; });
    std::vector<float> heights, levels;
    for (std::size_t i = 0; i < _body.Positions.size(); ++i) {
        const Vec4& at = _body.Uv[1][i];
        // Without a given depth, the position along a guessed backward axis stands in. The guess
        // is checked against the feet below.
        _places.push_back({at.X, at.Y, hasDepth ? at.Z : Vec3::Dot(_body.Positions[i], backward)});
        heights.push_back(Vec3::Dot(_body.Positions[i], _up));
        levels.push_back(at.Y);
    }
    // A mesh 180 units tall whose levels span 1.8 has 100 units in a metre. Levels that span 0.1
    // or less are too flat to measure by, and the scale stays 1.
    if (const float size = Spread(levels); size > 0.1f) _metre = Spread(heights) / size;
    if (hasDepth) {
        _forward = -AxisOf(&Vec4::Z);
        return;
    }
    const auto soles = MeanDepth(_places, -1.0f, 0.03f), ankles = MeanDepth(_places, 0.08f, 0.12f);
    // Toes pull the mean depth of the lowest 3 cm forward of that at the ankles. If it lies
    // further along the guessed backward axis, the guess was the wrong way round, so depths are
    // negated to grow to the back again. Without vertices in either band the guess stands.
    const bool toesAhead = soles && ankles && *soles > *ankles;
    _forward = toesAhead ? backward : -backward;
    if (toesAhead)
        for (Vec3& place : _places) place.Z = -place.Z;
}

void Tailor::Weld() {
    constexpr float PerUnit = 10000.0f;
    std::unordered_map<std::uint64_t, Spot> known;
    const auto cell = [](float coordinate) {
        return static_cast<std::uint64_t>(static_cast<std::int64_t>(std::nearbyint(coordinate * PerUnit))) & 0x1fffff;
    };
    for (std::uint32_t vertex = 0; vertex < _body.Positions.size(); ++vertex) {
        const Vec3& at = _body.Positions[vertex];
        const std::uint64_t key = cell(at.X) << 42 | cell(at.Y) << 21 | cell(at.Z);
        const auto [spot, isNew] = known.emplace(key, static_cast<Spot>(_first.size()));
        if (isNew) _first.push_back(vertex);
        _spots.push_back(spot->second);
    }
    // Below any depth, so the first cover compared with it wins.
    _covered.assign(_first.size(), -std::numeric_limits<float>::infinity());
}

void Tailor::Cover(const GarmentPatterns::Measure& depth) {
    for (Spot spot = 0; spot < _first.size(); ++spot) _covered[spot] = std::max(_covered[spot], depth(PlaceOf(spot)));
}

/// A collar hangs free of the neck: the skin just below it moves inward, so as not to show through.
void Tailor::TuckUnderCollar() {
    constexpr float Reach = 0.05f, Most = 0.02f;
    const auto& uniform = _order.Volley;
    for (std::size_t vertex = 0; vertex < _places.size(); ++vertex) {
        const Vec3& at = _places[vertex];
        const float aside = std::abs(at.X);
        if (aside > uniform.Neckline.HalfWidth + 0.03f || _covered[_spots[vertex]] > Hidden) continue;
        const float below = uniform.NecklineAt(aside, GarmentPatterns::Front(at.Z)) - at.Y;
        // The shift grows with the distance below the neckline: 0.02 below moves the skin by 0.01,
        // and from 0.04 it stays at 0.02 until the reach ends. Only the copy is moved; garments
        // are still cut from the untouched body.
        if (below > 0.0f && below < Reach)
            _sewn.Positions[vertex] -= _body.Normals[vertex] * (std::min(0.5f * below, Most) * _metre);
    }
}

void Tailor::LeaveOutCoveredSkin() {
    engine::MeshData::Triangles seen;
    for (const auto& triangles : _body.SubMeshes)
        for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
            const std::span corners(&triangles[i], 3);
            const auto isHidden = [&](std::uint32_t vertex) { return _covered[_spots[vertex]] > Hidden; };
            // A triangle goes only if its three corners are hidden, so one that crosses the limit
            // stays whole and leaves no gap at the edge of the cloth. The vertices remain in the
            // lists, which keeps the indices valid.
            if (!std::ranges::all_of(corners, isHidden)) seen.insert(seen.end(), corners.begin(), corners.end());
        }
    seen.insert(seen.end(), _garments.begin(), _garments.end());
    // The parts of the body and the garments become a single submesh.
    _sewn.SubMeshes.assign(1, std::move(seen));
}

/// The part of the skin inside the pattern; triangles on its edge are cut along it.
Tailor::Piece Tailor::CutOut(const std::vector<float>& inside) const {
    Piece piece;
    std::unordered_map<std::uint64_t, std::uint32_t> known;
    const auto pointAt = [&](Spot a, Spot b) {
        // Ordering the pair gives both triangles at an edge the same key, so they share the cut
        // point and the garment has no crack there. A pair of equal spots stands for an uncut
        // corner.
        if (a > b) std::swap(a, b);
        const auto [point, isNew] =
            known.emplace(std::uint64_t{a} << 32 | b, static_cast<std::uint32_t>(piece.Points.size()));
        // The place where the distance crosses zero: with 0.03 at one end and -0.01 at the other,
        // T is 0.75. The ends of a cut edge differ in sign, so the divisor is not zero.
        if (isNew) piece.Points.push_back({a, b, a == b ? 0.0f : Clamp01(inside[a] / (inside[a] - inside[b]))});
        return point->second;
    };
    std::vector<std::uint32_t> outline;
    for (const auto& triangles : _body.SubMeshes)
        for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
            const std::array corners{_spots[triangles[i]], _spots[triangles[i + 1]], _spots[triangles[i + 2]]};
            // Welding can collapse a thin triangle to a line or a point, which has no area to cut.
            if (corners[0] == corners[1] || corners[1] == corners[2] || corners[2] == corners[0]) continue;
            outline.clear();
            for (std::size_t from = 0; from < 3; ++from) {
                const Spot here = corners[from], next = corners[(from + 1) % 3];
                if (inside[here] >= 0.0f) outline.push_back(pointAt(here, here));
                if ((inside[here] >= 0.0f) != (inside[next] >= 0.0f)) outline.push_back(pointAt(here, next));
            }
            // One corner inside leaves a triangle, two leave four points and so two triangles, and
            // none leaves nothing. The fan keeps the winding of the body.
            for (std::size_t corner = 2; corner < outline.size(); ++corner)
                piece.Faces.push_back({outline[0], outline[corner - 1], outline[corner]});
        }
    return piece;
}

std::uint32_t Tailor::Emit(float code, const Stitch& stitch) {
    // Optional channels grow only if the body has a value for each vertex. Otherwise they are left
    // alone, as a partly filled list would no longer match the positions.
    const auto lend = [&](auto& list, const auto& own) {
        if (own.size() == _body.Positions.size()) list.push_back(own[stitch.Source]);
    };
    lend(_sewn.Tangents, _body.Tangents);
    lend(_sewn.Colors, _body.Colors);
    lend(_sewn.Uv[0], _body.Uv[0]);
    _sewn.Positions.push_back(stitch.Position);
    _sewn.Normals.push_back(stitch.Normal);
    _sewn.Uv[1].emplace_back(stitch.Place);
    _sewn.Uv[2].push_back({code, stitch.Lift});
    _sewn.AddWeights(stitch.Bones);
    return static_cast<std::uint32_t>(_sewn.Positions.size() - 1);
}

} // namespace presentation
