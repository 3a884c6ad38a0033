/*
 * Tests how saves with older content or an older schema are brought up to date while they are
 * opened. The tests write JSON, wrap it as a save file on a disk in memory and let a real
 * ProfileRepository load it, so that codec, migration and validation run together as they do at a
 * start. Older content in the present schema opens as Loaded and ends at content version 5; an
 * older schema opens as Migrated.
 */
#include "app/profile/matches/DailyMatch.h"
#include "app/profile/matches/TimingLevels.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/ProfileRepository.h"
#include "app/profile/save/SaveFile.h"
#include "tests/app/profile/PlayedMatches.h"
#include "tools/harness/MemoryFiles.h"

namespace {

using app::AppMatchMode;
using app::MatchDifficulty;
using app::ProfileData;
using app::ProfileLoadStatus;

// What is left of one start. The profile is a copy, because the repository is gone once Load
// returns.
struct Loaded {
    ProfileLoadStatus Status;
    std::string Error;
    ProfileData Profile;
};

// Each call has its own disk and repository, so two calls with the same text are two independent
// starts. Where no profile could be opened, a default one is returned, and the caller has to look
// at the status first.
Loaded Load(const std::string& json) {
    MemoryFiles files;
    files.Contents["/club/profile.save"] = app::SaveFile::Encode(json);
    app::ProfileRepository repository("/club", std::make_unique<app::JsonProfileCodec>(), nullptr, files);
    const ProfileLoadStatus status = repository.Load();
    return {status, repository.LastError(), repository.HasProfile() ? repository.Current() : ProfileData()};
}

/// A save of the current layout with older content, as every start finds it.
ProfileData Read(const std::string& json) {
    const Loaded loaded = Load(json);
    EXPECT_EQ(loaded.Status, ProfileLoadStatus::Loaded) << loaded.Error;
    // A second start from the same text must give the same club: nothing in the migration may
    // depend on chance or on the clock.
    EXPECT_EQ(loaded.Profile, Load(json).Profile);
    EXPECT_EQ(loaded.Profile.ContentVersion, 5);
    return loaded.Profile;
}

TEST(ProfileMigrations, SkillCardsBecomePlayerCards) {
    // Cards of one player are merged by the number at their end. cannon-2 and wall-2 become
    // player-2 with the higher level, 6, and 3 + 600 = 603 copies.
    const ProfileData club = Read(R"({"ContentVersion":3,"ProfileId":"abc","Cards":[
        {"CardId":"cannon-2","Level":4,"Copies":3},{"CardId":"tactics","Level":2,"Copies":1},
        {"CardId":"wall-2","Level":6,"Copies":600},{"CardId":"dive-0","Level":9,"Copies":4}],
        "BagsGranted":1,"SlotBagsGranted":1,"Bags":[{"Id":"bag","Cards":[
        {"CardId":"wall-1","Copies":2},{"CardId":"tactics","Copies":1},{"CardId":"jumpserve-1","Copies":1}]}],
        "ShopLocalDay":"2025-01-01","ShopOffers":[{"CardId":"dive-3","Copies":2}]})");
    // From level 6 to 9 a card takes 495 copies.
    EXPECT_EQ(club.Cards,
              (std::vector<app::CardStackData>{{"tactics", 2, 1}, {"player-0", 9, 0}, {"player-2", 6, 495}}));
    // Copies that no level can use are paid out at 5 gold each: the 4 of dive-0, which is already
    // at level 9, and 603 - 495 = 108 of player-2, so 112 copies bring 560 gold.
    EXPECT_EQ(club.Credits, 5 * (4 + 603 - 495));
    // Two copies of wall-1 and one of jumpserve-1 make three of player-1, which takes the place of
    // the first of them.
    EXPECT_EQ(club.Bags[0].Cards, (std::vector<app::BagCardData>{{"player-1", 3}, {"tactics", 1}}));
    EXPECT_TRUE(club.ShopOffers.empty());

    // The copies are the largest signed 32-bit number, so 5 gold for each surplus one goes far
    // beyond that range. The load has to fail instead of opening a club with a wrong sum.
    const Loaded tooRich =
        Load(R"({"ContentVersion":3,"Cards":[{"CardId":"cannon-2","Level":4,"Copies":2147483647}]})");
    EXPECT_EQ(tooRich.Status, ProfileLoadStatus::RecoveryRequired) << "gold never wraps round";
}

