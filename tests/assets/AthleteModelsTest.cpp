/*
 * Checks the athlete bodies, faces, hair and kits as they lie in the assets. The tests load a
 * piece, check its parts and skinning, bake it on a shaped Mannequin and compare where the
 * vertices lie with the places stored in texture channel 1. Others study the mesh itself, welding
 * vertices to find openings and separate pieces. Bodies, faces and hair come from the library that
 * the fixture loads anew for each test, while kits and reduced versions are loaded by path.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <map>
#include <numeric>
#include <set>

#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"
#include "tools/harness/Headless.h"
#include "tools/strips/Mannequin.h"

namespace presentation {
namespace {

using namespace engine;
using testing::AllOf;
using testing::Gt;
using testing::Lt;
using Names = std::vector<std::string>;
using Piece = ImportedAthleteContent::Piece;

// The order in these lists counts: ExpectParts compares them with the parts as they follow each
// other in the model.
const Names FaceParts{"Head", "Eyes", "Eyebrows"};
const Names UniformParts{"Kit_Jersey", "Kit_JerseyCap", "Kit_JerseyTank", "Kit_VShorts"};
const Names KitParts{"Kit_Top", "Kit_Shorts", "Kit_Socks", "Kit_Shoes", "Kit_SleeveL", "Kit_SleeveR"};
// Appended to a kit's name to get its four files; WearerOf picks the body from the same ending.
const Names KitEndings{"", "Lod", "Female", "FemaleLod"};

Piece Load(const std::string& path) {
    // An empty Piece means that loading failed. Throwing here names the path, where a test would
    // otherwise run into a null model.
    if (Piece model = Model::Load(path)) return model;
    throw std::runtime_error(path + " is missing or damaged");
}

// Returns a reference into the loaded mesh, so the model has to stay alive for as long as the data
// is used.
const MeshData& MeshOf(const Piece& model, const std::string& part) {
    if (const Model::Part* found = model->Find(part); found && found->Mesh) return found->Mesh->Data();
    throw std::runtime_error(model->Name() + " has no " + part);
}

int Triangles(const Model& model) {
    int sum = 0;
    for (const Model::Part& part : model.Parts) sum += part.Mesh ? part.Mesh->Data().TriangleCount() : 0;
    return sum;
}

// A part names its bones by index into its own model, but Worn looks them up by name in the body
// that wears it. So each name must exist there, and there must be one bone for each bind pose.
void ExpectSkinned(const Model& model, const Model::Part& part, const Model& body) {
    SCOPED_TRACE(part.Name);
    const MeshData& mesh = part.Mesh->Data();
    ASSERT_EQ(part.Bones.size(), mesh.BindPoses.size());
    for (const std::size_t bone : part.Bones) EXPECT_TRUE(body.Find(model.Parts[bone].Name)) << model.Parts[bone].Name;
    ASSERT_EQ(mesh.Colors.size(), mesh.Positions.size());
    for (int vertex = 0; vertex < mesh.VertexCount(); ++vertex) {
        // Weights that do not add up to 1 would pull the vertex toward the origin or push it away
        // once the bones move it.
        float sum = 0.0f;
        for (const BoneWeight& weight : mesh.WeightsOf(vertex)) sum += weight.Weight;
        ASSERT_NEAR(sum, 1.0f, 1e-4f);
        ASSERT_NEAR(mesh.Normals[static_cast<std::size_t>(vertex)].Length(), 1.0f, 1e-3f);
    }
    EXPECT_TRUE(part.Materials.at(0)->Shader());
}

void ExpectParts(const Piece& model, const Names& expected, const Piece& body) {
    SCOPED_TRACE(model->Name());
    Names found;
    for (const Model::Part& part : model->Parts) {
        // Bones are parts as well, but have no mesh and are not listed.
        if (!part.Mesh) continue;
        found.push_back(part.Name);
        ExpectSkinned(*model, part, *body);
    }
    EXPECT_EQ(found, expected);
}

/// Where a part's vertices come to lie on a shaped body. `rebound`: with bind poses taken from the body at rest.
std::vector<Vec3> Worn(const Piece& body, const Piece& model, const std::string& name, bool rebound = false) {
    const Node& atRest = body->Place(nullptr);
    const Mannequin shaped(*body);
    auto& worn = Node::Create("Worn").Add<SkinnedMeshRenderer>();
    // A copy, because rebinding writes into the mesh, and the loaded one belongs to everybody who
    // holds the model.
    worn.Mesh = model->Find(name)->Mesh->Copy();
    for (const std::size_t bone : model->Find(name)->Bones) {
        const std::string& boneName = model->Parts[bone].Name;
        // Bones.size() is the index of the bone about to be added, so this line has to come before
        // emplace_back. Afterwards it would write the bind pose of the next bone.
        if (rebound) worn.Mesh->Edit().BindPoses[worn.Bones.size()] = atRest.Find(boneName)->WorldToLocal();
        worn.Bones.emplace_back(*shaped.Root().Find(boneName));
    }
    MeshData pose;
    worn.Bake(pose);
    return pose.Positions;
}

/// The share of the vertices that lie where their texture channel 1 says.
double ShareInPlace(const std::vector<Vec3>& worn, const MeshData& mesh) {
    // Depth is left out: only X and Y are compared. A mesh without vertices gives 0 / 0, which
    // fails the comparisons made with the result, so an empty part cannot pass.
    double count = 0.0;
    for (std::size_t i = 0; i < worn.size(); ++i)
        count += std::hypot(worn[i].X - mesh.Uv[1].at(i).X, worn[i].Y - mesh.Uv[1].at(i).Y) < 0.002f;
    return count / static_cast<double>(worn.size());
}

/// For each vertex, the first one at its place.
std::vector<std::uint32_t> Welded(const MeshData& mesh) {
    std::map<std::array<long, 3>, std::uint32_t> first;
    std::vector<std::uint32_t> welded;
    for (const Vec3& at : mesh.Positions) {
        // Rounding to 0.0001 lets the copies of a vertex along a seam fall together: 0.1 and
        // 0.10002 both give 1000. emplace leaves an existing entry alone, which keeps the first
        // index.
        const std::array key{std::lround(at.X * 1e4f), std::lround(at.Y * 1e4f), std::lround(at.Z * 1e4f)};
        welded.push_back(first.emplace(key, welded.size()).first->second);
    }
    return welded;
}

std::set<std::uint32_t> OnOpenEdges(const MeshData& mesh) {
    const auto welded = Welded(mesh);
    const auto& corners = mesh.SubMeshes.front();
    std::map<std::pair<std::uint32_t, std::uint32_t>, int> uses;
    // Pairs each corner with the next in its triangle: corner 4 goes to 5, and 5 back to 3. minmax
    // gives an edge the same key from both sides, so an inner edge is counted twice and a border
    // edge once. Without welding, each seam would look like an opening.
    for (std::size_t i = 0; i < corners.size(); ++i)
        ++uses[std::minmax(welded[corners[i]], welded[corners[i - i % 3 + (i + 1) % 3]])];
    std::set<std::uint32_t> open;
    for (const auto& [edge, count] : uses)
        if (count == 1) open.insert({edge.first, edge.second});
    return open;
}

/// The box of each connected piece.
std::vector<Bounds> Islands(const MeshData& mesh) {
    // Each vertex starts out pointing at the first one at its place. That one points at itself,
    // which is where the walk in leaderOf ends.
    auto leader = Welded(mesh);
    const auto leaderOf = [&](std::uint32_t vertex) {
        while (leader[vertex] != vertex) vertex = leader[vertex];
        return vertex;
    };
    const auto& corners = mesh.SubMeshes.front();
    // Joins each corner to the first corner of its triangle, always from leader to leader, so no
    // loop can arise and triangles that share a place end up under one leader.
    for (std::size_t i = 0; i < corners.size(); ++i) leader[leaderOf(corners[i])] = leaderOf(corners[i - i % 3]);
    std::map<std::uint32_t, std::vector<Vec3>> pieces;
    for (const std::uint32_t vertex : corners) pieces[leaderOf(vertex)].push_back(mesh.Positions[vertex]);
    std::vector<Bounds> boxes;
    for (const auto& [_, points] : pieces) boxes.push_back(Bounds::Around(points));
    return boxes;
}

/// The lowest of the widest places in the upper half of a sleeveless shirt.
float ArmpitOf(const MeshData& tank) {
    const auto& places = tank.Uv[1];
    const auto [low, high] = std::ranges::minmax(places, {}, &Vec4::Y);
    // The widest place is sought on the right side, and abs lets the left side qualify too. At a
    // width of 0.2, places farther out than 0.194 are taken, and the lowest of them is the armpit.
    const float widest = std::ranges::max(places, {}, &Vec4::X).X;
    float armpit = high.Y;
    for (const Vec4& place : places)
        if (place.Y > (low.Y + high.Y) / 2 && std::abs(place.X) > widest - 0.006f) armpit = std::min(armpit, place.Y);
    return armpit;
}

struct AthleteModels : testing::Test {
    // Must stay above Library: members are built in this order and destroyed in reverse, so the
    // headless program is there before anything is loaded and goes last.
    Headless Program;
    ImportedAthleteLibrary::Ptr Library = ImportedAthleteLibrary::Load();

    void SetUp() override { ASSERT_TRUE(Library); }

    std::array<Piece, 4> Bodies() const {
        return {Library->Model, Library->StrongModel, Library->FemaleModel, Library->FemaleStrongModel};
    }
    const Piece& WearerOf(const std::string& kitEnding) const {
        // FemaleLod starts with Female too, so full and reduced kits are tried on the same body.
        // The strong builds wear none here.
        return kitEnding.starts_with("Female") ? Library->FemaleModel : Library->Model;
    }
    // Reads a number from the material of the body's skin; the tests compare it with the bones of
    // the shaped body.
    static float Line(const Piece& body, const char* name) { return body->Find("Body")->Materials.at(0)->Float(name); }
};

TEST_F(AthleteModels, BodiesHaveTheirPartsAndReducedOnes) {
    for (const Piece& body : Bodies()) {
        ASSERT_TRUE(body && Rig::Fits(*body));
        ExpectParts(body, {"Body", "Head", "Eyes", "Eyebrows"}, body);
        for (const Model::Part& part : body->Parts) EXPECT_EQ(part.Rotation, Quaternion::Identity) << part.Name;
        EXPECT_EQ(body->Find("Body")->Materials.at(0)->Name, "Team kit");

        const Piece reduced = Load("AthleteLod/" + body->Name() + "Body");
        ExpectParts(reduced, {"Body"}, body);
        // Equal bind poses let the reduced body hang on the same skeleton as the full one.
        EXPECT_EQ(MeshOf(reduced, "Body").BindPoses, MeshOf(body, "Body").BindPoses);
        // Less than a third of the triangles: a body of 9,000 allows at most 2,999.
        EXPECT_LT(Triangles(*reduced) * 3, MeshOf(body, "Body").TriangleCount());
    }
}

TEST_F(AthleteModels, AShapedBodyReachesTwoMetresFortyAndLiesWhereItsChannelAndLinesSay) {
    for (const Piece& body : Bodies()) {
        SCOPED_TRACE(body->Name());
        const Mannequin shaped(*body);
        const auto at = [&](HumanBone bone) { return shaped.Bone(bone).Position(); };
        const Vec3 shoulder = at(HumanBone::RightUpperArm), elbow = at(HumanBone::RightLowerArm);
        // The reach of a straight arm raised overhead: the height of the shoulder plus the lengths
        // of both arm bones, as far as the hand bone.
        EXPECT_NEAR(shoulder.Y + (elbow - shoulder).Length() + (at(HumanBone::RightHand) - elbow).Length(), 2.4f,
                    1e-3f);
        EXPECT_NEAR(Line(body, "_Shoulder"), shoulder.X, 1e-3f);
        EXPECT_NEAR(Line(body, "_Neck"), at(HumanBone::Neck).Y, 1e-3f);
        EXPECT_NEAR(Line(body, "_Hip"), at(HumanBone::RightUpperLeg).Y, 1e-3f);
        EXPECT_NEAR(Line(body, "_Knee"), at(HumanBone::RightLowerLeg).Y, 1e-3f);

        for (const Piece& skin : {body, Load("AthleteLod/" + body->Name() + "Body")}) {
            const auto worn = Worn(body, skin, "Body");
            // Exactly 1.0 means that not one vertex of the skin may stray, in the full body or the
            // reduced one.
            EXPECT_EQ(ShareInPlace(worn, MeshOf(skin, "Body")), 1.0);
            EXPECT_NEAR(Bounds::Around(worn).Min().Y, 0.0f, 0.005f);
        }
        // The eyes have to be centred and in front of the head bone, so a body faces along
        // positive Z. The collar and shoe tests rely on that direction.
        const Vec3 gaze = Bounds::Around(Worn(body, body, "Eyes")).Center - at(HumanBone::Head);
        EXPECT_NEAR(gaze.X, 0.0f, 1e-3f);
        EXPECT_GT(gaze.Z, 0.05f);
    }
}

TEST_F(AthleteModels, FacesAndHairSitOnTheHeadsOfBothBuilds) {
    const auto expectOnHead = [](const Piece& piece, const Names& parts, const Piece& body) {
        ASSERT_TRUE(piece);
        const Piece reduced = Load("AthleteLod/" + piece->Name());
        // Below two thirds of the full piece's triangles: 900 allow at most 599.
        EXPECT_LT(Triangles(*reduced) * 3, Triangles(*piece) * 2) << piece->Name();
        const Vec3 head = Bounds::Around(Worn(body, body, "Head")).Center;
        for (const Piece& version : {piece, reduced}) {
            ExpectParts(version, parts, body);
            // The first name in the list stands for the whole piece: the head of a face, or the
            // hair itself.
            EXPECT_LT((Bounds::Around(Worn(body, version, parts[0])).Center - head).Length(), 0.1f) << piece->Name();
        }
    };
    for (const Piece& body : Bodies()) {
        const bool female = body == Library->FemaleModel || body == Library->FemaleStrongModel;
        const auto& faces = female ? Library->FemaleFaces : Library->Faces;
        const auto& styles = female ? Library->FemaleHairstyles : Library->Hairstyles;
        // Two lists walked in step repeat a pair after their least common multiple: 7 faces and 4
        // styles give 28 pairs, but 4 and 6 only 12.
        EXPECT_GE(std::lcm(faces.size(), styles.size()), 14u) << "two players of a match would look alike";
        for (const Piece& face : faces) expectOnHead(face, FaceParts, body);
        // The name is needed before expectOnHead can check the pointer, so an empty style has to
        // be caught here for the test to fail and not crash.
        for (const Piece& style : styles) expectOnHead(style, {style ? style->Name() : ""}, body);
        if (!female) expectOnHead(Library->Beard, {"Hair_Beard"}, body);
    }
}

TEST_F(AthleteModels, GarmentsThatAreBoundAnewBeforeTheShapingLieWhereTheirChannelSays) {
    for (const std::string& ending : KitEndings)
        for (const auto& [name, parts] : {std::pair{"VolleyKit", UniformParts}, {"AthleteKitMobile", KitParts}}) {
            // Four endings and two kinds make eight kits, each tried on the body of its own build.
            const Piece kit = Load(std::string("AthleteKit/") + name + ending);
            ExpectParts(kit, parts, WearerOf(ending));
            for (const std::string& part : parts) {
                const MeshData& mesh = MeshOf(kit, part);
                EXPECT_EQ(mesh.Uv[0].size(), mesh.Positions.size());
                // Turned-in edges count as lying at the edge.
                EXPECT_GT(ShareInPlace(Worn(WearerOf(ending), kit, part, true), mesh), 0.45) << kit->Name() << part;
            }
        }
}

TEST_F(AthleteModels, TheUniformShowsItsArmpitAndItsCollar) {
    for (const std::string& ending : KitEndings) {
        SCOPED_TRACE(ending);
        const Piece uniform = Load("AthleteKit/VolleyKit" + ending);
        const float neck = Line(WearerOf(ending), "_Neck"), armpit = ArmpitOf(MeshOf(uniform, "Kit_JerseyTank"));
        EXPECT_THAT(neck - armpit, AllOf(Gt(0.12f), Lt(0.2f)));

        for (const char* jersey : {"Kit_Jersey", "Kit_JerseyTank"}) {
            const MeshData& mesh = MeshOf(uniform, jersey);
            std::vector<float> front, back;
            for (const std::uint32_t vertex : OnOpenEdges(mesh)) {
                const Vec4 place = mesh.Uv[1][vertex];
                // Drops the hem and the sides below the armpit as well as the arm openings farther
                // out, so that the collar alone should remain.
                if (place.Y < armpit + 0.04f || std::abs(place.X) > 0.12f) continue;
                EXPECT_NEAR(place.Y, neck, 0.08f) << "an opening beside the collar";
                // Near the middle the edge is split into chest and nape by the sign of Z.
                if (std::abs(place.X) < 0.03f) (mesh.Positions[vertex].Z > 0.0f ? front : back).push_back(place.Y);
            }
            // The comparison needs both lists filled, since the largest or smallest of an empty
            // range is undefined.
            ASSERT_FALSE(front.empty() || back.empty());
            // Even the highest place of the front edge lies below the lowest at the back, so the
            // neckline dips in front.
            EXPECT_LT(std::ranges::max(front), std::ranges::min(back));
        }
    }
}

TEST_F(AthleteModels, SleevesLieOnTheirSidesAndEachShoeStandsOnTheFloorWithALace) {
    for (const std::string& ending : KitEndings) {
        SCOPED_TRACE(ending);
        const Piece kit = Load("AthleteKit/AthleteKitMobile" + ending);
        // If the largest X of the left sleeve is negative, all of it lies on the left; the right
        // one is checked the other way round.
        EXPECT_LT(std::ranges::max(MeshOf(kit, "Kit_SleeveL").Uv[1], {}, &Vec4::X).X, 0.0f);
        EXPECT_GT(std::ranges::min(MeshOf(kit, "Kit_SleeveR").Uv[1], {}, &Vec4::X).X, 0.0f);
        EXPECT_NEAR(Bounds::Around(Worn(WearerOf(ending), kit, "Kit_Shoes", true)).Min().Y, 0.0f, 1e-3f);

        auto pieces = Islands(MeshOf(kit, "Kit_Shoes"));
        // Keeps the pieces at positive X, where one shoe and its lace must be all that is left.
        std::erase_if(pieces, [](const Bounds& box) { return box.Center.X < 0.0f; });
        ASSERT_EQ(pieces.size(), 2u);
        // The lace is told from the shoe by being shorter along Z.
        const auto [lace, shoe] = std::ranges::minmax(pieces, {}, [](const Bounds& box) { return box.Size().Z; });
        // These are shares of the shoe's size, counted from the toe at its largest Z and from the
        // sole. In a shoe 0.3 long and 0.1 high, the lace lies 0.078 to 0.21 behind the toe and
        // 0.045 to 0.086 above the sole.
        EXPECT_GT((shoe.Max().Z - lace.Max().Z) / shoe.Size().Z, 0.26f);
        EXPECT_LT((shoe.Max().Z - lace.Min().Z) / shoe.Size().Z, 0.7f);
        EXPECT_GT((lace.Min().Y - shoe.Min().Y) / shoe.Size().Y, 0.45f);
        EXPECT_LT((lace.Max().Y - shoe.Min().Y) / shoe.Size().Y, 0.86f);
        EXPECT_GT(lace.Size().Z / shoe.Size().Z, 0.2f);
        EXPECT_GT(lace.Size().X / shoe.Size().X, 0.4f);
    }
}

TEST_F(AthleteModels, ThePicturesAreThereAndAllFilesAreSmall) {
    Names pictures{"AthleteKit/VolleyKit_Mask", "AthleteKit/VolleyKit_Normal", "Athlete/T_AthleteHair_Detail",
                   "Athlete/T_AthleteHair_Normal"};
    // Five stems with two endings each join the four above, which makes 14 pictures.
    for (const char* stem : {"top", "short", "sock", "shoe", "sleeve"})
        for (const char* ending : {"_BaseColor", "_Normal"})
            pictures.push_back(std::string("AthleteKit/Kit_") + stem + ending);
    for (const std::string& picture : pictures) EXPECT_TRUE(Resources::Load<Texture>(picture)) << picture;

    std::uintmax_t bytes = 0;
    // The iterator does not enter subfolders, so Faces and Hair are listed by themselves, and
    // Female stands for assets/AthleteFemale. A new folder is not counted until it is added here.
    for (const char* folder : {"", "/Faces", "/Hair", "Female", "Kit", "Lod"})
        for (const auto& entry : std::filesystem::directory_iterator(std::string("assets/Athlete") + folder))
            if (entry.is_regular_file()) bytes += entry.file_size();
    EXPECT_LT(bytes, 7'000'000u);
}

} // namespace
} // namespace presentation
