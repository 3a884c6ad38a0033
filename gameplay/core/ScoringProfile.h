#pragma once

#include <cstdint>
#include <string>

namespace gameplay {

/// When a match of one set is won.
class ScoringProfile {
public:
    ScoringProfile(std::string name, std::int32_t targetPoints, std::int32_t winBy, std::int32_t hardCap);

    /// To 7 with a lead of two; 9 always wins.
    static ScoringProfile QuickMatch() { return {"Quick Match", 7, 2, 9}; }
    static ScoringProfile Tutorial() { return {"Tutorial", 3, 1, 3}; }

    const std::string& Name() const { return _name; }
    std::int32_t TargetPoints() const { return _targetPoints; }
    std::int32_t WinBy() const { return _winBy; }
    std::int32_t HardCap() const { return _hardCap; }

    bool IsOver(int a, int b) const;
    /// Whether the scorer's next point wins.
    bool WouldPointEndMatch(int scorerPoints, int otherPoints) const;

    bool operator==(const ScoringProfile&) const = default;

private:
    std::string _name;
    std::int32_t _targetPoints;
    std::int32_t _winBy;
    std::int32_t _hardCap;
};

} // namespace gameplay
