/*
 * Draws the HUD's plates, labels and lines on top of the GUI's global tints and matrix. Helpers
 * that change a global hold a Restore, so the change ends with their own scope; PushReveal is the
 * exception and leaves its change to the caller's Restore. Text goes through Fitted for its size,
 * and Shadowed and OnBackdrop build on the same fitting so that words, shadow and plate agree.
 */
#include "presentation/hud/skin/HudPaint.h"

#include <algorithm>
#include <array>

#include "base/Numbers.h"
#include "presentation/hud/rules/CourtHudReveal.h"
#include "presentation/hud/skin/HudSurface.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Gui;
using engine::GuiStyle;
using engine::Rect;
using engine::Vec2;

constexpr Color LabelShadow{0.0f, 0.04f, 0.12f, 0.85f};

GuiStyle FittedIfOneLine(const GuiStyle& style, std::string_view text, float width) {
    // Text with line breaks keeps its style, including its wrapping and size.
    return text.find('\n') == text.npos ? HudPaint::Fitted(style, text, width) : style;
}

void Label(Rect area, std::string_view text, const GuiStyle& style, Color ink) {
    const HudPaint::Restore restore;
    Gui::TextTint = ink;
    Gui::Label(area, text, style);
}

} // namespace

// The saved values were read when the object was made, so it has to be created before the first
// change. Nested ones unwind in reverse order.
HudPaint::Restore::~Restore() {
    Gui::Matrix = _matrix;
    Gui::Tint = _tint;
    Gui::TextTint = _textTint;
    Gui::BackgroundTint = _backgroundTint;
    Gui::Enabled = _enabled;
    Gui::Group = _group;
}

bool HudPaint::PushReveal(const CourtHudReveal& reveal, Rect area, RealMoment now, bool reducedMotion) {
    if (!reveal.Visible(now)) return false;
    // Multiplied and not set, so that a fade already in force outside this element still counts.
    Gui::Tint.A *= reveal.Alpha(now);
    if (const float scale = reveal.Scale(now, reducedMotion); scale != 1.0f)
        Gui::ScaleAround({scale, scale}, area.Center());
    return true;
}

GuiStyle HudPaint::Sized(GuiStyle style, float size) {
    // A half goes to the even neighbour: 12.5 becomes 12 and 13.5 becomes 14.
    style.Text.Size = base::RoundHalfEven(size);
    return style;
}

GuiStyle HudPaint::Fitted(GuiStyle style, std::string_view text, float width) {
    // Wrapping goes off before the measuring, or the text could be measured as already broken to a
    // narrower width.
    style.Text.Wraps = false;
    style.Text.Size = HudSurface::FittedFontSize(style.Text.Size, engine::TextService::Measure(text, style.Text).X,
                                                 width - style.Padding.X - style.Padding.Y);
    return style;
}

void HudPaint::Plate(Rect area, const GuiStyle& style, Color color) {
    const Restore restore;
    Gui::BackgroundTint = color;
    Gui::Box(area, {}, style);
}

void HudPaint::FitBox(Rect area, std::string_view text, const GuiStyle& style, Color color) {
    const Restore restore;
    // Multiplies the present tint, so a chip inside a reveal fades with it.
    Gui::Tint = Gui::Tint * color;
    Gui::Box(area, text, Fitted(style, text, area.Width));
}

void HudPaint::FitLabel(Rect area, std::string_view text, const GuiStyle& style, Color ink) {
    Label(area, text, Fitted(style, text, area.Width), ink);
}

void HudPaint::Shadowed(Rect area, std::string_view text, const GuiStyle& style, Color ink) {
    const GuiStyle fitted = FittedIfOneLine(style, text, area.Width);
    // Grows with the font but never falls below 1.5: size 30 gives 2.1, size 20 stays at 1.5.
    const float offset = std::max(1.5f, 0.07f * fitted.Text.Size);
    // The shadows are drawn first so that the words lie on top. Multiplying by the ink lets them
    // fade along with a transparent one.
    Label(area.Moved({offset, offset}), text, fitted, LabelShadow * ink);
    Label(area.Moved({-0.5f * offset, offset}), text, fitted, LabelShadow * ink);
    Label(area, text, fitted, ink);
}

void HudPaint::OnBackdrop(Rect area, std::string_view text, const GuiStyle& style, const GuiStyle& plate) {
    if (text.empty()) return;
    // Measured with the same fitting that Shadowed applies, so the plate suits the words as they
    // are drawn.
    const Vec2 words = FittedIfOneLine(style, text, area.Width).Measure(text);
    // At font size 20, words of 100 by 24 in a larger area get a plate of 114 by 31. The minimum
    // applies before the margin, so the plate may reach a little beyond the area.
    const Vec2 size{std::min(area.Width, words.X) + 0.7f * style.Text.Size,
                    std::min(area.Height, words.Y) + 0.35f * style.Text.Size};
    const Vec2 corner = area.Center() - size * 0.5f;
    Plate({corner.X, corner.Y, size.X, size.Y}, plate);
    Shadowed(area, text, style);
}

void HudPaint::Line(Vec2 from, Vec2 to, float width, Color color) { Gui::Stroke(std::array{from, to}, width, color); }

void HudPaint::Arrow(Vec2 from, Vec2 to, float width, Vec2 head, Color color) {
    // The lower bound avoids dividing by zero; an arrow without length gets no direction, and its
    // head shrinks to a point.
    const Vec2 ahead = (to - from) * (1.0f / std::max((to - from).Length(), 1e-5f));
    // The direction turned by a right angle, which spreads the two head strokes evenly to either
    // side.
    const Vec2 aside{-ahead.Y, ahead.X};
    Line(from, to, width, color);
    Line(to, to - ahead * head.X + aside * head.Y, width, color);
    Line(to, to - ahead * head.X - aside * head.Y, width, color);
}

} // namespace presentation
