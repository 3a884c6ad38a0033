/*
 * Times a pause on two clocks: `Arm` stores the real start and the outcome, `Begin` derives the
 * end on the match's clock, and `Finished` asks both.
 */
#include "presentation/hud/rules/MatchFinishBeat.h"

namespace presentation {

float MatchFinishBeat::Hold(bool userWon, bool reducedMotion) {
    if (reducedMotion) return QuietHold;
    return userWon ? WinHold : LossHold;
}

void MatchFinishBeat::Arm(bool userWon, bool reducedMotion, RealMoment now) {
    if (Armed()) return;
    _armedAt = now;
    _userWon = userWon;
    _reducedMotion = reducedMotion;
}

void MatchFinishBeat::Begin(MatchMoment now) {
    if (Armed() && !Running()) _endsAt = now + Hold(_userWon, _reducedMotion);
}

// A skip before `Arm` is lost.
void MatchFinishBeat::Skip() { _skipped = Armed(); }

// The ceiling counts from `Arm`, so a beat that never began ends too.
bool MatchFinishBeat::Finished(MatchMoment now, RealMoment realNow) const {
    if (!Armed()) return false;
    return _skipped || (Running() && now >= *_endsAt) || realNow - *_armedAt >= Ceiling;
}

float MatchFinishBeat::HeroSeconds() const {
    if (_reducedMotion) return 0.0f;
    return _userWon ? WinHeroSeconds : LossHeroSeconds;
}

} // namespace presentation
