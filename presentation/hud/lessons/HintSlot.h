#pragma once

#include <string_view>

#include "engine/core/Rect.h"
#include "presentation/hud/rules/Moment.h"
#include "presentation/training/rules/TeachingGuide.h"

namespace presentation {

struct CourtHudLayout;
struct HudSkin;
class HudState;
struct LessonStyles;
class Sketch;

/// The one hint that the match display shows: its words, and the gesture that it demonstrates.
class HintSlot {
public:
    HintSlot(HudState& state, const Sketch& sketch) : _state(state), _sketch(sketch) {}

    /// `training` shows it also to players who hide hints.
    void Show(TeachingGuide guide, float seconds, bool training);
    void Clear() { _until = {}; }
    bool Visible() const;
    bool Demonstrates() const { return Visible() && _guide.Kind != TeachingGuideKind::None; }
    /// Real seconds since the hand has begun its gesture; 0 while it rests, as the player should.
    double HandSeconds() const;
    /// Real seconds for which it stays down in a tap, or on a button.
    float HeldSeconds() const;
    /// Empty while nothing shows.
    std::string_view Caption() const { return Visible() ? std::string_view(_guide.Caption) : std::string_view(); }

    void Draw(const HudSkin& skin, const LessonStyles& styles);
    /// Where free room begins below the caption at the top; 0 when there is none in the middle.
    float CaptionBottom(const HudSkin& skin) const;

private:
    engine::Rect CaptionArea(const HudSkin& skin) const;
    /// Below the switch for hints, and below the scoreboard unless a warm-up serves.
    engine::Rect TopCaption(const HudSkin& skin) const;
    /// In a wide window: above the chips, on the side that the hand leaves free.
    engine::Rect SideCaption(const CourtHudLayout& layout) const;
    /// A prompt is open, and its ring is green if it must be.
    bool GestureIsDue() const;
    /// Where the hand begins a gesture on the court, clear of the buttons' words below it.
    engine::Vec2 Thumb(const CourtHudLayout& layout) const;
    /// On the screen, of the gesture that names a lane or a spike.
    engine::Vec2 Way() const;
    void DrawCaption(const HudSkin& skin, const LessonStyles& styles) const;
    void DrawMark(const HudSkin& skin) const;
    /// Names the athlete whom the hint is about.
    void DrawTag(const HudSkin& skin) const;

    HudState& _state;
    const Sketch& _sketch;
    TeachingGuide _guide;
    bool _training = false;
    RealMoment _until;
    /// When the hand last rested.
    RealMoment _rested;
};

} // namespace presentation
