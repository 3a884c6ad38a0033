#pragma once

#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Plays a block so that its clip takes off, meets the ball and lands when the action does.
class BlockClock {
public:
    /// Unbuilt: seconds on the clip, which runs as fast as the action.
    float Source(const BodyFrame& frame, const MotionRecord& motion) { return motion.SourceTime(frame.Elapsed); }
    /// The same before the action has begun, so many seconds ahead of it.
    float PreSource(const BodyFrame& /*frame*/, const MotionRecord& motion, float /*lead*/) {
        return motion.SegmentBegin;
    }
    /// The clip's time so far into the action; nothing when it is not the one that was drawn last. Changes nothing.
    std::optional<float> SourceAt(const MotionRecord& motion, const gameplay::AthleteAction& /*action*/,
                                  float elapsed) const {
        return motion.SourceTime(elapsed);
    }
    /// Seconds of the clip for each second.
    float Rate() const { return 1.0f; }
    void Clear() { *this = {}; }
};

/// Plays a step along the net by the way that it covers.
class BlockStepClock {
public:
    /// Unbuilt: seconds on the clip, by the step's progress alone.
    float Source(const BodyFrame& frame, const MotionRecord& motion) {
        return base::Lerp(motion.SegmentBegin, motion.SegmentEnd, base::Clamp01(frame.Ask.ActionProgress));
    }
    float Rate() const { return 1.0f; }
    /// Another motion is played: the next step begins anew.
    void Leave() {}
};

} // namespace presentation
