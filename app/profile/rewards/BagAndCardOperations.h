#pragma once

#include <cstdint>
#include <string_view>

#include "app/profile/ProfileData.h"

/// What shortening a bag's wait and opening it do, however they came about. Part of `ProgressionService`.
namespace app::BagAndCardOperations {

/// Null when no held bag has that id.
BagData* FindBag(ProfileData& profile, std::string_view bagId);
const BagData* FindBag(const ProfileData& profile, std::string_view bagId);
/// Shortens a bag's wait, at most to nothing.
void Cut(BagData& bag, std::int32_t seconds);
/// Pays out a held bag and removes it; references into the profile's bags and cards end here.
void Open(ProfileData& profile, std::string_view bagId);
/// Whether a rewarded video is under way.
bool ClaimInFlight(const ProfileData& profile);

} // namespace app::BagAndCardOperations
