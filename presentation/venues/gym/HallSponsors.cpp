/*
 * Prints pictures onto the gym: two rectangles on the free zone's paint, boards before three
 * stands, pads on the posts and a strip below the scoreboard. Dress loads one atlas, sets the
 * floor's shader values and gathers the upright prints in a BoardMesh, which becomes a single
 * renderer under the hall. Without an atlas it changes nothing. FloorCrest works apart from it and
 * may be called again when the crest or the user's end changes. Both floors use the same shader
 * values, so they need separate materials.
 */
#include "presentation/venues/gym/HallSponsors.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>

#include "engine/models/Model.h"
#include "engine/render/Renderer.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/bounce/BallStop.h"
#include "presentation/venues/gym/LocalGym.h"

namespace presentation {

using engine::Color;
using engine::Material;
using engine::MeshData;
using engine::Node;
using engine::Texture;
using engine::Vec2;
using engine::Vec3;
using engine::Vec4;

namespace {

constexpr const char* Atlas = "BrimvaleArt/Sponsors/SponsorAtlas";
constexpr const char* PrintKeyword = "BRIMVALE_FLOOR_PRINT";
constexpr const char* BoardsName = "Local sponsor boards";

/// Pixels of the atlas, from its top left.
struct SheetArea {
    float X, Y, Width, Height;

    /// Left, bottom, width and height.
    Vec4 Uv() const {
        constexpr float AtlasSize = 1024.0f;
        // The atlas counts from the top, texture coordinates from the bottom, so the lower edge is
        // turned over: NearFloor, 256 pixels high at the top, starts at 1 - 256 / 1024 = 0.75 and
        // is 0.25 high.
        return {X / AtlasSize, 1.0f - (Y + Height) / AtlasSize, Width / AtlasSize, Height / AtlasSize};
    }
};

constexpr SheetArea NearFloor{0, 0, 1024, 256}, FarFloor{0, 256, 512, 128};
constexpr std::array<SheetArea, 4> Boards{
    {{0, 416, 512, 128}, {512, 416, 512, 128}, {0, 544, 512, 128}, {512, 544, 512, 128}}};
constexpr SheetArea Strip{0, 672, 1024, 64}, Pad{0, 736, 96, 256}, Side{128, 736, 128, 128};

// Each half size keeps the shape of its picture: 3.2 to 0.8 is 4 to 1, as 1024 to 256 pixels are.
// Another shape would stretch the print.
constexpr Vec2 NearPrintCentre{0.0f, -11.1f}, NearPrintHalf{3.2f, 0.8f};
constexpr Vec2 FarPrintCentre{0.0f, 11.0f}, FarPrintHalf{4.0f, 1.0f};
constexpr float CrestZ = 5.7f, CrestHalf = 1.6f, PrintStrength = 0.8f, CrestStrength = 0.35f;
constexpr float BandHeight = 0.6f, BandDepth = 0.05f, BandClear = 0.5f, TileLength = 2.4f;
// The side stand as GymStands::Side has it: the front at -8.55, and -4.78 to 8.1 gives its middle
// of 1.66 and its length of 12.88. Half of that length is NearStandHalf. Change them together.
constexpr float SideStandFront = -8.55f, SideStandFrom = -4.78f, SideStandTo = 8.1f;
constexpr float NearStandHalf = 6.44f, FarStandHalf = 7.44f;
constexpr float PadX = 5.3f, PadHalf = 0.135f, PadBottom = 0.22f, PadTop = 0.89f, PadWidth = 0.25f;
constexpr float StripWidth = 4.8f, StripHeight = 0.3f, PresentingY = 2.6f;

Color Ink(const Color& tint, float strength) { return tint.WithAlpha(tint.A * strength); }

/// A rectangle of the hall's floor, along the hall's axes in the world.
Vec4 Rect(const Node& hall, Vec2 centre, Vec2 half) {
    // The centre is measured along the hall's own axes from the world's origin, the same axes that
    // Axes gives the shader, so a turned hall keeps its prints in place.
    const Vec3 at = hall.ToWorld({centre.X, 0.0f, centre.Y}), scale = hall.Scale();
    return {Vec3::Dot(at, hall.Right()), Vec3::Dot(at, hall.Forward()), half.X * scale.X, half.Y * scale.Z};
}

// Null when the piece, its renderer or its paint is missing; callers then leave that floor alone.
// The paint is the one the renderer holds and not a copy, so what is set on it stays.
std::shared_ptr<Material> PaintOf(const Node& hall, std::string_view piece) {
    const Node* floor = hall.Child(piece);
    const auto* renderer = floor ? floor->Get<engine::Renderer>() : nullptr;
    return renderer ? renderer->Material() : nullptr;
}

void PrintFreeZone(Material& floor, const Node& hall, const std::shared_ptr<Texture>& atlas, bool all) {
    floor.Set("_PrintAxes", HallSponsors::Axes(hall));
    floor.Set("_PrintTex", atlas);
    floor.Set("_PrintA", Rect(hall, NearPrintCentre, NearPrintHalf));
    floor.Set("_PrintUvA", NearFloor.Uv());
    floor.Set("_PrintInkA", Ink(Color::White, PrintStrength));
    floor.Set("_PrintB", Rect(hall, FarPrintCentre, FarPrintHalf));
    floor.Set("_PrintUvB", FarFloor.Uv());
    floor.Set("_PrintInkB", all ? Ink(Color::White, PrintStrength) : Color::Clear);
    floor.Set("_PrintInk2", Color::Clear);
    floor.Switch(PrintKeyword, true);
}

/// All upright prints, as one mesh.
class BoardMesh {
public:
    explicit BoardMesh(Node& hall) : _stops(Node::Create("Local stand board stops", &hall).Add<BallStopField>()) {
        _mesh.SubMeshes.resize(1);
    }

