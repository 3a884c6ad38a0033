#pragma once

namespace presentation {

class MatchRunner;

/// Unbuilt: lowers the frame rate of matches on phones that cannot keep it. Until then every match keeps its rate.
class AndroidFrameRateStep {
public:
    static void Ensure() {}
    static void MatchReady(MatchRunner&) {}
    /// The match is drawn at a lower rate than wanted.
    static bool Stepped() { return false; }
};

} // namespace presentation
