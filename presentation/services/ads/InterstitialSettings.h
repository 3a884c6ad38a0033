#pragma once

#include <algorithm>
#include <cstdint>

namespace presentation {

/// How often an advertisement may fill the screen between two matches. It comes from afar, so take its `Clamped` copy.
struct InterstitialSettings {
    bool Enabled = false;
    /// Finished matches from one to the next.
    std::int32_t Every = 2;
    /// The first day of the club's life on which there may be one.
    std::int32_t FromDay = 3;
    /// Seconds between any two advertisements.
    std::int32_t GapSeconds = 120;
    /// For those who make the game: lets them come on the first day.
    bool Preview = false;

    InterstitialSettings Clamped() const {
        return {Enabled, std::clamp(Every, 2, 10), std::clamp(FromDay, Preview ? 1 : 2, 30),
                std::clamp(GapSeconds, 60, 3600), Preview};
    }
    bool operator==(const InterstitialSettings&) const = default;
};

} // namespace presentation
