#pragma once

#include "engine/core/Rect.h"

namespace presentation {

/// Where everything of the match display lies on the screen, from the safe area. Pixels from the top left.
struct CourtHudLayout {
    /// Share of the safe height that the bottom band takes on an upright screen.
    static constexpr float BottomFraction = 0.14f;
    /// The most that it is wide, as a share of the screen's height: as on an upright tablet.
    static constexpr float WidestBand = 0.75f;
    /// Of the upright design, which is 390 wide.
    static constexpr float TallestDesignHeight = 670.0f;
    /// Width to height from which an upright screen is that of a tablet.
    static constexpr float TabletAspect = 0.6f;

    /// The safe area as the screen reports it, from the bottom left.
    CourtHudLayout(engine::Rect safeArea, float screenHeight);

    static bool IsTablet(float width, float height);
    /// One of the chips that lie side by side across the bottom band.
    static engine::Rect SetOptionRect(engine::Rect bottom, int column, int columns);
    /// A smaller chip above another.
    static engine::Rect TipChipRect(engine::Rect chip);

    /// The safe area.
    engine::Rect Area;
    engine::Rect Top;
    /// With the chips. In a wide window they stay together in the middle.
    engine::Rect Bottom;
    /// What shows the court.
    engine::Rect Court;
    /// Where gestures on the court are drawn and read.
    engine::Rect Interaction;
    engine::Rect ScoreCaption;
    engine::Rect Pause;
    engine::Rect PauseTouch;
    /// The tag of a match point.
    engine::Rect ScorePill;
    /// The score, in a wide window alone: there the camera comes so near that the hall's board leaves the picture.
    engine::Rect Score;
    engine::Rect ActionPill;
    engine::Rect ActionPillHigh;
    engine::Rect CueSlot;
    engine::Rect LeaveBall;
    engine::Rect ControlSwitch;
    engine::Rect ControlSwitchTouch;
    engine::Rect HintSwitch;
    engine::Rect HintSwitchTouch;
    /// Pixels for each of the upright design.
    float UiScale = 1.0f;
    /// Text and spacing.
    float Unit = 14.0f;
    bool Landscape = false;

private:
    void LayUpright();
    void LayLandscape();
    void LayScore();
};

} // namespace presentation
