/*
 * Checks the message that appears on the screen when an exception is logged. The tests write to
 * the log, let the program run for some seconds, and read the text that the last frame painted.
 * The watch and the inspector of the painted texts are static, so the fixture sets them up and
 * takes them down around each test.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/core/Log.h"
#include "engine/gui/Gui.h"
#include "engine/scene/Scene.h"
#include "presentation/services/ExceptionWatch.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

struct ExceptionWatchTest : testing::Test {
    Headless Program{390, 844};
    std::string Toast;

    ExceptionWatchTest() {
        ExceptionWatch::Reset();
        ExceptionWatch::Install();
        // Each painted text replaces the one before, so Toast ends with the last one of a frame.
        engine::Gui::Inspector = [this](const engine::GuiPainting& painting) { Toast = painting.Text; };
    }
    ~ExceptionWatchTest() override {
        // The inspector holds a pointer to this fixture and must not outlive it.
        engine::Gui::Inspector = nullptr;
        ExceptionWatch::Uninstall();
        engine::Scene::Clear();
    }

    static void Fail(const std::string& what) {
        engine::Log::Write({engine::LogKind::Exception, what + "\ndetails", "Club::OnTick"});
    }
    /// What the player reads after so many seconds.
    std::string Read(int seconds) {
        for (int i = 0; i < 60 * seconds; ++i) Program.App.Frame();
        // Without this, a message that has already gone would still be read from an earlier frame.
        Toast.clear();
        Program.Frame();
        return Toast;
    }
};

TEST_F(ExceptionWatchTest, ShowsEachKindOnceAndCountsAll) {
    for (int i = 0; i < 100; ++i) Fail("No such card");
    // A hundred equal exceptions make one message that carries their number, and one kept stack.
    EXPECT_EQ(Read(1), "EXCEPTION 100: No such card\ndetails");
    EXPECT_EQ(ExceptionWatch::FirstStacks().size(), 1);
    EXPECT_EQ(Read(7), "");

    std::thread([] { engine::Log::Error("Only an error"); }).join();
    EXPECT_EQ(Read(1), "");
    // An error that is no exception is counted but never shown.
    EXPECT_EQ(ExceptionWatch::Errors(), 1);
}

TEST_F(ExceptionWatchTest, KeepsTheFirstFiveAndShowsAllOneAfterTheOther) {
    for (int i = 1; i <= 6; ++i) Fail("Fault " + std::to_string(i));
    EXPECT_EQ(ExceptionWatch::FirstStacks().size(), 5);
    // The reads fall at about 1, 7, 13, 19, 25 and 31 seconds, each in the turn of the next
    // message. The sixth is shown although its stack was not kept, and the 6 in each text counts
    // all exceptions together.
    for (int i = 1; i <= 6; ++i)
        EXPECT_EQ(Read(i == 1 ? 1 : 6), "EXCEPTION 6: Fault " + std::to_string(i) + "\ndetails");
}

} // namespace
} // namespace presentation
