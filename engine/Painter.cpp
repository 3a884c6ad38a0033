/*
 * Turns cameras, queued meshes and canvases into OpenGL ES draw calls and carries the picture to
 * the window. For each view, DrawView gathers a DrawList, Order sorts it into instanced calls, and
 * the blocks they read go into one byte stream, uploaded once before Run draws. Shadow cascades
 * come first, then solid things, then see-through ones. One PainterState holds targets, buffers
 * and lists, and each view overwrites the lists of the last. DrawCameras overwrites the screen
 * target, so canvases are drawn after it; Present then copies the result and EndFrame drops the
 * queued meshes.
 */
#include "engine/Painter.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <cstring>

#include "engine/Device.h"
#include "engine/DrawList.h"
#include "engine/Drawn.h"
#include "engine/Log.h"
#include "engine/Node.h"
#include "engine/Quality.h"
#include "engine/Screen.h"
#include "engine/ShaderProgram.h"
#include "engine/Time.h"

namespace engine {

namespace {

// ViewBlock::ShadowOffsets holds one lane for each cascade, so four is the most it can describe.
// In a DrawItem's view mask the cascades take bits 1 to 4, behind bit 0 for the view itself.
constexpr int MostCascades = 4;
// Both limits below keep a block under the 16384 bytes that OpenGL ES 3 promises for a uniform
// block: 128 instances of 64 bytes make 8192, and 256 bones of 48 bytes make 12288.
constexpr std::size_t MostInstances = 128;
constexpr std::size_t MostBones = 256;
// Nothing is solid from this queue number on.
constexpr int SeeThrough = 2500;

/// The block `View` of common.glsl. Places count from the eye, so that far things keep their precision.
struct ViewBlock {
    // The struct is copied to the card byte for byte, so the order and size of the fields must
    // stay those of the shader's block. In the block of a shadow caster this matrix alone is set.
    Matrix4 ClipFromEye;
    // PlanCascades first stores plain clip matrices here. DrawView hands those to the caster
    // passes and then replaces them with matrices that lead into the shadow map.
    std::array<Matrix4, MostCascades> ShadowFromEye;
    /// W is 1 while a reflection is captured.
    Vec4 Eye;
    Vec4 Forward;
    Vec4 Sky, Equator, Ground;
    /// Towards the light; W is the shadow's strength.
    Vec4 ToKey;
    Vec4 Key;
    Vec4 ToFill;
    Vec4 Fill;
    /// W is one over the squared range.
    Vec4 Lamp;
    Vec4 LampLight;
    /// Number of cascades, one texel of the map, 1 for soft edges.
    Vec4 Shadow;
    /// The size of a texel in metres times the light's normal bias, for each cascade.
    Vec4 ShadowOffsets;
    Vec4 Grade;
    /// Width and height in pixels, and the time.
    Vec4 Picture;
};

struct InstanceBlock {
    // The upper three rows of the place, with the eye's position already taken off the last
    // column. The fourth row of such a matrix is 0 0 0 1 and is not sent.
    std::array<Vec4, 3> Rows;
    /// Receives shadows, is lit by the lamp.
    Vec4 Flags;
};

/// What the programs' blocks of one picture are cut from.
class Stream {
public:
    // Forgets the bytes but keeps the vector's memory, so later views seldom need to allocate.
    void Clear() { _bytes.clear(); }

    // Copies a block to the next multiple of 256 and returns its offset; after 300 bytes the next
    // block starts at 512. OpenGL ES 3 lets no card ask for a coarser alignment of uniform offsets
    // than 256. An offset is returned and not a pointer because growing the vector may move its
    // bytes.
    std::uint32_t Put(const void* data, std::size_t size) {
        const std::size_t start = (_bytes.size() + 255) / 256 * 256;
        _bytes.resize(start + size);
        std::memcpy(&_bytes[start], data, size);
        return static_cast<std::uint32_t>(start);
    }
    // Like Put, but leaves the block for the caller to fill through At.
    std::uint32_t Reserve(std::size_t size) {
        const std::size_t start = (_bytes.size() + 255) / 256 * 256;
        _bytes.resize(start + size);
        return static_cast<std::uint32_t>(start);
    }
    // The pointer holds until the next Put, Reserve or Clear, so fill a block completely before
    // asking for another.
    template <typename T>
    T* At(std::uint32_t start) {
        return reinterpret_cast<T*>(&_bytes[start]);
    }
    /// Blocks are bound at their full declared size, so the last ones need room behind them.
    void Upload(std::uint32_t buffer) {
        // 48 bytes are the three rows of one bone. The 12288 bytes reserved here also cover a full
        // instance block of 8192, whichever of them happens to lie last. Call Upload after the
        // last Put of a view, since later bytes would not reach the card.
        Reserve(MostBones * 48);
        glBindBuffer(GL_UNIFORM_BUFFER, buffer);
        glBufferData(GL_UNIFORM_BUFFER, static_cast<GLsizeiptr>(_bytes.size()), _bytes.data(), GL_STREAM_DRAW);
    }

private:
    std::vector<std::uint8_t> _bytes;
};

// The binding points of the uniform blocks. A ShaderProgram's blocks have to be tied to the same
// numbers.
enum Binding : std::uint32_t { AtView, AtGlobals, AtValues, AtInstances, AtBoneRows };

/// One draw call: an item, or several equal ones.
struct Call {
    // Points into DrawList::Items, so a call is good only until that list changes or is cleared.
    const DrawItem* Item = nullptr;
    ShaderProgram* Program = nullptr;
    // Blending, depth and culling of the item's own shader, even when Program is the shared depth
    // program.
    const Shader::State* Rules = nullptr;
    std::uint32_t Variant = 0;
    // Values and Instances are byte offsets into the Stream, and so into the uniform buffer after
    // the upload.
    std::uint32_t Values = 0;
    std::uint32_t Instances = 0;
    std::uint32_t Count = 1;
    bool Mirrored = false;
};

struct SortKey {
    int Queue = 0;
    // Neighbours with equal groups are drawn as one call. An item that must stand alone gets a
    // group that no other item shares.
    std::uint64_t Group = 0;
    float Distance = 0.0f;
    std::uint32_t Item = 0;
};

struct Request {
    // The shared pointers keep mesh and material alive until EndFrame, while the draw items made
    // from a request hold plain pointers.
    std::shared_ptr<Mesh> Shape;
    std::shared_ptr<Material> Look;
    Matrix4 Place;
    DrawOptions Options;
};

/// Where and how one view is drawn.
struct ViewSpec {
    Vec3 Eye;
    Quaternion Turn;
    Matrix4 Projection;
    Rect Pixels;
    std::uint32_t Frame = 0;
    // Set for the sides of a cube. It reaches the shaders through Eye.W, turns the front faces
    // over in Run and leaves out the copy of the opaque picture.
    bool Captures = false;
};

struct PainterState {
    // The serial number of the device that the names below belong to. Ready compares it with the
    // current one.
    std::uint32_t Device = 0;
    // Scene is drawn at the render scale and perhaps with several samples, Scaled is its
    // single-sample form when a resize follows, and Screen has the size of the window and receives
    // the canvases.
    GpuTarget Scene;
    GpuTarget Scaled;
    GpuTarget Screen;
    /// For cameras that draw into textures, by size and samples.
    struct Side {
        GpuTarget Target;
        std::int64_t Used = 0;
    };
    // Held by pointer, so that a GpuTarget& given out by SideTarget stays valid when the vector
    // grows.
    std::vector<std::unique_ptr<Side>> Sides;
    // A framebuffer without lasting content: a texture is attached to it just before each copy,
    // read or flat drawing.
    std::uint32_t CopyFrame = 0;
    std::shared_ptr<RenderTexture> Opaque;

    std::uint32_t ShadowMap = 0;
    std::uint32_t ShadowFrame = 0;
    int ShadowSize = 0;
    int ShadowLayers = 0;

    std::uint32_t Blocks = 0;
    std::uint32_t FreshArray = 0, FreshVertices = 0, FreshIndices = 0;
    std::uint32_t CanvasArray = 0, CanvasVertices = 0, CanvasIndices = 0;

