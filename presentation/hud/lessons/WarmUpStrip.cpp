/*
 * Draws the warm-up's row of exercises between the pause button and the control switch, its score
 * just below, and two answers at the foot of the screen once a series is over. `Draw` works out
 * the strip that the exercises and the score share; the question depends on `Asking` alone. Input
 * is read in the same pass that paints: unstyled buttons lie over the plates, and a press first
 * tells the state to await the release and then calls the panel's callback. Lengths are those of
 * the upright design times `UiScale`.
 */
#include "presentation/hud/lessons/WarmUpStrip.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/lessons/LessonStyles.h"
#include "presentation/hud/lessons/WarmUpPanel.h"
#include "presentation/hud/skin/GameButton.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/text/Loc.h"

namespace presentation {

namespace {

using engine::Gui;
using engine::Rect;

constexpr engine::Color PlateGold = HudPaint::Gold.WithAlpha(0.97f);

std::string_view Upper(const HudTexts& texts, std::string_view text) {
    return texts.Kept({"Upper", text}, [&] { return Loc::Upper(text); });
}

/// One size for all exercises, in which the longest fits.
float PillSize(const HudTexts& texts, const WarmUpPanel& panel, const engine::GuiStyle& style, float room,
               float scale) {
    // Titles are measured in capitals, as they are drawn, and the size shrinks in proportion.
    // Letters of 12 whose widest title takes 100 in a room of 80 become floor(9.6) = 9. The size
    // does not go below 7 of the design, so a very long title can still be wider than its pill.
    float widest = 0.0f;
    for (const std::string& title : panel.Titles) widest = std::max(widest, style.Measure(Upper(texts, title)).X);
    const float size = style.Text.Size;
    if (widest <= room) return size;
    return std::max(std::floor(size * room / widest), base::RoundHalfEven(7.0f * scale));
}

std::string_view TallyText(const HudTexts& texts, const WarmUpPanel& panel) {
    const bool hasBest = panel.Best >= 0;
    if (panel.Asking)
        return hasBest ? texts.F("warm-up.hud.tally.done-best", panel.Hits, panel.Best)
                       : texts.F("warm-up.hud.tally.done", panel.Hits);
    // `Ball` counts those already played, so the one in hand is the next: after 3 of 10 it says 4.
    // Between the last ball and the question the cap keeps it at 10 instead of 11.
    const int ball = std::min(panel.Ball + 1, panel.Balls);
    return hasBest ? texts.F("warm-up.hud.tally.ball-best", ball, panel.Balls, panel.Hits, panel.Best)
                   : texts.F("warm-up.hud.tally.ball", ball, panel.Balls, panel.Hits);
}

/// In the upright design.
constexpr float TallyHeight = 30.0f;

// The plate reaches 2 units up into the top band. `Bottom` builds on the same value, so free room
// begins 32 units below that band: 30 + 4 - 2.
float TallyTop(const CourtHudLayout& layout) { return layout.Top.YMax() - 2.0f * layout.UiScale; }

} // namespace

float WarmUpStrip::Bottom(const CourtHudLayout& layout) {
    return TallyTop(layout) + (TallyHeight + 4.0f) * layout.UiScale;
}

void WarmUpStrip::Draw(const WarmUpPanel& panel) const {
    const CourtHudLayout& layout = _skin.Layout;
    // With a scale of 1, a pause button that ends at 60 and a switch that begins at 340 leave a
    // strip from 68, 264 wide.
    const float gap = 8.0f * layout.UiScale, left = layout.Pause.XMax() + gap;
    const Rect strip{left, layout.Pause.Y, layout.ControlSwitch.X - gap - left, layout.Pause.Height};
    // `DrawExercises` divides by the number of titles, so it must not be called with none.
    if (!panel.Titles.empty()) {
        DrawExercises(panel, strip);
        DrawTally(panel, strip);
    }
    if (panel.Asking) DrawQuestion(panel);
}

void WarmUpStrip::DrawExercises(const WarmUpPanel& panel, Rect strip) const {
    const float scale = _skin.Layout.UiScale, gap = 4.0f * scale, height = 34.0f * scale;
    const auto count = static_cast<float>(panel.Titles.size());
    // Three pills in a strip of 264 with gaps of 4 are (264 - 8) / 3, about 85.3 wide.
    const float width = (strip.Width - gap * (count - 1.0f)) / count;
    const float size = PillSize(_skin.Texts, panel, _styles.Pill, width - 6.0f * scale, scale);
    // Paints one pill and tells whether it was newly picked. The button runs for the selected pill
    // too, but its press is dropped, so an exercise is not picked over itself.
    const auto picked = [&](int index) {
        const bool isSelected = index == panel.Selected;
        const Rect pill{strip.X + (width + gap) * static_cast<float>(index), strip.Center().Y - 0.5f * height, width,
                        height};
        engine::GuiStyle letters = isSelected ? _styles.PillOn : _styles.Pill;
        letters.Text.Size = size;
        HudPaint::Plate(pill, isSelected ? _skin.Theme.Pill : _skin.Theme.Glass,
                        isSelected ? PlateGold : engine::Color::White);
        Gui::Label(pill, Upper(_skin.Texts, panel.Titles[static_cast<std::size_t>(index)]), letters);
        // Half a gap is added on either side and the strip's whole height is used, so neighbouring
        // touch areas meet without a dead space between them.
        const Rect touch{pill.X - 0.5f * gap, strip.Y, width + gap, strip.Height};
        return GameButton(_state, touch, {}, Gui::NoStyle()) && !isSelected;
    };
    for (int i = 0; i < static_cast<int>(panel.Titles.size()); ++i) {
        // A press ends the loop, so at most one exercise is picked in a pass.
        if (!picked(i)) continue;
        _state.AwaitRelease();
        return panel.Pick(i);
    }
}

void WarmUpStrip::DrawTally(const WarmUpPanel& panel, Rect strip) const {
    const float scale = _skin.Layout.UiScale, height = TallyHeight * scale;
    const std::string_view words = TallyText(_skin.Texts, panel);
    // Beyond its words the plate gets its own height as side room, 30 units, of which the label's
    // inset takes 16. Only where the strip caps the width do the words get less than they measure.
    const float width = std::min(strip.Width, _styles.Tally.Measure(words).X + height);
    // A wide window shows the hall's banner right below the middle of the strip.
    const bool isWide = _skin.Layout.Bottom.Width < _skin.Layout.Area.Width;
    const float left = isWide ? strip.XMax() - width : strip.Center().X - 0.5f * width;
    const Rect box{left, TallyTop(_skin.Layout), width, height};
    HudPaint::Plate(box, _skin.Theme.Glass);
    HudPaint::Shadowed({box.X + 8.0f * scale, box.Y, width - 16.0f * scale, height}, words, _styles.Tally);
}

void WarmUpStrip::DrawQuestion(const WarmUpPanel& panel) const {
    const Rect& band = _skin.Layout.Bottom;
    const float scale = _skin.Layout.UiScale, margin = 14.0f * scale, gap = 10.0f * scale, height = 60.0f * scale;
    // A band of 360 at scale 1 gives two buttons of (360 - 28 - 10) / 2 = 161. They end 26 above
    // the band's foot, and the question ends 8 above them.
    const float width = 0.5f * (band.Width - 2.0f * margin - gap), top = band.YMax() - height - 26.0f * scale;
    const Rect asked{band.X + margin, top - 40.0f * scale, band.Width - 2.0f * margin, 32.0f * scale};
    HudPaint::Plate(asked, _skin.Theme.Glass);
    HudPaint::FitLabel(asked, panel.Asked, _styles.Asked);

    const Rect redo{asked.X, top, width, height}, next = redo.Moved({width + gap, 0.0f});
    HudPaint::Plate(redo, _skin.Theme.Glass);
    HudPaint::FitLabel(redo, panel.RedoWords, _styles.Redo);
    HudPaint::Plate(next, _skin.Theme.Pill, PlateGold);
    HudPaint::FitLabel(next, panel.NextWords, _styles.Next);
    const bool again = GameButton(_state, redo, {}, Gui::NoStyle());
    // The second button is asked only if the first was not pressed, so exactly one of the two
    // callbacks runs.
    if (!again && !GameButton(_state, next, {}, Gui::NoStyle())) return;
    _state.AwaitRelease();
    again ? panel.Redo() : panel.Next();
}

} // namespace presentation
