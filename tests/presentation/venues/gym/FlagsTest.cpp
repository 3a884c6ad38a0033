/*
 * Checks the cloth and lettering in the gym: club flags, league banners and titles. Labels are
 * turned into printed meshes, so the tests measure positions and texture places of those meshes as
 * well as the text. League looks are put on and taken off again, and the hall is compared with its
 * earlier state. Copies are taken before each change, because the pieces themselves are altered or
 * replaced.
 */
#include "app/profile/career/CareerCatalog.h"
#include "presentation/venues/boards/LeagueLooks.h"
#include "presentation/venues/gym/LocalBannerInk.h"
#include "presentation/venues/gym/LocalGym.h"
#include "presentation/widgets/PhoneFonts.h"
#include "tests/presentation/venues/gym/GymFixture.h"

using namespace presentation;
using engine::Color;
using engine::MeshRenderer;
using engine::Node;

namespace {

/// What is seen below the hall, and in which colours.
auto Shown(const Node& hall) {
    // Holding the materials keeps them alive, so a new one cannot turn up at an old address and
    // pass for the same. The colour is stored beside the pointer to notice a material recoloured
    // in place.
    std::vector<std::tuple<std::string, std::shared_ptr<engine::Material>, Color>> shown;
    for (const auto* part : hall.GetAllBelow<MeshRenderer>())
        for (const auto& material : part->Materials)
            shown.emplace_back(part->Owner().Name, material, material->Color());
    return shown;
}

// Refers to the label's present mesh; copy what has to outlast a change of text or font.
const engine::MeshData& PrintOf(const Node& label) { return label.GetBelow<MeshRenderer>()->Mesh->Data(); }

} // namespace

TEST_F(GymFixture, EveryRivalHasAFlagBesideThePlayers) {
    Dress();
    const auto flags = Piece("Local club flags").Children();
    ASSERT_EQ(flags.size(), app::CareerCatalog::ProfileIds().size());
    EXPECT_FLOAT_EQ(flags.front()->Position().X, -1.45f);
    // The first half of the flags ends at -10.3 and the second at 10.3, on either side of the
    // players.
    EXPECT_FLOAT_EQ(flags[flags.size() / 2 - 1]->Position().X, -10.3f);
    EXPECT_FLOAT_EQ(flags.back()->Position().X, 10.3f);
    for (const Node* flag : flags) EXPECT_TRUE(flag->GetBelow<MeshRenderer>()->Material()->TextureOf("_CrestTex"));
}

TEST_F(GymFixture, ThePlayersFlagCarriesTheNameAsItIs) {
    const Node& dark = LocalGym::ClubFlag(Hall, {}, Color::Black, "<b>{0} ö");
    // Angle brackets and braces are plain characters here; the name is only put in capitals,
    // beyond ASCII too.
    EXPECT_EQ(dark.GetBelow<engine::TextMesh>()->Text, "<B>{0} Ö");
    EXPECT_EQ(dark.GetBelow<engine::TextMesh>()->Tint, Color::White);

    const Node& light = LocalGym::ClubFlag(Hall, {}, Color::White, "Wonderful Mammoth Warriors");
    // The second flag takes the place of the first, so the dark one is read before this call.
    EXPECT_EQ(Count("Local player club flag"), 1);
    EXPECT_LT(LocalLook::Luminance(light.GetBelow<engine::TextMesh>()->Tint), 0.2f);
    // The long name is fitted to a print 0.88 wide.
    EXPECT_NEAR(PrintOf(Piece("Club flag name")).ComputeBounds().Size().X, 0.88f, 0.01f);
}

TEST_F(GymFixture, ClothIsPrintedInEveryScript) {
    PhoneFonts::UseFallbacks("ru");
    LocalGym::ClubFlag(Hall, {}, Color::Black, "Волейбольный клуб");
    EXPECT_NEAR(PrintOf(Piece("Club flag name")).ComputeBounds().Size().X, 0.88f, 0.03f);
    auto& title = LocalGym::Label(Hall, "РАЗМИНКА", "title", {}, 0.054f, Color::White);
    EXPECT_GT(PrintOf(title.Owner()).ComputeBounds().Size().X, 1.0f);
}

