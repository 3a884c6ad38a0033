#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

#include "app/economy/BagRules.h"
#include "app/profile/FirstRun.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/SaveFile.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "presentation/menus/RenderPass.h"
#include "presentation/services/platform/PlatformServices.h"
#include "presentation/shell/services/ClubCloud.h"
#include "tools/harness/FilesBelow.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {
namespace {

using app::AppDestination;

/// A phone with a cloud and reminders.
struct Phone final : PlatformServices {
    // LastAnswer lets one read through and then turns into NoAnswer, whose reads throw. Unclear
    // throws when asked whether there is a cloud at all, and SignedOut says no. CloudPut heeds
    // none of them, so a club written at the wrong moment really lands in Cloud, where a test can
    // see it.
    enum class Trouble : std::int8_t { None, LastAnswer, NoAnswer, Unclear, SignedOut };
    Trouble CloudTrouble = Trouble::None;
    std::map<std::string, std::string, std::less<>> Cloud;
    std::map<std::string, std::int64_t, std::less<>> Reminders;

    bool CloudAvailable() override {
        if (CloudTrouble == Trouble::Unclear) throw std::runtime_error("no entitlement");
        return CloudTrouble != Trouble::SignedOut;
    }
    std::string CloudGet(std::string_view key) override {
        if (CloudTrouble == Trouble::NoAnswer) throw std::runtime_error("no answer");
        if (CloudTrouble == Trouble::LastAnswer) CloudTrouble = Trouble::NoAnswer;
        // A key without a value reads as empty text, which is how a cloud without a club looks.
        return Cloud[std::string(key)];
    }
    void CloudPut(std::string_view key, std::string_view value) override { Cloud[std::string(key)] = value; }
    Permission NotificationPermission() override { return Permission::Allowed; }
    void Schedule(std::string_view id, std::string_view, std::string_view, std::int64_t seconds) override {
        Reminders[std::string(id)] = seconds;
    }
    void Cancel(std::string_view id) override { Reminders.erase(std::string(id)); }
};

/// The program as players start it.
struct MenuBoot : testing::Test {
    Headless Program{390, 844};
    Calendar Clock;
    const base::Clock::StandIn Day{Clock};
    MemoryFiles Disk;
    FilesBelow Files{Program.App.DataPath() + "/Profile", Disk};
    const base::Files::StandIn InMemory{Files};
    Phone Device;
    const PlatformServices::StandIn Holding{Device};
    // Points into the scene, so after Scene::Clear it must not be used until the next Start.
    ApplicationShell* Shell = nullptr;
    const std::string Save = Files.Folder() + "/profile.save";

    // Runs before the members are destroyed, so the shell goes while the disk, clock and platform
    // it uses are still there.
    ~MenuBoot() override { engine::Scene::Clear(); }
    // Adds a shell without removing an earlier one; for a restart the scene has to be cleared
    // first. After 5 frames the profile can be changed though the loading screen is still up, and
    // 300 are enough for that to go.
    void Start(int frames = 300) {
        Shell =
            &engine::Node::Create("Brimvale").Add<ApplicationShell>(RenderPass::Make, ApplicationShell::Backdrop::None);
        Frames(frames);
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) Program.App.Frame();
    }
    MenuHand Hand() const { return MenuHand(Shell->Frame().Panel()); }
};

TEST_F(MenuBoot, ShowsTheLoadingScreenAndThenTheGame) {
    Start(5);
    MenuHand hand(Shell->Frame().Panel());
    EXPECT_TRUE(hand.Sees("startup-loader"));
    for (int i = 0; i < 300; ++i) Program.App.Frame();
    EXPECT_FALSE(hand.Sees("startup-loader"));
    EXPECT_TRUE(Shell->IsProduction());
    EXPECT_TRUE(Disk.Contents.empty()) << "nobody has chosen anything yet";
}

