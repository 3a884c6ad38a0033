/*
 * Sews clothes onto body meshes and keeps the results in one shared `Workshop`, so that equal keys
 * share a mesh. `Dress` sews on the calling thread; `DressLater` queues an order for a worker and
 * remembers whom to tell. Workers produce only mesh data: `Keep` turns it into an `engine::Mesh`
 * when an order is handed out, through `FinishSewing` or a `Dress` that needs it. Without such
 * calls a queued order never reaches its callbacks.
 */
#include "presentation/imported_athlete/clothing/AthleteClothing.h"

#include <algorithm>
#include <deque>
#include <optional>

#include "engine/core/Log.h"
#include "engine/core/Tasks.h"
#include "presentation/body/SkinnedFloorSupport.h"
#include "presentation/device/FrameMarks.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/imported_athlete/clothing/Tailor.h"

namespace presentation {

namespace {

// `IsDressed` knows a dressed mesh by this ending alone, so names given to meshes elsewhere must
// not end in it.
constexpr std::string_view DressedEnding = " dressed";

/// Leaves out the vertices that no triangle uses, but for those that hold the body off the floor.
engine::MeshData Compacted(const engine::MeshData& mesh, SkinnedFloorSupport::Shapes& support) {
    constexpr std::uint32_t Dropped = ~0u;
    std::vector<std::uint32_t> place(mesh.Positions.size(), Dropped);
    // A 0 here only marks a vertex as kept; its real new number is set in the loop below.
    for (const auto& triangles : mesh.SubMeshes)
        for (const std::uint32_t vertex : triangles) place[vertex] = 0;
    for (const auto& points : support)
        for (const auto& point : points) place[point.Vertex] = 0;

    engine::MeshData compact;
    compact.BindPoses = mesh.BindPoses;
    std::vector<std::uint32_t> kept;
    // If triangles use vertices 1, 3 and 4 of five, these become 0, 1 and 2. Positions, weights
    // and the other lists must all follow this one order.
    for (std::uint32_t vertex = 0; vertex < place.size(); ++vertex) {
        if (place[vertex] == Dropped) continue;
        place[vertex] = static_cast<std::uint32_t>(kept.size());
        kept.push_back(vertex);
        compact.AddWeights(mesh.WeightsOf(static_cast<int>(vertex)));
    }
    const auto pick = [&](auto& list, const auto& from) {
        // A channel that the mesh lacks stays empty instead of being read out of range.
        if (from.empty()) return;
        for (const std::uint32_t vertex : kept) list.push_back(from[vertex]);
    };
    pick(compact.Positions, mesh.Positions);
    pick(compact.Normals, mesh.Normals);
    pick(compact.Tangents, mesh.Tangents);
    pick(compact.Colors, mesh.Colors);
    for (std::size_t channel = 0; channel < mesh.Uv.size(); ++channel) pick(compact.Uv[channel], mesh.Uv[channel]);
    compact.SubMeshes = mesh.SubMeshes;
    for (auto& triangles : compact.SubMeshes)
        for (std::uint32_t& vertex : triangles) vertex = place[vertex];
    // The support points still carry the old numbers and must be moved along with the triangles.
    for (auto& points : support)
        for (auto& point : points) point.Vertex = place[point.Vertex];
    return compact;
}

} // namespace

/// What makes two dressed bodies the same. The other lines and the hanger belong to the body.
struct AthleteClothing::Key {
    // Compared by pointer, not by content. Holding the body also keeps its address from being
    // reused by another mesh while the key is stored.
    MeshPtr Body;
    float ShortsLength;
    bool Modelled;
    bool ShellShorts;
    VolleyCover Volley;
    // Part of the key because a change of this setting calls for a different mesh of the same
    // clothes.
    bool Compact;

    friend bool operator==(const Key&, const Key&) = default;
};

struct AthleteClothing::Sewn {
    engine::MeshData Mesh;
    SkinnedFloorSupport::Shapes Support;
    /// In the same clothes, for a body that has a coarser version to be seen.
    std::optional<engine::MeshData> Coarse = std::nullopt;

    /// From any thread.
    static Sewn By(const Key& key, const Order& order) {
        Sewn sewn{Tailor(key.Body, order).Sew(), {}};
        // The floor points are sought before compacting, which needs them to know which unused
        // vertices to keep.
        sewn.Support = SkinnedFloorSupport::Find(sewn.Mesh);
        if (key.Compact) sewn.Mesh = Compacted(sewn.Mesh, sewn.Support);
        // Only the first coarser version is sewn, and only when there are at least two. It is
        // compacted whatever the key says, and without support points.
        if (key.Body->Coarser.size() > 1) {
            SkinnedFloorSupport::Shapes none;
            sewn.Coarse = Compacted(Tailor(key.Body->Coarser.front(), order).Sew(), none);
        }
        return sewn;
    }
};

struct AthleteClothing::Sewing {
    AthleteClothing::Key Key;
    engine::Task<Sewn> Work;
    // Everyone who asks for the same key while it is being sewn waits on this one order.
    std::vector<std::function<void(const MeshPtr&)>> Then;
};

struct AthleteClothing::Workshop {
    std::vector<std::pair<AthleteClothing::Key, MeshPtr>> Dressed;
    /// The oldest first; only that one is ever handed out.
    std::deque<Sewing> Orders;

