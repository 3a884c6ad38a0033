#pragma once

#include <cstdint>

#include "app/profile/ProfileTypes.h"

namespace app {

struct ProfileData;

/// The main button under a match's result.
enum class ResultPrimaryAction : std::int32_t {
    Continue = 0,
    NextFixture = 1,
    NextChapter = 2,
    Retry = 3,
    Exhibition = 4,
    Rematch = 5,
    CareerComplete = 6,
    NextQuickMatch = 7,
};

/// Where the app opens and what comes next.
class AppRouting {
public:
    static AppDestination Boot(const ProfileData& profile);
    /// Whether to ask now for the club's name and crest.
    static bool OffersClubIdentity(const ProfileData& profile);
    static ResultPrimaryAction ResultAction(const ProfileData& profile);
};

} // namespace app
