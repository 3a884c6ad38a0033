/*
 * Records the running match, and in the pause after a rally plays back a save, the finish, or one
 * after the other. Publish turns the end of a rally into a plan; OnLateTick then either records,
 * begins the replay once it is due, or moves it on by a frame. A plan is present for as long as a
 * replay plays, and Stop is the one way out that clears both. Recording rests during a replay,
 * because the player reads from the recorded takes.
 */
#include "presentation/ball_and_cameras/replays/HighlightDirector.h"

#include <cmath>

#include "base/Format.h"
#include "engine/gui/Gui.h"
#include "engine/platform/Screen.h"
#include "engine/render/Camera.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/ball_and_cameras/cameras/PortraitCameraRig.h"
#include "presentation/ball_and_cameras/replays/PointFinish.h"
#include "presentation/body/GestureStage.h"
#include "presentation/device/AndroidPerformanceBenchmark.h"
#include "presentation/device/FrameMarks.h"
#include "presentation/device/MobilePipeline.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/services/GameSettings.h"

using engine::Vec3;
using gameplay::MatchPhase;

namespace presentation {
namespace {

// The slowest speeds of a replay.
constexpr float SlowSpeed = 0.35f;
constexpr float OrdinarySlowSpeed = 0.5f;

/// Real seconds that are left to a replay at least.
constexpr float LeastRoom = 0.8f;
/// Real seconds that a save ahead of the finish may take.
float SaveSeconds(const SaveMoment& save) { return save.Room() - 0.1f; }

} // namespace

HighlightDirector& HighlightDirector::Create(engine::Node& hall, gameplay::MatchSimulation& match) {
    engine::Node& node = engine::Node::Create("Highlights", &hall);
    return node.Add<HighlightDirector>(node, hall, match);
}

// The members are made in the order of their declaration, which matters here: the recorder needs
// the cast, and the schedule needs both.
HighlightDirector::HighlightDirector(engine::Node& owner, engine::Node& hall, gameplay::MatchSimulation& match)
    : _match(match),
      _runner(hall.GetAbove<LiveMatch>()),
      _cast(hall),
      _recorder(match, _cast),
      _schedule(match, _recorder, _cast),
      _player(owner, _cast) {}

void HighlightDirector::OnCreated() {
    SetLateOrder(LateOrder);
    _listening = _match.Events().AddListener(*this);
}

bool HighlightDirector::Enabled() { return GameSettings::Current().Replays; }

// Without a LiveMatch above the hall, only the setting and `Suppressed` count.
bool HighlightDirector::CanRecord() const { return Enabled() && !Suppressed && !(_runner && _runner->ReducedMotion()); }

bool HighlightDirector::IsPresented() const { return !_runner || _runner->PresentationReady(); }

void HighlightDirector::Prewarm() {
    const auto timing = FrameMarks::Measure("match-replay-warmup");
    if (CanRecord()) _recorder.Track();
}

void HighlightDirector::ClearRecording() {
    // First, so that the player has let go of the recording before it is emptied.
    Stop();
    _recorder.Clear();
    _schedule.Clear();
}

// ---- Deciding

void HighlightDirector::Publish(const gameplay::MatchEventPtr& event) {
    if (!CanRecord()) return ClearRecording();
    // Events are passed over until the match is presented, but what was recorded stays.
    if (!IsPresented()) return;
    _schedule.Publish(event);
    if (const auto* changed = gameplay::As<gameplay::PhaseChangedEvent>(event)) {
        // Any phase but the dead ball ends the pause, and with it a replay that plays or is still
        // due.
        if (changed->Phase != MatchPhase::DeadBall) Stop();
    } else if (const auto* ended = gameplay::As<gameplay::RallyEndedEvent>(event)) {
        _plan = _schedule.Plan(ended->Result);
        // The clip holds a save. Without one in the plan it has no further use, as the finish is
        // played from the ring.
        if (!_plan || !_plan->Save.Save) _recorder.DropClip();
    }
}

float HighlightDirector::RoomFor(const gameplay::RallyEndedEvent& ended) {
    return CanRecord() ? _schedule.RoomFor(ended) : 0.0f;
}

/// The scorer's gesture is seen to its end, as long as the replay still fits in after it.
bool HighlightDirector::IsDue() const {
    // A scorer's gesture can put off the beginning only up to LeastSeconds before `Until`. If that
    // were 3 and the plan ran from 10 to 16, the replay would begin at 13 at the latest.
    if (!_plan) return false;
    const float now = _match.Clock().SimTime();
    return now >= _plan->From && (!GestureStage::Holding(_match) || now >= _plan->Until - ReplaySchedule::LeastSeconds);
}

// ---- Each frame

void HighlightDirector::OnLateTick() {
    if (!IsPresented()) return;
    if (!CanRecord()) return ClearRecording();
    if (_match.Clock().IsPaused()) {
        // Only a replay on the screen is stopped. One that is merely due keeps its plan and can
        // begin after the pause.
        if (_playing) Stop();
    } else if (_playing) {
        Play();
    } else if (IsDue()) {
        Begin();
    } else {
        _schedule.Saves().SpotKnockdowns();
        _recorder.Record(_schedule.Saves().Candidate());
    }
}

void HighlightDirector::OnPaused(bool paused) {
    if (paused && _playing) Stop();
}

void HighlightDirector::Play() {
    // Asked before the player steps, so no frame of the replay runs into the next rally.
    if (_match.Clock().SimTime() >= _plan->Until || _match.Phase() != MatchPhase::DeadBall) {
        ++_cutShort;
        return Stop();
    }
    if (!_player.Step()) GoOn();
}

/// The finish may follow the save.
void HighlightDirector::GoOn() {
    const bool wasSave = _player.Segment().Shows == ReplaySegment::Content::Save;
    const bool isOver = _player.Time() >= _player.Segment().End;
    // The finish follows only a save that ran to its very end; if the player gave up earlier, the
    // whole replay is over.
    if (!wasSave || !isOver || _plan->Save.Showing != SaveShowing::SaveThenFinish) return Stop();
    _shownUntil = _player.Segment().End;
    // Stepped at once, so that this frame already shows the finish.
    if (!BeginFinish() || !_player.Step()) Stop();
}

// ---- Playing

void HighlightDirector::Begin() {
    const auto timing = FrameMarks::Measure("replay-begin");
    if (_runner && _runner->CameraRig()) _runner->CameraRig()->CancelHeroBeat();
    _shownUntil.reset();
    // Read before the plan's save is emptied below.
    const bool isFall = _plan->Save.Save && _plan->Save.Save->IsKnockdown();
    if (!_plan->Save.Save || !BeginSave()) {
        // A fall that cannot be shown leaves its time to the point itself.
        if (_plan->Save.Showing == SaveShowing::SaveOnly && !isFall) return Stop();
        // From here on the plan counts as one of a finish alone, so GoOn will not look for a
        // second part.
        _plan->Save = {};
        if (!BeginFinish()) return Stop();
    }
    ++_replays;
    _playing = true;
    MobilePipeline::SetCloseUp(true);
    // The first picture appears in the same frame, after `_playing` is set, since Stop cleans up
    // the player only then.
    Play();
}

bool HighlightDirector::BeginSave() {
    const SaveMoment& save = *_plan->Save.Save;
    const Take& clip = _recorder.Clip();
    // A fall that ended the rally was still being recorded when its clip was made.
    const bool isShort = save.IsKnockdown() && !clip.IsEmpty() && clip.LastTime() < save.At + save.Tail() - 0.05f &&
                         !_recorder.Ring().IsEmpty() && _recorder.Ring().LastTime() > clip.LastTime() + 0.1f;
    // Example for a short clip: a fall at 20.0 with a tail of 1.5 needs frames up to 21.45. If the
    // clip ends at 20.4 and the ring at 21.5, the clip is dropped. The judge must reconsider
    // before it is asked below, as its material has changed.
    if (isShort || !_recorder.HasClipOf(save)) {
        _recorder.DropClip();
        _schedule.Judge().Reconsider();
    }
    const SaveJudge::Verdict& verdict = _schedule.Judge().Judge(save, _plan->OnCourt);
    if (verdict.Why != SaveJudge::Rejection::None) {
        _schedule.Note(base::Format("refused as its replay began: {0}", verdict));
        return false;
    }
    float available = _plan->Until - _match.Clock().SimTime();
    // Leaves the rest of the pause to the finish. With 6 seconds left and a room of 2.6, the save
    // gets 2.5.
    if (_plan->Save.Showing == SaveShowing::SaveThenFinish) available = std::min(available, SaveSeconds(save));
    _player.Start(verdict.Segment, verdict.Shot, _plan->OnCourt, SlowSpeed, std::max(LeastRoom, available));
    ++_savesShown;
    return true;
}

bool HighlightDirector::BeginFinish() {
    // Begin raises the count only after this call, whereas after a save it has been raised
    // already. With two replays behind it, a finish is number 3 either way.
    const int number = _playing ? _replays : _replays + 1;
    const auto finish = PointFinish::Prepare(*_plan, _recorder.Ring(), _cast, number, _shownUntil);
    if (!finish) return false;
    _player.Start(finish->Segment, finish->Shot, _plan->OnCourt, _plan->IsBig ? SlowSpeed : OrdinarySlowSpeed,
                  std::max(LeastRoom, _plan->Until - _match.Clock().SimTime()));
    return true;
}

// Can be called at any time, also when nothing plays. It resets the plan, so references into the
// plan are invalid afterwards.
void HighlightDirector::Stop() {
    _plan.reset();
    if (_playing) {
        _playing = false;
        _player.End();
        MobilePipeline::SetCloseUp(false);
        // Nothing was recorded while the replay ran, so the old frames would not join up with the
        // new ones.
        _recorder.Clear();
    } else if (_match.Phase() != MatchPhase::InPlay) {
        // During play the clip is kept, as it may belong to the rally that is going on.
        _recorder.DropClip();
    }
}

bool HighlightDirector::Skip() {
    if (!_playing) return false;
    Stop();
    ++_skipped;
    return true;
}

// ---- Over the picture

void HighlightDirector::OnGui() {
    if (!_playing) return;
    // The camera's rectangle counts from the bottom, the drawing from the top.
    const engine::Rect picture = engine::FlippedY(_player.Eye().PixelRect(), engine::Screen::Size().Y);
    if (!AndroidPerformanceBenchmark::CleanPicture) _bars.Draw(picture);
    // Drawn last, so the veil darkens the bars too.
    if (const float veil = _player.Veil(); veil > 0.0f)
        engine::Gui::Fill(picture, engine::Color::Black.WithAlpha(veil));
}

} // namespace presentation
