#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "app/profile/ProfileTypes.h"

namespace gameplay {
struct GameplayTuning;
}

namespace app {

struct MatchSessionData;
struct PlayerPreferences;
struct ProfileData;

/// How much time the player gets to react. Stored by name.
enum class TimingLevel : std::int32_t { Relaxed = 0, Standard = 1, Sharp = 2 };

class TimingLevels {
public:
    static constexpr std::int32_t HomeChipMatches = 5;

    /// Nothing for the empty text; raises "Invalid timing level." for any other that is no level's name.
    static std::optional<TimingLevel> Parse(std::string_view id);
    static std::optional<TimingLevel> Chosen(const PlayerPreferences& preferences);
    /// The level by progress, for players who chose none.
    static TimingLevel ForLeague(const ProfileData& profile, AppMatchMode mode, std::string_view fixtureId);
    /// The level that the next match will have.
    static TimingLevel Of(const ProfileData& profile, AppMatchMode mode, std::string_view fixtureId);
    static std::optional<TimingLevel> Of(const MatchSessionData& session);
    static void Choose(PlayerPreferences& preferences, std::optional<TimingLevel> level);
    static std::optional<TimingLevel> Easier(TimingLevel level);
    static bool ShowsHomeChip(const ProfileData& profile);
    static std::string Label(TimingLevel level);
    static std::string Summary(TimingLevel level);

    /// The game's speed; the easiest level never plays faster than 0.8.
    static float Pace(TimingLevel level, float stagePace);
    /// Writes the level and all that follows from it into a new session.
    static void Start(MatchSessionData& session, const ProfileData& profile, AppMatchMode mode,
                      std::string_view fixtureId, float stagePace);

    // The steps by which a match's tuning follows its level; `AppMatchConfigFactory::Create` has their order.
    static void Apply(gameplay::GameplayTuning& tuning, std::optional<TimingLevel> level);
    /// `restartShare` is the session's `ReactionShare`, `giveBack` that of `CareerRestart::GiveBack`.
    static void ApplyReactionBudgetsGiven(gameplay::GameplayTuning& tuning, std::optional<TimingLevel> level,
                                          float restartShare, float giveBack);
    static void ApplyRestartSlowMotion(gameplay::GameplayTuning& tuning, std::optional<TimingLevel> level,
                                       float restartShare);
    /// The part of the reaction windows that is left in the end: 0.5 to 1.
    static float RestartShareGiven(std::optional<TimingLevel> level, float restartShare, float giveBack);
    // By the progress of the player cards instead, 0 to 1, which gives back up to 0.05.
    static void ApplyReactionBudgets(gameplay::GameplayTuning& tuning, std::optional<TimingLevel> level,
                                     float restartShare = 1.0f, float cardProgress = 0.0f);
    static float RestartShare(std::optional<TimingLevel> level, float restartShare, float cardProgress = 0.0f);

    /// Seconds at the end of a pass's window that count as orange and as late.
    struct Bands {
        float Orange;
        float Late;
    };
    static Bands PassBands(std::optional<TimingLevel> level, float diveBudget);
};

} // namespace app
