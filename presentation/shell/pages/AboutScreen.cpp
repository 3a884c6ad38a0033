#include "presentation/shell/pages/AboutScreen.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void AboutScreen::Build(Element& content) { Ui.Placeholder(content, "AboutScreen"); }

} // namespace presentation
