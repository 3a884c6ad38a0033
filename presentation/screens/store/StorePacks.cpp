/*
 * Draws the parts of the store that are paid for with real money: a row of gem packs, a row of
 * gold packs and the starter banner. StoreGems and StoreGold turn their catalogue entries into the
 * same Pack form and leave the drawing to AddPacks. StoreStarter works out once which designs the
 * club still lacks, and hands them to AddStarterItems before AddStarterPrice closes the banner.
 * Price texts come from StorePurchases, and the keys start the purchase through the application
 * services with a product id. When purchases are unavailable the offers are still drawn, with a
 * note added.
 */
#include "presentation/screens/store/StorePacks.h"

#include <algorithm>
#include <array>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/StoreCatalog.h"
#include "app/economy/StoreService.h"
#include "app/economy/StoreShelf.h"
#include "presentation/screens/club/DressingRoom.h"
#include "presentation/screens/store/StoreArtwork.h"
#include "presentation/screens/store/StoreLooks.h"
#include "presentation/screens/store/StorePrices.h"
#include "presentation/screens/store/StorePurchases.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/StorePaint.h"

namespace presentation {

using app::KitCatalog;
using app::ShoeCatalog;
using app::StoreCatalog;
using app::StoreShelf;

namespace {

// Printed in the banner as it stands and not worked out like the percentages in AddPacks, so it
// has to be kept in step with the starter pack by hand.
constexpr int StarterTimesValue = 3;
constexpr float SmallestLine = 8.0f;

} // namespace

std::string_view StorePacks::GemsArt(std::size_t index) {
    // The index is clamped, so the third pack and those after it share the last picture. The views
    // point to string literals and stay valid after the temporary array is gone.
    return std::array{"gems-few", "gems-heap", "gems-chest"}[std::min<std::size_t>(index, 2)];
}
std::string_view StorePacks::GoldArt(std::size_t index) {
    return std::array{"coins-stack", "coins-pile", "coins-sack"}[std::min<std::size_t>(index, 2)];
}

void StorePacks::StoreGems(Element& section) {
    std::vector<Pack> packs;
    // The size is read before the pack goes in, so it equals the new pack's index: 0 for the
    // first, 1 for the second.
    for (const app::GemPack& pack : StoreCatalog::ListedGemPacks())
        packs.push_back({pack.ProductId, pack.Gems, pack.ReferencePrice, GemsArt(packs.size())});
    AddPacks(section, "gems", "gem", packs);
}

void StorePacks::StoreGold(Element& section) {
    std::vector<Pack> packs;
    for (const app::GoldPack& pack : StoreCatalog::GoldPacks())
        packs.push_back({pack.ProductId, pack.Gold, pack.ReferencePrice, GoldArt(packs.size())});
    AddPacks(section, "gold", "coin", packs);
}

void StorePacks::AddPacks(Element& section, const std::string& kind, std::string_view currency,
                          const std::vector<Pack>& packs) {
    // The kind is part of the text key as well as of the element names, so a new kind needs a
    // "store.<kind>.title" text.
    Element& head = StorePrices::StoreHead(section, Loc::T("store." + kind + ".title"));
    if (!Shell.Services().GemPurchasesAvailable())
        AppVisuals::Text(head, Loc::T("store.cant-load"), false)
            .AddClass("store-head-tail")
            .SetName("store-" + kind + "-unavailable");
    Element& row = AppVisuals::Row(section, "store-pack-row");
    auto& artwork = Shell.Of<StoreArtwork>();
    // Value is compared by the catalogue's reference prices, not by the price texts on the keys,
    // so the tags don't depend on whether live prices have arrived.
    const auto dollars = [](const Pack& pack) { return StoreShelf::ReferenceDollars(pack.Reference); };
    for (const Pack& pack : packs) {
        Element& tile = StorePaint::Blue(row.Add(".store-pack").SetName("store-" + kind + "-" + pack.ProductId));
        // The first pack is the yardstick for the others and gets no tag itself. It is recognised
        // by its address, so the loop has to go by reference.
        if (&pack != &packs.front())
            StorePrices::ValueTag(tile, StoreShelf::ValueTag(StoreShelf::ValuePercent(
                                            pack.Amount, dollars(pack), packs.front().Amount, dollars(packs.front()))));
        artwork.Add(tile, {}, pack.Art);
        Element& amount = AppVisuals::Row(tile, "store-pack-amount");
        artwork.Add(amount, {}, currency);
        AppVisuals::Text(amount, Loc::Amount(pack.Amount), true);
        const StorePurchases::MoneyPrice price = Shell.Of<StorePurchases>().PriceOf(pack.ProductId, pack.Reference);
        // Gold goes through PurchaseGems as well; the product id alone tells what is bought. The
        // id is copied because the pack lives in a vector that is gone by the time of a click.
        Shell.Of<StorePrices>().MoneyButton(tile, "store-buy-" + kind + "-" + pack.ProductId, price.Text, price.IsLive,
                                            [this, id = pack.ProductId] { Shell.Services().PurchaseGems(id); });
    }
}

// ---- The starter pack

void StorePacks::StoreStarter(Element& section) {
    auto& artwork = Shell.Of<StoreArtwork>();
    Element& banner = section.Add("#store-starter.store-starter.store-banner");
    artwork.PaintGround(banner.Add(".store-banner-atmosphere").SetPickable(false), "store-halloween-backdrop");
    Element& top = AppVisuals::Row(banner, "store-banner-top");
    AppVisuals::Text(top, Loc::T("offer.once-only"), true).AddClass("store-banner-ribbon");
    AppVisuals::Text(top, Loc::F("price.value-times", StarterTimesValue), true).AddClass("store-banner-count");

    Element& showcase = banner.Add(".store-banner-showcase").SetPickable(false);
    // The showcase has all kits of the starter, owned or not, while the text and the thumbnails
    // below count just the missing pieces.
    for (const std::string& kit : StoreCatalog::StarterKitIds())
        artwork.AddKit(showcase, ".store-banner-featured-kit", KitCatalog::Resolve(kit));

    Element& copy = banner.Add(".store-banner-copy").SetPickable(false);
    AppVisuals::Text(copy, Loc::T("store.starter.title"), true).AddClass("store-banner-title");
    // Taken once for both the text and the thumbnails, so that the two agree on what the club
    // would get.
    const app::MissingPieces designs = app::StoreService::MissingOfStarter(*Shell.Profile());
    Label& what = AppVisuals::Text(copy, StoreLooks::Contents(designs.KitIds.size(), designs.ShoeIds.size()), false);
    what.AddMarks("#store-starter-designs.store-banner-what").Set(&Style::Width, engine::menu::Percent(100.0f));
    // The text may shrink to SmallestLine to stay within the width set above.
    AppVisuals::ShrinkToFit(what, SmallestLine);

    // Previewing opens the dressing room and buys nothing. The set here and the backdrop above are
    // fixed, whereas the kits come from the catalogue, so a starter with another set needs all of
    // them changed together.
    Ui.Button(banner, "#store-starter-preview.store-banner-preview", {}, [this] {
          Shell.Of<DressingRoom>().OpenFitting(app::KitSet::Halloween);
      }).SetTooltip(Loc::T("store.starter.preview"));
    AddStarterItems(banner, designs);
    AddStarterPrice(banner);
}

void StorePacks::AddStarterItems(Element& banner, const app::MissingPieces& designs) {
    auto& artwork = Shell.Of<StoreArtwork>();
    Element& items = AppVisuals::Row(banner, "store-banner-items");
    items.SetPickable(false);
    // Makes a new box per call, so one call stands for one thumbnail.
    const auto addThumb = [&]() -> Element& { return items.Add(".store-banner-thumb").SetPickable(false); };
    for (const std::string& kit : designs.KitIds) artwork.AddKit(addThumb(), {}, KitCatalog::Resolve(kit));
    // The shoes are shown with the kit that the club wears now, not with a kit from the pack.
    const app::KitDefinition& worn = KitCatalog::Resolve(Shell.Profile()->EquippedKitId);
    for (const std::string& shoe : designs.ShoeIds) artwork.AddShoe(addThumb(), {}, ShoeCatalog::Resolve(shoe), worn);
}

void StorePacks::AddStarterPrice(Element& banner) {
    const app::StarterPack& pack = StoreCatalog::Starter();
    Element& row = AppVisuals::Row(banner, "store-banner-buy-row");
    Element& chips = AppVisuals::Row(row, "store-banner-chips");
    const auto addChip = [&](std::string_view art, int amount) {
        Element& chip = AppVisuals::Row(chips, "store-banner-chip");
        Shell.Of<StoreArtwork>().Add(chip, {}, art);
        AppVisuals::Text(chip, "+" + Loc::Amount(amount), true);
    };
    addChip("gem", pack.Gems);
    addChip("coin", pack.Gold);
    const StorePurchases::MoneyPrice price = Shell.Of<StorePurchases>().StarterPrice();
    // The last argument asks for the featured gold face, which the ordinary packs don't have. As
    // there, the key is enabled only with a live price.
    Shell.Of<StorePrices>()
        .MoneyButton(
            row, "store-buy-starter", price.Text, price.IsLive,
            [this, id = pack.ProductId] { Shell.Services().PurchaseGems(id); }, true)
        .AddClass("store-banner-buy");
    if (!Shell.Services().GemPurchasesAvailable())
        AppVisuals::Text(banner, Loc::T("store.cant-load"), false)
            .AddMarks("#store-starter-unavailable.store-banner-tail");
}

} // namespace presentation
