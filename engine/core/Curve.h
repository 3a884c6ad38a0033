#pragma once

#include <algorithm>
#include <vector>

#include "base/Numbers.h"

namespace engine {

/// A value over time, straight between its keys and constant outside them.
struct Curve {
    struct Key {
        float Time;
        float Value;
    };

    /// In order of time.
    std::vector<Key> Keys;

    float At(float time) const {
        if (Keys.empty()) return 0.0f;
        const auto next =
            std::upper_bound(Keys.begin(), Keys.end(), time, [](float t, const Key& key) { return t < key.Time; });
        if (next == Keys.begin()) return next->Value;
        if (next == Keys.end()) return Keys.back().Value;
        const Key& before = next[-1];
        return base::Lerp(before.Value, next->Value, (time - before.Time) / (next->Time - before.Time));
    }
};

} // namespace engine
