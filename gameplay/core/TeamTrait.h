#pragma once

#include <cstdint>
#include <string_view>

namespace gameplay {

/// The character of a club. Four of them change how it plays with the score.
enum class TeamTrait : std::int32_t {
    None = 0,
    SecondWind = 1,
    HeavyHit = 2,
    LastTouch = 3,
    ThunderServe = 4,
    QuickFeet = 5,
    IronWall = 6,
    SnakeShot = 7,
    NeverDown = 8,
    SkyHigh = 9,
    Momentum = 10,
    FakeOut = 11,
    Dominance = 12,
    Rise = 13,
    QuickTempo = 14,
    Pack = 15,
    DragonStrike = 16,
    CourtVision = 17,
    Apex = 18,
};

/// How the match has gone lately for the team that has the trait.
class TraitSituation {
public:
    TraitSituation() = default;
    TraitSituation(int lostInARow, int wonInARow, int deficit, bool wonLastOnBlock);
    static TraitSituation Start() { return {}; }

    int LostInARow() const { return _lostInARow; }
    int WonInARow() const { return _wonInARow; }
    /// Points behind; 0 when level or ahead.
    int Deficit() const { return _deficit; }
    bool WonLastOnBlock() const { return _wonLastOnBlock; }

    bool operator==(const TraitSituation&) const = default;

private:
    int _lostInARow = 0;
    int _wonInARow = 0;
    int _deficit = 0;
    bool _wonLastOnBlock = false;
};

/// What a trait changes in the club's profile for one point.
struct TraitAdjustment {
    float ReactionScale = 1.0f;
    float AggressionDelta = 0.0f;
    float ServeAggressionDelta = 0.0f;
    float QuickTendencyDelta = 0.0f;

    static TraitAdjustment None() { return {}; }
    bool Any() const { return *this != None(); }
    bool operator==(const TraitAdjustment&) const = default;
};

namespace TeamTraitRules {

inline constexpr int StreakLength = 2;
inline constexpr int RiseDeficit = 4;
inline constexpr float SecondWindReaction = 0.88f;
inline constexpr float MomentumAggression = 0.15f;
inline constexpr float MomentumServeAggression = 0.10f;
inline constexpr float RiseReaction = 0.9f;
inline constexpr float RiseAggression = 0.1f;
inline constexpr float RiseQuick = 0.1f;
inline constexpr float DominanceAggression = 0.12f;
inline constexpr float DominanceQuick = 0.12f;

bool ReadsTheScore(TeamTrait trait);
TraitAdjustment Adjust(TeamTrait trait, const TraitSituation& situation);
/// For the player to read; empty for no trait.
std::string_view Name(TeamTrait trait);
std::string_view Line(TeamTrait trait);

} // namespace TeamTraitRules
} // namespace gameplay
