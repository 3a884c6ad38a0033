/*
 * Shows a placeholder and a primary button that skips the training through the shell's training
 * director when it is pressed.
 */
#include "presentation/screens_career/career/TrainingWelcome.h"

#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/training/directors/TrainingDirector.h"

namespace presentation {

void TrainingWelcome::Build(Element& content) {
    Ui.Placeholder(content, "TrainingWelcome");
    Ui.Primary(content, "#skip-training", Loc::T("training.skip"), [this] { Shell.Training().Skip(); });
}

} // namespace presentation
