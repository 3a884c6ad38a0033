#pragma once

#include <functional>
#include <memory>

#include "engine/menu/Element.h"
#include "engine/menu/Scheduled.h"

namespace engine::menu {
class ScrollView;
}

namespace presentation {

class ApplicationShell;

/// Keeps the speed of a finger, smoothed, in units a second.
class FingerSpeed {
public:
    void Begin(float at);
    void Follow(float at);
    /// 0 when the finger has rested for longer than that before it was lifted.
    float AtRelease(float longestRest) const;

private:
    float _speed = 0.0f;
    float _at = 0.0f;
    float _time = 0.0f;
};

/// A sheet that is pulled down closes. It lives as long as the sheet.
class SheetPull {
public:
    using Element = engine::menu::Element;
    using Event = engine::menu::Event;

    static void Attach(ApplicationShell& shell, Element& scrim, Element& sheet, Element& shadow,
                       std::function<void()> dismiss);

    SheetPull(ApplicationShell& shell, Element& scrim, Element& sheet, Element& shadow, std::function<void()> dismiss)
        : _shell(shell), _scrim(scrim), _sheet(sheet), _shadow(shadow), _dismiss(std::move(dismiss)) {}

private:
    enum class State : std::uint8_t { Idle, Pressed, Pulling, Gliding };

    void Press(const Event& event);
    void Move(Event& event);
    bool Starts(engine::Vec2 travel) const;
    void Release(bool isCancelled);
    void Place(float down);
    void Glide(float to, bool closes);
    void Finish(float at, bool closes);

    ApplicationShell& _shell;
    Element& _scrim;
    Element& _sheet;
    Element& _shadow;
    std::function<void()> _dismiss;

    State _state = State::Idle;
    engine::Vec2 _down;
    /// A list under the finger scrolls first.
    engine::menu::ScrollView* _list = nullptr;
    FingerSpeed _speed;
    /// How far the sheet lies below its place.
    float _offset = 0.0f;
    engine::Color _dim;
    engine::menu::Scheduled _glide;
};

/// Pages sideways through a series that a sheet shows one of.
class SheetSwipe {
public:
    using Element = engine::menu::Element;
    using Event = engine::menu::Event;

    static void Attach(ApplicationShell& shell, Element& sheet, Element& follow, std::function<void(int)> step);

    SheetSwipe(ApplicationShell& shell, Element& sheet, Element& follow, std::function<void(int)> step)
        : _shell(shell), _sheet(sheet), _follow(follow), _step(std::move(step)) {}

private:
    enum class State : std::uint8_t { Idle, Pressed, Swiping };

    void Press(const Event& event);
    void Move(Event& event);
    void Release(const Event& event, bool isCancelled);

    ApplicationShell& _shell;
    Element& _sheet;
    Element& _follow;
    std::function<void(int)> _step;
    State _state = State::Idle;
    engine::Vec2 _down;
};

} // namespace presentation
