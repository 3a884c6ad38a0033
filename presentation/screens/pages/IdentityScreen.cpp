/*
 * Edits a draft of the club's name, crest and team, and writes it to the profile when the player
 * saves. OpenIdentity fills the draft, the controls change it, and Build draws everything from it.
 * Most picks render the whole page anew, so the name field's focus and the emblem rail's offset
 * are kept in members and handed to the new elements. Leaving writes none of the draft; the next
 * OpenIdentity overwrites it.
 */
#include "presentation/screens/pages/IdentityScreen.h"

#include "app/catalogues/ClubIdentity.h"
#include "engine/menu/ScrollView.h"
#include "engine/menu/TextField.h"
#include "engine/menu/paint/VectorPainter.h"
#include "presentation/screens/pages/TeamChoice.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::ClubIdentity;

namespace {

/// Split from the top right to the bottom left.
void PaintSwatch(engine::menu::VectorPainter& painter, engine::Vec2 size, const ClubIdentity::Palette& palette) {
    // Both triangles share the edge from the top right to the bottom left and differ in the third
    // corner. For a swatch of 40 by 40, the shield's colour fills (0,0), (40,0), (0,40), and the
    // emblem's colour fills (40,40), (40,0), (0,40).
    const auto fill = [&](std::int32_t color, engine::Vec2 corner) {
        painter.FillColor = AppVisuals::Rgb(color);
        painter.BeginPath();
        painter.MoveTo(corner);
        painter.LineTo({size.X, 0.0f});
        painter.LineTo({0.0f, size.Y});
        painter.ClosePath();
        painter.Fill();
    };
    fill(palette.Shield, {0.0f, 0.0f});
    fill(palette.Emblem, size);
}

/// The parts of the crest that a club bears before it has chosen one.
constexpr std::string_view FirstShield = "shield-6", FirstEmblem = "emblem-anchor", FirstPalette = "blue-gold";

} // namespace

// All three parts get a value even when the club has no crest, so a single pick is enough to make
// a whole one. The palette is tested by itself: a saved crest with an empty palette keeps its
// shield and emblem and gets the first palette.
void IdentityScreen::OpenIdentity(bool offer) {
    const auto profile = Shell.Profile();
    _isOffer = offer;
    _isTyping = false;
    _centresEmblem = true;
    _name = ClubIdentity::CleanName(profile->ClubName);
    _hasCrest = ClubIdentity::HasCrest(*profile);
    _shield = _hasCrest ? profile->CrestShield : FirstShield;
    _emblem = _hasCrest ? profile->CrestEmblem : FirstEmblem;
    _palette = _hasCrest && !profile->CrestPalette.empty() ? profile->CrestPalette : FirstPalette;
    _womens = profile->WomensTeams;
    Shell.Navigation.Overlay = "Identity";
}

// The flag is added to, not replaced, so a second rebuild before the new field has taken the focus
// does not lose it.
void IdentityScreen::OnRebuild() {
    const Element* const focused = Shell.Frame().Panel().Focused();
    _isTyping |= focused && focused->Name() == "club-name-field";
}

void IdentityScreen::Build(Element& content) {
    // An empty shield means that the draft was never filled. The page then opens as an edit, not
    // as the game's own offer.
    if (_shield.empty()) OpenIdentity(false);
    AddHead();
    TeamChoice::Add(Ui, AddChoices(content, Loc::T("identity.your-team")), _womens, "identity-team-",
                    [this](bool womens) {
                        _womens = womens;
                        Shell.Render();
                    });
    AddShields(content);
    AddEmblems(content);
    AddPalettes(content);
    Element& dock = Ui.ActionDock();
    Ui.Primary(dock, "#identity-save", Loc::T("identity.save"), [this] { SaveClub(); });
    Ui.Quiet(AppVisuals::Row(dock, "result-links"), "#identity-later.identity-later",
             Loc::T(_isOffer ? "identity.later" : "identity.cancel"), [this] { Leave(); });
    Shell.Frame().SetBackAction([this] { Leave(); });
}

// ---- The name and how it all looks

void IdentityScreen::AddHead() {
    Element& head = Shell.Frame().Safe().Insert(0, engine::menu::Make("#identity-head.identity-head"));
    // Until a crest is saved or a part is picked, the head shows the club's crest from the
    // profile. From then on it shows the draft's parts.
    Element& crest = _hasCrest ? AppVisuals::Crest(head, _shield, _emblem, ClubIdentity::FindPalette(_palette))
                               : AppVisuals::ClubCrest(head, *Shell.Profile());
    crest.AddClass("identity-crest");
    Element& words = AppVisuals::Row(head, "identity-head-copy");
    AppVisuals::Text(words, Loc::T(_isOffer ? "identity.name-your-club" : "identity.edit-your-club"), true)
        .AddClass("identity-title-words");
    AddName(words);
}

void IdentityScreen::AddName(Element& head) {
    Element& wrap = AppVisuals::Row(head, "name-field-wrap");
    // Typing changes the draft without a render, so the field is not rebuilt at each letter.
    auto& field =
        wrap.Add<engine::menu::TextField>("#club-name-field.club-name-field", _name, ClubIdentity::MaxNameLength,
                                          [this](const std::string& name) { _name = name; });
    wrap.Add<AppArt>(".name-pencil", "pencil").SetPickable(false);
    if (!_isTyping) return;
    // The focus is given after the build, not during it. The flag is cleared in the delayed call,
    // so a rebuild that comes first still passes the focus on to its own field.
    field.After(0.0, [this, &field] {
        _isTyping = false;
        field.Focus();
    });
}

// ---- The crest's parts

