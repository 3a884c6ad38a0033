#include "engine/platform/WindowMemory.h"

#include <cstdint>
#include <sstream>
#include <utility>

namespace engine {

namespace {

/// Seconds after which a window that has moved stays where it is.
constexpr double Settling = 0.5;

} // namespace

WindowMemory::WindowMemory(const std::string& text) {
    std::istringstream words(text);
    // No desktop is larger than these can say.
    std::int16_t x = 0, y = 0, width = 0, height = 0;
    bool isMaximised = false;
    if (!(words >> x >> y >> width >> height >> isMaximised)) return;
    if (width > 0 && height > 0) _place = WindowPlace{x, y, width, height};
    _isMaximised = isMaximised;
}

std::string WindowMemory::Text() const {
    const WindowPlace place = _place.value_or(WindowPlace{});
    std::ostringstream words;
    words << place.X << ' ' << place.Y << ' ' << place.Width << ' ' << place.Height << ' ' << _isMaximised;
    return words.str();
}

bool WindowMemory::Look(const WindowPlace& place, bool isMaximised, double now) {
    const bool turns = std::exchange(_isMaximised, isMaximised) != isMaximised;
    const bool moves = now < _movedAt + Settling;
    if (isMaximised) {
        // A window may grow, or be dragged to the edge, a moment before it is said to be maximised.
        if (turns && moves) _place = _before;
        return turns;
    }
    if (_place == place) return turns;
    if (!moves) _before = _place;
    _place = place;
    _movedAt = now;
    return true;
}

} // namespace engine