    DrawList List;
    Stream Data;
    std::vector<SortKey> Keys;
    // Working room for PutValues and PutGlobals. Its content means nothing once the block is in
    // the stream.
    std::vector<Vec4> Scratch;
    // The casters of all cascades are kept side by side because every block of a view must be in
    // the stream before the one upload, and drawing starts only after that.
    std::vector<Call> Solid, Clear, Casters[MostCascades];
    std::vector<Request> Requests;
    // Indexed by a figure's first bone; the entries of its other bones stay 0 and are not read.
    std::vector<std::uint32_t> BoneBlocks;
    std::uint32_t Globals = 0;
    int Calls = 0;
    int LastCalls = 0;
};

// The state is created on first use and not destroyed at exit, so the meshes and textures it holds
// are not released while other statics are being torn down.
PainterState& State() {
    static auto& state = *new PainterState;
    return state;
}

/// Everything of an earlier device is gone with it.
PainterState& Ready() {
    PainterState& state = State();
    if (state.Device == Device::Serial()) return state;
    // Meshes may be queued before there is a device, or while it changes. They own no names of the
    // old device in this list, so they are carried over the reset.
    auto requests = std::move(state.Requests);
    state = {};
    state.Requests = std::move(requests);
    state.Device = Device::Serial();
    glGenBuffers(1, &state.Blocks);
    glGenFramebuffers(1, &state.CopyFrame);

    const auto buffers = [](std::uint32_t& array, std::uint32_t& vertices, std::uint32_t& indices) {
        glGenVertexArrays(1, &array);
        glGenBuffers(1, &vertices);
        glGenBuffers(1, &indices);
        // An array object records the index buffer bound while it is itself bound, and each
        // attribute records the vertex buffer bound at that time. Hence the array comes first, and
        // the calls to point must follow directly.
        glBindVertexArray(array);
        glBindBuffer(GL_ARRAY_BUFFER, vertices);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    };
    const auto point = [](std::uint32_t at, int size, GLenum type, std::size_t stride, std::size_t start) {
        glEnableVertexAttribArray(at);
        // Types other than float are normalised: a colour byte of 255 reaches the shader as 1.0.
        glVertexAttribPointer(at, size, type, type != GL_FLOAT, static_cast<GLsizei>(stride),
                              reinterpret_cast<const void*>(start));
    };
    buffers(state.FreshArray, state.FreshVertices, state.FreshIndices);
    point(AtPosition, 3, GL_FLOAT, sizeof(FreshVertex), offsetof(FreshVertex, At));
    point(AtUv0, 2, GL_FLOAT, sizeof(FreshVertex), offsetof(FreshVertex, Uv));
    point(AtColor, 4, GL_FLOAT, sizeof(FreshVertex), offsetof(FreshVertex, Tint));
    buffers(state.CanvasArray, state.CanvasVertices, state.CanvasIndices);
    point(AtPosition, 2, GL_FLOAT, sizeof(Canvas::Vertex), offsetof(Canvas::Vertex, At));
    point(AtUv0, 2, GL_FLOAT, sizeof(Canvas::Vertex), offsetof(Canvas::Vertex, Uv));
    point(AtColor, 4, GL_UNSIGNED_BYTE, sizeof(Canvas::Vertex), offsetof(Canvas::Vertex, Tint));
    glBindVertexArray(0);
    return state;
}

// The colour's alpha is dropped; the fourth lane is free for another number.
Vec4 Light4(const Color& c, float by, float w = 0.0f) { return {c.R * by, c.G * by, c.B * by, w}; }

// --- values -----------------------------------------------------------------------------------------------------

void Write(const ShaderProgram::Property& property, const Values::Value& value, std::vector<Vec4>& block) {
    using Kind = ShaderProgram::Kind;
    // Textures have no place in the block. BindTextures handles them.
    if (property.What == Kind::Texture || property.What == Kind::Cube) return;
    // A single number fills all four lanes, so a vector property set to 0.5 becomes 0.5 in each.
    // Colours are made linear here, and plain vectors pass unchanged.
    Vec4 numbers;
    if (const float* number = std::get_if<float>(&value))
        numbers = {*number, *number, *number, *number};
    else if (const Vec4* given = std::get_if<Vec4>(&value))
        numbers = *given;
    else if (const Color* color = std::get_if<Color>(&value))
        numbers = color->Linear().Numbers();
    // The block must already have the program's size, as WriteDefaults gives it. Scalar properties
    // share a Vec4: with Lane 2 only Z is written and the neighbours keep their values.
    Vec4& to = block[property.Slot];
    if (property.What == Kind::Vector || property.What == Kind::Color)
        to = numbers;
    else
        (&to.X)[property.Lane] = numbers.X;
}

void WriteDefaults(const ShaderProgram& program, std::vector<Vec4>& block) {
    using Kind = ShaderProgram::Kind;
    block.assign(static_cast<std::size_t>(program.BlockSize), {});
    for (const auto& property : program.Properties) {
        const Vec4& d = property.Default;
        // A default colour goes through Color so that it is made linear just like one set by hand.
        if (property.What == Kind::Color)
            Write(property, Color{d.X, d.Y, d.Z, d.W}, block);
        else
            Write(property, property.What == Kind::Vector ? Values::Value(d) : Values::Value(d.X), block);
    }
}

// Lays values over what the block already holds, so the caller's order decides which one wins.
// Names that the program does not know are passed over.
void WriteAll(const ShaderProgram& program, const Values& values, std::vector<Vec4>& block) {
    for (const auto& entry : values.Entries())
        if (const auto* property = program.Find(entry.Name)) Write(*property, entry.Content, block);
}

} // namespace

/// What materials keep to themselves, opened to the functions below.
struct MaterialView {
    static const Shader::State& ShaderOf(const Material& material);
    static std::uint32_t Serial(const Material& material);
    static const std::vector<Vec4>& Block(const Material& material);
    static std::uint32_t VariantOf(const Material& material);
    static const std::shared_ptr<Texture>* FindTexture(const Material& material, PropertyId name);
    static std::uint32_t Serial(const Mesh& mesh);
};

// A material without a shader falls back to "Plain". The warning is logged once for the whole run,
// not once for each material, as this is asked several times per item and view.
const Shader::State& MaterialView::ShaderOf(const Material& material) {
    if (material._shader) return *material._shader->_state;
    static const std::shared_ptr<const Shader> plain = Shader::Find("Plain");
    static bool warned = false;
    if (!std::exchange(warned, true)) Log::Warning("Material without a shader: " + material.Name);
    if (!plain) throw base::InvalidOperationError("The shaders are missing");
    return *plain->_state;
}

std::uint32_t MaterialView::Serial(const Material& material) { return material._serial; }
std::uint32_t MaterialView::Serial(const Mesh& mesh) { return mesh._serial; }

const std::vector<Vec4>& MaterialView::Block(const Material& material) {
    // Joins both change counts into one number: 3 changes of values and material version 2 give 3
    // + 131072 + 1 = 131076. The added 1 keeps two zero counts from giving 0.
    const std::uint32_t version = material._values.Version() + (material._version << 16) + 1;
    if (material._blockVersion == version) return material._block;
    const Shader::State& shader = ShaderOf(material);
    // From weakest to strongest: the program's defaults, the shader's, the material's own values,
    // and last the switches that are on. Swapping two of these steps changes which value survives.
    WriteDefaults(*shader.Program, material._block);
    WriteAll(*shader.Program, shader.Defaults, material._block);
    WriteAll(*shader.Program, material._values, material._block);
    for (const std::string& name : material._switches) {
        const auto* property = shader.Program->Find(name);
        if (property && property->What == ShaderProgram::Kind::Switch) Write(*property, 1.0f, material._block);
    }
    material._blockVersion = version;
    return material._block;
}

// Gives each variant name of the program one bit from FirstOwn upwards. With only the second name
// switched on, the result is FirstOwn << 1.
std::uint32_t MaterialView::VariantOf(const Material& material) {
    const auto& names = ShaderOf(material).Program->Variants;
    std::uint32_t variant = 0;
    for (std::size_t i = 0; i < names.size(); ++i)
        if (material.IsOn(names[i])) variant |= ShaderProgram::FirstOwn << i;
    return variant;
}

// Looks in the material first and in the global values second. An entry that holds an empty
// pointer counts as missing, so the search goes on. The result points into those values and must
// not be kept while they may change.
const std::shared_ptr<Texture>* MaterialView::FindTexture(const Material& material, PropertyId name) {
    for (const Values* values : {&material._values, &std::as_const(Shader::Global())}) {
        const auto* value = values->Find(name);
        const auto* texture = value ? std::get_if<std::shared_ptr<Texture>>(value) : nullptr;
        if (texture && *texture) return texture;
    }
    return nullptr;
}

namespace {

// --- order ------------------------------------------------------------------------------------------------------

bool IsMirrored(const Matrix4& m) {
    // The triple product of the axes turns negative when an odd number of them is flipped: a scale
    // of (-1, 1, 1) gives -1, while (-1, -1, 1) gives 1 and is a mere rotation.
    return Vec3::Dot(Vec3::Cross(m.Direction(Right), m.Direction(Up)), m.Direction(Forward)) < 0.0f;
}

InstanceBlock InstanceOf(const DrawItem& item, Vec3 eye, std::uint32_t lampLayers) {
    // Cells go column by column, so 0, 4, 8 and 12 form the first row. Taking the eye off on the
    // processor keeps large world numbers out of the shader's arithmetic.
    const auto& m = item.Place.Cells;
    return {{Vec4{m[0], m[4], m[8], m[12] - eye.X}, Vec4{m[1], m[5], m[9], m[13] - eye.Y},
             Vec4{m[2], m[6], m[10], m[14] - eye.Z}},
            {item.ReceivesShadows ? 1.0f : 0.0f, lampLayers >> item.Layer & 1 ? 1.0f : 0.0f}};
}

Call CallOf(const DrawItem& item, bool depthOnly) {
    // One program draws the depth of all materials, so a caster pass seldom changes programs. The
    // rules still come from the item's shader and decide about culling.
    static ShaderProgram* const depth = ShaderProgram::Load("depth");
    Call call;
    call.Item = &item;
    call.Rules = &MaterialView::ShaderOf(*item.Look);
    call.Program = depthOnly ? depth : call.Rules->Program;
    call.Variant = (item.Bones >= 0 ? ShaderProgram::Skinned : 0u) |
                   (depthOnly ? ShaderProgram::DepthOnly : MaterialView::VariantOf(*item.Look));
    call.Mirrored = IsMirrored(item.Place);
    return call;
}

/// The values of a material lie once in the stream, those of an item with its own ones apart.
std::uint32_t PutValues(PainterState& state, const DrawItem& item, const Call& call, const DrawItem* before,
                        std::uint32_t valuesBefore) {
    // Returning the earlier offset lets Run see that nothing changed and skip binding the values
    // and textures again. An item with overrides neither shares its block nor hands it on.
    if (before && before->Look == item.Look && !before->Overrides && !item.Overrides) return valuesBefore;
    const auto& block = MaterialView::Block(*item.Look);
    if (!item.Overrides) return state.Data.Put(block.data(), block.size() * sizeof(Vec4));
    // Works on a copy, because the material's cached block must not pick up one item's overrides.
    state.Scratch = block;
    WriteAll(*call.Program, *item.Overrides, state.Scratch);
    return state.Data.Put(state.Scratch.data(), state.Scratch.size() * sizeof(Vec4));
}

/// Sorts what a view sees into calls. Equal solid things become one.
void Order(PainterState& state, std::uint8_t view, bool depthOnly, std::uint32_t lampLayers, std::vector<Call>& solid,
           std::vector<Call>* clear) {
    auto& keys = state.Keys;
    keys.clear();
    const auto& items = state.List.Items;
    for (std::uint32_t i = 0; i < items.size(); ++i) {
        const DrawItem& item = items[i];
        // Bit 0 of the mask is the camera's view, and higher bits are cascades. A depth pass also
        // drops materials without a caster pass.
        if (!(item.Views & view) || (depthOnly && !item.Look->HasPass("ShadowCaster"))) continue;
        // Skinned items and freshly built geometry are not grouped. Overrides and the Instanced
        // switch matter just for colour, as a depth pass reads no material values.
        const bool groups =
            item.Shape && item.Bones < 0 && (depthOnly || (item.Look->Instanced && !item.Overrides));
        const std::uint64_t look = depthOnly ? 0 : MaterialView::Serial(*item.Look);
        const std::uint64_t shape = groups ? MaterialView::Serial(*item.Shape) : 0;
        // The group packs the material's serial from bit 40, the mesh's from bit 12, the part from
        // bit 1 and the mirroring in bit 0. Mirroring belongs there because the front face is set
        // once for a whole call. Other items count down from the largest number, which gives each
        // its own group.
        keys.push_back({depthOnly ? 0 : item.Look->Queue(),
                        groups ? look << 40 | shape << 12 | static_cast<std::uint64_t>(item.Part) << 1 |
                                     (IsMirrored(item.Place) ? 1 : 0)
                               : ~std::uint64_t{0} - i,
                        item.Distance, i});
    }
    // A depth pass treats everything as solid, so there the second half stays empty.
    const auto firstClear = std::partition(keys.begin(), keys.end(),
                                           [&](const SortKey& key) { return depthOnly || key.Queue < SeeThrough; });

    solid.clear();
    // Brings equal groups together, the nearest item first, so the first item of a call tells how
    // near the call begins. The index settles ties and keeps the order steady from frame to frame.
    std::sort(keys.begin(), firstClear, [](const SortKey& a, const SortKey& b) {
        if (a.Group != b.Group) return a.Group < b.Group;
        return a.Distance != b.Distance ? a.Distance < b.Distance : a.Item < b.Item;
    });
    for (auto from = keys.begin(); from != firstClear;) {
        // Cuts a group where the instance block is full: 300 equal items become calls of 128, 128
        // and 44.
        auto to = from + 1;
        while (to != firstClear && to->Group == from->Group && static_cast<std::size_t>(to - from) < MostInstances) ++to;
        Call call = CallOf(items[from->Item], depthOnly);
        call.Count = static_cast<std::uint32_t>(to - from);
        call.Instances = state.Data.Reserve(call.Count * sizeof(InstanceBlock));
        // Taken after Reserve and used up before the next one, since the stream may move when it
        // grows.
        auto* instances = state.Data.At<InstanceBlock>(call.Instances);
        for (; from != to; ++from) *instances++ = InstanceOf(items[from->Item], state.List.Eye, lampLayers);
        solid.push_back(call);
    }
    // Grouping has scattered the queues, so calls are sorted again by queue and then from near to
    // far. Near things drawn first hide pixels of later ones before those are shaded.
    if (!depthOnly)
        std::stable_sort(solid.begin(), solid.end(), [](const Call& a, const Call& b) {
            const int first = a.Item->Look->Queue(), second = b.Item->Look->Queue();
            return first != second ? first < second : a.Item->Distance < b.Item->Distance;
        });

    // Runs after the sorting, because PutValues can share a block only between calls that stand
    // next to each other.
    const auto values = [&](std::vector<Call>& calls) {
        const DrawItem* before = nullptr;
        std::uint32_t at = 0;
        for (Call& call : calls) {
            call.Values = at = PutValues(state, *call.Item, call, before, at);
            before = call.Item;
        }
    };
    if (!depthOnly) values(solid);
    if (!clear) return;

    clear->clear();
    // Blending needs the things behind to be drawn first, so here distance falls within a queue.
    // For the same reason nothing is merged, and each item gets a call with one instance.
    std::sort(firstClear, keys.end(), [](const SortKey& a, const SortKey& b) {
        if (a.Queue != b.Queue) return a.Queue < b.Queue;
        return a.Distance != b.Distance ? a.Distance > b.Distance : a.Item < b.Item;
    });
    for (auto key = firstClear; key != keys.end(); ++key) {
        Call call = CallOf(items[key->Item], false);
        const InstanceBlock instance = InstanceOf(items[key->Item], state.List.Eye, lampLayers);
        call.Instances = state.Data.Put(&instance, sizeof instance);
        clear->push_back(call);
    }
    values(*clear);
}

// --- drawing ----------------------------------------------------------------------------------------------------

void BindBlock(Binding at, std::uint32_t buffer, std::uint32_t start, std::size_t size) {
    // The start must be an offset given out by Stream, which keeps to the alignment this call
    // demands.
    glBindBufferRange(GL_UNIFORM_BUFFER, at, buffer, start, static_cast<GLsizeiptr>(size));
}

// Colour and alpha blend apart. Alpha blending adds up coverage in the target, while the other two
// kinds leave the target's alpha as it was. The last kind writes no colour of its own and just
// darkens what is there by the source's alpha.
void SetBlending(Blending blend) {
    if (blend == Blending::None) {
        glDisable(GL_BLEND);
        return;
    }
    glEnable(GL_BLEND);
    if (blend == Blending::Alpha)
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    else if (blend == Blending::Add)
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
    else
        glBlendFuncSeparate(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
}

void BindTextures(const Call& call) {
    using Kind = ShaderProgram::Kind;
    for (const auto& property : call.Program->Properties) {
        if (property.What != Kind::Texture && property.What != Kind::Cube) continue;
        // Later finds replace earlier ones: the program's own picture, then the material's or
        // global texture, then the item's override.
        const Texture* texture = property.Picture.get();
        if (const auto* own = MaterialView::FindTexture(*call.Item->Look, property.Name)) texture = own->get();
        if (call.Item->Overrides)
            if (const auto* value = call.Item->Overrides->Find(property.Name))
                if (const auto* other = std::get_if<std::shared_ptr<Texture>>(value)) texture = other->get();
        Device::Bind(property.Slot, texture);
    }
}

// Issues the calls in order and touches only state that differs from the call before. The lists,
// the stream's upload and the AtView block must be in place already. With turned set, the front
// faces are swapped for a picture that is drawn mirrored.
void Run(PainterState& state, const std::vector<Call>& calls, bool depthOnly, bool turned) {
    std::uint32_t program = 0;
    const Call* before = nullptr;
    for (const Call& call : calls) {
        const std::uint32_t wanted = call.Program->Use(call.Variant);
        // Without a usable program the call is left out, and before stays at the last call really
        // handled.
        if (!wanted) continue;
        if (wanted != program) {
            glUseProgram(program = wanted);
            // Forgetting the earlier call makes all state below be set anew for the new program,
            // whose textures may sit in other slots.
            before = nullptr;
        }
        const Shader::State& rules = *call.Rules;
        // A depth pass keeps the depth and blending state that DrawView has set for it.
        if (!depthOnly && (!before || before->Rules != call.Rules)) {
            SetBlending(rules.Blend);
            glDepthMask(rules.WritesDepth);
            glDepthFunc(rules.TestsDepth ? GL_LEQUAL : GL_ALWAYS);
        }
        if (!before || before->Rules != call.Rules || before->Mirrored != call.Mirrored) {
            rules.CullsBack ? glEnable(GL_CULL_FACE) : glDisable(GL_CULL_FACE);
            // Clockwise triangles face the viewer in the plain case. A mirrored item turns that
            // over, and so does a mirrored view; a mirrored item in a mirrored view is clockwise
            // again.
            glFrontFace(call.Mirrored != turned ? GL_CCW : GL_CW);
        }
        const DrawItem& item = *call.Item;
        if (!depthOnly && (!before || before->Values != call.Values)) {
            BindBlock(AtValues, state.Blocks, call.Values,
                      static_cast<std::size_t>(call.Program->BlockSize) * sizeof(Vec4));
            BindTextures(call);
        }
        // Bound at full size even for one instance, as the shader declares the whole array. Upload
        // has left room for this behind the last block.
        BindBlock(AtInstances, state.Blocks, call.Instances, MostInstances * sizeof(InstanceBlock));
        if (item.Bones >= 0)
            BindBlock(AtBoneRows, state.Blocks, state.BoneBlocks[static_cast<std::size_t>(item.Bones)], MostBones * 48);
        ++state.Calls;
        before = &call;
        // Items without a mesh take their triangles from the buffers filled by UploadFresh.
        // FreshFrom counts indices of 4 bytes, hence the factor.
        if (!item.Shape) {
            glBindVertexArray(state.FreshArray);
            glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(item.FreshCount), GL_UNSIGNED_INT,
                           reinterpret_cast<const void*>(std::size_t{item.FreshFrom} * 4));
            continue;
        }
        const GpuMesh& mesh = Device::Use(*item.Shape);
        const GpuMesh::Part& part = mesh.Parts[static_cast<std::size_t>(item.Part)];
        if (!part.Count) continue;
        glBindVertexArray(mesh.Array);
        // With no colour array in the mesh, the attribute reads this constant. It belongs to the
        // context and not to the mesh's array, so it is set again for each such call.
        if (!mesh.HasColors) glVertexAttrib4fv(AtColor, &call.Program->Uncoloured.X);
        const std::size_t start = std::size_t{part.From} * (mesh.IndexType == GL_UNSIGNED_INT ? 4 : 2);
        glDrawElementsInstanced(GL_TRIANGLES, static_cast<GLsizei>(part.Count), mesh.IndexType,
                                reinterpret_cast<const void*>(start), static_cast<GLsizei>(call.Count));
    }
}

// --- light ------------------------------------------------------------------------------------------------------

struct ChosenLights {
    const Light* Key = nullptr;
    const Light* Fill = nullptr;
    const Light* Lamp = nullptr;
};

// Picks the lights a view can show. Among lights that are not points, one that casts shadows beats
// a brighter one that does not: with intensity 1 and shadows against 3 without, the first becomes
// the key and the second the fill. The lamp is the first living point light in the list.
ChosenLights ChooseLights() {
    ChosenLights chosen;
    const auto isStronger = [](const Light* a, const Light* b) {
        if (!b) return true;
        const bool first = a->Shadows != Light::Softness::None, second = b->Shadows != Light::Softness::None;
        return first != second ? first : a->Intensity > b->Intensity;
    };
    for (const Light* light : ActiveLights()) {
        if (light->IsDestroyed()) continue;
        if (light->Shape == Light::Kind::Point) {
            if (!chosen.Lamp) chosen.Lamp = light;
        } else if (isStronger(light, chosen.Key)) {
            // The light pushed off the key's place becomes the fill.
            chosen.Fill = std::exchange(chosen.Key, light);
        } else if (!chosen.Fill || light->Intensity > chosen.Fill->Intensity) {
            chosen.Fill = light;
        }
    }
    if (Pipeline::Current().AdditionalLights < 1) chosen.Fill = chosen.Lamp = nullptr;
    return chosen;
}

/// Half-spaces of a view, from its clip matrix for world places.
DrawList::Planes PlanesOf(const Matrix4& clip) {
    // A place is inside when -w <= x <= w, and likewise for y and z, so each row gives the two
    // half-spaces w + x >= 0 and w - x >= 0. The planes are not normalised: the sign tells the
    // side, but the value is no distance in metres.
    DrawList::Planes planes;
    const auto row = [&](int r) { return Vec4{clip.At(r, 0), clip.At(r, 1), clip.At(r, 2), clip.At(r, 3)}; };
    const Vec4 w = row(3);
    for (int axis = 0; axis < 3; ++axis) {
        const Vec4 r = row(axis);
        planes[static_cast<std::size_t>(axis * 2)] = {w.X + r.X, w.Y + r.Y, w.Z + r.Z, w.W + r.W};
        planes[static_cast<std::size_t>(axis * 2 + 1)] = {w.X - r.X, w.Y - r.Y, w.Z - r.Z, w.W - r.W};
    }
    return planes;
}

struct Cascade {
    /// For places counted from the eye.
    Matrix4 Clip;
    float Texel = 0.0f;
};

/// A square of light that holds the part of the view between two distances. It keeps its size when the camera turns
/// and moves by whole texels, so that edges of shadows do not crawl.
Cascade CascadeOf(const ViewSpec& view, float lens, float aspect, float from, float to, Quaternion light, int size) {
    const float across = lens * aspect;
    // The length of the ray to a corner of the picture at depth 1. At depth d a corner lies d *
    // sqrt(corner * corner - 1) off the line of sight.
    const float corner = std::sqrt(1.0f + lens * lens + across * across);
    // The smallest sphere about the slice has its centre on the line of sight.
    const float middle = std::min((from + to) * 0.5f * corner * corner, to);
    const float radius = std::max(std::sqrt((to - middle) * (to - middle) + (corner * corner - 1.0f) * to * to),
                                  std::sqrt((middle - from) * (middle - from) + (corner * corner - 1.0f) * from * from));
    // Rounding the width up to whole metres, here from 22.36 to 23, keeps tiny differences in the
    // radius from changing the texel, which would make the whole grid jump.
    const float texel = std::ceil(radius * 2.0f) / static_cast<float>(size);
    const float half = texel * static_cast<float>(size) * 0.5f;
    const Vec3 center = view.Eye + view.Turn * Forward * middle;
    // Snapping is done in the light's own axes, because the texels of the map lie along them.
    // Depth is left alone, as it moves no edges.
    Vec3 seen = light.Inverse() * center;
    seen.X = std::floor(seen.X / texel) * texel;
    seen.Y = std::floor(seen.Y / texel) * texel;

    // Casters stand up to this far on the lamp's side.
    const float before = 40.0f, behind = half;
    // Taken relative to the eye, to match the places the shaders receive.
    const Vec3 place = light * seen - view.Eye;
    Matrix4 box;
    box.At(0, 0) = 1.0f / half;
    box.At(1, 1) = 1.0f / half;
    box.At(2, 2) = 2.0f / (before + behind);
    box.At(2, 3) = (before - behind) / (before + behind);
    return {box * Matrix4::Place(place, light).Inverse(), texel};
}

// Makes the layered depth texture anew when size or number of layers differ, since storage from
// glTexStorage3D cannot be resized. The framebuffer is made once and kept.
void FitShadowMap(PainterState& state, int size, int layers) {
    if (state.ShadowMap && state.ShadowSize == size && state.ShadowLayers == layers) return;
    if (state.ShadowMap) glDeleteTextures(1, &state.ShadowMap);
    if (!state.ShadowFrame) glGenFramebuffers(1, &state.ShadowFrame);
    state.ShadowSize = size;
    state.ShadowLayers = layers;
    glGenTextures(1, &state.ShadowMap);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D_ARRAY, state.ShadowMap);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_DEPTH_COMPONENT16, size, size, layers);
    // With comparison on, the shader gets the result of a depth test instead of a depth, and
    // linear filtering blends neighbouring results.
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D_ARRAY, filter, GL_LINEAR);
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D_ARRAY, wrap, GL_CLAMP_TO_EDGE);
}

