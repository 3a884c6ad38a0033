/*
 * Turns the items that one view sees into sorted draw calls and writes their instances and
 * material values into the stream. Sort splits items by queue number: solid ones are grouped so
 * that equal things share a call, see-through ones stay single because their order matters for
 * blending. SortCasters uses the same grouping for shadow maps but swaps in a depth program. Calls
 * point into the list and hold offsets into the stream, so they are valid until either is begun
 * anew.
 */
#include "engine/gpu/DrawOrder.h"

#include <algorithm>

#include "engine/gpu/ViewBlock.h"

namespace engine {

namespace {

// Nothing is solid from this queue number on.
constexpr int FirstSeeThrough = 2500;

// The sign of the triple product turns with each negative scale: (-1, 1, 1) mirrors, (-1, -1, 1)
// does not.
bool IsMirrored(const Matrix4& m) {
    return Vec3::Dot(Vec3::Cross(m.Direction(Right), m.Direction(Up)), m.Direction(Forward)) < 0.0f;
}

// The place is stored relative to the eye, to match a ClipFromEye that only turns. Lamp layers
// 0b0101 light an item on layer 2 but not one on layer 1.
InstanceBlock InstanceOf(const DrawItem& item, Vec3 eye, std::uint32_t lampLayers) {
    return {RowsBlock(item.Place, eye),
            {item.ReceivesShadows ? 1.0f : 0.0f, lampLayers >> item.Layer & 1 ? 1.0f : 0.0f,
             static_cast<float>(item.BoneWeights)}};
}

DrawCall CallOf(const DrawItem& item, bool hardShadows) {
    DrawCall call;
    call.Item = &item;
    call.Look = &item.Look->Prepare();
    call.Program = call.Look->Rules->Program;
    call.Variant = call.Look->Variant | (item.Bones >= 0 ? ShaderProgram::Skinned : 0u);
    if (hardShadows && call.Program->ReceivesShadows) call.Variant |= ShaderProgram::HardShadows;
    call.Queue = item.Look->Queue();
    call.IsMirrored = IsMirrored(item.Place);
    return call;
}

// Bit 0 is the mirroring, bits 1 to 11 the part, bits 12 to 39 the shape, and the look lies above.
// Parts must stay below 2048 and shape serials below 2^28, or fields run into each other.
// Mirroring belongs in here because a call has one winding.
std::uint64_t GroupOf(const DrawItem& item, std::uint64_t look) {
    return look << 40 | std::uint64_t{item.Shape->Serial()} << 12 | static_cast<std::uint64_t>(item.Part) << 1 |
           (IsMirrored(item.Place) ? 1 : 0);
}

} // namespace

void DrawOrder::PutValues(DrawCall& call, BlockStream& stream) {
    Material::Prepared& look = call.Item->Look->Prepare();
    if (const Values* own = call.Item->Overrides) {
        // Overrides are written over a copy, so the material's own block stays as it is for other
        // items.
        _scratch = look.Block;
        call.Program->Write(*own, _scratch);
        call.Variant |= call.Program->VariantOf(_scratch, *own);
        call.Values = stream.Put(_scratch.data(), _scratch.size() * sizeof(Vec4));
        return;
    }
    // A material's block goes into the stream once for each picture. Calls that share it get the
    // same offset, by which Painter::Run sees that nothing needs binding anew.
    if (look.Picture != stream.Picture()) {
        look.Picture = stream.Picture();
        look.BlockAt = stream.Put(look.Block.data(), look.Block.size() * sizeof(Vec4));
    }
    call.Values = look.BlockAt;
}

void DrawOrder::Group(const DrawList& list, std::vector<Key>& keys, std::uint32_t lampLayers, BlockStream& stream) {
    _solid.clear();
    // The nearest item of a group comes first and so lends the call its distance.
    std::sort(keys.begin(), keys.end(), [](const Key& a, const Key& b) {
        if (a.Group != b.Group) return a.Group < b.Group;
        return a.Distance != b.Distance ? a.Distance < b.Distance : a.Item < b.Item;
    });
    for (auto from = keys.begin(); from != keys.end();) {
        // Long groups are cut: if MostInstances were 100, 250 equal things would make calls of
        // 100, 100 and 50.
        const auto most = from + static_cast<std::ptrdiff_t>(
                                     std::min<std::size_t>(MostInstances, static_cast<std::size_t>(keys.end() - from)));
        const auto to = std::find_if(from, most, [&](const Key& key) { return key.Group != from->Group; });
        DrawCall call = CallOf(list.Items[from->Item], list.HardShadows);
        call.Count = static_cast<std::uint32_t>(to - from);
        call.Instances = stream.Reserve(call.Count * sizeof(InstanceBlock));
        auto* instance = stream.At<InstanceBlock>(call.Instances);
        for (; from != to; ++from) *instance++ = InstanceOf(list.Items[from->Item], list.Eye, lampLayers);
        _solid.push_back(call);
    }
}

void DrawOrder::Sort(const DrawList& list, std::uint8_t view, std::uint32_t lampLayers, BlockStream& stream) {
    _near.clear();
    _far.clear();
    for (std::uint32_t i = 0; i < list.Items.size(); ++i) {
        const DrawItem& item = list.Items[i];
        if (!(item.Views & view)) continue;
        const int queue = item.Look->Queue();
        const bool isAlone = !item.Shape || item.Bones >= 0 || !item.Look->Instanced || item.Overrides;
        auto& keys = queue < FirstSeeThrough ? _near : _far;
        // Inverting the index gives each lone item a group of its own with the upper 32 bits set,
        // far from the small numbers that GroupOf makes.
        keys.push_back({queue, isAlone ? ~std::uint64_t{i} : GroupOf(item, item.Look->Serial()), item.Distance, i});
    }

    Group(list, _near, lampLayers, stream);
    // Groups came out in the order of their keys, so the calls need sorting by queue and distance.
    // Items lie in one vector, so comparing their addresses keeps the list's order on a tie.
    std::sort(_solid.begin(), _solid.end(), [](const DrawCall& a, const DrawCall& b) {
        if (a.Queue != b.Queue) return a.Queue < b.Queue;
        return a.Item->Distance != b.Item->Distance ? a.Item->Distance < b.Item->Distance : a.Item < b.Item;
    });

    _seeThrough.clear();
    std::sort(_far.begin(), _far.end(), [](const Key& a, const Key& b) {
        if (a.Queue != b.Queue) return a.Queue < b.Queue;
        return a.Distance != b.Distance ? a.Distance > b.Distance : a.Item < b.Item;
    });
    for (const Key& key : _far) {
        DrawCall call = CallOf(list.Items[key.Item], list.HardShadows);
        const InstanceBlock instance = InstanceOf(*call.Item, list.Eye, lampLayers);
        call.Instances = stream.Put(&instance, sizeof instance);
        _seeThrough.push_back(call);
    }
    for (auto* calls : {&_solid, &_seeThrough})
        for (DrawCall& call : *calls) PutValues(call, stream);
}

// The result is read through Solid(); no material values are put, as the depth program goes
// without them.
void DrawOrder::SortCasters(const DrawList& list, std::uint8_t view, BlockStream& stream) {
    static ShaderProgram* const depth = ShaderProgram::Load("depth");
    _near.clear();
    _seeThrough.clear();
    for (std::uint32_t i = 0; i < list.Items.size(); ++i) {
        const DrawItem& item = list.Items[i];
        if (!(item.Views & view) || !item.Look->HasPass("ShadowCaster")) continue;
        // Glass, light and letters throw none.
        if (!item.Look->Prepare().Rules->WritesDepth) continue;
        const bool isAlone = !item.Shape || item.Bones >= 0;
        // Look 0 leaves the material out of the key, so equal shapes share a call even when their
        // materials differ.
        _near.push_back({0, isAlone ? ~std::uint64_t{i} : GroupOf(item, 0), 0.0f, i});
    }
    Group(list, _near, 0, stream);
    for (DrawCall& call : _solid) {
        call.Program = depth;
        call.Variant = ShaderProgram::DepthOnly | (call.Item->Bones >= 0 ? ShaderProgram::Skinned : 0u);
    }
}

} // namespace engine
