/*
 * Shows the rewards of the pending result and offers to double them. Build works out gold, gems
 * and bags from the profile, then adds a tile for each, the reasons why bags were held back, and a
 * mark if the doubling has been claimed. OfferDouble is separate because its button goes into the
 * dock, and it reads the profile afresh. The one thing kept between builds is the match whose gold
 * has been counted up, so that a rebuilt screen shows the sum at once.
 */
#include "presentation/screens/results/ResultRewards.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

#include "app/economy/BagRules.h"
#include "app/profile/rewards/DailyQuickRewardRules.h"
#include "app/profile/rewards/ProgressionService.h"
#include "presentation/screens/bags/BagArt.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::BagRules;
using app::BagType;
using app::MatchResultData;
using app::ProgressionService;

namespace {

constexpr engine::Color ClaimedInk{0.16f, 0.78f, 0.52f, 1.0f};
constexpr double CountInterval = 16.0;
// Caps the number of ticks in a count, so a large sum takes no longer than a small one: at most 26
// ticks of 16, or 416 in all.
constexpr float MostCounts = 26.0f;
constexpr int SmallBagsADay = BagRules::SmallBagsPerDay;

/// What the video brought on top, gold aside.
int DoubledGems(const app::ProfileData& profile) {
    // The session has to match as well as the kind, since the list also holds claims of other
    // matches. A claim not yet awarded adds nothing.
    for (const app::RewardClaimData& claim : profile.RewardClaims)
        if (claim.SessionId == profile.PendingResult.SessionId && claim.State == app::RewardClaimState::Awarded &&
            claim.Kind == app::RewardClaimKind::ResultDouble)
            return claim.Gems;
    return 0;
}

struct RewardBag {
    BagType Type;
    std::string Name;
};

/// Those of the match's bags that are still in the rack. The quick match's bag opens by itself and stays on the list.
std::vector<RewardBag> BagsOf(const app::ProfileData& profile) {
    const MatchResultData& result = profile.PendingResult;
    std::vector<RewardBag> bags;
    // The order here is the order of the tiles.
    for (const std::string& id : {result.BagId, result.PracticeBagId, result.DailyQuickBagId}) {
        if (id.empty()) continue;
        const auto held = std::ranges::find(profile.Bags, id, &app::BagData::Id);
        const bool isHeld = held != profile.Bags.end();
        // Once opened, the quick match's bag is no longer in the rack to tell its type, so the
        // practice type stands in for it. The other bags drop off the list when they leave the
        // rack.
        if (id == result.DailyQuickBagId)
            bags.push_back({isHeld ? held->Type : BagType::Practice, Loc::T("result.daily-quick-bag")});
        else if (isHeld)
            bags.push_back({held->Type, BagRules::DisplayName(held->Type)});
    }
    return bags;
}

// The key chooses the wording, for a tile or for a status line. Both wordings get the same two
// numbers, waiting and most.
std::string PracticeWaiting(const app::ProfileData& profile, std::string_view key) {
    return Loc::F(key, BagRules::PracticeBags(profile), BagRules::MostPracticeBagsWaiting);
}
std::string SlotsTaken(const app::ProfileData& profile) {
    return Loc::F("result.tile.slots", BagRules::SlotBags(profile), BagRules::Slots);
}

} // namespace

void ResultRewards::Build(Element& content) {
    const auto profile = Shell.Profile();
    const MatchResultData& result = profile->PendingResult;
    const bool isDoubled = ProgressionService::ResultDoubled(*profile);
    // The two currencies double in different ways. Gold is multiplied, while gems gain whatever
    // the claim brought: 40 gold and 1 gem, doubled with a claim of 2 gems, show as 80 and 3.
    const int gold = ProgressionService::MatchGold(result) * (isDoubled ? 2 : 1);
    const int gems = result.GemCredits + (isDoubled ? DoubledGems(*profile) : 0);
    const std::vector<RewardBag> bags = BagsOf(*profile);

    // Added before the check for an empty reward, so this box is in the content even when no panel
    // follows.
    Element& earned = content.Add(".result-earned");
    // Quick matches only. A daily match is an exhibition too, but it has its day filled in.
    if (result.Mode == app::AppMatchMode::Exhibition && result.DailyDay.empty())
        earned.AddClass(result.Won() ? "quick-earned-summary" : "quick-earned-loss");
    // With nothing earned, the status lines and the claimed mark are left out along with the
    // panel.
    if (gold <= 0 && bags.empty() && result.GemCredits <= 0) return;

    Element& panel = earned.Add(".reward-panel");
    AppVisuals::Text(panel, Loc::T("result.rewards-title"), true).AddClass("reward-panel-title");
    Button& tiles = Ui.Button(panel, "#result-reward.reward-tiles", {}, [this] { Shell.OpenSheet("Reward"); });
    // Gold gets the large layout only when it is the sole reward; beside gems or bags it is a tile
    // like them.
    if (gold > 0) AddGold(tiles, result, gold, gems == 0 && bags.empty());
    if (gems > 0) AddTile(tiles, {"gem", gems, Loc::P("result.tile.gems", gems), {}}).SetName("result-gems");
    for (const RewardBag& bag : bags) {
        const std::string note =
            bag.Type == BagType::Practice ? PracticeWaiting(*profile, "result.tile.waiting") : SlotsTaken(*profile);
        // AddTile returns the amount label, so the parent is the tile box itself.
        AddTile(tiles, {BagArt::Closed(bag.Type), 1, bag.Name, note}).Parent()->AddClass("result-bag-tile");
    }
    AddStatus(panel, *profile);
    // The mark needs both a claimed doubling and some gold or gems from the match for it to have
    // doubled.
    if (!isDoubled || gold + result.GemCredits < 1) return;
    Element& claimed = AppVisuals::Row(panel, "video-bonus-claimed").SetName("result-doubled");
    claimed.Add<AppArt>({}, "check", ClaimedInk).SetPickable(false);
    AppVisuals::Text(claimed, Loc::T("result.video-bonus.claimed"), true);
}

