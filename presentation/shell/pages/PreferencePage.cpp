/*
 * Fills the page with a placeholder that carries its own name.
 */
#include "presentation/shell/pages/PreferencePage.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void PreferencePage::Build(Element& content) { Ui.Placeholder(content, "PreferencePage"); }

} // namespace presentation
