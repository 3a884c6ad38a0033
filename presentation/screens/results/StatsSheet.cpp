/*
 * Lays out the pending match result in a scrolling sheet: figures, career goals, then what to do
 * next. Build passes one list to AddFigures, AddGoals and AddNextSteps, and each adds its own
 * panel or nothing, depending on the mode and on what the result recorded. Both kinds of next-step
 * button end in TakeStep, which acknowledges the result and names the screen to go to.
 */
#include "presentation/screens/results/StatsSheet.h"

#include <algorithm>

#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerObjectives.h"
#include "app/profile/matches/ResultCoaching.h"
#include "engine/menu/ScrollView.h"
#include "presentation/screens/results/Figures.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::CareerObjectives;
using app::CareerStars;
using app::NextStep;
using app::NextStepAdvisor;
using app::NextStepKind;
using Figures::OutOf;
using Figures::Stat;

void StatsSheet::Build(const std::string& /*id*/) {
    const auto profile = Shell.Profile();
    const app::MatchResultData& result = profile->PendingResult;
    Element& list =
        Ui.Sheet("stats-sheet", Loc::T("result.stats.title")).Add<engine::menu::ScrollView>(".scroll").Content();
    // Without metrics the whole panel is left out, coaching lines included, as AddFigures adds
    // those to it as well.
    if (result.MetricsAvailable) AddFigures(list, result);
    AddGoals(list, *profile);
    AddNextSteps(list, *profile);
}

void StatsSheet::AddFigures(Element& list, const app::MatchResultData& result) {
    Element& panel = AppVisuals::Panel(list, {}, {}).SetName("result-stats");
    Element& points = AppVisuals::Row(panel, "stats-row");
    Stat(points, Loc::T("progress.receptions"), OutOf(result.SuccessfulReceptions, result.ReceptionAttempts));
    Stat(points, Loc::T("progress.attack-points"), Loc::Amount(result.AttackPoints));
    Stat(points, Loc::T("progress.block-points"), Loc::Amount(result.BlockPoints));
    // These two rows need counters that a result can lack while it still has the basic ones, so
    // they have a flag of their own.
    if (result.ExtendedStatsAvailable) {
        Element& attacks = AppVisuals::Row(panel, "stats-row");
        Stat(attacks, Loc::T("progress.spike-kills"), Loc::Amount(result.SpikeKills));
        Stat(attacks, Loc::T("progress.tip-kills"), Loc::Amount(result.TipKills));
        Stat(attacks, Loc::T("progress.blocked"), Loc::Amount(result.AttacksBlocked));
        Element& choices = AppVisuals::Row(panel, "stats-row");
        Stat(choices, Loc::T("progress.fast-sets"), OutOf(result.FastSetsTaken, result.FastSetsOffered));
        Stat(choices, Loc::T("progress.block-reads"), OutOf(result.BlockReadsCorrect, result.BlockCommits));
        Stat(choices, Loc::T("progress.longest-rally"), Figures::Seconds(result.LongestRallySeconds));
    }
    for (const std::string& line : app::ResultCoaching::Lines(result))
        AppVisuals::Text(panel, line, false).AddClass("coaching");
}

