/*
 * Converts colours between sRGB and linear light, and between float channels and bytes; alpha
 * skips the light curves.
 */
#include "engine/core/Color.h"

#include <cmath>

namespace engine {

namespace {

float ToLinear(float v) { return v <= 0.04045f ? v / 12.92f : std::pow((v + 0.055f) / 1.055f, 2.4f); }
float ToPicked(float v) { return v <= 0.0031308f ? v * 12.92f : 1.055f * std::pow(v, 1.0f / 2.4f) - 0.055f; }

std::uint8_t ToByte(float v) {
    return static_cast<std::uint8_t>(v > 0.0f ? (v < 1.0f ? v * 255.0f + 0.5f : 255.0f) : 0.0f);
}

} // namespace

Color Color::Linear() const { return {ToLinear(R), ToLinear(G), ToLinear(B), A}; }
Color Color::Picked() const { return {ToPicked(R), ToPicked(G), ToPicked(B), A}; }

Color32::Color32(const Color& c) : R(ToByte(c.R)), G(ToByte(c.G)), B(ToByte(c.B)), A(ToByte(c.A)) {}

Color32::operator Color() const {
    const float step = 1.0f / 255.0f;
    return {static_cast<float>(R) * step, static_cast<float>(G) * step, static_cast<float>(B) * step,
            static_cast<float>(A) * step};
}

} // namespace engine
