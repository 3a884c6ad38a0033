#pragma once

namespace presentation {

/// The place where a benchmark takes over from the game. There is none.
class AndroidPerformanceBenchmark {
public:
    static bool TryStart() { return false; }
    /// The match display and the captions of replays are hidden.
    static inline bool CleanPicture = false;
};

} // namespace presentation