// Splits the shadow distance into slices, fits a cascade to each and returns their number. Each
// cascade adds its planes to List.Views behind the camera's own, so cascade i becomes view i + 1.
// Gather must therefore run later.
int PlanCascades(PainterState& state, const ViewSpec& view, const Camera& camera, const Light& key, ViewBlock& block) {
    const Pipeline& pipeline = Pipeline::Current();
    const int count = std::clamp(pipeline.ShadowCascades, 1, MostCascades);
    FitShadowMap(state, std::max(pipeline.ShadowMapSize, 16), count);
    const float lens = std::tan(Radians(camera.FieldOfView) * 0.5f);
    const Quaternion light = key.Owner().Rotation();
    float from = camera.Near;
    for (int i = 0; i < count; ++i) {
        // With four cascades, a split of 0.5 and a distance of 80, the slices end at 10, 20, 40
        // and 80. The last share is set to 1 outright, so the shadows reach the full distance.
        const float share = i == count - 1 ? 1.0f : std::pow(pipeline.CascadeSplit, static_cast<float>(count - 1 - i));
        const float to = pipeline.ShadowDistance * share;
        const Cascade cascade = CascadeOf(view, lens, camera.Aspect(), from, to, light, state.ShadowSize);
        block.ShadowFromEye[static_cast<std::size_t>(i)] = cascade.Clip;
        (&block.ShadowOffsets.X)[i] = cascade.Texel * key.NormalBias;
        // Items have world places while the cascade's matrix counts from the eye, so the move is
        // put in front.
        state.List.Views.push_back(PlanesOf(cascade.Clip * Matrix4::Move(-view.Eye)));
        from = to;
    }
    return count;
}

