/*
 * Tests the rules for starting, abandoning and resetting matches on a profile held in memory;
 * nothing is saved here. Each test fills a ProfileData by hand or through the played helpers,
 * hands it to a static function of ProfileLifecycle, and compares the session that comes back or
 * the profile that is left. CreateSession leaves the profile as it is, so several matches can be
 * asked for in a row, while abandoning, resetting and retiring lessons change it in place.
 */
#include "app/economy/PlayerCards.h"
#include "app/profile/matches/DailyMatch.h"
#include "base/Errors.h"
#include "gameplay/core/TeamSkills.h"
#include "presentation/text/Loc.h"
#include "tests/ErrorOf.h"
#include "tests/app/profile/PlayedMatches.h"

namespace {

using app::AppMatchMode;
using app::MatchDifficulty;
using app::MatchSessionData;
using app::ProfileData;
using app::ProfileLifecycle;
using namespace played;

// Gives the message with which CreateSession refuses a match, or an empty text if it creates one;
// the session itself is thrown away.
std::string Refusal(const ProfileData& profile, AppMatchMode mode, const std::string& fixture,
                    const std::string& opponent, MatchDifficulty difficulty, std::int64_t seed = 1,
                    const std::string& day = {}) {
    return ErrorOf<base::InvalidOperationError>(
        [&] { ProfileLifecycle::CreateSession(profile, mode, fixture, opponent, difficulty, seed, day); });
}

TEST(ProfileLifecycle, StartsOnlyWhatCanBePlayed) {
    using enum AppMatchMode;
    using enum MatchDifficulty;
    const ProfileData profile;
    const std::string career = "Career fixture configuration is unavailable.",
                      exhibition = "Exhibition configuration is not unlocked.",
                      tutorial = "The training match is played against the practice club at the introductory level.",
                      unknown = "Unknown match configuration.";
    // Fixture, rival and difficulty must fit together: changing just the difficulty or just the
    // rival of the accepted first row is enough for a refusal. The two cast values must get the
    // unknown-configuration message instead of passing for a known mode or difficulty.
    const struct {
        AppMatchMode Mode;
        const char *Fixture, *Opponent;
        MatchDifficulty Difficulty;
        std::string Refusal;
    } cases[] = {
        {Career, "local-01", "river_hawks", Introductory, ""},
        {Career, "local-01", "river_hawks", Standard, career},
        {Career, "local-01", "thunder", Introductory, career},
        {Career, "local-02", "heavy_hitters", Introductory, career},
        {Tutorial, "", "local_club", Introductory, ""},
        {Tutorial, "", "local_club", Standard, tutorial},
        {Exhibition, "", "local_club", Standard, ""},
        {Exhibition, "", "local_club", Challenging, exhibition},
        {Exhibition, "", "thunder", Standard, exhibition},
        {Practice, "", "local_club", Introductory, "Practice drills were retired with the lessons (D-071)."},
        {static_cast<AppMatchMode>(4), "", "local_club", Introductory, unknown},
        {Exhibition, "", "local_club", static_cast<MatchDifficulty>(3), unknown},
    };
    for (const auto& row : cases)
        EXPECT_EQ(Refusal(profile, row.Mode, row.Fixture, row.Opponent, row.Difficulty), row.Refusal) << row.Opponent;

    // Pointers to members let one loop set either flag. Practice without a rival could not be
    // played anyway, so the message shows that a saved match or a pending result is looked at
    // before the configuration.
    for (bool ProfileData::*open : {&ProfileData::HasCheckpoint, &ProfileData::HasPendingResult}) {
        ProfileData busy;
        busy.*open = true;
        EXPECT_EQ(Refusal(busy, Practice, "", "", Standard), presentation::Loc::T("error.saved-match-first"));
    }
}

TEST(ProfileLifecycle, ASessionRemembersTheClubAsItIs) {
    ProfileData profile = BeforeTheFinal(0, 1);
    // The levels come back in the session: tactics 3 as TeamForm 3, and player-1 at 9 as
    // PlayerLevels[1]. Precision stands at 2 both as a card and in Training.
    profile.Cards = {{"tactics", 3, 0}, {"player-1", 9, 0}, {"precision", 2, 0}};
    profile.Training.Precision = 2;
    profile.WomensTeams = true;
    const MatchSessionData career = CareerSession(profile, FinalOf(0));
    EXPECT_EQ(career.TeamForm, 3);
    EXPECT_EQ(career.Training.Precision, 2);
    EXPECT_EQ(career.PlayerLevels[1], 9);
    EXPECT_FALSE(career.SkillLevels.empty());
    EXPECT_EQ(career.ReactionShare, 0.75f);
    EXPECT_EQ(career.RookieHelp, 3);
    EXPECT_TRUE(career.WomensTeams);
    // The expected levels are taken from the catalog, so a new balance of the rivals does not
    // break this test.
    EXPECT_EQ(career.OpponentSkillLevels,
              app::PlayerCards::Saved(app::CareerCatalog::OpponentSkills(career.OpponentId, 0, 2).ToArray()));

    // The same strong club gets none of its strength in the tutorial: default training, no levels
    // on either side and the full reaction share.
    const MatchSessionData tutorial = ProfileLifecycle::CreateSession(profile, AppMatchMode::Tutorial, {}, "local_club",
                                                                      MatchDifficulty::Introductory, 1);
    EXPECT_EQ(tutorial.Training, app::TrainingLevels());
    EXPECT_TRUE(tutorial.PlayerLevels.empty() && tutorial.OpponentSkillLevels.empty());
    EXPECT_EQ(tutorial.ReactionShare, 1.0f);
}

TEST(ProfileLifecycle, AQuickMatchIsTheDrawnOne) {
    ProfileData profile;
    const MatchSessionData quick = QuickSession(profile);
    EXPECT_EQ(quick.QuickMatchDrawId, profile.QuickMatchDraw.Id);
    // Rival and difficulty are those of the draw and only the seed is one higher. The match may
    // still be played, but it must not pass for the drawn one.
    const MatchSessionData other = ProfileLifecycle::CreateSession(profile, AppMatchMode::Exhibition, {},
                                                                   quick.OpponentId, quick.Difficulty, quick.Seed + 1);
    EXPECT_EQ(other.QuickMatchDrawId, "");
}

TEST(ProfileLifecycle, TheDailyMatchIsTheSameForEverybody) {
    using enum MatchDifficulty;
    ProfileData profile;
    profile.CareerRuns = 3;
    const std::string rival = app::DailyMatch::RivalFor(Day);
    const std::int64_t seed = app::DailyMatch::SeedFor(Day);
    // The draw shares seed and difficulty with the daily match, which must carry its day and not
    // the id of the draw.
    profile.QuickMatchDraw = {"draw", "local_club", seed, Introductory};
    const MatchSessionData daily =
        ProfileLifecycle::CreateSession(profile, AppMatchMode::Exhibition, {}, rival, Introductory, seed, Day);
    EXPECT_EQ(daily.OpponentId, rival);
    EXPECT_EQ(daily.DailyDay, Day);
    EXPECT_EQ(daily.QuickMatchDrawId, "");
    EXPECT_EQ(daily.RookieHelp, 0);
    EXPECT_EQ(daily.ReactionShare, 1.0f);

    const std::string wrong = "Daily match configuration does not match its day.";
    // With a checkpoint in place the order of the checks shows: a seed or difficulty that does not
    // fit the day is reported before the saved match.
    profile.HasCheckpoint = true;
    EXPECT_EQ(Refusal(profile, AppMatchMode::Exhibition, "", rival, Introductory, seed + 1, Day), wrong);
    EXPECT_EQ(Refusal(profile, AppMatchMode::Exhibition, "", rival, Standard, seed, Day), wrong);
    EXPECT_EQ(Refusal(profile, AppMatchMode::Exhibition, "", rival, Introductory, seed, Day),
              presentation::Loc::T("error.saved-match-first"));
    // The checkpoint is still set, so this message shows that a day already played is reported
    // before a saved match.
    profile.DailyMatchLocalDay = Day;
    EXPECT_EQ(Refusal(profile, AppMatchMode::Exhibition, "", rival, Introductory, seed, Day),
              presentation::Loc::T("error.daily-played"));
}

TEST(ProfileLifecycle, AnAbandonedMatchShowsItsHintsAgain) {
    ProfileData profile;
    profile.ActiveSession = CareerSession(profile, "local-01");
    profile.ActiveSession.HintsShown = {"tap", "swipe"};
    profile.SeenHints = {"aim", "tap"};
    profile.HasCheckpoint = true;
    profile.CheckpointJson = "{}";
    // Hints shown in the abandoned match leave SeenHints: "tap" goes, "aim" was seen elsewhere and
    // stays, and "swipe" was not in the list to begin with. HintsShown has to be read before the
    // session is emptied.
    ProfileLifecycle::AbandonMatchForgettingProgress(profile);
    EXPECT_EQ(profile.SeenHints, (std::vector<std::string>{"aim"}));
    EXPECT_EQ(profile.ActiveSession, MatchSessionData());
    EXPECT_FALSE(profile.HasCheckpoint);
}

TEST(ProfileLifecycle, AResetCareerKeepsWhatWasBought) {
    ProfileData profile = BeforeTheFinal(2, 1);
    Career(profile, FinalOf(2));
    // Bought kits outlive the reset, while "no-kit" is dropped. The equipped "champion" is not
    // among the kits that are left, so the club wears "harbor" again.
    profile.OwnedKitIds.insert(profile.OwnedKitIds.end(), {"retro-hoops", "shutout", "no-kit"});
    profile.EquippedKitId = "champion";
    profile.Gems = 70;
    profile.Preferences.QuickMatchDifficultyId = "Challenging";
    // Without the confirming flag the reset throws and must leave the profile untouched, as the
    // run counter shows.
    EXPECT_THROW(ProfileLifecycle::ResetCareer(profile, false), base::InvalidOperationError);
    EXPECT_EQ(profile.CareerRuns, 1);
    ProfileLifecycle::ResetCareer(profile, true);
    EXPECT_EQ(profile.OwnedKitIds, (std::vector<std::string>{"harbor", "away", "retro-hoops", "shutout"}));
    EXPECT_EQ(profile.EquippedKitId, "harbor");
    EXPECT_EQ(profile.Preferences.QuickMatchDifficultyId, "Standard");
    EXPECT_EQ(profile.Gems, 70);
    // One sum stands for four counters: it is zero only if each of them is, as long as none is
    // negative.
    EXPECT_EQ(profile.Credits + profile.CareerRuns + profile.CompletedMatches + profile.BagsGranted, 0);
    EXPECT_TRUE(profile.Bags.empty() && profile.ClearedFixtureIds.empty() && profile.EarnedTrophyIds.empty());
    EXPECT_FALSE(profile.FixtureRecords.empty());
    EXPECT_NO_THROW(profile.Validate());
    // The first fixture must be open again after the reset, although its old records are kept.
    Career(profile, "local-01");
}

TEST(ProfileLifecycle, OldLessonsAreLetGo) {
    ProfileData profile;
    profile.ActiveSession.Id = "session";
    profile.ActiveSession.LessonId = "serve";
    profile.PendingResult.SessionId = "lesson";
    profile.PendingResult.Mode = AppMatchMode::Practice;
    // The first call must change nothing although a lesson is stored, because TutorialVersion is
    // already the present one. Set back to 1, the same profile loses its lesson and its practice
    // result and ends at version 2.
    const ProfileData old = profile;
    ProfileLifecycle::RetireLessons(profile);
    EXPECT_EQ(profile, old) << "nothing to do for a profile of today";
    profile.TutorialVersion = 1;
    ProfileLifecycle::RetireLessons(profile);
    EXPECT_EQ(profile.ActiveSession, MatchSessionData());
    EXPECT_EQ(profile.PendingResult, app::MatchResultData());
    EXPECT_EQ(profile.TutorialVersion, 2);
}

} // namespace
