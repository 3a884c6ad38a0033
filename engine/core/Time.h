#pragma once

#include <cstdint>

namespace engine {

/// The frame's time, frozen while the frame lasts. There is no time scale: only the match has its own.
class Time {
public:
    /// Seconds since the program started, at the start of this frame.
    static float Now() { return static_cast<float>(_now); }
    static double NowExact() { return _now; }
    /// Seconds since the frame before.
    static float Delta() { return _delta; }
    static std::int64_t Frame() { return _frame; }
    /// Seconds since the program started; goes on during a frame, unless the clock is pushed by hand.
    static double Real();

private:
    friend class Application;

    static void Start();

    static inline double _now = 0.0;
    static inline float _delta = 0.0f;
    static inline std::int64_t _frame = 0;
    static inline bool _isPushed = false;
};

} // namespace engine
