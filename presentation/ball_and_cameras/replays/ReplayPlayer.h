#pragma once

#include "presentation/ball_and_cameras/replays/ReplayCamera.h"
#include "presentation/ball_and_cameras/replays/ReplayDressing.h"
#include "presentation/ball_and_cameras/replays/ReplaySegment.h"
#include "presentation/ball_and_cameras/replays/ReplayShot.h"
#include "presentation/ball_and_cameras/replays/ReplaySpeed.h"
#include "presentation/ball_and_cameras/replays/Take.h"

namespace presentation {

class CourtCast;
class ReplayCast;

/// Shows one segment after the other: moves everybody through the recorded poses, and films them.
class ReplayPlayer {
public:
    /// Both outlive the player.
    ReplayPlayer(engine::Node& owner, ReplayCast& cast);

    /// Begins a segment; the picture comes with the next `Step`. It begins at `slowest`, or faster where it would not
    /// fit into `available` real seconds.
    void Start(const ReplaySegment& segment, const ReplayShot& shot, const CourtCast& onCourt, float slowest,
               float available);
    /// Shows the next moment. False when the segment is over, or a body is gone.
    bool Step();
    /// Gives the picture and everybody in it back to the match.
    void End();

    const ReplaySegment& Segment() const { return _segment; }
    const ReplayShot& Shot() const { return _shot; }
    engine::Camera& Eye() const { return _camera.Eye(); }
    /// The moment that is shown; match time.
    float Time() const { return _time; }
    /// How black the picture is: at the ends of each segment.
    float Veil() const;
    /// Seconds of black fading, at each end.
    static constexpr float Fade = 0.18f;

private:
    Take::BallPlace BallBetween(const Take::Frame& from, const Take::Frame& to, float share) const;

    ReplayCast& _cast;
    ReplayCamera _camera;
    ReplayDressing _dressing;
    ReplaySegment _segment;
    ReplayShot _shot;
    ReplaySpeed _speed;
    float _time = 0.0f;
    /// Real time.
    float _startedAt = 0.0f;
};

} // namespace presentation
