/*
 * Draws the store section that sells the look of the week and a set of the week, and supplies the
 * piece rows, prices and buy keys that sheets are put together from. Build decides which posters
 * appear; a poster gets its picture from AddPoster, its thumbnails from WeekPieces and its figures
 * from PriceOf. Both PriceOf overloads boil their source down to a BundlePrice, so the saving and
 * the key work alike for a look and for a set. The class has no fields: ownership and prices are
 * read from the profile while the elements are built, and purchases go through StorePurchases.
 */
#include "presentation/screens/store/StoreLooks.h"

#include <algorithm>
#include <cctype>
#include <cmath>

#include "app/economy/StoreService.h"
#include "base/EnumNames.h"
#include "base/Text.h"
#include "presentation/screens/club/DressingRoom.h"
#include "presentation/screens/club/DressingTiles.h"
#include "presentation/screens/store/StoreArtwork.h"
#include "presentation/screens/store/StorePrices.h"
#include "presentation/screens/store/StorePurchases.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/StorePaint.h"

namespace presentation {

using app::KitSet;
using app::StoreService;
using app::WeeklyLook;

namespace {

constexpr std::size_t PiecesInARow = 4;

std::string SetName(KitSet set) { return std::string(base::NameOf(set)); }

} // namespace

void StoreLooks::Build(Element& section) {
    const auto profile = Shell.Profile();
    const WeeklyLook look = Shell.Of<StorePurchases>().ThisWeeksLook();
    const bool isBought = WeeklyLook::BoughtIn(*profile, look.Week());
    const std::optional<KitSet> setOfWeek = WeeklyLook::SetOfWeek(*profile, look.Week());
    // With the look bought and no set of the week there is nothing left to sell, so not even the
    // heading is added.
    if (isBought && !setOfWeek) return;

    Element& head = StorePrices::StoreHead(section, Loc::T("store.week.title"));
    // Once the look is bought, the fitting opens at the set of the week. That dereference relies
    // on the return above, which leaves no case of a bought look without a set.
    Ui.TextLink(head, "#store-all-looks.store-head-link", Loc::T("store.all-looks"),
                [this, set = isBought ? *setOfWeek : look.Set()] { Shell.Of<DressingRoom>().OpenFitting(set); });
    Element& row = AppVisuals::Row(section, "store-week-row").SetName("store-week-row");
    // The condition has to match the two ifs below, as "two" stands for both posters being in the
    // row.
    row.SetClass("two", !isBought && setOfWeek);
    if (!isBought) WeeklyPoster(row, look);
    if (setOfWeek) SetOfWeekPoster(row, *setOfWeek);
}

// ---- Posters

void StoreLooks::WeeklyPoster(Element& row, const WeeklyLook& look) {
    const auto profile = Shell.Profile();
    const std::string set = SetName(look.Set());
    // AddPoster returns the picture, not the tile. The pieces and the value tag go on the tile,
    // its parent, while the key or the owned mark goes on the picture.
    Element& art = AddPoster(row, "store-set-" + set, look.Set(), [this] { Shell.OpenSheet("Weekly"); });
    Element& tile = *art.Parent();

    Element& pieces = WeekPieces(tile, look.Set());
    // The court and the ball belong to the look and not to the kit set, so WeekPieces doesn't add
    // them and they follow its kits and shoes here.
    for (const app::LookDefinition* part : {&look.Court(), &look.Ball()}) {
        Element& piece = pieces.Add(".store-weekly-piece").SetName("store-weekly-" + part->Id);
        piece.SetPickable(false).SetClass("owned", app::ClubLooks::Owns(*profile, *part));
        DressingTiles::LookArt(piece, *part);
    }
    // Comes after the last piece, because the balancing spreads just the children that are there
    // when it runs.
    BalancePieceRows(pieces);

    // An owned look gets a mark in place of a key. Other refusals go on to the key, where CanPay
    // is false.
    if (look.Refusal(*profile) == StoreService::Owned) {
        tile.AddClass("owned");
        return AddOwned(art);
    }
    const BundlePrice price = PriceOf(*profile, look);
    if (price.Saving() > 0) StorePrices::ValueTag(tile, Loc::F("store.weekly.save", price.Saving()));
    // The key outlives this call, so the closure takes its own copy of the look instead of the
    // reference to Build's local.
    Shell.Of<StorePrices>().PriceButton(art, "store-set-buy-" + set,
                                        {.Amount = price.Gems, .InGems = true, .CanPay = price.CanPay}, "weekly:" + set,
                                        [this, look] { Shell.Of<StorePurchases>().BuyThisWeeksLook(look); });
}

void StoreLooks::SetOfWeekPoster(Element& row, KitSet set) {
    const std::string name = SetName(set);
    Element& art = AddPoster(row, "store-week-set-" + name, set, [this, name] { Shell.OpenSheet("WeekSet", name); });
    Element& tile = art.Parent()->AddClass("store-week-set");
    // A set has no court or ball of its own, so its pieces can be balanced at once.
    BalancePieceRows(WeekPieces(tile, set));
    const BundlePrice price = PriceOf(*Shell.Profile(), set);
    if (price.Saving() > 0) StorePrices::ValueTag(tile, Loc::F("store.weekly.save", price.Saving()));
    // The set's pieces are looked up again at the click to find the first kit for BuySet. The
    // "set:" prefix tells this purchase from "weekly:" when the Short sheet opens.
    Shell.Of<StorePrices>().PriceButton(
        art, "store-week-set-buy-" + name, {.Amount = price.Gems, .InGems = true, .CanPay = price.CanPay},
        "set:" + name, [this, set] { Shell.Of<StorePurchases>().BuySet(set, SetPieces(set).FirstKit()); });
}

StoreLooks::Element& StoreLooks::AddPoster(Element& row, const std::string& name, KitSet set,
                                           std::function<void()> open) {
    Element& tile = row.Add(".store-poster.store-featured").SetName(name);
    StorePaint::Blue(tile);
    // The price key lies inside the tile, so a click on it reaches this handler too. Without the
    // check, buying would also open the sheet.
    tile.On(EventKind::Click, [open = std::move(open)](engine::menu::Event& event) {
        if (!event.Target.FindAbove<Button>()) open();
    });
    Element& art = tile.Add(".store-poster-art");
    auto& artwork = Shell.Of<StoreArtwork>();
    // Until there is a painted one, the kits themselves are the picture.
    Element& kits = art.Add(".store-poster-kits").SetPickable(false);
    const SetPieces pieces(set);
    // At most two kits make up the picture, however many the set has.
    for (std::size_t i = 0; i < pieces.Kits.size() && i < 2; ++i) artwork.AddKit(kits, {}, *pieces.Kits[i]);
    const std::string hero = base::Lower(SetName(set));
    const bool isWomens = Shell.Profile()->WomensTeams;
    // A women's team asks for its own painting and passes the common one as second name:
    // "hero-w-retro92" and "hero-retro92" for a set called Retro92. Other clubs pass an empty
    // second name.
    artwork.PaintGround(art, (isWomens ? "hero-w-" : "hero-") + hero, isWomens ? "hero-" + hero : std::string());
    return art;
}

StoreLooks::Element& StoreLooks::WeekPieces(Element& tile, KitSet set) {
    Element& row = AppVisuals::Row(tile, "store-week-pieces").SetName("store-weekly-parts").SetPickable(false);
    const SetPieces pieces(set);
    for (const app::KitDefinition* kit : pieces.Kits) AddKit(row, "store-week-kit-", *kit);
    // The shoes are drawn together with one kit, chosen once for the profile, so that all pairs in
    // the row match.
    const app::KitDefinition& wornWith = pieces.WornWith(*Shell.Profile());
    for (const app::ShoeDefinition* shoe : pieces.Shoes) AddShoe(row, "store-week-shoe-", *shoe, wornWith);
    return row;
}

void StoreLooks::AddKit(Element& parent, const std::string& prefix, const app::KitDefinition& kit) {
    // The prefix keeps element names apart when the same kit is drawn in more than one place.
    Element& piece = parent.Add(".store-weekly-piece").SetName(prefix + kit.Id);
    piece.SetPickable(false).SetClass("owned", app::KitCatalog::Owns(*Shell.Profile(), kit.Id));
    Shell.Of<StoreArtwork>().AddKit(piece, {}, kit);
}

void StoreLooks::AddShoe(Element& parent, const std::string& prefix, const app::ShoeDefinition& shoe,
                         const app::KitDefinition& wornWith) {
    Element& piece = parent.Add(".store-weekly-piece").SetName(prefix + shoe.Id);
    piece.SetPickable(false).SetClass("owned", app::ShoeCatalog::Owns(*Shell.Profile(), shoe.Id));
    Shell.Of<StoreArtwork>().AddShoe(piece, {}, shoe, wornWith);
}

void StoreLooks::BalancePieceRows(Element& pieces) {
    // Works on a copy of the child list, because adding the lines below changes the list that
    // belongs to the pieces.
    std::vector<std::shared_ptr<Element>> all(pieces.Children().begin(), pieces.Children().end());
    if (all.size() <= PiecesInARow) return;
    pieces.AddClass("rows");
    // Rounds up: 4 pieces never get here, 5 to 8 need two rows, 9 need three.
    const std::size_t rows = (all.size() + PiecesInARow - 1) / PiecesInARow;
    auto next = all.begin();
    for (std::size_t row = 0; row < rows; ++row) {
        Element& line = AppVisuals::Row(pieces, "store-week-piece-row").SetPickable(false);
        const std::size_t left = static_cast<std::size_t>(all.end() - next), room = rows - row;
        // A row takes its share of what is left, rounded up, so the longer rows come first and
        // none exceeds PiecesInARow. Five pieces give 3 and 2; ten give 4, 3 and 3.
        for (std::size_t i = 0; i < (left + room - 1) / room; ++i) line.Add(*next++);
    }
}

// ---- Prices and rows of the sheets

int StoreLooks::BundlePrice::Saving() const {
    // Also keeps a Separately of 0 out of the division below, as long as Gems isn't negative.
    if (Gems >= Separately) return 0;
    // 750 gems against 1000 apart give 25. A saving below half a percent rounds to 0, and callers
    // then show no saving at all.
    return static_cast<int>(
        std::nearbyint(static_cast<float>(Separately - Gems) * 100.0f / static_cast<float>(Separately)));
}

StoreLooks::BundlePrice StoreLooks::PriceOf(const app::ProfileData& profile, const WeeklyLook& look) {
    // CanPay means that there is no refusal of whatever kind, so a false value doesn't have to
    // mean too few gems.
    return {look.Price(profile), look.FullPrice(profile), look.Refusal(profile).empty()};
}

StoreLooks::BundlePrice StoreLooks::PriceOf(const app::ProfileData& profile, KitSet set) {
    return {StoreService::SetGemPrice(profile, set), StoreService::SetSinglesPrice(profile, set),
            StoreService::SetRefusal(profile, set).empty()};
}

std::string StoreLooks::Contents(std::size_t kits, std::size_t pairs) {
    const std::string kitsText = Loc::P("shell.kits", static_cast<int>(kits), kits);
    const std::string pairsText = Loc::P("club.bundle.pairs", static_cast<int>(pairs), pairs);
    // A side that is zero is left out: 2 kits and 0 pairs give just the kits text. With both zero
    // the kits text is used, so the result still says something.
    if (kits == 0 || pairs == 0) return pairs == 0 ? kitsText : pairsText;
    return Loc::F("club.bundle.contents", kitsText, pairsText);
}

void StoreLooks::AddOwned(Element& parent) {
    AppVisuals::Text(parent, Loc::T("store.owned-tag"), false).AddClass("owned-tag").SetPickable(false);
}

// The returned picture box is empty and the caller fills it, for instance with AddKit or AddShoe.
StoreLooks::Element& StoreLooks::AddRow(Element& sheet, const PieceRow& row) {
    Element& line = AppVisuals::Row(sheet, "store-weekly-row").SetName(row.Name);
    Element& art = line.Add(".store-weekly-art").SetPickable(false);
    Element& words = line.Add(".store-weekly-words");
    AppVisuals::Text(words, row.Title, true).AddClass("store-weekly-title");
    if (!row.Detail.empty()) AppVisuals::Text(words, row.Detail, false).AddClass("store-sheet-note");
    // An owned piece shows the mark instead of a price, and row.Price isn't read.
    if (row.IsOwned) {
        AddOwned(line);
        return art;
    }
    Element& price = AppVisuals::Row(line, "store-weekly-price").SetPickable(false);
    Shell.Of<StoreArtwork>().Add(price, {}, "gem", AppVisuals::Teal);
    AppVisuals::Text(price, Loc::Amount(row.Price), true);
    return art;
}

void StoreLooks::AddBuy(Element& sheet, std::string_view name, const BundlePrice& price, const std::string& shortKey,
                        std::string_view words, std::function<void()> buy) {
    Element& row = AppVisuals::Row(sheet, "store-weekly-buy-row");
    if (price.Saving() > 0) {
        Element& saving = row.Add(".store-weekly-saving");
        // The strike-through is markup inside the text, so it needs SetRich to be drawn as such.
        AppVisuals::Text(saving, Loc::F("store.weekly.separately", "<s>" + Loc::Amount(price.Separately) + "</s>"),
                         false)
            .SetRich(true)
            .AddClass("store-weekly-apart");
        AppVisuals::Text(saving, Loc::F("store.weekly.save", price.Saving()), true).AddClass("store-weekly-save");
    }
    Button& key =
        Shell.Of<StorePrices>().PriceButton(row, name, {.Amount = price.Gems, .InGems = true, .CanPay = price.CanPay},
                                            shortKey, std::move(buy), StorePrices::Size::Sheet);
    // PriceButton has already put the amount and the gem into the key, so the words are inserted
    // at index 0 to stand before them.
    key.AddClass("full-look").Insert(0, engine::menu::Make<Label>(".full-look-words", words)).SetPickable(false);
}

} // namespace presentation
