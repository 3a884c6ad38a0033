/*
 * Composes the finale: headings and trophies, three lifetime figures, then either the offer of a
 * new career or a closing note, and the buttons at the bottom. Build asks once whether a restart
 * is offered and uses that answer for both the panel and the buttons, so the two can't disagree.
 * The helpers append to the element they are given, which makes the order of the calls the order
 * on the page.
 */
#include "presentation/screens/career/CareerCompleteScreen.h"

#include <algorithm>
#include <string>

#include "app/economy/CardCatalog.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerObjectives.h"
#include "app/profile/career/CareerRestart.h"
#include "base/Lists.h"
#include "presentation/screens/career/CareerAgain.h"
#include "presentation/screens/results/Figures.h"
#include "presentation/screens/results/TeamBand.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/NavigationPaint.h"

namespace presentation {

using app::AppDestination;
using app::CareerCatalog;
using app::CareerRestart;

namespace {

// The title may shrink to this size to fit, but no further.
constexpr float SmallestFinaleTitle = 30.0f;
// The opacity of a trophy that is missing from the profile's earned ones.
constexpr float TrophyNotWon = 0.35f;
constexpr float LinkHeight = 46.0f;

// A card counts as held from level 1. The total is the whole catalogue, so with 40 cards and 25 of
// them at level 1 or more the figures are 25 and 40.
std::string CardsHeld(const app::ProfileData& profile) {
    const auto& all = app::CardCatalog::All();
    const auto held = std::ranges::count_if(
        all, [&](const app::CardDefinition& card) { return app::CardCatalog::Level(profile, card.Id) >= 1; });
    return Figures::OutOf(static_cast<int>(held), static_cast<int>(all.size()));
}

void FinaleTile(engine::menu::Element& tiles, std::string_view value, std::string_view name) {
    // This has to be asked before the tile is added; afterwards the row would hold the tile itself
    // and no tile would ever be the first.
    const bool isFirst = tiles.Children().empty();
    engine::menu::Element& tile = tiles.Add(".reward-tile").SetClass("first", isFirst);
    AppVisuals::Text(tile, value, true).AddClass("reward-tile-value");
    AppVisuals::Text(tile, name, false).AddClass("reward-tile-name");
}

} // namespace

void CareerCompleteScreen::Build(Element& content) {
    const auto profile = Shell.Profile();
    // Later parts depend on this one answer: with an offer there is a second panel, without one a
    // note inside the first.
    const bool canStartAgain = CareerRestart::Offered(*profile);
    Shell.Frame().Safe().AddMarks(".nav-screen.result-screen.finale-screen");

    content.Add(".result-air");
    Element& heading = content.Add("#outcome.result-heading.won");
    TeamBand::Add(Shell, "#result-scene.result-team-band", heading);
    AddTitles(heading, *profile);

    Element& earned = content.Add(".result-earned");
    Element& details = earned.Add("#finale-details.reward-panel");
    AddFigures(details, *profile);
    if (canStartAgain)
        AddOffer(earned, *profile);
    else
        AppVisuals::Text(details, Loc::T("progress.finale.note"), false).AddClass("reward-panel-note");
    AddWaysOn(canStartAgain);
}

void CareerCompleteScreen::AddTitles(Element& heading, const app::ProfileData& profile) {
    const std::string league = CareerCatalog::LeagueName(CareerCatalog::MaxLeague);
    AppVisuals::Text(heading, Loc::Upper(league), false).AddClass("nav-eyebrow");
    // The label is kept because it gets its marks first and is then fitted to its width; the marks
    // may carry the style that the fitting starts from.
    Label& title = AppVisuals::Text(
        heading, Loc::F("progress.finale.champions", Loc::Upper(Loc::T("league.short.national"))), true);
    title.AddMarks(".result-title.finale-title");
    AppVisuals::ShrinkToFit(title, SmallestFinaleTitle);
    AppVisuals::Text(heading, Loc::F("progress.finale.won", profile.ClubName, league), false).AddClass("finale-won");

    Element& trophies = AppVisuals::Row(heading, "finale-trophies");
    // One trophy for each playable league, won or not. Leagues beyond that number aren't shown.
    for (int place = 0; place < CareerCatalog::PlayableLeagues; ++place) {
        const bool isWon = base::Contains(profile.EarnedTrophyIds, CareerCatalog::ChapterId(place));
        // Brightness and count come from different sources: the earned trophy ids decide whether
        // it is bright, the number of titles whether a count is written on it. TitleCount leaves
        // the trophy bare below two titles.
        CareerAgain::TitleCount(
            trophies.Add<AppArt>({}, "trophy", engine::Color::White.WithAlpha(isWon ? 1.0f : TrophyNotWon)),
            CareerRestart::Titles(profile, place));
    }
}

void CareerCompleteScreen::AddFigures(Element& details, const app::ProfileData& profile) {
    using app::CareerObjectives;
    Element& tiles = AppVisuals::Row(details, "finale-tiles");
    // Wins come first: 12 wins and 5 losses read "12 – 5". The three tiles rely on this order, as
    // the first one added is styled differently.
    FinaleTile(tiles, Loc::Amount(profile.Lifetime.Wins) + " – " + Loc::Amount(profile.Lifetime.Losses),
               Loc::T("progress.won-lost"));
    FinaleTile(tiles, Figures::OutOf(CareerObjectives::EarnedStars(profile), CareerObjectives::TotalStars()),
               Loc::T("progress.goals"));
    FinaleTile(tiles, CardsHeld(profile), Loc::T("progress.cards"));
}

// Called only when a restart is offered. The texts are those of the ladder's card, so both places
// promise the same.
void CareerCompleteScreen::AddOffer(Element& earned, const app::ProfileData& profile) {
    Element& offer = earned.Add("#finale-offer.reward-panel");
    AppVisuals::Text(offer, Loc::Upper(Loc::T("again.offer.title")), true).AddClass("reward-panel-title");
    CareerAgain::AgainRewards(offer).AddClass("finale-rewards");
    AppVisuals::Text(offer, CareerAgain::AgainRivalsLine(profile), false).AddClass("reward-panel-note");
    AppVisuals::Text(offer, CareerAgain::AgainReactionLine(profile), false).AddClass("reward-panel-note");
}

// The main button is the restart if there is one, otherwise a quick match. The quick match then
// moves between the main button and the links, so "#play-quick" exists exactly once in either
// case.
void CareerCompleteScreen::AddWaysOn(bool canStartAgain) {
    Element& dock = Ui.ActionDock();
    if (canStartAgain)
        Ui.NavigationPrimary(dock, "#finale-again", Loc::T("again.confirm") + " →",
                             [this] { Shell.OpenOverlay("CareerAgain"); });
    else
        Ui.NavigationPrimary(dock, "#play-quick", Loc::T("home.quick-match"),
                             [this] { Shell.GoTo(AppDestination::Exhibition); });
    Element& links = AppVisuals::Row(dock, "result-links");
    if (canStartAgain) FinaleLink(links, "#play-quick", Loc::T("title.Exhibition"), AppDestination::Exhibition);
    // The way back to the ladder is there in both cases.
    FinaleLink(links, "#finale-career", Loc::T("home.league"), AppDestination::Career);
}

void CareerCompleteScreen::FinaleLink(Element& links, std::string_view marks, std::string_view text,
                                      AppDestination leads) {
    // The destination is captured by value, because the handler outlives this call.
    Button& link = Ui.Button(links, marks, text, [this, leads] { Shell.GoTo(leads); });
    link.AddClass("nav-secondary");
    NavigationPaint::CompactButtonFace(link, LinkHeight);
}

} // namespace presentation
