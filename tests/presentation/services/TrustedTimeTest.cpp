/*
 * Checks when the time of a server is asked for and which answers are accepted. ScriptedDate
 * collects the callbacks instead of answering, so a test decides when an answer comes, and
 * Outcomes keeps the results that are reported. Time moves through Pass, in one long frame.
 */
#include <gtest/gtest.h>

#include "presentation/services/IApplicationServices.h"
#include "presentation/services/platform/ServerDate.h"
#include "presentation/shell/services/TrustedTime.h"
#include "tests/presentation/services/ScriptedPhone.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

// Keeps callbacks after use, so the size of Asked is the number of requests so far.
struct ScriptedDate final : ServerDate {
    std::vector<Answer> Asked;

    void Ask(const std::string&, Answer answer) override { Asked.push_back(std::move(answer)); }
};

struct Outcomes final : IApplicationServices {
    std::vector<std::int64_t> Checked;

    void Track(ApplicationEvent event, std::int64_t value) override {
        if (event == ApplicationEvent::ServerTimeChecked) Checked.push_back(value);
    }
};

struct TrustedTimeTest : testing::Test {
    /// The menus' own time is without an address, and asks nobody.
    MenuProgram Game;
    // Comes after Game and before Time, so that only the object under test finds the address.
    const ServiceSettings Settings{R"({"ServerTimeUrl": "https://time.test/"})"};
    ScriptedDate Server;
    const ServerDate::StandIn Asking{Server};
    Outcomes Services;
    int Changes = 0;
    // Declared last, so it ends before what it refers to; a pointer, so that a test can end it
    // sooner.
    std::unique_ptr<TrustedTime> Time = std::make_unique<TrustedTime>(Game.Session(), Services, [this] { ++Changes; });

    /// Asks as every frame does.
    void Pass(double seconds) {
        Game.Program.App.PushClock(seconds);
        Game.Frames(1);
        Game.Program.App.PushClock(1.0 / 60.0);
        Time->Ask(false);
    }
    // Answers the latest request, then runs a frame in which the answer can take effect.
    void Answer(std::optional<std::int64_t> utcTicks) {
        Server.Asked.back()(utcTicks);
        Game.Frames(1);
    }
};

TEST_F(TrustedTimeTest, IsAskedForEveryHalfHourAndSoonerAfterAFailure) {
    Time->Ask(false);
    Time->Ask(true);
    EXPECT_EQ(Server.Asked.size(), 1) << "one at a time";
    Answer(std::nullopt);
    Pass(100);
    EXPECT_EQ(Server.Asked.size(), 1);
    // 130 seconds after the failure it asks again; 100 were too few.
    Pass(30);
    ASSERT_EQ(Server.Asked.size(), 2);

    const std::int64_t noon = Game.Clock.UtcTicks();
    Answer(noon);
    EXPECT_EQ(Game.Club().TrustedUtcTicks, noon);
    EXPECT_EQ(Changes, 1) << "what waited for a time can be shown";
    EXPECT_EQ(Services.Checked, std::vector<std::int64_t>{0}) << "only the first outcome counts";
    // Still short of the 1,800 seconds of half an hour, but a forced request does not wait for
    // them.
    Pass(1700);
    EXPECT_EQ(Server.Asked.size(), 2);
    Time->Ask(true);
    EXPECT_EQ(Server.Asked.size(), 3) << "the player came back";
}

TEST_F(TrustedTimeTest, RunsOnWhateverTheDeviceSaysOnceItWasHeard) {
    Time->Ask(true);
    const std::int64_t noon = Game.Clock.UtcTicks();
    Answer(noon);
    // The device's clock jumps two days ahead, while just a minute of frames goes by. The time
    // must follow the frames; the tolerance covers the short frame in Answer.
    Game.Clock.Pass(std::chrono::hours(48));
    Pass(60);
    const auto now = Time->Now();
    ASSERT_TRUE(now);
    EXPECT_EQ(now->LocalDay, "2025-11-29");
    EXPECT_NEAR(static_cast<double>(now->UtcTicks - noon) / base::TicksPerSecond, 60.0, 0.1);
}

TEST_F(TrustedTimeTest, AnAnswerThatComesTooLateIsNone) {
    Time->Ask(true);
    // After 16 seconds the request has been given up, so even a correct time changes nothing and
    // no outcome is reported.
    Pass(16);
    Answer(Game.Clock.UtcTicks());
    EXPECT_EQ(Game.Saved().TrustedUtcTicks, 0);
    EXPECT_TRUE(Services.Checked.empty());
    Pass(121);
    EXPECT_EQ(Server.Asked.size(), 2);

    // The second request is still open when its owner ends, so its callback must cope with that.
    Time = nullptr;
    Answer(Game.Clock.UtcTicks());
    EXPECT_EQ(Game.Saved().TrustedUtcTicks, 0) << "nobody waits for it any more";
}

TEST(TrustedTime, IsNotAskedForWithoutAnAddress) {
    ScriptedDate server;
    const ServerDate::StandIn asking{server};
    MenuProgram game;
    Outcomes services;
    // No settings are in place here, so even a forced request goes nowhere.
    TrustedTime(game.Session(), services, [] {}).Ask(true);
    EXPECT_TRUE(server.Asked.empty());
}

} // namespace
} // namespace presentation
