/*
 * Checks the tables of kits and shoes: their order and ids, the colours worked out where a
 * declaration leaves them out, the sets they are sold in, who owns them and how their unlock hints
 * read. Find gives a null pointer for an unknown id, while the Resolve functions fall back to a
 * default item, and the tests keep the two apart. Colour rules rest on KitColor::Distance, which
 * also decides which number can be read on a shirt. The hints go through Loc, so their fixture
 * resets the language around each test.
 */
#include "app/catalogues/KitCatalog.h"

#include <gtest/gtest.h>

#include <set>

#include "app/catalogues/ShoeCatalog.h"
#include "app/catalogues/ThemedCollections.h"
#include "app/catalogues/WardrobeCollections.h"
#include "app/profile/ProfileData.h"
#include "base/Errors.h"
#include "presentation/text/Loc.h"

using namespace app;
using presentation::Loc;

namespace {

// Keeps the order of the items, so a comparison with a list of ids checks the order too.
template <typename Definition>
std::vector<std::string> Ids(const std::vector<const Definition*>& items) {
    std::vector<std::string> ids;
    for (const Definition* item : items) ids.push_back(item->Id);
    return ids;
}

using Strings = std::vector<std::string>;

// For ids that are known to exist: Find gives null for others and this would follow it. Resolve
// would hide a missing kit behind harbor.
const KitDefinition& Kit(std::string_view id) { return *KitCatalog::Find(id); }

} // namespace

TEST(KitColor, MeasuresHowFarApartColoursLook) {
    const KitColor black{}, white{1, 1, 1};
    // The three channels together give 3, not the 1.73 of a straight line through the colour cube.
    // Thresholds elsewhere in these tests are on this scale.
    EXPECT_EQ(KitColor::Distance(black, white), 3.0f);
    EXPECT_EQ(KitColor::Distance(white, white), 0.0f);
    EXPECT_NEAR(KitColor::Distance(KitCatalog::Chalk, KitCatalog::Cobalt), 1.81f, 0.01f);
    // The bytes are divided by 255: FF gives 1, 6A is 106 and gives 106/255, and 00 gives 0.
    EXPECT_EQ(Hex(0xFF6A00), (KitColor{1.0f, 106.0f / 255.0f, 0.0f}));
}

TEST(KitCatalog, ListsEveryKitOnceAndInOrder) {
    const auto& all = KitCatalog::All();
    ASSERT_EQ(all.size(), 82u);
    // The ids on both sides of the step from 30 to 31 pin where the studio kits begin, so a kit
    // slipped in before it is noticed.
    EXPECT_EQ(all[0]->Id, "harbor");
    EXPECT_EQ(all[30]->Id, "pixel-shard");
    EXPECT_EQ(all[31]->Id, "studio-ivory-club");
    EXPECT_EQ(all[81]->Id, "retro92-rally-club");
    const Strings ids = Ids(all);
    // A set drops repeated ids, so equal sizes mean that no id occurs twice.
    EXPECT_EQ(std::set<std::string>(ids.begin(), ids.end()).size(), all.size());
}

TEST(KitCatalog, UnknownKitsAreShownAsHarbor) {
    // Find minds the case and gives null, where Resolve and ResolvePresentation below answer with
    // harbor.
    EXPECT_EQ(KitCatalog::Find("Harbor"), nullptr);
    EXPECT_EQ(KitCatalog::Resolve("").Id, "harbor");
    EXPECT_EQ(KitCatalog::ResolvePresentation("crown"), "crown");
    EXPECT_EQ(KitCatalog::ResolvePresentation("gone"), "harbor");
    EXPECT_EQ(KitCatalog::OpponentLibero("gone"), KitCatalog::OpponentLiberoDefault);
    EXPECT_EQ(KitCatalog::OpponentLibero("away"), KitCatalog::OpponentLiberoDark);
}

TEST(KitCatalog, FillsInTheColoursThatATableLeavesOut) {
    EXPECT_EQ(Kit("harbor").Libero, KitCatalog::LiberoDefault);
    EXPECT_EQ(Kit("away").Libero, KitCatalog::Cobalt);
    EXPECT_EQ(Kit("away").Accent, KitCatalog::Cobalt);
    // Its trim is a little too close to the shirt.
    EXPECT_EQ(Kit("studio-palmera").Libero, Hex(0xDFCAA1));
    EXPECT_EQ(Kit("studio-nocturne").Libero, Hex(0xD9BB85));
    EXPECT_EQ(Kit("studio-sunfade").Shoulder(), Hex(0x51253E));
    // Only the shirt has a colour here, so the shorts and the libero's trim both have to take it
    // over.
    const KitDefinition plain{KitDeclaration{.Id = "plain", .Name = "Plain", .Shirt = Hex(0x102030)}};
    EXPECT_EQ(plain.Shorts, plain.Shirt);
    EXPECT_EQ(plain.LiberoTrim(), plain.Shirt);
}