TEST(ProfileMigrations, AnUnknownTimingLevelStopsNoMatch) {
    // A known name is kept and an unknown one is emptied. Chosen must then accept the empty name
    // as well, or the club could start no match.
    for (const auto& [stored, kept] : {std::pair{"Sharp", "Sharp"}, {"Insane", ""}}) {
        const ProfileData club =
            Read(R"({"ProfileId":"abc","Preferences":{"TimingLevelId":")" + std::string(stored) + R"("}})");
        EXPECT_EQ(club.Preferences.TimingLevelId, kept);
        EXPECT_NO_THROW(app::TimingLevels::Chosen(club.Preferences));
    }
}

TEST(ProfileMigrations, OneLeagueBecomesThree) {
    const std::string cleared = R"("ClearedFixtureIds":["local-01","local-02","local-03","local-04","local-05",
        "local-06","local-07"],"FixtureRecords":[{"FixtureId":"local-07","Attempts":1}],"ProfileId":"abc",)";
    // The seventh local fixture becomes regional-01 in the cleared list, the records and the
    // pending result alike. The gold is taken from MatchRewards, since a result with another sum
    // would be dropped.
    const ProfileData club = Read(R"({"ContentVersion":3,"EarnedTrophyIds":["regional"],)" + cleared + R"(
        "HasCheckpoint":true,"CheckpointJson":"{}",
        "ActiveSession":{"Id":"now","FixtureId":"local-08","OpponentId":"guardians"},
        "ProcessedSessionIds":["last"],"PendingResult":{"SessionId":"last","FixtureId":"local-07",
        "OpponentId":"vipers","UserScore":7,"OpponentScore":5,"BaseCredits":)" +
                                  std::to_string(app::MatchRewards::WinGold) + "}}");
    EXPECT_EQ(club.ClearedFixtureIds.back(), "regional-01");
    EXPECT_EQ(club.FixtureRecords.back().FixtureId, "regional-01");
    EXPECT_EQ(club.PendingResult.FixtureId, "regional-01");
    EXPECT_EQ(club.EarnedTrophyIds, (std::vector<std::string>{"local"}));
    EXPECT_EQ(club.OwnedKitIds, (std::vector<std::string>{"harbor", "away", "midnight"}));
    // The match that was under way against a fixture of the old league cannot go on, so its
    // checkpoint goes with it.
    EXPECT_EQ(club.ActiveSession, app::MatchSessionData());
    EXPECT_FALSE(club.HasCheckpoint);
}