IdentityScreen::Element& IdentityScreen::AddChoices(Element& content, std::string_view title) {
    Element& rule = AppVisuals::Row(content, "section-rule");
    rule.Add(".rule-line");
    AppVisuals::Text(rule, title, true).AddClass("rule-words");
    rule.Add(".rule-line");
    return AppVisuals::Row(content, "identity-panel");
}

// `part` is one of the draft's own strings. One pick counts as choosing the whole crest: a club
// without one that taps just a palette will save that palette with the first shield and the first
// emblem.
void IdentityScreen::Pick(std::string& part, std::string_view id) {
    part = id;
    _hasCrest = true;
    Shell.Render();
}

void IdentityScreen::AddShields(Element& content) {
    // The shields are drawn in the picked palette's shield colour, so a new palette recolours them
    // at the next build.
    const engine::Color ink = AppVisuals::Rgb(ClubIdentity::FindPalette(_palette).Shield);
    Element& row = AppVisuals::Row(AddChoices(content, Loc::T("identity.shield")), "identity-choices");
    for (const std::string_view id : ClubIdentity::Shields)
        Ui.Button(row, "#identity-" + std::string(id) + ".identity-choice", {}, [this, id] { Pick(_shield, id); })
            .SetClass("selected", id == _shield)
            .Add<AppArt>({}, id, ink)
            .Tinted(ink);
}

void IdentityScreen::AddEmblems(Element& content) {
    auto& rail = AddChoices(content, Loc::T("identity.emblem"))
                     .Add<engine::menu::ScrollView>("#emblem-rail.rail", engine::menu::Axis::Horizontal);
    rail.Content().AddClass("rail-row");
    for (const std::string_view id : ClubIdentity::Emblems) {
        Button& choice = Ui.Button(rail.Content(), "#identity-" + std::string(id) + ".identity-choice.emblem-choice",
                                   {}, [this, id] {
                                       // Must be set before Pick, which renders: the new rail
                                       // reads the flag to decide where it begins.
                                       _centresEmblem = true;
                                       Pick(_emblem, id);
                                   });
        choice.SetClass("selected", id == _emblem);
        // Each choice shows the emblem on the picked shield and palette, as it would look on the
        // crest.
        AppVisuals::Crest(choice, _shield, id, ClubIdentity::FindPalette(_palette));
    }
    // Keeps its place while other parts are picked, and begins with the chosen emblem in the middle.
    rail.Content().On(EventKind::Geometry, [this, &rail, isPlaced = false]() mutable {
        // A rail that can't scroll yet has a highest offset of 0 and returns before isPlaced is
        // set, so a later layout gets another try. Once placed, this rail ignores further layouts,
        // which would otherwise pull it from where the player scrolled it.
        const Element* chosen = rail.Find(".selected");
        if (rail.HighestOffset() == 0.0f || std::exchange(isPlaced, true)) return;
        // The margin puts the emblem in the middle: a rail 300 wide and a choice 60 wide leave
        // (300 - 60) / 2 = 120 before it. The flag is used up here even if no choice is selected.
        if (std::exchange(_centresEmblem, false) && chosen)
            rail.ScrollTo(*chosen, (rail.Box().Width - chosen->Box().Width) / 2.0f);
        else
            rail.SetOffset(_railOffset);
        // The offset is taken and followed after the placing, so a new rail's starting position
        // can't overwrite the remembered one.
        _railOffset = rail.Offset();
        rail.On(EventKind::Changed, [this, &rail] { _railOffset = rail.Offset(); });
    });
}

void IdentityScreen::AddPalettes(Element& content) {
    Element& row = AppVisuals::Row(AddChoices(content, Loc::T("identity.palette")), "identity-choices");
    // The loop must go by reference: the painter keeps a reference to the palette and uses it long
    // after the loop has ended.
    for (const ClubIdentity::Palette& palette : ClubIdentity::Palettes) {
        Element& split = Ui.Button(row, "#identity-palette-" + std::string(palette.Id) + ".identity-swatch", {},
                                   [this, id = palette.Id] { Pick(_palette, id); })
                             .SetClass("selected", palette.Id == _palette)
                             .Add(".swatch-split")
                             .SetPickable(false);
        // The size is read at each painting, as the element has no layout yet while the page is
        // being built.
        split.SetPainter([&split, &palette](engine::menu::VectorPainter& painter) {
            PaintSwatch(painter, split.Box().Size(), palette);
        });
    }
}

// ---- The end

void IdentityScreen::SaveClub() {
    // A name that is empty after cleaning leaves the old one in place, and without a picked crest
    // the stored parts stay untouched. Saving also marks the offer as made, even from an edit. The
    // sound, the tracked event and the closing wait until the save is done.
    Shell.Save(
        [this, name = ClubIdentity::CleanName(_name)](app::ProfileData& profile) {
            if (!name.empty()) profile.ClubName = name;
            if (_hasCrest) {
                profile.CrestShield = _shield;
                profile.CrestEmblem = _emblem;
                profile.CrestPalette = _palette;
            }
            profile.ClubIdentityOffered = true;
            profile.WomensTeams = _womens;
        },
        [this] {
            Ui.PlaySound("upgrade", 0.5f);
            Shell.Services().Track(ApplicationEvent::ClubNamed, 0);
            Shell.OpenOverlay({});
        });
}

// Putting off the offer is saved, so that it counts as made; cancelling an edit saves nothing.
void IdentityScreen::Leave() {
    if (_isOffer)
        Shell.Save([](app::ProfileData& profile) { profile.ClubIdentityOffered = true; },
                   [this] { Shell.OpenOverlay({}); });
    else
        Shell.OpenOverlay({});
}

} // namespace presentation
