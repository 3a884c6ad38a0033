/*
 * Shows what a bag holds, the chance of each card, and a button that buys it for gems. Build reads
 * the bag type and an optional trophy from the id, lays out the sheet and begins the calculation
 * of the odds. If the result is there at once, ShowOdds lists it; otherwise Calculate works on it
 * in short timed steps with the buy button disabled. The odds belong to the profile as it was at
 * the start, so a newer publication of the profile stops the work and calls for a fresh build.
 */
#include "presentation/screens/store/OddsSheet.h"

#include <charconv>
#include <chrono>
#include <cmath>

#include "app/catalogues/ClubSquad.h"
#include "app/economy/BagRules.h"
#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "engine/menu/ScrollView.h"
#include "presentation/screens/bags/BagArt.h"
#include "presentation/screens/store/StoreArtwork.h"
#include "presentation/screens/store/StorePrices.h"
#include "presentation/screens/store/StorePurchases.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"

namespace presentation {

using app::BagOdds;
using app::StoreCatalog;

namespace {

constexpr std::string_view TrophyContext = "trophy-";
/// Milliseconds.
constexpr double BetweenSteps = 16.0;
// A step ends at whichever limit comes first, the number of samples or the time. If one sample
// took 0.1 ms, the 4 ms would be used up after about 40 of the 64.
constexpr int SamplesAStep = 64;
constexpr std::chrono::milliseconds StepTime{4};

/// Rounded, these would read 100 and 0.
constexpr float Sure = 0.995f, Rare = 0.005f;
constexpr float LargestName = 14.0f, SmallestName = 11.0f;

/// Null when the context names none.
const app::TrophyOffer* TrophyOf(std::string_view context) {
    if (!context.starts_with(TrophyContext)) return nullptr;
    const std::string_view digits = context.substr(TrophyContext.size());
    // It starts one past the last valid index, so a failed read, which leaves it untouched, cannot
    // pass for a league.
    std::size_t league = StoreCatalog::TrophyOffers().size();
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), league);
    // All characters must be digits of the number: "trophy-1" is read, while "trophy-1x" and a
    // bare "trophy-" give null.
    const bool isRead = error == std::errc() && end == digits.data() + digits.size();
    return isRead && league < StoreCatalog::TrophyOffers().size() ? &StoreCatalog::TrophyOffers()[league] : nullptr;
}

// The two ends are caught before rounding: 0.997 reads as 100 percent and 0.003 as under one,
// while 0.126 becomes 13.
std::string ChanceText(float chance) {
    if (chance >= Sure) return Loc::F("store.odds.percent", 100);
    if (chance < Rare) return Loc::T("store.odds.under-one");
    return Loc::F("store.odds.percent", static_cast<int>(std::nearbyint(chance * 100.0f)));
}

} // namespace

void OddsSheet::Build(const std::string& id) {
    // "King:trophy-0" splits into the type "King" and the context "trophy-0". Without a colon the
    // whole id is the type, and the bag is sold on its ordinary terms.
    const std::size_t colon = id.find(':');
    const auto type = base::FromName<app::BagType>(id.substr(0, colon));
    const app::BagOffer* const offer = type ? StoreCatalog::FindBagOffer(*type) : nullptr;
    // An unknown type, or one the store does not sell, closes the sheet by clearing the overlay
    // before anything is built.
    if (!offer) return Shell.Navigation.Overlay.clear();
    const auto profile = Shell.Profile();

    Element& sheet = Ui.Sheet("store-odds-sheet", app::BagRules::DisplayName(*type));
    sheet.AddMarks(".store-sheet.store-screen");
    Element& top = AppVisuals::Row(sheet, "store-odds-top");
    Shell.Of<StoreArtwork>().Add(top, {}, BagArt::Closed(*type));
    AppVisuals::Text(top, Loc::T("store.odds.opens-at-once"), false).AddClass("store-sheet-note");
    AddStats(sheet, BagOdds::ContentsFor(*profile, *type));
    AppVisuals::Text(sheet, Loc::T("store.odds.title"), true).AddClass("store-sheet-eyebrow");
    Element& list = sheet.Add<engine::menu::ScrollView>("#store-odds-list.store-odds-list")
                        .Content()
                        .Add("#store-bag-odds.bag-odds");
    Button& buy = AddBuy(sheet, *offer, colon == std::string::npos ? nullptr : TrophyOf(id.substr(colon + 1)));

    BagOdds::Calculation calculation = BagOdds::Begin(*profile, *type);
    // The result can be ready straight away; the list is then filled at once and the button never
    // has to be disabled.
    if (calculation.Result()) return ShowOdds(list, *calculation.Result());
    AppVisuals::Text(list, Loc::T("store.odds.calculating"), false).SetName("store-odds-loading");
    // Buying waits until the odds are on screen. Calculate enables the button again in the step
    // that shows them.
    buy.SetEnabled(false);
    Calculate(sheet, list, buy, std::move(calculation));
}

