/*
 * Turns a key such as "kit:harbor" into a title, a price, a currency and a buy action, and builds
 * a sheet around them. Build runs ShortItem, which picks a finder by the part before the colon;
 * the finder looks the thing up against the current profile and returns nothing when it is not to
 * be had. The price is then set against the gems or the gold: with a gap, the sheet lists ways to
 * earn and at most one pack for money, otherwise one buy button. No item is kept between builds,
 * so each build judges the profile afresh.
 */
#include "presentation/screens/store/ShortSheet.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "app/catalogues/ClubLooks.h"
#include "app/catalogues/ClubSquad.h"
#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/StoreService.h"
#include "app/economy/StoreShelf.h"
#include "app/profile/career/CareerCatalog.h"
#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "presentation/screens/club/CardUpgrade.h"
#include "presentation/screens/store/SetPieces.h"
#include "presentation/screens/store/StoreArtwork.h"
#include "presentation/screens/store/StorePacks.h"
#include "presentation/screens/store/StorePrices.h"
#include "presentation/screens/store/StorePurchases.h"
#include "presentation/screens/store/StoreScreen.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

using app::KitCatalog;
using app::KitSet;
using app::ShoeCatalog;
using app::StoreCatalog;
using app::StoreService;
using app::StoreShelf;

namespace {

// Fills the "times value" text beside the starter pack's title. It is a fixed figure, not worked
// out from the pack's contents, so a change to the pack does not move it.
constexpr int StarterValue = 3;

/// Nothing for a text that is no index below `count`.
std::optional<std::size_t> IndexOf(const std::string& text, std::size_t count) {
    // With a count of 3, "2" gives 2, while "3" is out of range. "2x" fails because reading stops
    // before the end of the text, and an empty text or "-1" fails with an error, as from_chars
    // takes no minus sign for an unsigned number.
    std::size_t index = count;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), index);
    const bool isRead = error == std::errc() && end == text.data() + text.size();
    return isRead && index < count ? std::optional(index) : std::nullopt;
}

} // namespace

// ---- What the player wanted

ShortSheet::Wanted ShortSheet::ShortItem(const std::string& key) {
    // A new kind of key needs a row here and a finder of the same signature. The finders are
    // members because their buy actions reach other screens through Shell.
    static constexpr std::pair<std::string_view, Wanted (ShortSheet::*)(const std::string&)> Kinds[] = {
        {"set", &ShortSheet::SetItem},       {"shoe", &ShortSheet::ShoeItem},       {"kit", &ShortSheet::KitItem},
        {"weekly", &ShortSheet::WeeklyItem}, {"look", &ShortSheet::LookItem},       {"bag", &ShortSheet::BagItem},
        {"trophy", &ShortSheet::TrophyItem}, {"upgrade", &ShortSheet::UpgradeItem}, {"pick", &ShortSheet::PickItem}};
    // Only the first colon splits the key: "kit:harbor" gives the kind "kit" and the rest
    // "harbor", and a further colon would stay in the rest.
    const std::size_t colon = key.find(':');
    if (colon == std::string::npos) return {};
    for (const auto& [kind, find] : Kinds)
        if (std::string_view(key).substr(0, colon) == kind) return (this->*find)(key.substr(colon + 1));
    // An unknown kind ends like a thing that is no longer sold: Build closes the sheet.
    return {};
}

ShortSheet::Wanted ShortSheet::SetItem(const std::string& name) {
    const auto profile = Shell.Profile();
    const auto set = base::FromName<KitSet>(name);
    // The order matters: the set is dereferenced only after the name has been recognised.
    if (!set || !StoreCatalog::Offer(*set) || StoreService::SetRefusal(*profile, *set) == StoreService::Owned)
        return {};
    // Buys the set by way of the kit being tried on, if that kit belongs to it. Otherwise it takes
    // the set's first kit that is still sold, which is an empty id when there is none.
    const app::KitDefinition* const tried = KitCatalog::Find(Shell.Fitting.Kit);
    const std::string kit = tried && tried->Set == *set ? tried->Id : SetPieces(*set).FirstKit();
    return Item{Loc::F("store.set.title", StorePrices::SetLabel(*set)), StoreService::SetGemPrice(*profile, *set), true,
                [this, set, kit] { Shell.Of<StorePurchases>().BuySet(*set, kit); }};
}

