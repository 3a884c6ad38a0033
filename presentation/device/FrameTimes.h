#pragma once

namespace presentation {

/// How long the last frame took, in milliseconds.
class FrameTimes {
public:
    /// Begins to measure, once for each run of the program.
    static void Ensure();
    /// On the main thread, until everything was drawn; 0 under a pushed clock.
    static float MainMs();
    /// On the graphics card; 0 where the driver does not tell.
    static float GpuMs();
};

} // namespace presentation
