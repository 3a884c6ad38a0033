/*
 * Paints a small landscape that stands for a timing level. The constructor fixes the size and
 * installs a painter, which goes through Paint to the hills or peaks of that level. Shapes are
 * given as shares of width and height, with y growing downwards, and later shapes cover earlier
 * ones. Accent gives the matching text colour without needing an element.
 */
#include "presentation/screens/home/LevelMountains.h"

#include <cmath>
#include <vector>

#include "base/Numbers.h"
#include "engine/menu/paint/VectorPainter.h"

namespace presentation {

using app::TimingLevel;
using engine::Color;
using engine::Vec2;
using engine::menu::Style;
using engine::menu::VectorPainter;

namespace {

constexpr Color BackHill = Color::Hex(0x6FB83C), FrontHill = Color::Hex(0x4F9A2C);
constexpr Color AmberBody = Color::Hex(0xE3D42A), AmberShade = Color::Hex(0xA89A14);
constexpr Color RedBody = Color::Hex(0xD23A3A), RedShade = Color::Hex(0x8E1F24);
constexpr Color Snow = Color::Hex(0xF4E6EA);
constexpr int HillCorners = 12;

// Left and Right are the ends of the foot in x. CapDepth is how far the snow reaches down from the
// apex, in the same units.
struct Mountain {
    Vec2 Apex;
    float Left, Right, CapDepth;
    Color Body, Shade;
};

void FillShape(VectorPainter& painter, const Color& color, const std::vector<Vec2>& corners) {
    painter.FillColor = color;
    painter.BeginPath();
    for (const Vec2 corner : corners) painter.LineTo(corner);
    painter.Fill();
}

// Half an ellipse from 13 points. The angle runs from 0 to pi: the first point lies on the foot at
// centre - radius, the seventh at the top, and the last on the foot at centre + radius.
void PaintHill(VectorPainter& painter, float centre, float radius, float top, float foot, const Color& color) {
    std::vector<Vec2> corners;
    for (int i = 0; i <= HillCorners; ++i) {
        const float angle = static_cast<float>(i) * base::Pi / HillCorners;
        corners.push_back({centre - radius * std::cos(angle), foot - (foot - top) * std::sin(angle)});
    }
    FillShape(painter, color, corners);
}

void PaintPeak(VectorPainter& painter, const Mountain& peak, float foot) {
    const Vec2 apex = peak.Apex;
    FillShape(painter, peak.Body, {{peak.Left, foot}, apex, {peak.Right, foot}});
    // Painted over the body, from the apex down to the middle of the foot, so the right half looks
    // turned from the light.
    FillShape(painter, peak.Shade, {apex, {peak.Right, foot}, {(peak.Left + peak.Right) / 2.0f, foot}});

    // The share of the slope that the snow covers, which keeps its corners on the mountain's
    // edges. At 34 by 20 the amber peak has depth 7.2 and share 0.36, so the snow runs from about
    // x 12.8 to 21.2 at y 7.2. The apex must lie above the foot, or the division fails.
    const float share = base::Clamp01(peak.CapDepth / (foot - apex.Y));
    const float right = apex.X + (peak.Right - apex.X) * share, left = apex.X + (peak.Left - apex.X) * share;
    const float edge = apex.Y + peak.CapDepth, notch = edge - 0.3f * peak.CapDepth;
    FillShape(painter, Snow,
              {apex,
               {right, edge},
               {(right + apex.X) / 2.0f, notch},
               {apex.X, edge + 0.1f * peak.CapDepth},
               {(left + apex.X) / 2.0f, notch},
               {left, edge}});
}

void Paint(VectorPainter& painter, TimingLevel level, float w, float h) {
    switch (level) {
        case TimingLevel::Relaxed:
            PaintHill(painter, 0.66f * w, 0.3f * w, 0.62f * h, h, BackHill);
            // Painted second, so it covers the back hill where they overlap, between 0.36 and 0.68
            // of the width.
            PaintHill(painter, 0.34f * w, 0.34f * w, 0.5f * h, h, FrontHill);
            break;
        case TimingLevel::Standard:
            PaintPeak(painter, {{0.5f * w, 0.0f}, 0.16f * w, 0.84f * w, 0.36f * h, AmberBody, AmberShade}, h);
            break;
        default:
            PaintPeak(painter, {{0.62f * w, 0.0f}, 0.24f * w, w, 0.34f * h, RedBody, RedShade}, h);
            PaintPeak(painter, {{0.3f * w, 0.36f * h}, 0.0f, 0.6f * w, 0.26f * h, RedBody, RedShade}, h);
    }
}

} // namespace

LevelMountains::LevelMountains(TimingLevel level, float width, float height) {
    SetName("level-mountains").SetPickable(false);
    // No shrinking, because the painter below draws at the given size whatever room the layout
    // leaves.
    Set(&Style::Width, width).Set(&Style::Height, height).Set(&Style::Shrink, 0.0f);
    SetPainter([level, width, height](VectorPainter& painter) { Paint(painter, level, width, height); });
}

Color LevelMountains::Accent(TimingLevel level) {
    switch (level) {
        case TimingLevel::Relaxed:
            return Color::Hex(0x8BD95C);
        case TimingLevel::Standard:
            return Color::Hex(0xFFD23F);
        default:
            return Color::Hex(0xFF6B6B);
    }
}

} // namespace presentation
