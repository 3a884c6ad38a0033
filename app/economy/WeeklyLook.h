#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "app/catalogues/KitSet.h"

namespace app {

struct LookDefinition;
struct ProfileData;
class StoreService;

/// The week's bundle of a kit set, a court and a ball. Weeks begin on Monday; week 0 is that of 1 January 2024.
class WeeklyLook {
public:
    static constexpr float Discount = 0.22f;

    WeeklyLook(KitSet set, const LookDefinition& court, const LookDefinition& ball, std::int32_t week)
        : _set(set), _court(&court), _ball(&ball), _week(week) {}

    KitSet Set() const { return _set; }
    const LookDefinition& Court() const { return *_court; }
    const LookDefinition& Ball() const { return *_ball; }
    std::int32_t Week() const { return _week; }

    /// `day` is "yyyy-MM-dd".
    static std::int32_t WeekOf(std::string_view day);
    static WeeklyLook For(const ProfileData& profile, std::int32_t week);
    /// A second set, sold by itself; none when there is nothing left to feature.
    static std::optional<KitSet> SetOfWeek(const ProfileData& profile, std::int32_t week);
    static bool BoughtIn(const ProfileData& profile, std::int32_t week);
    /// Once pinned, the week's choice stays whatever the player buys. `Pin` is false when it was pinned already.
    static bool IsPinned(const ProfileData& profile, std::int32_t week);
    static bool Pin(ProfileData& profile, std::int32_t week);

    /// What the missing pieces cost one by one, and how many they are.
    std::int32_t FullPrice(const ProfileData& profile) const;
    std::int32_t PiecesMissing(const ProfileData& profile) const;
    /// Of set, court and ball, how many are not complete.
    std::int32_t Missing(const ProfileData& profile) const;
    std::int32_t Price(const ProfileData& profile) const;
    /// As those of `StoreService`.
    std::string_view Refusal(const ProfileData& profile) const;
    bool TryBuy(ProfileData& profile, StoreService& store) const;

private:
    KitSet _set;
    const LookDefinition* _court;
    const LookDefinition* _ball;
    std::int32_t _week;
};

} // namespace app
