/*
 * Fills the page with a placeholder, and opens practice bags by an edit that runs through the
 * shell's save.
 */
#include "presentation/screens_store/bags/BagRevealScreen.h"

#include "app/profile/rewards/ProgressionService.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void BagRevealScreen::Build(Element& content) { Ui.Placeholder(content, "BagRevealScreen"); }

void BagRevealScreen::OpenPracticeWithoutAd(const std::string& bagId) {
    // The edit holds its own copy of the id, so it does not depend on the caller's string.
    Shell.Save(
        [id = bagId](app::ProfileData& profile) {
            return app::ProgressionService().TryOpenPracticeWithoutAd(profile, id);
        },
        "purchase.bag-locked");
}

} // namespace presentation
