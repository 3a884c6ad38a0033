/*
 * Builds the dressing room's tabs and keeps what they need between builds: the chosen chips, the
 * tile to scroll to and the state of the week's try-on. What is tried on lives in Shell.Fitting; a
 * non-empty WeeklyBall there marks the week's look as being tried. Tiles report through the Note
 * methods, the store comes in through OpenFitting or OpenWeeklyTry, and the next build reads what
 * they left. OnRebuild drops state that no longer fits the place or the week.
 */
#include "presentation/screens/club/DressingRoom.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/StoreCatalog.h"
#include "app/economy/StoreService.h"
#include "app/economy/WeeklyLook.h"
#include "base/EnumNames.h"
#include "presentation/screens/club/DressingTiles.h"
#include "presentation/screens/store/SetPieces.h"
#include "presentation/screens/store/StoreArtwork.h"
#include "presentation/screens/store/StorePrices.h"
#include "presentation/screens/store/StorePurchases.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::KitCatalog;
using app::KitDefinition;
using app::KitSet;
using app::ShoeCatalog;
using app::ShoeDefinition;
using app::StoreCatalog;
using app::WeeklyLook;

namespace {

/// Milliseconds until a new list is laid out for good.
constexpr double UntilLaidOut = 30.0;
constexpr float WeeklyBarRoom = 66.0f;
constexpr float RoomAroundTile = 8.0f;
constexpr float LargestParts = 14.0f, SmallestParts = 9.0f;

std::vector<const KitDefinition*> OwnedKits(const app::ProfileData& profile) {
    std::vector<const KitDefinition*> kits = KitCatalog::Equippable();
    std::erase_if(kits, [&](const KitDefinition* kit) { return !KitCatalog::Owns(profile, kit->Id); });
    return kits;
}

/// The kits that money still buys.
std::vector<const KitDefinition*> UnownedKits(const app::ProfileData& profile) {
    std::vector<const KitDefinition*> kits = KitCatalog::All();
    std::erase_if(kits, [&](const KitDefinition* kit) {
        return KitCatalog::Owns(profile, kit->Id) ||
               !(StoreCatalog::KitOffer(*kit) || DressingTiles::StarterPiece(*kit));
    });
    return kits;
}

/// The kits that are still to be won.
std::vector<const KitDefinition*> EarnedKits(const app::ProfileData& profile) {
    std::vector<const KitDefinition*> kits = KitCatalog::Equippable();
    std::erase_if(kits, [&](const KitDefinition* kit) {
        // What is left has no offer and is no starter piece, the reverse of the test in
        // UnownedKits, so no kit falls into both lists.
        return KitCatalog::Owns(profile, kit->Id) || StoreCatalog::Retired(*kit) || StoreCatalog::KitOffer(*kit) ||
               DressingTiles::StarterPiece(*kit);
    });
    return kits;
}

} // namespace

void DressingRoom::OnRebuild() {
    const bool isInClub = Shell.Session().Destination() == app::AppDestination::Club;
    if (!isInClub) _kits = _shoes = Chip::Mine;
    if (!isInClub || Shell.Fitting.Open != Fitting::Tab::Court) _keepsBarRoom = false;
    // Has to come after the line that drops the bar's room: EndWeeklyTry sets that flag again, so
    // the room is kept when the week runs out with the court's tab open.
    if (!Shell.Fitting.WeeklyBall.empty() && _triedWeek != StorePurchases::ThisWeek()) EndWeeklyTry();
}

void DressingRoom::TakeOff() {
    // A fresh Fitting takes along just the open tab, so a field added to Fitting is emptied here
    // as well.
    Fitting bare;
    bare.Open = Shell.Fitting.Open;
    Shell.Fitting = bare;
}

void DressingRoom::EndWeeklyTry() {
    TakeOff();
    _keepsBarRoom = true;
}

void DressingRoom::NoteBought(const std::string& tile) {
    // It now stands among what the club owns, further up.
    if (!tile.empty()) _focus = tile;
    // Copied before TakeOff empties it. While Missing still counts a part, the ball's id goes back
    // in, which keeps the week's bar up; kit and look stay off. With no such try-on running, an
    // empty id is put back.
    const std::string ball = Shell.Fitting.WeeklyBall;
    TakeOff();
    if (Shell.Of<StorePurchases>().ThisWeeksLook().Missing(*Shell.Profile()) > 0) Shell.Fitting.WeeklyBall = ball;
}

