/*
 * Fills the page with a placeholder that carries its own name.
 */
#include "presentation/shell/pages/ResetScreen.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void ResetScreen::Build(Element& content) { Ui.Placeholder(content, "ResetScreen"); }

} // namespace presentation
