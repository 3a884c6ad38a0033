/*
 * Queues short hints while a match is played and shows them one at a time. Simulation events reach
 * Publish, which picks the hint that suits and hands it to Want; Want puts it in the queue unless
 * the settings, this match or the profile speak against it. OnTick takes the front hint when
 * nothing is in its way, and Show also writes it to the profile. Reconcile starts afresh with each
 * match that is followed.
 */
#include "presentation/training/directors/MatchHintDirector.h"

#include <algorithm>

#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudFrame.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/hud/lessons/LessonDisplay.h"
#include "presentation/hud/rules/PointStory.h"
#include "presentation/services/GameSettings.h"
#include "presentation/training/rules/MatchHints.h"

namespace presentation {

void MatchHintDirector::OnCreated() {
    _following = _session.Changed.Add([this] { Reconcile(); });
    Reconcile();
}

void MatchHintDirector::Reconcile() {
    // The session may also change while the same match goes on; leaving here keeps its queue and
    // its known hints.
    if (!_runner.Update(_session)) return;
    _pending.clear();
    _known.clear();
    // Ended before the check below, so that a match without hints has no listener.
    _listening.End();
    const auto profile = _session.Repository() ? _session.Repository()->Snapshot() : nullptr;
    // Want reads the repository and Publish the simulation without a check. Both rely on the
    // profile and the display that are required here before listening starts.
    _eligible =
        profile && _runner.Hud() && !_session.WarmUp() && MatchHints::Eligible(*profile, profile->ActiveSession);
    // After the display, whose grades are read below.
    if (_eligible) _listening = _runner.Get()->Simulation()->Events().AddListener(*this);
}

void MatchHintDirector::Publish(const gameplay::MatchEventPtr& event) {
    using namespace gameplay;
    MatchHud* hud = _runner.Hud();
    if (!hud || !hud->Lessons()) return;
    const TeamSide user = _runner.Get()->Simulation()->Config().UserTeam;
    if (const auto* options = As<PlayOptionsChangedEvent>(event)) {
        if (options->Team == user && std::ranges::any_of(options->Options, &PlayOption::IsFast)) Want(MatchHints::Fast);
    } else if (const auto* cue = As<LiveCueEvent>(event)) {
        if (cue->Team == user && cue->Cue == labels::SafeReturn) Want(MatchHints::SafeReturn);
    } else if (As<RallyEndedEvent>(event)) {
        if (hud->Controls().State.Result.Evidence.starts_with(PointStory::WrongRead)) Want(MatchHints::WrongRead);
    } else if (const auto* contact = As<ContactResolvedEvent>(event)) {
        const std::string_view grade = hud->Frame().Feedback().LastGrade();
        if (contact->Record.Team == user && contact->Record.Kind == ContactKind::Attack &&
            (grade == "EARLY" || grade == "LATE"))
            Want(MatchHints::Timing);
    }
}

void MatchHintDirector::Want(std::string_view hint) {
    if (GameSettings::Current().HideHints || _known.contains(hint) ||
        !MatchHints::ShouldShow(*_session.Repository()->Snapshot(), hint))
        return;
    // Known as soon as it is queued, not when it is shown, so a second event of the kind cannot
    // queue it twice.
    _known.insert(hint);
    _pending.push_back(hint);
}

void MatchHintDirector::OnTick() {
    MatchHud* hud = _runner.Hud();
    if (!_eligible || !hud || !hud->Lessons()) return;
    if (GameSettings::Current().HideHints) {
        // Hints that still wait are forgotten, so a later event can ask for them once hints are
        // back on. Those already shown have left the queue and stay known.
        for (const std::string_view hint : _pending) _known.erase(hint);
        _pending.clear();
        hud->Lessons()->Hint.Clear();
    } else if (!_pending.empty() && CanShow()) {
        const std::string_view hint = _pending.front();
        _pending.pop_front();
        Show(hint);
    }
}

bool MatchHintDirector::CanShow() const {
    const MatchRunner& runner = *_runner.Get();
    const gameplay::MatchPhase phase = runner.Simulation()->Phase();
    const bool isPlayed = phase != gameplay::MatchPhase::DeadBall && phase != gameplay::MatchPhase::MatchOver;
    return isPlayed && !runner.ReplayPlaying() && !_session.SaveBlocked() && !_session.Paused() &&
           _runner.Hud()->Lessons()->Hint.Caption().empty();
}

void MatchHintDirector::Show(std::string_view hint) {
    // The lane matters for the block hint alone, which Publish does not ask for, hence -1.
    auto [caption, sub] = MatchHints::Text(hint, -1);
    _runner.Hud()->Lessons()->Hint.Show({.Caption = std::move(caption), .Sub = std::move(sub)}, MatchHints::Seconds,
                                        false);
    _session.Save([hint](app::ProfileData& profile) {
        // One entry for each showing, duplicates included, because MatchHints::Shown counts them:
        // the second entry brings a hint to MaxShows.
        profile.SeenHints.emplace_back(hint);
        if (!profile.ActiveSession.Id.empty()) profile.ActiveSession.HintsShown.emplace_back(hint);
    });
}

} // namespace presentation
