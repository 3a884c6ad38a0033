#include "presentation/shell/services/ClubCloud.h"

#include <gtest/gtest.h>

#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/ProfileRepository.h"
#include "app/profile/save/SaveFile.h"
#include "presentation/services/platform/PlatformServices.h"
#include "tools/harness/MemoryFiles.h"

namespace presentation {
namespace {

std::string ClubFile(const std::string& name, int saves, int purchases = 0) {
    app::ProfileData club;
    club.ClubName = name;
    club.Revision = saves;
    club.PurchasesLifetime = purchases;
    return app::SaveFile::Encode(app::JsonProfileCodec().Serialize(club));
}

/// A device with a club that was begun while the cloud did not answer.
struct TwoClubs : testing::Test, PlatformServices {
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
    static void Start() {
        ClubCloud cloud("/club");
        cloud.Restore();
        cloud.BackUp();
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

TEST_F(TwoClubs, TheOneStaysThatWouldBeMissedMore) {
    const struct {
        const char* Why;
        std::string Here, There;
        const char* Stays;
    } cases[] = {
        {"a few minutes", ClubFile("Here", 40), ClubFile("There", 9000), "There"},
        {"months", ClubFile("Here", 9000), ClubFile("There", 40), "Here"},
        {"bought", ClubFile("Here", 40, 1), ClubFile("There", 9000), "Here"},
        {"both bought", ClubFile("Here", 40, 2), ClubFile("There", 9000, 1), "There"},
        {"only a newer game can tell", ClubFile("Here", 40), app::SaveFile::Encode("{\"SchemaVersion\": 999}"), "Here"},
        {"a damaged copy", ClubFile("Here", 40), ClubFile("There", 9000).substr(0, 200), "Here"},
    };
    for (const auto& [why, here, there, stays] : cases) {
        SCOPED_TRACE(why);
        Begin(here, there);
        Start();
        EXPECT_EQ(Opened(), stays);
        EXPECT_TRUE(IsKept(here));
        EXPECT_TRUE(IsKept(there));
    }
    Start();
    EXPECT_EQ(Opened(), "Here") << "once chosen, it stays";
}

TEST_F(TwoClubs, ADamagedSaveWithABackupIsAClub) {
    const std::string here = ClubFile("Here", 9000);
    Begin("damaged", ClubFile("There", 40));
    Disk.Contents["/club/profile.backup"] = here;
    Start();
    EXPECT_EQ(Opened(), "Here");
    EXPECT_NE(Copy, "damaged");
}

TEST_F(TwoClubs, OutliveAStartThatIsCutShort) {
    const std::string few = ClubFile("Few", 40), many = ClubFile("Many", 9000);
    for (const auto& [here, there] : {std::pair(few, many), std::pair(many, few)})
        for (const bool isKilled : {false, true})
            for (int step = 0; step < 12; ++step) {
                SCOPED_TRACE(testing::Message() << (here == few) << isKilled << step);
                Begin(here, there);
                Disk.Operations = 0;
                Disk.FailsAt = step;
                Disk.ForGood = isKilled;
                try {
                    Start();
                } catch (const base::FileError&) {
                }
                Disk.FailsAt.reset();
                EXPECT_TRUE(IsKept(few) && IsKept(many));
                Start();
                EXPECT_EQ(Opened(), "Many");
                EXPECT_TRUE(IsKept(few));
            }
}

} // namespace
} // namespace presentation
