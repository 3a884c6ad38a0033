#pragma once

#include <cstdint>

#include "gameplay/physics/AthleteAction.h"

namespace presentation {

/// A value that belongs to one action of an athlete, and starts anew with the next one.
template <typename T>
class PerAction {
public:
    /// Whether the value was last asked for by this very action.
    bool IsFor(const gameplay::AthleteAction& action) const { return _identity == action.Identity; }

    T& Of(const gameplay::AthleteAction& action) {
        if (!IsFor(action)) {
            _identity = action.Identity;
            _value = T{};
        }
        return _value;
    }

    /// The value of this very action, or null.
    const T* Find(const gameplay::AthleteAction& action) const { return IsFor(action) ? &_value : nullptr; }

    void Clear() { *this = {}; }

private:
    std::int64_t _identity = -1;
    T _value{};
};

} // namespace presentation
