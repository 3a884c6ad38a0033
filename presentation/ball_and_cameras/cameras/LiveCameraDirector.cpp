/*
 * Produces the picture of each frame in two layers: a plain shot that heads for a target, and a
 * framing on top that leans, opens and steps back for the ball. Update normally runs Aim, Move,
 * Watch and Frame in that order, each using what the one before has left in the members. During a
 * hold the target is not chosen anew, and Hold takes their place. It all happens as seen from the
 * user's side; just the result is turned into the world.
 */
#include "presentation/ball_and_cameras/cameras/LiveCameraDirector.h"

#include <algorithm>
#include <cmath>

namespace presentation {

using base::Clamp01;
using engine::Vec3;

namespace {

constexpr CameraShot FromTheRoof{{-9.5f, 16.5f, -26.0f}, {0.0f, 1.5f, 1.0f}, 59.0f};

} // namespace

CameraShot LiveCameraDirector::Update(const gameplay::MatchSimulation& match, gameplay::TeamSide user,
                                      LiveCameraMotion motion, float dt, bool hold, const SafePicture& picture) {
    const RallyView rally(match, user);
    // Settled before the branches, because Aim and Watch both read it.
    _heroBeatPlaying = motion != LiveCameraMotion::Static && _hero.Time.Holds(rally.Now()) &&
                       match.Phase() == gameplay::MatchPhase::DeadBall;
    // The first frame is aimed even during a hold, since there is no picture to keep yet.
    if (hold && _started) {
        Hold(rally, motion, dt, picture);
    } else {
        Aim(rally, motion);
        Move(motion, dt);
        _guardHoldsPosition = motion == LiveCameraMotion::Static;
        const Subject subject = Watch(rally);
        _framed = Frame(rally, subject, picture, dt);
    }
    return rally.Turn(_framed);
}

void LiveCameraDirector::ForgetTimes() {
    _intro = {};
    _hero.Time = {};
    _serveSince = _looseUntil = LongAgo;
    _serving = _introPlaying = _heroBeatPlaying = false;
}

// ---- Entrance and hero

float LiveCameraDirector::Moment::Share(float now) const {
    // A span shorter than 0.3 s counts as 0.3, which also keeps the divisor above zero for an
    // empty moment.
    return engine::Smoothstep((now - From) / std::max(Until - From, 0.3f));
}

void LiveCameraDirector::BeginIntro(float now, float seconds) { _intro = {now, now + std::max(seconds, 0.5f)}; }

void LiveCameraDirector::CancelIntro() {
    _introPlaying = false;
    _intro = {};
}

void LiveCameraDirector::BeginHeroBeat(gameplay::TeamSide user, gameplay::TeamSide scorer, Vec3 hero, float now,
                                       float seconds) {
    // For a user on the far side the court is turned by half: X and Z change sign, the height
    // stays.
    const Vec3 place = user == gameplay::TeamSide::Far ? Vec3{-hero.X, hero.Y, -hero.Z} : hero;
    _hero = {scorer, place, std::abs(hero.Z) < 5.0f, {now, now + std::max(seconds, 0.6f)}};
}

void LiveCameraDirector::CancelHeroBeat() {
    _heroBeatPlaying = false;
    _hero.Time = {};
}

// ---- The moving shot

void LiveCameraDirector::Aim(const RallyView& rally, LiveCameraMotion motion) {
    const float now = rally.Now();
    _introPlaying = motion != LiveCameraMotion::Static && _intro.Holds(now) && !rally.InPlay();
    // The hero comes before the serve's view and the entrance, and skips Tension.
    if (_heroBeatPlaying) {
        _target = HeroShot(now);
        return;
    }
    _serveShot = motion == LiveCameraMotion::Static && ServeView && rally.Serving();
    _target = _serveShot ? Serve(rally) : Choose(rally, motion);
    _target = Tension(_target, rally, motion);
    if (_introPlaying) _target = CameraShot::Lerp(FromTheRoof, _target, _intro.Share(now));
}

void LiveCameraDirector::Move(LiveCameraMotion motion, float dt) {
    const bool isStatic = motion == LiveCameraMotion::Static;
    // There is nothing to ease here: the first shot has no start, the entrance is blended in Aim
    // already, and a still view without time passing goes straight to its target.
    if (!_started || _introPlaying || (isStatic && dt <= 0.0f)) {
        _started = true;
        _handOff.Place(_target, _serveShot);
        Place(_target);
    } else if (isStatic) {
        Place(_handOff.Settle(_shot, _target, _serveShot, dt));
    } else if (dt > 0.0f) {
        // Back in the still style, the next Settle then glides from wherever the rally has left
        // the camera.
        _handOff.Forget();
        Follow(motion, dt);
    }
}

void LiveCameraDirector::Place(const CameraShot& shot) {
    _shot = shot;
    // The springs start from here, so a change to a moving style begins at the shot on screen.
    _goal.Place(shot);
    _eased.Place(shot);
}

void LiveCameraDirector::Follow(LiveCameraMotion motion, float dt) {
    const float lag = motion == LiveCameraMotion::Gentle ? 1.0f : 0.75f;
    // The goal chases the target and the eased shot chases the goal, so a jump of the target
    // arrives softly. In the Follow style the lags are 0.75 s and then 0.6 s for the position. The
    // springs carry no roll.
    _goal.Position.Step(_target.Position, lag, 6.0f, dt);
    _goal.LookAt.Step(_target.LookAt, lag, 8.0f, dt);
    _goal.Lens.Step(_target.Lens, lag, 12.0f, dt);
    _eased.Position.Step(_goal.Position.Value, 0.8f * lag, 5.0f, dt);
    _eased.LookAt.Step(_goal.LookAt.Value, 0.7f * lag, 7.0f, dt);
    _eased.Lens.Step(_goal.Lens.Value, 0.8f * lag, 10.0f, dt);
    _shot = _eased.Shot();
}

void LiveCameraDirector::Hold(const RallyView& rally, LiveCameraMotion motion, float dt, const SafePicture& picture) {
    // A glide that has begun goes on to its old target during a hold, but a finger on the screen
    // stops it.
    const bool glidesOn = HandingOff() && !Finger && dt > 0.0f && motion == LiveCameraMotion::Static;
    if (glidesOn) Place(_handOff.Settle(_shot, _target, _serveShot, dt));
    if (!Finger && (rally.PlayedOffBlock() || rally.AttackAtUs())) {
        // A ball that comes at the player is worth a turn of the picture that he wanted still.
        rally.PlayedBall(_needed, false);
        _framed = Frame(rally, {.Live = true, .TurnOnly = true}, picture, dt);
        return;
    }
    if (glidesOn) _framed = CameraFraming::Applied(_shot, Fit());
    // Reached when no ball is worth a turn.
    _lean.Rest();
    _open.Rest();
    _dolly.Rest();
}

// ---- The framing

LiveCameraDirector::Subject LiveCameraDirector::Watch(const RallyView& rally) {
    constexpr float LooseLinger = 0.8f, LooseLead = 0.5f;
    rally.Needed(_needed);
    const float now = rally.Now();
    const Vec3 ball = rally.Ball();
    if (_heroBeatPlaying) return {};
    // A ball on the ground or far outside the court no longer counts, though a loose one holds the
    // framing for up to 0.8 s after it was last seen as such.
    if (!rally.InPlay() || !rally.IsBallFlying() || ball.Y < 0.0f || std::abs(ball.X) >= 12.0f ||
        std::abs(ball.Z) >= 16.0f)
        return {.Linger = now < _looseUntil};
    if (!rally.LooseOffBlock()) return {.Live = true};
    _looseUntil = now + LooseLinger;
    rally.LooseBall(_needed, LooseLead);
    return {.Live = true, .TurnOnly = true};
}

CameraShot LiveCameraDirector::Frame(const RallyView& rally, Subject subject, const SafePicture& picture, float dt) {
    constexpr CameraFraming::ReliefRange WelcomeRange{1.5f, 6.0f};
    CameraFraming::Fit wanted;
    if (subject.Live) wanted = CameraFraming::Solve(_shot, _needed, picture);
    if (subject.TurnOnly) {
        // The goals are kept, not the present values, so an opening under way still finishes while
        // just the lean changes.
        wanted.Open = _open.Goal.Value;
        wanted.Dolly = _dolly.Goal.Value;
    } else if (subject.Live) {
        // The further points are asked for only where the lean leaves room for them, and the fit
        // is then solved again.
        if (CameraFraming::Relief(wanted.Lean, WelcomeRange) > 0.0f) {
            rally.Wanted(_wanted);
            wanted = CameraFraming::Solve(_shot, _needed, picture, _wanted, WelcomeRange);
        }
        // On the way to a shot, the lens already opens as that shot will need it.
        wanted.Open = std::max(wanted.Open, CameraFraming::Solve(_target, _needed, picture).Open);
    }
    // Lingering repeats all three goals and so comes before the still style's ban on stepping
    // back.
    if (subject.Linger)
        wanted = {_lean.Goal.Value, _open.Goal.Value, _dolly.Goal.Value};
    else if (_guardHoldsPosition)
        wanted.Dolly = 0.0f;

    if (dt > 0.0f) {
        const float lag = _guardHoldsPosition ? 0.18f : 0.22f;
        _lean.Step(wanted.Lean, lag, _guardHoldsPosition ? 55.0f : 60.0f, dt);
        _open.Step(wanted.Open, lag, 40.0f, dt);
        _dolly.Step(wanted.Dolly, 2.0f * lag, 6.0f, dt);
    } else if (!_isFramed) {
        _lean.Place(wanted.Lean);
        _open.Place(wanted.Open);
        _dolly.Place(wanted.Dolly);
    }
    _isFramed = true;
    return CameraFraming::Applied(_shot, Fit());
}

} // namespace presentation
