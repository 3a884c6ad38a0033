/*
 * Makes one garment out of the skin that it covers. The part within the pattern is cut out, and a
 * shell smooths this patch, lets a hanging one fall, pushes it outward by its thickness and
 * appends it to the mesh, with strips that close its open edges. The shell changes one shared
 * shape in place, so the order matters: normals come from the shape after smoothing and draping,
 * and finishing reads the cloth positions that pushing out has set.
 */
#include <algorithm>
#include <map>

#include "presentation/imported_athlete/clothing/Tailor.h"

namespace presentation {

using base::Clamp01;
using engine::BoneWeight;
using engine::Smoothstep;
using engine::Vec3;

namespace {

using BoneShares = std::vector<BoneWeight>;

// Keeps one entry for each bone. Blending relies on this, as a bone that pulls at both ends would
// otherwise take two of the four places.
void AddShare(BoneShares& shares, int bone, float weight) {
    const auto known = std::ranges::find(shares, bone, &BoneWeight::Bone);
    if (known != shares.end())
        known->Weight += weight;
    else
        shares.push_back({bone, weight});
}

/// The four heaviest, which add up to 1.
BoneShares Normalised(BoneShares shares) {
    std::erase_if(shares, [](const BoneWeight& share) { return share.Weight <= 1e-5f; });
    std::ranges::stable_sort(shares, std::greater{}, &BoneWeight::Weight);
    if (shares.size() > 4) shares.resize(4);
    float sum = 0.0f;
    // What the dropped bones held is shared out in proportion: of 0.5, 0.2, 0.15, 0.1 and 0.05 the
    // last goes, and dividing by 0.95 lifts the first to about 0.526.
    for (const BoneWeight& share : shares) sum += share.Weight;
    for (BoneWeight& share : shares) share.Weight /= std::max(sum, 1e-6f);
    return shares;
}

// A bone known at only one end fades towards the other. With 0.8 at the first, 0.4 at the second
// and t = 0.25, it gets 0.6 + 0.1 = 0.7 before normalising.
BoneShares BlendedShares(std::span<const BoneWeight> a, std::span<const BoneWeight> b, float t) {
    BoneShares shares;
    for (const BoneWeight& share : a) AddShare(shares, share.Bone, share.Weight * (1.0f - t));
    for (const BoneWeight& share : b) AddShare(shares, share.Bone, share.Weight * t);
    return Normalised(std::move(shares));
}

/// A loose shirt does not follow the thighs.
BoneShares Hung(BoneShares shares, const AthleteClothing::Hanger& hanger) {
    const auto isLeg = [&](const BoneWeight& share) { return std::ranges::count(hanger.Legs, share.Bone) > 0; };
    // A negative pelvis means there is no bone to hang from, and the shares stay as they are.
    if (hanger.Pelvis < 0 || std::ranges::none_of(shares, isLeg)) return shares;
    float moved = 0.0f;
    for (const BoneWeight& share : shares)
        if (isLeg(share)) moved += share.Weight;
    std::erase_if(shares, isLeg);
    // The pelvis takes exactly what the legs held, added to any share it already has, so the total
    // is unchanged.
    AddShare(shares, hanger.Pelvis, moved);
    return Normalised(std::move(shares));
}

/// Like `Normalized`, for faces of every size.
Vec3 DirectionOf(Vec3 way, Vec3 otherwise) {
    // The limit is tiny because cross products of small triangles are short but still point the
    // right way. Only a way that has practically no length is replaced.
    const float length = way.Length();
    return length > 1e-7f ? way / length : otherwise;
}

} // namespace

/// A garment between being cut out and being part of the mesh: its points, still in the shape of the skin, are
/// smoothed, draped and pushed outward, and its open edges are led back to the skin.
class Tailor::Shell {
public:
    // Keeps references to its arguments, so they must live until Finish has returned.
    Shell(Tailor& tailor, const Garment& garment, const Piece& piece);

    void Smooth(int passes);
    void Drape(bool back);
    void PushOut();
    void Finish();

private:
    // Skin and Outward stay as they were cut and serve as the reference for how far the cloth has
    // moved. Normal, Cloth and Lift are empty until the shell is pushed out.
    struct Corner {
        Vec3 Skin;
        /// The skin's normal.
        Vec3 Outward;
        Vec3 Place;
        std::uint32_t Source = 0;
        Weights Bones{};
        Vec3 Normal{};
        Vec3 Cloth{};
        float Lift = 0.0f;
    };
    struct Edge {
        std::uint32_t A;
        std::uint32_t B;
        int Faces = 0;
    };

    Corner CornerAt(const Point& point) const;
    void FindEdges();
    void FindNormals();
    void AddRim(const Edge& edge);

