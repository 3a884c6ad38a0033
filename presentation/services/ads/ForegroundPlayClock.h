#pragma once

#include <algorithm>
#include <cmath>

namespace presentation {

/// Adds up how long the player has really played, from samples taken every frame.
class ForegroundPlayClock {
public:
    double Seconds() const { return _seconds; }

    /// `now` in seconds since the program started. The time up to the next sample counts if he is playing.
    void Sample(double now, bool isPlaying) {
        if (!std::isfinite(now)) return;
        if (_wasPlaying) _seconds += std::max(0.0, now - _previous);
        _previous = _hasStarted ? std::max(_previous, now) : now;
        _hasStarted = true;
        _wasPlaying = isPlaying;
    }

private:
    double _seconds = 0.0;
    double _previous = 0.0;
    bool _hasStarted = false;
    bool _wasPlaying = false;
};

} // namespace presentation
