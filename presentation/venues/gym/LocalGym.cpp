/*
 * Builds the club's gym around an existing court, one step after another over several frames.
 * Dress keeps a Dresser through all steps: Materials fills the surface sets that later steps hand
 * to Put, which goes through Place to load a model, name it and attach it to the hall. Steps find
 * pieces by name, and the prefix Local marks what Shadows and Merge work on. Merge takes gym parts
 * only if they cast no shadows, so Shadows has to run before it. Materials and meshes made on the
 * way belong to PresentationResources. A missing model throws.
 */
#include "presentation/venues/gym/LocalGym.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "base/Errors.h"
#include "engine/platform/Resources.h"
#include "engine/render/Texture.h"
#include "gameplay/core/CourtGeometry.h"
#include "presentation/device/FrameMarks.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/bounce/BallStop.h"
#include "presentation/venues/court/BoxRow.h"
#include "presentation/venues/court/ClubLookArt.h"
#include "presentation/venues/court/CourtEdgeCoverage.h"
#include "presentation/venues/court/MergedSurface.h"
#include "presentation/venues/gym/HallSponsors.h"
#include "presentation/venues/gym/LocalGymMaterials.h"

namespace presentation {

using engine::Color;
using engine::Inactive;
using engine::MeshRenderer;
using engine::Node;
using engine::Renderer;
using engine::ShadowMode;
using engine::Vec3;
using engine::Vec4;
using MaterialPtr = CourtMaterials::MaterialPtr;

namespace {

constexpr float CourtSheen = 0.38f;
constexpr float WallBounce = 0.45f;
constexpr float LeftWallX = -11.3f, NearWallZ = -30.1f, SlatBack = 11.03f, PillarFace = 10.63f;
constexpr Vec3 NearStandMoved{0.0f, 0.0f, -4.0f};
constexpr float TitleClothY = 3.02f, NearSignScale = 1.6f, NearSignCentre = 4.0f;
constexpr std::string_view LeftWall = "PLAY\nBELONG\nGROW\nTOGETHER";
/// Across and along: the floor from wall to wall, and half of the oval around the net that the lamps aim at.
constexpr engine::Vec2 FloorSize{22.3f, 48.6f}, LampSpotHalf{8.5f, 14.5f};

/// These are repainted or moved while the hall stands, so they draw themselves.
constexpr std::array<std::string_view, 4> Unmerged{"Local board", "Local Banners", "Local near wall frame",
                                                   "Local club flags"};

// Without a name, Place calls the piece Local and its asset: Banners becomes Local Banners.
struct HallPiece {
    const char* Asset;
    Vec3 At{};
    float Yaw = 0.0f;
    const char* Name = "";
};

/// From the net.
constexpr float Seat(int seat) { return (static_cast<float>(seat) * 0.55f + 0.02f) * 1.3f + 2.1f; }

// A piece of another name keeps its shadows and stays out of the merge, as FreeZone does.
bool IsOfTheGym(const Node& piece) { return piece.Name.starts_with("Local"); }

/// One mesh draws the timber of all slats of a wall; their own pieces keep what lies behind them.
void CoverSlats(Node& wall, Node& owner, std::string_view slats, const char* name) {
    const auto mesh = CourtEdgeCoverage::Prepared(name);
    if (!mesh) throw base::InvalidOperationError(std::string("Missing wall coverage mesh: ") + name);
    MaterialPtr timber;
    for (MeshRenderer* part : wall.GetAllBelow<MeshRenderer>(Inactive::Include)) {
        if (!part->Owner().Name.starts_with(slats)) continue;
        // The timber has to be the last material of each slat piece. Taking the last one away
        // leaves the others on their submeshes.
        timber = part->Materials.back();
        part->Materials.pop_back();
    }
    if (!timber) return;
    auto& resources = PresentationResources::For(owner);
    const auto covering = CourtEdgeCoverage::MaterialFor(timber, resources, CourtEdgeCoverage::Slats);
    const auto& whole = Node::Create(name, &wall).Add<MeshRenderer>(mesh, covering);
    CourtEdgeCoverage::AddInteriorDepth(whole, resources);
}

/// The golden line across the scoreboard is thinner than a pixel.
void CoverScoreboardLine(Node& board, Node& owner) {
    auto& resources = PresentationResources::For(owner);
    for (MeshRenderer* part : board.GetAllBelow<MeshRenderer>(Inactive::Include)) {
        const auto isGold = [](const MaterialPtr& paint) { return paint && paint->Name.starts_with("Local gold"); };
        const auto gold = std::ranges::find_if(part->Materials, isGold);
        if (gold == part->Materials.end()) continue;
        engine::MeshData line = part->Mesh->Data();
        // Material i draws submesh i, so the index of the gold picks the line out of a copy of the
        // mesh. The paint is set to null afterwards and not erased: with wood, gold and steel,
        // erasing would move steel onto the gold's submesh.
        line.SubMeshes = {line.SubMeshes.at(static_cast<std::size_t>(gold - part->Materials.begin()))};
        if (!CourtEdgeCoverage::Annotate(line)) continue;
        const auto mesh = resources.Own(std::make_shared<engine::Mesh>("Scoreboard line", std::move(line)));
        const auto covering = CourtEdgeCoverage::MaterialFor(*gold, resources, CourtEdgeCoverage::Slats);
        Node::Create("Scoreboard line", &part->Owner()).Add<MeshRenderer>(mesh, covering).Shadows = ShadowMode::Off;
        *gold = nullptr;
    }
}

/// So are the golden rules of the league's sign.
void CoverSignRules(Node& sign, Node& owner) {
    auto& resources = PresentationResources::For(owner);
    for (MeshRenderer* part : sign.GetAllBelow<MeshRenderer>(Inactive::Include)) {
        if (!part->Owner().Name.starts_with("Banner gold rule")) continue;
        // Here the whole mesh is gold, so the part's mesh is exchanged and no new node is needed.
        // A copy gets annotated, and the loaded mesh stays as it was.
        engine::MeshData rules = part->Mesh->Data();
        if (!CourtEdgeCoverage::Annotate(rules)) continue;
        part->Mesh = resources.Own(std::make_shared<engine::Mesh>("League sign rules", std::move(rules)));
        part->SetMaterial(CourtEdgeCoverage::MaterialFor(part->Material(), resources, CourtEdgeCoverage::Slats));
        part->Shadows = ShadowMode::Off;
    }
}

} // namespace

// Lives in the routine of Dress, so the surface sets last from step to step. It refers to the
// hall, which must outlive that routine.
class LocalGym::Dresser {
public:
    explicit Dresser(Node& hall) : _hall(hall), _owner(PresentationResources::For(hall)) {}

