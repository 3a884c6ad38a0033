/*
 * Checks what a finished match does to a profile in gold, gems, bags, kits and counters, and which
 * results are refused. Most tests use the helpers from PlayedMatches.h, which create a session,
 * make it the active one and pass a fitting result to ProgressionService. Tests of refused results
 * call ApplyResult themselves, so that they can spoil either side first. Matches played on one
 * profile build on each other, so their order within a test matters. The preview test compares
 * what is promised before a match with what the match then pays.
 */
#include "app/profile/matches/DailyMatch.h"
#include "app/profile/rewards/DailyQuickRewardRules.h"
#include "base/Errors.h"
#include "base/Lists.h"
#include "tests/app/profile/PlayedMatches.h"

namespace {

using app::AppMatchMode;
using app::BagRules;
using app::BagType;
using app::MatchResultData;
using app::ProfileData;
using app::ProgressionService;
using namespace played;

TEST(MatchResults, AFirstWinPaysGoldStarsAndABag) {
    ProfileData profile;
    // The three parts make up the whole balance: 60 for the win, 40 for the first clear and 50 for
    // the stars give 150.
    const MatchResultData first = Career(profile, "local-01");
    EXPECT_EQ(first.BaseCredits, 60);
    EXPECT_EQ(first.FirstClearCredits, 40);
    EXPECT_EQ(first.StarCredits, 50);
    EXPECT_EQ(profile.Credits, 150);
    ASSERT_EQ(profile.Bags.size(), 1u);
    EXPECT_EQ(profile.Bags[0].Id, first.BagId);
    EXPECT_EQ(profile.Bags[0].DurationSeconds, 60);
    EXPECT_TRUE(profile.HasPendingResult);
    // Applying the result also uses up the live session, so the next match needs a new one.
    EXPECT_TRUE(profile.ActiveSession.Id.empty());

    EXPECT_EQ(ProgressionService::MatchGold(Career(profile, "local-01")), 60) << "everything else was paid";
    EXPECT_EQ(ProgressionService::MatchGold(Career(profile, "local-02", 5, 7)), 30);
    // Two wins out of three matches: the replay of local-01 counts again, the 5-7 loss does not.
    EXPECT_EQ(profile.CareerWins, 2);
    EXPECT_EQ(profile.CompletedMatches, 3);
    EXPECT_EQ(profile.Lifetime.Losses, 1);
}

TEST(MatchResults, AreAppliedOnce) {
    ProfileData profile;
    const app::MatchSessionData session = CareerSession(profile, "local-01");
    Finish(profile, session, 7, 5);
    const ProfileData before = profile;
    // A repeated result is answered with false and not with an exception, and it changes nothing.
    // A result that names some other session throws instead, as the next test shows.
    EXPECT_FALSE(ProgressionService().ApplyResult(profile, Result(session, 7, 5), Day));
    EXPECT_EQ(profile, before);
}

TEST(MatchResults, MustFitTheMatchBeingPlayed) {
    // The table keeps pointers into this string, so it has to outlive the table.
    const std::string another = "Result does not match the live match session.";
    // Each row spoils one thing in a profile and result that would otherwise fit, and names the
    // message expected for it. The lambdas capture nothing, which lets them be stored as plain
    // function pointers.
    const struct {
        const char* Error;
        void (*Change)(ProfileData&, MatchResultData&);
    } cases[] = {
        {"Result requires a session ID.", [](ProfileData&, MatchResultData& result) { result.SessionId = " "; }},
        {another.c_str(), [](ProfileData&, MatchResultData& result) { result.SessionId = "other"; }},
        {another.c_str(), [](ProfileData&, MatchResultData& result) { result.Mode = AppMatchMode::Exhibition; }},
        {another.c_str(), [](ProfileData&, MatchResultData& result) { result.OpponentId = "thunder"; }},
        {another.c_str(), [](ProfileData& profile, MatchResultData&) { app::ProfileLifecycle::AbandonMatch(profile); }},
        {"Unknown match mode.",
         [](ProfileData& profile, MatchResultData& result) {
             // Session and result are changed together. If only one were, the comparison with the
             // live session would fail first and this message would not be reached.
             profile.ActiveSession.Mode = result.Mode = AppMatchMode::Practice;
         }},
        {"Career fixture is unavailable or does not match the result.",
         [](ProfileData& profile, MatchResultData& result) {
             // Both sides agree here too, so it is the fixture that is refused and not the
             // session.
             profile.ActiveSession.FixtureId = result.FixtureId = "local-03";
         }},
    };
    for (const auto& row : cases) {
        ProfileData profile;
        profile.ActiveSession = CareerSession(profile, "local-01");
        MatchResultData result = Result(profile.ActiveSession, 7, 5);
        row.Change(profile, result);
        // Taken after the row's change, so the comparison below sees only what ApplyResult itself
        // did.
        const ProfileData before = profile;
        try {
            ProgressionService().ApplyResult(profile, result, Day);
            ADD_FAILURE() << row.Error;
        } catch (const std::exception& error) {
            EXPECT_STREQ(error.what(), row.Error);
        }
        EXPECT_EQ(profile, before) << row.Error;
    }
}

TEST(MatchResults, NeedAFinishedMatchAndADay) {
    // At 7 points a career win needs a lead of two, so 7-5 stands and 7-6 does not. At 9 a lead of
    // one is enough: 9-8 stands, but 10-8 is refused. A tutorial match is over at 3, where 3-2 is
    // enough and 2-1 is too early.
    const struct {
        AppMatchMode Mode;
        std::int32_t Own, Rival;
        bool Legal;
    } cases[] = {{AppMatchMode::Career, 7, 6, false},  {AppMatchMode::Career, 8, 8, false},
                 {AppMatchMode::Career, 10, 8, false}, {AppMatchMode::Career, 7, -1, false},
                 {AppMatchMode::Career, 9, 8, true},   {AppMatchMode::Career, 7, 5, true},
                 {AppMatchMode::Tutorial, 3, 2, true}, {AppMatchMode::Tutorial, 2, 1, false}};
    for (const auto& row : cases) {
        ProfileData profile;
        profile.ActiveSession = CareerSession(profile, "local-01");
        // Only the mode is swapped. Result copies mode and fixture from the session, so the two
        // still agree and the score decides the outcome.
        profile.ActiveSession.Mode = row.Mode;
        const MatchResultData result = Result(profile.ActiveSession, row.Own, row.Rival);
        // The day lacks its leading zeros, which is refused in every row whatever the score. The
        // failure must leave the session live, because the same result is applied again below.
        EXPECT_THROW(ProgressionService().ApplyResult(profile, result, "2025-3-1"), base::ArgumentError);
        // When no day is passed, the service takes it from the function given to its constructor,
        // which returns Day here.
        if (row.Legal)
            EXPECT_TRUE(ProgressionService([] { return Day; }).ApplyResult(profile, result)) << row.Own;
        else
            EXPECT_THROW(ProgressionService().ApplyResult(profile, result, Day), base::InvalidOperationError);
    }
}

TEST(MatchResults, ALeagueFinalPaysTrophyTitleAndKits) {
    // All fixtures but the final are already won with full stars, so this one win completes the
    // sweep and earns the trophy together.
    ProfileData profile = BeforeTheFinal(0);
    const MatchResultData local = Career(profile, FinalOf(0));
    EXPECT_EQ(local.GemCredits, 15 + 25) << "the league's sweep of stars, and its trophy";
    EXPECT_EQ(profile.LeagueTitles, (std::vector<std::int32_t>{1, 0, 0}));
    EXPECT_EQ(profile.EarnedTrophyIds, (std::vector<std::string>{"local"}));
    EXPECT_EQ(profile.OwnedKitIds, (std::vector<std::string>{"harbor", "away", "midnight", "unbeaten"}));
    EXPECT_EQ(local.SeasonOutcome, app::SeasonOutcome::None);
    // A replayed final pays no gems, since both the sweep and the trophy have been paid.
    EXPECT_EQ(Career(profile, FinalOf(0)).GemCredits, 0);

    // With no earlier run the win is the first title and brings no crown kit; with one run behind
    // it, it is a further title and does.
    for (const std::int32_t runs : {0, 1}) {
        ProfileData champion = BeforeTheFinal(2, runs);
        const MatchResultData title = Career(champion, FinalOf(2));
        EXPECT_EQ(title.SeasonOutcome, runs == 0 ? app::SeasonOutcome::FirstTitle : app::SeasonOutcome::Title);
        EXPECT_EQ(base::Contains(champion.OwnedKitIds, "crown"), runs == 1);
        // BeforeTheFinal sets trophies but no league titles, yet the two earlier leagues must show
        // one each by now.
        EXPECT_EQ(champion.LeagueTitles, (std::vector<std::int32_t>{1, 1, 1}));
    }
}

TEST(MatchResults, ALeagueFinalPaysAKingBagNowOrLater) {
    // Four bags fill the slots. With room, a league's first final pays a King bag; after a
    // completed run, league 0 pays a Small one but league 2 still a King. With full slots a King
    // bag is held as owed, unless three are owed already, and then 20 gold is paid instead. The
    // last row earns no King bag, so its full slots also turn into 20 gold.
    const struct {
        std::int32_t League, Runs;
        int SlotsTaken;
        std::int32_t Owed;
        BagType Bag;
        bool Held;
        std::int32_t Gold;
    } cases[] = {
        {0, 0, 0, 0, BagType::King, false, 0}, {0, 1, 0, 0, BagType::Small, false, 0},
        {2, 1, 0, 0, BagType::King, false, 0}, {0, 0, 4, 0, BagType::Big, true, 0},
        {0, 0, 4, 3, BagType::Big, false, 20}, {1, 1, 4, 0, BagType::Big, false, 20},
    };
    for (const auto& row : cases) {
        ProfileData profile = BeforeTheFinal(row.League, row.Runs);
        Hold(profile, BagType::Big, row.SlotsTaken);
        profile.KingBagsOwed = row.Owed;
        const MatchResultData result = Career(profile, FinalOf(row.League));
        EXPECT_EQ(result.KingBagHeld, row.Held);
        EXPECT_EQ(result.SlotsFullCredits, row.Gold);
        // Held adds as 0 or 1: the fourth row goes from 0 to 1 owed, while the fifth stays at 3.
        EXPECT_EQ(profile.KingBagsOwed, row.Owed + row.Held);
        EXPECT_EQ(result.BagId.empty(), row.SlotsTaken == 4);
        // New bags go to the end. With full slots nothing is added, so the last one is still a Big
        // bag from Hold.
        EXPECT_EQ(profile.Bags.back().Type, row.Bag) << row.League << row.Runs;
    }
}

TEST(MatchResults, EveryThirdMatchEarnsAPracticeBag) {
    ProfileData profile;
    // Lost matches count as well: a loss, a win and a loss make the three.
    EXPECT_TRUE(Exhibition(profile, 5, 7).PracticeBagId.empty());
    EXPECT_TRUE(Career(profile, "local-01").PracticeBagId.empty());
    EXPECT_FALSE(Exhibition(profile, 5, 7).PracticeBagId.empty());
    EXPECT_EQ(profile.MatchesTowardPracticeBag, 0);

    // With the one just earned this makes four practice bags, which is the limit.
    Hold(profile, BagType::Practice, 3);
    profile.MatchesTowardPracticeBag = 2;
    EXPECT_TRUE(Exhibition(profile, 5, 7).PracticeBagsFull);
    // The count waits at 2 and is not reset, so the next match is due a practice bag again.
    EXPECT_EQ(profile.MatchesTowardPracticeBag, 2);
    // Hold appended its bags last, so this removes a practice bag and frees one place.
    profile.Bags.pop_back();
    EXPECT_FALSE(Exhibition(profile, 5, 7).PracticeBagId.empty()) << "as soon as there is room";
}

TEST(MatchResults, TheCycleWaitsForADayWithSmallBagsLeft) {
    ProfileData profile;
    // Three Small bags are the limit for a day, and the count belongs to the day stored beside it.
    // On NextDay the same count no longer holds anything back.
    profile.SmallBagLocalDay = Day;
    profile.SmallBagsToday = 3;
    const MatchResultData refused = Exhibition(profile);
    EXPECT_TRUE(refused.SmallBagLimitReached && refused.BagId.empty());
    // Only the bag is refused; the gold for the win is paid in full.
    EXPECT_EQ(ProgressionService::MatchGold(refused), 60);
    // A refused bag must not advance the cycle, or the player would lose that place in it.
    EXPECT_EQ(profile.WinBagsGranted, 0);
    EXPECT_FALSE(Exhibition(profile, 7, 4, NextDay).BagId.empty());
    EXPECT_EQ(profile.WinBagsGranted, 1);
}

TEST(MatchResults, BagsFollowFromTheSessionsSeed) {
    const auto expect = [](const ProfileData& before, const MatchResultData& result, const app::BagData& bag,
                           std::uint64_t seed) {
        // Rolls the bag again from the profile as it was before the match. Comparing whole bags
        // shows that nothing but these inputs and the seed decides the contents.
        const app::BagData rolled = BagRules::Roll(before, bag.Type, bag.Id, result.SessionId, seed,
                                                   result.AthleteCredits, before.SlotBagsGranted);
        EXPECT_EQ(rolled, bag);
    };
    // Multiplied by the running number of the bag and mixed into the session's seed, which is 7 in
    // the helpers. The arithmetic is unsigned, so the product may wrap.
    constexpr std::uint64_t step = 0x9E3779B97F4A7C15u;
    ProfileData profile;
    profile.MatchesTowardPracticeBag = 2;
    // Four bags were granted before, so this match starts with number 5 and the factor below is 5.
    profile.BagsGranted = 4;
    ProfileData before = profile;
    const MatchResultData career = Career(profile, "local-01");
    ASSERT_EQ(profile.Bags.size(), 2u);
    expect(before, career, profile.Bags[0], 7u ^ (5 * step));
    // Both bags of this match use number 5. The second constant gives this one a seed of its own,
    // so the two are not rolled from the same one.
    expect(before, career, profile.Bags[1], 7u ^ (5 * step) ^ 0xD1B54A32D192ED03u);

    // One assignment for both, because every new profile gets its own ID and the two must be the
    // same club. The bag numbers start again at 1.
    before = profile = {};
    const MatchResultData quick = Quick(profile);
    ASSERT_EQ(profile.Bags.size(), 2u);
    // The daily bag is granted before the bag for the win, so it takes number 1 and the other
    // number 2.
    EXPECT_EQ(profile.Bags[0].Id, quick.DailyQuickBagId);
    expect(before, quick, profile.Bags[0], 7u ^ step);
    expect(before, quick, profile.Bags[1], 7u ^ (2 * step));
}

TEST(MatchResults, AQuickMatchUsesUpItsDraw) {
    ProfileData profile;
    Hold(profile, BagType::Big, 4);
    const MatchResultData quick = Quick(profile);
    EXPECT_TRUE(profile.QuickMatchDraw.Id.empty());
    // A quick match pays nothing for full slots, whereas the exhibition below gets 20 gold for
    // them.
    EXPECT_EQ(quick.SlotsFullCredits, 0);
    EXPECT_EQ(profile.MatchesTowardPracticeBag, 0);

    app::ProfileLifecycle::AcknowledgeResult(profile);
    // Keeps the ID of a new draw to show that an ordinary exhibition leaves the draw alone.
    const std::string draw = app::QuickMatchRules::Redraw(profile, 8).Id;
    EXPECT_EQ(Exhibition(profile).SlotsFullCredits, 20);
    EXPECT_EQ(profile.QuickMatchDraw.Id, draw);
}

TEST(MatchResults, TheTutorialEarnsTheFirstBagAndNoMore) {
    ProfileData profile;
    // The tutorial is lost 1-3 and still earns its bag and counts as complete.
    const MatchResultData first = Tutorial(profile, 1, 3);
    EXPECT_FALSE(first.BagId.empty());
    EXPECT_TRUE(profile.TeachingMatchComplete);
    EXPECT_TRUE(Tutorial(profile).BagId.empty());
    // Tutorial matches pay no gold and do not count as completed matches.
    EXPECT_EQ(profile.Credits, 0);
    EXPECT_EQ(profile.CompletedMatches, 0);
}

TEST(MatchResults, ADailyMatchIsPlayedOnceADay) {
    ProfileData profile;
    // Rival and seed both follow from the day. The day given as the last argument is what makes
    // this exhibition the daily match.
    const auto session = [&] {
        app::ProfileLifecycle::AcknowledgeResult(profile);
        return app::ProfileLifecycle::CreateSession(profile, AppMatchMode::Exhibition, {},
                                                    app::DailyMatch::RivalFor(Day), app::MatchDifficulty::Introductory,
                                                    app::DailyMatch::SeedFor(Day), Day);
    };
    EXPECT_EQ(Finish(profile, session(), 7, 3).DailyDay, Day);
    // The margin is the user's score less the rival's: 7 - 3 = 4.
    EXPECT_EQ(profile.DailyMatchMargin, 4);
    EXPECT_EQ(profile.MatchesTowardPracticeBag, 1);
    // The second try already fails when the session is created, so no match begins that could not
    // be rewarded.
    EXPECT_THROW(session(), base::InvalidOperationError);
}

TEST(MatchResults, AHundredWinsEarnAKit) {
    ProfileData profile;
    // Career and exhibition wins count together: 60 + 38 = 98, so the first match below makes 99
    // and the second 100.
    profile.CareerWins = 60;
    profile.ExhibitionWins = 38;
    Exhibition(profile);
    EXPECT_FALSE(base::Contains(profile.OwnedKitIds, "century"));
    Exhibition(profile);
    EXPECT_TRUE(base::Contains(profile.OwnedKitIds, "century"));
}

TEST(MatchResults, GoldNeverWrapsRound) {
    ProfileData profile;
    // Only 47 below the largest signed 32-bit number, 2147483647, so the 60 for the win alone does
    // not fit. The result must be refused and not stored with a wrapped balance.
    profile.Credits = 2147483600;
    profile.ActiveSession = CareerSession(profile, "local-01");
    EXPECT_THROW(ProgressionService().ApplyResult(profile, Result(profile.ActiveSession, 7, 5), Day),
                 base::InvalidOperationError);
}

/// What was told before the match is what a perfect win then pays.
TEST(RewardPreview, KeepsItsWord) {
    // Every state is combined with every match below, each time on a new profile; the name appears
    // in the trace when a check fails.
    const std::pair<const char*, void (*)(ProfileData&)> states[] = {
        {"nothing held", [](ProfileData&) {}},
        {"no slot left", [](ProfileData& profile) { Hold(profile, BagType::Big, 4); }},
        {"no slot and no more King bags",
         [](ProfileData& profile) {
             Hold(profile, BagType::Big, 4);
             // Three is the most that can be owed, so a King bag won now can neither be placed nor
             // held.
             profile.KingBagsOwed = 3;
         }},
        {"no Small bag left",
         [](ProfileData& profile) {
             profile.SmallBagLocalDay = Day;
             profile.SmallBagsToday = 3;
         }},
        {"a practice bag due", [](ProfileData& profile) { profile.MatchesTowardPracticeBag = 2; }},
        {"too many practice bags",
         [](ProfileData& profile) {
             profile.MatchesTowardPracticeBag = 2;
             Hold(profile, BagType::Practice, 4);
         }},
    };
    // The last value marks a quick match. Both exhibitions have the same mode and no fixture, so
    // the preview can tell them apart only by this flag.
    const std::tuple<AppMatchMode, std::string, bool> matches[] = {{AppMatchMode::Career, "local-01", false},
                                                                   {AppMatchMode::Career, "local-06", false},
                                                                   {AppMatchMode::Exhibition, "", false},
                                                                   {AppMatchMode::Exhibition, "", true}};
    for (const auto& [name, prepare] : states) {
        for (const auto& [mode, fixture, quick] : matches) {
            SCOPED_TRACE(std::string(name) + ", " + fixture + (quick ? "quick" : ""));
            ProfileData profile = BeforeTheFinal(0);
            prepare(profile);
            // Must come before the match, which changes the very profile the preview is made from.
            const auto preview = ProgressionService::PreviewRewards(profile, mode, fixture, Day, quick);
            const MatchResultData& result = quick                          ? Quick(profile)
                                            : mode == AppMatchMode::Career ? Career(profile, fixture)
                                                                           : Exhibition(profile);
            EXPECT_EQ(preview.WinTotalCredits(), ProgressionService::MatchGold(result));
            // In this profile local-01 already has all its stars, while local-06 has not been won
            // yet and still offers three.
            EXPECT_EQ(preview.StarsAvailable, fixture == "local-06" ? 3 : 0);
            EXPECT_EQ(preview.GrantsBag, !result.BagId.empty());
            EXPECT_EQ(preview.SmallBagLimitReached, result.SmallBagLimitReached);
            EXPECT_EQ(preview.KingBagHeld, result.KingBagHeld);
            EXPECT_EQ(preview.GrantsPracticeBag, !result.PracticeBagId.empty());
            EXPECT_EQ(preview.GrantsDailyQuickBag, !result.DailyQuickBagId.empty());
            // The bag is found by its ID, because held bags and practice bags lie in the same list
            // and may be of other types.
            for (const app::BagData& bag : profile.Bags)
                EXPECT_TRUE(bag.Id != result.BagId || bag.Type == preview.BagType);
        }
    }
    // A tutorial promises nothing, so its preview equals a default one. An unknown career fixture
    // is an error instead.
    EXPECT_EQ(ProgressionService::PreviewRewards({}, AppMatchMode::Tutorial, {}, Day, false), app::RewardPreview());
    EXPECT_THROW(ProgressionService::PreviewRewards({}, AppMatchMode::Career, "cup", Day, false), base::ArgumentError);
}

} // namespace
