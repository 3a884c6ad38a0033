/*
 * Replaces the plain boxes of the hall by models where these can be placed. ArenaModelling first
 * collects the box renderers by name; its steps then place models, switch off the boxes they stand
 * for and note the new renderers in _placed. CastShadows and Merge work on that list and so follow
 * the placing steps. A model that cannot be placed leaves its boxes visible, so the hall stays
 * complete.
 */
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
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/MobileArenaArt.h"
#include "presentation/venues/arena/LocalArenaBoards.h"
#include "presentation/venues/court/CourtMaterials.h"
#include "presentation/venues/court/MergedSurface.h"

namespace presentation {

using engine::Color;
using engine::Inactive;
using engine::MeshRenderer;
using engine::Node;
using engine::Renderer;
using engine::Vec3;

namespace {

// Length of a module before stretching; LayModules derives both the number of modules and their
// scale from it.
constexpr float ModuleLength = 0.96f;
// CombineModules finds the modules by this name and destroys them, so no other child of the hall
// may use it.
constexpr const char* ModuleName = "Board module";

/// A model and the boxes that it replaces.
struct Replacement {
    const char* Model;
    const char* Name;
    Vec3 At;
    float Yaw = 0.0f;
    // Names of boxes to switch off once the model stands. Unused places stay null and are skipped.
    std::array<const char*, 6> Boxes{};
};

// Both ends use the same model, turned by 180 degrees for the near one, but each hides its own
// boxes.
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

/// Boxes that cast the shadows of the table and the benches.
constexpr std::pair<Vec3, Vec3> ShadowBoxes[] = {
    {{7.6f, 0.4f, 0.0f}, {0.7f, 0.76f, 2.66f}},
    {{8.3f, 0.45f, -2.9f}, {0.4f, 0.1f, 2.8f}},
    {{8.3f, 0.45f, 2.9f}, {0.4f, 0.1f, 2.8f}},
};

// Meant for a single pass over a hall whose boxes are complete, since it keeps plain pointers to
// renderers and does not look for new boxes later.
class ArenaModelling {
public:
    explicit ArenaModelling(Node& hall) : _hall(hall) {
        // Copies of a row share a name, so a name leads to a list. Taken before any model is
        // placed, the lists hold no parts of models.
        for (Renderer* box : hall.GetAllBelow<Renderer>(Inactive::Include)) _boxes[box->Owner().Name].push_back(box);
    }

    void Boards();
    void Scorers();
    void Benches();
    void Walls() {
        for (const Replacement& wall : EndWalls) Place(wall);
    }
    void IdentityBoard() { Place(IdentityWall); }
    void Lamps();
    void LightScoreboard();
    void CastShadows();
    void Merge();

private:
    // The span points into _boxes, which does not change after the constructor. An unknown name
    // gives an empty span, so callers can loop without a check.
    std::span<Renderer* const> Boxes(const char* name) const {
        const auto found = _boxes.find(name);
        return found == _boxes.end() ? std::span<Renderer* const>() : found->second;
    }
    // Switches boxes off but keeps them, because later steps may still read their materials and
    // positions.
    void Hide(const char* name) {
        for (Renderer* box : Boxes(name)) box->SetEnabled(false);
    }
    /// The surface as the first box of that name has it.
    SurfaceSet PaintedLike(const char* box, const char* surface) const {
        const auto boxes = Boxes(box);
        return boxes.empty() ? SurfaceSet() : SurfaceSet{{surface, boxes.front()->Material()}};
    }
    Node* Place(const Replacement& piece, const SurfaceSet& overrides = {},
                const std::optional<Color>& tint = std::nullopt);
    bool LayModules(const Renderer& board);
    void CombineModules();

