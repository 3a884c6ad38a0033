/*
 * Fills the page with a placeholder, without buttons of its own.
 */
#include "presentation/screens_career/career/ExitConfirmation.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void ExitConfirmation::Build(Element& content) { Ui.Placeholder(content, "ExitConfirmation"); }

} // namespace presentation