/// From clip space to the shadow map, nearer to the lamp by the light's bias.
Matrix4 ToShadowMap(const Matrix4& clip, float bias) {
    Matrix4 half;
    // Turns the range -1 to 1 of clip space into the 0 to 1 of texture coordinates and stored
    // depth.
    for (int axis = 0; axis < 3; ++axis) half.At(axis, axis) = half.At(axis, 3) = 0.5f;
    // How much clip depth changes over one metre. In a box 50 metres deep that is 0.04, so a bias
    // of 0.05 metres lowers the stored scale by 0.5 * 0.05 * 0.04 = 0.001. The bias thus means the
    // same length in each cascade.
    const float depthPerMetre = Vec3{clip.At(2, 0), clip.At(2, 1), clip.At(2, 2)}.Length();
    half.At(2, 3) -= 0.5f * bias * depthPerMetre;
    return half * clip;
}

// --- a view -----------------------------------------------------------------------------------------------------

void Gather(DrawList& list, const Camera& camera) {
    // Fills the list from the renderers and from the queued requests. List.Eye and List.Views have
    // to be set before, because items are tested against those views here.
    for (Renderer* renderer : AllRenderers()) {
        if (!renderer || !renderer->IsActive() || renderer->IsDestroyed() || renderer->ForcedOff) continue;
        if (camera.Layers >> renderer->Owner().Layer & 1) renderer->Collect(list);
    }
    for (const Request& request : State().Requests) {
        const DrawOptions& options = request.Options;
        if (options.Only && options.Only != &camera) continue;
        if (!(camera.Layers >> options.Layer & 1)) continue;
        const Bounds bounds = request.Shape->Bounds().Moved(request.Place);
        DrawItem item;
        // An item seen by no view is dropped. One outside the picture may stay for a cascade
        // alone, as its shadow can still fall into view.
        item.Views = list.ViewsOf(bounds, options.Shadows);
        if (!item.Views || request.Shape->Data().SubMeshes.empty()) continue;
        item.Shape = request.Shape.get();
        // A number past the end picks the last part: 5 on a mesh with two parts becomes 1.
        item.Part = std::min(options.SubMesh, static_cast<int>(request.Shape->Data().SubMeshes.size()) - 1);
        item.Look = request.Look.get();
        item.Place = request.Place;
        item.Layer = options.Layer;
        item.ReceivesShadows = options.ReceivesShadows;
        item.Distance = Vec3::Distance(bounds.Center, list.Eye);
        list.Items.push_back(item);
    }
}

