/*
 * Fills the page with a placeholder under the class's name, without any controls.
 */
#include "presentation/screens_career/career/CareerCompleteScreen.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void CareerCompleteScreen::Build(Element& content) { Ui.Placeholder(content, "CareerCompleteScreen"); }

} // namespace presentation
