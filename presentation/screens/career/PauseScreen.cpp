/*
 * Builds the menu over a paused match or warm-up, from top to bottom: a possible error, the score
 * or drill, the resume button, two switches, links to other pages, and the way out. The session's
 * WarmUp flag chooses the variant throughout: which summary is shown, how the buttons are worded,
 * what leaving does, and when training may be skipped. Resuming goes through MatchMenu::Resume, so
 * the menu stays open if the match cannot go on. The page keeps no state of its own and reads the
 * session and profile anew on each build.
 */
#include "presentation/screens/career/PauseScreen.h"

#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/screens/career/MatchMenu.h"
#include "presentation/screens/pages/PageBlocks.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/training/directors/TrainingDirector.h"
#include "presentation/training/directors/WarmUpDirector.h"

namespace presentation {

void PauseScreen::Build(Element& /*content*/) {
    const bool isWarmUp = Shell.Session().WarmUp();
    // Closing the sheet and pressing the primary button share this action, so both ways out of the
    // menu play on.
    const auto resume = [this] { MatchMenu::Resume(Shell); };
    Element& body = MatchMenu::Sheet(Shell, "pause-card", Loc::T("pause.title"), resume);
    // Some refusals pause the match, and nothing else would say why it stands still.
    if (const std::string& error = Shell.Session().Error(); !error.empty())
        AppVisuals::Text(body, error, false).AddMarks("#pause-error.match-menu-error");
    AddScore(body);
    Ui.Primary(body, "#resume-match", Loc::T(isWarmUp ? "match-menu.resume" : "match-menu.resume-match"), resume);
    AddSwitches(body);
    AddPages(body);
    // A warm-up is left at once, while a match first opens the "Exit" overlay, so one press here
    // does not end it.
    if (isWarmUp)
        Ui.Button(body, "#exit-warm-up.danger-action", Loc::T("pause.leave-warm-up"),
                  [this] { Shell.Training().LeaveWarmUp(); });
    else
        Ui.Button(body, "#exit-match.danger-action", Loc::T("pause.leave-match"),
                  [this] { Shell.OpenOverlay("Exit"); });
}

void PauseScreen::AddScore(Element& body) const {
    // The warm-up branch has to come first: the lines below need a runner with a simulation and
    // use both without a check.
    if (Shell.Session().WarmUp()) return AddDrill(body);
    const MatchRunner& runner = *Shell.Session().Runner();
    const gameplay::MatchRules& rules = runner.Simulation()->Rules();
    Element& summary = AppVisuals::Row(body, "match-menu-summary");
    AppVisuals::Text(summary, Loc::T("leave.eyebrow"), false).AddClass("match-menu-kicker");
    Element& line = AppVisuals::Row(summary, "match-menu-scoreline");
    const auto addTeam = [&](gameplay::TeamSide side) {
        AppVisuals::Text(line, runner.TeamName(side), false).AddClass("match-menu-team");
    };
    addTeam(gameplay::TeamSide::Near);
    AppVisuals::Text(line, Loc::F("pause.score", rules.ScoreNear(), rules.ScoreFar()), true)
        .AddClass("match-menu-score");
    addTeam(gameplay::TeamSide::Far);
}

void PauseScreen::AddDrill(Element& body) const {
    const WarmUpCoach* coach = Shell.WarmUp().Coach();
    // Without a coach there is no exercise to report, so the menu simply has no summary.
    if (!coach) return;
    Element& summary = AppVisuals::Row(body, "match-menu-summary");
    const std::string title = Loc::Upper(WarmUpExercises::Title(coach->Exercise()));
    AppVisuals::Text(summary, Loc::F("pause.warm-up", title), false).AddClass("match-menu-kicker");
    AppVisuals::Text(summary, Loc::F("pause.warm-up-score", coach->Hits(), coach->Ball()), true)
        .AddClass("match-menu-score");
    AppVisuals::Text(summary, Loc::F("pause.warm-up-balls", WarmUpCoach::Balls), false).AddClass("match-menu-team");
}

void PauseScreen::AddSwitches(Element& body) {
    const auto profile = Shell.Profile();
    // This refers into the profile held by the line above, which has to stay in scope while the
    // switches are built.
    const app::PlayerPreferences& now = profile->Preferences;
    Element& switches = AppVisuals::Row(body, "match-menu-toggles");
    PageBlocks page(Shell);
    // Each switch gets its current value and a setter that changes just its own field, so the
    // other preferences passed in stay as they are.
    page.Preference(switches, Loc::T("settings.sound"), now.Sound,
                    [](app::PlayerPreferences& preferences, bool on) { preferences.Sound = on; });
    page.Preference(switches, Loc::T("settings.haptics"), now.Haptics,
                    [](app::PlayerPreferences& preferences, bool on) { preferences.Haptics = on; });
}

void PauseScreen::AddPages(Element& body) {
    PageBlocks page(Shell);
    page.SettingsRow(
        body, "#open-help", Loc::T("settings.how-to-play"), {}, [this] { Shell.OpenOverlay("Help"); }, "help");
    page.SettingsRow(
        body, "#open-settings", Loc::T("pause.settings"), {}, [this] { Shell.OpenOverlay("Settings"); },
        "nav-settings");
    // The row is added only when skipping applies, so there is no disabled entry to explain.
    if (CanSkipTraining())
        page.SettingsRow(body, "#pause-skip-training", Loc::T("pause.skip-training"), {},
                         [this] { Shell.Training().Skip(); });
}

bool PauseScreen::CanSkipTraining() const {
    const auto profile = Shell.Profile();
    // In a warm-up, all three must hold: the training director is running it, the tutorial was not
    // skipped, and the teaching match is not yet complete. A warm-up outside the training
    // therefore offers no skip. Outside a warm-up, it is enough that the active session is the
    // tutorial.
    if (Shell.Session().WarmUp())
        return Shell.Training().WarmingUp() && !profile->TutorialSkipped && !profile->TeachingMatchComplete;
    return profile->ActiveSession.Mode == app::AppMatchMode::Tutorial;
}

} // namespace presentation
