/*
 * Turns the bytes of a glTF file into a `Model` in two stages. Building an `Assembly` parses the
 * file and reads its meshes into plain data. `Finish` then walks the scene's nodes, makes parts,
 * meshes, materials and textures, and binds the skins last. What the file claims is checked
 * through `GltfFile::Require` and `GltfFile::At` before it is used.
 */
#include <filesystem>
#include <map>

#include "engine/models/GltfFile.h"
#include "engine/models/Model.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

// --- meshes: may be read by a worker ----------------------------------------------------------------------------

/// Empty when the primitive lacks it.
std::vector<Vec4> Attribute(const GltfFile& file, const tinygltf::Primitive& primitive, const std::string& name,
                            Vec4 missing = {}) {
    const auto found = primitive.attributes.find(name);
    if (found == primitive.attributes.end()) return {};
    const auto& accessors = file.Content().accessors;
    // The length is compared with that of the primitive's first attribute. As this holds for each
    // list read here, they all agree with one another, and one vertex number fits them all.
    GltfFile::Require(GltfFile::At(accessors, found->second).count ==
                          GltfFile::At(accessors, primitive.attributes.begin()->second).count,
                      "has lists of vertices that differ in length");
    return file.Vectors(found->second, missing);
}

void ReadWeights(const GltfFile& file, const tinygltf::Primitive& primitive, MeshData& data) {
    const auto bones = Attribute(file, primitive, "JOINTS_0"), weights = Attribute(file, primitive, "WEIGHTS_0");
    // When one of the two lists is missing, the shorter length is 0 and the mesh gets no weights.
    for (std::size_t i = 0; i < std::min(bones.size(), weights.size()); ++i) {
        const auto influence = [](float bone, float weight) {
            // Clamped before the cast, since turning a float beyond the range of int into one is
            // undefined. Whether such a bone exists is checked in `ReadMesh`, once the skin is
            // known.
            return BoneWeight{static_cast<int>(base::Clamp(bone, 0.0f, 65535.0f)), weight};
        };
        const Vec4 b = bones[i], w = weights[i];
        data.AddWeights(std::array{influence(b.X, w.X), influence(b.Y, w.Y), influence(b.Z, w.Z), influence(b.W, w.W)});
    }
}

MeshData::Triangles ReadTriangles(const GltfFile& file, const tinygltf::Primitive& primitive, std::size_t vertices) {
    GltfFile::Require(primitive.mode == TINYGLTF_MODE_TRIANGLES, "holds other shapes than triangles");
    MeshData::Triangles corners;
    // Without a list of indices the vertices form triangles in their own order: 0, 1, 2, then 3,
    // 4, 5.
    if (primitive.indices < 0)
        for (std::uint32_t i = 0; i < vertices; ++i) corners.push_back(i);
    else
        for (const float corner : file.Numbers(primitive.indices)) {
            // Must come before the cast, which is undefined for negative numbers. Later code uses
            // the corners as places in the vertex lists.
            GltfFile::Require(corner >= 0.0f && corner < static_cast<float>(vertices), "names a vertex that it lacks");
            corners.push_back(static_cast<std::uint32_t>(corner));
        }
    // The swap below reads two corners ahead and would run past the end of an unfinished triangle.
    GltfFile::Require(corners.size() % 3 == 0, "ends within a triangle");
    // Mirroring x reverses the sense in which the corners of a triangle run. Swapping two of them
    // reverses it once more: 0, 1, 2 becomes 0, 2, 1.
    for (std::size_t i = 0; i < corners.size(); i += 3) std::swap(corners[i + 1], corners[i + 2]);
    return corners;
}

