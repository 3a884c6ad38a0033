/*
 * Fills the page with a placeholder that carries its own name.
 */
#include "presentation/shell/pages/HelpScreen.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void HelpScreen::Build(Element& content) { Ui.Placeholder(content, "HelpScreen"); }

} // namespace presentation
