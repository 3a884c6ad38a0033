#pragma once

#include <array>
#include <limits>
#include <optional>
#include <string_view>

namespace presentation {

/// Finds the largest picture that a slow phone draws in time, by watching its frames. Seconds.
class PictureGovernor {
public:
    /// Pixels of the picture's short side, step by step.
    static constexpr std::array Sides{720, 630, 540};

    explicit PictureGovernor(int fps, int startStep = 0);

    /// Forgets what it saw and waits a little before it judges again.
    void Restart(float now);
    /// One frame. `gpuSeconds` is 0 when unknown. True when the step changed.
    bool Frame(float seconds, float gpuSeconds, float now);

    int Step() const { return _step; }
    int Side() const { return Sides[static_cast<std::size_t>(_step)]; }
    /// Of the last change: "down", "up", "try" or "back".
    std::string_view Reason() const { return _reason; }

private:
    static constexpr float Never = -std::numeric_limits<float>::infinity();

    struct Sample {
        float At = 0.0f;
        float Seconds = 0.0f;
        float GpuSeconds = 0.0f;
    };
    /// The last two seconds.
    struct History {
        float LateShare = 0.0f;
        float MeanSeconds = 0.0f;
        /// 0 when too few frames tell it.
        float Gpu = 0.0f;
        bool IsFull = false;
        bool IsMissing = false;
        bool IsClean = false;
    };
    /// A way down through the sides, until the frames come in time.
    struct Descent {
        int From = 0;
        float LateShare = 0.0f;
        float MeanSeconds = 0.0f;
    };
    struct Measured {
        float Gpu = 0.0f;
        float At = 0.0f;
    };

    History Look(float now) const;
    bool TryBack(const History& history, float now);
    bool TryDown(const History& history, float now);
    bool TryUp(const History& history, float now);
    void Change(int step, float now, float gpu, std::string_view reason);

    std::array<Sample, 512> _samples;
    int _next = 0;
    int _count = 0;

    float _budget;
    int _step;
    std::string_view _reason;
    float _changedAt = Never;
    float _quietSince = Never;
    float _triedAt = Never;
    float _holdUntil = Never;
    float _tryAfter;
    float _holdFor;
    std::optional<Descent> _descent;
    /// What each side cost when it was last drawn.
    std::array<Measured, Sides.size()> _measured;
};

} // namespace presentation
