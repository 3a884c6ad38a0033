/*
 * Fills the page with a placeholder that carries the class's name.
 */
#include "presentation/screens_career/career/TrainingIntro.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void TrainingIntro::Build(Element& content) { Ui.Placeholder(content, "TrainingIntro"); }

} // namespace presentation
