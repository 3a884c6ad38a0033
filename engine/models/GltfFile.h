#pragma once

// For the engine's own sources: this header brings in the glTF library.

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include <tiny_gltf.h>

#include "base/Errors.h"
#include "engine/core/Math.h"

namespace engine {

/// A .glb file, read with every index and length checked. All that is wrong with it raises `base::FormatError`.
class GltfFile {
public:
    /// Pictures inside it stay encoded; no other file is opened.
    GltfFile(const std::string& path, std::string_view bytes);

    const tinygltf::Model& Content() const { return _content; }
    /// Of the file, without folder and ending.
    const std::string& Name() const { return _name; }

    template <typename T>
    static const T& At(const std::vector<T>& list, int index) {
        Require(index >= 0 && static_cast<std::size_t>(index) < list.size(), "refers to something it does not hold");
        return list[static_cast<std::size_t>(index)];
    }
    static void Require(bool holds, const char* problem) {
        if (!holds) throw base::FormatError(std::string("The model file ") + problem);
    }

    /// All numbers of an accessor, element after element.
    std::vector<float> Numbers(int accessor) const;
    /// Elements of up to four numbers, filled up from `missing`.
    std::vector<Vec4> Vectors(int accessor, Vec4 missing = {}) const;
    /// Empty for a picture in a file of its own.
    std::string_view Encoded(const tinygltf::Image& image) const;

    // From the file's right-handed axes to ours.
    static Vec3 Mirrored(Vec3 v) { return {-v.X, v.Y, v.Z}; }
    static Quaternion Mirrored(Quaternion q) { return {q.X, -q.Y, -q.Z, q.W}; }
    static Matrix4 Mirrored(Matrix4 m);

    struct Placement {
        Vec3 Position{};
        Quaternion Rotation = Quaternion::Identity;
        Vec3 Scale = One;
    };
    /// In our axes.
    static Placement PlacementOf(const tinygltf::Node& node);

private:
    std::span<const unsigned char> BytesOf(const tinygltf::BufferView& view) const;

    tinygltf::Model _content;
    std::string _name;
};

} // namespace engine
