/*
 * Builds a venue below one root from boxes and generated meshes: the floor with its lines, the
 * net, and then either the local hall's boards or the arena's hall and props. Which of the two it
 * is gets read once, in the constructor, and decides the size of the free zone as well as the
 * contents. Later steps find earlier boxes by name or by walking the tree, so cutting, edge
 * coverage and the choice of shadows have to come after the boxes they change. League and club
 * flag arrive through calls of their own and show only in the local hall.
 */
#include "presentation/venues/court/GrayboxCourtBuilder.h"

#include <algorithm>

#include "engine/render/Renderer.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/MobileVenue.h"
#include "presentation/venues/arena/ArenaHall.h"
#include "presentation/venues/arena/BallCarts.h"
#include "presentation/venues/court/BoxRow.h"
#include "presentation/venues/court/DownloadedCourtDecor.h"
#include "presentation/venues/court/DownloadedVolleyballArt.h"
#include "presentation/venues/gym/HallSponsors.h"
#include "presentation/venues/gym/LocalGym.h"

namespace presentation {

using engine::Mesh;
using engine::MeshData;
using engine::MeshRenderer;
using engine::ShadowMode;
using engine::Vec3;

namespace {

constexpr float HalfWidth = gameplay::CourtGeometry::HalfWidth;
constexpr float HalfLength = gameplay::CourtGeometry::HalfLength;
constexpr float AttackLine = gameplay::CourtGeometry::AttackLineDistance;
constexpr float LineWidth = 0.05f;
// The net and its posts reach 0.8 beyond each sideline, while the antennas stand on the sidelines.
constexpr float NetHalfWidth = HalfWidth + 0.8f;

/// How far the drawn floor goes on beyond the lines.
struct FreeZone {
    float Side, End;
};
constexpr FreeZone ArenaZone{5.0f, 6.5f};
constexpr FreeZone LocalZone{4.5f, 4.0f};
/// There is more of it on the side of the benches.
constexpr float BenchSideExtra = 0.2f;

/// Dashes and short lines around the court, which lie on the free zone.
class Markings {
public:
    // The marks span the heights -0.009 to -0.007, just above the free zone, whose top is at
    // -0.01. Each is a scaled unit cube added to one mesh, so all of them are drawn as one piece.
    void Add(float x, float z, float width, float length) {
        const auto place =
            engine::Matrix4::Place({x, -0.008f, z}, engine::Quaternion::Identity, {width, 0.002f, length});
        _mesh.Append(Mesh::Cube()->Data(), place, true);
    }
    // Leaves the collected mesh moved from, so it is meant to be called once, at the end.
    MeshData Take() { return std::move(_mesh); }

private:
    MeshData _mesh;
};

MeshData MarkingsMesh() {
    // The dashes start at 0.2, 0.55, 0.9, 1.25 and 1.6 beyond the sideline, and the last ends
    // exactly at Reach, 1.75.
    constexpr float Dash = 0.15f, Gap = 0.2f, Reach = 1.75f;
    // Adding up floats can overshoot a little; without this allowance the last dash could be
    // dropped.
    constexpr float Rounding = 0.0001f;
    Markings marks;
    for (const float end : {-1.0f, 1.0f}) {
        for (const float side : {-1.0f, 1.0f}) {
            // The attack line goes on in dashes; where one may serve from is marked behind the end line.
            for (float a = Gap; a + Dash <= Reach + Rounding; a += Dash + Gap)
                marks.Add(side * (HalfWidth + a + Dash / 2.0f), end * AttackLine, Dash, LineWidth);
            // Starts 0.2 behind the end line and lies inside the sideline's outer edge, in line
            // with the sideline itself.
            marks.Add(side * (HalfWidth - LineWidth / 2.0f), end * (HalfLength + Gap + Dash / 2.0f), LineWidth, Dash);
        }
        // The coach stays behind this one.
        for (float a = AttackLine + Gap; a + Dash <= HalfLength + Rounding; a += Dash + Gap)
            marks.Add(HalfWidth + Reach, end * (a + Dash / 2.0f), LineWidth, Dash);
    }
    return marks.Take();
}

/// Leaves out of a box the middle that lies below another one: nobody sees it, and drawing it is dear.
void CutBelow(const engine::Node& root, const char* lower, const char* upper) {
    engine::Node* const below = root.Child(lower);
    const engine::Node* const above = root.Child(upper);
    // Both must be unturned children of the root, since only their local positions and scales are
    // compared.
    if (!below || !above) return;
    // The upper one hides the seam, and what meets there overlaps, so that no gap shines through.
    constexpr float Seam = 0.05f;
    const Vec3 middle = (above->LocalPosition() - below->LocalPosition()), size = below->LocalScale();
    const Vec3 half = above->LocalScale() * 0.5f;
    // The results are parts of the lower box's own size, from -0.5 to 0.5, because its node keeps
    // its scale. If both boxes are 10 wide and centred, left is (-5 + 0.05) / 10 = -0.495. The
    // limit at -0.5 keeps a side strip from getting a negative width where the upper box reaches
    // further out.
    const float left = std::max((middle.X - half.X + Seam) / size.X, -0.5f);
    const float right = std::min((middle.X + half.X - Seam) / size.X, 0.5f);
    // Not limited as the sides are: the upper box has to end within the lower one along Z.
    const float near = (middle.Z - half.Z + Seam) / size.Z, far = (middle.Z + half.Z - Seam) / size.Z;
    MeshData frame;
    const auto add = [&](float x0, float x1, float z0, float z1) {
        const Vec3 centre{(x0 + x1) * 0.5f, 0.0f, (z0 + z1) * 0.5f};
        frame.Append(Mesh::Cube()->Data(),
                     engine::Matrix4::Place(centre, engine::Quaternion::Identity, {x1 - x0, 1.0f, z1 - z0}), true);
    };
    // Two strips over the full width close the ends, and the two below fill the sides between
    // them.
    add(-0.5f, 0.5f, -0.5f, near);
    add(-0.5f, 0.5f, far, 0.5f);
    // Half the seam, 2.5 cm, turned into a part of the length: so far the side strips reach into
    // the end strips.
    const float overlap = Seam * 0.5f / size.Z;
    add(-0.5f, left, near - overlap, far + overlap);
    add(right, 0.5f, near - overlap, far + overlap);
    // Only the mesh is exchanged; position, scale and material of the box stay.
    below->Get<MeshRenderer>()->Mesh = std::make_shared<Mesh>(lower, std::move(frame));
}

/// Cords in the plane Z = 0, seen from both sides.
MeshData NetMesh(float top) {
    // Mesh is the distance between cords here and hides the class of that name within this
    // function.
    constexpr float Mesh = 0.12f, Cord = 0.009f, Height = 1.0f;
    MeshData net;
    net.SubMeshes.resize(1);
    const auto strip = [&](float x, float y, float width, float height) {
        const auto first = static_cast<std::uint32_t>(net.Positions.size());
        for (const Vec3 corner :
             {Vec3{x, y, 0.0f}, Vec3{x + width, y, 0.0f}, Vec3{x + width, y + height, 0.0f}, Vec3{x, y + height, 0.0f}})
            net.Positions.push_back(corner);
        // Two triangles for one side, then the same two wound the other way, so that neither side
        // is culled.
        for (const std::uint32_t corner : {0u, 2u, 1u, 0u, 3u, 2u, 0u, 1u, 2u, 0u, 2u, 3u})
            net.SubMeshes[0].push_back(first + corner);
    };
    const float bottom = top - Height;
    for (float x = -NetHalfWidth; x <= NetHalfWidth; x += Mesh) strip(x, bottom, Cord, Height);
    // The cords start at 0, 0.12 and so on up to 0.96 above the bottom; a tenth, at 1.08, would
    // lie above the net's top.
    for (int i = 0; i < 9; ++i) strip(-NetHalfWidth, bottom + Mesh * static_cast<float>(i), 2.0f * NetHalfWidth, Cord);
    // Both sides share these normals, so they are lit alike.
    net.Normals.assign(net.Positions.size(), -engine::Forward);
    return net;
}

/// Flat marks, thin rods, lamps and high walls cast no shadows.
void ChooseShadows(const engine::Node& root) {
    for (auto* renderer : root.GetAllBelow<MeshRenderer>(engine::Inactive::Include)) {
        const engine::Bounds box = renderer->Bounds();
        // Measures the thicker of the two level directions: an antenna of 0.03 and its stripes of
        // 0.034 count as rods, a post of 0.1 does not.
        const bool isRod = std::max(box.Size().X, box.Size().Z) < 0.04f;
        // The tape box is 0.07 high and so passes the limit of 0.06, which lets it keep the shadow
        // that BuildNet gives it; the bottom tape, at 0.035, loses its own.
        if (isRod || box.Size().Y < 0.06f || box.Min().Y > 3.0f || box.Max().Y > 6.0f)
            renderer->Shadows = ShadowMode::Off;
    }
}

} // namespace

// _boards is made from _local, so _local has to be declared before it in the class: members are
// initialised in the order of their declaration.
GrayboxCourtBuilder::GrayboxCourtBuilder(engine::Node& root, const gameplay::CourtGeometry& geometry)
    : _root(root), _geometry(geometry), _local(MobileVenue::Local()), _boards(root, _local) {}

// A new material at each call, so setting a property on the result touches only the pieces that
// are given it. The root's PresentationResources own it.
GrayboxCourtBuilder::MaterialPtr GrayboxCourtBuilder::Painted(const engine::Color& color) {
    return PresentationResources::For(_root).Own(MakeMaterial(color));
}

GrayboxCourtBuilder::MaterialPtr GrayboxCourtBuilder::Wood(const engine::Color& color) {
    auto material = Painted(color);
    ApplyMaple(*material);
    material->Set("_WoodGrain", 1.0f);
    material->Set("_Smoothness", 0.34f);
    material->Set("_Gloss", 0.2f);
    material->Set("_Reflect", 0.5f);
    // Comes after the other settings because it decides by the detail strength that the material
    // has by then.
    ApplyFloorNoDetail(*material);
    return material;
}

void GrayboxCourtBuilder::Build() {
    const ArenaHall::Paint paint{Painted({0.06f, 0.38f, 0.78f}), Painted({0.94f, 0.25f, 0.13f}),
                                 Painted({0.16f, 0.27f, 0.4f}), Painted({0.96f, 0.96f, 0.89f})};
    // These three darken near the ground; cream, which the tapes and stripes wear, does not.
    for (const auto& material : {paint.Blue, paint.Coral, paint.Dark}) material->Set("_GroundShade", 0.3f);

    const FreeZone zone = _local ? LocalZone : ArenaZone;
    const float side = HalfWidth + zone.Side, end = HalfLength + zone.End;
    BuildFloor(side, end, paint);
    BuildNet(paint);
    if (_local) {
        _boards.BuildLocal();
    } else {
        ArenaHall hall(_root, _boards);
        hall.BuildShell(paint);
        hall.BuildSideBoards(side, side + BenchSideExtra, end, paint);
        DownloadedCourtDecor::Build(_root);
        BallCarts::Build(_root, side, end);
    }
    // Has to stay last: it sees only what already hangs below the root, and it judges by the
    // finished bounds.
    ChooseShadows(_root);
}

// The free zone runs from -side to side + 0.2 across, and from -(end + 8) to end along the court:
// its middle is at -4 and its length 2 * end + 8.
void GrayboxCourtBuilder::BuildFloor(float side, float end, const ArenaHall::Paint& paint) {
    const auto court = Wood({0.66f, 0.45f, 0.25f}), surround = Wood({0.7f, 0.55f, 0.37f}),
               front = Wood({0.135f, 0.42f, 0.44f});
    const auto lines = Painted({0.98f, 0.96f, 0.86f});
    lines->Set("_Reflect", 0.5f);

    constexpr auto Through = std::nullopt;
    constexpr float Ground = BoxRow::Ground, Width = 2.0f * HalfWidth, Length = 2.0f * HalfLength;
    constexpr float Inside = LineWidth / 2.0f, LineAt = 0.004f, Thick = 0.002f;
    const auto across = [&](const char* name, float z) {
        return BoxRow{name, {0.0f, LineAt, z}, {Width, Thick, LineWidth}, lines};
    };
    const auto along = [&](const char* name, float x) {
        return BoxRow{name, {x, LineAt, 0.0f}, {LineWidth, Thick, Length}, lines};
    };
    // The surround reaches further towards the near end, where cameras stand.
    BoxRow::Build(_root, {
                             {"FreeZone",
                              {BenchSideExtra / 2.0f, -0.06f, -4.0f},
                              {2.0f * side + BenchSideExtra, 0.1f, 2.0f * end + 8.0f},
                              surround,
                              Ground},
                             {"Floor", {0.0f, -0.005f, 0.0f}, {Width, 0.01f, Length}, court, Ground},
                             {"AttackZone", {0.0f, 0.002f, 0.0f}, {Width, Thick, 2.0f * AttackLine}, front, Through},
                             {"NearBench", {5.8f, 0.02f, -2.4f}, {1.2f, 0.04f, 3.0f}, paint.Blue, Through},
                             {"FarBench", {6.9f, 0.02f, 6.0f}, {1.2f, 0.04f, 3.0f}, paint.Coral, Through},
                             along("Sideline+", HalfWidth - Inside),
                             along("Sideline-", -HalfWidth + Inside),
                             across("Baseline+", HalfLength - Inside),
                             across("Baseline-", -HalfLength + Inside),
                             across("CenterLine", 0.0f),
                             across("AttackLine+", AttackLine),
                             across("AttackLine-", -AttackLine),
                         });
    // Each cut reads only positions and scales, so cutting the floor afterwards does not disturb
    // the first cut.
    CutBelow(_root, "FreeZone", "Floor");
    CutBelow(_root, "Floor", "AttackZone");
    AddMesh("FIVB markings", MarkingsMesh(), lines);
    if (GraphicsTier::EdgeCoverageOn()) CoverLines(lines);
}

void GrayboxCourtBuilder::BuildNet(const ArenaHall::Paint& paint) {
    const float height = _geometry.NetHeight();
    // The answer decides the rest of the method: with a modelled net no cords are built, and the
    // tape box remains only for its shadow.
    const bool modelled = DownloadedVolleyballArt::TryCreateNet(_root, height, 2.0f * NetHalfWidth);
    if (!modelled) {
        const auto cord = Painted({0.08f, 0.14f, 0.18f});
        cord->Set("_Smoothness", 0.0f);
        AddMesh("Net", NetMesh(height), cord);
        if (GraphicsTier::EdgeCoverageOn()) CoverNet();
    }

    const auto red = Painted({0.98f, 0.19f, 0.13f});
    // Steps from the piece at the negative side to its twin: -HalfWidth plus 2 * HalfWidth is the
    // other antenna.
    const Vec3 toOtherPost{2.0f * NetHalfWidth, 0.0f, 0.0f}, toOtherLine{2.0f * HalfWidth, 0.0f, 0.0f};
    const auto& cream = paint.Cream;
    constexpr auto Through = std::nullopt;
    BoxRow::Build(
        _root,
        {
            {"Tape", {0.0f, height - 0.035f, 0.0f}, {2.0f * NetHalfWidth, 0.07f, 0.03f}, cream},
            {"BottomTape", {0.0f, height - 1.0f, 0.0f}, {2.0f * NetHalfWidth, 0.035f, 0.025f}, cream},
            {"Post+", {NetHalfWidth, height / 2.0f + 0.05f, 0.0f}, {0.1f, height + 0.1f, 0.1f}, paint.Dark, 0.5f},
            {"Post-", {-NetHalfWidth, height / 2.0f + 0.05f, 0.0f}, {0.1f, height + 0.1f, 0.1f}, paint.Dark, 0.5f},
            {"Antenna+", {HalfWidth, height + 0.1f, 0.0f}, {0.03f, 1.8f, 0.03f}, red},
            {"Antenna-", {-HalfWidth, height + 0.1f, 0.0f}, {0.03f, 1.8f, 0.03f}, red},
            {"PaddedPost", {-NetHalfWidth, 0.85f, 0.0f}, {0.27f, 1.7f, 0.27f}, paint.Blue, 0.35f, 2, toOtherPost},
        });
    // The antenna spans height - 0.8 to height + 1. The stripes are 0.1 high and 0.2 apart, the
    // first from height - 0.8 to height - 0.7, which leaves equal red pieces between them. At
    // 0.034 they are slightly thicker than the antenna's 0.03, so that they cover its red.
    for (int i = 0; i < 9; ++i)
        BoxRow::Build(_root, {{"AntennaStripe",
                               {-HalfWidth, height - 0.75f + 0.2f * static_cast<float>(i), 0.0f},
                               {0.034f, 0.1f, 0.034f},
                               cream,
                               Through,
                               2,
                               toOtherLine}});
    // The model has a tape of its own.
    if (modelled) _root.Child("Tape")->Get<MeshRenderer>()->Shadows = ShadowMode::Only;
    // Comes after all boxes, since the pieces to cover are named here. The tape is left out beside
    // a modelled net, where its box is not drawn.
    if (!GraphicsTier::EdgeCoverageOn()) return;
    if (!modelled) CoverTape("Tape");
    CoverTape("BottomTape");
    CoverAntennas("Antenna+", red);
    CoverAntennas("AntennaStripe", cream);
}

// The name serves for both the mesh and its node, by which the root can find it again. These flat
// pieces get their shadows turned off at once.
void GrayboxCourtBuilder::AddMesh(const char* name, MeshData data, const MaterialPtr& material) {
    const auto mesh = PresentationResources::For(_root).Own(std::make_shared<Mesh>(name, std::move(data)));
    engine::Node::Create(name, &_root).Add<MeshRenderer>(mesh, material).Shadows = ShadowMode::Off;
}

// In the arena this does nothing.
void GrayboxCourtBuilder::ShowLeague(const std::optional<LeagueArt>& league) {
    if (_local) LocalGym::DressLeague(_root, league);
}

void GrayboxCourtBuilder::ShowClubFlag(const CrestArt& crest, const engine::Color& cloth, std::string_view clubName,
                                       bool userNear) {
    if (!_local) return;
    LocalGym::ClubFlag(_root, crest, cloth, clubName);
    HallSponsors::FloorCrest(_root, crest, userNear);
}

} // namespace presentation
