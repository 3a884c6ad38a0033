#pragma once

#include <optional>

namespace presentation {

/// How fast a replay runs at each recorded moment: slow around the contact, the landing and a combination's strike.
/// Times are those of the match.
class ReplaySpeed {
public:
    struct Moments {
        float Contact = 0.0f;
        std::optional<float> Landing{};
        /// When a hitter of a combination was expected to strike.
        std::optional<float> Combination{};
    };

    /// Begins at `slowest`, and hurries until the time from `first` to `end` fits into `available` real seconds, or no
    /// more can be done.
    static ReplaySpeed Fit(const Moments& moments, float slowest, float first, float end, float available);

    /// Recorded seconds for each real one.
    float At(float time) const;
    /// Real seconds that a stretch of the recording takes.
    float RealSeconds(float from, float to) const;
    float Slowest() const { return _slowest; }

private:
    Moments _moments;
    float _slowest = 0.35f;
};

} // namespace presentation
