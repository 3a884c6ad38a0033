#pragma once

#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// The steps with which a body starts to run, stops, and goes in and out of a blocker's posture.
class GaitPhrases {
public:
    /// Takes the motion that is wanted now. Afterwards `Playing` tells whether a phrase is played on the way to it.
    /// True when a start has just ended, so that the next stride begins anew.
    bool Step(const BodyFrame& frame, ImportedMotion target) {
        if (_requested != target) _changedAt = frame.Time;
        _requested = target;
        return false;
    }
    /// Unbuilt: no phrase is ever played.
    std::optional<ImportedMotion> Playing() const { return std::nullopt; }
    /// Seconds on the clip of the phrase that is played; once for each frame.
    float Source(const BodyFrame& /*frame*/, const MotionRecord& phrase) { return phrase.SegmentBegin; }

    /// The motion that was wanted last, and since when.
    std::optional<ImportedMotion> Requested() const { return _requested; }
    float ChangedAt() const { return _changedAt; }
    void Clear() { *this = {}; }

private:
    std::optional<ImportedMotion> _requested;
    float _changedAt = 0.0f;
};

} // namespace presentation