ShortSheet::Wanted ShortSheet::ShoeItem(const std::string& id) {
    const app::ShoeDefinition* const shoe = ShoeCatalog::Find(id);
    // An unknown id leaves the price empty as well, so the single test of the price below also
    // guards the later use of the shoe.
    const auto price = shoe ? StoreCatalog::ShoeOffer(*shoe) : std::nullopt;
    if (!price || ShoeCatalog::Owns(*Shell.Profile(), id)) return {};
    return Item{Loc::F("store.short.shoes", shoe->DisplayName), *price, true,
                [this, id] { Shell.Of<StorePurchases>().BuyShoe(id); }};
}

ShortSheet::Wanted ShortSheet::KitItem(const std::string& id) {
    const app::KitDefinition* const kit = KitCatalog::Find(id);
    // As with shoes, an unknown kit has no price, so a price proves that the kit was found.
    const auto price = kit ? StoreCatalog::KitOffer(*kit) : std::nullopt;
    if (!price || KitCatalog::Owns(*Shell.Profile(), id)) return {};
    return Item{kit->DisplayName, *price, true, [this, id] { Shell.Of<StorePurchases>().BuyKit(id); }};
}

ShortSheet::Wanted ShortSheet::WeeklyItem(const std::string& set) {
    const auto profile = Shell.Profile();
    const app::WeeklyLook look = Shell.Of<StorePurchases>().ThisWeeksLook();
    // The key names a set, but only this week's look is considered: a key for another set gives
    // nothing, even if that set is sold elsewhere.
    if (base::NameOf(look.Set()) != set || look.Refusal(*profile) == StoreService::Owned) return {};
    // The look is captured by value, so the button buys the very look whose price was shown.
    return Item{Loc::F("store.set.title", StorePrices::SetLabel(look.Set())), look.Price(*profile), true,
                [this, look] { Shell.Of<StorePurchases>().BuyThisWeeksLook(look); }};
}

ShortSheet::Wanted ShortSheet::LookItem(const std::string& id) {
    const app::LookDefinition* const look = app::ClubLooks::Find(id);
    // A look without a gem price cannot be bought here, and the price is dereferenced only after
    // this test.
    if (!look || !look->GemPrice || app::ClubLooks::Owns(*Shell.Profile(), *look)) return {};
    return Item{Loc::T("look." + id), *look->GemPrice, true,
                [this, id] { Shell.Of<StorePurchases>().BuyClubLook(id); }};
}

ShortSheet::Wanted ShortSheet::BagItem(const std::string& name) {
    const auto type = base::FromName<app::BagType>(name);
    // The offer is found only for a recognised type, which is why the buy action may dereference
    // the type unchecked. Unlike kits or looks there is no test for ownership, as a bag can be
    // bought again.
    const app::BagOffer* const offer = type ? StoreCatalog::FindBagOffer(*type) : nullptr;
    if (!offer) return {};
    return Item{app::BagRules::DisplayName(*type), offer->GemsFor(*Shell.Profile()), true,
                [this, type] { Shell.Of<StorePurchases>().BuyBag(*type); }};
}

