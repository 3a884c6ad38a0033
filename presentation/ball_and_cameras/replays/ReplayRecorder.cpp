/*
 * Copies poses and ball into a ring of recent frames, and thins a save out of that ring into a
 * clip of its own. `Record` looks for bodies when it has to, fills a slot and commits it, and cuts
 * the clip once the save's tail lies behind. A clock that goes back clears both.
 */
#include "presentation/ball_and_cameras/replays/ReplayRecorder.h"

#include "engine/core/Time.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/device/FrameMarks.h"

namespace presentation {
namespace {

/// Room for rounding between two times.
constexpr float Slack = 0.0001f;
constexpr float ShortestFrame = 1.0f / 120.0f;
constexpr float ShortestClipFrame = 1.0f / 30.0f;
/// Frames from one look for new bodies to the next.
constexpr int LookEvery = 120;

} // namespace

void ReplayRecorder::Track() {
    const auto timing = FrameMarks::Measure("replay-track");
    _cast.Find();
    _ring.Resize(_cast.NodeCount(), _cast.StarCount());
    _clip.Resize(_cast.NodeCount(), _cast.StarCount());
    DropClip();
    ++_tracked;
}

// At 240 frames a second each comes 0.0042 seconds after the last, so every second one is due;
// `Slack` keeps rounding from skipping frames at 120.
bool ReplayRecorder::IsDue(float time) {
    if (_ring.IsEmpty()) return true;
    const float since = time - _ring.LastTime();
    if (since < -Slack) Clear();
    return since < -Slack || since >= ShortestFrame - Slack;
}

void ReplayRecorder::Record(const std::optional<SaveMoment>& save) {
    if (_cast.IsEmpty() || (engine::Time::Frame() % LookEvery == 0 && _cast.IsOutdated())) Track();
    const float time = _match.Clock().PresentationTime();
    if (_cast.IsEmpty() || !IsDue(time)) return;

    const Take::Slot slot = _ring.Next();
    if (!_cast.Record(slot)) return _cast.Forget();
    slot.Moment.Time = time;
    const gameplay::BallSimulation& ball = _match.Ball();
    // The picture's time may lie before the start of the flight that the simulation has; such a
    // frame keeps no flight and is replayed from its recorded ball position.
    const bool flies = _match.Phase() == gameplay::MatchPhase::InPlay && ball.InFlight() && !_cast.IsBallLoose() &&
                       time >= ball.Plan()->StartSimTime();
    slot.Moment.Flight = flies ? ball.Plan() : nullptr;
    _ring.Commit();

    if (save && save->Number != _clipOf && time >= save->At + save->Tail()) KeepClip(*save);
}

bool ReplayRecorder::KeepClip(const SaveMoment& save) {
    // The clip takes the save's number even when it gets too few frames, so the same save is not
    // cut twice in a row.
    if (save.Number != _clipOf) Cut(save);
    return _clip.Count() >= LeastClipFrames;
}

void ReplayRecorder::Cut(const SaveMoment& save) {
    DropClip();
    _clipOf = save.Number;
    const float from = save.At - save.Lead(), to = save.At + save.Tail();
    // 2.6 seconds over 52 steps make 0.05 each; 1 second would make 0.019 and is held at 1/30.
    const float step = std::max((to - from) / (ClipFrames - 1), ShortestClipFrame) - Slack;
    const int first = _ring.FirstFrom(from);
    int last = first - 1;
    while (last + 1 < _ring.Count() && _ring.TimeAt(last + 1) <= to) ++last;
    // While there is room, the last frame is taken even close after the one before, so that the
    // clip reaches the end of the save.
    for (int frame = first; frame <= last && _clip.Count() < ClipFrames; ++frame)
        if (frame == last || _clip.IsEmpty() || _ring.TimeAt(frame) - _clip.LastTime() >= step)
            _clip.Append(_ring[frame]);
}

void ReplayRecorder::DropClip() {
    _clip.Clear();
    _clipOf = 0;
}

void ReplayRecorder::Clear() {
    _ring.Clear();
    DropClip();
}

} // namespace presentation
