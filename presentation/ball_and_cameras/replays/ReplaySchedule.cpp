/*
 * Decides after a rally whether, when and with what it is replayed. Match events feed the watches
 * of saves and strokes. Then two calls belong together: `RoomFor` names the extra pause that a
 * fall, a save or the scorer's gesture needs and remembers the gesture's share, and `Plan` divides
 * the pause that was really granted, so it may drop a save for want of time.
 */
#include "presentation/ball_and_cameras/replays/ReplaySchedule.h"

#include <cmath>

#include "base/Format.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/ball_and_cameras/replays/ReplayCast.h"
#include "presentation/ball_and_cameras/replays/ReplayRecorder.h"
#include "presentation/body/KillGesture.h"
#include "presentation/live_match/ImpactFeedback.h"

using gameplay::RallyEndReason;
using gameplay::RallyResult;

namespace presentation {
namespace {

constexpr int LeastFrames = 30;
/// Seconds of the live picture after a point.
constexpr float StartDelay = 1.0f;
/// The replay ends that long before the pause does.
constexpr float EndsBefore = 0.15f;
/// A shorter pause leaves no time for a replay.
constexpr float LeastPause = 2.2f;
constexpr float KnockdownRoom = 1.0f;
/// How long a fall is seen live before it is shown again.
constexpr float FallShown = 1.95f;
/// Just before the stroke.
constexpr float Instant = 0.001f;
constexpr std::size_t MostVerdicts = 64;

} // namespace

void ReplaySchedule::Publish(const gameplay::MatchEventPtr& event) {
    _saves.Publish(event);
    _strokes.Publish(event);
}

void ReplaySchedule::Clear() {
    _saves.Clear();
    _strokes.Clear();
}

void ReplaySchedule::Note(std::string line) {
    if (_verdicts.size() < MostVerdicts) _verdicts.push_back(std::move(line));
}

/// A lost match is not shown again.
bool ReplaySchedule::IsShown(const RallyResult& result) const {
    const bool isLost = result.MatchEnded && result.Scorer != _match.Config().UserTeam;
    return !isLost && _strokes.Last().Contact && _recorder.Ring().Count() >= LeastFrames;
}

// An ace or a block point is big as it is; a kill has to end the match, come from a combination,
// or be hit with a strength of at least 0.5. No other ending is big.
bool ReplaySchedule::IsBig(const RallyResult& result, const StrokeWatch::Stroke& finish) {
    if (result.Reason == RallyEndReason::Ace || result.Reason == RallyEndReason::BlockPoint) return true;
    if (result.Reason != RallyEndReason::AttackKill) return false;
    return result.MatchEnded || finish.Combination ||
           (finish.Contact &&
            ImpactFeedback::Strength(gameplay::ContactKind::Attack, finish.Contact->OutgoingVelocity.Length()) >= 0.5f);
}

SaveWatch::Choice ReplaySchedule::ChooseSave(const RallyResult& result) const {
    return _saves.Choose(result, _strokes.Last().At - Instant);
}

std::optional<ReplaySegment::Fall> ReplaySchedule::FindFall() const {
    std::optional<ReplaySegment::Fall> last;
    for (const gameplay::TeamSide side : gameplay::BothSides)
        for (const gameplay::Athlete& athlete : _match.Team(side).ActiveAthletes()) {
            const gameplay::AthleteAction& action = athlete.Action();
            if (action.Kind() != gameplay::AthleteActionKind::KnockedDown || !action.IsProtected()) continue;
            const float at = _match.Clock().SimTime() - action.Elapsed;
            if (at >= _strokes.Last().At - Instant && (!last || at > last->At))
                last = {_cast.Athlete(side, athlete.Id()), at};
        }
    return last;
}

float ReplaySchedule::RoomFor(const gameplay::RallyEndedEvent& ended) {
    const RallyResult& result = ended.Result;
    // Set before the early return, so that `Plan` finds no gesture left from an earlier rally.
    _gestureRoom = 0.0f;
    _gestureRally = result.RallyId;
    if (!IsShown(result)) return 0.0f;

    float room = FindFall() ? KnockdownRoom : 0.0f;
    const SaveWatch::Choice choice = ChooseSave(result);
    // A save's room takes the place of the fall's second rather than adding to it; only the
    // gesture comes on top.
    if (choice.Showing == SaveShowing::SaveThenFinish &&
        _judge.Judge(*choice.Save, CourtCast(_match)).Why == SaveJudge::Rejection::None)
        room = choice.Save->Room();
    // The gestures of both kinds of bodies take equally long.
    if (const auto gesture = KillGesture::Of(_match, ended, false))
        _gestureRoom = std::max(0.0f, gesture->ReplayAfter() - StartDelay);
    return room + _gestureRoom;
}

std::optional<PlannedReplay> ReplaySchedule::Plan(const RallyResult& result) {
    const SaveWatch::Choice choice = ChooseSave(result);
    // Comes after the choice, which needs the saves, and before the return, so that they go even
    // when nothing is shown.
    _saves.Clear();
    if (!IsShown(result)) return std::nullopt;

    const float granted = _match.PointPresentationExtension;
    // An extension that is not a finite number counts as none.
    const float extension = std::isfinite(granted) ? std::max(granted, 0.0f) : 0.0f;
    // The gesture gets no more than was granted: with 0.6 asked and 0.4 granted it takes 0.4, and
    // nothing is left for a save before the finish.
    const float gesture = _gestureRally == result.RallyId ? std::min(_gestureRoom, extension) : 0.0f;
    const float pause = extension + _match.CurrentDeadBallBudget();
    if (pause < LeastPause) return std::nullopt;

    const float now = _match.Clock().SimTime();
    // With an extension of 1.4, of which 0.4 is for the gesture, and a budget of 3, the pause is
    // 4.4 and the replay runs from 1.4 to 4.25 seconds after now.
    PlannedReplay plan{.From = now + StartDelay + gesture,
                       .Until = now + pause - EndsBefore,
                       .Reason = result.Reason,
                       .IsBig = IsBig(result, _strokes.Last()),
                       .Finish = _strokes.Last(),
                       .LastFlight = _match.Ball().Plan(),
                       .Save = Admit(choice, result, extension - gesture),
                       .KnockedDown = FindFall(),
                       .OnCourt = CourtCast(_match)};
    // A fall 0.05 seconds ago would put the start at 1.9 from now; with `Until` at 4.25 it is held
    // to 1.85, which leaves 2.4 seconds.
    if (plan.KnockedDown)
        plan.From = std::max(plan.From, std::min(plan.KnockedDown->At + FallShown, plan.Until - LeastSeconds));
    return plan;
}

SaveWatch::Choice ReplaySchedule::Admit(const SaveWatch::Choice& choice, const RallyResult& result, float room) {
    if (!choice.Save) return {};
    const SaveJudge::Verdict& verdict = _judge.Judge(*choice.Save, CourtCast(_match));
    const bool isSound = verdict.Why == SaveJudge::Rejection::None;
    // Only a save that is followed by the finish is checked for room; 0.01 seconds are forgiven
    // for rounding.
    const bool isLate = isSound && choice.Showing == SaveShowing::SaveThenFinish && room < choice.Save->Room() - 0.01f;
    // Noted before the refusal, so that rejected saves leave a line too.
    Note(base::Format("rally {0} {1}{2}", result.RallyId, verdict, isLate ? ", no time" : ""));
    if (isLate || !isSound) return {};
    _saves.Shown(result);
    return choice;
}

} // namespace presentation