    Node& _hall;
    // Renderers that Merge will go over. The single board modules are not in it, since
    // CombineModules destroys them; their combined meshes are.
    std::vector<MeshRenderer*> _placed;
    // std::less<> allows a lookup by plain text without building a string.
    std::map<std::string, std::vector<Renderer*>, std::less<>> _boxes;
};

Node* ArenaModelling::Place(const Replacement& piece, const SurfaceSet& overrides, const std::optional<Color>& tint) {
    Node* model = MobileArenaArt::Place(_hall, piece.Model, piece.Name, piece.At, piece.Yaw, tint, overrides);
    // Returning here keeps the boxes visible when there is no model to replace them.
    if (!model) return nullptr;
    for (MeshRenderer* part : model->GetAllBelow<MeshRenderer>()) _placed.push_back(part);
    for (const char* box : piece.Boxes)
        if (box) Hide(box);
    return model;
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
    // The caps run over several boards, so they go only when every board has its modules. One
    // board left as a box keeps them all.
    if (complete) {
        Hide("Side board cap");
        Hide("End board cap");
    }
    CombineModules();
}

/// Whole modules, stretched a little so that they fill the board's length and stand before its front.
bool ArenaModelling::LayModules(const Renderer& board) {
    // A box is scaled to its measures, so its scale is its size.
    const Vec3 at = board.Owner().LocalPosition(), size = board.Owner().LocalScale();
    const bool alongZ = size.X < size.Z;
    const float length = std::max(size.X, size.Z), thickness = std::min(size.X, size.Z);
    // Tells on which side of the court the board stands, and with it which way the modules must
    // face. A board at x = 8.2 with a thickness of 0.12 gives 1, a yaw of 90 and a front at x =
    // 8.14; one at x = -8.2 gives -1, -90 and -8.14.
    const float beyond = (alongZ ? at.X : at.Z) >= 0.0f ? 1.0f : -1.0f;
    const Vec3 along = alongZ ? engine::Forward : engine::Right, outwards = alongZ ? engine::Right : engine::Forward;
    const float yaw = alongZ ? 90.0f * beyond : beyond > 0.0f ? 0.0f : 180.0f;
    const Vec3 front = at.WithY(0.0f) - outwards * (beyond * thickness / 2.0f);

    const float whole = base::RoundHalfEven(length / ModuleLength);
    // A length of 9 gives 9.375 and so 9 modules, each stretched by 9 / (9 * 0.96), about 1.04.
    // Short boards and lengths that are not finite get one module, which also keeps the cast to
    // int within bounds.
    const int count = std::isfinite(whole) && whole >= 2.0f ? static_cast<int>(whole) : 1;
    const auto modules = static_cast<float>(count);
    // The modules wear the board's own material, not a copy, so a change of the board's paint
    // during a match reaches them.
    const SurfaceSet face{{"LED module face", board.Material()}};
    for (int i = 0; i < count; ++i) {
        // The middle of module i, measured from the middle of the board: with length 9 and 9
        // modules it runs from -4 to 4 in steps of 1.
        const float t = length * (static_cast<float>(i) + 0.5f) / modules - length / 2.0f;
        Node* module =
            MobileArenaArt::Place(_hall, "Boards/BoardModule", ModuleName, front + along * t, yaw, std::nullopt, face);
        // False only if not even the first module could be placed; the caller then keeps the box.
        if (!module) return i > 0;
        module->SetLocalScale({length / (modules * ModuleLength), 1.0f, 1.0f});
    }
    return true;
}

/// A mesh for each material in place of the modules.
void ArenaModelling::CombineModules() {
    std::vector<std::pair<std::shared_ptr<engine::Material>, engine::MeshData>> surfaces;
    const engine::Matrix4 toHall = _hall.WorldToLocal();
    // A copy of the list, because destroying modules inside the loop may change the hall's
    // children.
    const std::vector<Node*> pieces(_hall.Children().begin(), _hall.Children().end());
    for (Node* module : pieces) {
        if (module->Name != ModuleName) continue;
        for (const MeshRenderer* part : module->GetAllBelow<MeshRenderer>())
            for (std::size_t i = 0; i < part->Mesh->Data().SubMeshes.size(); ++i) {
                // Groups by the material pointer, not by looks, so near and far boards with
                // separate paints stay separate meshes and can change colour on their own.
                auto surface =
                    std::ranges::find(surfaces, part->Materials[i], [](const auto& each) { return each.first; });
                if (surface == surfaces.end())
                    surface = surfaces.emplace(surfaces.end(), part->Materials[i], engine::MeshData());
                // Moves the corners into the hall's space, where the combined node lies, with the
                // stretching of the module included.
                surface->second.Append(MergedSurface::Cut(part->Mesh->Data(), i), toHall * part->Owner().LocalToWorld(),
                                       true);
            }
        module->Destroy();
    }
    auto& owner = PresentationResources::For(_hall);
    for (auto& [material, data] : surfaces) {
        const auto mesh = owner.Own(std::make_shared<engine::Mesh>("LED modules", std::move(data)));
        _placed.push_back(&Node::Create("Combined LED modules", &_hall).Add<MeshRenderer>(mesh, material));
    }
}

void ArenaModelling::Scorers() {
    // Without the table the chairs are left out too, and all the boxes of the scorers stay.
    if (!Place(ScorersTable, PaintedLike("Scorer table front", "LED face"))) return;
    for (const float z : {-0.85f, 0.0f, 0.85f}) {
        if (!Place({"Courtside/OfficialsChair", "Scorer chair model", {8.35f, 0.0f, z}})) continue;
        for (const char* name : {"Scorer chair seat", "Scorer chair back"})
            for (Renderer* box : Boxes(name))
                if (std::abs(box->Owner().LocalPosition().Z - z) < 0.02f) box->SetEnabled(false);
    }
}

/// The far team's is the near team's in a mirror.
void ArenaModelling::Benches() {
    // The side is both the sign of the position and the scale in z: the near bench stands at z =
    // -2.1 unchanged, the far one at z = 2.1 and mirrored.
    for (const auto& [name, side] : {std::pair{"NearBench", 1.0f}, {"FarBench", -1.0f}}) {
        const auto boxes = Boxes(name);
        // The team's colour comes from the bench's box; without such a box the model turns grey.
        const Color team = boxes.empty() ? Color{0.5f, 0.5f, 0.5f} : boxes.front()->Material()->Color();
        // A named string, because the Replacement below keeps just a pointer into it and needs it
        // until Place returns.
        const std::string model = std::string(name) + " model";
        if (Node* bench =
                Place({"Courtside/TeamBench", model.c_str(), {8.25f, 0.0f, -2.1f * side}, 0.0f, {name}}, {}, team))
            bench->SetLocalScale({1.0f, 1.0f, side});
    }
}

// The lenses take over the material of the lamp boxes, glow included, before those boxes are
// hidden.
void ArenaModelling::Lamps() { Place(LightingRig, PaintedLike("Arena lamp", "Flood lens")); }

void ArenaModelling::LightScoreboard() {
    if (!Place(Scoreboard)) return;
    // The panel's box is not in the list of the cabinet and stays visible, now as a dark face. It
    // gets a copy, so the original paint is left as it was.
    for (Renderer* panel : Boxes("Scoreboard panel")) {
        const auto paint = PresentationResources::For(_hall).Own(panel->Material()->Copy());
        paint->SetColor({0.009f, 0.014f, 0.026f});
        paint->Set("_Glow", 0.18f);
        panel->SetMaterial(paint);
    }
}

void ArenaModelling::CastShadows() {
    // Without models no box was replaced, and there would be no material to borrow below.
    if (_placed.empty()) return;
    for (const auto& [center, size] : ShadowBoxes) {
        // These boxes are drawn into the shadows alone, so their paint does not show and any
        // placed material will do.
        Node& box = CourtMaterials::Box(_hall, "Courtside shadow", center, size, _placed.front()->Material());
        box.Get<Renderer>()->Shadows = engine::ShadowMode::Only;
    }
}

/// Draws surfaces that look alike together, whichever models they belong to.
void ArenaModelling::Merge() {
    std::vector<std::shared_ptr<engine::Material>> known;
    for (MeshRenderer* part : _placed)
        for (auto& material : part->Materials) {
            // The boards' own paint changes during a match.
            if (!material->Name.starts_with("Prop ")) continue;
            // Models may bring separate materials with equal names and colours. Pointing all of
            // them to the first lets their surfaces count as one.
            const auto like = std::ranges::find_if(known, [&](const auto& other) {
                return other->Name == material->Name && other->Color() == material->Color();
            });
            if (like == known.end())
                known.push_back(material);
            else
                material = *like;
        }
    // Works on whatever _placed holds by now, so a new step that places models has to run before
    // this one.
    MergedSurface::Merge(_hall, _placed);
}

} // namespace

// Call it after both BuildShell and BuildSideBoards, because boxes built later are not found.
// Without modeledWalls the end walls remain boxes. The details of LocalArenaBoards come last and
// keep their own meshes, outside the merging.
void MobileArenaModels::Dress(Node& hall, bool modeledWalls) {
    ArenaModelling models(hall);
    models.Boards();
    models.Scorers();
    models.Benches();
    if (modeledWalls) models.Walls();
    models.IdentityBoard();
    models.Lamps();
    models.LightScoreboard();
    models.CastShadows();
    models.Merge();
    LocalArenaBoards::Build(hall);
}

} // namespace presentation
