#pragma once

#include <optional>

#include "presentation/hud/rules/Moment.h"

namespace presentation {

/// The short pause for joy or sorrow between the last rally and the results. It is armed when the match is decided,
/// and begins when the match ends.
class MatchFinishBeat {
public:
    static constexpr float WinHold = 1.8f;
    static constexpr float LossHold = 1.0f;
    /// With reduced motion, won or lost.
    static constexpr float QuietHold = 0.8f;
    static constexpr float WinHeroSeconds = 2.2f;
    static constexpr float LossHeroSeconds = 1.4f;
    /// Real seconds after which it is over whatever the match's clock does.
    static constexpr float Ceiling = 9.0f;

    /// How long the beat lasts on the match's clock.
    static float Hold(bool userWon, bool reducedMotion);

    // Each counts once.
    void Arm(bool userWon, bool reducedMotion, RealMoment now);
    void Begin(MatchMoment now);
    void Skip();

    bool Armed() const { return _armedAt.has_value(); }
    bool Running() const { return _endsAt.has_value(); }
    bool UserWon() const { return _userWon; }
    bool ReducedMotion() const { return _reducedMotion; }
    bool Finished(MatchMoment now, RealMoment realNow) const;
    /// How long the camera stays with the last hero; 0 for not at all.
    float HeroSeconds() const;

private:
    std::optional<RealMoment> _armedAt;
    std::optional<MatchMoment> _endsAt;
    bool _skipped = false;
    bool _userWon = false;
    bool _reducedMotion = false;
};

} // namespace presentation
