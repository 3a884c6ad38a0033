#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "app/profile/ProfileData.h"

namespace presentation {

/// The short hints of a newcomer's first matches: which there are, who still sees them, and what they say.
class MatchHints {
public:
    static constexpr std::string_view Serve = "serve";
    static constexpr std::string_view Receive = "receive";
    static constexpr std::string_view Set = "set";
    static constexpr std::string_view Attack = "attack";
    static constexpr std::string_view Block = "block";
    static constexpr std::string_view Fast = "fast";
    static constexpr std::string_view Timing = "timing";
    static constexpr std::string_view SafeReturn = "safe-return";
    static constexpr std::string_view WrongRead = "wrong-read";

    /// The warm-up teaches these, so that matches need not.
    static constexpr std::array CoreMoments{Serve, Receive, Set, Attack, Block};
    static constexpr std::array All{Serve, Receive, Set, Attack, Block, Fast, Timing, SafeReturn, WrongRead};

    /// In a player's life.
    static constexpr std::int64_t MaxShows = 2;
    static constexpr std::int32_t HintedMatches = 2;
    /// How long a hint stays that does not hold the match.
    static constexpr float Seconds = 3.2f;

    struct Words {
        std::string Caption;
        std::string Sub;
    };

    static bool Eligible(const app::ProfileData& profile, const app::MatchSessionData& session);
    /// How often the player has seen it; a completed lesson counts as `MaxShows`.
    static std::int64_t Shown(const app::ProfileData& profile, std::string_view hint);
    static bool ShouldShow(const app::ProfileData& profile, std::string_view hint) {
        return Shown(profile, hint) < MaxShows;
    }
    /// The core moments that the player has met.
    static std::vector<std::string_view> Taught(const app::ProfileData& profile);
    /// `screenLane` is the blocker's: 0 left, 1 middle, 2 right. `ArgumentError` for an unknown hint.
    static Words Text(std::string_view hint, int screenLane);
    /// The lesson that teaches the same; empty for none.
    static std::string_view LessonFor(std::string_view hint);
};

} // namespace presentation
