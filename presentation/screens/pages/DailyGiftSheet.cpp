/*
 * Offers the daily gift once the home screen is free, shows the week of gifts, and books the
 * claim. OfferDailyGift only marks the sheet as due; OnTick opens it when nothing else is in the
 * way. Build then shows either the claim buttons or a close button, depending on whether today's
 * gift is still open. A claim is saved first, and only afterwards may a video double it before the
 * collected amounts are shown.
 */
#include "presentation/screens/pages/DailyGiftSheet.h"

#include <algorithm>

#include "app/economy/StoreCatalog.h"
#include "app/economy/StoreService.h"
#include "app/economy/StoreShelf.h"
#include "base/Clock.h"
#include "presentation/screens/bags/BagRevealScreen.h"
#include "presentation/screens/bags/ClockTexts.h"
#include "presentation/screens/pages/VideoPaidSheet.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::StoreCatalog;
using app::StoreService;
using app::StoreShelf;

namespace {

constexpr int GiftsAWeek = 7;
constexpr int WeekGems = 10;
// Just above 1, so a streak without a real boost shows no chip despite floating-point rounding.
constexpr double LeastShownBoost = 1.001;
constexpr float SmallestClaim = 14.0f;

int StreakOf(const app::ProfileData& profile, const std::string& today) {
    // Before the claim this is the streak the claim would lead to, afterwards the stored one,
    // shown as at least 1.
    return StoreService::CanClaimGift(profile, today) ? StoreService::StreakIfClaimed(profile, today)
                                                      : std::max(1, profile.GiftStreak);
}

void AddFace(engine::menu::Element& day, const StoreShelf::GiftDay& gift, bool isBonus) {
    const auto digits = [](int amount) { return Loc::Culture().Format(amount); };
    engine::menu::Element& face = day.Add(".dg-face");
    // An ordinary day shows one amount, gold before gems. The bonus day can show both, leaving out
    // an amount below 1.
    if (!isBonus) {
        face.Add<AppArt>({}, gift.Gold > 0 ? "coins-stack" : "gems-few");
        AppVisuals::Text(face, digits(gift.Gold > 0 ? gift.Gold : gift.Gems), true).AddClass("dg-amount");
        return;
    }
    face.Add<AppArt>({}, "gift");
    engine::menu::Element& amounts = face.Add(".dg-amounts");
    const auto addLine = [&](std::string_view art, int amount) {
        if (amount < 1) return;
        engine::menu::Element& line = AppVisuals::Row(amounts, "dg-line");
        line.Add<AppArt>({}, art, art == "coin" ? AppVisuals::Gold : engine::Color::White);
        AppVisuals::Text(line, digits(amount), true);
    };
    addLine("coin", gift.Gold);
    addLine("gem", gift.Gems);
}

void FillClaim(engine::menu::Element& button, std::string_view art, std::string_view title) {
    if (art == "video")
        button.Add(".dg-video")
            .SetPickable(false)
            .Add<AppArt>({}, "play-triangle", engine::Color{0.05f, 0.14f, 0.36f, 1.0f})
            .SetPickable(false);
    else
        button.Add<AppArt>({}, art, art == "coin" ? AppVisuals::Gold : engine::Color::White).SetPickable(false);
    engine::menu::Label& words = AppVisuals::Text(button.Add(".dg-claim-words").SetPickable(false), title, true);
    words.AddClass("dg-claim-title");
    AppVisuals::ShrinkToFit(words, SmallestClaim);
}

} // namespace

// ---- When it opens by itself

void DailyGiftSheet::OfferDailyGift() {
    const std::string today = ApplicationShell::LocalDay();
    if (Shell.IsProduction() && _shownDay != today && StoreService::CanClaimGift(*Shell.Profile(), today))
        _isDue = true;
}

void DailyGiftSheet::OnTick() {
    // The mark stays set while any of these holds, so the sheet is merely postponed until the
    // player is on an idle home screen.
    if (!_isDue || Shell.IsLoading() || !Shell.Navigation.Overlay.empty() || Shell.Of<BagRevealScreen>().IsShown() ||
        !Shell.Session().IsReady() || Shell.Session().Destination() != app::AppDestination::Home ||
        Shell.Frame().IsInUse())
        return;
    _isDue = false;
    const std::string today = ApplicationShell::LocalDay();
    // The wait may have run past midnight or the gift may have been claimed meanwhile, so day and
    // claim are checked again.
    if (_shownDay == today || !StoreService::CanClaimGift(*Shell.Profile(), today)) return;
    _shownDay = today;
    Shell.OpenSheet("DailyGift");
}

void DailyGiftSheet::OnPaused(bool paused) {
    if (paused) {
        _leftAt = ApplicationShell::UtcNow();
        return;
    }
    // The exchange clears the moment of leaving, so each pause is measured once; a resume without
    // a pause before it finds 0 and stops here.
    const std::int64_t left = std::exchange(_leftAt, 0);
    if (left == 0 || ApplicationShell::UtcNow() - left < ReturnSeconds * base::TicksPerSecond ||
        !Shell.Session().IsReady())
        return;
    // After a long enough absence the sheet may open again on the same day if the gift is still
    // unclaimed, but not over a pending result or a checkpoint.
    _shownDay.clear();
    if (const auto profile = Shell.Profile(); !profile->HasPendingResult && !profile->HasCheckpoint) OfferDailyGift();
}

// ---- The sheet

std::int32_t DailyGiftSheet::WeekGemsToday(const app::ProfileData& profile) {
    // Counts 7, 14 and so on end a week. Zero is also divisible by 7 and has to be ruled out
    // separately.
    const bool endsWeek = profile.DailyGiftsClaimed > 0 && profile.DailyGiftsClaimed % GiftsAWeek == 0;
    return endsWeek && profile.LastDailyGiftLocalDay == ApplicationShell::LocalDay() ? WeekGems : 0;
}

