/*
 * Makes the small parts that pages are composed of, each as a shared element that can go straight
 * into another's list of children. Boxes, keys and scrolling lists take their children through one
 * function, which skips null pieces, so an optional part can stand inline. Texts pass through the
 * samples as they are made, which fixes their language at that moment. The bars at the top and
 * bottom of a page are put together from the same parts.
 */
#include "tools/gallery/pages/Pieces.h"

#include "engine/menu/ScrollView.h"
#include "engine/platform/Resources.h"
#include "engine/render/Texture.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/AppVisuals.h"
#include "tools/gallery/pages/Samples.h"

using namespace engine::menu;
using namespace presentation;

namespace gallery {
namespace {

// The shared `.nav-balance` lets one entry of the gallery's table send both balances to the store.
Piece Balance(std::string_view marks, std::string_view art, std::string_view amount) {
    return Marked(Key(marks, {Art(art), Title(amount)}), ".nav-balance");
}

// The name serves as the id, in English, and as the title, which is translated: "Club" gives
// `#tab-Club` in any language.
Piece Tab(const std::string& name, std::string_view art, bool isChosen) {
    return Key("#tab-" + name + (isChosen ? ".tab.selected" : ".tab.tab-dim"),
               {Art(art), Title(name), If(isChosen, Box(".nav-selected-marker")),
                If(name == "Club", Box("#club-badge.nav-upgrade-dot"))});
}

} // namespace

// Children are added in the order of the list. The parent comes back, so calls can be nested.
Piece With(Piece parent, const Pieces& children) {
    for (const Piece& child : children)
        if (child) parent->Add(child);
    return parent;
}

// The piece is an argument and so is built even when it is then dropped; a condition that must
// prevent the building needs `?:` at the call.
Piece If(bool isThere, Piece piece) { return isThere ? piece : nullptr; }

Piece Marked(Piece piece, std::string_view marks) {
    piece->AddMarks(marks);
    return piece;
}

Piece Box(std::string_view marks, const Pieces& children) { return With(Make(marks), children); }

// The children belong in the view's content, not in the view itself, or they would not scroll.
Piece Scroll(std::string_view marks, const Pieces& children) {
    const auto view = Make<ScrollView>(marks);
    With(Hold(view->Content()), children);
    return view;
}

Piece Bar(std::string_view marks, float percent) { return Styled(Box(marks), &Style::Width, Percent(percent)); }

Piece Ground(Paint kind, std::string_view marks) { return Make<NavigationPaint>(marks, kind); }

Piece Art(std::string_view name, std::string_view marks, const Color& ink, const KitInks& kit) {
    return Make<AppArt>(marks, name, ink, kit);
}

Piece Pictured(Piece piece, std::string_view path, Fit fit) {
    piece->Set(&Style::Picture, engine::Resources::Load<engine::Texture>(path)).Set(&Style::PictureFit, fit);
    return piece;
}

Piece Face(int number, std::string_view marks) {
    return Pictured(Box(marks), "UiArt/face-w-" + std::to_string(number), Fit::Cover);
}

// `Crest` builds inside a parent, so a temporary holder serves as one. The crest is held before it
// is removed, since the removal may drop the tree's own hold on it; after that it is free to join
// another parent.
Piece OwnCrest() {
    const Piece holder = Make();
    const Piece crest = Hold(AppVisuals::Crest(*holder, "shield-1", "emblem-wave", app::ClubIdentity::Palettes[0]));
    crest->Remove();
    return crest;
}

Piece Plain(std::string_view text, std::string_view marks) { return Make<Label>(marks, Samples::Of(text)); }
Piece Title(std::string_view text, std::string_view marks) { return Marked(Plain(text, ".heading"), marks); }
Piece Copy(std::string_view text, std::string_view marks) { return Marked(Plain(text, ".copy"), marks); }

// Takes a label and nothing else: the cast to a reference throws on other pieces. The text is
// already translated here, and rich text has to be on for the tags to act as markup.
Piece Underlined(Piece label) {
    auto& words = dynamic_cast<Label&>(*label);
    words.SetRich(true).SetText("<u>" + words.Text() + "</u>");
    return label;
}

// The button's own text is left empty, and the children carry the words and pictures.
Piece Key(std::string_view marks, const Pieces& children) { return With(TextKey(marks, {}), children); }

Piece TextKey(std::string_view marks, std::string_view text) {
    return Marked(Make<Button>(".action", Samples::Of(text)), marks);
}

Piece PrimaryKey(std::string_view marks, std::string_view title) {
    const Piece key = Marked(Key(".primary.nav-primary", {Title(title, ".nav-primary-label")}), marks);
    NavigationPaint::Primary(*key);
    return key;
}

Piece Disabled(Piece piece) {
    piece->SetEnabled(false);
    return piece;
}

Piece TopBar() {
    return Box("#top-bar.top-bar",
               {Key("#open-record.identity", {OwnCrest(), Title("Bayside VC", ".club-name")}),
                Box(".nav-wallet", {Balance("#gold-balance", "coin", "2,480"), Balance("#gem-balance", "gem", "365")}),
                Key("#open-settings.icon-button", {Art("nav-settings")})});
}

// The comparison is exact, so a name other than these three leaves all tabs dim.
Piece Tabs(std::string_view chosen) {
    return Box("#menu-tabs.tabs", {Tab("Store", "Store", chosen == "Store"), Tab("Play", "ball", chosen == "Play"),
                                   Tab("Club", "Club", chosen == "Club")});
}

// The work is stored in the piece. It should refer to that piece without owning it, or neither
// would ever be freed.
void AfterLayout(const Piece& piece, std::function<void()> work) { piece->On(EventKind::Geometry, std::move(work)); }

} // namespace gallery
