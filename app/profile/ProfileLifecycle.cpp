/*
 * Builds the session record for a new match and takes match, result and career state out of a
 * profile. CreateSession reads the profile without changing it: it checks that no match is open
 * and that the choice is unlocked, then fills the session step by step, later steps reading fields
 * set by earlier ones. A daily match takes a detour through DailySession, which calls
 * CreateSession again without a day and then overwrites what must not depend on the profile. The
 * other methods change the profile in place and leave storing it to the caller.
 */
#include "app/profile/ProfileLifecycle.h"

#include <algorithm>

#include "app/catalogues/KitCatalog.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/PlayerCards.h"
#include "app/economy/StoreCatalog.h"
#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerRestart.h"
#include "app/profile/matches/DailyMatch.h"
#include "app/profile/matches/RookieHelp.h"
#include "app/profile/matches/TimingLevels.h"
#include "base/EnumNames.h"
#include "base/Lists.h"
#include "gameplay/core/TeamCatalog.h"
#include "gameplay/core/TeamSkills.h"
#include "presentation/text/Loc.h"

namespace app {

using base::InvalidOperationError;
using presentation::Loc;

namespace {

// Either flag blocks a new session. AbandonMatch lowers the first and AcknowledgeResult the
// second, so a caller may need both before CreateSession succeeds.
void RequireNoOpenMatch(const ProfileData& profile) {
    if (profile.HasCheckpoint || profile.HasPendingResult)
        throw InvalidOperationError(Loc::T("error.saved-match-first"));
}

// The switch has no default, so an undefined mode would pass without a check; CreateSession
// therefore tests the enum values before it calls this.
void RequirePlayable(const ProfileData& profile, AppMatchMode mode, const std::string& fixtureId,
                     const std::string& opponent, MatchDifficulty difficulty) {
    switch (mode) {
        case AppMatchMode::Career: {
            const CareerFixture* fixture = CareerCatalog::Find(fixtureId);
            // The caller passes opponent and difficulty along with the fixture, and both must
            // agree with the catalogue, or a career win could be earned against an easier setting.
            if (!fixture || !CareerCatalog::IsAvailable(profile, fixtureId) || fixture->OpponentId != opponent ||
                fixture->Difficulty != difficulty)
                throw InvalidOperationError("Career fixture configuration is unavailable.");
            break;
        }
        case AppMatchMode::Exhibition:
            // Rival and level are tested apart from each other, so an unlocked rival can be played
            // at a level outside its own league.
            if (!CareerCatalog::OpponentUnlocked(profile, opponent) ||
                !CareerCatalog::DifficultyUnlocked(profile, difficulty))
                throw InvalidOperationError("Exhibition configuration is not unlocked.");
            break;
        case AppMatchMode::Tutorial:
            if (opponent != gameplay::TeamCatalog::PracticeClubId || difficulty != MatchDifficulty::Introductory)
                throw InvalidOperationError(
                    "The training match is played against the practice club at the introductory level.");
            break;
        case AppMatchMode::Practice:
            throw InvalidOperationError("Practice drills were retired with the lessons (D-071).");
    }
}

std::vector<std::int32_t> RivalSkills(const std::string& rival, std::int32_t league, std::int32_t bonus = 0) {
    return PlayerCards::Saved(CareerCatalog::OpponentSkills(rival, league, bonus).ToArray());
}

/// What the club and its rival bring to a match that counts.
void SetStrengths(MatchSessionData& session, const ProfileData& profile) {
    // The league follows from the chosen difficulty, not from the rival's place in the career.
    // Mode, OpponentId and Difficulty must be in the session before this runs.
    const std::int32_t league = CareerCatalog::LeagueOf(session.Difficulty);
    const bool career = session.Mode == AppMatchMode::Career;
    session.Training = profile.Training;
    session.SkillLevels = CardCatalog::SkillLevels(profile);
    session.PlayerLevels = CardCatalog::PlayerLevels(profile);
    session.OpponentSkillLevels =
        RivalSkills(session.OpponentId, league, career ? CareerRestart::RivalBonus(profile) : 0);
    session.ReactionShare =
        career ? CareerRestart::ReactionShare(profile) : CareerRestart::QuickMatchReactionShare(profile);
}

// Rival, seed and difficulty must all agree. If the player keeps the drawn rival but the seed
// differs, the session does not get the draw's id.
bool IsDrawn(const QuickMatchDrawData& draw, const MatchSessionData& session) {
    return session.Mode == AppMatchMode::Exhibition && draw.OpponentId == session.OpponentId &&
           draw.Seed == session.Seed && draw.Difficulty == session.Difficulty;
}

// Rival and seed are compared with what DailyMatch derives from the day, not filled in from it, so
// the caller must derive them the same way. The inner CreateSession gets the practice club and the
// introductory level, which are open to every profile, and still refuses when another match is
// open.
MatchSessionData DailySession(const ProfileData& profile, AppMatchMode mode, const std::string& rival,
                              MatchDifficulty difficulty, std::int64_t seed, const std::string& day) {
    if (mode != AppMatchMode::Exhibition || !DailyMatch::IsDay(day) || difficulty != MatchDifficulty::Introductory ||
        rival != DailyMatch::RivalFor(day) || seed != DailyMatch::SeedFor(day))
        throw InvalidOperationError("Daily match configuration does not match its day.");
    if (DailyMatch::PlayedToday(profile, day)) throw InvalidOperationError(Loc::T("error.daily-played"));

    // The day's rival need not be unlocked, and the day's match is the same for everybody.
    MatchSessionData session = ProfileLifecycle::CreateSession(
        profile, mode, {}, std::string(gameplay::TeamCatalog::PracticeClubId), difficulty, seed);
    // The inner call treats this as an ordinary exhibition and could have matched it with the
    // stored draw.
    session.QuickMatchDrawId.clear();
    session.OpponentId = rival;
    // Worked out again because the inner call saw the practice club, for which OpponentSkills
    // returns no levels.
    session.OpponentSkillLevels = RivalSkills(rival, CareerCatalog::LeagueOf(difficulty));
    session.DailyDay = day;
    session.RookieHelp = 0;
    session.ReactionShare = 1.0f;
    return session;
}

/// Kits that were bought, or could be once, outlast the career.
bool OutlastsCareer(const std::string& kitId) {
    const KitDefinition* kit = KitCatalog::Find(kitId);
    // An id that the catalogue does not know counts as false, so ResetCareer drops it.
    return kit && (kit->Source == KitSource::Shop || StoreCatalog::Retired(*kit));
}

} // namespace

MatchSessionData ProfileLifecycle::CreateSession(const ProfileData& profile, AppMatchMode mode,
                                                 const std::string& fixture, const std::string& opponent,
                                                 MatchDifficulty difficulty, std::int64_t seed,
                                                 const std::string& dailyDay) {
    // Returns before the checks below; DailySession reaches them through its own call with an
    // empty day, which also ends the recursion.
    if (!dailyDay.empty()) return DailySession(profile, mode, opponent, difficulty, seed, dailyDay);
    RequireNoOpenMatch(profile);
    if (!base::IsDefined(mode) || !base::IsDefined(difficulty))
        throw InvalidOperationError("Unknown match configuration.");
    RequirePlayable(profile, mode, fixture, opponent, difficulty);

    MatchSessionData session;
    session.TeamForm = CareerCatalog::TeamForm(profile);
    session.Id = base::NewIdentifier();
    // These four fields come before IsDrawn and SetStrengths, which read them from the session and
    // not from the arguments.
    session.Mode = mode;
    session.OpponentId = opponent;
    session.Difficulty = difficulty;
    session.Seed = seed;
    if (mode == AppMatchMode::Career) session.FixtureId = fixture;
    if (IsDrawn(profile.QuickMatchDraw, session)) session.QuickMatchDrawId = profile.QuickMatchDraw.Id;
    // A tutorial keeps the session's default training, card levels and rival skills, so career
    // progress does not tilt it.
    if (mode != AppMatchMode::Tutorial) SetStrengths(session, profile);
    session.RookieHelp = RookieHelp::For(profile, mode, false);
    session.WomensTeams = profile.WomensTeams;
    TimingLevels::Start(session, profile, mode, fixture, CareerCatalog::GameSpeed(profile, mode, fixture));
    return session;
}

// Leaves a pending result alone. Calling it without an open match does no harm.
void ProfileLifecycle::AbandonMatch(ProfileData& profile) {
    profile.HasCheckpoint = false;
    profile.CheckpointJson.clear();
    profile.CheckpointRallyId = 0;
    profile.ActiveSession = {};
}

void ProfileLifecycle::AbandonMatchForgettingProgress(ProfileData& profile) {
    // Must run before AbandonMatch, which replaces the session that holds this list. A hint
    // missing from SeenHints is passed over.
    for (const std::string& hint : profile.ActiveSession.HintsShown) {
        const auto seen = std::find(profile.SeenHints.begin(), profile.SeenHints.end(), hint);
        if (seen != profile.SeenHints.end()) profile.SeenHints.erase(seen);
    }
    AbandonMatch(profile);
}

// Lowers the flag only; the PendingResult record stays in the profile, which is why RetireLessons
// looks at the record and not at the flag.
void ProfileLifecycle::AcknowledgeResult(ProfileData& profile) { profile.HasPendingResult = false; }

void ProfileLifecycle::RetireLessons(ProfileData& profile) {
    // Version 2, set at the end, makes this a one-time step, so tutorials started later are not
    // thrown away on the next load.
    if (profile.TutorialVersion > 1) return;
    const MatchSessionData& session = profile.ActiveSession;
    // The session is a reference into the profile and is blank after AbandonMatch, so it must not
    // be read past this point.
    if (session.Mode == AppMatchMode::Tutorial || session.Mode == AppMatchMode::Practice || !session.LessonId.empty())
        AbandonMatch(profile);
    // Also one that was seen: it is still stored, and no valid profile holds it.
    if (profile.PendingResult.Mode == AppMatchMode::Practice) {
        profile.HasPendingResult = false;
        profile.PendingResult = {};
    }
    profile.TutorialVersion = 2;
}

// Throws before the first change when unconfirmed. Fields not named here, such as SeenHints and
// TutorialVersion, survive the reset.
void ProfileLifecycle::ResetCareer(ProfileData& profile, bool confirmed) {
    if (!confirmed) throw InvalidOperationError("Career reset requires confirmation.");
    AbandonMatch(profile);
    profile.CareerWins = profile.ExhibitionWins = profile.CompletedMatches = 0;
    profile.Credits = profile.CompletedRewardMatches = 0;
    profile.Training = {};
    profile.ClearedFixtureIds.clear();
    profile.EarnedTrophyIds.clear();
    profile.CareerRuns = 0;
    profile.LeagueTitles.clear();
    profile.RivalsMet.clear();

    profile.QuickMatchDraw = {};
    std::string& difficultyId = profile.Preferences.QuickMatchDifficultyId;
    const auto difficulty = base::FromName<MatchDifficulty>(difficultyId);
    // Has to follow the clearing of fixtures and trophies, which DifficultyUnlocked reads. With
    // both empty, Challenging is locked again and the preference falls back to Standard; a name
    // that matches no difficulty is left as it is.
    if (difficulty && !CareerCatalog::DifficultyUnlocked(profile, *difficulty))
        difficultyId = base::NameOf(MatchDifficulty::Standard);
    profile.ProcessedSessionIds.clear();

    // Starts from the kits of a blank profile and adds the lasting ones, without duplicates. The
    // old list is read in full before it is replaced.
    std::vector<std::string> kits = ProfileData().OwnedKitIds;
    for (const std::string& kitId : profile.OwnedKitIds)
        if (OutlastsCareer(kitId)) base::AddOnce(kits, kitId);
    profile.OwnedKitIds = std::move(kits);
    profile.EarnedBadgeIds.clear();
    // Even a kit that was kept is taken off, so the equipped id cannot point at one that was just
    // dropped.
    profile.EquippedBadgeId = profile.EquippedKitId = KitCatalog::DefaultId;

    profile.HasPendingResult = false;
    profile.PendingResult = {};
    profile.RewardClaims.clear();
    profile.Cards.clear();
    profile.Bags.clear();
    profile.BagsGranted = profile.SlotBagsGranted = profile.WinBagsGranted = 0;
    profile.MatchesTowardPracticeBag = profile.KingBagsOwed = 0;
}

} // namespace app
