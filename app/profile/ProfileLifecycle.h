#pragma once

#include <cstdint>
#include <string>

#include "app/profile/ProfileTypes.h"

namespace app {

struct MatchSessionData;
struct ProfileData;

/// Starts and ends the match that a profile holds, and starts its career from nothing.
class ProfileLifecycle {
public:
    /// A new session, not stored yet. `dailyDay` is empty but for the daily match. Raises `InvalidOperationError`,
    /// whose text can be shown, when that match cannot be played.
    static MatchSessionData CreateSession(const ProfileData& profile, AppMatchMode mode, const std::string& fixture,
                                          const std::string& opponent, MatchDifficulty difficulty, std::int64_t seed,
                                          const std::string& dailyDay = {});
    static void AbandonMatch(ProfileData& profile);
    /// Hints that the match showed will be shown again.
    static void AbandonMatchForgettingProgress(ProfileData& profile);
    static void AcknowledgeResult(ProfileData& profile);
    static void ResetCareer(ProfileData& profile, bool confirmed);

    // For older saves:

    /// Lets go of matches in modes that are no longer played.
    static void RetireLessons(ProfileData& profile);
    /// Gives a profile from before cards and bags the cards and bags that its progress is worth.
    static void MigrateToSchema3(ProfileData& profile);
};

} // namespace app
