/*
 * Tests that a save written under other numbers or lists of the game still opens, with what no
 * longer fits put right or dropped. Each row of OtherTimes holds two changes to the same busy
 * club: one makes the save, the other makes the club expected after loading. The test runs each
 * row twice, once as the main save and once as the backup behind a damaged one.
 */
#include "app/economy/StoreCatalog.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/ProfileRepository.h"
#include "app/profile/save/SaveFile.h"
#include "tests/app/profile/PlayedMatches.h"
#include "tools/harness/MemoryFiles.h"

namespace {

using app::ProfileData;
using app::ProfileLoadStatus;
using Change = void (*)(ProfileData&);

void ForgetResult(ProfileData& club) {
    club.HasPendingResult = false;
    club.PendingResult = {};
}
// For rows in which a claim was changed along with the result, or no longer fits it.
void ForgetResultAndClaims(ProfileData& club) {
    ForgetResult(club);
    club.RewardClaims.clear();
}
void ForgetMatch(ProfileData& club) { club.ActiveSession = {}; }
void ForgetDrawnMatch(ProfileData& club) {
    ForgetMatch(club);
    club.QuickMatchDraw = {};
}
// The opened club must equal the one of today. This does not mean that the changed values stay:
// they have to be put back or removed.
void KeepAll(ProfileData&) {}

/// A club that was saved while a number or a list of the game was another one.
struct OtherTime {
    const char* What;
    /// What the save holds.
    Change Then;
    /// How the club differs from one of today once it is open.
    Change Now;
};

// Lambdas without captures turn into plain function pointers, which is why auto& may stand for
// ProfileData&. The rows use fixed positions, such as Cards[1] and ShopOffers[1], so BusyClub must
// go on filling these lists.
const OtherTime OtherTimes[] = {
    {"gold for a win",
     [](auto& p) { p.PendingResult.BaseCredits = p.RewardClaims[0].Credits = app::MatchRewards::WinGold + 10; },
     ForgetResultAndClaims},
    {"gold for a first win, not seen yet",
     [](auto& p) {
         // Even a result the player has not seen yet is dropped, and its flag with it.
         p.HasPendingResult = true;
         p.PendingResult.FirstClearCredits = app::MatchRewards::FirstClearGold + 10;
     },
     ForgetResult},
    {"gold for stars", [](auto& p) { p.PendingResult.StarCredits = 90; }, ForgetResult},
    {"gold without a slot",
     [](auto& p) {
         p.PendingResult.BagId.clear();
         p.PendingResult.SlotsFullCredits = 30;
     },
     ForgetResult},
    {"gems of a match", [](auto& p) { p.PendingResult.GemCredits = 200; }, ForgetResult},
    {"a longer set",
     [](auto& p) {
         // The lead is two points, as in the row after this one, so it is the length of the set
         // that does not fit.
         p.PendingResult.UserScore = 15;
         p.PendingResult.OpponentScore = 13;
     },
     ForgetResult},
    {"a shorter set",
     [](auto& p) {
         p.PendingResult.UserScore = 5;
         p.PendingResult.OpponentScore = 3;
     },
     ForgetResult},
    {"a fixture's rival", [](auto& p) { p.PendingResult.OpponentId = "thunder"; }, ForgetResult},
    {"gems for a doubled result",
     [](auto& p) {
         p.RewardClaims[0].Kind = app::RewardClaimKind::ResultDouble;
         // The gold of the claim is made to agree with the result, which leaves the gems as the
         // thing that is wrong.
         p.RewardClaims[0].Credits = app::ProgressionService::MatchGold(p.PendingResult);
         p.RewardClaims[0].Gems = 9;
     },
     ForgetResultAndClaims},
    {"who may be drawn", [](auto& p) { p.QuickMatchDraw.OpponentId = p.ActiveSession.OpponentId = "titans"; },
     ForgetDrawnMatch},
    {"the levels of a match, left in a rally",
     [](auto& p) {
         // ForgetMatch touches the session alone, so the three checkpoint fields must be back at
         // their values of today as well. A rally cannot go on without its session.
         p.HasCheckpoint = true;
         p.CheckpointJson = "{}";
         p.CheckpointRallyId = 3;
         p.ActiveSession.PlayerLevels[6] = 13;
     },
     ForgetMatch},
    {"the rival of a day", [](auto& p) { p.DailyHistory[0].RivalId = "local_club"; },
     [](auto& p) { p.DailyHistory.erase(p.DailyHistory.begin()); }},
    {"the price of a card", [](auto& p) { p.ShopOffers[0].GoldPrice = 95; }, KeepAll},
    {"the copies of an offer", [](auto& p) { p.ShopOffers[1].Copies = 6; }, KeepAll},
    {"a card on offer that is gone", [](auto& p) { p.ShopOffers[1].CardId = "gone"; },
     [](auto& p) { p.ShopOffers.pop_back(); }},
    {"purchases a day", [](auto& p) { p.ShopOffers[0].Purchased = p.ShopOffers[1].Purchased = true; },
     [](auto& p) {
         // The first purchase stands and the second offer disappears.
         p.ShopOffers[0].Purchased = true;
         p.ShopOffers.pop_back();
     }},
    {"the highest level", [](auto& p) { p.Cards[1].Level = 15; }, [](auto& p) { p.Cards[1].Level = 12; }},
    {"a card that is gone",
     [](auto& p) {
         p.Cards.push_back({"gone", 2, 3});
         p.Bags[0].Cards.push_back({"gone", 4});
     },
     [](auto& p) {
         // The collection keeps a card the game no longer knows, but a bag pays it out at 5 gold a
         // copy, here 20 for four.
         p.Cards.push_back({"gone", 2, 3});
         p.Bags[0].Gold += 5 * 4;
     }},
    {"the longest wait for a bag", [](auto& p) { p.Bags[0].DurationSeconds = p.Bags[0].CutSeconds = 90'000; },
     [](auto& p) { p.Bags[0].DurationSeconds = p.Bags[0].CutSeconds = 43'200; }},
    {"slots for bags",
     [](auto& p) {
         p.Bags.push_back({"fifth", "", app::BagType::King, 90, 60, 0, {{"tactics", 2}}});
     },
     [](auto& p) {
         // A bag without a slot is not lost: it turns into a Practice bag without a wait, and its
         // cards stay in it.
         p.Bags.push_back({"fifth", "", app::BagType::Practice, 90, 0, 0, {{"tactics", 2}}});
     }},
    {"small bags a day",
     [](auto& p) {
         p.SmallBagLocalDay = played::Day;
         p.SmallBagsToday = 5;
     },
     [](auto& p) {
         p.SmallBagLocalDay = played::Day;
         p.SmallBagsToday = 3;
     }},
    {"shoes and looks that are gone, and King bags owed",
     [](auto& p) {
         p.OwnedShoeIds = {p.EquippedShoeId = "gone"};
         p.OwnedLookIds = {"gone"};
         p.KingBagsOwed = 5;
     },
     [](auto& p) {
         // What was bought stays in the lists even if the game no longer has it, and the owed bags
         // stay too. EquippedShoeId is not changed here, so the shoe worn is that of the club
         // today.
         p.OwnedShoeIds = p.OwnedLookIds = {"gone"};
         p.KingBagsOwed = 5;
     }},
    {"fixtures, clubs and crests that are gone",
     [](auto& p) {
         p.RivalsMet = {"gone"};
         p.ClearedFixtureIds.push_back("gone");
         p.FixtureRecords.push_back({"gone", 1});
         p.CrestShield = "gone";
     },
     KeepAll},
};

// Opens the disk as a new start would, checks the status and returns a copy of the club.
ProfileData Load(MemoryFiles& files, ProfileLoadStatus status) {
    app::ProfileRepository repository("/club", std::make_unique<app::JsonProfileCodec>(), nullptr, files);
    EXPECT_EQ(repository.Load(), status) << repository.LastError();
    return repository.HasProfile() ? repository.Current() : ProfileData();
}

TEST(ProfileRenewal, AClubOfOtherTimesOpensAndKeepsWhatItOwns) {
    ProfileData today = played::BusyClub();
    // Loading normalises the club too. Doing it here first keeps such differences out of the
    // comparison.
    app::ProfileRepository::Normalise(today);
    for (const auto& [what, then, now] : OtherTimes) {
        SCOPED_TRACE(what);
        ProfileData saved = today, expected = today;
        then(saved);
        now(expected);
        // A row that today's rules accept would prove nothing, so each one must first be shown to
        // break them.
        EXPECT_THROW(saved.Validate(), base::InvalidOperationError) << "the running game writes no such club";

        const std::string file = app::SaveFile::Encode(app::JsonProfileCodec().Serialize(saved));
        MemoryFiles files;
        files.Contents = {{"/club/profile.save", file}};
        EXPECT_TRUE(Load(files, ProfileLoadStatus::Loaded) == expected);
        // The backup is as old as the save was, so it has to be renewed in the same way.
        files.Contents = {{"/club/profile.save", "damaged"}, {"/club/profile.backup", file}};
        EXPECT_TRUE(Load(files, ProfileLoadStatus::RecoveredBackup) == expected);
    }
}

} // namespace
