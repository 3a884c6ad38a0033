#include "presentation/venues/arena/MobileArenaModels.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <span>
#include <string>
#include <vector>

#include "base/Numbers.h"
#include "engine/render/Renderer.h"
#include "presentation/startup/PresentationResources.h"
#include "presentation/venues/MobileArenaArt.h"
#include "presentation/venues/arena/LocalArenaBoards.h"
#include "presentation/venues/court/MergedSurface.h"

namespace presentation {

using engine::Color;
using engine::Inactive;
using engine::MeshRenderer;
using engine::Node;
using engine::Renderer;
using engine::Vec3;

namespace {

constexpr float ModuleLength = 0.96f;
constexpr const char* ModuleName = "Board module";

/// A model and the boxes that it replaces.
struct Replacement {
    const char* Model;
    const char* Name;
    Vec3 At;
    float Yaw = 0.0f;
    std::array<const char*, 6> Boxes{};
};

constexpr Replacement EndWalls[] = {
    {"Hall/FarWall",
     "Far wall model",
     {0.0f, 0.0f, 3.5f},
     0.0f,
     {"Far gym wall", "Upper wall light strip", "Upper wall band", "Wall padding", "Architecture column"}},
    {"Hall/FarWall", "Near wall model", {0.0f, 0.0f, -17.0f}, 180.0f, {"Near gym wall", "Near wall band"}},
};
constexpr Replacement IdentityWall{
    "Hall/IdentityFrame",
    "Identity wall cabinet",
    {0.0f, 0.0f, 3.5f},
    0.0f,
    {"Far identity crown", "Far identity base", "Far identity light", "Identity panel seam"}};
constexpr Replacement LightingRig{
    "Hall/Rig",
    "Lighting rig",
    {0.0f, 1.5f, 0.0f},
    0.0f,
    {"Lamp truss", "Lamp truss chord", "Arena lamp", "Lamp hanger", "Arena roof", "Truss tower"}};
constexpr Replacement Scoreboard{"Boards/ScoreboardFrame",
                                 "Scoreboard cabinet",
                                 {0.0f, 3.0f, 19.77f},
                                 0.0f,
                                 {"Scoreboard crown", "Scoreboard base", "Scoreboard divider"}};
constexpr Replacement ScorersTable{"Courtside/ScorersTable",
                                   "Scorer table model",
                                   {7.6f, 0.0f, 0.0f},
                                   0.0f,
                                   {"Scorer table front", "Scorer table top", "Scorer table body", "Scorer monitor"}};

void CastNoArenaShadows(const Node& model) {
    for (Renderer* part : model.GetAllBelow<Renderer>()) part->Shadows = engine::ShadowMode::Off;
}

class ArenaModelling {
public:
    explicit ArenaModelling(Node& hall) : _hall(hall) {
        for (Renderer* box : hall.GetAllBelow<Renderer>(Inactive::Include)) _boxes[box->Owner().Name].push_back(box);
    }

    void Boards();
    void Scorers();
    void Benches();
    void Replace(const Replacement& piece, const SurfaceSet& overrides = {});
    void Lamps();
    void LightScoreboard();

private:
    std::span<Renderer* const> Boxes(const char* name) const {
        const auto found = _boxes.find(name);
        return found == _boxes.end() ? std::span<Renderer* const>() : found->second;
    }
    void Hide(const char* name) {
        for (Renderer* box : Boxes(name)) box->SetEnabled(false);
    }
    /// The surface as the first box of that name has it.
    SurfaceSet PaintedLike(const char* box, const char* surface) const {
        const auto boxes = Boxes(box);
        return boxes.empty() ? SurfaceSet() : SurfaceSet{{surface, boxes.front()->Material()}};
    }
    Node* Put(const Replacement& piece, const SurfaceSet& overrides);
    bool LayModules(const Renderer& board);
    void CombineModules();

