#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/Tasks.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/services/IApplicationServices.h"
#include "tests/presentation/services/ScriptedAnalytics.h"
#include "tests/presentation/services/ScriptedPhone.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

using testing::ElementsAre;

/// Frames pass faster than anything is loaded beside them.
struct LoadedAtOnce final : engine::Tasks {
    void Start(std::function<void()> work) override { work(); }
};

/// A phone whose player has agreed to tell how he plays.
struct Telemetry : testing::Test {
    AndroidPhone Phone;
    LoadedAtOnce Workers;
    const engine::Tasks::StandIn Working{Workers};
    ScriptedAnalytics Service;
    const AnalyticsService::StandIn Listening{Service};
    const ServiceSettings Settings{R"({"DiagnosticsConfigured": true, "Version": 4})"};
    MenuProgram Game{[](app::ProfileData& club) {
                         club.Gems = 70;
                         club.Preferences.PrivacyChoiceMade = club.Preferences.AnalyticsConsent = true;
                     },
                     {.Device = {"tiny", 195, 422}}};

    Telemetry() { Game.Program.App.PushClock(1.0 / 15.0); }

    void Serve() const {
        gameplay::MatchSimulation& match = *Game.Session().Runner()->Simulation();
        for (const auto& prompt : match.OpenPrompts())
            if (prompt.Kind == gameplay::PromptKind::Serve && prompt.Team == match.Config().UserTeam)
                match.Commands().Enqueue(std::make_shared<const gameplay::ServeAtCommand>(
                    prompt.Team, prompt.Opportunity, 1.0f, 7.0f, match.Clock().RealTimeElapsed(), 0.75f));
    }
    template <typename Done>
    void PlayUntil(Done done) {
        for (int i = 0; i < 10 * 60 * 15 && !done(); ++i) {
            if (Game.Session().Runner() && !Game.Session().Preparing()) Serve();
            Game.Frames(1);
        }
        ASSERT_TRUE(done());
    }
    void BeginMatch() {
        Game.Session().StartExhibition("local_club", app::MatchDifficulty::Standard);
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
    Game.Program.App.SetPaused(true);
    Game.Program.App.SetPaused(false);
    Game.Session().Resume();
    PlayUntil([&] { return Game.Session().Destination() == app::AppDestination::Results; });
    Game.Session().AcknowledgeResult(app::AppDestination::Home);
    Game.Frames(1);

    EXPECT_THAT(Service.Names(),
                ElementsAre("brim_storeviewed", "brim_matchstarted", "brim_matchinterrupted", "brim_matchinterrupted",
                            "brim_matchcompleted", "brim_resultviewed", "brim_resultcontinued"));
}

} // namespace
} // namespace presentation
