/*
 * Plays through the videos that pay a reward and the advertisements between matches, and compares
 * the saved profile before and after. Places lists where each reward is offered and how to get
 * there, so many tests run the same steps for all seven. In a development build the videos are
 * simulated; for phones, ScriptedAds takes the service's place and the test itself sends the
 * signals opened, earned and closed. A claim is written to disk as in flight before its video
 * shows, and ends as awarded or interrupted. Several tests break the disk or restart the program
 * in between.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <thread>

#include "app/economy/BagRules.h"
#include "app/profile/rewards/ProgressionService.h"
#include "base/EnumNames.h"
#include "engine/platform/Input.h"
#include "engine/platform/Platform.h"
#include "presentation/services/platform/RemoteConfig.h"
#include "tests/app/profile/PlayedMatches.h"
#include "tests/presentation/services/ScriptedAds.h"
#include "tests/presentation/services/ScriptedAnalytics.h"
#include "tests/presentation/services/ScriptedPhone.h"
#include "tools/menus/hand/MenuProgram.h"
#include "tools/menus/hand/ScreenFaults.h"

namespace presentation {
namespace {

using namespace std::chrono_literals;
using app::ProfileData;
using app::RewardClaimData;
using app::RewardClaimState;
using Kind = app::RewardClaimKind;

/// A build for those who make the game, or for players.
struct BuildKind {
    explicit BuildKind(bool isDevelopment) { engine::Platform::Current().IsDevelopment = isDevelopment; }
    ~BuildKind() { engine::Platform::Current().IsDevelopment = Former; }

    // Initialized before the constructor's body runs, although it is declared below it, so it
    // holds the value from before the change.
    const bool Former = engine::Platform::Current().IsDevelopment;
};

// The callers go on to adjust Bags[0], so the club must not hold another bag yet.
void HoldBag(ProfileData& club, app::BagType type) { app::BagRules::Grant(club, type, {}, 7, {}); }

/// Where each kind of video is offered, for a club that it is offered to.
struct Place {
    // Prepare changes the club before the program starts and may be empty; Open then leads from
    // the first screen to the one with the control.
    Kind What;
    const char* Control;
    MenuProgram::Change Prepare;
    std::function<void(MenuProgram&)> Open;
};

// The list is built on the first call and shared from then on, so references into it stay valid.
const std::vector<Place>& Places() {
    const auto stay = [](MenuProgram&) {};
    const auto openBag = [](MenuProgram& game) { game.Hand.Tap("bag-slot-" + game.Saved().Bags.at(0).Id); };
    const auto playMatches = [](ProfileData& club) { club.CompletedMatches = club.CompletedRewardMatches = 1; };
    static const std::vector<Place> places{
        {Kind::GoldVideo, "home-gold-video", playMatches, stay},
        {Kind::GemsVideo, "home-gems-video", playMatches, stay},
        {Kind::GiftDouble, "rewarded-gift-double", {}, [](MenuProgram& game) { game.Shell->OpenSheet("DailyGift"); }},
        {Kind::BagCut, "rewarded-bag-cut",
         [](ProfileData& club) {
             HoldBag(club, app::BagType::Medium);
             // Three hours, so there is a wait for the video to shorten.
             club.Bags[0].DurationSeconds = 10'800;
         },
         openBag},
        {Kind::PracticeOpen, "rewarded-practice-open", [](ProfileData& club) { HoldBag(club, app::BagType::Practice); },
         [](MenuProgram& game) { game.Hand.Tap("open-bag"); }},
        {Kind::BagGoldDouble, "rewarded-bag-gold",
         [](ProfileData& club) {
             HoldBag(club, app::BagType::Small);
             // Without a wait the bag can be opened at once, and the offer comes while its content
             // is revealed.
             club.Bags[0].DurationSeconds = 0;
         },
         [](MenuProgram& game) {
             game.Hand.Tap("open-bag");
             game.Hand.Tap("reveal-next");
             game.Settle();
         }},
        {Kind::ResultDouble, "rewarded-double",
         [](ProfileData& club) { played::Career(club, app::CareerCatalog::Fixtures().front().Id); }, stay},
    };
    return places;
}

// The result of the search is used unchecked, so the kind has to be in the list.
const Place& PlaceOf(Kind kind) { return *std::ranges::find(Places(), kind, &Place::What); }

/// What a video has changed, as it is on disk.
std::optional<RewardClaimData> LastClaim(MenuProgram& game) {
    const auto claims = game.Saved().RewardClaims;
    return claims.empty() ? std::nullopt : std::optional(claims.back());
}

// 200 frames must outlast a simulated video together with its payment; nothing here asks whether
// it is over, so the callers check that.
void WaitForTheEnd(MenuProgram& game) { game.Frames(200); }

/// With BRIMVALE_PICTURES set, every state is photographed into that folder.
void Photograph(MenuProgram& game, const std::string& name) {
    // Settles even when no picture is wanted, because Check examines the screen right afterwards.
    game.Settle();
    if (const char* folder = std::getenv("BRIMVALE_PICTURES"))
        game.Shoot(std::string(folder) + "/ads-" + name + ".png");
}

void Check(MenuProgram& game, const std::string& name) {
    Photograph(game, name);
    EXPECT_THAT(ScreenFaults(game), testing::IsEmpty()) << name;
}

// ---- Simulated videos

TEST(SimulatedVideos, PayEachOfTheSevenRewardsOnceTheyWereWatched) {
    const BuildKind development(true);
    for (const Place& place : Places()) {
        SCOPED_TRACE(place.Control);
        MenuProgram game(place.Prepare);
        place.Open(game);
        game.Hand.Tap(place.Control);
        ASSERT_TRUE(game.Hand.Sees("test-ad"));
        ASSERT_TRUE(LastClaim(game));
        EXPECT_EQ(LastClaim(game)->State, RewardClaimState::InFlight);
        // Taken while the video runs, so whatever it cost or paid to get to the offer is already
        // included and the difference is the reward alone.
        const ProfileData before = game.Saved();
        WaitForTheEnd(game);
        EXPECT_FALSE(game.Hand.Sees("test-ad"));
        const ProfileData after = game.Saved();
        const RewardClaimData claim = after.RewardClaims.back();
        EXPECT_EQ(claim.Kind, place.What);
        EXPECT_EQ(claim.State, RewardClaimState::Awarded);
        EXPECT_EQ(after.Gems - before.Gems, claim.Gems);
        // This one pays the bag's gold, too.
        EXPECT_EQ(after.Credits - before.Credits,
                  claim.Credits + (before.Bags.size() > after.Bags.size() ? before.Bags[0].Gold : 0));
    }
}

TEST(SimulatedVideos, PayNothingWhenTheyAreClosed) {
    const BuildKind development(true);
    for (const Place& place : Places()) {
        SCOPED_TRACE(place.Control);
        MenuProgram game(place.Prepare);
        place.Open(game);
        game.Hand.Tap(place.Control);
        const ProfileData before = game.Saved();
        game.Hand.Tap("test-ad-close");
        // Waits as long as for a video that is watched to its end, so a payment that came late in
        // spite of the closing would show.
        WaitForTheEnd(game);
        const ProfileData after = game.Saved();
        EXPECT_EQ(after.RewardClaims.back().State, RewardClaimState::Interrupted);
        EXPECT_EQ(after.Credits, before.Credits);
        EXPECT_EQ(after.Gems, before.Gems);
        EXPECT_EQ(after.Bags.size(), before.Bags.size());
    }
}

TEST(SimulatedVideos, KeepFingersAndKeysFromWhatLiesBelow) {
    const BuildKind development(true);
    MenuProgram game(PlaceOf(Kind::GoldVideo).Prepare);
    // The place has to be found before the video covers it. The tap and the keys then aim at what
    // lies below, where they could open a sheet or ask for a second video.
    const engine::Vec2 play = game.Hand.Reach("home-quick");
    game.Hand.Tap("home-gold-video");
    game.Hand.TapAt(play);
    for (const engine::Key key : {engine::Key::Tab, engine::Key::Enter, engine::Key::Back}) game.Hand.Press(key);
    EXPECT_TRUE(game.Shell->Navigation.Overlay.empty());
    EXPECT_EQ(game.Saved().RewardClaims.size(), 1u);
}

TEST(PlayersBuild, HasNoVideosOnADesktop) {
    const BuildKind players(false);
    for (const Place& place : Places()) {
        SCOPED_TRACE(place.Control);
        MenuProgram game(place.Prepare);
        place.Open(game);
        EXPECT_FALSE(game.Hand.Sees(place.Control));
        // Asks without the button as well: a request from elsewhere must not leave a claim behind
        // either.
        game.Shell->Ads().Request(place.What);
        game.Frames(5);
        EXPECT_FALSE(LastClaim(game));
    }
    // The bag that a video would open has a way of its own without one, so nobody is stuck with
    // it.
    MenuProgram game(PlaceOf(Kind::PracticeOpen).Prepare);
    game.Hand.Tap("open-bag");
    game.Hand.Tap("open-practice-free");
    EXPECT_TRUE(game.Saved().Bags.empty());
}

// ---- A phone's videos

/// The game over an ads service of the test's.
struct PhoneVideos : testing::Test {
    // The service is in place before a test creates its game. The build counts as one for players,
    // so the videos come from this service and are not simulated.
    ScriptedAds Service;
    const AdsService::StandIn There{Service};
    const BuildKind Players{false};
};

// Each case is a series of signals. Earned pays if it comes before closed, with or without opened,
// and pays once even if it is repeated. In OCE it comes after the closing and pays nothing.
TEST_F(PhoneVideos, PayAtMostOnceAndOnlyWhatWasEarned) {
    struct {
        /// Opened, earned, closed.
        const char* Told;
        bool Pays;
    } const cases[] = {{"OEC", true}, {"OOEECC", true}, {"EC", true},   {"OE", true},
                       {"OC", false}, {"C", false},     {"OCE", false}, {"", false}};
    for (const auto& [told, pays] : cases) {
        SCOPED_TRACE(told);
        MenuProgram game(PlaceOf(Kind::GoldVideo).Prepare);
        game.Frames(10);
        const std::int32_t before = game.Saved().Credits;
        std::optional<RewardClaimState> atShow;
        // Runs at the moment the video is shown and reads the disk, which must already hold the
        // claim.
        Service.OnShow = [&] { atShow = LastClaim(game)->State; };
        game.Hand.Tap("home-gold-video");
        ASSERT_EQ(atShow, RewardClaimState::InFlight) << "it is on disk before the video shows";
        // The signals come from another thread, as a real service may send them. It has ended
        // before the frames that follow, in which the game deals with them.
        std::thread([&, events = Service.Shown] {
            for (const char signal : std::string_view(told))
                (signal == 'O' ? events.Opened : signal == 'E' ? events.Earned : events.Closed)();
        }).join();
        game.Frames(5);
        EXPECT_EQ(game.Saved().Credits - before, pays ? LastClaim(game)->Credits : 0);
        // The callbacks of the program that is about to end are kept and called after the restart,
        // when they must neither crash nor pay.
        const ServiceAd::Events late = Service.Shown;
        game.Restart();
        late.Earned();
        late.Closed();
        game.Frames(2);
        // A claim that was still in flight at the restart, as in the case without any signal, is
        // closed as interrupted.
        EXPECT_EQ(game.Shell->Profile()->RewardClaims.back().State,
                  pays ? RewardClaimState::Awarded : RewardClaimState::Interrupted);
        EXPECT_EQ(game.Saved().Credits - before, pays ? LastClaim(game)->Credits : 0);
    }
}

// Repeats the way to each reward and lets the disk fail one operation later each time, until a
// round gets through without a failure. Whatever step breaks, the restarted game must have either
// paid in full or not at all, with no claim left in flight.
TEST_F(PhoneVideos, SurviveAFullDiskAtEveryStep) {
    for (const Place& place : Places())
        for (int step = 0;; ++step) {
            SCOPED_TRACE(std::string(place.Control) + " " + std::to_string(step));
            MenuProgram game(place.Prepare);
            game.Frames(10);
            place.Open(game);
            const ProfileData before = game.Saved();
            // Forgets the callbacks of the round before, so that those found below belong to this
            // game.
            Service.Shown = {};
            game.BreakDisk(step);
            game.Hand.Tap(place.Control);
            // If the claim could not be saved, no video was shown and there is nothing to call.
            if (Service.Shown.Earned) {
                Service.Shown.Earned();
                Service.Shown.Closed();
            }
            game.Frames(5);
            // Read before the restart, so that just the operations up to here count. At step 3 the
            // round is broken once the fourth operation was tried.
            const bool wasBroken = game.Disk.Operations > step;
            game.Restart();
            const ProfileData after = *game.Shell->Profile();
            const bool isPaid =
                !after.RewardClaims.empty() && after.RewardClaims.back().State == RewardClaimState::Awarded;
            for (const RewardClaimData& claim : after.RewardClaims) EXPECT_NE(claim.State, RewardClaimState::InFlight);
            EXPECT_EQ(after.Gems - before.Gems, isPaid ? after.RewardClaims.back().Gems : 0);
            // The first unbroken round must pay. It also ends the loop, which has no other limit.
            if (!wasBroken) {
                EXPECT_TRUE(isPaid);
                break;
            }
        }
}

TEST_F(PhoneVideos, PayAfterTheRetryOfAFailedSave) {
    MenuProgram game(PlaceOf(Kind::GemsVideo).Prepare);
    game.Frames(10);
    const std::int32_t before = game.Saved().Gems;
    game.Hand.Tap("home-gems-video");
    // The claim is already on disk; what fails is the saving of the reward, so the saved gems stay
    // as they were until the retry.
    game.BreakDisk();
    Service.Shown.Earned();
    Service.Shown.Closed();
    game.Frames(5);
    EXPECT_EQ(game.Saved().Gems, before);
    game.RepairDisk();
    game.Hand.Tap("retry-save");
    EXPECT_EQ(game.Saved().Gems, before + LastClaim(game)->Gems);
    EXPECT_TRUE(game.Hand.Sees("video-paid-sheet"));
}

TEST_F(PhoneVideos, AreLoadedAnewAfterALongAbsence) {
    MenuProgram game;
    game.Frames(10);
    ASSERT_EQ(Service.Alive(), 1);
    // The limit is half an hour: one second less keeps the loaded video, exactly 1,800 seconds
    // replace it. Each absence counts by itself, or the first would shorten the second.
    for (const auto& [away, loads] : {std::pair{1799s, 1}, {1800s, 2}}) {
        game.Program.App.SetPaused(true);
        game.Clock.Pass(away);
        game.Program.App.SetPaused(false);
        game.Frames(5);
        EXPECT_EQ(Service.Count("load"), loads) << away.count();
    }
}

TEST_F(PhoneVideos, TakeNoTapWhenTheyArrive) {
    Service.HoldsBack = true;
    MenuProgram game;
    game.Frames(5);
    // Reach gives points of the panel, but a finger is put down in pixels and with the vertical
    // axis turned over, hence the scale and the flip.
    const engine::Vec2 play = game.Hand.Reach("home-quick") * game.Shell->Frame().Panel().Scale();
    const auto touch = [&](engine::TouchPhase phase) {
        engine::Input::PutFinger(0, phase, engine::FlippedY(play, engine::Screen::Size().Y));
        game.Frames(2);
    };
    touch(engine::TouchPhase::Began);
    // An answer can lead to a further request that is held in turn, so the size is read anew in
    // each round.
    for (std::size_t answered = 0; answered < Service.Held.size(); ++answered) {
        Service.Held[answered]();
        game.Frames(3);
    }
    ASSERT_EQ(Service.Alive(), 1);
    // The videos arrived while the finger was down. Lifting it at the same place must still count
    // as a tap on the same button.
    touch(engine::TouchPhase::Ended);
    EXPECT_TRUE(game.Shell->Navigation.HasSheet("Quick"));
}

TEST_F(PhoneVideos, LetThePlayerChangeHisMind) {
    Service.HasOptions = true;
    MenuProgram game;
    game.Frames(10);
    game.Shell->OpenOverlay("About");
    game.Hand.Tap("ad-privacy-options");
    EXPECT_EQ(Service.Count("options"), 1);
    Service.HasOptions = false;
    // The screen is drawn again by hand, because the change in the service alone does not redraw
    // it.
    game.Shell->Render();
    EXPECT_FALSE(game.Hand.Sees("ad-privacy-options"));
}

TEST_F(PhoneVideos, AskForConsentOnlyBetweenMatches) {
    Service.IsAllowed = false;
    Service.HoldsBack = true;
    MenuProgram game({}, {.Device = {"tiny", 195, 422}});
    // Lets more than a minute pass in a single frame, then returns to frames of normal length and
    // gives the game five of them to react.
    const auto wait = [&] {
        game.Program.App.PushClock(61.0);
        game.Frames(1);
        game.Program.App.PushClock(1.0 / 60.0);
        game.Frames(5);
    };
    game.Frames(5);
    ASSERT_EQ(Service.Count("consent"), 1);
    game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
    ASSERT_TRUE(game.Session().Runner());
    // Released before the held answer is given, so that whatever it leads to is answered directly.
    Service.HoldsBack = false;
    Service.Held.front()();
    game.Frames(5);
    wait();
    EXPECT_EQ(Service.Count("form"), 0) << "in the middle of a rally";

    // Each break between matches brings one form. The second wait shows that it does not come back
    // within the same break, and the next match makes room for another.
    for (const int forms : {1, 2}) {
        game.Session().ExitMatch(false);
        wait();
        wait();
        EXPECT_EQ(Service.Count("form"), forms) << "once, for who dismisses it";
        game.Session().StartExhibition("local_club", app::MatchDifficulty::Introductory);
        wait();
    }

    Service.IsAllowed = Service.HasOptions = true;
    game.Session().ExitMatch(false);
    game.Frames(2);
    // The player opens the options himself. Although the service then says that nothing is
    // allowed, the form stays away in this break.
    game.Shell->Ads().PrivacyOptions();
    Service.IsAllowed = false;
    wait();
    wait();
    EXPECT_EQ(Service.Count("form"), 2) << "he has just made up his mind";
}

// ---- Between matches

/// What is set for all players: an advertisement after two matches, a minute apart.
struct BreakPolicy final : RemoteConfig {
    void SetDefaults(const Defaults&, std::function<void()> done) override { done(); }
    void FetchAndActivate(std::function<void(bool)> done) override { done(true); }
    bool Bool(std::string_view) override { return true; }
    // The gap is 60 seconds and any other number is 2, the matches needed among them. The
    // callbacks above are called at once, so the settings are there without a wait.
    std::int64_t Integer(std::string_view key) override { return key == "interstitial_gap_seconds" ? 60 : 2; }
    std::string Text(std::string_view) override { return "true"; }
};

// Adds what advertisements between matches need: a phone, settings and a policy. The derived
// members end before those of PhoneVideos, so the platform is put back in the reverse order of its
// changes.
struct PhoneBreaks : PhoneVideos {
    const AndroidPhone Phone;
    const ServiceSettings Settings{R"({"DiagnosticsConfigured": true})"};
    ScriptedAnalytics Analytics;
    const AnalyticsService::StandIn Telling{Analytics};
    BreakPolicy Policy;
    const RemoteConfig::StandIn Set{Policy};
    std::unique_ptr<MenuProgram> Game;

    /// A club that has played enough, a minute after the start.
    void Start(const MenuProgram::Change& change = {}) {
        // The old program has to end first. Without this line the new one would be created before
        // the assignment destroys the old, and both would run at once.
        Game = nullptr;
        Game = std::make_unique<MenuProgram>([&](ProfileData& club) {
            club.FirstLocalDay = "2025-11-01";
            club.MatchesSinceAd = 2;
            // Applied last, so a test can override either of the two values above.
            if (change) change(club);
        });
        Game->Frames(10);
        Wait(60.0);
        Wait(1.0);
        // Emptied so that a callback found here later proves that an advertisement was shown after
        // the start.
        Service.Shown = {};
    }
    void Wait(double seconds) {
        Game->Program.App.PushClock(seconds);
        Game->Frames(1);
        Game->Program.App.PushClock(1.0 / 60.0);
        Game->Frames(10);
    }
    void Play() { Game->Hand.TapAt(Game->Hand.Reach("home-quick")); }
    // The sheet that the tap opens tells whether the way into the match is free.
    bool GoesOn() { return Game->Shell->Navigation.HasSheet("Quick"); }
};

TEST_F(PhoneBreaks, HoldTheWayIntoTheMatchUntilTheyClose) {
    Start();
    Play();
    ASSERT_TRUE(Service.Shown.Opened);
    // A second tap during the wait must not slip past the advertisement.
    Play();
    EXPECT_FALSE(GoesOn());
    Service.Shown.Opened();
    Game->Frames(2);
    // The count starts again as soon as the advertisement opens, without waiting for it to close.
    EXPECT_EQ(Game->Saved().MatchesSinceAd, 0);
    Service.Shown.Closed();
    Game->Frames(2);
    EXPECT_TRUE(GoesOn());
}

// The advertisement is asked for but never reports that it opened. After three seconds the buttons
// work again, but the waiting tap is dropped, so the player has to tap once more. A closing that
// arrives later must not bring the old tap back.
TEST_F(PhoneBreaks, HoldNobodyLongerThanThreeSeconds) {
    Start();
    Play();
    Wait(3.0);
    EXPECT_FALSE(GoesOn());
    Play();
    EXPECT_TRUE(GoesOn());
    Game->Shell->CloseSheet();
    Service.Shown.Closed();
    Game->Frames(2);
    EXPECT_FALSE(GoesOn()) << "the first tap is forgotten";
}

TEST_F(PhoneBreaks, ComeOnlyWhenTheyAreDue) {
    const struct {
        const char* Name;
        MenuProgram::Change Change;
        // What MatchesSinceAd holds on disk after the tap. One match is short of the two required
        // and stays counted; the other two clubs had reached two, and their count returns to 0
        // although nothing was shown.
        std::int32_t MatchesLeft;
    } cases[] = {
        {"one match", [](ProfileData& club) { club.MatchesSinceAd = 1; }, 1},
        {"a new club", [](ProfileData& club) { club.FirstLocalDay = "2025-11-29"; }, 0},
        {"has paid", [](ProfileData& club) { club.PurchasesLifetime = 1; }, 0},
    };
    for (const auto& [name, change, matchesLeft] : cases) {
        SCOPED_TRACE(name);
        Start(change);
        Play();
        EXPECT_TRUE(GoesOn());
        EXPECT_FALSE(Service.Shown.Opened);
        EXPECT_EQ(Game->Saved().MatchesSinceAd, matchesLeft);
    }
    Start();
    Service.Shown = {};
    // The club has its two matches, but the minute counts from the start of the program, and ten
    // frames after a restart are far too few.
    Game->Restart();
    Game->Frames(10);
    Play();
    EXPECT_TRUE(GoesOn()) << "within the first minute";
}

TEST_F(PhoneBreaks, AreSimulatedWhereTheGameIsMade) {
    const BuildKind development(true);
    // Without a service, a development build puts its simulated video in the place of the
    // advertisement, and closing that continues the way just the same.
    Service.IsThere = false;
    Start();
    Play();
    Check(*Game, "curtain-break");
    EXPECT_FALSE(GoesOn());
    Game->Hand.Tap("test-ad-close");
    EXPECT_TRUE(GoesOn());
}

// ---- How they look

TEST_F(PhoneVideos, LookRightWhetherReadyOrNot) {
    for (const Place& place : Places()) {
        const std::string name(base::NameOf(place.What));
        for (const bool isReady : {true, false}) {
            // Held answers keep the video from loading, which gives the look of an offer that
            // still waits.
            Service.HoldsBack = !isReady;
            MenuProgram game(place.Prepare, {.PixelsPerPoint = 2});
            game.Frames(10);
            place.Open(game);
            ASSERT_TRUE(game.Hand.Sees(place.Control)) << name;
            const std::string state = name + (isReady ? "-ready" : "-waiting");
            // The screen of results has looks of its own.
            place.What == Kind::ResultDouble ? Photograph(game, state) : Check(game, state);
            // The held answers belong to the game of this round, which ends here, so none may be
            // left for the next.
            Service.Held.clear();
        }
    }
}

TEST(SimulatedVideos, LookRight) {
    const BuildKind development(true);
    // Three looks on each device: the video itself, the sheet that says what was paid, and the
    // home screen once that sheet is closed.
    for (const MenuDevice& device : {MenuDevice::Phone, MenuDevice::Small}) {
        MenuProgram game(PlaceOf(Kind::GoldVideo).Prepare, {.Device = device, .PixelsPerPoint = 2});
        game.Hand.Tap("home-gold-video");
        Check(game, "curtain-" + std::string(device.Name));
        WaitForTheEnd(game);
        Check(game, "paid-" + std::string(device.Name));
        game.Hand.Tap("video-paid-close");
        Check(game, "resting-" + std::string(device.Name));
    }
}

} // namespace
} // namespace presentation
