/*
 * Fills the large card at the top of the ladder in one of two forms, both starting from AddCard.
 * CareerCurrent shows the next rival with his goals and a play button, CareerAgainCard the rewards
 * and drawbacks of a restart. CareerScreen decides which one is wanted; nothing here checks that
 * the form suits the profile. Buttons only hand over to MatchSheet or the shell.
 */
#include "presentation/screens/career/CareerCards.h"

#include <string>

#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerObjectives.h"
#include "gameplay/core/OpponentProfile.h"
#include "gameplay/core/TeamCatalog.h"
#include "presentation/screens/career/CareerAgain.h"
#include "presentation/screens/career/MatchSheet.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/NavigationPaint.h"

namespace presentation {

using app::CareerCatalog;
using app::CareerStars;

namespace {

// The shadow and the card are siblings inside one frame. The inner card is returned, so what
// callers add lands on the card, below the tag, and not beside the shadow.
engine::menu::Element& AddCard(engine::menu::Element& list, std::string_view marks, std::string_view tag) {
    engine::menu::Element& frame = list.Add(".career-card-frame");
    frame.Add<NavigationPaint>(".career-card-shadow", NavigationPaint::Kind::CareerShadow);
    engine::menu::Element& card = frame.Add(marks).AddClass("career-card");
    card.Add<NavigationPaint>({}, NavigationPaint::Kind::CareerCard);
    AppVisuals::Text(card, tag, true).AddClass("career-tag");
    return card;
}

// The separator is put before each caption except the first, so three goals read "a · b · c" with
// none left over at the end.
std::string GoalsAgainst(const std::string& rival) {
    std::string goals;
    for (const CareerStars star : {CareerStars::Win, CareerStars::Margin, CareerStars::Tactical})
        goals += (goals.empty() ? "" : " · ") + app::CareerObjectives::Caption(star, rival);
    return goals;
}

} // namespace

void CareerCards::CareerCurrent(Element& list, const app::CareerFixture& fixture) {
    Element& card = AddCard(list, "#career-current", Loc::T("league.up-next-tag"));
    Element& rival = AppVisuals::Row(card, "career-rival");
    rival.Add<AppArt>({}, "crest-" + fixture.OpponentId);
    Element& words = rival.Add(".career-rival-words");
    AppVisuals::Text(words, CareerCatalog::Opponent(fixture.OpponentId).DisplayName, true)
        .AddClass("career-rival-name");
    AppVisuals::Text(words, CareerCatalog::RoundText(fixture.Id), false).AddClass("career-match-of");
    // Not every rival has to be found in the team catalogue; without a team the trait line is left
    // out. The team's own identity text serves where no translation exists.
    if (const gameplay::TeamDefinition* team = gameplay::TeamCatalog::Find(fixture.OpponentId))
        AppVisuals::Text(card, Loc::TOr("league.identity." + team->Id(), team->Identity()), false)
            .AddClass("career-trait");

    // The goals themselves are the button that opens the details. The handler runs later, so it
    // keeps a copy of the id and not a reference to the fixture.
    Button& goals = Ui.Button(card, "#fixture-details-" + fixture.Id + ".career-details", {},
                              [this, id = fixture.Id] { Shell.Of<MatchSheet>().ShowFixture(id); });
    AppVisuals::Text(goals, GoalsAgainst(fixture.OpponentId), false).AddClass("career-goals");
    AppVisuals::Text(goals, "›", false).AddClass("career-fixture-arrow");

    // The caption is fixed when the card is built, but the handler reads the profile again when
    // pressed. With a checkpoint it leads to Home, so this button doesn't start a fixture while a
    // match is waiting to be resumed.
    const std::string_view title = Shell.Profile()->HasCheckpoint ? "pause.resume-match" : "league.play-match";
    Ui.NavigationPrimary(card, "#career-play", Loc::T(title), [this, id = fixture.Id] {
        if (Shell.Profile()->HasCheckpoint)
            Shell.GoTo(app::AppDestination::Home);
        else
            Shell.Of<MatchSheet>().PlayFixture(id);
    });
}

// The profile is read here only for the two notes. The restart itself happens on the overlay,
// after a second confirmation.
void CareerCards::CareerAgainCard(Element& list) {
    const auto profile = Shell.Profile();
    Element& card = AddCard(list, "#career-again", Loc::T("again.tag"));
    Element& head = AppVisuals::Row(card, "again-head");
    head.Add<AppArt>({}, "trophy");
    AppVisuals::Text(head, Loc::T("again.offer.title"), true).AddClass("again-title");
    CareerAgain::AgainRewards(card);
    AppVisuals::Text(card, CareerAgain::AgainRivalsLine(*profile), false).AddClass("again-note");
    AppVisuals::Text(card, CareerAgain::AgainReactionLine(*profile), false).AddClass("again-note");
    Ui.NavigationPrimary(card, "#career-again-open", Loc::T("again.offer.button") + " →",
                         [this] { Shell.OpenOverlay("CareerAgain"); });
}

} // namespace presentation
