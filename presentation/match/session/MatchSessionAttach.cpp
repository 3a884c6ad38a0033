/*
 * Connects a session to a new runner and parts them again. Attach makes the runner, gives it the
 * names and crests to show, and hands it the simulation through Configure, either at once or in
 * stages. Both ways end in CompleteAttach, which starts listening and pauses or counts down, or in
 * FailAttach, which clears up and reports. Both compare the runner with _runner first, so that a
 * late answer from a replaced runner changes nothing.
 */
#include <utility>

#include "app/catalogues/ClubIdentity.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/profile/AppRouting.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerRestart.h"
#include "engine/core/Log.h"
#include "engine/platform/Application.h"
#include "engine/platform/Resources.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/match/session/MatchSessionController.h"
#include "presentation/text/Loc.h"
#include "presentation/venues/boards/LeagueLooks.h"
#include "presentation/venues/court/ClubLookArt.h"

namespace presentation {

using app::CareerCatalog;
using engine::Color;

namespace {

std::shared_ptr<engine::Texture> UiArt(std::string_view name) {
    return engine::Resources::Load<engine::Texture>("UiArt/" + std::string(name));
}

// An exception can only be looked at by throwing it again. One that is not a std::exception gives
// an empty text.
std::string MessageOf(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        return known.what();
    } catch (...) {
        return {};
    }
}

} // namespace

void MatchSessionController::Attach(const app::MatchSessionData& session, MatchRunner::Match simulation,
                                    bool restored) {
    BeforeMatch.Raise();
    _session = session;
    _restoredMatch = restored;
    _committedPointRally = Profile().CheckpointRallyId;
    _refusedPointRally.reset();
    _summary.emplace(simulation->Config().UserTeam, !restored);
    auto& runner = engine::Node::Create("Application match", &Owner()).Add<MatchRunner>();
    // Set before Configure, because CompleteAttach and FailAttach ignore a runner that is not the
    // current one.
    _runner = runner;
    _stage.Take(MatchStage::Begin);
    try {
        DressHall(runner);
        runner.PauseRequested = [this] { Pause(); };
        runner.Advanced = [this] { AfterAdvance(); };
        _error.clear();
        _destination = app::AppDestination::Match;
        _countdownAfterPreparation = restored;
        // A restored match is paused while the simulation is still in hand, since the next line
        // gives it away.
        if (restored) PauseAtCurrentTime(*simulation);
        Configure(runner, std::move(simulation));
    } catch (...) {
        FailAttach(&runner, std::current_exception());
    }
}

void MatchSessionController::DressHall(MatchRunner& runner) const {
    const app::ProfileData& profile = Profile();
    const bool career = _session.Mode == app::AppMatchMode::Career;
    // Outside a career there is no fixture, and the boards get empty texts and no league.
    const app::CareerFixture* fixture = career ? CareerCatalog::Find(_session.FixtureId) : nullptr;
    runner.ShowCompetition(career ? CareerCatalog::Competition(_session.FixtureId) : std::string(),
                           career ? CareerCatalog::Round(_session.FixtureId) : std::string());
    runner.ShowLeague(fixture ? LeagueLooks::For(CareerCatalog::LeagueOf(*fixture), fixture->ChapterName)
                              : std::nullopt);
    runner.ShowClubName(profile.ClubName);
    const CrestArt own = ClubCrestArt(profile);
    // In a warm-up the user's own crest stands on both sides.
    runner.ShowCrests(own, _warmUp ? own : RivalCrestArt(_session.OpponentId));
    runner.PowerFillSpeed = app::CareerRestart::PowerFillSpeed(_session.ReactionShare);
}

