/*
 * Starts the built program through a shell and checks what it prints and the code it ends with.
 * Each test has a new temporary folder as home, so the user's own club is never touched. Say runs
 * one command to its end, returns its output and leaves the exit code in Code, which holds for the
 * latest call only.
 */
#include <cstdio>
#include <filesystem>

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/wait.h>

#include "base/FolderLock.h"
#include "base/Identifier.h"

namespace {

using testing::AllOf;
using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

/// The real program, started from another folder, without a display and with a folder of its own for the club.
struct Program : testing::Test {
    const std::filesystem::path Folder = std::filesystem::temp_directory_path() / base::NewIdentifier();
    std::string DataHome = Folder;
    int Code = 0;

    Program() { std::filesystem::create_directories(Folder); }
    ~Program() override { std::filesystem::remove_all(Folder); }

    /// What it says on the terminal.
    std::string Say(const std::string& arguments = "", const std::string& program = BRIMVALE_PROGRAM) {
        // Starting from / shows that the program does not depend on the working folder. A program
        // that hangs is ended after 60 seconds, and errors are read along with normal output.
        const std::string command = "cd / && env -u DISPLAY -u WAYLAND_DISPLAY -u SDL_VIDEODRIVER HOME='" +
                                    Folder.string() + "' XDG_DATA_HOME='" + DataHome + "' timeout 60 '" + program +
                                    "' " + arguments + " 2>&1";
        std::FILE* const terminal = popen(command.c_str(), "r");
        std::string said;
        // Reads until the output ends before pclose waits for the program, so a full pipe cannot
        // block it.
        for (int letter = 0; (letter = std::fgetc(terminal)) != EOF;) said += static_cast<char>(letter);
        Code = WEXITSTATUS(pclose(terminal));
        return said;
    }
};

TEST_F(Program, HelpsWithoutStartingAMatch) {
    EXPECT_THAT(Say("--help"), AllOf(StartsWith("Brimvale, an indoor volleyball game."),
                                     HasSubstr(Folder / "Brimvale/Profile"), HasSubstr("-brimvale-mood")));
    EXPECT_EQ(Code, 0);
}

TEST_F(Program, KeepsTheClubInTheHomeFolderWhereNoOtherIsNamed) {
    // An empty XDG_DATA_HOME counts as unset, and a relative one is to be ignored, so both lead to
    // the default below HOME.
    for (const char* const none : {"", "tmp"}) {
        DataHome = none;
        EXPECT_THAT(Say("--help"), HasSubstr(Folder / ".local/share/Brimvale/Profile")) << none;
    }
}

TEST_F(Program, SaysWhyItCannotStart) {
    EXPECT_THAT(Say(), EndsWith("There is no display.\n"));
    EXPECT_EQ(Code, 1);
    {
        // The lock is held for this block only. Its message comes in place of the one about the
        // display, so the lock is tried before a display is looked for.
        const base::FolderLock other(Folder / "Brimvale");
        EXPECT_EQ(Say(), "Brimvale is already running.\n");
        EXPECT_EQ(Code, 1);
    }
    // A copy without assets beside it finds none, and an empty Shaders folder only changes the
    // message from missing to incomplete. There is no display here either, so the files are
    // checked before it.
    std::filesystem::copy_file(BRIMVALE_PROGRAM, Folder / "alone");
    EXPECT_THAT(Say("", Folder / "alone"), StartsWith("The game's files are missing"));
    EXPECT_EQ(Code, 1);
    std::filesystem::create_directories(Folder / "assets/Shaders");
    EXPECT_THAT(Say("", Folder / "alone"), StartsWith("The game's files are incomplete: Shaders/"));
    EXPECT_EQ(Code, 1);
}

} // namespace
