#pragma once

namespace presentation {

/// Cuts garments to the athletes' bodies. The athletes drawn now have none, so that nothing is ever being sewn.
class AthleteClothing {
public:
    /// Workers cut; the athlete is dressed once they are done.
    static inline bool SewInBackground = false;

    static bool IsSewing() { return false; }
    /// Goes on with the first garment that waits, or finishes it. Whether any remain.
    static bool FinishSewing(bool /*wait*/) { return false; }
};

} // namespace presentation
