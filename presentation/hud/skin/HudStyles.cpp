/*
 * Builds the text styles of the match display from a layout and a theme. Small helpers take a
 * style by value and hand back a changed copy, so one style can be derived from another; the
 * constructor starts from a few bases and varies size, ink or face. The order of its lines
 * matters, as a copy takes only what was set before it.
 */
#include "presentation/hud/skin/HudStyles.h"

#include <algorithm>

#include "presentation/hud/rules/CourtHudLayout.h"
#include "presentation/hud/skin/CourtHudTheme.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/widgets/PhoneFonts.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Font;
using engine::GuiStyle;
using HudPaint::Sized;

/// The face carries weight and slant. Without it the style keeps what it has.
GuiStyle InFace(GuiStyle style, const std::shared_ptr<Font>& face) {
    if (!face) return style;
    style.Text.Face = face;
    style.Text.Bold = style.Text.Italic = false;
    return style;
}

GuiStyle Inked(GuiStyle style, Color ink) {
    style.Normal.Ink = style.Hover.Ink = style.Active.Ink = ink;
    return style;
}

GuiStyle OneLine(GuiStyle style) {
    style.Text.Wraps = false;
    return style;
}

GuiStyle Centered(bool bold, bool italic) {
    GuiStyle style = engine::Gui::LabelStyle();
    style.Text.Anchor = engine::TextAnchor::MiddleCenter;
    style.Text.Bold = bold;
    style.Text.Italic = italic;
    return style;
}

} // namespace

HudStyles::HudStyles(const CourtHudLayout& layout, const CourtHudTheme& theme) {
    const float unit = layout.Unit;
    const float scale = layout.UiScale;
    const auto condensed = PhoneFonts::Face("BarlowCondensed-Bold");
    const auto slanted = PhoneFonts::Face("BarlowCondensed-ExtraBoldItalic");

    // The larger of two sizes wins: with a scale of 1, a unit of 16 gives 14 rather than 12, and a
    // unit of 20 gives 15.
    Context = Sized(InFace(Centered(false, false), PhoneFonts::Face("Barlow-Regular")),
                    std::max(14.0f * scale, 0.75f * unit));
    Debug = Sized(engine::Gui::LabelStyle(), 0.8f * unit);
    Feedback = Sized(OneLine(InFace(Centered(true, true), slanted)), 20.0f * scale);

    Big = Sized(InFace(Centered(true, false), condensed), 1.6f * unit);
    Label = Sized(Big, unit);
    Cue = Inked(Sized(Big, 1.4f * unit), {1.0f, 0.95f, 0.6f});
    const GuiStyle line = OneLine(Big);
    TeamName = Sized(line, std::max(11.0f * scale, 0.62f * unit));
    // Copied before `Ellipsis` is set, so a caption does not get the team name's.
    PillCaption = Inked(TeamName, HudPaint::InkOnGold);
    TeamName.Text.Ellipsis = true;
    Score = Sized(line, 1.3f * unit);
    HelperAction = Sized(line, 19.0f * scale);
    // Set before the two copies below, so that they clip as well.
    HelperAction.Clips = true;
    HelperGesture = Sized(HelperAction, 13.0f * scale);
    HelperDirection = Sized(HelperAction, 16.0f * scale);
    BannerLine = Sized(line, 1.05f * unit);
    BannerTitle = Sized(InFace(line, slanted), 2.5f * unit);
    FinishTitle = Sized(BannerTitle, 3.9f * unit);

    Chip = Sized(InFace(theme.Button, condensed), 1.1f * unit);
    ChipSmall = Sized(OneLine(InFace(theme.GlassButton, condensed)), 0.85f * unit);
    ChipDim = Inked(Sized(ChipSmall, 0.7f * unit), {0.75f, 0.80f, 0.82f});
    // `InFace` clears bold only when the face was found; here it goes either way.
    ChipDim.Text.Bold = false;
}

} // namespace presentation