void DressingRoom::OpenTab(Fitting::Tab tab) {
    Shell.Fitting.Open = tab;
    TakeOff();
    _focus.clear();
    _looksAtBall = _keepsBarRoom = false;
}

void DressingRoom::NoteLookTouched(const std::string& tile, bool isBall) {
    if (!Shell.Fitting.WeeklyBall.empty()) EndWeeklyTry();
    _focus = tile;
    _looksAtBall = isBall;
}

// ---- Kits and shoes

void DressingRoom::ClubDressing(Element& panel, Element& space, bool shoes) {
    panel.AddClass("club-dressing-panel");
    PreviewLabel(space);
    // Once the last such kit is won its chip is gone, so the choice falls back before the chips
    // are built; otherwise no chip would be selected and the kits' list would be empty.
    if (_kits == Chip::Earned && EarnedKits(*Shell.Profile()).empty()) _kits = Chip::Mine;
    DressingChips(panel, shoes);
    auto& list = panel.Add<ScrollView>(shoes ? "#club-shoes.scroll.kit-list" : "#club-kits.scroll.kit-list");
    Element& grid = AppVisuals::Row(list.Content(), "kit-grid");
    Shell.Of<StoreArtwork>().Fill(list, [&] { shoes ? FillShoes(grid) : FillKits(grid); });
    KeepOneRow(list, grid, 0.0f);
    ScrollToFocus(list);
}

void DressingRoom::FillKits(Element& grid) {
    const auto profile = Shell.Profile();
    std::vector<const KitDefinition*> kits;
    const auto add = [&](const std::vector<const KitDefinition*>& more) {
        for (const KitDefinition* kit : more)
            if (std::ranges::find(kits, kit) == kits.end()) kits.push_back(kit);
    };
    // Mine lists the owned kits, All puts the unowned and the earned ones behind them, and Earned
    // lists the last alone. A kit already in the list keeps its first place.
    if (_kits != Chip::Earned) add(OwnedKits(*profile));
    if (_kits == Chip::All) add(UnownedKits(*profile));
    if (_kits != Chip::Mine) add(EarnedKits(*profile));
    for (const KitDefinition* kit : kits) Shell.Of<DressingTiles>().KitCard(grid, *kit);
}

void DressingRoom::FillShoes(Element& grid) {
    const auto profile = Shell.Profile();
    const std::string& tried = Shell.Fitting.Kit;
    const KitDefinition& wearing = KitCatalog::Resolve(tried.empty() ? profile->EquippedKitId : tried);
    // Two passes put the owned shoes first, both in catalogue order. With A sold, B owned and C
    // sold, All gives B, A, C and Mine gives B. An unowned shoe that is not sold is left out of
    // both.
    for (const bool isOwned : {true, false})
        for (const ShoeDefinition* shoe : ShoeCatalog::All()) {
            if (ShoeCatalog::Owns(*profile, shoe->Id) != isOwned) continue;
            const bool isSold = StoreCatalog::ShoeOffer(*shoe) || DressingTiles::StarterPiece(*shoe);
            if (isOwned || (_shoes == Chip::All && isSold)) Shell.Of<DressingTiles>().ShoeCard(grid, *shoe, wearing);
        }
}

void DressingRoom::DressingChips(Element& panel, bool shoes) {
    auto& rail = panel.Add<ScrollView>(shoes ? "#club-shoe-chips.club-chips" : "#club-kit-chips.club-chips",
                                       engine::menu::Axis::Horizontal);
    // A reference to the member, so the handler below changes the filter that the next build
    // reads.
    Chip& chosen = shoes ? _shoes : _kits;
    for (const Chip chip : {Chip::Mine, Chip::All, Chip::Earned}) {
        if (chip == Chip::Earned && (shoes || EarnedKits(*Shell.Profile()).empty())) continue;
        const std::string name(base::NameOf(chip));
        const std::string text = Loc::T("club.chip." + name);
        Button& key = Ui.Button(rail.Content(), "#club-chip-" + name + ".club-chip", {}, [this, &panel, &chosen, chip] {
            chosen = chip;
            // Looked up at the tap, for ClubDressing adds the list after the chips.
            panel.Find<ScrollView>(".kit-list")->SetOffset(0.0f);
            TakeOff();
            _focus.clear();
            Shell.Render();
        });
        key.SetTooltip(text).SetClass("selected", chip == chosen);
        key.Add<Label>(".club-chip-face", text).SetPickable(false);
        // Mine stands first and is in view anyway; a later chip is brought into view once the rail
        // has sizes to scroll by.
        if (chip == chosen && chip != Chip::Mine) rail.After(UntilLaidOut, [&rail, &key] { rail.ScrollTo(key); });
    }
}

