/*
 * Builds a complete match configuration from a session. Create first rejects a session it cannot
 * use, then fills in the rules and the user's side, and next settles the opponent's profile from
 * the catalogue entry, the daily twist and the rookie help. The rosters follow, because the
 * opponent's is made from that final profile. Timing and the phone presets then shape the tuning,
 * the reaction budgets go on top, and the result is validated before it is returned.
 */
#include "app/profile/matches/AppMatchConfigFactory.h"

#include <algorithm>

#include "app/catalogues/ClubSquad.h"
#include "app/economy/PlayerCards.h"
#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerRestart.h"
#include "app/profile/matches/DailyMatch.h"
#include "app/profile/matches/PhonePlay.h"
#include "app/profile/matches/RookieHelp.h"
#include "app/profile/matches/TimingLevels.h"
#include "base/EnumNames.h"
#include "base/Errors.h"
#include "gameplay/core/DefaultRosters.h"
#include "gameplay/core/MatchConfig.h"
#include "gameplay/core/TeamFormRules.h"

namespace app {

using gameplay::MatchConfig;
using gameplay::ScoringProfile;
using gameplay::TeamSide;
using gameplay::TeamSkillLevels;

namespace {

void CheckSession(const MatchSessionData& session, std::int32_t simulationMatchId) {
    if (simulationMatchId < 1) throw base::ArgumentOutOfRangeError("simulationMatchId");
    if (!base::IsDefined(session.Mode)) throw base::ArgumentOutOfRangeError("Mode");
    if (!base::IsDefined(session.Difficulty)) throw base::ArgumentOutOfRangeError("Difficulty");
    // A lesson id is refused in every mode, not just in Practice.
    if (session.Mode == AppMatchMode::Practice || !session.LessonId.empty())
        throw base::ArgumentError("Lessons and drills were retired with D-071.");
    if (session.RookieHelp < 0 || session.RookieHelp > RookieHelp::Full)
        throw base::ArgumentOutOfRangeError("RookieHelp");
}

TeamSkillLevels SkillsFrom(const std::vector<std::int32_t>& levels) {
    // An empty list stands for no skills and never reaches the constructor that takes levels.
    return levels.empty() ? TeamSkillLevels::None() : TeamSkillLevels(levels);
}

/// After the opponent's profile is final: its roster is made from it.
void SetRosters(MatchConfig& config, const MatchSessionData& session) {
    if (session.WomensTeams) config.UserRoster = ClubSquad::PlayerClub(true);
    // A men's team without names of its own is left unset here; ApplyPhonePlay then fills in the
    // default roster.
    if (session.WomensTeams || ClubSquad::MensNames(session.OpponentId))
        config.OpponentRoster = ClubSquad::Recast(gameplay::DefaultRosters::Opponent(config.OpponentProfile),
                                                  session.OpponentId, session.WomensTeams);
    // Levels go on whichever roster the club has by now, the women's or the default, so this has
    // to follow the choice above.
    if (!session.PlayerLevels.empty())
        config.UserRoster = PlayerCards::Apply(
            config.UserRoster ? *config.UserRoster : gameplay::DefaultRosters::PlayerClub(), session.PlayerLevels);
}

} // namespace

MatchConfig AppMatchConfigFactory::Create(const MatchSessionData& session, std::int32_t simulationMatchId) {
    CheckSession(session, simulationMatchId);
    const bool tutorial = session.Mode == AppMatchMode::Tutorial;
    const auto timing = TimingLevels::Of(session);
    // The tutorial forces its slowdown and relaxed timing only while there is no timing level;
    // with one, the session's own two switches decide.
    const bool helped = tutorial && !timing;

    MatchConfig config;
    config.MatchId = simulationMatchId;
    config.Seed = static_cast<std::uint64_t>(session.Seed);
    config.Scoring = tutorial ? ScoringProfile::Tutorial() : ScoringProfile::QuickMatch();
    config.UserTeamAutopilot = false;
    config.ManualReception = true;
    config.CelebrateBigPoints = true;
    config.ImpactSlowMotionEnabled = true;
    config.FirstServer = tutorial ? TeamSide::Far : TeamSide::Near;
    config.UserTeam = TeamSide::Near;
    config.UserCannotLose = tutorial;
    config.QuickUnlocked = true;
    config.DecisionSlowdownEnabled = session.DecisionSlowdown || helped;
    config.RelaxedTiming = session.RelaxedTiming || helped;
    // A speed out of range falls back to full speed, not to the nearest limit: 0.4 gives 1.0
    // instead of 0.5. NaN fails the comparison and gives 1.0 too.
    config.GameSpeed = session.GameSpeed >= 0.5f && session.GameSpeed <= 1.0f ? session.GameSpeed : 1.0f;
    config.UserTraining = {session.Training.Reception, session.Training.Precision, session.Training.Coordination};
    config.UserTeamForm = std::clamp(session.TeamForm, 0, gameplay::TeamFormRules::MaxForm);
    config.UserSkills = SkillsFrom(session.SkillLevels);
    config.OpponentSkills = SkillsFrom(session.OpponentSkillLevels);
    // A tutorial keeps the rotations that a new MatchConfig starts with.
    if (!tutorial) {
        config.UserStartingRotation = StartingRotation(session.Seed, TeamSide::Near);
        config.OpponentStartingRotation = StartingRotation(session.Seed, TeamSide::Far);
    }

    config.OpponentProfile = CareerCatalog::ConfiguredOpponent(session.OpponentId, session.Difficulty);
    if (!session.DailyDay.empty()) DailyMatch::Apply(config.OpponentProfile, DailyMatch::ModifierFor(session.DailyDay));
    RookieHelp::Apply(config.OpponentProfile, session.RookieHelp);
    SetRosters(config, session);

    TimingLevels::Apply(config.Tuning, timing);
    PhonePlay::ApplyPhonePlay(config);
    // Follows the presets because they write to the same tuning and would otherwise have the last
    // word.
    TimingLevels::ApplyReactionBudgetsGiven(config.Tuning, timing, session.ReactionShare,
                                            CareerRestart::GiveBack(session.PlayerLevels));
    config.Validate();
    return config;
}

std::int32_t AppMatchConfigFactory::StartingRotation(std::int64_t seed, TeamSide side) {
    // Each side adds its own constant, so one seed gives the two teams separate draws. The steps
    // below are the SplitMix64 finalizer, which scatters neighbouring seeds. Unsigned arithmetic
    // may wrap, even for a negative seed, and keeps the remainder within 0 to 5.
    std::uint64_t mixed =
        static_cast<std::uint64_t>(seed) + (side == TeamSide::Near ? 0x9E3779B97F4A7C15u : 0xD1B54A32D192ED03u);
    mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9u;
    mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBu;
    return static_cast<std::int32_t>((mixed ^ (mixed >> 31)) % 6);
}

} // namespace app
