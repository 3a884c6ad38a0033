/*
 * Checks how values from a remote configuration reach the game: the defaults are set first, then
 * fresh values are fetched, and only after that are the parameters known. The scripted
 * configuration keeps the two callbacks, so a test decides when each step is over and whether the
 * fetch succeeded. Values are brought into fixed ranges, and whatever cannot be read leaves its
 * setting alone.
 */
#include <gtest/gtest.h>

#include <functional>
#include <map>

#include "presentation/device/AndroidFrameRateStep.h"
#include "presentation/services/platform/RemoteConfig.h"
#include "presentation/shell/services/RemoteParameters.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

/// Holds texts, and answers when the test says so. What is no number raises.
struct ScriptedConfig final : RemoteConfig {
    std::map<std::string, std::string, std::less<>> Active;
    std::function<void()> HasDefaults;
    std::function<void(bool)> Fetched;

    void SetDefaults(const Defaults&, std::function<void()> done) override { HasDefaults = std::move(done); }
    void FetchAndActivate(std::function<void(bool)> done) override { Fetched = std::move(done); }
    bool Bool(std::string_view key) override { return Text(key) == "true"; }
    // The conversion throws when the text does not begin with a number, which is how a test makes
    // a value unreadable.
    std::int64_t Integer(std::string_view key) override { return std::stoll(Text(key)); }
    std::string Text(std::string_view key) override { return Active.find(key)->second; }
};

struct RemoteParametersTest : testing::Test {
    Headless Program;
    ScriptedConfig Config;
    const RemoteConfig::StandIn Answering{Config};
    RemoteParameters Parameters;

    // These are the values of an earlier fetch; the spaces and capitals in the last one must not
    // matter.
    RemoteParametersTest() { Hold("true", "1", "0", "5", " FALSE "); }
    // The flag is static, and a test that turned it off would otherwise affect later ones.
    ~RemoteParametersTest() override { AndroidFrameRateStep::RemoteEnabled = true; }

    void Hold(const char* enabled, const char* every, const char* fromDay, const char* gap, const char* step) {
        Config.Active = {{"interstitial_enabled", enabled},
                         {"interstitial_every", every},
                         {"interstitial_from_day", fromDay},
                         {"interstitial_gap_seconds", gap},
                         {"fps_step_enabled", step}};
    }
    /// The service holds the defaults now, and then has fetched, or failed to.
    void Fetch(bool succeeds) {
        Parameters.Start();
        // Starting a second time must not disturb the first.
        Parameters.Start();
        // Fetched is empty until the parameters ask for the fetch, which they do only once the
        // defaults are there; hence this order and the frame after it.
        Config.HasDefaults();
        Program.App.Frame();
        EXPECT_FALSE(Parameters.Known());
        if (succeeds) Hold("true", "50", "4294967303", "100000", "yes");
        Config.Fetched(succeeds);
        Program.App.Frame();
        EXPECT_TRUE(Parameters.Known());
    }
};

TEST_F(RemoteParametersTest, FreshValuesAreBroughtIntoTheirRanges) {
    Fetch(true);
    // 50 becomes 10, 4294967303, which does not fit into 32 bits, becomes 7, and 100000 becomes
    // 3600.
    EXPECT_EQ(Parameters.Interstitials(), (InterstitialSettings{true, 10, 7, 3600}));
    EXPECT_TRUE(AndroidFrameRateStep::RemoteEnabled);
}

TEST_F(RemoteParametersTest, WithoutFreshValuesTheFormerOnesHold) {
    Fetch(false);
    // The lower ends: 1 becomes 2, 0 becomes 2, and 5 becomes 60.
    EXPECT_EQ(Parameters.Interstitials(), (InterstitialSettings{true, 2, 2, 60}));
    EXPECT_FALSE(AndroidFrameRateStep::RemoteEnabled);
}

TEST_F(RemoteParametersTest, WhatCannotBeReadStaysAsItWas) {
    Config.Active["interstitial_every"] = "often";
    Fetch(false);
    // One unreadable number keeps the whole group at its defaults, even though the other three
    // could be read.
    EXPECT_EQ(Parameters.Interstitials(), InterstitialSettings());
    EXPECT_FALSE(AndroidFrameRateStep::RemoteEnabled) << "the two do not depend on each other";
}

} // namespace
} // namespace presentation
