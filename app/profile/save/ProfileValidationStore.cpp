/*
 * Checks the store side of a stored profile: purchased and earned gems, daily matches, videos and
 * gifts, the card shop, and reward claims. CheckStore takes the sections one after another and
 * bounds the gem ledger before anything walks it. CheckRewardClaims goes through the claims once
 * and holds each against the terms of its kind, which lie in one table. It also remembers what it
 * has met, so that claims can be compared with each other as well as with the pending result.
 */
#include <array>
#include <limits>

#include "app/catalogues/ClubIdentity.h"
#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/ShopRules.h"
#include "app/economy/StoreCatalog.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/matches/DailyMatch.h"
#include "app/profile/rewards/EarnedGems.h"
#include "app/profile/rewards/MatchRewards.h"
#include "app/profile/rewards/ProgressionService.h"
#include "app/profile/save/ProfileValidation.h"
#include "base/EnumNames.h"
#include "base/Lists.h"

namespace app::ProfileValidation {
namespace {

void CheckDailyMatches(const ProfileData& profile) {
    const std::string& last = profile.DailyMatchLocalDay;
    Require((last.empty() || DailyMatch::IsDay(last)) && profile.DailyMatchesPlayed >= 0,
            "Invalid daily match record.");
    constexpr const char* history = "Invalid daily match history.";
    Require(profile.DailyHistory.size() <= DailyMatch::HistoryDays, history);
    // Empty at first, so that any valid day comes after it. The strict comparison then demands
    // rising days in text order and refuses the same day twice. The view points into the profile's
    // own entry, so it stays valid into the next step.
    std::string_view before;
    for (const DailyDayData& played : profile.DailyHistory) {
        Require(
            DailyMatch::IsDay(played.Day) && played.Day > before && played.RivalId == DailyMatch::RivalFor(played.Day),
            history);
        before = played.Day;
    }
}

void CheckTrophyOffers(const ProfileData& profile) {
    const auto isChapter = [](const std::string& id) { return base::Contains(CareerCatalog::ChapterIds(), id); };
    Require(AreValidOnce(profile.TrophyOffersTaken, isChapter) && AreValidOnce(profile.TrophyOffersShown, isChapter),
            "Invalid trophy offer record.");
}

void CheckGems(const ProfileData& profile) {
    // Accepts every id, so that AreValidOnce is left with the test for repeats.
    const auto any = [](const std::string&) { return true; };
    Require(profile.GemGrantIds.size() <= EarnedGems::MaxGrantKeys && AreValidOnce(profile.GemGrantIds, any) &&
                profile.GemsEarnedLifetime >= 0,
            "Invalid earned-gem record.");

    std::unordered_set<std::string_view> transactions;
    std::int64_t credited = 0;
    for (const GemPurchaseData& purchase : profile.GemLedger) {
        // Each purchase must have brought gems or gold. The insertion both tests and records the
        // transaction: its second value is false for an id met before.
        Require(!IsBlank(purchase.TransactionId) && !IsBlank(purchase.ProductId) && purchase.Gems >= 0 &&
                    purchase.Gold >= 0 && (purchase.Gems > 0 || purchase.Gold > 0) &&
                    transactions.insert(purchase.TransactionId).second,
                "Invalid gem purchase record.");
        ProfileData::ValidateRewardDay(purchase.LocalDay);
        credited += purchase.Gems;
    }
    // The ledger is bounded, so old purchases may be missing from the sum while the lifetime total
    // still has them: entries of 100 and 500 gems need a total of at least 600. The sum cannot be
    // negative, so neither can the total, and the comparison with zero below is enough.
    Require(credited <= profile.GemsPurchasedLifetime, "Credited gems exceed the lifetime total.");

    const auto isPack = [](const std::string& id) { return StoreCatalog::FindPack(id) != nullptr; };
    Require(AreValidOnce(profile.BonusPaidProductIds, isPack), "Invalid first-purchase record.");
    Require(profile.BonusPaidProductIds.empty() || profile.GemsPurchasedLifetime != 0,
            "A paid first-purchase bonus requires a purchase.");
}

void CheckVideosAndGifts(const ProfileData& profile) {
    constexpr std::int32_t most = BagRules::MostRewardedViewsADay;
    Require(profile.PurchasesLifetime >= 0 && profile.MatchesSinceAd >= 0 &&
                IsWithin(profile.GoldVideosToday, 0, most) && profile.GoldVideoNextUtcTicks >= 0 &&
                IsWithin(profile.LastGiftGold, 0, BagRules::MostRewardedGold) &&
                IsWithin(profile.LastGiftGems, 0, BagRules::MostRewardedGems),
            "Invalid ad record.");
    RequireDay(profile.GoldVideoLocalDay, profile.GoldVideosToday, "Gold videos require their local day.");
    Require(IsWithin(profile.GemsVideosToday, 0, most) && profile.GemsVideoNextUtcTicks >= 0, "Invalid ad record.");
    RequireDay(profile.GemsVideoLocalDay, profile.GemsVideosToday, "Gems videos require their local day.");
    Require(IsWithin(profile.LastOpenedBagGold, 0, BagRules::MostDoubledBagGold) &&
                IsWithin(profile.BagGoldDoublesToday, 0, most),
            "Invalid bag-gold record.");
    RequireDay(profile.BagGoldDoubleLocalDay, profile.BagGoldDoublesToday, "Bag-gold doubles require their local day.");
    RequireDay(profile.GiftDoubledLocalDay);
    RequireDay(profile.LastDailyGiftLocalDay, profile.DailyGiftsClaimed, "A claimed gift requires its local day.");
}

void CheckCardShop(const ProfileData& profile) {
    const std::vector<ShopOfferData>& offers = profile.ShopOffers;
    RequireDay(profile.ShopLocalDay, static_cast<std::int32_t>(offers.size()), "Shop offers require their local day.");
    Require(offers.size() <= ShopRules::MaxStoredSlots, "Invalid shop offer count.");
    // Copies and price are computed again from ShopRules, so a change to those rules makes stored
    // offers invalid unless they are replaced before this check. Targets start at 2, which leaves
    // no valid offer for a card whose MaxLevel is 1.
    const auto isValid = [](const ShopOfferData& offer) {
        const CardDefinition* card = CardCatalog::Find(offer.CardId);
        return card && IsWithin(offer.TargetLevel, 2, card->MaxLevel) && offer.Copies == ShopRules::Copies(*card) &&
               offer.GoldPrice == ShopRules::GoldPrice(offer.TargetLevel);
    };
    Require(AreValidOnce(offers, isValid, &ShopOfferData::CardId), "Invalid shop offer.");
    Require(std::count_if(offers.begin(), offers.end(), std::mem_fn(&ShopOfferData::Purchased)) <=
                ShopRules::PurchasesPerDay,
            "Shop purchases exceed the daily cap.");
}

/// What a claim is about, and how much it may pay and cut.
struct ClaimTerms {
    // Decides which id a claim must carry: SessionId for Match, BagId for Bag, and neither for
    // Nothing.
    enum class Subject { Nothing, Match, Bag } About;
    // Left empty in a row of the table, it holds zero alone, so that kind of claim may not give
    // anything in this way.
    struct Range {
        std::int32_t Least = 0;
        std::int32_t Most = 0;