void PutBones(PainterState& state) {
    // One block for each figure, found by the index of its first bone.
    state.BoneBlocks.assign(state.List.Bones.size(), 0);
    const Vec3 eye = state.List.Eye;
    for (std::size_t i = 0; i < state.List.Items.size(); ++i) {
        const int first = state.List.Items[i].Bones;
        // Parts of one figure that follow each other share its bones, so the block is written for
        // the first of them. The same figure further on in the list would simply be written again.
        if (first < 0 || (i > 0 && state.List.Items[i - 1].Bones == first)) continue;
        // Bones past the limit are left out, as the shader's array ends there.
        const std::size_t count =
            std::min(state.List.Items[i].Shape->Data().BindPoses.size(), MostBones);
        const std::uint32_t block = state.Data.Reserve(count * 3 * sizeof(Vec4));
        Vec4* rows = state.Data.At<Vec4>(block);
        for (std::size_t bone = 0; bone < count; ++bone) {
            // Three rows for each bone, counted from the eye as in InstanceOf.
            const auto& m = state.List.Bones[static_cast<std::size_t>(first) + bone].Cells;
            *rows++ = {m[0], m[4], m[8], m[12] - eye.X};
            *rows++ = {m[1], m[5], m[9], m[13] - eye.Y};
            *rows++ = {m[2], m[6], m[10], m[14] - eye.Z};
        }
        state.BoneBlocks[static_cast<std::size_t>(first)] = block;
    }
}

void UploadFresh(PainterState& state) {
    const DrawList& list = state.List;
    if (list.FreshIndices.empty()) return;
    // The index buffer's binding belongs to the array object, so the array is bound before the
    // indices are filled. The vertex buffer's binding does not, which is why it is bound by hand.
    glBindVertexArray(state.FreshArray);
    glBindBuffer(GL_ARRAY_BUFFER, state.FreshVertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.Fresh.size() * sizeof(FreshVertex)), list.Fresh.data(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.FreshIndices.size() * 4),
                 list.FreshIndices.data(), GL_STREAM_DRAW);
}

// Global values go into each view's stream again, because the stream is cleared between views.
void PutGlobals(PainterState& state) {
    const ShaderProgram& common = ShaderProgram::Common();
    WriteDefaults(common, state.Scratch);
    WriteAll(common, Shader::Global(), state.Scratch);
    state.Globals = state.Data.Put(state.Scratch.data(), state.Scratch.size() * sizeof(Vec4));
}

