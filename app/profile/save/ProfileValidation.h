#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <unordered_set>

#include "app/profile/ProfileData.h"
#include "base/Errors.h"

/// The sections of `ProfileData::Validate`. Each raises `InvalidOperationError` with the text of the first rule that is
/// broken. Profiles are checked when they are read, too: what a stricter rule or a lower limit refuses in older saves,
/// `ProfileRepository::Renew` has to bring to today before. Shoes, looks and cards that the catalogues do not know are
/// let through: they were bought in another version of the game, and are not lost by playing this one.
namespace app::ProfileValidation {

void CheckTraining(const TrainingLevels& levels);
void CheckCardsAndBags(const ProfileData& profile);
void CheckFixtureRecords(const ProfileData& profile);
void CheckStore(const ProfileData& profile);
void CheckActiveSession(const ProfileData& profile);
void CheckPendingResult(const ProfileData& profile);
void CheckRewardClaims(const ProfileData& profile);

// What the sections share:

using base::Require;
/// Empty or a day.
void RequireDay(const std::string& day);
/// The same, and not empty when something was counted on it.
void RequireDay(const std::string& day, std::int32_t count, const char* problem);
bool IsBlank(std::string_view text);

/// False for not-a-number.
template <typename T>
constexpr bool IsWithin(T value, std::type_identity_t<T> low, std::type_identity_t<T> high) {
    return value >= low && value <= high;
}

inline bool AreWithin(const std::vector<std::int32_t>& values, std::int32_t low, std::int32_t high) {
    return std::all_of(values.begin(), values.end(), [&](std::int32_t value) { return IsWithin(value, low, high); });
}

/// Whether every item is valid and no two have the same id.
template <typename Items, typename IsValid, typename Id = std::identity>
bool AreValidOnce(const Items& items, IsValid isValid, Id id = {}) {
    std::unordered_set<std::string_view> seen;
    return std::all_of(items.begin(), items.end(),
                       [&](const auto& item) { return isValid(item) && seen.insert(std::invoke(id, item)).second; });
}

} // namespace app::ProfileValidation
