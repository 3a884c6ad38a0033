/*
 * Keeps textures, meshes and frame buffers on the graphics card through OpenGL ES 3. Bind and Use
 * compare the serial and change marks of a thing with the present ones and call Upload when they
 * differ, so after a new context each thing returns when it is next used. Handles to be deleted go
 * through Drop into a locked list, which Sweep empties on the thread that has the context. Open
 * must come first, as a serial of 0 means no device, and textures must be bound through Bind, or
 * its notes no longer match the card.
 */
#include "engine/gpu/Device.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <map>
#include <mutex>

#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/render/Quality.h"

namespace engine {

namespace {

constexpr GLenum MaxAnisotropy = 0x84FE;
// A device has at least 32 for both stages. Of the textures that a program declares, a variant looks at 16 at most.
constexpr std::uint32_t Units = 32, SpareUnit = Units - 1;

// A handle that waits to be deleted. Of is the serial of the device that made it: a new context
// hands out the same small numbers again, so the handle alone could name somebody else's object.
struct Dropped {
    Device::Kind What;
    std::uint32_t Handle;
    std::uint32_t Of;
};

struct DeviceState {
    std::uint32_t Serial = 0;
    std::uint32_t LastSerial = 0;
    bool HasAnisotropy = false;
    /// Target and handle for each unit.
    std::array<std::pair<std::uint32_t, std::uint32_t>, Units> Bound;
    Graphics::Counts Living;
    // Guards Waiting alone. The other fields are read and written without it and belong to the
    // thread that draws.
    std::mutex Lock;
    std::vector<Dropped> Waiting;
};

// Never destroyed, so that a texture or mesh dropped while the program's statics go down still
// finds the list.
DeviceState& TheDevice() {
    static auto& state = *new DeviceState;
    return state;
}

} // namespace

bool Device::Offers(std::string_view name) {
    GLint count = 0;
    glGetIntegerv(GL_NUM_EXTENSIONS, &count);
    for (GLint i = 0; i < count; ++i)
        if (name == reinterpret_cast<const char*>(glGetStringi(GL_EXTENSIONS, static_cast<GLuint>(i)))) return true;
    return false;
}

void Device::Open() {
    DeviceState& state = TheDevice();
    // LastSerial outlives Close, so no serial comes twice and things uploaded before a Close are
    // not mistaken for present ones. The first is 1, which keeps 0 free for "no device".
    state.Serial = ++state.LastSerial;
    state.Living = {};
    // A new context has nothing bound; notes from the old one would make Bind skip calls that are
    // needed.
    state.Bound = {};
    Platform& platform = Platform::Current();
    platform.GraphicsDevice = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    static constexpr std::string_view SoftwareDrivers[] = {"llvmpipe", "softpipe", "swrast", "SwiftShader"};
    platform.DrawsInSoftware = std::any_of(std::begin(SoftwareDrivers), std::end(SoftwareDrivers), [&](auto name) {
        return platform.GraphicsDevice.find(name) != std::string::npos;
    });
    // Drawn in software, a single picture would take a minute with it.
    state.HasAnisotropy = !platform.DrawsInSoftware && Offers("GL_EXT_texture_filter_anisotropic");
    platform.GraphicsInterface = "GLES3";
    glGetIntegerv(GL_MAX_SAMPLES, &platform.MostSamples);
    // Rows are packed without gaps. At the default alignment of 4, a one-channel picture 3 pixels
    // wide would be read as if each row took 4 bytes instead of 3.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
}

void Device::Close() {
    // Before the serial is cleared, since Sweep deletes only what belongs to the current one.
    Sweep();
    TheDevice().Serial = 0;
}

std::uint32_t Device::Serial() { return TheDevice().Serial; }
Graphics::Counts Device::Living() { return TheDevice().Living; }
void Device::Count(int Graphics::Counts::*what, int change) { TheDevice().Living.*what += change; }

// Makes no graphics call, only a note under the lock, which is why any thread may call it. A
// handle of 0 was never made and is ignored.
void Device::Drop(Kind kind, std::uint32_t handle, std::uint32_t device) {
    if (!handle) return;
    DeviceState& state = TheDevice();
    const std::lock_guard guard(state.Lock);
    state.Waiting.push_back({kind, handle, device});
}

// Deletes the record at once, while its three handles wait for Sweep under the serial they were
// made with. The mesh must not be used through this pointer afterwards.
void Device::Drop(GpuMesh* mesh) {
    if (!mesh) return;
    Drop(Kind::Array, mesh->Array, mesh->Device);
    Drop(Kind::Buffer, mesh->Vertices, mesh->Device);
    Drop(Kind::Buffer, mesh->Indices, mesh->Device);
    delete mesh;
}

// Takes the whole list under the lock and deletes outside it, so that threads which drop things
// don't wait for the driver. Entries of another device are discarded without a call, and so are
// all entries while the serial is 0, even those noted under 0. The counts in Living need no change
// for them, because Open sets these to zero.
void Device::Sweep() {
    DeviceState& state = TheDevice();
    std::vector<Dropped> waiting;
    {
        const std::lock_guard guard(state.Lock);
        waiting.swap(state.Waiting);
    }
    for (const Dropped& dropped : waiting) {
        // What a lost device held is gone already.
        if (dropped.Of != state.Serial || !state.Serial) continue;
        switch (dropped.What) {
            case Kind::Texture:
                glDeleteTextures(1, &dropped.Handle);
                // Deleting a texture also unbinds it, and its number may be given out again. With
                // the old notes, Bind would take the new texture for one already bound. Clearing
                // all units costs only a few repeated binds.
                state.Bound = {};
                --state.Living.Textures;
                break;
            case Kind::Buffer:
                glDeleteBuffers(1, &dropped.Handle);
                break;
            case Kind::Array:
                glDeleteVertexArrays(1, &dropped.Handle);
                // A mesh is counted by its array and a target by its frame; their buffers and
                // storages are deleted without counting, or one thing would be subtracted several
                // times.
                --state.Living.Meshes;
                break;
            case Kind::Program:
                glDeleteProgram(dropped.Handle);
                --state.Living.Programs;
                break;
            case Kind::Frame:
                glDeleteFramebuffers(1, &dropped.Handle);
                --state.Living.Targets;
                break;
            case Kind::Storage:
                glDeleteRenderbuffers(1, &dropped.Handle);
                break;
        }
    }
}

namespace {

GLenum TargetOf(const Texture& texture) {
    const auto* drawn = dynamic_cast<const RenderTexture*>(&texture);
    return drawn && drawn->Format().Cube ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D;
}

} // namespace

// Remembers one target and handle for each unit and returns early when both match. In that case
// the unit is not made active either, so a caller that goes on to change the texture must activate
// it itself. The unit must be below Units.
void Device::Bind(std::uint32_t unit, std::uint32_t target, std::uint32_t handle) {
    auto& [boundTarget, boundHandle] = TheDevice().Bound[unit];
    if (boundTarget == target && boundHandle == handle) return;
    boundTarget = target;
    boundHandle = handle;
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(target, handle);
}

// A null texture leaves the unit as it was. Upload runs when the texture was last stored on
// another device or when its range of stale rows is not empty; the const is cast away because that
// changes its handle and marks.
void Device::Bind(std::uint32_t unit, const Texture* texture) {
    if (!texture) return;
    auto& own = const_cast<Texture&>(*texture);
    if (own._device != Serial() || own._staleFrom < own._staleTo) Upload(own, unit);
    Bind(unit, own._target, own._handle);
}

std::uint32_t Device::HandleOf(const Texture& texture) {
    Bind(SpareUnit, &texture);
    // Read only after Bind, which may have just created the handle.
    return texture._handle;
}

void Device::ActivateSpareUnit() { glActiveTexture(GL_TEXTURE0 + SpareUnit); }

namespace {

// Counts the sizes down to a single pixel, halving the longer side and rounding down: 300 by 200
// goes 300, 150, 75, 37, 18, 9, 4, 2, 1 and gives 9 levels.
int LevelsOf(int width, int height) {
    int levels = 1;
    for (int size = std::max(width, height); size > 1; size /= 2) ++levels;
    return levels;
}

/// How the bound texture is read between its pixels and beyond its edges.
void SetSampling(GLenum target, const TextureOptions& options) {
    const bool smooth = options.Filter == TextureFilter::Smooth;
    // A processor that may smooth no edges should not mix two sizes of a texture for each pixel either.
    const bool isFrugal = Platform::Current().DrawsInSoftware && Quality::Current().SampleCount < 2;
    const GLint wrap = options.Wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    // The mipmap filters may be chosen only when the texture has its smaller levels; Point ignores
    // them even if they exist.
    glTexParameteri(target, GL_TEXTURE_MIN_FILTER,
                    !smooth            ? GL_NEAREST
                    : !options.Mipmaps ? GL_LINEAR
                    : isFrugal         ? GL_LINEAR_MIPMAP_NEAREST
                                       : GL_LINEAR_MIPMAP_LINEAR);
    glTexParameteri(target, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
    glTexParameteri(target, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(target, GL_TEXTURE_WRAP_T, wrap);
    // Skipped where the driver lacks the extension, as the parameter would then be an error.
    if (smooth && options.Mipmaps && target != GL_TEXTURE_CUBE_MAP && TheDevice().HasAnisotropy)
        glTexParameterf(target, MaxAnisotropy, 8.0f);
}

/// The bound texture, of which only one channel is stored, reads as white with that alpha.
void ReadAsAlpha(GLenum target) {
    for (const GLenum channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B})
        glTexParameteri(target, channel, GL_ONE);
    glTexParameteri(target, GL_TEXTURE_SWIZZLE_A, GL_RED);
}

} // namespace

// Creates the storage when the texture is new to this device, then sends the stale rows. For a new
// one these are all rows; for a known one they are the range that was marked since the last
// upload. Textures that are drawn into get storage and sampling but no pixels.
void Device::Upload(Texture& texture, std::uint32_t unit) {
    const bool isNew = texture._device != Serial();
    const auto* drawn = dynamic_cast<const RenderTexture*>(&texture);
    const GLenum target = texture._target = TargetOf(texture);
    const bool isAlpha = !texture._alpha.empty();
    const TextureOptions& options = texture._options;
    if (isNew) {
        texture._device = Serial();
        glGenTextures(1, &texture._handle);
        ++TheDevice().Living.Textures;
    }
    Bind(unit, target, texture._handle);
    // Bind may have returned early with another unit active, and the calls below change whatever
    // the active unit holds.
    glActiveTexture(GL_TEXTURE0 + unit);
    if (isNew) {
        // Colours are stored as sRGB, so that the card turns them linear when it reads them; data
        // is read as it stands.
        const GLenum stored = isAlpha ? GL_R8 : options.Content == TextureContent::Colors ? GL_SRGB8_ALPHA8 : GL_RGBA8;
        const int levels = options.Mipmaps ? LevelsOf(texture._width, texture._height) : 1;
        // This fixes size, format and number of levels for the life of the handle; later uploads
        // can only replace pixels.
        glTexStorage2D(target, levels, stored, texture._width, texture._height);
        SetSampling(target, options);
        if (isAlpha) ReadAsAlpha(target);
        texture._staleFrom = 0;
        texture._staleTo = texture._height;
        // Pixels that are no longer in memory are fetched again from Source. The storage already
        // has its size, so a picture with other measures is thrown away and nothing is sent.
        if (texture._picture.Pixels.empty() && texture.Source) {
            Guarded(texture.Name, [&] { texture._picture = texture.Source(); });
            const bool fits = texture._picture.Width == texture._width && texture._picture.Height == texture._height;
            if (!fits) texture._picture = {};
        }
    }
    // The range is emptied before the early return below, or a texture without pixels would be
    // uploaded again at every Bind.
    const int from = std::exchange(texture._staleFrom, 0);
    const int rows = std::exchange(texture._staleTo, 0) - from;
    if (drawn || (!isAlpha && texture._picture.Pixels.empty())) return;
    // The first stale pixel: with a width of 64 and stale rows 10 to 14, the upload starts at
    // pixel 640 and sends 4 rows.
    const auto start = static_cast<std::size_t>(from) * static_cast<std::size_t>(texture._width);
    const void* pixels = isAlpha ? static_cast<const void*>(&texture._alpha[start])
                                 : static_cast<const void*>(&texture._picture.Pixels[start]);
    glTexSubImage2D(target, 0, 0, from, texture._width, rows, isAlpha ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    // Only the largest level was written, so the smaller ones are computed again from it.
    if (options.Mipmaps) glGenerateMipmap(target);
    // Assigning a new vector gives the memory back, where clear() would keep its capacity.
    if (texture._forgets) texture._picture.Pixels = std::vector<Color32>();
}

// Builds each kind once and keeps it for the life of the program; after a change of device it is
// uploaded again like other textures. The bits pick size and options: 41 is DataTexture, OddWidth
// and HasLevels, so 3 by 4 pixels of data with mipmaps. CubeTexture is tested before AlphaTexture
// and wins if both are set.
const std::shared_ptr<Texture>& Device::Example(std::uint8_t kind) {
    static auto& examples = *new std::map<std::uint8_t, std::shared_ptr<Texture>>;
    std::shared_ptr<Texture>& example = examples[kind];
    if (example) return example;
    const int width = kind & OddWidth ? 3 : 4, height = kind & OddHeight ? 3 : 4;
    TextureOptions options;
    options.Filter = kind & PointTexture ? TextureFilter::Point : TextureFilter::Smooth;
    options.Wrap = kind & ClampedTexture ? TextureWrap::Clamp : TextureWrap::Repeat;
    options.Content = kind & DataTexture ? TextureContent::Data : TextureContent::Colors;
    options.Mipmaps = kind & HasLevels;
    if (kind & CubeTexture)
        example = std::make_shared<RenderTexture>(
            RenderTexture::Layout{.Width = width, .Height = height, .Cube = true, .Mipmaps = options.Mipmaps});
    else if (kind & AlphaTexture)
        example = std::make_shared<Texture>(width, height, std::span<const std::uint8_t>(), options);
    else
        example = std::make_shared<Texture>(Picture(width, height), options);
    return example;
}

namespace {

/// The arrays of a mesh one after the other in one buffer.
class VertexWriter {
public:
    template <typename T>
    std::size_t Add(const std::vector<T>& list) {
        // A software driver joins arrays that lie closer, and then compiles for the distance between them.
        constexpr std::size_t Apart = 2048;
        // Moves the next start to at least Apart behind the last one. After an array of 1200 bytes
        // at 0 the next begins at 2048, after one of 5000 bytes at 5000.
        if (Platform::Current().DrawsInSoftware && !_bytes.empty())
            _bytes.resize(std::max(_bytes.size(), _last + Apart));
        const std::size_t start = _last = _bytes.size();
        _bytes.resize(start + list.size() * sizeof(T));
        if (!list.empty()) std::memcpy(&_bytes[start], list.data(), list.size() * sizeof(T));
        return start;
    }
    const std::vector<std::uint8_t>& Bytes() const { return _bytes; }

private:
    std::vector<std::uint8_t> _bytes;
    std::size_t _last = 0;
};

// The scale is the same on both sides, so 0 stays exactly 0 and -1 becomes -32767. Values outside
// -1 to 1 are cut off first, since they would not fit in 16 bits.
std::int16_t Signed(float v) { return static_cast<std::int16_t>(std::clamp(v, -1.0f, 1.0f) * 32767.0f); }
// Rounds to the nearest step: 0.5 becomes 32768, and 1 becomes 65535, which the card reads as 1
// again.
std::uint16_t Unsigned(float v) {
    return static_cast<std::uint16_t>(std::lround(std::clamp(v, 0.0f, 1.0f) * 65535.0f));
}

using Shorts = std::array<std::int16_t, 4>;
using Words = std::array<std::uint16_t, 4>;

// Records the buffer bound to GL_ARRAY_BUFFER and the offset in the bound vertex array, so both
// must be bound before. The bytes themselves may follow later. A stride of 0 means the entries lie
// close together.
void AddVertexField(std::uint32_t at, int size, GLenum type, bool normalised, std::size_t start) {
    glEnableVertexAttribArray(at);
    glVertexAttribPointer(at, size, type, normalised, 0, reinterpret_cast<const void*>(start));
}

/// The list has one entry for each vertex.
template <typename T>
bool Holds(const MeshData& data, const std::vector<T>& list) {
    return !list.empty() && list.size() == data.Positions.size();
}

// Normals carry an unused fourth number, which keeps each entry at 8 bytes. A list whose length
// doesn't match the positions is left out, and LayoutOf leaves out its bit by the same test.
void PutDirections(const MeshData& data, VertexWriter& writer) {
    std::vector<Shorts> packed;
    packed.reserve(data.Positions.size());
    if (Holds(data, data.Normals)) {
        for (const Vec3 n : data.Normals) packed.push_back({Signed(n.X), Signed(n.Y), Signed(n.Z), 0});
        AddVertexField(AtNormal, 4, GL_SHORT, true, writer.Add(packed));
    }
    packed.clear();
    if (Holds(data, data.Tangents)) {
        for (const Vec4& t : data.Tangents) packed.push_back({Signed(t.X), Signed(t.Y), Signed(t.Z), Signed(t.W)});
        AddVertexField(AtTangent, 4, GL_SHORT, true, writer.Add(packed));
    }
}

void PutColors(const MeshData& data, VertexWriter& writer) {
    std::vector<Words> colors;
    colors.reserve(data.Colors.size());
    for (const Color& picked : data.Colors) {
        // The card mixes these between vertices without any conversion, so they are made linear
        // here.
        const Color c = picked.Linear();
        colors.push_back({Unsigned(c.R), Unsigned(c.G), Unsigned(c.B), Unsigned(c.A)});
    }
    AddVertexField(AtColor, 4, GL_UNSIGNED_SHORT, true, writer.Add(colors));
}

/// Two numbers are enough for a place in a picture. Where further channels measure something, all four count: of pairs,
/// the card would make (x, y, 0, 1).
void PutUv(const MeshData& data, std::uint16_t layout, VertexWriter& writer) {
    for (std::uint32_t channel = 0; channel < 4; ++channel) {
        const auto& uv = data.Uv[channel];
        if (!Holds(data, uv)) continue;
        const bool isPlace = channel == 0 && !(layout & WideUv0);
        if (!isPlace) {
            AddVertexField(AtUv0 + channel, 4, GL_FLOAT, false, writer.Add(uv));
        } else {
            std::vector<Vec2> flat;
            flat.reserve(uv.size());
            for (const Vec4& v : uv) flat.push_back(v.Xy());
            AddVertexField(AtUv0 + channel, 2, GL_FLOAT, false, writer.Add(flat));
        }
    }
}

/// The four heaviest bones of each vertex.
void PutWeights(const MeshData& data, VertexWriter& writer) {
    const std::size_t count = data.Positions.size();
    // Starts at zero, so a vertex with fewer than four bones fills up with bone 0 at weight 0,
    // which adds nothing.
    std::vector<Words> bones(count), weights(count);
    for (std::size_t v = 0; v < count; ++v) {
        const auto all = data.WeightsOf(static_cast<int>(v));
        for (std::size_t i = 0; i < std::min<std::size_t>(all.size(), 4); ++i) {
            bones[v][i] = static_cast<std::uint16_t>(all[i].Bone);
            weights[v][i] = Unsigned(all[i].Weight);
        }
    }
    glEnableVertexAttribArray(AtBones);
    // The integer form of the call: bone numbers must reach the program as whole numbers, while
    // AddVertexField would hand them over as floats.
    glVertexAttribIPointer(AtBones, 4, GL_UNSIGNED_SHORT, 0, reinterpret_cast<const void*>(writer.Add(bones)));
    AddVertexField(AtWeights, 4, GL_UNSIGNED_SHORT, true, writer.Add(weights));
}

// Joins the triangles of all submeshes into one index buffer and notes where each begins, counted
// in indices and not in bytes: submeshes of 6 and 3 indices give the parts {0, 6} and {6, 3}. The
// mesh's vertex array must be bound, as it keeps the index buffer bound here.
void PutTriangles(const MeshData& data, GpuMesh& gpu) {
    const std::size_t count = data.Positions.size();
    std::vector<std::uint32_t> indices;
    gpu.Parts.clear();
    for (const auto& triangles : data.SubMeshes) {
        gpu.Parts.push_back({static_cast<std::uint32_t>(indices.size()), static_cast<std::uint32_t>(triangles.size())});
        // An index beyond the vertices would make the card read outside the buffer, so it becomes
        // 0.
        for (const std::uint32_t index : triangles) indices.push_back(index < count ? index : 0);
    }
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gpu.Indices);
    // With 65535 vertices the highest index is 65534, which still fits in 16 bits and leaves
    // 0xFFFF unused, the value that marks a restart in indices of this size.
    if (count <= 0xFFFF) {
        const std::vector<std::uint16_t> small(indices.begin(), indices.end());
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(small.size() * 2), small.data(), GL_STATIC_DRAW);
        gpu.IndexType = GL_UNSIGNED_SHORT;
    } else {
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 4), indices.data(),
                     GL_STATIC_DRAW);
        gpu.IndexType = GL_UNSIGNED_INT;
    }
}

