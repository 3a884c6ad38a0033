/*
 * Fills the store page with a placeholder, adds nothing to the staging, and reaches the store
 * through the shell's navigation.
 */
#include "presentation/screens_store/store/StoreScreen.h"

#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void StoreScreen::Build(Element& content) { Ui.Placeholder(content, "StoreScreen"); }

void StoreScreen::Dress(Staging& /*staging*/) const {}

void StoreScreen::OpenStoreAt(const std::string& /*focus*/) { Shell.GoTo(app::AppDestination::Store); }

} // namespace presentation
