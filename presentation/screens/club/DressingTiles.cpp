/*
 * Makes the tiles of kits, shoes, courts and balls and carries out what a tap on them does.
 * KitCard, ShoeCard and LookCard turn a catalogue entry into a Piece, and AddTile builds the tile
 * from it in the same way for all three. What differs between the kinds is held in Trade records
 * of member pointers, so one path for buying and one for wearing serve them all. A tap goes
 * through Touch, which tries on, takes off or wears; Shell.Fitting holds the try-on, and the next
 * build of the tiles reads it.
 */
#include "presentation/screens/club/DressingTiles.h"

#include <algorithm>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/StoreCatalog.h"
#include "app/economy/StoreService.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/rewards/ProgressionService.h"
#include "engine/menu/Image.h"
#include "presentation/screens/club/DressingRoom.h"
#include "presentation/screens/store/StoreArtwork.h"
#include "presentation/screens/store/StorePrices.h"
#include "presentation/screens/store/StorePurchases.h"
#include "presentation/screens/store/StoreScreen.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/venues/court/ClubLookArt.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::LookDefinition;
using app::ProfileData;
using app::ProgressionService;
using app::StoreCatalog;
using app::StoreService;

struct DressingTiles::Trade {
    /// Begins the tiles' names, and says to the shortfall sheet what is wanted.
    std::string_view Name;
    // These name members, not objects: applied to Shell.Fitting, Tried is its Kit, Shoe or Look by
    // kind, and the two methods are called on services made on the spot.
    std::string Fitting::*Tried;
    bool (StoreService::*Buy)(ProfileData&, const std::string&);
    bool (ProgressionService::*Wear)(ProfileData&, const std::string&);
    // Keys of what a refusal shows.
    std::string_view CannotBuy;
    std::string_view CannotWear;
};

// The record's address is its identity: AddLine and Touch compare it with that of Looks, and the
// handlers keep a reference to it. A Piece has to refer to one of these three records, never to a
// copy.
const DressingTiles::Trade DressingTiles::Kits{"kit",
                                               &Fitting::Kit,
                                               &StoreService::TryBuyKit,
                                               &ProgressionService::TryEquipKit,
                                               "purchase.kit-unavailable",
                                               "error.kit-not-owned"};
const DressingTiles::Trade DressingTiles::Shoes{"shoe",
                                                &Fitting::Shoe,
                                                &StoreService::TryBuyShoe,
                                                &ProgressionService::TryEquipShoe,
                                                "error.shoes-unavailable",
                                                "error.shoes-not-owned"};
const DressingTiles::Trade DressingTiles::Looks{"look",
                                                &Fitting::Look,
                                                &StoreService::TryBuyLook,
                                                &ProgressionService::TryEquipLook,
                                                "error.look-unavailable",
                                                "error.look-not-owned"};

namespace {

constexpr float SmallestTileName = 9.0f;

std::string GoalText(const app::LookGoal& goal) {
    switch (goal.Kind) {
        case app::LookGoalKind::Wins:
            return Loc::F("look.goal.wins", goal.Target);
        case app::LookGoalKind::SpikeKills:
            return Loc::F("look.goal.spike-kills", goal.Target);
        case app::LookGoalKind::BlockPoints:
            return Loc::F("look.goal.block-points", goal.Target);
        case app::LookGoalKind::Receptions:
            return Loc::F("look.goal.receptions", goal.Target);
        default:
            // The remaining goals are told by their league; Target does not appear in the text.
            return Loc::F("look.goal.title", app::CareerCatalog::LeagueName(goal.League));
    }
}

} // namespace

// DressingRoom writes the same names by hand for its focus, "kit-" or "look-" and the id, so a
// change here has to be made there too.
std::string DressingTiles::Piece::TileName() const { return std::string(Kind.Name) + "-" + Id; }

bool DressingTiles::StarterPiece(const app::KitDefinition& kit) {
    return std::ranges::find(StoreCatalog::StarterKitIds(), kit.Id) != StoreCatalog::StarterKitIds().end();
}
bool DressingTiles::StarterPiece(const app::ShoeDefinition& shoe) {
    return shoe.Set == app::KitSet::Halloween && shoe.Source == app::KitSource::Shop;
}

// ---- The three kinds

void DressingTiles::KitCard(Element& grid, const app::KitDefinition& kit) {
    const auto profile = Shell.Profile();
    AddTile(grid,
            {.Kind = Kits,
             .Id = kit.Id,
             .Name = kit.DisplayName,
             .IsOwned = app::KitCatalog::Owns(*profile, kit.Id),
             .IsWorn = profile->EquippedKitId == kit.Id,
             .IsTried = Shell.Fitting.Kit == kit.Id,
             .IsStarter = StarterPiece(kit),
             .Price = StoreCatalog::KitOffer(kit),
             .Hint = kit.UnlockHint()},
            [&](Element& tile) {
                Shell.Of<StoreArtwork>().AddKit(tile, ".kit-picture", kit).SetName("preview-" + kit.Id);
            });
}

