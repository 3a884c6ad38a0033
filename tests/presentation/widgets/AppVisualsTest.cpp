/*
 * Checks the shared building blocks of the menus: cards, progress bars, club crests and labels
 * that fit their room. The fitting tests make a label whose text fills a chosen share of its
 * width, then step the menu until the size has settled. Fitting works over several steps, so a
 * size read too early is not the final one.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "app/profile/ProfileData.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/AppVisuals.h"
#include "tests/presentation/widgets/Menu.h"

using namespace engine::menu;
using namespace presentation;

namespace {

struct Visuals : testing::Test, Menu {
    /// At size 20, in a room that the text fills by that share.
    Label& Filling(float share, std::string_view text = "Harbour League champions") {
        Label& label = Root.Add<Label>(".title", text);
        label.Set(&Style::FontSize, 20).Set(&Style::MaxWidth, 2000);
        // A share of 1.25 makes the room 80 percent of the text's width, so the text is too long
        // by a quarter.
        label.Set(&Style::Width, label.MeasureText().X / share);
        return label;
    }
};

TEST_F(Visuals, LeaveEmptyTextsOutOfACard) {
    EXPECT_EQ(AppVisuals::Panel(Root, "Title", "Copy").Children().size(), 2u);
    const Element& card = AppVisuals::Panel(Root, "", "Copy");
    ASSERT_EQ(card.Children().size(), 1u);
    EXPECT_TRUE(card.Children()[0]->Is(".copy"));
}

TEST_F(Visuals, FillProgressWithoutLimit) {
    // A total of 0 gives an empty bar rather than a division by zero, and 3 of 2 runs on to 150
    // percent.
    for (const auto& [total, percent] : {std::pair{0, 0.0f}, {4, 75.0f}, {2, 150.0f}}) {
        Root.Clear();
        AppVisuals::Progress(Root, 3, total);
        EXPECT_EQ(Root.Find(".progress-fill")->Resolved().Width, Percent(percent));
    }
}

TEST_F(Visuals, BuildACrestOnlyOfBothItsParts) {
    app::ProfileData profile;
    profile.CrestShield = "shield-3";
    // With a shield but no emblem the crest is a single piece of art; with both it has a child for
    // each.
    EXPECT_TRUE(dynamic_cast<AppArt*>(&AppVisuals::ClubCrest(Root, profile)));
    profile.CrestEmblem = "emblem-fox";
    profile.CrestPalette = "teal-orange";
    Element& crest = AppVisuals::ClubCrest(Root, profile);
    EXPECT_EQ(crest.Children()[0]->Resolved().PictureTint, AppVisuals::Rgb(0x17A89A));
    EXPECT_EQ(crest.Children()[1]->Resolved().PictureTint, AppVisuals::Rgb(0xFF8A2A));
    EXPECT_NEAR(crest.Find(".crest-emblem")->Resolved().Top.Value, 16.4f, 0.001f);
}

TEST_F(Visuals, FitOneLineBetweenTwoSizes) {
    const struct {
        // The text aims at 94 percent of its room: 20 / 1.25 * 0.94 is about 15, and 20 / 0.8 *
        // 0.94 is 23.5. The limits turn 15 into 17 and stop the half-filled label at 30. A share
        // of 0.9 is close enough to stay at 20.
        float Share, Largest, Smallest, Size;
    } rows[] = {
        {1.25f, 30, 10, 15.0f}, {1.25f, 30, 17, 17}, {0.9f, 30, 10, 20}, {0.5f, 30, 10, 30}, {0.8f, 30, 10, 23.5f}};
    for (const auto& row : rows) {
        const Label& label = AppVisuals::FitOneLine(Filling(row.Share), row.Largest, row.Smallest);
        Step(70);
        EXPECT_NEAR(label.Resolved().FontSize, row.Size, 0.11f) << row.Share;
    }
}

TEST_F(Visuals, FitOneLineAgainWheneverItsRoomChanges) {
    Label& label = AppVisuals::FitOneLine(Filling(0.9f), 20, 5);
    Step(120);
    label.Set(&Style::Width, 100);
    Step();
    EXPECT_NEAR(label.MeasureText().X, 94, 2);
}

TEST_F(Visuals, ShrinkOnlyWhatIsTooLongAndRememberIt) {
    const Label& roomy = AppVisuals::ShrinkToFit(Filling(0.5f, "Short"), 8);
    const Label& hopeless = AppVisuals::ShrinkToFit(Filling(4.0f, "Far too long for its room"), 8);
    Label& tight = AppVisuals::ShrinkToFit(Filling(1.25f), 8);
    Step(120);
    EXPECT_EQ(roomy.Resolved().FontSize, 20);
    EXPECT_EQ(hopeless.Resolved().FontSize, 8);
    const float fitted = tight.Resolved().FontSize;
    // Shrinking aims at 95 percent: 20 / 1.25 * 0.95 = 15.2.
    EXPECT_NEAR(fitted, 15.2f, 0.11f);

    tight.Set(&Style::Width, 50);
    Step(30);
    // Once settled, the label no longer follows its room.
    EXPECT_EQ(tight.Resolved().FontSize, fitted);
    // The same text in the same style gets the remembered size without a single step. An added
    // class makes it a different case, which starts at 20 again.
    EXPECT_EQ(AppVisuals::ShrinkToFit(Filling(1.25f), 8).Resolved().FontSize, fitted);
    Label& other = Filling(1.25f);
    other.AddClass("other");
    EXPECT_EQ(AppVisuals::ShrinkToFit(other, 8).Resolved().FontSize, 20);
}

TEST_F(Visuals, ShrinkFourTimesAtMost) {
    Label& label = AppVisuals::ShrinkToFit(Filling(0.9f, "A room that keeps closing in"), 1);
    int changes = 0;
    for (int round = 0; round < 8; ++round) {
        const float before = label.Resolved().FontSize;
        // Each round leaves the text a quarter too long, so each would call for another shrink.
        // The smallest size of 1 is too low to be what stops it.
        label.Set(&Style::Width, label.MeasureText().X * 0.8f);
        Step(10);
        changes += label.Resolved().FontSize != before;
    }
    EXPECT_EQ(changes, 4);
}

} // namespace