ShortSheet::Wanted ShortSheet::TrophyItem(const std::string& league) {
    // The number is bounded by the trophy offers but also indexes the chapter ids below, so both
    // lists must run in the same order and the chapters must not be fewer.
    const auto index = IndexOf(league, StoreCatalog::TrophyOffers().size());
    if (!index) return {};
    const auto profile = Shell.Profile();
    if (std::ranges::find(profile->TrophyOffersTaken, app::CareerCatalog::ChapterIds()[*index]) !=
        profile->TrophyOffersTaken.end())
        return {};
    return Item{Loc::T("offer.champion-bundle"), StoreCatalog::TrophyOffers()[*index].Gems, true,
                [this, index] { Shell.Of<StorePurchases>().BuyTrophyOffer(static_cast<int>(*index)); }};
}

ShortSheet::Wanted ShortSheet::UpgradeItem(const std::string& id) {
    const auto profile = Shell.Profile();
    const app::CardDefinition* const card = app::CardCatalog::Find(id);
    // An unknown card counts as 0 gold, and anything below 1 means that there is no upgrade to
    // sell.
    const int gold = card ? CardUpgrade::UpgradeGold(*profile, *card) : 0;
    if (gold < 1) return {};
    return Item{app::ClubSquad::CardName(*profile, *card), gold, false,
                [this, id] { Shell.Of<CardUpgrade>().UpgradeCard(id); }};
}

ShortSheet::Wanted ShortSheet::PickItem(const std::string& number) {
    const auto profile = Shell.Profile();
    // The key holds the place in the shop, not the card, so it names whatever card is in that slot
    // at the time of the build.
    const auto slot = IndexOf(number, profile->ShopOffers.size());
    if (!slot) return {};
    const app::ShopOfferData& offer = profile->ShopOffers[*slot];
    const app::CardDefinition* const card = app::CardCatalog::Find(offer.CardId);
    const int index = static_cast<int>(*slot);
    // A pick that is refused merely for want of gold still counts as sold; without the second test
    // the sheet would close in the very case that it is there to help with.
    const bool isSold = StoreService::ShopRefusalReasonOf(*profile, index) == app::ShopRefusalReason::None ||
                        StoreService::PickWantsOnlyGold(*profile, index);
    if (!card || !isSold) return {};
    return Item{app::ClubSquad::CardName(*profile, *card), offer.GoldPrice, false,
                [this, index] { Shell.Of<StorePurchases>().BuyPick(index); }};
}

// ---- The sheet

void ShortSheet::Build(const std::string& id) {
    const Wanted item = ShortItem(id);
    // This also covers a rebuild after the thing has been bought: the finder then returns nothing
    // and the overlay goes away.
    if (!item) return Shell.Navigation.Overlay.clear();
    const auto profile = Shell.Profile();
    // Zero or negative once the wallet is full enough. With a price of 500 and 320 in hand, 180
    // are missing; with 600 in hand it is -100, and every test below for less than 1 takes that as
    // ready.
    const int have = item->InGems ? profile->Gems : profile->Credits, missing = item->Price - have;

    std::function<void()> close;
    // The 8 is the length of "upgrade:". Closing then leads back to the sheet of that card; for
    // other kinds the close action stays empty.
    if (id.starts_with("upgrade:")) close = [this, card = id.substr(8)] { Shell.OpenSheet("Card", card); };
    const std::string title = missing < 1    ? Loc::T("store.short.ready")
                              : item->InGems ? Loc::P("store.short.gems-to-go", missing, missing)
                                             : Loc::F("store.short.gold-to-go", missing);
    Element& sheet = Ui.Sheet("store-short-sheet", title, std::move(close));
    sheet.AddMarks(".store-sheet.store-screen");
    AppVisuals::Text(sheet, Loc::F("store.short.progress", item->Title, Loc::Amount(have), Loc::Amount(item->Price)),
                     false)
        .AddClass("store-sheet-note");
    // A price below 1 would divide by zero or turn the share negative, so it counts as a full bar.
    // Otherwise 320 of 500 gives 0.64, a fill of 64 percent, and the clamp keeps a richer wallet
    // from overrunning the track.
    const float share =
        item->Price < 1 ? 1.0f : base::Clamp01(static_cast<float>(have) / static_cast<float>(item->Price));
    AppVisuals::Row(sheet, "store-short-track")
        .Add(".store-short-fill")
        .Set(&Style::Width, engine::menu::Percent(100.0f * share));
    // While something is missing there is no buy button at all, which is why the button further
    // down can state that the player can pay.
    if (missing >= 1) {
        AddRoutes(sheet, item->InGems);
        return AddTopUp(sheet, item->InGems, missing);
    }
    Shell.Of<StorePrices>().PriceButton(
        AppVisuals::Row(sheet, "store-sheet-buy"), "store-short-buy-item",
        {.Amount = item->Price, .InGems = item->InGems, .CanPay = true}, id,
        [this, buy = item->Buy] {
            // The overlay is cleared before buying, since clearing it afterwards would also remove
            // a sheet that the purchase itself had opened.
            Shell.Navigation.Overlay.clear();
            buy();
        },
        StorePrices::Size::Sheet);
}

