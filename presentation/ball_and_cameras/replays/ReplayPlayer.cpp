/*
 * Plays a segment by moving a match time through its take. `Start` fits the speed and readies
 * dressing and camera; each `Step` advances the time, blends the two frames around it, poses the
 * cast, and only then lets camera and dressing follow the blended ball. `Step` does not clean up
 * when it returns false: that is left to `End`, which shows the live bodies again and turns the
 * camera off.
 */
#include "presentation/ball_and_cameras/replays/ReplayPlayer.h"

#include <cmath>

#include "engine/core/Time.h"
#include "gameplay/physics/BallFlightPlan.h"
#include "presentation/ball_and_cameras/replays/ReplayCast.h"

using base::Clamp01;
using engine::Quaternion;
using engine::Vec3;

namespace presentation {
namespace {

/// Seconds around a contact in which the ball is drawn nearer to it, and by how many metres at most.
constexpr float NudgeSeconds = 0.14f;
constexpr float LongestNudge = 0.1f;

Vec3 PathOf(const Take::Moment& moment) {
    return moment.Flight ? moment.Flight->PositionAt(moment.Time) : moment.Ball.Position;
}

} // namespace

// The dressing takes the camera's eye, so `_camera` has to stay declared before `_dressing`.
ReplayPlayer::ReplayPlayer(engine::Node& owner, ReplayCast& cast)
    : _cast(cast), _camera(owner), _dressing(owner, _camera.Eye()) {}

void ReplayPlayer::Start(const ReplaySegment& segment, const ReplayShot& shot, const CourtCast& onCourt, float slowest,
                         float available) {
    // The copy still points to the take through `Source`, which `Step` reads anew each time, so
    // the take has to last until the segment is over.
    _segment = segment;
    _shot = shot;
    ReplaySpeed::Moments moments{.Contact = segment.ContactAt, .Landing = segment.LandingAt};
    if (segment.Combination) moments.Combination = segment.Combination->StrikeAt;
    _speed = ReplaySpeed::Fit(moments, slowest, segment.First, segment.End, available);
    _time = segment.First;
    _startedAt = engine::Time::Now();
    _dressing.Begin(segment, _cast, onCourt);
    _camera.TurnOn();
    _camera.Cut();
}

bool ReplayPlayer::Step() {
    _time += engine::Time::Delta() * _speed.At(_time);
    const Take& take = *_segment.Source;
    if (_time >= _segment.End || take.Count() < 2) return false;

    // Leaves room for `first + 1`: with 100 frames the index is 98 at most.
    const int first = std::clamp(take.FirstFrom(_time) - 1, 0, take.Count() - 2);
    const Take::Frame from = take[first], to = take[first + 1];
    // The floor keeps two frames of the same time from dividing by zero.
    const float share = Clamp01((_time - from.Moment.Time) / std::max(to.Moment.Time - from.Moment.Time, 0.0001f));
    const Take::BallPlace ball = BallBetween(from, to, share);
    if (!_cast.Show(from, to, share, ball)) return false;

    _camera.Follow(_segment, _shot, _time, ball.Position);
    _cast.FaceStars(Eye().Owner().Position(), _time * 200.0f);
    _dressing.Draw(_segment, _time, ball.Position);
    return true;
}

Take::BallPlace ReplayPlayer::BallBetween(const Take::Frame& from, const Take::Frame& to, float share) const {
    const Take::Moment &a = from.Moment, &b = to.Moment;
    // Exact between two frames of one flight. What the ball was drawn beside its path, it is drawn beside it again.
    const Vec3 pathA = PathOf(a), pathB = PathOf(b);
    Vec3 path = a.Flight && a.Flight == b.Flight ? a.Flight->PositionAt(_time) : Vec3::Lerp(pathA, pathB, share);
    // At 0.07 seconds from the contact this is 0.5, so the ball moves up to 0.05 metres towards
    // it.
    const float near = 1.0f - std::abs(_time - _segment.ContactAt) / NudgeSeconds;
    if (near > 0.0f) path = engine::MoveTowards(path, _segment.Contact, LongestNudge * near);
    // Zero for a frame without a flight, where the drawn place is the path itself.
    const Vec3 beside = Vec3::Lerp(a.Ball.Position - pathA, b.Ball.Position - pathB, share);
    return {path + beside, Quaternion::Slerp(a.Ball.Rotation, b.Ball.Rotation, share),
            Vec3::Lerp(a.Ball.Scale, b.Ball.Scale, share), Quaternion::Slerp(a.Ball.Spin, b.Ball.Spin, share)};
}

void ReplayPlayer::End() {
    _cast.ShowLive();
    _camera.TurnOff();
    _dressing.End();
}

float ReplayPlayer::Veil() const {
    // Counts real seconds, whatever the speed of the replay: 0.09 seconds after the start it is
    // 0.5.
    const float opening = 1.0f - Clamp01((engine::Time::Now() - _startedAt) / Fade);
    const float closing = 1.0f - Clamp01(_speed.RealSeconds(_time, _segment.End) / Fade);
    return std::max(opening, closing);
}

} // namespace presentation
