#pragma once

#include <cstdint>
#include <string_view>

#include "app/profile/ProfileData.h"

namespace app {

struct CardDefinition;

/// What opening a bag does, however it came to be opened. Part of `ProgressionService`.
namespace BagAndCardOperations {

/// Null when no held bag has that id.
BagData* FindBag(ProfileData& profile, std::string_view bagId);
const BagData* FindBag(const ProfileData& profile, std::string_view bagId);
/// Pays out a held bag and removes it; references into the profile's bags and cards end here.
void Open(ProfileData& profile, std::string_view bagId);
/// Whether a rewarded video is under way.
bool ClaimInFlight(const ProfileData& profile);
/// A training card's level is the level of its track.
void ApplyTeamCard(ProfileData& profile, const CardDefinition& card, std::int32_t level);

} // namespace BagAndCardOperations
} // namespace app