void MatchSessionController::Configure(MatchRunner& runner, MatchRunner::Match simulation) {
    const app::ProfileData& profile = Profile();
    const bool reducedMotion = profile.Preferences.ReducedMotion;
    std::string kit = ResolvePresentationKit(profile.EquippedKitId);
    std::string shoe = app::ShoeCatalog::ResolvePresentation(profile, profile.EquippedShoeId);
    ClubLookArt::UseForMatch(profile);
    // Read before the simulation is moved into the runner below.
    runner.Gym = LocalLook::For(*simulation);
    if (!StagePresentation) {
        runner.Configure(std::move(simulation), reducedMotion, std::move(kit), std::move(shoe), _session.WomensTeams);
        // Built at once, the match is complete when Configure returns, and CompleteAttach raises
        // Changed.
        return CompleteAttach(&runner);
    }
    runner.ConfigureStaged(
        std::move(simulation), reducedMotion, std::move(kit), std::move(shoe), _session.WomensTeams,
        [this, &runner] { CompleteAttach(&runner); },
        [this, &runner](const std::exception_ptr& error) { FailAttach(&runner, error); });
    // Announces that the preparation is under way. CompleteAttach or FailAttach follows in a later
    // frame.
    if (_runner == &runner) Changed.Raise();
}

void MatchSessionController::CompleteAttach(const MatchRunner* runner) {
    if (_runner != runner) return;
    gameplay::MatchSimulation& match = *runner->Simulation();
    _summary->Metrics = runner->Metrics();
    _listening = match.Events().AddListener(*this);
    // The player may have left before there was a match to pause.
    if (!engine::Application::Current().IsFocused()) _stage.Take(MatchStage::Pause);
    // A pause asked for during the preparation had no match to act on, so it is carried out now.
    // It also takes the place of the countdown for a restored match.
    if (Paused()) {
        PauseAtCurrentTime(match);
        CoverMatch();
    } else if (_countdownAfterPreparation) {
        Hud()->ShowResumeCountdown(ResumeCountdownSeconds);
    }
    _countdownAfterPreparation = false;
    Changed.Raise();
}

void MatchSessionController::FailAttach(const MatchRunner* runner, const std::exception_ptr& error) {
    if (_runner != runner) return;
    // Disposing first resets the state of the session, so the destination and the message are set
    // afterwards.
    DisposeRunner();
    _destination = app::AppRouting::Boot(Profile());
    // The log gets the cause, while the player gets a general text.
    engine::Log::Warning("Brimvale: the match could not be prepared: " + MessageOf(error));
    Fail(Loc::T("feedback.prepare-failed"));
}

void MatchSessionController::DisposeRunner() {
    // _runner is emptied before the runner is disposed, so that anything called meanwhile no
    // longer finds it. Without a runner the state below is still reset.
    if (MatchRunner* runner = std::exchange(_runner, nullptr)) {
        // Listening ends while the simulation still exists, as DisposeSession lets go of it.
        _listening.End();
        runner->DisposeSession();
        runner->Owner().Destroy();
    }
    _stage.Take(MatchStage::Leave);
    _summary.reset();
    _unsavedResult.reset();
    _advanceBlockedBeforeSave.reset();
    _restoredMatch = _countdownAfterPreparation = _pausedInHold = _warmUp = false;
}

// ---- Crests

CrestArt MatchSessionController::ClubCrestArt(const app::ProfileData& profile) {
    // A club without a crest of its own gets the common picture, untinted and without an emblem.
    if (!app::ClubIdentity::HasCrest(profile)) return {UiArt("crest"), Color::White, nullptr, Color::White};
    const auto& palette = app::ClubIdentity::FindPalette(profile.CrestPalette);
    return {UiArt(profile.CrestShield), Color::Hex(static_cast<std::uint32_t>(palette.Shield)),
            UiArt(profile.CrestEmblem), Color::Hex(static_cast<std::uint32_t>(palette.Emblem))};
}

CrestArt MatchSessionController::RivalCrestArt(const std::string& opponentId) {
    const auto own = UiArt("crest-" + opponentId);
    // A rival for which no picture loads gets the common crest.
    return {own ? own : UiArt("crest"), Color::White, nullptr, Color::White};
}

} // namespace presentation
