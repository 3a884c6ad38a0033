/*
 * Walks an element tree from the root down and paints it onto one canvas. For an element in sight,
 * the box comes first, then its painting, its children, its own content and the focus ring, so
 * later steps cover earlier ones. The canvas's matrix, clip and mask are changed on the way in and
 * put back on the way out, which lets siblings start from the same state. Opacity is handed down
 * as a product, except where a group is faded as a whole.
 */
#include "engine/menu/paint/TreePainter.h"

#include <algorithm>
#include <cmath>

#include "engine/platform/Screen.h"

namespace engine::menu {

namespace {

/// Units by which texts and paintings may stick out of an element that is itself out of sight.
constexpr float Overhang = 48.0f;

Vec2 Rounded(Vec2 point) { return {std::floor(point.X + 0.5f), std::floor(point.Y + 0.5f)}; }

/// What has any size is at least one pixel wide and high.
Rect OnPixels(Vec2 origin, Vec2 size) {
    // Both ends are rounded, not the size, so neighbours still meet: 10.2 wide from 0.4 covers 0
    // to 11, and the next begins at 11.
    const Vec2 corner = Rounded(origin), whole = Rounded(origin + size) - corner;
    return {corner.X, corner.Y, std::max(whole.X, size.X > 0.1f ? 1.0f : 0.0f),
            std::max(whole.Y, size.Y > 0.1f ? 1.0f : 0.0f)};
}

} // namespace

void TreePainter::Paint(Element& root) {
    _canvas.Clear();
    _canvas.Clip = Rect{0.0f, 0.0f, Screen::Size().X, Screen::Size().Y};
    Paint(root, {}, 1.0f);
}

void TreePainter::Paint(Element& element, Vec2 origin, float opacity) {
    const Style& style = element._style;
    if (!element.IsDisplayed() || !(style.Opacity > 0.0f)) return;
    // Moved by whole pixels, so that nothing within changes its size on the way.
    origin = origin + element._box.Position() * _scale + Rounded(element.Shift() * _scale);
    const bool hasLayers = element._painting || !element._children.empty() || element._isPressable;
    // Layers that overlap would show through one another if faded singly. Within an open group the
    // opacity is multiplied in instead.
    const bool fadesAsOne = style.Opacity < 1.0f && hasLayers && !_canvas.IsGrouping();
    if (fadesAsOne) _canvas.BeginGroup();
    const Surface surface{_canvas, OnPixels(origin, element._box.Size() * _scale), _scale,
                          fadesAsOne ? opacity : opacity * std::min(style.Opacity, 1.0f)};
    const Affine2 outer = _canvas.Matrix;
    _canvas.Matrix = outer * element.TurnAndScale(surface.Box.Center());

    const bool isInSight = IsInSight(surface.Box);
    if (isInSight) _boxes.Paint(surface, style);
    if (element._painting || !element._children.empty()) PaintInside(element, surface, origin, isInSight);
    if (isInSight) element.PaintContent(surface);
    if (&element == _ringed) PaintRing(surface, style);
    _canvas.Matrix = outer;
    if (fadesAsOne) _canvas.Fade(style.Opacity);
}

void TreePainter::PaintInside(Element& element, const Surface& surface, Vec2 origin, bool isInSight) {
    const bool clips = element._style.Overflow != Overflow::Visible;
    // Nothing inside can show past the clip, whereas without clipping the children may still stick
    // out into view.
    if (clips && !isInSight) return;
    const auto clip = _canvas.Clip;
    const auto mask = _canvas.Mask;
    if (clips) ClipTo({surface, element._style});
    if (isInSight && element._painting) element.PaintItself(surface);
    // By number, since a painter may change the tree.
    for (std::size_t i = 0; i < element._children.size(); ++i) Paint(*element._children[i], origin, surface.Opacity);
    _canvas.Clip = clip;
    _canvas.Mask = mask;
}

void TreePainter::ClipTo(const BoxPainter::Shape& shape) {
    const Rect inner = shape.Inner();
    _canvas.Clip = Overlap(*_canvas.Clip, BoundsOf(inner, _canvas.Matrix));
    // An upright box without round corners needs no mask, as the clip alone is enough.
    if (!shape.IsRound() && _canvas.Matrix.B == 0.0f) return;
    Canvas::RoundBox mask{(_canvas.Matrix * Affine2::Move(inner.Center())).Inverse(), inner.Size() * 0.5f};
    for (std::size_t corner = 0; corner < 4; ++corner) {
        // The sides before and after the corner: a radius of 12 between borders of 2 and 4 leaves
        // 9.
        const float border = (shape.Borders[corner] + shape.Borders[(corner + 3) % 4]) * 0.5f;
        mask.Radii[corner] = std::max(0.0f, shape.Radii[corner] - border);
    }
    _canvas.Mask = mask;
}

bool TreePainter::IsInSight(const Rect& box) const {
    const Rect seen = Overlap(BoundsOf(box.Grown(Overhang * _scale), _canvas.Matrix), *_canvas.Clip);
    return seen.Width > 0.0f && seen.Height > 0.0f;
}

void TreePainter::PaintRing(const Surface& surface, const Style& style) {
    Style ring;
    for (std::size_t i = 0; i < 4; ++i) {
        ring.*AllBorders[i] = 2.0f;
        ring.*AllBorderColors[i] = Color::White;
        ring.*AllRadii[i] = style.*AllRadii[i];
    }
    _boxes.Paint(surface, ring);
}

} // namespace engine::menu