void ClearPixels(const Camera& camera) {
    if (camera.Clears == Camera::Clearing::Nothing) return;
    // Clearing ignores the viewport but obeys the scissor, which SetViewport has set to the same
    // pixels. Without the test, a camera with a part of the picture would wipe the rest. Clearing
    // also obeys the depth mask, and an earlier view may have left it off.
    glEnable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    const Color& c = camera.Background;
    glClearColor(c.R, c.G, c.B, c.A);
    glClear(GL_DEPTH_BUFFER_BIT | (camera.Clears == Camera::Clearing::Color ? GL_COLOR_BUFFER_BIT : 0u));
    glDisable(GL_SCISSOR_TEST);
}

// Rounds both edges and takes the difference, so that neighbouring views meet without gap or
// overlap. For halves of 1921 pixels the shared edge 960.5 becomes 961 in both, giving widths of
// 961 and 960. The scissor box is set too, but not switched on.
void SetViewport(const Rect& pixels) {
    const auto x = static_cast<GLint>(std::lround(pixels.X)), y = static_cast<GLint>(std::lround(pixels.Y));
    const auto width = static_cast<GLsizei>(std::lround(pixels.XMax())) - x;
    const auto height = static_cast<GLsizei>(std::lround(pixels.YMax())) - y;
    glViewport(x, y, std::max(width, 0), std::max(height, 0));
    glScissor(x, y, std::max(width, 0), std::max(height, 0));
}

// Copies the lower left part of a framebuffer, as large as the texture, into the given face. Equal
// rectangles on both sides let the copy also merge several samples into one. The frame bindings
// are changed, so whoever draws on must bind its own target again.
void CopyInto(PainterState& state, RenderTexture& to, std::uint32_t frame, GLenum face) {
    const std::uint32_t handle = Device::HandleOf(to);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, state.CopyFrame);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, face, handle, 0);
    // The scissor would cut the copy as well.
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, to.Width(), to.Height(), 0, 0, to.Width(), to.Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// Draws one view completely, in a fixed order: lights and cascades define the views, Gather tests
// items against them, Order and the Put functions fill the stream, one upload sends it, and then
// the passes run. Nothing may be put into the stream after the upload.
void DrawView(PainterState& state, const ViewSpec& view, const Camera& camera) {
    DrawList& list = state.List;
    list.Clear();
    state.Data.Clear();
    list.Eye = view.Eye;
    list.Right = view.Turn * Right;
    list.Up = view.Turn * Up;
    list.Forward = view.Turn * Forward;

    ViewBlock block;
    // Only the turn goes in, because places already count from the eye. For the planes, which test
    // world places, the move is added.
    block.ClipFromEye = view.Projection * Matrix4::Place({}, view.Turn).Inverse();
    list.Views.push_back(PlanesOf(block.ClipFromEye * Matrix4::Move(-view.Eye)));
    block.Eye = Vec4(view.Eye, view.Captures ? 1.0f : 0.0f);
    block.Forward = Vec4(list.Forward);
    const Ambient& ambient = Ambient::Current();
    block.Sky = Light4(ambient.Sky, 1.0f);
    block.Equator = Light4(ambient.Equator, 1.0f);
    block.Ground = Light4(ambient.Ground, 1.0f);
    const ColorGrade& grade = ColorGrade::Current();
    block.Grade = {grade.Exposure, grade.Contrast, grade.Saturation, grade.Shoulder};
    block.Picture = {view.Pixels.Width, view.Pixels.Height, Time::Now(), 0.0f};

    const ChosenLights lights = ChooseLights();
    int cascades = 0;
    if (const Light* key = lights.Key) {
        const bool throws = key->Shadows != Light::Softness::None && camera.DrawsShadows &&
                            Pipeline::Current().ShadowDistance > 0.0f && key->ShadowStrength > 0.0f;
        if (throws) cascades = PlanCascades(state, view, camera, *key, block);
        // A strength of 0 tells the shader that this light throws no shadow in this view.
        block.ToKey = Vec4(-key->Owner().Forward(), throws ? key->ShadowStrength : 0.0f);
        block.Key = Light4(key->Tint, key->Intensity);
        block.Shadow = {static_cast<float>(cascades), 1.0f / static_cast<float>(std::max(state.ShadowSize, 1)),
                        key->Shadows == Light::Softness::Soft ? 1.0f : 0.0f, 0.0f};
    }
    if (const Light* fill = lights.Fill) {
        block.ToFill = Vec4(-fill->Owner().Forward());
        block.Fill = Light4(fill->Tint, fill->Intensity);
    }
    if (const Light* lamp = lights.Lamp) {
        // The lower limit avoids a division by zero for a lamp without range. A range of 10 gives
        // 0.01.
        block.Lamp = Vec4(lamp->Owner().Position() - view.Eye, 1.0f / std::max(lamp->Range * lamp->Range, 1e-6f));
        block.LampLight = Light4(lamp->Tint, lamp->Intensity);
    }

    Gather(list, camera);
    const std::uint32_t lampLayers = lights.Lamp ? lights.Lamp->Layers : 0u;
    PutGlobals(state);
    PutBones(state);
    std::array<std::uint32_t, MostCascades> casterViews{};
    for (int i = 0; i < cascades; ++i) {
        const auto at = static_cast<std::size_t>(i);
        // Cascades 0 to 3 use the bits 2, 4, 8 and 16.
        Order(state, static_cast<std::uint8_t>(2u << i), true, 0, state.Casters[at], nullptr);
        ViewBlock caster;
        caster.ClipFromEye = block.ShadowFromEye[at];
        casterViews[at] = state.Data.Put(&caster, sizeof caster);
        // Changed only after the caster's block has taken the plain matrix: casters need clip
        // space, receivers need map coordinates.
        block.ShadowFromEye[at] = ToShadowMap(block.ShadowFromEye[at], lights.Key->ShadowBias);
    }
    Order(state, 1, false, lampLayers, state.Solid, &state.Clear);
    const std::uint32_t viewStart = state.Data.Put(&block, sizeof block);
    state.Data.Upload(state.Blocks);
    UploadFresh(state);
    BindBlock(AtGlobals, state.Blocks, state.Globals, static_cast<std::size_t>(ShaderProgram::Common().BlockSize) * 16);

    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    if (cascades > 0) {
        glActiveTexture(GL_TEXTURE0);
        // The map must not be bound for reading while it is drawn into, so it is taken off its
        // unit and returns after the passes.
        glBindTexture(GL_TEXTURE_2D_ARRAY, 0);
        glBindFramebuffer(GL_FRAMEBUFFER, state.ShadowFrame);
        SetViewport({0.0f, 0.0f, static_cast<float>(state.ShadowSize), static_cast<float>(state.ShadowSize)});
        // Slopes need more room between caster and receiver than the light's own bias gives.
        glEnable(GL_POLYGON_OFFSET_FILL);
        glPolygonOffset(1.5f, 2.0f);
        for (int i = 0; i < cascades; ++i) {
            const auto at = static_cast<std::size_t>(i);
            glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, state.ShadowMap, 0, i);
            glClear(GL_DEPTH_BUFFER_BIT);
            BindBlock(AtView, state.Blocks, casterViews[at], sizeof(ViewBlock));
            Run(state, state.Casters[at], true, false);
        }
        glDisable(GL_POLYGON_OFFSET_FILL);
    }
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D_ARRAY, state.ShadowMap);

    glBindFramebuffer(GL_FRAMEBUFFER, view.Frame);
    SetViewport(view.Pixels);
    ClearPixels(camera);
    BindBlock(AtView, state.Blocks, viewStart, sizeof(ViewBlock));
    Run(state, state.Solid, false, view.Captures);
    if (camera.KeepsOpaqueCopy && !view.Captures) {
        // The copy reaches from the target's corner to the far edge of the viewport, so a pixel
        // has the same position in both, even for a view that does not start at zero.
        const RenderTexture::Layout layout{static_cast<int>(view.Pixels.XMax()), static_cast<int>(view.Pixels.YMax()),
                                           false, false, 1, false};
        if (!state.Opaque || state.Opaque->Width() != layout.Width || state.Opaque->Height() != layout.Height)
            state.Opaque = std::make_shared<RenderTexture>(layout);
        // Taken between the solid and the see-through calls, so the latter can read what lies
        // behind them from unit 1.
        CopyInto(state, *state.Opaque, view.Frame, GL_TEXTURE_2D);
        glBindFramebuffer(GL_FRAMEBUFFER, view.Frame);
        Device::Bind(1, state.Opaque.get());
    }
    Run(state, state.Clear, false, view.Captures);
    glBindVertexArray(0);
    // See-through materials may have switched depth writing off, and later clears need it on.
    glDepthMask(GL_TRUE);
}

