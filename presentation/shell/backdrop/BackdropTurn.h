#pragma once

#include <cstdint>
#include <memory>

#include "engine/menu/Element.h"
#include "presentation/shell/frame/SheetGestures.h"

namespace presentation {

class ApplicationShell;

/// A finger that is drawn sideways over the team turns it.
class BackdropTurn {
public:
    using Element = engine::menu::Element;
    using Event = engine::menu::Event;

    explicit BackdropTurn(ApplicationShell& shell);

    /// The area where the team can be turned, until the screen is built anew.
    void SetStage(const Element& area) { _stage = area.weak_from_this(); }

private:
    enum class State : std::uint8_t { Idle, Pressed, Turning };

    void Press(const Event& event);
    bool IsOnStage(const Event& event) const;
    void Move(Event& event);
    void Release(bool isCancelled);

    ApplicationShell& _shell;
    std::weak_ptr<const Element> _stage;
    State _state = State::Idle;
    engine::Vec2 _down;
    float _lastX = 0.0f;
    FingerSpeed _speed;
};

} // namespace presentation