// ---- Courts and balls

void DressingRoom::ClubCourt(Element& panel, Element& space) {
    panel.AddClass("club-dressing-panel");
    PreviewLabel(space);
    auto& list = panel.Add<ScrollView>("#club-court.scroll.kit-list");
    Element* courts = nullptr;
    for (const auto& [slot, name] :
         {std::pair{app::LookSlot::Court, "court"}, std::pair{app::LookSlot::Ball, "ball"}}) {
        AppVisuals::Text(list.Content(), Loc::T(std::string("look.heading.") + name), false).AddClass("choice-group");
        Element& grid = AppVisuals::Row(list.Content(), "kit-grid").SetName(std::string("look-grid-") + name);
        // The first grid, the courts, sets the least height of the list; the balls below it can be
        // reached by scrolling.
        if (!courts) courts = &grid;
        for (const app::LookDefinition* look : app::ClubLooks::OfSlot(slot))
            Shell.Of<DressingTiles>().LookCard(grid, *look);
    }
    const bool isTryingWeek = !Shell.Fitting.WeeklyBall.empty();
    if (isTryingWeek) WeeklyTryBar(panel);
    // While the bar is up, KeepOneRow measures it as part of the panel, so the spare 66 is added
    // only after the bar has gone and the two never add up.
    KeepOneRow(list, *courts, _keepsBarRoom && !isTryingWeek ? WeeklyBarRoom : 0.0f);
    ScrollToFocus(list);
}

void DressingRoom::WeeklyTryBar(Element& panel) {
    const auto profile = Shell.Profile();
    const WeeklyLook look = Shell.Of<StorePurchases>().ThisWeeksLook();
    Element& bar = AppVisuals::Row(panel, "kit-preview-bar").AddClass("weekly-try-bar").SetName("kit-preview-bar");
    Element& words = bar.Add(".kit-bar-words").SetPickable(false);
    AppVisuals::Text(words, Loc::T("store.featured.title"), true).AddClass("weekly-try-eyebrow");
    const std::string parts = Loc::F("store.weekly.parts", StorePrices::SetLabel(look.Set()),
                                     DressingTiles::LookName(look.Court()), DressingTiles::LookName(look.Ball()));
    AppVisuals::FitOneLine(AppVisuals::Text(words, parts, true), LargestParts, SmallestParts)
        .AddClass("weekly-try-parts");
    const std::string_view refusal = look.Refusal(*profile);
    // Three outcomes: Owned shows a tag and no button, an empty refusal means the look can be
    // bought, and anything else gives the button that cannot pay.
    if (refusal == app::StoreService::Owned) {
        AppVisuals::Text(bar, Loc::T("store.owned-tag"), true).AddClass("owned-tag");
        return;
    }
    const bool canPay = refusal.empty();
    Button& key =
        Shell.Of<StorePrices>().PriceButton(bar, canPay ? "kit-preview-buy" : "kit-preview-gems",
                                            {.Amount = look.Price(*profile), .InGems = true, .CanPay = canPay},
                                            "weekly:" + std::string(base::NameOf(look.Set())), [this, look] {
                                                TakeOff();
                                                Shell.Of<StorePurchases>().BuyThisWeeksLook(look);
                                            });
    key.AddClass("full-look")
        .Insert(0, engine::menu::Make<Label>(".full-look-words", Loc::T("store.weekly.get")))
        .SetPickable(false);
}

// ---- Pieces of both

