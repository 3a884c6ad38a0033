/*
 * Draws cameras, render textures and canvases with OpenGL ES. Each view gathers its items into
 * _list, writes its blocks into _stream, sorts its calls, and uploads the stream as one buffer
 * from which the calls bind ranges by offset; so everything has to be put before Upload and drawn
 * after it. Cameras without a texture share _scene, which FillScreen copies or scales into
 * _screen; canvases draw over that, and Present brings it to the window. Views share the list and
 * the stream, so one must be finished before the next begins.
 */
#include "engine/gpu/Painter.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <map>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/gpu/Drawn.h"
#include "engine/gpu/ShaderProgram.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Screen.h"
#include "engine/render/Quality.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

// The holder itself is not destroyed at exit. A painter goes through Close, or when Current
// replaces it.
std::unique_ptr<Painter>& Instance() {
    static auto& painter = *new std::unique_ptr<Painter>;
    return painter;
}

/// A mesh whose vertices and indices are written anew for each picture.
GpuMesh FreshMesh() {
    GpuMesh mesh;
    glGenVertexArrays(1, &mesh.Array);
    glGenBuffers(1, &mesh.Vertices);
    glGenBuffers(1, &mesh.Indices);
    // The array stays bound on return, so that the calls of Point which follow describe this mesh.
    // The index buffer belongs to the bound array and comes back with it.
    glBindVertexArray(mesh.Array);
    glBindBuffer(GL_ARRAY_BUFFER, mesh.Vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh.Indices);
    return mesh;
}

void Point(std::uint32_t at, int size, GLenum type, std::size_t stride, std::size_t start) {
    glEnableVertexAttribArray(at);
    // Types other than float are normalised: a colour byte of 255 reaches the shader as 1.0.
    glVertexAttribPointer(at, size, type, type != GL_FLOAT, static_cast<GLsizei>(stride),
                          reinterpret_cast<const void*>(start));
}

template <typename Vertex>
void Write(const GpuMesh& mesh, const std::vector<Vertex>& vertices, const std::vector<std::uint32_t>& indices) {
    // Binding the array also brings its index buffer, which the second upload below relies on.
    // Array stays bound afterwards, and the canvas drawing and Rehearse draw from it without
    // binding it again.
    glBindVertexArray(mesh.Array);
    glBindBuffer(GL_ARRAY_BUFFER, mesh.Vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(Vertex)), vertices.data(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 4), indices.data(), GL_STREAM_DRAW);
}

const void* IndexAt(std::size_t bytes) { return reinterpret_cast<const void*>(bytes); }

// Anything but the modes named here darkens: a source alpha of 0.25 leaves 75 percent of the
// colour that is there. Adding, keeping and darkening leave the target's alpha alone.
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
    else if (blend == Blending::Keep)
        glBlendFuncSeparate(GL_ZERO, GL_ONE, GL_ZERO, GL_ONE);
    else
        glBlendFuncSeparate(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
}

/// For colours that come multiplied by their alpha.
void SetMixing(Canvas::Mixing mix) {
    // Rows are picked by the number of the mixing, so they must stand in the order of that enum.
    // Each holds the factors for the new and the present colour, then the same for alpha.
    static constexpr GLenum factors[][4]{{GL_ONE, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA},
                                         {GL_ZERO, GL_ONE, GL_ONE, GL_ZERO},
                                         {GL_ZERO, GL_ONE, GL_ZERO, GL_ONE_MINUS_SRC_ALPHA},
                                         {GL_ZERO, GL_ONE, GL_ONE, GL_ONE},
                                         {GL_ZERO, GL_DST_ALPHA, GL_ONE, GL_ZERO},
                                         {GL_DST_ALPHA, GL_ONE, GL_ZERO, GL_ONE_MINUS_SRC_ALPHA}};
    const auto& [color, colorThere, alpha, alphaThere] = factors[static_cast<std::size_t>(mix)];
    glBlendFuncSeparate(color, colorThere, alpha, alphaThere);
}

void SetViewport(const Rect& pixels) {
    const auto x = static_cast<GLint>(std::lround(pixels.X)), y = static_cast<GLint>(std::lround(pixels.Y));
    // Both edges are rounded rather than the size, so that neighbouring areas meet without a gap.
    // From 10.4 with a width of 10.4, the edges are 10 and 21 and the width is 11.
    const auto width = std::max(static_cast<GLsizei>(std::lround(pixels.XMax())) - x, 0);
    const auto height = std::max(static_cast<GLsizei>(std::lround(pixels.YMax())) - y, 0);
    glViewport(x, y, width, height);
    glScissor(x, y, width, height);
}

void Clear(const Color& color, bool colors) {
    // glClear obeys the depth mask, and a material that writes no depth may have left it off.
    glDepthMask(GL_TRUE);
    glClearColor(color.R, color.G, color.B, color.A);
    glClear(GL_DEPTH_BUFFER_BIT | (colors ? GL_COLOR_BUFFER_BIT : 0u));
}

Vec4 Shine(const Color& c, float by, float w = 0.0f) { return {c.R * by, c.G * by, c.B * by, w}; }

void MakeMipmaps(const RenderTexture& texture) {
    if (!texture.Format().Mipmaps) return;
    Device::HandleOf(texture);
    Device::ActivateSpareUnit();
    glGenerateMipmap(texture.Format().Cube ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D);
}

Vec2 SizeOf(const Texture& texture) {
    return {static_cast<float>(texture.Width()), static_cast<float>(texture.Height())};
}

} // namespace

std::vector<DrawRequest>& DrawRequests() {
    static auto& requests = *new std::vector<DrawRequest>;
    return requests;
}

Painter* Painter::Current() {
    auto& painter = Instance();
    if (!Device::Serial()) return nullptr;
    // Buffers and arrays belong to the device they were made with, so another serial calls for a
    // new painter. Serial 0 gives null, which callers must expect.
    if (!painter || painter->_device != Device::Serial()) painter.reset(new Painter);
    return painter.get();
}

void Painter::Close() { Instance().reset(); }

