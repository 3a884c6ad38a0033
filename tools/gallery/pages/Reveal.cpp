/*
 * Builds the page after a bag was opened: a wallet row, the bag's title, a fan of three cards and
 * the keys below. Each card is a framed box whose tilt and shift come from its place in the fan.
 * The team is drawn behind at once, with no wait for a layout, because its place depends on the
 * room's size alone.
 */
#include "tools/gallery/pages/Pages.h"

namespace gallery {
namespace {

// `marks` begins with the card's id, and the shared `.reveal-tile` is joined to its end. `frame`
// completes the picture's path: "epic" loads "UiArt/frame-epic".
Piece Card(const std::string& marks, const std::string& frame, float side, const Pieces& content) {
    const Piece card = Pictured(Box(marks + ".reveal-tile", content), "UiArt/frame-" + frame);
    // `side` is -1, 0 or 1 for left, middle and right. The outer cards turn by 9 degrees either
    // way and are not shifted, since 1 - 1 is 0; the middle one stays upright and is shifted by
    // -14. The square makes the shift the same on both sides.
    card->Set(&Style::Rotate, side * 9).Set(&Style::Translate, {0, (side * side - 1) * 14});
    return card;
}

Piece Fan() {
    return Box(
        "#reveal-fan.reveal-fan",
        {Card("#reveal-card-player-1.player", "epic", -1,
              {Face(2, ".reveal-face"), Title("OKORO", ".reveal-name"), Title("×12", ".reveal-copies"),
               Title("Ready to upgrade", ".reveal-ready")}),
         Card("#reveal-card-player-5.player", "rare", 0,
              {Face(6, ".reveal-face"), Title("MBEKI", ".reveal-name"), Title("×8", ".reveal-copies"),
               Title("New", ".reveal-new")}),
         Card("#reveal-card-tactics", "common", 1,
              {Art("tactics", ".reveal-mark"), Title("Tactics", ".reveal-name"), Title("×5", ".reveal-copies")})});
}

// The fan comes last, after the rays, the bag and the line with the count, so that it lies over
// them where they overlap.
Piece Table() {
    return Box("#reveal-table.reveal-stage",
               {Art("burst-rays", ".reveal-rays"), Art("bag-open-Medium", "#reveal-bag-open.reveal-bag-open.gone"),
                Title("3 cards found", "#reveal-found.reveal-found"), Fan()});
}

// The inner box has no marks; it keeps the amount and the name together as one child beside the
// picture.
Piece RevealReward(std::string_view art, std::string_view amount, std::string_view name) {
    return Box(".reveal-reward",
               {Art(art), Box({}, {Title(amount, ".reveal-reward-value"), Copy(name, ".reveal-reward-name")})});
}

// The gallery knows two of these keys by their ids: `#reveal-done` leads home and `#reveal-cards`
// to the card page. The video key is not in its table and leads nowhere.
Piece Actions() {
    return Box(".reveal-actions", {Box("#reveal-gold.reveal-rewards",
                                       {RevealReward("coin", "+180", "Coins"), RevealReward("gem", "+5", "Gems")}),
                                   Key("#rewarded-bag-gold.ad-button.reveal-double",
                                       {Box(".ad-play", {Art("play-triangle", {}, PlayInk)}),
                                        Box(".ad-words", {Title("Double the coins", ".ad-title")})}),
                                   TextKey("#reveal-done.primary.reveal-primary", "CONTINUE"),
                                   TextKey("#reveal-cards.text-link.reveal-link", "Upgrade a card")});
}

} // namespace

Page RevealPage(const Room& room) {
    constexpr Color stage = Color::Hex(0x124AA0, 0.8f);
    // In a room of 390 by 844 the feet are at about 523 and the row is 397.8 wide, slightly wider
    // than the room. `Floor` is the full height, so the hall reaches the bottom of the screen.
    ShowTeam(*room.Behind, room, {.Feet = room.Height * 0.62f, .Width = room.Width * 1.02f, .Floor = room.Height});
    const Piece wallet = Box(".reveal-wallet-row",
                             {Box("#reveal-wallet.reveal-wallet", {Art("coin"), Title("2,660", "#reveal-balance")})});
    const Piece title = Box("#reveal-title.reveal-title",
                            {Copy("Bag opened", ".reveal-title-words"), Title("Medium Bag", ".reveal-title-bag")});
    return {
        ".reveal-screen", stage, stage, {Box("#screen-content.scene-content", {wallet, title, Table(), Actions()})}};
}

} // namespace gallery
