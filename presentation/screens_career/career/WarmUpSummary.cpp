/*
 * Fills the page with a placeholder that carries the class's name.
 */
#include "presentation/screens_career/career/WarmUpSummary.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void WarmUpSummary::Build(Element& content) { Ui.Placeholder(content, "WarmUpSummary"); }

} // namespace presentation
