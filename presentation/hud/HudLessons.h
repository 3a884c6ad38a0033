#pragma once

#include "engine/core/Color.h"
#include "gameplay/core/Contact.h"
#include "presentation/training/rules/LessonInput.h"

namespace presentation {

struct HudSkin;

/// What warm-ups and hints add to the match display. By itself it answers as if there were none.
class HudLessons {
public:
    virtual ~HudLessons() = default;

    virtual bool HintVisible() const { return false; }
    /// The hint that shows demonstrates a gesture.
    virtual bool HintGuides() const { return false; }
    /// Ends the hint that shows.
    virtual void LessonInputAccepted(const LessonInput&) {}

    // The warm-up plays that touch for the player.
    virtual bool SetMadeForPlayer() const { return false; }
    virtual bool SwingMadeForPlayer() const { return false; }
    /// A feed, or a touch that was made for the player: it gets no grade.
    virtual bool MadeForPlayer(const gameplay::ContactRecord&) const { return false; }

    /// The switches, and a warm-up's panel, question and briefing.
    virtual void DrawPanels(const HudSkin&) {}
    virtual void DrawHint(const HudSkin&) {}
    /// Just below the hint's caption and a warm-up's score; 0 without both.
    virtual float HintCaptionBottom(const HudSkin&) const { return 0.0f; }
    virtual void DrawTargetMark(engine::Vec2 /*center*/, float /*size*/, float /*lineWidth*/, engine::Color) {}
};

} // namespace presentation
