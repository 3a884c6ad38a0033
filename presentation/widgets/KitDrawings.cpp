/*
 * Draws shirts and shoes from an ink and optional further colours. Shirt stacks its layers from
 * the outline up to the number, with Pattern choosing the shapes in trim. Shoe supplies the
 * outline of a high or low upper to ShoeOf, which paints all the rest the same for both. A missing
 * trim is derived from the ink.
 */
#include <algorithm>

#include "presentation/imported_athlete/KitAppearance.h"
#include "presentation/widgets/ArtDrawings.h"
#include "presentation/widgets/ArtPen.h"

using app::KitPattern;
using engine::Color;

namespace presentation::ArtDrawings {
namespace {

void Band(const ArtPen& pen, const Color& color, float top, float bottom) { pen.Box(color, 29, top, 71, bottom); }

void Sleeves(const ArtPen& pen, const Color& color) {
    pen.Fill(color, {31, 16, 40, 10, 43, 13, 29, 35, 17, 41, 13, 32});
    pen.Fill(color, {69, 16, 60, 10, 57, 13, 71, 35, 83, 41, 87, 32});
}

void Seams(const ArtPen& pen, const Color& color) {
    pen.Line(color, 1.5f, {42, 12, 29, 35});
    pen.Line(color, 1.5f, {58, 12, 71, 35});
}

void Gradient(const ArtPen& pen, const Color& bottom, const Color& top) {
    // Four bands of 19 climb from the hem, each in the mix at its middle: 0.125, 0.375, 0.625 and
    // 0.875 of the way to the top colour. The last would start at 12, above the shoulders, so its
    // top is held at 20.
    for (float band = 0; band < 4; ++band)
        Band(pen, Color::Lerp(bottom, top, (band + 0.5f) * 0.25f), std::max(69 - 19 * band, 20.0f), 88 - 19 * band);
    // The same mix as the highest band, so that no edge shows where the shoulders and sleeves meet
    // it.
    const Color shoulders = Color::Lerp(bottom, top, 0.875f);
    pen.Fill(shoulders, {31, 16, 40, 10, 44, 14, 50, 16, 56, 14, 60, 10, 69, 16, 71, 20, 29, 20});
    Sleeves(pen, shoulders);
}

void Halftone(const ArtPen& pen, const Color& color) {
    // Rows of diamonds climb from 85 to 55 while their half width shrinks from 3 to 0.5. Odd rows
    // start 3 further right, half a step, which staggers them.
    for (int row = 0; row < 6; ++row) {
        const float y = 85 - 6 * static_cast<float>(row), size = 3 * (1 - static_cast<float>(row) / 6);
        for (float x = row % 2 == 0 ? 32 : 35; x < 70; x += 6)
            pen.Fill(color, {x - size, y, x, y - size, x + size, y, x, y + size});
    }
}

void Pattern(const ArtPen& pen, KitPattern pattern, const Color& trim) {
    switch (pattern) {
        case KitPattern::None:
        // Nothing is added here for side panels, because Shirt colours the sleeves for them and
        // SidesCollarAndCuffs paints the sides of every shirt.
        case KitPattern::SidePanels:
            return;
        case KitPattern::ChestBand:
            return pen.Box(trim, 30, 46, 70, 57);
        case KitPattern::Sash:
            return pen.Fill(trim, {31, 36, 44, 33, 70, 74, 57, 81});
        case KitPattern::Hoops:
            for (const float top : {38.0f, 54.0f, 70.0f}) Band(pen, trim, top, top + 8);
            return;
        case KitPattern::ShoulderYoke:
            return pen.Fill(trim, {40, 10, 44, 14, 50, 16, 56, 14, 60, 10, 63, 12, 71, 32, 29, 32, 37, 12});
        case KitPattern::Halves:
            return pen.Fill(trim, {50, 16, 56, 14, 60, 10, 69, 16, 87, 32, 83, 41, 71, 35, 71, 89, 50, 89});
        case KitPattern::Placket:
            return pen.Box(trim, 46, 32, 54, 88);
        case KitPattern::Chevron:
            return pen.Fill(trim, {29, 38, 50, 55, 71, 38, 71, 48, 50, 65, 29, 48});
        case KitPattern::Blade:
            pen.Fill(trim, {29, 88, 71, 88, 71, 60, 29, 82});
            return pen.Fill(trim, {29, 75, 71, 53, 71, 48, 29, 70});
        case KitPattern::Zigzag:
            return pen.Fill(trim, {29, 45, 36, 51, 43, 45, 50, 51, 57, 45, 64, 51, 71, 45,
                                   71, 53, 64, 59, 57, 53, 50, 59, 43, 53, 36, 59, 29, 53});
        case KitPattern::Pinstripe:
            // Stripes 2 wide start at 33, 40 and so on up to 68, which the <= lets in as the
            // sixth.
            for (float left = 33; left <= 68; left += 7) pen.Box(trim, left, 20, left + 2, 88);
            return;
        case KitPattern::Halftone:
            return Halftone(pen, trim);
        case KitPattern::SpeedStripes:
            // The stripes get thinner on the way up: the first runs from 81.5 to 88, the fifth
            // from 46.7 to 48.
            for (float stripe = 0; stripe < 5; ++stripe) Band(pen, trim, 81.5f - 8.7f * stripe, 88 - 10 * stripe);
            return;
    }
}

void SidesCollarAndCuffs(const ArtPen& pen, const Color& trim) {
    pen.Box(trim, 29, 36, 33, 88);
    pen.Box(trim, 67, 36, 71, 88);
    pen.Line(trim, 3, {40, 10, 44, 14, 50, 16, 56, 14, 60, 10});
    pen.Line(trim, 3, {13, 32, 17, 41});
    pen.Line(trim, 3, {87, 32, 83, 41});
}

// Translucent black and white, so the pattern and colours below show through. It must therefore
// follow them.
void Folds(const ArtPen& pen) {
    pen.Fill({0, 0, 0, 0.16f}, {33, 37, 38, 40, 38, 84, 33, 84});
    pen.Fill({1, 1, 1, 0.11f}, {62, 38, 67, 35, 67, 84, 63, 84});
}

// The point lists live only as long as the call, so they may be passed on but not kept.
void ShoeOf(const ArtPen& pen, const Color& ink, const KitInks& kit, ArtPen::Points upper, ArtPen::Points heelTab) {
    const Color trim = kit.Trim.value_or(KitAppearance::Trim(ink));
    pen.Fill(ArtPen::Dark, {3, 92, 97, 92, 98, 84, 96, 78, 4, 78});
    pen.Fill(ink, upper);
    pen.Fill(Color::Lerp(ink, ArtPen::Dark, 0.18f), {74, 57, 86, 62, 93, 71, 93, 80, 72, 80});
    pen.Fill(trim, {18, 73, 58, 59, 78, 55, 64, 65, 22, 79});
    pen.Fill(trim, heelTab);
    pen.Fill(kit.Number.value_or(ArtPen::Dark), {5, 80, 94, 80, 97, 84, 95, 90, 9, 91, 4, 86});
    pen.Line(ArtPen::Dark, 2.5f, upper);
    // Closes the outline, which Line leaves open between the upper's last point (93, 80) and its
    // first (10, 80). Both uppers have to keep these ends.
    pen.Line(ArtPen::Dark, 2.5f, {93, 80, 10, 80});
    pen.Line(ArtPen::Dark, 2.2f, {48, 47, 53, 44});
    pen.Line(ArtPen::Dark, 2.2f, {55, 50.2f, 60, 47.2f});
    pen.Line(ArtPen::Dark, 2.2f, {62, 53.4f, 67, 50.4f});
}

} // namespace

void Shirt(const ArtPen& pen, const Color& ink, const KitInks& kit, bool isLibero) {
    const Color trim = kit.Trim.value_or(KitAppearance::Trim(ink));
    // A slightly larger dark shape lies under the shirt and shows around it as an outline.
    pen.Fill(ArtPen::Dark, {30, 13, 40, 7,  44, 11, 50, 13, 56, 11, 60, 7,  70, 13, 91,
                            31, 85, 45, 73, 39, 74, 92, 26, 92, 27, 39, 15, 45, 9,  31});
    pen.Fill(ink, {31, 16, 40, 10, 44, 14, 50, 16, 56, 14, 60, 10, 69, 16, 87,
                   32, 83, 41, 71, 35, 71, 89, 29, 89, 29, 35, 17, 41, 13, 32});
    // Repaints the body and sleeves, so it has to come before the trim sleeves, the seams and the
    // pattern. The ink is the colour at the hem.
    if (kit.Gradient) Gradient(pen, ink, *kit.Gradient);
    if (kit.Pattern == KitPattern::SidePanels || kit.Pattern == KitPattern::ShoulderYoke)
        Sleeves(pen, trim);
    else
        Seams(pen, Color::Lerp(ink, ArtPen::Dark, 0.3f));
    Pattern(pen, kit.Pattern, trim);
    SidesCollarAndCuffs(pen, trim);
    Folds(pen);
    // Comes last so that neither pattern nor folds cover the number: a 7 for the libero, a 6
    // otherwise.
    if (isLibero)
        pen.Line(kit.Number.value_or(trim), 5, {42, 38, 58, 38, 46, 62});
    else
        pen.Line(kit.Number.value_or(trim), 5, {57, 38, 47, 38, 43, 45, 43, 61, 56, 61, 56, 50, 44, 50});
}

void Shoe(const ArtPen& pen, const Color& ink, const KitInks& kit, bool isHigh) {
    // The two uppers share their points from (70, 55) to the toe, so the stripe, laces and sole in
    // ShoeOf fit both. They differ at the collar, whose highest point is 18 on the high shoe and
    // 39 on the low one, and in the height of the heel tab.
    if (isHigh)
        ShoeOf(pen, ink, kit, {10, 80, 9, 40, 11, 24, 30, 22, 36, 18, 44, 22, 46, 44, 70, 55, 86, 62, 93, 71, 93, 80},
               {9, 42, 15, 42, 15, 78, 10, 78});
    else
        ShoeOf(pen, ink, kit, {10, 80, 8, 60, 12, 47, 30, 50, 37, 39, 45, 42, 48, 46, 70, 55, 86, 62, 93, 71, 93, 80},
               {8, 62, 15, 62, 15, 78, 10, 78});
}

} // namespace presentation::ArtDrawings
