/*
 * Checks what the player reads and sees when the game is in trouble: a save that cannot be opened,
 * a disk that fails during saving, and a table of texts that is broken. The broken save and the
 * broken table are put in place before the game starts into them, while the disk fails in a game
 * that is already running.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <regex>

#include "app/profile/save/SaveFile.h"
#include "presentation/shell/backdrop/AppBackdrop.h"
#include "presentation/shell/backdrop/BackdropCamera.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/PhoneText.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

/// Without the places in paths at which a line may end.
std::string Read(const MenuProgram& game) {
    static const std::regex zeroWidthSpace("\u200B");
    return std::regex_replace(game.Hand.Read("safe-area"), zeroWidthSpace, "");
}

TEST(MenuTrouble, SaysWhatThePlayerCanDo) {
    MenuProgram game;
    const auto startWith = [&](const std::string& save) {
        game.Disk.Contents = {{game.SaveName, save}};
        game.Restart();
        return Read(game);
    };
    // The folder is kept because this message must name it, while the messages about failed saves
    // below must not.
    const std::string damaged = startWith("no save"), folder = game.Files.Folder();
    EXPECT_THAT(damaged, AllOf(StartsWith("Your club cannot be opened"), HasSubstr(folder),
                               HasSubstr("The reason: the file is damaged.")));
    // The save is properly encoded, so the schema number 999 is what gets refused here, not damage
    // to the file.
    EXPECT_THAT(startWith(app::SaveFile::Encode("{\"SchemaVersion\": 999}")), HasSubstr("needs an update"));
    // Without the bad save the game starts normally, and the trouble below comes from saving
    // alone.
    game.Disk.Contents.clear();
    game.Restart();
    for (const auto& [isFull, advice] :
         {std::pair{true, "Make some room"}, {false, "The reason: a file could not be read or written."}}) {
        game.Disk.IsFull = isFull;
        game.BreakDisk();
        game.Shell->Save([](app::ProfileData& club) { ++club.Gems; });
        EXPECT_THAT(Read(game), AllOf(HasSubstr(advice), Not(HasSubstr(folder)), Not(HasSubstr("close the game"))));
        game.RepairDisk();
        // The disk is repaired first so that the retry can go through before the second round
        // breaks it again.
        game.Session().RetrySave();
    }
}

TEST(MenuTrouble, IsToldWithoutAnyTexts) {
    PhoneText::Initialise();
    const Loc::TableSource source = Loc::Source();
    Loc::SetSource([](std::string_view) { return std::optional<std::string>("play = Play\nno text"); });
    Loc::Reset();
    MenuProgram game({}, {.BootFrames = 300});
    EXPECT_THAT(game.Hand.Read("safe-area"), AllOf(StartsWith("Brimvale cannot start"), HasSubstr("line 2")));
    EXPECT_TRUE(game.Shell->Frame().Safe().HasClass("modal"));
    // The source is static, so the broken table would reach later tests in this process if the old
    // one were not put back.
    Loc::SetSource(source);
    Loc::Reset();
}

TEST(MenuTrouble, LeavesTheTeamInThePicture) {
    MenuProgram game({}, {.Device = {"tiny", 195, 422}, .Backdrop = ApplicationShell::Backdrop::Gym});
    game.Disk.Contents = {{game.SaveName, "no save"}};
    game.Restart();
    game.Settle();
    const BackdropCamera::View view = game.Shell->Gym()->Camera().Now();
    EXPECT_LT(view.Position.Z, -8.0f) << "before the team";
    EXPECT_GT(view.Position.Y, 1.0f);
}

} // namespace
} // namespace presentation
