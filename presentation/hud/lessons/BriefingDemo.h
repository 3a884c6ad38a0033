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
    /// Seconds before a reception at which it is tapped.
    static constexpr float TapLead = 0.5f;

    BriefingDemo(const HudState& state, const HudSkin& skin, const LessonStyles& styles, const Sketch& sketch,
                 const WarmUpBriefing& briefing, engine::Rect card);

    /// `seconds` since the card appeared.
    void Draw(float seconds) const;

private:
    struct Finger {
        engine::Vec2 Tip;
        Sketch::FingerLook Look;
    };
    /// When a finger presses a button, and when it lets go. Seconds of a step.
    struct Press {
        float Down, Up;
    };
    /// GUI pixels.
    struct Swipe {
        engine::Vec2 From, To;
        int Column;
        int Target;
        bool Lit;
    };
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

    bool IsRing() const { return _briefing.Figure == BriefingFigure::Ring; }
    float StepSeconds() const;
    /// Where a step stands when nothing may move: the gesture is just made.
    float StillSeconds() const;
    /// When the ball is struck that the swipe or button stands for.
    float Strike() const;
    bool Serves() const;
    /// Serves and spikes are held.
    bool Holds() const;
    Press ChipPress(int target) const;

    std::vector<Swipe> Swipes() const;
    /// As the lesson shows them; empty while the camera sees no server.
    std::vector<Swipe> ServeSwipes() const;
    std::vector<int> Order() const;
    std::vector<int> SwipeOrder() const;
    Step StepAt(int shown, float seconds) const;

    Finger DrawChips(const Step& step) const;
    std::optional<Finger> DrawRing(const Step& step) const;
    void DrawTarget(const Step& step) const;
    void DrawHitter(const Step& step) const;
    void DrawSwipes(const Step& step) const;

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
    /// Seconds before the swipe begins: a hitter first waits for his ring, and a deep serve's button is held longer.
    float _wait;
    CourtSketch _court;
    std::vector<Swipe> _swipes;
};

} // namespace presentation
