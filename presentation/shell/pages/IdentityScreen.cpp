/*
 * Fills the page with a placeholder that carries its own name; OpenIdentity changes nothing.
 */
#include "presentation/shell/pages/IdentityScreen.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void IdentityScreen::Build(Element& content) { Ui.Placeholder(content, "IdentityScreen"); }

void IdentityScreen::OpenIdentity(bool /*offer*/) {}

} // namespace presentation
