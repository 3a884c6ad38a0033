/*
 * Tells what the next level of a card costs and carries out the upgrade. UpgradePurchase and
 * ChampionRequirements fill a sheet's footer from the card's stack and the profile's gold, and
 * both end in the same key from UpgradeButton. That key pays when everything is there, leads to
 * the sheet for missing gold when gold is the only thing lacking, and is disabled otherwise.
 * UpgradeCard saves the change, tells CardSheet to celebrate, and then has the card shown again.
 */
#include "presentation/screens/club/CardUpgrade.h"

#include <algorithm>

#include "app/profile/rewards/ProgressionService.h"
#include "base/Numbers.h"
#include "presentation/screens/club/CardSheet.h"
#include "presentation/screens/store/StoreScreen.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::CardCatalog;
using app::CardDefinition;
using app::CardStackData;
using engine::menu::Percent;
using engine::menu::Style;

namespace {

// A need below 1 counts as met, which also keeps the division away from zero. 3 of 12 gives 25
// percent, and 15 of 12 stays at 100.
engine::menu::Length ShareOf(std::int32_t have, std::int32_t need) {
    return Percent(need < 1 ? 100.0f : 100.0f * base::Clamp01(static_cast<float>(have) / static_cast<float>(need)));
}

} // namespace

// Zero is the answer for a card not found, at its top, held by the level cap or short of copies.
// The balance is not looked at, so a price above 0 says only that nothing but gold can still stand
// in the way. The null check must stay first, since the later ones read the stack.
std::int32_t CardUpgrade::UpgradeGold(const app::ProfileData& profile, const CardDefinition& card) {
    const CardStackData* const stack = CardCatalog::FindStack(profile, card.Id);
    if (!stack || stack->Level < 1 || CardCatalog::AtTop(profile, card, stack->Level) ||
        stack->Level >= CardCatalog::LevelCap(profile, card) ||
        stack->Copies < CardCatalog::CopiesForLevel(card, stack->Level + 1))
        return 0;
    return CardCatalog::GoldForLevel(card, stack->Level + 1);
}

bool CardUpgrade::GoldIsAllItLacks(const app::ProfileData& profile, const CardDefinition& card) {
    const std::int32_t price = UpgradeGold(profile, card);
    // The first half rules out the 0 that means another obstacle. With a price of 500, a balance
    // of 300 gives true and one of 500 gives false.
    return price >= 1 && profile.Credits < price;
}

void CardUpgrade::UpgradePurchase(Element& footer, const CardDefinition& card, const CardStackData* stack) {
    const auto profile = Shell.Profile();
    const auto status = [&](std::string_view text) {
        AppVisuals::Text(footer, text, false).AddClass("upgrade-status");
    };
    // Both early exits leave a single line in the footer and no key. Past them there is a stack
    // with a level of at least 1 and a level above it to ask the costs of.
    if (!stack || stack->Level < 1) return status(Loc::F("bag.card.find-in", CardCatalog::FoundIn(card)));
    const std::int32_t level = stack->Level;
    if (CardCatalog::AtTop(*profile, card, level)) return status(Loc::T("upgrade.max-reached"));

    const std::int32_t need = CardCatalog::CopiesForLevel(card, level + 1);
    const std::int32_t price = CardCatalog::GoldForLevel(card, level + 1);
    // Goes below zero when there are more copies than needed, so it is tested with >= 1 and not
    // against zero.
    const std::int32_t gold = profile->Credits, missing = need - stack->Copies;
    const bool isCapped = level >= CardCatalog::LevelCap(*profile, card);
    // Only the first obstacle is named: the cap, then copies, then gold. With 7 of 10 copies and
    // too little gold, the line asks for 3 copies and says nothing of coins.
    const std::string blocked = isCapped       ? CardCatalog::NextCapStep(*profile)
                                : missing >= 1 ? Loc::P("upgrade.collect", missing, missing)
                                : gold < price ? Loc::F("upgrade.need-coins", Loc::Amount(price - gold))
                                               : std::string();

    Element& copies = AppVisuals::Row(footer, "upgrade-requirement");
    AppVisuals::Text(copies, Loc::T("upgrade.copies"), false);
    AppVisuals::Text(copies, Loc::F(missing >= 1 ? "upgrade.copies-of" : "upgrade.copies-ready", stack->Copies, need),
                     false)
        .AddClass("upgrade-requirement-value");
    footer.Add(".upgrade-copies-track").Add(".upgrade-copies-fill").Set(&Style::Width, ShareOf(stack->Copies, need));
    Element& cost = AppVisuals::Row(footer, "upgrade-requirement").AddClass("upgrade-cost-row");
    AppVisuals::Text(cost, Loc::T("upgrade.cost"), false);
    Element& coins = AppVisuals::Row(cost, "upgrade-price");
    coins.Add<AppArt>({}, "coin", AppVisuals::Gold);
    AppVisuals::Text(coins, Loc::F("upgrade.coins", Loc::Amount(price)), false).SetName("upgrade-cost");

    // Worked out from the conditions themselves and not from the text above, which is there only
    // to be shown.
    const bool isReady = !isCapped && missing < 1 && gold >= price;
    if (!blocked.empty()) AppVisuals::Text(footer, blocked, false).AddClass("upgrade-blocked");
    UpgradeButton(footer, card, level, isReady);
    // A ready upgrade shows the balance before and after: 900 gold and a price of 400 give 900 and
    // 500. Otherwise only the present balance is shown, as the difference could be negative.
    AppVisuals::Text(footer,
                     isReady ? Loc::F("upgrade.after", Loc::Amount(gold), Loc::Amount(gold - price))
                             : Loc::F("card.balance", Loc::Amount(gold)),
                     false)
        .AddClass("upgrade-balance");
    // Under the cap the line above names the cap's next step, so the way to the bags is left out
    // even when copies are missing too.
    if (missing >= 1 && !isCapped) BagsLink(footer);
}

