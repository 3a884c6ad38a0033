#pragma once

#include <limits>
#include <optional>
#include <string>

#include "engine/platform/WindowPlace.h"

namespace engine {

/// How the player has arranged the window, so that the next one opens like it.
class WindowMemory {
public:
    WindowMemory() = default;
    /// From a `Text`; from any other, nothing is known.
    explicit WindowMemory(const std::string& text);
    std::string Text() const;

    /// Where it stands while it is not maximised; none when nobody knows.
    const std::optional<WindowPlace>& Place() const { return _place; }
    bool IsMaximised() const { return _isMaximised; }

    /// `now` in seconds. True when something has changed.
    bool Look(const WindowPlace& place, bool isMaximised, double now);

private:
    std::optional<WindowPlace> _place;
    bool _isMaximised = false;
    /// Where it stood before it began to move, and when it last did.
    std::optional<WindowPlace> _before;
    double _movedAt = -std::numeric_limits<double>::infinity();
};

} // namespace engine
