#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/platform/Resources.h"

namespace engine {

class Material;
class Mesh;
class Node;

/// A modelled thing as its .glb file holds it, to be placed any number of times.
///
/// The file's x is mirrored and its triangles are turned round. The v of texture channel 0 counts down in the file and
/// up here; the other channels hold measures and stay as they are. Vertex colours reach the shader as the file has
/// them. Each primitive of a mesh is a sub-mesh. A material keeps its name, base colour and picture; the text "shader"
/// among its extras names its shader ("Lit" without it), and numbers and lists of numbers there become its values.
struct Model {
    struct Part {
        std::string Name;
        Vec3 Position{};
        Quaternion Rotation = Quaternion::Identity;
        Vec3 Scale = One;
        /// May be null.
        std::shared_ptr<engine::Mesh> Mesh{};
        std::vector<std::shared_ptr<Material>> Materials{};
        /// An earlier part.
        std::size_t Parent = 0;
        /// Of a skinned mesh: a part for each of its bind poses.
        std::vector<std::size_t> Bones{};
        /// Of a skinned mesh: the room that it takes in any pose, and the part in whose frame that holds.
        Bounds Room{};
        std::size_t RootBone = 0;
    };
    /// The first one is the model itself, named as its file; the others lie below it.
    std::vector<Part> Parts;

    /// Null when there is none, or when the file is damaged.
    static std::shared_ptr<const Model> Load(std::string_view path) { return Resources::Load<const Model>(path); }

    const std::string& Name() const { return Parts.front().Name; }
    /// The first part of that name below the model itself, or null.
    const Part* Find(std::string_view name) const;
    /// A copy that shares meshes and materials; null makes it a root of the scene.
    Node& Place(Node* parent) const;
    /// What all renderers below take up in the world; nothing without any.
    static std::optional<Bounds> Measure(const Node& placed);

    /// For `Resources`; raises `base::FormatError`.
    static Resources::Finish Read(const std::string& path, std::string bytes);
};

} // namespace engine
