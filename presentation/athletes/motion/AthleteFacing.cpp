/*
 * Turns a yaw towards what matters most at the moment, with limits on speed and acceleration.
 * Step() first brings `_wind`, the turn away from the net, up to date, then decides whether the
 * athlete runs facing ahead, picks a yaw, chooses the way round to it and moves by one frame. Yaw
 * and wind advance by the same step, so that full turns stay counted and a later turn can unwind
 * them. Chasing, lunging and the focus offset are kept between frames.
 */
#include "presentation/athletes/motion/AthleteFacing.h"

using engine::Vec3;

namespace presentation {
namespace {

// Speeds in m/s and ways in metres from which on an athlete runs facing ahead instead of stepping.
constexpr float FastSideways = 3.2f;
constexpr float FastSidewaysRelease = 2.2f;
constexpr float FastBackpedal = 4.2f;
constexpr float FastMinimumDistance = 1.0f;
constexpr float FastBackpedalMinimumDistance = 2.0f;
constexpr float RunBeforeAttackDistance = 3.5f;
/// This near, a runner faces the net again.
constexpr float ArrivedDistance = 0.65f;

constexpr float SquareUpSeconds = 0.45f;
constexpr float SquareUpDistance = 2.0f;
/// Until then a passer runs facing ahead.
constexpr float PassTurnSeconds = 0.65f;

// Degrees.
constexpr float MaxWind = 240.0f;
constexpr float MaxUnwindTurn = 300.0f;
constexpr float AboutFace = 135.0f;
constexpr float MaxAttentionTurn = 60.0f;
constexpr float MaxFocusTurn = 40.0f;
/// The focus stays as it was for what lies farther round.
constexpr float FocusSight = 100.0f;

// Under a millimetre of travel gives no direction to face.
bool Moved(const AthleteFacing::Situation& now) { return engine::LengthSquared(now.Travel) > 1e-6f; }

/// What a turn may reach: degrees per second, and per second again.
struct TurnPace {
    float Speed;
    float Acceleration;
};

TurnPace PaceOfTurn(float turn, float secondsToAttack) {
    if (!std::isfinite(secondsToAttack) || std::abs(turn) <= 40.0f) return {360.0f, 2400.0f};
    const float inTime = std::abs(turn) / std::max(secondsToAttack - 0.1f, 0.05f) * 1.3f;
    return {base::Clamp(inTime, 360.0f, 720.0f), 4800.0f};
}

} // namespace

engine::Quaternion AthleteFacing::Step(const Situation& now) {
    const float netYaw = YawOf(now.NetFacing);
    if (now.Reset || !_initialized) {
        *this = {};
        _yaw = _netYaw = netYaw;
        _initialized = _windKnown = true;
        return Rotation();
    }
    // After Adopt() without a wind, or when the net lies in another direction, the wind is
    // measured anew by the shortest way; full turns are forgotten.
    if (!_windKnown || std::abs(Wrapped(_netYaw, netYaw)) > 0.01f) {
        _wind = Wrapped(netYaw, _yaw);
        _netYaw = netYaw;
        _windKnown = true;
    }
    // Has to come before DecideToChase(), which divides by the time step.
    if (now.Dt <= 0.0f) return Rotation();
    // In the air the yaw stays as it is, and after the landing a turn starts from rest.
    if (now.Airborne) {
        _speed = 0.0f;
        return Rotation();
    }
    DecideToChase(now);
    TurnBy(TurnTo(WantedYaw(now), now), now);
    return Rotation();
}

void AthleteFacing::DecideToChase(const Situation& now) {
    const float pace = now.Travel.Length() / now.Dt;
    const float ahead = Vec3::Dot(now.Travel, now.NetFacing * engine::Forward);
    // Less than half of the way leads to or from the net, so the run is more than 60 degrees off
    // that line.
    const bool sideways = pace > 0.01f && std::abs(ahead) < 0.5f * now.Travel.Length();
    const bool attacked = std::isfinite(now.SecondsToAttack);

    if (!now.Moving || now.Block || now.Contact) {
        _chasing = false;
    } else if (now.Remaining > now.ChaseDistance ||
               (pace > FastSideways && sideways && now.Remaining > FastMinimumDistance) ||
               (pace > FastBackpedal && now.Remaining > FastBackpedalMinimumDistance)) {
        // With an attack to come, a short way does not start a chase, but one that already runs
        // goes on. Between the limits for starting and stopping the last decision holds, which
        // keeps the body from flickering between the two.
        if (now.Remaining > RunBeforeAttackDistance || !attacked) _chasing = true;
    } else if (now.Remaining < ArrivedDistance && pace < FastSidewaysRelease) {
        _chasing = false;
    }
    // Comes last to overrule the rest: close to his place with the attack near, he faces up even
    // if a long chase distance was not the reason to run.
    if (now.Remaining <= SquareUpDistance && attacked && now.SecondsToAttack < SquareUpSeconds) _chasing = false;
}

// The first reason that applies wins: contact, run, block, touch, focus. A contact gives way to
// the run only while a pass is still far off.
float AthleteFacing::WantedYaw(const Situation& now) {
    const bool passIsFar = std::isfinite(now.SecondsToPass) && now.SecondsToPass > PassTurnSeconds;
    const bool runsToPass = _chasing && Moved(now) && passIsFar;
    if (engine::LengthSquared(now.ContactForward.Horizontal()) > 1e-6f && !runsToPass) return YawOf(now.ContactForward);
    if (_chasing && Moved(now)) return YawOf(now.Travel);
    if (now.Block) return _netYaw;
    if (now.Contact && engine::LengthSquared(now.Attention) > 0.04f) {
        const float turn = Wrapped(_netYaw, YawOf(now.Attention));
        return _netYaw + base::Clamp(turn, -MaxAttentionTurn, MaxAttentionTurn);
    }
    if (now.Focus.HorizontalLength() > 0.5f) {
        const float turn = Wrapped(_netYaw, YawOf(now.Focus));
        // A focus 70 degrees round gives an offset of 40; one at 120 degrees leaves the last
        // offset in place.
        if (std::abs(turn) <= FocusSight) _focusOffset = base::Clamp(turn, -MaxFocusTurn, MaxFocusTurn);
    } else if (!now.HoldFocus) {
        _focusOffset = 0.0f;
    }
    return _netYaw + _focusOffset;
}

// Unwinding comes first and is final. Only a turn of at least 135 degrees may then go the long way
// for the ball: with a wanted turn of 150, no wind and the ball at -90, it becomes -210.
float AthleteFacing::TurnTo(float yaw, const Situation& now) const {
    const float delta = Wrapped(_yaw, yaw);
    const float turn = Unwinding(_wind, delta);
    if (turn != delta || std::abs(delta) < AboutFace || now.Ball.HorizontalLength() <= 0.5f) return turn;

    // Turning about, he keeps the ball in sight.
    const float otherWay = delta < 0.0f ? delta + 360.0f : delta - 360.0f;
    const float ball = Wrapped(_yaw, YawOf(now.Ball));
    const bool ballIsThere = std::abs(ball) > 20.0f && std::abs(ball) < 160.0f && ball * otherWay > 0.0f;
    // A body already turning fast the other way would have to brake and swing back, so it keeps
    // its direction.
    const bool canStillChoose = std::abs(_speed) < 90.0f || _speed * otherWay > 0.0f;
    return ballIsThere && canStillChoose && std::abs(otherWay + _wind) <= MaxWind ? otherWay : delta;
}

void AthleteFacing::TurnBy(float turn, const Situation& now) {
    TurnPace pace = _chasing ? TurnPace{720.0f, 4800.0f} : PaceOfTurn(turn, now.SecondsToAttack);
    if (!std::isfinite(now.SecondsToContact)) {
        _lunging = false;
    } else {
        const float inTime = std::abs(turn) / std::max(now.SecondsToContact, 0.05f) * 1.5f;
        // Once begun, a lunge lasts until no contact is expected any more; 120 degrees in 0.4
        // seconds ask for 450 degrees per second and start one.
        if (inTime > 360.0f || now.FinishTurn) _lunging = true;
        if (_lunging) pace = {base::Clamp(inTime, 360.0f, 1440.0f), 14400.0f};
    }
    // The speed shrinks with what is left of the turn, so the body eases in: at the usual factor,
    // 20 degrees ask for 180 degrees per second.
    const float wanted = base::Clamp(turn * (_lunging ? 18.0f : 9.0f), -pace.Speed, pace.Speed);
    _speed = engine::MoveTowards(_speed, wanted, pace.Acceleration * now.Dt);
    float step = _speed * now.Dt;
    // A step past the goal ends on it. One against the turn is let through, since the speed is
    // still being reversed.
    if (step * turn > 0.0f && std::abs(step) > std::abs(turn)) {
        step = turn;
        _speed = 0.0f;
    }
    _yaw += step;
    _wind = Wound(_wind + step);
}

void AthleteFacing::Adopt(engine::Quaternion facing) {
    _initialized = true;
    _yaw = YawOf(facing);
    _speed = 0.0f;
    _chasing = false;
    _windKnown = false;
}

void AthleteFacing::Adopt(engine::Quaternion facing, engine::Quaternion netFacing, float wind) {
    Adopt(facing);
    _wind = wind;
    _netYaw = YawOf(netFacing);
    // The other Adopt() has just cleared this, so it has to be set after that call.
    _windKnown = true;
}

float AthleteFacing::WindOf(engine::Quaternion facing, engine::Quaternion netFacing) const {
    const float yaw = YawOf(facing);
    const float netYaw = YawOf(netFacing);
    // The counted wind holds only for the very pose it belongs to. There it can say -200, where
    // the shortest way would say 160.
    const bool known = _windKnown && std::abs(Wrapped(yaw, _yaw)) < 0.01f && std::abs(Wrapped(netYaw, _netYaw)) < 0.01f;
    return known ? _wind : Wrapped(netYaw, yaw);
}

// With a wind of 150, a turn of 120 would reach 270, so -240 is taken and leaves -90. With 200 and
// 50 the way back would be -310, which is too far, and 50 stays.
float AthleteFacing::Unwinding(float wind, float delta) {
    const float otherWay = delta < 0.0f ? delta + 360.0f : delta - 360.0f;
    return std::abs(wind + delta) > MaxWind && std::abs(otherWay) <= MaxUnwindTurn ? otherWay : delta;
}

float AthleteFacing::Wound(float wind) { return std::abs(wind) >= 360.0f ? wind - 360.0f * base::Sign(wind) : wind; }

float AthleteFacing::YawOf(Vec3 direction) { return engine::Degrees(std::atan2(direction.X, direction.Z)); }

float AthleteFacing::YawOf(engine::Quaternion rotation) { return rotation.EulerAngles().Y; }

// From 350 to 10 is 20, and from 10 to 350 is -20; exactly half a turn comes out as 180.
float AthleteFacing::Wrapped(float a, float b) {
    float difference = std::fmod(b - a, 360.0f);
    if (difference < 0.0f) difference += 360.0f;
    return difference > 180.0f ? difference - 360.0f : difference;
}

} // namespace presentation
