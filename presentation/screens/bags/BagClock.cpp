#include "presentation/screens/bags/BagClock.h"

#include <algorithm>

#include "app/economy/BagRules.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellFrame.h"

namespace presentation::BagClock {

using app::BagRules;

namespace {

/// Milliseconds. Several looks a second, or a late frame would skip one.
constexpr double BetweenLooks = 200.0;

/// What the screen says of a bag besides its time. Two stages are equal while it need not be built anew.
struct Stage {
    bool IsReady;
    std::int32_t Price;

    bool operator==(const Stage&) const = default;
};

Stage StageAt(std::int32_t secondsLeft, Shown shown) {
    return {secondsLeft == 0, shown == Shown::Time ? 0 : BagRules::GoldCutPrice(app::GoldCut::Finish, secondsLeft)};
}

} // namespace

const app::BagData* Find(const app::ProfileData& profile, const std::string& bagId) {
    const auto found = std::ranges::find(profile.Bags, bagId, &app::BagData::Id);
    return found == profile.Bags.end() ? nullptr : &*found;
}

std::int32_t SecondsLeft(const app::BagData& bag) {
    return BagRules::RemainingSeconds(bag, ApplicationShell::UtcNow());
}

void Follow(ApplicationShell& shell, engine::menu::Element& element, const app::BagData& bag, Shown shown,
            std::function<void(std::int32_t)> show) {
    const std::int32_t secondsNow = SecondsLeft(bag);
    show(secondsNow);
    element.Every(
        BetweenLooks, [&shell, id = bag.Id, shown, stage = StageAt(secondsNow, shown), show = std::move(show)] {
            if (shell.Frame().IsInUse()) return;
            const auto profile = shell.Profile();
            const app::BagData* held = Find(*profile, id);
            if (!held || StageAt(SecondsLeft(*held), shown) != stage) return shell.Render();
            show(SecondsLeft(*held));
            // Set back, the clock would count the wait once more.
            if (const std::int64_t now = ApplicationShell::UtcNow(); now < held->LastSeenUtcTicks)
                shell.RememberUnasked("bag clocks", [now](app::ProfileData& club) { BagRules::Touch(club, now); });
        });
}

} // namespace presentation::BagClock
