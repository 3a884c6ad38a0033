/*
 * Builds a mark in the hall for each target of the drill, recolours the marks when another target
 * is lit, and lays rings on the floor. Show compares its input with copies of what it showed last,
 * rebuilds the marks if the targets differ, and then lights them by index, so _marks and _shown
 * must stay in step. The rings are made when first needed, then moved, hidden and used again. They
 * hang on the parent and not on a mark, so they outlive a rebuild.
 */
#include "presentation/venues/warm_up/WarmUpMarks.h"

#include <algorithm>
#include <array>

#include "presentation/training/rules/WarmUpCarts.h"
#include "presentation/venues/boards/SignText.h"
#include "presentation/venues/court/CourtMaterials.h"
#include "presentation/venues/warm_up/PropBuilder.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Node;
using engine::Vec3;

constexpr Color GoodLanding{0.42f, 0.96f, 0.6f};
constexpr Color BadLanding{1.0f, 0.5f, 0.44f};
constexpr Color PlainLetter{1.0f, 1.0f, 1.0f, 0.7f};

/// Four strips around a rectangle of that size, in the plane of the two directions.
void Frame(PropBuilder& edges, Vec3 center, Vec3 across, Vec3 along, float width, float thickness, Vec3 flat,
           const WarmUpKit::MaterialPtr& material) {
    const Vec3 right = across.Normalized(), up = along.Normalized();
    const float wide = across.Length(), high = along.Length();
    // Strips across the top and bottom keep the full width, and the side strips are shortened by
    // two strip widths so that corners do not overlap. With 1.88 by 1.88 and a width of 0.055, the
    // side strips are 1.77 long. Box sizes are sums of the directions, so these must be different
    // positive axes.
    for (const float side : {-0.5f, 0.5f}) {
        edges.Box(center + up * (side * (high - width)), right * wide + up * width + flat * thickness, material);
        edges.Box(center + right * (side * (wide - width)),
                  right * width + up * (high - 2.0f * width) + flat * thickness, material);
    }
}

} // namespace

WarmUpMarks::WarmUpMarks(Node& parent, WarmUpKit& kit, float netHeight)
    : _parent(parent), _kit(kit), _netHeight(netHeight) {
    const auto shader = engine::Shader::Find("BrimvaleMarker");
    if (!shader) return;
    _ringMaterial = std::make_shared<engine::Material>(shader, "Warm-up ring");
    _ringQuad = CourtMaterials::RingSquare();
}

void WarmUpMarks::Show(const std::vector<WarmUpTarget>& targets, const WarmUpTarget* lit) {
    const bool isNew = targets != _shown;
    if (isNew) {
        for (const Mark& mark : _marks) mark.Place->Destroy();
        _marks.clear();
        for (const WarmUpTarget& target : targets) _marks.push_back(Build(target));
        _shown = targets;
    }
    // Marks are built plain, so new ones have to be lit even if the lit target is the same as
    // before.
    if (!isNew && (lit ? _lit == *lit : !_lit)) return;
    // A copy, since the caller's target may be gone by the next comparison.
    _lit = lit ? std::optional(*lit) : std::nullopt;
    // An empty _lit equals no target, so all marks go plain when nothing is lit.
    for (std::size_t i = 0; i < _marks.size(); ++i) Light(_marks[i], _shown[i], _shown[i] == _lit);
    ShowBullseye(lit && !lit->Cart && !lit->AtNet ? lit : nullptr);
}

WarmUpMarks::Mark WarmUpMarks::Build(const WarmUpTarget& target) {
    const std::string_view kind = target.AtNet ? "net mark " : target.Cart ? "cart " : "zone ";
    Node& place = Node::Create("Warm-up " + std::string(kind) + target.Name, &_parent);
    place.SetLocalPosition(target.Center.WithY(0.0f));
    Mark mark = target.AtNet  ? BuildNetColumn(target, place)
                : target.Cart ? BuildCart(target, place)
                              : BuildGround(target.HalfX, target.HalfZ, place);
    // The three builders leave Place null; Show needs it to destroy the mark later.
    mark.Place = &place;
    return mark;
}

WarmUpMarks::Mark WarmUpMarks::BuildNetColumn(const WarmUpTarget& target, Node& place) {
    constexpr float Height = 0.95f;
    constexpr std::array<const char*, 3> Letters{"L", "M", "R"};
    // Replaces the floor position from Build. The node is the pane's centre: over a net of 2.43 it
    // is at 2.985, and the pane's lower edge at 2.51, which is 0.08 above the net.
    place.SetLocalPosition({target.Center.X, _netHeight + 0.08f + 0.5f * Height, target.Center.Z});
    const float width = 2.0f * target.HalfX;
    PropBuilder pane, edges;
    pane.Box({}, {width, Height, 0.01f}, _kit.Pane);
    Frame(edges, {}, engine::Right * width, engine::Up * Height, 0.05f, 0.02f, engine::Forward, _kit.Edge);
    engine::TextMesh& letter = SignText::Create(place, "Net mark letter", {0.0f, 0.795f, 0.0f}, 0.085f, PlainLetter);
    // A column out of range takes the nearest letter: -1 gives L and 5 gives R.
    letter.Text = Letters[static_cast<std::size_t>(std::clamp(target.Column, 0, 2))];
    return {.Fill = pane.Place(place, false).front(), .Edges = edges.Place(place, false).front(), .Letter = &letter};
}

