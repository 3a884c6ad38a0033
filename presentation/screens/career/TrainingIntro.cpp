/*
 * Puts a lesson card on the page with a key that begins the training and, for a profile that has
 * neither finished the teaching match nor skipped the tutorial, a link to skip.
 */
#include "presentation/screens/career/TrainingIntro.h"

#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/training/directors/TrainingDirector.h"

namespace presentation {

void TrainingIntro::Build(Element& content) {
    Element& card =
        AppVisuals::Panel(content, Loc::T("shell.training.first-match"), Loc::T("shell.training.first-match.line"))
            .AddMarks("#training-card.lesson-card");
    Ui.Primary(card, "#training-play", Loc::T("shell.training.play"), [this] { Shell.Training().Begin(); });
    const auto profile = Shell.Profile();
    // Either flag alone is enough to leave the link out; the play key above stays in both cases.
    if (!profile->TeachingMatchComplete && !profile->TutorialSkipped)
        Ui.TextLink(card, "#training-skip", Loc::T("shell.training.skip"), [this] { Shell.Training().Skip(); });
}

} // namespace presentation
