#pragma once

#include <cstdint>

#include "app/profile/ProfileTypes.h"

namespace gameplay {
struct OpponentProfile;
}

namespace app {

struct ProfileData;

/// Rivals hold back in the tutorial and in the first three matches.
class RookieHelp {
public:
    static constexpr std::int32_t Matches = 3;
    static constexpr std::int32_t Full = 3;
    static constexpr float FullReflexReach = 0.3f;
    static constexpr float FullBlockRead = 0.4f;

    /// 0 to 3.
    static std::int32_t For(const ProfileData& profile, AppMatchMode mode, bool daily);
    static void Apply(gameplay::OpponentProfile& rival, std::int32_t level);
};

} // namespace app