MeshData ReadPrimitive(const GltfFile& file, const tinygltf::Primitive& primitive) {
    MeshData data;
    for (const Vec4& v : Attribute(file, primitive, "POSITION")) data.Positions.push_back(GltfFile::Mirrored(v.Xyz()));
    GltfFile::Require(!data.Positions.empty(), "holds a mesh without vertices");
    for (const Vec4& v : Attribute(file, primitive, "NORMAL")) data.Normals.push_back(GltfFile::Mirrored(v.Xyz()));
    // W is the sign with which the cross product of normal and tangent gives the third axis.
    // Mirroring both vectors turns that product the other way, so the sign has to change too.
    for (const Vec4& v : Attribute(file, primitive, "TANGENT"))
        data.Tangents.emplace_back(GltfFile::Mirrored(v.Xyz()), -v.W);
    for (const Vec4& v : Attribute(file, primitive, "COLOR_0", {0.0f, 0.0f, 0.0f, 1.0f}))
        data.Colors.push_back(Color{v.X, v.Y, v.Z, v.W}.Picked());
    // A channel that the primitive lacks stays an empty list.
    for (std::size_t channel = 0; channel < data.Uv.size(); ++channel)
        data.Uv[channel] = Attribute(file, primitive, "TEXCOORD_" + std::to_string(channel));
    // Only channel 0 holds places on a picture: a v of 0.25 becomes 0.75.
    for (Vec4& place : data.Uv[0]) place.Y = 1.0f - place.Y;
    ReadWeights(file, primitive, data);
    data.SubMeshes.push_back(ReadTriangles(file, primitive, data.Positions.size()));
    // Comes after the triangles, because normals are computed from them.
    if (data.Normals.empty()) data.ComputeNormals();
    return data;
}

std::vector<Matrix4> ReadBindPoses(const GltfFile& file, const tinygltf::Skin& skin) {
    std::vector<Matrix4> poses(skin.joints.size());
    // The file may leave the matrices out. Each joint then keeps a default pose, so that the list
    // is still as long as the skin's joints.
    if (skin.inverseBindMatrices < 0) return poses;
    const std::vector<float> cells = file.Numbers(skin.inverseBindMatrices);
    // A matrix takes 16 numbers, so a skin of 20 joints needs 320. More are accepted, fewer would
    // make the copy below read past the end.
    GltfFile::Require(cells.size() >= poses.size() * 16, "lacks a bind pose");
    for (std::size_t i = 0; i < poses.size(); ++i) {
        std::copy_n(&cells[i * 16], 16, poses[i].Cells.begin());
        // The vertices were mirrored, so the poses that act on them must be as well.
        poses[i] = GltfFile::Mirrored(poses[i]);
    }
    return poses;
}

/// Which mesh of the file, on which of its skins; -1 for none.
using MeshKey = std::pair<int, int>;

// Joins the primitives of a mesh into one set of vertices and, if it hangs on a skin, adds the
// bind poses and checks the weights against them.
MeshData ReadMesh(const GltfFile& file, MeshKey key) {
    MeshData whole;
    for (const tinygltf::Primitive& primitive : GltfFile::At(file.Content().meshes, key.first).primitives) {
        MeshData piece = ReadPrimitive(file, primitive);
        // Empty sub-meshes go in front, so that the piece's triangles stand at the number of their
        // primitive. The third primitive gets two. Materials are listed in the same order and are
        // matched by that number.
        piece.SubMeshes.insert(piece.SubMeshes.begin(), whole.SubMeshes.size(), {});
        if (whole.SubMeshes.empty())
            whole = std::move(piece);
        else
            whole.Append(piece);
    }
    if (key.second < 0) return whole;
    whole.BindPoses = ReadBindPoses(file, GltfFile::At(file.Content().skins, key.second));
    // The list of starts has an entry for each vertex and one more for the end. It falls short
    // when the weights do not cover all vertices.
    GltfFile::Require(whole.WeightStart.size() == whole.Positions.size() + 1, "has a skin without weights");
    // Called for the check alone: each weight must name a bone that has a bind pose.
    for (const BoneWeight& weight : whole.Weights) GltfFile::At(whole.BindPoses, weight.Bone);
    return whole;
}

// --- parts and materials: on the main thread --------------------------------------------------------------------

/// The lowest part from which both hang.
std::size_t Fork(const Model& model, std::size_t a, std::size_t b) {
    // A parent always has a lower number than its child, so the higher of two parts cannot be
    // above the other and is the one to climb. With 2 as the parent of both 5 and 3, the pair goes
    // from (5, 3) to (2, 3) to (2, 2). At the latest it ends at part 0.
    while (a != b) {
        std::size_t& lower = a > b ? a : b;
        lower = model.Parts[lower].Parent;
    }
    return a;
}

