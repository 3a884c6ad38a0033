#include "presentation/ball_and_cameras/replays/ReplayBars.h"

#include <algorithm>

#include "base/Numbers.h"
#include "engine/platform/Screen.h"
#include "presentation/hud/rules/CourtHudLayout.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/PhoneFonts.h"

using engine::Gui;
using engine::Rect;

namespace presentation {
namespace {

/// Of the picture's height, without what a notch takes.
constexpr float BarShare = 0.075f;

/// The words in the largest size up to `size` in which they fit, but not below `least`.
void DrawFitted(engine::GuiStyle& style, const Rect& area, std::string_view words, float size, float least) {
    style.Text.Size = base::RoundHalfEven(size);
    while (style.Text.Size > least && style.Measure(words).X > area.Width) style.Text.Size -= 1.0f;
    Gui::Label(area, words, style);
}

} // namespace

void ReplayBars::Refresh() {
    if (_locale == Loc::Locale()) return;
    _locale = Loc::Locale();
    _captionText = Loc::T("highlight.replay");
    _hintText = Loc::T("highlight.skip");

    _caption = Gui::LabelStyle();
    _caption.Text.Face = PhoneFonts::Face("BarlowCondensed-Bold");
    _caption.Text.Wraps = false;
    _hint = _caption;
    _caption.Text.Anchor = engine::TextAnchor::MiddleRight;
    _caption.Normal.Ink = {1.0f, 0.85f, 0.25f, 1.0f};
    _hint.Text.Anchor = engine::TextAnchor::MiddleCenter;
    _hint.Normal.Ink = {1.0f, 1.0f, 1.0f, 0.85f};
}

void ReplayBars::Draw(const Rect& picture) {
    Refresh();
    const CourtHudLayout layout(engine::Screen::SafeArea(), engine::Screen::Size().Y);
    const float top = std::max(0.0f, layout.Area.Y - picture.Y);
    const float bottom = std::max(0.0f, picture.YMax() - layout.Area.YMax());
    const float bar = BarShare * picture.Height, margin = 0.4f * bar;
    constexpr engine::Color Dark{0.0f, 0.0f, 0.0f, 0.82f};
    Gui::Fill({picture.X, picture.Y, picture.Width, top + bar}, Dark);
    Gui::Fill({picture.X, picture.YMax() - bottom - bar, picture.Width, bottom + bar}, Dark);

    // On the left is the pause button, and in the middle the news of a match point.
    const float room = 0.26f * picture.Width;
    DrawFitted(_caption, {picture.XMax() - margin - room, picture.Y + top, room, bar}, _captionText, 0.5f * bar, 8.0f);
    DrawFitted(_hint, {picture.X + margin, picture.YMax() - bottom - bar, picture.Width - 2.0f * margin, bar},
               _hintText, 0.36f * bar, 8.0f);
}

} // namespace presentation