TEST_F(MenuBoot, ANewPhoneGetsTheClubFromTheCloudUnlessTheCopyIsBroken) {
    Start(5);
    Shell->Save([](app::ProfileData& club) { club.ClubName = "Old Phone"; });
    const std::string copy = Device.Cloud.at("profile.save");
    // Clearing both the scene and the disk makes a new phone; the cloud keeps its copy.
    engine::Scene::Clear();
    Disk.Contents.clear();

    // Without its last 9 characters the copy is damaged and must not be taken, not even in part.
    Device.Cloud["profile.save"] = copy.substr(0, copy.size() - 9);
    Start(5);
    EXPECT_NE(Shell->Profile()->ClubName, "Old Phone");
    engine::Scene::Clear();
    Disk.Contents.clear();

    Device.Cloud["profile.save"] = copy;
    Start(5);
    EXPECT_EQ(Shell->Profile()->ClubName, "Old Phone");
    Shell->Save([](app::ProfileData& club) { club.ClubName = "New Phone"; });
    // The first save after the club was fetched must reach the cloud byte for byte.
    EXPECT_EQ(Device.Cloud["profile.save"], Disk.Contents.at(Save));
}

TEST_F(MenuBoot, AClubThatCouldNotBeFetchedWaitsInTheCloudForALaterStart) {
    using enum Phone::Trouble;
    // Saves under the given name and closes the game. Old Phone gets 20 saves and Begun Anew one
    // for each start.
    const auto play = [this](const std::string& name, int saves) {
        for (int i = 0; i < saves; ++i) Shell->Save([&](app::ProfileData& club) { club.ClubName = name; });
        engine::Scene::Clear();
    };
    Start(5);
    play("Old Phone", 20);
    const std::string copy = Device.Cloud.at("profile.save");
    // The platform is shared by the whole process, so the former kind is kept here and put back at
    // the end.
    const auto before = std::exchange(engine::Platform::Current().Device, engine::Platform::Kind::Iphone);
    for (const auto trouble : {NoAnswer, Unclear, SignedOut}) {
        SCOPED_TRACE(static_cast<int>(trouble));
        Disk.Contents.clear();
        // The first start finds an empty disk, the second the club begun by the first. The trouble
        // ends before the save, so a backup could get through, and still the old copy must stay as
        // it is.
        for (int start = 0; start < 2; ++start) {
            Device.CloudTrouble = trouble;
            Start(5);
            Device.CloudTrouble = None;
            play("Begun Anew", 1);
            EXPECT_TRUE(Device.Cloud.at("profile.save") == copy) << "after start " << start;
        }
        EXPECT_FALSE(ClubCloud::IsAvailable()) << "the store must not say so";
        // Now the cloud answers from the beginning, and the player is asked. Taking the old club
        // must leave the copy unchanged, as the next trouble is measured against the same text.
        Start(5);
        Hand().Tap("play-club-cloud");
        Frames(5);
        EXPECT_EQ(Shell->Profile()->ClubName, "Old Phone");
        EXPECT_TRUE(ClubCloud::IsAvailable());
        engine::Scene::Clear();
    }
    engine::Platform::Current().Device = before;
}

/// A club with a name, 2 wins and 70 gems on the device, and another with 1353 and 5 in the cloud.
struct TwoClubsAtTheStart : MenuBoot {
    std::map<std::string, std::string> Before;
    std::string Copy;

    // Takes three starts. The first saves Old Phone, which goes to the cloud. Then the disk is
    // emptied, and a second start without an answer from the cloud begins New Phone. The third
    // gets an answer, finds both clubs and stops at the question; what the disk holds then is
    // Before.
    TwoClubsAtTheStart() {
        Start(5);
        const auto found = [this](const char* name, int wins, int gems) {
            Shell->Save([=](app::ProfileData& club) {
                club.ClubName = name;
                club.Lifetime.Wins = club.Lifetime.TrackedMatches = wins;
                club.Gems = gems;
            });
        };
        found("Old Phone", 1353, 5);
        Copy = Device.Cloud.at("profile.save");
        Disk.Contents.clear();
        Device.CloudTrouble = Phone::Trouble::NoAnswer;
        Restart();
        found("New Phone", 2, 70);
        Device.CloudTrouble = Phone::Trouble::None;
        Restart();
        Before = Disk.Contents;
    }
    void Restart() {
        engine::Scene::Clear();
        Start(30);
    }
    /// Tells how many wins the club in the cloud has then.
    int WinOnTheOldPhone() {
        app::JsonProfileCodec codec;
        app::ProfileData club = app::SaveFile::Open(Copy, codec);
        const int wins = club.Lifetime.Wins = ++club.Lifetime.TrackedMatches;
        ++club.Revision;
        Device.Cloud["profile.save"] = Copy = app::SaveFile::Encode(codec.Serialize(club));
        return wins;
    }
    void ExpectNothingWritten() {
        EXPECT_EQ(Disk.Contents, Before);
        EXPECT_EQ(Device.Cloud.at("profile.save"), Copy);
    }
};

