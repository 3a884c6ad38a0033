/*
 * Drives a match by real time and draws it. A tick that advances measures the real seconds since
 * the last one, caps them and moves the simulation, then brings athletes, court and boards to the
 * moment on its clock. Word goes back to the simulation too: whether the athletes stand ready,
 * and, through `Publish`, how long to wait after a point. Blocked and backgrounded ticks still
 * move `_lastFrameTime` along, so the match does not catch up on that time. `_presentationReady`
 * gates the ticks and the count of drawn matches.
 */
#include "presentation/match/MatchRunner.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Application.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/simulation/PlaytestMetrics.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/athletes/courtside/CourtsidePresenter.h"
#include "presentation/ball_and_cameras/ball/BallPresenter.h"
#include "presentation/ball_and_cameras/cameras/PortraitCameraRig.h"
#include "presentation/ball_and_cameras/replays/HighlightDirector.h"
#include "presentation/device/AndroidFrameRateStep.h"
#include "presentation/device/AndroidPictureGovernor.h"
#include "presentation/device/FrameMarks.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/live_match/ImpactAccents.h"
#include "presentation/preparation/PipelineWarmUp.h"
#include "presentation/text/Loc.h"
#include "presentation/venues/MobileVenue.h"
#include "presentation/venues/court/GrayboxCourtBuilder.h"

