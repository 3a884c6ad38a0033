#pragma once

#include <string>

#include "presentation/ball_and_cameras/replays/ReplayAngles.h"
#include "presentation/ball_and_cameras/replays/ReplayFraming.h"
#include "presentation/ball_and_cameras/replays/ReplaySegment.h"

namespace presentation {

class CourtCast;
class ReplayCast;

/// Where the camera of one segment stands: an angle, moved until ball, hitter and seats are all where they should be.
class ReplayShot {
public:
    ReplayShot() = default;
    /// The shot of a point's end.
    static ReplayShot OfFinish(const ReplaySegment& segment, const ReplayCast& cast, const CourtCast& onCourt,
                               ReplayAngles::Finish finish);
    /// The shot of a save, from one of the places to try.
    static ReplayShot OfSave(const ReplaySegment& segment, const ReplayCast& cast, const ReplayAngles::Rescue& rescue,
                             float side, ReplayAngles::SaveTry from);

    const ReplayAngle& Angle() const { return _angle; }
    /// Moved farther away, to have the hitter in the picture.
    bool StandsBack() const { return _standsBack; }
    /// The eye wanders slowly past the play, within the hall.
    engine::Vec3 EyeAt(const ReplaySegment& segment, float time) const;

private:
    ReplayShot(ReplayAngle angle, bool standsBack) : _angle(std::move(angle)), _standsBack(standsBack) {}

    void KeepClearOfTheBall(const ReplaySegment& segment);
    void LeaveTheSeats(const Take& take);
    void RiseOverHeads(const ReplaySegment& segment, const ReplayCast& cast, const CourtCast& onCourt);
    bool Fits(const ReplaySegment& segment, const ReplayCast& cast) const;
    float Distance() const { return _standsBack ? 8.5f : 5.5f; }

    ReplayAngle _angle;
    bool _standsBack = false;
};

} // namespace presentation