TEST(KitCatalog, SortsKitsIntoTheSetsThatAreSold) {
    EXPECT_EQ(Ids(KitCatalog::OfSet(KitSet::Neon)), Strings{"neon-pulse"});
    // The extra parentheses keep the macro from taking the comma inside the braces for one between
    // its own arguments.
    EXPECT_EQ(Ids(KitCatalog::OfSet(KitSet::Arcade)), (Strings{"pixel-halftone", "trend-rainbow-rush"}));
    EXPECT_EQ(Ids(KitCatalog::OfSet(KitSet::AnimeClub)), (Strings{"anime-neon-ronin", "anime-solar-burst"}));
    // A set without kits gives an empty list and no error.
    EXPECT_TRUE(KitCatalog::OfSet(KitSet::Retro).empty());
    EXPECT_EQ(Kit("pixel-halftone").Design, 704);
    EXPECT_EQ(WardrobeCollections::SetForKit("studio-ivory-club", KitSource::Start, KitSet::Studio), KitSet::Studio);
}

TEST(KitCatalog, KnowsWhatAProfileOwns) {
    ProfileData profile;
    // This replaces whatever a new profile starts with, which is why harbor is not owned below.
    profile.OwnedKitIds = {"crown", "gone"};
    EXPECT_TRUE(KitCatalog::Owns(profile, "crown"));
    // Owned although the list does not name it.
    EXPECT_TRUE(KitCatalog::Owns(profile, "supporter"));
    EXPECT_FALSE(KitCatalog::Owns(profile, "harbor"));
    // Being listed is not enough: the id must also belong to a kit.
    EXPECT_FALSE(KitCatalog::Owns(profile, "gone"));
    EXPECT_EQ(KitCatalog::ChapterKitId(2), "champion");
    // Chapters count from zero and 2 is the last with a kit, so 3 is refused and not wrapped round
    // or clamped.
    EXPECT_THROW(KitCatalog::ChapterKitId(3), base::ArgumentOutOfRangeError);
}

TEST(KitCatalog, PicksNumbersThatCanBeReadOnTheLiberosShirt) {
    EXPECT_EQ(KitCatalog::LiberoDesign(Kit("harbor")).Ink, KitCatalog::Ink);
    EXPECT_EQ(KitCatalog::LiberoDesign(Kit("quay")).Ink, KitCatalog::Chalk);
    EXPECT_EQ(KitCatalog::LiberoDesign(Kit("crown")).Ink, KitCatalog::Chalk);
    for (const KitDefinition* kit : KitCatalog::All()) {
        // The number is measured against the gradient's colour where the libero's shirt has one,
        // and against the plain shirt otherwise.
        const KitColor shoulder = KitCatalog::LiberoGradient(*kit).value_or(kit->Libero);
        // The named cases above show both inks; this makes sure that the choice between them is
        // good enough for each kit, so a new kit with a middling libero colour fails here.
        EXPECT_GE(KitColor::Distance(KitCatalog::LiberoDesign(*kit).Ink, shoulder), KitCatalog::MinNumberContrast)
            << kit->Id;
    }
    EXPECT_EQ(KitCatalog::LiberoPattern(Kit("retro-hoops")), KitPattern::ChestBand);
    EXPECT_EQ(KitCatalog::LiberoPattern(Kit("street-court")), KitPattern::SidePanels);
    EXPECT_EQ(KitCatalog::LiberoGradient(Kit("neon-pulse")), KitCatalog::Ink);
}

TEST(ThemedCollections, PrintTheirSlogansOnTheirOwnDesigns) {
    EXPECT_EQ(MascotCollection::LabelFor(303), "READY PLAYER SIX");
    EXPECT_EQ(SafariCollection::LabelFor(501), "WILD BY DESIGN");
    EXPECT_EQ(TrendCollection::LabelFor(110), "SMALL BUT LOUD");
    // Numbers that no collection may claim, such as 111, right behind 110 with its slogan. Asking
    // all four shows that their ranges do not spill over into one another.
    for (const int design : {-1, 0, 100, 111, 300, 305, 400, 407, 500, 503, 701}) {
        EXPECT_FALSE(TrendCollection::LabelFor(design) || MascotCollection::LabelFor(design) ||
                     AnimeCollection::LabelFor(design) || SafariCollection::LabelFor(design))
            << design;
    }
    EXPECT_TRUE(HalloweenCollection::IsKit(1102));
    // 1102 still belongs to the collection and 1103 is already outside.
    EXPECT_FALSE(HalloweenCollection::IsKit(1103));
}

TEST(ShoeCatalog, ListsEveryPairOnceAndInOrder) {
    const auto& all = ShoeCatalog::All();
    ASSERT_EQ(all.size(), 55u);
    EXPECT_EQ(all[0]->DisplayName, "Pearl Gold");
    EXPECT_EQ(all[15]->Id, "studio-courtline");
    EXPECT_EQ(all[54]->Id, "retro92-court-classic-shoes");
    const Strings ids = Ids(all);
    EXPECT_EQ(std::set<std::string>(ids.begin(), ids.end()).size(), all.size());
    EXPECT_EQ(Ids(ShoeCatalog::OfSet(KitSet::Safari)), (Strings{"safari-leopard-luxe", "safari-tiger-rush"}));
    EXPECT_EQ(Ids(ShoeCatalog::OfSet(KitSet::Arcade)), Strings{"drop-prism-court"});
    // A set may have kits and no shoes, so callers have to expect an empty list.
    EXPECT_TRUE(ShoeCatalog::OfSet(KitSet::Street).empty());
    EXPECT_EQ(ShoeCatalog::Find("blossom")->Pattern(), 15);
    EXPECT_EQ(ShoeCatalog::Find("studio-glacier")->Pattern(), 0);
    EXPECT_EQ(ShoeCatalog::Find("pulse")->Heel, Hex(0xC8ED3E));
}

