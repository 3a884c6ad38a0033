/*
 * Builds the sheet for this week's look: a row for the set with its kits and shoes, then rows for
 * the court and the ball. Ownership and prices are read from the profile while building. The sheet
 * ends either in an owned mark or in a buy button with a link for trying the look on; buying is
 * handed to StorePurchases.
 */
#include "presentation/screens/store/WeeklySheet.h"

#include "app/economy/StoreService.h"
#include "base/EnumNames.h"
#include "presentation/screens/club/DressingRoom.h"
#include "presentation/screens/club/DressingTiles.h"
#include "presentation/screens/store/StoreLooks.h"
#include "presentation/screens/store/StorePrices.h"
#include "presentation/screens/store/StorePurchases.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

using app::StoreService;

void WeeklySheet::Build(const std::string& /*id*/) {
    const auto profile = Shell.Profile();
    const app::WeeklyLook look = Shell.Of<StorePurchases>().ThisWeeksLook();
    auto& looks = Shell.Of<StoreLooks>();
    Element& sheet = Ui.Sheet("store-weekly-sheet", Loc::T("store.featured.title"));
    sheet.AddMarks(".store-sheet.store-screen");

    const SetPieces pieces(look.Set());
    // A partly owned set lists and prices what is still missing; a fully owned one lists its whole
    // contents instead.
    const app::MissingPieces missing = StoreService::Missing(*profile, look.Set());
    const bool isOwned = missing.Count() == 0;
    Element& art =
        looks.AddRow(sheet, {.Name = "store-weekly-set",
                             .Title = StorePrices::SetLabel(look.Set()),
                             .Detail = isOwned ? StoreLooks::Contents(pieces.Kits.size(), pieces.Shoes.size())
                                               : StoreLooks::Contents(missing.KitIds.size(), missing.ShoeIds.size()),
                             .IsOwned = isOwned,
                             .Price = StoreService::SetSinglesPrice(*profile, look.Set())});
    // The row's own art is hidden, and the single pieces are shown among its words in its place.
    art.SetShown(false).Parent()->AddClass("store-weekly-set-row");
    Element& parts = AppVisuals::Row(*art.Parent()->Find(".store-weekly-words"), "store-weekly-pieces");
    parts.SetPickable(false);
    for (const app::KitDefinition* kit : pieces.Kits) looks.AddKit(parts, "store-weekly-kit-", *kit);
    for (const app::ShoeDefinition* shoe : pieces.Shoes)
        looks.AddShoe(parts, "store-weekly-shoe-", *shoe, pieces.WornWith(*profile));

    // A part without a gem price is passed on with 0.
    const auto addLook = [&](const char* name, const app::LookDefinition& part, std::string_view detail) {
        DressingTiles::LookArt(looks.AddRow(sheet, {.Name = name,
                                                    .Title = DressingTiles::LookName(part),
                                                    .Detail = Loc::T(detail),
                                                    .IsOwned = app::ClubLooks::Owns(*profile, part),
                                                    .Price = part.GemPrice.value_or(0)}),
                               part);
    };
    addLook("store-weekly-court", look.Court(), "look.heading.court");
    addLook("store-weekly-ball", look.Ball(), "look.heading.ball");

    // With everything owned the sheet stops here, so neither the buy button nor the link to try it
    // on is added.
    if (look.Refusal(*profile) == StoreService::Owned)
        return StoreLooks::AddOwned(AppVisuals::Row(sheet, "store-weekly-buy-row"));
    // The look is copied into the handler, which runs after Build has returned. BuyThisWeeksLook
    // compares its week with the current one, so a sheet left open too long sells nothing. The
    // "weekly:" key tells the sheet for a short wallet what was wanted.
    looks.AddBuy(sheet, "store-weekly-buy", StoreLooks::PriceOf(*profile, look),
                 "weekly:" + std::string(base::NameOf(look.Set())), Loc::T("store.weekly.get"),
                 [this, look] { Shell.Of<StorePurchases>().BuyThisWeeksLook(look); });
    Ui.TextLink(sheet, "#store-weekly-try", Loc::T("store.weekly.try"),
                [this] { Shell.Of<DressingRoom>().OpenWeeklyTry(); });
}

} // namespace presentation