TEST_F(GymFixture, ALeagueIsTakenOffWithoutATrace) {
    Dress();
    const auto before = Shown(Hall);
    const auto national = LeagueLooks::For(2, "National League");
    Builder.ShowLeague(LeagueLooks::For(1, "Regional League"));
    // One league goes straight over another, and the counts below show that emblems and flags do
    // not pile up.
    Builder.ShowLeague(national);
    EXPECT_EQ(Count("Local league emblem"), 1);
    EXPECT_EQ(Count("Local league flag"), 4);
    for (const char* slogan : {"Motivation banner export", "Local left-pennant", "Near right pennant"})
        EXPECT_EQ(Count(slogan), 0) << slogan;
    const auto cloth = [&](const char* module) {
        return Piece(module).Find("League banner export")->Get<MeshRenderer>()->Material()->Color();
    };
    // The hall's own banners take the league's cloth at 0.8 of its brightness, the near sign takes
    // it in full.
    EXPECT_EQ(cloth("Local Banners"), national->Cloth.Scaled(0.8f));
    EXPECT_EQ(cloth("Local near league sign"), national->Cloth);

    Builder.ShowLeague(std::nullopt);
    EXPECT_TRUE(Shown(Hall) == before);
}

TEST_F(GymFixture, ALeaguePassesOverWhatIsMissing) {
    // The hall is bare here, without banners to recolour. Taking the league off must also cope
    // with an emblem that is already gone.
    LocalGym::DressLeague(Hall, LeagueLooks::For(1, "Regional"));
    EXPECT_EQ(Count("Local league flag"), 2);
    Piece("Local league emblem").Destroy();
    LocalGym::DressLeague(Hall, std::nullopt);
    EXPECT_EQ(Hall.ChildCount(), 0);
}

TEST_F(GymFixture, LettersAreCentredAndShrinkToTheirCloth) {
    const auto printed = [&](const char* words, const char* kind) {
        // Returns a copy of the mesh, so a result stays valid when further labels are made.
        return PrintOf(LocalGym::Label(Hall, words, kind, {0.0f, 3.0f, 18.2f}, 0.054f, Color::White).Owner());
    };
    const engine::Bounds slogan = printed("GOOD\nGAME", "left-pennant").ComputeBounds();
    EXPECT_NEAR(slogan.Center.X, 0.0f, 0.01f);
    EXPECT_NEAR(slogan.Center.Y, 0.0f, 0.0001f);
    // A long title shrinks to 4.5, while a short one is not stretched to fill that width.
    EXPECT_NEAR(printed("THE LONGEST TITLE OF ALL LEAGUES", "title").ComputeBounds().Size().X, 4.5f, 0.05f);
    EXPECT_LT(printed("CUP", "title").ComputeBounds().Size().X, 1.5f);
    EXPECT_TRUE(printed("", "title").Positions.empty());
    // The escape takes exactly eight digits, so the text is A, a ball sign and B. The sign is left
    // out and takes no room, which makes the print equal to AB.
    EXPECT_EQ(printed("A\U0001F3D0B", "title").Positions, printed("AB", "title").Positions);
}

TEST_F(GymFixture, APrintFollowsItsTextAndItsFont) {
    Dress();
    const auto earlier = PrintOf(Piece("Near league title")).Positions;
    Builder.ShowCompetition("National championship", "");
    EXPECT_NE(PrintOf(Piece("Near league title")).Positions, earlier);
    EXPECT_EQ(PrintOf(Piece("Local title")).Positions, PrintOf(Piece("Near league title")).Positions);

    const auto font = Piece("Local title").Get<engine::TextMesh>()->Face;
    const auto atlas = font->Atlas();
    const auto places = PrintOf(Piece("Local title")).Uv[0];
    // With the near title gone, the far one has to follow the font by itself.
    Piece("Near league title").Destroy();
    font->Prepare("ABCDEFGHIJKLMNOPQRSTUVWXYZ", 300);
    // Without a new atlas the two checks below would prove nothing.
    ASSERT_NE(font->Atlas(), atlas);
    EXPECT_EQ(Paint("Local title")->Texture(), font->Atlas());
    EXPECT_NE(PrintOf(Piece("Local title")).Uv[0], places);
}
