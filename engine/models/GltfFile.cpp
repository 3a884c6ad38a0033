/*
 * Reads a .glb file from memory through the glTF library and hands out its contents as plain
 * numbers and vectors. The library is kept from opening other files and from decoding pictures. An
 * index goes from accessor to buffer view to buffer, and each stage is checked before a byte is
 * read, with `Require` raising the error. Values come out in the file's axes, apart from
 * `PlacementOf`; callers turn the others with `Mirrored`.
 */
#include "engine/models/GltfFile.h"

#include <cstdint>
#include <cstring>
#include <filesystem>
#include <limits>
#include <stdexcept>

namespace engine {

namespace {

/// The library has not checked the place of a picture within a buffer, so that one is left where it is.
bool KeepEncoded(tinygltf::Image* image, int, std::string*, std::string*, int, int, const unsigned char* bytes,
                 int size, void*) {
    // A picture without a buffer view has no other place in the model, so its bytes are copied
    // here. The others are found later by `Encoded`, which checks their range.
    if (image->bufferView < 0) image->image.assign(bytes, bytes + size);
    return true;
}

/// The library would read up to eight bytes past the end of a file whose last chunk is cut short.
bool ChunksFit(std::string_view bytes) {
    constexpr std::size_t FileHeader = 12, ChunkHeader = 8;
    std::size_t at = FileHeader;
    // Looks at no more than two chunks, the JSON and the binary one. A first chunk of 100 bytes
    // ends at 12 + 8 + 100 = 120, so the file must have at least that many. One shorter than its
    // own header fails as well, since `at` begins at 12.
    for (int chunk = 0; chunk < 2 && at + ChunkHeader <= bytes.size(); ++chunk) {
        std::uint32_t length;
        std::memcpy(&length, &bytes[at], sizeof length);
        at += ChunkHeader + length;
    }
    return at <= bytes.size();
}

tinygltf::FsCallbacks NoFiles() {
    tinygltf::FsCallbacks files{};
    // Every question about a file is answered with no, so a model that refers to one outside
    // itself gets nothing from it.
    files.FileExists = [](const std::string&, void*) { return false; };
    files.ExpandFilePath = [](const std::string& path, void*) { return path; };
    files.ReadWholeFile = [](std::vector<unsigned char>*, std::string*, const std::string&, void*) { return false; };
    return files;
}

template <typename T>
float NumberAt(const unsigned char* bytes, bool normalised) {
    T value;
    // Copied rather than read through a pointer, as the number may lie at any address.
    std::memcpy(&value, bytes, sizeof value);
    const auto number = static_cast<float>(value);
    // A signed byte reaches from -128 to 127, and -128 / 127 is a little below -1, hence the
    // limit. An unsigned 255 becomes 1.
    return normalised ? std::max(number / static_cast<float>(std::numeric_limits<T>::max()), -1.0f) : number;
}

float NumberAt(const unsigned char* bytes, const tinygltf::Accessor& accessor) {
    switch (accessor.componentType) {
        case TINYGLTF_COMPONENT_TYPE_BYTE:
            return NumberAt<std::int8_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
            return NumberAt<std::uint8_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_SHORT:
            return NumberAt<std::int16_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
            return NumberAt<std::uint16_t>(bytes, accessor.normalized);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
            // A float holds whole numbers exactly only up to 2^24, so larger ones may be rounded.
            return NumberAt<std::uint32_t>(bytes, false);
        case TINYGLTF_COMPONENT_TYPE_FLOAT:
            return NumberAt<float>(bytes, false);
        default:
            throw base::FormatError("The model file holds numbers of an unknown kind");
    }
}

std::size_t WidthOf(const tinygltf::Accessor& accessor) {
    const int width = tinygltf::GetNumComponentsInType(static_cast<std::uint32_t>(accessor.type));
    // `Vectors` divides by the width and steps by it, so it must not be 0.
    GltfFile::Require(width > 0, "holds elements of an unknown kind");
    return static_cast<std::size_t>(width);
}

// Reads three numbers from `from` on. The caller must have checked that they are there.
Vec3 VectorOf(const std::vector<double>& numbers, std::size_t from = 0) {
    return {static_cast<float>(numbers[from]), static_cast<float>(numbers[from + 1]),
            static_cast<float>(numbers[from + 2])};
}

} // namespace

GltfFile::GltfFile(const std::string& path, std::string_view bytes) : _name(std::filesystem::path(path).stem()) {
    // Must come before the library sees the bytes.
    Require(ChunksFit(bytes), "ends too early");
    tinygltf::TinyGLTF reader;
    reader.SetImageLoader(KeepEncoded, nullptr);
    reader.SetFsCallbacks(NoFiles());
    std::string error, warning;
    try {
        if (reader.LoadBinaryFromMemory(&_content, &error, &warning,
                                        reinterpret_cast<const unsigned char*>(bytes.data()),
                                        static_cast<unsigned>(bytes.size())))
            return;
    } catch (const std::out_of_range&) {
        error = "it has an empty buffer";
    }
    // Reached both when the library reports a failure and when it throws, since success has
    // already returned.
    throw base::FormatError("Not a model file: " + error);
}

std::span<const unsigned char> GltfFile::BytesOf(const tinygltf::BufferView& view) const {
    const std::span<const unsigned char> bytes = At(_content.buffers, view.buffer).data;
    // The length is compared with what is left after the offset, because the sum of the two could
    // wrap around. The first test keeps the subtraction from doing so.
    Require(view.byteOffset <= bytes.size() && view.byteLength <= bytes.size() - view.byteOffset, "ends too early");
    return bytes.subspan(view.byteOffset, view.byteLength);
}

// The view points into this object, or into `image`, and must not outlive it.
std::string_view GltfFile::Encoded(const tinygltf::Image& image) const {
    const auto bytes =
        image.bufferView < 0 ? std::span(image.image) : BytesOf(At(_content.bufferViews, image.bufferView));
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

std::vector<float> GltfFile::Numbers(int index) const {
    const tinygltf::Accessor& accessor = At(_content.accessors, index);
    const tinygltf::BufferView& view = At(_content.bufferViews, accessor.bufferView);
    const auto bytes = BytesOf(view);
    const int signedStride = accessor.ByteStride(view);
    Require(signedStride > 0 && !accessor.sparse.isSparse, "holds numbers in an unknown arrangement");
    // Must come before `count - 1` below, which would wrap around for 0.
    if (accessor.count == 0) return {};

    const auto stride = static_cast<std::size_t>(signedStride), width = WidthOf(accessor);
    const auto size =
        static_cast<std::size_t>(tinygltf::GetComponentSizeInBytes(static_cast<std::uint32_t>(accessor.componentType)));
    const std::size_t start = accessor.byteOffset;
    // Limiting the start and the count first keeps the product below from growing out of range.
    // The last element needs only its own numbers and not a full stride: three elements of three
    // floats, 16 bytes apart, need 2 * 16 + 12 = 44 bytes.
    Require(std::max(start, accessor.count) <= bytes.size() &&
                start + (accessor.count - 1) * stride + width * size <= bytes.size(),
            "ends too early");

    std::vector<float> numbers;
    numbers.reserve(accessor.count * width);
    for (std::size_t element = 0; element < accessor.count; ++element)
        for (std::size_t i = 0; i < width; ++i)
            numbers.push_back(NumberAt(&bytes[start + element * stride + i * size], accessor));
    // Comparisons with NaN are false, so one among the times of a track could slip through a test
    // of their order.
    Require(std::ranges::all_of(numbers, [](float n) { return std::isfinite(n); }), "holds what is not a number");
    return numbers;
}

std::vector<Vec4> GltfFile::Vectors(int accessor, Vec4 missing) const {
    const std::size_t width = WidthOf(At(_content.accessors, accessor));
    const std::vector<float> numbers = Numbers(accessor);
    std::vector<Vec4> vectors;
    vectors.reserve(numbers.size() / width);
    for (std::size_t at = 0; at < numbers.size(); at += width) {
        // The first number is there for every width. With three numbers and a `missing` whose W is
        // 1, the result is (x, y, z, 1).
        const auto number = [&](std::size_t i, float otherwise) { return i < width ? numbers[at + i] : otherwise; };
        vectors.emplace_back(numbers[at], number(1, missing.Y), number(2, missing.Z), number(3, missing.W));
    }
    return vectors;
}

Matrix4 GltfFile::Mirrored(Matrix4 m) {
    // Mirrors X on the way in and on the way out, which flips the first row and the first column.
    // In their shared corner the two signs cancel, so the loop starts at 1.
    for (std::size_t i = 1; i < 4; ++i) {
        m.At(0, i) = -m.At(0, i);
        m.At(i, 0) = -m.At(i, 0);
    }
    return m;
}

GltfFile::Placement GltfFile::PlacementOf(const tinygltf::Node& node) {
    Placement place;
    if (node.matrix.size() == 16) {
        // The matrix lies column after column: the three axes from 0, 4 and 8, the position from
        // 12. The lengths of the axes are the scale.
        const Vec3 up = VectorOf(node.matrix, 4), forward = VectorOf(node.matrix, 8);
        place = {VectorOf(node.matrix, 12),
                 Quaternion::Look(forward, up),
                 {VectorOf(node.matrix).Length(), up.Length(), forward.Length()}};
    }
    if (node.translation.size() == 3) place.Position = VectorOf(node.translation);
    if (node.scale.size() == 3) place.Scale = VectorOf(node.scale);
    if (node.rotation.size() == 4) {
        const Vec3 axis = VectorOf(node.rotation);
        place.Rotation = Quaternion{axis.X, axis.Y, axis.Z, static_cast<float>(node.rotation[3])}.Normalized();
    }
    // Both forms are turned here, once. The scale stays, since a size along an axis does not
    // depend on its direction.
    return {Mirrored(place.Position), Mirrored(place.Rotation), place.Scale};
}

} // namespace engine