void StatsSheet::AddGoals(Element& list, const app::ProfileData& profile) {
    const app::MatchResultData& result = profile.PendingResult;
    const app::CareerFixture* fixture = app::CareerCatalog::Find(result.FixtureId);
    // Goals belong to a career fixture. Other modes, and a fixture id the catalogue does not know,
    // get no panel.
    if (result.Mode != app::AppMatchMode::Career || !fixture) return;
    // Two sets of stars are compared: those the profile holds for this fixture and those this
    // result carries as a bit mask.
    const CareerStars before = CareerObjectives::Stars(profile, fixture->Id);
    const auto now = static_cast<CareerStars>(result.StarMask);
    const auto has = [](CareerStars stars, CareerStars star) { return (stars & star) != CareerStars::None; };

    Element& panel = AppVisuals::Panel(list, Loc::T("progress.match-goals"), {}).SetName("result-goals");
    for (const CareerStars star : {CareerStars::Win, CareerStars::Margin, CareerStars::Tactical}) {
        Element& row = AppVisuals::Row(panel, "goal-row");
        // This result is asked first, so a star found in both sets counts as earned now. If the
        // result has Win and Tactical and the profile has Win and Margin, the rows show a gold, a
        // teal and a gold check, and the first and last also say "earned". A star in neither set
        // gets the empty outline.
        if (has(now, star) || has(before, star))
            row.Add<AppArt>({}, "check", has(now, star) ? AppVisuals::Gold : AppVisuals::Teal);
        else
            row.Add<AppArt>({}, "star-empty");
        AppVisuals::Text(row, CareerObjectives::Describe(star, fixture->OpponentId), false);
        if (has(now, star)) AppVisuals::Text(row, Loc::T("progress.earned"), false).AddClass("small");
    }
    // Explains a missing tactical star when the extended figures were not recorded; once the star
    // is earned, the note has no purpose.
    if (!result.ExtendedStatsAvailable && !has(now, CareerStars::Tactical))
        AppVisuals::Text(panel, Loc::T("progress.resumed"), false).AddClass("small");
    if (result.StarCredits >= 1) AppVisuals::Text(panel, Loc::F("progress.new-goals-gold", result.StarCredits), true);
}

void StatsSheet::AddNextSteps(Element& list, const app::ProfileData& profile) {
    const app::MatchResultData& result = profile.PendingResult;
    std::vector<NextStep> steps = NextStepAdvisor::Offer(profile, result);
    // A quick match is no step this sheet can take: TakeStep knows only the club and the settings.
    // It is removed before the empty check, so that a lone quick match does not open an empty
    // panel.
    std::erase_if(steps, [](const NextStep& step) { return step.Kind == NextStepKind::QuickMatch; });
    if (!steps.empty()) return AddStepPanel(list, steps);
    // With no panel to show, a win ends here. After a loss the advisor is asked for a single step,
    // shown as one quiet button, and a quick match is again passed over.
    if (result.Won()) return;
    const auto step = NextStepAdvisor::One(profile, result);
    if (step && step->Kind != NextStepKind::QuickMatch)
        Ui.Quiet(list, "#result-next-step", NextStepAdvisor::ActionLabel(*step),
                 [this, kind = step->Kind] { TakeStep(kind); });
}

void StatsSheet::AddStepPanel(Element& list, const std::vector<NextStep>& steps) {
    Element& panel = AppVisuals::Panel(list, Loc::T("progress.next.title"), {}).SetName("next-steps");
    AppVisuals::Text(panel, Loc::T("progress.next.note"), false).AddClass("small");
    for (const NextStep& step : steps) {
        const bool isUpgrade = step.Kind == NextStepKind::Upgrade;
        AppVisuals::Text(panel, step.Text, false).AddClass("small");
        // The kind is copied into the handler because the list of steps is a local of AddNextSteps
        // and is gone by the time the button is pressed.
        Ui.Button(panel, isUpgrade ? "#next-upgrade" : "#next-comfort",
                  Loc::T(isUpgrade ? "progress.next.open-club" : "progress.next.open-settings"),
                  [this, kind = step.Kind] { TakeStep(kind); });
    }
}

// An upgrade leads to the club and any other kind to the settings. The origin of the settings is
// set to home before the result is acknowledged, since acknowledging is what asks for the new
// destination.
void StatsSheet::TakeStep(NextStepKind kind) {
    Shell.Navigation.SettingsOrigin = app::AppDestination::Home;
    Shell.Session().AcknowledgeResult(kind == NextStepKind::Upgrade ? app::AppDestination::Club
                                                                    : app::AppDestination::Settings);
}

} // namespace presentation
