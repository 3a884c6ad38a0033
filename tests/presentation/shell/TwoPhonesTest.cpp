#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <random>
#include <unordered_map>

#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/ProfileRepository.h"
#include "app/profile/save/SaveFile.h"
#include "presentation/services/platform/PlatformServices.h"
#include "presentation/shell/services/ClubCloud.h"
#include "tools/harness/MemoryFiles.h"

namespace presentation {
namespace {

using Folder = std::map<std::string, std::string>;

/// A club's name tells how it was played: each save adds a number that no other has. So a copy stands for every club
/// whose name its own begins with.
std::string NameIn(const std::string& file) {
    static std::unordered_map<std::string, std::string> known;
    const auto [name, isNew] = known.try_emplace(file);
    if (!isNew) return name->second;
    try {
        app::JsonProfileCodec codec;
        name->second = app::SaveFile::Open(file, codec).ClubName;
    } catch (const std::exception&) {
        // A write that was cut short.
    }
    return name->second;
}

/// Two phones of one player, and his cloud. Each game is killed between any two operations.
struct TwoPhones : testing::Test, PlatformServices {
    struct Phone {
        MemoryFiles Disk;
        /// While it is open, perhaps behind others.
        std::unique_ptr<app::ProfileRepository> Game;
        /// Clubs with which the player did not go on here.
        std::vector<std::string> Refused;
        /// The folder as the phone has kept it at several times.
        std::vector<Folder> Backups;
    };
    const PlatformServices::StandIn Holding{*this};
    std::array<Phone, 2> Phones;
    Phone* InHand = nullptr;
    std::string Copy;
    bool Answers = true;
    int Saves = 0, Questions = 0;
    std::vector<std::string> Played;
    std::mt19937 Chance;

    int Roll(int sides) { return static_cast<int>(Chance() % static_cast<unsigned>(sides)); }

    bool CloudAvailable() override { return true; }
    std::string CloudGet(std::string_view) override {
        InHand->Disk.Exists("the cloud's copy");
        if (!Answers) throw std::runtime_error("no answer");
        return Copy;
    }
    void CloudPut(std::string_view, std::string_view club) override {
        InHand->Disk.Exists("the cloud's copy");
        Copy = club;
    }

