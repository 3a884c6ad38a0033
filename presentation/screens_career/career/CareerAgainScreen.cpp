/*
 * Fills the page with a placeholder that carries the class's name.
 */
#include "presentation/screens_career/career/CareerAgainScreen.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void CareerAgainScreen::Build(Element& content) { Ui.Placeholder(content, "CareerAgainScreen"); }

} // namespace presentation
