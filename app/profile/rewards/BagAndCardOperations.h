#pragma once

#include <cstdint>
#include <string_view>

#include "app/profile/ProfileData.h"

/// What opening a bag does, however it came to be opened. Part of `ProgressionService`.
namespace app::BagAndCardOperations {

/// Null when no held bag has that id.
BagData* FindBag(ProfileData& profile, std::string_view bagId);
const BagData* FindBag(const ProfileData& profile, std::string_view bagId);
/// Pays out a held bag and removes it; references into the profile's bags and cards end here.
void Open(ProfileData& profile, std::string_view bagId);
/// Whether a rewarded video is under way.
bool ClaimInFlight(const ProfileData& profile);

} // namespace app::BagAndCardOperations