WarmUpMarks::Mark WarmUpMarks::BuildCart(const WarmUpTarget& target, Node& place) {
    // The floor mark has to show around the cart: a HalfX of 0.55 gives a reach of 0.9, and a pane
    // 1.68 wide once BuildGround has taken off its margin.
    const float reach = target.HalfX + 0.35f;
    PropBuilder flag;
    Node& chevron = Node::Create("Cart chevron", &place);
    flag.Picture({0.0f, 1.6f, 0.0f}, engine::Right * 0.9f, engine::Up * 0.56f, _kit.Pictured("WarmUp/chevron"));
    flag.Place(chevron, false);
    // Hidden until Light switches it on; it has its own node so that the cart stays visible.
    chevron.SetActive(false);
    const Mark ground = BuildGround(reach, reach, place);
    return {.Fill = ground.Fill,
            .Edges = ground.Edges,
            .Rim = &_kit.Cart(place, target.HalfX, WarmUpCarts::Pile),
            .Flag = &chevron};
}

WarmUpMarks::Mark WarmUpMarks::BuildGround(float halfWidth, float halfDepth, Node& place) const {
    constexpr float Margin = 0.06f;
    const float width = 2.0f * (halfWidth - Margin), depth = 2.0f * (halfDepth - Margin);
    PropBuilder pane, edges;
    // The pane's top is at 0.018 and that of the edges at 0.021, so the edges are not buried in
    // it. The margin leaves a gap of 0.12 between zones that share a border.
    pane.Box({0.0f, 0.016f, 0.0f}, {width, 0.004f, depth}, _kit.Floor);
    Frame(edges, {0.0f, 0.019f, 0.0f}, engine::Right * width, engine::Forward * depth, 0.055f, 0.004f, engine::Up,
          _kit.Edge);
    return {.Fill = pane.Place(place, false).front(), .Edges = edges.Place(place, false).front()};
}

void WarmUpMarks::Light(const Mark& mark, const WarmUpTarget& target, bool lit) const {
    // The target must be the one the mark was built from, as it decides between pane and floor
    // colours. Parts that this kind of mark lacks are null and passed over below.
    if (target.AtNet)
        mark.Fill->SetMaterial(lit ? _kit.PaneLit : _kit.Pane);
    else
        mark.Fill->SetMaterial(lit ? _kit.FloorLit : _kit.Floor);
    if (mark.Edges) mark.Edges->SetMaterial(lit ? _kit.EdgeLit : _kit.Edge);
    if (mark.Rim) mark.Rim->SetMaterial(lit ? _kit.RimLit : _kit.Rim);
    if (mark.Flag) mark.Flag->SetActive(lit);
    if (mark.Letter) mark.Letter->Tint = lit ? WarmUpKit::GoldInk : PlainLetter;
}

// ---- Rings on the floor

engine::MeshRenderer* WarmUpMarks::AddRing(const char* name) {
    auto& ring = Node::Create(name, &_parent).Add<engine::MeshRenderer>(_ringQuad, _ringMaterial);
    ring.Shadows = engine::ShadowMode::Off;
    ring.ReceivesShadows = false;
    return &ring;
}

void WarmUpMarks::Put(engine::MeshRenderer& quad, Vec3 center, const Ring& ring) {
    // The rings share one material and one mesh, so whatever differs between them goes into the
    // overrides of the renderer.
    static const engine::PropertyId colorId("_Color"), bandColorId("_BandColor"), ringId("_Ring"), bandId("_Band");
    // The square grows with the ring, and radius and width are passed on as fractions of the same
    // half. For the landing ring, half is 0.17 + 0.15 + 0.05 = 0.37 and the radius becomes about
    // 0.46.
    const float half = 3.0f * ring.Width + ring.Radius + 0.05f;
    quad.Owner().SetPosition(center.WithY(ring.Height));
    quad.Owner().SetLocalScale(half);
    quad.Overrides.Set(colorId, ring.Color);
    quad.Overrides.Set(bandColorId, Color::Clear);
    quad.Overrides.Set(ringId, engine::Vec4{ring.Radius / half, ring.Width / half, ring.Fill, -1.0f});
    quad.Overrides.Set(bandId, engine::Vec4{});
}

void WarmUpMarks::ShowBullseye(const WarmUpTarget* target) {
    if (!_ringMaterial) return;
    if (target) {
        // The shorter side counts, so the rings fit an oblong zone: 1.5 by 1.0 gives radii of 0.66
        // and 0.36. The filled middle stays at 0.11.
        const float half = std::min(target->HalfX, target->HalfZ);
        // The squares lie over one another, so their heights differ by 0.0006 to keep them out of
        // one plane.
        const std::array<Ring, 3> rings{{{0.66f * half, 0.07f, WarmUpKit::GoldInk, 0.0f, 0.03f},
                                         {0.36f * half, 0.06f, WarmUpKit::GoldInk, 0.0f, 0.0306f},
                                         {0.11f, 0.05f, WarmUpKit::GoldInk, 1.0f, 0.0312f}}};
        while (_bullseye.size() < rings.size()) _bullseye.push_back(AddRing("Warm-up bullseye"));
        for (std::size_t i = 0; i < rings.size(); ++i) Put(*_bullseye[i], target->Center, rings[i]);
    }
    for (engine::MeshRenderer* ring : _bullseye) ring->SetEnabled(target != nullptr);
}

void WarmUpMarks::ShowLanding(const std::optional<Vec3>& landing, bool good) {
    // Nothing to hide before the first landing, so no ring is made for it.
    if (!_ringMaterial || (!_landing && !landing)) return;
    if (!_landing) _landing = AddRing("Warm-up landing");
    _landing->SetEnabled(landing.has_value());
    if (landing) Put(*_landing, *landing, {0.17f, 0.05f, good ? GoodLanding : BadLanding, 0.55f, 0.034f});
}

} // namespace presentation
