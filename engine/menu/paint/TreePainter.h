#pragma once

#include "engine/menu/Element.h"
#include "engine/menu/paint/BoxPainter.h"

namespace engine::menu {

/// Makes the picture of a tree that is laid out.
class TreePainter {
public:
    /// `ringed` gets the ring of the focus; it may be null.
    TreePainter(Canvas& canvas, float pixelsPerUnit, const Element* ringed)
        : _canvas(canvas), _scale(pixelsPerUnit), _ringed(ringed) {}

    void Paint(Element& root);

private:
    /// `origin` is the parent's top left in pixels, not rounded.
    void Paint(Element& element, Vec2 origin, float opacity);
    void PaintInside(Element& element, const Surface& surface, Vec2 origin, bool isInSight);
    void ClipTo(const BoxPainter::Shape& shape);
    bool IsInSight(const Rect& box) const;
    void PaintRing(const Surface& surface, const Style& style);

    Canvas& _canvas;
    float _scale;
    const Element* _ringed;
    BoxPainter _boxes;
};

} // namespace engine::menu
