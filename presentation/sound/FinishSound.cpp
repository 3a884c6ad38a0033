/*
 * Keeps the sting, crowd and hall in order through two times, of which at most one is set: a
 * request sets the due time, and the sting's start swaps it for the end.
 */
#include "presentation/sound/FinishSound.h"

#include <algorithm>

#include "base/Numbers.h"

namespace presentation {

void FinishSound::RequestSting(bool won, float now, float hush) {
    _stingWon = won;
    _stingEnds = -1.0f;
    _stingAt = now + hush;
}

void FinishSound::StingStarted(float now, float length) {
    _stingAt = -1.0f;
    _stingEnds = now + length;
}

bool FinishSound::StingHolds(float now) const {
    return _stingAt >= 0.0f || (_stingEnds >= 0.0f && now < _stingEnds + CrowdAfterSting);
}

void FinishSound::Cancel() { _stingAt = _stingEnds = -1.0f; }

float FinishSound::CrowdLevel(float level, bool onResults, float dt) {
    return onResults ? 1.0f : std::max(0.0f, level - dt / CrowdFadeOut);
}

float FinishSound::HallLevel(float now, float hallStarted) {
    // A hall started at 10 s stands at 0.5 at 11.5 s and at 1 from 13 s on.
    return hallStarted < 0.0f ? 0.0f : base::Clamp01((now - hallStarted) / HallLead);
}

} // namespace presentation
