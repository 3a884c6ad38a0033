/*
 * Checks how a player is dressed: which shader keywords a design number picks, how a name becomes
 * a picture for the shirt, and what a body's garments show once a kit is on. The fixture loads the
 * library for each test, and a Dressed builds one body with its clothes. A test then puts a kit on
 * through the appearance classes or sets it directly. Most tests read the result back from the
 * material of a garment, found by its node's name; the one for numbers renders pictures and counts
 * dark pixels.
 */
#include <gmock/gmock.h>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "engine/render/Light.h"
#include "presentation/imported_athlete/dressing/JerseyName.h"
#include "presentation/imported_athlete/dressing/KitDressing.h"
#include "presentation/imported_athlete/dressing/KitShaderVariant.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using engine::Material;
using engine::Vec4;

TEST(KitShaderVariant, DrawsTheArtworkOfOneCollection) {
    struct Case {
        float Design, Opponent;
        std::string_view Jersey, Shoe;
    };
    // Shirt and shoe are chosen apart from each other: 607 and 608 share a shirt keyword, but only
    // 607 has the matching shoe. An opponent flag of 1 replaces the shirt's keyword and leaves the
    // shoe's, as the row for 601 shows. Design 0 gives no keyword at all.
    const Case cases[] = {
        {0, 0, "", ""},
        {2, 0, "BRIMVALE_KIT_DESIGN", "BRIMVALE_SHOE_DESIGN"},
        {110, 0, "BRIMVALE_KIT_TREND", "BRIMVALE_SHOE_DESIGN"},
        {210, 0, "BRIMVALE_KIT_DESIGN", "BRIMVALE_SHOE_DROP"},
        {607, 0, "BRIMVALE_KIT_SEVEN", "BRIMVALE_SHOE_SEVEN"},
        {608, 0, "BRIMVALE_KIT_SEVEN", "BRIMVALE_SHOE_DESIGN"},
        {705, 0, "BRIMVALE_KIT_CURATED", "BRIMVALE_SHOE_DESIGN"},
        {801, 0, "BRIMVALE_KIT_DESIGN", "BRIMVALE_SHOE_THUNDER"},
        {819, 0, "BRIMVALE_KIT_DESIGN", "BRIMVALE_SHOE_RIVAL"},
        {1102, 0, "BRIMVALE_KIT_HALLOWEEN", "BRIMVALE_SHOE_DESIGN"},
        {601, 1, "BRIMVALE_KIT_OPPONENT", "BRIMVALE_SHOE_SEVEN"},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(KitShaderVariant::VolleyKitKeyword(c.Design, c.Opponent), c.Jersey) << c.Design;
        EXPECT_EQ(KitShaderVariant::FabKitKeyword(c.Design, c.Opponent, 1), c.Shoe) << c.Design;
        // With 0 as the last argument the shoe artwork is out of play. A club's own design then
        // gives nothing, while a rival's gives the shirt's keyword: 601 with opponent 1 expects
        // BRIMVALE_KIT_OPPONENT here.
        EXPECT_EQ(KitShaderVariant::FabKitKeyword(c.Design, c.Opponent, 0), c.Opponent ? c.Jersey : "") << c.Design;
    }
}

TEST(JerseyName, PrintsTheLastNameInCapitals) {
    const Headless studio;
    // The spelling is kept at this stage; capitals only matter once the picture is made. A name of
    // nothing but spaces gives nullopt, not an empty string.
    EXPECT_EQ(JerseyName::LastName("  Ana Maria Silva "), "Silva");
    EXPECT_EQ(JerseyName::LastName("Bo"), "Bo");
    EXPECT_EQ(JerseyName::LastName("   "), std::nullopt);

    constexpr const char* Font = "Fonts/BarlowCondensed-Bold";
    const auto print = JerseyName::For("Silva", Font);
    ASSERT_TRUE(print.Letters);
    // Compares the picture objects themselves, so neither a leading space nor the case of the
    // letters may lead to a second picture.
    EXPECT_EQ(JerseyName::For(" SILVA", Font).Letters, print.Letters) << "one picture for one name";
    EXPECT_EQ(print.Letters->Height(), 64);
    EXPECT_FLOAT_EQ(print.Aspect, static_cast<float>(print.Letters->Width()) / 64.0f);

    EXPECT_FLOAT_EQ(JerseyName::For(std::string(80, 'W'), Font).Aspect, 8.0f) << "a long name is squeezed";
    EXPECT_FALSE(JerseyName::For("", Font).Letters);
    EXPECT_FALSE(JerseyName::For("\xE4\xB8\x89", Font).Letters) << "no letter that the font has";
    EXPECT_FALSE(JerseyName::For("Silva", "Fonts/None").Letters);
}

class Dressing : public testing::Test {
protected:
    struct Dressed {
        // Has to stay above Clothes: members are built in the order of their declaration, and
        // Clothes takes the finished Body.
        ImportedBody Body;
        BodyDressing Clothes;

        Dressed(const ImportedAthleteLibrary::Ptr& library, const BodyOrder& order)
            : Body(engine::Node::Create("Athlete"), library, order), Clothes(Body, engine::Color::White) {}

        /// The material of a garment that shows; null when it does not.
        Material* Worn(const std::string& garment) const {
            const engine::Node* node = Body.Model.Child("Modelled kit " + garment);
            // A garment that is switched off and one that does not exist look the same to the
            // caller.
            if (!node || !node->IsActiveSelf()) return nullptr;
            // The pointer is borrowed, so it is good only while something else keeps the material
            // alive.
            return node->Get<engine::SkinnedMeshRenderer>()->Material().get();
        }
    };