    /// Along the front of a stand; `right` is the way from its left end, as a reader sees it.
    void Band(Vec3 left, Vec3 right, float length, std::span<const SheetArea> tiles) {
        // The cross product of right and up points away from the reader: along +x it gives +z, so
        // the board's depth goes from its face towards the stand.
        const Vec3 up = engine::Up * BandHeight, back = Vec3::Cross(right, engine::Up) * BandDepth;
        const Vec3 along = right * length, end = left + along;
        // Whole tiles, stretched to fill the length: 14.88 m / 2.4 is 6.2, so 6 tiles of 2.48 m. A
        // short band still gets one.
        const float count = std::max(base::RoundHalfEven(length / TileLength), 1.0f);
        const Vec3 tile = right * (length / count);
        for (std::size_t i = 0; i < static_cast<std::size_t>(count); ++i)
            Quad(left + tile * static_cast<float>(i), tile, up, tiles[i % tiles.size()]);
        Quad(left + up, along, back, Side);
        Quad(end + back, -along, up, Side);
        Quad(left + back, -back, up, Side);
        Quad(end, back, up, Side);
        // The corner opposite to left. Min and Max sort the two, since right may point along a
        // negative axis.
        const Vec3 across = end + up + back;
        _stops.Add(engine::Bounds::Between(engine::Min(left, across), engine::Max(left, across)), 0.35f, 0.4f,
                   BallSurface::Board);
    }

    /// Towards the near end, and towards the court.
    void PostPad(float side) {
        constexpr float Out = PadHalf + 0.004f, Half = PadWidth / 2.0f;
        const Vec3 up = engine::Up * (PadTop - PadBottom);
        Quad({side * PadX - Half, PadBottom, -Out}, engine::Right * PadWidth, up, Pad);
        // For the post at +x the print runs towards -z, for the other towards +z, which turns both
        // faces to the court.
        Quad({side * (PadX - Out), PadBottom, side * Half}, engine::Forward * (-side * PadWidth), up, Pad);
    }

    /// Below the middle of a board's lower front edge.
    void StripBelow(Vec3 edge) {
        Quad({-StripWidth / 2.0f, edge.Y - 0.05f - StripHeight, edge.Z + 0.03f}, engine::Right * StripWidth,
             engine::Up * StripHeight, Strip);
    }

    MeshData Take() { return std::move(_mesh); }

private:
    void Quad(Vec3 corner, Vec3 right, Vec3 up, const SheetArea& cell) {
        const auto first = static_cast<std::uint32_t>(_mesh.Positions.size());
        const Vec4 uv = cell.Uv();
        for (const Vec2 at : {Vec2{0.0f, 0.0f}, Vec2{1.0f, 0.0f}, Vec2{1.0f, 1.0f}, Vec2{0.0f, 1.0f}}) {
            _mesh.Positions.push_back(corner + right * at.X + up * at.Y);
            _mesh.Normals.push_back(Vec3::Cross(up, right).Normalized());
            _mesh.Uv[0].emplace_back(uv.X + uv.Z * at.X, uv.Y + uv.W * at.Y);
        }
        // Clockwise as seen from the side that the normal points to; the other way round the print
        // would face away from its reader.
        for (const std::uint32_t vertex : {0u, 2u, 1u, 0u, 3u, 2u}) _mesh.SubMeshes[0].push_back(first + vertex);
    }

