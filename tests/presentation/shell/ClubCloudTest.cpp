/*
 * Tries ClubCloud on a disk and a cloud held in memory, above all the choice between the club on
 * the device and the one in the cloud. The fixture TwoClubs is the platform itself: Begin prepares
 * both sides, and Start plays one start of the game, from Restore through the player's answers in
 * GoOnWith to BackUp, and counts the questions. The free functions make save files with a known
 * past, on which it depends whether one club continues another. Disk operations can be made to
 * fail one by one, to show that a choice cut short loses neither club.
 */
#include "presentation/shell/services/ClubCloud.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

#include "app/economy/StoreService.h"
#include "app/profile/ProfileLifecycle.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/ProfileRepository.h"
#include "app/profile/save/SaveFile.h"
#include "app/profile/save/SaveHistory.h"
#include "base/LocalDay.h"
#include "presentation/services/platform/PlatformServices.h"
#include "tools/harness/MemoryFiles.h"

namespace presentation {
namespace {

using Place = ClubCloud::Place;

// Writes the file without a repository. Revision is set by hand, so a club can look much saved, as
// There with 9000, without having a past to show for it.
std::string ClubFile(const std::string& name, int saves = 40) {
    app::ProfileData club;
    club.ClubName = name;
    club.Revision = saves;
    return app::SaveFile::Encode(app::JsonProfileCodec().Serialize(club));
}

/// The club after so many more starts of the game, each with a save.
std::string SavedAnew(const std::string& club, int starts, const app::ProfileRepository::Mutation& change) {
    MemoryFiles disk;
    disk.Contents["/club/profile.save"] = club;
    // Each round opens a new repository on a private disk, which makes it a start of its own. With
    // no starts the club comes back unchanged.
    for (; starts > 0; --starts) {
        app::ProfileRepository game("/club", std::make_unique<app::JsonProfileCodec>(), nullptr, disk);
        game.Load();
        std::string error;
        game.TryUpdate(change, error);
    }
    return disk.Contents.at("/club/profile.save");
}
/// Each with a match.
std::string PlayedOn(const std::string& club, const std::string& name, int starts = 1) {
    return SavedAnew(club, starts, [&](app::ProfileData& changed) {
        changed.ClubName = name;
        // A new identifier each time makes every match a different one, so two clubs played on
        // from the same file really part.
        changed.ProcessedSessionIds.push_back(base::NewIdentifier());
    });
}
/// As a game wrote it that did not note its runs.
std::string Older(const std::string& club) {
    std::string json = app::SaveFile::Decode(club);
    EXPECT_TRUE(json.starts_with("{\"Runs\":["));
    // Cuts the list and the comma after it: {"Runs":[5],"A":1} has its bracket at 10, so 11
    // characters go from index 1 and {"A":1} is left.
    return app::SaveFile::Encode(json.erase(1, json.find(']') + 1));
}

/// Today's game saves it anew at its first start, and grants it bags for its matches.
std::string OldestFormat(const std::string& name) {
    app::ProfileData club;
    club.ClubName = name;
    club.CompletedMatches = club.CompletedRewardMatches = 20;
    std::string json = app::JsonProfileCodec().Serialize(club);
    const std::string_view today = "\"SchemaVersion\":3";
    // The codec writes version 3, so the older format is made by exchanging the number in its
    // text.
    return app::SaveFile::Encode(json.replace(json.find(today), today.size(), "\"SchemaVersion\":2"));
}

/// A device with a club that was begun while the cloud did not answer.
struct TwoClubs : testing::Test, PlatformServices {
    const std::string Here = ClubFile("Here"), There = ClubFile("There", 9000);
    MemoryFiles Disk;
    // Stands in for the files of the whole process, so a ClubCloud that is given just a folder
    // works on Disk.
    const base::Files::StandIn InMemory{Disk};
    const PlatformServices::StandIn Holding{*this};
    bool Answers = false;
    std::string Copy;
    std::function<void()> Meanwhile;
    ClubCloud::TwoClubs Asked;

