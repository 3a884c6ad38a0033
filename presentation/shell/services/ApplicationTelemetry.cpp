/*
 * Turns changes in the session and the profile into telemetry records. Observe runs on each change
 * of the session: it first lets Committed compare the newest profile with _previous, then follows
 * the match and the screens. Committed also runs by itself when the profile is committed. _match
 * keeps a copy of the session being played, so that a result or an interruption can still be
 * described once the profile has let it go. Sample feeds the clock that gives a finished match its
 * seconds.
 */
#include "presentation/shell/services/ApplicationTelemetry.h"

#include <optional>
#include <utility>

#include "engine/core/Time.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/rules/ControlStyles.h"
#include "presentation/match/session/MatchSessionController.h"
#include "presentation/services/telemetry/TelemetryPayload.h"
#include "presentation/training/directors/TrainingDirector.h"

namespace presentation {

using app::AppDestination;
using app::ProfileData;
using app::TimingLevels;

// What is already there at the start counts too: a migration and a waiting checkpoint are recorded
// here. The current screen becomes _destination at once, so the first Observe sees no change of
// screen.
ApplicationTelemetry::ApplicationTelemetry(MatchSessionController& session, TrainingDirector& training,
                                           IApplicationTelemetrySink& sink)
    : _session(session), _sink(sink), _previous(session.Repository()->Snapshot()), _destination(session.Destination()) {
    _following.push_back(session.Changed.Add([this] { Observe(); }));
    _following.push_back(session.ProfileCommitted.Add([this] { Committed(); }));
    _following.push_back(training.MomentFinished.Add([this](std::string_view hint) {
        _sink.Record(
            {.Event = Event::TrainingMomentShown, .Mode = app::AppMatchMode::Tutorial, .Moment = std::string(hint)});
    }));
    if (session.LoadStatus() == app::ProfileLoadStatus::Migrated) _sink.Record({.Event = Event::Migration});
    OfferCheckpoint(*_previous);
    Describe(*_previous);
    Observe();
}

void ApplicationTelemetry::Sample(double now, bool isForeground) {
    const MatchRunner* runner = _session.Runner();
    // Time counts as played only when all of these hold; a pause, a blocked runner or one not yet
    // ready to be seen stops it.
    const bool isPlaying = isForeground && runner && runner->PresentationReady() && !runner->AdvanceBlocked &&
                           !_session.Paused() && runner->Simulation() && !runner->Simulation()->Clock().IsPaused();
    _clock.Sample(now, isPlaying);
}

void ApplicationTelemetry::Backgrounded() {
    if (_session.Runner() && _match && !_session.Practice()) RecordInterruption(Interruption::Backgrounded);
}

// ---- What the session shows

void ApplicationTelemetry::Observe() {
    // Committed must come first: it records a result while _match and its clock still belong to
    // that match, which BeginMatch and EndMatch replace or clear.
    Committed();
    // Only the turn to a blocked save is told: three notices in a row with saving blocked give one
    // record.
    const bool hadFailed = std::exchange(_hasSaveFailed, _session.SaveBlocked());
    if (_hasSaveFailed && !hadFailed) _sink.Record({.Event = Event::SaveFailed});

    const Profile now = _session.Repository()->Snapshot();
    FollowMatch(*now);
    FollowScreens(*now);
}

void ApplicationTelemetry::FollowMatch(const ProfileData& now) {
    // Once its result is saved, a match that is still on the screen has no session any more.
    const std::string& id = now.ActiveSession.Id;
    // The id tells a new match from the one already followed, so repeated notices begin it once.
    if (_session.Runner() && !id.empty() && !(_match && _match->Id == id)) BeginMatch(now);

    const bool wasPaused = std::exchange(_wasPaused, _session.Paused());
    if (_wasPaused && !wasPaused && !_session.Practice()) RecordInterruption(Interruption::Paused);

    if (!_session.Runner() && _match) EndMatch(now);
}

void ApplicationTelemetry::BeginMatch(const ProfileData& now) {
    _match = now.ActiveSession;
    // A fresh clock, or the seconds of the match before would be added to this one.
    _clock = {};
    TelemetryRecord started = OfMatch(Event::MatchStarted);
    started.Controls = ControlStyles::Of(now.Preferences);
    started.Details = TelemetryPayload::Progress(now, _match->Mode, _match->FixtureId, nullptr);
    _sink.Record(started);
    // A resumed match is known by the id that was offered, which is then cleared so that it counts
    // once.
    if (_offeredCheckpoint != _match->Id) return;
    _offeredCheckpoint.clear();
    _sink.Record({.Event = Event::CheckpointResumed});
}

void ApplicationTelemetry::EndMatch(const ProfileData& now) {
    // Left means that the match ended without its own result: a pending result of session a does
    // not cover session b. This comes before the reset, because the record reads _match.
    if (!now.HasPendingResult || now.PendingResult.SessionId != _match->Id) RecordInterruption(Interruption::Left);
    _match.reset();
    OfferCheckpoint(now);
}

void ApplicationTelemetry::OfferCheckpoint(const ProfileData& now) {
    if (!now.HasCheckpoint) return;
    _offeredCheckpoint = now.ActiveSession.Id;
    _sink.Record({.Event = Event::CheckpointOffered});
}

void ApplicationTelemetry::FollowScreens(const ProfileData& now) {
    const AppDestination before = std::exchange(_destination, _session.Destination());
    // Tested before the check for a change of screen, since the result may arrive when Results is
    // already open. _viewedResult keeps notices about the same session to one record.
    if (_destination == AppDestination::Results && now.HasPendingResult &&
        now.PendingResult.SessionId != _viewedResult) {
        _viewedResult = now.PendingResult.SessionId;
        _sink.Record({.Event = Event::ResultViewed, .Mode = now.PendingResult.Mode});
    }
    if (before == _destination) return;
    if (_destination == AppDestination::Store) _sink.Record({.Event = Event::StoreViewed, .Value = now.Gems});
    if (before == AppDestination::Results)
        _sink.Record({.Event = Event::ResultContinued, .Value = static_cast<std::int64_t>(_destination)});
}

TelemetryRecord ApplicationTelemetry::OfMatch(ApplicationEvent event) const {
    TelemetryRecord record{.Event = event};
    if (!_match) return record;
    record.Mode = _match->Mode;
    record.Difficulty = _match->Difficulty;
    record.Fixture = _match->FixtureId;
    record.Opponent = _match->OpponentId;
    record.Level = TimingLevels::Of(*_match);
    return record;
}

void ApplicationTelemetry::RecordInterruption(Interruption reason) {
    TelemetryRecord interrupted = OfMatch(Event::MatchInterrupted);
    interrupted.Value = static_cast<std::int64_t>(reason);
    // The preferences and progress come from _previous, the profile last compared.
    interrupted.Controls = ControlStyles::Of(_previous->Preferences);
    if (_match) interrupted.Details = TelemetryPayload::Progress(*_previous, _match->Mode, _match->FixtureId, nullptr);
    _sink.Record(interrupted);
}

// ---- What the profile holds

void ApplicationTelemetry::Committed() {
    const Profile now = _session.Repository()->Snapshot();
    // Observe and a commit can both bring the same snapshot; the second ends here.
    if (now == _previous) return;
    // Results go before training, which may clear _match, whose level the result needs.
    CompareResults(*now);
    Describe(*now);
    CompareChoices(*now);
    CompareProgress(*now);
    CompareTraining(*now);
    // The checkpoint went without a result and without a running match, so it was neither finished
    // nor resumed.
    if (_previous->HasCheckpoint && !now->HasCheckpoint && !now->HasPendingResult && !_session.Runner())
        _sink.Record({.Event = Event::CheckpointDiscarded});
    // Last, since the comparisons above read the older profile.
    _previous = now;
}

void ApplicationTelemetry::CompareResults(const ProfileData& now) {
    const app::MatchResultData& result = now.PendingResult;
    if (!now.HasPendingResult ||
        (_previous->HasPendingResult && _previous->PendingResult.SessionId == result.SessionId))
        return;
    Sample(engine::Time::Real(), false);
    // Progress comes from _previous, so it tells the career before this result, which is passed in
    // beside it. The level is that of the match played, or the chosen one when no match is
    // followed.
    _sink.Record({.Event = Event::MatchCompleted,
                  .Value = result.Won(),
                  .Mode = result.Mode,
                  .Difficulty = result.HasDifficulty ? std::optional(result.Difficulty) : std::nullopt,
                  .Fixture = result.FixtureId,
                  .Opponent = result.OpponentId,
                  .Seconds = _clock.Seconds(),
                  .Receptions = result.SuccessfulReceptions,
                  .Attempts = result.ReceptionAttempts,
                  .Missed = result.MissedTapReceptions,
                  .Level = _match ? TimingLevels::Of(*_match) : TimingLevels::Chosen(now.Preferences),
                  .Controls = ControlStyles::Of(now.Preferences),
                  .Details = TelemetryPayload::Progress(*_previous, result.Mode, result.FixtureId, &result)});
    if (result.FirstClearCredits > 0) _sink.Record({.Event = Event::FirstClear, .Fixture = result.FixtureId});
}

void ApplicationTelemetry::CompareChoices(const ProfileData& now) {
    const bool isFirstRun = now.FirstRunComplete && !_previous->FirstRunComplete;
    const AnalyticsService::Parameters source = {
        {"choice_source",
         std::string(TelemetryPayload::ChoiceSource(isFirstRun, _session.WarmUp(), _session.Runner() != nullptr))}};
    // The end of the first run records level and controls even if they are unchanged; after that
    // only a change counts. An empty level is not told.
    const auto level = TimingLevels::Chosen(now.Preferences);
    if (level && (isFirstRun || level != TimingLevels::Chosen(_previous->Preferences)))
        _sink.Record({.Event = Event::DifficultyChosen, .Level = level, .Details = source});
    const std::int32_t style = ControlStyles::Of(now.Preferences);
    if (isFirstRun || style != ControlStyles::Of(_previous->Preferences))
        _sink.Record({.Event = Event::ControlsChosen, .Controls = style, .Details = source});
}

void ApplicationTelemetry::CompareProgress(const ProfileData& now) {
    // Only growth is looked at, not its size: from 3 trophies to 5 gives one record.
    if (now.EarnedTrophyIds.size() > _previous->EarnedTrophyIds.size())
        _sink.Record({.Event = Event::ChapterCompleted});
    if (now.OwnedKitIds.size() > _previous->OwnedKitIds.size()) _sink.Record({.Event = Event::CosmeticEarned});
    if (now.EquippedKitId != _previous->EquippedKitId) _sink.Record({.Event = Event::CosmeticEquipped});
}

void ApplicationTelemetry::CompareTraining(const ProfileData& now) {
    using enum app::TrainingTrack;
    // One record for each track that rose, however many levels: from 1 to 3 is still one, with the
    // track as its Value.
    for (const app::TrainingTrack track : {Reception, Precision, Coordination})
        if (now.Training.Level(track) > _previous->Training.Level(track))
            _sink.Record({.Event = Event::TrainingPurchased, .Value = static_cast<std::int64_t>(track)});

    // The count and the flag can change in one save, and that makes a single record.
    const bool hasSkipped =
        now.TrainingSkipCount > _previous->TrainingSkipCount || (now.TutorialSkipped && !_previous->TutorialSkipped);
    if (!hasSkipped) return;
    _sink.Record({.Event = Event::TrainingSkipped, .Mode = app::AppMatchMode::Tutorial});
    // It is not left without a result on top of that.
    if (_match && _match->Mode == app::AppMatchMode::Tutorial) _match.reset();
}

void ApplicationTelemetry::Describe(const ProfileData& profile) {
    auto properties = TelemetryPayload::UserProperties(profile);
    // The sink hears of the properties only when they differ from the last ones told.
    if (properties == _described) return;
    _described = std::move(properties);
    _sink.Describe(_described);
}

} // namespace presentation
