#pragma once

#include <cstdint>
#include <string>

#include "app/profile/ProfileData.h"

/// The bags that matches and titles grant. Part of `ProgressionService`.
namespace app::MatchRewards {

inline constexpr std::int32_t WinGold = 60;
inline constexpr std::int32_t LossGold = 30;
inline constexpr std::int32_t FirstClearGold = 40;

/// Raises `ArgumentError` for a text that is no day.
void ValidateDay(const std::string& day);
/// Whether a match of that mode ends at that score.
bool IsLegalEnd(const MatchResultData& result);
/// What the match pays by itself.
std::int32_t BaseGold(const MatchResultData& result);

/// Whether winning that league, 0 to 2, earns a King bag.
bool TrophyPaysKingBag(const ProfileData& profile, std::int32_t league);
/// What the next win earns.
BagType WinBagType(const ProfileData& profile, bool completesLeague);

/// A win bag and the count toward a practice bag, after a career or exhibition match.
void GrantBags(ProfileData& profile, const MatchSessionData& session, MatchResultData& stored, const std::string& day);
/// `payWhenFull`: gold when there is no slot.
void GrantWinBag(ProfileData& profile, MatchResultData& stored, const std::string& day, std::uint64_t seed,
                 bool payWhenFull);
/// The first slot bag, for the tutorial.
void GrantTrainingBag(ProfileData& profile, const MatchSessionData& session, MatchResultData& stored,
                      const std::string& day);
/// Puts a King bag that the club is owed into a free slot.
void GrantHeldKingBag(ProfileData& profile);

} // namespace app::MatchRewards
