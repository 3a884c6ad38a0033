#pragma once

#include <optional>

#include "presentation/hud/rules/Moment.h"

namespace presentation {

/// Fades an element of the match display in, with a small pop, and out. One that was never set is fully shown.
class CourtHudReveal {
public:
    static constexpr float RiseSeconds = 0.14f;
    /// From full alpha.
    static constexpr float FallSeconds = 0.18f;
    /// How much larger an element begins.
    static constexpr float Pop = 0.1f;

    /// Holds the element, or lets it fall.
    void Set(bool wanted, RealMoment now);
    /// Shows it now; it is gone after that time.
    void Flash(RealMoment now, float seconds);

    bool Held() const { return _held; }
    /// 0 to 1.
    float Alpha(RealMoment now) const;
    bool Visible(RealMoment now) const { return Alpha(now) > 0.002f; }
    float Scale(RealMoment now, bool reducedMotion) const;

private:
    /// The part of the rise that is done, 0 to 1.
    float Risen(RealMoment now) const;
    /// From the alpha that the element has.
    void Rise(RealMoment now);

    RealMoment _shownAt;
    /// When it will be gone; none while it stays.
    std::optional<RealMoment> _hideAt;
    bool _held = false;
};

} // namespace presentation
