/*
 * Tries the full refresh rate, then a half, a third and so on down to a ninth.
 */
#include "presentation/startup/FrameRateStep.h"

#include <cmath>

namespace presentation {

int FrameRateStep::Paced(double refresh, int cap) {
    constexpr double Unknown = 20.0, Usual = 60.0;
    constexpr int Slowest = 30;
    if (refresh < Unknown) refresh = Usual;
    for (int refreshes = 1; refreshes < 10; ++refreshes) {
        // For 144 Hz and a cap of 60, 144 and 72 are too high and 48 is returned.
        const int rate = static_cast<int>(std::ceil(refresh / refreshes - 0.01));
        if (rate <= cap) return rate;
    }
    return Slowest;
}

} // namespace presentation