TEST_F(TwoClubsAtTheStart, AreShownAndLeftAloneUntilOneIsChosen) {
    EXPECT_THAT(Hand().Read("two-clubs-body"), testing::AllOf(testing::HasSubstr("New Phone Wins: 2 · Gems: 70"),
                                                              testing::HasSubstr("Old Phone Wins: 1,353 · Gems: 5")));
    // Leaves the app and comes back, with 30 hours passing each time. Neither the pause nor the
    // new day may cause a save while the question is open.
    for (const bool isAway : {true, false}) {
        Program.App.SetPaused(isAway);
        Clock.Pass(std::chrono::hours(30));
        Frames(60);
    }
    Hand().Press(engine::Key::Back);
    ExpectNothingWritten();
    Restart();
    ExpectNothingWritten();

    // Keys alone must do as well: the second Tab reaches the club in the cloud.
    Hand().Press(engine::Key::Tab);
    Hand().Press(engine::Key::Tab);
    Hand().Press(engine::Key::Enter);
    Frames(300);
    EXPECT_FALSE(Shell->IsLoading());
    EXPECT_EQ(Shell->Profile()->ClubName, "Old Phone");
    Restart();
    EXPECT_EQ(Shell->Profile()->ClubName, "Old Phone") << "without another question";
}

TEST_F(TwoClubsAtTheStart, AreShownAnewWhenTheOldPhoneHasPlayedOn) {
    int wins = 0;
    for (const int apart : {7, 12, 18, 21}) {
        wins = WinOnTheOldPhone();
        // The place is found before the first tap, because the second must hit the same spot even
        // if the button has gone by then. Between the taps 3, 8, 14 and 17 frames pass.
        const engine::Vec2 place = Hand().Reach("play-club-cloud");
        Hand().TapAt(place);
        Frames(apart - 4);
        Hand().TapAt(place);
        Frames(60);
        ASSERT_TRUE(Hand().Sees("two-clubs-body")) << "a double tap answers only what was seen: " << apart;
        EXPECT_THAT(Hand().Read("safe-area"),
                    testing::AllOf(testing::HasSubstr("played on another device"),
                                   testing::HasSubstr("Wins: 1," + std::to_string(wins - 1000))));
        ExpectNothingWritten();
    }
    Hand().Tap("play-club-cloud");
    Frames(5);
    EXPECT_EQ(Shell->Profile()->Lifetime.Wins, wins);
}

TEST_F(TwoClubsAtTheStart, AreShownAnewEvenWhenTheCloudCannotBeReachedAnyMore) {
    const int wins = WinOnTheOldPhone();
    Device.CloudTrouble = Phone::Trouble::LastAnswer;
    // The first tap uses up the last answer and brings the newer club to the screen. The second
    // must give the player that club, although the cloud is silent by then.
    for (int answers = 0; answers < 2; ++answers) {
        Hand().Tap("play-club-cloud");
        Frames(60);
    }
    EXPECT_EQ(Shell->Profile()->Lifetime.Wins, wins);
}

TEST_F(TwoClubsAtTheStart, AreAskedForAgainAfterAFullDisk) {
    for (const char* choice : {"play-club-device", "play-club-cloud"}) {
        // Counting starts anew and fails from operation 0 on, so the choice cannot store a thing.
        // Once the disk works again, a restart must offer both buttons, as the next round and the
        // last tap need them.
        Disk.Operations = 0;
        Disk.FailsAt = 0;
        Disk.ForGood = Disk.IsFull = true;
        Hand().Tap(choice);
        EXPECT_THAT(Hand().Read("safe-area"), testing::HasSubstr("Make some room"));
        Disk.FailsAt.reset();
        Restart();
    }
    Hand().Tap("play-club-device");
    Frames(5);
    EXPECT_EQ(Shell->Profile()->ClubName, "New Phone");
    EXPECT_EQ(Device.Cloud.at("profile.save"), Disk.Contents.at(Save));
}

