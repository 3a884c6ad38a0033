#include "presentation/shell/pages/MomentScreen.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void MomentScreen::Build(Element& content) { Ui.Placeholder(content, "MomentScreen"); }

} // namespace presentation
