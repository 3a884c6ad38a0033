/*
 * Turns the first win of a league final in the career into a card. QueueMoments writes the texts
 * from the pending result, and Build draws the one at _shown. The button moves _shown on and
 * renders the shell again, so both methods share _moments and _shown.
 */
#include "presentation/shell/pages/MomentScreen.h"

#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerRestart.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::CareerCatalog;

namespace {

/// The second title of the last league comes with the crown.
constexpr int TitlesForCrown = 2;

// While no career run is counted, the line names no number of titles. Later the crown needs the
// last league and exactly two titles: a third one there gives the plain count of 3.
std::string TrophyLine(const app::ProfileData& profile, const app::CareerFixture& fixture) {
    if (profile.CareerRuns == 0) return Loc::T("moment.trophy-and-kit");
    const int league = CareerCatalog::LeagueOf(fixture), titles = app::CareerRestart::Titles(profile, league);
    const bool hasCrown = league == CareerCatalog::MaxLeague && titles == TitlesForCrown;
    return Loc::F(hasCrown ? "moment.title-and-crown" : "moment.title-count", titles);
}

} // namespace

void MomentScreen::QueueMoments(const app::ProfileData& profile) {
    const app::MatchResultData& result = profile.PendingResult;
    // The texts are stored ready translated, so the language belongs to the key: a change of it
    // makes them anew.
    const std::string key = result.SessionId + "|" + Loc::Locale();
    if (key == _madeFor) return;
    _madeFor = key;
    _moments.clear();
    _shown = 0;
    const app::CareerFixture* fixture = CareerCatalog::Find(result.FixtureId);
    if (result.Won() && result.Mode == app::AppMatchMode::Career && result.FirstClearCredits > 0 && fixture &&
        CareerCatalog::IsLeagueFinal(*fixture))
        _moments.push_back({Loc::Upper(CareerCatalog::LeagueName(*fixture)), TrophyLine(profile, *fixture), "trophy",
                            AppVisuals::Gold});
}

void MomentScreen::Build(Element& content) {
    // Needs _shown to be below the number of moments.
    const Moment& moment = _moments[_shown];
    Element& card = AppVisuals::Panel(content, {}, {}).AddMarks("#moment-card.reveal-card");
    card.Set(&Style::BorderTopColor, moment.Ink);
    AppVisuals::Text(card, moment.Title, true);
    card.Add<AppArt>({}, moment.Symbol, moment.Ink);
    AppVisuals::Text(card, moment.Line, false);
    // With one moment and _shown at 0 this is 1 - 0 - 1 = 0, and the button says continue.
    const std::size_t left = _moments.size() - _shown - 1;
    if (left > 0) AppVisuals::Text(card, Loc::F("moment.more", static_cast<int>(left)), false).AddClass("small");
    Ui.Primary(Ui.ActionDock(), "#moment-next", Loc::T(left > 0 ? "moment.next" : "moment.continue"), [this] {
        ++_shown;
        Shell.Render();
    });
}

} // namespace presentation