    Node& _hall;
    std::map<std::string, std::vector<Renderer*>, std::less<>> _boxes;
};

Node* ArenaModelling::Put(const Replacement& piece, const SurfaceSet& overrides) {
    Node* model = MobileArenaArt::Place(_hall, piece.Model, piece.Name, piece.At, piece.Yaw, std::nullopt, overrides);
    if (!model) return nullptr;
    for (const char* box : piece.Boxes)
        if (box) Hide(box);
    return model;
}

void ArenaModelling::Replace(const Replacement& piece, const SurfaceSet& overrides) {
    if (const Node* model = Put(piece, overrides)) CastNoArenaShadows(*model);
}

void ArenaModelling::Boards() {
    bool complete = true;
    for (const char* name : {"Side board near", "Side board far", "End board"})
        for (Renderer* board : Boxes(name)) {
            if (LayModules(*board))
                board->SetEnabled(false);
            else
                complete = false;
        }
    if (complete) {
        Hide("Side board cap");
        Hide("End board cap");
    }
    CombineModules();
}

/// Whole modules, stretched a little so that they fill the board's length and stand before its front.
bool ArenaModelling::LayModules(const Renderer& board) {
    const Vec3 at = board.Owner().LocalPosition(), size = board.Owner().LocalScale();
    const bool alongZ = size.X < size.Z;
    const float length = std::max(size.X, size.Z), thickness = std::min(size.X, size.Z);
    const float beyond = (alongZ ? at.X : at.Z) >= 0.0f ? 1.0f : -1.0f;
    const Vec3 along = alongZ ? engine::Forward : engine::Right, outwards = alongZ ? engine::Right : engine::Forward;
    const float yaw = alongZ ? 90.0f * beyond : beyond > 0.0f ? 0.0f : 180.0f;
    const Vec3 front = at.WithY(0.0f) - outwards * (beyond * thickness / 2.0f);

    const float whole = base::RoundHalfEven(length / ModuleLength);
    const int count = std::isfinite(whole) && whole >= 2.0f ? static_cast<int>(whole) : 1;
    const auto modules = static_cast<float>(count);
    const SurfaceSet face{{"LED module face", board.Material()}};
    for (int i = 0; i < count; ++i) {
        const float t = length * (static_cast<float>(i) + 0.5f) / modules - length / 2.0f;
        Node* module =
            MobileArenaArt::Place(_hall, "Boards/BoardModule", ModuleName, front + along * t, yaw, std::nullopt, face);
        if (!module) return i > 0;
        module->SetLocalScale({length / (modules * ModuleLength), 1.0f, 1.0f});
    }
    return true;
}

/// A mesh for each material in place of the modules.
void ArenaModelling::CombineModules() {
    std::vector<std::pair<std::shared_ptr<engine::Material>, engine::MeshData>> surfaces;
    const engine::Matrix4 toHall = _hall.WorldToLocal();
    const std::vector<Node*> pieces(_hall.Children().begin(), _hall.Children().end());
    for (Node* module : pieces) {
        if (module->Name != ModuleName) continue;
        for (const MeshRenderer* part : module->GetAllBelow<MeshRenderer>())
            for (std::size_t i = 0; i < part->Mesh->Data().SubMeshes.size(); ++i) {
                auto surface =
                    std::ranges::find(surfaces, part->Materials[i], [](const auto& each) { return each.first; });
                if (surface == surfaces.end())
                    surface = surfaces.emplace(surfaces.end(), part->Materials[i], engine::MeshData());
                surface->second.Append(MergedSurface::Cut(part->Mesh->Data(), i), toHall * part->Owner().LocalToWorld(),
                                       true);
            }
        module->Destroy();
    }
    auto& owner = PresentationResources::For(_hall);
    for (auto& [material, data] : surfaces) {
        const auto mesh = owner.Own(std::make_shared<engine::Mesh>("LED modules", std::move(data)));
        Node::Create("Combined LED modules", &_hall).Add<MeshRenderer>(mesh, material).Shadows =
            engine::ShadowMode::Off;
    }
}

void ArenaModelling::Scorers() {
    if (!Put(ScorersTable, PaintedLike("Scorer table front", "LED face"))) return;
    for (const float z : {-0.85f, 0.0f, 0.85f}) {
        if (!MobileArenaArt::Place(_hall, "Courtside/OfficialsChair", "Scorer chair model", {8.35f, 0.0f, z}, 0.0f))
            continue;
        for (const char* name : {"Scorer chair seat", "Scorer chair back"})
            for (Renderer* box : Boxes(name))
                if (std::abs(box->Owner().LocalPosition().Z - z) < 0.02f) box->SetEnabled(false);
    }
}

/// The far team's is the near team's in a mirror.
void ArenaModelling::Benches() {
    for (const auto& [name, side] : {std::pair{"NearBench", 1.0f}, {"FarBench", -1.0f}}) {
        const auto boxes = Boxes(name);
        const Color team = boxes.empty() ? Color{0.5f, 0.5f, 0.5f} : boxes.front()->Material()->Color();
        Node* bench = MobileArenaArt::Place(_hall, "Courtside/TeamBench", std::string(name) + " model",
                                            {8.25f, 0.0f, -2.1f * side}, 0.0f, team);
        if (!bench) continue;
        bench->SetLocalScale({1.0f, 1.0f, side});
        Hide(name);
    }
}

void ArenaModelling::Lamps() { Replace(LightingRig, PaintedLike("Arena lamp", "Flood lens")); }

void ArenaModelling::LightScoreboard() {
    const Node* cabinet = Put(Scoreboard, {});
    if (!cabinet) return;
    CastNoArenaShadows(*cabinet);
    for (Renderer* panel : Boxes("Scoreboard panel")) {
        const auto paint = PresentationResources::For(_hall).Own(panel->Material()->Copy());
        paint->SetColor({0.009f, 0.014f, 0.026f});
        paint->Set("_Glow", 0.18f);
        panel->SetMaterial(paint);
    }
}

} // namespace

void MobileArenaModels::Dress(Node& hall, bool modeledWalls) {
    ArenaModelling models(hall);
    models.Boards();
    models.Scorers();
    models.Benches();
    if (modeledWalls)
        for (const Replacement& wall : EndWalls) models.Replace(wall);
    models.Replace(IdentityWall);
    models.Lamps();
    models.LightScoreboard();
    LocalArenaBoards::Build(hall);
}

} // namespace presentation