// Shows copies and gold as two separate rows, so that both gaps are seen at once, where
// UpgradePurchase names only the first. Neither the top nor the cap is looked at here: the caller
// passes a stack that has a next level.
void CardUpgrade::ChampionRequirements(Element& footer, const CardDefinition& card, const CardStackData& stack) {
    const std::int32_t need = CardCatalog::CopiesForLevel(card, stack.Level + 1);
    const std::int32_t price = CardCatalog::GoldForLevel(card, stack.Level + 1);
    const std::int32_t gold = Shell.Profile()->Credits;
    const bool lacksCopies = stack.Copies < need, lacksGold = gold < price;
    AppVisuals::Text(footer, Loc::T("upgrade.requirements"), false).AddClass("requirement-heading");
    Requirement(footer, "requirement-copies", {{}, Loc::T("upgrade.player-copies"), stack.Copies, need});
    Requirement(footer, "requirement-coins", {"coin", Loc::T("upgrade.coins-label"), gold, price});
    UpgradeButton(footer, card, stack.Level, !lacksCopies && !lacksGold);
    AppVisuals::Text(footer,
                     lacksCopies && lacksGold ? Loc::T("upgrade.collect-both")
                     : lacksCopies            ? Loc::T("upgrade.collect-copies")
                     : lacksGold              ? Loc::T("upgrade.collect-coins")
                                              : Loc::F("upgrade.after", Loc::Amount(gold), Loc::Amount(gold - price)),
                     false)
        .AddClass("requirement-hint");
    if (lacksCopies) BagsLink(footer);
}

void CardUpgrade::Requirement(Element& footer, std::string_view name, const Need& need) {
    // Held at 0 when there is more than enough: with 12 of 10 the row still shows 12, the bar is
    // full and no line about missing ones follows.
    const std::int32_t missing = std::max(0, need.Amount - need.Have);
    Element& row = AppVisuals::Row(footer, "requirement-row").SetName(name);
    if (!need.Art.empty()) row.Add<AppArt>({}, need.Art);
    AppVisuals::Text(row, need.Name, false).AddClass("requirement-name");
    Element& value = AppVisuals::Row(row, "requirement-value");
    AppVisuals::Text(value, Loc::Amount(need.Have), true)
        .AddClass(missing > 0 ? "requirement-have-short" : "requirement-have");
    AppVisuals::Text(value, " / " + Loc::Amount(need.Amount), false).AddClass("requirement-need");
    // The symbol's name also picks the look of the bar, so renaming the coin picture means
    // changing this comparison too.
    footer.Add(".requirement-track")
        .Add(".requirement-fill")
        .SetClass("coins", need.Art == "coin")
        .Set(&Style::Width, ShareOf(need.Have, need.Amount));
    if (missing > 0)
        AppVisuals::Text(footer, Loc::F("upgrade.more-needed", Loc::Amount(missing)), false)
            .AddClass("requirement-missing");
}

// Missing gold turns the key into a way to get it: with a price of 800 and a balance of 500 it
// offers 300 and stays enabled, although `isReady` is false. It is disabled only when something
// other than gold is lacking.
void CardUpgrade::UpgradeButton(Element& footer, const CardDefinition& card, std::int32_t level, bool isReady) {
    const auto profile = Shell.Profile();
    const bool isGoldShort = GoldIsAllItLacks(*profile, card);
    const std::string text =
        isGoldShort ? Loc::F("upgrade.get-gold", Loc::Amount(UpgradeGold(*profile, card) - profile->Credits))
                    : Loc::F("upgrade.to-level", level + 1);
    // The choice between the two ways is made when the footer is built, so a changed balance takes
    // effect with the next build. The id is copied, as the handler outlives this call.
    Ui.Primary(footer, "#upgrade-card", text,
               [this, isGoldShort, id = card.Id] {
                   isGoldShort ? Shell.OpenSheet("Short", "upgrade:" + id) : UpgradeCard(id);
               })
        .SetEnabled(isReady || isGoldShort)
        .SetClass("upgrade-short", isGoldShort);
}

void CardUpgrade::BagsLink(Element& footer) {
    Ui.Primary(footer, "#upgrade-bags-link.upgrade-bags-link", Loc::T("upgrade.bags-link"),
               [this] { Shell.Of<StoreScreen>().OpenStoreAt("store-bags"); });
}

void CardUpgrade::UpgradeCard(const std::string& id) {
    // The change runs on the profile that Save hands in, and the card is looked up there by its
    // id, so nothing from the footer's earlier reading is used to pay.
    Shell.Save([id](app::ProfileData& profile) { return app::ProgressionService().TryUpgradeCard(profile, id); },
               "card.cannot-upgrade",
               [this, id] {
                   // Has to come before the sheet is rendered or opened below, because that build
                   // reads the id to decide on the pop.
                   Shell.Of<CardSheet>().Celebrate(id);
                   Ui.PlaySound("upgrade", 0.5f);
                   Shell.Services().Track(ApplicationEvent::CardUpgraded, CardCatalog::Level(*Shell.Profile(), id));
                   // Bought on the way from another sheet, the new level is shown too.
                   Shell.Navigation.HasSheet("Card") ? Shell.Render() : Shell.OpenSheet("Card", id);
               });
}

} // namespace presentation
