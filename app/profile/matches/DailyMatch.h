#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace gameplay {
struct OpponentProfile;
}

namespace app {

struct ProfileData;

/// One match a day against a rival with a twist. All about a day follows from its text "yyyy-MM-dd".
class DailyMatch {
public:
    enum class Modifier : std::int32_t {
        HotServer = 0,
        TallBlock = 1,
        FastTempo = 2,
        IronDefense = 3,
        AceHunt = 4,
        LongRallies = 5,
    };

    static constexpr std::size_t HistoryDays = 7;

    static std::uint32_t Hash(std::string_view text);
    static Modifier ModifierFor(const std::string& localDay);
    static std::int64_t SeedFor(const std::string& localDay);
    static std::string RivalFor(const std::string& localDay);

    static bool IsDay(std::string_view value);
    static bool PlayedToday(const ProfileData& profile, std::string_view localDay);

    static void Apply(gameplay::OpponentProfile& rival, Modifier modifier);
    static void Record(ProfileData& profile, const std::string& localDay, std::int32_t margin);

    /// An undefined value counts as `LongRallies`.
    static Modifier Known(Modifier modifier);
    static std::string Name(Modifier modifier);
    static std::string Line(Modifier modifier);
    /// The id of its picture.
    static std::string_view Badge(Modifier modifier);
};

} // namespace app
