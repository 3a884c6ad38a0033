/*
 * Turns the bags whose clock is running into notifications, each with an id built from the bag's
 * id and a delay in seconds from the given time.
 */
#include "app/economy/BagReminders.h"

#include <algorithm>
#include <functional>

#include "app/economy/BagRules.h"
#include "app/profile/ProfileData.h"
#include "base/EnumNames.h"
#include "presentation/text/Loc.h"

namespace app {

using presentation::Loc;

std::vector<BagReminder> BagReminders::Plan(const ProfileData& profile, std::int64_t nowUtcTicks) {
    std::vector<BagReminder> reminders;
    for (const BagData& bag : profile.Bags) {
        const std::int32_t seconds = BagRules::RemainingSeconds(bag, nowUtcTicks);
        // An unstarted bag also reports remaining seconds, its full wait, so Started has to be
        // checked separately. The minimum also drops bags that are ready.
        if (!bag.Started() || seconds < MinimumSeconds) continue;
        reminders.push_back({std::string(Prefix) + bag.Id, seconds,
                             Loc::T("bag.reminder." + std::string(base::NameOf(bag.Type))),
                             Loc::T("bag.reminder.body")});
    }
    return reminders;
}

bool BagReminders::AnyStarted(const ProfileData& profile) {
    return std::any_of(profile.Bags.begin(), profile.Bags.end(), std::mem_fn(&BagData::Started));
}

} // namespace app
