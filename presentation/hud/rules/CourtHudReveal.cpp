/*
 * Derives alpha and scale from two moments, when the rise began and when the element will be gone,
 * so nothing needs a tick per frame.
 */
#include "presentation/hud/rules/CourtHudReveal.h"

#include <algorithm>

#include "base/Numbers.h"

namespace presentation {

namespace {

float ShareOf(double seconds, float of) { return base::Clamp01(static_cast<float>(seconds) / of); }

} // namespace

void CourtHudReveal::Set(bool wanted, RealMoment now) {
    if (wanted == _held) return;
    if (wanted) {
        // Must come before `_hideAt` is cleared: it reads the alpha of a fall still under way.
        Rise(now);
        _hideAt.reset();
    } else {
        _hideAt = now + Alpha(now) * FallSeconds;
    }
    _held = wanted;
}

void CourtHudReveal::Flash(RealMoment now, float seconds) {
    Rise(now);
    _hideAt = now + seconds;
    _held = false;
}

float CourtHudReveal::Alpha(RealMoment now) const {
    if (now < _shownAt) return 0.0f;
    return _hideAt ? std::min(Risen(now), ShareOf(*_hideAt - now, FallSeconds)) : Risen(now);
}

float CourtHudReveal::Scale(RealMoment now, bool reducedMotion) const {
    return reducedMotion ? 1.0f : 1.0f + Pop * (1.0f - Risen(now));
}

float CourtHudReveal::Risen(RealMoment now) const { return ShareOf(now - _shownAt, RiseSeconds); }
// At alpha 0.5 the start is set 0.07 s back, so the rise goes on from there without a jump.
void CourtHudReveal::Rise(RealMoment now) { _shownAt = now - Alpha(now) * RiseSeconds; }

} // namespace presentation