    void Materials();
    void Shell();
    void Modules();
    void Daylight();
    void Labels();
    void Furniture();
    void Bleachers();
    void Ceiling();
    void NearWall();
    void RightWall();
    void Courtside();
    void Flags() { ClubFlags(_hall, _plain); }
    void Sponsors() { HallSponsors::Dress(_hall); }
    void Stops();
    void Shadows();
    void Merge();

private:
    Node& Put(const HallPiece& piece, const SurfaceSet& set) {
        return Place(_hall, piece.Asset, piece.At, piece.Yaw, &set, piece.Name);
    }
    void PutAll(std::initializer_list<HallPiece> pieces, const SurfaceSet& set) {
        for (const HallPiece& piece : pieces) Put(piece, set);
    }
    MaterialPtr Matte(const Color& color, float smoothness);
    void Polish(Renderer& floor, const Color& color);
    void Pool(engine::Material& floor) const;
    Node& StopAround(const Renderer& piece);
    void Dim(const Node& module);
    void NearLeagueSign(Node& origin);
    void SlatBays(float from, float to);
    void Bench(float side);
    static std::array<engine::TextMesh*, 2> Pennants(Node& parent, const Color& ink);

    Node& _hall;
    PresentationResources& _owner;
    // Put passes these on by pointer. They are empty until Materials has run; _stands differs from
    // _plain in its ceramic alone.
    SurfaceSet _plain, _scorer, _stands;
};

engine::Routine LocalGym::Dress(Node& hall) {
    using Step = std::pair<const char*, void (Dresser::*)()>;
    // Materials has to stay first and Merge last. Sponsors prints onto the floor paint that
    // Materials has put in place, and Shadows must see the pieces of the steps before it.
    static constexpr auto Steps = std::to_array<Step>({
        {"gym-materials", &Dresser::Materials},
        {"gym-shell", &Dresser::Shell},
        {"gym-modules", &Dresser::Modules},
        {"gym-windows", &Dresser::Daylight},
        {"gym-labels", &Dresser::Labels},
        {"gym-furniture", &Dresser::Furniture},
        {"gym-bleachers", &Dresser::Bleachers},
        {"gym-ceiling", &Dresser::Ceiling},
        {"gym-nearwall", &Dresser::NearWall},
        {"gym-rightwall", &Dresser::RightWall},
        {"gym-courtside", &Dresser::Courtside},
        {"gym-flags", &Dresser::Flags},
        {"gym-sponsors", &Dresser::Sponsors},
        {"gym-stops", &Dresser::Stops},
        {"gym-shadows", &Dresser::Shadows},
        {"gym-merge", &Dresser::Merge},
    });
    Dresser dresser(hall);
    for (const Step& step : Steps) {
        // Waits before the first step too, so that each one starts in a new frame.
        co_yield engine::NextFrame;
        const auto timing = FrameMarks::Measure(step.first);
        (dresser.*step.second)();
    }
}

Node& LocalGym::Place(Node& parent, const std::string& asset, Vec3 position, float yaw, const SurfaceSet* surfaces,
                      std::string name) {
    // A caller that gives no surfaces gets a set made for this asset; it must live until the model
    // has been placed.
    const SurfaceSet own =
        surfaces ? SurfaceSet() : LocalGymMaterials::Create(PresentationResources::For(parent), asset);
    Node* piece = MobileArenaArt::Place(parent, "Local/" + asset, name.empty() ? "Local " + asset : std::move(name),
                                        position, yaw, std::nullopt, surfaces ? *surfaces : own);
    if (!piece) throw base::InvalidOperationError("Missing Local gym model: " + asset);
    if (GraphicsTier::EdgeCoverageOn()) {
        if (asset == "Acoustics") CoverSlats(*piece, parent, "Far acoustic slat", "FarSlatsCoverage");
        if (asset == "scoreboard") CoverScoreboardLine(*piece, parent);
        if (asset == "Banners" || asset == "league-banner") CoverSignRules(*piece, parent);
        if (asset == "near-wall") CoverSlats(*piece, parent, "Near acoustic slat", "NearSlatsCoverage");
    }
    return *piece;
}

// Turns far-wall coordinates round for the near wall. The frame is turned by 180 degrees at z =
// -5.525 and the origin lies 5.775 further on, so a point (x, y, z) of the origin is at (-x, y,
// -11.3 - z) in the hall: the pennants' 18.21 becomes -29.51.
Node& LocalGym::NearWallFrame(Node& hall) {
    constexpr const char* Name = "Local near wall frame";
    // Made once and found by name afterwards; the origin must stay the frame's first child.
    if (const Node* frame = hall.Child(Name)) return *frame->Children().front();
    Node& frame = Node::Create(Name, &hall);
    frame.SetLocal({0.0f, 0.0f, -5.525f}, engine::Quaternion::AngleAxis(180.0f, engine::Up));
    Node& origin = Node::Create("Local near wall origin", &frame);
    origin.SetLocalPosition({0.0f, 0.0f, 5.775f});
    return origin;
}

std::array<Vec3, 16> LocalGym::ReserveChairs() {
    std::array<Vec3, 16> chairs;
    auto chair = chairs.begin();
    for (const float side : {-1.0f, 1.0f})
        for (int seat = 0; seat < 8; ++seat) *chair++ = {8.3f, 0.0f, side * Seat(seat)};
    return chairs;
}

void LocalGym::CastNoShadows(const Node& piece) {
    for (Renderer* part : piece.GetAllBelow<Renderer>(Inactive::Include)) part->Shadows = ShadowMode::Off;
}

// ---- The floor and the shell

MaterialPtr LocalGym::Dresser::Matte(const Color& color, float smoothness) {
    auto paint = _owner.Own(CourtMaterials::MakeMaterial(color));
    paint->Set("_Smoothness", smoothness);
    return paint;
}

void LocalGym::Dresser::Materials() {
    _plain = LocalGymMaterials::Create(_owner, "");
    _scorer = LocalGymMaterials::Create(_owner, "scorer-table");
    _stands = _plain;
    _stands["Local ceramic"] = Matte({0.46f, 0.45f, 0.42f}, 0.2f);
    for (Renderer* piece : _hall.GetAllBelow<Renderer>()) {
        const std::string& name = piece->Owner().Name;
        if (const auto color = ClubLookArt::FloorColour(name, ClubLookArt::MatchCourt)) Polish(*piece, *color);
        // After Polish, so that on a floor with a club colour this writes into the hall's own copy
        // and not into the paint that the floor came with.
        if (name == "FreeZone") Pool(*piece->Material());
        if (name == "NearBench" || name == "FarBench") piece->SetEnabled(false);
    }
}

void LocalGym::Dresser::Polish(Renderer& floor, const Color& color) {
    const auto paint = _owner.Own(floor.Material()->Copy());
    paint->SetColor(color);
    paint->Set("_Smoothness", LocalLook::Golden() ? LocalLook::GoldenSheen : CourtSheen);
    paint->Set("_Reflect", 0.45f);
    const Vec3 corner = _hall.ToWorld({LeftWallX, 0.0f, NearWallZ}), net = _hall.Position();
    paint->Set("_FloorLight", engine::Resources::Load<engine::Texture>("BrimvaleArt/Local/FloorLight_Mask"));
    // The corner of least x and z, then the size: with an unturned hall at the origin, from -11.3
    // to 11.0 across and from -30.1 to 18.5 along.
    paint->Set("_FloorLightArea", Vec4{corner.X, corner.Z, FloorSize.X, FloorSize.Y});
    paint->Set("_FloorSpot", Vec4{net.X, net.Z, LampSpotHalf.X, LampSpotHalf.Y});
    floor.SetMaterial(paint);
}

void LocalGym::Dresser::Pool(engine::Material& floor) const {
    const LocalLook::Values look = LocalLook::Now();
    const Vec3 at = _hall.Position();
    floor.Set("_Pool", Vec4{look.PoolStrength, LocalLook::PoolFrom, LocalLook::PoolFade});
    floor.Set("_PoolColor", look.PoolColor);
    floor.Set("_PoolCourt", Vec4{at.X, at.Z, gameplay::CourtGeometry::HalfWidth, gameplay::CourtGeometry::HalfLength});
    floor.Set("_PoolAxes", HallSponsors::Axes(_hall));
}

void LocalGym::Dresser::Shell() {
    const Node& shell = Put({"Shell", {}, 0.0f, "Local arena shell"}, _plain);
    const auto timber = Matte({0.22f, 0.2f, 0.2f}, 0.4f);
    CourtMaterials::ApplyMaple(*timber);
    timber->Set("_WoodGrain", 1.0f);
    timber->Set("_Reflect", 0.25f);
    Pool(*timber);
    for (Renderer* piece : shell.GetAllBelow<Renderer>()) {
        const std::string& name = piece->Owner().Name;
        // Names decide: an apron is floor to the ball, and any other piece with wall in its name,
        // in lower case, gets the bounce of a wall.
        if (name.starts_with("Timber apron")) {
            piece->SetMaterial(timber);
            BallStop::Floor(StopAround(*piece));
        } else if (name.find("wall") != std::string::npos) {
            BallStop::Mark(StopAround(*piece), WallBounce);
        }
    }
}

Node& LocalGym::Dresser::StopAround(const Renderer& piece) {
    const engine::Bounds box = piece.Bounds();
    // The box becomes a child of the hall and takes on its scale, so the size in the world is
    // divided by it: 2 m at scale 2 is 1 here.
    const Vec3 size = box.Size(), scale = _hall.Scale();
    return CourtMaterials::Box(_hall, "Local loose ball surface", _hall.ToLocal(box.Center),
                               {size.X / scale.X, size.Y / scale.Y, size.Z / scale.Z}, nullptr);
}

// ---- The walls and the roof

void LocalGym::Dresser::Modules() {
    // RightWall lines that wall with slats of its own. FindContaining also finds names with the
    // words further on, so the start is checked again.
    for (const char* asset : {"Windows", "Doors", "Acoustics", "Banners"})
        for (Node* part : Put({asset}, _plain).FindContaining("Right acoustic"))
            if (part->Name.starts_with("Right acoustic")) part->SetActive(false);
    Dim(*_hall.Child("Local Banners"));
}

void LocalGym::Dresser::Dim(const Node& module) {
    // From each paint to its dimmed copy, so parts that shared one still share, and the sets that
    // other pieces use keep their colour.
    std::map<MaterialPtr, MaterialPtr> dimmed;
    for (Renderer* part : module.GetAllBelow<Renderer>(Inactive::Include))
        for (MaterialPtr& material : part->Materials) {
            if (!material || !material->Has("_Color")) continue;
            MaterialPtr& copy = dimmed[material];
            if (!copy) {
                copy = _owner.Own(material->Copy());
                copy->SetColor(Dimmed(material->Color()));
            }
            material = copy;
        }
}

void LocalGym::Dresser::Daylight() {
    Windows(_hall);
    if (LocalLook::Golden()) LightShafts(_hall);
    if (LocalLook::Current() == LocalLook::Mood::Afternoon) SunPatches(_hall);
}

// In far-wall coordinates. Labels hands in the hall and NearWall the turned origin, so both walls
// get the same pair.
std::array<engine::TextMesh*, 2> LocalGym::Dresser::Pennants(Node& parent, const Color& ink) {
    return {&Label(parent, Pennant(true), "left-pennant", {-PennantX, 4.4f, 18.21f}, 0.031f, ink),
            &Label(parent, Pennant(false), "right-pennant", {PennantX, 4.42f, 18.21f}, 0.031f, ink)};
}

void LocalGym::Dresser::Labels() {
    // The bands sit at the posts of HallSponsors' PadX and leave its print between 0.22 and 0.89
    // free: the lower ends at 0.1625 and the upper begins at 1.0375.
    for (const float x : {-5.3f, 5.3f})
        for (const float y : {0.15f, 1.05f})
            CourtMaterials::Box(_hall, "Local pad band", {x, y, 0.0f}, {0.325f, 0.025f, 0.325f}, _plain["Local gold"]);
    Pennants(_hall, SignInk);
    Label(_hall, LeftWall, "left-wall", {-10.94f, 4.0f, 16.2f}, 0.038f, {0.92f, 0.61f, 0.2f}, -90.0f);
    const auto green = Matte({0.04f, 0.35f, 0.16f}, 0.25f);
    for (const float x : {-8.5f, 8.5f}) {
        // The box reaches to z = 18.33, and the letters stand 1 cm before it.
        CourtMaterials::Box(_hall, "Local exit sign", {x, 1.98f, 18.36f}, {0.36f, 0.16f, 0.06f}, green);
        Label(_hall, "EXIT", "exit", {x, 1.98f, 18.32f}, 0.02f, Color::White);
    }
}

void LocalGym::Dresser::Ceiling() {
    SurfaceSet roof = LocalGymMaterials::Create(_owner, LocalGymMaterials::Roof);
    roof["Local halo"] = _owner.Own(std::make_shared<engine::Material>(engine::Shader::Find("BrimvaleArt/Local/Halo")));
    const Node& ceiling = Put({"ceiling"}, roof);
    if (Node* halos = ceiling.Find("Lamp halos")) halos->SetActive(LocalLook::LampsLit());
}

void LocalGym::Dresser::NearWall() {
    Put({"near-wall", {}, 0.0f, "Local near wall finish"}, _plain);
    Node& origin = NearWallFrame(_hall);
    for (Renderer* part : Place(origin, "Banners", {}, 0.0f, &_plain, "Local near banners").GetAllBelow<Renderer>()) {
        Node& piece = part->Owner();
        // The model also holds what hangs on the side walls, which the first set already shows;
        // those parts lie more than 9 m from the middle. The league's sign goes too, since
        // NearLeagueSign puts a larger one there.
        const bool isOnSideWall = std::abs(origin.ToLocal(part->Bounds().Center).X) > 9.0f;
        if (isOnSideWall || piece.Name.starts_with("League banner") || piece.Name.starts_with("Banner gold"))
            piece.SetActive(false);
    }
    NearLeagueSign(origin);
    const auto [left, right] = Pennants(origin, Ink);
    left->Owner().Name = "Near left pennant";
    right->Owner().Name = "Near right pennant";
    Put({"wall-clock", {4.2f, 9.3f, -29.78f}, 0.0f, "Local wall clock"}, _plain);
}

void LocalGym::Dresser::NearLeagueSign(Node& origin) {
    Node& sign = Node::Create("Local near league sign", &origin);
    sign.SetLocalScale({NearSignScale, NearSignScale, 1.0f});
    // Scaling starts at the sign's foot, so the cloth's middle at 3.02 would rise to 4.832. Moving
    // the sign down by 0.832 brings it to 4.0.
    sign.SetLocalPosition({0.0f, NearSignCentre - TitleClothY * NearSignScale, -0.15f});
    Place(sign, "league-banner", {}, 0.0f, &_plain, "Local near league banner");
    Place(sign, "league-emblem", EmblemAt, 0.0f, &_plain, "Local near league emblem");
    Label(sign, Title, "title", {0.0f, 2.99f, 18.2f}, 0.054f, Ink).Owner().Name = NearTitleName;
}

void LocalGym::Dresser::RightWall() {
    PutAll({{"trophy-cabinet", {10.68f, 0.0f, -21.5f}, 0.0f, "Local trophy cabinet"},
            {"notice-board", {10.9f, 1.65f, -18.0f}, 0.0f, "Local notice board"}},
           _plain);
    constexpr float PillarHalf = 0.275f, SlatsEnd = 15.9f;
    float from = NearWallZ;
    // PillarZ has to rise, for each pillar closes one run of slats and opens the next: one at -20
    // would end a run at -20.275 and start another at -19.725.
    for (const float z : PillarZ) SlatBays(std::exchange(from, z + PillarHalf), z - PillarHalf);
    SlatBays(from, SlatsEnd);
    for (const float z : PillarZ) Put({"wall-light", {PillarFace, 6.2f, z}, 90.0f, "Local wall sconce"}, _plain);
    Put({"right-gallery", {}, 0.0f, "Local right gallery"}, _plain);

    constexpr float Middle = -12.45f, Length = 35.0f;
    // Boxes without a paint, there for the ball. The deck's top, the step and the parapet meet at
    // 3.3 m: 3.15 + 0.15, 3.4 - 0.1 and 3.83 - 0.53. All four run from z = -29.95 to 5.05.
    BoxRow::Build(_hall,
                  {{"Local gallery deck stop", {10.13f, 3.15f, Middle}, {1.6f, 0.3f, Length}, nullptr, 0.45f},
                   {"Local gallery fascia stop", {9.36f, 3.1f, Middle}, {0.08f, 0.46f, Length}, nullptr, 0.45f},
                   {"Local gallery step stop", {10.475f, 3.4f, Middle}, {0.91f, 0.2f, Length}, nullptr, 0.45f},
                   {"Local gallery parapet stop", {9.39f, 3.83f, Middle}, {0.1f, 1.06f, Length}, nullptr, 0.3f}});
}

void LocalGym::Dresser::SlatBays(float from, float to) {
    constexpr float PanelWidth = 2.95f;
    // Whole panels, stretched to close the run: 10 m / 2.95 is 3.39, so 3 panels of 3.33 m at a
    // scale of 1.13. The turn by 90 degrees lays the panel's x along the wall, hence the scale in
    // x.
    const float length = to - from, panels = std::max(base::RoundHalfEven(length / PanelWidth), 1.0f);
    for (float panel = 0.0f; panel < panels; ++panel) {
        const Vec3 at{SlatBack, 2.35f, from + length * (panel + 0.5f) / panels};
        Put({"slat-panel", at, 90.0f, "Local slat bay"}, _plain)
            .SetLocalScale({length / panels / PanelWidth, 1.0f, 1.0f});
    }
}

// ---- What stands on the floor

void LocalGym::Dresser::Furniture() {
    PutAll({{"scorer-table", {0.0f, 0.0f, 0.15f}}, {"ball-rack"}, {"equipment-cases"}, {"storage-alcove"}}, _scorer);
}

void LocalGym::Dresser::Bleachers() {
    // The rails move by the same 4 m as the near stand's back. The near stand is the left one
    // again, turned, and needs a name of its own, or both would be called Local left-bleachers.
    PutAll({{"bleacher-seats"},
            {"bleacher-rails", NearStandMoved},
            {"left-bleachers"},
            {"left-bleachers", NearStandOffset, -90.0f, "Local near bleachers"}},
           _stands);
    Put({"near-stand-back", NearStandMoved, 0.0f, "Local near stand back"}, _plain);
}

void LocalGym::Dresser::Courtside() {
    for (const Vec3 at : BallCarts) Put({"ball-cart", at, 90.0f, "Local ball cart"}, _plain);
    for (const float side : {-1.0f, 1.0f}) Bench(side);
    for (const Vec3 at : ReserveChairs()) Put({"chair", at, 90.0f, "Local folding chair"}, _plain);
    for (const Vec3 at : ScorerChairs) Put({"chair", at, 90.0f, "Local folding chair"}, _plain);
    PutAll({{"flip-score", {9.5f, TableTop, 0.95f}, 90.0f, "Local flip score"},
            {"bench-towel", {9.72f, TableTop, -1.12f}, 96.0f, "Local table towel"},
            {"plant", {-10.15f, 0.0f, 17.85f}, 18.0f},
            {"plant", {10.15f, 0.0f, 17.85f}, -23.0f}},
           _plain);
    Put({"waste-bin", {-8.15f, 0.0f, -4.8f}}, _scorer);
}

void LocalGym::Dresser::Bench(float side) {
    for (int bottle = 0; bottle < 4; ++bottle) {
        // Half a seat further than every second chair, so the bottles stand between chairs: the
        // first at 2.486, between 2.126 and 2.841.
        const Vec3 at{8.48f, 0.0f, side * (0.36f + Seat(2 * bottle))};
        Put({"water-bottle", at, 40.0f + 80.0f * static_cast<float>(bottle), "Local water bottle"}, _plain);
    }
    Put({"bench-towel", {8.3f, 0.0f, side * (Seat(7) + 0.65f)}, side * 8.0f + 90.0f, "Local bench towel"}, _plain);
}

// ---- What the eye does not see

void LocalGym::Dresser::Stops() {
    ArchitectureStops(_hall);
    FurnitureStops(_hall);
    FittingStops(_hall);
}

void LocalGym::Dresser::Shadows() {
    for (const Node* piece : _hall.Children())
        if (IsOfTheGym(*piece)) CastNoShadows(*piece);
    if (!LocalLook::Golden()) ShadowStandIns(_hall, _plain["Local steel"]);
}

void LocalGym::Dresser::Merge() {
    std::vector<MeshRenderer*> still;
    for (const Node* piece : _hall.Children()) {
        if (!IsOfTheGym(*piece) || piece->Get<engine::TextMesh>() || std::ranges::count(Unmerged, piece->Name))
            continue;
        // Only parts without shadows join, so Shadows has to be done by now. Coverage parts go on
        // drawing themselves.
        for (MeshRenderer* part : piece->GetAllBelow<MeshRenderer>(Inactive::Include))
            if (part->Shadows == ShadowMode::Off && !CourtEdgeCoverage::Draws(*part)) still.push_back(part);
    }
    // The loop leaves out the flags as a whole; their rods are added by name, whatever their
    // shadows are.
    for (const Node* rod : _hall.FindContaining("Club flag rod"))
        for (MeshRenderer* part : rod->GetAllBelow<MeshRenderer>(Inactive::Include)) still.push_back(part);
    MergedSurface::Merge(_hall, still);
}

} // namespace presentation