    BallStopField& _stops;
    MeshData _mesh;
};

std::optional<engine::Bounds> Scoreboard(const Node& hall) {
    const Node* board = hall.Child("Local board");
    const Node* model = board ? board->Child("Local scoreboard model") : nullptr;
    return model ? engine::Model::Measure(*model) : std::nullopt;
}

void BuildBoards(Node& hall, const std::shared_ptr<Texture>& atlas, bool all) {
    const auto own = std::span(Boards).last(1);
    BoardMesh boards(hall);
    boards.Band({-FarStandHalf, 0.0f, 15.9f}, engine::Right, 2.0f * FarStandHalf, all ? Boards : own);
    boards.Band({SideStandFront + BandClear, 0.0f, SideStandFrom}, engine::Forward, SideStandTo - SideStandFrom, own);
    boards.Band({NearStandHalf, 0.0f, -18.5f}, -engine::Right, 2.0f * NearStandHalf, own);
    for (const float side : {-1.0f, 1.0f}) boards.PostPad(side);
    // Without a model of the scoreboard there is no strip. The strip takes its height and depth
    // from the lower front edge and is centred on the hall's x = 0.
    if (const auto board = all ? Scoreboard(hall) : std::nullopt)
        boards.StripBelow(hall.ToLocal({board->Center.X, board->Min().Y, board->Min().Z}));

    auto& owner = PresentationResources::For(hall);
    const auto print = owner.Own(std::make_shared<Material>(engine::Shader::Find("DownloadedProp"), BoardsName));
    print->SetTexture(atlas);
    const auto mesh = owner.Own(std::make_shared<engine::Mesh>(BoardsName, boards.Take()));
    // LocalGym's Merge takes this renderer too, because its name starts with Local and it casts no
    // shadows.
    auto& renderer = Node::Create(BoardsName, &hall).Add<engine::MeshRenderer>(mesh, print);
    renderer.Shadows = engine::ShadowMode::Off;
    renderer.ReceivesShadows = false;
}

} // namespace

void HallSponsors::Dress(Node& hall) {
    const auto atlas = GraphicsTier::Sponsors() ? engine::Resources::Load<Texture>(Atlas) : nullptr;
    if (!atlas) return;
    const bool all = GraphicsTier::AllSponsors();
    if (const auto floor = PaintOf(hall, "FreeZone")) PrintFreeZone(*floor, hall, atlas, all);
    BuildBoards(hall, atlas, all);
    if (all) LocalGym::Label(hall, Presenting, "presenting", {0.0f, PresentingY, 18.2f}, 0.02f, LocalGym::SignInk);
}

void HallSponsors::FloorCrest(Node& hall, const CrestArt& crest, bool userNear) {
    const auto floor = PaintOf(hall, "Floor");
    if (!floor || !GraphicsTier::AllSponsors()) return;
    // A crest without a back picture switches the print off, and what an earlier one has set stays
    // unseen.
    floor->Switch(PrintKeyword, crest.Back != nullptr);
    if (!crest.Back) return;
    floor->Set("_PrintAxes", Axes(hall));
    floor->Set("_PrintTex", crest.Back);
    floor->Set("_PrintA", Rect(hall, {0.0f, userNear ? -CrestZ : CrestZ}, {CrestHalf, CrestHalf}));
    floor->Set("_PrintUvA", Vec4{0.0f, 0.0f, 1.0f, 1.0f});
    floor->Set("_PrintInkA", Ink(crest.BackTint, CrestStrength));
    if (crest.Front) floor->Set("_PrintTex2", crest.Front);
    // The clear ink hides the front layer, whose texture may still be that of an earlier crest.
    floor->Set("_PrintInk2", crest.Front ? Ink(crest.FrontTint, CrestStrength) : Color::Clear);
    floor->Set("_PrintInkB", Color::Clear);
}

Vec4 HallSponsors::Axes(const Node& hall) {
    const Vec3 right = hall.Right(), forward = hall.Forward();
    return {right.X, right.Z, forward.X, forward.Z};
}

} // namespace presentation
