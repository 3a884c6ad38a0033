#pragma once

#include <cstdint>

#include "engine/core/Math.h"

namespace engine {

/// A colour as a person picks it (sRGB), each channel 0 to 1; lights may exceed 1.
struct Color {
    float R = 0.0f;
    float G = 0.0f;
    float B = 0.0f;
    float A = 1.0f;

    static const Color White;
    static const Color Black;
    static const Color Clear;

    /// From 0xRRGGBB.
    static constexpr Color Hex(std::uint32_t rgb, float alpha = 1.0f) {
        return {static_cast<float>(rgb >> 16 & 255) / 255.0f, static_cast<float>(rgb >> 8 & 255) / 255.0f,
                static_cast<float>(rgb & 255) / 255.0f, alpha};
    }
    /// All four channels; `t` is not clamped.
    static constexpr Color Lerp(Color a, Color b, float t) {
        return {a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t};
    }

    constexpr Color WithAlpha(float alpha) const { return {R, G, B, alpha}; }
    /// Red, green and blue times `by`; alpha stays.
    constexpr Color Scaled(float by) const { return {R * by, G * by, B * by, A}; }
    /// The amounts of light that the colour stands for; alpha stays.
    Color Linear() const;
    /// The way back.
    Color Picked() const;
    constexpr Vec4 Numbers() const { return {R, G, B, A}; }

    friend constexpr bool operator==(const Color&, const Color&) = default;
    friend constexpr Color operator*(Color a, Color b) { return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A}; }
};

inline constexpr Color Color::White{1.0f, 1.0f, 1.0f, 1.0f};
inline constexpr Color Color::Black{0.0f, 0.0f, 0.0f, 1.0f};
inline constexpr Color Color::Clear{0.0f, 0.0f, 0.0f, 0.0f};

/// The same in four bytes, as pictures store it.
struct Color32 {
    std::uint8_t R = 0;
    std::uint8_t G = 0;
    std::uint8_t B = 0;
    std::uint8_t A = 255;

    Color32() = default;
    constexpr Color32(std::uint8_t r, std::uint8_t g, std::uint8_t b, std::uint8_t a = 255) : R(r), G(g), B(b), A(a) {}
    /// Rounded to the nearest step.
    Color32(const Color& color);
    operator Color() const;

    friend constexpr bool operator==(const Color32&, const Color32&) = default;
};

} // namespace engine