ShortSheet::Element& ShortSheet::AddWords(Element& route) { return route.Add(".store-route-words"); }

// Lists the ways to earn one currency. Only the gift can be pressed; the others are plain rows
// that tell the player what to do.
void ShortSheet::AddRoutes(Element& sheet, bool inGems) {
    const auto profile = Shell.Profile();
    const bool isGiftReady = StoreService::CanClaimGift(*profile, ApplicationShell::LocalDay());
    AppVisuals::Text(sheet, Loc::T("store.short.earn"), true).AddClass("store-sheet-eyebrow");
    for (const StoreShelf::Route& way :
         inGems ? StoreShelf::GemRoutes(*profile, isGiftReady) : StoreShelf::GoldRoutes(*profile, isGiftReady)) {
        const bool isGift = way.Symbol == "gift";
        Element& route =
            isGift ? Ui.Button(sheet, "#open-daily-gift.store-route", {}, [this] { Shell.OpenSheet("DailyGift"); })
                   : AppVisuals::Row(sheet, "store-route");
        route.Add<AppArt>({}, way.Symbol);
        Element& words = AddWords(route);
        AppVisuals::Text(words, way.Title, true);
        // A gift that cannot be claimed now keeps its row and its button, with the claimed text
        // put before the note.
        const bool isTaken = isGift && !isGiftReady;
        AppVisuals::Text(words, isTaken ? Loc::T("gift.claimed") + " · " + way.Note : way.Note, false);
        Element& amount = AppVisuals::Row(route, "store-route-amount");
        AppVisuals::Text(amount, "+" + Loc::Amount(way.Amount), true);
        amount.Add<AppArt>({}, inGems ? "gem" : "coin");
        if (isGift) AppVisuals::Text(route, "›", true).AddClass("setting-chevron");
    }
}

void ShortSheet::AddTopUp(Element& sheet, bool inGems, int missing) {
    // The starter pack is tried first, and only for gems. The short circuit skips AddPack once the
    // starter is in, so there is never more than one offer; if neither has a price, the link is
    // left out too.
    const bool isOffered = (inGems && AddStarter(sheet, missing)) || AddPack(sheet, inGems, missing);
    if (!isOffered) return;
    Ui.TextLink(sheet, "#store-short-all", Loc::T("store.short.all-packs"), [this, inGems] {
        // The fitting is shared through Shell and outlives this sheet, so the kit and shoes being
        // tried are dropped before the store opens at its currency section.
        Shell.Fitting.Kit.clear();
        Shell.Fitting.Shoe.clear();
        Shell.Of<StoreScreen>().OpenStoreAt(inGems ? "store-currency" : "store-gold");
    });
}

// Adds the heading at once, so callers must settle that they have an offer before they call it.
ShortSheet::Element& ShortSheet::AddOffer(Element& sheet, std::string_view marks) {
    AppVisuals::Text(sheet, Loc::T("store.short.top-up"), true).AddClass("store-sheet-eyebrow");
    return AppVisuals::Row(sheet, "store-route").AddMarks(marks).AddClass("store-route-pack");
}

