/*
 * Turns a finished match into gold, gems, bags, trophies and counters, and previews what a match
 * would pay. ApplyResult checks the result against the active session, works on its own copy, and
 * passes that copy through career progress, bags and counting, each step adding what it paid.
 * EndMatch then stores the copy as the pending result and clears the session. The order matters,
 * since later steps read what earlier ones wrote. PreviewRewards repeats the same decisions
 * without changing the profile.
 */
#include "app/profile/rewards/ProgressionService.h"

#include <algorithm>

#include "app/catalogues/KitCatalog.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerObjectives.h"
#include "app/profile/career/CareerRestart.h"
#include "app/profile/matches/DailyMatch.h"
#include "app/profile/rewards/DailyQuickRewardRules.h"
#include "app/profile/rewards/EarnedGems.h"
#include "app/profile/rewards/MatchRewards.h"
#include "base/Clock.h"
#include "base/EnumNames.h"
#include "base/Lists.h"
#include "base/Numbers.h"
#include "base/Text.h"

namespace app {
namespace {

/// More matches since the last video make no difference.
constexpr std::int32_t MostMatchesSinceAd = 99;

void Raise(std::int32_t& counter) { counter = base::CheckedAdd(counter, 1); }

/// Raises unless the result can end the profile's active match.
void CheckResult(const ProfileData& profile, const MatchResultData& result) {
    const MatchSessionData& session = profile.ActiveSession;
    // The result must agree with the active session in all four fields, so a result for another
    // match cannot end this one.
    if (session.Id != result.SessionId || session.Mode != result.Mode || session.FixtureId != result.FixtureId ||
        session.OpponentId != result.OpponentId)
        throw base::InvalidOperationError("Result does not match the live match session.");
    if (!base::IsDefined(result.Mode) || result.Mode == AppMatchMode::Practice)
        throw base::InvalidOperationError("Unknown match mode.");
    if (!MatchRewards::IsLegalEnd(result))
        throw base::InvalidOperationError("Only a completed legal match can produce a result.");
    // Only career results name a fixture that has to be open and belong to the same opponent.
    if (result.Mode != AppMatchMode::Career) return;
    const CareerFixture* fixture = CareerCatalog::Find(result.FixtureId);
    if (!fixture || !CareerCatalog::IsAvailable(profile, fixture->Id) || fixture->OpponentId != result.OpponentId)
        throw base::InvalidOperationError("Career fixture is unavailable or does not match the result.");
}

/// Every match of the league was won.
bool ChapterUnbeaten(const ProfileData& profile, std::int32_t chapter) {
    const auto fixtures = CareerCatalog::FixturesOf(chapter);
    return std::all_of(fixtures.begin(), fixtures.end(), [&](const CareerFixture* fixture) {
        const FixtureRecordData* record = CareerObjectives::FindRecord(profile, fixture->Id);
        // A fixture without a record fails, and so does one lost once and won later: 2 attempts
        // against 1 win.
        return record && record->Attempts == record->Wins;
    });
}

// Runs again for a league that already has its trophy, so each award must be repeatable: Grant
// pays once per key and AddOnce adds no duplicates.
void AwardTrophy(ProfileData& profile, MatchResultData& stored, std::int32_t league) {
    const std::string& chapter = CareerCatalog::ChapterId(league);
    stored.GemCredits += EarnedGems::Grant(profile, EarnedGems::TrophyKey(chapter), EarnedGems::TrophyGems);
    base::AddOnce(profile.EarnedTrophyIds, chapter);
    base::AddOnce(profile.OwnedKitIds, KitCatalog::ChapterKitId(league));
    if (ChapterUnbeaten(profile, league)) base::AddOnce(profile.OwnedKitIds, KitCatalog::UnbeatenId);
    if (league == CareerCatalog::MaxLeague && profile.CareerRuns >= 1)
        base::AddOnce(profile.OwnedKitIds, KitCatalog::CrownId);
}

void ClearFixture(ProfileData& profile, MatchResultData& stored, const CareerFixture& fixture) {
    // Comes before the loop, so that the completion checks count this fixture.
    profile.ClearedFixtureIds.push_back(fixture.Id);
    // Covers every playable league, not just this fixture's, so a completed league that still
    // lacks its trophy gets it here.
    for (std::int32_t league = 0; league < CareerCatalog::PlayableLeagues; ++league) {
        if (!CareerCatalog::ChapterComplete(profile, league)) continue;
        // Before the trophy, which counts as a title by itself.
        if (league == CareerCatalog::LeagueOf(fixture)) CareerRestart::AddTitle(profile, league);
        AwardTrophy(profile, stored, league);
    }
    // With no fixture left the season is over: CareerRuns of 0 or less gives FirstTitle, 1 or more
    // gives Title.
    if (!CareerCatalog::NextFixture(profile))
        stored.SeasonOutcome = profile.CareerRuns <= 0 ? SeasonOutcome::FirstTitle : SeasonOutcome::Title;
}

void ApplyCareerMatch(ProfileData& profile, MatchResultData& stored) {
    // Dereferenced without a test because CheckResult has already refused career results with an
    // unknown fixture.
    const CareerFixture& fixture = *CareerCatalog::Find(stored.FixtureId);
    // Read before ClearFixture marks the fixture as cleared; asked afterwards, it would be false
    // for every win.
    const bool firstClear = stored.Won() && !CareerCatalog::IsCleared(profile, fixture);
    stored.FirstClearCredits = firstClear ? MatchRewards::FirstClearGold : 0;
    // The returned value is gold for stars, which is added to the balance below.
    const std::int32_t stars = CareerObjectives::Record(profile, fixture, stored);
    profile.Credits = base::CheckedAdd(profile.Credits, stored.FirstClearCredits);
    profile.Credits = base::CheckedAdd(profile.Credits, stars);

    const std::int32_t league = CareerCatalog::LeagueOf(fixture);
    // Must follow Record, so that stars earned in this very match count toward the sweep. The key
    // makes later wins in a swept league pay nothing.
    if (stored.Won() && EarnedGems::Swept(profile, league))
        stored.GemCredits += EarnedGems::Grant(profile, EarnedGems::SweepKey(fixture.ChapterId), EarnedGems::SweepGems);
    if (firstClear) ClearFixture(profile, stored, fixture);
}

void GrantBags(ProfileData& profile, const MatchSessionData& session, MatchResultData& stored, const std::string& day) {
    if (stored.Mode == AppMatchMode::Tutorial) {
        MatchRewards::GrantTrainingBag(profile, session, stored, day);
    } else if (DailyQuickRewardRules::Eligible(session)) {
        DailyQuickRewardRules::TryGrant(profile, session, stored, day);
        const std::uint64_t seed = BagRules::MatchSeed(profile, session.Seed);
        // The final false means that a quick match won with a full rack pays no gold in place of
        // the bag. A win can bring this bag as well as the daily practice bag.
        if (stored.Won()) MatchRewards::GrantWinBag(profile, stored, day, seed, false);
    } else {
        MatchRewards::GrantBags(profile, session, stored, day);
    }
}

void CountMatch(ProfileData& profile, const MatchResultData& stored) {
    if (stored.Mode == AppMatchMode::Tutorial) {
        profile.TeachingMatchComplete = true;
    } else {
        Raise(profile.CompletedRewardMatches);
        Raise(profile.CompletedMatches);
        profile.Lifetime.Add(stored);
        // Capping before adding keeps the count at 99: min(99, 98) + 1 is 99 again, and the sum
        // cannot overflow.
        profile.MatchesSinceAd = std::min(profile.MatchesSinceAd, MostMatchesSinceAd - 1) + 1;
        if (stored.Won()) Raise(stored.Mode == AppMatchMode::Career ? profile.CareerWins : profile.ExhibitionWins);
    }
    // Widened to 64 bits so that adding two large win counts cannot overflow.
    if (std::int64_t{profile.CareerWins} + profile.ExhibitionWins >= KitCatalog::CenturyWins)
        base::AddOnce(profile.OwnedKitIds, KitCatalog::CenturyId);
}

void EndMatch(ProfileData& profile, const MatchResultData& stored) {
    // Only the draw that this match came from is cleared; a different one in the profile stays.
    if (!stored.QuickMatchDrawId.empty() && stored.QuickMatchDrawId == profile.QuickMatchDraw.Id)
        profile.QuickMatchDraw = {};
    // The stored ID makes a second ApplyResult for the same match return false.
    profile.ProcessedSessionIds.push_back(stored.SessionId);
    profile.PendingResult = stored;
    profile.HasPendingResult = true;
    profile.HasCheckpoint = false;
    profile.CheckpointJson.clear();
    profile.CheckpointRallyId = 0;
    profile.ActiveSession = {};
}

} // namespace

ProgressionService::ProgressionService(LocalDaySource localDay) : _localDay(std::move(localDay)) {}

std::string ProgressionService::Today() { return base::Clock::Current().LocalDay(); }

bool ProgressionService::ApplyResult(ProfileData& profile, const MatchResultData& result,
                                     std::optional<std::string> localDay) {
    if (base::Trim(result.SessionId).empty()) throw base::ArgumentError("Result requires a session ID.");
    // Comes before CheckResult because a match applied earlier has lost its active session; a
    // repeat should return false, not raise an error.
    if (base::Contains(profile.ProcessedSessionIds, result.SessionId)) return false;
    // A reference into the profile, not a copy: EndMatch empties it, so whatever is needed from
    // the session must be read before that call.
    const MatchSessionData& session = profile.ActiveSession;
    const std::string day = localDay ? *localDay : _localDay();
    if (DailyQuickRewardRules::Eligible(session))
        ProfileData::ValidateRewardDay(day);
    else
        MatchRewards::ValidateDay(day);
    CheckResult(profile, result);

    // The copy takes its day, draw and difficulty from the session and has its rewards reset, so
    // values the caller put in those fields do not count.
    MatchResultData stored = result;
    stored.DailyQuickBagId.clear();
    stored.GemCredits = 0;
    stored.DailyDay = session.DailyDay;
    stored.QuickMatchDrawId = session.QuickMatchDrawId;
    stored.Difficulty = session.Difficulty;
    stored.HasDifficulty = true;
    // Taken before career progress changes the profile; TeamFormAfter is read after the bags, so
    // the two enclose the match's effect.
    stored.TeamFormBefore = CareerCatalog::TeamForm(profile);
    stored.BaseCredits = MatchRewards::BaseGold(stored);
    stored.FirstClearCredits = 0;

    // The margin is the user's score minus the opponent's, so a lost daily match records a
    // negative number.
    if (!stored.DailyDay.empty() && stored.Mode == AppMatchMode::Exhibition)
        DailyMatch::Record(profile, stored.DailyDay, stored.UserScore - stored.OpponentScore);
    profile.Credits = base::CheckedAdd(profile.Credits, stored.BaseCredits);
    if (stored.Mode == AppMatchMode::Career) ApplyCareerMatch(profile, stored);
    // Must follow ApplyCareerMatch: the King bag check reads FirstClearCredits and whether the
    // league is now complete.
    GrantBags(profile, session, stored, day);
    stored.TeamFormAfter = CareerCatalog::TeamForm(profile);
    CountMatch(profile, stored);
    EndMatch(profile, stored);
    return true;
}

RewardPreview ProgressionService::PreviewRewards(const ProfileData& profile, AppMatchMode mode,
                                                 std::string_view fixtureId, std::string localDay, bool newQuick) {
    if (!base::IsDefined(mode)) throw base::ArgumentOutOfRangeError("mode");
    RewardPreview preview;
    // Neither mode has a preview, so the defaults with zero credits are returned.
    if (mode == AppMatchMode::Tutorial || mode == AppMatchMode::Practice) return preview;
    if (localDay.empty()) localDay = Today();
    preview.WinCredits = MatchRewards::WinGold;
    preview.LossCredits = MatchRewards::LossGold;

    bool winsKingBag = false;
    if (mode == AppMatchMode::Career) {
        const CareerFixture* fixture = CareerCatalog::Find(fixtureId);
        if (!fixture) throw base::ArgumentError("Unknown fixture.");
        const std::int32_t league = CareerCatalog::LeagueOf(*fixture);
        if (!CareerCatalog::IsCleared(profile, *fixture)) {
            preview.FirstClearCredits = MatchRewards::FirstClearGold;
            // The 1 stands for the win being previewed: with 4 of 5 fixtures cleared, 4 + 1 equals
            // 5 and this win would complete the league.
            winsKingBag = CareerCatalog::ChapterClears(profile, league) + 1 == CareerCatalog::FixtureCount(league) &&
                          MatchRewards::TrophyPaysKingBag(profile, league);
        }
        // Leaves only the stars not yet earned. With Win already held, Margin and Tactical remain
        // and two stars are available.
        const CareerStars open = (CareerStars::Win | CareerStars::Margin | CareerStars::Tactical) -
                                 CareerObjectives::Stars(profile, fixture->Id);
        preview.StarCredits = CareerObjectives::Credits(open, CareerStars::None);
        preview.StarsAvailable = CareerObjectives::Count(open);
    }

    const bool room = BagRules::SlotBags(profile) < BagRules::Slots;
    preview.BagType = MatchRewards::WinBagType(profile, winsKingBag);
    // The limit is reported only when a slot is free; with a full rack, the lack of room is the
    // reason for no bag.
    preview.SmallBagLimitReached =
        room && preview.BagType == BagType::Small && BagRules::SmallBagsLeftToday(profile, localDay) == 0;
    preview.GrantsBag = room && !preview.SmallBagLimitReached;
    // A fresh quick match skips the held King bag, the full-rack gold and the practice count, as
    // the quick branch of GrantBags does.
    if (mode == AppMatchMode::Exhibition && newQuick) {
        preview.GrantsDailyQuickBag =
            DailyQuickRewardRules::Remaining(profile, localDay) > 0 && BagRules::PracticeRoom(profile);
    } else {
        preview.KingBagHeld = winsKingBag && !room && profile.KingBagsOwed < BagRules::MostKingBagsOwed;
        // Follows the order in GrantWinBag: a free slot or a held King bag rules out the gold.
        preview.SlotsFullCredits = room || preview.KingBagHeld ? 0 : BagRules::SlotsFullGold;
        // The 1 counts the match about to be played, as GrantBags raises the counter before
        // comparing.
        preview.GrantsPracticeBag =
            profile.MatchesTowardPracticeBag + 1 >= BagRules::MatchesPerPracticeBag && BagRules::PracticeRoom(profile);
    }
    return preview;
}

std::int32_t ProgressionService::MatchGold(const MatchResultData& result) {
    // Covers the match's gold only; GemCredits are a separate currency and stay out of the sum.
    return result.BaseCredits + result.FirstClearCredits + result.StarCredits + result.SlotsFullCredits;
}

} // namespace app