// Both layouts leave their amount label in one pointer, so the naming, the text and the count-up
// below are written once.
void ResultRewards::AddGold(Button& tiles, const MatchResultData& result, int gold, bool isAlone) {
    Label* value = nullptr;
    if (isAlone) {
        tiles.AddClass("reward-hero").Add<AppArt>({}, "coin", AppVisuals::Gold).SetPickable(false);
        Element& words = tiles.Add().SetPickable(false);
        value = &AppVisuals::Text(words, {}, true);
        value->AddClass("reward-hero-value");
        AppVisuals::Text(words, Loc::T("result.coins-earned"), false).AddClass("reward-hero-name");
    } else {
        value = &AddTile(tiles, {"coin", gold, Loc::T("result.tile.coins"),
                                 result.SlotsFullCredits >= 1 ? Loc::F("result.bags-full", result.SlotsFullCredits)
                                                              : std::string()});
    }
    value->SetName("result-coins");
    // The final sum is set first. If the count-up is skipped, by a return here or by reduced
    // motion, the label is already right.
    value->SetText("+" + Loc::Amount(gold));
    // A second build for the same match stops here and keeps the full sum.
    if (_countedFor == result.SessionId) return;
    // Only what was shown counts as seen: a screen may be built twice in a frame.
    value->After(0.0, [this, id = result.SessionId] { _countedFor = id; });
    // Runs in this same build, before the delayed mark above has been set.
    CountUp(*value, gold);
}

engine::menu::Label& ResultRewards::AddTile(Element& tiles, const Tile& tile) {
    // The box is already among the children when they are counted, so the first tile sees a count
    // of 1. This holds only while nothing but tiles is added to the parent before it.
    Element& box = tiles.Add(".reward-tile").SetPickable(false).SetClass("first", tiles.Children().size() == 1);
    box.Add<AppArt>(".reward-tile-art", tile.Art, tile.Art == "coin" ? AppVisuals::Gold : engine::Color::White)
        .SetPickable(false);
    Label& value = AppVisuals::Text(box, "+" + Loc::Amount(tile.Amount), true);
    value.AddClass("reward-tile-value");
    AppVisuals::Text(box, tile.Name, false).AddClass("reward-tile-name");
    if (!tile.Note.empty()) AppVisuals::Text(box, tile.Note, false).AddClass("reward-tile-note");
    return value;
}

// Describes the four possible reasons in a table, then adds a row for each that is due, in table
// order. The texts of all four are made on each call, whether due or not.
void ResultRewards::AddStatus(Element& panel, const app::ProfileData& profile) {
    const MatchResultData& result = profile.PendingResult;
    constexpr int QuickBagsADay = app::DailyQuickRewardRules::DailyLimit;
    const struct {
        bool IsDue;
        std::string_view Name;
        BagType Bag;
        std::string What, Count, Next;
    } lines[] = {
        {result.SmallBagLimitReached, "result-small-bag-limit", BagType::Small, Loc::T("result.status.small"),
         Loc::F("result.status.claimed", SmallBagsADay, SmallBagsADay), Loc::T("result.status.more-tomorrow")},
        {app::DailyQuickRewardRules::LimitReached(result), "result-quick-bag-limit", BagType::Practice,
         Loc::T("result.status.practice-today"), Loc::F("result.status.earned", QuickBagsADay, QuickBagsADay),
         Loc::T("result.status.more-tomorrow")},
        {result.KingBagHeld, "result-king-held", BagType::King, BagRules::DisplayName(BagType::King),
         SlotsTaken(profile), Loc::T("result.status.king-waits")},
        {result.PracticeBagsFull, "result-practice-full", BagType::Practice, Loc::T("result.status.practice"),
         PracticeWaiting(profile, "result.status.waiting"), Loc::T("result.status.open-one")},
    };
    // Set on each call, and true only from two due lines up; a single line keeps the roomy layout.
    panel.SetClass("crowded", std::ranges::count_if(lines, [](const auto& line) { return line.IsDue; }) > 1);
    for (const auto& line : lines) {
        if (!line.IsDue) continue;
        Element& row = AppVisuals::Row(panel, "reward-status").SetName(line.Name);
        row.Add<AppArt>({}, BagArt::Closed(line.Bag));
        AppVisuals::Text(row, line.What, false).AddClass("reward-status-name");
        Element& right = row.Add(".reward-status-right");
        AppVisuals::Text(right, line.Count, true).AddClass("reward-status-count");
        AppVisuals::Text(right, line.Next, false).AddClass("reward-status-next");
    }
}

