/*
 * Builds the home page: a band with two video tiles, a dock with the match key, the modes and the
 * bag slots, and the timing key below. The team is not part of this tree. It is drawn in the layer
 * behind the page, and its place follows the band's box, so it is set from a layout handler and
 * set again whenever that box changes.
 */
#include <algorithm>

#include "presentation/widgets/AppVisuals.h"
#include "presentation/widgets/ArtPen.h"
#include "tools/gallery/pages/Pages.h"

using presentation::AppVisuals::Teal;

namespace gallery {
namespace {

Piece VideoTiles() {
    const Piece play = Box(".home-tile-play", {Art("play-triangle", {}, PlayInk)});
    return Box("#home-tiles.home-tiles",
               {Key("#home-gold-video.home-tile",
                    {Art("goldvideo", ".home-tile-art"),
                     Box(".home-tile-button.blue", {play, Title("+80", ".home-tile-words"), Art("coin")}),
                     Box(".home-tile-dot")}),
                Key("#home-gems-video.home-tile.resting",
                    {Art("gemsvideo", ".home-tile-art"),
                     Box(".home-tile-button.blue", {Title("04:05", ".home-tile-words")})})});
}

Piece QuickMatch() {
    const Piece key = Key(
        "#home-quick.primary.home-quick",
        {Title("QUICK MATCH", ".home-quick-title"),
         Box("#daily-quick-badge.daily-quick-badge",
             {Art("nav-daily-bag", ".daily-quick-bag-paint"), Title("3", "#daily-quick-count.daily-quick-count")})});
    presentation::NavigationPaint::Gold(*key);
    return key;
}

// The title gets no marks of its own for the gallery's list of shrinking texts to find, so its
// smallest size, 11, is set here. The cast holds because `Title` makes a `Label`.
Piece ModeName(std::string_view name) {
    const Piece title = Title(name);
    presentation::AppVisuals::ShrinkToFit(dynamic_cast<engine::menu::Label&>(*title), 11);
    return title;
}

Piece Modes() {
    return Box("#home-modes.home-chips",
               {Key("#home-career.home-chip", {Art("trophy"), ModeName("League"), Copy("4 / 11", ".home-chip-count")}),
                Key("#open-warm-up.home-chip.home-warm-up", {Art("practice"), ModeName("Warm-up")})});
}

// Five slots, one for each state on view: ready, counting down, waiting behind a lock, and two
// empty. The empty ones are plain boxes, not keys, and just the first of them carries a hint.
Piece BagRack() {
    return Box(
        "#bag-rack.bag-rack",
        {Key("#open-bag.slot.ready", {Art("bag-Practice"), Title("OPEN", ".slot-ribbon"), Title("×2", ".slot-count")}),
         Key("#bag-slot-Medium.slot", {Art("bag-Medium"), Title("42:18")}),
         Key("#bag-slot-Small.slot.waiting", {Art("bag-Small"), Box(".slot-wait", {Art("lock"), Title("1 h")})}),
         Box(".slot.empty", {Art("bag-Small"), Title("Win a match")}), Box(".slot.empty", {Art("bag-Small")})});
}

Piece TimingLevel() {
    const Piece hills = Box({});
    hills->Set(&Style::Width, 34).Set(&Style::Height, 20).SetPainter([](engine::menu::VectorPainter& painter) {
        // Both shapes are lists of x and y pairs that reach 33 across and 19 down, just inside the
        // box of 34 by 20; larger shapes need a larger box. The second is partly transparent and
        // overlaps the first, so their order shows.
        const presentation::ArtPen pen(painter, {0, 0, 100, 100});
        pen.Fill(Teal, {1, 19, 10, 5, 16, 13, 19, 9, 26, 19});
        pen.Fill(Color::Hex(0x8FB2E8, 0.45f), {15, 19, 24, 3, 33, 19});
    });
    return Key("#home-difficulty.home-level",
               {hills, Styled(Title("STANDARD", ".home-level-name"), &Style::TextColor, Teal)});
}

} // namespace

Page HomePage(const Room& room) {
    const Piece band = Box("#team-scene.home-team-band", {VideoTiles()});
    // The handler outlives this call, so it copies the room. It takes the band as a plain
    // reference, because a shared pointer kept in the band's own handler would keep the band alive
    // for good.
    AfterLayout(band, [room, &band = *band] {
        const engine::Rect free = band.WorldBox();
        // The smaller limit wins, so the team fits both the room and the band. On a phone 390
        // units wide with a band 200 high, the limits are 397.8 and 324, and the team is 324 wide.
        const float width = room.IsTablet ? std::min(room.Width * 0.82f, free.Height * 1.5f)
                                          : std::min(room.Width * 1.02f, free.Height * 1.62f);
        // The feet stand 3% of the band's height above its lower edge: for a band from 100 to 300,
        // at 294.
        ShowTeam(*room.Behind, room,
                 {.Feet = free.YMax() - free.Height * 0.03f, .Width = width, .HallScale = room.IsTablet ? 1.25f : 1});
    });
    const Piece dock = Box("#play-area.home-dock", {QuickMatch(), Modes(), BagRack()});
    return {".nav-screen.scene.home-screen",
            Navy.WithAlpha(0.5f),
            Night,
            {Ground(Paint::Stage, "#home-scene-wash"), TopBar(),
             Box("#screen-content.scene-content.home-content", {Box(".home-air"), band, dock, TimingLevel()}),
             Tabs("Play")}};
}

} // namespace gallery
