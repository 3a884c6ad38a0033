/*
 * Measures seconds from the last call to Start on a clock that never runs back; while pushed, Real
 * gives the frozen frame time.
 */
#include "engine/core/Time.h"

#include <chrono>

namespace engine {

namespace {

std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();

} // namespace

double Time::Real() {
    return _isPushed ? _now : std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void Time::Start() {
    start = std::chrono::steady_clock::now();
    _now = 0.0;
    _delta = 0.0f;
    _frame = 0;
    _isPushed = false;
}

} // namespace engine
