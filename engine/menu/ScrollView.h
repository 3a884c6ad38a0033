#pragma once

#include <optional>

#include "engine/menu/Element.h"

namespace engine::menu {

enum class Axis : std::uint8_t { Vertical, Horizontal };

/// A window on a longer `Content`, moved by finger and wheel; `scroll` in a sheet. Its padding moves with the content.
/// A drag across its axis is left to the view around it. Each change of the offset is told as `EventKind::Changed`.
class ScrollView : public Element {
public:
    explicit ScrollView(menu::Axis axis = Axis::Vertical);

    /// Where the things to scroll go: a column, or a row, with the class "scroll-content".
    Element& Content() { return *_content; }
    menu::Axis Axis() const { return _axis; }

    /// Units from the start, 0 to `HighestOffset`.
    float Offset() const { return _offset; }
    /// 0 before the first layout.
    float HighestOffset() const;
    /// Ends a glide. Before the first layout the offset is kept as it is, and reached as soon as there is room.
    void SetOffset(float offset);
    /// By the shortest way, so that the element is seen with `margin` around it, clear of the view's padding, over
    /// which a bar may lie. May be called right after a rebuild.
    void ScrollTo(const Element& element, float margin = 0.0f);
    /// By notches of the wheel. False when it lies at that end already.
    bool Roll(float notches);

protected:
    void Handle(Event& event) override;

private:
    struct Drag {
        Vec2 Start;
        /// Where along the axis it was last, and when.
        float Finger = 0.0f;
        double Time = 0.0;
    };

    float Along(Vec2 vector) const { return _axis == Axis::Vertical ? vector.Y : vector.X; }
    float Across(Vec2 vector) const { return _axis == Axis::Vertical ? vector.X : vector.Y; }
    void OnLaidOut() override;
    void Press(Vec2 position);
    void Follow(Event& event);
    bool Begin(Vec2 position);
    void Lift(bool mayGlide);
    void Glide();
    void Coast(float seconds);
    void SpringBack(float seconds);
    void Halt();
    bool IsLaidOut() const { return Along(Box().Size()) > 0.0f; }
    /// Beyond the ends too.
    void Show(float place);
    /// False when it lay there already.
    bool MoveContent();

    menu::Axis _axis;
    std::shared_ptr<Element> _content;
    float _offset = 0.0f;
    /// Where it was put. A new list may still be too short for that, until all of it is laid out.
    float _wanted = 0.0f;
    /// How far the content is pulled beyond its end, or before its start when negative.
    float _overshoot = 0.0f;
    /// Units a second.
    float _speed = 0.0f;
    std::optional<Drag> _drag;
    Scheduled _glide;
};

} // namespace engine::menu
