#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <random>
#include <set>
#include <unordered_map>

#include "app/economy/StoreService.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/ProfileRepository.h"
#include "app/profile/save/SaveFile.h"
#include "presentation/services/platform/PlatformServices.h"
#include "presentation/shell/services/ClubCloud.h"
#include "tools/harness/MemoryFiles.h"

namespace presentation {
namespace {

using Folder = std::map<std::string, std::string>;

constexpr const char* SaveName = "/club/profile.save";

/// Neither a match nor a purchase is missing in the one. A club's name tells how it was played: each save adds a number
/// that no other has.
bool HasAll(const app::ProfileData& later, const app::ProfileData& earlier) {
    return later.ClubName.starts_with(earlier.ClubName) &&
           std::ranges::all_of(earlier.GemLedger, [&](const app::GemPurchaseData& purchase) {
               return std::ranges::count(later.GemLedger, purchase.TransactionId, &app::GemPurchaseData::TransactionId);
           });
}
int LastPlayed(const std::string& name) {
    const auto first = name.find_last_not_of("0123456789", name.find_last_of("0123456789")) + 1;
    return std::atoi(name.c_str() + first);
}

/// A player's devices, and his cloud.
struct TwoPhones : testing::Test, PlatformServices {
    struct Phone {
        MemoryFiles Disk;
        /// While it is open, perhaps behind others.
        std::unique_ptr<app::ProfileRepository> Game;
        /// The folder as the phone has kept it at several times.
        std::vector<Folder> Backups;
        /// He has stayed with the club on it, and nothing new has come into the cloud since.
        bool HasStayed = false;

        std::string Save() const {
            const auto save = Disk.Contents.find(SaveName);
            return save == Disk.Contents.end() ? std::string() : save->second;
        }
    };
    const PlatformServices::StandIn Holding{*this};
    std::vector<Phone> Phones;
    Phone* InHand = nullptr;
    std::string Copy;
    /// Each game is killed between any two operations, and phones are lost.
    bool HasAccidents = false;
    /// Each time, one or two operations in a row fail.
    bool AreDisksWorn = false;
    bool Answers = true;
    /// The net is good, and he takes his time.
    bool IsCareful = false;
    int Saves = 0, Questions = 0;
    std::vector<std::string> Played;
    /// The saves that his answers have made.
    std::set<std::string> Chosen;
    std::set<std::string> Bought;
    /// Paid for, and not yet delivered.
    std::string Ordered;
    std::mt19937 Chance;
    unsigned Life = 0;
    /// What lay in this life's files.
    std::unordered_map<std::string, app::ProfileData> Clubs;
    /// In which lives.
    std::map<std::string, std::set<unsigned>> Faults;

    int Roll(int sides) { return static_cast<int>(Chance() % static_cast<unsigned>(sides)); }
    void Check(bool holds, const std::string& fault) {
        if (!holds) Faults[fault].insert(Life);
    }

    /// Without a name for a write that was cut short.
    const app::ProfileData& ClubIn(const std::string& file) {
        const auto [club, isNew] = Clubs.try_emplace(file);
        if (!isNew) return club->second;
        club->second.ClubName.clear();
        try {
            app::JsonProfileCodec codec;
            club->second = app::SaveFile::Open(file, codec);
        } catch (const std::exception&) {
        }
        return club->second;
    }

    bool HasNet() { return IsCareful || Roll(4); }
    bool CloudAvailable() override { return true; }
    std::string CloudGet(std::string_view) override {
        InHand->Disk.Exists("the cloud's copy");
        if (!Answers) throw std::runtime_error("no answer");
        return Copy;
    }
    void CloudPut(std::string_view, std::string_view club) override {
        InHand->Disk.Exists("the cloud's copy");
        Copy = club;
        for (Phone& phone : Phones) phone.HasStayed = false;
    }

