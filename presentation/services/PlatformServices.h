#pragma once

namespace presentation {

/// What the device tells about itself while the game runs. Nothing yet.
class PlatformServices {
public:
    /// -1 when unknown; 2 is serious, above it critical.
    static int ThermalState() { return -1; }
    static bool LowPowerMode() { return false; }
};

} // namespace presentation
