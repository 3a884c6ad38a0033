/*
 * Celebrates a league final that was won for the first time, with cards shown one by one.
 * QueueMoments turns the pending result into cards, Build draws the one at _shown, and the button
 * moves _shown on and renders again.
 */
#include "presentation/screens/pages/MomentScreen.h"

#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerRestart.h"
#include "presentation/screens/results/TeamBand.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::CareerCatalog;

namespace {

/// The second title of the last league comes with the crown.
constexpr int TitlesForCrown = 2;
/// Milliseconds.
constexpr double SymbolDelay = 250.0, RaysDelay = 450.0;
constexpr float RaysInk = 0.4f;

std::string TrophyLine(const app::ProfileData& profile, const app::CareerFixture& fixture) {
    // In the first run, the line speaks of the trophy and the kit. Later runs count the league's
    // titles, and the crown needs the last league and exactly two: a third title there gives the
    // plain count again.
    if (profile.CareerRuns == 0) return Loc::T("moment.trophy-and-kit");
    const int league = CareerCatalog::LeagueOf(fixture), titles = app::CareerRestart::Titles(profile, league);
    const bool hasCrown = league == CareerCatalog::MaxLeague && titles == TitlesForCrown;
    return Loc::F(hasCrown ? "moment.title-and-crown" : "moment.title-count", titles);
}

} // namespace

void MomentScreen::QueueMoments(const app::ProfileData& profile) {
    const app::MatchResultData& result = profile.PendingResult;
    // The same result in the same language keeps the cards and the place among them, so repeated
    // calls don't bring back a card already passed. The language is part of the key because the
    // cards hold finished texts; changing it makes them anew, from the first.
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
    // Needs _shown to be below the number of cards. The last tap makes them equal, so nothing may
    // build this page again until QueueMoments has made new cards.
    const Moment& moment = _moments[_shown];
    Shell.Frame().Safe().AddMarks(".nav-screen.result-screen");
    content.Add(".result-air");
    Element& card = AppVisuals::Panel(content, {}, {}).AddMarks("#moment-card.reveal-card");
    TeamBand::Add(Shell, "#moment-scene.result-team-band", card);
    card.Set(&Style::BorderTopColor, moment.Ink);
    Ui.Pop(card.Add<AppArt>(".reveal-card-rays", "burst-rays", moment.Ink.WithAlpha(RaysInk)), RaysDelay, 0.4f);
    AppVisuals::Text(card, moment.Title, true);
    Ui.Pop(card.Add<AppArt>({}, moment.Symbol, moment.Ink), SymbolDelay, 0.2f);
    AppVisuals::Text(card, moment.Line, false);
    // With three cards and _shown at 1, 3 - 1 - 1 leaves one more, so the button says next; at 0
    // it says continue.
    const std::size_t left = _moments.size() - _shown - 1;
    if (left > 0) AppVisuals::Text(card, Loc::F("moment.more", static_cast<int>(left)), false).AddClass("small");
    Ui.Primary(Ui.ActionDock(), "#moment-next", Loc::T(left > 0 ? "moment.next" : "moment.continue"), [this] {
        ++_shown;
        Shell.Render();
    });
}

} // namespace presentation
