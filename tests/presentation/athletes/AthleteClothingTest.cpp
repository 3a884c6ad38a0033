/*
 * Dresses the library's athletes and checks the resulting meshes vertex by vertex. The fixture
 * loads the bodies and gathers log lines above Info, BareSkin hands out fresh copies, and OrderFor
 * reads the body's measures from its material. Dress gives a mesh at once, while DressLater queues
 * the work, which PatientWorkers holds back until a test releases it. Drawn sorts the visible
 * vertices by garment, so that hidden skin does not count in the checks.
 */
#include "presentation/imported_athlete/clothing/AthleteClothing.h"

#include <gmock/gmock.h>

#include <deque>
#include <map>
#include <set>

#include "engine/core/Log.h"
#include "engine/core/Tasks.h"
#include "presentation/body/SkinnedFloorSupport.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"
#include "presentation/imported_athlete/clothing/GarmentPatterns.h"
#include "presentation/imported_athlete/dressing/VolleyKit.h"
#include "tools/harness/Headless.h"
#include "tools/strips/Mannequin.h"

namespace presentation {
namespace {

using engine::MeshData;
using engine::Vec3;
using MeshPtr = AthleteClothing::MeshPtr;
using testing::ElementsAre;
using testing::Gt;

/// Workers that wait until they are told.
struct PatientWorkers : engine::Tasks {
    std::deque<std::function<void()>> Waiting;
    StandIn InUse{*this};

    void Start(std::function<void()> work) override { Waiting.push_back(std::move(work)); }
    void Work() {
        // A job is removed only after it has run. Appending to a deque leaves references to its
        // elements valid, so a running job may start another, and the loop then runs that one too.
        for (; !Waiting.empty(); Waiting.pop_front()) Waiting.front()();
    }
};

struct Clothing : testing::Test {
    Headless Program;
    ImportedAthleteLibrary::Ptr Library = ImportedAthleteLibrary::Load();
    std::vector<std::string> Warnings;
    // Declared after Warnings, so the listener is gone before the list it writes to. The library
    // is loaded earlier, so what is logged while loading is not collected.
    base::Subscription Listening = engine::Log::Written().Add([this](const engine::LogLine& line) {
        if (line.Kind != engine::LogKind::Info) Warnings.push_back(line.Text);
    });