/// What follows one bone alone keeps its shape. Anything else stays within reach of the bone from which all of its own
/// hang.
void MeasureRoom(const Model& model, Model::Part& part) {
    constexpr float Stretch = 1.5f;
    const MeshData& data = part.Mesh->Data();
    const int first = GltfFile::At(data.Weights, 0).Bone;
    std::size_t fork = GltfFile::At(part.Bones, first);
    // Starts at the bone of the first weight and climbs only as far as the other weighted bones
    // demand. Bones of the skin that carry no vertex do not count.
    for (const BoneWeight& weight : data.Weights) fork = Fork(model, fork, GltfFile::At(part.Bones, weight.Bone));
    // The fork may be a part that is no bone of this skin. It then has no bind pose to measure
    // with, and the first weighted bone takes its place.
    const auto listed = std::ranges::find(part.Bones, fork);
    const int anchor = listed != part.Bones.end() ? static_cast<int>(listed - part.Bones.begin()) : first;

    part.RootBone = GltfFile::At(part.Bones, anchor);
    // The bind pose carries the bounds from the frame of the mesh into that of the anchor.
    part.Room = part.Mesh->Bounds().Moved(GltfFile::At(data.BindPoses, anchor));
    // With several bones the limbs may swing to any side, so the box becomes a cube around the
    // anchor. A box with x from -3 to 1, y from 0 to 4 and a flat z reaches 3, 4 and 0, which
    // makes a length of 5, stretched to 7.5.
    if (std::ranges::any_of(data.Weights, [&](const BoneWeight& weight) { return weight.Bone != first; }))
        part.Room = {{}, One * (Stretch * Max(part.Room.Max(), part.Room.Min() * -1.0f).Length())};
}

class Assembly {
public:
    Assembly(const std::string& path, const std::string& bytes)
        : _file(path, bytes), _folder(std::filesystem::path(path).parent_path()) {
        // Bind poses are part of the mesh data, so a mesh is read once for each skin that it is
        // used with. Nodes that share both share the data.
        for (const tinygltf::Node& node : Content().nodes)
            if (const MeshKey key(node.mesh, node.skin); node.mesh >= 0 && !_shapes.contains(key))
                _shapes[key] = ReadMesh(_file, key);
    }

    std::shared_ptr<Model> Finish() {
        _model.Parts.push_back({_file.Name()});
        // A default scene of -1 means that the file names none; the first one is then taken.
        for (const int node : GltfFile::At(Content().scenes, std::max(Content().defaultScene, 0)).nodes) Add(node, 0);
        // Waits until the whole tree is added, because a joint may come after the mesh that hangs
        // on it.
        for (const auto& [node, part] : _parts)
            if (const int skin = GltfFile::At(Content().nodes, node).skin; skin >= 0 && _model.Parts[part].Mesh)
                Bind(_model.Parts[part], skin);
        // Moves the model out, so an assembly can be finished only once.
        return std::make_shared<Model>(std::move(_model));
    }

private:
    const tinygltf::Model& Content() const { return _file.Content(); }

    void Add(int index, std::size_t parent) {
        const tinygltf::Node& node = GltfFile::At(Content().nodes, index);
        const std::size_t own = _model.Parts.size();
        // The insertion fails for a node that has been added before. This also stops a loop among
        // the nodes, which would otherwise recurse without end.
        GltfFile::Require(_parts.emplace(index, own).second, "has a node in two places");
        const GltfFile::Placement place = GltfFile::PlacementOf(node);
        Model::Part part{node.name, place.Position, place.Rotation, place.Scale};
        part.Parent = parent;
        if (node.mesh >= 0) {
            part.Mesh = MeshOf({node.mesh, node.skin});
            for (const auto& primitive : GltfFile::At(Content().meshes, node.mesh).primitives)
                part.Materials.push_back(MaterialOf(primitive.material));
        }
        // The part goes in before its children, at the number noted in `own`. So parents always
        // have lower numbers, on which `Fork` and `Model::Place` rely.
        _model.Parts.push_back(std::move(part));
        for (const int child : node.children) Add(child, own);
    }

    void Bind(Model::Part& part, int skin) const {
        // Keeps the order of the skin's joints: the bone number in a weight counts in this list as
        // well as in the bind poses.
        for (const int joint : GltfFile::At(Content().skins, skin).joints) {
            GltfFile::Require(_parts.contains(joint), "has a bone outside its scene");
            part.Bones.push_back(_parts.at(joint));
        }
        MeasureRoom(_model, part);
    }

