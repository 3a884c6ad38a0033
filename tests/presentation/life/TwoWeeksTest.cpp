/*
 * Plays a newcomer's club through fourteen days of the same eight deeds, once with no store and
 * once with scripted services for purchases, ads, analytics, ratings and the server's date. A deed
 * runs between two trips to the home screen, and now and then the disk is set to fail, which ends
 * the program wherever the deed then stands. The program is then restarted, and the saved profile
 * is compared with what the repository held just before. Weeks keeps the game, the random numbers
 * and the count of ends; LiveForTwoWeeks checks gifts and memory day by day and hands the last
 * club to the tests.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <malloc.h>

#include <random>

#include "app/economy/StoreCatalog.h"
#include "presentation/services/platform/ReviewBridge.h"
#include "presentation/services/platform/ServerDate.h"
#include "tests/presentation/life/Life.h"
#include "tests/presentation/services/ScriptedAds.h"
#include "tests/presentation/services/ScriptedAnalytics.h"
#include "tests/presentation/services/ScriptedPhone.h"
#include "tests/presentation/training/WarmUpPlayer.h"
#include "tools/menus/hand/ScreenFaults.h"

namespace presentation {
namespace {

using namespace std::chrono_literals;
using app::ProfileData;

/// What a player keeps whatever happens.
std::vector<std::size_t> Achievements(const ProfileData& club) {
    // Levels are added up over the cards: two cards at levels 2 and 3 give 5. Credits and gems
    // stay out of the list, because a purchase rightly lowers them.
    std::size_t levels = 0;
    for (const app::CardStackData& card : club.Cards) levels += static_cast<std::size_t>(card.Level);
    // The place in this list is the number that a failure in BeginAnew prints, from 0 for the kits
    // to 9 for the sum of levels.
    return {club.OwnedKitIds.size(),
            club.OwnedShoeIds.size(),
            club.OwnedLookIds.size(),
            club.ClearedFixtureIds.size(),
            club.EarnedTrophyIds.size(),
            club.GemLedger.size(),
            std::size_t(club.CareerRuns),
            std::size_t(club.Revision),
            std::size_t(club.DailyGiftsClaimed),
            levels};
}

/// A newcomer's days. Now and then the program ends in the middle of a save, whatever the player
/// is doing.
class Weeks : Life {
public:
    /// Of a phone, for real money.
    explicit Weeks(ScriptedStore* store)
        : Life(MenuProgram::Newcomer, {.Device = MenuDevice::Small, .BootFrames = 10}), _store(store), _player(Game) {}

    ProfileData Club() { return Game.Saved(); }
    int Ends() const { return _ends; }

    // The clock moves on only after the whole table of deeds, so the next round of deeds meets a
    // new date and a new daily gift.
    void LiveADay() {
        for (const Deed& deed : Deeds) Do(deed);
        Game.Clock.Pass(24h);
    }

private:
    struct Deed {
        const char* Name;
        void (Weeks::*Do)();
    };
    static const std::vector<Deed> Deeds;

    // A disk set to fail stays so from one deed to the next until its operation is passed, so the
    // end may fall in a later deed than the one that broke it, or on a way home.
    void Do(const Deed& deed) {
        SCOPED_TRACE(std::string(deed.Name) + " on " + Game.Clock.LocalDay());
        // Only one break is pending at a time. Otherwise one deed in three, on average, sets one,
        // with a number from 0 to 39. While one is pending nothing is drawn from _chance here, so
        // the later draws depend on when the program ended.
        if (!Game.Disk.FailsAt && _chance() % 3 == 0) Game.BreakDisk(static_cast<int>(_chance() % 40));
        try {
            GoHome();
            (this->*deed.Do)();
            GoHome();
        } catch (const std::exception& trouble) {
            // Once the program has ended, an exception is the normal way out, and GoHome throws
            // one itself. Before that it is a failure, but the next deed is still tried.
            if (!HasEnded()) ADD_FAILURE() << trouble.what();
        }
        // Asked after the catch, since a deed can also run out without throwing although the disk
        // has failed. An exception from BeginAnew is not caught here and ends the test.
        if (HasEnded()) BeginAnew();
    }

    // ---- The end of the program

    bool HasEnded() const { return Game.Disk.FailsAt && Game.Disk.Operations > *Game.Disk.FailsAt; }
    // The snapshot has to be taken before Restart, while the session that made the last changes
    // still stands.
    void BeginAnew() {
        ++_ends;
        const auto before = Game.Session().Repository()->Snapshot();
        Game.Restart();
        const ProfileData after = Game.Saved();
        const auto had = Achievements(*before), has = Achievements(after);
        // More than before is allowed and less is not: a save that got through at the last moment
        // may have added a kit that the snapshot lacks.
        for (std::size_t i = 0; i < had.size(); ++i) EXPECT_GE(has[i], had[i]) << "achievement " << i;
        // The last purchase may have reached the disk before the end.
        if (has == had && after.Cards == before->Cards) {
            // Money is compared only when nothing else changed. If a purchase did reach the disk,
            // a count or a card has changed and fewer credits are no loss.
            EXPECT_GE(after.Credits, before->Credits);
            EXPECT_GE(after.Gems, before->Gems);
        }
        GoHome();
    }

    // ---- The way home

    void GoHome() {
        // Tried before the ordinary ways home, so a step that the newcomer still owes is taken
        // first.
        static constexpr std::string_view FirstSteps[]{"first-run-accept",    "first-run-next",   "first-run-start",
                                                       "consent-share",       "store-gift-claim", "training-play",
                                                       "warm-up-first-match", "warm-up-done"};
        // A hundred steps of ten frames, so at most 1000 frames besides the taps and matches; a
        // screen that leads nowhere ends in the exception below.
        for (int step = 0; step < 100; ++step) {
            Game.Frames(10);
            // Comes before the question about loading, so that an ended program is not waited for.
            if (HasEnded()) throw std::runtime_error("the program has ended");
            if (Game.Shell->IsLoading()) continue;
            // An overlay can lie over the home screen, and the deeds need its buttons free.
            if (Sees("home-quick") && Game.Shell->Navigation.Overlay.empty()) return;
            std::string_view way = Game.Hand.FirstSeen(FirstSteps);
            if (way.empty()) way = Game.Hand.FirstSeen(MenuHand::WaysHome);
            if (!way.empty()) {
                // Looks at the screen before the tap takes it away, so the screens on the way are
                // checked too.
                Look();
                Game.Hand.Tap(way);
            } else if (Game.Session().WarmUp()) {
                // A warm-up has a runner as well, so it must be asked for before the plain match.
                WarmUp();
            } else if (Game.Session().Runner()) {
                Decide(true);
            }
        }
        throw std::runtime_error("no way home");
    }

    void Look() { EXPECT_THAT(ScreenFaults(Game), testing::IsEmpty()); }

    // ---- Deeds

    void WarmUp() {
        // Frames of a thirtieth of a second make 10 * 60 * 30 of them ten minutes of play at most.
        // The loop also ends with the summary or when the runner is gone.
        Game.Program.App.PushClock(1.0 / 30.0);
        for (int frame = 0; frame < 10 * 60 * 30 && Game.Session().Runner(); ++frame) {
            if (Game.Shell->WarmUp().SummaryVisible()) break;
            _player.FollowCoach();
            Game.Frames(1);
        }
        // The waits elsewhere are counted in frames, so the usual frame time has to come back.
        Game.Program.App.PushClock(FrameTime);
    }
    void PlayQuickMatch() {
        Tap("home-quick");
        Decide(_chance() % 3 > 0);
    }
    void PlayCareerMatch() {
        Tap("home-career");
        // The comma keeps both calls under the condition. Without a match to play the deed ends
        // here, and GoHome leads back from the career screen.
        if (Sees("career-play")) Tap("career-play"), Decide(_chance() % 4 > 0);
    }
    void OpenBags() {
        while (Sees("open-bag")) {
            Tap("open-bag");
            if (Sees("open-practice-free")) Tap("open-practice-free");
            Tap("reveal-next");
            Game.Frames(60);
            Look();
            Tap("reveal-done");
        }
        const std::string next = Named("bag-slot-*");
        if (!Sees(next)) return;
        Tap(next);
        Game.Frames(2);
        // The button can be shown and yet be off, and then the bag stays as it is.
        if (Sees("start-unlock") && Game.Hand.Find("start-unlock").IsEnabledInTree()) Tap("start-unlock");
        Look();
    }
    void ImproveATeamMember() {
        Tap("tab-Club");
        Game.Frames(5);
        Look();
        const std::string ready = Named("ready-*");
        if (!Sees(ready)) return;
        // The mark that matches "ready-*" need not take taps itself, so the button around it is
        // looked up and tapped by its name.
        Tap(Game.Hand.Find(ready).FindAbove<engine::menu::Button>()->Name());
        Tap("upgrade-card");
        Game.Frames(5);
        Look();
    }
    void WatchAVideo() {
        if (!Sees("home-gold-video") || Game.Hand.Find("home-gold-video").HasClass("resting")) return;
        Tap("home-gold-video");
        WaitUntil([&] { return Sees("video-paid-close"); }, "the gold of the video");
    }
    void Shop() {
        // Put on sale before the tab is opened, so that the store's screen can already offer it.
        if (_store) _store->Sell(app::StoreCatalog::Starter().ProductId);
        Game.Frames(3);
        Tap("tab-Store");
        // A few pictures appear in each frame.
        Game.Frames(20);
        Look();
        if (_store && Sees("store-buy-starter") && Game.Hand.Find("store-buy-starter").IsEnabledInTree()) {
            Tap("store-buy-starter");
            // The latest entry is taken for the purchase just tapped, so it must be read after the
            // tap.
            _store->Pay("starter", _store->Purchased.back());
            Game.Frames(5);
        }
        // Buys at most one thing a day: the first in this order that is seen, enabled and marked
        // "price-yes", on itself or on something inside it.
        for (const char* key : {"store-set-buy-*", "store-week-set-buy-*", "store-buy-0", "store-buy-bag-Small"}) {
            const std::string name = Named(key);
            if (!Sees(name) || !Game.Hand.Find(name).IsEnabledInTree()) continue;
            engine::menu::Element& thing = Game.Hand.Find(name);
            if (!thing.HasClass("price-yes") && !thing.Find(".price-yes")) continue;
            Tap(name);
            Game.Frames(5);
            return;
        }
    }
    void ChangeKit() {
        const bool isAway = Game.Saved().EquippedKitId == "away";
        // One string names several taps, made from left to right. The kit changes over from day to
        // day, so there is always something to put on.
        Tap(isAway ? "tab-Club open-kit kit-harbor" : "tab-Club open-kit kit-away");
        Game.Frames(5);
        // From "away" the saved kit must no longer be "away", and from another it must be. Only an
        // end of the program excuses the old kit.
        EXPECT_TRUE(HasEnded() || (Game.Saved().EquippedKitId == "away") != isAway);
        Look();
    }
    void ChangeSettings() {
        const char* const level = _chance() % 2 ? "timing-level-Sharp" : "timing-level-Relaxed";
        Tap(std::string("open-settings open-difficulty ") + level);
        Look();
    }

    // Null at a desk, so Shop asks before each use.
    ScriptedStore* const _store;
    WarmUpPlayer _player;
    // A fixed seed gives the same sequence in each run, so a failure can be repeated.
    std::mt19937 _chance{7};
    int _ends = 0;
};

// A day follows this order. Adding, removing or moving a deed shifts the draws from _chance after
// it, and with them the places where the disk breaks.
const std::vector<Weeks::Deed> Weeks::Deeds{{"a quick match", &Weeks::PlayQuickMatch},
                                            {"a career match", &Weeks::PlayCareerMatch},
                                            {"bags", &Weeks::OpenBags},
                                            {"an upgrade", &Weeks::ImproveATeamMember},
                                            {"the store", &Weeks::Shop},
                                            {"a kit", &Weeks::ChangeKit},
                                            {"a video", &Weeks::WatchAVideo},
                                            {"settings", &Weeks::ChangeSettings}};

/// The club at the end.
ProfileData LiveForTwoWeeks(ScriptedStore* store = nullptr) {
    Weeks weeks(store);
    std::vector<std::size_t> heldBytes;
    for (int day = 1; day <= 14; ++day) {
        weeks.LiveADay();
        // Exactly one gift a day: a restart may neither lose one nor give it twice.
        EXPECT_EQ(weeks.Club().DailyGiftsClaimed, day);
        // Bytes in use on the heap at the end of the day. Index 6 is the seventh day and index 13
        // the last, so the first week may still fill caches.
        heldBytes.push_back(mallinfo2().uordblks);
    }
    // Halls and kits stay loaded once they were seen.
    EXPECT_LT(heldBytes[13], heldBytes[6] + 12'000'000);
    // Out of 14 * 8 = 112 deeds. With too few ends the restarts would hardly be tested.
    EXPECT_GE(weeks.Ends(), 20);
    const ProfileData club = weeks.Club();
    EXPECT_TRUE(club.TeachingMatchComplete);
    EXPECT_FALSE(club.EarnedTrophyIds.empty());
    return club;
}

TEST(TwoWeeks, PassAtADesk) { LiveForTwoWeeks(); }

/// The store's card for a rating is shown, and nobody hears what the player does with it.
struct SilentReviews final : ReviewBridge {
    void Request() override {}
    std::string Poll() override { return {}; }
};

struct PunctualServer final : ServerDate {
    // Answers within the call and from the program's own clock, so the two dates agree as the days
    // pass.
    void Ask(const std::string&, Answer answer) override { answer(base::Clock::Current().UtcTicks()); }
};

TEST(TwoWeeks, PassWithAPhone) {
    const AndroidPhone phone;
    const ServiceSettings settings{R"({"DiagnosticsConfigured": true})"};
    ScriptedAnalytics analytics;
    const AnalyticsService::StandIn telling{analytics};
    SilentReviews reviews;
    const ReviewBridge::StandIn rating{reviews};
    PunctualServer server;
    const ServerDate::StandIn answering{server};
    ScriptedStore store;
    const BillingBridges::StandIn selling{store};
    ScriptedAds ads;
    const AdsService::StandIn showing{ads};
    int videos = 0;
    ads.OnShow = [&] {
        // A copy, so that a callback which changes ads.Shown cannot alter the calls still to come.
        const ServiceAd::Events events = ads.Shown;
        events.Opened();
        // An ad without a reward has no Earned; it is opened and closed but not counted.
        if (events.Earned) events.Earned(), ++videos;
        events.Closed();
    };
    const ProfileData club = LiveForTwoWeeks(&store);
    EXPECT_TRUE(club.StarterPackBought);
    EXPECT_FALSE(club.OwnedLookIds.empty()) << "with a look of the week";
    EXPECT_GT(videos, 5);
    EXPECT_FALSE(analytics.Events.empty());
}

} // namespace
} // namespace presentation
