#pragma once

#include <optional>
#include <utility>

#include "presentation/hud/rules/CourtHudReveal.h"

namespace presentation {

struct HudSkin;
class HudState;

/// What floats at the top of the screen: the pause button, the tag of a match point and, in a wide window, the score.
class TopChrome {
public:
    TopChrome(HudState& state, const HudSkin& skin) : _state(state), _skin(skin) {}

    /// In each GUI pass, also in those that do not draw it.
    void TrackScore();
    void Draw();

    bool MatchPointTagVisible() const;
    /// The developer's switch, which only a match outside the application has.
    bool ShowsDebug() const { return _showsDebug; }

private:
    void DrawPauseControl();
    void PressPause();
    void DrawDebugSwitch();
    void DrawScore() const;
    void DrawMatchPointTag() const;

    HudState& _state;
    const HudSkin& _skin;
    CourtHudReveal _scoreReveal;
    /// Near and far.
    std::optional<std::pair<int, int>> _score;
    bool _showsDebug = false;
};

} // namespace presentation