ViewSpec SpecOf(const Camera& camera, const GpuTarget& target, Vec2 size) {
    const Rect& share = camera.Viewport;
    const Node& node = camera.Owner();
    return {node.Position(),
            node.Rotation(),
            camera.Projection(),
            {share.X * size.X, share.Y * size.Y, share.Width * size.X, share.Height * size.Y},
            target.Frame,
            false};
}

// Finds or makes a target of exactly this size and sample count, shared by all cameras that ask
// for the same. One last used in frame 100 is kept through frame 160 and freed by the first call
// after that. The reference holds as long as the entry lives.
GpuTarget& SideTarget(PainterState& state, int width, int height, int samples) {
    const std::int64_t now = Time::Frame();
    std::erase_if(state.Sides, [&](const auto& side) {
        if (now - side->Used <= 60) return false;
        Device::Free(side->Target);
        return true;
    });
    for (const auto& side : state.Sides) {
        const GpuTarget& target = side->Target;
        if (target.Width != width || target.Height != height || target.Samples != samples) continue;
        side->Used = now;
        return side->Target;
    }
    auto& side = *state.Sides.emplace_back(std::make_unique<PainterState::Side>());
    side.Used = now;
    Device::Fit(side.Target, width, height, samples, true);
    return side.Target;
}

// The camera draws into a shared side target, which has depth and perhaps several samples, and
// just the finished colours are copied into the texture. Mip levels are made after that copy, as
// they derive from it.
void DrawIntoTexture(PainterState& state, const Camera& camera) {
    RenderTexture& to = *camera.Target;
    GpuTarget& side = SideTarget(state, to.Width(), to.Height(), std::max(to.Format().Samples, 1));
    DrawView(state, SpecOf(camera, side, {static_cast<float>(to.Width()), static_cast<float>(to.Height())}), camera);
    CopyInto(state, to, side.Frame, GL_TEXTURE_2D);
    if (to.Format().Mipmaps) {
        Device::Bind(1, &to);
        glGenerateMipmap(GL_TEXTURE_2D);
    }
}

Picture ReadFrame(std::uint32_t frame, int width, int height) {
    Picture picture(width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    // OpenGL delivers the bottom row first, and the picture keeps that order.
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.Pixels.data());
    return picture;
}

} // namespace

// --- the frame --------------------------------------------------------------------------------------------------

void Painter::DrawCameras() {
    PainterState& state = Ready();
    // A copy of the list, so that handlers raised below can add or remove cameras without
    // disturbing the loop.
    std::vector<Ref<Camera>> cameras(ActiveCameras().begin(), ActiveCameras().end());
    std::stable_sort(cameras.begin(), cameras.end(), [](const Camera* a, const Camera* b) {
        // Living cameras come before empty references. Those with a texture go first, so that
        // cameras drawing to the screen can show this frame's content, and Depth orders the rest.
        if (!a || !b) return a && !b;
        if (!a->Target != !b->Target) return a->Target != nullptr;
        return a->Depth < b->Depth;
    });
    const Pipeline& pipeline = Pipeline::Current();
    const Vec2 size = Screen::Size() * std::clamp(pipeline.RenderScale, 0.1f, 2.0f);
    const int width = std::max(static_cast<int>(std::lround(size.X)), 1);
    const int height = std::max(static_cast<int>(std::lround(size.Y)), 1);
    // Cameras without a texture share one target, so a single one that wants smooth edges brings
    // in the samples for all.
    const bool smooths = std::any_of(cameras.begin(), cameras.end(), [](const Camera* camera) {
        return camera && !camera->Target && camera->Smooths;
    });
    Device::Fit(state.Scene, width, height, smooths ? pipeline.SampleCount : 1, true);
    Device::Fit(state.Screen, Screen::Width(), Screen::Height(), 1, false);
    glBindFramebuffer(GL_FRAMEBUFFER, state.Scene.Frame);
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    // Pixels that no camera covers or clears end up black and not as last frame's leftovers.
    glClearColor(0.0f, 0.0f, 0.0f, 1.0f);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);

    for (const Ref<Camera>& camera : cameras) {
        if (!camera) continue;
        Guarded(camera->Owner().Name, [&] { Camera::Drawing().Raise(*camera); });
        // The handler just called may have destroyed the camera, so the reference is checked once
        // more.
        if (!camera) continue;
        Guarded("Drawing", [&] {
            if (camera->Target)
                DrawIntoTexture(state, *camera);
            else
                DrawView(state, SpecOf(*camera, state.Scene, {static_cast<float>(width), static_cast<float>(height)}),
                         *camera);
        });
    }

    const bool scales = width != state.Screen.Width || height != state.Screen.Height;
    std::uint32_t from = state.Scene.Frame;
    glDisable(GL_SCISSOR_TEST);
    const auto copy = [&](const GpuTarget& to, GLenum filter) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to.Frame);
        glBlitFramebuffer(0, 0, width, height, 0, 0, to.Width, to.Height, GL_COLOR_BUFFER_BIT, filter);
    };
    // A target with several samples can only be copied at equal size in OpenGL ES. It is therefore
    // merged into Scaled first, and the second copy does the stretching.
    if (scales && state.Scene.Samples > 1) {
        Device::Fit(state.Scaled, width, height, 1, false);
        copy(state.Scaled, GL_NEAREST);
        from = state.Scaled.Frame;
    }
    copy(state.Screen, scales ? GL_LINEAR : GL_NEAREST);
}

// Draws one camera into its texture at once, outside the usual round. It does nothing without a
// device or a texture.
void Painter::Draw(const Camera& camera) {
    if (!Device::Serial() || !camera.Target) return;
    PainterState& state = Ready();
    Camera::Drawing().Raise(const_cast<Camera&>(camera));
    DrawIntoTexture(state, camera);
}

void Painter::DrawCube(const Camera& camera, RenderTexture& cube) {
    if (!Device::Serial()) return;
    if (!cube.Format().Cube) throw base::ArgumentError("Not a cube texture: " + cube.Name);
    PainterState& state = Ready();
    // Each side as the card expects it: seen from the other hand and upside down.
    struct Side {
        Vec3 Right, Up, Forward;
    };
    // For each of the six, the cross product of right and up points against forward, which by the
    // test of IsMirrored makes them all mirrored.
    static constexpr std::array<Side, 6> Sides{{{{0, 0, -1}, {0, -1, 0}, {1, 0, 0}},
                                                {{0, 0, 1}, {0, -1, 0}, {-1, 0, 0}},
                                                {{1, 0, 0}, {0, 0, 1}, {0, 1, 0}},
                                                {{1, 0, 0}, {0, 0, -1}, {0, -1, 0}},
                                                {{1, 0, 0}, {0, -1, 0}, {0, 0, 1}},
                                                {{-1, 0, 0}, {0, -1, 0}, {0, 0, -1}}}};
    const float near = camera.Near, far = camera.Far;
    for (std::size_t i = 0; i < Sides.size(); ++i) {
        const Side& side = Sides[i];
        GpuTarget& target = SideTarget(state, cube.Width(), cube.Height(), 1);
        ViewSpec view;
        view.Eye = camera.Owner().Position();
        view.Turn = Quaternion::Look(side.Forward, side.Up);
        // The turn alone cannot mirror, so the projection does where the side asks for it.
        Matrix4 lens;
        // The last row must be 0 0 1 0, so that w is the depth along the view, and all other cells
        // start from zero.
        lens.Cells.fill(0.0f);
        // 1 or -1, depending on whether the wanted right is the turn's own right or its opposite.
        // A size of 1 in both directions is a field of 90 degrees, so the six sides join without
        // gaps.
        lens.At(0, 0) = Vec3::Dot(view.Turn * Right, side.Right);
        lens.At(1, 1) = 1.0f;
        // Maps near to -1 and far to 1. With near 1 and far 3 the depth is (2z - 3) / z, which
        // gives -1 at 1 and 1 at 3.
        lens.At(2, 2) = (far + near) / (far - near);
        lens.At(2, 3) = -2.0f * far * near / (far - near);
        lens.At(3, 2) = 1.0f;
        view.Projection = lens;
        view.Pixels = {0.0f, 0.0f, static_cast<float>(cube.Width()), static_cast<float>(cube.Height())};
        view.Frame = target.Frame;
        view.Captures = true;
        DrawView(state, view, camera);
        CopyInto(state, cube, target.Frame, GL_TEXTURE_CUBE_MAP_POSITIVE_X + static_cast<GLenum>(i));
    }
    if (cube.Format().Mipmaps) {
        Device::Bind(1, &cube);
        glGenerateMipmap(GL_TEXTURE_CUBE_MAP);
        glBindTexture(GL_TEXTURE_CUBE_MAP, 0);
    }
}