namespace presentation {

namespace {

using gameplay::MatchPhase;
using gameplay::TeamSide;

/// The longest pauses after a point when no replay follows, in match seconds.
constexpr float PlainPointSeconds = 1.6f;
constexpr float CelebratedPointSeconds = 3.4f;
/// Frames of play between two looks for athletes that are not drawn.
constexpr int DrawnCheckFrames = 15;

// Runners between `OnCreated` and `OnDestroyed`. The screen is kept awake until the last of them
// is destroyed.
int live = 0;

} // namespace

MatchRunner::MatchRunner(RunnerSettings settings)
    : _settings(std::move(settings)), _opponents(gameplay::OpponentProfile::AllRelease()) {}
MatchRunner::MatchRunner() : MatchRunner(RunnerSettings{}) {}
MatchRunner::~MatchRunner() = default;

int MatchRunner::Live() { return live; }
MatchHud* MatchRunner::Hud() const { return _stage.Hud; }
bool MatchRunner::ReplayPlaying() const { return _stage.Highlights && _stage.Highlights->Playing(); }
bool MatchRunner::SkipReplay() { return _stage.Highlights && _stage.Highlights->Skip(); }

void MatchRunner::DropReplay() {
    if (_stage.Highlights) _stage.Highlights->Stop();
}

// ---- Its life

void MatchRunner::OnCreated() {
    ++live;
    engine::Application::Current().StaysAwake = true;
}

// The ready flag goes first, which takes this runner out of `drawn` if it had been counted, while
// the simulation is still there.
void MatchRunner::OnDestroyed() {
    SetPresentationReady(false);
    if (--live == 0) engine::Application::Current().StaysAwake = false;
    DisposeSession();
}

void MatchRunner::OnPaused(bool paused) {
    _backgrounded = paused;
    if (paused) return PauseForAbsence();
    // What happens in the background is no part of the match.
    _lastFrameTime = engine::Time::Real();
}

void MatchRunner::OnFocus(bool focused) {
    if (!focused) PauseForAbsence();
}

// A handler in `PauseRequested` takes precedence. Without one, the runner pauses by itself, but
// only a match of its own that the user plays and that is not over.
void MatchRunner::PauseForAbsence() {
    // Under a card that waits for the player, the match stands still anyway.
    if (AdvanceBlocked) return;
    if (const auto handler = PauseRequested)
        handler();
    else if (!_applicationOwned && _settings.UserControlled && _simulation && !IsMatchOver())
        PauseAlone();
}

// Acts only on a change, so a runner adds at most one to `drawn` however often this is called.
// Turning it on needs a simulation, since its clock is read at once.
void MatchRunner::SetPresentationReady(bool ready) {
    if (_presentationReady == ready) return;
    _presentationReady = ready;
    drawn += ready ? 1 : -1;
    if (!ready) return;
    // This frame's picture is still to be drawn, and nothing is in its place yet.
    const gameplay::GameplayClock& clock = _simulation->Clock();
    SyncAthletes(clock.PresentationTime(), clock.StepAlpha(), clock.PresentationLag());
    SyncCourt(clock.PresentationTime(), clock.PresentationLag());
    AndroidPictureGovernor::MatchReady();
    AndroidFrameRateStep::MatchReady(*this, PipelineWarmUp::Done());
}

// ---- Time

double MatchRunner::InputTimestamp() const {
    const double driven = _simulation ? _simulation->Clock().RealTimeElapsed() : 0.0;
    // During an advance, and before anything is drawn, the match's own driven time is the answer;
    // real time since the last frame would count for nothing there.
    if (!_simulation || _advancing || !_presentationReady) return driven;
    // Beyond what the next frame moves it, the match would know no such moment.
    const auto real = static_cast<float>(engine::Time::Real() - _lastFrameTime);
    // With 12.00 s driven and the last frame 0.01 s ago, this gives 12.01. After a long stall, at
    // most `LongestFrame` is added, the same cap that `Advance` uses.
    return driven + static_cast<double>(std::max(0.0f, FrameDelta(real, _simulation->Clock())));
}

// What lies beyond the cap is dropped, not saved up: `Advance` sets `_lastFrameTime` to the
// present whatever the cap took away.
float MatchRunner::FrameDelta(float real, const gameplay::GameplayClock& clock) {
    return std::min(real, clock.LongestFrame());
}

void MatchRunner::ApplyReducedMotion(bool reduced) {
    _settings.ReducedMotion = reduced;
    if (_simulation) _simulation->PointPresentationDelay = reduced ? 0.0f : _simulation->Tuning().MaxCelebrationSeconds;
}

// The replay's room is added to the plain request: with 2 s of room and a request of 3.4 s, the
// delay is 5.4 s. Reduced motion sets both values to zero.
void MatchRunner::Publish(const gameplay::MatchEventPtr& event) {
    const auto* ended = gameplay::As<gameplay::RallyEndedEvent>(event);
    if (!ended || !_simulation) return;
    // The match reads both as soon as this returns.
    const float extension = _settings.ReducedMotion || !_stage.Highlights ? 0.0f : _stage.Highlights->RoomFor(*ended);
    _simulation->PointPresentationExtension = extension;
    _simulation->PointPresentationDelay = _settings.ReducedMotion ? 0.0f : extension + PointRequest();
}

// Asks for the full celebration time whenever a replay is possible. Otherwise the constants above
// shorten the pause, and the tuning's own limits still hold where they are lower.
float MatchRunner::PointRequest() const {
    const gameplay::GameplayTuning& tuning = _simulation->Tuning();
    if (HighlightDirector::Enabled() && _stage.Highlights && !_stage.Highlights->Suppressed)
        return tuning.MaxCelebrationSeconds;
    // The ball is not dead yet when this is asked, so the match is not `Celebrating` either.
    return _simulation->CurrentPointCelebrated() ? std::min(tuning.MaxCelebrationSeconds, CelebratedPointSeconds)
                                                 : std::min(tuning.MaxDeadBallSeconds, PlainPointSeconds);
}

// ---- A frame

void MatchRunner::OnTick() {
    // A replay moves the very bodies that follow the match.
    if (_stage.Highlights) _stage.Highlights->ShowLive();
    if (!_presentationReady || _backgrounded) {
        _lastFrameTime = engine::Time::Real();
        return;
    }
    // Applied again on each tick that gets here while one of the four is still unset.
    if (!GraphicsTier::Athletes || !GraphicsTier::Hair || !GraphicsTier::Eyes || !GraphicsTier::KitShader)
        GraphicsTier::ApplyToAthletes(Owner());
    if (!_simulation) return;
    if (AdvanceBlocked || _choosingOpponent) {
        _lastFrameTime = engine::Time::Real();
        return;
    }

    // Kept only to be compared. The handler called in `Advance` may replace or end the match, or
    // block it, and then nothing more is drawn in this tick.
    const gameplay::MatchSimulation* const advanced = _simulation.get();
    Advance();
    if (_simulation.get() != advanced || AdvanceBlocked) return;

    const gameplay::GameplayClock& clock = _simulation->Clock();
    const float simTime = clock.PresentationTime();
    const float lag = clock.PresentationLag();
    SyncAthletes(simTime, clock.StepAlpha(), lag);
    ReportReadiness();
    RecoverLateAthletes();
    RecoverMissingBodies();
    SyncCourt(simTime, lag);
}

// `now` is read once, before the simulation works, so the time spent on that work counts towards
// the next frame. `_advancing` is cleared on an error too; left set, it would hold
// `InputTimestamp` at the driven time.
void MatchRunner::Advance() {
    const double now = engine::Time::Real();
    {
        const auto timing = FrameMarks::Part("Brimvale.Match.Simulation");
        const auto real = static_cast<float>(now - _lastFrameTime);
        _advancing = true;
        try {
            _simulation->Advance(FrameDelta(real, _simulation->Clock()));
        } catch (...) {
            _advancing = false;
            throw;
        }
        _advancing = false;
    }
    // Set before the handler runs, so that an `InputTimestamp` asked for there does not count this
    // frame twice.
    _lastFrameTime = now;
    const auto timing = FrameMarks::Part("Brimvale.Match.Advanced");
    // A copy, since the handler may end the match, which forgets its handlers.
    if (const auto handler = Advanced) handler();
}

// Poses the athletes one by one, then settles what depends on several of them: labels even in a
// pause, bodies only while the match runs.
void MatchRunner::SyncAthletes(float simTime, float alpha, float lag) {
    const bool paused = _simulation->Clock().IsPaused();
    if (_simulation->IsWarmUp())
        for (const AthletePresenter* athlete : _stage.Athletes)
            if (athlete->Owner().IsActiveSelf() == athlete->Away()) athlete->Owner().SetActive(!athlete->Away());
    {
        const auto timing = FrameMarks::Part("Brimvale.Match.Athletes");
        for (AthletePresenter* athlete : _stage.Athletes) {
            if (athlete->Away()) continue;
            const std::int64_t action = _simulation->Team(athlete->Team()).Get(athlete->Id()).Action().Identity;
            // The hold belongs to one athlete's current action, so the others move on. With a lag
            // of 0.01 and 0.03 held, this athlete is synced with a lag of 0.04.
            const float held =
                _stage.Accents ? _stage.Accents->PoseDebt(athlete->Team(), athlete->Id(), action, simTime) : 0.0f;
            athlete->Sync(simTime, _settings.ReducedMotion, paused, alpha, lag + held, held);
        }
    }
    const auto timing = FrameMarks::Part("Brimvale.Match.Interactions");
    AthletePresenter::ResolveLabelOverlaps(_stage.Athletes);
    if (!paused) AthletePresenter::ResolveTeamInteractions(_stage.Athletes);
}

bool MatchRunner::IsOnCourt(const AthletePresenter& athlete) const {
    return _simulation->Team(athlete.Team()).Lineup().IsActive(athlete.Id());
}

// Reports only in the phases before a serve and while the clock runs. A single athlete who is not
// ready makes the answer false. The revision is read in the same call, so the answer goes with the
// simulation's current question.
void MatchRunner::ReportReadiness() {
    const MatchPhase phase = _simulation->Phase();
    if (_simulation->Clock().IsPaused() || (phase != MatchPhase::PreServe && phase != MatchPhase::IdlePause)) return;
    const bool ready = std::all_of(_stage.Athletes.begin(), _stage.Athletes.end(),
                                   [](const AthletePresenter* athlete) { return athlete->CourtPresentationReady(); });
    _simulation->ReportCourtPresentationReady(_simulation->CourtReadinessRevision(), ready);
}

void MatchRunner::RecoverLateAthletes() {
    const int timeouts = _simulation->CourtReadinessTimeouts();
    // Stores the new count and leaves if it is the old one, so that a timeout is dealt with once
    // and not on each following frame.
    if (std::exchange(_readinessTimeouts, timeouts) == timeouts) return;
    for (AthletePresenter* athlete : _stage.Athletes) {
        if (athlete->Away() || athlete->CourtPresentationReady()) continue;
        engine::Log::Warning("Court readiness timed out on " + athlete->PresentationState());
        // Late athletes are all logged, but only those in the active lineup are recovered.
        if (IsOnCourt(*athlete)) athlete->RecoverPresentation();
    }
}

void MatchRunner::RecoverMissingBodies() {
    if (_simulation->Phase() != MatchPhase::InPlay || _simulation->Clock().IsPaused() || ReplayPlaying()) return;
    // Counts only frames that pass the line above, and keeps its count over pauses and replays. At
    // 60 frames a second, that makes four looks a second.
    if (++_drawnCheck < DrawnCheckFrames) return;
    _drawnCheck = 0;
    for (AthletePresenter* athlete : _stage.Athletes) {
        if (athlete->Away() || !IsOnCourt(*athlete) || athlete->DrawnOnCourt()) continue;
        engine::Log::Warning("Body not drawn in play: " + athlete->PresentationState());
        athlete->RecoverPresentation();
        ++_bodiesRecovered;
    }
}

void MatchRunner::SyncCourt(float simTime, float lag) {
    const auto timing = FrameMarks::Part("Brimvale.Match.Court");
    if (_stage.Ball) {
        // The hold shifts the ball back in time and adds to its lag by the same amount: at 10.00
        // with a debt of 0.03 it is drawn as of 9.97. The courtside below gets the unshifted time.
        const float debt = _stage.Accents ? _stage.Accents->BallDebt(simTime) : 0.0f;
        _stage.Ball->PresentationLag = lag + debt;
        _stage.Ball->Sync(simTime - debt, _settings.ReducedMotion);
    }
    if (_stage.Courtside) _stage.Courtside->Sync(simTime, _settings.ReducedMotion);
    if (_stage.Court) ShowBoards();
    if (MobileVenue::Local())
        LocalLook::Update(*_simulation, ReplayPlaying() || _simulation->Celebrating(), engine::Time::Delta());
}

// A warm-up has no score to show, so it clears the fixture and the league, puts its own title up
// and returns before the rules are read.
void MatchRunner::ShowBoards() {
    GrayboxCourtBuilder& court = *_stage.Court;
    if (_simulation->IsWarmUp()) {
        court.ShowFixture({}, {});
        court.ShowCompetition(Loc::T("lesson.board-warm-up"), {});
        court.ShowLeague(std::nullopt);
        return;
    }
    const gameplay::MatchRules& rules = _simulation->Rules();
    const bool beforeServe =
        _simulation->Phase() == MatchPhase::PreServe || _simulation->Phase() == MatchPhase::ServeAim;
    // The serving side is passed only until the serve is struck; in other phases the board gets
    // none.
    court.ShowScore(rules.ScoreNear(), rules.ScoreFar(),
                    beforeServe ? std::optional(rules.ServingTeam()) : std::nullopt);
    court.ShowFixture(TeamName(TeamSide::Near), TeamName(TeamSide::Far));
}

} // namespace presentation
