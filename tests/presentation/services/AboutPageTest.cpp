/*
 * Checks the about page and the first page against scripted phone, analytics and settings, to see
 * what the player is asked and what is reported. The fixture sets up the services first, then a
 * program whose club has agreed to nothing, and opens the about page over it. Events count only
 * between the turning on and the turning off of consent. The first page is started anew for builds
 * with different settings.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/platform/Preferences.h"
#include "tests/presentation/services/ScriptedAnalytics.h"
#include "tests/presentation/services/ScriptedPhone.h"
#include "tools/menus/hand/MenuProgram.h"
#include "tools/menus/hand/ScreenFaults.h"

namespace presentation {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// On a phone whose build has everything.
struct AboutPage : testing::Test {
    // Members are constructed from top to bottom and destroyed in reverse, so Game has to stay
    // last: it then starts with the phone, the analytics and the settings in place and ends before
    // them.
    AndroidPhone Phone;
    ScriptedAnalytics Service;
    const AnalyticsService::StandIn Listening{Service};
    const ServiceSettings Settings{
        R"({"PrivacyUrl": "https://game.test/privacy", "SupportUrl": "https://game.test/help",
        "FeedbackEmail": "team@game.test", "DiagnosticsConfigured": true, "AndroidStoreHost": "play.test"})"};
    MenuProgram Game{[](app::ProfileData& club) {
        club.Preferences.PrivacyChoiceMade = club.Preferences.AnalyticsConsent = false;
        club.Preferences.CrashReportsConsent = false;
    }};

    AboutPage() {
        Game.Shell->OpenOverlay("About");
        Game.Settle();
    }
    /// The first shares how he plays, the second failures.
    void Turn(std::size_t toggle) {
        // The toggles are found by class and position, while Hand taps by name, so the wanted one
        // is given a name first. at() throws if the page has fewer toggles.
        Game.Shell->Frame().Safe().FindAll(".toggle").at(toggle)->SetName("wanted");
        Game.Hand.Tap("wanted");
        Game.Settle();
    }
};

TEST_F(AboutPage, AsksForARatingOnceAndTellsWhatWasTappedOnlyWithConsent) {
    // Tapped without consent, so the tap must work but leave no event.
    Game.Hand.Tap("send-feedback");
    EXPECT_THAT(Service.Events, IsEmpty());
    Turn(0);
    EXPECT_TRUE(Game.Saved().Preferences.AnalyticsConsent);
    EXPECT_TRUE(Game.Saved().Preferences.PrivacyChoiceMade);
    EXPECT_FALSE(Game.Saved().Preferences.CrashReportsConsent);
    Game.Hand.Tap("send-feedback");
    Game.Hand.Tap("rate-game");
    EXPECT_THAT(Service.Names(), ElementsAre("brim_feedbacktapped", "brim_ratetapped"));
    EXPECT_FALSE(Game.Hand.Sees("rate-game"));

    // Takes the consent back. The count must stay at the two events sent while it was given.
    Turn(0);
    Game.Hand.Tap("send-feedback");
    EXPECT_EQ(Service.Events.size(), 2);
    // The mark that a rating was tapped is kept in the device's preferences for each version,
    // outside the profile. It is deleted so that later tests find the button again.
    engine::Preferences::Current().Delete("Brimvale.RateTapped." + engine::Platform::Current().Version);
}

TEST_F(AboutPage, IsWholeOnEveryScreen) {
    EXPECT_THAT(ScreenFaults(Game), IsEmpty());
    Game.Hand.Tap("copy-diagnostics");
}

/// Whoever has not been asked has not agreed, and is asked by a later build.
TEST(FirstPage, AcceptsWhatTheBuildHas) {
    const AndroidPhone phone;
    ScriptedAnalytics service;
    const AnalyticsService::StandIn listening{service};
    // A build with a policy but no diagnostics shows the note without asking for consent; only the
    // one with both asks.
    const struct {
        const char* Settings;
        bool HasPolicy, Asks;
    } builds[]{
        {"{}", false, false},
        {R"({"PrivacyUrl": "https://game.test/privacy"})", true, false},
        {R"({"PrivacyUrl": "https://game.test/privacy", "DiagnosticsConfigured": true})", true, true},
    };
    for (const auto& build : builds) {
        const ServiceSettings settings{build.Settings};
        MenuProgram game(MenuProgram::Newcomer, {.BootFrames = 300});
        EXPECT_EQ(game.Shell->Frame().Safe().FindAll(".preference-note").size(), build.HasPolicy ? 1 : 0)
            << build.Settings;
        game.Hand.Tap("first-run-accept");
        game.Settle();
        EXPECT_TRUE(game.Saved().PrivacyNoticeAccepted);
        // Accepting counts as consent only where the build asked. Elsewhere the choice stays open,
        // although the notice itself is accepted.
        EXPECT_EQ(game.Saved().Preferences.PrivacyChoiceMade, build.Asks) << build.Settings;
        EXPECT_EQ(game.Saved().Preferences.AnalyticsConsent, build.Asks) << build.Settings;
    }
}

} // namespace
} // namespace presentation