// Lays a canvas over the screen target at the window's own size, whatever the render scale is.
// Batches are drawn in their given order, without depth, so later ones cover earlier ones.
void Painter::Draw(const Canvas& canvas) {
    if (canvas.Batches().empty()) return;
    PainterState& state = Ready();
    static ShaderProgram* const program = ShaderProgram::Load("canvas");
    const std::uint32_t handle = program ? program->Use(0) : 0;
    if (!handle) return;
    glBindFramebuffer(GL_FRAMEBUFFER, state.Screen.Frame);
    const auto height = static_cast<float>(state.Screen.Height);
    SetViewport({0.0f, 0.0f, static_cast<float>(state.Screen.Width), height});
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    SetBlending(Blending::Alpha);
    glUseProgram(handle);
    const GLint where = glGetUniformLocation(handle, "_Canvas");
    // Must precede the upload of the indices, which go to the index buffer of the bound array.
    glBindVertexArray(state.CanvasArray);
    glBindBuffer(GL_ARRAY_BUFFER, state.CanvasVertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(canvas.Vertices().size() * sizeof(Canvas::Vertex)),
                 canvas.Vertices().data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(canvas.Indices().size() * 4), canvas.Indices().data(),
                 GL_STREAM_DRAW);
    for (const Canvas::Batch& batch : canvas.Batches()) {
        // Plain shapes use a white texture, so the same shader serves them and only the tint
        // shows.
        const Texture* texture = batch.Texture ? batch.Texture.get() : Texture::White().get();
        Device::Bind(2, texture);
        // What the card has made linear goes back to how it is shown.
        const bool isLinear = texture->Options().Content == TextureContent::Colors && !texture->Pixels().Pixels.empty();
        glUniform4f(where, static_cast<float>(state.Screen.Width), height, isLinear ? 1.0f : 0.0f, 0.0f);
        if (batch.Clip) {
            glEnable(GL_SCISSOR_TEST);
            // The scissor counts rows from the bottom of the frame, so the rectangle is turned
            // over first. Its edges are rounded one by one as in SetViewport, and a size below
            // zero becomes 0, which OpenGL accepts.
            const Rect clip = FlippedY(*batch.Clip, height);
            glScissor(static_cast<GLint>(std::lround(clip.X)), static_cast<GLint>(std::lround(clip.Y)),
                      static_cast<GLsizei>(std::max(0L, std::lround(clip.XMax()) - std::lround(clip.X))),
                      static_cast<GLsizei>(std::max(0L, std::lround(clip.YMax()) - std::lround(clip.Y))));
        } else {
            glDisable(GL_SCISSOR_TEST);
        }
        ++state.Calls;
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.Count), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(std::size_t{batch.From} * 4));
    }
    glDisable(GL_SCISSOR_TEST);
    glBindVertexArray(0);
}

void Painter::Present(int width, int height) {
    const GpuTarget& screen = Ready().Screen;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, screen.Frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // The screen target is stretched if the window's size differs from its own.
    glBlitFramebuffer(0, 0, screen.Width, screen.Height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

Picture Painter::ReadScreen() {
    const GpuTarget& screen = Ready().Screen;
    // Before the first DrawCameras on a device there is no screen target, and the picture comes
    // back empty.
    if (!screen.Frame) return {};
    return ReadFrame(screen.Frame, screen.Width, screen.Height);
}

Picture Painter::Read(const RenderTexture& texture) {
    if (!Device::Serial()) throw base::InvalidOperationError("Nothing has been drawn yet");
    PainterState& state = Ready();
    const std::uint32_t handle = Device::HandleOf(texture);
    glBindFramebuffer(GL_FRAMEBUFFER, state.CopyFrame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
    return ReadFrame(state.CopyFrame, texture.Width(), texture.Height());
}

void Painter::EndFrame() {
    // Asks for State and not Ready, so a frame can end without a device. The requests have served
    // all cameras of the frame by now, and the count of calls is kept for Calls while counting
    // starts again at 0.
    PainterState& state = State();
    state.Requests.clear();
    state.LastCalls = std::exchange(state.Calls, 0);
}

// Drops queued meshes and materials along with everything else and sets the device number back to
// 0.
void Painter::Close() { State() = {}; }
int Painter::Calls() { return State().LastCalls; }

// --- drawing without a node --------------------------------------------------------------------------------------

int Graphics::Calls() { return Painter::Calls(); }

void Graphics::Draw(std::shared_ptr<Mesh> mesh, const Matrix4& place, std::shared_ptr<Material> material,
                    const DrawOptions& options) {
    // Only queues the mesh. Gather picks it up for each matching camera until EndFrame, so it must
    // be queued anew for each frame. A missing mesh or material is ignored.
    if (mesh && material) State().Requests.push_back({std::move(mesh), std::move(material), place, options});
}

// Draws meshes straight into a texture, without camera, lights or depth. It reuses the lists and
// stream of DrawView, so it must not be called in the middle of a view.
void Graphics::DrawFlat(RenderTexture& target, const Color& clear, const Rect& area, const std::vector<Item>& items) {
    if (!Device::Serial()) return;
    PainterState& state = Ready();
    state.List.Clear();
    state.Data.Clear();
    state.List.Eye = {};
    state.List.Views.clear();
    ViewBlock block;
    // Spreads the area over the whole target: for X = 10 and Width = 20, a place at 10 lands on -1
    // and one at 30 on 1. Width and height divide here and so must not be zero.
    block.ClipFromEye.At(0, 0) = 2.0f / area.Width;
    block.ClipFromEye.At(0, 3) = -1.0f - 2.0f * area.X / area.Width;
    block.ClipFromEye.At(1, 1) = 2.0f / area.Height;
    block.ClipFromEye.At(1, 3) = -1.0f - 2.0f * area.Y / area.Height;
    // As given: no exposure, no contrast.
    block.Grade = {1.0f, 0.0f, 1.0f, 0.0f};
    block.Picture = {static_cast<float>(target.Width()), static_cast<float>(target.Height())};
    for (const Item& given : items) {
        if (!given.Mesh || !given.Material || given.Mesh->Data().SubMeshes.empty()) continue;
        DrawItem item;
        item.Shape = given.Mesh.get();
        item.Look = given.Material.get();
        item.Place = given.Place;
        // Marks the item as seen by the view that Order asks for below, as no planes are tested
        // here.
        item.Views = 1;
        // The distances 0, -1, -2 and so on fall with the position in the list. See-through calls
        // of one queue go from large to small, so they keep the order in which they were given.
        item.Distance = -static_cast<float>(state.List.Items.size());
        state.List.Items.push_back(item);
    }
    PutGlobals(state);
    Order(state, 1, false, 0, state.Solid, &state.Clear);
    const std::uint32_t view = state.Data.Put(&block, sizeof block);
    state.Data.Upload(state.Blocks);
    BindBlock(AtGlobals, state.Blocks, state.Globals, static_cast<std::size_t>(ShaderProgram::Common().BlockSize) * 16);
    BindBlock(AtView, state.Blocks, view, sizeof block);

    const std::uint32_t handle = Device::HandleOf(target);
    glBindFramebuffer(GL_FRAMEBUFFER, state.CopyFrame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
    SetViewport({0.0f, 0.0f, static_cast<float>(target.Width()), static_cast<float>(target.Height())});
    glDisable(GL_DEPTH_TEST);
    glClearColor(clear.R, clear.G, clear.B, clear.A);
    glClear(GL_COLOR_BUFFER_BIT);
    Run(state, state.Solid, false, false);
    Run(state, state.Clear, false, false);
    glBindVertexArray(0);
}

} // namespace engine