TEST_F(MenuBoot, NoStartReplacesAClubInTheCloudThatItCannotTake) {
    const std::string newer = app::SaveFile::Encode("{\"SchemaVersion\": 999}");
    Device.Cloud["profile.save"] = newer;
    // What an interrupted save leaves behind; it must not be mistaken for a club.
    Disk.Contents[Files.Folder() + "/profile.temporary"] = "cut short";
    Start();
    EXPECT_TRUE(MenuHand(Shell->Frame().Panel()).Read("safe-area").starts_with("Your club comes from a newer version"));
    EXPECT_EQ(Device.Cloud["profile.save"], newer);
    engine::Scene::Clear();

    Disk.Contents.clear();
    Disk.Operations = 0;
    // This time the disk gives out in the middle of the start, from operation 6 on. The start has
    // to end with a message, not with a new club on the disk or in the cloud.
    Disk.FailsAt = 6;
    Disk.ForGood = true;
    Start();
    EXPECT_FALSE(Shell->IsInitialized()) << "a full disk";
    EXPECT_FALSE(Shell->IsLoading());
    EXPECT_NE(MenuHand(Shell->Frame().Panel()).Read("safe-area"), "") << "the player is told";
    EXPECT_EQ(Device.Cloud["profile.save"], newer);
    EXPECT_FALSE(Disk.Contents.contains(Save));
}

TEST_F(MenuBoot, RemindsOfTheNextGiftAtTen) {
    Start();
    Shell->Save([](app::ProfileData& club) { club.LastDailyGiftLocalDay = "2025-11-29"; });
    Program.App.SetPaused(true);
    // From noon, 22 hours lead to ten the next morning. The whole map is compared, so a second
    // reminder would fail the test too.
    EXPECT_EQ(Device.Reminders, (decltype(Device.Reminders){{"brimvale-daily-gift", 22 * 3600}})) << "it is noon";
    Program.App.SetPaused(false);
    Clock.Pass(std::chrono::hours(24));
    Program.App.SetPaused(true);
    EXPECT_TRUE(Device.Reminders.empty()) << "today's can be had already";
}

TEST_F(MenuBoot, ASaveThatCannotBeReadIsToldAndKept) {
    Disk.Contents[Save] = app::SaveFile::Encode("{\"SchemaVersion\": 999}");
    const auto before = Disk.Contents;
    Start();
    EXPECT_TRUE(MenuHand(Shell->Frame().Panel()).Read("safe-area").starts_with("Your club comes from a newer version"));
    // Compares the whole disk: not even a file beside the save may appear.
    EXPECT_EQ(Disk.Contents, before);
}

/// Whoever does what the game says has his club again.
TEST_F(MenuBoot, AClubThatMayBeWholeIsNotSentAway) {
    Start(5);
    Shell->Save([](app::ProfileData& club) { club.ClubName = "Whole"; });
    // The disk refuses everything in both rounds; what differs is whether it says that it is full,
    // and the advice must fit that. Talk of a new club would be wrong in both, as the save itself
    // is whole.
    for (const auto& [isFull, advice] : {std::pair{false, "use the folder "}, {true, "Make some room"}}) {
        engine::Scene::Clear();
        Disk.FailsAt = 0;
        Disk.ForGood = true;
        Disk.IsFull = isFull;
        Start();
        EXPECT_THAT(Hand().Read("safe-area"),
                    testing::AllOf(testing::HasSubstr(advice), testing::HasSubstr("open it again"),
                                   testing::Not(testing::HasSubstr("new club"))));
        engine::Scene::Clear();
        Disk.FailsAt.reset();
        // With the disk working again, the same save must open as if nothing had happened.
        Start(5);
        EXPECT_EQ(Shell->Profile()->ClubName, "Whole");
    }
}

} // namespace
} // namespace presentation
