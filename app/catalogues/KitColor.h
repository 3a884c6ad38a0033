#pragma once

#include <cstdint>

namespace app {

/// A colour of the wardrobe; each channel from 0 to 1.
struct KitColor {
    float R = 0.0f;
    float G = 0.0f;
    float B = 0.0f;

    /// How far apart two colours look: 0 for the same, 3 between black and white.
    static float Distance(KitColor a, KitColor b);
    /// The same, but lighter and darker shades of one colour are close to each other.
    static float ShadeDistance(KitColor a, KitColor b);

    friend bool operator==(const KitColor&, const KitColor&) = default;
};

/// 0xRRGGBB as a colour.
constexpr KitColor Hex(std::uint32_t rgb) {
    const auto channel = [rgb](int shift) { return static_cast<float>((rgb >> shift) & 0xFF) / 255.0f; };
    return {channel(16), channel(8), channel(0)};
}

} // namespace app
