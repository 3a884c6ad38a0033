/*
 * Fills the page with a placeholder that carries its own name.
 */
#include "presentation/shell/pages/LanguageScreen.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void LanguageScreen::Build(Element& content) { Ui.Placeholder(content, "LanguageScreen"); }

} // namespace presentation
