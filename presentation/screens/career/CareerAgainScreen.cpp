/*
 * Lays out the offer of a new career as a page: what gets harder, what is paid, what is reset,
 * what stays, and then the two buttons. The wording of the changes comes from CareerAgain, so it
 * matches the other screens. Confirming saves the restarted profile first and leaves the page from
 * the save's callback.
 */
#include "presentation/screens/career/CareerAgainScreen.h"

#include <array>

#include "app/catalogues/KitCatalog.h"
#include "app/profile/career/CareerRestart.h"
#include "base/Lists.h"
#include "presentation/screens/career/CareerAgain.h"
#include "presentation/screens/career/CareerScreen.h"
#include "presentation/screens/pages/PageBlocks.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

namespace {

/// These languages put no space between sentences.
constexpr std::array<std::string_view, 3> Unspaced{"ja", "zh-Hans", "zh-Hant"};

} // namespace

void CareerAgainScreen::Build(Element& content) {
    const auto profile = Shell.Profile();
    PageBlocks page(Shell);
    page.RefinedPage("again");
    // Two separately translated sentences are joined below. For "ja" nothing goes between them,
    // for a language outside the list a space does.
    const std::string space = base::Contains(Unspaced, Loc::Locale()) ? "" : " ";
    page.PreferenceIntro(content, Loc::T("again.intro.title"),
                         Loc::T("again.intro.copy") + space + CareerAgain::AgainRivalsLine(*profile), {});
    AppVisuals::Text(content, CareerAgain::AgainReactionLine(*profile), false).AddClass("preference-intro");

    // The block is kept in a variable because a line about the crown is added to it, for players
    // who don't own one yet.
    Element& gains = page.InformationBlock(content, Loc::T("again.get"),
                                           Loc::F("again.get.copy", Loc::Amount(CareerAgain::Gold), CareerAgain::Gems));
    if (!app::KitCatalog::Owns(*profile, "crown"))
        AppVisuals::Text(gains, Loc::T("again.get.crown"), false).AddClass("information-copy").AddClass("apart");
    page.InformationBlock(content, Loc::T("again.restart"), Loc::T("again.restart.copy"), true);
    page.InformationBlock(content, Loc::T("again.keeps"), Loc::T("again.keeps.copy"));

    // The button is enabled or not when the page is built, from the profile as it was then.
    Ui.Primary(content, "#confirm-career-again", Loc::T("again.confirm"), [this] {
          Shell.Save([](app::ProfileData& changed) { app::CareerRestart::Start(changed); },
                     [this] {
                         // The career screen remembers a chosen league, so it is told to move on
                         // before it is opened.
                         Shell.Of<CareerScreen>().ShowNextLeague();
                         Shell.GoTo(app::AppDestination::Career);
                     });
      }).SetEnabled(app::CareerRestart::Offered(*profile));
    Ui.Button(content, "#keep-career-done.career-later", Loc::T("again.not-now"), [this] { Shell.Back(); });
}

} // namespace presentation
