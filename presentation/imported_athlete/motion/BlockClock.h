#pragma once

#include <cstdint>

#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// Plays a block so that its clip takes off, meets the ball and lands when the action does.
class BlockClock {
public:
    /// Seconds on the clip; once for each frame.
    float Source(const BodyFrame& frame, const MotionRecord& motion);
    /// The same before the action has begun, so many seconds ahead of it.
    float PreSource(const BodyFrame& frame, const MotionRecord& motion, float lead);
    /// The clip's time so far into the action; nothing when it is not the one that was drawn last. Changes nothing.
    std::optional<float> SourceAt(const MotionRecord& motion, const gameplay::AthleteAction& action,
                                  float elapsed) const;
    /// Seconds of the clip for each second.
    float Rate() const { return _rate; }
    void Clear() { *this = {}; }

private:
    struct Reading {
        float Source;
        float Rate;
    };
    Reading Read(const MotionRecord& motion, const gameplay::AthleteActionProfile& profile, float elapsed) const;

    std::int64_t _action = -1;
    /// Into the action, when its clip begins to load the jump.
    float _start = 0.0f;
    float _rate = 1.0f;
    /// What was drawn last before the action, and when.
    std::optional<float> _preSource;
    float _preAt = 0.0f;
    /// By which that is ahead of the clock; it fades from so far into the action on.
    float _offset = 0.0f;
    float _offsetFrom = 0.0f;
};

/// Plays a step along the net by the way that it covers.
class BlockStepClock {
public:
    /// Begins anew when another step follows the last one; answers where that was left on the clip.
    std::optional<float> EndStep(const BodyFrame& frame);
    /// Seconds on the clip. It runs neither back nor faster than legs do.
    float Source(const BodyFrame& frame, const MotionRecord& motion);
    float Rate() const { return _rate; }
    /// Another motion is played: the next step begins anew.
    void Leave() { _source.reset(); }

private:
    std::optional<float> _source;
    float _progress = 0.0f;
    float _rate = 1.0f;
};

} // namespace presentation
