/*
 * Fills the club page with a placeholder, leaves the staging as it is, and counts upgradable
 * cards.
 */
#include "presentation/screens_career/club/ClubScreen.h"

#include <algorithm>

#include "app/profile/rewards/ProgressionService.h"
#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void ClubScreen::Build(Element& content) { Ui.Placeholder(content, "ClubScreen"); }

void ClubScreen::Dress(Staging& /*staging*/) const {}

// Asks about each card in the catalogue separately, so cards that compete for the same gold may
// all count.
int ClubScreen::UpgradesReady(const app::ProfileData& profile) {
    return static_cast<int>(std::ranges::count_if(app::CardCatalog::All(), [&](const app::CardDefinition& card) {
        return app::ProgressionService::CanUpgradeCard(profile, card.Id);
    }));
}

} // namespace presentation
