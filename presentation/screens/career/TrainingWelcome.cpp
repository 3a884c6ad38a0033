/*
 * Builds the greeting in two parts. The wordmark and the team scene are shown in both cases, while
 * the play area with its start key and skip link is left out as long as the shell awaits training.
 */
#include "presentation/screens/career/TrainingWelcome.h"

#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/training/directors/TrainingDirector.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

void TrainingWelcome::Build(Element& content) {
    content.Add<AppArt>("#welcome-wordmark.wordmark", "wordmark");
    Element& band = content.Add("#team-scene.scene-gap");
    Ui.FitTeam(band, false);
    Ui.TurnsTeam(band);
    // No question that nobody has the time to answer.
    if (Shell.AwaitsTraining()) return;

    Element& play = content.Add("#play-area.play-area");
    Element& card = AppVisuals::Row(play, "welcome-card");
    AppVisuals::Text(card, Loc::T("shell.training.title"), true).AddClass("welcome-title");
    AppVisuals::Text(card, Loc::T("shell.training.line"), false).AddClass("welcome-line");
    Ui.Primary(play, "#start-training.play", Loc::T("shell.training.start"),
               [this] { Shell.Training().BeginTraining(); });
    // This skip goes to the session, unlike the one on the lesson card of TrainingIntro, which
    // goes to the training director.
    Ui.TextLink(play, "#skip-tutorial", Loc::T("shell.training.skip"), [this] { Shell.Session().SkipTraining(); });
}

} // namespace presentation
