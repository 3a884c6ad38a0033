/*
 * Fills the sheet for one bag from the profile as it stands when the sheet is built. A practice
 * bag gets its own keys, a bag whose time is up gets a single key to open it, and the rest get a
 * lock or running clock followed by ways to shorten the wait. The keys hold the bag's id and not
 * the bag, because the profile may have changed by the time they are pressed. Starting and
 * finishing go through `Shell.Save`, with a rule that works on the profile handed to it; opening
 * is left to `BagRevealScreen`.
 */
#include "presentation/screens/bags/BagSheet.h"

#include <algorithm>

#include "app/economy/BagRules.h"
#include "app/profile/rewards/ProgressionService.h"
#include "presentation/screens/bags/BagArt.h"
#include "presentation/screens/bags/BagClock.h"
#include "presentation/screens/bags/BagRevealScreen.h"
#include "presentation/screens/bags/ClockTexts.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/NavigationPaint.h"

namespace presentation {

using app::BagRules;
using app::GoldCut;
using app::ProgressionService;
using Kind = ShellAds::Kind;
using Offer = ShellAds::Offer;

namespace {

/// The home screen stays in sight.
constexpr engine::Color LightScrim = engine::Color::Hex(0x030C20, 0.16f);
// Whole minutes for the words on the video key; a remainder of seconds would be dropped.
constexpr int AdCutMinutes = BagRules::AdCutSeconds / 60;
constexpr float SmallestVideoTitle = 12.0f;

/// With the text and a symbol behind it on one line.
void InlinePrice(engine::menu::Button& key, std::string_view symbol, const engine::Color& ink) {
    // The words go into a child label before the key's own text is cleared; the other way round
    // the label would be empty. Label and symbol cannot be picked, so a press lands on the key
    // itself.
    AppVisuals::Text(key, key.Text(), true).AddClass("price-amount").SetPickable(false);
    key.SetText({});
    key.AddClass("inline-price").Add<AppArt>({}, symbol, ink).SetPickable(false);
}

} // namespace

void BagSheet::Build(const std::string& id) {
    const auto profile = Shell.Profile();
    // `bag` points into this profile, so `profile` has to stay in scope for as long as `bag` is
    // used.
    const app::BagData* bag = BagClock::Find(*profile, id);
    // The bag may have left the rack since the id was noted; then there is nothing to show and the
    // overlay closes.
    if (!bag) return Shell.Navigation.Overlay.clear();

    Element& sheet = Ui.Sheet("bag-sheet", BagRules::DisplayName(bag->Type));
    sheet.Parent()->Set(&Style::BackgroundColor, LightScrim);
    // The sheet's own ground gives way to the bright one, which goes in at index 0 so that it lies
    // behind everything added later.
    if (auto* ground = sheet.Find<NavigationPaint>()) ground->Remove();
    sheet.Insert(0, engine::menu::Make<NavigationPaint>({}, NavigationPaint::Kind::BrightSheet));

    Element& top = AppVisuals::Row(sheet, "bag-top");
    top.Add(".bag-stage")
        .SetPickable(false)
        .Add<AppArt>(".sheet-art.bag-sheet-art", BagArt::Closed(bag->Type), BagArt::BagColor(bag->Type));
    Element& info = top.Add(".bag-info");
    Element& contents = info.Add(".bag-contents");
    // When no copy would be of use, the chip says that the cards are complete instead of showing a
    // count of 0.
    const int copies = BagRules::UsefulCopies(*profile, *bag);
    Ui.Chip(contents, copies > 0 ? Loc::P("bag.copies", copies, copies) : Loc::T("bag.cards-complete"), "tactics",
            AppVisuals::Teal)
        .SetName("bag-sheet-copies");
    Ui.Chip(contents, Loc::T("result.tile.coins"), "coin");

    // Asked before the clock is looked at, so a practice bag never gets a lock or a way to hurry.
    if (bag->Type == app::BagType::Practice) return AddPractice(sheet, contents, id);
    if (BagClock::SecondsLeft(*bag) == 0) {
        Ui.Primary(sheet, "#open-bag-sheet", Loc::T("bags.open"),
                   [this, id] { Shell.Of<BagRevealScreen>().OpenBag(id); });
        return;
    }
    AddUnlock(sheet, info, *bag);
    AddHurry(sheet, *bag);
}

// Before the start the clock is a plain label with the time the unlocking will take; after it the
// same label counts down. `Build` adds the ways to hurry below in both cases.
void BagSheet::AddUnlock(Element& sheet, Element& info, const app::BagData& bag) {
    const int secondsLeft = BagClock::SecondsLeft(bag);
    AppVisuals::Text(info, Loc::T(bag.Started() ? "bag.unlocking" : "bag.ready-to-unlock"), false)
        .AddClass("unlock-eyebrow");
    Label& clock = AppVisuals::Text(info, ClockTexts::Compact(secondsLeft), true);
    clock.AddMarks(bag.Started() ? ".sheet-clock.unlock-clock" : ".unlock-clock-plain");
    AppVisuals::Text(info, Loc::T(bag.Started() ? "bag.time-remaining" : "bag.unlock-time"), false)
        .AddClass("unlock-caption");
    if (bag.Started()) {
        Element& fill = info.Add("#unlock-progress.unlock-track").Add(".unlock-fill");
        // For a bag of 3600 seconds with 900 left, 2700 have been waited and the bar is 75 percent
        // wide. The minimum of 1 keeps a duration of 0 out of the division. Text and bar are set
        // from the same seconds, so they cannot disagree.
        const auto show = [&clock, &fill, whole = std::max(1, bag.DurationSeconds)](int seconds) {
            clock.SetText(ClockTexts::Compact(seconds));
            const auto waited = static_cast<float>(whole - seconds);
            fill.Set(&Style::Width, engine::menu::Percent(waited * 100.0f / static_cast<float>(whole)));
        };
        BagClock::Follow(Shell, clock, bag, BagClock::Shown::TimeAndPrice, show);
        return;
    }

    // While another bag is unlocking, the key stays in its place but is disabled and gives the
    // reason.
    if (BagRules::Unlocking(*Shell.Profile(), ApplicationShell::UtcNow())) {
        Ui.Button(sheet, "#start-unlock", Loc::T("bag.another-unlocking"), {}).SetEnabled(false);
        return;
    }
    const std::string time = ClockTexts::Compact(secondsLeft);
    const TextArgument arguments[]{time};
    // Only the pattern is put in upper case. The time is filled in afterwards and keeps its own
    // letters.
    const std::string words = Loc::Culture().Compose(Loc::Upper(Loc::T("bag.start-unlock")), arguments);
    Ui.Primary(sheet, "#start-unlock", words, [this, id = bag.Id] {
        Shell.Save(
            [id](app::ProfileData& profile) {
                // The time is read when the rule runs, not when the sheet was built, since the
                // sheet may have been open for a while.
                return ProgressionService().TryStartUnlock(profile, id, ApplicationShell::UtcNow());
            },
            "purchase.already-unlocking",
            [this] {
                // Drawing again replaces the start key with the running clock and its bar.
                Shell.AskForNotificationsOnce();
                Shell.Render();
            });
    });
}

void BagSheet::AddHurry(Element& sheet, const app::BagData& bag) {
    // Cuts are counted by the player's local day, although the bag's own clock goes by UTC.
    const int cutsLeft = ProgressionService::BagCutsLeft(*Shell.Profile(), ApplicationShell::LocalDay());
    // The count is part of the id, so the next cut of the same bag is a new offer: `a1:3` is
    // followed by `a1:2`.
    const std::string offerId = bag.Id + ":" + std::to_string(cutsLeft);
    // This close to the end no video is offered at all, and the finish key stands alone.
    const bool isFree = BagClock::SecondsLeft(bag) <= BagRules::FreeFinishSeconds;
    const Offer offer = isFree ? Offer::Hidden : Shell.Ads().AdShown(Kind::BagCut, offerId, cutsLeft < 1, true, bag.Id);
    if (offer == Offer::Hidden) {
        AddFinish(sheet, bag, false);
        // Said only when the used-up cuts are the reason; a video hidden for another reason, or a
        // bag near its end, gets no note.
        if (!isFree && cutsLeft < 1) AppVisuals::Text(sheet, Loc::T("bag.ad-cuts-used"), false).AddClass("ad-left");
        return;
    }
    Element& row = AppVisuals::Row(sheet, "bag-hurry");
    AddFinish(row, bag, true);
    // An offer that is neither hidden nor ready still shows its key, but disabled. Only a key that
    // can be pressed is tracked as offered.
    const bool isReady = offer == Offer::Ready && Shell.Ads().CanOffer(Kind::BagCut, bag.Id);
    Shell.Ads()
        .AdButton(row, "#rewarded-bag-cut", Loc::F("bag.ad-cut", AdCutMinutes), {},
                  [this, id = bag.Id] { Shell.Ads().Request(Kind::BagCut, id); })
        .SetEnabled(isReady);
    if (isReady) Shell.Ads().TrackAdOffered(Kind::BagCut, offerId);
    AppVisuals::Text(sheet, Loc::F("bag.ad-cuts-left", cutsLeft), false).AddClass("ad-left");
}

// The price is the one for the time left when the key is drawn. It is not passed on: the rule gets
// the kind of cut and the time of the press.
void BagSheet::AddFinish(Element& row, const app::BagData& bag, bool isBesideVideo) {
    const int price = BagRules::GoldCutPrice(GoldCut::Finish, BagClock::SecondsLeft(bag));
    const std::string words = Loc::Upper(Loc::T(price > 0 ? "bag.open-now" : "bag.open-now.free"));
    Button& key =
        Ui.Button(row, "#cut-Finish", price > 0 ? Loc::F("bag.cut.price", words, price) : words, [this, id = bag.Id] {
            // The clock may have run out since it was last looked at.
            const auto profile = Shell.Profile();
            // If the bag is gone or already ready, no gold is spent; drawing again closes the
            // sheet or offers the plain opening.
            if (const app::BagData* held = BagClock::Find(*profile, id); !held || BagClock::SecondsLeft(*held) == 0)
                return Shell.Render();
            Shell.Save(
                [id](app::ProfileData& profile) {
                    return ProgressionService().TryCutBagWithGold(profile, id, GoldCut::Finish,
                                                                  ApplicationShell::UtcNow());
                },
                "purchase.speed-up-gold");
        });
    // A balance equal to the price is enough. This is judged at drawing time and only decides
    // whether the key can be pressed.
    key.SetEnabled(Shell.Profile()->Credits >= price);
    // An unstarted bag already has the start key as its main one, so the finish is only outlined
    // there.
    key.AddClass(bag.Started() ? "primary" : "sheet-outline").SetClass("hurry-first", isBesideVideo);
    if (price > 0) InlinePrice(key, "coin", AppVisuals::Gold);
}

// Both ways to open lead to `BagRevealScreen`. Without an offer there is one main key; with one,
// the video becomes the main key and the free opening stands first beside it.
void BagSheet::AddPractice(Element& sheet, Element& contents, const std::string& id) {
    const auto open = [this, id] { Shell.Of<BagRevealScreen>().OpenPracticeWithoutAd(id); };
    const Offer offer = Shell.Ads().AdShown(Kind::PracticeOpen, id, false, true);
    if (offer == Offer::Hidden) {
        Ui.Primary(sheet, "#open-practice-free", Loc::T("bags.open"), open);
        return;
    }
    constexpr int Gems = BagRules::PracticeAdGems;
    // The gems come only with the video, so their chip is added only once a video is on show, even
    // if it is not ready yet.
    Ui.Chip(contents, Loc::P("result.gems", Gems, Gems), "gem", engine::Color::White);
    Element& row = AppVisuals::Row(sheet, "bag-hurry");
    Ui.Button(row, "#open-practice-free.hurry-first", Loc::T("bags.open"), open);
    const bool isReady = offer == Offer::Ready && Shell.Ads().CanOffer(Kind::PracticeOpen, id);
    Button& video = Shell.Ads().AdButton(row, "#rewarded-practice-open.primary", Loc::F("bag.ad-open-gems", Gems), {},
                                         [this, id] { Shell.Of<BagRevealScreen>().WatchToOpenPractice(id); });
    video.SetEnabled(isReady);
    if (auto* title = video.Find<Label>(".ad-title")) AppVisuals::ShrinkToFit(*title, SmallestVideoTitle);
    if (isReady) Shell.Ads().TrackAdOffered(Kind::PracticeOpen, id);
}

} // namespace presentation
