#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "gameplay/core/OpponentProfile.h"
#include "gameplay/core/TeamRoster.h"
#include "gameplay/core/TeamSkills.h"

namespace gameplay {

/// What the career asks of the player against a team.
enum class ObjectiveKind : std::int32_t {
    Reception = 0,
    PastTheWideBlock = 1,
    NotBlocked = 2,
    FastSets = 3,
    ReadTheSetter = 4,
    FullSet = 5,
};

/// A team's ratings, 1..5 each. Three is the middle: the role template as it stands.
struct TeamStars {
    static constexpr int Max = 5;

    std::int32_t Attack;
    std::int32_t Defense;
    std::int32_t Block;
    std::int32_t Serve;
    std::int32_t Speed;

    TeamStars(int attack, int defense, int block, int serve, int speed);
    /// "3/3/3/3/3".
    std::string ToString() const;
    bool operator==(const TeamStars&) const = default;
};

/// A club of the game.
class TeamDefinition {
public:
    TeamDefinition(std::string id, std::string name, std::string identity, int league, int slot, TeamTrait trait,
                   TeamStars stars, float jumpBonus, ObjectiveKind objective, gameplay::SkillLine line,
                   std::vector<std::int32_t> skillByLeague, std::vector<std::string> names, OpponentProfile prototype);

    const std::string& Id() const { return _id; }
    const std::string& DisplayName() const { return _displayName; }
    /// Their style, in a word or two.
    const std::string& Identity() const { return _identity; }
    /// The career league, 0..2, and the place in it; -1 for the practice club.
    int League() const { return _league; }
    int Slot() const { return _slot; }
    bool InACircuit() const { return _league >= 0; }
    TeamTrait Trait() const { return _trait; }
    const TeamStars& Stars() const { return _stars; }
    /// Metres added to every athlete's jump.
    float JumpBonus() const { return _jumpBonus; }
    ObjectiveKind Objective() const { return _objective; }
    /// The team's special skill, and its level when met in each league.
    gameplay::SkillLine SkillLine() const { return _skillLine; }
    const std::vector<std::int32_t>& SkillByLeague() const { return _skillByLeague; }
    /// The athletes, in roster order.
    const std::vector<std::string>& Names() const { return _names; }
    /// A new copy.
    OpponentProfile Profile() const { return _prototype; }

private:
    std::string _id;
    std::string _displayName;
    std::string _identity;
    int _league;
    int _slot;
    TeamTrait _trait;
    TeamStars _stars;
    float _jumpBonus;
    ObjectiveKind _objective;
    gameplay::SkillLine _skillLine;
    std::vector<std::int32_t> _skillByLeague;
    std::vector<std::string> _names;
    OpponentProfile _prototype;
};

/// The clubs of the game. Everything it returns by value is new, and the caller's to change.
namespace TeamCatalog {

inline constexpr int TeamsPerLeague = 6;
inline constexpr int LeagueCount = 3;
inline constexpr int PracticeLeague = -1;
inline constexpr std::string_view PracticeClubId = "local_club";
inline constexpr float StarStep = 0.25f;
inline constexpr float SpeedFloor = 4.2f;
inline constexpr float SpeedCeiling = 7.0f;

/// The practice club first, then the leagues.
const std::vector<TeamDefinition>& All();
/// The clubs of the leagues.
const std::vector<const TeamDefinition*>& Careers();
/// Null for an unknown club.
const TeamDefinition* Find(std::string_view id);
/// Raises for an unknown club.
const TeamDefinition& Resolve(std::string_view id);
/// The six of a league, 0..2, by slot.
std::vector<const TeamDefinition*> League(int league);

/// The role template's attributes.
AthleteAttributes Base(int index);
/// Moves a value by its star: a quarter of the way to `floor` or `ceiling` for each star away from three.
float Scaled(float value, int star, float floor, float ceiling);
TeamRoster Roster(const TeamDefinition& team);
/// The ratings that describe a roster best.
TeamStars StarsOf(const TeamRoster& roster);

} // namespace TeamCatalog
} // namespace gameplay
