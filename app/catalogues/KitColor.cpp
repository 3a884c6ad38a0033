/*
 * Measures how different two colours are, once with a weight for each channel and once with
 * lightness counting less.
 */
#include "app/catalogues/KitColor.h"

#include <cmath>

namespace app {

float KitColor::Distance(KitColor a, KitColor b) {
    // The average red shifts weight from blue to red. Black against white has 0.5 here and gives
    // the root of 2.5 + 4 + 2.5, which is 3.
    const float m = (a.R + b.R) * 0.5f;
    const float dR = a.R - b.R;
    const float dG = a.G - b.G;
    const float dB = a.B - b.B;
    const float redAndGreen = dR * (dR * (m + 2.0f)) + dG * (dG * 4.0f);
    return std::sqrt(redAndGreen + dB * (dB * (3.0f - m)));
}

float KitColor::ShadeDistance(KitColor a, KitColor b) {
    constexpr float WeightOfShade = 0.5f;
    const float dR = a.R - b.R;
    const float dG = a.G - b.G;
    const float dB = a.B - b.B;
    // The part that the channels share is lightness, and it counts half: black against white gives
    // 0.5.
    const float shade = (dR + dG + dB) / 3.0f;
    return std::hypot(std::hypot(dR - shade, dG - shade, dB - shade), WeightOfShade * shade);
}

} // namespace app
