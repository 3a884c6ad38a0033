/*
 * Runs the rewarded and the interstitial provider against a scripted advertisement service, from
 * consent through loading and showing to their end. Time moves only through Frame, which advances
 * the clock, runs the program's frame and then ticks both providers. The video provider asks for
 * consent and starts the service; the break provider waits for that and holds back while a match
 * or a video is on. Several tests keep the service's answers and give them late, twice or from
 * another thread, to see that outdated ones have no effect.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "engine/platform/Platform.h"
#include "presentation/services/ads/InterstitialAdProvider.h"
#include "presentation/services/ads/RewardedAdProvider.h"
#include "tests/presentation/services/ScriptedAds.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using testing::ElementsAre;

/// Both providers over a service of the test's, as players have them.
struct AdProviders : testing::Test {
    Headless Program;
    ScriptedAds Service;
    const AdsService::StandIn There{Service};
    // Switched off so that the providers behave as they do for players. The former value is kept
    // for the destructor, as the platform is shared with other tests.
    const bool WasDevelopment = std::exchange(engine::Platform::Current().IsDevelopment, false);
    std::vector<std::string> Heard;
    bool IsInMatch = false;
    std::unique_ptr<RewardedAdProvider> Videos;
    std::unique_ptr<InterstitialAdProvider> Breaks;

    AdProviders() {
        const RewardedAdConfiguration units{false, {}, "video", {}, "break"};
        Videos = std::make_unique<RewardedAdProvider>(units);
        // Both questions go through the Videos pointer each time they are asked, so Breaks follows
        // a provider put in its place, but must not be ticked while there is none.
        Breaks = std::make_unique<InterstitialAdProvider>(
            units, [this] { return Videos->SdkReady(); }, [this] { return IsInMatch || Videos->Showing(); });
        Videos->Wanted = true;
    }
    ~AdProviders() override { engine::Platform::Current().IsDevelopment = WasDevelopment; }

    // The program's frame comes before the ticks, so what it delivers is seen by the providers in
    // the same frame. Tests may drop either provider, hence the checks for null.
    void Frame(double seconds = 0.001) {
        Program.App.PushClock(seconds);
        Program.App.Frame();
        if (Videos) Videos->Tick();
        if (Breaks) Breaks->Tick();
    }
    /// Until all that was asked at once is answered.
    void Settle() {
        // Eight frames of a millisecond let chains of question and answer run through while hardly
        // touching the waiting times under test.
        for (int i = 0; i < 8; ++i) Frame();
    }
    void Pass(double seconds) {
        Frame(seconds);
        Settle();
    }
    void Start() {
        // Only the video provider is started; Breaks goes ahead by itself in its ticks once
        // SdkReady says so.
        Videos->Start();
        Settle();
    }
    AdSignals Listen() {
        const auto note = [this](const char* what) { return [this, what] { Heard.emplace_back(what); }; };
        return {note("opened"), note("earned"), note("closed")};
    }
};

TEST_F(AdProviders, AskThePlayerBeforeAnythingElse) {
    Service.IsAllowed = false;
    Breaks->Wanted = true;
    Start();
    EXPECT_THAT(Service.Calls, ElementsAre("consent", "form"));
    Pass(59.0);
    EXPECT_EQ(Service.Count("consent"), 1);
    Service.IsAllowed = true;
    Pass(2.0);
    // The permission is noticed without a second question: consent and form still stand in the
    // list only once, and both loads follow the start.
    EXPECT_THAT(Service.Calls, ElementsAre("consent", "form", "start", "load video", "load break"));
    EXPECT_TRUE(Videos->CanPresent() && Breaks->CanPresent());
}

TEST_F(AdProviders, DropWhatWasAskedForUnderAFormerConsent) {
    Breaks->Wanted = Service.HasOptions = true;
    Start();
    EXPECT_EQ(Service.Alive(), 2);
    // Withdrawing the permission must also discard what is already loaded, so both advertisements
    // disappear.
    Service.IsAllowed = false;
    Settle();
    EXPECT_EQ(Service.Alive(), 0);

    Service.IsAllowed = Service.HoldsBack = true;
    Settle();
    ASSERT_EQ(Service.Held.size(), 2u) << "both are on their way";
    Service.HoldsBack = false;
    // The privacy options are opened between the two requests and their answers, so these answers
    // belong to a consent that may no longer hold. They are given afterwards and must be thrown
    // away.
    Videos->PrivacyOptions();
    Breaks->Tick();
    for (const auto& answer : Service.Held) answer();
    // Nothing new may be loaded from here on, otherwise fresh advertisements would hide whether
    // the old ones were discarded.
    Videos->Wanted = Breaks->Wanted = false;
    Settle();
    EXPECT_EQ(Service.Alive(), 0);
    EXPECT_FALSE(Videos->CanPresent() || Breaks->CanPresent());
}

TEST_F(AdProviders, TryAgainEverLater) {
    Service.LoadError = AdsError{3, "nothing to show"};
    std::vector<int> codes;
    Videos->LoadFailed.Add([&](int code) { codes.push_back(code); }).Forever();
    Start();
    EXPECT_EQ(Videos->State(), "backoff");
    int loads = 1;
    // The waits grow up to ten minutes and then stay there, which the repeated 600 checks.
    for (const double wait : {60.0, 120.0, 300.0, 600.0, 600.0}) {
        // Stops two seconds short of the wait and then goes one beyond it: for 60 seconds there is
        // no new load at 58 and one at 61.
        Pass(wait - 2.0);
        EXPECT_EQ(Service.Count("load"), loads) << wait;
        Pass(3.0);
        EXPECT_EQ(Service.Count("load"), ++loads) << wait;
    }
    EXPECT_THAT(codes, testing::Each(3));
    Service.LoadError.reset();
    Pass(600.0);
    EXPECT_EQ(Videos->State(), "ready");
}

TEST_F(AdProviders, ThrowOldOnesAway) {
    Start();
    // Without this a new video would be loaded as soon as the old one expires. The one already
    // there stays usable until its age runs out, between 3495 and 3505 seconds.
    Videos->Wanted = false;
    Pass(3495.0);
    EXPECT_TRUE(Videos->CanPresent());
    Pass(10.0);
    EXPECT_FALSE(Videos->CanPresent());
    EXPECT_EQ(Service.Alive(), 0);
}

TEST_F(AdProviders, TellEachSignalOnceInWhateverWayItComes) {
    Start();
    Videos->Show(Listen());
    EXPECT_EQ(Videos->State(), "showing");
    // A copy, because it is used from another thread while the service keeps its own.
    const ServiceAd::Events shown = Service.Shown;
    // Sends every signal twice and a failure after the end, all from a foreign thread. The join
    // makes sure that all have been sent before Heard is read.
    std::thread([&shown] {
        for (const auto* signal :
             {&shown.Opened, &shown.Opened, &shown.Earned, &shown.Earned, &shown.Closed, &shown.Closed})
            (*signal)();
        shown.Failed({1, "too late"});
    }).join();
    EXPECT_TRUE(Heard.empty()) << "before the main thread's next frame";
    Settle();
    EXPECT_THAT(Heard, ElementsAre("opened", "earned", "closed"));
    EXPECT_EQ(Videos->State(), "ready") << "with the next one";

    // A show that throws must still report its end, and at once, so that whoever waits for it can
    // go on.
    Service.OnShow = [] { throw std::runtime_error("no window"); };
    Videos->Show(Listen());
    EXPECT_EQ(Heard.back(), "closed");
}

TEST_F(AdProviders, AnAbandonedOneIsNotHeardAgain) {
    Breaks->Wanted = true;
    Start();
    Breaks->Show(Listen());
    Breaks->Abandon();
    // The service reports the end of an advertisement that has been given up, and its listener
    // must not hear of it.
    Service.Shown.Closed();
    Settle();
    EXPECT_TRUE(Heard.empty());
    EXPECT_FALSE(Breaks->Wanted);
    // Abandoning also cleared Wanted, so nothing is loaded. Show then answers with closed
    // directly, without needing a frame.
    Breaks->Show(Listen());
    EXPECT_THAT(Heard, ElementsAre("closed")) << "there is none";
}

TEST_F(AdProviders, LoadNothingBetweenMatchesWhileOneIsOn) {
    IsInMatch = Breaks->Wanted = true;
    Start();
    EXPECT_EQ(Service.Count("load break"), 0);
    IsInMatch = false;
    Settle();
    EXPECT_TRUE(Breaks->CanPresent());
    // Breaks is loaded by now, so the match alone is what keeps it from being presented.
    IsInMatch = true;
    EXPECT_FALSE(Breaks->CanPresent());
}

TEST_F(AdProviders, AnswersAfterTheirEndReachNobody) {
    Service.HoldsBack = true;
    // The consent, the form, the start and the first video.
    for (std::size_t answered = 0; answered < 4; ++answered) {
        Service.Held.clear();
        // A provider apart from the fixture's Videos, which is never started here, so each held
        // answer belongs to this one.
        auto provider = std::make_unique<RewardedAdProvider>(RewardedAdConfiguration{});
        provider->Wanted = true;
        provider->Start();
        for (std::size_t i = 0; i < answered; ++i) {
            Service.Held.at(i)();
            Frame();
            provider->Tick();
        }
        // Each answer leads to exactly one further request, so the last held one is still open
        // when the provider ends.
        ASSERT_EQ(Service.Held.size(), answered + 1);
        provider = nullptr;
        // Answers a provider that no longer exists, and from another thread. In the last round the
        // answer brings a loaded video, which must not stay alive without an owner.
        std::thread(Service.Held.back()).join();
        Frame();
        EXPECT_EQ(Service.Alive(), 0) << "after " << answered << " answers";
    }
}

TEST_F(AdProviders, HoldThePreparationForAVideoThatLoads) {
    Service.HoldsBack = true;
    Videos->Start();
    // Answers the consent, the form and the start, which leaves the request for the video open and
    // the state at loading.
    for (std::size_t i = 0; i < 3; ++i) {
        Service.Held.at(i)();
        Settle();
    }
    ASSERT_EQ(Videos->State(), "loading");
    const auto mayLeave = [&](std::optional<double> since, bool isOffline = false) {
        return RewardedAdProvider::PreparationMayLeave(since, isOffline, Videos.get());
    };
    EXPECT_FALSE(mayLeave({}, true)) << "its own show comes first";
    // A loading video holds the preparation for less than a second: 0.9 is too early, 1.0 is
    // enough, and offline there is nothing to wait for.
    EXPECT_FALSE(mayLeave(0.9));
    EXPECT_TRUE(mayLeave(0.9, true));
    EXPECT_TRUE(mayLeave(1.0));
}

TEST_F(AdProviders, TestAdvertisementsComeWithoutAConsentThatNobodyCouldGive) {
    Service.IsAllowed = false;
    Service.ConsentError = AdsError{1, "no network"};
    Start();
    EXPECT_EQ(Service.Count("start"), 0) << "players are asked first";
    Videos = nullptr;
    Breaks = nullptr;
    // A default configuration takes the place of the fixture's, which turns test advertisements
    // off. This one must start although the consent fails. Breaks stays null, which Frame allows.
    Videos = std::make_unique<RewardedAdProvider>(RewardedAdConfiguration{});
    Start();
    EXPECT_EQ(Service.Count("start"), 1);
}

} // namespace
} // namespace presentation
