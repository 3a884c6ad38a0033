/*
 * Reads the shipped hall, crowd and ball models and measures them against tables and limits
 * written out here. A table row names a model or one of its parts with the box it has to fill, and
 * the name sets do the same for parts and materials. The tests reach the files mainly through the
 * loaders of the HallModels fixture, which throw when a model cannot be read, so a missing file
 * fails the test with its path. Lengths are in metres.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <set>

#include "engine/models/Model.h"
#include "engine/scene/Scene.h"
#include "presentation/venues/MobileArenaArt.h"
#include "presentation/venues/crowd/MobileCrowdPoses.h"
#include "tools/harness/Headless.h"

namespace {

using namespace engine;
using presentation::MobileCrowdPoses;
using Names = std::set<std::string>;

// Both end in a slash, so a model's name is simply appended. They leave out the assets folder and
// the extension, as Model::Load is given them.
const std::string Gym = "BrimvaleArt/Local/", Crowd = "BrimvaleArt/Crowd/";

// clang-format off
const Names GymSurfaces{
    "Local navy", "Local timber", "Local plaster", "Local plaster joint", "Local acoustic shadow", "Local frame",
    "Local window metal", "Local steel", "Local gold", "Local glass", "Local ceramic", "Local leaf", "Local young leaf",
    "Local soil", "Local paper", "Local towel", "Local ball white", "Local backboard", "Local orange", "Local cork",
    "Local cloth", "Local diffuser", "Local halo"};

// Low and High are opposite corners of a box along the axes. The box is that of a whole model when
// Name is a file's, and of a single mesh when it is a part's.
struct Room {
    const char* Name;
    Vec3 Low, High;
};
/// What the gym's layout counts on, to five centimetres.
constexpr Room GymModels[] = {
    {"Shell",           {-11.3f, -0.03f, -30.1f},    {11, 10.7f, 18.5f}},
    {"Windows",         {-11.6f, 0, -30.2f},         {11.3f, 10.7f, 18.6f}},
    {"Doors",           {-9.43f, 0, 18.34f},         {9.43f, 2.37f, 18.55f}},
    {"Acoustics",       {-11.34f, 0, 18.35f},        {11.09f, 10.7f, 18.5f}},
    {"near-wall",       {-11.34f, 0, -29.8f},        {11.09f, 10.7f, -29.52f}},
    {"slat-panel",      {-1.48f, 0, -0.1f},          {1.48f, 8.35f, -0.07f}},
    {"ceiling",         {-11.3f, 9.26f, -30.11f},    {11, 10.7f, 18.61f}},
    {"right-gallery",   {9.31f, 2.86f, -29.95f},     {11, 4.36f, 5.09f}},
    {"storage-alcove",  {10.85f, 0, 7.12f},          {12.8f, 2.35f, 11.68f}},
    {"bleacher-seats",  {-7.46f, 0, 16.39f},         {7.46f, 1.39f, 18.4f}},
    {"left-bleachers",  {-10.95f, 0, -4.78f},        {-8.55f, 2.42f, 8.1f}},
    {"bleacher-rails",  {-6.46f, 1.85f, -17.46f},    {6.46f, 2.42f, -17.42f}},
    {"near-stand-back", {-6.45f, 0, -17.49f},        {6.45f, 1.9f, -17.41f}},
    {"Banners",         {-11.3f, 2.08f, 15.33f},     {8.07f, 5.34f, 18.35f}},
    {"league-banner",   {-2.5f, 2.47f, 18.34f},      {2.5f, 3.57f, 18.35f}},
    {"league-emblem",   {-0.19f, -0.09f, 0},         {0.19f, 0.29f, 0}},
    {"club-flag",       {-0.53f, -0.75f, 0},         {0.53f, 0.75f, 0}},
    {"pennant-rod",     {-0.6f, -0.03f, -0.03f},     {0.6f, 0.07f, 0.03f}},
    {"ball-rack",       {11.73f, 0, 7.68f},          {12.27f, 1.5f, 9.32f}},
    {"equipment-cases", {11.68f, 0.03f, 9.6f},       {12.5f, 0.92f, 11.46f}},
    {"scorer-table",    {9.28f, 0, -1.55f},          {10.02f, 1.1f, 1.25f}},
    {"scoreboard",      {-3.2f, 0, -0.15f},          {3.2f, 1.45f, 0.18f}},
    {"chair",           {-0.24f, -0.01f, -0.21f},    {0.24f, 0.88f, 0.28f}},
    {"ball-cart",       {-0.49f, 0, -0.31f},         {0.49f, 0.91f, 0.31f}},
    {"wall-light",      {-0.09f, -0.27f, -0.13f},    {0.09f, 0.27f, 0}},
    {"flip-score",      {-0.21f, 0, -0.09f},         {0.21f, 0.25f, 0.09f}},
    {"trophy-cabinet",  {-0.19f, 0, -1.2f},          {0.19f, 1.9f, 1.2f}},
    {"notice-board",    {-0.02f, -0.55f, -0.95f},    {0.08f, 0.55f, 0.95f}},
    {"wall-clock",      {-0.34f, -0.34f, -0.02f},    {0.34f, 0.34f, 0.07f}},
    {"water-bottle",    {-0.04f, 0, -0.04f},         {0.04f, 0.24f, 0.04f}},
    {"bench-towel",     {-0.17f, 0.01f, -0.13f},     {0.17f, 0.1f, 0.13f}},
    {"plant",           {-0.48f, 0, -0.49f},         {0.51f, 1.4f, 0.52f}},
    {"waste-bin",       {-0.2f, 0, -0.2f},           {0.2f, 0.62f, 0.2f}}};

// Model is a file under Gym and Part.Name a mesh within it. One mesh may be listed under two
// models: the league banner has to lie at the same place in its own file and in Banners.
struct NamedPart {
    const char* Model;
    Room Part;
};
/// Parts on which something is written, or at which the loose ball is stopped; to two centimetres.
constexpr NamedPart PlacedParts[] = {
    {"club-flag",      {"Club flag export",         {-0.525f, -0.75f, 0},    {0.525f, 0.75f, 0}}},
    {"league-banner",  {"League banner export",     {-2.5f, 2.47f, 18.35f},  {2.5f, 3.57f, 18.35f}}},
    {"Banners",        {"League banner export",     {-2.5f, 2.47f, 18.35f},  {2.5f, 3.57f, 18.35f}}},
    {"Banners",        {"Motivation banner export", {-8.075f, 3.215f, 18.35f}, {8.075f, 5.345f, 18.35f}}},
    {"scorer-table",   {"Scorer table",             {9.28f, 0, -1.55f},      {10.02f, 0.8175f, 1.25f}}},
    {"bleacher-seats", {"Far bleacher steps",       {-7.46f, 0, 16.4f},      {7.46f, 0.87f, 18.4f}}},
    {"bleacher-seats", {"Far bleacher cushions",    {-7.42f, 0.42f, 16.405f}, {7.42f, 1.38f, 18.32f}}},
    {"left-bleachers", {"Bleacher steps",           {-10.95f, 0, -4.78f},    {-8.55f, 1.35f, 8.1f}}},
    {"left-bleachers", {"Bleacher cushions",        {-10.93f, 0.49f, -4.755f}, {-8.565f, 1.94f, 7.515f}}}};

// Used in two ways: league-banner must have exactly these parts, Banners at least these. Renaming
// a part therefore means changing both models and this set.
const Names LeagueParts{"League banner export", "League banner stitched hem export", "Banner gold rule export"};
const Names BallMarkParts{"Gold volleyball printed disc export", "Gold volleyball printed seam export"};
const Names PennantParts{
    "Motivation banner export", "Motivation banner stitched hem export", "Motivation banner corner fastener export",
    "Pennant gold pointed hem export", "Pennant gold side export", "Pennant gold top export"};
// clang-format on

void ExpectFills(const Bounds& bounds, const Room& room, float tolerance) {
    // Pointers to members let one body compare all three axes. For the Shell's low X of -11.3 a
    // tolerance of 0.05 accepts -11.35 to -11.25. A failed axis does not stop the others from
    // being reported.
    for (const auto axis : {&Vec3::X, &Vec3::Y, &Vec3::Z}) {
        EXPECT_NEAR(bounds.Min().*axis, room.Low.*axis, tolerance) << room.Name;
        EXPECT_NEAR(bounds.Max().*axis, room.High.*axis, tolerance) << room.Name;
    }
}

// Counts triangles wound against their shading normals. It needs one normal for each position and
// index lists whose length is a multiple of three, since it reads both without checking.
int TrianglesAgainstTheirNormals(const MeshData& data) {
    int count = 0;
    for (const auto& corners : data.SubMeshes)
        for (std::size_t i = 0; i < corners.size(); i += 3) {
            const std::uint32_t a = corners[i], b = corners[i + 1], c = corners[i + 2];
            // The cross product of two edges points to the side from which the corners run in
            // order. For (0,0,0), (1,0,0), (0,1,0) it is (0,0,1); swapping the last two corners
            // gives (0,0,-1).
            const Vec3 facing =
                Vec3::Cross(data.Positions[b] - data.Positions[a], data.Positions[c] - data.Positions[a]);
            // With three normals of (0,0,1) the first order gives 3 and the swapped one -3, which
            // is counted. A triangle without area gives 0 and is not.
            count += Vec3::Dot(facing, data.Normals[a] + data.Normals[b] + data.Normals[c]) < 0.0f;
        }
    return count;
}

// Each test gets its own Headless, which exists before the body runs. The loaders are static
// because they need nothing from it by name.
struct HallModels : testing::Test {
    Headless Game;

    /// Those with a mesh.
    static std::vector<Model::Part> PartsOf(const std::string& path) {
        const auto model = Model::Load(path);
        // An exception rather than an assertion, because these helpers return values and gtest's
        // fatal assertions work in void functions alone.
        if (!model) throw std::runtime_error("Cannot read " + path);
        // A copy, so that dropping parts below leaves the loaded model's own list as it was.
        auto parts = model->Parts;
        // After this, callers may dereference a part's Mesh without asking.
        std::erase_if(parts, [](const auto& part) { return !part.Mesh; });
        return parts;
    }
    static Bounds BoundsOf(const std::string& path) {
        // Called for its exception alone: an unreadable file is reported by its path here, before
        // the next line dereferences what Load returns.
        PartsOf(path);
        return Model::Measure(Model::Load(path)->Place(nullptr)).value();
    }
    static Names PartNames(const std::string& path) {
        Names names;
        for (const auto& part : PartsOf(path)) names.insert(part.Name);
        return names;
    }
    // A set, so a material shared by several parts counts once. The ball's test relies on this
    // when it counts colours.
    static Names SurfacesOf(const std::string& path) {
        Names names;
        for (const auto& part : PartsOf(path))
            for (const auto& material : part.Materials) names.insert(material->Name);
        return names;
    }
};

TEST_F(HallModels, EveryFileHasSmallPiecesThatFaceOutwards) {
    int files = 0;
    for (const char* folder : {"Local", "Crowd", "Ball", "Boards", "Courtside", "Hall"})
        for (const auto& file :
             std::filesystem::recursive_directory_iterator(std::string("assets/BrimvaleArt/") + folder)) {
            if (file.path().extension() != ".glb") continue;
            ++files;
            // Turns assets/BrimvaleArt/Ball/BrimvaleBall.glb into BrimvaleArt/Ball/BrimvaleBall,
            // the form in which the loaders take a path.
            for (const auto& part : PartsOf(file.path().lexically_relative("assets").replace_extension())) {
                SCOPED_TRACE(file.path().string() + ": " + part.Name);
                const MeshData& data = part.Mesh->Data();
                // With 65535 vertices the highest index is 65534, which still fits into sixteen
                // bits.
                EXPECT_LE(data.VertexCount(), 65535);
                // Fatal, because the next check looks up normals with the indices of positions.
                ASSERT_EQ(data.Normals.size(), data.Positions.size());
                EXPECT_EQ(TrianglesAgainstTheirNormals(data), 0);
            }
        }
    // At least 61 files must have been seen; otherwise folders that had lost their models would
    // pass without a single check.
    EXPECT_GE(files, 33 + 17 + 11);
}

TEST_F(HallModels, TheArenasModelsHaveLightAndSurfacesThatAreKnown) {
    // The mid grey that marks a surface nobody has given a colour. It goes through Picked first so
    // that it can be compared with a material's Color.
    const Color unknown = Color{0.5f, 0.5f, 0.5f}.Picked();
    for (const char* name :
         {"Boards/BoardModule", "Boards/ScoreboardFrame", "Courtside/ScorersTable", "Courtside/OfficialsChair",
          "Courtside/TeamBench", "Hall/FarWall", "Hall/IdentityFrame", "Hall/Rig"}) {
        SCOPED_TRACE(name);
        Node& hall = Node::Create("Hall");
        // Goes through Place instead of the loaders above, so the materials examined are those the
        // arena ends up with, not those written in the file.
        ASSERT_TRUE(presentation::MobileArenaArt::Place(hall, name, "Piece", {}, 0.0f));
        for (const auto* part : hall.GetAllBelow<MeshRenderer>()) {
            EXPECT_FALSE(part->Mesh->Data().Colors.empty()) << part->Owner().Name;
            for (const auto& material : part->Materials) EXPECT_NE(material->Color(), unknown) << material->Name;
        }
    }
    // The roots made in the loop stay in the scene together until here; clearing them leaves
    // nothing for the next test.
    Scene::Clear();
}

TEST_F(HallModels, TheGymsModelsHaveTheirSizesKnownSurfacesAndLight) {
    for (const Room& room : GymModels) {
        SCOPED_TRACE(room.Name);
        ExpectFills(BoundsOf(Gym + room.Name), room, 0.05f);
        EXPECT_THAT(SurfacesOf(Gym + room.Name), testing::IsSubsetOf(GymSurfaces));
        // One vertex that is neither without red nor fully transparent makes a part lit, and one
        // lit part is enough for the model. Models may thus have parts with no vertex colours at
        // all.
        const auto isLit = [](const Model::Part& part) {
            return std::ranges::any_of(part.Mesh->Data().Colors, [](const Color& c) { return c.R > 0 && c.A > 0; });
        };
        EXPECT_TRUE(std::ranges::any_of(PartsOf(Gym + room.Name), isLit));
    }
}

TEST_F(HallModels, ClothsSeatsAndStepsLieWhereTheGameExpectsThem) {
    for (const auto& [model, room] : PlacedParts) {
        const auto parts = PartsOf(Gym + model);
        const auto part = std::ranges::find(parts, room.Name, &Model::Part::Name);
        // Fatal, since the iterator is dereferenced next. A renamed part ends the test here with
        // its name.
        ASSERT_NE(part, parts.end()) << room.Name;
        // Measured from the mesh's own vertices, whereas BoundsOf measures the model after Place.
        ExpectFills(part->Mesh->Data().ComputeBounds(), room, 0.02f);
    }
}

TEST_F(HallModels, PartsThatALeagueDyesOrTakesDownHaveTheirNames) {
    for (const Names& names : {LeagueParts, BallMarkParts, PennantParts})
        EXPECT_THAT(PartNames(Gym + "Banners"), testing::IsSupersetOf(names));
    EXPECT_EQ(PartNames(Gym + "league-banner"), LeagueParts);
    EXPECT_EQ(PartNames(Gym + "league-emblem"), BallMarkParts);
}

TEST_F(HallModels, WallsAndApronsAreFlatSoThatNoneFillsTheHallWithAnObstacle) {
    int walls = 0, aprons = 0;
    for (const auto& part : PartsOf(Gym + "Shell")) {
        const Vec3 size = part.Mesh->Data().ComputeBounds().Size();
        // Asked first, so an apron whose name also contains "wall" counts as an apron. Aprons must
        // be thin in height, walls in whichever of X and Z is smaller: a wall of 22 by 10 by 0.01
        // passes.
        if (part.Name.starts_with("Timber apron")) {
            ++aprons;
            EXPECT_LT(size.Y, 0.05f) << part.Name;
        } else if (part.Name.find("wall") != std::string::npos) {
            ++walls;
            EXPECT_LT(std::min(size.X, size.Z), 0.05f) << part.Name;
        }
    }
    // The counts keep the loop honest: if the parts were renamed, no branch would be taken and
    // nothing above would fail.
    EXPECT_EQ(aprons, 4);
    EXPECT_GE(walls, 4);
}

TEST_F(HallModels, SupportersAreCheapPeopleOfOneMesh) {
    ASSERT_TRUE(MobileCrowdPoses::Available());
    const Names zones{"Fan shirt", "Fan skin", "Fan hair", "Fan trousers", "Fan shoes"};
    // Checks each pose in its three files: up to 350 triangles in the main folder, 175 in Lod and
    // 90 in Low. The height limits are the same for all three, so a reduced figure may not shrink
    // out of its band.
    const auto check = [&](const auto& names, float lowest, float highest) {
        for (const std::string_view name : names)
            for (const auto& [folder, triangles] :
                 {std::pair{"", 350}, std::pair{"Lod/", 175}, std::pair{"Low/", 90}}) {
                const std::string path = Crowd + folder + std::string(name);
                SCOPED_TRACE(path);
                // Fatal, because the next line takes the first part without asking.
                ASSERT_EQ(PartsOf(path).size(), 1u);
                EXPECT_LE(PartsOf(path)[0].Mesh->Data().TriangleCount(), triangles);
                EXPECT_THAT(SurfacesOf(path), testing::IsSubsetOf(zones));
                // The lowest point may be up to nine centimetres above or below the floor.
                EXPECT_NEAR(BoundsOf(path).Min().Y, 0.0f, 0.09f);
                EXPECT_THAT(BoundsOf(path).Max().Y, testing::AllOf(testing::Gt(lowest), testing::Lt(highest)));
            }
    };
    check(MobileCrowdPoses::Sitting, 1.25f, 1.4f);
    check(MobileCrowdPoses::Cheering, 1.4f, 1.7f);
    check(MobileCrowdPoses::Standing, 1.6f, 2.1f);
    EXPECT_EQ(SurfacesOf(Crowd + "StadiumSeat"), (Names{"Stadium seat", "Painted steel"}));
}

TEST_F(HallModels, ASittersArmsSwingWhole) {
    for (const std::string_view name : MobileCrowdPoses::Sitting)
        for (const bool reduced : {false, true}) {
            // Has to name the same file that Get uses for this flag, as the vertex counts of the
            // two are compared below.
            const std::string path = Crowd + (reduced ? "Lod/" : "") + std::string(name);
            const auto* pose = MobileCrowdPoses::Get(name, reduced);
            ASSERT_TRUE(pose) << path;
            EXPECT_GT(std::count(pose->Arm.begin(), pose->Arm.end(), true), 20) << path;
            // A triangle between an arm and the body would have been given copies of its corners.
            EXPECT_EQ(pose->Vertices.size(), PartsOf(path)[0].Mesh->Data().Positions.size()) << path;
        }
}

TEST_F(HallModels, TheBallIsRoundAndHasThreeColours) {
    const std::string path = "BrimvaleArt/Ball/BrimvaleBall";
    EXPECT_EQ(SurfacesOf(path).size(), 3u);
    // Every vertex lies half a metre from the model's origin, to a millimetre, so the ball is
    // centred there too. The first stray vertex ends the test instead of flooding the report.
    for (const auto& part : PartsOf(path))
        for (const Vec3 at : part.Mesh->Data().Positions) ASSERT_NEAR(at.Length(), 0.5f, 0.001f);
}

} // namespace
