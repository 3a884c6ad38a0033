/*
 * Dresses an athlete in modelled shoes and reads their mesh, first for the marks that tell toe and
 * laces apart, then for the size that different designs give it.
 */
#include <gmock/gmock.h>

#include "presentation/imported_athlete/dressing/ShoeSilhouettes.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using engine::Bounds;
using engine::MeshData;
using engine::Vec3;
using testing::Each;
using testing::Gt;

struct Shoes : testing::Test {
    Headless Program;
    ImportedAthleteLibrary::Ptr Library = ImportedAthleteLibrary::Load();
    ImportedBody Athlete{engine::Node::Create("Athlete"), Library, {}};
    ModelledKit::Worn Kit = ModelledKit::Dress(Athlete);

    const MeshData& Mesh() const { return Kit.Find(ModelledKit::Shoes)->Renderer->Mesh->Data(); }
};

TEST_F(Shoes, KnowToeHeelAndLaces) {
    const MeshData& pair = Mesh();
    ASSERT_EQ(pair.Uv[3].size(), pair.Positions.size());
    std::vector<float> laces;
    for (std::size_t i = 0; i < pair.Positions.size(); ++i) {
        const engine::Vec4& style = pair.Uv[3][i];
        // X near zero marks the toe, which must lie beyond 0.1 in Z. Y is gathered for vertices
        // with a strong blue, the laces.
        if (pair.Colors[i].B > 0.5f) laces.push_back(style.Y);
        EXPECT_TRUE(style.X > 0.01f || pair.Positions[i].Z > 0.1f) << "the toe lies in front";
    }
    EXPECT_THAT(laces.size(), Gt(40u));
    EXPECT_LT(laces.size(), pair.Positions.size() / 2);
    EXPECT_THAT(laces, Each(Gt(0.45f)));
}

TEST_F(Shoes, OfSomeDesignsAreSlimmerOrThicker) {
    const auto size = [&] {
        std::vector<Vec3> right;
        // One shoe is measured alone, since the box around a pair would include the gap between
        // them.
        for (const Vec3& at : Mesh().Positions)
            if (at.X > 0.0f) right.push_back(at);
        return Bounds::Around(right).Size();
    };
    constexpr int Court = 0, Runner = 209, Retro = 207;
    const Vec3 court = size();
    ShoeSilhouettes::Apply(Kit, Runner);
    EXPECT_GT(size().X, 1.1f * court.X);
    // Applied straight after the wider Runner yet compared with Court, so a design must not build
    // on the one before it.
    ShoeSilhouettes::Apply(Kit, Retro);
    EXPECT_LT(size().X, 0.97f * court.X);
    EXPECT_GT(size().Z, court.Z);
    ShoeSilhouettes::Apply(Kit, Court);
    EXPECT_EQ(size(), court);
}

} // namespace
} // namespace presentation
