#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "app/profile/ProfileTypes.h"

namespace app {

struct ProfileData;
struct QuickMatchDrawData;

/// A quick match is played against a rival drawn from those that the player has met. The draw is saved before the
/// match, so that the match and its rewards refer to it.
class QuickMatchRules {
public:
    static std::vector<std::string> AvailableOpponents(const ProfileData& profile);
    static MatchDifficulty Difficulty(const ProfileData& profile);

    /// Keeps the present draw while it can be played, else draws.
    static const QuickMatchDrawData& EnsureDraw(ProfileData& profile, std::int64_t seed);
    /// Always draws; raises `InvalidOperationError` while the present draw is being played.
    static const QuickMatchDrawData& Redraw(ProfileData& profile, std::int64_t seed);
    /// Raises `InvalidOperationError` for a draw that cannot be.
    static void Validate(const ProfileData& profile);
};

} // namespace app
