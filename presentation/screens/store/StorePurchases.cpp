/*
 * Carries out the store's purchases inside a profile save and then shows the result. Bags and
 * trophy offers go through OpenBought, which ends in the reveal screen; most other goods go
 * through Buy, which ends in ShowBought, and BuyClubLook calls the save itself because it refuses
 * by returning false. The overlay is cleared before a save begins. Within a change the payment
 * comes first and putting the goods on second. The price helpers at the end give screens the text
 * for goods sold for real money.
 */
#include "presentation/screens/store/StorePurchases.h"

#include "app/economy/StoreService.h"
#include "app/profile/rewards/ProgressionService.h"
#include "base/EnumNames.h"
#include "base/Errors.h"
#include "engine/platform/Platform.h"
#include "presentation/screens/bags/BagRevealScreen.h"
#include "presentation/screens/club/DressingRoom.h"
#include "presentation/screens/store/SetPieces.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

using app::ProfileData;
using app::ProgressionService;
using app::StoreCatalog;
using app::StoreService;
using app::WeeklyLook;

namespace {

constexpr float PaidVolume = 0.5f;

// Results are ignored on purpose of the flow: a shoe that cannot be put on does not fail the
// purchase around it.
void WearShoesOf(ProfileData& profile, app::KitSet set) {
    for (const app::ShoeDefinition* shoe : app::ShoeCatalog::OfSet(set))
        ProgressionService().TryEquipShoe(profile, shoe->Id);
}

} // namespace

// ---- Bags

void StorePurchases::BuyBag(app::BagType type) {
    OpenBought([type](ProfileData& profile, std::int64_t now) { return StoreService().TryBuyBag(profile, type, now); },
               "purchase.not-enough-gems", {});
}

void StorePurchases::BuyTrophyOffer(int league) {
    OpenBought([league](ProfileData& profile,
                        std::int64_t now) { return StoreService().TryBuyTrophyOffer(profile, league, now); },
               "purchase.offer-unavailable", Loc::T("offer.champion-bundle"));
}

// The change captures by reference and must therefore run before this method returns. The success
// callback captures by value, and the bag is shared so that both sides see the same one.
void StorePurchases::OpenBought(Opening buy, std::string_view refusal, const std::string& bundle) {
    // Taken before the save, because the reveal is given this profile along with the opened bag.
    const auto before = Shell.Profile();
    const auto bag = std::make_shared<app::BagData>();
    Shell.Navigation.Overlay.clear();
    Shell.Save(
        [&](ProfileData& profile) {
            const auto opened = buy(profile, ApplicationShell::UtcNow());
            // Without a bag the change returns false and the save is refused with `refusal`.
            if (opened) *bag = *opened;
            return opened.has_value();
        },
        refusal, [this, before, bag, bundle] { Shell.Of<BagRevealScreen>().ShowOpened(*before, *bag, bundle); });
}

// ---- Things to wear, and cards

void StorePurchases::Buy(const std::string& tile, const std::function<void(ProfileData&)>& change) {
    Shell.Navigation.Overlay.clear();
    Shell.Save(ApplicationShell::Mutation(change), [this, tile] { ShowBought(tile); });
}

// The tile is noted before the render, so the dressing room already knows it when screens are
// built again.
void StorePurchases::ShowBought(const std::string& tile) {
    Shell.Of<DressingRoom>().NoteBought(tile);
    Ui.PlaySound("upgrade", PaidVolume);
    Shell.Render();
}

void StorePurchases::BuySet(app::KitSet set, const std::string& kit) {
    // The week is worked out once, so pinning, comparing and recording all use the same number
    // even around midnight.
    Buy({}, [&, week = ThisWeek()](ProfileData& profile) {
        WeeklyLook::Pin(profile, week);
        // Buying the week's set a second time ends here: nothing is charged or put on, and it does
        // not count as a failure.
        if (profile.WeeklySetBoughtWeek == week && profile.WeeklySetOfWeek == base::NameOf(set)) return;
        // Asked before the purchase, so the answer cannot depend on what the purchase changes in
        // the profile.
        const bool isWeeks = WeeklyLook::SetOfWeek(profile, week) == set;
        base::Require(StoreService().TryBuySet(profile, set), Loc::T("purchase.set-unavailable"));
        if (isWeeks) profile.WeeklySetBoughtWeek = week;
        if (!kit.empty())
            base::Require(ProgressionService().TryEquipKit(profile, kit), Loc::T("purchase.kit-not-owned"));
        WearShoesOf(profile, set);
    });
}

