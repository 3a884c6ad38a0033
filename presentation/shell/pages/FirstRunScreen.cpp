/*
 * Fills the page with a placeholder that carries its own name.
 */
#include "presentation/shell/pages/FirstRunScreen.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void FirstRunScreen::Build(Element& content) { Ui.Placeholder(content, "FirstRunScreen"); }

} // namespace presentation
