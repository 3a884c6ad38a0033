/*
 * Checks that usage data and crash reports reach the service only as far as the player has agreed.
 * A test applies preferences to the provider, lets the program run a frame, and compares the calls
 * that the scripted service wrote down. The second test holds back the service's answer to its
 * start, to see what happens when that comes late, from another thread, twice, or after the
 * provider is gone.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "presentation/services/telemetry/DiagnosticsProvider.h"
#include "tests/presentation/services/ScriptedAnalytics.h"
#include "tests/presentation/services/ScriptedPhone.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// The order of the members matters: the service is replaced before the provider is made, and as
// members are destroyed in reverse, the provider goes while both still exist.
struct DiagnosticsTest : testing::Test {
    AndroidPhone Phone;
    Headless Program;
    ScriptedAnalytics Service;
    const AnalyticsService::StandIn Listening{Service};
    std::unique_ptr<DiagnosticsProvider> Provider =
        std::make_unique<DiagnosticsProvider>(PlatformServiceConfiguration{.DiagnosticsConfigured = true});

    std::vector<std::string> Choose(bool analytics, bool crashes) { return Apply(true, analytics, crashes); }
    /// What the service is told then.
    std::vector<std::string> Apply(bool hasChosen, bool analytics, bool crashes) {
        app::PlayerPreferences preferences;
        preferences.PrivacyChoiceMade = hasChosen;
        preferences.AnalyticsConsent = analytics;
        preferences.CrashReportsConsent = crashes;
        // Emptied first, so that the result holds only what this one choice has caused.
        Service.Calls.clear();
        Provider->Apply(preferences);
        Program.App.Frame();
        return Service.Calls;
    }
    // One event and one property, as the two are treated differently while consent is lacking.
    void Tell() {
        Provider->Record({.Event = ApplicationEvent::RateTapped});
        Provider->Describe({{"controls", "Chips only"}});
    }
};

TEST_F(DiagnosticsTest, NothingIsToldWithoutConsent) {
    const auto allOff = ElementsAre("consent denied", "analytics off", "crashes off");
    // Both consents are set here, but they do not count as long as PrivacyChoiceMade is false.
    EXPECT_THAT(Apply(false, true, true), allOff) << "he has not chosen yet";
    Tell();
    EXPECT_THAT(Choose(false, false), allOff);
    Tell();
    EXPECT_THAT(Choose(false, true), ElementsAre("consent denied", "analytics off", "crashes on"));
    Tell();
    EXPECT_THAT(Service.Events, IsEmpty());

    // The property described during the refusal is sent now, while the events of that time are
    // lost.
    EXPECT_THAT(Choose(true, false),
                ElementsAre("consent granted", "analytics on", "crashes off", "property controls"));
    EXPECT_THAT(Service.Events, IsEmpty()) << "what happened before stays untold";
    Tell();
    EXPECT_THAT(Service.Names(), ElementsAre("brim_ratetapped"));

    EXPECT_THAT(Choose(false, false), allOff);
    Tell();
    // Still the one event from before, so withdrawn consent takes effect at once.
    EXPECT_EQ(Service.Events.size(), 1);
}

TEST_F(DiagnosticsTest, TheServiceMayStartLateTwiceOrForNobody) {
    Service.StartsAtOnce = false;
    EXPECT_THAT(Choose(true, true), IsEmpty());
    EXPECT_THAT(Choose(false, true), IsEmpty());
    ASSERT_EQ(Service.Starting.size(), 1) << "it is starting already";
    // The answer comes from another thread; joining it makes sure that it was given before the
    // frame that follows.
    std::thread([&] { Service.Starting[0](false); }).join();
    Program.App.Frame();
    EXPECT_FALSE(Provider->Ready());

    // After a failed start the next choice asks the service again, hence the second entry.
    Choose(false, true);
    ASSERT_EQ(Service.Starting.size(), 2);
    Service.Starting[1](true);
    // A second answer to the same start is ignored, even though it contradicts the first.
    Service.Starting[1](false);
    Program.App.Frame();
    EXPECT_TRUE(Provider->Ready());
    EXPECT_THAT(Service.Calls, ElementsAre("consent denied", "analytics off", "crashes on"));
    Provider = nullptr;
    EXPECT_THAT(Service.Calls, Contains("release"));

    Provider = std::make_unique<DiagnosticsProvider>(PlatformServiceConfiguration{.DiagnosticsConfigured = true});
    Choose(true, true);
    Provider = nullptr;
    Service.Starting[2](true);
    Program.App.Frame();
    // Choose emptied the list before the provider went, so this also shows that a provider whose
    // service never started does not release it.
    EXPECT_THAT(Service.Calls, IsEmpty());
}

} // namespace
} // namespace presentation
