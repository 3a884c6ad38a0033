/*
 * Builds the club page and the same page behind the upgrade sheet of one player. In ClubPage the
 * stage with the team lies behind a scrolling list, whose first element is a space fitted to the
 * stage, so that the panel of cards begins near the stage's lower edge and scrolls up over it. The
 * two tables fill the grids through PlayerCell and SkillCell, which share the plate, the frame and
 * the mark of a ready upgrade. CardPage reuses the content of ClubPage and adds CardSheet. Counts
 * and figures outside the tables are written out and must be kept in step with them.
 */
#include <algorithm>
#include <cmath>

#include "tools/gallery/pages/Pages.h"

namespace gallery {
namespace {

// The number picks the face and goes into the element ids, so it must be unique. The surname
// stands on the card, the full name below it in the grid.
struct Player {
    int Number;
    const char* Name;
    const char* Surname;
    const char* Role;
    int Level;
    /// Percent of the copies that the next level needs.
    float Copies;
};

constexpr Player Players[] = {{1, "Mara Lindqvist", "LINDQVIST", "S", 6, 70}, {2, "Ife Okoro", "OKORO", "OH", 10, 100},
                              {3, "Lucia Ferro", "FERRO", "MB", 5, 45},       {4, "Dana Reyes", "REYES", "OPP", 7, 100},
                              {5, "Mei Tanaka", "TANAKA", "OH", 4, 30},       {6, "Zola Mbeki", "MBEKI", "MB", 3, 62},
                              {7, "Nora Weiss", "WEISS", "L", 8, 80}};

// Level and Frame are given here and not derived: PASSING has a rare frame at level 2, where
// FrameOf would choose the common one.
struct TeamSkill {
    const char* Id;
    const char* Name;
    const char* Symbol;
    const char* Level;
    const char* Frame;
    float Copies;
};

constexpr TeamSkill TeamSkills[] = {{"tactics", "TACTICS", "nav-card-tactics", "4", "UiArt/frame-rare", 55},
                                    {"reception", "PASSING", "nav-card-receive", "2", "UiArt/frame-rare", 100},
                                    {"precision", "ATTACK", "nav-card-attack", "1", "UiArt/frame-common", 40},
                                    {"coordination", "TEAMPLAY", "nav-card-whistle", "1", "UiArt/frame-common", 25}};

// Three levels share a frame: 1 to 3 are common, 4 to 6 rare, 7 to 9 epic and 10 to 12 champion.
// Level 7 gives (7 - 1) / 3 = 2. A level above 12 would read past the four frames, so a higher one
// needs another entry.
const char* FrameOf(int level) {
    constexpr const char* frames[] = {"UiArt/frame-common", "UiArt/frame-rare", "UiArt/frame-epic",
                                      "UiArt/frame-champion"};
    return frames[(level - 1) / 3];
}

Piece Plate(std::string_view name, float copies) {
    return Box(".player-card-plate",
               {Title(name, ".player-card-name"), Box(".player-card-hair", {Bar(".fill", copies)})});
}

// A card is ready from 100 percent on, and below that it comes back unchanged. Players 2 and 4 and
// the skill PASSING reach it, which is what the section heads in CardsPanel announce.
Piece WithReadyPip(const Piece& card, float copies) {
    return copies < 100 ? card : With(Marked(card, ".ready"), {Box(".badge-pip", {Art("upgrade")})});
}

// The size is joined on as a second class, "grid" in the list and "hero" on the sheet, so it is
// written without a dot. The champion look of the level starts at 10, the same level at which
// FrameOf changes to the champion frame.
Piece PlayerCard(const Player& player, const std::string& size) {
    const Piece card = Box(
        ".player-card." + size,
        {With(Face(player.Number, ".player-card-face"), {Plate(player.Surname, player.Copies)}),
         Title(std::to_string(player.Level), player.Level > 9 ? ".player-card-level.champion" : ".player-card-level"),
         Title(player.Role, ".player-card-role")});
    return WithReadyPip(Pictured(card, FrameOf(player.Level)), player.Copies);
}

Piece PlayerCell(const Player& player) {
    const std::string number = std::to_string(player.Number);
    return Box("#athlete-" + number + ".player-grid-cell",
               {Key("#open-athlete-" + number + ".player-card-button", {PlayerCard(player, "grid")}),
                Copy(player.Name, "#athlete-name-" + number + ".player-grid-name")});
}

Piece SkillCell(const TeamSkill& skill) {
    // Made a std::string first, because + cannot join a literal and a character pointer.
    const std::string id = skill.Id;
    const Piece card =
        Box(".player-card.grid.team",
            {Box(".player-card-face", {Art(skill.Symbol, ".team-card-art"), Plate(skill.Name, skill.Copies)}),
             Title(skill.Level, ".player-card-level")});
    return Box("#card-" + id + ".player-grid-cell", {Key("#open-card-" + id + ".player-card-button",
                                                         {WithReadyPip(Pictured(card, skill.Frame), skill.Copies)})});
}

// The name serves both as the visible word and as part of the element id, so changing the wording
// changes the id too.
Piece TeamStat(const std::string& name, std::string_view art, std::string_view value) {
    return Box("#team-stat-" + name + ".team-summary-stat",
               {Art(art), Title(value, ".team-summary-value"), Copy(name, ".team-summary-word")});
}

Piece Summary() {
    const Piece level = Box(".team-summary-level",
                            {Copy("Team level", ".label-tiny"),
                             Box(".team-summary-figure",
                                 {Title("64", "#team-level.team-summary-number"), Copy("/ 100", ".team-summary-of")}),
                             Box(".team-summary-bar", {Bar(".fill", 64)}),
                             Box("#team-champion.team-summary-champion", {Art("star"), Copy("Champions 1 / 21")})});
    return Box(
        "#team-summary.team-summary",
        {level, Box(".team-summary-stats", {TeamStat("Attack", "cannon", "71"), TeamStat("Block", "wall", "62"),
                                            TeamStat("Defence", "dive", "58"), TeamStat("Serve", "jumpserve", "66")})});
}

Piece SectionHead(std::string_view title, std::string_view ready) {
    return Box(".club-section-head", {Copy(title, ".label-tiny"), Title(ready, ".club-ready")});
}

Piece CardsPanel() {
    const Piece tabs =
        Box("#club-tabs.club-tabs", {TextKey("#open-team.selected", "Team"), TextKey("#open-kits", "Kits"),
                                     TextKey("#open-shoes", "Shoes"), TextKey("#open-court", "Court")});
    return Box(
        "#club-panel.club-panel",
        {Box(".club-panel-handle"), tabs, Summary(), SectionHead("Players", "2 upgrades ready"),
         Box("#player-grid.player-grid", Each(Players, PlayerCell)), SectionHead("Team skills", "1 upgrade ready"),
         Box("#team-cards.player-grid", Each(TeamSkills, SkillCell))});
}

Piece Heading() {
    return Box(".club-heading", {Box(".club-title-words", {Title("Club", ".supporting-title"),
                                                           Copy("Your team and its cards", ".club-subtitle")}),
                                 TextKey("#club-edit.club-edit", "Edit")});
}

Piece TeamStage(const Room& room) {
    // The height follows from the width by a fixed ratio, but is capped by the room, on a tablet
    // by 0.6 of it. A phone of 390 by 844 gets 439, and a tablet of 820 by 1180 gets 708 instead
    // of 923. Feet and width of the team are shares of this height, so they move with it.
    const float height =
        std::round(std::min(room.Width / 0.8883827f, room.IsTablet ? room.Height * 0.6f : room.Height));
    const Piece team = Box(".club-live-team");
    ShowTeam(*team, room,
             {.Feet = height * 0.9f,
              .Width = std::min(room.Width * 0.97f, height * (room.IsTablet ? 1.25f : 0.9f)),
              .HallScale = room.IsTablet ? 1.3f : 1.15f});
    return Styled(Box("#club-scene.club-stage", {team, Ground(Paint::ClubOpen)}), &Style::Height, height);
}

// The gain is worked out from both ratings, as 74 and 78 give "+4". The plus sign is fixed, so
// next should not be below now.
Piece Rating(const std::string& name, int now, int next) {
    return Box("#player-row-" + name + ".player-row",
               {Copy(name, ".upgrade-rating-name"), Copy(std::to_string(now), ".upgrade-rating-value"),
                Copy(std::to_string(next), ".upgrade-rating-value.upgrade-rating-next"),
                Copy("+" + std::to_string(next - now), ".upgrade-rating-gain")});
}

Piece Ratings() {
    return Box("#player-rows.player-rows",
               {Box(".player-rows-head", {Copy("Rating", ".upgrade-rating-name"), Copy("Lv 7", ".upgrade-rating-value"),
                                          Copy("Lv 8", ".upgrade-rating-value"), Copy("Gain", ".upgrade-rating-gain")}),
                Rating("Attack", 74, 78), Rating("Block", 61, 63), Rating("Defence", 55, 58), Rating("Serve", 68, 72),
                Box("#player-skill-JumpServe.player-row.player-skill-row",
                    {Copy("Jump serve", ".upgrade-rating-name"), Copy("On", ".player-skill-state.player-skill-on")})});
}

// Card and name come from the player, but role, number and level are written out for number 4 at
// level 7. They fit Players[3], whom CardSheet passes; another player needs other words.
Piece Hero(const Player& player) {
    return Box("#card-hero.player-hero",
               {PlayerCard(player, "hero"), Box(".player-hero-words", {Title(player.Name, ".upgrade-player-name"),
                                                                       Copy("Opposite · #4", ".player-hero-role"),
                                                                       Copy("Level 7 → 8", ".upgrade-level")})});
}

// The figures belong together: 2,480 - 900 = 1,580 coins, 24 of 24 copies fill the bar to 100, and
// "4 / 7" is the place of Players[3] among the seven players.
Piece UpgradeFooter() {
    return Box(
        "#card-upgrade-footer.upgrade-footer",
        {Box(".upgrade-browse", {TextKey("#previous-card.upgrade-arrow", "‹"), Copy("4 / 7", ".upgrade-position"),
                                 TextKey("#next-card.upgrade-arrow", "›")}),
         Box(".upgrade-requirement", {Copy("Copies"), Copy("24 / 24 ready", ".upgrade-requirement-value")}),
         Box(".upgrade-copies-track", {Bar(".upgrade-copies-fill", 100)}),
         Box(".upgrade-requirement.upgrade-cost-row",
             {Copy("Cost"), Box(".upgrade-price", {Art("coin"), Copy("900", "#upgrade-cost")})}),
         TextKey("#upgrade-card.primary", "UPGRADE TO LEVEL 8"), Copy("2,480 → 1,580 coins", ".upgrade-balance")});
}

Piece CardSheet() {
    const Piece sheet = Box(
        "#card-detail.sheet.upgrade-card-sheet.player-sheet",
        {Box(".nav-sheet-handle"), Box(".sheet-head", {Title("Teammate"), TextKey("#sheet-close.icon-button", "×")}),
         Scroll("#card-detail-body.upgrade-body", {Hero(Players[3]), Ratings()}), UpgradeFooter()});
    const Piece scrim = Box("#sheet-scrim.scrim", {sheet});
    // The height of the scrim is known only after layout, so the compact class is decided there,
    // and taken off again once the height reaches 700. The callback holds the scrim by reference
    // and not by handle, so the scrim does not keep a handle to itself.
    AfterLayout(scrim, [sheet, &scrim = *scrim] { sheet->SetClass("upgrade-compact", scrim.Box().Height < 700); });
    return scrim;
}

} // namespace

Page ClubPage(const Room& room) {
    // The heading sits inside the space and therefore scrolls away with the list, while the stage
    // stays where it is.
    const Piece stage = TeamStage(room), space = Box("#club-stage-space.club-stage-space", {Heading()});
    const Piece list = Scroll("#club-list.scroll.club-page.club-open-page", {space, CardsPanel()});
    AfterLayout(list, [stage, space, &list = *list] {
        // Makes the panel begin 30 above the lower edge of the stage: with that edge at 439 and
        // the list starting at 60, the space is 439 - 60 - 30 = 349 high. It never falls below
        // 120, which keeps room for the heading when the stage is low.
        space->Set(&Style::Height, std::max(120.0f, stage->WorldBox().YMax() - list.WorldBox().Y - 30));
    });
    return {".nav-screen.scene.club-screen.club-open",
            Night,
            Night,
            {stage, TopBar(), Box("#screen-content.scene-content", {list}), Tabs("Club")}};
}

Page CardPage(const Room& room) {
    // Only the content of the club page is taken over; classes and colours are set anew below.
    // Each top piece is disabled before the sheet is added, so the sheet itself stays usable. In
    // the other order its keys would be disabled too.
    Pieces content = Each(ClubPage(room).Content, Disabled);
    content.push_back(CardSheet());
    return {".nav-screen.scene.club-screen.club-open.refined-ui.upgrade-screen", QuietNight, QuietNight, content};
}

} // namespace gallery
