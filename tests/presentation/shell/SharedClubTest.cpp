/*
 * Plays one club on two devices that share a cloud copy, and checks which save is played, when the
 * player is asked and what gets written. The fixture puts scripted services in place before the
 * game starts; the cloud is a string and the tablet a map of files. A test usually changes the
 * cloud with PlayOnTheTablet, sends the game away and back with Return, then compares Name(),
 * Save() and Cloud. LookedAtClub starts from a save full of unfinished business to show that
 * merely looking around writes nothing. The last test lets the disk fail at one operation after
 * another.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/economy/BagRules.h"
#include "app/economy/StoreCatalog.h"
#include "app/economy/WeeklyLook.h"
#include "app/profile/rewards/ProgressionService.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Scene.h"
#include "presentation/menus/ScreenTable.h"
#include "presentation/services/platform/RemoteConfig.h"
#include "presentation/services/platform/ServerDate.h"
#include "tests/presentation/life/Life.h"
#include "tests/presentation/services/ScriptedAds.h"
#include "tests/presentation/services/ScriptedAnalytics.h"
#include "tests/presentation/services/ScriptedPhone.h"

namespace presentation {
namespace {

using namespace std::chrono_literals;
using app::ProfileData;

/// Knows the time of the test's calendar.
struct TimeServer final : ServerDate {
    /// Absent while it answers at once.
    std::optional<std::vector<Answer>> Held;

    // While Held has a value, answers are collected and the game hears nothing until the test
    // calls one. Otherwise the answer comes before Ask returns.
    void Ask(const std::string&, Answer answer) override {
        if (Held)
            Held->push_back(std::move(answer));
        else
            answer(base::Clock::Current().UtcTicks());
    }
};

/// There are advertisements between matches for all who have not paid.
struct ManyBreaks final : RemoteConfig {
    void SetDefaults(const Defaults&, std::function<void()> done) override { done(); }
    void FetchAndActivate(std::function<void(bool)> done) override { done(true); }
    bool Bool(std::string_view) override { return true; }
    std::int64_t Integer(std::string_view) override { return 1; }
    std::string Text(std::string_view) override { return "true"; }
};

/// A phone with all services. The game stays open on it while its player is at his tablet.
struct SharedClub : testing::Test {
    const AndroidPhone Phone;
    const ServiceSettings Settings{R"({"DiagnosticsConfigured": true, "ServerTimeUrl": "https://time.test/"})"};
    ScriptedStore Store;
    const BillingBridges::StandIn Selling{Store};
    ScriptedAds Videos;
    const AdsService::StandIn Showing{Videos};
    ScriptedAnalytics Analytics;
    const AnalyticsService::StandIn Telling{Analytics};
    ManyBreaks Breaks;
    const RemoteConfig::StandIn Set{Breaks};
    TimeServer Time;
    const ServerDate::StandIn Asking{Time};

    Life Player{[](ProfileData& club) { club.ClubName = "Phone"; }, {.BootFrames = 300}};
    MenuProgram& Game = Player.Game;
    std::string& Cloud = Game.Services.Cloud;
    /// What lies on the device that the player does not hold.
    std::map<std::string, std::string> Tablet;

    // The cloud starts equal to the device's save, so a first return finds no news.
    SharedClub() { Cloud = Save(); }
    const std::string& Save() const { return Game.Disk.Contents.at(Game.SaveName); }
    // When no club is open, this gives the text on the screen instead, so a failed comparison
    // shows what the player was looking at.
    std::string Name() const {
        const bool isOpen = Game.Shell->IsInitialized() && Game.Session().IsReady();
        return isOpen ? Game.Shell->Profile()->ClubName : Game.Hand.Read("safe-area");
    }

    void Rename(const std::string& name) {
        Game.Alter([&](ProfileData& club) { club.ClubName = name; });
    }
    void PlayOnTheTablet(const std::string& name = "Tablet") {
        // The tablet gets its own files, filled from the cloud, so its save descends from the
        // cloud's copy and the phone's disk is untouched. The new save then replaces the cloud's
        // copy, as if the tablet had uploaded it.
        MemoryFiles tablet;
        tablet.Contents[Game.SaveName] = Cloud;
        app::ProfileRepository club(Game.Files.Folder(), std::make_unique<app::JsonProfileCodec>(), nullptr, tablet);
        club.Load();
        std::string error;
        EXPECT_TRUE(club.TryUpdate([&](ProfileData& changed) { changed.ClubName = name; }, error)) << error;
        Tablet = tablet.Contents;
        Cloud = Tablet.at(Game.SaveName);
    }
    /// Starts the game on the other device.
    void ChangeDevice() {
        // Swapping keeps the files of both devices, so a second call leads back to the first one.
        // The cloud is not swapped.
        Game.Disk.Contents.swap(Tablet);
        Game.Restart();
    }
    void Answer(const std::string& key) {
        Player.Tap(key);
        Wait();
    }

    void Leave() { Game.Program.App.SetPaused(true); }
    void ComeBack() { Game.Program.App.SetPaused(false); }
    /// Another shell may have taken the place of the one before.
    void Wait() {
        Game.Frames(120);
        // The shell has to be found first, because the hand is then bound to that shell's panel.
        // Pointers taken before a wait may belong to a shell that is gone.
        Game.Shell = engine::Scene::Find<ApplicationShell>();
        Game.Hand = MenuHand(Game.Shell->Frame().Panel());
    }
    void Return() {
        Leave();
        ComeBack();
        Wait();
    }
};

// ---- Which club is played

TEST_F(SharedClub, GoesOnWithWhatWasPlayedElsewhere) {
    const ApplicationShell* const before = Game.Shell;
    const auto disk = Game.Disk.Contents;
    Return();
    // The same shell and an unchanged disk prove that a return without news neither loads nor
    // writes.
    EXPECT_EQ(Game.Shell, before) << "nothing is new";
    EXPECT_EQ(Game.Disk.Contents, disk);

    PlayOnTheTablet();
    Return();
    EXPECT_EQ(Name(), "Tablet");
    EXPECT_FALSE(Game.Shell->IsLoading());
    Rename("Phone Again");
    EXPECT_EQ(Cloud, Save());
}

TEST_F(SharedClub, LetsItsPlayerFinishWhatHeEnters) {
    // The news arrives while a page with unsaved input is open. It must wait until the overlay is
    // closed below.
    Game.Shell->OpenOverlay("Identity");
    PlayOnTheTablet();
    Return();
    EXPECT_TRUE(Player.Sees("club-name-field"));
    Game.Shell->OpenOverlay({});
    Wait();
    EXPECT_EQ(Name(), "Tablet");
}

/// Each device has asked once, and he stayed with the club on it.
TEST_F(SharedClub, IsAskedAboutWheneverBothWentOn) {
    PlayOnTheTablet();
    // Both saves now descend from the same copy and neither contains the other, so the game cannot
    // choose by itself.
    Rename("Phone");
    Return();
    Answer("play-club-device");
    EXPECT_EQ(Name(), "Phone");
    ChangeDevice();
    Answer("play-club-device");
    EXPECT_EQ(Name(), "Tablet");

    // Sixty saves put this device far ahead in number, yet the other one must still ask rather
    // than take the longer history.
    for (int match = 0; match < 60; ++match) Rename("Sixty Wins");
    const std::string sixtyWins = Save();
    ChangeDevice();
    EXPECT_TRUE(Player.Sees("play-club-cloud"));
    // Showing the question must not write: the cloud still holds the other device's club until an
    // answer is given.
    EXPECT_EQ(Cloud, sixtyWins);
    Answer("play-club-cloud");
    EXPECT_EQ(Name(), "Sixty Wins");
}

TEST_F(SharedClub, GetsWhatWasBoughtForTheOneThatIsLeft) {
    const app::GemPack pack = app::StoreCatalog::ListedGemPacks().front();
    const struct {
        const char* Answer;
        int Gems;
    } cases[]{{"play-club-cloud", 7 + pack.Gems}, {"play-club-device", 0}};
    int order = 0;
    for (const auto& [answer, gems] : cases) {
        SCOPED_TRACE(answer);
        // The tablet copies these 7 gems before the purchase on the phone. Choosing the cloud must
        // add the pack to them, giving 7 + pack.Gems.
        Game.Alter([](ProfileData& club) { club.Gems = 7; });
        PlayOnTheTablet();
        Store.Pay(std::to_string(++order), pack.ProductId);
        Game.Frames(5);
        EXPECT_EQ(Game.Saved().Gems, 7 + pack.Gems);
        EXPECT_TRUE(Store.Open.empty()) << "and it will not be delivered again";
        // The phone spends everything, so staying with its club must leave 0. A pack granted a
        // second time would show here.
        Game.Alter([](ProfileData& club) { club.Gems = 0; });
        Return();
        Answer(answer);
        EXPECT_EQ(Game.Saved().Gems, gems);
        // The ledger holds one entry per purchase so far: 1 after the first case, 2 after the
        // second, whichever club was chosen.
        EXPECT_EQ(Game.Saved().GemLedger.size(), order);
    }
}

TEST_F(SharedClub, IsSharedNoMoreOnceItStaysOnItsDevice) {
    const auto whereItIsKept = [this] {
        Player.Tap("tab-Store");
        return Game.Hand.Read("safe-area");
    };
    Game.Shell->OpenOverlay({});
    EXPECT_THAT(whereItIsKept(), testing::HasSubstr("kept in your cloud"));
    PlayOnTheTablet();
    Rename("Phone");
    Return();
    Answer("keep-club-apart");
    for (const char* played : {"Tablet", "Tablet Again"}) {
        PlayOnTheTablet(played);
        // The copy is taken before the phone returns, saves and restarts, to show that none of
        // these touches the cloud any more.
        const std::string copy = Cloud;
        Return();
        Rename("Phone");
        Game.Restart();
        EXPECT_EQ(Name(), "Phone");
        EXPECT_EQ(Cloud, copy);
    }
    Game.Shell->OpenOverlay({});
    EXPECT_THAT(whereItIsKept(), testing::HasSubstr("kept on this device"));

    // With the disk emptied, the decision to stay apart is gone too, so the club comes from the
    // cloud again.
    Game.Disk.Contents.clear();
    Game.Restart();
    EXPECT_EQ(Name(), "Tablet Again") << "installed anew";
}

// ---- Who only looks

struct LookedAtClub : SharedClub {
    static constexpr const char* OldSound = "Brimvale.Sound.v1";
    std::string Before;

    /// The game was killed in the middle of everything, and starts on the next day.
    LookedAtClub() {
        Game.Clock.Pass(10h);
        // The order is paid while the store does not hear that it was finished, so the club
        // already knows an order the store may still hold open.
        Store.HearsFinish = false;
        Store.Pay("known", app::StoreCatalog::ListedGemPacks().front().ProductId);
        Game.Frames(5);
        Store.HearsFinish = true;
        Game.Alter([](ProfileData& club) {
            club.CompletedMatches = club.CompletedRewardMatches = 1;
            app::BagRules::Grant(club, app::BagType::Big, {}, 7, {});
            club.Bags[0].DurationSeconds = app::BagRules::MaxDurationSeconds;
        });
        Game.Shell->OpenOverlay({});
        // One call taps several controls in turn: it starts a bag's unlocking, closes the sheet
        // and begins a rewarded video that is never ended.
        Player.Tap("bag-slot-* start-unlock sheet-close home-gold-video");
        Game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
        // These fields are set back to values the game would like to fill in or correct by itself.
        // None of that may be written until the player does something; the first test below checks
        // the new values.
        Game.Session().Save([](ProfileData& club) {
            club.Preferences.LegacySettingsImported = false;
            club.FirstLocalDay.clear();
            club.ShopLocalDay.clear();
            club.WeeklyLookWeek = 0;
            club.TrustedUtcTicks = 0;
            club.MatchesSinceAd = 2;
            club.PurchasesLifetime = 1;
        });
        // An old sound setting, off, that is still waiting to be taken into the profile.
        engine::Preferences::Current().SetInt(OldSound, 0);
        const ProfileData club = Game.Saved();
        // Makes sure that a match, a bag and a reward are really under way, since the tests would
        // otherwise prove nothing.
        EXPECT_TRUE(club.HasCheckpoint && club.Bags.at(0).Started());
        EXPECT_EQ(club.RewardClaims.at(0).State, app::RewardClaimState::InFlight);
        Before = Cloud = Save();
        Game.Clock.Pass(4h);
        Game.Restart();
        Game.Shell->OpenOverlay({});
    }
    // The preferences are shared by the whole process and not part of the fixture's disk, so the
    // key would reach later tests.
    ~LookedAtClub() override { engine::Preferences::Current().Delete(OldSound); }

    /// A minute at each place.
    void LookAt(const std::string& place, const std::function<void()>& go) {
        go();
        Game.Frames(10);
        // One frame lasts a full minute, and the calendar moves along with it, so timers that
        // would save by themselves come due. Then the usual frame time is restored.
        Game.Program.App.PushClock(60.0);
        Game.Clock.Pass(60s);
        Game.Frames(1);
        Game.Program.App.PushClock(Life::FrameTime);
        Game.Frames(10);
        // Comparing inside EXPECT_TRUE keeps two whole saves out of the failure message.
        EXPECT_TRUE(Save() == Before) << place << " writes to the disk";
        EXPECT_TRUE(Cloud == Before) << place << " writes into the cloud";
    }
    void LookAround() {
        LookAt("home with a gift", [] {});
        Game.Shell->OpenOverlay({});
        for (const char* way :
             {"tab-Store", "store-chip-Bags", "store-chip-Kits", "store-chip-Gems", "store-chip-Gold", "tab-Club",
              "open-kit", "club-chip-All", "open-shoes", "open-court", "tab-Play", "home-career", "career-back"})
            LookAt(way, [&] { Player.Tap(way); });
        for (const PageRow& page : ScreenTable::Pages())
            if (page.Where != PageRow::Use::Match)
                LookAt(std::string(page.Name), [&] { Game.Shell->OpenOverlay(std::string(page.Name)); });
        for (const char* sheet : {"Match:local-01", "Card:player-1", "Odds:King", "Short:bag:King",
                                  "Starter:", "Weekly:", "WeekSet:", "DailyGift:", "Record:"})
            LookAt(sheet, [&] { Game.Shell->OpenOverlay(std::string("Sheet:") + sheet); });
        Game.Shell->OpenOverlay({});
        LookAt("a return", [this] { Return(); });
        Game.Shell->OpenOverlay({});
    }
};

TEST_F(LookedAtClub, StaysAsItIsUntilSomethingIsDone) {
    LookAt("a bag", [this] { Player.Tap("bag-slot-*"); });
    LookAt("its clock, set back", [this] { Game.Clock.Pass(-1h); });
    LookAround();
    Game.Clock.Pass(24h);
    LookAround();
    // The first real action. Everything held back until now has to be stored with it.
    Player.Tap("home-quick");
    Game.Frames(5);
    // The backup holds the save before the latest one. It is still the old state, so there was a
    // single write; a second would have pushed the first into the backup.
    EXPECT_EQ(Game.Disk.Contents.at(Game.Files.Folder() + "/profile.backup"), Before) << "written once";
    EXPECT_EQ(Cloud, Save());

    const ProfileData club = Game.Saved();
    const std::string today = Game.Clock.LocalDay();
    EXPECT_FALSE(club.HasCheckpoint);
    EXPECT_EQ(club.RewardClaims.at(0).State, app::RewardClaimState::Interrupted);
    EXPECT_GT(club.Bags.at(0).LastSeenUtcTicks, club.Bags.at(0).UnlockStartedUtcTicks);
    EXPECT_FALSE(club.Preferences.Sound);
    // The first day is the day of the start, though the save came more than a day later; the
    // shop's day is that of the save.
    EXPECT_EQ(club.FirstLocalDay, "2025-11-30") << "when the game was started";
    EXPECT_EQ(club.ShopLocalDay, today);
    EXPECT_TRUE(app::WeeklyLook::IsPinned(club, app::WeeklyLook::WeekOf(today)));
    EXPECT_GT(club.TrustedUtcTicks, 0);
    EXPECT_EQ(club.MatchesSinceAd, 0);
}

TEST_F(LookedAtClub, IsTheSameAfterEachStartThatSavedNothing) {
    app::JsonProfileCodec codec;
    const std::string first = codec.Serialize(*Game.Shell->Profile());
    // A copy of the video's callbacks from the run before the restart. They are called late, and
    // must not pay the new run.
    const auto late = Videos.Shown;
    for (int start = 0; start < 2; ++start) {
        Game.Restart();
        late.Earned();
        late.Closed();
        Game.Shell->OpenOverlay({});
        Game.Frames(5);
        EXPECT_EQ(codec.Serialize(*Game.Shell->Profile()), first);
        EXPECT_FALSE(Game.Session().Runner());
        EXPECT_EQ(Save(), Before);
        EXPECT_TRUE(engine::Preferences::Current().Has(OldSound)) << "it is nowhere else yet";
    }
    // The first save carries the old sound setting into the profile, and only then may the old key
    // be deleted.
    Rename("Done");
    Game.Restart();
    EXPECT_FALSE(Game.Saved().Preferences.Sound);
    EXPECT_FALSE(engine::Preferences::Current().Has(OldSound));
}

// ---- In the frame of the return

TEST_F(SharedClub, IsLeftAloneByAnOpenGameOnceThereIsNews) {
    const app::GemPack pack = app::StoreCatalog::ListedGemPacks().front();
    const auto nothing = [] {};
    int order = 0;
    // Begin runs before the player leaves and End while he is away, so the event and the tablet's
    // news meet in the frame of his return.
    const struct {
        const char* What;
        std::function<void()> Begin, End;
        int Gems;
    } cases[]{
        {"the server's answer",
         [this] {
             // Holding must start before the focus changes, because the regained focus makes the
             // game ask for the time. The answer then stays open until End gives it.
             Time.Held.emplace();
             Game.Clock.Pass(1h);
             Game.Program.App.SetFocused(false);
             Game.Program.App.SetFocused(true);
         },
         [this] {
             ASSERT_FALSE(Time.Held->empty());
             Time.Held->front()(Game.Clock.UtcTicks());
             Time.Held.reset();
         },
         0},
        {"a rival",
         [this] {
             Player.Tap("home-quick");
             // The search has to be over before he leaves, so that a found rival is what could
             // start a match on the replaced club.
             Player.WaitUntil([this] { return !Game.Hand.Read("quick-rival").starts_with("Finding"); }, "a rival");
         },
         nothing, 0},
        {"a purchase", nothing, [&] { Store.Pay("order " + std::to_string(++order), pack.ProductId); }, pack.Gems},
    };
    for (const auto& [what, begin, end, gems] : cases)
        for (const bool isPaused : {true, false}) {
            SCOPED_TRACE(std::string(what) + (isPaused ? " after a pause" : " with the window's focus"));
            engine::Application& app = Game.Program.App;
            // Both ways of leaving are driven by one flag; pausing takes it negated, since being
            // here means not paused.
            const auto setHere = [&](bool isHere) { isPaused ? app.SetPaused(!isHere) : app.SetFocused(isHere); };
            Game.Shell->OpenOverlay({});
            begin();
            setHere(false);
            const int before = Game.Saved().Gems;
            PlayOnTheTablet();
            end();
            setHere(true);
            // Whatever runs by itself ends in this one.
            app.PushClock(5.0);
            Game.Frames(1);
            app.PushClock(Life::FrameTime);
            Wait();
            ASSERT_EQ(Name(), "Tablet");
            EXPECT_FALSE(Game.Session().Runner());
            // The tablet's club has the same gems as the phone's had, so only a purchase may
            // change the number, and it must land in the club that was loaded.
            EXPECT_EQ(Game.Saved().Gems, before + gems);
            EXPECT_TRUE(Store.Open.empty());
            EXPECT_EQ(Cloud, Save());
            // Gives the next round another name to start from, or finding "Tablet" would prove
            // nothing.
            Rename("Phone");
        }
}

// ---- A disk that fails for a moment

TEST_F(SharedClub, IsOpenedAfterAnotherReturnWhateverTheDiskDoesInTheFirst) {
    struct {
        int Failures;
        bool HasNews;
        /// Frames; after the fewer, he is away again before the loading screen has gone.
        int Stay;
    } const returns[]{{1, false, 120}, {1, true, 120}, {1, true, 8},   {2, false, 120},
                      {2, true, 120},  {2, true, 8},   {5, true, 120}, {20, true, 120}};
    int days = 0;
    for (const auto& [failures, hasNews, stay] : returns) {
        bool wasBroken = true;
        // Moves the first failure one disk operation further in each round. If a return needs 30
        // operations, steps 0 to 29 hit one, and step 30 finds Operations at 30, not above it,
        // which ends the loop.
        for (int step = 0; wasBroken; ++step) {
            SCOPED_TRACE(testing::Message() << failures << " failures from step " << step << ", stays " << stay);
            // A new number in every round makes the name unique, so a save left from an earlier
            // round cannot pass as the latest.
            std::string latest = "Phone " + std::to_string(++days);
            Rename(latest);
            Leave();
            // The assignment inside the call also changes the name expected at the end: the
            // tablet's if there is news, otherwise the phone's.
            if (hasNews) PlayOnTheTablet(latest = "Tablet " + std::to_string(days));
            // Counting begins after he has left, so a step refers to the work of the return alone.
            Game.Disk.Operations = 0;
            Game.Disk.FailsFor = failures;
            Game.Disk.FailsAt = step;
            ComeBack();
            Game.Frames(stay);
            wasBroken = Game.Disk.Operations > step;
            // The disk works again before the second return, which must then open the latest club
            // and leave cloud and disk equal.
            Game.RepairDisk();
            Return();
            ASSERT_EQ(Name(), latest);
            ASSERT_EQ(Cloud, Save());
        }
    }
    // Guards the test itself: with few rounds, the failures would hardly have hit any disk work.
    EXPECT_GT(days, 100) << "the disk is used";
}

} // namespace
} // namespace presentation
