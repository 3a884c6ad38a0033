/*
 * Builds the page after a won match: the score between two crests, the stars, the best player, the
 * rewards and the keys that lead on. The texts and figures are fixed samples. The team's band has
 * no fixed place: once the layout has put the score heading somewhere, a handler fits the band
 * into the space above it, moves the fade of the ground to the band's lower edge and draws the
 * team in the layer behind the page.
 */
#include <algorithm>

#include "tools/gallery/pages/Pages.h"

using presentation::NavigationPaint;

namespace gallery {
namespace {

// The crest comes ready made, because one side shows the club's composed crest and the other a
// single drawing.
Piece Side(std::string_view name, const Piece& crest, bool hasWon) {
    return Box(".result-side",
               {Box(hasWon ? ".result-crest.won" : ".result-crest.beaten", {crest}), Copy(name, ".result-side-name")});
}

Piece Outcome() {
    const Piece score = Key("#open-result-stats.result-score-middle",
                            {Title("25 – 21", ".result-score"), Underlined(Copy("Match stats", ".result-stats-link"))});
    return Box("#outcome.result-heading",
               {Copy("HARBOUR LEAGUE · FIRST WIN", ".nav-eyebrow"), Title("VICTORY!", ".result-title"),
                Box("#result-scoreline.result-scoreline",
                    {Side("BAYSIDE VC", OwnCrest(), true), score, Side("NORTH PIER", Art("crest-thunder"), false)})});
}

// An open goal differs in three ways: its drawing, the missing `.earned`, and the `.open` on its
// caption.
Piece Star(std::string_view goal, bool isEarned) {
    return Box(".result-star", {isEarned ? Art("star", ".star.earned") : Art("star-empty", ".star"),
                                Copy(goal, isEarned ? ".star-caption" : ".star-caption.open")});
}

Piece Stat(std::string_view count, std::string_view unit) {
    return Box(".result-player-stat", {Title(count, ".result-player-points"), Copy(unit, ".result-player-unit")});
}

// The medal is a child of the face, so it is placed against the face and moves with it.
Piece BestPlayer() {
    return Box("#result-player.result-player",
               {With(Face(2, ".result-player-face"), {Art("star", ".result-player-medal")}),
                Box(".result-player-words", {Copy("Player of the match", ".result-player-eyebrow"),
                                             Title("#2 Ife Okoro", ".result-player-name")}),
                Box("#result-player-stats.result-player-stats",
                    {Stat("9", "kills"), Stat("3", "blocks"), Stat("2", "aces")})});
}

Piece RewardTile(std::string_view art, std::string_view amount, std::string_view name) {
    return Box(".reward-tile",
               {Art(art, ".reward-tile-art"), Title(amount, ".reward-tile-value"), Copy(name, ".reward-tile-name")});
}

// The bag is an ordinary reward tile with a note added as its fourth child. All three tiles sit in
// a single key, so the whole row is pressed as one.
Piece Rewards() {
    const Piece bag = With(RewardTile("bag-Medium", "+1", "Medium bag"), {Copy("2 of 4 slots", ".reward-tile-note")});
    const Piece tiles =
        Key("#result-reward.reward-tiles", {Marked(RewardTile("coin", "+340", "Coins"), ".first"),
                                            RewardTile("gem", "+10", "Gems"), Marked(bag, ".result-bag-tile")});
    return Box(".result-earned", {Box(".reward-panel", {Title("Rewards", ".reward-panel-title"), tiles})});
}

Piece VideoBonus() {
    return Key(
        "#rewarded-double.ad-button.video-bonus",
        {Box(".video-bonus-row", {Box(".video-bonus-part.lead", {Art("coin"), Title("X2", ".video-bonus-amount")}),
                                  Box(".video-bonus-part.divided", {Art("gem"), Title("1–5")})}),
         Box(".video-bonus-foot",
             {Title("Watch a video", ".video-bonus-watch"), Box(".video-bonus-mark", {Art("play-triangle")})})});
}

// Fits the band between the safe area's top and the heading. With 300 units free, the top is 136
// cut to 60 and the height 300 - 60 - 14 = 226, which leaves a gap of 14. From 172 to 224 free,
// the top gives way and the height stays 150. Below 132 the height stops at 110 and the gap
// shrinks: with 120 free, the band ends at 118.
void FitTeamAbove(Element& outcome, Element& band, NavigationPaint& ground, const Room& room) {
    const float safeTop = ground.WorldBox().Y, free = outcome.WorldBox().Y - safeTop;
    const float top = std::clamp(free - 164, 8.0f, 60.0f), height = std::clamp(free - top - 14, 110.0f, 300.0f);
    band.Set(&Style::Top, top).Set(&Style::Height, height);
    // The fade runs from 10 units above the band's lower edge to 14 below it. In the case of 300
    // free units that is 276 to 300, so it ends just where the heading begins. The repaint comes
    // after both values are set.
    ground.FadeFrom = top + height - 10;
    ground.FadeTo = top + height + 14;
    ground.Repaint();
    // The band's top counts from the safe area, but the scene layer covers the whole panel, so
    // `safeTop` is added to the feet. The width takes the smaller limit: in a room 390 wide with a
    // band 226 high, 366.6 and not 388.72.
    ShowTeam(*room.Behind, room,
             {.HasWon = true,
              .Feet = safeTop + top + height - 2,
              .Width = std::min(room.Width * 0.94f, height * 1.72f),
              .HallScale = room.IsTablet ? 1.1f : 0.9f});
}

} // namespace

Page ResultsPage(const Room& room) {
    // Made directly and not through `Ground`, which returns a plain `Piece` without the fade's
    // fields.
    const auto ground = engine::menu::Make<NavigationPaint>({}, Paint::ResultStage);
    const Piece band = Box("#result-scene.result-team-band"), outcome = Outcome();
    // The copies keep the ground, the band and the room's data for later layouts. The heading is
    // taken by reference, because it owns this handler and must not own itself.
    AfterLayout(outcome, [=, &outcome = *outcome] { FitTeamAbove(outcome, *band, *ground, room); });
    const Piece stars = Box("#result-stars.star-row.result-star-row",
                            {Star("Win", true), Star("Win by 3", true), Star("4 fast-set points", false)});
    // The upper edge is clear, so the scene shows through up to the top of the screen; the lower
    // one continues in solid colour.
    return {".scene.nav-screen.result-screen",
            Color::Clear,
            Navy,
            {ground, band,
             Box("#screen-content.scene-content", {Box(".result-air"), outcome, stars, BestPlayer(), Rewards()}),
             Box("#screen-actions.action-dock",
                 {PrimaryKey("#result-primary", "NEXT: PINEWOOD"), VideoBonus(),
                  Underlined(TextKey("#result-main.text-link.result-back-link", "Back to Play"))})}};
}

} // namespace gallery
