#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/profile/ProfileTypes.h"

namespace gameplay {
enum class Role : std::int32_t;
enum class SkillLine : std::int32_t;
struct OpponentProfile;
class TeamSkillLevels;
} // namespace gameplay

namespace app {

struct ProfileData;

/// One rival on the career ladder.
struct CareerFixture {
    std::string Id;
    /// The league's id and English name.
    std::string ChapterId;
    std::string ChapterName;
    std::string OpponentId;
    /// The position on the whole ladder, from 0.
    std::int32_t Index = 0;
    MatchDifficulty Difficulty = MatchDifficulty::Introductory;
};

/// The career: three leagues of six fixtures, what is open to a profile, and how strong each rival plays. A league,
/// also called a chapter, goes by its index 0 to 2.
class CareerCatalog {
public:
    static constexpr std::int32_t PlayableLeagues = 3;
    static constexpr std::int32_t MaxLeague = 2;
    static constexpr std::int32_t FixturesPerLeague = 6;
    static constexpr std::int32_t MaxTeamForm = 6;
    static constexpr float TopSpeed = 1.0f;

    static const std::vector<CareerFixture>& Fixtures();
    static const std::vector<std::string>& ChapterIds();
    static const std::string& ChapterId(std::int32_t league) { return ChapterIds()[static_cast<std::size_t>(league)]; }
    /// English.
    static const std::vector<std::string>& ChapterNames();
    /// The ids of all rivals, in the order of the ladder.
    static const std::vector<std::string>& ProfileIds();

    /// Null when no fixture has that id.
    static const CareerFixture* Find(std::string_view id);
    static std::vector<const CareerFixture*> FixturesOf(std::int32_t league);
    static std::int32_t FixtureCount(std::int32_t league);
    static std::int32_t LeagueOf(const CareerFixture& fixture);
    static std::int32_t LeagueOf(MatchDifficulty difficulty) { return static_cast<std::int32_t>(difficulty); }
    /// 0 for a rival that is met in no fixture.
    static std::int32_t LeagueOfRival(std::string_view rivalId);
    /// The position in its league, from 0.
    static std::int32_t SlotOf(const CareerFixture& fixture);
    static bool IsLeagueFinal(const CareerFixture& fixture);
    static bool ComingSoon(std::int32_t league) { return league > MaxLeague; }
    /// The present id of a fixture from the time when one league held all eighteen.
    static std::string MigratedFixtureId(const std::string& id);

    static std::string LeagueName(std::int32_t league);
    static std::string LeagueName(const CareerFixture& fixture);
    /// The next three are empty for an unknown fixture; the first two are English.
    static std::string Competition(std::string_view fixtureId);
    static std::string Round(std::string_view fixtureId);
    static std::string RoundText(std::string_view fixtureId);

    /// The first fixture that is not cleared; null when the career is complete.
    static const CareerFixture* NextFixture(const ProfileData& profile);
    static bool IsCleared(const ProfileData& profile, const CareerFixture& fixture);
    static bool IsAvailable(const ProfileData& profile, std::string_view id);
    static std::int32_t ChapterClears(const ProfileData& profile, std::int32_t chapter);
    static bool ChapterComplete(const ProfileData& profile, std::int32_t chapter);
    /// Won in this career or in an earlier one.
    static bool LeagueWon(const ProfileData& profile, std::int32_t chapter);
    static bool OpponentUnlocked(const ProfileData& profile, std::string_view opponent);
    static bool DifficultyUnlocked(const ProfileData& profile, MatchDifficulty difficulty);
    static bool QuickDifficultyAllowed(const ProfileData& profile, MatchDifficulty difficulty);
    static std::int32_t TeamForm(const ProfileData& profile);
    static std::int32_t TeamFormAfterClears(std::int32_t clearedFixtures);

    static float GameSpeed(const ProfileData& profile, AppMatchMode mode, std::string_view fixtureId);
    static float StageSpeed(std::int32_t league);

    /// A new copy of a club's tendencies; `ArgumentError` for an unknown club.
    static gameplay::OpponentProfile Opponent(const std::string& id);
    /// A club's tendencies, tuned for a match at that difficulty.
    static gameplay::OpponentProfile ConfiguredOpponent(const std::string& id, MatchDifficulty difficulty,
                                                        bool scaleTendencies = true);
    static gameplay::TeamSkillLevels OpponentSkills(const std::string& rivalId, std::int32_t league,
                                                    std::int32_t bonus = 0);
    /// Whether an athlete of that role can have the skill.
    static bool Eligible(gameplay::Role role, gameplay::SkillLine line);

    /// How a rival is balanced at `Introductory`.
    struct LocalStrength {
        float Skill;
        /// Seconds added to the reaction delay.
        float Read;
        float MaxTip;
        /// Keeps the club's own jump serves, tips and spike power.
        bool FullPower;
    };
    static std::optional<LocalStrength> LocalBalance(std::string_view rivalId);

    /// How a rival is balanced in its own league, above the first.
    struct LeagueStrength {
        float Skill;
        float Read;
        float MaxCommit;
    };
    static std::optional<LeagueStrength> LeagueBalance(std::string_view rivalId);
};

} // namespace app
