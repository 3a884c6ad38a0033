/*
 * Fills the page with a placeholder that carries its own name.
 */
#include "presentation/shell/pages/SettingsScreen.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void SettingsScreen::Build(Element& content) { Ui.Placeholder(content, "SettingsScreen"); }

} // namespace presentation
