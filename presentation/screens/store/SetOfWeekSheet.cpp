/*
 * Shows the kits and shoes of one set, each with its own price and whether the player owns it, and
 * sells the set as a whole. Build takes the set from the id, adds a row for each piece, then ends
 * with either an owned mark or a buy button and a link to try the set on. Drawing is left to
 * StoreArtwork, rows and prices to StoreLooks, and the purchase to StorePurchases.
 */
#include "presentation/screens/store/SetOfWeekSheet.h"

#include "app/economy/StoreService.h"
#include "base/EnumNames.h"
#include "presentation/screens/club/DressingRoom.h"
#include "presentation/screens/store/StoreArtwork.h"
#include "presentation/screens/store/StoreLooks.h"
#include "presentation/screens/store/StorePrices.h"
#include "presentation/screens/store/StorePurchases.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

using app::StoreCatalog;
using app::StoreService;

void SetOfWeekSheet::Build(const std::string& id) {
    const std::optional<app::KitSet> set = base::FromName<app::KitSet>(id);
    // The id must name a set, and the store must have an offer for it; failing either, the overlay
    // is cleared and no sheet is built.
    if (!set || !StoreCatalog::Offer(*set)) return Shell.Navigation.Overlay.clear();
    const auto profile = Shell.Profile();
    auto& looks = Shell.Of<StoreLooks>();
    auto& artwork = Shell.Of<StoreArtwork>();
    Element& sheet = Ui.Sheet("store-week-set-sheet", Loc::T("store.week.set")).AddClass("store-sheet");

    const SetPieces pieces(*set);
    AppVisuals::Text(sheet, StorePrices::SetLabel(*set), true).AddClass("store-weekly-title");
    AppVisuals::Text(sheet, StoreLooks::Contents(pieces.Kits.size(), pieces.Shoes.size()), false)
        .AddClass("store-sheet-note");
    // Pieces the player already owns are listed too, marked as owned, so the rows agree with the
    // counts in the note above.
    for (const app::KitDefinition* kit : pieces.Kits)
        artwork.AddKit(looks.AddRow(sheet, {.Name = "store-week-set-kit-" + kit->Id,
                                            .Title = kit->DisplayName,
                                            .Detail = {},
                                            .IsOwned = app::KitCatalog::Owns(*profile, kit->Id),
                                            .Price = StoreCatalog::KitPrice}),
                       {}, *kit);
    // Shoes are drawn together with a kit chosen for this profile, so they need the profile where
    // the kits do not.
    for (const app::ShoeDefinition* shoe : pieces.Shoes)
        artwork.AddShoe(looks.AddRow(sheet, {.Name = "store-week-set-shoe-" + shoe->Id,
                                             .Title = Loc::F("shell.kit.shoes", shoe->DisplayName),
                                             .Detail = {},
                                             .IsOwned = app::ShoeCatalog::Owns(*profile, shoe->Id),
                                             .Price = StoreCatalog::ShoePrice}),
                        {}, *shoe, pieces.WornWith(*profile));

    // An owned set ends here, with neither the buy button nor the link to try it on.
    if (StoreService::SetRefusal(*profile, *set) == StoreService::Owned)
        return StoreLooks::AddOwned(AppVisuals::Row(sheet, "store-weekly-buy-row"));
    looks.AddBuy(sheet, "store-week-set-get", StoreLooks::PriceOf(*profile, *set), "set:" + id,
                 Loc::T("club.bundle.unlock"),
                 [this, set = *set] { Shell.Of<StorePurchases>().BuySet(set, SetPieces(set).FirstKit()); });
    Ui.TextLink(sheet, "#store-week-set-try", Loc::T("store.weekly.try"),
                [this, set = *set] { Shell.Of<DressingRoom>().OpenFitting(set); });
}

} // namespace presentation
