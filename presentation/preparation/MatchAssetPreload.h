#pragma once

namespace presentation {

/// Loads in the background what a match in the club's gym needs, so that building it finds everything at hand. Once
/// for the life of the program; what has been loaded stays.
class MatchAssetPreload {
public:
    /// Of the paths that it asks for, whether or not anything lies there.
    static int Count();
    /// Starts loads until so many are under way.
    static void Pump(int inFlight);
    /// Starts the next load if the last one has finished.
    static void Trickle();
    static bool Done();
};

} // namespace presentation
