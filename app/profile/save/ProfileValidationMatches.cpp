/*
 * Checks the match side of a stored profile: fixture records, lifetime statistics, the session
 * being played and the result that is still pending. Each condition goes to Require with a message
 * that names the part at fault. Session and result are held against the catalogues, the daily
 * match and the reward rules, so a value that can be derived must equal its derivation. Order
 * counts: modes and days are tested before CheckMode and CheckRival, which branch on them or
 * compute from them.
 */
#include <cmath>

#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/PlayerCards.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerObjectives.h"
#include "app/profile/matches/DailyMatch.h"
#include "app/profile/matches/TimingLevels.h"
#include "app/profile/rewards/BagAndCardOperations.h"
#include "app/profile/rewards/MatchRewards.h"
#include "app/profile/save/ProfileValidation.h"
#include "base/EnumNames.h"
#include "base/Lists.h"
#include "gameplay/core/TeamCatalog.h"

namespace app {

using namespace ProfileValidation;

namespace {

constexpr std::int32_t MostRookieHelp = 3;
constexpr std::int32_t MostPlays = 99;
// Open to a career win alone; for any other result the bound is zero.
constexpr std::int32_t MostGemsPerMatch = 120;

// A record needs at least one attempt, and the losses since the last win must fit into the
// attempts that were not won: 5 attempts with 3 wins leave room for 0 to 2.
bool IsValidRecord(const FixtureRecordData& record) {
    if (!CareerCatalog::Find(record.FixtureId) || record.Attempts < 1 || !IsWithin(record.Wins, 0, record.Attempts) ||
        !IsWithin(record.LossesSinceWin, 0, record.Attempts - record.Wins) ||
        !CareerObjectives::IsValidMask(record.StarMask) || record.BestUserScore < 0 || record.BestOpponentScore < 0)
        return false;
    // After a win the margin must be the difference of the two best scores, so 21 to 15 demands 6,
    // and all three have to be updated together. Without a win they stay zero and no star is held,
    // however many attempts there were.
    if (record.Wins > 0) return record.BestMargin == record.BestUserScore - record.BestOpponentScore;
    return record.BestUserScore == 0 && record.BestOpponentScore == 0 && record.BestMargin == 0 && record.StarMask == 0;
}

/// One entry for each athlete, or none at all.
bool CoverRoster(const std::vector<std::int32_t>& values) {
    return values.empty() || values.size() == BagRules::RosterSize;
}

// Takes one or more levels for each athlete in one flat list. An empty list passes, since zero is
// a multiple of the roster size.
bool AreSkills(const std::vector<std::int32_t>& levels) {
    return levels.size() % BagRules::RosterSize == 0 && AreWithin(levels, 0, PlayerCards::MaxLevel);
}

// --- The session ---

bool IsOfDraw(const MatchSessionData& session, const QuickMatchDrawData& draw) {
    // The session carries copies of the draw's values, so the draw in the profile must not be
    // replaced while a session made from it is active.
    return session.Mode == AppMatchMode::Exhibition && session.DailyDay.empty() &&
           session.QuickMatchDrawId == draw.Id && session.OpponentId == draw.OpponentId && session.Seed == draw.Seed &&
           session.Difficulty == draw.Difficulty;
}

// Rival and seed are computed again from the day, which is tested first so that neither function
// gets a text that is no day.
bool IsOfDay(const MatchSessionData& session) {
    return session.Mode == AppMatchMode::Exhibition && DailyMatch::IsDay(session.DailyDay) &&
           session.OpponentId == DailyMatch::RivalFor(session.DailyDay) &&
           session.Seed == DailyMatch::SeedFor(session.DailyDay);
}

// There is no default case: a mode outside the enum would pass unchecked, so CheckActiveSession
// tests for that first.
void CheckMode(const ProfileData& profile, const MatchSessionData& session) {
    switch (session.Mode) {
        case AppMatchMode::Career: {
            const CareerFixture* fixture = CareerCatalog::Find(session.FixtureId);
            Require(fixture && CareerCatalog::IsAvailable(profile, fixture->Id) &&
                        fixture->OpponentId == session.OpponentId && fixture->Difficulty == session.Difficulty &&
                        session.LessonId.empty(),
                    "Invalid active career session.");
            break;
        }
        case AppMatchMode::Exhibition:
            // A daily match may be against a club that is still locked, as its rival comes from
            // the day and IsOfDay has compared it. The difficulty must be unlocked either way.
            Require(session.FixtureId.empty() && session.LessonId.empty() &&
                        (!session.DailyDay.empty() || CareerCatalog::OpponentUnlocked(profile, session.OpponentId)) &&
                        CareerCatalog::DifficultyUnlocked(profile, session.Difficulty),
                    "Invalid active exhibition session.");
            break;
        case AppMatchMode::Tutorial:
        case AppMatchMode::Practice:
            // Practice shares this case and fails on the first condition, so of the two only a
            // tutorial can be stored as active. It must have default training and no skill or
            // player levels.
            Require(session.Mode == AppMatchMode::Tutorial && session.FixtureId.empty() && session.LessonId.empty() &&
                        session.OpponentId == gameplay::TeamCatalog::PracticeClubId &&
                        session.Difficulty == MatchDifficulty::Introductory && session.Training == TrainingLevels() &&
                        session.SkillLevels.empty() && session.PlayerLevels.empty() &&
                        session.OpponentSkillLevels.empty(),
                    "Invalid active training session.");
            break;
    }
}

// --- The result ---

void CheckDailyQuickBag(const ProfileData& profile, const MatchResultData& result) {
    const std::string& id = result.DailyQuickBagId;
    if (id.empty()) return;
    const bool isIdentifier = id.size() == 32 && id.find_first_not_of("0123456789abcdefABCDEF") == std::string::npos;
    Require(!result.QuickMatchDrawId.empty() && result.Mode == AppMatchMode::Exhibition && result.DailyDay.empty() &&
                isIdentifier && id != result.BagId && id != result.PracticeBagId,
            "Invalid daily Quick bag identity.");
    const BagData* bag = BagAndCardOperations::FindBag(profile, id);
    // A receipt whose bag is not found passes; a bag that is found must be a practice bag from
    // this same session.
    Require(!bag || (bag->Type == BagType::Practice && bag->SessionId == result.SessionId),
            "Daily Quick receipt does not match its awarded bag.");
}

void CheckStars(const MatchResultData& result, bool careerWin) {
    const auto stars = static_cast<CareerStars>(result.StarMask);
    const auto fresh = static_cast<CareerStars>(result.FreshStarMask);
    // Fresh stars must be among those in StarMask. As that mask is zero without a career win, the
    // fresh one must then be zero too.
    Require(CareerObjectives::IsValidMask(result.FreshStarMask) && fresh - stars == CareerStars::None,
            "Invalid pending result fresh objectives.");
    // The upper limit is what these stars would pay if none had been held before; less is allowed.
    Require(CareerObjectives::IsValidMask(result.StarMask) &&
                IsWithin(result.StarCredits, 0, CareerObjectives::Credits(stars, CareerStars::None)) &&
                (careerWin || result.StarMask == 0),
            "Invalid pending result objectives.");
}

/// A match has one outcome for its bag: the bag, gold for want of a slot, or a reason why there is none.
bool AreBagsPossible(const MatchResultData& result, bool careerWin) {
    const bool tutorial = result.Mode == AppMatchMode::Tutorial;
    const bool rewardedWin = result.Won() && !tutorial;
    const bool noBag = result.BagId.empty();
    const bool nothing = noBag && result.SlotsFullCredits == 0;
    // With a BagId, the gold for full slots must be zero and neither SmallBagLimitReached nor
    // KingBagHeld may be set. Without one, that gold is either zero or exactly SlotsFullGold, and
    // the latter needs a win outside the tutorial. A tutorial may have a BagId without a win, but
    // no practice bag.
    return CoverRoster(result.AthleteCredits) &&
           (result.SlotsFullCredits == 0 ||
            (rewardedWin && noBag && result.SlotsFullCredits == BagRules::SlotsFullGold)) &&
           (noBag || rewardedWin || tutorial) && (result.PracticeBagId.empty() || !tutorial) &&
           (!result.SmallBagLimitReached || (rewardedWin && nothing)) &&
           (!result.KingBagHeld || (careerWin && nothing)) &&
           (!result.PracticeBagsFull || (!tutorial && result.PracticeBagId.empty() && result.DailyQuickBagId.empty()));
}

void CheckAthletes(const MatchResultData& result) {
    Require(AreWithin(result.AthleteCredits, 0, MostPlays), "Invalid pending result athlete credits.");
    for (const auto* plays : {&result.AthleteKills, &result.AthleteBlocks, &result.AthleteAces, &result.AthleteDigs})
        Require(CoverRoster(*plays) && AreWithin(*plays, 0, MostPlays), "Invalid pending result athlete plays.");
}

void CheckRival(const ProfileData& profile, const MatchResultData& result) {
    if (result.Mode == AppMatchMode::Career) {
        const CareerFixture* fixture = CareerCatalog::Find(result.FixtureId);
        // A won fixture must already count as cleared in the profile, so the win has to be
        // recorded there by the time this check runs.
        Require(fixture && fixture->OpponentId == result.OpponentId &&
                    (!result.Won() || CareerCatalog::IsCleared(profile, *fixture)),
                "Invalid pending career result.");
        return;
    }
    // The tutorial is decided first, then the day parts daily matches from other exhibitions.
    // Career has returned above, and CheckPendingResult has refused practice.
    const bool met = result.Mode == AppMatchMode::Tutorial ? result.OpponentId == gameplay::TeamCatalog::PracticeClubId
                     : result.DailyDay.empty()             ? CareerCatalog::OpponentUnlocked(profile, result.OpponentId)
                                                           : result.OpponentId == DailyMatch::RivalFor(result.DailyDay);
    Require(met && result.FixtureId.empty(), "Invalid pending result opponent or fixture.");
}

/// What is no number could not be written.
bool IsDuration(float seconds) { return std::isfinite(seconds) && seconds >= 0.0f; }

} // namespace

void ProfileValidation::CheckFixtureRecords(const ProfileData& profile) {
    Require(AreValidOnce(profile.FixtureRecords, IsValidRecord, &FixtureRecordData::FixtureId),
            "Invalid fixture record.");
}

void LifetimeStatsData::Validate() const {
    bool valid = IsDuration(LongestRallySeconds) && IsDuration(ActiveSeconds);
    ForEachField([&](const char*, auto field) { valid &= this->*field >= 0; });
    // The sum is taken in 64 bits, so 2,000,000,000 wins and 500,000,000 losses would not overflow
    // it.
    Require(valid && TrackedMatches == std::int64_t{Wins} + Losses && TrackedDetailMatches <= TrackedMatches &&
                FastSetsTaken <= FastSetsOffered && BlockReadsCorrect <= BlockCommits &&
                SuccessfulReceptions <= ReceptionAttempts,
            "Invalid lifetime statistics.");
}

void ProfileValidation::CheckActiveSession(const ProfileData& profile) {
    const MatchSessionData& session = profile.ActiveSession;
    // A blank Id fails here, so this is only for a profile that has an active session. A session
    // that has been processed cannot be active again.
    Require(!IsBlank(session.Id) && base::IsDefined(session.Mode) && base::IsDefined(session.Difficulty) &&
                !base::Contains(profile.ProcessedSessionIds, session.Id),
            "Invalid active session identity or configuration.");
    Require(session.QuickMatchDrawId.empty() || IsOfDraw(session, profile.QuickMatchDraw),
            "Quick session does not match its assignment.");
    CheckTraining(session.Training);
    TimingLevels::Parse(session.TimingLevelId);
    Require(IsWithin(session.ReactionShare, 0.5f, 1.0f), "Invalid active session reaction share.");
    Require(IsWithin(session.RookieHelp, 0, session.DailyDay.empty() ? MostRookieHelp : 0),
            "Invalid active session rookie help.");
    Require(session.DailyDay.empty() || IsOfDay(session), "Invalid daily match session.");
    Require(AreSkills(session.SkillLevels), "Invalid active session skills.");
    Require(CoverRoster(session.PlayerLevels) && AreWithin(session.PlayerLevels, 0, CardCatalog::PlayerMaxLevel),
            "Invalid active session player levels.");
    Require(AreSkills(session.OpponentSkillLevels), "Invalid active session opponent skills.");
    // Comes last because it relies on a defined mode and on the daily rival having been compared.
    CheckMode(profile, session);
}

void ProfileValidation::CheckPendingResult(const ProfileData& profile) {
    const MatchResultData& result = profile.PendingResult;
    const bool careerWin = result.Mode == AppMatchMode::Career && result.Won();
    CheckDailyQuickBag(profile, result);
    Require(result.QuickMatchDrawId.empty() || result.Mode == AppMatchMode::Exhibition,
            "Invalid Quick result identity.");
    Require(base::IsDefined(result.Mode) && result.Mode != AppMatchMode::Practice, "Invalid pending result mode.");
    Require(!result.HasDifficulty || base::IsDefined(result.Difficulty), "Invalid pending result difficulty.");
    Require(MatchRewards::IsLegalEnd(result), "Invalid pending result scores.");
    // The base gold is computed again from the result. The gold for a first clear is all or
    // nothing, and a career win may go without it.
    Require(
        result.BaseCredits == MatchRewards::BaseGold(result) &&
            (result.FirstClearCredits == 0 || (careerWin && result.FirstClearCredits == MatchRewards::FirstClearGold)),
        "Invalid pending result rewards.");
    CheckStars(result, careerWin);
    Require(result.DailyDay.empty() || (result.Mode == AppMatchMode::Exhibition && DailyMatch::IsDay(result.DailyDay)),
            "Invalid pending result daily match.");
    Require(IsWithin(result.GemCredits, 0, careerWin ? MostGemsPerMatch : 0), "Invalid pending result gems.");
    Require(base::IsDefined(result.SeasonOutcome) && (careerWin || result.SeasonOutcome == SeasonOutcome::None),
            "Invalid pending result season outcome.");
    Require(AreBagsPossible(result, careerWin), "Invalid pending result bags.");
    CheckAthletes(result);
    CheckRival(profile, result);
    Require(IsDuration(result.ActiveSeconds) && IsDuration(result.LongestRallySeconds),
            "Invalid pending result statistics.");
}

} // namespace app