TEST(ProfileMigrations, MatchesThatAreNoLongerOpenAreLetGo) {
    using enum AppMatchMode;
    using enum MatchDifficulty;
    const std::string& day = played::Day;
    const std::string rival = app::DailyMatch::RivalFor(day);
    // Picks a club that is surely not the rival of the day, whichever one the day draws.
    const std::string other = rival == "foxes" ? "thunder" : "foxes";
    const struct {
        AppMatchMode Mode;
        std::string Fixture, Opponent, Day;
        MatchDifficulty Difficulty;
        // Session and result are judged apart. In the Challenging row the session goes and the
        // result stays, because the difficulty is written to the session alone.
        bool SessionStays, ResultStays;
    } cases[] = {
        {Career, "local-01", "river_hawks", "", Introductory, true, true},
        {Career, "local-01", "thunder", "", Introductory, false, false},
        {Exhibition, "", "local_club", "", Standard, true, true},
        {Exhibition, "", "thunder", "", Standard, false, false},
        {Exhibition, "", "local_club", "", Challenging, false, true},
        {Exhibition, "", rival, day, Introductory, true, true},
        {Exhibition, "", other, day, Introductory, false, false},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.Opponent + row.Fixture + row.Day);
        const bool quick = row.Mode == Exhibition && row.Day.empty();
        ProfileData old;
        old.ContentVersion = 4;
        app::MatchSessionData& session = old.ActiveSession;
        app::MatchResultData& result = old.PendingResult;
        session.Mode = result.Mode = row.Mode;
        session.FixtureId = result.FixtureId = row.Fixture;
        session.OpponentId = result.OpponentId = row.Opponent;
        session.DailyDay = result.DailyDay = row.Day;
        session.Difficulty = row.Difficulty;
        session.Id = "now";
        // A quick match needs a draw that agrees with it in id, rival, seed and difficulty. The id
        // is assigned to the session inside the braces, so both hold the same one.
        if (quick) old.QuickMatchDraw = {session.QuickMatchDrawId = "draw", row.Opponent, session.Seed, row.Difficulty};
        if (!row.Day.empty()) {
            // A daily match has to carry the seed of its day, and the history holds the margin of
            // the result below: 5 - 7 = -2.
            session.Seed = app::DailyMatch::SeedFor(row.Day);
            old.DailyHistory = {{row.Day, row.Opponent, -2}};
        }
        // It was seen, but is still stored.
        old.ProcessedSessionIds = {result.SessionId = "last"};
        result.UserScore = 5;
        result.OpponentScore = 7;
        result.BaseCredits = app::MatchRewards::LossGold;

        const ProfileData club = Read(app::JsonProfileCodec().Serialize(old));
        EXPECT_EQ(club.ActiveSession.Id.empty(), !row.SessionStays);
        // A draw goes together with the session made from it; the other rows had none from the
        // start.
        EXPECT_EQ(club.QuickMatchDraw.Id.empty(), !quick || !row.SessionStays);
        EXPECT_EQ(club.PendingResult.SessionId.empty(), !row.ResultStays);
        // The history entry of a day depends on its result: with a rival that is not the one of
        // the day, both are dropped.
        EXPECT_EQ(club.DailyHistory.empty(), row.Day.empty() || !row.ResultStays);
    }
}

TEST(ProfileMigrations, AClubFromBeforeTheCardsGetsItsShare) {
    // The common end of both saves, closing brace included; each case puts its own beginning in
    // front.
    const std::string club = R"("ContentVersion":2,"TutorialVersion":1,"ProfileId":"abc","Revision":8,
        "ClubName":"Elders","Credits":70,"CompletedMatches":35,
        "ClearedFixtureIds":["local-01","local-02","local-03","local-04"],
        "PendingResult":{"SessionId":"lesson","Mode":3},"EquippedShoeId":"","Preferences":{"MusicStyle":null}})";
    const std::pair<std::string, std::vector<app::CardStackData>> cases[] = {
        {R"({"SchemaVersion":1,"Training":null,"RewardClaims":null,)" + club, {{"tactics", 2, 0}}},
        {R"({"SchemaVersion":2,"Training":{"Precision":2},"Cards":[{"CardId":"old"}],)" + club,
         {{"precision", 2, 0}, {"tactics", 2, 0}}}};
    for (const auto& [json, cards] : cases) {
        const auto [status, error, now] = Load(json);
        // The schema changes here, so Read, which expects Loaded, cannot be used.
        ASSERT_EQ(status, ProfileLoadStatus::Migrated) << error;
        EXPECT_EQ(now.ClubName, "Elders");
        EXPECT_EQ(now.Credits, 70);
        // The save held revision 8, so the whole migration counts as one step.
        EXPECT_EQ(now.Revision, 9);
        EXPECT_EQ(now.Cards, cards);
        EXPECT_EQ(now.EquippedShoeId, "court");
        EXPECT_EQ(now.Preferences.MusicStyle, "swagger");
        EXPECT_EQ(now.PendingResult, app::MatchResultData());
        EXPECT_TRUE(now.FirstRunComplete) << "who has played needs no first run";
        EXPECT_EQ(now.BagsGranted, 3);
        EXPECT_EQ(now.SlotBagsGranted, 3);
        ASSERT_EQ(now.Bags.size(), 3u);

        // Bags get new ids at each load. They are copied over from the first club so that the
        // comparison covers the rest; the size asserted above keeps the index in range.
        ProfileData again = Load(json).Profile;
        for (std::size_t i = 0; i < 3; ++i) {
            EXPECT_EQ(now.Bags[i].Type, app::BagType::Medium);
            again.Bags[i].Id = now.Bags[i].Id;
        }
        EXPECT_EQ(again, now) << "but for the bags' ids";
    }
}

} // namespace
