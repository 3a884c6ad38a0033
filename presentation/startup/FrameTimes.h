#pragma once

namespace presentation {

/// How long the last frame took, in milliseconds; 0 when unknown, which it still is everywhere.
class FrameTimes {
public:
    static void Ensure() {}
    static float MainMs() { return 0.0f; }
    static float GpuMs() { return 0.0f; }
};

} // namespace presentation
