#pragma once

namespace presentation {

/// Unbuilt: a benchmark that takes over from the game.
class AndroidPerformanceBenchmark {
public:
    static bool TryStart() { return false; }
    /// The match display and the captions of replays are hidden.
    static inline bool CleanPicture = false;
};

} // namespace presentation