void OddsSheet::AddStats(Element& sheet, const BagOdds::Contents& contents) {
    Element& stats = AppVisuals::Row(sheet, "store-odds-stats");
    const auto add = [&](std::string_view art, const std::string& amount, const std::string& what) {
        Element& stat = stats.Add(".store-odds-stat");
        Element& line = AppVisuals::Row(stat, "store-odds-stat-line");
        if (!art.empty()) line.Add<AppArt>({}, art);
        AppVisuals::Text(line, amount, true);
        AppVisuals::Text(stat, what, false);
    };
    add("coin", contents.Gold.Text(), Loc::T("store.odds.gold"));
    // A complete collection leaves only the gold to state. Otherwise the copies follow, and the
    // number of cards is added only when there is more than one stack.
    if (contents.Complete) return;
    add("upgrade", contents.Copies.Text(), Loc::P("store.odds.copies", contents.Copies.Least));
    if (contents.Stacks > 1) add({}, Loc::Amount(contents.Stacks), Loc::T("store.odds.cards"));
}

OddsSheet::Button& OddsSheet::AddBuy(Element& sheet, const app::BagOffer& offer, const app::TrophyOffer* trophy) {
    const auto profile = Shell.Profile();
    Element& row = AppVisuals::Row(sheet, "store-sheet-buy");
    if (trophy) {
        Element& gold = AppVisuals::Row(row, "store-offer-item");
        AppVisuals::Text(gold, "+", true);
        gold.Add<AppArt>({}, "coin");
        AppVisuals::Text(gold, Loc::Amount(trophy->Gold), true);
    }
    // A trophy sets its own price in gems and adds the gold shown in front of the button;
    // otherwise the bag's offer works out the price for this profile.
    const int gems = trophy ? trophy->Gems : offer.GemsFor(*profile);
    const std::string shortKey =
        trophy ? "trophy:" + std::to_string(trophy->League) : "bag:" + std::string(base::NameOf(offer.Type));
    return Shell.Of<StorePrices>().PriceButton(
        row, "store-odds-buy", {.Amount = gems, .InGems = true, .CanPay = profile->Gems >= gems}, shortKey,
        [this, type = offer.Type, league = trophy ? trophy->League : -1] {
            auto& purchases = Shell.Of<StorePurchases>();
            league < 0 ? purchases.BuyBag(type) : purchases.BuyTrophyOffer(league);
        },
        StorePrices::Size::Sheet);
}

void OddsSheet::Calculate(Element& sheet, Element& list, Button& buy, BagOdds::Calculation calculation) {
    // The repeating step and its end condition both need the same calculation after this method
    // has returned, so they share ownership of it.
    const auto running = std::make_shared<BagOdds::Calculation>(std::move(calculation));
    // Remembered at the start so that each step can tell whether the profile was published again
    // since.
    const std::int32_t publication = Shell.Session().Repository()->Publications();
    sheet
        .Every(BetweenSteps,
               [this, &list, &buy, running, publication] {
                   // Not every save builds the screen anew, and these would be the odds of another club.
                   if (Shell.Session().Repository()->Publications() != publication) {
                       // While the frame is in use the rebuild is put off. The steps keep
                       // returning here without sampling until it is free, and the old odds are
                       // never shown.
                       if (!Shell.Frame().IsInUse()) Shell.Render();
                       return;
                   }
                   const auto end = std::chrono::steady_clock::now() + StepTime;
                   // The clock is read after each sample, not before, so even a slow one moves the
                   // calculation forward by at least one per step.
                   for (int i = 0; i < SamplesAStep && !running->Result(); ++i) {
                       running->Advance(1);
                       if (std::chrono::steady_clock::now() >= end) break;
                   }
                   if (!running->Result()) return;
                   // Removes the loading text, which sits in the same list the odds go into.
                   list.Clear();
                   ShowOdds(list, *running->Result());
                   buy.SetEnabled(true);
               })
        .Until([running] { return running->Result() != nullptr; });
}

void OddsSheet::ShowOdds(Element& list, const BagOdds::Odds& odds) {
    if (odds.Complete()) AppVisuals::Text(list, Loc::T("store.odds.complete"), false).AddClass("store-sheet-note");
    const auto profile = Shell.Profile();
    for (const auto& [card, chance] : odds.Cards) {
        Element& line = AppVisuals::Row(list, "store-odds-line");
        Element& art = line.Add(".store-odds-art");
        if (card->Kind == app::CardKind::Player)
            Ui.FaceBackground(art, card->AthleteIndex);
        else
            art.Add<AppArt>({}, ShellBlocks::CardSymbol(*card));
        AppVisuals::FitOneLine(AppVisuals::Text(line, app::ClubSquad::CardName(*profile, *card), false), LargestName,
                               SmallestName)
            .AddClass("store-odds-name");
        // The bar uses the exact chance, held between 0 and 1, while the text is rounded: at 0.126
        // it is 12.6 percent wide beside a 13. The "sure" style starts at the same limit as the
        // text's 100.
        AppVisuals::Row(line, "store-odds-track")
            .Add(".store-odds-fill")
            .SetClass("sure", chance >= Sure)
            .Set(&Style::Width, engine::menu::Percent(100.0f * base::Clamp01(chance)));
        AppVisuals::Text(line, ChanceText(chance), true).AddClass("bag-odds-chance");
    }
}

} // namespace presentation
