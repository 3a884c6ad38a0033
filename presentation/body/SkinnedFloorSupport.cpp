/*
 * Tells how low a posed body reaches by skinning a small choice of its vertices. `Find` measures
 * the vertices in the space of their bones and keeps the furthest for each bone and direction,
 * once for each number of drawn influences. The results are kept by mesh, either put there early
 * by `Remember` or searched when a constructor first needs them. The constructor joins the points
 * of its renderers into one list over shared bones, which `MinimumY` evaluates in the present
 * pose. The store has no lock, so `Remember` and the constructor belong on one thread; `Find` does
 * not touch it.
 */
#include "presentation/body/SkinnedFloorSupport.h"

#include <algorithm>
#include <limits>
#include <map>

#include "base/Errors.h"
#include "engine/render/Quality.h"
#include "engine/scene/Node.h"

namespace presentation {

using engine::BoneWeight;
using engine::MeshData;
using engine::Vec3;
using engine::Vec4;

namespace {

/// Evenly spread unit vectors.
const std::vector<Vec3>& Directions() {
    // Points with only even coordinates are skipped: they are zero, which has no direction, or
    // repeat a shorter one, as (2,0,2) repeats (1,0,1). Of 125 points 98 remain.
    static const auto directions = [] {
        std::vector<Vec3> found;
        for (int x = -2; x <= 2; ++x)
            for (int y = -2; y <= 2; ++y)
                for (int z = -2; z <= 2; ++z)
                    if (x % 2 || y % 2 || z % 2)
                        found.push_back(
                            Vec3{static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)}.Normalized());
        return found;
    }();
    return directions;
}

// Never below 1e-6, so callers can divide by it.
float SumOf(std::span<const BoneWeight> weights) {
    float sum = 0.0f;
    for (const BoneWeight& weight : weights) sum += weight.Weight;
    return std::max(sum, 1e-6f);
}

/// The vertices that reach furthest from each bone, when so many influences are drawn.
class Outermost {
public:
    Outermost(const MeshData& mesh, std::size_t limit)
        : _mesh(mesh), _limit(limit), _furthest(mesh.BindPoses.size() * Directions().size()) {}

    /// `reaches` is how far the vertex lies out in each direction, as the bone of its influence number `rank` sees it.
    void Offer(std::uint32_t vertex, std::size_t rank, std::span<const float> reaches) {
        constexpr float Mentionable = 0.05f;
        const auto weights = Drawn(vertex);
        // The share is taken after the cut. Of the weights 0.9, 0.06 and 0.04, the second has 0.06
        // / 0.96 = 0.0625 at a limit of 2 and is taken; the third is beyond that limit, and at a
        // limit of 4 its 0.04 is too little.
        if (rank >= weights.size() || weights[rank].Weight / SumOf(weights) <= Mentionable) return;
        Furthest* best = &_furthest[static_cast<std::size_t>(weights[rank].Bone) * reaches.size()];
        for (const float reach : reaches) {
            if (reach > best->Reach) *best = {reach, vertex};
            ++best;
        }
    }

    std::vector<SkinnedFloorSupport::Point> Points() const {
        std::vector<bool> taken(_mesh.Positions.size());
        std::vector<SkinnedFloorSupport::Point> points;
        for (const auto& [reach, vertex] : _furthest) {
            // One vertex can win in many directions and for several bones but becomes a single
            // point. A slot without a winner still says vertex 0, so its reach must be tested.
            if (reach == Nothing || taken[vertex]) continue;
            taken[vertex] = true;
            auto& point = points.emplace_back();
            point.Vertex = vertex;
            const auto weights = Drawn(vertex);
            for (const BoneWeight& weight : weights) {
                const auto& toBone = _mesh.BindPoses[static_cast<std::size_t>(weight.Bone)];
                point.Influences.push_back(
                    {weight.Bone, weight.Weight / SumOf(weights), toBone.Point(_mesh.Positions[vertex])});
            }
        }
        return points;
    }

private:
    static constexpr float Nothing = -std::numeric_limits<float>::infinity();
    struct Furthest {
        float Reach = Nothing;
        std::uint32_t Vertex = 0;
    };

    std::span<const BoneWeight> Drawn(std::uint32_t vertex) const {
        const auto all = _mesh.WeightsOf(static_cast<int>(vertex));
        return all.first(std::min(all.size(), _limit));
    }

    const MeshData& _mesh;
    std::size_t _limit;
    // One slot for each bone and direction, bone after bone: with 98 directions, bone 3 begins at
    // slot 294.
    std::vector<Furthest> _furthest;
};

struct Known {
    // Weak, so that the store keeps no mesh alive and can tell which entries are stale.
    std::weak_ptr<engine::Mesh> Mesh;
    SkinnedFloorSupport::Shapes Shapes;
};

/// By the serial numbers of the meshes.
std::map<std::uint32_t, Known>& KnownShapes() {
    // Not destroyed at exit, so it stays usable while other statics are torn down.
    static auto& known = *new std::map<std::uint32_t, Known>;
    return known;
}

bool HasSkin(const MeshData& mesh) {
    return mesh.WeightStart.size() == mesh.Positions.size() + 1 && !mesh.BindPoses.empty();
}

// The reference holds while the caller keeps the mesh: `Remember` drops only entries whose mesh is
// gone, and a map does not move the others.
const SkinnedFloorSupport::Shapes& ShapesOf(const std::shared_ptr<engine::Mesh>& mesh) {
    auto& known = KnownShapes();
    if (!known.contains(mesh->Serial())) SkinnedFloorSupport::Remember(mesh, SkinnedFloorSupport::Find(mesh->Data()));
    return known.at(mesh->Serial()).Shapes;
}

} // namespace