void DailyGiftSheet::Build(const std::string& /*id*/) {
    const auto profile = Shell.Profile();
    Element& sheet = Ui.Sheet("daily-gift-sheet", Loc::T("gift.title"));
    AddHead(sheet, *profile);
    AddWeek(sheet, *profile);
    if (StoreService::CanClaimGift(*profile, ApplicationShell::LocalDay()))
        AddClaims(sheet, *profile);
    else
        Ui.Primary(sheet, "#gift-close", Loc::T("reveal.continue"), [this] { Shell.CloseSheet(); });
}

void DailyGiftSheet::AddHead(Element& sheet, const app::ProfileData& profile) {
    const std::string today = ApplicationShell::LocalDay();
    const int streak = StreakOf(profile, today);
    Element& head = AppVisuals::Row(sheet, "dg-head");
    Label& chip = AppVisuals::Text(head, {}, true);
    chip.AddMarks("#store-gift-streak.dg-chip");
    if (StoreService::CanClaimGift(profile, today))
        chip.SetText(Loc::P("gift.streak", streak, streak));
    else
        chip.Every(1000.0, [&chip] { chip.SetText(Loc::F("gift.next-in", ClockTexts::UntilMidnight())); });
    if (const double boost = StoreCatalog::GiftStreakBoost(streak); boost > LeastShownBoost)
        AppVisuals::Text(head, Loc::F("gift.boost", Loc::Culture().Format(boost, "0.0#")), true)
            .AddMarks("#store-gift-boost.dg-chip.boost");
}

void DailyGiftSheet::AddWeek(Element& sheet, const app::ProfileData& profile) {
    const std::string today = ApplicationShell::LocalDay();
    Element& days = sheet.Add("#dg-days.dg-days");
    for (const StoreShelf::GiftDay& gift : StoreShelf::GiftWeek(
             profile.DailyGiftsClaimed, StoreService::CanClaimGift(profile, today), StreakOf(profile, today))) {
        // The index runs on across weeks: 13 gives number 7, the bonus day, and 14 starts again at
        // 1.
        const int number = gift.Index % GiftsAWeek + 1;
        const bool isBonus = number == GiftsAWeek;
        Element& day = days.Add(".dg-day").SetName("gift-day-" + std::to_string(number)).SetPickable(false);
        day.SetClass("bonus", isBonus).SetClass("claimed", gift.Claimed).SetClass("today", gift.Today);
        AddFace(day, gift, isBonus);
        Element& label = day.Add(".dg-label");
        AppVisuals::Text(label, gift.Claimed ? Loc::T("gift.claimed") : Loc::F("gift.day", number), true);
        if (gift.Today) AppVisuals::Text(label, Loc::T("gift.today"), true).AddClass("dg-today");
    }
}

void DailyGiftSheet::AddClaims(Element& sheet, const app::ProfileData& profile) {
    using Offer = ShellAds::Offer;
    constexpr auto Kind = ShellAds::Kind::GiftDouble;
    const std::string today = ApplicationShell::LocalDay();
    // The number of gifts claimed so far serves as the index of the next one, here only to choose
    // between the coin and the gem.
    const StoreShelf::GiftDay gift =
        StoreShelf::Gift(profile.DailyGiftsClaimed, false, false, StreakOf(profile, today));
    Element& choice = AppVisuals::Row(sheet, "dg-choice");
    FillClaim(Ui.Button(choice, "#store-gift-claim.dg-claim", {}, [this] { Claim(false); }),
              gift.Gold > 0 ? "coin" : "gem", Loc::T("gift.claim"));
    const Offer offer = Shell.Ads().AdShown(Kind, today, false, true, "");
    if (offer != Offer::Hidden) {
        Button& twice = Ui.Primary(choice, "#rewarded-gift-double.dg-claim.double", {}, [this] { Claim(true); });
        // An offer that is neither hidden nor ready still shows the button, but disabled, and is
        // not tracked as offered.
        twice.SetEnabled(offer == Offer::Ready);
        FillClaim(twice, "video", Loc::T("gift.claim-x2"));
        if (offer == Offer::Ready) Shell.Ads().TrackAdOffered(Kind, today);
    }
    AppVisuals::Text(sheet, Loc::T(offer == Offer::Hidden ? "gift.choose" : "gift.choose.double"), false)
        .AddClass("dg-caption");
}

void DailyGiftSheet::Claim(bool doubles) {
    Shell.Save(
        [today = ApplicationShell::LocalDay()](app::ProfileData& profile) { StoreService().ClaimGift(profile, today); },
        [this, doubles] {
            Ui.PlaySound("gift-claim", 0.5f);
            Shell.Services().Track(ApplicationEvent::GiftClaimed, Shell.Profile()->DailyGiftsClaimed);
            const auto show = [this](bool isDoubled) { ShowCollected(isDoubled); };
            // Asked again because the offer may have changed since the sheet was built. Without a
            // video the plain gift, already saved, is shown at once.
            if (doubles && Shell.Ads().CanOffer(ShellAds::Kind::GiftDouble))
                Shell.Ads().Request(ShellAds::Kind::GiftDouble, {}, show);
            else
                show(false);
        });
}

void DailyGiftSheet::ShowCollected(bool isDoubled) {
    const auto profile = Shell.Profile();
    // On the day that ends a week, a plain gift of 5 gems is shown as 15. A doubled one shows the
    // stored amounts as they are.
    const int weekGems = isDoubled ? 0 : WeekGemsToday(*profile);
    Shell.Of<VideoPaidSheet>().Show({profile->LastGiftGold, profile->LastGiftGems + weekGems, isDoubled, true});
}

} // namespace presentation
