/*
 * Decides in each frame whether the body is drawn where the team interaction has it or where the
 * match has it, and bridges the change. When the interaction stops, the distance still open is
 * handed to the walk home, whose offset is added to the match's place. Movement and velocity are
 * then derived from what was really drawn.
 */
#include "presentation/athletes/between_rallies/BetweenRallies.h"

using gameplay::MatchPhase;

namespace presentation {
namespace {

constexpr float WalkHomeFacingDistance = 0.6f;
/// Shorter ways are not drawn as a walk.
constexpr float WalkedDistance = 0.02f;

} // namespace

/// While the athlete is busy with his team, he is drawn where that takes him. Afterwards he walks back to where the
/// match has him.
std::optional<float> BetweenRallies::Step(SyncFrame& frame, Vec3 root, const ActionExit& exit) {
    if (frame.ClockWentBack) Interaction.Clear();
    const bool ran = _running;
    // The order counts: `Applies` reads the `Solo` flag that `Sample` has just filled in. If it
    // refuses, the filled frame is wiped below.
    _running = !frame.ReducedMotion && frame.Match &&
               Interaction.Sample(frame.Time, frame.Phase(), root, _frame, frame.Tuning().WaitForCourtReadiness,
                                  root + _home.Exit()) &&
               Applies(frame, _frame, exit);
    if (!_running) _frame = {};

    std::optional<float> dropped;
    frame.Root = root;
    if (_running) {
        frame.Root = _frame.Position;
        frame.Social = &_frame;
    }
    if (_running || frame.ReducedMotion || frame.ClockWentBack) {
        _home.Clear();
    } else {
        // The first frame after the interaction: the walk starts at the last drawn place with the
        // last velocity, so the body does not jump to `root`.
        if (ran && _drawn) {
            _home.Begin((*_drawn - root).Horizontal(), _velocity);
            _turnsHome = _home.Exit().Length() > WalkHomeFacingDistance;
        }
        if (_home.Exit() != Vec3{}) dropped = _home.Step(frame.Team, frame.Dt);
        frame.Root += _home.Exit();
    }

    // Has to happen before `_drawn` is overwritten. With a `Dt` of 0 the old velocity stays.
    if (_drawn) frame.Moved = (frame.Root - *_drawn).Horizontal();
    if (frame.Dt > 0.0f) _velocity = frame.Moved / frame.Dt;
    frame.Velocity = _velocity;
    _drawn = frame.Root;

    const float left = _home.Exit().Length();
    const bool free = frame.Athlete.Activity() != gameplay::AthleteActivity::Moving && !frame.Athlete.IsAirborne() &&
                      !frame.Action().IsProtected();
    if (left > WalkedDistance && free && frame.Dt > 0.0f) frame.WalkHome = left;
    return dropped;
}

bool BetweenRallies::Applies(const SyncFrame& frame, const TeamInteractionMotion::Frame& social,
                             const ActionExit& exit) {
    const MatchPhase phase = frame.Phase();
    const bool dead = phase == MatchPhase::DeadBall;
    const bool servesNext =
        frame.Active && frame.IsServer() && (dead || phase == MatchPhase::PreServe || phase == MatchPhase::ServeAim);
    // He goes to his spot, once he has celebrated his own point.
    if (servesNext && !(social.Solo && dead)) return false;
    // A protected knock-down keeps the body where the match has it until the body has left that
    // action.
    return !frame.Action().IsProtected() || frame.Action().Kind() != gameplay::AthleteActionKind::KnockedDown ||
           exit.HasLeft();
}

void BetweenRallies::Recover(Vec3 root) {
    Interaction.Clear();
    _running = false;
    _frame = {};
    _home.Clear();
    _drawn = root;
}

} // namespace presentation