SkinnedFloorSupport::Shapes SkinnedFloorSupport::Find(const MeshData& mesh) {
    if (!HasSkin(mesh)) throw base::InvalidOperationError("no skin weights for floor support");
    std::array<Outermost, Limits.size()> found{Outermost{mesh, Limits[0]}, {mesh, Limits[1]}, {mesh, Limits[2]}};
    std::vector<float> reaches(Directions().size());
    for (std::uint32_t vertex = 0; vertex < mesh.Positions.size(); ++vertex) {
        const auto weights = mesh.WeightsOf(static_cast<int>(vertex));
        for (std::size_t rank = 0; rank < std::min(weights.size(), Limits.back()); ++rank) {
            const auto& toBone = mesh.BindPoses[static_cast<std::size_t>(weights[rank].Bone)];
            const Vec3 place = toBone.Point(mesh.Positions[vertex]);
            std::ranges::transform(Directions(), reaches.begin(),
                                   [&](Vec3 direction) { return Vec3::Dot(direction, place); });
            // The reaches do not depend on the limit, so one measurement serves all three.
            for (Outermost& each : found) each.Offer(vertex, rank, reaches);
        }
    }
    return {found[0].Points(), found[1].Points(), found[2].Points()};
}

void SkinnedFloorSupport::Remember(const std::shared_ptr<engine::Mesh>& mesh, Shapes shapes) {
    auto& known = KnownShapes();
    std::erase_if(known, [](const auto& entry) { return entry.second.Mesh.expired(); });
    known.insert_or_assign(mesh->Serial(), Known{mesh, std::move(shapes)});
}

SkinnedFloorSupport::SkinnedFloorSupport(std::span<const engine::SkinnedMeshRenderer* const> renderers) {
    for (const engine::SkinnedMeshRenderer* renderer : renderers) {
        if (!renderer->Mesh || !HasSkin(renderer->Mesh->Data())) continue;
        if (renderer->Bones.size() != renderer->Mesh->Data().BindPoses.size()) continue;
        const int drawn = renderer->BoneWeights ? renderer->BoneWeights : engine::Quality::Current().BoneWeights;
        // The place in `Limits` is also the place in `Shapes`: 4 gives 2. A number that is not
        // listed gives 3, which `at` refuses with std::out_of_range.
        const auto limit = std::ranges::find(Limits, static_cast<std::size_t>(drawn)) - Limits.begin();
        Add(*renderer, ShapesOf(renderer->Mesh).at(static_cast<std::size_t>(limit)));
    }
    // Must follow the last `Add`, when all bones are known.
    _heights.resize(_bones.size());
}

void SkinnedFloorSupport::Add(const engine::SkinnedMeshRenderer& renderer, const std::vector<Point>& points) {
    // A bone that several renderers share gets one number, so its matrix is read once per query.
    const auto numberOf = [&](engine::Node* bone) {
        const auto found = std::ranges::find(_bones, bone, &engine::Ref<engine::Node>::Get);
        const auto number = static_cast<std::size_t>(found - _bones.begin());
        if (found == _bones.end()) _bones.emplace_back(bone);
        return number;
    };
    for (const Point& point : points) {
        // What hangs on no bone is left out, and the others carry the point.
        float sum = 0.0f;
        for (const Influence& influence : point.Influences)
            if (renderer.Bones[static_cast<std::size_t>(influence.Bone)]) sum += influence.Weight;
        if (sum <= 0.0f) continue;
        _starts.push_back(_shares.size());
        for (const Influence& influence : point.Influences) {
            engine::Node* bone = renderer.Bones[static_cast<std::size_t>(influence.Bone)];
            const float weight = influence.Weight / sum;
            // With weight 0.5 and Local (0,-0.2,0) this is (0,-0.1,0,0.5). An upright bone at
            // height 1 has the row (0,1,0,1), which gives 0.4, half of the vertex's height of 0.8.
            if (bone) _shares.push_back({numberOf(bone), Vec4(influence.Local * weight, weight)});
        }
    }
}

// Reads the bones afresh on each call, so pose the body first. Though const, it rewrites
// `_heights`, so calls on one object must not overlap.
float SkinnedFloorSupport::MinimumY() const {
    for (std::size_t i = 0; i < _bones.size(); ++i)
        if (const engine::Node* bone = _bones[i]) {
            const engine::Matrix4& place = bone->LocalToWorld();
            _heights[i] = {place.At(1, 0), place.At(1, 1), place.At(1, 2), place.At(1, 3)};
        }
    float lowest = std::numeric_limits<float>::infinity();
    for (std::size_t point = 0; point < _starts.size(); ++point) {
        const std::size_t end = point + 1 < _starts.size() ? _starts[point + 1] : _shares.size();
        float height = 0.0f;
        for (std::size_t i = _starts[point]; i < end; ++i) {
            const auto& [bone, place] = _shares[i];
            const Vec4& row = _heights[bone];
            height += row.X * place.X + row.Y * place.Y + row.Z * place.Z + row.W * place.W;
        }
        lowest = std::min(lowest, height);
    }
    return lowest;
}

} // namespace presentation
