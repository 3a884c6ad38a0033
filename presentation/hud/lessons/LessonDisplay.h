#pragma once

#include "base/Event.h"
#include "presentation/hud/HudLessons.h"
#include "presentation/hud/lessons/BriefingCard.h"
#include "presentation/hud/lessons/HintSlot.h"
#include "presentation/hud/lessons/HudSwitches.h"
#include "presentation/hud/lessons/LessonStyles.h"
#include "presentation/hud/lessons/Sketch.h"

namespace presentation {

struct WarmUpPanel;

/// All that hints and warm-ups show in one match's display, and the two switches of every match.
class LessonDisplay final : public HudLessons {
    // The hint below is made of these.
    HudState& _state;
    Sketch _sketch;

public:
    explicit LessonDisplay(HudState& state) : _state(state) {}
    LessonDisplay(const LessonDisplay&) = delete;
    LessonDisplay& operator=(const LessonDisplay&) = delete;

    /// Everything that the player has entered for a prompt.
    base::Event<const LessonInput&> InputAccepted;

    HintSlot Hint{_state, _sketch};
    /// Null outside warm-ups; must live until it is taken away.
    const WarmUpPanel* WarmUp = nullptr;
    /// Draws the eye to the choice of controls.
    bool PointsAtControlSwitch = false;
    // The warm-up plays these touches for the player, or grades them itself.
    bool MakesSet = false;
    bool MakesSwing = false;
    bool JudgesDig = false;
    bool JudgesBlock = false;

    bool HintVisible() const override { return Hint.Visible(); }
    bool HintGuides() const override { return Hint.Demonstrates(); }
    void LessonInputAccepted(const LessonInput& input) override;
    bool SetMadeForPlayer() const override { return MakesSet; }
    bool SwingMadeForPlayer() const override { return MakesSwing; }
    bool MadeForPlayer(const gameplay::ContactRecord& contact) const override;
    void DrawPanels(const HudSkin& skin) override;
    void DrawHint(const HudSkin& skin) override;
    float HintCaptionBottom(const HudSkin& skin) const override;
    void DrawTargetMark(engine::Vec2 center, float size, float lineWidth, engine::Color color) override {
        Sketch::TargetMark(center, size, lineWidth, color);
    }

private:
    const LessonStyles& Styles(const HudSkin& skin);

    LessonStyles _styles;
    int _stylesOf = -1;
    HudSwitches _switches{_state};
    BriefingCard _briefing{_state, _sketch};
};

} // namespace presentation
