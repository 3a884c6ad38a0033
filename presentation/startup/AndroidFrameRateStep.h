#pragma once

namespace presentation {

class MatchRunner;

/// Lowers the frame rate of matches on phones that cannot keep it. Not there yet: every match keeps its rate.
class AndroidFrameRateStep {
public:
    static void Ensure() {}
    static void MatchReady(MatchRunner&) {}
    /// The match is drawn at a lower rate than wanted.
    static bool Stepped() { return false; }
};

} // namespace presentation
