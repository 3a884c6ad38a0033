/*
 * Checks the spectators at three levels: which seats are filled and by whom, how sections and
 * single figures react to match events, and how their meshes are built and split into body and
 * arms. Reactions start with the end of a rally and stop with the phase before the next serve.
 * Presenters are created with a match local to the test, so those tests clear the scene themselves
 * before it goes out of scope.
 */
#include "engine/models/Model.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/venues/crowd/CrowdPresenter.h"
#include "presentation/venues/crowd/FanSectionPresenter.h"
#include "presentation/venues/crowd/MobileCrowdPoses.h"
#include "tests/presentation/athletes/TestMatch.h"
#include "tests/presentation/venues/ArenaFixture.h"

using namespace presentation;
using engine::Color;
using engine::MeshRenderer;
using engine::Vec3;
using gameplay::TeamSide;

namespace {

constexpr Color Kit{0.1f, 0.3f, 0.8f};

struct Stands : ArenaFixture {
    /// A stand of the gym, which has neither steps nor rail.
    FanStands::Section Fill(float width, const FanStands::Rake& rake, TeamSide supports = TeamSide::Near) {
        // Apart from width, side and rake the place is always the same, so differences between two
        // stands come from those alone.
        const FanStands::Place place{"Stand", 2, supports, 7, {}, 0.0f, width};
        return FanStands::Stand(Hall, place, {}, Kit, rake);
    }
};

// A stand is split into several blocks; joining them in order makes two stands comparable as one
// mesh.
engine::MeshData CrowdOf(const engine::Node& stand) {
    engine::MeshData all;
    for (const auto* block : stand.GetAllBelow<MeshRenderer>()) all.Append(block->Mesh->Data());
    return all;
}

} // namespace

TEST_F(Stands, EachSeatAlwaysHasTheSameSupporter) {
    FanStands::Rake rake{.Local = true};
    // This is 0.01 short of the margin of 0.5 plus one seat, so nobody fits.
    EXPECT_EQ(Fill(0.5f + rake.Pitch - 0.01f, rake).Fans, 0);

    const int all = Fill(12.0f, rake).Fans;
    Fill(12.0f, rake);
    const auto children = Hall.Children();
    // Child 0 is the empty stand from the first call; 1 and 2 are the two alike.
    const engine::MeshData once = CrowdOf(*children[1]), again = CrowdOf(*children[2]);
    EXPECT_EQ(once.Positions, again.Positions);
    EXPECT_EQ(once.Colors, again.Colors);

    // -1 and 1 fill one half each and 0 fills both, so the halves must add up with no seat lost or
    // taken twice.
    rake.Half = -1;
    const int left = Fill(12.0f, rake).Fans;
    rake.Half = 1;
    EXPECT_EQ(left + Fill(12.0f, rake).Fans, all);
    rake.Half = 0;
    // In a mixed stand the seats are shared between the two sides. The Near and Far fills must
    // complement each other, again adding up to all.
    rake.Mixed = true;
    const int home = Fill(12.0f, rake).Fans;
    EXPECT_GT(home, 0);
    EXPECT_EQ(home + Fill(12.0f, rake, TeamSide::Far).Fans, all);
}

