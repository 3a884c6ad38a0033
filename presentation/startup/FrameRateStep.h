#pragma once

namespace presentation {

/// Frame rates that a display can show evenly.
class FrameRateStep {
public:
    /// The highest rate up to `cap` that divides the display's refresh rate (hertz); 30 when there is none.
    static int Paced(double refresh, int cap);
};

} // namespace presentation
