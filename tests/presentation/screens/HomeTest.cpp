/*
 * Checks on five screen sizes that the level and the video tiles of the home screen stay clear of
 * the team and of each other.
 */
#include <gtest/gtest.h>

#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

TEST(Home, NoTileLiesOverTheTeam) {
    MenuProgram game([](app::ProfileData& club) {
        club.CompletedRewardMatches = 1;
        // No level has a longer name.
        club.Preferences.Language = "ru";
        club.Preferences.TimingLevelId = "Relaxed";
    });
    for (const MenuDevice& device :
         {MenuDevice::Phone, MenuDevice::Small, MenuDevice::Tablet, MenuDevice::LargeTexts, MenuDevice::Desk}) {
        game.MoveTo(device);
        game.Settle();
        const engine::Rect level = game.Hand.Find("home-difficulty").WorldBox();
        const engine::Rect videos = game.Hand.Find("home-tiles").WorldBox();
        // Y grows downwards: both boxes must end at or above this edge, while level and tiles need
        // a real gap between them.
        const float heads = game.Hand.Find("team-scene").WorldBox().Y;
        EXPECT_LE(level.YMax(), heads) << device.Name;
        EXPECT_LE(videos.YMax(), heads) << device.Name;
        EXPECT_LT(level.XMax(), videos.X) << device.Name;
    }
}

} // namespace
} // namespace presentation
