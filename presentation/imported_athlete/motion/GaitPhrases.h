#pragma once

#include "presentation/imported_athlete/BodyFrame.h"

namespace presentation {

/// The steps with which a body starts to run, stops, and goes in and out of a blocker's posture.
class GaitPhrases {
public:
    /// Takes the motion that is wanted now. Afterwards `Playing` tells whether a phrase is played on the way to it.
    /// True when a start has just ended, so that the next stride begins anew.
    bool Step(const BodyFrame& frame, ImportedMotion target);
    std::optional<ImportedMotion> Playing() const { return _phrase; }
    /// Seconds on the clip of the phrase that is played; once for each frame. A start follows the ground that the body
    /// covers, and waits with it.
    float Source(const BodyFrame& frame, const MotionRecord& phrase);

    /// The motion that was wanted last, and since when.
    std::optional<ImportedMotion> Requested() const { return _requested; }
    float ChangedAt() const { return _changedAt; }
    void Clear() { *this = {}; }

    static bool IsStart(ImportedMotion phrase) {
        return phrase == ImportedMotion::SprintStart || phrase == ImportedMotion::WalkStart;
    }
    /// Seconds into a start that has covered so many metres; nothing once it is over.
    static std::optional<float> StartSource(ImportedMotion phrase, float metres);

private:
    std::optional<ImportedMotion> PhraseTo(ImportedMotion target, const SampleRequest& ask) const;
    bool IsDue(const BodyFrame& frame) const;
    /// Metres of a figure of the measured size, this frame's included.
    float StartedBy(const BodyFrame& frame) const;

    std::optional<ImportedMotion> _requested;
    float _changedAt = 0.0f;
    std::optional<ImportedMotion> _phrase;
    /// Metres since the start began, and how far its clip is.
    float _startDistance = 0.0f;
    float _startSource = 0.0f;
};

} // namespace presentation
