/*
 * Builds a small binary glTF file in memory and reads it as a model and as a clip. The JSON text
 * describes views into one block of floats, and the two are packed as chunks behind a header. The
 * tests then follow the data through the mirroring of x, the skinning of a posed model and the
 * refusal of damaged input. Byte offsets in the text must match the order of the floats, so a
 * change to one needs a change to the other.
 */
#include "engine/models/Model.h"

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "engine/models/Clip.h"
#include "tools/harness/Headless.h"

namespace engine {
namespace {

/// A triangle that faces +z, skinned to hips which stand at x = 1 and turn a quarter about y within two seconds.
const std::string Description = R"({"asset":{"version":"2.0"},"scenes":[{"nodes":[0,1]}],
"nodes":[{"name":"pelvis","translation":[1,2,0]},{"name":"Skin","mesh":0,"skin":0}],
"skins":[{"joints":[0],"inverseBindMatrices":4}],
"meshes":[{"primitives":[{"material":0,
  "attributes":{"POSITION":0,"TEXCOORD_0":1,"TEXCOORD_1":1,"JOINTS_0":2,"WEIGHTS_0":3}}]}],
"materials":[{"name":"Cloth","pbrMetallicRoughness":{"baseColorFactor":[0.214,1,0,1]},"extras":{"shader":"Plain"}}],
"textures":[{"source":0}],"images":[{"bufferView":1,"mimeType":"image/png"}],
"animations":[{"samplers":[{"input":5,"output":6}],"channels":[{"sampler":0,"target":{"node":0,"path":"rotation"}}]}],
"buffers":[{"byteLength":260}],"bufferViews":[{"buffer":0,"byteLength":260},
 {"buffer":0,"byteOffset":2000000000,"byteLength":64}],
"accessors":[{"bufferView":0,"componentType":5126,"type":"VEC3","count":3},
 {"bufferView":0,"componentType":5126,"type":"VEC2","count":3,"byteOffset":36},
 {"bufferView":0,"componentType":5126,"type":"VEC4","count":3,"byteOffset":60},
 {"bufferView":0,"componentType":5126,"type":"VEC4","count":3,"byteOffset":108},
 {"bufferView":0,"componentType":5126,"type":"MAT4","count":1,"byteOffset":156},
 {"bufferView":0,"componentType":5126,"type":"SCALAR","count":2,"byteOffset":220},
 {"bufferView":0,"componentType":5126,"type":"VEC4","count":2,"byteOffset":228}]})";

// clang-format off
constexpr float Numbers[65] = {
    1, 2, 0,  2, 2, 0,  1, 3, 0,
    0, 0.25f,  1, 0,  0, 1,
    0, 0, 0, 0,  0, 0, 0, 0,  0, 0, 0, 0,
    1, 0, 0, 0,  1, 0, 0, 0,  1, 0, 0, 0,
    1, 0, 0, 0,  0, 1, 0, 0,  0, 0, 1, 0,  -1, -2, 0, 1,
    0, 2,
    0, 0, 0, 1,  0, 0.70710678f, 0, 0.70710678f};
// clang-format on

std::string File(std::string text) {
    // Takes the first four bytes of the number, which are its low ones on a little-endian machine,
    // the order glTF asks for.
    const auto word = [](std::size_t number) { return std::string(reinterpret_cast<const char*>(&number), 4); };
    // Chunks must end on a multiple of four, and JSON is filled up with spaces: 10 characters
    // become 12.
    text.resize((text.size() + 3) / 4 * 4, ' ');
    const std::string chunks = word(text.size()) + "JSON" + text + word(sizeof Numbers) + std::string("BIN\0", 4) +
                               std::string(reinterpret_cast<const char*>(Numbers), sizeof Numbers);
    // The total length includes the 12 bytes of this header: mark, version and the length itself.
    return "glTF" + word(2) + word(chunks.size() + 12) + chunks;
}

template <typename T>
std::shared_ptr<T> Read(const std::string& bytes) {
    // Reading yields a function that makes the asset; it is called at once here. The cast is
    // unchecked, so T must be the type its own Read makes.
    return std::static_pointer_cast<T>(T::Read("Things/Flag.glb", bytes)());
}

