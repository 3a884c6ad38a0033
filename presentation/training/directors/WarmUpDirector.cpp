/*
 * Runs a warm-up by linking a coach to the display, the props, the camera and the profile.
 * Reconcile drops the old links when another match is followed and, for a warm-up, Bind makes new
 * ones. In each frame OnTick lets the coach act, then copies his state into the hint, the panel
 * and the hall; the panel's buttons come back through Pick, Answer and Ready. Finished series and
 * taught exercises are saved as the coach reports them. When his routine is done, the summary
 * covers the match until Again or Leave.
 */
#include "presentation/training/directors/WarmUpDirector.h"

#include <algorithm>
#include <array>
#include <vector>

#include "base/EnumNames.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/ball_and_cameras/cameras/PortraitCameraRig.h"
#include "presentation/hud/HudControls.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/hud/lessons/LessonDisplay.h"
#include "presentation/hud/rules/ControlStyles.h"
#include "presentation/services/GameSettings.h"
#include "presentation/text/Loc.h"
#include "presentation/training/rules/MatchHints.h"
#include "presentation/venues/warm_up/WarmUpProps.h"

namespace presentation {

namespace {

/// Seconds between a series and the question what comes next.
constexpr double AskAfter = 0.9;
constexpr float VerdictHold = 1.3f;
/// Shown anew in each frame, a guide ends this long after the coach withdraws it.
constexpr float GuideSeconds = 0.25f;

/// In the hints that a profile has seen.
std::string TaughtId(WarmUpExercise exercise) { return "warm-up-" + std::string(base::NameOf(exercise)); }

bool Contains(const std::vector<std::string>& list, const std::string& text) {
    return std::ranges::find(list, text) != list.end();
}

// Keeps the sequence of WarmUpExercises::Order and leaves out what SaveTaught has noted before.
std::vector<WarmUpExercise> ToTeach(const app::ProfileData& profile) {
    std::vector<WarmUpExercise> exercises;
    std::ranges::copy_if(WarmUpExercises::Order, std::back_inserter(exercises),
                         [&](WarmUpExercise exercise) { return !Contains(profile.SeenHints, TaughtId(exercise)); });
    return exercises;
}

std::string UpperTitle(WarmUpExercise exercise) { return Loc::Upper(WarmUpExercises::Title(exercise)); }

} // namespace

void WarmUpDirector::OnCreated() {
    _following = _session.Changed.Add([this] { Reconcile(); });
    _panel.Balls = WarmUpCoach::Balls;
    // These callbacks stay on the panel for the director's whole life, also between warm-ups, so
    // each of the three methods checks for a coach itself.
    _panel.Pick = [this](int exercise) { Pick(exercise); };
    _panel.Redo = [this] { Answer(false); };
    _panel.Next = [this] { Answer(true); };
    _panel.Ready = [this] { Ready(); };
    Reconcile();
}

void WarmUpDirector::OnDestroyed() {
    // Ended first, so that no session change can bind a match again during the clean-up.
    _following.End();
    Unbind();
}

void WarmUpDirector::Begin() {
    if (!_session.Runner()) _session.StartWarmUp();
}

void WarmUpDirector::Leave() { _session.ExitMatch(false); }

void WarmUpDirector::Again() {
    MatchHud* hud = _runner.Hud();
    // Works from the summary only, and not while a save is blocked, since the match would then
    // have to stay held.
    if (!_coach || !_summaryVisible || !hud || _session.SaveBlocked()) return;
    _summaryVisible = false;
    _coach->Start(WarmUpExercises::Order.front(), true);
    _runner.Get()->AdvanceBlocked = false;
    // A retried save has paused the match below the summary.
    hud->ShowResumeCountdown(0.0f);
    Changed.Raise();
}

int WarmUpDirector::Best(const app::ProfileData& profile, WarmUpExercise exercise) {
    const std::size_t index = WarmUpExercises::IndexOf(exercise);
    // The list grows only as far as the exercises that were saved, so an index beyond its end
    // means no series yet.
    if (index >= profile.WarmUpBests.size()) return -1;
    const int best = profile.WarmUpBests[index];
    // More hits than a series has balls cannot be a result of it and count as none.
    return best > WarmUpCoach::Balls ? -1 : best;
}

// ---- Which match

void WarmUpDirector::Reconcile() {
    if (!_runner.Update(_session)) return;
    // The runner already points to the new match here. Unbind therefore works on the references
    // that Bind kept, not on the runner.
    Unbind();
    _seriesWords.clear();
    _summaryVisible = false;
    _verdictSerial = 0;
    _askedAt.reset();
    if (_runner.Hud() && _session.WarmUp()) Bind();
    Changed.Raise();
}

void WarmUpDirector::Bind() {
    MatchRunner& runner = *_runner.Get();
    // The coach gets the exercises not yet taught as they stand now; what is saved later does not
    // alter his list.
    _coach = std::make_unique<WarmUpCoach>(*runner.Simulation(), ToTeach(*_session.Repository()->Snapshot()));
    _finishing = _coach->SeriesFinished.Add([this](WarmUpExercise exercise, int hits) { SaySeries(exercise, hits); });
    _teaching = _coach->Taught.Add([this](WarmUpExercise exercise) { SaveTaught(exercise); });

    _hud = _runner.Hud();
    _hud->Controls().State.TrainingFeedback = true;
    _inputs = _hud->Lessons()->InputAccepted.Add([this](const LessonInput& input) { _coach->NoteAccepted(input); });
    _panel.Titles.clear();
    // The place of a title is the number that Pick receives, so the sequence must be that of
    // Order.
    for (const WarmUpExercise exercise : WarmUpExercises::Order)
        _panel.Titles.push_back(WarmUpExercises::ShortTitle(exercise));
    _panel.Asking = false;
    _panel.Briefing.reset();
    // The display gets the address of a member, not a copy: what FillPanel writes shows at once,
    // and Unbind has to clear the pointer.
    _hud->Lessons()->WarmUp = &_panel;

    _props = runner.Props();
    if (_props) _props->Coach = _coach.get();
    _rig = runner.CameraRig();
    // Uses the coach without a check, so the camera must lose this callback before the coach goes.
    if (_rig) _rig->WarmUpFrame = [this] { return _coach->FramePoints(); };
}

// Takes back all that Bind lent, and the coach goes last because the others point to him. Each
// reference is tested, since a match may be bound in part, destroyed already or not bound at all;
// calling this twice does no harm.
void WarmUpDirector::Unbind() {
    if (_rig) _rig->WarmUpFrame = nullptr;
    if (_props) _props->Coach = nullptr;
    if (LessonDisplay* display = _hud ? _hud->Lessons() : nullptr) {
        _hud->Controls().State.TrainingFeedback = false;
        display->WarmUp = nullptr;
        display->MakesSet = display->MakesSwing = display->JudgesDig = display->JudgesBlock = false;
        display->PointsAtControlSwitch = false;
    }
    _rig = nullptr;
    _props = nullptr;
    _hud = nullptr;
    _inputs.End();
    // The subscriptions to the coach's own events end while he still exists.
    _finishing.End();
    _teaching.End();
    _coach.reset();
}

// ---- Each frame

bool WarmUpDirector::Runs() const { return !_summaryVisible && !_session.SaveBlocked() && !_session.Paused(); }

void WarmUpDirector::OnTick() {
    MatchHud* hud = _runner.Hud();
    if (!_coach || !hud || !hud->Lessons()) return;
    // Repeated in each frame, because the end of a pause uncovers the match while the summary
    // still lies over it.
    if (_summaryVisible && !_session.Paused()) hud->SetApplicationOverlayOpen(true);
    if (!Runs()) return;

    if (auto command = _coach->AutoCommand(_runner.Get()->InputTimestamp()))
        _runner.Get()->Simulation()->Commands().Enqueue(std::move(command));
    GuidePlayer(*hud->Lessons());
    SayVerdict(*hud);
    FillPanel();
    if (_props) ShowDrill(*_props);
    // Comes last, so that the panel and the hall show the final state before the match is held.
    if (_coach->RoutineDone()) ShowSummary(*hud);
}

void WarmUpDirector::GuidePlayer(LessonDisplay& display) const {
    const app::PlayerPreferences& preferences = GameSettings::Current();
    // Hiding the hints silences the words only. The flags below say who makes the set and what is
    // judged, so they are passed on regardless.
    if (!preferences.HideHints)
        if (auto guide = _coach->Guide(ControlStyles::Of(preferences)))
            display.Hint.Show(std::move(*guide), GuideSeconds, true);
    display.PointsAtControlSwitch = _coach->PointsAtControlSwitch();
    display.MakesSet = _coach->SetsForPlayer();
    display.JudgesDig = _coach->JudgesTheDig();
    display.JudgesBlock = _coach->JudgesTheBlock();
}

void WarmUpDirector::SayVerdict(MatchHud& hud) {
    // Compares serial numbers, not words, so the same verdict twice in a row is announced twice.
    if (_coach->VerdictSerial() == _verdictSerial) return;
    _verdictSerial = _coach->VerdictSerial();
    // Taking the words empties the store, so the result of a series is said once.
    const std::string series = std::exchange(_seriesWords, {});
    hud.Announce(series.empty() ? _coach->Verdict() : Loc::F("warm-up.hud.verdict-series", _coach->Verdict(), series),
                 VerdictHold);
}

void WarmUpDirector::FillPanel() {
    const WarmUpExercise exercise = _coach->Exercise();
    _panel.Selected = static_cast<int>(WarmUpExercises::PlaceOf(exercise));
    _panel.Ball = _coach->Ball();
    _panel.Hits = _coach->Hits();
    _panel.Best = Best(*_session.Repository()->Snapshot(), exercise);
    _panel.Briefing = _coach->AwaitingReady() ? _coach->Briefing(0) : nullptr;

    const RealMoment now = HudState::Now();
    // The clock starts in the first frame in which the coach waits and is cleared when he no
    // longer does. Waiting since 10.0, he is shown asking from 10.9 on, which leaves the verdict
    // time to be read.
    if (!_coach->AwaitingChoice())
        _askedAt.reset();
    else if (!_askedAt)
        _askedAt = now;
    _panel.Asking = _askedAt && now - *_askedAt >= AskAfter;
    // The words below matter only while the question shows; until then the old ones stay in the
    // panel unused.
    if (!_panel.Asking) return;
    const std::string next = _coach->NextTitle();
    _panel.Asked = Loc::F("warm-up.hud.asked", UpperTitle(exercise), _coach->Hits(), WarmUpCoach::Balls);
    _panel.RedoWords = Loc::T("warm-up.hud.redo");
    _panel.NextWords =
        next.empty() ? Loc::T("warm-up.hud.finish") : Loc::F("warm-up.hud.next-exercise", Loc::Upper(next));
}

void WarmUpDirector::ShowDrill(WarmUpProps& props) const {
    // Between series no target is lit, though the coach may still name one.
    const bool isLit = _coach->TargetLit() && !_coach->AwaitingChoice();
    props.Marks().Show(_coach->Marks(), isLit ? &_coach->Target() : nullptr);
    props.Marks().ShowLanding(_coach->Landing(), _coach->VerdictGood());
    props.ShowBanner(_coach->Exercise());
    props.ShowStart(_coach->StartSpot());
    const app::PlayerPreferences& preferences = GameSettings::Current();
    // The arrow shows a swipe, so it needs a control style that allows swipes and neither of the
    // two settings that hide it.
    const bool hidesArrow = !ControlStyles::AllowsSwipes(ControlStyles::Of(preferences)) ||
                            preferences.HideSwipeHints || preferences.HideHints;
    props.ShowArrow(hidesArrow ? std::nullopt : _coach->SlideArrow());
}

void WarmUpDirector::ShowSummary(MatchHud& hud) {
    _summaryVisible = true;
    // Stays set until Again releases it.
    _runner.Get()->AdvanceBlocked = true;
    hud.SuspendInteraction();
    hud.SetApplicationOverlayOpen(true);
    Changed.Raise();
}

// ---- What the profile remembers

void WarmUpDirector::SaySeries(WarmUpExercise exercise, int hits) {
    const auto profile = _session.Repository()->Snapshot();
    // Compared with the profile before the save below. A best of 3 is beaten by 4, not by 3. With
    // none stored, -1 < 0 makes even a series without a hit worth saving, but the words call it a
    // best only above 0.
    const bool isBest = Best(*profile, exercise) < hits;
    _seriesWords = Loc::F(isBest && hits > 0 ? "warm-up.hud.series-best" : "warm-up.hud.series", UpperTitle(exercise),
                          hits, WarmUpCoach::Balls);
    const std::array hint{WarmUpExercises::HintId(exercise)};
    // Without a new best there is still something to save as long as the move's hint could be
    // shown in matches.
    if (isBest || MatchHints::ShouldShow(*profile, hint.front()))
        _session.Save([=](app::ProfileData& changed) {
            const std::size_t index = WarmUpExercises::IndexOf(exercise);
            if (isBest) {
                // Exercises may be played in any sequence; the gap up to this one is filled with
                // 0.
                if (changed.WarmUpBests.size() <= index) changed.WarmUpBests.resize(index + 1, 0);
                changed.WarmUpBests[index] = hits;
            }
            MatchSessionController::MarkMovesKnown(changed, hint);
        });
    SeriesPlayed.Raise(exercise);
}

void WarmUpDirector::SaveTaught(WarmUpExercise exercise) {
    _session.Save([id = TaughtId(exercise)](app::ProfileData& profile) {
        // Looked up in the profile being changed, so that an exercise taught again adds no second
        // entry.
        if (!Contains(profile.SeenHints, id)) profile.SeenHints.push_back(id);
    });
}

// ---- The player's choices

void WarmUpDirector::Pick(int exercise) {
    // The number must be a place in Order, which holds for the panel's titles.
    if (_coach && Runs()) _coach->Start(WarmUpExercises::Order[static_cast<std::size_t>(exercise)], true);
}

void WarmUpDirector::Answer(bool next) {
    if (!_coach || !_coach->AwaitingChoice() || !Runs()) return;
    next ? _coach->Next() : _coach->Redo();
    // After the last exercise the summary speaks instead, and before a briefing is confirmed Ready
    // will announce.
    if (!_coach->RoutineDone() && !_coach->AwaitingReady()) AnnounceExercise();
}

void WarmUpDirector::Ready() {
    if (!_coach || !_coach->AwaitingReady() || !Runs()) return;
    _coach->Ready();
    AnnounceExercise();
}

void WarmUpDirector::AnnounceExercise() {
    MatchHud* hud = _runner.Hud();
    if (!hud) return;
    // The instruction becomes part of a longer line, so full stops at its end are cut off, however
    // many there are.
    std::string instruction = Loc::Upper(WarmUpExercises::Instruction(_coach->Exercise()));
    while (instruction.ends_with('.')) instruction.pop_back();
    hud->Announce(Loc::F("warm-up.hud.announce", UpperTitle(_coach->Exercise()), instruction), 0.0f);
}

} // namespace presentation
