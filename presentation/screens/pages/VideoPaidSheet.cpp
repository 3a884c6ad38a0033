/*
 * Tells the player what was just paid. Show keeps the payment and opens the sheet by name, and
 * Build then reads the kept payment to lay out the amount, its unit and a close button. That
 * button forgets the payment before the sheet closes. For a gift the day's total is added, and it
 * is worked out from the profile, not from the payment.
 */
#include "presentation/screens/pages/VideoPaidSheet.h"

#include "presentation/screens/pages/DailyGiftSheet.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

namespace {

// With no gold the gems phrase is used even when the gems are zero too, so the text is never empty
// of a number.
std::string AmountOf(int gold, int gems) {
    if (gold < 1) return Loc::P("result.gems", gems, gems);
    return gems < 1 ? Loc::F("gift.coins", gold) : Loc::P("gift.coins-gems", gems, gold, gems);
}

} // namespace

void VideoPaidSheet::Show(const Payment& payment) {
    _payment = payment;
    Shell.OpenSheet("VideoPaid");
}

void VideoPaidSheet::Build(const std::string& /*id*/) {
    // Built without a payment from Show, the sheet falls back to a bonus of nothing and reads "+0"
    // in gems.
    const Payment paid = _payment.value_or(Payment{0, 0, true, false});
    // Gold takes the headline whenever there is some. A payment of 50 gold and 3 gems shows "+50",
    // and the gems get a line of their own below.
    const bool isGems = paid.Gold < 1;
    Element& sheet =
        Ui.Sheet("video-paid-sheet", Loc::T(paid.IsBonus ? "reward.bonus-collected" : "reward.gift-collected"));
    Element& row = AppVisuals::Row(sheet, "video-paid");
    Element& medal = row.Add(".paid-medal");
    medal.Add<AppArt>({}, isGems ? "gem" : "coin", isGems ? engine::Color::White : AppVisuals::Gold);
    medal.Add<AppArt>(".paid-tick", "check");
    Element& words = row.Add(".paid-words");
    AppVisuals::Text(words, "+" + Loc::Culture().Format(isGems ? paid.Gems : paid.Gold), true).AddClass("paid-amount");
    AppVisuals::Text(words, isGems ? Loc::P("result.tile.gems", paid.Gems) : Loc::T("reward.coins-label"), true)
        .AddClass("paid-unit");
    if (!isGems && paid.Gems > 0)
        AppVisuals::Text(words, Loc::P("result.gems", paid.Gems, paid.Gems), true).AddClass("paid-unit");
    if (paid.IsGift) AddTotal(sheet);
    Ui.Primary(sheet, "#video-paid-close", Loc::T("reveal.continue"), [this] {
        _payment.reset();
        Shell.CloseSheet();
    });
}

void VideoPaidSheet::AddTotal(Element& sheet) {
    const auto profile = Shell.Profile();
    // The doubling is stored as a day, so it counts only while that day is still today.
    const int times = profile->GiftDoubledLocalDay == ApplicationShell::LocalDay() ? 2 : 1;
    // The week's gems are added after the multiplication and are not doubled: 2 gift gems,
    // doubled, with 5 week gems make 2 * 2 + 5 = 9.
    const std::string total = AmountOf(profile->LastGiftGold * times,
                                       profile->LastGiftGems * times + DailyGiftSheet::WeekGemsToday(*profile));
    AppVisuals::Text(sheet, Loc::F("reward.today-total", total), false).AddClass("paid-total");
}

} // namespace presentation
