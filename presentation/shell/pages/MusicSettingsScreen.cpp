/*
 * Fills the page with a placeholder that carries its own name.
 */
#include "presentation/shell/pages/MusicSettingsScreen.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void MusicSettingsScreen::Build(Element& content) { Ui.Placeholder(content, "MusicSettingsScreen"); }

} // namespace presentation