    bool CloudAvailable() override { return true; }
    std::string CloudGet(std::string_view) override {
        // The cloud is said to be available even then: reading fails, which differs from an empty
        // copy. CloudPut still works, so an unwanted backup would show in Copy.
        if (!Answers) throw std::runtime_error("no answer");
        return Copy;
    }
    void CloudPut(std::string_view, std::string_view club) override { Copy = club; }

    void Begin(const std::string& here, const std::string& there) {
        Disk.Contents.clear();
        Answers = false;
        // Has to run on the empty disk and before the cloud answers, so that the device has met
        // the silent cloud. Only then are the two clubs laid in place.
        ClubCloud("/club").Restore();
        Answers = true;
        Disk.Contents["/club/profile.save"] = here;
        Copy = there;
    }
    void Begin() { Begin(Here, There); }
    /// Tells how often the player was asked. `Meanwhile` passes before each answer.
    int Start(std::optional<Place> answer = {}) {
        const ClubCloud cloud("/club");
        int questions = 0;
        // Without an answer the loop ends at the first question. With one, GoOnWith may hand back
        // clubs to ask about anew; if it does not, Restore is asked whether the matter is settled.
        // The limit of 9 turns endless asking into a wrong count instead of a hang.
        for (auto clubs = cloud.Restore(); clubs;) {
            Asked = *clubs;
            if (++questions == 9 || !answer) break;
            if (Meanwhile) Meanwhile();
            clubs = cloud.GoOnWith(*answer, *clubs);
            if (!clubs) clubs = cloud.Restore();
        }
        // Also runs after a question left open, so the tests notice if a backup goes ahead without
        // the player's answer.
        cloud.BackUp();
        return questions;
    }
    /// Not even the second time.
    void FailToReadSave() {
        // Operation 0 still works; operations 1 and 2, the reading of the save and its repetition,
        // fail.
        Disk.Operations = 0;
        Disk.FailsAt = 1;
        Disk.FailsFor = 2;
    }
    /// Whose club the game opens.
    std::string Opened() {
        app::ProfileRepository club("/club", std::make_unique<app::JsonProfileCodec>(), nullptr, Disk);
        club.Load();
        // Without a club the error text comes back, so a failed comparison shows the reason.
        return club.HasProfile() ? club.Snapshot()->ClubName : club.LastError();
    }
    /// Or a later state of it.
    bool IsKept(const std::string& club) const {
        return IsOf(Copy, club) ||
               std::ranges::any_of(Disk.Contents, [&](const auto& file) { return IsOf(file.second, club); });
    }
    static bool IsOf(const std::string& file, const std::string& club) {
        try {
            // Equal text comes first, so even a damaged file can be found again. Otherwise the
            // file's history must continue the club's, and a history that leaves this open counts
            // as a loss.
            return file == club || app::SaveHistory::Of(file).Continues(app::SaveHistory::Of(club)).value_or(false);
        } catch (const base::FormatError&) {
            return false;
        }
    }
};

TEST_F(TwoClubs, StayAsTheyAreUntilThePlayerChooses) {
    Begin();
    const auto before = Disk.Contents;
    for (int start = 0; start < 3; ++start) {
        // A start that asks returns 1, which passes as true. Three starts show that being asked
        // before changes nothing either.
        EXPECT_TRUE(Start());
        EXPECT_EQ(Disk.Contents, before);
        EXPECT_EQ(Copy, There);
    }
}

TEST_F(TwoClubs, TheChosenOneStaysAndTheOtherLiesBesideIt) {
    for (const auto& [place, name] : {std::pair(Place::Device, "Here"), std::pair(Place::Cloud, "There")}) {
        Begin();
        EXPECT_TRUE(Start(place));
        EXPECT_EQ(Opened(), name);
        EXPECT_EQ(Copy, Disk.Contents.at("/club/profile.save"));
        EXPECT_FALSE(Start()) << "whoever has chosen is not asked again";
        // With the cloud empty, IsKept can find both clubs only among the device's files.
        Copy.clear();
        EXPECT_TRUE(IsKept(Here) && IsKept(There)) << "on the device";
        Copy = ClubFile("Another Phone");
        EXPECT_TRUE(Start()) << "this one he has not seen";
        EXPECT_EQ(Opened(), name);
    }
}

/// An answer is about what was shown.
TEST_F(TwoClubs, AreAskedAboutAgainOnceTheOtherHasGoneOnOrWasChosenElsewhere) {
    MemoryFiles elsewhere;
    // A second device that holds the club refused on the first.
    elsewhere.Contents["/club/profile.save"] = There;
    for (const bool isPlayed : {false, true}) {
        Begin();
        EXPECT_TRUE(Start(Place::Device));
        EXPECT_FALSE(Start());
        const std::string chosen = Copy;
        if (isPlayed) {
            Copy = PlayedOn(There, "Later");
        } else {
            // Until the end of this block the tablet's disk replaces the phone's. Choosing its own
            // club there puts another one in the cloud, so the phone must ask again, while Opened
            // still reads the phone's Disk.
            const base::Files::StandIn tablet{elsewhere};
            EXPECT_TRUE(Start(Place::Device)) << "he has not seen the other one there yet";
            EXPECT_EQ(Opened(), "Here") << "on the phone";
        }
        EXPECT_NE(Copy, chosen);
        EXPECT_TRUE(Start());
    }
}

TEST_F(TwoClubs, ShareNoCloudOnceOneOfThemStaysAlone) {
    Begin();
    EXPECT_TRUE(Start(Place::DeviceAlone));
    EXPECT_EQ(Disk.Contents.at("/club/profile.save"), Here);
    // Not even a continuation of its own club or an empty cloud tempts the device: it neither
    // takes the copy nor writes over it.
    for (const std::string& copy : {There, PlayedOn(Here, "Of a Third Device"), std::string()}) {
        Copy = copy;
        EXPECT_FALSE(Start());
        EXPECT_FALSE(ClubCloud("/club").HasNews());
        EXPECT_EQ(Opened(), "Here");
        EXPECT_EQ(Copy, copy);
    }
    Copy = There;
    // The decision to stay alone lies on the disk and goes with it, so the cloud's club is taken
    // without a question.
    Disk.Contents.clear();
    EXPECT_FALSE(Start());
    EXPECT_EQ(Opened(), "There") << "installed anew";
}

/// A club in which these were bought, one a day.
std::string Rich(const std::string& club, int first, int count) {
    app::JsonProfileCodec codec;
    app::ProfileData rich = app::SaveFile::Open(club, codec);
    std::string day = "2025-01-01";
    // The day moves on for skipped purchases too, so a number has the same identifier and day in
    // both clubs. From 2 on with a count of 3, numbers 2, 3 and 4 fall on January 3 to 5.
    for (int purchase = 0; purchase < first + count; ++purchase, day = base::LocalDay::Next(day))
        if (purchase >= first)
            app::StoreService().CreditGemPurchase(rich, std::to_string(purchase),
                                                  app::StoreCatalog::GemPacks().front().ProductId, day);
    return app::SaveFile::Encode(codec.Serialize(rich));
}

TEST_F(TwoClubs, GiveTheChosenOneWhatWasBoughtForTheOther) {
    const std::int32_t pack = app::StoreCatalog::GemPacks().front().Gems;
    const struct {
        const char* Why;
        int FirstHere, Here, FirstThere, There, Credited;
    } cases[] = {
        {"nothing bought", 0, 0, 0, 0, 0},     {"bought here", 0, 2, 0, 0, 2},
        {"bought there", 0, 0, 0, 2, 0},       {"one of them before they parted", 0, 2, 0, 1, 1},
        {"a full ledger", 0, 140, 12, 128, 0}, {"which has forgotten its beginning", 0, 3, 2, 128, 0},
        {"and all of it", 0, 2, 2, 128, 0},    {"and something new", 120, 20, 0, 138, 2},
    };
    for (const auto& [why, firstHere, here, firstThere, there, credited] : cases)
        for (const Place place : {Place::Device, Place::Cloud}) {
            SCOPED_TRACE(why);
            Begin(Rich(Here, firstHere, here), Rich(There, firstThere, there));
            Start(place);
            app::JsonProfileCodec codec;
            const app::ProfileData club = app::SaveFile::Open(Disk.Contents.at("/club/profile.save"), codec);
            // The device's club keeps its own count when chosen; what was bought for the cloud's
            // club is not added to it.
            const int expected = place == Place::Device ? here : there + credited;
            EXPECT_EQ(club.Gems, expected * pack);
            // Gems and the number of purchases must rise together, so a credit that changes one of
            // them alone is found.
            EXPECT_EQ(club.PurchasesLifetime, expected);
            EXPECT_EQ(Copy, Disk.Contents.at("/club/profile.save"));
            EXPECT_FALSE(Start());
        }
}

TEST_F(TwoClubs, OfOnePlayerAreAskedAboutWheneverTheyPart) {
    const std::string begun = PlayedOn(ClubFile("Begun"), "Begun", 70);
    const struct {
        int Together, Here, Elsewhere;
    } cases[] = {{0, 1, 1}, {1, 1, 1}, {1, 9, 1}, {1, 1, 9}, {70, 1, 1}, {70, 9, 1}};
    for (const auto& [together, here, elsewhere] : cases) {
        SCOPED_TRACE(testing::Message() << together << ", " << here << ", " << elsewhere);
        // Both grow out of the same 70 starts, and the choice of Device refuses one branch. What
        // follows must not count as settled by that choice.
        Begin(PlayedOn(begun, "Here"), PlayedOn(begun, "Refused"));
        EXPECT_TRUE(Start(Place::Device));
        std::string& save = Disk.Contents.at("/club/profile.save");
        if (together > 0) save = PlayedOn(save, "Together", together);
        // The copy has to be made before the next line changes the save. The other way round it
        // would contain the match played here and simply continue it.
        Copy = PlayedOn(save, "Elsewhere", elsewhere);
        save = PlayedOn(save, "Here", here);
        EXPECT_TRUE(Start());
    }
}

TEST_F(TwoClubs, AreShownAnewWhenThePlayerHasPlayedElsewhereMeanwhile) {
    const std::string later = ClubFile("Later", 9001), newer = app::SaveFile::Encode("{\"SchemaVersion\": 999}");
    const struct {
        const char* Why;
        /// None while the cloud does not answer.
        std::optional<std::string> Copy;
        int Questions;
        const char* Taken;
        bool IsBackedUp;
    } cases[] = {
        {"played elsewhere", later, 2, "Later", true},
        {"offline", {}, 1, "There", false},
        {"gone", "", 1, "There", true},
        {"damaged", later.substr(0, 200), 1, "There", true},
        {"only a newer game can show it", newer, 1, "There", false},
    };
    for (const auto& [why, copy, questions, taken, isBackedUp] : cases)
        for (const Place place : {Place::Device, Place::Cloud}) {
            SCOPED_TRACE(testing::Message() << why << static_cast<int>(place));
            Begin();
            // Runs between question and answer, as if the cloud changed while the player was still
            // reading.
            Meanwhile = [&] {
                Answers = copy.has_value();
                Copy = copy.value_or(There);
            };
            // Played elsewhere means two questions: There is shown, Later turns up before the
            // answer, and the pair with Later is shown in turn. The other changes offer no club
            // that could be shown, so the first answer holds.
            EXPECT_EQ(Start(place), questions);
            EXPECT_EQ(Asked.Here.File, Here);
            EXPECT_EQ(Opened(), place == Place::Device ? "Here" : taken);
            // Without a backup the cloud must keep what it had: There while offline, and the newer
            // game's file untouched.
            EXPECT_EQ(Copy, isBackedUp ? Disk.Contents.at("/club/profile.save") : copy.value_or(There));
            EXPECT_TRUE(IsKept(Here) && IsKept(copy == later ? later : There));
        }
}

TEST_F(TwoClubs, AreShownOnceWhenTheCloudAnswersAfterThePlayer) {
    for (const bool hasChanged : {false, true})
        for (const Place place : {Place::Device, Place::Cloud}) {
            Begin();
            // The player answers, but the cloud falls silent first, so the choice has to be
            // remembered on the device. Played on and online again, it asks only if the copy is a
            // different one from before.
            Meanwhile = [&] { Answers = false; };
            Start(place);
            std::string& save = Disk.Contents["/club/profile.save"];
            save = PlayedOn(save, "Played On");
            Answers = true;
            if (hasChanged) Copy = ClubFile("Another Phone");
            EXPECT_EQ(Start(), hasChanged);
        }
}

TEST_F(TwoClubs, NeedNoQuestionWhereOnlyOneCanBeMeant) {
    const std::string newer = app::SaveFile::Encode("{\"SchemaVersion\": 999}"), damaged = There.substr(0, 200);
    const struct {
        const char* Why;
        std::string Here, There;
        const char* Opened;
        std::string Copy;
    } cases[] = {
        {"none in the cloud", Here, "", "Here", Here},
        {"the same", Here, Here, "Here", Here},
        {"a damaged copy", Here, damaged, "Here", Here},
        {"a damaged save", "damaged", There, "There", There},
        {"only a newer game can show the copy", Here, newer, "Here", newer},
    };
    for (const auto& [why, here, there, opened, copy] : cases) {
        SCOPED_TRACE(why);
        Begin(here, there);
        EXPECT_FALSE(Start());
        EXPECT_EQ(Opened(), opened);
        EXPECT_EQ(Copy, copy);
        // What gave way must still lie somewhere, the damaged file included.
        EXPECT_TRUE(IsKept(here) && (there.empty() || IsKept(there)));
    }
}

TEST_F(TwoClubs, AreOneWhereOneCameOfTheOther) {
    const std::string club = PlayedOn(ClubFile("Begun"), "Begun"), here = PlayedOn(club, "Here"),
                      there = PlayedOn(club, "There"), longAfter = PlayedOn(club, "Much Later", 99);
    // Starts of an updated old club without a match. Two such files differ in their bytes, but
    // neither holds anything the player could miss, so no question is due.
    const auto lookedAt = [old = OldestFormat("Old")](int starts) {
        return SavedAnew(old, starts, [](app::ProfileData&) {});
    };
    std::string wiped = PlayedOn(club, "Wiped");
    {
        app::JsonProfileCodec codec;
        app::ProfileData anew = app::SaveFile::Open(wiped, codec);
        app::ProfileLifecycle::ResetCareer(anew, true);
        std::string json = app::SaveFile::Decode(wiped);
        // Joins the past of the old file, up to and including the comma after its list, to the
        // fields of the reset club without their opening brace. The result continues the club by
        // its past but has lost its career, and so must not replace it without a question.
        wiped = app::SaveFile::Encode(json.substr(0, json.find(']') + 2) + codec.Serialize(anew).substr(1));
    }
    const struct {
        const char* Why;
        std::string Here, There;
        int Questions;
        const char* Opened;
        /// Clubs that stay on the device as a file.
        int Aside;
    } cases[] = {
        {"played on the other phone", club, there, 0, "There", 0},
        {"played here, without the cloud", here, club, 0, "Here", 0},
        {"played on both", here, there, 1, "Here", 0},
        {"only looked at on both after an update", lookedAt(1), lookedAt(2), 0, "Old", 0},
        {"and here more often", lookedAt(2), lookedAt(1), 0, "Old", 0},
        {"an old tablet", club, longAfter, 0, "Much Later", 1},
        {"a cloud that was not there for long", longAfter, club, 0, "Much Later", 1},
        {"wiped on the other phone", club, wiped, 1, "Begun", 0},
        {"an older game played on the other phone", Older(club), Older(there), 0, "There", 1},
        {"an older game played here", Older(here), Older(club), 0, "Here", 1},
        {"older games played on both", Older(here), Older(there), 1, "Here", 0},
        {"the first match since an older game", PlayedOn(Older(here), "New"), Older(here), 0, "New", 0},
        {"the same on the other phone", Older(club), PlayedOn(Older(club), "There"), 0, "There", 0},
    };
    for (const auto& [why, ours, theirs, questions, opened, aside] : cases) {
        SCOPED_TRACE(why);
        Begin(ours, theirs);
        EXPECT_EQ(Start(), questions);
        EXPECT_EQ(Opened(), opened);
        // Save and copy are equal exactly when nothing was asked; an open question leaves both
        // sides as they were.
        EXPECT_EQ(Copy == Disk.Contents.at("/club/profile.save"), questions == 0);
        EXPECT_EQ(std::ranges::count_if(
                      Disk.Contents, [](const auto& file) { return file.first.starts_with("/club/profile.aside-"); }),
                  aside);
    }
}

/// The open game would write over it.
TEST_F(TwoClubs, NoSaveGivesWayUnnoticedWhileTheGameIsOpen) {
    const std::string begun = PlayedOn(Here, "Begun"), later = PlayedOn(begun, "Later");
    // Fails one disk operation after the other while the game is open. The later club may be
    // reported or missed, but if it is missed, the save must be the one the open game has loaded.
    for (int step = 0; step < 20; ++step) {
        Begin(begun, later);
        Disk.Operations = 0;
        Disk.FailsAt = step;
        const bool isNoticed = ClubCloud("/club").HasNews();
        EXPECT_TRUE(isNoticed || Disk.Contents.at("/club/profile.save") == begun) << step;
    }
}

TEST_F(TwoClubs, ABackupReplacesNoCopyThatWasNotAskedAbout) {
    const std::string club = PlayedOn(Here, "Here"), elsewhere = PlayedOn(club, "Elsewhere");
    Begin(club, club);
    EXPECT_FALSE(Start());
    std::string& save = Disk.Contents.at("/club/profile.save");
    // The save is one match ahead of the club both sides agreed on. Only that club and an empty
    // cloud may be replaced. The young club stays although it has 3 saves against 40, so the
    // number of saves does not decide.
    for (const auto& [copy, isReplaced] :
         {std::pair(club, true), {elsewhere, false}, {There, false}, {ClubFile("Young", 3), false}, {"", true}}) {
        // Fetched anew in each round, so that the save differs from the copy and from the round
        // before.
        save = PlayedOn(club, "Here");
        Copy = copy;
        ClubCloud("/club").BackUp();
        EXPECT_EQ(Copy, isReplaced ? save : copy);
    }
}

TEST_F(TwoClubs, ADamagedSaveStaysWhileItsBackupIsOffered) {
    for (const auto& [place, name] : {std::pair(Place::Device, "Here"), std::pair(Place::Cloud, "There")}) {
        Begin("damaged", There);
        // The backup steps in for the damaged save in the question. All three files must survive
        // the answer, as the damaged one may be the later state.
        Disk.Contents["/club/profile.backup"] = Here;
        EXPECT_TRUE(Start(place));
        EXPECT_EQ(Asked.Here.File, Here);
        EXPECT_EQ(Opened(), name);
        EXPECT_TRUE(IsKept("damaged") && IsKept(Here) && IsKept(There));
    }
}

/// Its backup lacks what was bought last.
TEST_F(TwoClubs, ASaveThatCannotBeReadWaitsForTheNextStart) {
    // The copy in the second round continues the backup but not the latest save. Were the backup
    // taken for the save, the copy would replace it without a question, and the purchase in the
    // latest save would be lost.
    const std::string earlier = PlayedOn(Here, "Earlier"), latest = PlayedOn(Rich(earlier, 0, 1), "Latest");
    for (const std::string& copy : {There, PlayedOn(earlier, "Elsewhere")}) {
        Begin(latest, copy);
        Disk.Contents["/club/profile.backup"] = earlier;
        const auto before = Disk.Contents;
        FailToReadSave();
        EXPECT_FALSE(Start());
        EXPECT_EQ(Disk.Contents, before);
        EXPECT_EQ(Copy, copy);
        // The failing operations are behind it now, so this start reads the save itself and asks
        // with it, not with the backup.
        EXPECT_TRUE(Start());
        EXPECT_EQ(Asked.Here.File, latest);
    }
}

TEST_F(TwoClubs, AnAnswerIsAboutWhatWasShownWhateverCanBeReadThen) {
    for (const Place place : {Place::Device, Place::Cloud})
        for (int step = 0; step < 16; ++step) {
            SCOPED_TRACE(testing::Message() << static_cast<int>(place) << step);
            Begin(Rich(Here, 0, 1), There);
            Disk.Contents["/club/profile.backup"] = Here;
            Meanwhile = [&] {
                FailToReadSave();
                // Moves the two failing operations to each place in turn, counted from the moment
                // of the answer.
                Disk.FailsAt = step;
            };
            try {
                Start(place);
            } catch (const base::FileError&) {
            }
            // The second start runs undisturbed and must finish what the first began, whether that
            // threw or not.
            Disk.FailsAt.reset();
            Meanwhile = {};
            Start(place);
            app::JsonProfileCodec codec;
            // One pack was bought here. It must arrive in the cloud once with either choice: not
            // lost through the backup, which lacks it, and not credited twice by the repeated
            // start.
            EXPECT_EQ(app::SaveFile::Open(Copy, codec).Gems, app::StoreCatalog::GemPacks().front().Gems);
        }
}

TEST_F(TwoClubs, ASaveThatCannotBeReadAtOnceIsReadOnceMore) {
    Begin(ClubFile("Latest"), There);
    Disk.Contents["/club/profile.backup"] = Here;
    Disk.Operations = 0;
    // Lets the first reading fail but leaves FailsFor alone, unlike FailToReadSave. If the save
    // were not read again, the question would offer the backup, Here, instead of Latest.
    Disk.FailsAt = 1;
    EXPECT_TRUE(Start());
    EXPECT_EQ(Asked.Here.State->ClubName, "Latest");
}

TEST_F(TwoClubs, ASaveThatCannotBeReadGivesWayToNone) {
    Begin();
    const auto before = Disk.Contents;
    FailToReadSave();
    // There is no backup to go by in this case. The start must fail aloud, since going on as if
    // there were no save would let the cloud's club take its place.
    EXPECT_THROW(Start(), base::FileError);
    EXPECT_EQ(Disk.Contents, before);
}

TEST_F(TwoClubs, OutliveAChoiceThatIsCutShort) {
    for (const auto& [place, name] : {std::pair(Place::Device, "Here"), std::pair(Place::Cloud, "There")})
        for (const bool isKilled : {false, true})
            for (int step = 0; step < 16; ++step) {
                SCOPED_TRACE(testing::Message() << name << isKilled << step);
                Begin();
                Disk.Operations = 0;
                Disk.FailsAt = step;
                // With isKilled all later operations fail too, as if the game had ended at that
                // step; otherwise one failure passes and the code can go on.
                Disk.ForGood = isKilled;
                try {
                    Start(place);
                } catch (const base::FileError&) {
                }
                Disk.FailsAt.reset();
                // Checked before the repeated start, because the clubs must survive the broken
                // state itself and not just its repair.
                EXPECT_TRUE(IsKept(Here) && IsKept(There));
                // Gives the same answer should the question come again. Wherever the first try
                // stopped, the second must end with the chosen club, and the start after it
                // without a question.
                Start(place);
                EXPECT_EQ(Opened(), name);
                EXPECT_TRUE(IsKept(Here) && IsKept(There));
                EXPECT_FALSE(Start());
            }
}

} // namespace
} // namespace presentation
