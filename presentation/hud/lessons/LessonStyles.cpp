/*
 * Derives the text styles of the lessons from one skin. Caption and Sub start from the skin's own
 * styles and grow with the layout's `Unit`; the others come from one recipe and grow with
 * `UiScale`. The sizes are fixed at construction, so a changed layout needs a new object.
 */
#include "presentation/hud/lessons/LessonStyles.h"

#include "presentation/hud/lessons/Sketch.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/widgets/PhoneFonts.h"

namespace presentation {

namespace {

using engine::Color;
using engine::GuiStyle;
using engine::TextAnchor;

constexpr Color PaleInk{0.92f, 0.95f, 1.0f};

} // namespace

LessonStyles::LessonStyles(const HudSkin& skin) {
    const auto bold = PhoneFonts::Face("BarlowCondensed-Bold");
    const auto slanted = PhoneFonts::Face("BarlowCondensed-ExtraBoldItalic");
    // Words stay on one line and are clipped at the edge of their area. A size of 15 becomes 30 at
    // a `UiScale` of 2.
    const auto line = [&](float size, Color ink, TextAnchor anchor = TextAnchor::MiddleCenter) {
        GuiStyle style = HudPaint::Sized(engine::Gui::LabelStyle(), size * skin.Layout.UiScale);
        style.Text.Face = bold;
        // Asks for bold letters only when the bold face is absent, since that face is heavy
        // already.
        style.Text.Bold = !bold;
        style.Text.Anchor = anchor;
        style.Text.Wraps = false;
        style.Clips = true;
        style.Padding = {};
        style.Normal.Ink = ink;
        return style;
    };

    Caption = HudPaint::Sized(skin.Styles.Label, 1.2f * skin.Layout.Unit);
    Caption.Text.Wraps = false;
    Sub = HudPaint::Sized(skin.Styles.Context, 0.82f * skin.Layout.Unit);
    Sub.Text.Wraps = false;
    Sub.Normal.Ink = {0.86f, 0.92f, 1.0f};

    SwitchWord = line(15.0f, Color::White);
    SwitchWordSmall = line(11.5f, Color::White);
    SwitchCaption = line(9.5f, {0.78f, 0.86f, 0.96f});
    Pill = line(13.0f, PaleInk);
    PillOn = line(13.0f, HudPaint::InkOnGold);
    Tally = line(13.0f, Color::White);
    Asked = line(19.0f, Color::White);
    Redo = line(20.0f, PaleInk);
    Next = line(20.0f, HudPaint::InkOnGold);

    BriefTitle = line(30.0f, HudPaint::Gold, TextAnchor::MiddleLeft);
    // Without the slanted face the title keeps what `line` gave it.
    if (slanted) BriefTitle.Text.Face = slanted;
    BriefLine = line(17.0f, {0.9f, 0.94f, 1.0f}, TextAnchor::MiddleLeft);
    BriefChip = line(15.0f, PaleInk);
    BriefChipOn = line(15.0f, HudPaint::InkOnGold);
    BriefReady = line(23.0f, HudPaint::InkOnGold);
    BriefTag = line(14.0f, Sketch::Navy);
}

} // namespace presentation