bool IsWide(const Vec4& uv) { return uv.Z != 0.0f || uv.W != 0.0f; }

// Describes which arrays the mesh really supplies, by the same tests that decide what is written.
// Positions, normals and a first texture channel give 1 + 2 + 16 = 19. Weights count only when
// WeightStart has one entry more than there are vertices.
std::uint16_t LayoutOf(const MeshData& data) {
    int layout = BitOf(AtPosition);
    if (Holds(data, data.Normals)) layout |= BitOf(AtNormal);
    if (Holds(data, data.Tangents)) layout |= BitOf(AtTangent);
    if (Holds(data, data.Colors)) layout |= BitOf(AtColor);
    for (std::uint32_t channel = 0; channel < 4; ++channel)
        if (Holds(data, data.Uv[channel])) layout |= 1 << (AtUv0 + channel);
    if (std::any_of(data.Uv[0].begin(), data.Uv[0].end(), IsWide)) layout |= WideUv0;
    if (data.WeightStart.size() == data.Positions.size() + 1) layout |= BitOf(AtBones) | BitOf(AtWeights);
    return static_cast<std::uint16_t>(layout);
}

} // namespace

// Uploads when the mesh has no copy on this device or has changed since. The reference stays good
// until the record is dropped, but its contents change with the next upload.
const GpuMesh& Device::Use(const Mesh& mesh) {
    if (!mesh._gpu) mesh._gpu = new GpuMesh;
    GpuMesh& gpu = *mesh._gpu;
    if (gpu.Device != Serial() || gpu.Version != mesh._version) Upload(mesh, gpu);
    return gpu;
}