        bool Holds(std::int32_t value) const { return IsWithin(value, Least, Most); }
    };
    Range Credits;
    Range Gems;
    Range CutSeconds;
    const char* Problem;
};

// The value of the kind is the index, so rows must stay in the order of RewardClaimKind and a new
// kind needs its own row. The kind must have been tested with base::IsDefined before. The table is
// static, so the reference stays valid after the return.
const ClaimTerms& TermsOf(RewardClaimKind kind) {
    using enum ClaimTerms::Subject;
    // The gold and gems of a doubled result have no tighter limit here; FitsResult compares them
    // while that result is pending.
    constexpr std::int32_t any = std::numeric_limits<std::int32_t>::max();
    constexpr std::int32_t gold = BagRules::MostRewardedGold, gems = BagRules::MostRewardedGems;
    static constexpr std::array<ClaimTerms, 8> rows = {{
        {Match, {MatchRewards::LossGold, MatchRewards::WinGold}, {}, {}, "Invalid reward claim."}, // ResultCredits
        {Bag, {}, {}, {60, BagRules::LegacyAdCutSeconds}, "Invalid bag-cut claim."},               // BagCut
        {Match, {0, any}, {0, any}, {}, "Invalid reward claim."},                                  // ResultDouble
        {Bag, {}, {1, gems}, {}, "Invalid practice-bag claim."},                                   // PracticeOpen
        {Nothing, {0, gold}, {}, {}, "Invalid home video claim."},                                 // GoldVideo
        {Nothing, {0, gold}, {0, gems}, {}, "Invalid home video claim."},                          // GiftDouble
        {Bag, {1, BagRules::MostDoubledBagGold}, {}, {}, "Invalid bag-gold claim."},               // BagGoldDouble
        {Nothing, {}, {0, gems}, {}, "Invalid home video claim."},                                 // GemsVideo
    }};
    return rows[static_cast<std::size_t>(kind)];
}

void CheckTerms(const ProfileData& profile, const RewardClaimData& claim) {
    using enum ClaimTerms::Subject;
    const ClaimTerms& terms = TermsOf(claim.Kind);
    // The id that the kind asks for must be there and the other must be empty. A BagCut claim, for
    // instance, has a BagId, no SessionId, no gold and no gems, and cuts at least 60 seconds.
    const bool namesSubject = (terms.About == Match ? base::Contains(profile.ProcessedSessionIds, claim.SessionId)
                                                    : claim.SessionId.empty()) &&
                              (terms.About == Bag ? !IsBlank(claim.BagId) : claim.BagId.empty());
    // Some ranges start at zero, so a GiftDouble with neither gold nor gems would pass them.
    const bool givesSomething = claim.Credits > 0 || claim.Gems > 0 || claim.CutSeconds > 0;
    // The range of ResultCredits also holds the sums between the loss gold and the win gold, which
    // this refuses.
    const bool paysWinOrLoss = claim.Credits == MatchRewards::WinGold || claim.Credits == MatchRewards::LossGold;
    Require(namesSubject && givesSomething && terms.Credits.Holds(claim.Credits) && terms.Gems.Holds(claim.Gems) &&
                terms.CutSeconds.Holds(claim.CutSeconds) &&
                (claim.Kind != RewardClaimKind::ResultCredits || paysWinOrLoss),
            terms.Problem);
}

/// Whether a claim on the result that is shown pays what the result paid.
bool FitsResult(const RewardClaimData& claim, const MatchResultData& result) {
    // Only claims about a match come here, so what is not ResultCredits is ResultDouble. Its gems
    // may exceed the result's by the bonus at most: 10 gems and a maximum bonus of 5 would allow
    // 10 to 15.
    if (claim.Kind == RewardClaimKind::ResultCredits) return claim.Credits == result.BaseCredits;
    return claim.Credits == ProgressionService::MatchGold(result) &&
           IsWithin(claim.Gems, result.GemCredits, result.GemCredits + ProgressionService::ResultDoubleBonusGemsMax);
}

} // namespace

void CheckStore(const ProfileData& profile) {
    Require(profile.GemLedger.size() <= StoreCatalog::MaxLedgerEntries, "Gem ledger is over its bound.");
    ClubIdentity::Validate(profile);
    CheckDailyMatches(profile);
    CheckTrophyOffers(profile);
    CheckGems(profile);
    RequireDay(profile.FirstLocalDay);
    CheckVideosAndGifts(profile);
    CheckCardShop(profile);
}

void CheckRewardClaims(const ProfileData& profile) {
    constexpr const char* duplicate = "Duplicate active or awarded reward claim.";
    std::unordered_set<std::string_view> ids;
    std::unordered_set<std::string_view> sessions;
    bool inFlight = false;
    for (const RewardClaimData& claim : profile.RewardClaims) {
        Require(!IsBlank(claim.Id) && ids.insert(claim.Id).second && base::IsDefined(claim.State) &&
                    base::IsDefined(claim.Kind),
                "Invalid reward claim.");
        CheckTerms(profile, claim);
        ProfileData::ValidateRewardDay(claim.StartedLocalDay);

        const bool onResult = TermsOf(claim.Kind).About == ClaimTerms::Subject::Match;
        const bool awarded = claim.State == RewardClaimState::Awarded;
        // One match may have many interrupted claims but only one in any other state. Both kinds
        // of match claim share the set, so a match cannot have one of each.
        if (onResult && claim.State != RewardClaimState::Interrupted)
            Require(sessions.insert(claim.SessionId).second, duplicate);
        if (onResult && awarded)
            Require(profile.LastRewardLocalDay >= claim.StartedLocalDay,
                    "Awarded reward claim has an invalid local day relationship.");
        if (claim.Kind == RewardClaimKind::BagCut && awarded)
            Require(profile.LastAdCutLocalDay >= claim.StartedLocalDay,
                    "Awarded bag-cut claim has an invalid local day relationship.");
        // std::exchange hands back the old value: false for the first claim in flight, true for a
        // second of whatever kind, which then fails.
        if (claim.State == RewardClaimState::InFlight) Require(!std::exchange(inFlight, true), duplicate);
        // Only the pending result is there to compare with; claims on other matches rest on the
        // ranges of TermsOf.
        if (onResult && claim.SessionId == profile.PendingResult.SessionId)
            Require(FitsResult(claim, profile.PendingResult), "Reward claim does not match its rewarded result.");
    }
}

} // namespace app::ProfileValidation