// Replaces the label's text with a running count that ends on the total. With reduced motion, or
// nothing to count, the text is left as it was.
void ResultRewards::CountUp(Label& label, int total) {
    if (total <= 0 || Shell.Profile()->Preferences.ReducedMotion) return;
    // Rounded up so that the cap on ticks holds: 100 gives 3.85, so steps of 4 and 25 ticks. The
    // lower bound of 1 makes small sums count singly, so 10 takes 10 ticks.
    const int step = std::max(1, static_cast<int>(std::ceil(static_cast<float>(total) / MostCounts)));
    // Shared because the tick and the stop test both outlive this call and must see the same
    // count.
    const auto shown = std::make_shared<int>(0);
    label.SetText("+0");
    // The minimum matters to the stop test, which asks for equality. A total of 27 moves in steps
    // of 2 to 26 and would then jump to 28 and never stop; capped, it lands on 27.
    label
        .Every(CountInterval,
               [&label, shown, step, total] {
                   *shown = std::min(total, *shown + step);
                   label.SetText("+" + Loc::Amount(*shown));
               })
        .Until([shown, total] { return *shown == total; });
}

// Adds the video button to the dock, unless there is nothing to double, the doubling is already
// done or the offer is hidden. An offer that is shown but not ready still gets its button,
// switched off.
void ResultRewards::OfferDouble(Element& dock) {
    using Offer = ShellAds::Offer;
    constexpr auto Kind = ShellAds::Kind::ResultDouble;
    const auto profile = Shell.Profile();
    const MatchResultData& result = profile->PendingResult;
    if (ProgressionService::MatchGold(result) + result.GemCredits < 1 || ProgressionService::ResultDoubled(*profile))
        return;
    const Offer offer = Shell.Ads().AdShown(Kind, result.SessionId, false);
    if (offer == Offer::Hidden) return;
    // Both answers are needed: the state of this offer, and whether this kind can be offered now.
    const bool isReady = offer == Offer::Ready && Shell.Ads().CanOffer(Kind);
    // Counted only when the button can be pressed, so a disabled one does not count as an offer.
    if (isReady) Shell.Ads().TrackAdOffered(Kind, result.SessionId);

    Button& key = Ui.Button(dock, "#rewarded-double.ad-button.video-bonus", {}, [this] { Shell.Ads().Request(Kind); });
    key.SetEnabled(isReady);
    Element& row = AppVisuals::Row(key, "video-bonus-row").SetPickable(false);
    // Returns the part so that the caller can put its text after the picture.
    const auto addPart = [&](std::string_view mark, std::string_view art, const engine::Color& ink) -> Element& {
        Element& part = AppVisuals::Row(row, "video-bonus-part").AddClass(mark).SetPickable(false);
        part.Add<AppArt>({}, art, ink).SetPickable(false);
        return part;
    };
    AppVisuals::Text(addPart("lead", "coin", AppVisuals::Gold), "X2", true).AddClass("video-bonus-amount");
    // Gems are shown as a range because the bonus lies between two limits, unlike the gold, which
    // is always doubled.
    AppVisuals::Text(addPart("divided", "gem", engine::Color::White),
                     std::to_string(ProgressionService::ResultDoubleBonusGemsMin) + "–" +
                         std::to_string(ProgressionService::ResultDoubleBonusGemsMax),
                     true);
    Element& foot = AppVisuals::Row(key, "video-bonus-foot").SetPickable(false);
    AppVisuals::Text(foot, Loc::T("result.video-bonus.watch"), true).AddClass("video-bonus-watch");
    foot.Add(".video-bonus-mark").SetPickable(false).Add<AppArt>({}, "play-triangle").SetPickable(false);
}

} // namespace presentation