bool ShortSheet::AddStarter(Element& sheet, int missing) {
    const app::StarterPack& pack = StoreCatalog::Starter();
    const StorePurchases::MoneyPrice price = Shell.Of<StorePurchases>().StarterPrice();
    // The starter must close the whole gap by itself: a pack of 500 gems is passed over when 501
    // are missing. All tests come before AddOffer, as a later refusal would leave a heading behind
    // and AddPack would add a second one.
    if (Shell.Profile()->StarterPackBought || pack.Gems < missing || price.Text.empty()) return false;
    Element& route = AddOffer(sheet, "#store-short-starter");
    Shell.Of<StoreArtwork>().AddKit(route, {}, KitCatalog::Resolve(StoreCatalog::StarterKitIds().front()));
    Element& words = AddWords(route);
    AppVisuals::Text(words, Loc::T("store.starter.title") + " · " + Loc::F("price.value-times", StarterValue), true);
    AppVisuals::Text(words, Loc::F("store.short.starter-holds", Loc::Amount(pack.Gems), Loc::Amount(pack.Gold)), false);
    Shell.Of<StorePrices>().MoneyButton(route, "store-short-buy", price.Text, price.IsLive,
                                        [this, id = pack.ProductId] { Shell.Services().PurchaseGems(id); });
    return true;
}

bool ShortSheet::AddPack(Element& sheet, bool inGems, int missing) {
    struct Pack {
        std::string ProductId, Reference;
        int Amount;
        std::string_view Art;
    } pack;
    // The art goes by the pack's place in the list, not by its id, so reordering a list changes
    // the pictures. An id that is not listed gives the list's size.
    const auto placeOf = [](const auto& packs, const std::string& id) {
        return static_cast<std::size_t>(std::ranges::find(packs, id, [](const auto& each) { return each.ProductId; }) -
                                        packs.begin());
    };
    if (inGems) {
        const app::GemPack gems = StoreShelf::GemPackFor(missing);
        const std::vector<app::GemPack> listed = StoreCatalog::ListedGemPacks();
        pack = {gems.ProductId, gems.ReferencePrice, gems.Gems, StorePacks::GemsArt(placeOf(listed, gems.ProductId))};
    } else {
        const app::GoldPack gold = StoreShelf::GoldPackFor(missing);
        pack = {gold.ProductId, gold.ReferencePrice, gold.Gold,
                StorePacks::GoldArt(placeOf(StoreCatalog::GoldPacks(), gold.ProductId))};
    }
    // Without a price text nothing has been added yet, so AddTopUp can leave out the whole block.
    const StorePurchases::MoneyPrice price = Shell.Of<StorePurchases>().PriceOf(pack.ProductId, pack.Reference);
    if (price.Text.empty()) return false;
    Element& route = AddOffer(sheet, "#store-short-pack");
    route.Add<AppArt>({}, pack.Art);
    Element& words = AddWords(route);
    Element& amount = AppVisuals::Row(words, "store-pack-amount");
    amount.Add<AppArt>({}, inGems ? "gem" : "coin");
    AppVisuals::Text(amount, Loc::Amount(pack.Amount), true);
    // The chosen pack may be too small for the gap. With 900 missing, a pack of 1200 reports 300
    // left over, while one of 800 only says that it brings the player closer.
    AppVisuals::Text(words,
                     pack.Amount < missing ? Loc::T("store.short.closer")
                                           : Loc::F("store.short.left-over", Loc::Amount(pack.Amount - missing)),
                     false);
    Shell.Of<StorePrices>().MoneyButton(route, "store-short-buy", price.Text, price.IsLive,
                                        [this, id = pack.ProductId] { Shell.Services().PurchaseGems(id); });
    return true;
}

} // namespace presentation
