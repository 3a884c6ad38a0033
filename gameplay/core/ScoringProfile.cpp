/*
 * Decides when a one-set match is won: at the target with the required lead, or at the cap
 * whatever the lead.
 */
#include "gameplay/core/ScoringProfile.h"

#include <algorithm>
#include <utility>

#include "base/Errors.h"

namespace gameplay {

ScoringProfile::ScoringProfile(std::string name, std::int32_t targetPoints, std::int32_t winBy, std::int32_t hardCap)
    : _name(std::move(name)), _targetPoints(targetPoints), _winBy(winBy), _hardCap(hardCap) {
    if (targetPoints < 1) throw base::ArgumentOutOfRangeError("targetPoints");
    if (winBy < 1) throw base::ArgumentOutOfRangeError("winBy");
    if (hardCap < targetPoints) throw base::ArgumentError("Hard cap must be at least the target score");
}

bool ScoringProfile::IsOver(int a, int b) const {
    if (a == b) return false;
    const auto [low, high] = std::minmax(a, b);
    return high >= _hardCap || (high >= _targetPoints && high - low >= _winBy);
}

// Adds the point before testing, so the answer is for the score that follows. In a quick match 6-5
// becomes 7-5 and wins, while 6-6 becomes 7-6 and plays on.
bool ScoringProfile::WouldPointEndMatch(int scorerPoints, int otherPoints) const {
    const int score = scorerPoints + 1;
    return score >= _hardCap || (score >= _targetPoints && score - otherPoints >= _winBy);
}

} // namespace gameplay