TEST_F(Stands, TheScorersSupportersCheerUntilTheNextServe) {
    gameplay::MatchSimulation match{TestMatch()};
    auto& fans = FanSectionPresenter::Create(Hall, match, Kit, Color::White);
    EXPECT_EQ(fans.Sections(), 7);
    EXPECT_GT(fans.Supporters(), 1000);
    EXPECT_FALSE(fans.Celebrating());
    const auto paint = [&](const char* stand) {
        return Piece(stand).Find("Supporters")->Get<MeshRenderer>()->Material();
    };

    const auto pass = [&](float seconds) {
        // Advances in small steps, as a running game would, so that the cheer can rise gradually.
        for (float t = 0.0f; t < seconds; t += 0.1f) match.Advance(0.1f);
    };
    gameplay::RallyResult point;
    point.Scorer = TeamSide::Far;
    match.Events().Publish(std::make_shared<gameplay::RallyEndedEvent>(point, ""));
    pass(0.3f);
    EXPECT_FLOAT_EQ(fans.Cheer(TeamSide::Far), 1.0f);
    EXPECT_FLOAT_EQ(fans.Cheer(TeamSide::Near), 0.0f);
    // The presenter knows the cheer after Advance, but the materials are read after a frame has
    // passed the values on.
    Window.App.Frame();
    EXPECT_FLOAT_EQ(paint("Left stand away")->Float("_Cheer"), 1.0f);
    EXPECT_FLOAT_EQ(paint("Left stand home")->Float("_Slump"), 1.0f);
    EXPECT_FLOAT_EQ(paint("Left stand home")->Float("_Flash"), 0.0f);

    match.Events().Publish(std::make_shared<gameplay::PhaseChangedEvent>(gameplay::MatchPhase::PreServe));
    pass(0.4f);
    EXPECT_FALSE(fans.Celebrating());
    match.Events().Publish(std::make_shared<gameplay::MatchEndedEvent>(TeamSide::Near, 25, 20));
    // Six seconds later the winners still cheer at full strength.
    pass(6.0f);
    EXPECT_FLOAT_EQ(fans.Cheer(TeamSide::Near), 1.0f);
    // Must happen while match is alive; the fixture's own clearing comes after this local has been
    // destroyed.
    engine::Scene::Clear();
}

TEST_F(ArenaFixture, ModelledSpectatorsCheerAfterARally) {
    engine::Resources::Add<const engine::Clip>("DownloadedArt/Female_Sitting_Cheering", [] {
        // The hips turn by 90 degrees between the two keys, so any time after the start gives a
        // rotation other than the identity.
        engine::Clip::BoneTrack spine{engine::HumanBone::Hips,
                                      {{0.0f, 60.0f}, {{}, engine::Quaternion::Euler(90.0f, 0.0f, 0.0f)}}};
        return std::make_shared<const engine::Clip>("Cheer", std::vector{spine});
    });
    const auto spectator = [&] { return &engine::Node::Create(CrowdPresenter::CheeringAnchor, &Hall); };
    // The three differ in what the presenter can do with them: without bones a figure can only
    // bob, an inactive one is passed over, and one with a pelvis can play the clip.
    engine::Node *boneless = spectator(), *hidden = spectator(), *person = spectator();
    hidden->SetActive(false);
    const engine::Node& hips = engine::Node::Create("pelvis", person);

    gameplay::MatchSimulation match{TestMatch()};
    const auto& crowd = CrowdPresenter::Create(Hall, match);
    EXPECT_EQ(crowd.AnimatedFigures(), 1);
    EXPECT_EQ(crowd.BobbingFigures(), 1);
    // Figures are gathered when the presenter is created. One that is switched on later stays
    // still, as the check of its height shows.
    hidden->SetActive(true);

    match.Events().Publish(std::make_shared<gameplay::RallyEndedEvent>(gameplay::RallyResult(), ""));
    EXPECT_TRUE(crowd.Reacting());
    match.Advance(0.1f);
    Window.App.Frame();
    EXPECT_GT(boneless->LocalPosition().Y, 0.0f);
    EXPECT_EQ(hidden->LocalPosition().Y, 0.0f);
    EXPECT_NE(hips.LocalRotation(), engine::Quaternion::Identity);

    // The figures return to their places at once, without another Advance or frame.
    match.Events().Publish(std::make_shared<gameplay::PhaseChangedEvent>(gameplay::MatchPhase::PreServe));
    EXPECT_FALSE(crowd.Reacting());
    EXPECT_EQ(boneless->LocalPosition().Y, 0.0f);
    engine::Scene::Clear();
}