void DressingTiles::ShoeCard(Element& grid, const app::ShoeDefinition& shoe, const app::KitDefinition& wearing) {
    const auto profile = Shell.Profile();
    // Worn is judged by the resolved id, not the stored one, so the mark follows the shoe that
    // ResolvePresentation picks. No Hint is given, so a shoe that is neither owned, a starter
    // piece nor priced gets no line.
    AddTile(
        grid,
        {.Kind = Shoes,
         .Id = shoe.Id,
         .Name = shoe.DisplayName,
         .IsOwned = app::ShoeCatalog::Owns(*profile, shoe.Id),
         .IsWorn = app::ShoeCatalog::ResolvePresentation(*profile, profile->EquippedShoeId) == shoe.Id,
         .IsTried = Shell.Fitting.Shoe == shoe.Id,
         .IsStarter = StarterPiece(shoe),
         .Price = StoreCatalog::ShoeOffer(shoe)},
        [&](Element& tile) {
            Shell.Of<StoreArtwork>().AddShoe(tile, ".kit-picture", shoe, wearing).SetName("shoe-preview-" + shoe.Id);
        })
        .AddClass("shoe-card");
}

void DressingTiles::LookCard(Element& grid, const LookDefinition& look) {
    const auto profile = Shell.Profile();
    const bool isOwned = app::ClubLooks::Owns(*profile, look);
    // Worn is told by address, so Equipped has to give the same object that this tile is built
    // from. During the week's try-on two tiles count as tried, the court through Look and the ball
    // through WeeklyBall.
    Button& tile = AddTile(grid,
                           {.Kind = Looks,
                            .Id = look.Id,
                            .Name = LookName(look),
                            .IsOwned = isOwned,
                            .IsWorn = &app::ClubLooks::Equipped(*profile, look.Slot) == &look,
                            .IsTried = Shell.Fitting.Look == look.Id || Shell.Fitting.WeeklyBall == look.Id,
                            .Price = look.GemPrice,
                            .Hint = look.Goal ? GoalText(*look.Goal) : std::string()},
                           [&](Element& place) { LookArt(place, look); });
    tile.AddClass("look-card");
    // The bar is for looks that are won by play: not owned, without a price, with a goal.
    if (isOwned || look.GemPrice || !look.Goal) return;
    // Progress of 3 towards 10 fills 30 percent. The 1 keeps a target of 0 from dividing by zero.
    const float share =
        static_cast<float>(look.Goal->Progress(*profile)) / static_cast<float>(std::max(1, look.Goal->Target));
    tile.Add(".look-progress")
        .SetName("look-progress-" + look.Id)
        .SetPickable(false)
        .Add(".look-progress-fill")
        .Set(&Style::Width, engine::menu::Percent(100.0f * share));
}

std::string DressingTiles::LookName(const LookDefinition& look) { return Loc::T("look." + look.Id); }

DressingTiles::Element& DressingTiles::LookArt(Element& parent, const LookDefinition& look) {
    return parent
        .Add<engine::menu::Image>(
            look.Court ? ".look-art-court" : ".look-art-ball",
            look.Court ? ClubLookArt::CourtTile(look.Id, *look.Court) : ClubLookArt::BallTile(look.Id, *look.Ball))
        .SetName("look-art-" + look.Id)
        .SetPickable(false);
}

// ---- What they share

engine::menu::Button& DressingTiles::AddTile(Element& grid, const Piece& piece,
                                             const std::function<void(Element&)>& addArt) {
    // The piece is copied into the handler, since the callers pass a temporary that is gone when
    // they return.
    Button& tile = Ui.Button(grid, ".kit-card", {}, [this, piece] { Touch(piece); });
    tile.SetName(piece.TileName());
    tile.SetClass("selected", piece.IsWorn).SetClass("locked", !piece.IsOwned).SetClass("previewing", piece.IsTried);
    addArt(tile);
    Label& name = AppVisuals::Text(tile, piece.Name, true);
    name.AddClass("kit-name");
    AppVisuals::ShrinkToFit(name, SmallestTileName);
    if (piece.IsTried) tile.Add(".club-bundle-eye").SetPickable(false).Add<AppArt>({}, "eye", TryingInk);
    AddLine(tile, piece);
    return tile;
}

void DressingTiles::AddLine(Element& tile, const Piece& piece) {
    const bool isLook = &piece.Kind == &Looks;
    // The order of these tests decides. The first asks the kind's own field and not IsTried: in
    // the week's try-on Look holds the court, so an unowned court with a price gets the buying
    // button, while the ball, tried through WeeklyBall, falls to the previewing tag.
    if (Shell.Fitting.*piece.Kind.Tried == piece.Id && !piece.IsOwned && piece.Price) return TileBuy(tile, piece);
    // Ahead of the worn and owned cases, so a look the club already has still says that it is
    // being shown.
    if (isLook && piece.IsTried) {
        AppVisuals::Text(tile, Loc::T("club.tile.previewing"), true).AddClass("previewing-tag");
    } else if (isLook && piece.IsWorn) {
        Element& tag = AppVisuals::Row(tile, "equipped-tag").SetPickable(false);
        tag.Add<AppArt>({}, "check", engine::Color{0.3f, 0.86f, 0.62f, 1.0f});
        AppVisuals::Text(tag, Loc::T("club.tile.equipped"), true);
    } else if (piece.IsWorn) {
        AppVisuals::Text(tile, Loc::T("shell.kit.wearing"), true).AddClass("wearing-tag");
    } else if (piece.IsOwned) {
        return;
    } else if (piece.IsStarter) {
        // Ahead of the price, so an untried starter piece points to its pack even if it has one.
        StarterLine(tile, piece.IsTried);
    } else if (piece.Price) {
        Element& price = AppVisuals::Row(tile, "kit-price").SetPickable(false);
        price.Add<AppArt>({}, "gem", AppVisuals::Teal);
        AppVisuals::Text(price, Loc::Amount(*piece.Price), true);
    } else if (!piece.Hint.empty()) {
        tile.AddClass("earned");
        LockLine(tile, piece.Hint);
    }
}

