/*
 * Computes the rectangles of the match display once, in the constructor. The safe area is flipped
 * to a top left origin, then the upright or the landscape layout fills the fields, and the last
 * steps narrow the bottom band, place the score in wide windows and add `LeaveBall`. These steps
 * read `Unit`, `Pause` and `ScorePill`, so they have to come after the layout.
 */
#include "presentation/hud/rules/CourtHudLayout.h"

#include <algorithm>

namespace presentation {

using engine::Rect;

// Members are initialised in the order of their declaration, so `Area` must stay declared before
// `Interaction` and `Landscape`, which are built from it.
CourtHudLayout::CourtHudLayout(Rect safeArea, float screenHeight)
    : Area(engine::FlippedY(safeArea, screenHeight)), Interaction(Area), Landscape(Area.Width > Area.Height) {
    if (Landscape)
        LayLandscape();
    else
        LayUpright();
    // On a screen 800 high the band is at most 600 wide. Its height and `Y` stay as the layout set
    // them, so the action pills placed above it still fit.
    Bottom.Width = std::min(Area.Width, WidestBand * screenHeight);
    Bottom.X = Area.Center().X - 0.5f * Bottom.Width;
    // An exactly square area is laid out upright, as `Landscape` needs more width than height, but
    // it gets a score all the same.
    if (Area.Width >= Area.Height) LayScore();
    LeaveBall = {Area.XMax() - 5.8f * Unit, Area.YMax() - 2.2f * Unit, 5.4f * Unit, 1.8f * Unit};
}

void CourtHudLayout::LayUpright() {
    // The tighter of the two ratios counts, so a short, wide area does not get oversized buttons:
    // 780 by 1000 gives min(2, 1.49) = 1.49. It never goes below 1.
    const float s = std::max(1.0f, std::min(Area.Width / 390.0f, Area.Height / TallestDesignHeight));
    const float x = Area.X, y = Area.Y, right = Area.XMax(), middle = Area.Center().X;
    UiScale = s;
    Unit = std::max(14.0f * s, 0.022f * Area.Height);

    Top = {x, y, Area.Width, 58.0f * s};
    Bottom = {x, Area.YMax() - BottomFraction * Area.Height, Area.Width, BottomFraction * Area.Height};
    Court = {x, Top.YMax(), Area.Width, Bottom.Y - Top.YMax()};
    Pause = {x + 10.0f * s, y + 7.0f * s, 44.0f * s, 44.0f * s};
    PauseTouch = {x + 4.0f * s, y + s, 56.0f * s, 56.0f * s};
    ControlSwitch = {right - 82.0f * s, y + 7.0f * s, 72.0f * s, 44.0f * s};
    ControlSwitchTouch = {right - 88.0f * s, y + s, 84.0f * s, 56.0f * s};
    HintSwitch = {right - 82.0f * s, y + 61.0f * s, 72.0f * s, 44.0f * s};
    HintSwitchTouch = {right - 88.0f * s, y + 58.0f * s, 84.0f * s, 52.0f * s};
    ScorePill = {middle - 66.0f * s, y + 7.0f * s, 132.0f * s, 44.0f * s};
    ScoreCaption = {middle - 56.0f * s, y + 54.0f * s, 112.0f * s, 18.0f * s};
    CueSlot = {x + 12.0f * s, y + 78.0f * s, Area.Width - 24.0f * s, 40.0f * s};
    ActionPill = {middle - 96.0f * s, Bottom.Y - 56.0f * s, 192.0f * s, 40.0f * s};
    ActionPillHigh = {middle - 96.0f * s, Bottom.Y - 108.0f * s, 192.0f * s, 40.0f * s};
}

void CourtHudLayout::LayLandscape() {
    const float u = std::max(14.0f, 0.035f * Area.Height);
    // A safe height of 800 gives u = 28 and buttons of 67.2; at 400, u is 14 and the floor of 44
    // takes over from 33.6.
    const float button = std::max(44.0f, 2.4f * u);
    const float x = Area.X, y = Area.Y, right = Area.XMax(), middle = Area.Center().X;
    Unit = u;
    UiScale = std::max(1.0f, u / 20.0f);

    Top = {x, y, Area.Width, button + 0.5f * u};
    Bottom = {x, Area.YMax() - 0.18f * Area.Height, Area.Width, 0.18f * Area.Height};
    // The court goes on under the bottom band.
    Court = {x, Top.YMax(), Area.Width, Area.YMax() - Top.YMax()};
    Pause = {x + 0.4f * u, y + 0.25f * u, button, button};
    PauseTouch = {x + 0.2f * u, y + 0.05f * u, button + 0.4f * u, button + 0.4f * u};
    ControlSwitch = {right - 0.4f * u - 1.7f * button, y + 0.25f * u, 1.7f * button, button};
    ControlSwitchTouch = {ControlSwitch.X - 0.2f * u, y + 0.05f * u, 1.7f * button + 0.4f * u, button + 0.4f * u};
    HintSwitch = {ControlSwitch.X, y + 0.75f * u + button, 1.7f * button, button};
    HintSwitchTouch = {ControlSwitch.X - 0.2f * u, HintSwitch.Y - 0.1f * u, 1.7f * button + 0.4f * u,
                       button + 0.3f * u};
    ScorePill = {middle - 3.4f * u, y + 0.25f * u, 6.8f * u, button};
    ScoreCaption = {middle - 2.9f * u, y + 0.35f * u + button, 5.8f * u, 0.9f * u};
    CueSlot = {middle - 9.0f * u, ScoreCaption.Y + 1.2f * u, 18.0f * u, 1.8f * u};
    ActionPill = {middle - 5.0f * u, Bottom.Y - 1.6f * u, 10.0f * u, 1.1f * u};
    ActionPillHigh = {middle - 5.0f * u, Bottom.Y - 3.0f * u, 10.0f * u, 1.1f * u};
}

/// Beside the pause button, with the tag next to it: the middle belongs to the hall's board.
void CourtHudLayout::LayScore() {
    const float gap = 0.4f * Unit;
    // Starts from the pause button and pushes `ScorePill` out of the middle, where the layout had
    // put it, keeping its `Y` and height.
    Score = {Pause.XMax() + gap, Pause.Y, 10.0f * Unit, Pause.Height};
    ScorePill = {Score.XMax() + gap, ScorePill.Y, 6.0f * Unit, ScorePill.Height};
}

// 768 by 1024 is a tablet (0.75), 390 by 844 is not (0.46). A square or wide screen never counts
// as one.
bool CourtHudLayout::IsTablet(float width, float height) { return width >= TabletAspect * height && width < height; }

Rect CourtHudLayout::SetOptionRect(Rect bottom, int column, int columns) {
    // Three columns in a band 400 wide: the gap is 10, each chip is 120 wide, and they begin at
    // 10, 140 and 270. `columns` must be at least 1, since it divides.
    const float gap = 0.025f * bottom.Width;
    const float width =
        (bottom.Width - 2.0f * gap - gap * static_cast<float>(columns - 1)) / static_cast<float>(columns);
    return {bottom.X + gap + (gap + width) * static_cast<float>(column), bottom.Y + 0.35f * bottom.Height, width,
            0.6f * bottom.Height};
}

Rect CourtHudLayout::TipChipRect(Rect chip) {
    // The lower edge ends a tenth of the chip's height above the chip.
    return {chip.X + 0.2f * chip.Width, chip.Y - 0.62f * chip.Height, 0.6f * chip.Width, 0.52f * chip.Height};
}

} // namespace presentation
