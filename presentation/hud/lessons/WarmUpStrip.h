#pragma once

#include <functional>

#include "engine/core/Rect.h"

namespace presentation {

struct CourtHudLayout;
struct HudSkin;
class HudState;
struct LessonStyles;
struct WarmUpPanel;

/// A warm-up's exercises and score at the top of the screen, and the question after a series at its foot.
class WarmUpStrip {
public:
    WarmUpStrip(HudState& state, const HudSkin& skin, const LessonStyles& styles)
        : _state(state), _skin(skin), _styles(styles) {}

    void Draw(const WarmUpPanel& panel) const;
    /// Where free room begins below the score.
    static float Bottom(const CourtHudLayout& layout);

private:
    void DrawExercises(const WarmUpPanel& panel, engine::Rect strip) const;
    void DrawTally(const WarmUpPanel& panel, engine::Rect strip) const;
    void DrawQuestion(const WarmUpPanel& panel) const;

    HudState& _state;
    const HudSkin& _skin;
    const LessonStyles& _styles;
};

} // namespace presentation
