#pragma once

#include <optional>
#include <vector>

#include "engine/core/Rect.h"
#include "presentation/hud/lessons/CourtSketch.h"
#include "presentation/hud/lessons/Sketch.h"
#include "presentation/training/rules/WarmUpBriefing.h"

namespace presentation {

struct HudSkin;
class HudState;
struct LessonStyles;

/// Shows over the live court what an exercise asks for: each ball in turn, with the gesture that plays it. Made anew
/// for each GUI pass.
class BriefingDemo {
public:
    /// Drawn last, over everything.
    struct Finger {
        engine::Vec2 Tip;
        Sketch::FingerLook Look;
    };

    BriefingDemo(const HudState& state, const HudSkin& skin, const LessonStyles& styles, const Sketch& sketch,
                 const WarmUpBriefing& briefing, engine::Rect card);

    /// `seconds` since the card appeared.
    std::optional<Finger> Draw(float seconds) const;

private:
    /// One ball of the demonstration.
    struct Step {
        /// Of the chips, targets or swipes, whichever are shown.
        int Shown;
        int Target;
        engine::Color Color;
        engine::Vec3 Start;
        engine::Vec3 End;
        float Seconds;
    };

    std::vector<BriefingSwipe> Swipes() const;
    std::vector<int> Order() const;
    std::vector<int> SwipeOrder() const;
    Step StepAt(int shown, float seconds) const;

    Finger DrawChips(const Step& step) const;
    std::optional<Finger> DrawRing(const Step& step) const;
    void DrawTarget(const Step& step) const;
    void DrawHitter(const Step& step) const;
    void DrawTiming(const Step& step) const;
    Finger DrawSwipes(const Step& step) const;

    const HudState& _state;
    const HudSkin& _skin;
    const LessonStyles& _styles;
    const Sketch& _sketch;
    const WarmUpBriefing& _briefing;
    engine::Rect _card;
    float _scale;
    engine::Vec2 _origin;
    /// The player plays by chips alone.
    bool _chips;
    CourtSketch _court;
    std::vector<BriefingSwipe> _swipes;
};

} // namespace presentation
