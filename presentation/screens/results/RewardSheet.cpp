/*
 * Explains what the pending match result paid out: gold by reason, then gems, then the bags it
 * brought, then small notes on limits and the top scorer. Build reads the result out of the
 * profile and passes the same profile to AddGold and AddBags, which only add elements to the
 * sheet. Nothing is granted or saved here. AddBags matches the ids in the result against the bags
 * the profile still holds, so its part can change once a bag has gone.
 */
#include "presentation/screens/results/RewardSheet.h"

#include <algorithm>
#include <array>

#include "app/catalogues/ClubSquad.h"
#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/profile/rewards/DailyQuickRewardRules.h"
#include "base/EnumNames.h"
#include "presentation/screens/results/ResultsScreen.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::BagRules;

void RewardSheet::Build(const std::string& /*id*/) {
    const auto profile = Shell.Profile();
    const app::MatchResultData& result = profile->PendingResult;
    Element& sheet = Ui.Sheet("reward-sheet", Loc::T("result.paid.title"));
    AddGold(sheet, *profile);
    if (result.GemCredits > 0)
        AppVisuals::Text(sheet, Loc::P("result.gems", result.GemCredits, result.GemCredits), false);
    AddBags(sheet, *profile);

    // The text is put together before the call whether or not it is due; isDue only decides if it
    // reaches the sheet.
    const auto addSmall = [&](bool isDue, const std::string& text) {
        if (isDue) AppVisuals::Text(sheet, text, false).AddClass("small");
    };
    addSmall(result.SmallBagLimitReached, Loc::F("result.paid.small-limit", BagRules::SmallBagsPerDay));
    addSmall(app::DailyQuickRewardRules::LimitReached(result),
             Loc::F("result.paid.quick-limit", app::DailyQuickRewardRules::DailyLimit));
    addSmall(result.PracticeBagsFull, Loc::F("result.practice-bags-full", BagRules::MostPracticeBagsWaiting));
    // An empty string means nobody earned the club anything worth naming, and the line is then
    // left out.
    const std::string best = ResultsScreen::Contributor(*profile, result);
    addSmall(!best.empty(), Loc::F("result.paid.top-scorer", best));
}

void RewardSheet::AddGold(Element& sheet, const app::ProfileData& profile) {
    const app::MatchResultData& result = profile.PendingResult;
    // The first two lines share their place between two reasons: a played match that was not won
    // still shows its base gold, and a clear is worded differently once the profile has a career
    // run behind it.
    const std::array<std::pair<std::string_view, int>, 4> lines{{
        {result.Won() ? "result.paid.win" : "result.paid.played", result.BaseCredits},
        {profile.CareerRuns > 0 ? "result.paid.run-clear" : "result.paid.first-clear", result.FirstClearCredits},
        {"result.paid.new-goals", result.StarCredits},
        {"result.paid.slots-full", result.SlotsFullCredits},
    }};
    for (const auto& [reason, gold] : lines) {
        // Reasons that paid nothing get no row. With amounts of 120, 0, 30 and 0 the sheet shows
        // two rows, "+120" and "+30".
        if (gold < 1) continue;
        Element& row = AppVisuals::Row(sheet, "record-row");
        AppVisuals::Text(row, Loc::T(reason), false);
        Element& amount = AppVisuals::Row(row, "row");
        amount.Add<AppArt>({}, "coin", AppVisuals::Gold);
        AppVisuals::Text(amount, "+" + Loc::Amount(gold), true);
    }
}

void RewardSheet::AddBags(Element& sheet, const app::ProfileData& profile) {
    const app::MatchResultData& result = profile.PendingResult;
    const std::string& daily = result.DailyQuickBagId;
    for (const app::BagData& bag : profile.Bags) {
        // The result names up to three bags, and an id it leaves empty stands for none. The empty
        // check keeps a bag without an id from matching such a blank.
        if (bag.Id.empty() || (bag.Id != result.BagId && bag.Id != result.PracticeBagId && bag.Id != daily)) continue;
        Element& row = AppVisuals::Row(sheet, "result-bag-line");
        row.Add<AppArt>({}, "bag-" + std::string(base::NameOf(bag.Type)));
        AppVisuals::Text(row, bag.Id == daily ? Loc::T("result.paid.daily-ready") : BagRules::DisplayName(bag.Type),
                         false);
        // Only the daily bag goes on to list its gold and cards; the others stop at their name.
        if (bag.Id != daily) continue;
        AppVisuals::Text(sheet, Loc::F("result.paid.coins-inside", bag.Gold), false);
        for (const app::BagCardData& card : bag.Cards) {
            const std::string name = app::ClubSquad::CardName(profile, *app::CardCatalog::Find(card.CardId));
            AppVisuals::Text(sheet, name + " ×" + Loc::Amount(card.Copies), false);
        }
    }
    // The result still names the daily bag but the profile no longer holds it, so it is reported
    // as collected.
    if (!daily.empty() && std::ranges::find(profile.Bags, daily, &app::BagData::Id) == profile.Bags.end())
        AppVisuals::Text(sheet, Loc::T("result.paid.daily-collected"), false);
}

} // namespace presentation
