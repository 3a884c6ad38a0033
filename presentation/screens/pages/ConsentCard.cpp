/*
 * Decides whether the privacy question is due, shows it as a setup card with two answers, and
 * stores the answer in the profile. One answer covers both usage events and crash reports, while
 * the switches on the about page set them separately.
 */
#include "presentation/screens/pages/ConsentCard.h"

#include "engine/menu/Label.h"
#include "presentation/screens/pages/PageBlocks.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

bool ConsentCard::ConsentPending() const {
    const auto profile = Shell.Profile();
    // The question waits until the teaching match is finished or the tutorial skipped, and until
    // no match result is pending. Without diagnostics to collect there is nothing to ask.
    return Shell.IsProduction() && !profile->Preferences.PrivacyChoiceMade && Shell.Services().CollectsDiagnostics() &&
           (profile->TeachingMatchComplete || profile->TutorialSkipped) && !profile->HasPendingResult;
}

void ConsentCard::Build(Element& /*content*/) {
    PageBlocks page(Shell);
    const auto [body, footer] =
        page.SetupCard("consent-card", "privacy", 0, Loc::T("consent.title"), Loc::T("consent.setup.copy"));
    // Index 1 puts the kicker behind the first child of the card's body, ahead of the information
    // blocks added next.
    body.Insert(1, engine::menu::Make<Label>(".copy.sharing-kicker", Loc::T("consent.setup.kicker")));
    page.InformationBlock(body, Loc::T("consent.setup.events"), Loc::T("consent.setup.events.note"));
    page.InformationBlock(body, Loc::T("consent.setup.crashes"), Loc::T("consent.setup.crashes.note"));
    AppVisuals::Text(footer, Loc::T("consent.setup.optional"), false).AddClass("preference-note");
    Element& choices = AppVisuals::Row(footer, "consent-choices");
    Ui.Button(choices, "#consent-share", Loc::T("consent.setup.share"), [this] { Answer(true); });
    Ui.Button(choices, "#consent-decline", Loc::T("consent.decline"), [this] { Answer(false); });
}

void ConsentCard::Answer(bool shares) {
    Shell.Save(
        [shares](app::ProfileData& profile) {
            profile.Preferences.PrivacyChoiceMade = true;
            profile.Preferences.AnalyticsConsent = profile.Preferences.CrashReportsConsent = shares;
        },
        [this] {
            // This runs as the save's follow-up, so session and services apply the new consent
            // before the screen is rendered again.
            Shell.Session().ApplyPreferences();
            Shell.Services().ApplyPreferences();
            Shell.Render();
        });
}

} // namespace presentation
