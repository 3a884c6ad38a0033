/*
 * Derives an athlete's looks from one appearance number by taking remainders, with no stored
 * state, so the same number gives the same athlete each time. The divisors differ, which mixes the
 * traits: for numbers from 0 up, all but the jersey number repeat after 60.
 */
#include "presentation/imported_athlete/dressing/BodyTraits.h"

#include <cstdlib>
#include <iterator>

using engine::Color;

namespace presentation::BodyTraits {
namespace {

constexpr Color SkinTones[] = {{0.79f, 0.54f, 0.36f}, {0.48f, 0.28f, 0.18f}, {0.92f, 0.72f, 0.53f},
                               {0.64f, 0.40f, 0.27f}, {0.36f, 0.21f, 0.14f}, {0.84f, 0.62f, 0.43f}};
constexpr Color HairTones[] = {
    {0.045f, 0.033f, 0.027f}, {0.16f, 0.075f, 0.035f}, {0.34f, 0.19f, 0.075f}, {0.12f, 0.10f, 0.085f}};
constexpr Color Brown{0.25f, 0.16f, 0.10f}, Blue{0.16f, 0.28f, 0.36f};
constexpr Color LightGear{0.84f, 0.85f, 0.86f}, DarkGear{0.07f, 0.08f, 0.10f};

template <typename Tones>
Color ToneOf(const Tones& tones, std::int32_t appearance) {
    // The size of the table is the divisor, so adding a tone changes existing athletes. Appearance
    // 7 takes skin tone 7 % 6 = 1 and hair tone 7 % 4 = 3.
    return tones[static_cast<std::size_t>(std::abs(appearance)) % std::size(tones)];
}

} // namespace

Color SkinTone(std::int32_t appearance) { return ToneOf(SkinTones, appearance); }
Color HairTone(std::int32_t appearance) { return ToneOf(HairTones, appearance); }
Color Iris(std::int32_t appearance) { return appearance % 2 == 0 ? Brown : Blue; }
Color GearColor(std::int32_t appearance) { return std::abs(appearance) % 3 == 1 ? LightGear : DarkGear; }

std::int32_t GearOf(std::int32_t appearance) {
    const std::int32_t a = std::abs(appearance);
    // At most one arm has a sleeve, and wristbands are chosen apart from it. Appearance 6 has a
    // right sleeve and wristbands; 5 has neither.
    const std::int32_t sleeve = a % 5 == 1 ? RightSleeve : a % 5 == 3 ? LeftSleeve : 0;
    return sleeve + (a % 4 == 2 ? Wristbands : 0);
}

std::int32_t JerseyNumber(std::int32_t appearance) { return appearance % 100 + 1; }

} // namespace presentation::BodyTraits