    Tailor& _tailor;
    const Garment& _garment;
    const Piece& _piece;
    std::vector<Corner> _corners;
    // The working surface, one entry for each corner in the same order. Faces and edges index both
    // lists.
    std::vector<Vec3> _shape;
    /// In the order in which the faces have them.
    std::vector<Edge> _edges;
    /// For each point, those whose middle it is drawn to.
    std::vector<std::vector<std::uint32_t>> _neighbours;
};

void Tailor::Sew(const Garment& garment) {
    std::vector<float> inside;
    for (Spot spot = 0; spot < _first.size(); ++spot) inside.push_back(garment.Inside(PlaceOf(spot)));
    const Piece piece = CutOut(inside);
    if (piece.Faces.empty()) return;
    // Only a garment that really has faces hides skin. The distance inside the pattern serves as
    // the depth, so a strip of skin just within the hem is still drawn.
    for (Spot spot = 0; spot < _first.size(); ++spot) _covered[spot] = std::max(_covered[spot], inside[spot]);

    Shell shell(*this, garment, piece);
    shell.Smooth(garment.Smoothing);
    if (garment.Hangs) {
        shell.Drape(false);
        shell.Drape(true);
        // Draping moves points by differing amounts in neighbouring columns; these passes even out
        // the ridges.
        shell.Smooth(8);
    }
    shell.PushOut();
    shell.Finish();
}

Tailor::Shell::Shell(Tailor& tailor, const Garment& garment, const Piece& piece)
    : _tailor(tailor), _garment(garment), _piece(piece) {
    for (const Point& point : piece.Points) {
        _corners.push_back(CornerAt(point));
        _shape.push_back(_corners.back().Skin);
    }
    // Comes after the loop, as the lists of neighbours are sized by the number of corners.
    FindEdges();
}

Tailor::Shell::Corner Tailor::Shell::CornerAt(const Point& point) const {
    // The first vertex speaks for its whole spot, so the normal and weights at a texture seam are
    // those of one side, and the garment does not split there.
    const std::uint32_t a = _tailor._first[point.A], b = _tailor._first[point.B];
    const engine::MeshData& body = _tailor._body;
    const auto between = [&](const std::vector<Vec3>& list) { return list[a] + (list[b] - list[a]) * point.T; };
    Corner corner{.Skin = between(body.Positions),
                  .Outward = DirectionOf(between(body.Normals), {}),
                  .Place = between(_tailor._places),
                  .Source = point.T < 0.5f ? a : b};
    // Colour and texture come from the nearer end whole, while bone weights are blended, so that a
    // cut point moves between its two ends.
    const auto ofA = body.WeightsOf(static_cast<int>(a)), ofB = body.WeightsOf(static_cast<int>(b));
    corner.Bones = a == b ? Weights(ofA.begin(), ofA.end()) : BlendedShares(ofA, ofB, point.T);
    if (_garment.Hangs) corner.Bones = Hung(std::move(corner.Bones), _tailor._order.Hanger);
    return corner;
}

void Tailor::Shell::FindEdges() {
    std::unordered_map<std::uint64_t, std::size_t> known;
    for (const auto& face : _piece.Faces)
        for (std::size_t i = 0; i < 3; ++i) {
            // Two faces run along a shared edge in opposite ways. Sorting its ends makes them meet
            // in one entry, whose count then tells an open edge, with one face, from an inner one.
            const auto [a, b] = std::minmax(face[i], face[(i + 1) % 3]);
            const auto [edge, isNew] = known.emplace(std::uint64_t{a} << 32 | b, _edges.size());
            if (isNew) _edges.push_back({a, b});
            ++_edges[edge->second].Faces;
        }
    // An open edge stays smooth by itself: only its own points count there.
    std::vector<bool> onRim(_corners.size());
    for (const Edge& edge : _edges)
        if (edge.Faces == 1) onRim[edge.A] = onRim[edge.B] = true;
    _neighbours.resize(_corners.size());
    for (const Edge& edge : _edges) {
        // Across an inner edge, a point on the rim gets no neighbour, yet the inner point still
        // gets the rim point. The hem is thus not drawn into the garment, while the cloth follows
        // the hem.
        if (edge.Faces == 1 || !onRim[edge.A]) _neighbours[edge.A].push_back(edge.B);
        if (edge.Faces == 1 || !onRim[edge.B]) _neighbours[edge.B].push_back(edge.A);
    }
}

/// Each pass draws the points together and nearly as far apart again, so that the cloth does not shrink.
void Tailor::Shell::Smooth(int passes) {
    std::vector<Vec3> former;
    for (int step = 0; step < 2 * passes; ++step) {
        // A point 10 mm off the middle of resting neighbours goes to 5 mm and back to 7.65 mm, so
        // bumps fade. Broad curves, where points lie almost in the middle of their neighbours,
        // hardly change.
        const float share = step % 2 == 0 ? 0.5f : -0.53f;
        // Points are moved by the positions before the step, so the result does not depend on
        // their order.
        former = _shape;
        for (std::size_t i = 0; i < _shape.size(); ++i) {
            if (_neighbours[i].empty()) continue;
            Vec3 sum;
            for (const std::uint32_t neighbour : _neighbours[i]) sum += former[neighbour];
            _shape[i] += (sum / static_cast<float>(_neighbours[i].size()) - former[i]) * share;
        }
    }
}

/// Cloth falls from where the chest, or the back, stands out furthest. Upright columns of the shirt find that place;
/// below it nothing lies further in than a gentle slope.
void Tailor::Shell::Drape(bool back) {
    const auto& lines = _tailor._order.Lines;
    const Vec3 outward = back ? -_tailor._forward : _tailor._forward;
    const float slope = back ? 0.1f : 0.3f;
    // Neighbouring columns are searched too: seven of them, about 10 cm, at the back and three at
    // the front. This bridges columns without a point of their own.
    const int span = back ? 3 : 1;
    const float edge = 0.95f * lines.Shoulder;
    const auto facing = [&](Vec3 place) {
        const float front = GarmentPatterns::Front(place.Z);
        return back ? 1.0f - front : front;
    };
    const auto out = [&](std::size_t i) { return Vec3::Dot(_shape[i], outward) / _tailor._metre; };
    // Columns are 1.5 cm wide. Rounding down puts -0.01 in column -1 and 0.01 in column 0; a plain
    // cast would merge both into a middle column of double width.
    const auto columnOf = [](Vec3 place) { return static_cast<int>(std::floor(place.X / 0.015f)); };

    struct Peak {
        float Out;
        float Height;
    };
    std::map<int, Peak> peaks;
    for (std::size_t i = 0; i < _shape.size(); ++i) {
        const Vec3& at = _corners[i].Place;
        // Peaks count only on the upper torso, from 40% of the way between hip and neck to just
        // below the neck, so a belly or a collar cannot hold the cloth out.
        if (facing(at) < 0.5f || std::abs(at.X) > edge || at.Y < lines.Hip + 0.4f * (lines.Neck - lines.Hip) ||
            at.Y > lines.Neck - 0.03f)
            continue;
        const auto [peak, isNew] = peaks.emplace(columnOf(at), Peak{out(i), at.Y});
        if (!isNew && out(i) > peak->second.Out) peak->second = {out(i), at.Y};
    }
    for (std::size_t i = 0; i < _shape.size(); ++i) {
        const Vec3& at = _corners[i].Place;
        if (facing(at) <= 0.0f || std::abs(at.X) >= edge) continue;
        const Peak* highest = nullptr;
        // The map is ordered, so this walks just the columns in range and passes over those
        // without a peak.
        for (auto near = peaks.lower_bound(columnOf(at) - span);
             near != peaks.end() && near->first <= columnOf(at) + span; ++near)
            if (!highest || near->second.Out > highest->Out) highest = &near->second;
        if (!highest || at.Y >= highest->Height) continue;
        const float drop = highest->Height - at.Y;
        // With a peak at 0.15, a slope of 0.3 and a drop of 0.2, the cloth may come in to 0.09; a
        // point at 0.05 has a gap of 0.04. Points already further out are left alone.
        const float gap = highest->Out - slope * drop - out(i);
        // The pull fades towards the armholes and the flanks, and grows over the first 3.5 cm
        // below the peak, so the draped part joins the rest without a step.
        const float share = Clamp01((edge - std::abs(at.X)) / (0.25f * lines.Shoulder)) * facing(at);
        if (gap > 0.0f) _shape[i] += outward * (share * Smoothstep(drop / 0.035f) * gap * _tailor._metre);
    }
}

void Tailor::Shell::FindNormals() {
    std::vector<Vec3> sums(_shape.size());
    for (const auto& [a, b, c] : _piece.Faces) {
        // The cross product is not normalised, so large faces weigh more than the slivers left by
        // cutting.
        const Vec3 face = Vec3::Cross(_shape[b] - _shape[a], _shape[c] - _shape[a]);
        for (const std::uint32_t corner : {a, b, c}) sums[corner] += face;
    }
    for (std::size_t i = 0; i < _shape.size(); ++i) {
        Corner& corner = _corners[i];
        corner.Normal = DirectionOf(sums[i], corner.Outward);
        // Smoothing can fold a small patch over. The skin decides which side is outside, or the
        // thickness would push the cloth into the body.
        if (Vec3::Dot(corner.Normal, corner.Outward) < 0.0f) corner.Normal = -corner.Normal;
    }
}

void Tailor::Shell::PushOut() {
    FindNormals();
    const Vec3 up = _tailor._up;
    for (std::size_t i = 0; i < _shape.size(); ++i) {
        Corner& corner = _corners[i];
        // Thickness is read at the place on the skin, and must be, since the place is moved
        // further down.
        const float thickness = _garment.Thickness(corner.Place);
        Vec3 way = corner.Normal * thickness;
        if (_garment.KeepsFloor) {
            // A sole grows to the sides only, and gets back the height that smoothing took.
            way -= up * std::min(Vec3::Dot(way, up), 0.0f);
            way += up * std::max(Vec3::Dot(up, corner.Skin - _shape[i]), 0.0f);
        }
        corner.Cloth = _shape[i] + way;
        // Smoothing draws a coarse garment into the body at its bends.
        const float room = Vec3::Dot(corner.Cloth - corner.Skin, corner.Outward);
        // The cloth keeps at least half its thickness along the skin's normal: with 0.02 wanted
        // and 0.004 left, it moves out by 0.006. Garments that keep the floor are exempt, as under
        // a sole this would push downward.
        if (!_garment.KeepsFloor) corner.Cloth += corner.Outward * std::max(0.5f * thickness - room, 0.0f);
        // Prints lie straight on the cloth, not on the skin under it.
        const Vec3 moved = (corner.Cloth - corner.Skin) / _tailor._metre;
        // Depth is left at that of the skin; only the sideways and upward parts follow the cloth.
        corner.Place += {Vec3::Dot(moved, _tailor._side), Vec3::Dot(moved, up), 0.0f};
        // The lift exceeds the distance between cloth and skin along the normal by 4 mm, so a
        // vertex moved back by that much ends beneath the skin.
        if (_garment.Collapsible)
            corner.Lift =
                0.004f * _tailor._metre + std::max(0.0f, Vec3::Dot(corner.Cloth - corner.Skin, corner.Normal));
    }
}

void Tailor::Shell::Finish() {
    // Taken before anything is added. Corners are emitted in order, so this offset turns the
    // indices of the piece into those of the mesh.
    const auto base = static_cast<std::uint32_t>(_tailor._sewn.Positions.size());
    for (const Corner& corner : _corners)
        _tailor.Emit(_garment.Code,
                     {corner.Cloth, corner.Normal, corner.Place, corner.Source, corner.Bones, corner.Lift});
    for (const auto& face : _piece.Faces)
        for (const std::uint32_t corner : face) _tailor._garments.push_back(base + corner);
    for (const Edge& edge : _edges)
        if (edge.Faces == 1) AddRim(edge);
}

/// From the edge of the cloth back to the skin, seen from both sides.
void Tailor::Shell::AddRim(const Edge& edge) {
    constexpr float OffSkin = 0.002f;
    const Corner &a = _corners[edge.A], &b = _corners[edge.B];
    const Vec3 innerA = a.Skin + a.Outward * OffSkin, innerB = b.Skin + b.Outward * OffSkin;
    // Stands at right angles to the strip: along the cloth's edge, crossed with the way from its
    // middle to the middle of the skin's edge. A strip without area has no direction and is
    // skipped.
    const Vec3 across = Vec3::Cross(b.Cloth - a.Cloth, (innerA + innerB - a.Cloth - b.Cloth) * 0.5f);
    if (engine::LengthSquared(across) < 1e-16f) return;

    const float code = _garment.Code + AthleteClothing::Inside;
    const float lift = _garment.Collapsible ? 0.006f * _tailor._metre : 0.0f;
    // Each side has four vertices of its own, because the two sides need opposite facings and a
    // vertex holds one normal.
    for (const Vec3 facing : {DirectionOf(across, {}), -DirectionOf(across, {})}) {
        const auto emit = [&](const Corner& corner, Vec3 position, float ownLift) {
            // On a hanging garment the strip takes the normals of the cloth, so the shading runs
            // on over the hem without a hard line.
            const Vec3 normal = _garment.Hangs ? corner.Normal : facing;
            return _tailor.Emit(code, {position, normal, corner.Place, corner.Source, corner.Bones, ownLift});
        };
        const std::uint32_t first = emit(a, a.Cloth, a.Lift), second = emit(b, b.Cloth, b.Lift),
                            third = emit(b, innerB, lift), fourth = emit(a, innerA, lift);
        // Tests whether the corners, taken in their order round the strip, turn against the wanted
        // side. If so, both triangles are wound the other way, so that each copy faces its own
        // side.
        const bool away = Vec3::Dot(Vec3::Cross(b.Cloth - a.Cloth, innerA - a.Cloth), facing) < 0.0f;
        for (const std::uint32_t corner : away ? std::array{first, third, second, first, fourth, third}
                                               : std::array{first, second, third, first, third, fourth})
            _tailor._garments.push_back(corner);
    }
}

} // namespace presentation
