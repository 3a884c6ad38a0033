/*
 * Draws today's card offers as a row of tiles that are themselves the buy keys, under a heading
 * with a clock. Build walks the profile's offers and passes on slot numbers, by which AddTile asks
 * StoreService for a refusal and StorePurchases for the purchase. The refusal and the card's
 * progress together settle a tile's look, its note and what a click does. The clock in the heading
 * runs on a timer, which also redraws the screen when the local day changes.
 */
#include "presentation/screens/store/StorePicks.h"

#include <algorithm>

#include "app/catalogues/ClubSquad.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/ShopRules.h"
#include "app/economy/StoreService.h"
#include "app/economy/StoreShelf.h"
#include "presentation/screens/bags/ClockTexts.h"
#include "presentation/screens/store/StoreArtwork.h"
#include "presentation/screens/store/StorePrices.h"
#include "presentation/screens/store/StorePurchases.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/StorePaint.h"

namespace presentation {

using app::CardCatalog;
using app::ShopRefusalReason;
using app::StoreService;
using app::StoreShelf;
using State = StoreShelf::PickState;

namespace {

constexpr float LargestPickName = 14.0f, SmallestPickName = 9.0f;
/// Milliseconds.
constexpr double ClockStep = 250.0;

std::string NoteOf(const app::ShopOfferData& offer, const StoreShelf::PickProgress& progress,
                   ShopRefusalReason refusal) {
    // The order counts: the reserve refusal comes before everything else, and a bought offer says
    // so instead of reporting the card's progress.
    if (refusal == ShopRefusalReason::UpgradeReserve) return Loc::T("store.pick.upgrade-first");
    if (offer.Purchased) return Loc::T("store.pick.bought");
    switch (progress.State) {
        case State::LevelUp:
            return Loc::F("store.pick.level-ready", progress.NextLevel);
        case State::NewCard:
            return Loc::T("store.pick.new-card");
        case State::Full:
            return Loc::T("store.pick.max-level");
        default:
            // Reports the count as it would be after buying: After 7 and Need 10 are passed on as
            // 7 and 10.
            return Loc::F("store.pick.copies", progress.After, progress.Need);
    }
}

/// Whether the store will have a card for the club on another day, as things are now.
bool BringsTomorrow(const app::ProfileData& profile) {
    return std::ranges::any_of(
        CardCatalog::All(), [&](const app::CardDefinition& card) { return app::ShopRules::Offerable(profile, card); });
}

void AddTrack(engine::menu::Element& tile, const StoreShelf::PickProgress& progress) {
    engine::menu::Element& track = AppVisuals::Row(tile, "store-pick-track");
    // Without a need there is nothing to measure, and the widths below would divide by zero. The
    // empty track is still added.
    if (progress.Need < 1) return;
    const auto addPart = [&](std::string_view marks, int copies) {
        track.Add(marks).Set(&engine::menu::Style::Width,
                             engine::menu::Percent(100.0f * static_cast<float>(std::max(0, copies)) /
                                                   static_cast<float>(progress.Need)));
    };
    // Widths are shares of Need. Have 6, After 9, Need 10 give 60 and 30 percent; with After 14
    // the gain stops at 40, so the bar ends at 100.
    addPart(".store-pick-have", std::min(progress.Have, progress.Need));
    // When Have is already above Need the difference is negative, and addPart raises it to 0.
    addPart(".store-pick-gain", std::min(progress.After, progress.Need) - progress.Have);
}

} // namespace

void StorePicks::Build(Element& section) {
    const auto profile = Shell.Profile();
    AddClock(StorePrices::StoreHead(section, Loc::T("store.picks.title")));
    // An empty list alone isn't enough for the note: if a card could still be offered another day,
    // the clock tells when.
    if (profile->ShopOffers.empty() && !BringsTomorrow(*profile))
        AppVisuals::Text(section, Loc::T("store.picks.none"), false).AddClass("store-sheet-note");
    Element& row = AppVisuals::Row(section, "store-picks").SetName("store-cards");
    // An offer whose card isn't in the catalogue is skipped, but the others keep their index in
    // ShopOffers, since purchases and refusals go by it. AddTile and AddArt dereference Find and
    // rely on this check.
    for (std::size_t slot = 0; slot < profile->ShopOffers.size(); ++slot)
        if (CardCatalog::Find(profile->ShopOffers[slot].CardId)) AddTile(row, static_cast<int>(slot));
}

void StorePicks::AddClock(Element& head) {
    const auto profile = Shell.Profile();
    const int left = StoreService::ShopPurchasesLeft(*profile);
    // The purchases left are fixed when the heading is built; just the time is read anew at each
    // tick.
    const auto text = [left] {
        const std::string time = ClockTexts::UntilMidnight();
        return left > 0 ? Loc::F("store.picks.left", left, time) : Loc::F("store.picks.new-in", time);
    };
    Label* clock = nullptr;
    // With no purchases left and no card to come, a countdown would promise nothing, so the label
    // is left out and stays null.
    if (left > 0 || BringsTomorrow(*profile)) {
        clock = &AppVisuals::Text(head, text(), false);
        clock->AddMarks("#store-picks-clock.store-head-chip");
    }
    // The timer runs even without a label, as it also watches for the new day. The day is captured
    // now, for comparison at later ticks.
    head.Every(ClockStep, [this, clock, text, day = ApplicationShell::LocalDay()] {
        // Nothing is redrawn while the frame is in use. A day change isn't lost by that, because
        // the next tick compares again.
        if (Shell.Frame().IsInUse()) return;
        // A new day brings new offers.
        if (ApplicationShell::LocalDay() != day) return Shell.Render();
        if (clock) clock->SetText(text());
    });
}

void StorePicks::AddTile(Element& row, int slot) {
    const auto profile = Shell.Profile();
    const app::ShopOfferData& offer = profile->ShopOffers[static_cast<std::size_t>(slot)];
    const ShopRefusalReason refusal = StoreService::ShopRefusalReasonOf(*profile, slot);
    // Two outcomes leave the tile clickable: no refusal, which buys, and too little gold, which
    // opens the Short sheet. Other refusals disable it.
    const bool isOffered = refusal == ShopRefusalReason::None, isShort = refusal == ShopRefusalReason::NotEnoughGold;
    const StoreShelf::PickProgress progress = StoreShelf::Progress(*profile, offer);
    const std::string number = std::to_string(slot);

    // Captures the slot and not the offer, as the offer belongs to the profile read for this
    // build. Slot 2 opens the Short sheet with "pick:2".
    Button& tile = Ui.Button(row, "#store-buy-" + number + ".store-pick", {}, [this, slot, isShort, number] {
        isShort ? Shell.OpenSheet("Short", "pick:" + number) : Shell.Of<StorePurchases>().BuyPick(slot);
    });
    // A bought offer loses the level-up highlight even if its progress still reports that state.
    StorePaint::Blue(tile)
        .SetClass("level-up", progress.State == State::LevelUp && !offer.Purchased)
        .SetClass("bought", offer.Purchased)
        .SetEnabled(isOffered || isShort);
    // Tiles that are merely short of gold get the tooltip too, although they can be clicked.
    if (!isOffered) tile.SetTooltip(StoreService::RefusalText(StoreService::RefusalId(refusal)));

    AddArt(tile, offer);
    Label& name = AppVisuals::Text(tile, app::ClubSquad::CardName(*profile, *CardCatalog::Find(offer.CardId)), true);
    AppVisuals::FitOneLine(name, LargestPickName, SmallestPickName).AddClass("store-pick-name");
    AddTrack(tile, progress);
    AppVisuals::Text(tile, NoteOf(offer, progress, refusal), false).AddClass("store-pick-note");

    Element& price = AppVisuals::Row(tile, "store-pick-price").SetPickable(false);
    // CanPay follows isOffered, so a tile refused for another reason than gold has the short face
    // as well.
    if (!offer.Purchased)
        return Shell.Of<StorePrices>().PriceFace(price,
                                                 {.Amount = offer.GoldPrice, .InGems = false, .CanPay = isOffered});
    // For a bought offer the same row takes a check mark in place of the amount and the coin.
    price.AddMarks(".store-price.price-done").SetName("store-sold-" + number);
    Shell.Of<StoreArtwork>().Add(price, {}, "check");
}

void StorePicks::AddArt(Element& tile, const app::ShopOfferData& offer) {
    const app::CardDefinition& card = *CardCatalog::Find(offer.CardId);
    Element& box = tile.Add(".store-pick-art").SetPickable(false);
    if (card.Kind == app::CardKind::Player)
        Ui.FaceBackground(box.Add(".store-pick-face").SetPickable(false), card.AthleteIndex);
    else
        Shell.Of<StoreArtwork>().Add(box, {}, ShellBlocks::CardSymbol(card));
    // The others would turn into gold.
    const int useful = CardCatalog::CopiesStillUseful(*Shell.Profile(), card);
    // Before buying, the label counts just the copies that help: 10 offered with 4 still useful
    // show +4, and with none useful there is no label. After buying, the useful number may have
    // dropped because of the purchase itself, so the offer's own number is shown.
    const int copies = offer.Purchased ? offer.Copies : std::min(offer.Copies, useful);
    if (copies > 0) AppVisuals::Text(box, "+" + Loc::Amount(copies), true).AddClass("store-pick-copies");
}

} // namespace presentation
