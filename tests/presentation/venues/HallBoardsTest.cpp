/*
 * Checks what the hall's boards show: the score, the club names, the crests and the looks of a
 * league. The fixture tests call Build first, since the boards exist from then on, and then feed
 * the same Builder new content and read texts, paints and sizes back from the hall's pieces. Later
 * calls in a test start from what earlier ones left, so their order matters.
 */
#include "engine/render/Picture.h"
#include "presentation/venues/boards/LeagueLooks.h"
#include "tests/presentation/venues/ArenaFixture.h"

using namespace presentation;
using gameplay::TeamSide;

TEST_F(ArenaFixture, TheScoreboardFollowsTheMatch) {
    EXPECT_FALSE(Builder.ScoreboardBounds());
    Builder.Build();
    ASSERT_TRUE(Builder.ScoreboardBounds());
    EXPECT_FLOAT_EQ(Builder.ScoreboardBounds()->Center.Y, 7.9f);

    Builder.ShowScore(3, 15, TeamSide::Far);
    EXPECT_EQ(Text("Scoreboard near") + Text("Scoreboard dash") + Text("Scoreboard far"), "3–15");
    EXPECT_FALSE(Piece("Scoreboard serve near").IsActive());
    EXPECT_TRUE(Piece("Scoreboard serve far").IsActive());
    EXPECT_FLOAT_EQ(Paint("Side board far")->Float("_Glow"), 0.55f);
    // The serving side shows twice, by its lamp and by a side board glowing at 0.55 against 0.3.
    EXPECT_FLOAT_EQ(Paint("Side board near")->Float("_Glow"), 0.3f);

    Builder.ShowNoScore();
    EXPECT_EQ(Text("Scoreboard near") + Text("Scoreboard dash") + Text("Scoreboard fixture"), "");
    EXPECT_FALSE(Piece("Scoreboard serve far").IsActive());
    Builder.ShowScore(0, 0, std::nullopt);
    // With nobody serving, a score of nil to nil still prints, unlike the blank board after
    // ShowNoScore.
    EXPECT_EQ(Text("Scoreboard near") + Text("Scoreboard dash") + Text("Scoreboard far"), "0–0");
}

TEST_F(ArenaFixture, ClubNamesFitTheirPlates) {
    Builder.Build();
    const auto size = [&] { return Piece("Board near club").Get<engine::TextMesh>()->CharacterSize; };
    Builder.ShowFixture("é", "Rovers");
    EXPECT_EQ(Text("Scoreboard fixture"), "É   v   ROVERS");
    EXPECT_FLOAT_EQ(size(), 0.06f);
    Builder.ShowFixture("Twenty letters long.", "Rovers");
    // Twenty letters bring the size down to 2.6 / 88, about 0.0295, or half of the 0.06 a short
    // name gets.
    EXPECT_FLOAT_EQ(size(), 2.6f / 88.0f);
    Builder.ShowFixture("", "");
    EXPECT_EQ(Text("Scoreboard fixture"), "");
}

TEST_F(ArenaFixture, CrestsAreReplacedAndMissingPicturesLeftOut) {
    Builder.Build();
    const auto shield = std::make_shared<engine::Texture>(engine::Picture(4, 2));
    const CrestArt bare{shield, engine::Color::White, nullptr};
    Builder.ShowCrests(bare, bare);
    Builder.ShowCrests(bare, bare);
    // The second call replaces the first one's crests, or there would be eight.
    EXPECT_EQ(Hall.FindContaining("crest").size(), 4u);
    const auto crests = Hall.FindContaining("Board crest");
    EXPECT_FLOAT_EQ(crests[0]->LocalPosition().X, -7.0f);
    EXPECT_FLOAT_EQ(crests[1]->LocalPosition().X, 7.0f) << "clubs may share a crest";
    const engine::Vec2 size = Piece("Board crest").Get<engine::SpriteRenderer>()->Size;
    EXPECT_FLOAT_EQ(size.X, 1.35f);
    // The 4 by 2 picture keeps its shape: 1.35 wide, so half of that high.
    EXPECT_FLOAT_EQ(size.Y, 0.675f);
}

TEST(LeagueLooks, TwoLeaguesDressTheHall) {
    const auto league = LeagueLooks::For(1, "Summit League");
    ASSERT_TRUE(league);
    EXPECT_EQ(league->Name, "Summit");
    EXPECT_EQ(league->Crest.BackTint, (engine::Color{46 / 255.0f, 154 / 255.0f, 166 / 255.0f}));
    EXPECT_FALSE(LeagueLooks::For(0, "Local"));
    EXPECT_FALSE(LeagueLooks::For(3, "Third"));
}
