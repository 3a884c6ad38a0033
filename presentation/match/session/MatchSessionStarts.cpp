/*
 * Starts matches of the different kinds and lets the player skip training. Career, exhibition,
 * tutorial and the prepared quick match meet in StartSession, which builds session and simulation,
 * saves them with the first point, and attaches the match once that is written. The warm-up goes
 * to Attach directly and saves nothing here. A quick match takes two steps: the draw is saved
 * first and started by a later call.
 */
#include <utility>

#include "app/profile/ProfileLifecycle.h"
#include "app/profile/TrainingSkips.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/matches/AppMatchConfigFactory.h"
#include "app/profile/matches/QuickMatchRules.h"
#include "base/Clock.h"
#include "base/RecordJson.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/match/session/MatchSessionController.h"
#include "presentation/text/Loc.h"
#include "presentation/training/rules/MatchHints.h"
#include "presentation/training/rules/WarmUpCoach.h"

namespace presentation {

using app::AppDestination;
using app::AppMatchMode;
using app::MatchDifficulty;
using app::ProfileData;

bool MatchSessionController::CanStart() const {
    // A start overwrites the active session and its checkpoint, so an open match or an unseen
    // result has to be dealt with first.
    return Idle() && !Profile().HasPendingResult && !Profile().HasCheckpoint;
}

void MatchSessionController::StartSession(AppMatchMode mode, const std::string& fixture, const std::string& opponent,
                                          MatchDifficulty difficulty, std::optional<std::int64_t> seed) {
    if (!CanStart()) return;
    try {
        const app::MatchSessionData session = app::ProfileLifecycle::CreateSession(
            Profile(), mode, fixture, opponent, difficulty, seed ? *seed : base::Clock::Current().UtcTicks());
        // Shared with the continuation, which may have to wait for a retry.
        const auto match = std::make_shared<MatchRunner::Match>(
            std::make_unique<gameplay::MatchSimulation>(app::AppMatchConfigFactory::Create(session, 1)));
        // Relies on a new simulation having its first point start ready.
        const gameplay::PointStartCheckpoint& point = *(*match)->LatestPointStartCheckpoint();
        // Attach moves the simulation out of the shared holder, so the continuation is good for
        // one run.
        Save(
            [&](ProfileData& profile) {
                // Session and point go in with one change, because RestorePoint later refuses a
                // point that does not fit the session.
                profile.ActiveSession = session;
                StorePoint(profile, point.RallyId, base::ToJson(point));
            },
            [this, session, match] { Attach(session, std::move(*match), false); });
    } catch (const std::exception& error) {
        Fail(error.what());
    }
}

void MatchSessionController::StartCareer(std::string_view fixtureId) {
    if (!CanStart()) return;
    // An unknown fixture ends with a message before anything is created or saved.
    const app::CareerFixture* fixture = app::CareerCatalog::Find(fixtureId);
    if (!fixture) return Fail(Loc::T("feedback.fixture-unavailable"));
    StartSession(AppMatchMode::Career, fixture->Id, fixture->OpponentId, fixture->Difficulty);
}

void MatchSessionController::StartExhibition(const std::string& opponent, MatchDifficulty difficulty) {
    StartSession(AppMatchMode::Exhibition, {}, opponent, difficulty);
}

void MatchSessionController::StartTraining() {
    if (Idle() && Profile().HasCheckpoint) {
        // Navigate clears the error, so Fail has to come second for the message to last.
        Navigate(AppDestination::Resume);
        return Fail(Loc::T("feedback.resume-first"));
    }
    StartSession(AppMatchMode::Tutorial, {}, "local_club", MatchDifficulty::Introductory);
}

void MatchSessionController::PrepareQuickMatch(Ready onReady) {
    if (!CanStart()) return;
    // Read once outside the mutation, so the draw depends on the moment of the request and not on
    // when it is applied.
    const std::int64_t seed = base::Clock::Current().UtcTicks();
    Save([seed](ProfileData& profile) { app::QuickMatchRules::Redraw(profile, seed); },
         [onReady = std::move(onReady)] {
             if (onReady) onReady(true);
         });
}

void MatchSessionController::StartPreparedQuickMatch() {
    if (!CanStart()) return;
    // A copy, since StartSession changes the profile while these values are in use. An empty Id
    // means that nothing has been drawn.
    const app::QuickMatchDrawData draw = Profile().QuickMatchDraw;
    if (!draw.Id.empty()) StartSession(AppMatchMode::Exhibition, {}, draw.OpponentId, draw.Difficulty, draw.Seed);
}

void MatchSessionController::NextQuickMatch(Ready onReady) {
    if (!Idle() || !Profile().HasPendingResult) return;
    // The draw waits for the acknowledgement to be written, because PrepareQuickMatch refuses
    // while a result is pending.
    AcknowledgeResult(AppDestination::Home,
                      [this, onReady = std::move(onReady)] { PrepareQuickMatch(std::move(onReady)); });
}

bool MatchSessionController::StartWarmUp() {
    if (!CanStart()) return false;
    try {
        const app::MatchSessionData session = WarmUpCoach::Session(Profile(), base::Clock::Current().UtcTicks());
        auto match = std::make_unique<gameplay::MatchSimulation>(WarmUpCoach::Config(session));
        // Set before Attach, so that an event arriving meanwhile is already treated as a warm-up's
        // and leads to no result. The catch below takes it back.
        _warmUp = true;
        Attach(session, std::move(match), false);
        return _runner;
    } catch (const std::exception& error) {
        _warmUp = false;
        Fail(error.what());
        return false;
    }
}

void MatchSessionController::SkipTraining() {
    if (!_ready || SaveBlocked() || HasResult()) return;
    // Without a running tutorial the id stays empty, and the profile's active session is not
    // abandoned below.
    const bool tutorial = !_warmUp && _runner && _session.Mode == AppMatchMode::Tutorial;
    const std::string id = tutorial ? _session.Id : std::string();
    Save(
        [&id](ProfileData& profile) {
            app::TrainingSkips::Record(profile);
            MarkMovesKnown(profile, MatchHints::All);
            // The session in the profile has to be the one on court; another saved match is left
            // alone.
            if (!id.empty() && id == profile.ActiveSession.Id) app::ProfileLifecycle::AbandonMatch(profile);
        },
        [this, leave = tutorial || _warmUp] {
            // The flag was worked out when the lambda was made, so a save that waits for a retry
            // still acts on the match the player wanted to leave.
            if (leave) DisposeRunner();
            _destination = AppDestination::Home;
            Changed.Raise();
        });
}

void MatchSessionController::MarkMovesKnown(ProfileData& profile, std::span<const std::string_view> moves) {
    // One name is added per pass until the hint no longer wants to be shown. If a hint needed two
    // entries and had one, a single entry would be added; a known hint gets none. The loop relies
    // on added entries making ShouldShow false in the end.
    for (const std::string_view move : moves)
        while (MatchHints::ShouldShow(profile, move)) profile.SeenHints.emplace_back(move);
}

} // namespace presentation
