/*
 * Continues a match from the point start stored in the profile. RestorePoint parses the
 * checkpoint, builds the configuration that the session would get now, has Refresh bring the saved
 * tuning up to it, and restores the simulation. SameMatch then checks that both still describe one
 * match. A standard exception on the way becomes a log line and a message to the player; nothing
 * here removes the checkpoint.
 */
#include <tuple>

#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerRestart.h"
#include "app/profile/matches/AppMatchConfigFactory.h"
#include "app/profile/matches/PhonePlay.h"
#include "app/profile/matches/TimingLevels.h"
#include "base/RecordJson.h"
#include "engine/core/Log.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/match/session/MatchSessionController.h"
#include "presentation/text/Loc.h"

namespace presentation {

using gameplay::MatchConfig;

namespace {

/// Plays the saved match by the present rules for phones.
void Refresh(gameplay::MatchConfigurationCheckpoint& saved, const MatchConfig& expected,
             const app::ProfileData& profile) {
    using namespace app::PhonePlay;
    gameplay::GameplayTuning& tuning = saved.Tuning;
    tuning.UserServeWhistleAtSpot = tuning.UserServeWaits = tuning.UserPowerMisses = true;
    tuning.UserPowerOutAbove = 1.0f;
    tuning.UserMiddlePowerSlack = 0.12f;
    // Each function edits the tuning in place, in this order and after the fields above, so a
    // later one wins where two touch the same value.
    for (const auto apply :
         {ApplyEasySwipes, ApplyServeLook, ApplyServeMovement, ApplyServeRisk, ApplyFloatServe, ApplySpikeRisk,
          ApplyStablePlaces, ApplyFastSets, ApplyFloorRoom, ApplyBlockSpacing, ApplyBlockOuts, ApplyLivePace,
          ApplyBlockDuel, ApplyDefenceReview, ApplyNoInputNoTouch, ApplyNoIdlePause})
        apply(tuning);

    const app::MatchSessionData& session = profile.ActiveSession;
    const auto level = app::TimingLevels::Of(session);
    app::TimingLevels::ApplyReactionBudgetsGiven(tuning, level, session.ReactionShare,
                                                 app::CareerRestart::GiveBack(session.PlayerLevels));
    // Taken from the fresh configuration, while the other parts of the saved team profile are left
    // alone here.
    saved.UserTeamProfile.DigReflexReach = expected.UserTeamProfile.DigReflexReach;
    // Without a timing level the saved speed stays as it was.
    if (level)
        saved.GameSpeed =
            app::TimingLevels::Pace(*level, app::CareerCatalog::GameSpeed(profile, session.Mode, session.FixtureId));
}

// Compares what makes it the same match: seed, opponent, scoring, sides and skills. Tuning and
// speed are left out, since Refresh has changed them on purpose. A save played to 15 points
// against an expected 25 gives different tuples and is refused.
bool SameMatch(const MatchConfig& saved, const MatchConfig& expected) {
    const auto rules = [](const MatchConfig& c) {
        return std::tuple(c.Seed, c.OpponentProfile.Id, c.Scoring.TargetPoints(), c.Scoring.WinBy(),
                          c.Scoring.HardCap(), c.UserTeam, c.FirstServer, c.RelaxedTiming, c.UserSkills.ToArray(),
                          c.OpponentSkills.ToArray());
    };
    // Autopilot and manual reception are demanded of the saved side alone, whatever the expected
    // one says.
    return rules(saved) == rules(expected) && saved.UserTraining == expected.UserTraining && !saved.UserTeamAutopilot &&
           saved.ManualReception;
}

} // namespace

void MatchSessionController::ResumeCheckpoint() {
    if (!Idle()) return;
    if (Profile().HasPendingResult) return Navigate(app::AppDestination::Results);
    if (!Profile().HasCheckpoint) return;
    try {
        // A copy of its own, so that session and checkpoint stay consistent while Attach works.
        const app::ProfileData profile = _repository->Current();
        Attach(profile.ActiveSession, RestorePoint(profile), true);
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string("Saved point refused: ") + error.what());
        Fail(Loc::T("feedback.point-not-resumable"));
    }
}

MatchRunner::Match MatchSessionController::RestorePoint(const app::ProfileData& profile) {
    auto point = base::FromJson<gameplay::PointStartCheckpoint>(profile.CheckpointJson);
    const MatchConfig expected = app::AppMatchConfigFactory::Create(profile.ActiveSession, point.Config.MatchId);
    // Must come before RestorePointStart, which builds the simulation from this configuration.
    Refresh(point.Config, expected, profile);
    auto match = gameplay::MatchSimulation::RestorePointStart(point);
    // The rally number is stored twice, inside the JSON and beside it. A point of rally 12 next to
    // a CheckpointRallyId of 11 is therefore refused.
    if (point.RallyId != profile.CheckpointRallyId || !SameMatch(match->Config(), expected))
        throw base::InvalidOperationError("Saved point does not match the saved session.");
    return match;
}

} // namespace presentation