    static Workshop& Shared() {
        // Created on first use and never destroyed, so its meshes are not released among the
        // static objects at exit.
        static auto& workshop = *new Workshop;
        return workshop;
    }

    MeshPtr Find(const AthleteClothing::Key& key) const {
        const auto found = std::ranges::find(
            Dressed, key, [](const auto& entry) -> const auto& { return entry.first; });
        return found != Dressed.end() ? found->second : nullptr;
    }

    Sewing* FindOrder(const AthleteClothing::Key& key) {
        const auto found = std::ranges::find(Orders, key, &Sewing::Key);
        return found != Orders.end() ? &*found : nullptr;
    }

    /// The bare body when `sew` fails: nobody is to try it again.
    MeshPtr Keep(const AthleteClothing::Key& key, const std::function<Sewn()>& sew) {
        // Stays the answer if `sew` throws. It is stored under the key like a success, so later
        // requests find the bare body instead of sewing again.
        MeshPtr mesh = key.Body;
        try {
            Sewn sewn = sew();
            const auto timing = FrameMarks::Part("tailor-mesh");
            mesh = std::make_shared<engine::Mesh>(key.Body->Name + std::string(DressedEnding), std::move(sewn.Mesh));
            // The coarser versions are the body's own, undressed, until the first is replaced
            // below. `front` is valid there because `Sewn::By` fills `Coarse` only when the list
            // has entries.
            mesh->Coarser = key.Body->Coarser;
            if (sewn.Coarse)
                mesh->Coarser.front() = std::make_shared<engine::Mesh>(mesh->Name, std::move(*sewn.Coarse));
            SkinnedFloorSupport::Remember(mesh, std::move(sewn.Support));
        } catch (const std::exception& error) {
            engine::Log::Warning(std::string("Athlete clothing skipped: ") + error.what());
        }
        return Dressed.emplace_back(key, mesh).second;
    }

    /// Waits for the oldest order.
    void HandOut() {
        // The order leaves the queue and its mesh is stored before any callback runs, so a
        // callback may ask for clothes itself: it finds this mesh, and may add orders.
        Sewing done = std::move(Orders.front());
        Orders.pop_front();
        const MeshPtr mesh = Keep(done.Key, [&] { return done.Work.Take(); });
        for (const auto& then : done.Then) engine::Guarded("Athlete clothing", [&] { then(mesh); });
    }
};

AthleteClothing::MeshPtr AthleteClothing::Dress(const MeshPtr& body, const Order& order) {
    if (!body) return body;
    Workshop& workshop = Workshop::Shared();
    const Key key{body,         order.Lines.ShortsLength,     order.Modelled, order.ShellShorts,
                  order.Volley, GraphicsTier::CompactSkinOn()};
    while (workshop.FindOrder(key)) workshop.HandOut();
    if (MeshPtr known = workshop.Find(key)) return known;
    const auto timing = FrameMarks::Part("tailor-sew");
    return workshop.Keep(key, [&] { return Sewn::By(key, order); });
}

AthleteClothing::MeshPtr AthleteClothing::DressLater(const MeshPtr& body, const Order& order,
                                                     std::function<void(const MeshPtr&)> then) {
    if (!body) return body;
    Workshop& workshop = Workshop::Shared();
    const Key key{body,         order.Lines.ShortsLength,     order.Modelled, order.ShellShorts,
                  order.Volley, GraphicsTier::CompactSkinOn()};
    // The finished meshes are searched first, then the queue, so a new order starts only for a key
    // that is in neither.
    if (MeshPtr known = workshop.Find(key)) return known;
    Sewing* waiting = workshop.FindOrder(key);
    if (!waiting)
        waiting =
            &workshop.Orders.emplace_back(Sewing{key, engine::Tasks::Run([=] { return Sewn::By(key, order); }), {}});
    waiting->Then.push_back(std::move(then));
    return nullptr;
}

bool AthleteClothing::IsSewing() { return !Workshop::Shared().Orders.empty(); }

bool AthleteClothing::FinishSewing(bool wait) {
    Workshop& workshop = Workshop::Shared();
    // Hands out at most one order a call and looks only at the oldest, so a later one that is done
    // sooner still waits its turn.
    if (!workshop.Orders.empty() && (wait || workshop.Orders.front().Work.IsDone())) workshop.HandOut();
    // Asked afresh, because the callbacks may have queued new orders.
    return IsSewing();
}

// Also false for a body whose sewing failed, as that keeps its own name.
bool AthleteClothing::IsDressed(const engine::Mesh* mesh) { return mesh && mesh->Name.ends_with(DressedEnding); }

} // namespace presentation