    /// He picks what he played last.
    ClubCloud::Place Pick(const std::string& here, const std::string& there) {
        const bool isWrong = !IsCareful && Roll(10) < 2;
        return (LastPlayed(there) >= LastPlayed(here)) != isWrong ? ClubCloud::Place::Cloud : ClubCloud::Place::Device;
    }
    void Open(Phone& phone) {
        const ClubCloud cloud("/club");
        const std::string before = phone.Save(), copy = Answers ? Copy : std::string();
        std::string chosen;
        bool isAsked = phone.HasStayed;
        for (auto clubs = cloud.Restore(); clubs;) {
            const app::ProfileData &here = *clubs->Here.State, &there = *clubs->There.State;
            const bool isNews = Chosen.contains(clubs->Here.File) || Chosen.contains(clubs->There.File);
            Check(isNews || (!HasAll(here, there) && !HasAll(there, here)), "a needless question");
            ++Questions;
            isAsked = true;
            if (!IsCareful && Roll(6) == 0) return;
            const ClubCloud::Place place = Pick(here.ClubName, there.ClubName);
            const bool isCloud = place == ClubCloud::Place::Cloud;
            phone.HasStayed = !isCloud;
            chosen = isCloud ? there.ClubName : here.ClubName;
            Answers = HasNet();
            clubs = cloud.GoOnWith(place, *clubs);
            Answers = HasNet();
            if (clubs) continue;
            Chosen.insert(phone.Save());
            clubs = cloud.Restore();
        }
        OpenGame(phone);
        if (!phone.Game || phone.Disk.FailsAt) return;
        const auto opened = phone.Game->Snapshot();
        Check(opened->ClubName.starts_with(chosen), "another club than the chosen one");
        if (isAsked) return;
        Check(HasAll(*opened, ClubIn(copy)), "an older club than the cloud's, without a word");
        Check(HasAll(*opened, ClubIn(before)), "an older club than before, without a word");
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
        const std::string id = std::to_string(++Saves);
        const int kind = Roll(4);
        if (kind == 2 && Ordered.empty()) Bought.insert(Ordered = id);
        const bool isSaved = phone.Game->TryUpdate(
            [&](app::ProfileData& club) {
                app::StoreService store;
                club.ClubName += id + ".";
                if (kind == 1) club.ProcessedSessionIds.push_back(id);
                if (kind == 2) store.CreditGemPurchase(club, Ordered, Pack().ProductId, "2025-11-29");
                if (kind == 3 && store.TrySpendGems(club, Pack().Gems)) club.ClubName += SpentPack;
                name = club.ClubName;
            },
            error);
        // The player is told, and tries again.
        while (AreDisksWorn && phone.Game->HasPendingWrite()) phone.Game->RetryPendingWrite(error);
        if (!isSaved && !AreDisksWorn) return;
        // The store delivers it again until then, on whatever device.
        if (kind == 2) Ordered.clear();
        Played.push_back(name);
        ClubCloud("/club").BackUp();
    }
    void Use(Phone& phone) {
        InHand = &phone;
        const base::Files::StandIn here{phone.Disk};
        const Folder before = phone.Disk.Contents;
        phone.Disk.Operations = 0;
        phone.Disk.ForGood = HasAccidents && Roll(4);
        phone.Disk.FailsFor = AreDisksWorn ? 1 + Roll(2) : 1;
        if (AreDisksWorn || (HasAccidents && Roll(2))) phone.Disk.FailsAt = Roll(60);
        Answers = HasNet();
        try {
            if (phone.Game && (phone.Game->MayBeBehind() || ClubCloud("/club").HasNews())) phone.Game.reset();
            if (!phone.Game) Open(phone);
            for (int saves = Roll(4); phone.Game && saves > 0; --saves) {
                Answers = HasNet();
                Save(phone);
            }
        } catch (const base::FileError&) {
            // The player is told, or the game was killed.
        }
        const bool hasEnded = HasAccidents && phone.Disk.FailsAt;
        if (hasEnded || Roll(3)) phone.Game.reset();
        // What was moved or deleted last can be there again after a loss of power.
        if (hasEnded && Roll(3) == 0) phone.Disk.Contents.insert(before.begin(), before.end());
        phone.Disk.FailsAt.reset();
    }
    /// The next one begins with what the lost one had kept of itself, or with nothing.
    void Lose(Phone& phone) {
        phone.Game.reset();
        phone.Disk.Contents.clear();
        if (!phone.Backups.empty() && Roll(4)) phone.Disk.Contents = phone.Backups[Chance() % phone.Backups.size()];
        // Nobody can bring back what was on that phone alone.
        std::erase_if(Played, [this](const std::string& name) { return !IsKept(name); });
    }
    /// Played, in the cloud, or put aside as a file.
    bool IsKept(const std::string& name) {
        if (ClubIn(Copy).ClubName.starts_with(name)) return true;
        for (const Phone& phone : Phones)
            for (const auto& [path, file] : phone.Disk.Contents) {
                const bool isSpare = path.ends_with("backup") || path.ends_with("temporary");
                if (path.ends_with("unfinished") || (isSpare && phone.Disk.Contents.contains(SaveName))) continue;
                if (ClubIn(file).ClubName.starts_with(name)) return true;
            }
        return false;
    }

