/*
 * Fills the card with a placeholder that carries its own name.
 */
#include "presentation/shell/pages/ConsentCard.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void ConsentCard::Build(Element& content) { Ui.Placeholder(content, "ConsentCard"); }

} // namespace presentation
