/*
 * Fills the page with a placeholder that carries the class's name.
 */
#include "presentation/screens_career/career/CareerScreen.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void CareerScreen::Build(Element& content) { Ui.Placeholder(content, "CareerScreen"); }

} // namespace presentation
