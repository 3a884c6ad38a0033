#include "presentation/shell/services/ClubCloud.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <functional>
#include <random>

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
    std::function<void()> Meanwhile;
    ClubCloud::TwoClubs Asked;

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
    /// Tells how often the player was asked. `Meanwhile` passes before each answer.
    int Start(std::optional<Place> answer = {}) {
        const ClubCloud cloud("/club");
        int questions = 0;
        while (const auto clubs = cloud.Restore()) {
            Asked = *clubs;
            if (++questions == 9 || !answer) break;
            if (Meanwhile) Meanwhile();
            cloud.GoOnWith(*answer, *clubs);
        }
        cloud.BackUp();
        return questions;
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
            Meanwhile = [&] {
                Answers = copy.has_value();
                Copy = copy.value_or(There);
            };
            EXPECT_EQ(Start(place), questions);
            EXPECT_EQ(Asked.Here.File, Here);
            EXPECT_EQ(Opened(), place == Place::Device ? "Here" : taken);
            EXPECT_EQ(Copy, isBackedUp ? Disk.Contents.at("/club/profile.save") : copy.value_or(There));
            EXPECT_TRUE(IsKept(Here) && IsKept(copy == later ? later : There));
        }
}

TEST_F(TwoClubs, AreShownOnceWhenTheCloudAnswersAfterThePlayer) {
    for (const bool hasChanged : {false, true})
        for (const Place place : {Place::Device, Place::Cloud}) {
            Begin();
            Meanwhile = [&] { Answers = false; };
            Start(place);
            Disk.Contents["/club/profile.save"] = ClubFile("Played On");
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

/// The game is killed, offline and without power at random. A club's name tells how it was played: each save adds to
/// it, so a copy stands for every name that its own begins with.
struct ManyStarts : TwoClubs {
    std::mt19937 Chance;
    std::vector<std::string> Played;
    bool IsFromElsewhere = true;
    int Saves = 0;

    int Roll(int sides) { return static_cast<int>(Chance() % static_cast<unsigned>(sides)); }
    void CloudPut(std::string_view key, std::string_view club) override {
        TwoClubs::CloudPut(key, club);
        IsFromElsewhere = false;
    }
    const std::string& PlayOn(std::string& name) {
        name += std::to_string(++Saves) + ".";
        return name;
    }
    static std::string NameOf(const std::string& file) {
        try {
            app::JsonProfileCodec codec;
            return app::SaveFile::Open(file, codec).ClubName;
        } catch (const std::exception&) {
            return {};
        }
    }
    /// The player plays on his old phone, whose club the cloud still holds.
    void PlayElsewhere() {
        if (!IsFromElsewhere || Roll(2)) return;
        std::string name = NameOf(Copy);
        Copy = ClubFile(PlayOn(name));
        Played.push_back(name);
    }
    void Play() {
        Answers = Roll(2);
        Meanwhile = [this] {
            PlayElsewhere();
            Answers = Roll(3);
        };
        Start(Roll(2) ? Place::Device : Place::Cloud);
        app::ProfileRepository club("/club", std::make_unique<app::JsonProfileCodec>(), nullptr, Disk);
        club.Load();
        for (int saves = Roll(3); saves > 0; --saves) {
            std::string name, error;
            if (!club.TryUpdate([&](app::ProfileData& changed) { name = PlayOn(changed.ClubName); }, error)) return;
            Played.push_back(name);
            ClubCloud("/club").BackUp();
        }
    }
    /// Empty when each has a copy.
    std::string Lost() const {
        std::vector<std::string> copies{NameOf(Copy)};
        for (const auto& [path, file] : Disk.Contents) copies.push_back(NameOf(file));
        for (const std::string& name : Played)
            if (std::ranges::none_of(copies, [&](const std::string& copy) { return copy.starts_with(name); }))
                return name;
        return {};
    }
    std::string LosesAfter(unsigned seed) {
        Chance.seed(seed);
        Played = {"Here.", "There."};
        IsFromElsewhere = true;
        Begin(ClubFile("Here."), ClubFile("There."));
        for (int start = 0; start < 6; ++start) {
            const auto before = Disk.Contents;
            Disk.Operations = 0;
            Disk.ForGood = true;
            if (Roll(2)) Disk.FailsAt = Roll(40);
            try {
                Play();
            } catch (const base::FileError&) {
            }
            Disk.FailsAt.reset();
            // What was deleted last can be there again after a loss of power.
            if (Roll(3) == 0) Disk.Contents.insert(before.begin(), before.end());
            if (std::string lost = Lost(); !lost.empty()) return lost;
            if (Disk.Contents.contains("/club/profile.cloud-unknown")) PlayElsewhere();
        }
        return {};
    }
};

TEST_F(ManyStarts, LeaveNoClubWithoutACopy) {
    // More by hand: CLUB_RUNS=12000.
    const char* const wanted = std::getenv("CLUB_RUNS");
    const int runs = wanted ? std::atoi(wanted) : 100;
    int broken = 0;
    for (int seed = 0; seed < runs; ++seed) {
        const std::string lost = LosesAfter(static_cast<unsigned>(seed));
        if (!lost.empty() && broken++ == 0) ADD_FAILURE() << "run " << seed << " has lost " << lost;
    }
    EXPECT_EQ(broken, 0) << "of " << runs;
}

} // namespace
} // namespace presentation