void Device::Upload(const Mesh& mesh, GpuMesh& gpu) {
    const MeshData& data = mesh._data;
    if (gpu.Device != Serial()) {
        // Handles from a lost device are forgotten without being deleted, since their numbers may
        // already belong to other objects.
        gpu = {};
        gpu.Device = Serial();
        glGenVertexArrays(1, &gpu.Array);
        glGenBuffers(1, &gpu.Vertices);
        glGenBuffers(1, &gpu.Indices);
        ++TheDevice().Living.Meshes;
    }
    gpu.Version = mesh._version;
    glBindVertexArray(gpu.Array);
    // The version before may have had arrays that this one lacks; left enabled, they would read
    // from old offsets in the new buffer.
    for (std::uint32_t at = AtPosition; at <= AtWeights; ++at) glDisableVertexAttribArray(at);
    glBindBuffer(GL_ARRAY_BUFFER, gpu.Vertices);

    VertexWriter writer;
    AddVertexField(AtPosition, 3, GL_FLOAT, false, writer.Add(data.Positions));
    PutDirections(data, writer);
    // Must come before PutUv, which reads WideUv0 from it to choose between two and four numbers.
    gpu.Layout = LayoutOf(data);
    if (gpu.Layout & BitOf(AtColor)) PutColors(data, writer);
    PutUv(data, gpu.Layout, writer);
    if (gpu.Layout & BitOf(AtBones)) PutWeights(data, writer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(writer.Bytes().size()), writer.Bytes().data(),
                 GL_STATIC_DRAW);

    PutTriangles(data, gpu);
    // Unbound, so that an index buffer bound later doesn't replace the one this array keeps.
    glBindVertexArray(0);
}

