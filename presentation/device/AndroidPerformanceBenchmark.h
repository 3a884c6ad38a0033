#pragma once

namespace presentation {

/// A benchmark would take over from the game. There is none.
class AndroidPerformanceBenchmark {
public:
    static bool TryStart() { return false; }
    /// Hides the match display and the captions of replays.
    static inline bool CleanPicture = false;
};

} // namespace presentation