    void Open(Phone& phone) {
        const ClubCloud cloud("/club");
        std::string chosen;
        for (auto clubs = cloud.Restore(); clubs;) {
            const std::string here = NameIn(clubs->Here.File), there = NameIn(clubs->There.File);
            EXPECT_FALSE(here.starts_with(there) || there.starts_with(here)) << "a needless question";
            ++Questions;
            EXPECT_TRUE(phone.Disk.FailsAt || !Refuses(phone, there) || Refuses(phone, here)) << "asked once more";
            if (Roll(6) == 0) return;
            const bool isCloud = Roll(2);
            chosen = isCloud ? there : here;
            Answers = Roll(4);
            clubs = cloud.GoOnWith(isCloud ? ClubCloud::Place::Cloud : ClubCloud::Place::Device, *clubs);
            Answers = Roll(4);
            if (clubs) continue;
            phone.Refused.push_back(isCloud ? here : there);
            clubs = cloud.Restore();
        }
        OpenGame(phone);
        EXPECT_TRUE(!phone.Game || phone.Disk.FailsAt || phone.Game->Snapshot()->ClubName.starts_with(chosen));
    }
    static bool Refuses(const Phone& phone, const std::string& club) {
        return std::ranges::any_of(phone.Refused, [&](const std::string& name) { return club.starts_with(name); });
    }
    static void OpenGame(Phone& phone) {
        phone.Game = std::make_unique<app::ProfileRepository>("/club", std::make_unique<app::JsonProfileCodec>(),
                                                              nullptr, phone.Disk);
        phone.Game->Load();
        if (!phone.Game->HasProfile()) return phone.Game.reset();
        ClubCloud("/club").BackUp();
    }
    void Save(Phone& phone) {
        std::string name, error;
        const int kind = Roll(3);
        const bool isSaved = phone.Game->TryUpdate(
            [&](app::ProfileData& club) {
                const std::string id = std::to_string(++Saves);
                name = club.ClubName += id + ".";
                if (kind == 1) club.ProcessedSessionIds.push_back(id);
                if (kind != 2) return;
                club.GemLedger.push_back({id, "gems", "2025-11-29", 80, 0});
                club.GemsPurchasedLifetime += 80;
            },
            error);
        if (!isSaved) return;
        Played.push_back(name);
        ClubCloud("/club").BackUp();
    }
    void Use(Phone& phone) {
        InHand = &phone;
        const base::Files::StandIn here{phone.Disk};
        const Folder before = phone.Disk.Contents;
        phone.Disk.Operations = 0;
        phone.Disk.ForGood = Roll(4);
        if (Roll(2)) phone.Disk.FailsAt = Roll(60);
        Answers = Roll(4);
        try {
            if (phone.Game && ClubCloud("/club").HasNews()) phone.Game.reset();
            if (!phone.Game) Open(phone);
            for (int saves = Roll(4); phone.Game && saves > 0; --saves) Save(phone);
        } catch (const base::FileError&) {
            // The player is told, or the game was killed.
        }
        if (phone.Disk.FailsAt || Roll(3)) phone.Game.reset();
        // What was moved or deleted last can be there again after a loss of power.
        if (phone.Disk.FailsAt && Roll(3) == 0) phone.Disk.Contents.insert(before.begin(), before.end());
        phone.Disk.FailsAt.reset();
    }
    /// The next one begins with what the lost one had kept of itself, or with nothing.
    void Lose(Phone& phone) {
        phone.Game.reset();
        phone.Disk.Contents.clear();
        phone.Refused.clear();
        if (!phone.Backups.empty() && Roll(4)) phone.Disk.Contents = phone.Backups[Chance() % phone.Backups.size()];
        // Nobody can bring back what was on that phone alone.
        std::erase_if(Played, [this](const std::string& name) { return !IsKept(name); });
    }
    /// Played, in the cloud, or put aside as a file.
    bool IsKept(const std::string& name) const {
        if (NameIn(Copy).starts_with(name)) return true;
        for (const Phone& phone : Phones)
            for (const auto& [path, file] : phone.Disk.Contents) {
                const bool isSpare = path.ends_with("backup") || path.ends_with("temporary");
                if (path.ends_with("unfinished") || (isSpare && phone.Disk.Contents.contains("/club/profile.save")))
                    continue;
                if (NameIn(file).starts_with(name)) return true;
            }
        return false;
    }
    /// The first club that is nowhere any more, or nothing.
    std::string LostIn(unsigned life) {
        Chance.seed(life);
        Phones = {};
        Copy.clear();
        Played.clear();
        for (int day = 0; day < 16; ++day) {
            Phone& phone = Phones[Chance() % Phones.size()];
            if (Roll(12) == 0) Lose(phone);
            if (Roll(4) == 0) phone.Backups.push_back(phone.Disk.Contents);
            Use(phone);
            for (const std::string& name : Played)
                if (!IsKept(name)) return name + " on day " + std::to_string(day);
        }
        return {};
    }
};

TEST_F(TwoPhones, LoseNoClubAndAskOnlyWhereBothWentOn) {
    // More by hand: CLUB_LIVES=12000.
    const char* const wanted = std::getenv("CLUB_LIVES");
    const int lives = wanted ? std::atoi(wanted) : 60;
    int broken = 0;
    for (int life = 0; life < lives; ++life) {
        const std::string lost = LostIn(static_cast<unsigned>(life));
        if (!lost.empty() && broken++ == 0) ADD_FAILURE() << "life " << life << " has lost " << lost;
    }
    EXPECT_EQ(broken, 0) << "of " << lives;
}

/// Each child has a phone, and goes on with the club on it whenever the game asks.
TEST_F(TwoPhones, OfTwoChildrenAskOnceAboutTheOthersClub) {
    for (const bool isCopy : {false, true}) {
        Phones = {};
        Copy.clear();
        std::array<int, 2> questions{};
        const auto start = [&](std::size_t child) {
            Phone& phone = Phones[child];
            InHand = &phone;
            const base::Files::StandIn here{phone.Disk};
            const ClubCloud cloud("/club");
            if (const auto clubs = cloud.Restore()) {
                ++questions[child];
                cloud.GoOnWith(ClubCloud::Place::Device, *clubs);
            }
            OpenGame(phone);
            Save(phone);
            Save(phone);
            phone.Game.reset();
        };
        start(0);
        if (isCopy) Phones[1].Disk.Contents = Phones[0].Disk.Contents;
        Answers = false;
        start(1);
        Answers = true;
        for (int day = 0; day < 18; ++day) start(0), start(1);
        EXPECT_EQ(questions, (std::array{1, 1})) << isCopy;
        // One of them has a holiday.
        for (int day = 0; day < 90; ++day) start(0);
        start(1);
        EXPECT_EQ(questions, (std::array{1, 1})) << isCopy;
        for (const Phone& phone : Phones)
            EXPECT_LE(
                std::ranges::count_if(phone.Disk.Contents,
                                      [](const auto& file) { return file.first.starts_with("/club/profile.aside"); }),
                2)
                << "whole saves";
    }
}

} // namespace
} // namespace presentation
