/*
 * Collects what code declares for an element, and places and paints it by the style that results.
 * A declaration only raises flags here and on the panel; `Resolved` has the panel restyle before
 * it answers. The transforms read `_style` and `_box` as they stand, from the element up to the
 * root. A painter's shapes are kept as a mesh and drawn again until a new size, a new scale or
 * `Repaint` asks for others.
 */
#include <algorithm>

#include "engine/core/Log.h"
#include "engine/menu/Element.h"
#include "engine/menu/Panel.h"
#include "engine/menu/paint/Surface.h"
#include "engine/menu/paint/VectorPainter.h"

namespace engine::menu {

namespace {

// Compares type and member but not the value, since `Unset` passes an empty one: widths of 10 and
// 20 match.
bool AreAboutTheSame(const Declaration& a, const Declaration& b) {
    return std::visit(
        [&]<typename T>(const Assignment<T>& first) {
            const auto* second = std::get_if<Assignment<T>>(&b);
            return second && second->Member == first.Member;
        },
        a);
}

} // namespace

Element& Element::AddSheet(std::shared_ptr<const StyleSheet> sheet) {
    if (sheet) _sheets.push_back(std::move(sheet));
    AskForStyle(true);
    return *this;
}

Element& Element::Declare(Declaration declaration) {
    const auto known =
        std::ranges::find_if(_declared, [&](const auto& own) { return AreAboutTheSame(own, declaration); });
    // Keeps one entry for each member. Setting an equal value returns early and asks for no new
    // style.
    if (known == _declared.end())
        _declared.push_back(std::move(declaration));
    else if (*known != declaration)
        *known = std::move(declaration);
    else
        return *this;
    AskForStyle(false);
    return *this;
}

Element& Element::Withdraw(const Declaration& declaration) {
    if (std::erase_if(_declared, [&](const auto& own) { return AreAboutTheSame(own, declaration); }))
        AskForStyle(false);
    return *this;
}

Element& Element::Cover() { return Set(&Style::Position, Position::Absolute).Set(AllEdges, 0.0f); }

Element& Element::SetShown(bool isShown) {
    return isShown ? Unset(&Style::Display) : Set(&Style::Display, Display::None);
}

const Style& Element::Resolved() const {
    if (_panel) _panel->Restyle();
    return _style;
}

void Element::AskForStyle(bool withDescendants) {
    _needsStyle = true;
    // An earlier request for the descendants must survive a later one for this element alone.
    _descendantsNeedStyle = _descendantsNeedStyle || withDescendants;
    if (_panel) _panel->_needsStyle = true;
}

void Element::AskForPicture() {
    if (_panel) _panel->_needsPicture = true;
}

// --- place ------------------------------------------------------------------------------------------------------

Rect Element::ContentBox() const { return _layout.ContentBox(); }
Rect Element::WorldBox() const { return BoundsOf({0.0f, 0.0f, _box.Width, _box.Height}, ToWorld()); }
// The right-hand factor applies first: the element's place in its parent, then the parent's way to
// the root.
Affine2 Element::ToWorld() const { return _parent ? _parent->ToWorld() * ToParent() : ToParent(); }

Affine2 Element::ToParent() const {
    return Affine2::Move(_box.Position() + Shift()) * TurnAndScale(_box.Size() * 0.5f);
}

Affine2 Element::TurnAndScale(Vec2 center) const {
    if (_style.Rotate == 0.0f && _style.Scale == Scaling()) return {};
    return Affine2::Turn(_style.Rotate, center) * Affine2::Scale({_style.Scale.X, _style.Scale.Y}, center);
}

Vec2 Element::Shift() const {
    const Translation& way = _style.Translate;
    // Percentages are of its own size: 50 across a width of 200, with 10 units and scrolled by 30,
    // gives 10 + 100 - 30 = 80.
    return way.Units + Vec2{way.Percent.X * _box.Width, way.Percent.Y * _box.Height} / 100.0f - _scrolled;
}

// --- painting itself --------------------------------------------------------------------------------------------

struct Element::Painting {
    std::function<void(VectorPainter&)> Painter;
    VectorMesh Mesh{};
    /// What the mesh was made for; no scale asks for a new one.
    Vec2 Size{};
    float Scale = 0.0f;
};

Element& Element::SetPainter(std::function<void(VectorPainter&)> painter) {
    _painting = painter ? std::make_shared<Painting>(Painting{std::move(painter)}) : nullptr;
    AskForPicture();
    return *this;
}

void Element::Repaint() {
    if (_painting) _painting->Scale = 0.0f;
    AskForPicture();
}

void Element::PaintItself(const Surface& surface) {
    // A painter may replace itself through `SetPainter`; this copy keeps it alive until the end.
    const auto painting = _painting;
    if (painting->Size != _box.Size() || painting->Scale != surface.Scale) {
        // Noted before the painter runs, so that a `Repaint` from inside it resets the scale and
        // holds for the next picture.
        painting->Size = _box.Size();
        painting->Scale = surface.Scale;
        painting->Mesh.Clear();
        VectorPainter painter(painting->Mesh, surface.Scale);
        Guarded("Menu painter", [&] { painting->Painter(painter); });
    }
    // Stretched by a fraction of a pixel, so that what fills the element meets its neighbours.
    const auto stretch = [&](float pixels, float units) { return pixels > 0.0f ? pixels / units : surface.Scale; };
    Canvas& canvas = surface.Target;
    const Affine2 outer = canvas.Matrix;
    // A width of 33.3 units on 100 pixels gives 3.003 where the scale is 3. A box without pixels
    // takes the plain scale.
    canvas.Matrix = outer * Affine2{stretch(surface.Box.Width, _box.Width),   0.0f,          0.0f,
                                    stretch(surface.Box.Height, _box.Height), surface.Box.X, surface.Box.Y};
    canvas.Add(nullptr, painting->Mesh.Vertices, painting->Mesh.Indices, surface.Opacity);
    canvas.Matrix = outer;
}

} // namespace engine::menu