    /// Never dressed before.
    static MeshPtr BareSkin(const engine::Model& body) { return body.Find("Body")->Mesh->Copy(); }
    static AthleteClothing::Order OrderFor(const engine::Model& body) {
        const engine::Material& lines = *body.Find("Body")->Materials.front();
        AthleteClothing::Order order;
        // The values are assigned by position, so their order must match the order of the fields
        // in Lines.
        order.Lines = {lines.Float("_Hip"), lines.Float("_Neck"), lines.Float("_Knee"), lines.Float("_Shoulder"),
                       lines.Float("_ShortsLength")};
        return order;
    }
};

/// The vertices that are drawn, by garment.
std::map<float, std::vector<std::uint32_t>> Drawn(const MeshData& mesh) {
    // Triangles share corners, and the set counts each vertex once. A vertex that no triangle of
    // the first submesh uses is not drawn and stays out.
    std::set<std::uint32_t> corners(mesh.SubMeshes.front().begin(), mesh.SubMeshes.front().end());
    std::map<float, std::vector<std::uint32_t>> found;
    // The X of the third UV set holds the garment number, which is compared as an exact float with
    // constants such as AthleteClothing::Shirt.
    for (const std::uint32_t vertex : corners) found[mesh.Uv[2].at(vertex).X].push_back(vertex);
    return found;
}

TEST_F(Clothing, AthletesWearShirtShortsShoesAndKneePadsOverTheirSkin) {
    for (const auto& body : {Library->Model, Library->FemaleModel, Library->StrongModel, Library->FemaleStrongModel}) {
        SCOPED_TRACE(body->Name());
        const AthleteClothing::Order order = OrderFor(*body);
        const MeshPtr dressed = AthleteClothing::Dress(BareSkin(*body), order);
        ASSERT_TRUE(AthleteClothing::IsDressed(dressed.get()));
        const MeshData& mesh = dressed->Data();
        const auto drawn = Drawn(mesh);
        // The lookup with at throws when a garment has no drawn vertex, so a missing piece fails
        // the test as well as a sparse one.
        for (const float garment :
             {AthleteClothing::Shirt, AthleteClothing::Shorts, AthleteClothing::Shoe, AthleteClothing::KneePad})
            EXPECT_THAT(drawn.at(garment).size(), Gt(100u)) << garment;

        for (const std::uint32_t vertex : drawn.at(AthleteClothing::Skin)) {
            const engine::Vec4 place = mesh.Uv[1][vertex];
            // The second UV set holds the place of the vertex in the bind pose. The belly is a
            // strip 0.2 wide, from 0.2 above the hip line up to 1.4: with the hip at 0.95 it would
            // begin at 1.15. Skin near the edges of the shirt is left out of the check.
            const bool onBelly = std::abs(place.X) < 0.1f && place.Y > order.Lines.Hip + 0.2f && place.Y < 1.4f;
            EXPECT_FALSE(onBelly) << "skin under the shirt at " << place.X << ' ' << place.Y;
        }
        for (const auto& [garment, vertices] : drawn)
            for (const std::uint32_t vertex : vertices) {
                // Skin weights have to add up to 1, or the vertex would be scaled towards or away
                // from the origin when the body is posed.
                float sum = 0.0f;
                for (const auto& weight : mesh.WeightsOf(static_cast<int>(vertex))) sum += weight.Weight;
                ASSERT_NEAR(sum, 1.0f, 1e-3f);
                ASSERT_GT(mesh.Positions[vertex].Y, -0.002f) << "a sole in the floor";
            }
    }
}

TEST_F(Clothing, EqualOrdersShareOneMeshAndNoListenerStarvesTheOthers) {
    PatientWorkers workers;
    const MeshPtr body = BareSkin(*Library->Model);
    const auto order = OrderFor(*Library->Model);
    std::vector<MeshPtr> got;
    const auto take = [&](const MeshPtr& mesh) { got.push_back(mesh); };
    // The listener that throws is registered first, so the two after it get their mesh only if its
    // exception is contained.
    EXPECT_FALSE(AthleteClothing::DressLater(body, order, [](const MeshPtr&) { throw std::runtime_error("gone"); }));
    EXPECT_FALSE(AthleteClothing::DressLater(body, order, take));
    EXPECT_FALSE(AthleteClothing::DressLater(body, order, take));
    // Three equal requests make one job, so the body is sewn once for all three.
    EXPECT_EQ(workers.Waiting.size(), 1u);
    // The workers have not run yet, so sewing is still under way; once they have, the same call
    // returns false.
    EXPECT_TRUE(AthleteClothing::FinishSewing(false));
    EXPECT_TRUE(got.empty()) << "nothing is handed out before it is sewn";

    workers.Work();
    EXPECT_FALSE(AthleteClothing::FinishSewing(false));
    ASSERT_EQ(got.size(), 2u);
    EXPECT_TRUE(AthleteClothing::IsDressed(got[0].get()));
    EXPECT_EQ(got[0], got[1]);
    // The finished mesh is now returned directly, and Dress finds the same one, so both ways share
    // what was sewn.
    EXPECT_EQ(AthleteClothing::DressLater(body, order, take), got[0]);
    EXPECT_EQ(AthleteClothing::Dress(body, order), got[0]);

    auto trousers = order;
    // Only the length of the shorts differs from the first order, and that must be enough for a
    // mesh of its own.
    trousers.Lines.ShortsLength = -0.8f;
    EXPECT_NE(AthleteClothing::Dress(body, trousers), got[0]) << "a coach must not lend players his trousers";
}

TEST_F(Clothing, ABodyThatCannotBeDressedStaysBareAndIsToldOnce) {
    const MeshPtr body = BareSkin(*Library->Model);
    // Without bind coordinates no garment can be placed. The body is a copy, so the library's mesh
    // keeps its own.
    body->Edit().Uv[1].clear();
    const auto order = OrderFor(*Library->Model);
    EXPECT_EQ(AthleteClothing::Dress(body, order), body);
    EXPECT_EQ(AthleteClothing::Dress(body, order), body);
    // Two attempts leave exactly one warning, and no other warning may be logged beside it.
    EXPECT_THAT(Warnings, ElementsAre("Athlete clothing skipped: no bind coordinates"));
}

TEST_F(Clothing, SkinBesideAnArmholeIsNotLeftOut) {
    constexpr float Hidden = 0.025f, Row = 0.01f;
    for (const bool female : {false, true}) {
        ImportedBody body(engine::Node::Create("Athlete"), Library, {.Female = female});
        VolleyKit uniform(body);
        uniform.Cut(true);
        AthleteClothing::Order order = OrderFor(female ? *Library->FemaleModel : *Library->Model);
        order.Volley = uniform.Cover();
        // Gives the depth of cover at a point of the body, for an order that includes what the
        // volley uniform covers.
        const auto depth = GarmentPatterns::ModelledCover(order);
        const MeshData& tank = uniform.Garments().Find(VolleyKit::JerseyTank)->Renderer->Mesh->Data();
        // Goes up from just above the armpit to the neck in rows of 0.01. The rows reach 0.01 to
        // both sides and so overlap, which leaves no gap between them.
        for (float height = order.Volley.Armpit + 0.02f; height < order.Lines.Neck; height += Row) {
            // The edge of the tank top is the largest distance from the middle among its vertices
            // in this row. At that point the cover must stay below Hidden, or skin would be
            // missing right beside the cloth.
            float edge = 0.0f;
            for (const engine::Vec4& place : tank.Uv[1])
                if (std::abs(place.Y - height) < Row) edge = std::max(edge, std::abs(place.X));
            EXPECT_LT(depth({edge, height, 0.0f}), Hidden) << "a hole at height " << height;
        }
    }
}

TEST_F(Clothing, TheLowestPointOfAPosedBodyIsKnownWithoutItsWholeSkin) {
    const engine::Model& body = *Library->Model;
    Mannequin athlete(body);
    auto& skin = *athlete.Root().Find("Body")->Get<engine::SkinnedMeshRenderer>();
    for (const bool compact : {false, true}) {
        GraphicsTier::Set("compactSkin", compact ? "1" : "0");
        skin.Mesh = AthleteClothing::Dress(BareSkin(body), OrderFor(body));
        // Built once for each mesh and then asked about 12 poses, so it has to follow the skeleton
        // and cannot keep a result from an earlier pose.
        const SkinnedFloorSupport support(std::array<const engine::SkinnedMeshRenderer*, 1>{&skin});
        for (const auto kind :
             {ImportedMotion::Ready, ImportedMotion::Dive, ImportedMotion::Spike, ImportedMotion::Dig})
            for (const float time : {0.0f, 0.4f, 0.8f}) {
                athlete.Pose(Library->Find(kind)->Clip, time);
                MeshData pose;
                // The reference value comes from baking the full skin and searching the drawn
                // vertices in world space. The support must agree with it to within 4 mm.
                skin.Bake(pose);
                float lowest = 1e9f;
                for (const auto& [garment, vertices] : Drawn(skin.Mesh->Data()))
                    for (const std::uint32_t vertex : vertices)
                        lowest = std::min(lowest, skin.Owner().ToWorld(pose.Positions[vertex]).Y);
                EXPECT_NEAR(support.MinimumY(), lowest, 0.004f) << NameOf(kind) << " at " << time;
            }
    }
    // The setting is static and would outlast this test. A failed EXPECT does not leave the
    // function, so this line is reached after one as well.
    GraphicsTier::Reload();
}

} // namespace
} // namespace presentation