void DressingRoom::PreviewLabel(Element& space) const {
    const Fitting& tried = Shell.Fitting;
    const bool isTrying =
        tried.Open == Fitting::Tab::Court ? !tried.Look.empty() : !tried.Kit.empty() || !tried.Shoe.empty();
    if (!isTrying) return;
    Element& label = AppVisuals::Row(space, "club-preview-label").SetName("kit-preview-ribbon").SetPickable(false);
    label.Add<AppArt>({}, "eye", DressingTiles::TryingInk);
    AppVisuals::Text(label, Loc::T("club.previewing"), true).AddClass("club-preview-words");
}

void DressingRoom::KeepOneRow(ScrollView& list, Element& grid, float extra) {
    // Runs at the grid's layouts and takes its first tile as the measure. The handler's own
    // variable holds the last height set; without that comparison a new height could bring on the
    // next layout with no end.
    grid.On(EventKind::Geometry, [&list, &grid, extra, kept = 0.0f]() mutable {
        if (grid.Children().empty()) return;
        const Element& tile = *grid.Children().front();
        if (tile.Box().Height <= 0.0f) return;
        const Style& style = tile.Resolved();
        // Down to the end of the first row: a grid at 30 with a tile of 140, margins of 4 and 6
        // and no extra needs 180.
        const float height =
            grid.Box().Y + tile.Box().Height + style.MarginTop.Value + style.MarginBottom.Value + extra;
        if (std::abs(height - kept) <= 0.5f) return;
        list.Set(&Style::MinHeight, kept = height);
        // The panel keeps the room too, so that the scene above it gives way.
        Element& panel = *list.Parent();
        // What stands under the list, such as the week's bar; with the list as last child it is 0.
        // A list at 50 that needs 180 above a bar of 66 makes the panel at least 296.
        const float below = panel.Children().back()->Box().YMax() - list.Box().YMax();
        panel.Set(&Style::MinHeight, list.Box().Y + height + below);
    });
}

void DressingRoom::ScrollToFocus(ScrollView& list) {
    // Two builds in a row are common: only the list that lasts takes the name.
    if (_focus.empty()) return;
    list.After(UntilLaidOut, [this, &list] {
        // Taking the name empties it, found or not, so later builds do not scroll again.
        if (const Element* tile = list.FindNamed(std::exchange(_focus, {}))) list.ScrollTo(*tile, RoomAroundTile);
    });
}

// ---- For the store

void DressingRoom::OpenFitting(KitSet set) {
    const std::string kit =
        set == KitSet::Halloween ? StoreCatalog::StarterKitIds().front() : SetPieces(set).FirstKit();
    const bool isOwned = KitCatalog::Owns(*Shell.Profile(), kit);
    // Comes first, since OpenTab empties the fitting and the focus that are filled below.
    OpenTab(Fitting::Tab::Kits);
    _kits = isOwned ? Chip::Mine : Chip::All;
    if (!isOwned && !kit.empty()) {
        Shell.Fitting.Kit = kit;
        // Has to equal Piece::TileName of the kit's tile, or the scroll finds nothing.
        _focus = "kit-" + kit;
    }
    EnterClub();
}

void DressingRoom::OpenWeeklyTry() {
    const auto profile = Shell.Profile();
    const WeeklyLook look = Shell.Of<StorePurchases>().ThisWeeksLook();
    const std::string kit = SetPieces(look.Set()).FirstKit();
    OpenTab(Fitting::Tab::Court);
    _focus = "look-" + look.Court().Id;
    if (!KitCatalog::Owns(*profile, kit)) Shell.Fitting.Kit = kit;
    // Look holds one id, so the court goes here and the ball into WeeklyBall, which also marks the
    // try-on as the week's.
    Shell.Fitting.Look = look.Court().Id;
    Shell.Fitting.WeeklyBall = look.Ball().Id;
    _triedWeek = look.Week();
    EnterClub();
}

// Both openers call this last, when tab, focus and fitting are set.
void DressingRoom::EnterClub() {
    // A page or sheet that is open closes with the way there.
    if (Shell.Session().Destination() == app::AppDestination::Club) return Shell.OpenOverlay({});
    Shell.GoTo(app::AppDestination::Club);
}

} // namespace presentation