TEST(CrowdMesh, CheeringArmsStayAtTheirShouldersWithAndWithoutAScarfNearby) {
    Headless window;
    const auto paint = std::make_shared<engine::Material>(engine::Shader::Find("BrimvaleFan"));
    paint->Set("_Cheer", 1.0f);
    const auto film = [&](bool withScarf) {
        CrowdMesh mesh;
        mesh.Figure({}, 1.0f, Kit, Color::White, Color::White, 0.9f);
        const CrowdMesh::Motion held{.Phase = 0.9f, .IsArm = true, .IsHeld = true, .Lift = 0.4f};
        // The scarf lies 50 behind the figure and leaves no mark in the picture, but it shares the
        // mesh and brings a held motion with another pivot. The figure's arms must not be affected
        // by it.
        if (withScarf) mesh.Cuboid({0.0f, 0.0f, -50.0f}, engine::One, Kit, held);
        auto& figure = Headless::Place(mesh.Finish("Supporter", true), {0.0f, -1.2f, 3.0f}, paint);
        const engine::Picture picture = window.Frame();
        // The next film must show its own figure alone.
        figure.Owner().Destroy();
        return picture;
    };
    const engine::Picture alone = film(false);
    // Compares with a picture filled with the corner's colour. Otherwise two empty pictures would
    // pass the next check.
    EXPECT_NE(alone, engine::Picture(64, 64, alone.At(0, 0)));
    EXPECT_EQ(alone, film(true));
    engine::Scene::Clear();
}

TEST(MobileCrowdPoses, MaterialsTellTheirColours) {
    using Zone = MobileCrowdPoses::Zone;
    // An instance suffix or a number after the dot is ignored, while an unknown word there leads
    // to Other.
    for (const auto& [name, zone] : std::initializer_list<std::pair<const char*, Zone>>{
             {"Fan shirt", Zone::Shirt},
             {"Fan hair (Instance)", Zone::Hair},
             {"Fan skin.012", Zone::Skin},
             {"Fan skin.dark", Zone::Other},
             {"Painted steel", Zone::Shoes},
             {"", Zone::Other},
         })
        EXPECT_EQ(MobileCrowdPoses::ZoneOf(name), zone) << name;
}

TEST(MobileCrowdPoses, ArmsComeOffTheBodyInWholeTriangles) {
    // The top of the head, two points of the trunk and two of a sleeve.
    engine::MeshData data;
    data.Positions = {
        {0.0f, 1.3f, 0.0f}, {0.0f, 0.8f, 0.0f}, {0.0f, 0.6f, 0.1f}, {0.0f, 0.9f, 0.25f}, {0.0f, 0.6f, 0.3f}};
    data.Normals.assign(5, engine::Right);
    // Counting sleeve corners (3 and 4), the first triangle has one and the other two have two
    // each. Two of three make a triangle part of the arm.
    data.SubMeshes = {{0, 1, 3, 1, 3, 4, 2, 3, 4}};
    engine::Model model;
    model.Parts.push_back({"Fan",
                           {5.0f, 0.0f, 0.0f},
                           engine::Quaternion::Identity,
                           engine::One,
                           std::make_shared<engine::Mesh>("Fan", data),
                           {std::make_shared<engine::Material>(nullptr, "Fan shirt")}});

    const auto still = MobileCrowdPoses::Read(model, false);
    EXPECT_EQ(still.Vertices, data.Positions) << "the model's own place does not count";
    EXPECT_EQ(std::count(still.Arm.begin(), still.Arm.end(), true), 0);

    // Corners used on both sides are copied. The body triangle gets 5 as a copy of 3, and the arm
    // triangles get 6 and 7 as copies of 1 and 2, so no triangle stretches between body and arm.
    const auto pose = MobileCrowdPoses::Read(model, true);
    EXPECT_EQ(pose.Triangles, (std::vector<std::uint32_t>{0, 1, 5, 6, 3, 4, 7, 3, 4}));
    EXPECT_EQ(pose.Arm, (std::vector<bool>{false, false, false, true, true, false, true, true}));
    EXPECT_LT(Vec3::Distance(pose.Shoulder[6], {0.0f, 1.0f, 0.19f}), 0.001f);
    EXPECT_EQ(pose.Vertices[5], data.Positions[3]);
}