void DressingTiles::TileBuy(Element& tile, const Piece& piece) {
    // AddLine calls this with a price set, so it is read unchecked.
    const std::int32_t price = *piece.Price;
    // Fixed for this build: 50 gems pay a price of 50, 49 do not, and a new balance shows after
    // the next build.
    const bool canPay = Shell.Profile()->Gems >= price;
    Button& key = Ui.Button(tile, canPay ? "#kit-preview-buy.tile-buy" : "#kit-preview-gems.tile-buy", {},
                            [this, canPay, &kind = piece.Kind, id = piece.Id, own = piece.TileName()] {
                                if (!canPay) return Shell.OpenSheet("Short", std::string(kind.Name) + ":" + id);
                                Shell.Save(
                                    [&kind, id](ProfileData& profile) {
                                        StoreService store;
                                        ProgressionService wardrobe;
                                        // Wearing comes second because a refused purchase stops
                                        // the expression there; the result is true when both went
                                        // through. A refusal of either is told with CannotBuy.
                                        return (store.*kind.Buy)(profile, id) && (wardrobe.*kind.Wear)(profile, id);
                                    },
                                    kind.CannotBuy, [this, own] { Shell.Of<StorePurchases>().ShowBought(own); });
                            });
    Shell.Of<StorePrices>().PriceFace(key.Add(".tile-buy-face").SetPickable(false),
                                      {.Amount = price, .InGems = true, .CanPay = canPay});
}

void DressingTiles::StarterLine(Element& tile, bool isTried) {
    // Untried, the piece names its pack beside a lock; once tried on, it gets a button that leads
    // to the pack in the store.
    if (!isTried) {
        LockLine(tile, Loc::T("fitting.starter-pack")).AddClass("starter-lock");
        return;
    }
    Button& key = Ui.Button(tile, "#kit-preview-starter.tile-buy", {}, [this] { OpenStarterFromFitting(); });
    Element& face = AppVisuals::Row(key, "tile-buy-face").AddClass("tile-link-face").SetPickable(false);
    AppVisuals::Text(face, Loc::T("fitting.view-pack"), true).AddClass("price-amount");
}

DressingTiles::Element& DressingTiles::LockLine(Element& tile, std::string_view hint) {
    tile.Add<AppArt>(".kit-lock-mark", "lock", engine::Color::White.WithAlpha(0.7f));
    Element& row = AppVisuals::Row(tile, "kit-lock").SetPickable(false);
    AppVisuals::Text(row, hint, false).AddClass("kit-hint");
    return row;
}

void DressingTiles::OpenStarterFromFitting() {
    Shell.Fitting.Kit.clear();
    Shell.Fitting.Shoe.clear();
    Shell.Of<StoreScreen>().OpenStoreAt("store-starter");
}

// Pieces the club lacks are tried on, those it has are worn. With kit A tried, a tap on unowned B
// clears A and sets B; a second tap on B finds wasTried true and leaves the field empty. An owned
// piece that is not worn goes to Wear, and a tap on the worn one just ends a try-on.
void DressingTiles::Touch(const Piece& piece) {
    auto& room = Shell.Of<DressingRoom>();
    // Comes before wasTried is read: it ends the week's try-on and so empties Look. A tap on the
    // week's unowned court then tries that court on alone, where the old value would have counted
    // as a second tap.
    if (&piece.Kind == &Looks)
        room.NoteLookTouched(piece.TileName(), app::ClubLooks::Find(piece.Id)->Slot == app::LookSlot::Ball);
    else
        room.NoteTouched(piece.TileName());
    // One piece is tried on at a time; a second tap takes it off again.
    const bool wasTried = Shell.Fitting.*piece.Kind.Tried == piece.Id;
    room.TakeOff();
    if (!piece.IsOwned && !wasTried) Shell.Fitting.*piece.Kind.Tried = piece.Id;
    if (!piece.IsOwned || piece.IsWorn) return Shell.Render();
    Shell.Save(
        [&kind = piece.Kind, id = piece.Id](ProfileData& profile) {
            ProgressionService wardrobe;
            return (wardrobe.*kind.Wear)(profile, id);
        },
        piece.Kind.CannotWear);
}

} // namespace presentation