void StorePurchases::BuyKit(const std::string& kit) {
    Buy("kit-" + kit, [&](ProfileData& profile) {
        // Equipping is tried only after the purchase succeeded; a failure of either gives the same
        // message.
        base::Require(StoreService().TryBuyKit(profile, kit) && ProgressionService().TryEquipKit(profile, kit),
                      Loc::T("purchase.kit-unavailable"));
    });
}

void StorePurchases::BuyShoe(const std::string& shoe) {
    Buy("shoe-" + shoe, [&](ProfileData& profile) {
        base::Require(StoreService().TryBuyShoe(profile, shoe) && ProgressionService().TryEquipShoe(profile, shoe),
                      Loc::T("purchase.shoes-unavailable"));
    });
}

void StorePurchases::BuyClubLook(const std::string& look) {
    Shell.Navigation.Overlay.clear();
    Shell.Save(
        [&](ProfileData& profile) {
            // False from either step refuses the save with the message key below, where Buy would
            // need a failed Require.
            return StoreService().TryBuyLook(profile, look) && ProgressionService().TryEquipLook(profile, look);
        },
        "error.look-unavailable", [this, tile = "look-" + look] { ShowBought(tile); });
}

void StorePurchases::BuyThisWeeksLook(const WeeklyLook& shown) {
    // A sheet can stay open past its week. One built in week 10 and tapped in week 11, or one with
    // nothing left to buy, just renders again.
    if (shown.Week() != ThisWeek() || shown.Missing(*Shell.Profile()) == 0) return Shell.Render();
    Buy({}, [&](ProfileData& profile) {
        WeeklyLook::Pin(profile, shown.Week());
        StoreService store;
        // This must succeed. The equipping below ignores its results, so a piece that cannot be
        // worn does not fail the purchase.
        base::Require(shown.TryBuy(profile, store), Loc::T("purchase.set-unavailable"));
        ProgressionService progression;
        if (const std::string kit = SetPieces(shown.Set()).FirstKit(); !kit.empty())
            progression.TryEquipKit(profile, kit);
        WearShoesOf(profile, shown.Set());
        progression.TryEquipLook(profile, shown.Court().Id);
        progression.TryEquipLook(profile, shown.Ball().Id);
    });
}

void StorePurchases::BuyPick(int slot) {
    Buy({}, [slot](ProfileData& profile) {
        base::Require(StoreService().TryBuyShopOffer(profile, slot), Loc::T("purchase.offer-unavailable"));
    });
}

// ---- Prices

StorePurchases::MoneyPrice StorePurchases::PriceOf(std::string_view productId, std::string_view reference) const {
    // A price from the phone's store is live. Without one, a reference of "4.99" gives {"4.99",
    // false} in development and {"", false} elsewhere.
    const IApplicationServices& services = Shell.Services();
    std::string price = services.GemPurchasesAvailable() ? services.LocalizedPrice(productId) : std::string();
    if (!price.empty()) return {std::move(price), true};
    return {engine::Platform::Current().IsDevelopment ? std::string(reference) : std::string(), false};
}

StorePurchases::MoneyPrice StorePurchases::StarterPrice() const {
    return PriceOf(StoreCatalog::Starter().ProductId, StoreCatalog::Starter().ReferencePrice);
}

// Follows the local day at each call, so two calls can differ while a sheet stays open.
std::int32_t StorePurchases::ThisWeek() { return WeeklyLook::WeekOf(ApplicationShell::LocalDay()); }
WeeklyLook StorePurchases::ThisWeeksLook() const { return WeeklyLook::For(*Shell.Profile(), ThisWeek()); }

} // namespace presentation