    // Comes first so that the studio is up before the library is loaded and goes away after it.
    Headless _studio{128, 128};
    ImportedAthleteLibrary::Ptr _library = ImportedAthleteLibrary::Load();
    const app::ShoeDefinition& _shoe = app::ShoeCatalog::Resolve("court");
};

// One woman wears all the kits in turn, so artwork left over from a printed kit would show up as a
// failure at the next plain one.
TEST_F(Dressing, PrintsEveryDesignOfTheCatalogue) {
    Dressed woman(_library, {.Appearance = 104, .Female = true});
    for (const app::KitDefinition* kit : app::KitCatalog::All()) {
        KitAppearance::Dress(woman.Clothes, *kit, _shoe, false);
        const Material* jersey = woman.Worn(kit->Design > 0 ? "Kit_JerseyTank" : "Kit_Jersey");
        ASSERT_TRUE(jersey) << kit->Id << ": women wear printed kits without sleeves";
        // Artwork can arrive in three ways: by either of two flags, whose sum passes 0.5 as soon
        // as one of them is 1, or as a shirt texture.
        const bool isPrinted = jersey->Float("_CollectionArtReady") + jersey->Float("_HalloweenArtReady") > 0.5f ||
                               jersey->TextureOf("_ShirtArt");
        EXPECT_EQ(isPrinted, kit->Design > 0) << kit->Id;
        EXPECT_EQ(jersey->Float("_Number"), 5.0f);
    }
}

TEST_F(Dressing, ARivalsMarksGoWithTheNextKit) {
    Dressed man(_library, {.Appearance = 11});
    const app::KitDefinition& home = app::KitCatalog::Resolve("harbor");
    EXPECT_TRUE(man.Worn("Kit_SleeveR"));

    OpponentKitAppearance::Dress(man.Clothes, app::OpponentKitCatalog::Resolve("vipers", home), false);
    const Material* jersey = man.Worn("Kit_Jersey");
    ASSERT_TRUE(jersey);
    EXPECT_TRUE(jersey->IsOn("BRIMVALE_KIT_OPPONENT"));
    EXPECT_EQ(jersey->Float("_HasOpponentCrest"), 1.0f);
    EXPECT_FALSE(man.Worn("Kit_SleeveR")) << "clubs with artwork wear no arm sleeves";

    KitAppearance::Dress(man.Clothes, home, _shoe, false);
    // This is still the pointer taken while he wore the rival's kit, so the test also relies on
    // the garment keeping its material when the kit changes.
    EXPECT_FALSE(jersey->IsOn("BRIMVALE_KIT_OPPONENT"));
    EXPECT_EQ(jersey->Float("_HasOpponentCrest"), 0.0f);
    EXPECT_TRUE(man.Worn("Kit_SleeveR"));
}

TEST_F(Dressing, TheLiberoWearsTheClubsColoursSwapped) {
    Dressed libero(_library, {.Appearance = 3});
    const app::KitDefinition& kit = app::KitCatalog::Resolve("retro-hoops");
    KitAppearance::Dress(libero.Clothes, kit, _shoe, true);
    const Material* jersey = libero.Worn("Kit_Jersey");
    // The libero colour becomes the cloth and the shirt colour of the others becomes the trim.
    EXPECT_EQ(jersey->Color(), KitAppearance::ToColor(kit.Libero));
    EXPECT_EQ(jersey->ColorOf("_Trim"), KitAppearance::ToColor(kit.Shirt));
    EXPECT_EQ(jersey->Float("_Pattern"), 1.0f) << "a band, where the others have hoops";
    EXPECT_EQ(libero.Worn("Kit_VShorts")->ColorOf("_Trim"), KitAppearance::ToColor(kit.Trim))
        << "the club's own shorts";
}

// Looks at number 17 from the front and from behind. The wider 7 has to be on the right of the
// picture both times, which a mirrored number would fail.
TEST_F(Dressing, NumbersReadFromLeftToRightOnBothSides) {
    constexpr int Seventeen = 16;
    // Full white from all sides keeps the white shirt bright, so that shading is not counted as
    // part of the black digits.
    engine::Ambient::Current() = {engine::Color::White, engine::Color::White, engine::Color::White};
    Dressed man(_library, {.Appearance = Seventeen});
    man.Clothes.SetKit({.Shirt = engine::Color::White, .Number = engine::Color::Black});
    const engine::Vec3 chest = man.Body.Bone(engine::HumanBone::Chest)->Position() + engine::Up * 0.12f;
    _studio.Eye->FieldOfView = 6.5f; // no more than the chest
    for (const engine::Vec3 side : {engine::Forward, -engine::Forward}) {
        _studio.Eye->Owner().SetPosition(chest + side * 3.0f);
        _studio.Eye->Owner().LookAt(chest);
        const engine::Picture picture = _studio.Frame();
        int left = 0, right = 0;
        for (int y = 0; y < picture.Height; ++y)
            for (int x = 0; x < picture.Width; ++x)
                if (picture.At(x, y).G < 60) ++(x < picture.Width / 2 ? left : right);
        // Without this, a number that lies wholly in the right half would pass the next check.
        EXPECT_GT(left, 20);
        // Whole numbers: with 100 dark pixels on the left the right side needs at least 111.
        EXPECT_GT(right, left * 11 / 10) << "a 7 is wider than a 1";
    }
}

TEST_F(Dressing, StaffWearNoModelledKit) {
    const Dressed coach(_library, {.Appearance = 3, .Player = false});
    EXPECT_FALSE(coach.Worn("Kit_Jersey"));
    // The clothes of staff are a keyword on the material of the body itself, not nodes of their
    // own.
    const Material& skin = *coach.Body.Model.Child("Body")->Get<engine::SkinnedMeshRenderer>()->Material();
    EXPECT_TRUE(skin.IsOn("BRIMVALE_SEWN_KIT"));
}

} // namespace
} // namespace presentation
