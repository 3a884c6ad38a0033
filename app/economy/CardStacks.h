#pragma once

#include <cstdint>

namespace app {

struct CardDefinition;
struct CardStackData;
struct ProfileData;

/// How a profile's cards grow.
namespace CardStacks {

/// Gives the profile a card that it does not own, at level 1 and without copies to spare.
CardStackData& Make(ProfileData& profile, const CardDefinition& card);
/// Adds copies; the first of an unowned card makes it. Returns the gold for those that the card has no use for, which
/// is not paid yet.
std::int32_t Add(ProfileData& profile, const CardDefinition& card, std::int32_t copies);
/// The gold for copies without a use. Raises instead of wrapping round.
std::int32_t SurplusGold(std::int32_t copies);
/// Raises the track of a training card. Other cards have no effect outside their stack.
void ApplyTeamCard(ProfileData& profile, const CardDefinition& card, std::int32_t level);

} // namespace CardStacks
} // namespace app