TEST(Model, IsMirroredIntoOurAxesAndStillFacesTheSameWay) {
    Headless program;
    const auto model = Read<Model>(File(Description));
    EXPECT_EQ(model->Name(), "Flag");
    EXPECT_EQ(model->Find("pelvis")->Position, (Vec3{-1.0f, 2.0f, 0.0f}));

    const Model::Part& skin = *model->Find("Skin");
    const MeshData& data = skin.Mesh->Data();
    EXPECT_EQ(data.Positions[1], (Vec3{-2.0f, 2.0f, 0.0f}));
    // The file has no normals. Mirroring x alone would turn the triangle to -z, so the order of
    // its corners has to be reversed as well.
    EXPECT_EQ(data.Normals[0], Forward) << "computed from the order of the corners";
    // Both sets read the same numbers, but the first is flipped, 1 - 0.25 = 0.75, while the second
    // stays as stored.
    EXPECT_EQ(data.Uv[0][0].Y, 0.75f);
    EXPECT_EQ(data.Uv[1][0].Y, 0.25f);
    EXPECT_EQ(skin.Materials[0]->Name, "Cloth");
    EXPECT_EQ(skin.Materials[0]->Shader(), Shader::Find("Plain"));
    // The file gives colours in linear light; 0.214 is about 0.5 in sRGB.
    EXPECT_NEAR(skin.Materials[0]->Color().R, 0.5f, 0.001f);
}

TEST(Model, ItsSkinFollowsItsClipAsInTheFile) {
    Headless program;
    const auto clip = Read<Clip>(File(Description));
    EXPECT_EQ(clip->Length(), 2.0f);
    // The pointer to the model is gone after this line, so the placed nodes must keep alive what
    // they use.
    Node& placed = Read<Model>(File(Description))->Place(nullptr);
    placed.Find("pelvis")->SetLocalRotation(clip->Sample(2.0f, {}).Rotations[HumanBone::Hips]);

    const auto& skin = *placed.GetBelow<SkinnedMeshRenderer>();
    MeshData pose;
    // Corner 1 lies one metre along +x from the hips at (1, 2, 0). The turn brings it to (1, 2,
    // -1), and mirroring to (-1, 2, -1).
    skin.Bake(pose);
    // In the file a quarter turn about y takes +x to -z.
    EXPECT_LT((pose.Positions[1] - Vec3{-1.0f, 2.0f, -1.0f}).Length(), 1e-5f);
    EXPECT_NEAR(skin.Bounds().Min().Z, -1.0f, 1e-5f);
}

TEST(Model, ADamagedFileIsRefused) {
    Headless program;
    // Each pair swaps a sound piece for a faulty one, such as a mesh that does not exist, a node
    // that is its own child, or a matrix whose 64 bytes from 256 overrun the 260. The image lies
    // far outside the buffer from the start, but matters only once a material uses it.
    const std::pair<std::string, std::string> faults[] = {
        {R"("mesh":0)", R"("mesh":7)"},
        {R"("joints":[0])", R"("joints":[])"},
        {R"("nodes":[0,1])", R"("nodes":[1])"},
        {R"("name":"pelvis")", R"("children":[0])"},
        {R"("JOINTS_0":2)", R"("JOINTS_0":3)"},
        {R"("TEXCOORD_0":1)", R"("TEXCOORD_0":5)"},
        {R"("material":0)", R"("indices":5)"},
        {R"("byteOffset":156)", R"("byteOffset":256)"},
        {R"("baseColorFactor":[0.214,1,0,1])", R"("baseColorTexture":{"index":0})"},
    };
    for (const auto& [sound, damaged] : faults) {
        std::string text = Description;
        // If the sound piece is no longer in the text, replace throws out_of_range instead, and
        // the test fails rather than passing unnoticed.
        EXPECT_THROW(Read<Model>(File(text.replace(text.find(sound), sound.size(), damaged))), base::FormatError)
            << damaged;
    }
    const std::string whole = File(Description);
    // 19 bytes is one short of the file header and the first chunk header, 12 + 8.
    for (const std::size_t length : {std::size_t{0}, std::size_t{19}, whole.size() / 2, whole.size() - 1})
        EXPECT_THROW(Read<Model>(whole.substr(0, length)), base::FormatError) << length;

    std::string cut = whole.substr(0, whole.size() - 8);
    const std::size_t shortened = cut.size();
    // Bytes 8 to 11 hold the total length. Correcting them gets the file past a check of the
    // whole, so the chunk's own length must be checked too.
    cut.replace(8, 4, reinterpret_cast<const char*>(&shortened), 4);
    EXPECT_THROW(Read<Model>(cut), base::FormatError) << "only its last chunk still claims the old length";
}

} // namespace
} // namespace engine
