/*
 * Builds the career page from a table of fixtures. CareerPage stacks the head, the progress bar,
 * the card of the next match, the fixtures and two locked leagues in one scrolling list between
 * the top bar and the tabs. The table feeds both the bar, through Segment, and the rows, through
 * FixtureRow; the state of a fixture decides its class and what stands at the end of its row. The
 * figures in the head, the bar and the card are written out, so they have to change along with the
 * table.
 */
#include "tools/gallery/pages/Pages.h"

namespace gallery {
namespace {

enum class State { Won, Next, Locked };

// A locked fixture leaves out the last two members and so reads "Coming up" without stars.
struct Fixture {
    const char* Number;
    // Becomes part of element ids and of the crest's name, so it must be unique in the table.
    std::string Club;
    const char* Name;
    // Qualified, because the member has the same name as its type.
    gallery::State State;
    const char* Note = "Coming up";
    int Stars = 0;
};

const std::vector<Fixture>& Fixtures() {
    static const std::vector<Fixture> fixtures{
        {"01", "phoenix", "Sunport", State::Won, "Won 25 – 18 · all goals", 3},
        {"02", "vipers", "Hillcrest", State::Won, "Won 25 – 21 · 1 goal left", 2},
        {"03", "storm", "Lakeside", State::Won, "Won 25 – 23 · 2 goals left", 1},
        {"04", "foxes", "Old Mill", State::Won, "Won 25 – 18 · all goals", 3},
        {"05", "thunder", "North Pier", State::Next, "Up next"},
        {"06", "shadows", "Pinewood", State::Locked},
        {"07", "titans", "Old Town", State::Locked},
        {"08", "falcons", "Northgate", State::Locked},
        {"09", "guardians", "East Docks", State::Locked}};
    return fixtures;
}

Piece Words(std::string_view name, std::string_view note) {
    return Box(".career-fixture-words", {Title(name), Copy(note, ".career-fixture-note")});
}

Piece Stars(const Fixture& fixture) {
    const Piece stars = Box("#stars-" + fixture.Club + ".career-bank-stars");
    // Three stars are added whatever the score, the earned ones first: a fixture with 2 gets
    // banked, banked, open.
    for (int star = 0; star < 3; ++star) stars->Add(star < fixture.Stars ? ".nav-banked-star" : ".nav-open-star");
    return stars;
}

Piece FixtureRow(const Fixture& fixture) {
    const Piece crest = Art("crest-" + fixture.Club);
    const Piece row = Key("#fixture-" + fixture.Club + ".career-fixture",
                          {Title(fixture.Number, ".career-fixture-number"), crest, Words(fixture.Name, fixture.Note)});
    if (fixture.State == State::Won) return With(row, {Stars(fixture)});
    if (fixture.State == State::Next) return With(Marked(row, ".next"), {Title("›", ".career-fixture-arrow")});
    // Only locked fixtures get this far. The crest already sits in the row, and Piece is a handle
    // to it, so dimming it here shows there.
    crest->Set(&Style::Opacity, 0.6f);
    return With(Disabled(Marked(row, ".locked")), {Art("lock", ".career-fixture-lock")});
}

Piece LockedLeague(std::string_view name, std::string_view note) {
    return Disabled(
        Key(".career-fixture.career-league.locked",
            {Styled(Art("trophy"), &Style::Opacity, 0.45f), Words(name, note), Art("lock", ".career-fixture-lock")}));
}

Piece CareerHead() {
    // These agree with the table: four fixtures are won with 3 + 2 + 1 + 3 = 9 stars, and nine
    // fixtures can give 9 * 3 = 27.
    const Piece counts =
        Box(".career-progress-counts", {Copy("4 / 9 wins", ".career-wins"), Copy("★ 9 / 27", ".career-stars")});
    return Box(".career-head", {Box(".career-head-words", {Title("Harbour League", ".career-title"), counts}),
                                Art("trophy", ".career-cup")});
}

Piece Segment(const Fixture& fixture) {
    // A locked fixture adds no class and keeps .career-seg alone.
    return Marked(Box(".career-seg"), fixture.State == State::Won    ? ".won"
                                      : fixture.State == State::Next ? ".now"
                                                                     : "");
}

Piece NextMatch() {
    // Has to name the fixture that is State::Next, here the fifth of nine, because the card does
    // not look it up.
    const Piece rival =
        Box(".career-rival", {Art("crest-thunder"), Box({}, {Title("North Pier", ".career-rival-name"),
                                                             Copy("Match 5 of 9", ".career-match-of")})});
    const Piece card = Box("#career-current.career-card",
                           {Ground(Paint::CareerCard), Title("UP NEXT", ".career-tag"), rival,
                            Copy("Tall blockers who close the middle. Play fast sets to the wings.", ".career-trait"),
                            Box(".career-details", {Copy("Win · Win by 3 · 4 points from fast sets", ".career-goals")}),
                            PrimaryKey("#career-play", "PLAY MATCH")});
    return Box(".career-card-frame", {Ground(Paint::CareerShadow, ".career-card-shadow"), card});
}

// The note may be null, as for "Other leagues", which has nothing beside its title.
Piece CareerSection(std::string_view title, const Piece& note) {
    return Box(".career-between.career-section", {Title(title, ".career-section-title"), note});
}

} // namespace

Page CareerPage(const Room&) {
    Pieces rows{TextKey("#career-back.career-back", "‹ Play"), CareerHead(),
                Box("#career-progress.career-segbar",
                    {Box(".career-segs", Each(Fixtures(), Segment)), Copy("4/9", ".career-seg-count")}),
                NextMatch(), CareerSection("Your matches", Copy("Tap to play again", ".career-count"))};
    // Rows appear in the order they are pushed, so the fixtures have to come between their own
    // heading and that of the other leagues.
    for (const Fixture& fixture : Fixtures()) rows.push_back(FixtureRow(fixture));
    rows.push_back(Styled(CareerSection("Other leagues", nullptr), &Style::MarginTop, 14));
    rows.push_back(LockedLeague("Coast League", "Opens with the Harbour trophy"));
    rows.push_back(LockedLeague("National League", "Opens with the Coast trophy"));
    return {".nav-screen.scene.career-screen",
            Night,
            Night,
            {Ground(Paint::Page, "#page-wash"), TopBar(),
             Box("#screen-content.scene-content", {Scroll("#career-list.career-scroll", rows)}), Tabs("Play")}};
}

} // namespace gallery