Painter::Painter() : _device(Device::Serial()) {
    glGenBuffers(1, &_blocks);
    glGenFramebuffers(1, &_copyFrame);
    _fresh = FreshMesh();
    // Acts on the array that FreshMesh has just bound; the same holds for the canvas attributes
    // below. Moving these lines apart would describe the wrong mesh.
    Point(AtPosition, 3, GL_FLOAT, sizeof(FreshVertex), offsetof(FreshVertex, At));
    Point(AtUv0, 2, GL_FLOAT, sizeof(FreshVertex), offsetof(FreshVertex, Uv));
    Point(AtColor, 4, GL_FLOAT, sizeof(FreshVertex), offsetof(FreshVertex, Tint));
    // StateOf reads this layout for items without a shape, to learn which attributes they offer.
    _fresh.Layout = BitOf(AtPosition) | BitOf(AtUv0) | BitOf(AtColor) | FreshVertices;
    _flat = FreshMesh();
    Point(AtPosition, 2, GL_FLOAT, sizeof(Canvas::Vertex), offsetof(Canvas::Vertex, At));
    Point(AtUv0, 2, GL_FLOAT, sizeof(Canvas::Vertex), offsetof(Canvas::Vertex, Uv));
    Point(AtColor, 4, GL_UNSIGNED_BYTE, sizeof(Canvas::Vertex), offsetof(Canvas::Vertex, Tint));
    glBindVertexArray(0);
    // What faces the eye needs no filter for slanted surfaces, which would blur it.
    glGenSamplers(1, &_flatSampler);
    glSamplerParameteri(_flatSampler, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    glSamplerParameteri(_flatSampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glSamplerParameteri(_flatSampler, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glSamplerParameteri(_flatSampler, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

// --- what is drawn ----------------------------------------------------------------------------------------------

void Painter::Gather(const Camera& camera) {
    // Renderers add their own items through Collect, while requests are turned into items right
    // here. Both need the list's views, cascades included, to be in place.
    for (Renderer* renderer : AllRenderers()) {
        if (!renderer->IsActive() || renderer->IsDestroyed() || renderer->ForcedOff) continue;
        if (camera.Layers >> renderer->Owner().Layer & 1) renderer->Collect(_list);
    }
    for (const DrawRequest& request : DrawRequests()) {
        const DrawOptions& options = request.Options;
        // A request may be meant for one camera. Layers are bits: a camera with 0b0110 sees layers
        // 1 and 2.
        if ((options.Only && options.Only != &camera) || !(camera.Layers >> options.Layer & 1)) continue;
        const int parts = static_cast<int>(request.Shape->Data().SubMeshes.size());
        const Bounds bounds = request.Shape->Bounds().Moved(request.Place);
        DrawItem item;
        item.Views = _list.ViewsOf(bounds, options.Shadows);
        if (!item.Views || parts == 0) continue;
        item.Shape = request.Shape.get();
        // A part number past the end means the last part.
        item.Part = std::min(options.SubMesh, parts - 1);
        item.Look = request.Look.get();
        item.Place = request.Place;
        item.Layer = options.Layer;
        item.ReceivesShadows = options.ReceivesShadows;
        item.Distance = Vec3::Distance(bounds.Center, _list.Eye);
        _list.Items.push_back(item);
    }
}

void Painter::PutBones() {
    // Indexed by an item's first bone, and holds where that pose lies in the stream. Entries
    // between are left at 0 and not looked up.
    _boneBlocks.assign(_list.Bones.size(), 0);
    int before = -1;
    for (const DrawItem& item : _list.Items) {
        // Items of one renderer follow each other and share a pose. Starts of 0, 0 and 40 put two
        // blocks, for 0 and 40.
        if (item.Bones < 0 || item.Bones == std::exchange(before, item.Bones)) continue;
        // Poses longer than the shader's block are cut at MostBones. A coarse shadow mesh has as
        // many bind poses as the fine one, so one block does for both.
        const std::size_t count = std::min(item.Shape->Data().BindPoses.size(), MostBones);
        const auto first = static_cast<std::size_t>(item.Bones);
        const std::uint32_t block = _boneBlocks[first] = _stream.Reserve(count * sizeof(RowsBlock));
        auto* rows = _stream.At<RowsBlock>(block);
        for (std::size_t bone = 0; bone < count; ++bone) rows[bone] = {_list.Bones[first + bone], _list.Eye};
    }
}

std::uint32_t Painter::PutGlobals() {
    static std::vector<Vec4> block;
    const ShaderProgram& common = ShaderProgram::Common();
    // Defaults come first, so that a property nobody has set globally still has its value.
    common.WriteDefaults(block);
    common.Write(Shader::Global(), block);
    return _stream.Put(block.data(), block.size() * sizeof(Vec4));
}

namespace {

void BindBlock(BlockBinding at, std::uint32_t buffer, std::uint32_t start, std::size_t size) {
    glBindBufferRange(GL_UNIFORM_BUFFER, at, buffer, start, static_cast<GLsizeiptr>(size));
}

} // namespace

void Painter::Upload() {
    // Blocks are bound at their full declared size, so the last ones need room behind them.
    _stream.Reserve(MostBones * sizeof(RowsBlock));
    // From here on the offsets given out by the stream are valid on the card. What is put later
    // would not arrive. glBufferData gives the buffer fresh storage, so draws still under way keep
    // the old content.
    glBindBuffer(GL_UNIFORM_BUFFER, _blocks);
    glBufferData(GL_UNIFORM_BUFFER, static_cast<GLsizeiptr>(_stream.Bytes().size()), _stream.Bytes().data(),
                 GL_STREAM_DRAW);
    // A block that nobody binds anew must not stay behind the end of what may be a smaller buffer now: drivers read it.
    for (const BlockBinding at : {ViewBinding, GlobalsBinding, ValuesBinding, InstancesBinding, BonesBinding})
        BindBlock(at, _blocks, 0, MostBones * sizeof(RowsBlock));
    if (!_list.FreshIndices.empty()) Write(_fresh, _list.Fresh, _list.FreshIndices);
}

// --- drawing ----------------------------------------------------------------------------------------------------

namespace {

const std::shared_ptr<Texture>& NoReflection() {
    return Device::Example(DataTexture | CubeTexture | HasLevels | ClampedTexture);
}

/// Calls `use` with the unit and the texture of all that a program may look at.
template <typename Use>
void EachTexture(const DrawCall& call, const Use& use) {
    auto texture = call.Look->Textures.begin();
    for (const auto& property : call.Program->Properties) {
        if (!property.IsTexture()) continue;
        // Look->Textures has one entry for each texture property, in the same order. The iterator
        // has to step on even when an override takes the place of the entry, or later units would
        // get the wrong pictures.
        const Texture* bound = *texture++;
        if (const Values* own = call.Item->Overrides)
            if (const auto* value = own->Find(property.Name))
                if (const auto* other = std::get_if<std::shared_ptr<Texture>>(value); other && *other)
                    bound = other->get();
        // Neither the material nor an override has a picture for this unit, so an example cube
        // fills it.
        if (!bound) bound = NoReflection().get();
        use(property.Slot, *bound);
    }
}

} // namespace

void Painter::BindLook(const DrawCall& call) {
    const auto size = static_cast<std::size_t>(call.Program->BlockSize) * sizeof(Vec4);
    BindBlock(ValuesBinding, _blocks, call.Values, size);
    EachTexture(call, [](std::uint32_t unit, const Texture& texture) { Device::Bind(unit, &texture); });
}

void Painter::DrawShape(const DrawCall& call) {
    const DrawItem& item = *call.Item;
    ++Calls;
    if (!item.Shape) {
        // Counts indices by threes; fresh items are drawn singly, so there is no number of
        // instances to multiply by.
        Triangles += static_cast<int>(item.FreshCount / 3);
        glBindVertexArray(_fresh.Array);
        // The offset is in bytes, and fresh indices take 4 each: a range from index 6 starts at
        // byte 24.
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(item.FreshCount), GL_UNSIGNED_INT,
                       IndexAt(std::size_t{item.FreshFrom} * 4));
        return;
    }
    const GpuMesh& mesh = Device::Use(*item.Shape);
    const GpuMesh::Part& part = mesh.Parts[static_cast<std::size_t>(item.Part)];
    if (!part.Count) return;
    // A part of 36 indices drawn 10 times counts as 120 triangles.
    Triangles += static_cast<int>(part.Count / 3 * call.Count);
    glBindVertexArray(mesh.Array);
    // A mesh without colours reads one constant value for every vertex. That value belongs to the
    // context and not to the array, so it is set before each such draw.
    if (!(mesh.Layout & BitOf(AtColor))) glVertexAttrib4fv(AtColor, &call.Program->Uncoloured.X);
    glDrawElementsInstanced(GL_TRIANGLES, static_cast<GLsizei>(part.Count), mesh.IndexType,
                            IndexAt(std::size_t{part.From} * (mesh.IndexType == GL_UNSIGNED_INT ? 4 : 2)),
                            static_cast<GLsizei>(call.Count));
}

namespace {

/// Goes on while a clock that is pushed by hand stands still.
double SteadySeconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

} // namespace

// Describes everything besides the variant for which a driver may compile again. Run, IsNew and
// Rehearse compare these states, so each must arrive at the same one for the same kind of draw.
DrawState Painter::StateOf(const DrawCall& call, const ShaderProgram::Compiled& program, bool hasDepth) const {
    using enum DrawState::DepthUse;
    const Shader::State& rules = *call.Look->Rules;
    const bool casts = call.Variant & ShaderProgram::DepthOnly, isMixed = call.Look->IsMixed;
    // Casters write no colours, so they never blend. A mixed look blends by alpha whatever its
    // rules say, and for that reason writes no depth either.
    const Blending blend = casts ? Blending::None : isMixed ? Blending::Alpha : rules.Blend;
    DrawState state;
    state.Mix = static_cast<std::uint8_t>(blend);
    state.Depth = !hasDepth                                  ? None
                  : casts || (rules.WritesDepth && !isMixed) ? Write
                  : rules.TestsDepth                         ? Test
                                                             : Ignore;
    // Keeps the attributes that the program reads and the mesh has. The two marks are added first,
    // because a program does not read them as attributes and they would be lost when masked with
    // the layout.
    state.Vertices = program.Vertices | WideUv0 | FreshVertices;
    state.Vertices &= call.Item->Shape ? Device::Use(*call.Item->Shape).Layout : _fresh.Layout;
    if (!(state.Vertices & BitOf(AtUv0))) state.Vertices &= static_cast<std::uint16_t>(~WideUv0);
    // Casters get no textures bound, so theirs must not make two states differ.
    if (casts) return state;
    EachTexture(call, [&](std::uint32_t unit, const Texture& texture) {
        // Kinds are packed without gaps: if the program looks at units 2 and 5, they fill entries
        // 0 and 1. Rehearse unpacks them by walking the properties in the same order.
        if (program.Textures >> unit & 1) state.Textures.at(state.TextureCount++) = Device::KindOf(texture);
    });
    return state;
}

bool Painter::IsNew(const DrawCall& call, bool hasDepth) const {
    const DrawItem& item = *call.Item;
    // Comes before Use below, which is thus asked only for variants that are compiled already.
    if (!call.Program->IsCompiled(call.Variant) || (item.Shape && !Device::Knows(*item.Shape))) return true;
    bool isThere = true;
    if (!(call.Variant & ShaderProgram::DepthOnly))
        EachTexture(call, [&](std::uint32_t, const Texture& texture) { isThere &= Device::Knows(texture); });
    const ShaderProgram::Compiled& compiled = call.Program->Use(call.Variant);
    // A program without a handle is skipped by Run anyway, so it must not count as new and use up
    // the frame's patience.
    if (!compiled.Handle) return false;
    return !isThere || !compiled.HasDrawn(StateOf(call, compiled, hasDepth));
}

// The first new thing of a picture goes ahead however late it is, so that every picture makes some
// progress. Later ones wait once PatienceForNew has passed: with 0.005 seconds, one that comes
// after 0.004 is drawn and one after 0.006 is left out. IsIncomplete then tells that something is
// missing.
bool Painter::HasToWait() {
    const bool waits = _hasDrawnNew && SteadySeconds() - _frameBegan > Graphics::PatienceForNew;
    IsIncomplete |= waits;
    _hasDrawnNew = true;
    return waits;
}

// Expects the target, the viewport, the view block and the depth test to be set by the caller. It
// changes only the state that differs from the call before. A null `before`, at the start and
// after a change of program, makes it set everything that the call needs.
void Painter::Run(const std::vector<DrawCall>& calls, bool isMirror) {
    std::uint32_t program = 0;
    const DrawCall* before = nullptr;
    // Views and shadow maps switch the depth test on, DrawFlat switches it off for a target
    // without depth, so the switch answers for the target.
    const bool hasDepth = glIsEnabled(GL_DEPTH_TEST);
    for (const DrawCall& call : calls) {
        if (_isPatient && IsNew(call, hasDepth) && HasToWait()) continue;
        ShaderProgram::Compiled& compiled = call.Program->Use(call.Variant);
        if (!compiled.Handle) continue;
        const DrawState state = StateOf(call, compiled, hasDepth);
        if (!compiled.HasDrawn(state)) {
            // Remembered with the program, so that IsNew finds nothing new in this state the next
            // time.
            compiled.Drawn.push_back(state);
            GraphicsStates::Note(*call.Program, call.Variant, state);
        }
        if (std::exchange(program, compiled.Handle) != compiled.Handle) {
            glUseProgram(compiled.Handle);
            before = nullptr;
        }
        const bool casts = call.Variant & ShaderProgram::DepthOnly;
        const Shader::State& rules = *call.Look->Rules;
        const bool isMixed = call.Look->IsMixed;
        const bool isNew = !before || before->Look->Rules != &rules || before->Look->IsMixed != isMixed;
        // Casters keep what DrawView has set for them: no blending, and depth tested and written.
        if (isNew && !casts) {
            SetBlending(isMixed ? Blending::Alpha : rules.Blend);
            glDepthMask(rules.WritesDepth && !isMixed);
            glDepthFunc(rules.TestsDepth ? GL_LEQUAL : GL_ALWAYS);
        }
        if (isNew || before->IsMirrored != call.IsMirrored) {
            rules.CullsBack ? glEnable(GL_CULL_FACE) : glDisable(GL_CULL_FACE);
            // Clockwise is the front as a rule. A mirrored thing turns that round and a mirrored
            // view turns it round again, so both together give clockwise once more.
            glFrontFace(call.IsMirrored != isMirror ? GL_CCW : GL_CW);
        }
        // Equal offsets come from the same material without overrides, whose textures are then
        // bound as well.
        if (!casts && (!before || before->Values != call.Values)) BindLook(call);
        BindBlock(InstancesBinding, _blocks, call.Instances, MostInstances * sizeof(InstanceBlock));
        if (call.Item->Bones >= 0)
            BindBlock(BonesBinding, _blocks, _boneBlocks[static_cast<std::size_t>(call.Item->Bones)],
                      MostBones * sizeof(RowsBlock));
        DrawShape(call);
        before = &call;
    }
}

namespace {

/// A triangle without any size.
const Mesh& ExampleMesh(std::uint16_t vertices) {
    // One mesh for each set of attributes, kept so that later rehearsals with the same set need no
    // new one.
    static auto& examples = *new std::map<std::uint16_t, std::unique_ptr<Mesh>>;
    std::unique_ptr<Mesh>& example = examples[vertices];
    if (example) return *example;
    constexpr std::size_t Corners = 3;
    MeshData data;
    data.Positions.resize(Corners);
    data.SubMeshes = {{0, 1, 2}};
    if (vertices & BitOf(AtNormal)) data.Normals.resize(Corners);
    if (vertices & BitOf(AtTangent)) data.Tangents.resize(Corners);
    if (vertices & BitOf(AtColor)) data.Colors.resize(Corners);
    for (std::uint32_t channel = 0; channel < 4; ++channel)
        if (vertices >> (AtUv0 + channel) & 1) data.Uv[channel].resize(Corners);
    if (vertices & WideUv0) data.Uv[0].front().Z = 1.0f;
    if (vertices & (BitOf(AtBones) | BitOf(AtWeights)))
        for (std::size_t i = 0; i < Corners; ++i) data.AddWeights({});
    example = std::make_unique<Mesh>("Example", std::move(data));
    return *example;
}

} // namespace

// Draws a triangle that covers no pixel in a known state, so that the driver does its compiling
// now and not in the middle of a picture. The state is set by hand here and has to match what Run
// would set for it.
void Painter::Rehearse(ShaderProgram& program, std::uint32_t variant, const DrawState& state) {
    if (program.IsAlone) return RehearseCanvas(program, state);
    ShaderProgram::Compiled& compiled = program.Use(variant);
    const bool casts = variant & ShaderProgram::DepthOnly;
    // There is no scene to draw into before DrawCameras has run once.
    if (!compiled.Handle || !_scene.Frame) return;
    if (!std::exchange(_hasReflected, true)) MakeMipmaps(static_cast<const RenderTexture&>(*NoReflection()));
    if (compiled.HasDrawn(state)) return;
    compiled.Drawn.push_back(state);
    _stream.Begin();
    // Upload binds each block at offset 0, so the stream must be as long as the largest of them;
    // Upload itself adds the room for bones.
    _stream.Reserve(std::max(sizeof(ViewBlock), MostInstances * sizeof(InstanceBlock)));
    // An emptied list also keeps Upload from writing fresh vertices.
    _list.Clear();
    Upload();
    const std::uint8_t* kind = state.Textures.data();
    for (const auto& property : program.Properties) {
        if (!property.IsTexture() || !(compiled.Textures >> property.Slot & 1)) continue;
        Device::Bind(property.Slot, Device::Example(*kind++).get());
    }
    // As behind see-through things: of the screen's size, which is no power of two.
    Device::Bind(1, Device::Example(DataTexture | ClampedTexture | OddWidth | OddHeight).get());
    _shadows.Prepare();
    if (casts) {
        _shadows.Begin(0);
        glEnable(GL_POLYGON_OFFSET_FILL);
    } else if (state.Depth == DrawState::DepthUse::None) {
        // The copying frame has a colour picture and no depth, as the state asks.
        TurnTo(*Device::Example(DataTexture | ClampedTexture));
    } else {
        _shadows.Bind();
        glBindFramebuffer(GL_FRAMEBUFFER, _scene.Frame);
    }
    if (state.Depth == DrawState::DepthUse::None)
        glDisable(GL_DEPTH_TEST);
    else
        glEnable(GL_DEPTH_TEST);
    // Follows Run: rules that do not test depth let every pixel pass, the others take less or
    // equal.
    glDepthFunc(state.Depth == DrawState::DepthUse::Ignore ? GL_ALWAYS : GL_LEQUAL);
    glDepthMask(state.Depth == DrawState::DepthUse::Write);
    SetBlending(static_cast<Blending>(state.Mix));
    glUseProgram(compiled.Handle);
    // Fresh vertices have an array and a layout of their own, which an example mesh could not
    // stand for.
    if (state.Vertices & FreshVertices) {
        Write(_fresh, std::vector<FreshVertex>(3), {0, 1, 2});
        glDrawElements(GL_TRIANGLES, 3, GL_UNSIGNED_INT, nullptr);
    } else {
        const GpuMesh& mesh = Device::Use(ExampleMesh(state.Vertices));
        glBindVertexArray(mesh.Array);
        if (!(mesh.Layout & BitOf(AtColor))) glVertexAttrib4fv(AtColor, &program.Uncoloured.X);
        glDrawElementsInstanced(GL_TRIANGLES, 3, mesh.IndexType, nullptr, 1);
    }
    glBindVertexArray(0);
    // Depth writing and polygon offset go back to what other drawing expects.
    glDepthMask(GL_TRUE);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void Painter::DrawShadows(std::span<const std::uint32_t> views) {
    // Without items nothing receives a shadow, so the maps may stay as they are.
    if (_list.Items.empty()) return;
    // The light's own bias does for level ground; slopes need more.
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 2.0f);
    for (int i = 0; i < _shadows.Count(); ++i) {
        const auto at = static_cast<std::size_t>(i);
        _shadows.Begin(i);
        // The cascade's own view takes the place of the camera's while its casters are drawn;
        // DrawView binds the camera's afterwards.
        BindBlock(ViewBinding, _blocks, views[at], sizeof(ViewBlock));
        Run(_casters[at].Solid(), false);
    }
    glDisable(GL_POLYGON_OFFSET_FILL);
}

/// Sets up the list for that view, and answers what the shaders know of it but for the lights.
ViewBlock Painter::Begin(const View& view) {
    // Clear and Begin start the view's data anew, so offsets and items of the view before are void
    // from here.
    _list.Clear();
    _stream.Begin();
    _list.Eye = view.Eye;
    _list.Right = view.Turn * Right;
    _list.Up = view.Turn * Up;
    _list.Forward = view.Turn * Forward;
    // The projection's vertical scale is 1 at a field of 90 degrees, so a picture 1080 pixels high
    // shows 540 pixels for a metre at one metre's distance.
    _list.PixelsPerMetre = view.Projection.At(1, 1) * view.Pixels.Height * 0.5f;

    ViewBlock block;
    // Turns but does not move, because places and bones are stored relative to the eye. Small
    // numbers keep their precision far from the origin.
    block.ClipFromEye = view.Projection * Matrix4::Place({}, view.Turn).Inverse();
    // Bounds are in world space, so the eye's move is put back for the planes. This must be the
    // first view in the list, since bit 0 stands for the camera.
    _list.Views.push_back(PlanesOf(block.ClipFromEye * Matrix4::Move(-view.Eye)));
    block.Eye = Vec4(view.Eye, view.Captures ? 1.0f : 0.0f);
    block.Forward = Vec4(_list.Forward);
    const Ambient& ambient = Ambient::Current();
    block.Sky = Shine(ambient.Sky, 1.0f);
    block.Equator = Shine(ambient.Equator, 1.0f);
    block.Ground = Shine(ambient.Ground, 1.0f);
    const ColorGrade& grade = ColorGrade::Current();
    block.Grade = {grade.Exposure, grade.Contrast, grade.Saturation, grade.Shoulder};
    block.Picture = {view.Pixels.Width, view.Pixels.Height, Time::Now()};
    return block;
}

void Painter::PutLights(const ChosenLights& lights, const View& view, const Camera& camera, ViewBlock& block) {
    // Forgets the cascades of the view before, which would otherwise be drawn again when this one
    // has no shadows.
    _shadows.None();
    if (const Light* key = lights.Key) {
        const bool throws = key->Shadows != Light::Softness::None && key->ShadowStrength > 0.0f &&
                            camera.DrawsShadows && Pipeline::Current().ShadowDistance > 0.0f;
        // Gets the list and the block because the cascades need a place in both: the views that
        // items are tested against, and the matrices that PutCasters reads.
        if (throws) _shadows.Plan(camera, view.Eye, view.Turn, *key, block, _list);
        // Points towards the light, hence the minus. The fourth number is the shadow's strength,
        // where 0 stands for no shadows.
        block.ToKey = Vec4(-key->Owner().Forward(), throws ? key->ShadowStrength : 0.0f);
        block.Key = Shine(key->Tint, key->Intensity);
        _list.HardShadows = key->Shadows == Light::Softness::Hard;
    }
    if (const Light* fill = lights.Fill) {
        block.ToFill = Vec4(-fill->Owner().Forward());
        block.Fill = Shine(fill->Tint, fill->Intensity);
    }
    if (const Light* lamp = lights.Lamp) {
        // Relative to the eye like every other place. The fourth number is one over the squared
        // range, 0.01 for a range of 10; the lower limit keeps a range of 0 from dividing by zero.
        block.Lamp = Vec4(lamp->Owner().Position() - view.Eye, 1.0f / std::max(lamp->Range * lamp->Range, 1e-6f));
        block.LampLight = Shine(lamp->Tint, lamp->Intensity);
    }
}

/// Sorts what throws shadows for each cascade, and answers where the cascades' own views lie.
std::array<std::uint32_t, MostCascades> Painter::PutCasters(ViewBlock& block, const ChosenLights& lights) {
    std::array<std::uint32_t, MostCascades> views{};
    for (int i = 0; i < _shadows.Count(); ++i) {
        const auto at = static_cast<std::size_t>(i);
        // Cascade 0 has bit 2 and cascade 3 has bit 16, as bit 1 belongs to the camera.
        _casters[at].SortCasters(_list, static_cast<std::uint8_t>(2u << i), _stream);
        ViewBlock caster;
        // The plain matrix is copied for drawing the map before the line below turns the block's
        // own into one for looking the map up. The key light is there, since cascades are planned
        // for nothing else.
        caster.ClipFromEye = block.ShadowFromEye[at];
        views[at] = _stream.Put(&caster, sizeof caster);
        block.ShadowFromEye[at] = ToShadowMap(block.ShadowFromEye[at], lights.Key->ShadowBias);
    }
    return views;
}

void Painter::DrawView(const View& view, const Camera& camera) {
    // The order of the steps counts. PutLights adds the cascades before Gather tests bounds
    // against them, PutCasters changes the block before it is put, and Sort comes after
    // HardShadows is known. All of it precedes Upload.
    ViewBlock block = Begin(view);
    const ChosenLights lights = ChooseLights();
    PutLights(lights, view, camera, block);

    Gather(camera);
    PutBones();
    const std::uint32_t globals = PutGlobals();
    const auto casterViews = PutCasters(block, lights);
    // View bit 1 is the camera. Without a lamp no layer is lit by one.
    _order.Sort(_list, 1, lights.Lamp ? lights.Lamp->Layers : 0u, _stream);
    const std::uint32_t ownView = _stream.Put(&block, sizeof block);
    Upload();
    BindBlock(GlobalsBinding, _blocks, globals, static_cast<std::size_t>(ShaderProgram::Common().BlockSize) * 16);

    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    DrawShadows(casterViews);
    _shadows.Bind();

    // Drawing the shadows has bound other frames, so the target is set only now.
    glBindFramebuffer(GL_FRAMEBUFFER, view.Frame);
    SetViewport(view.Pixels);
    // glClear ignores the viewport; without the scissor, a camera with a part of the picture would
    // wipe the rest as well.
    glEnable(GL_SCISSOR_TEST);
    if (camera.Clears != Camera::Clearing::Nothing) Clear(camera.Background, camera.Clears == Camera::Clearing::Color);
    glDisable(GL_SCISSOR_TEST);
    BindBlock(ViewBinding, _blocks, ownView, sizeof(ViewBlock));
    Run(_order.Solid(), view.Captures);
    // Comes between the two runs: all solid things are in the picture, and the see-through ones
    // that look at it are not.
    if (camera.KeepsOpaqueCopy && !view.Captures) KeepOpaqueCopy(view);
    Run(_order.SeeThrough(), view.Captures);
    // Index buffers bound later would otherwise be attached to the array that was drawn last.
    glBindVertexArray(0);
    glDepthMask(GL_TRUE);
}

namespace {

/// Makes room for the colours of a picture, unless it is there.
void FitCopy(std::shared_ptr<RenderTexture>& copy, int width, int height) {
    if (copy && copy->Width() == width && copy->Height() == height) return;
    copy = std::make_shared<RenderTexture>(RenderTexture::Layout{.Width = width, .Height = height, .Depth = false});
}

} // namespace

/// For the shaders of see-through things, which look at what is behind them.
void Painter::KeepOpaqueCopy(const View& view) {
    // Measured from the frame's corner and not from the viewport's, because CopyInto starts at 0,
    // 0. A view of 960 pixels that starts at 960 needs a copy 1920 wide, and pixels then lie at
    // the same place in both.
    const auto width = static_cast<int>(std::lround(view.Pixels.XMax()));
    const auto height = static_cast<int>(std::lround(view.Pixels.YMax()));
    FitCopy(_opaque, width, height);
    CopyInto(*_opaque, view.Frame, GL_TEXTURE_2D);
    // CopyInto leaves the copying frame bound for drawing, and the see-through things belong in
    // the view's.
    glBindFramebuffer(GL_FRAMEBUFFER, view.Frame);
    Device::Bind(1, _opaque.get());
}

// --- cameras ----------------------------------------------------------------------------------------------------

GpuTarget& Painter::SideFor(int width, int height, int samples) {
    const std::int64_t now = Time::Frame();
    // Targets that nobody has asked for in more than 60 frames go first. One that is used each
    // frame stays, whatever other sizes come and go.
    std::erase_if(_sides, [&](const auto& side) {
        if (now - side->Used <= 60) return false;
        Device::Free(side->Target);
        return true;
    });
    auto side = std::find_if(_sides.begin(), _sides.end(), [&](const auto& known) {
        const GpuTarget& target = known->Target;
        return target.Width == width && target.Height == height && target.Samples == samples;
    });
    if (side == _sides.end()) {
        // Held by pointer, so that a target given out earlier stays where it is when the vector
        // grows.
        side = _sides.insert(_sides.end(), std::make_unique<Side>());
        Device::Fit((*side)->Target, width, height, samples, true);
    }
    (*side)->Used = now;
    return (*side)->Target;
}

// Attaches the texture's largest level to the copying frame and leaves it bound for both reading
// and drawing. The frame holds one texture at a time, so the next TurnTo or CopyInto replaces it.
void Painter::TurnTo(const Texture& texture) {
    const std::uint32_t handle = Device::HandleOf(texture);
    glBindFramebuffer(GL_FRAMEBUFFER, _copyFrame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
}

void Painter::CopyInto(RenderTexture& texture, std::uint32_t frame, std::uint32_t face) {
    const std::uint32_t handle = Device::HandleOf(texture);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _copyFrame);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, face, handle, 0);
    // Also joins the samples of a multisampled frame, for which both areas must be equal; this is
    // why scaling is left to a second copy.
    glBlitFramebuffer(0, 0, texture.Width(), texture.Height(), 0, 0, texture.Width(), texture.Height(),
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

namespace {

// A share of {0.5, 0, 0.5, 1} in 1920 by 1080 is {960, 0, 960, 1080}.
Rect Within(const Rect& share, Vec2 size) {
    return {share.X * size.X, share.Y * size.Y, share.Width * size.X, share.Height * size.Y};
}

} // namespace

void Painter::DrawIntoTexture(const Camera& camera) {
    RenderTexture& texture = *camera.Target;
    // A texture that wants 8 samples gets 4 where the platform has no more. The inner max keeps
    // the upper limit from falling below 1, which clamp does not allow.
    const int samples = std::clamp(texture.Format().Samples, 1, std::max(Platform::Current().MostSamples, 1));
    const GpuTarget& side = SideFor(texture.Width(), texture.Height(), samples);
    const Node& eye = camera.Owner();
    DrawView(
        {eye.Position(), eye.Rotation(), camera.Projection(), Within(camera.Viewport, SizeOf(texture)), side.Frame},
        camera);
    if (camera.Edges == Camera::Antialiasing::None) {
        CopyInto(texture, side.Frame, GL_TEXTURE_2D);
    } else {
        // The samples are joined on the way into the smoother's picture, and Smooth then writes
        // the result into the texture.
        CopyInto(_edges.Given(texture), side.Frame, GL_TEXTURE_2D);
        _edges.Smooth(texture, camera.Edges);
    }
    MakeMipmaps(texture);
}

void Painter::ListCameras() {
    _cameras.clear();
    const auto isBefore = [](const Camera* a, const Camera* b) {
        // Cameras with a texture come first, so that the others can show their pictures in the
        // same frame. Within each kind the lower Depth is drawn earlier.
        return !a->Target != !b->Target ? a->Target != nullptr : a->Depth < b->Depth;
    };
    // Each is inserted behind its equals, so cameras of the same Depth keep the order in which
    // they were switched on.
    for (Camera* camera : ActiveCameras())
        if (!camera->IsDestroyed())
            _cameras.insert(std::upper_bound(_cameras.begin(), _cameras.end(), camera, isBefore), camera);
}

void Painter::DrawCameras() {
    _frameBegan = SteadySeconds();
    // No camera is patient until its turn comes, and the first new thing of the frame is still
    // free.
    IsIncomplete = _hasDrawnNew = _isPatient = false;
    _edges.Rest();
    ListCameras();
    const Pipeline& pipeline = Pipeline::Current();
    const Vec2 size = Screen::Size() * std::clamp(pipeline.RenderScale, 0.1f, 2.0f);
    const int width = std::max(static_cast<int>(std::lround(size.X)), 1);
    const int height = std::max(static_cast<int>(std::lround(size.Y)), 1);
    // Several samples are worth their cost only if a camera that draws to the screen wants them;
    // those with a texture have targets of their own.
    const bool smooths = std::any_of(_cameras.begin(), _cameras.end(),
                                     [](const Camera* camera) { return !camera->Target && camera->Smooths; });
    Device::Fit(_scene, width, height, smooths ? pipeline.SampleCount : 1, true);
    Device::Fit(_screen, Screen::Width(), Screen::Height(), 1, false);
    glBindFramebuffer(GL_FRAMEBUFFER, _scene.Frame);
    Clear(Color::Black, true);

    const Vec2 whole{static_cast<float>(width), static_cast<float>(height)};
    // The list holds references that turn empty, because what is called on Drawing may destroy a
    // camera or switch it off. Hence the second look after Raise.
    for (const Ref<Camera>& camera : _cameras) {
        if (camera) Camera::Drawing().Raise(*camera);
        if (!camera || !camera->IsActive()) continue;
        Guarded("Drawing", [&] {
            const Node& eye = camera->Owner();
            if (camera->Target) return DrawIntoTexture(*camera);
            // Nobody sees the screen, but pictures in textures have been drawn above all the same.
            if (IsUnseen) return;
            // Patience is for the screen, which is drawn again in the next frame. A camera with a
            // texture waits for everything it needs.
            _isPatient = Graphics::PatienceForNew > 0.0;
            DrawView(
                {eye.Position(), eye.Rotation(), camera->Projection(), Within(camera->Viewport, whole), _scene.Frame},
                *camera);
        });
        // Stands outside the guarded part, so that it is reset even if drawing was broken off.
        _isPatient = false;
    }

    if (!IsUnseen) FillScreen();
}

void Painter::FillScreen() {
    const auto copy = [this](std::uint32_t frame, GLenum filter) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _screen.Frame);
        glBlitFramebuffer(0, 0, _scene.Width, _scene.Height, 0, 0, _screen.Width, _screen.Height, GL_COLOR_BUFFER_BIT,
                          filter);
    };
    // At equal sizes one copy joins the samples and fills the screen at once.
    if (_scene.Width == _screen.Width && _scene.Height == _screen.Height) return copy(_scene.Frame, GL_NEAREST);
    // Samples are joined at the picture's own size; only then can it be enlarged.
    FitCopy(_scaled, _scene.Width, _scene.Height);
    // Without them, each step of an edge would grow to several pixels. A processor can afford no more than this.
    const bool hasSteps = _scene.Samples == 1 && Platform::Current().DrawsInSoftware;
    CopyInto(hasSteps ? _edges.Given(*_scaled) : *_scaled, _scene.Frame, GL_TEXTURE_2D);
    // Smoothing goes on at the small size, before the last copy stretches the picture.
    if (hasSteps) _edges.Smooth(*_scaled, Camera::Antialiasing::Rough);
    TurnTo(*_scaled);
    copy(_copyFrame, GL_LINEAR);
}

void Painter::Draw(const Camera& camera) {
    if (!camera.Target) throw base::InvalidOperationError("Only a camera with a texture draws by itself");
    Camera::Drawing().Raise(const_cast<Camera&>(camera));
    DrawIntoTexture(camera);
}

void Painter::DrawCube(const Camera& camera, RenderTexture& cube) {
    for (int side = 0; side < Graphics::CubeSides; ++side) DrawCubeSide(camera, cube, side);
}

void Painter::DrawCubeSide(const Camera& camera, RenderTexture& cube, int side) {
    if (!cube.Format().Cube) throw base::ArgumentError("Not a cube texture: " + cube.Name);
    // As the card expects each side: upside down, and seen in a mirror.
    struct Face {
        Vec3 Right, Up, Forward;
    };
    static constexpr std::array<Face, Graphics::CubeSides> Faces{{{{0, 0, -1}, {0, -1, 0}, {1, 0, 0}},
                                                                  {{0, 0, 1}, {0, -1, 0}, {-1, 0, 0}},
                                                                  {{1, 0, 0}, {0, 0, 1}, {0, 1, 0}},
                                                                  {{1, 0, 0}, {0, 0, -1}, {0, -1, 0}},
                                                                  {{1, 0, 0}, {0, -1, 0}, {0, 0, 1}},
                                                                  {{-1, 0, 0}, {0, -1, 0}, {0, 0, -1}}}};
    const Face& face = Faces.at(static_cast<std::size_t>(side));
    // The turn gives the direction and the upright, but its right may point against the one the
    // side needs; the lens below makes up for that.
    const Quaternion turn = Quaternion::Look(face.Forward, face.Up);
    Matrix4 lens;
    lens.Cells.fill(0.0f);
    // A turn cannot mirror, so the lens does.
    lens.At(0, 0) = Vec3::Dot(turn * Right, face.Right);
    // A scale of 1 both ways is a field of 90 degrees, so the six sides meet at their edges.
    lens.At(1, 1) = 1.0f;
    // Maps Near to -1 and Far to 1 after the division by distance. With 1 and 3 the two numbers
    // are 2 and -3: distance 1 gives -1 / 1, distance 3 gives 3 / 3.
    lens.At(2, 2) = (camera.Far + camera.Near) / (camera.Far - camera.Near);
    lens.At(2, 3) = -2.0f * camera.Far * camera.Near / (camera.Far - camera.Near);
    lens.At(3, 2) = 1.0f;
    const std::uint32_t frame = SideFor(cube.Width(), cube.Height(), 1).Frame;
    _frameBegan = SteadySeconds();
    // Each side counts as a picture of its own, with its own time and its own first new thing.
    IsIncomplete = _hasDrawnNew = false;
    _isPatient = Graphics::PatienceForNew > 0.0;
    DrawView({camera.Owner().Position(), turn, lens, {0.0f, 0.0f, SizeOf(cube).X, SizeOf(cube).Y}, frame, true},
             camera);
    _isPatient = false;
    // A side that lacks something is not copied, so the cube keeps what it had there.
    if (IsIncomplete) return;
    CopyInto(cube, frame, GL_TEXTURE_CUBE_MAP_POSITIVE_X + static_cast<GLenum>(side));
    // Smaller levels are made after the last side, so the sides should be drawn in rising order.
    if (side == Graphics::CubeSides - 1) MakeMipmaps(cube);
}

// --- flat pictures ----------------------------------------------------------------------------------------------

void Painter::DrawFlat(RenderTexture& target, const Color& clear, const Rect& area,
                       const std::vector<Graphics::Item>& items) {
    // Takes over the list, the stream and the calls, so it must not run in the middle of a view.
    // The edge smoother comes here once DrawView is done.
    _list.Clear();
    _list.Eye = {};
    _stream.Begin();
    ViewBlock block;
    // Maps the area to -1 to 1 both ways. From X = 10 with a width of 20, the scale is 0.1 and the
    // move is -2, so 10 lands on -1 and 30 on 1.
    block.ClipFromEye.At(0, 0) = 2.0f / area.Width;
    block.ClipFromEye.At(0, 3) = -1.0f - 2.0f * area.X / area.Width;
    block.ClipFromEye.At(1, 1) = 2.0f / area.Height;
    block.ClipFromEye.At(1, 3) = -1.0f - 2.0f * area.Y / area.Height;
    // Colours come out as given.
    block.Grade = {1.0f, 0.0f, 1.0f, 0.0f};
    for (const Graphics::Item& given : items) {
        if (!given.Mesh || !given.Material || given.Mesh->Data().SubMeshes.empty()) continue;
        DrawItem item;
        item.Shape = given.Mesh.get();
        item.Look = given.Material.get();
        item.Place = given.Place;
        // Set by hand, as there are no planes to test against. Distances stay 0, so see-through
        // items of one queue number keep the order in which they were given.
        item.Views = 1;
        _list.Items.push_back(item);
    }
    const std::uint32_t globals = PutGlobals();
    _order.Sort(_list, 1, 0, _stream);
    const std::uint32_t view = _stream.Put(&block, sizeof block);
    Upload();
    BindBlock(GlobalsBinding, _blocks, globals, static_cast<std::size_t>(ShaderProgram::Common().BlockSize) * 16);
    BindBlock(ViewBinding, _blocks, view, sizeof block);

    TurnTo(target);
    SetViewport({0.0f, 0.0f, SizeOf(target).X, SizeOf(target).Y});
    // Tells Run as well that this target has no depth.
    glDisable(GL_DEPTH_TEST);
    Clear(clear, true);
    Run(_order.Solid(), false);
    Run(_order.SeeThrough(), false);
    glBindVertexArray(0);
    MakeMipmaps(target);
}

namespace {

void NoteCanvas(const ShaderProgram& program, ShaderProgram::Compiled& compiled, Canvas::Mixing mix,
                const Texture& texture) {
    DrawState state;
    state.Mix = static_cast<std::uint8_t>(mix);
    // Canvases are drawn into _screen, which is made without depth.
    state.Depth = DrawState::DepthUse::None;
    state.Textures[state.TextureCount++] = Device::KindOf(texture);
    if (compiled.HasDrawn(state)) return;
    compiled.Drawn.push_back(state);
    // Noted as variant 0 whichever was used, because Rehearse hands a canvas program on without
    // its variant.
    GraphicsStates::Note(program, 0, state);
}

} // namespace

void Painter::RehearseCanvas(ShaderProgram& program, const DrawState& state) {
    // The screen's target is made by DrawCameras; before that there is nothing to draw into.
    if (!_screen.Frame) return;
    // Grounds have a program of their own.
    std::array<Canvas::Batch, 2> nothing;
    // The second batch stays without a texture and so takes the Plain variant, while the first
    // takes the one that suits its picture.
    nothing[0].Texture = Device::Example(state.Textures[0]);
    for (Canvas::Batch& batch : nothing) {
        batch.Count = 3;
        batch.Mix = static_cast<Canvas::Mixing>(state.Mix);
    }
    // All three corners are the same, so the triangles leave no mark on the screen.
    Draw(program, std::vector<Canvas::Vertex>(3), {0, 1, 2}, nothing);
}

void Painter::Draw(const Canvas& canvas) {
    static ShaderProgram* const program = ShaderProgram::Load("canvas");
    if (program && !canvas.Batches().empty() && !IsUnseen)
        Draw(*program, canvas.Vertices(), canvas.Indices(), canvas.Batches());
}

void Painter::Draw(ShaderProgram& program, const std::vector<Canvas::Vertex>& vertices,
                   const std::vector<std::uint32_t>& indices, std::span<const Canvas::Batch> batches) {
    glBindFramebuffer(GL_FRAMEBUFFER, _screen.Frame);
    const Vec2 size{static_cast<float>(_screen.Width), static_cast<float>(_screen.Height)};
    SetViewport({0.0f, 0.0f, size.X, size.Y});
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    Write(_flat, vertices, indices);
    for (const Canvas::Batch& batch : batches) {
        const Texture& texture = batch.Texture ? *batch.Texture : *Texture::White();
        // Three variants: Linear for pictures that are neither data nor alpha alone, 0 for those
        // that are, and Plain for batches without a picture, which get the white one bound.
        const bool isLinear = batch.Texture && !(Device::KindOf(texture) & (DataTexture | AlphaTexture));
        constexpr std::uint32_t Linear = ShaderProgram::FirstOwn, Plain = Linear << 1;
        ShaderProgram::Compiled& compiled = program.Use(isLinear ? Linear : batch.Texture ? 0 : Plain);
        if (!compiled.Handle) continue;
        glUseProgram(compiled.Handle);
        SetMixing(batch.Mix);
        const std::uint32_t slot = program.Properties.front().Slot;
        Device::Bind(slot, &texture);
        // A sampler on the unit overrules the texture's own settings; 0 gives them back. It stays
        // on the unit until changed, so it is taken off after the loop.
        glBindSampler(slot, texture.Options().Filter == TextureFilter::Smooth ? _flatSampler : 0);
        NoteCanvas(program, compiled, batch.Mix, texture);
        // The third number tells the shader whether there is a mask, so an old _Mask left in the
        // program does no harm.
        glUniform3f(glGetUniformLocation(compiled.Handle, "_Canvas"), size.X, size.Y, batch.Mask ? 1.0f : 0.0f);
        if (batch.Mask) {
            const auto& [to, half, radii] = *batch.Mask;
            // Twelve numbers go over as three vectors: the turn and scale, then the move with the
            // half size, then four radii.
            const float numbers[]{to.A,   to.B,   to.C,     to.D,     to.X,     to.Y,
                                  half.X, half.Y, radii[0], radii[1], radii[2], radii[3]};
            glUniform4fv(glGetUniformLocation(compiled.Handle, "_Mask"), 3, numbers);
        }
        if (batch.Clip) {
            glEnable(GL_SCISSOR_TEST);
            // Canvases count from the top and OpenGL from the bottom: the top 100 of 1080 rows are
            // rows 980 to 1080 here. Edges are rounded as in SetViewport, and a clip turned inside
            // out becomes empty.
            const Rect clip = FlippedY(*batch.Clip, size.Y);
            const auto x = std::lround(clip.X), y = std::lround(clip.Y);
            glScissor(static_cast<GLint>(x), static_cast<GLint>(y),
                      static_cast<GLsizei>(std::max(std::lround(clip.XMax()) - x, 0L)),
                      static_cast<GLsizei>(std::max(std::lround(clip.YMax()) - y, 0L)));
        } else {
            // The batch before may have left its clip on.
            glDisable(GL_SCISSOR_TEST);
        }
        ++Calls;
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.Count), GL_UNSIGNED_INT,
                       IndexAt(std::size_t{batch.From} * 4));
    }
    glBindSampler(program.Properties.front().Slot, 0);
    glDisable(GL_SCISSOR_TEST);
    glBindVertexArray(0);
}

void Painter::Present(int width, int height) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _screen.Frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // Pixels are copied as they are at equal size, and blended when the window differs from
    // _screen.
    const bool isAsLarge = width == _screen.Width && height == _screen.Height;
    glBlitFramebuffer(0, 0, _screen.Width, _screen.Height, 0, 0, width, height, GL_COLOR_BUFFER_BIT,
                      isAsLarge ? GL_NEAREST : GL_LINEAR);
}

Picture Painter::ReadFrame(std::uint32_t frame, int width, int height) const {
    Picture picture(width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    // OpenGL hands over the bottom row first, four bytes for each pixel.
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.Pixels.data());
    return picture;
}

Picture Painter::ReadScreen() {
    // Empty as long as no frame has been drawn and the screen has no target.
    return _screen.Frame ? ReadFrame(_screen.Frame, _screen.Width, _screen.Height) : Picture();
}

Picture Painter::Read(const RenderTexture& texture) {
    // A texture cannot be read directly, so it is attached to the copying frame first.
    TurnTo(texture);
    return ReadFrame(_copyFrame, texture.Width(), texture.Height());
}

} // namespace engine