    static const app::GemPack& Pack() { return app::StoreCatalog::GemPacks().front(); }
    /// In a club's name.
    static constexpr char SpentPack = '$';
    /// Each purchase in its ledger has brought its gems once.
    static bool IsPaidOnce(const app::ProfileData& club) {
        const auto spent = std::ranges::count(club.ClubName, SpentPack);
        return club.Gems + spent * Pack().Gems == std::ssize(club.GemLedger) * Pack().Gems;
    }

    void Live(unsigned life, std::size_t phones) {
        Chance.seed(Life = life);
        Phones = std::vector<Phone>(phones);
        Copy.clear();
        Ordered.clear();
        Bought.clear();
        Played.clear();
        Chosen.clear();
        Clubs.clear();
        for (int day = 0; day < 16; ++day) {
            Phone& phone = Phones[Chance() % Phones.size()];
            if (HasAccidents && Roll(12) == 0) Lose(phone);
            if (Roll(4) == 0) phone.Backups.push_back(phone.Disk.Contents);
            Use(phone);
            Check(std::ranges::all_of(Played, [this](const std::string& name) { return IsKept(name); }), "a lost club");
            Check(IsPaidOnce(ClubIn(Copy)) && IsPaidOnce(ClubIn(phone.Save())), "wrong gems");
        }
    }
    /// With time, in good nets, until nothing is left to be asked.
    void OpenAll() {
        IsCareful = Answers = true;
        for (Phone& phone : Phones) phone.Game.reset();
        for (int round = 0; round < 3; ++round)
            for (Phone& phone : Phones) {
                InHand = &phone;
                const base::Files::StandIn here{phone.Disk};
                Open(phone);
            }
        IsCareful = false;
    }
    /// More by hand: CLUB_LIVES=12000.
    static unsigned Lives() {
        const char* const wanted = std::getenv("CLUB_LIVES");
        return wanted ? static_cast<unsigned>(std::atoi(wanted)) : 40;
    }
};

TEST_F(TwoPhones, LoseNoClubAndPayNothingTwiceWhateverHappensToThem) {
    HasAccidents = true;
    for (unsigned life = 0; life < Lives(); ++life) Live(life, 2);
    EXPECT_TRUE(Faults.empty()) << testing::PrintToString(Faults);
}

TEST_F(TwoPhones, OrThreeBringTogetherWhatTheirPlayerHasBought) {
    for (unsigned life = 0; life < 2 * Lives(); ++life) {
        AreDisksWorn = life >= Lives();
        Live(life, 2 + life % 2);
        OpenAll();
        Check(ClubIn(Copy).GemLedger.size() == Bought.size(), "a lost purchase");
        Check(IsPaidOnce(ClubIn(Copy)), "wrong gems");
    }
    EXPECT_TRUE(Faults.empty()) << testing::PrintToString(Faults);
}

/// Each child has a phone, and keeps the club on it for himself when the game asks.
TEST_F(TwoPhones, OfTwoChildrenAskOnceAboutTheOthersClub) {
    for (const bool isCopy : {false, true}) {
        Phones = std::vector<Phone>(2);
        Copy.clear();
        std::array<int, 2> questions{};
        const auto start = [&](std::size_t child) {
            Phone& phone = Phones[child];
            InHand = &phone;
            const base::Files::StandIn here{phone.Disk};
            const ClubCloud cloud("/club");
            if (const auto clubs = cloud.Restore()) {
                ++questions[child];
                cloud.GoOnWith(ClubCloud::Place::DeviceAlone, *clubs);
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
        EXPECT_EQ(questions[0] + questions[1], 1) << isCopy;
    }
}

} // namespace
} // namespace presentation
