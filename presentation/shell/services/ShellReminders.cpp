/*
 * Sets two phone reminders from the state of the profile, one for a bag that is unlocking and one
 * for the next daily gift. Each call decides both anew: a reminder is scheduled with the seconds
 * left until its moment, or cancelled when it has nothing to announce. Without permission for
 * notifications both are left untouched.
 */
#include "presentation/shell/services/ShellReminders.h"

#include "app/economy/BagRules.h"
#include "app/economy/StoreService.h"
#include "app/profile/ProfileData.h"
#include "base/Clock.h"
#include "presentation/services/platform/PlatformServices.h"
#include "presentation/text/Loc.h"

namespace presentation {
namespace {

constexpr std::string_view BagReminder = "brimvale-bag-ready";
constexpr std::string_view GiftReminder = "brimvale-daily-gift";
constexpr std::int64_t SecondsPerDay = 86'400;
/// Ten in the morning.
constexpr std::int64_t GiftSecond = 10 * 3'600;

std::int64_t SecondsToNextGift() {
    base::Clock& clock = base::Clock::Current();
    const std::int64_t now = (clock.UtcTicks() + clock.UtcOffset()) / base::TicksPerSecond % SecondsPerDay;
    // `now` counts from local midnight, and the result leads to ten o'clock tomorrow, even when it
    // is not yet ten today: at 21:00 it is 86,400 + 36,000 - 75,600 = 46,800 seconds, or 13 hours.
    return SecondsPerDay + GiftSecond - now;
}

} // namespace

void ShellReminders::Schedule(const app::ProfileData& profile) {
    PlatformServices& platform = PlatformServices::Current();
    if (platform.NotificationPermission() != PlatformServices::Permission::Allowed) return;
    base::Clock& clock = base::Clock::Current();

    if (const app::BagData* bag = app::BagRules::Unlocking(profile, clock.UtcTicks()))
        platform.Schedule(BagReminder, Loc::F("notify.bag-ready", app::BagRules::DisplayName(bag->Type)),
                          Loc::T("notify.bag-ready.body"), app::BagRules::RemainingSeconds(*bag, clock.UtcTicks()));
    else
        platform.Cancel(BagReminder);

    if (app::StoreService::CanClaimGift(profile, clock.LocalDay()))
        platform.Cancel(GiftReminder);
    else
        platform.Schedule(GiftReminder, Loc::T("notify.gift"), Loc::F("notify.gift.body", profile.ClubName),
                          SecondsToNextGift());
}

} // namespace presentation
