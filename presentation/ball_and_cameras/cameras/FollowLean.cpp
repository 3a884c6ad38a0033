/*
 * Adds a turn towards the ball to a shot that something else has already moved. In each frame
 * Headroom measures how hard that move pulls, Choose picks a lean with its lag and its limit, and
 * Follow eases towards it through two springs in a row. The limit then acts on the real turning
 * speed, so a sudden change of wish bends the movement without a jerk.
 */
#include "presentation/ball_and_cameras/cameras/FollowLean.h"

#include <algorithm>

#include "presentation/ball_and_cameras/cameras/ActionCameraTuning.h"
#include "presentation/ball_and_cameras/cameras/CameraFraming.h"

namespace presentation {

using engine::Vec2;
using engine::Vec3;

namespace {

constexpr float MostPush = 100.0f;
constexpr float Linger = 0.8f;
constexpr float AttackEase = 0.12f;

bool IsNone(Vec2 lean) { return Vec2::Dot(lean, lean) < 1e-6f; }

} // namespace

CameraShot FollowLean::Follow(const RallyView& rally, const CameraShot& shot, float dt, bool hold,
                              const SafePicture& picture) {
    constexpr float MostTurn = 60.0f;
    const Wish wish = Choose(rally, shot, hold, Headroom(shot, dt), picture);
    const bool isReleased = wish.Lean == Vec2{};
    // The mark lasts until the lean has died away or another kind of ball asks for one; till then
    // the way back keeps to the headroom too.
    if (isReleased ? IsNone(_lean.Value) : !rally.PlayedOffBlock()) _playedRelease = false;
    _following = rally.Now() < _looseUntil;

    if (dt > 0.0f) {
        _goal.Step(wish.Lean, wish.Ease, MostTurn, dt);
        const Vec2 before = _lean.Value;
        _lean.Step(_goal.Value, wish.Ease, MostTurn, dt);
        Vec2 change = (_lean.Value - before) / dt - _turnRate;
        // With a push of 100 and a frame of 0.02 s, the speed may change by 2 degrees per second
        // at most.
        if (const float most = wish.Push * dt, size = change.Length(); size > most) change = change * (most / size);
        _turnRate = _turnRate + change;
        // Replaces the spring's own result, so that the lean follows the limited speed.
        _lean.Value = before + _turnRate * dt;
    }
    if (IsNone(_lean.Value)) return shot;
    CameraShot turned = CameraFraming::Applied(shot, {_lean.Value});
    turned.Roll = shot.Roll;
    return turned;
}

/// What a played ball may add to the pull that the move itself has on the look point.
float FollowLean::Headroom(const CameraShot& shot, float dt) {
    constexpr float MostPull = 36.0f;
    float pull = 0.0f;
    if (dt > 0.0f) {
        const Vec3 velocity = (shot.LookAt - _look) / dt;
        // The change of the look point's velocity is its acceleration. At a pull of 26 and a
        // distance of 15 m, 10 / 15 radians leave about 38 degrees per second squared; from a pull
        // of 36 on nothing is left, and the turn keeps its speed.
        pull = Vec3::Distance(velocity, _lookVelocity) / dt;
        _lookVelocity = velocity;
    }
    _look = shot.LookAt;
    const float distance = std::max(1.0f, Vec3::Distance(shot.Position, shot.LookAt));
    return base::Clamp(engine::Degrees((MostPull - pull) / distance), 0.0f, MostPush);
}

FollowLean::Wish FollowLean::Choose(const RallyView& rally, const CameraShot& shot, bool hold, float headroom,
                                    const SafePicture& picture) {
    constexpr float Ease = 0.22f, ReleaseEase = 0.7f, LooseLead = 0.7f;
    const float now = rally.Now();
    const auto lean = [&] { return CameraFraming::Solve(shot, _points, picture).Lean; };
    // The order is the priority: a loose ball, then a played one, then our attack.
    if (rally.LooseOffBlock()) {
        rally.LooseBall(_points, LooseLead);
        _looseLean = lean();
        _looseUntil = now + Linger;
        return {_looseLean, Ease, MostPush};
    }
    if (rally.PlayedOffBlock()) {
        rally.PlayedBall(_points, !hold);
        _playedRelease = true;
        return {lean(), Ease, headroom};
    }
    if (rally.OurAttackFlying()) {
        rally.AttackFlight(_points, ActionCameraTuning::Reach);
        _attackLean = lean();
        // While a contact is planned, the lean does not linger after the flight.
        _attackUntil = rally.Contact() ? LongAgo : now + Linger;
        return {_attackLean, AttackEase, MostPush};
    }
    if (!rally.InPlay()) {
        if (now < _looseUntil) return {_looseLean, Ease, MostPush};
        if (now < _attackUntil) return {_attackLean, AttackEase, MostPush};
    }
    return {{}, ReleaseEase, _playedRelease ? headroom : MostPush};
}

void FollowLean::Reset() {
    // Assigning {} would clear the points too, so they are moved out first.
    RallyView::Points kept = std::move(_points);
    *this = {};
    _points = std::move(kept);
}

} // namespace presentation
