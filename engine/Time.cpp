/*
 * Returns `_now` while `_isPushed` holds, otherwise steady seconds counted from the first such
 * call.
 */
#include "engine/Time.h"

#include <chrono>

namespace engine {

double Time::Real() {
    if (_isPushed) return _now;
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

} // namespace engine
