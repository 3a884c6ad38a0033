/*
 * Turns renderers into draw items, each a mesh part or a range of fresh triangles with one
 * material, and keeps beside them the bones and vertices that the items index into. Every way of
 * adding first asks which views the bounds touch and leaves at once when there is none. Views must
 * therefore be filled beforehand: entry 0 is the camera, later ones are shadow cascades. Items
 * hold plain pointers to meshes, materials and overrides, which have to outlive the drawing of the
 * list.
 */
#include "engine/gpu/DrawList.h"

#include "engine/render/Quality.h"
#include "engine/scene/Node.h"

namespace engine {

// The eye, its axes and PixelsPerMetre stay as they were, so whoever fills the list again must set
// them.
void DrawList::Clear() {
    HardShadows = false;
    Items.clear();
    Bones.clear();
    Fresh.clear();
    FreshIndices.clear();
    Views.clear();
}

// Bit n of the answer stands for Views[n], so eight views are the most that fit. With five views,
// Only asks bits 1 to 4 and Off asks bit 0 alone.
std::uint8_t DrawList::ViewsOf(const Bounds& bounds, ShadowMode shadows) const {
    std::uint8_t seen = 0;
    const std::size_t first = shadows == ShadowMode::Only ? 1 : 0;
    const std::size_t end = shadows == ShadowMode::Off ? std::min<std::size_t>(Views.size(), 1) : Views.size();
    for (std::size_t view = first; view < end; ++view) {
        bool inside = true;
        for (const Vec4& plane : Views[view]) {
            // How far the box extends along the plane's normal. Extents (1, 2, 1) against the
            // normal (0, 1, 0) reach 2, so a centre 2 behind the plane still counts as inside.
            const float reach = std::abs(plane.X) * bounds.Extents.X + std::abs(plane.Y) * bounds.Extents.Y +
                                std::abs(plane.Z) * bounds.Extents.Z;
            inside = inside && Vec3::Dot(plane.Xyz(), bounds.Center) + plane.W + reach >= 0.0f;
        }
        if (inside) seen |= static_cast<std::uint8_t>(1u << view);
    }
    return seen;
}

namespace {

DrawItem Item(const DrawList& list, const Renderer& from, const Bounds& bounds, std::uint8_t views) {
    DrawItem item;
    // An empty set becomes null because DrawOrder::Sort keeps items with overrides out of shared
    // calls.
    item.Overrides = from.Overrides.IsEmpty() ? nullptr : &from.Overrides;
    item.Layer = from.Owner().Layer;
    item.ReceivesShadows = from.ReceivesShadows;
    item.Views = views;
    item.Distance = Vec3::Distance(bounds.Center, list.Eye);
    return item;
}

void AddParts(DrawList& list, const Renderer& from, const Mesh& shape, DrawItem item) {
    const int parts = static_cast<int>(shape.Data().SubMeshes.size());
    if (parts == 0) return;
    item.Shape = &shape;
    for (std::size_t i = 0; i < from.Materials.size(); ++i) {
        if (!from.Materials[i]) continue;
        // Surplus materials lie over the last part: with 2 parts, materials 0, 1 and 2 go to parts
        // 0, 1 and 1.
        item.Part = std::min(static_cast<int>(i), parts - 1);
        item.Look = from.Materials[i].get();
        list.Items.push_back(item);
    }
}

/// Null when there is none.
const Mesh* CoarsestOnSameBones(const Mesh& shape) {
    const Mesh* const coarse = shape.Coarser.empty() ? nullptr : shape.Coarser.back().get();
    // Equal counts of bind poses let the coarse mesh use the pose that is stored for the fine one.
    return coarse && coarse->Data().BindPoses.size() == shape.Data().BindPoses.size() ? coarse : nullptr;
}

/// Below so many pixels a metre nobody can tell a coarse body from a fine one.
constexpr float PixelsForDetail = 80.0f;

/// By its root, so that the parts of a figure that share one change together.
bool IsSmall(const DrawList& list, const SkinnedMeshRenderer& from) {
    const Node& root = from.RootBone ? *from.RootBone : from.Owner();
    // Compares without dividing, so a distance of zero does no harm. At 800 pixels a metre, a body
    // is small from beyond 10 metres.
    return list.PixelsPerMetre < PixelsForDetail * Vec3::Distance(root.Position(), list.Eye);
}

const Mesh& SeenOf(const DrawList& list, const SkinnedMeshRenderer& from, const Mesh& shape) {
    if (shape.Coarser.size() < 2 || !IsSmall(list, from)) return shape;
    const Mesh& coarse = *shape.Coarser.front();
    // Materials are matched to parts by number, so a coarse mesh must have as many parts.
    return coarse.Data().SubMeshes.size() == shape.Data().SubMeshes.size() ? coarse : shape;
}

/// Each part once, however many materials lie over each other.
void AddCaster(DrawList& list, const Renderer& from, const Mesh& shape, DrawItem item) {
    const auto casts = [](const auto& material) { return material && material->HasPass("ShadowCaster"); };
    const auto look = std::find_if(from.Materials.begin(), from.Materials.end(), casts);
    if (look == from.Materials.end()) return;
    item.Shape = &shape;
    item.Look = look->get();
    for (item.Part = 0; item.Part < static_cast<int>(shape.Data().SubMeshes.size()); ++item.Part)
        list.Items.push_back(item);
}

} // namespace

void DrawList::Add(const Renderer& from, const Mesh& shape, const Matrix4& place, const Bounds& bounds) {
    const std::uint8_t views = ViewsOf(bounds, from.Shadows);
    if (!views) return;
    DrawItem item = Item(*this, from, bounds, views);
    item.Place = place;
    AddParts(*this, from, shape, item);
}

void DrawList::AddSkinned(const SkinnedMeshRenderer& from, const Mesh& shape, const Bounds& bounds) {
    const std::uint8_t views = ViewsOf(bounds, from.Shadows);
    if (!views) return;
    DrawItem item = Item(*this, from, bounds, views);
    // Has to be read before the pose is appended: it is where this pose begins.
    item.Bones = static_cast<int>(Bones.size());
    item.BoneWeights = from.BoneWeights > 0 ? from.BoneWeights : Quality::Current().BoneWeights;
    const auto& pose = from.Pose();
    Bones.insert(Bones.end(), pose.begin(), pose.end());
    const Mesh* const coarse = CoarsestOnSameBones(shape);
    if (!coarse) return AddParts(*this, from, shape, item);
    // The eye gets the materials on a fine mesh, the cascades get the coarse one: views 0b00111
    // split into 0b00001 and 0b00110.
    item.Views = views & 1;
    if (item.Views) AddParts(*this, from, SeenOf(*this, from, shape), item);
    item.Views = views & ~1;
    if (item.Views) AddCaster(*this, from, *coarse, item);
}

void DrawList::Add(const Renderer& from, const Material& look, std::span<const FreshVertex> vertices,
                   std::span<const std::uint32_t> indices, const Bounds& bounds, const Values* values) {
    const std::uint8_t views = ViewsOf(bounds, from.Shadows);
    if (!views || indices.empty()) return;
    DrawItem item = Item(*this, from, bounds, views);
    if (values) item.Overrides = values;
    item.Look = &look;
    item.FreshFrom = static_cast<std::uint32_t>(FreshIndices.size());
    item.FreshCount = static_cast<std::uint32_t>(indices.size());
    const auto first = static_cast<std::uint32_t>(Fresh.size());
    Fresh.insert(Fresh.end(), vertices.begin(), vertices.end());
    // With 100 vertices already stored, index 2 becomes 102, so one buffer serves every item.
    for (const std::uint32_t index : indices) FreshIndices.push_back(first + index);
    Items.push_back(item);
}

} // namespace engine
