/*
 * Measures a text for the layout and paints it into the room it was given. `ReadText` turns the
 * given text into the shown one and hands the layout node a callback to `Measure`; `PaintContent`
 * later sets the same text in the final `TextBox`, then draws shadow, letters and strokes. Layout
 * counts in units and the text service in pixels, so `Letters` scales up and `Measure` scales
 * back. Both must judge alike whether a text fits, or it would wrap in a box measured for one
 * line.
 */
#include "engine/menu/Label.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <tuple>

#include "engine/menu/Panel.h"
#include "engine/menu/paint/Surface.h"
#include "engine/text/TextService.h"

namespace engine::menu {

namespace {

/// Pixels that are lost between units and pixels.
constexpr float WidthSlack = 0.02f;

// Shares of the font size; upwards from the baseline.
constexpr float StrokeWidth = 0.07f;
constexpr float StrokeUnder = -0.1f;
constexpr float StrokeThrough = 0.33f;

// Relies on the values behind `TextAlign`: 0, 1 and 2 become 0, 0.5 and 1 of the free room.
float ShareOf(TextAlign align) { return static_cast<float>(align) * 0.5f; }

/// From line to line as the text service sets them, on whole pixels.
float LineStep(const TextStyle& letters) { return std::max(std::round(letters.Face->LineHeight(letters.Size)), 1.0f); }

// All that `Measure` reads from the style. A member that comes to affect the size belongs here
// too, or `OnRestyled` will keep the old measurements.
auto WhatSizesText(const Style& style) {
    return std::tie(style.Font, style.FontSize, style.Italic, style.LetterSpacing, style.TextWraps);
}

} // namespace

Label::Label(std::string_view type, std::string_view text, bool apart) : Element(type), _isApart(apart) {
    if (apart) Set(&Style::TextDown, TextAlign::Center);
    SetText(text);
}

Label& Label::SetText(std::string_view text) {
    if (text == _text) return *this;
    _text = text;
    ReadText();
    return *this;
}

Label& Label::SetRich(bool isRich) {
    _isRich = isRich;
    ReadText();
    return *this;
}

void Label::ReadText() {
    // Without tags `_rich` is emptied, so no strokes of an earlier text are painted.
    _rich = _isRich ? RichText::Read(_text) : RichText();
    // Asks for `Shown` at each call instead of keeping a view, which a later `SetText` could leave
    // dangling.
    const LayoutNode::Measure measure = [this](float width) { return Measure(Shown(), width); };
    _layout.SetContent(Shown().empty() ? nullptr : measure, _isApart);
    AskForPicture();
}

void Label::OnRestyled(const Style& before) {
    if (WhatSizesText(before) != WhatSizesText(_style)) _layout.MeasureAgain();
}

float Label::PixelsPerUnit() const { return _panel ? _panel->Scale() : 1.0f; }

TextStyle Label::Letters() const {
    TextStyle letters;
    letters.Face = _style.Font ? _style.Font : Font::Default();
    letters.Size = std::max(1.0f, _style.FontSize * PixelsPerUnit());
    letters.Italic = _style.Italic;
    letters.LetterSpacing = _style.LetterSpacing * PixelsPerUnit();
    return letters;
}

Vec2 Label::MeasureText(std::string_view text) const {
    // Called for its effect: it brings `_style` up to date before `Letters` reads it.
    Resolved();
    constexpr float unlimited = std::numeric_limits<float>::infinity();
    return _isRich ? Measure(RichText::Read(text).Plain, unlimited) : Measure(text, unlimited);
}

Vec2 Label::Measure(std::string_view plain, float width) const {
    TextStyle letters = Letters();
    if (plain.empty() || !letters.Face) return {};
    const float scale = PixelsPerUnit(), room = std::max(1.0f, width * scale);
    const Vec2 natural = TextService::Measure(plain, letters);
    // The slack forgives rounding between units and pixels: 100.01 pixels in a room of 100 stay on
    // one line.
    letters.Wraps = _style.TextWraps && natural.X > room + WidthSlack;
    const float height = letters.Wraps ? TextService::Measure(plain, letters, room).Y : natural.Y;
    // Lines count with their exact height, so that a page is as long on every screen.
    const float first = letters.Face->Ascent(letters.Size) + letters.Face->Descent(letters.Size);
    // Finds the number of lines from the height in whole pixels. With a first line of 24, a step
    // of 24 and a height of 72, it is 1 + 48 / 24 = 3; at an exact line height of 24.4 the text
    // then counts 73.2 pixels.
    const float lines = 1.0f + std::round((height - std::ceil(first - WidthSlack)) / LineStep(letters));
    return {std::min(natural.X / scale, width), lines * letters.Face->LineHeight(letters.Size) / scale};
}

void Label::PaintContent(const Surface& surface) const {
    TextStyle letters = Letters();
    if (Shown().empty() || !letters.Face) return;
    const Rect box = TextBox();
    const Rect room{surface.Box.X + box.X * surface.Scale, surface.Box.Y + box.Y * surface.Scale,
                    std::max(1.0f, box.Width * surface.Scale), box.Height * surface.Scale};

    // A text that fits is set without a room, and so is found again whatever its box does.
    const bool fits = TextService::Measure(Shown(), letters).X <= room.Width + WidthSlack;
    letters.Wraps = !fits && _style.TextWraps;
    letters.Ellipsis = !fits && _style.Ellipsis;
    const bool sticksOut = !fits && !letters.Wraps && !letters.Ellipsis;
    // A text that is cut off starts at the near side, so that its beginning stays in view.
    const TextAlign across = sticksOut && !_isApart ? TextAlign::Start : _style.TextAcross;
    letters.Anchor = static_cast<TextAnchor>(across);
    const auto layout = TextService::Lay(Shown(), letters, {fits ? 0.0f : room.Width, 0.0f});

    const auto lines = static_cast<float>(layout->Lines.size());
    const float asked = lines * letters.Face->LineHeight(letters.Size);
    const float taken = layout->Lines.back().Place.YMax(), ascent = letters.Face->Ascent(letters.Size);
    const float top = (room.Height - asked) * ShareOf(_style.TextDown);
    // A text set without a room hangs from its anchor: centred in 200 pixels from 10, that is 110.
    // Otherwise the layout has aligned it within the room already. Down, the baseline is what gets
    // rounded: 10 for the room, 7.8 for `top`, 0.2 for half the difference and 18.3 for the ascent
    // make 36.3, so 36 - 18 = 18.
    const Vec2 at{room.X + (fits ? room.Width * ShareOf(across) : 0.0f),
                  std::round(room.Y + top + (asked - taken) * 0.5f + ascent) - std::round(ascent)};

    // Cut at the sides alone: accents above and below a line stay whole.
    Canvas& canvas = surface.Target;
    // A copy, to be put back after painting. The clip must be set by now, as it is read unchecked.
    const Rect clip = *canvas.Clip;
    if (sticksOut && _style.Overflow != Overflow::Visible) {
        const Rect bounds = BoundsOf(surface.Box, canvas.Matrix);
        canvas.Clip = Overlap(clip, {bounds.X, clip.Y, bounds.Width, clip.Height});
    }
    PaintLetters(surface, *layout, at);
    PaintStrokes(surface, *layout, at);
    canvas.Clip = clip;
}

void Label::PaintLetters(const Surface& surface, const TextLayout& layout, Vec2 at) const {
    const Shadow& shadow = _style.TextShadow;
    const Vec2 below = at + shadow.Offset * surface.Scale;
    if (shadow.Ink.A > 0.0f && shadow.Blur <= 0.0f) surface.Target.Draw(layout, below, surface.Faded(shadow.Ink));
    if (shadow.Ink.A > 0.0f && shadow.Blur > 0.0f) {
        // Faint copies in a ring stand in for the blur.
        constexpr Vec2 ring[]{{1, 0},  {0.7f, 0.7f},   {0, 1},  {-0.7f, 0.7f},
                              {-1, 0}, {-0.7f, -0.7f}, {0, -1}, {0.7f, -0.7f}};
        // Eight copies at 0.17 cover about 0.77 where all of them overlap, if the shadow's ink is
        // opaque.
        const Color faint = surface.Faded(shadow.Ink.WithAlpha(shadow.Ink.A * 0.17f));
        for (const Vec2 way : ring)
            surface.Target.Draw(layout, below + way * (shadow.Blur * 0.5f * surface.Scale), faint);
    }
    surface.Target.Draw(layout, at, surface.Faded(_style.TextColor));
}

void Label::PaintStrokes(const Surface& surface, const TextLayout& layout, Vec2 at) const {
    for (const RichText::Stroke& stroke : _rich.Strokes)
        for (const TextLayout::Line& line : layout.Lines) {
            const std::uint32_t from = std::max(stroke.From, line.From), to = std::min(stroke.To, line.To);
            if (from >= to) continue;
            const TextStyle letters = Letters();
            // Measures from `first` to the end of the stroke on this line. The left edge is found
            // backwards from that end: with 80 pixels from the line's start and 30 from the
            // stroke's, it lies at 50.
            const auto width = [&](std::uint32_t first) {
                return TextService::Measure(Shown().substr(first, to - first), letters).X;
            };
            // Upwards from the baseline, so it is taken off the ascent below: at size 20 an
            // underline has a rise of -2 and lies 2 pixels under the baseline.
            const float rise = (stroke.IsThrough ? StrokeThrough : StrokeUnder) * letters.Size;
            const Vec2 end =
                at + line.Place.Position() + Vec2{width(line.From), letters.Face->Ascent(letters.Size) - rise};
            surface.Target.Fill({std::round(end.X - width(from)), std::round(end.Y), width(from),
                                 std::max(1.0f, std::round(StrokeWidth * letters.Size))},
                                surface.Faded(_style.TextColor));
        }
}

} // namespace engine::menu
