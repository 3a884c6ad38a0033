#pragma once

#include <cstdint>
#include <string_view>

namespace app {
struct PlayerPreferences;
} // namespace app

namespace presentation {

struct HudSkin;
class HudState;
struct LessonStyles;

/// The two switches at the top of every match: how to play, and how much help to see.
class HudSwitches {
public:
    explicit HudSwitches(HudState& state) : _state(state) {}

    /// `points` draws the eye to the choice of controls; `underPanel` when a warm-up's panel lies below it.
    void Draw(const HudSkin& skin, const LessonStyles& styles, bool points, bool underPanel);

    /// 0 all hints, 1 none about swipes, 2 none.
    static int HintLevel(const app::PlayerPreferences& preferences);

private:
    void DrawControls(const HudSkin& skin, const LessonStyles& styles);
    void DrawHints(const HudSkin& skin, const LessonStyles& styles);
    void Point(const HudSkin& skin, const LessonStyles& styles, bool underPanel) const;

    HudState& _state;
};

} // namespace presentation
