/*
 * Builds the store's bag tiles and the offer for a won league. Both read the current profile for
 * prices and odds, take pictures from StoreArtwork, and give StorePrices a button with a key and a
 * buy action. The keys have the form that ShortSheet splits at the colon, so the two must change
 * together.
 */
#include "presentation/screens/store/StoreBags.h"

#include "app/economy/BagOdds.h"
#include "app/economy/BagRules.h"
#include "app/economy/StoreService.h"
#include "app/economy/StoreShelf.h"
#include "app/profile/career/CareerCatalog.h"
#include "base/EnumNames.h"
#include "presentation/screens/bags/BagArt.h"
#include "presentation/screens/store/StoreArtwork.h"
#include "presentation/screens/store/StorePrices.h"
#include "presentation/screens/store/StorePurchases.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/StorePaint.h"

namespace presentation {

using app::BagOdds;
using app::BagType;
using app::StoreCatalog;
using app::StoreShelf;

namespace {

// The lower limit for shrinking the word beside the number of copies.
constexpr float SmallestWord = 8.0f;

} // namespace

void StoreBags::AddInfo(Element& tile, std::string_view marks, const std::string& odds) {
    // The odds text is handed on as the id of the "Odds" sheet: a bag's type name, or a longer
    // form for the trophy offer. The dot is not pickable, so that a press on it reaches the
    // button.
    Button& info = Ui.Button(tile, marks, {}, [this, odds] { Shell.OpenSheet("Odds", odds); });
    info.AddClass("store-info").Add<Label>(".store-info-dot", "i").SetPickable(false);
}

void StoreBags::StoreTrophyOffer(Element& section) {
    const auto profile = Shell.Profile();
    const app::TrophyOffer* const offer = app::StoreService::OpenTrophyOffer(*profile);
    // Without an open offer nothing is added, so the section shows no empty tile.
    if (!offer) return;
    auto& artwork = Shell.Of<StoreArtwork>();
    const std::string league = std::to_string(offer->League);

    Element& tile = AppVisuals::Row(section, "store-offer").AddMarks("#store-trophy-offer.store-trophy");
    StorePrices::ValueTag(tile, StoreShelf::TimesValue(StoreShelf::TrophyOfferValue(*offer)));
    artwork.Add(tile, {}, "trophy");
    Element& words = tile.Add(".store-offer-words");
    AppVisuals::Text(words, Loc::Upper(Loc::F("offer.champions", app::CareerCatalog::LeagueName(offer->League))), true)
        .AddClass("store-offer-eyebrow");
    AppVisuals::Text(words, Loc::T("offer.champion-bundle"), true).AddClass("store-offer-title");
    Element& contents = AppVisuals::Row(words, "store-offer-contents");
    const auto addItem = [&](const std::string& art, const std::string& text) {
        Element& item = AppVisuals::Row(contents, "store-offer-item");
        artwork.Add(item, {}, art);
        AppVisuals::Text(item, text, true);
    };
    addItem(BagArt::Closed(BagType::King), app::BagRules::DisplayName(BagType::King));
    addItem("coin", Loc::Amount(offer->Gold));
    // For league 2 this gives "King:trophy-2", which tells these odds apart from those of an
    // ordinary King bag.
    AddInfo(tile, "#store-trophy-odds.store-offer-info", "King:trophy-" + league);
    // ShortSheet reads the number after "trophy:" as an index into the trophy offers, so the
    // league must be its offer's place in that list.
    Shell.Of<StorePrices>().PriceButton(
        tile, "store-buy-trophy", {.Amount = offer->Gems, .InGems = true, .CanPay = profile->Gems >= offer->Gems},
        "trophy:" + league, [this, won = offer->League] { Shell.Of<StorePurchases>().BuyTrophyOffer(won); });
}

void StoreBags::Build(Element& section) {
    StorePrices::StoreHead(section, Loc::T("store.bags.title"));
    Element& row = AppVisuals::Row(section, "store-bag-row");
    const auto profile = Shell.Profile();
    auto& artwork = Shell.Of<StoreArtwork>();
    // The first offer is the yardstick for the value tags, so the list must not be empty and its
    // order matters.
    const app::BagOffer& smallest = StoreCatalog::BagOffers().front();
    const int smallestWorth = BagOdds::ContentsFor(*profile, smallest.Type).Worth();

    for (const app::BagOffer& offer : StoreCatalog::BagOffers()) {
        const std::string type(base::NameOf(offer.Type));
        const BagOdds::Contents contents = BagOdds::ContentsFor(*profile, offer.Type);
        const int price = offer.GemsFor(*profile);

        Element& tile = StorePaint::Blue(row.Add(".store-bag").SetName("store-bag-" + type));
        // Compares addresses, not contents, so the loop has to go by reference. The yardstick gets
        // no tag; the others are rated by worth and price against it, with this player's own
        // prices on both sides.
        if (&offer != &smallest)
            StorePrices::ValueTag(tile, StoreShelf::ValueTag(StoreShelf::ValuePercent(
                                            contents.Worth(), price, smallestWorth, smallest.GemsFor(*profile))));
        AddInfo(tile, "#store-bag-odds-" + type, type);
        artwork.Add(tile, {}, BagArt::Closed(offer.Type));
        AppVisuals::Text(tile, Loc::T("bag.short." + type), true).AddClass("store-bag-name");

        Element& gold = AppVisuals::Row(tile, "store-bag-line");
        artwork.Add(gold, {}, "coin");
        AppVisuals::Text(gold, contents.Gold.Text(), true);
        Element& cards = AppVisuals::Row(tile, "store-bag-line");
        artwork.Add(cards, {}, "upgrade");
        // When the bag's cards are complete, a note takes the place of the number of copies.
        if (contents.Complete) {
            AppVisuals::Text(cards, Loc::T("store.bag.cards-complete"), false).SetName("store-bag-complete-" + type);
        } else {
            AppVisuals::Text(cards, contents.Copies.Text(), true);
            // The least number of copies picks the singular or plural word, even where the text
            // beside it shows a range.
            AppVisuals::ShrinkToFit(AppVisuals::Text(cards, Loc::P("store.bag.copies", contents.Copies.Least), false),
                                    SmallestWord);
        }
        // The name after "bag:" is turned back into a type by ShortSheet, so it must be the enum's
        // own name and not the translated one.
        Shell.Of<StorePrices>().PriceButton(
            tile, "store-buy-bag-" + type, {.Amount = price, .InGems = true, .CanPay = profile->Gems >= price},
            "bag:" + type, [this, bag = offer.Type] { Shell.Of<StorePurchases>().BuyBag(bag); });
    }
}

} // namespace presentation
