#include "presentation/shell/services/ClubCloud.h"

#include <gtest/gtest.h>

#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/ProfileRepository.h"
#include "app/profile/save/SaveFile.h"
#include "presentation/services/platform/PlatformServices.h"
#include "tools/harness/MemoryFiles.h"

namespace presentation {
namespace {

using Place = ClubCloud::Place;

std::string ClubFile(const std::string& name, int saves = 40) {
    app::ProfileData club;
    club.ClubName = name;
    club.Revision = saves;
    return app::SaveFile::Encode(app::JsonProfileCodec().Serialize(club));
}

/// A device with a club that was begun while the cloud did not answer.
struct TwoClubs : testing::Test, PlatformServices {
    const std::string Here = ClubFile("Here"), There = ClubFile("There", 9000);
    MemoryFiles Disk;
    const base::Files::StandIn InMemory{Disk};
    const PlatformServices::StandIn Holding{*this};
    bool Answers = false;
    std::string Copy;

    bool CloudAvailable() override { return true; }
    std::string CloudGet(std::string_view) override {
        if (!Answers) throw std::runtime_error("no answer");
        return Copy;
    }
    void CloudPut(std::string_view, std::string_view club) override { Copy = club; }

    void Begin(const std::string& here, const std::string& there) {
        Disk.Contents.clear();
        Answers = false;
        ClubCloud("/club").Restore();
        Answers = true;
        Disk.Contents["/club/profile.save"] = here;
        Copy = there;
    }
    void Begin() { Begin(Here, There); }
    /// True when the player was asked, and has answered if he has an answer.
    static bool Start(std::optional<Place> answer = {}) {
        const ClubCloud cloud("/club");
        const auto clubs = cloud.Restore();
        if (clubs && answer) cloud.GoOnWith(*answer, *clubs);
        cloud.BackUp();
        return clubs.has_value();
    }
    /// Whose club the game opens.
    std::string Opened() {
        app::ProfileRepository club("/club", std::make_unique<app::JsonProfileCodec>(), nullptr, Disk);
        club.Load();
        return club.HasProfile() ? club.Snapshot()->ClubName : club.LastError();
    }
    bool IsKept(const std::string& club) const {
        return Copy == club ||
               std::ranges::any_of(Disk.Contents, [&](const auto& file) { return file.second == club; });
    }
};

TEST_F(TwoClubs, StayAsTheyAreUntilThePlayerChooses) {
    Begin();
    const auto before = Disk.Contents;
    for (int start = 0; start < 3; ++start) {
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
        Copy.clear();
        EXPECT_TRUE(IsKept(Here) && IsKept(There)) << "on the device";
        Copy = ClubFile("Another Phone");
        EXPECT_FALSE(Start()) << "whoever has chosen is not asked again";
        EXPECT_EQ(Opened(), name);
    }
}

TEST_F(TwoClubs, BothOutliveALossOfPowerThatBringsTheQuestionBack) {
    for (const Place place : {Place::Device, Place::Cloud}) {
        Begin();
        const auto before = Disk.Contents;
        Start(place);
        // What was deleted last can be there again.
        Disk.Contents.insert(before.begin(), before.end());
        EXPECT_FALSE(Start());
        EXPECT_TRUE(IsKept(Here) && IsKept(There));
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
        EXPECT_TRUE(IsKept(here) && (there.empty() || IsKept(there)));
    }
}

TEST_F(TwoClubs, ASaveThatIsDamagedOrCannotBeReadIsThereWithItsBackup) {
    const int readsSave = 2;
    for (const bool isDamaged : {false, true}) {
        Begin(isDamaged ? "damaged" : Here, There);
        Disk.Contents["/club/profile.backup"] = Here;
        Disk.Operations = 0;
        if (!isDamaged) Disk.FailsAt = readsSave;
        EXPECT_TRUE(Start(Place::Device));
        Disk.FailsAt.reset();
        EXPECT_EQ(Opened(), "Here");
        EXPECT_TRUE(IsKept(There));
    }
}

TEST_F(TwoClubs, ASaveThatCannotBeReadGivesWayToNone) {
    Begin();
    const auto before = Disk.Contents;
    Disk.Operations = 0;
    Disk.FailsAt = 2;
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
                Disk.ForGood = isKilled;
                try {
                    Start(place);
                } catch (const base::FileError&) {
                }
                Disk.FailsAt.reset();
                EXPECT_TRUE(IsKept(Here) && IsKept(There));
                Start(place);
                EXPECT_EQ(Opened(), name);
                EXPECT_TRUE(IsKept(Here) && IsKept(There));
                EXPECT_FALSE(Start());
            }
}

} // namespace
} // namespace presentation
