/*
 * Runs on every tick to pin the weekly look and to open a trophy or starter offer while the home
 * screen is idle. Each offer is written to the profile as shown, with the opening of its sheet
 * handed to the same save, and that record keeps it from coming back. The pin needs only a ready
 * session; offers also need a production build that is not loading.
 */
#include "presentation/screens/store/ClubOffers.h"

#include <algorithm>

#include "app/economy/StoreService.h"
#include "app/economy/WeeklyLook.h"
#include "app/profile/AppRouting.h"
#include "app/profile/career/CareerCatalog.h"
#include "presentation/screens/bags/BagRevealScreen.h"
#include "presentation/screens/store/StorePurchases.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellFrame.h"

namespace presentation {

using app::StoreService;
using app::WeeklyLook;

void ClubOffers::OnTick() {
    if (!Shell.Session().IsReady()) return;
    PinTheWeek();
    if (!Shell.IsProduction() || Shell.IsLoading()) return;
    const auto profile = Shell.Profile();
    // The trophy offer goes first, and the starter pack is considered only if there was none to
    // show, so one tick opens at most one sheet.
    if (IsHomeIdle(*profile) && !ShowTrophyOffer(*profile)) ShowStarter(*profile);
}

void ClubOffers::PinTheWeek() {
    // Taking the flag and clearing it in one step means one check for each rebuild. A tick before
    // the session is ready returns earlier and leaves the flag set.
    if (!std::exchange(_isPinDue, false)) return;
    const std::int32_t week = StorePurchases::ThisWeek();
    if (!WeeklyLook::IsPinned(*Shell.Profile(), week))
        Shell.RememberUnasked("weekly pin", [week](app::ProfileData& changed) { WeeklyLook::Pin(changed, week); });
}

bool ClubOffers::IsHomeIdle(const app::ProfileData& profile) const {
    return !Shell.Frame().IsInUse() && Shell.Navigation.Overlay.empty() &&
           Shell.Session().Destination() == app::AppDestination::Home && !Shell.Of<BagRevealScreen>().IsShown() &&
           !profile.HasPendingResult && !profile.HasCheckpoint && !app::AppRouting::OffersClubIdentity(profile) &&
           !StoreService::CanClaimGift(profile, ApplicationShell::LocalDay());
}

bool ClubOffers::ShowTrophyOffer(const app::ProfileData& profile) {
    const app::TrophyOffer* const offer = StoreService::OpenTrophyOffer(profile);
    if (!offer) return false;
    const std::string& chapter = app::CareerCatalog::ChapterId(offer->League);
    if (std::ranges::find(profile.TrophyOffersShown, chapter) != profile.TrophyOffersShown.end()) return false;
    // The sheet id carries the league: league 2 gives "King:trophy-2", which the odds sheet reads
    // back to sell the bag on the trophy's terms.
    Shell.SaveUnasked(
        "trophy offer shown", [&chapter](app::ProfileData& changed) { changed.TrophyOffersShown.push_back(chapter); },
        [this, league = offer->League] { Shell.OpenSheet("Odds", "King:trophy-" + std::to_string(league)); });
    return true;
}

void ClubOffers::ShowStarter(const app::ProfileData& profile) {
    // While the store has no price text yet, nothing is marked as offered, so a later tick can
    // still show the pack.
    if (profile.StarterOffered || profile.StarterPackBought || profile.CareerWins < 1 ||
        Shell.Of<StorePurchases>().StarterPrice().Text.empty())
        return;
    Shell.SaveUnasked(
        "starter pack offered", [](app::ProfileData& changed) { changed.StarterOffered = true; },
        [this] { Shell.OpenSheet("Starter"); });
}

} // namespace presentation