    std::shared_ptr<Mesh> MeshOf(MeshKey key) {
        // The first request moves the data out of `_shapes` into a mesh; later ones for the same
        // mesh and skin share it.
        auto& mesh = _meshes[key];
        if (!mesh)
            mesh = std::make_shared<Mesh>(GltfFile::At(Content().meshes, key.first).name, std::move(_shapes[key]));
        return mesh;
    }

    std::shared_ptr<Material> MaterialOf(int index) {
        // Primitives without a material come with -1 and share one default material under that
        // number.
        auto& material = _materials[index];
        if (!material) material = Make(index >= 0 ? GltfFile::At(Content().materials, index) : tinygltf::Material());
        return material;
    }

    std::shared_ptr<Material> Make(const tinygltf::Material& source) {
        const tinygltf::Value& extras = source.extras;
        const std::string shader = extras.Has("shader") ? extras.Get("shader").Get<std::string>() : "Lit";
        auto material = std::make_shared<Material>(Shader::Find(shader), source.name);
        const auto& surface = source.pbrMetallicRoughness;
        const auto channel = [&](int i) { return static_cast<float>(GltfFile::At(surface.baseColorFactor, i)); };
        material->SetColor(Color{channel(0), channel(1), channel(2), channel(3)}.Picked());
        if (const int texture = surface.baseColorTexture.index; texture >= 0)
            material->SetTexture(TextureOf(GltfFile::At(Content().textures, texture).source));
        // The entry "shader" passes through here too, but as a text it is neither number nor list,
        // and `SetValue` leaves it alone.
        for (const std::string& key : extras.Keys()) SetValue(*material, key, extras.Get(key));
        return material;
    }

    static void SetValue(Material& material, const std::string& key, const tinygltf::Value& value) {
        // Short lists are filled up with 0, so [2, 3] becomes (2, 3, 0, 0). Anything after the
        // fourth number is left out.
        const auto number = [&](std::size_t i) {
            return i < value.ArrayLen() ? static_cast<float>(value.Get(static_cast<int>(i)).GetNumberAsDouble()) : 0.0f;
        };
        if (value.IsNumber()) material.Set(key, static_cast<float>(value.GetNumberAsDouble()));
        if (value.IsArray()) material.Set(key, Vec4{number(0), number(1), number(2), number(3)});
    }

    /// A picture beside the file is a resource of its own, which many models may share.
    std::shared_ptr<Texture> TextureOf(int index) {
        const tinygltf::Image& image = GltfFile::At(Content().images, index);
        const std::string_view encoded = _file.Encoded(image);
        if (encoded.empty()) {
            // The path is taken from the model's folder and loses its ending: "../wall.png" beside
            // a model in "models/town" gives "models/wall".
            const std::string path = (_folder / image.uri).replace_extension().lexically_normal();
            // Works on the normalised path, where steps upward remain only at the front:
            // "a/../../b" has become "../b" and is refused.
            GltfFile::Require(!path.starts_with("..") && !path.starts_with('/'), "names a picture outside the game");
            return Resources::Load<Texture>(path);
        }
        // Kept by the number of the image, so a picture that several materials use is decoded
        // once.
        auto& texture = _textures[index];
        if (!texture) {
            texture = std::make_shared<Texture>(Picture::Decode(encoded));
            texture->Name = image.name;
        }
        return texture;
    }

    GltfFile _file;
    std::filesystem::path _folder;
    // Filled by the constructor and used up by `MeshOf`, so that no graphics object is needed
    // while the file is read.
    std::map<MeshKey, MeshData> _shapes;

    Model _model;
    /// By the file's own numbers.
    std::map<int, std::size_t> _parts;
    std::map<MeshKey, std::shared_ptr<Mesh>> _meshes;
    std::map<int, std::shared_ptr<Material>> _materials;
    std::map<int, std::shared_ptr<Texture>> _textures;
};

} // namespace

// The assembly is built at once, while the callable is made, so errors in parsing and in the
// meshes show here. The callable keeps it alive and does the rest when it is called.
Resources::Finish Model::Read(const std::string& path, std::string bytes) {
    return
        [assembly = std::make_shared<Assembly>(path, bytes)]() -> std::shared_ptr<void> { return assembly->Finish(); };
}

} // namespace engine
