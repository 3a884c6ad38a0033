#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace app {

struct CareerFixture;
struct FixtureRecordData;
struct MatchResultData;
struct ProfileData;

/// A set of the three stars that a career fixture offers.
enum class CareerStars : std::int32_t { None = 0, Win = 1, Margin = 2, Tactical = 4 };

constexpr CareerStars operator|(CareerStars a, CareerStars b) {
    return static_cast<CareerStars>(static_cast<std::int32_t>(a) | static_cast<std::int32_t>(b));
}
constexpr CareerStars operator&(CareerStars a, CareerStars b) {
    return static_cast<CareerStars>(static_cast<std::int32_t>(a) & static_cast<std::int32_t>(b));
}
/// Those of `a` that are not in `b`.
constexpr CareerStars operator-(CareerStars a, CareerStars b) {
    return static_cast<CareerStars>(static_cast<std::int32_t>(a) & ~static_cast<std::int32_t>(b));
}

/// What earns stars in the career, and what new stars pay.
class CareerObjectives {
public:
    static constexpr std::int32_t StarsPerFixture = 3;
    static constexpr std::int32_t MarginToWinBy = 3;
    static constexpr std::int32_t MarginCredits = 20;
    static constexpr std::int32_t TacticalCredits = 30;
    static constexpr std::int32_t MaxStarCredits = 50;

    /// Something counted in a match, held against a threshold for each league.
    struct Goal {
        std::int32_t (*Measure)(const MatchResultData&);
        /// At most the threshold, else at least.
        bool AtMost;
        std::array<std::int32_t, 3> Thresholds;

        bool Met(const MatchResultData& result, std::int32_t league) const;
    };

    /// The goal that a rival's style sets.
    struct Tactical {
        Goal Main;
        std::optional<Goal> Guard;
        /// From the two thresholds; 0 for a guard that is not there.
        std::string (*Text)(std::int32_t threshold, std::int32_t guardThreshold);

        bool Met(const MatchResultData& result, std::int32_t league) const;
        std::string Describe(std::int32_t league) const;
    };

    /// Null for an unknown club.
    static const Tactical* For(std::string_view rivalId);
    /// The league whose thresholds count.
    static std::int32_t LeagueOf(std::string_view rivalId);
    static std::int32_t League(const CareerFixture& fixture);

    static CareerStars Earned(const CareerFixture& fixture, const MatchResultData& result);
    /// Writes a finished career match into the fixture's record and its stars into the result; returns the gold for new
    /// stars, which is not paid yet.
    static std::int32_t Record(ProfileData& profile, const CareerFixture& fixture, MatchResultData& stored);
    static std::int32_t Credits(CareerStars earned, CareerStars already);

    static CareerStars Stars(const ProfileData& profile, std::string_view fixtureId);
    /// Null for a fixture that was never played.
    static const FixtureRecordData* FindRecord(const ProfileData& profile, std::string_view fixtureId);
    static std::int32_t Count(CareerStars stars);
    static std::int32_t EarnedStars(const ProfileData& profile);
    static std::int32_t TotalStars();
    static constexpr bool IsValidMask(std::int32_t mask) { return mask >= 0 && mask <= 7; }

    static std::string Describe(CareerStars star, std::string_view rivalId);
    static std::string Caption(CareerStars star, std::string_view rivalId);
    static std::string TacticalText(std::string_view rivalId);
    static std::string TacticalCaption(std::string_view rivalId);
};

} // namespace app
