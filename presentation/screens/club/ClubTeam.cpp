/*
 * Fills the club's team tab: a summary of how strong the team is, then the players' cards, then
 * the cards of other kinds. ClubSections sets that order, and its helpers append to the same list,
 * so the order of the calls decides what stands where. Levels and counts follow the profile as it
 * is when the list is built; nothing is kept in the class. The cards themselves are drawn by
 * ClubCards, and a tap on a player opens the card's sheet.
 */
#include "presentation/screens/club/ClubTeam.h"

#include <algorithm>

#include "app/catalogues/ClubSquad.h"
#include "app/economy/PlayerCards.h"
#include "app/profile/rewards/ProgressionService.h"
#include "base/EnumNames.h"
#include "gameplay/core/DefaultRosters.h"
#include "presentation/screens/club/ClubCards.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::CardCatalog;
using app::CardDefinition;
using app::CardKind;
using app::PlayerCards;
using app::PlayerStat;

void ClubTeam::ClubSections(Element& list) {
    TeamSummary(list);
    SectionHead(list, "club.players", true);
    if (Shell.Profile()->Cards.empty()) AppVisuals::Text(list, Loc::T("club.no-cards"), false).AddClass("club-hint");
    AddPlayers(list);
    SectionHead(list, "club.team-skills", false);
    Element& grid = AppVisuals::Row(list, "player-grid").SetName("team-cards");
    for (const CardDefinition& card : CardCatalog::All())
        if (card.Kind != CardKind::Player) Shell.Of<ClubCards>().TeamCard(grid, card);
}

void ClubTeam::SectionHead(Element& list, std::string_view title, bool ofPlayers) {
    const auto profile = Shell.Profile();
    const auto ready = std::ranges::count_if(CardCatalog::All(), [&](const CardDefinition& card) {
        // True when both sides agree: under the players' head a player's card counts, under the
        // skills' head (ofPlayers false) a card of another kind does.
        return (card.Kind == CardKind::Player) == ofPlayers &&
               app::ProgressionService::CanUpgradeCard(*profile, card.Id);
    });
    Element& head = AppVisuals::Row(list, "club-section-head");
    AppVisuals::Text(head, Loc::T(title), false).AddClass("label-tiny");
    if (ready > 0) AppVisuals::Text(head, Loc::P("club.upgrades-ready", ready, ready), true).AddClass("club-ready");
}

void ClubTeam::AddPlayers(Element& list) {
    const gameplay::TeamRoster squad = app::ClubSquad::PlayerClub(*Shell.Profile());
    Element& grid = AppVisuals::Row(list, "player-grid").SetName("player-grid");
    for (int i = 0; const gameplay::RosterAthlete& athlete : squad.Athletes()) {
        // The squad's places and the players' cards share one index from 0, and the card is used
        // unchecked, so the catalogue needs one for each place. The elements' names count from 1:
        // place 0 makes "athlete-1".
        const CardDefinition& card = *CardCatalog::Find(CardCatalog::PlayerId(i));
        const std::string number = std::to_string(i + 1);
        Element& cell = grid.Add(".player-grid-cell").SetName("athlete-" + number);
        // The id is copied into the handler, which runs after this loop's references are gone.
        Element& key = Ui.Button(cell, ".player-card-button", {}, [this, id = card.Id] {
                             Shell.OpenSheet("Card", id);
                         }).SetName(ClubCards::KeyName(card));
        Shell.Of<ClubCards>().PlayerCard(key, i, ClubCards::Size::Grid);
        AppVisuals::Text(cell, athlete.Name, false).AddClass("player-grid-name").SetName("athlete-name-" + number);
        ++i;
    }
}

void ClubTeam::TeamSummary(Element& parent) {
    const auto profile = Shell.Profile();
    // This roster and the profile's levels go to both TeamLevel and TeamRow, so the big number and
    // the four stats below it rest on the same team.
    const gameplay::TeamRoster roster = gameplay::DefaultRosters::PlayerClub();
    const std::vector<std::int32_t> levels = CardCatalog::PlayerLevels(*profile);
    const int teamLevel = PlayerCards::TeamLevel(roster, levels);

    Element& summary = AppVisuals::Row(parent, "team-summary").SetName("team-summary");
    Element& level = summary.Add(".team-summary-level");
    AppVisuals::Text(level, Loc::T("club.team-level"), false).AddClass("label-tiny");
    Element& figure = AppVisuals::Row(level, "team-summary-figure");
    AppVisuals::Text(figure, std::to_string(teamLevel), true).AddMarks("#team-level.team-summary-number");
    AppVisuals::Text(figure, "/ 100", false).AddClass("team-summary-of");
    // The level is shown out of 100, so it is the bar's percentage as it stands: level 37 fills 37
    // percent.
    level.Add(".team-summary-bar")
        .Add(".fill")
        .Set(&Style::Width, engine::menu::Percent(static_cast<float>(teamLevel)));

    int champions = 0;
    // Only levels beyond the skill maximum count, up to ChampionLevels a card. Were these 10 and
    // 5, cards at 8, 12 and 20 would add 0, 2 and 5.
    for (const std::int32_t held : levels)
        champions += std::clamp(held - CardCatalog::SkillMaxLevel, 0, CardCatalog::ChampionLevels);
    // The tally also shows with a count of 0 once ChampionOpen says yes.
    if (champions > 0 || CardCatalog::ChampionOpen(*profile)) {
        Element& tally = AppVisuals::Row(level, "team-summary-champion").SetName("team-champion");
        tally.Add<AppArt>({}, "star", AppVisuals::Gold);
        const auto possible = CardCatalog::ChampionLevels * static_cast<int>(levels.size());
        AppVisuals::FitOneLine(AppVisuals::Text(tally, Loc::F("club.champion-count", champions, possible), false),
                               12.0f, 8.0f);
    }

    Element& stats = AppVisuals::Row(summary, "team-summary-stats");
    for (const PlayerStat stat : {PlayerStat::Attack, PlayerStat::Block, PlayerStat::Defence, PlayerStat::Serve}) {
        Element& cell = stats.Add(".team-summary-stat").SetName("team-stat-" + std::string(base::NameOf(stat)));
        cell.Add<AppArt>({}, ShellBlocks::StatSymbol(stat));
        AppVisuals::Text(cell, std::to_string(PlayerCards::TeamRow(roster, levels, stat)), true)
            .AddClass("team-summary-value");
        auto& word = AppVisuals::Text(cell, PlayerCards::Name(stat), false);
        word.AddClass("team-summary-word");
        AppVisuals::FitOneLine(word, 10.0f, 7.0f);
    }
}

} // namespace presentation