void Device::Fit(GpuTarget& target, int width, int height, int samples, bool depth) {
    // Limited before the comparison, so that asking for 8 where the card allows 4 finds the
    // existing target with 4 and doesn't rebuild it each time. The inner max keeps the upper limit
    // from falling below 1.
    samples = std::clamp(samples, 1, std::max(Platform::Current().MostSamples, 1));
    if (target.Frame && target.Width == width && target.Height == height && target.Samples == samples) return;
    Free(target);
    target.Width = width;
    target.Height = height;
    target.Samples = samples;
    glGenFramebuffers(1, &target.Frame);
    ++TheDevice().Living.Targets;
    // A rebuilt target stays bound on return, while the early return above binds nothing; callers
    // can't rely on either and must bind the frame themselves.
    glBindFramebuffer(GL_FRAMEBUFFER, target.Frame);
    const auto store = [&](std::uint32_t& handle, GLenum format, GLenum place) {
        glGenRenderbuffers(1, &handle);
        glBindRenderbuffer(GL_RENDERBUFFER, handle);
        if (samples > 1)
            glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
        else
            glRenderbufferStorage(GL_RENDERBUFFER, format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, handle);
    };
    store(target.Color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    if (depth) store(target.Depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
}

// Works on an empty target too, because Drop ignores handles of 0. It sweeps at once, so unlike
// Drop it needs the thread with the context, and it also frees whatever else was waiting.
void Device::Free(GpuTarget& target) {
    const std::uint32_t device = Serial();
    Drop(Kind::Frame, target.Frame, device);
    Drop(Kind::Storage, target.Color, device);
    Drop(Kind::Storage, target.Depth, device);
    target = {};
    Sweep();
}

} // namespace engine
