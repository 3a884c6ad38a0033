/*
 * Checks the small rules that decide when advertisements may appear: which day is believed, how
 * long somebody has played, whether an offer shows on a visit, and which settings and unit ids
 * apply. All inputs are passed in as plain values, so no program, device clock or advertisement
 * service is needed. Most cases sit right at a limit, and some depend on the calls before them.
 */
#include <gtest/gtest.h>

#include "base/Clock.h"
#include "presentation/services/ads/AdOfferGate.h"
#include "presentation/services/ads/ForegroundPlayClock.h"
#include "presentation/services/ads/InterstitialSettings.h"
#include "presentation/services/ads/RewardedAdConfiguration.h"
#include "presentation/services/ads/TileClock.h"

namespace presentation {
namespace {

constexpr std::int64_t Hour = 3600 * base::TicksPerSecond;
/// Midnight before Saturday, 2025-11-29.
constexpr std::int64_t Midnight = 739'583 * 24 * Hour;

TEST(TileClock, BelievesTheDeviceUpToADayAhead) {
    // Day is the local day expected, or empty when no time is believed. Sources that a case does
    // not name keep their defaults. In the refused case the trusted time falls on the 28th and the
    // device's on the 30th, two dates apart. In the last case the offset of an hour moves the
    // trusted time to the 29th and the device's to the 30th, which is one day ahead and allowed.
    struct {
        const char* Name;
        TileClock::Sources Sources;
        std::string Day;
    } const cases[] = {
        {"nothing to compare with", {.Device = Midnight}, "2025-11-29"},
        {"the evening before", {.Trusted = Midnight - Hour, .Device = Midnight + Hour}, "2025-11-29"},
        {"two calendar days", {.Trusted = Midnight - Hour, .Device = Midnight + 24 * Hour}, ""},
        {"set back", {.Trusted = Midnight, .Device = Midnight - 90 * Hour}, "2025-11-29"},
        {"a server knows better",
         {.Trusted = Midnight, .Server = Midnight + Hour, .Device = 2 * Midnight},
         "2025-11-29"},
        {"east of Greenwich", {.Device = Midnight - Hour, .Offset = 2 * Hour}, "2025-11-29"},
        {"both dates are local",
         {.Trusted = Midnight - Hour, .Device = Midnight + 23 * Hour, .Offset = Hour},
         "2025-11-30"},
    };
    for (const auto& [name, sources, day] : cases) {
        const auto time = TileClock::Read(sources);
        EXPECT_EQ(time ? time->LocalDay : "", day) << name;
    }
}

TEST(TileClock, RemembersTheLatestTimeOnly) {
    app::ProfileData club;
    TileClock::Remember(club, Midnight);
    TileClock::Remember(club, Midnight - Hour);
    EXPECT_EQ(club.TrustedUtcTicks, Midnight);
    // A sixth of an hour is ten minutes. One tick less is not worth a save, exactly ten minutes
    // is.
    EXPECT_FALSE(TileClock::WorthSaving(club, Midnight + Hour / 6 - 1));
    EXPECT_TRUE(TileClock::WorthSaving(club, Midnight + Hour / 6));
}

TEST(ForegroundPlayClock, CountsWhatBeganAsPlay) {
    ForegroundPlayClock clock;
    // A stretch counts if play was on at its start: 10 to 12 gives 2 seconds, 12 to 20 gives none.
    // The step back to 15 adds nothing and does not move the clock back, so 21 adds 1 after 20 and
    // not 6 after 15.
    for (const auto& [now, isPlaying] :
         {std::pair{10.0, true}, {12.0, false}, {20.0, true}, {15.0, true}, {21.0, true}})
        clock.Sample(now, isPlaying);
    // A time that is not a number must be ignored, or the sum would stay NaN from then on.
    clock.Sample(std::nan(""), false);
    EXPECT_DOUBLE_EQ(clock.Seconds(), 3.0);
}

TEST(AdOfferGate, DecidesOnceForEachVisit) {
    AdOfferGate gate;
    EXPECT_EQ(gate.Offer("Home", "gold", false, false), AdOffer::Hidden);
    EXPECT_EQ(gate.Offer("Home", "gold", true, false), AdOffer::Hidden) << "it came too late for this visit";
    EXPECT_EQ(gate.Offer("Home", "gems", true, false), AdOffer::Ready);
    // An offer once shown on a visit turns to Waiting when its video is gone; only one that began
    // hidden stays hidden.
    EXPECT_EQ(gate.Offer("Home", "gems", false, false), AdOffer::Waiting) << "it does not vanish under the finger";
    // Home is still among the pages, so the visit goes on. It ends below, when Store stands there
    // alone, and the next visit to Home decides afresh.
    gate.Visit({"Home", "Home|Sheet"});
    EXPECT_EQ(gate.Offer("Home", "gold", true, false), AdOffer::Hidden) << "a sheet opened over the same visit";
    gate.Visit({"Store"});
    gate.Visit({"Home"});
    EXPECT_EQ(gate.Offer("Home", "gold", true, false), AdOffer::Ready);
}

TEST(InterstitialSettings, KeepWithinTheirRanges) {
    // Each number lies outside its range: 1, 0 and 10 are raised to 2, 2 and 60, while 50, 99 and
    // 10,000 are lowered to 10, 30 and 3600.
    const InterstitialSettings least{true, 1, 0, 10, false}, most{true, 50, 99, 10'000, false};
    EXPECT_EQ(least.Clamped(), (InterstitialSettings{true, 2, 2, 60, false}));
    EXPECT_EQ(most.Clamped(), (InterstitialSettings{true, 10, 30, 3600, false}));
    // With Preview set the first day may be 1 instead of 2, and 0 is still raised to it.
    EXPECT_EQ((InterstitialSettings{.FromDay = 0, .Preview = true}.Clamped().FromDay), 1);
}

TEST(RewardedAdConfiguration, KeepsPlayersAndTestersApart) {
    RewardedAdConfiguration real{false, "ios", "android", "ios-break", "android-break"};
    // The first argument chooses between iOS and Android, the second tells of a development build,
    // which gets the test unit whatever ids are configured.
    EXPECT_EQ(real.UnitId(true, false), "ios");
    EXPECT_EQ(real.InterstitialUnitId(false, false), "android-break");
    EXPECT_EQ(real.UnitId(true, true), RewardedAdConfiguration::IosTestUnit) << "a development build";
    real.UseTestAds = true;
    EXPECT_EQ(real.InterstitialUnitId(false, false), RewardedAdConfiguration::AndroidTestInterstitial);
}

} // namespace
} // namespace presentation
