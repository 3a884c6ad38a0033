#pragma once

namespace presentation {

/// Loads what a match needs ahead of its start. Nothing is loaded ahead yet.
class MatchAssetPreload {
public:
    static bool Done() { return true; }
    /// Starts loads until so many are under way.
    static void Pump(int /*inFlight*/) {}
};

} // namespace presentation
