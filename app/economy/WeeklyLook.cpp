/*
 * Works out the look featured in a week, a set with a court and a ball, and sells it as one
 * purchase. Picks follow from the week number and from what the profile lacks, so a purchase can
 * change them. Pin therefore writes them into the profile, and For and SetOfWeek use the saved
 * picks while the look's parts are still sold. Pin has to run before the week's purchases if the
 * picks are to hold. TryBuy pays through StoreService and records the week.
 */
#include "app/economy/WeeklyLook.h"

#include <algorithm>
#include <numeric>

#include "app/catalogues/ClubLooks.h"
#include "app/economy/StoreService.h"
#include "base/EnumNames.h"
#include "base/LocalDay.h"

namespace app {

// Price charges through StoreCatalog::Discounted, so a different Discount here would no longer
// match what is taken.
static_assert(WeeklyLook::Discount == StoreCatalog::SetDiscount);

namespace {

// Week 0 begins here; as this is a Monday, weeks change on Mondays.
constexpr std::string_view FirstMonday = "2024-01-01";

bool IsComplete(const ProfileData& profile, KitSet set) { return StoreService::Missing(profile, set).Count() == 0; }

std::vector<KitSet> OfferedSets() {
    std::vector<KitSet> sets;
    for (const StoreCatalog::SetOffer& offer : StoreCatalog::SetOffers()) sets.push_back(offer.Set);
    return sets;
}

/// The set of that name, while it is sold.
std::optional<KitSet> OfferedSet(std::string_view name) {
    const auto set = base::FromName<KitSet>(name);
    return set && StoreCatalog::Offer(*set) ? set : std::nullopt;
}

bool IsSold(const LookDefinition* look, LookSlot slot) {
    return look && look->Slot == slot && look->Source == KitSource::Shop;
}

std::vector<const LookDefinition*> SoldLooks(LookSlot slot) {
    std::vector<const LookDefinition*> looks = ClubLooks::OfSlot(slot);
    std::erase_if(looks, [&](const LookDefinition* look) { return !IsSold(look, slot); });
    return looks;
}

/// Negative weeks count, too.
template <typename T>
T Entry(const std::vector<T>& entries, std::int64_t number) {
    // Brings a negative remainder back into range: -1 with 5 entries gives 4. The list must not be
    // empty.
    const auto count = std::ssize(entries);
    return entries[static_cast<std::size_t>((number % count + count) % count)];
}

/// What is featured in a week: something that is not owned while there is any. Weeks in a row go through everything
/// before they repeat, in steps of at least `step`.
template <typename T, typename IsOwned>
T Featured(const std::vector<T>& all, IsOwned isOwned, std::int64_t step, std::int32_t week) {
    std::vector<T> pool;
    std::remove_copy_if(all.begin(), all.end(), std::back_inserter(pool), isOwned);
    // Once everything is owned, all entries take part again. The full list needs at least one
    // entry, as Entry divides by the pool size.
    if (pool.empty()) pool = all;
    while (std::gcd(step, std::ssize(pool)) != 1) ++step;
    // A step that shares no divisor with the pool size reaches each entry before it repeats: 5
    // entries at step 3 come as 0, 3, 1, 4, 2. With 6 entries, step 3 is first raised to 5.
    return Entry(pool, week * step);
}

WeeklyLook Picked(const ProfileData& profile, std::int32_t week) {
    const auto owns = [&](const LookDefinition* look) { return ClubLooks::Owns(profile, *look); };
    const KitSet set = Featured(
        OfferedSets(), [&](KitSet offered) { return IsComplete(profile, offered); }, 1, week);
    return {set, *Featured(SoldLooks(LookSlot::Court), owns, 3, week),
            *Featured(SoldLooks(LookSlot::Ball), owns, 2, week), week};
}

std::optional<KitSet> PickedSetOfWeek(const ProfileData& profile, std::int32_t week, const WeeklyLook& look) {
    // The look's own set is taken out, so the two offers of a week differ. With 4 sets left, week
    // 10 gives 73 and so entry 1.
    std::vector<KitSet> sets = OfferedSets();
    std::erase_if(sets, [&](KitSet set) { return set == look.Set() || IsComplete(profile, set); });
    if (sets.empty()) return std::nullopt;
    return Entry(sets, std::int64_t{week} * 7 + 3);
}

std::optional<WeeklyLook> Pinned(const ProfileData& profile, std::int32_t week) {
    const auto set = OfferedSet(profile.WeeklyLookSet);
    const LookDefinition* court = ClubLooks::Find(profile.WeeklyLookCourtId);
    const LookDefinition* ball = ClubLooks::Find(profile.WeeklyLookBallId);
    // One part that is no longer sold voids the whole pin, and For then picks anew.
    if (profile.WeeklyLookWeek != week || !set || !IsSold(court, LookSlot::Court) || !IsSold(ball, LookSlot::Ball))
        return std::nullopt;
    return WeeklyLook(*set, *court, *ball, week);
}

} // namespace

std::int32_t WeeklyLook::WeekOf(std::string_view day) {
    const std::int32_t days = base::LocalDay::DaysBetween(FirstMonday, day);
    // Rounds down rather than towards zero, so that week 0 has seven days like the others: day -1
    // becomes -7 / 7 = -1, and day -8 becomes -14 / 7 = -2.
    return (days < 0 ? days - 6 : days) / 7;
}

WeeklyLook WeeklyLook::For(const ProfileData& profile, std::int32_t week) {
    const std::optional<WeeklyLook> pinned = Pinned(profile, week);
    return pinned ? *pinned : Picked(profile, week);
}

std::optional<KitSet> WeeklyLook::SetOfWeek(const ProfileData& profile, std::int32_t week) {
    if (week == profile.WeeklySetBoughtWeek) return std::nullopt;
    if (!IsPinned(profile, week)) return PickedSetOfWeek(profile, week, Picked(profile, week));
    // A saved set that was completed meanwhile gives nothing rather than a replacement. The saved
    // name is empty when Pin found no set.
    const auto set = OfferedSet(profile.WeeklySetOfWeek);
    return set && !IsComplete(profile, *set) ? set : std::nullopt;
}

bool WeeklyLook::BoughtIn(const ProfileData& profile, std::int32_t week) {
    return week == profile.WeeklyLookBoughtWeek;
}

bool WeeklyLook::IsPinned(const ProfileData& profile, std::int32_t week) { return Pinned(profile, week).has_value(); }

bool WeeklyLook::Pin(ProfileData& profile, std::int32_t week) {
    if (IsPinned(profile, week)) return false;
    const WeeklyLook look = Picked(profile, week);
    const std::optional<KitSet> setOfWeek = PickedSetOfWeek(profile, week, look);
    profile.WeeklyLookWeek = week;
    profile.WeeklyLookSet = base::NameOf(look.Set());
    profile.WeeklyLookCourtId = look.Court().Id;
    profile.WeeklyLookBallId = look.Ball().Id;
    profile.WeeklySetOfWeek = setOfWeek ? base::NameOf(*setOfWeek) : std::string_view();
    return true;
}

std::int32_t WeeklyLook::FullPrice(const ProfileData& profile) const {
    std::int32_t price = StoreService::SetSinglesPrice(profile, _set);
    for (const LookDefinition* look : {_court, _ball})
        if (!ClubLooks::Owns(profile, *look)) price += look->GemPrice.value_or(0);
    return price;
}

std::int32_t WeeklyLook::PiecesMissing(const ProfileData& profile) const {
    return StoreService::Missing(profile, _set).Count() + !ClubLooks::Owns(profile, *_court) +
           !ClubLooks::Owns(profile, *_ball);
}

// Counts set, court and ball as one each, unlike PiecesMissing: a set lacking two kits and a shoe,
// plus an unowned court, is 2 here and 4 there.
std::int32_t WeeklyLook::Missing(const ProfileData& profile) const {
    return !IsComplete(profile, _set) + !ClubLooks::Owns(profile, *_court) + !ClubLooks::Owns(profile, *_ball);
}

std::int32_t WeeklyLook::Price(const ProfileData& profile) const {
    const std::int32_t full = FullPrice(profile);
    return PiecesMissing(profile) < 2 ? full : StoreCatalog::Discounted(full);
}

std::string_view WeeklyLook::Refusal(const ProfileData& profile) const {
    // A look bought in its week counts as owned even if a piece is missing. The test of _week
    // keeps a WeeklyLookBoughtWeek of 0 from passing for a purchase in week 0.
    if (Missing(profile) == 0 || (_week >= 1 && BoughtIn(profile, _week))) return StoreService::Owned;
    return StoreService::CanSpendGems(profile, Price(profile)) ? std::string_view() : StoreService::NotEnoughGems;
}

bool WeeklyLook::TryBuy(ProfileData& profile, StoreService& store) const {
    // Price depends on what is missing, so paying has to come before the grants.
    if (!Refusal(profile).empty() || !store.TrySpendGems(profile, Price(profile))) return false;
    StoreService::GrantMissing(profile, _set);
    for (const LookDefinition* look : {_court, _ball})
        if (!ClubLooks::Owns(profile, *look)) profile.OwnedLookIds.push_back(look->Id);
    profile.WeeklyLookBoughtWeek = _week;
    return true;
}

} // namespace app
