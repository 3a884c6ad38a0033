/*
 * Leads a new player through privacy, difficulty and controls, one card for each build. Build
 * picks the card from the saved profile and _step, while taps change the members and ask the shell
 * to render again. Accepting the privacy notice is saved at once, but the level and control style
 * stay in this object until Finish writes them in one save. After either save, the session and the
 * services take up the new preferences before the player moves on.
 */
#include "presentation/screens/pages/FirstRunScreen.h"

#include "engine/platform/Application.h"
#include "presentation/screens/pages/PageBlocks.h"
#include "presentation/screens/pages/PreferenceWords.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"

namespace presentation {

using app::FirstRun;
using app::TimingLevel;
using app::TimingLevels;

// The profile outranks _step: while the notice is pending, its card is built even if a later step
// was set. Once it is accepted, a page that still stands at Privacy moves to Difficulty, and
// Controls is left as it is. So a player who accepted the notice but never finished the setup
// starts a fresh page at the difficulty card.
void FirstRunScreen::Build(Element& /*content*/) {
    if (FirstRun::PrivacyPending(*Shell.Profile()))
        _step = Step::Privacy;
    else if (_step == Step::Privacy)
        _step = Step::Difficulty;
    switch (_step) {
        case Step::Privacy:
            return BuildPrivacy();
        case Step::Difficulty:
            return BuildDifficulty();
        case Step::Controls:
            return BuildControls();
    }
}

void FirstRunScreen::BuildPrivacy() {
    PageBlocks page(Shell);
    // Counts as card 1 if the setup cards, numbered 2 and 3, are still to come; a notice that
    // stands alone passes 0.
    const int step = FirstRun::SetupPending(*Shell.Profile()) ? 1 : 0;
    const bool tells = Shell.Services().CollectsDiagnostics();
    const std::string privacy = Shell.Services().PrivacyUrl();
    const bool hasPolicy = PageBlocks::ValidWeb(privacy);
    const auto [body, footer] =
        page.SetupCard("first-run-privacy", "privacy", step, Loc::T("first-run.privacy.heading"),
                       Loc::T(tells ? "first-run.privacy.lead" : "first-run.privacy.lead.untold"));
    // The address is copied into the inner function, because a tap comes long after this method's
    // local strings are gone.
    const auto openLink = [](const std::string& address) {
        return [address] { engine::Application::Current().OpenLink(address); };
    };
    if (hasPolicy)
        page.SettingsRow(body, "#first-run-privacy-policy.privacy-link", Loc::T("first-run.privacy-policy"), {},
                         openLink(privacy), {}, Loc::T("first-run.privacy-policy.note"));
    else
        PageBlocks::AddMissing(body, "first-run.privacy-policy.missing");
    if (const std::string support = Shell.Services().SupportUrl(); PageBlocks::ValidWeb(support))
        Ui.TextLink(body, "#first-run-support", Loc::T("first-run.need-help"), openLink(support));
    else
        PageBlocks::AddMissing(body, "first-run.support.missing");
    if (hasPolicy) AppVisuals::Text(footer, Loc::T("first-run.privacy.accept-note"), false).AddClass("preference-note");
    // The button speaks of accepting if diagnostics are collected or there is a policy to read.
    // With neither, it just continues.
    Ui.Primary(footer, "#first-run-accept",
               Loc::T(tells || hasPolicy ? "first-run.accept-continue" : "first-run.continue"),
               [this] { AcceptPrivacy(); });
}

void FirstRunScreen::BuildDifficulty() {
    PageBlocks page(Shell);
    const auto [body, footer] =
        page.SetupCard("first-run-difficulty", "stopwatch", 2, Loc::T("preferences.difficulty.title"),
                       Loc::T("preferences.difficulty.copy"));
    // A tap changes _level and builds the page again, which moves the selected mark; nothing is
    // saved yet. The recommended mark is passed separately, so it stays on its level whatever the
    // player picks.
    for (const TimingLevel level : {TimingLevel::Relaxed, TimingLevel::Standard, TimingLevel::Sharp})
        page.PreferenceChoice(
            body, "#first-run-level-" + std::string(base::NameOf(level)), TimingLevels::Label(level),
            PreferenceWords::LevelNote(level), level == _level,
            [this, level] {
                _level = level;
                Shell.Render();
            },
            level == FirstRun::RecommendedLevel);
    AppVisuals::Text(body, Loc::T("first-run.same-rewards"), false).AddClass("preference-note");
    AppVisuals::Text(footer, Loc::T("first-run.change-in-settings"), false).AddClass("preference-note");
    Ui.Primary(footer, "#first-run-next", Loc::T("first-run.continue"), [this] { Show(Step::Controls); });
}

void FirstRunScreen::BuildControls() {
    PageBlocks page(Shell);
    const auto [body, footer] = page.SetupCard("first-run-controls", "finger", 3, Loc::T("preferences.controls.title"),
                                               Loc::T("preferences.controls.copy"));
    for (const std::int32_t style : ControlStyles::InOrder)
        page.PreferenceChoice(
            body, "#first-run-controls-" + std::string(ControlStyles::Name(style)), PreferenceWords::Controls(style),
            PreferenceWords::ControlsNote(style), style == _controls,
            [this, style] {
                _controls = style;
                Shell.Render();
            },
            style == FirstRun::RecommendedControls);
    AppVisuals::Text(footer, Loc::T("first-run.change-in-settings"), false).AddClass("preference-note");
    Ui.Primary(footer, "#first-run-start", Loc::T("first-run.start-warm-up"), [this] { Finish(); });
    const auto goBack = [this] { Show(Step::Difficulty); };
    Ui.TextLink(footer, "#first-run-back", Loc::T("first-run.back-to-difficulty"), goBack);
    // Of the three cards, this is the one that sets a back action, and it shares it with the link
    // above. Going back keeps both picks, since Show changes nothing but _step.
    Shell.Frame().SetBackAction(goBack);
}

void FirstRunScreen::Show(Step step) {
    _step = step;
    Shell.Render();
}

// The lambda must stay without captures: both arms of the choice have to become the same plain
// function pointer.
void FirstRunScreen::AcceptPrivacy() {
    // Where nothing is told, nobody was asked whether it may be. A later build that tells something still asks.
    const auto accept = Shell.Services().CollectsDiagnostics()
                            ? FirstRun::AcceptPrivacy
                            : [](app::ProfileData& profile) { profile.PrivacyNoticeAccepted = true; };
    // Show waits for the save, because Build would put the privacy card back while the profile
    // still says that the notice is pending.
    Shell.Save(accept, [this] {
        Shell.Session().ApplyPreferences();
        Shell.Services().ApplyPreferences();
        Show(Step::Difficulty);
    });
}

void FirstRunScreen::Finish() {
    // Both picks are copied at the tap, so the save does not depend on what the members hold when
    // it runs.
    Shell.Save([level = _level,
                controls = _controls](app::ProfileData& profile) { FirstRun::Complete(profile, level, controls); },
               [this] {
                   Shell.Session().ApplyPreferences();
                   Shell.Services().ApplyPreferences();
                   // If the training does not open, the shell renders from the profile that now
                   // has the setup completed.
                   if (!Shell.OpenTraining()) Shell.Render();
               });
}

} // namespace presentation