TEST(ShoeCatalog, ShowsOnlyWhatTheProfileOwns) {
    ProfileData profile;
    // Other than for kits, the profile is asked too: a known pair that is not owned is shown as
    // the court shoes.
    EXPECT_EQ(ShoeCatalog::ResolvePresentation(profile, "pulse"), "court");
    profile.OwnedShoeIds = {"pulse"};
    EXPECT_EQ(ShoeCatalog::ResolvePresentation(profile, "pulse"), "pulse");
    EXPECT_FALSE(ShoeCatalog::Owns(profile, ThunderUniform::ShoeId));
}

TEST(ShoeCatalog, OpponentsWearTheirOwn) {
    EXPECT_EQ(ShoeCatalog::ForOpponent("opponent-thunder-strike").Design, ThunderUniform::ShoeDesign);
    EXPECT_EQ(ShoeCatalog::ForOpponent("opponent-foxes-shoes").DisplayName, "Quickfire");
    // An id from the players' own catalogue is found as well, and an empty one gives the court
    // shoes.
    EXPECT_EQ(ShoeCatalog::ForOpponent("pulse").DisplayName, "Pulse");
    EXPECT_EQ(ShoeCatalog::ForOpponent("").DisplayName, "Court");
}

// The stripe tries the shirt, then the trim, then the sole, and takes the first that stands out
// from the upper. On a white upper, shirt 102030 is dark enough. Shirt F0F0F0 is too close to
// white, so the black trim is taken. With trim EEEEEE that is too close as well, and the sole's
// 777777 is left.
TEST(ShoeCatalog, AStripeWithoutAColourGoesWithTheKit) {
    const auto stripe = [](std::uint32_t shirt, std::uint32_t trim) {
        // No stripe colour is declared, which is what makes the catalogue look for one.
        const ShoeDefinition white{
            ShoeDeclaration{.Id = "w", .Name = "W", .Upper = Hex(0xFFFFFF), .Sole = Hex(0x777777)}};
        return ShoeCatalog::Stripe(
            white, KitDefinition{KitDeclaration{.Id = "k", .Name = "K", .Shirt = Hex(shirt), .Trim = Hex(trim)}});
    };
    EXPECT_EQ(stripe(0x102030, 0x000000), Hex(0x102030));
    EXPECT_EQ(stripe(0xF0F0F0, 0x000000), Hex(0x000000));
    EXPECT_EQ(stripe(0xF0F0F0, 0xEEEEEE), Hex(0x777777));
}

/// With the game's own English texts, which the hints are recognised by.
class UnlockHints : public testing::Test {
protected:
    void SetUp() override { Loc::Reset(); }
    // The tests below switch to other languages, which would otherwise stay on for whatever runs
    // next.
    void TearDown() override { Loc::Reset(); }
};

TEST_F(UnlockHints, AreAllTranslated) {
    Loc::Use("pseudo");
    // The pseudo language puts a bracket before each text that went through the table. A bare hint
    // was therefore not recognised; an empty one has nothing to translate.
    const auto isTranslated = [](const std::string& hint) { return hint.empty() || hint.starts_with("["); };
    for (const KitDefinition* kit : KitCatalog::All()) EXPECT_TRUE(isTranslated(kit->UnlockHint())) << kit->Id;
    for (const ShoeDefinition* shoe : ShoeCatalog::All()) EXPECT_TRUE(isTranslated(shoe->UnlockHint())) << shoe->Id;
}

TEST_F(UnlockHints, FollowTheLanguage) {
    EXPECT_EQ(Kit("crown").UnlockHint(), "Win the National League again");
    // Gives French just the texts needed here. The league's name is a text of its own that is set
    // into the hints, so both have to be looked up.
    Loc::Load("fr",
              "kit.hint.century = {0:N0} victoires\nkit.hint.clear = Gagner {0}\nkit.hint.crown = Regagner {0}\n"
              "league.name.national = la Nationale\nkit.hint.buy-set = Lot {0}");
    Loc::Use("fr");
    EXPECT_EQ(Kit("century").UnlockHint(), "100 victoires");
    EXPECT_EQ(Kit("champion").UnlockHint(), "Gagner la Nationale");
    EXPECT_EQ(Kit("crown").UnlockHint(), "Regagner la Nationale");
    // No French name was loaded for this set, so its own name fills the placeholder.
    EXPECT_EQ(Kit("retro92-rally-club").UnlockHint(), "Lot Retro '92");
    // A hint that fits no known sentence comes back unchanged.
    EXPECT_EQ(WardrobeCollections::Hint("Ask nicely"), "Ask nicely");
}
