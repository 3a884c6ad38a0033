/*
 * Plays the game without a screen and compares what it tells the analytics service, event by
 * event, with what is expected. The Telemetry fixture puts scripted services in place, then starts
 * a program whose player has agreed to be counted, and its helpers drive matches frame by frame.
 * Its tests cover a whole match, a result whose save fails at first, and a purchase that is
 * delivered twice. The last test builds the shell by hand on an empty disk, since there the
 * consent has yet to be given.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/economy/StoreCatalog.h"
#include "engine/scene/Scene.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/menus/RenderPass.h"
#include "presentation/services/IApplicationServices.h"
#include "tests/ServeForUser.h"
#include "tests/presentation/services/ScriptedAnalytics.h"
#include "tests/presentation/services/ScriptedPhone.h"
#include "tools/harness/AtOnce.h"
#include "tools/harness/FilesBelow.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

/// What was told of the game itself; videos have tests of their own.
std::vector<ScriptedAnalytics::Event> PlayedEvents(const ScriptedAnalytics& service) {
    // Works on a copy, so the service keeps its full record. Positions in the result can differ
    // from those in Service.Events, where videos count as well.
    auto events = service.Events;
    std::erase_if(events, [](const auto& event) { return event.Name.starts_with("brim_ad"); });
    return events;
}
std::vector<std::string> Played(const ScriptedAnalytics& service) {
    std::vector<std::string> names;
    for (const auto& event : PlayedEvents(service)) names.push_back(event.Name);
    return names;
}

/// A phone whose player has agreed to tell how he plays.
struct Telemetry : testing::Test {
    AndroidPhone Phone;
    AtOnce Workers;
    ScriptedStore Store;
    const BillingBridges::StandIn Selling{Store};
    ScriptedAnalytics Service;
    const AnalyticsService::StandIn Listening{Service};
    const ServiceSettings Settings{R"({"DiagnosticsConfigured": true, "Version": 4})"};
    MenuProgram Game{[](app::ProfileData& club) {
                         club.Gems = 70;
                         club.Preferences.PrivacyChoiceMade = club.Preferences.AnalyticsConsent = true;
                     },
                     {.Device = {"tiny", 195, 422}}};

    // Each frame lasts a fifteenth of a second, so that a whole match takes fewer frames.
    Telemetry() { Game.Program.App.PushClock(1.0 / 15.0); }

    // Runs frames until the condition holds, serving for the player so that no rally waits for a
    // finger. A failure here leaves only this helper, and the test goes on after it.
    template <typename Done>
    void PlayUntil(Done done) {
        // Ten minutes of play at 15 frames a second, 9,000 frames in all, after which the wait is
        // given up.
        for (int i = 0; i < 10 * 60 * 15 && !done(); ++i) {
            if (Game.Session().Runner() && !Game.Session().Preparing())
                ServeForUser(*Game.Session().Runner()->Simulation());
            Game.Frames(1);
        }
        // Asked once more, because the loop also ends when its frames are used up.
        ASSERT_TRUE(done());
    }
    void BeginMatch() {
        Game.Session().StartCareer("local-01");
        // The runner can be there while the match is still being prepared, so both are waited for.
        PlayUntil([&] { return Game.Session().Runner() && !Game.Session().Preparing(); });
    }
};

TEST_F(Telemetry, TellsAMatchFromItsStartToItsResult) {
    Game.Hand.Tap("tab-Store");
    Game.Session().Navigate(app::AppDestination::Home);
    BeginMatch();
    Game.Session().Pause();
    Game.Session().Resume();
    Game.Frames(15);
    // Leaving the app is told twice: once for the leaving and once for the pause that it causes.
    // That is why the match has to be resumed again below.
    Game.Program.App.SetPaused(true);
    Game.Program.App.SetPaused(false);
    Game.Session().Resume();
    PlayUntil([&] { return Game.Session().Destination() == app::AppDestination::Results; });
    Game.Session().AcknowledgeResult(app::AppDestination::Home);
    Game.Frames(1);

    EXPECT_THAT(Played(Service), ElementsAre("brim_storeviewed", "brim_matchstarted", "brim_matchinterrupted",
                                             "brim_matchinterrupted", "brim_matchinterrupted", "brim_matchcompleted",
                                             "brim_resultviewed", "brim_resultcontinued"));
    const auto events = PlayedEvents(Service);
    // The scripted service notes a number with its type behind it: i for a whole number, d for a
    // fraction.
    EXPECT_EQ(events[0]["value"], "70i") << "the gems in the wallet";
    EXPECT_EQ(events[0]["config_version"], "4i");
    EXPECT_EQ(events[2]["value"], "1i") << "paused";
    EXPECT_EQ(events[3]["value"], "3i") << "left the app";
    EXPECT_EQ(events[4]["value"], "1i") << "which paused it";
    const ScriptedAnalytics::Event& completed = events[5];
    std::string keys;
    // The keys are joined in the order in which they were told, so a parameter that is added,
    // dropped or moved fails the comparison.
    for (const auto& [key, value] : completed.All) keys += key + " ";
    EXPECT_EQ(keys,
              "build build_id content_version rules_version config_version value foreground_seconds receptions "
              "attempts missed mode difficulty fixture opponent timing_level controls league card_levels "
              "fixture_attempt losses_since_win user_score opponent_score stars_new ");
    EXPECT_EQ(completed["mode"], "League");
    EXPECT_TRUE(completed["foreground_seconds"].ends_with("d"));
    const app::MatchResultData result = Game.Saved().PendingResult;
    EXPECT_EQ(completed["opponent_score"], std::to_string(result.OpponentScore) + "i");
    // Looks through all events, those about videos included: this name must not leave the device
    // under any key.
    for (const auto& event : Service.Events)
        for (const auto& [key, value] : event.All) EXPECT_NE(event[key], "Bayside VC");
}

TEST_F(Telemetry, AResultThatIsSavedLateIsToldOnce) {
    BeginMatch();
    // Waits for a match point of the far side whose rally already has its checkpoint in the
    // profile. The disk then breaks after that save, and if the far side wins the rally, the next
    // thing to be saved is the result.
    PlayUntil([&] {
        const gameplay::MatchSimulation& match = *Game.Session().Runner()->Simulation();
        return match.Rules().IsMatchPoint(gameplay::TeamSide::Far) &&
               Game.Shell->Profile()->CheckpointRallyId == match.LatestPointStartCheckpoint()->RallyId;
    });
    Game.BreakDisk();
    PlayUntil([&] { return Game.Session().SaveBlocked(); });
    Game.RepairDisk();
    Game.Session().RetrySave();
    // The blocked save has interrupted the match, so after the retry it still has to be resumed.
    Game.Session().Resume();
    PlayUntil([&] { return Game.Session().Destination() == app::AppDestination::Results; });
    // The result was saved in two attempts, yet completion appears once, and the failure is told
    // before it.
    EXPECT_THAT(Played(Service), ElementsAre("brim_matchstarted", "brim_savefailed", "brim_matchinterrupted",
                                             "brim_matchcompleted", "brim_resultviewed"));
}

TEST_F(Telemetry, APurchaseIsToldWhenItBeginsAndOnceWhenItIsCredited) {
    const std::string pack = app::StoreCatalog::ListedGemPacks().front().ProductId;
    Store.Sell(pack);
    // Lets the program hear the price and that the store is available before it tries to buy.
    Game.Frames(2);
    Game.Shell->Services().PurchaseGems(pack);
    Store.Pay("order", pack);
    // No frame has passed since the payment, so the order is still open and its product known.
    // Both deliveries wait in the queue together, and the second must not be credited again.
    Store.Deliver("order");
    Game.Frames(2);
    EXPECT_THAT(Played(Service), ElementsAre("brim_purchasestarted", "brim_purchasecredited"));
    EXPECT_EQ(Service.Events[1]["product"], pack);
    EXPECT_EQ(Service.Events[1]["value"], std::to_string(app::StoreCatalog::ProductCode(pack)) + "i");
}

/// The program as a newcomer starts it.
TEST(FirstRunTelemetry, BeginsWhenTheNewcomerHasAccepted) {
    const AndroidPhone phone;
    ScriptedAnalytics service;
    const AnalyticsService::StandIn listening{service};
    const ServiceSettings settings{R"({"DiagnosticsConfigured": true})"};
    AtOnce workers;
    Headless program(390, 844);
    // An empty disk in memory is what makes the player a newcomer: there is no profile to load.
    MemoryFiles disk;
    FilesBelow files{program.App.DataPath() + "/Profile", disk};
    const base::Files::StandIn inMemory{files};
    auto& shell =
        engine::Node::Create("Brimvale").Add<ApplicationShell>(RenderPass::Make, ApplicationShell::Backdrop::None);
    const auto pass = [&](int frames) {
        for (int i = 0; i < frames; ++i) program.App.Frame();
    };
    pass(300);
    const MenuHand hand(shell.Frame().Panel());
    // Before the player has accepted anything, 300 frames bring just these three calls, all of
    // which switch something off.
    EXPECT_THAT(service.Calls, ElementsAre("consent denied", "analytics off", "crashes off"));
    for (const char* control : {"first-run-accept", "first-run-next", "first-run-start"}) {
        hand.Tap(control);
        pass(30);
    }
    ASSERT_TRUE(shell.Session().Practice());
    // Pausing and leaving the app during the practice are not told as interruptions of a match, as
    // the list below shows.
    shell.Session().Pause();
    program.App.SetPaused(true);
    program.App.SetPaused(false);
    shell.Session().SkipTraining();
    pass(60);
    EXPECT_THAT(service.Calls, Contains("analytics on"));
    EXPECT_THAT(Played(service), ElementsAre("brim_difficultychosen", "brim_controlschosen", "brim_trainingskipped"))
        << "a warm-up can be left at any time";
    EXPECT_EQ(service.Events[0]["choice_source"], "First run");
    EXPECT_EQ(service.Events[0]["timing_level"], "Standard");
    // The shell belongs to the scene and not to this test, so it is removed here, while the
    // services and files it uses still exist.
    engine::Scene::Clear();
}

} // namespace
} // namespace presentation
