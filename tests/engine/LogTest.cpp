/*
 * Checks the log, its file, the listeners and the tasks, above all which thread and which frame
 * each of them runs in. Listeners of Written() are called at once by the thread that writes, while
 * those of Received() and posted tasks wait for the next App.Frame(). A listener or task that
 * throws must not stop the others.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <stdexcept>
#include <thread>

#include "base/Files.h"
#include "base/Identifier.h"
#include "engine/core/LogFile.h"
#include "engine/core/Tasks.h"
#include "tools/harness/Headless.h"

using namespace engine;

TEST(Log, TellsWritingThreadsAtOnceAndTheMainThreadInAFrame) {
    Headless program;
    std::vector<std::string> written, received;
    auto broken = Log::Received().Add([](const LogLine&) { throw std::runtime_error("no"); });
    auto first = Log::Written().Add([&](const LogLine& line) { written.push_back(line.Where + "/" + line.Text); });
    // Guarded() turns the exception into a line that names where it happened. The thread is joined
    // before the list is read, so the two threads do not use it at the same time.
    std::thread([] {
        Guarded("Staging", [] { throw std::runtime_error("no floor"); });
        Log::Warning("no net");
    }).join();
    EXPECT_EQ(written, (std::vector<std::string>{"Staging/no floor", "/no net"}));
    program.App.Frame();
    // Added after the frame that passed on the earlier lines, so it gets only "ready", and that
    // not before the next frame.
    auto second = Log::Received().Add([&](const LogLine& line) { received.push_back(line.Text); });
    Log::Info("ready");
    EXPECT_TRUE(received.empty());
    program.App.Frame();
    EXPECT_EQ(received, std::vector<std::string>{"ready"});
    broken.End();
    first.End();
    second.End();
}

TEST(Log, TheTerminalShowsWhatIsWrongAndAFileShowsAll) {
    const std::string path = std::filesystem::temp_directory_path() / base::NewIdentifier();
    // The file object lives for one call, so the second call opens the same path again and must
    // begin it anew.
    const auto logged = [&] {
        const LogFile file(path);
        Log::Info("ready");
        Guarded("Staging", [] { throw std::runtime_error("no floor"); });
    };
    testing::internal::CaptureStderr();
    logged();
    logged();
    // The terminal gets the failure of both runs but not the plain "ready"; the file has both
    // lines, of the last run alone.
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "Staging: no floor\nStaging: no floor\n");
    EXPECT_EQ(base::Files::Current().Read(path), "ready\nStaging: no floor\n") << "each start begins a new one";
    std::filesystem::remove(path);
}

TEST(Notice, ABrokenListenerEndsAlone) {
    Headless program;
    int called = 0;
    // The failing listener is added first, so the count below shows that the one after it is still
    // called.
    const auto broken = program.App.FrameEnded.Add([] { throw std::runtime_error("no"); });
    const auto sound = program.App.FrameEnded.Add([&] { ++called; });
    program.App.Frame();
    EXPECT_EQ(called, 1);
}

TEST(Tasks, RunOnAWorkerAndComeBackInOrder) {
    Headless program;
    const auto main = std::this_thread::get_id();
    auto worker = Tasks::Run([] { return std::this_thread::get_id(); });
    // Take() waits for the worker and hands over its result, after which the task no longer
    // exists. If the work threw, Take() throws the same in the caller.
    EXPECT_NE(worker.Take(), main);
    EXPECT_FALSE(worker.Exists());
    auto failing = Tasks::Run([]() -> int { throw std::runtime_error("torn cloth"); });
    EXPECT_THROW(failing.Take(), std::runtime_error);

    std::string order;
    Tasks::Post([&] {
        // Posted while the frame is already running tasks, so it waits for the next one: "abc"
        // first, then "abcd". The failure in the second task does not keep the third from running.
        order += 'a';
        Tasks::Post([&] { order += 'd'; });
    });
    Tasks::Post([&] {
        order += 'b';
        throw std::runtime_error("no");
    });
    Tasks::Post([&] { order += 'c'; });
    program.App.Frame();
    EXPECT_EQ(order, "abc");
    program.App.Frame();
    EXPECT_EQ(order, "abcd");
}
