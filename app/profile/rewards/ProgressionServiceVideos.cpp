/*
 * Pays rewards for videos in two steps. A Begin method checks the matching offer and stores an
 * in-flight claim with its reward already fixed; a Complete method finds that claim by id and
 * kind, then either awards or interrupts it. Each offer needs `ClaimInFlight` to be false, so
 * these methods run one claim at a time. Leaving the in-flight state is what stops a second
 * completion from paying again. Daily counts go through `DailyLimit`, and the gold and gems videos
 * share `FreeVideo`.
 */
#include <algorithm>

#include "app/profile/DayCounts.h"
#include "app/profile/rewards/BagAndCardOperations.h"
#include "app/profile/rewards/EarnedGems.h"
#include "app/profile/rewards/MatchRewards.h"
#include "app/profile/rewards/ProgressionService.h"
#include "base/Clock.h"
#include "base/Hash.h"
#include "base/LocalDay.h"
#include "base/Numbers.h"

namespace app {

using BagAndCardOperations::ClaimInFlight;
using BagAndCardOperations::Cut;
using BagAndCardOperations::FindBag;
using MatchRewards::ValidateDay;

namespace {

/// What videos pay so many times a day: where the profile keeps the day and its count.
struct DailyLimit {
    std::string ProfileData::*Day;
    std::int32_t ProfileData::*Count;
    std::int32_t Most;

    // Only reads the profile. The stored day and count are moved on in `HasRoom`, when a claim
    // completes.
    std::int32_t Left(const ProfileData& profile, const std::string& localDay) const {
        return DayCounts::Left(profile.*Day, profile.*Count, Most, localDay);
    }
    /// Whether the claim may still be counted. It belongs to the latest of the days that it has seen.
    bool HasRoom(ProfileData& profile, const RewardClaimData& claim, const std::string& localDay) const {
        // Days are compared as text and the later one wins. A claim begun before midnight and
        // finished after it counts for the new day; one finished on an earlier day, after the
        // clock was turned back, counts for the day it began. The caller raises the count itself
        // once it decides to pay.
        DayCounts::Turn(profile.*Day, profile.*Count, std::max(localDay, claim.StartedLocalDay));
        return profile.*Count < Most;
    }
};

constexpr DailyLimit ResultDoubles{&ProfileData::LastRewardLocalDay, &ProfileData::RewardClaimsToday,
                                   ProgressionService::ResultDoublesPerDay};
constexpr DailyLimit BagCuts{&ProfileData::LastAdCutLocalDay, &ProfileData::AdCutClaimsToday, BagRules::AdCutsPerDay};
constexpr DailyLimit BagGoldDoubles{&ProfileData::BagGoldDoubleLocalDay, &ProfileData::BagGoldDoublesToday,
                                    ProgressionService::BagGoldDoublesPerDay};

/// A video that pays by itself, more each time in a day, and then rests.
struct FreeVideo {
    RewardClaimKind Kind;
    DailyLimit Daily;
    // The moment the rest ends, written when a video completes.
    std::int64_t ProfileData::*Next;
    std::int64_t RestTicks;
    // One amount for each video seen in the day; later videos repeat the last.
    std::array<std::int32_t, 3> Amounts;
    // The claim's field that receives the amount, which decides whether the video pays gold or
    // gems.
    std::int32_t RewardClaimData::*Pays;
    const char* Refusal;

    std::int32_t NextAmount(const ProfileData& profile, const std::string& localDay) const {
        // Turns what is left into what was seen. With a limit of 5 and 3 left, 2 were seen and the
        // third amount is next; with none left the index 5 is held at 2, so it stays inside the
        // array.
        const std::int32_t seen = Daily.Most - Daily.Left(profile, localDay);
        return Amounts[std::min(static_cast<std::size_t>(seen), Amounts.size() - 1)];
    }
    /// 0 when there is nothing to wait for. A time further ahead than any rest comes from a clock that was turned back.
    std::int64_t WaitUntil(const ProfileData& profile, std::int64_t nowUtcTicks) const {
        // With a rest of 100 ticks and the time at 1000, a stored 1050 is returned, while 1000
        // gives 0 because the rest is over and 1200 gives 0 because it is 200 ahead.
        const std::int64_t next = profile.*Next;
        return next > nowUtcTicks && next - nowUtcTicks <= RestTicks ? next : 0;
    }
    bool CanOffer(const ProfileData& profile, const std::string& localDay, std::int64_t nowUtcTicks) const {
        ValidateDay(localDay);
        // Gold and gems videos both ask `GoldVideoOpen`, so they become available together.
        return ProgressionService::GoldVideoOpen(profile, localDay) && Daily.Left(profile, localDay) > 0 &&
               WaitUntil(profile, nowUtcTicks) == 0 && !ClaimInFlight(profile);
    }
    RewardClaimData Begin(ProfileData& profile, const std::string& localDay, std::int64_t nowUtcTicks) const;
    bool Complete(ProfileData& profile, std::string_view claimId, const std::string& localDay,
                  std::int64_t nowUtcTicks) const;
};

constexpr FreeVideo GoldVideo{
    RewardClaimKind::GoldVideo,
    {&ProfileData::GoldVideoLocalDay, &ProfileData::GoldVideosToday, ProgressionService::GoldVideosPerDay},
    &ProfileData::GoldVideoNextUtcTicks,
    ProgressionService::GoldVideoCooldownSeconds* base::TicksPerSecond,
    ProgressionService::GoldVideoAmounts,
    &RewardClaimData::Credits,
    "Free gold is not available."};
constexpr FreeVideo GemsVideo{
    RewardClaimKind::GemsVideo,
    {&ProfileData::GemsVideoLocalDay, &ProfileData::GemsVideosToday, ProgressionService::GemsVideosPerDay},
    &ProfileData::GemsVideoNextUtcTicks,
    ProgressionService::GemsVideoCooldownSeconds* base::TicksPerSecond,
    ProgressionService::GemsVideoAmounts,
    &RewardClaimData::Gems,
    "Free gems are not available."};

/// Forgets what ended on earlier days, except what doubled the result that is still shown.
void Prune(ProfileData& profile, const std::string& localDay) {
    std::erase_if(profile.RewardClaims, [&](const RewardClaimData& claim) {
        // `ResultDoubled` finds the awarded claim by its session. If that claim were dropped
        // overnight, a result still pending could be doubled again.
        const bool ofPendingResult = profile.HasPendingResult && claim.SessionId == profile.PendingResult.SessionId;
        // A claim in flight is kept however old it is, so a video that runs past midnight can
        // still be completed.
        return claim.State != RewardClaimState::InFlight && claim.StartedLocalDay < localDay && !ofPendingResult;
    });
}

// The common end of every Begin method, called after the offer was checked. Pruning and adding can
// move the stored claims, so no pointer into `RewardClaims` may be held across it. The caller gets
// a copy, which does not follow later changes of state; its id is what leads back to the stored
// claim.
RewardClaimData Begin(ProfileData& profile, RewardClaimKind kind, const std::string& localDay, RewardClaimData claim) {
    Prune(profile, localDay);
    claim.Id = base::NewIdentifier();
    claim.Kind = kind;
    claim.StartedLocalDay = localDay;
    profile.RewardClaims.push_back(claim);
    return claim;
}

/// Null unless the claim is in flight and of that kind.
RewardClaimData* InFlight(ProfileData& profile, std::string_view claimId, RewardClaimKind kind) {
    // The first claim with the id decides. If it has ended or is of another kind the answer is
    // null, and a Complete method then returns false without changing it. The pointer holds only
    // while the list is not added to or pruned.
    for (RewardClaimData& claim : profile.RewardClaims)
        if (claim.Id == claimId)
            return claim.State == RewardClaimState::InFlight && claim.Kind == kind ? &claim : nullptr;
    return nullptr;
}

// Returns false so that a Complete method can end the claim and report failure in one statement.
// The claim stays in the list until `Prune` drops it on a later day.
bool Interrupt(RewardClaimData& claim) {
    claim.State = RewardClaimState::Interrupted;
    return false;
}

// Pays what the claim has stored, not what the profile would offer now. Claims for other rewards,
// such as a bag cut, also end here, for the new state and the restart of `MatchesSinceAd`.
bool Award(ProfileData& profile, RewardClaimData& claim) {
    profile.Credits = base::CheckedAdd(profile.Credits, claim.Credits);
    EarnedGems::PayRewarded(profile, claim.Gems);
    profile.MatchesSinceAd = 0;
    claim.State = RewardClaimState::Awarded;
    return true;
}

RewardClaimData FreeVideo::Begin(ProfileData& profile, const std::string& localDay, std::int64_t nowUtcTicks) const {
    base::Require(CanOffer(profile, localDay, nowUtcTicks), Refusal);
    RewardClaimData claim;
    // The amount is fixed when the video begins, so a change of day before it completes does not
    // alter the payment.
    claim.*Pays = NextAmount(profile, localDay);
    // The namespace is needed: inside this method a plain `Begin` would find the method itself.
    return app::Begin(profile, Kind, localDay, std::move(claim));
}

bool FreeVideo::Complete(ProfileData& profile, std::string_view claimId, const std::string& localDay,
                         std::int64_t nowUtcTicks) const {
    ValidateDay(localDay);
    RewardClaimData* claim = InFlight(profile, claimId, Kind);
    if (!claim) return false;
    // `HasRoom` must come before the count is raised, because it first moves the count to the
    // right day. A claim without room is interrupted and pays nothing.
    if (!Daily.HasRoom(profile, *claim, localDay)) return Interrupt(*claim);
    // The parentheses are needed, as `++` binds tighter than `.*` and would otherwise apply to the
    // profile.
    ++(profile.*Daily.Count);
    // The rest runs from the completion, not from the start of the video.
    profile.*Next = nowUtcTicks + RestTicks;
    return Award(profile, *claim);
}

} // namespace

// --- A match's result ---

bool ProgressionService::CanOfferResultDouble(const ProfileData& profile, const std::string& localDay) const {
    ValidateDay(localDay);
    const MatchResultData& result = profile.PendingResult;
    // The result must have paid some gold or gems, since twice nothing is nothing. The daily count
    // is not asked here.
    return profile.HasPendingResult && MatchGold(result) + result.GemCredits > 0 && !ResultDoubled(profile) &&
           !ClaimInFlight(profile);
}

RewardClaimData ProgressionService::BeginResultDoubleClaim(ProfileData& profile, const std::string& localDay) {
    base::Require(CanOfferResultDouble(profile, localDay), "Doubling is not available.");
    const MatchResultData& result = profile.PendingResult;
    RewardClaimData claim;
    // The session ties the award to this result, and `ResultDoubled` looks for it later.
    claim.SessionId = result.SessionId;
    claim.Credits = MatchGold(result);
    // The gems are the result's own plus a bonus: 3 gems and a bonus of 2 make a claim of 5. The
    // gold has no bonus.
    claim.Gems = result.GemCredits + ResultDoubleBonusGems(result.SessionId);
    return Begin(profile, RewardClaimKind::ResultDouble, localDay, std::move(claim));
}

bool ProgressionService::CompleteResultDoubleClaim(ProfileData& profile, std::string_view claimId,
                                                   const std::string& localDay) {
    ValidateDay(localDay);
    // The pending result is not looked at again; the amounts stored at the start are paid even if
    // it is no longer pending.
    RewardClaimData* claim = InFlight(profile, claimId, RewardClaimKind::ResultDouble);
    if (!claim) return false;
    // Counted up to the limit, which stops nobody.
    if (ResultDoubles.HasRoom(profile, *claim, localDay)) ++profile.RewardClaimsToday;
    return Award(profile, *claim);
}

bool ProgressionService::ResultDoubled(const ProfileData& profile) {
    return profile.HasPendingResult &&
           std::any_of(profile.RewardClaims.begin(), profile.RewardClaims.end(), [&](const RewardClaimData& claim) {
               // The kind is not compared, because `BeginResultDoubleClaim` is the only Begin
               // method that fills in a session.
               return claim.State == RewardClaimState::Awarded && claim.SessionId == profile.PendingResult.SessionId;
           });
}

// Picks the bonus from a hash of the session id, so the same match gives the same number however
// often it is asked. Both ends can occur: for a range of 2 to 5 there are 4 amounts, and
// remainders 0 to 3 give 2 to 5.
std::int32_t ProgressionService::ResultDoubleBonusGems(std::string_view sessionId) {
    constexpr std::uint32_t amounts = ResultDoubleBonusGemsMax - ResultDoubleBonusGemsMin + 1;
    return ResultDoubleBonusGemsMin + static_cast<std::int32_t>(base::Hash32(sessionId) % amounts);
}

std::int32_t ProgressionService::ResultDoublesLeft(const ProfileData& profile, const std::string& localDay) {
    return ResultDoubles.Left(profile, localDay);
}

// --- A bag's wait ---

bool ProgressionService::CanOfferBagCut(const ProfileData& profile, std::string_view bagId, const std::string& localDay,
                                        std::int64_t nowUtcTicks) const {
    ValidateDay(localDay);
    const BagData* bag = FindBag(profile, bagId);
    // Practice bags have their own claim. A wait of `FreeFinishSeconds` or less is not offered a
    // video either, the same bound below which a completed cut removes the rest.
    return bag && bag->Type != BagType::Practice &&
           BagRules::RemainingSeconds(*bag, nowUtcTicks) > BagRules::FreeFinishSeconds &&
           BagCutsLeft(profile, localDay) > 0 && !ClaimInFlight(profile);
}

RewardClaimData ProgressionService::BeginBagCutClaim(ProfileData& profile, std::string_view bagId,
                                                     const std::string& localDay, std::int64_t nowUtcTicks) {
    base::Require(CanOfferBagCut(profile, bagId, localDay, nowUtcTicks), "Bag speed-up is not available.");
    RewardClaimData claim;
    claim.BagId = bagId;
    // The full cut is stored, and is limited to the time left only at completion, since the wait
    // goes on during the video.
    claim.CutSeconds = BagRules::AdCutSeconds;
    return Begin(profile, RewardClaimKind::BagCut, localDay, std::move(claim));
}

bool ProgressionService::CompleteBagCutClaim(ProfileData& profile, std::string_view claimId,
                                             const std::string& localDay, std::int64_t nowUtcTicks) {
    ValidateDay(localDay);
    RewardClaimData* claim = InFlight(profile, claimId, RewardClaimKind::BagCut);
    if (!claim) return false;
    const bool room = BagCuts.HasRoom(profile, *claim, localDay);
    BagData* bag = FindBag(profile, claim->BagId);
    // A bag that is gone or a full day ends the claim without using up one of the day's cuts.
    if (!bag || !room) return Interrupt(*claim);

    BagRules::Touch(profile, nowUtcTicks);
    // Never cuts more than is left: a cut of 1800 seconds on a wait of 1000 takes 1000.
    Cut(*bag, std::min(claim->CutSeconds, BagRules::RemainingSeconds(*bag, nowUtcTicks)));
    // Read again after the cut, to see if the remainder is small enough to drop. A wait of 2000
    // cut by 1800 leaves 200, which also goes if the free limit is 300.
    const std::int32_t left = BagRules::RemainingSeconds(*bag, nowUtcTicks);
    if (left <= BagRules::FreeFinishSeconds) Cut(*bag, left);
    ++profile.AdCutClaimsToday;
    return Award(profile, *claim);
}

std::int32_t ProgressionService::BagCutsLeft(const ProfileData& profile, const std::string& localDay) {
    return BagCuts.Left(profile, localDay);
}

// --- A practice bag ---

bool ProgressionService::CanOfferPracticeOpen(const ProfileData& profile, std::string_view bagId) const {
    const BagData* bag = FindBag(profile, bagId);
    // Practice bags have no daily limit and no wait to check, so neither a day nor a time is
    // needed.
    return bag && bag->Type == BagType::Practice && !ClaimInFlight(profile);
}

RewardClaimData ProgressionService::BeginPracticeOpenClaim(ProfileData& profile, std::string_view bagId,
                                                           const std::string& localDay) {
    // Checked here because `CanOfferPracticeOpen` takes no day, yet the claim stores one for
    // `Prune` to compare.
    ValidateDay(localDay);
    base::Require(CanOfferPracticeOpen(profile, bagId), "The practice bag cannot be opened.");
    RewardClaimData claim;
    claim.BagId = bagId;
    claim.Gems = BagRules::PracticeAdGems;
    return Begin(profile, RewardClaimKind::PracticeOpen, localDay, std::move(claim));
}

bool ProgressionService::CompletePracticeOpenClaim(ProfileData& profile, std::string_view claimId) {
    RewardClaimData* claim = InFlight(profile, claimId, RewardClaimKind::PracticeOpen);
    if (!claim) return false;
    const BagData* bag = FindBag(profile, claim->BagId);
    // The bag is looked up again, as it may have gone since the video began; then no gems are
    // paid.
    if (!bag || bag->Type != BagType::Practice) return Interrupt(*claim);
    // The claim is still used after this call, so opening a bag must not add to or remove from
    // `RewardClaims`.
    BagAndCardOperations::Open(profile, claim->BagId);
    return Award(profile, *claim);
}

// --- Free gold and gems ---

bool ProgressionService::CanOfferGoldVideo(const ProfileData& profile, const std::string& localDay,
                                           std::int64_t nowUtcTicks) const {
    return GoldVideo.CanOffer(profile, localDay, nowUtcTicks);
}

RewardClaimData ProgressionService::BeginGoldVideoClaim(ProfileData& profile, const std::string& localDay,
                                                        std::int64_t nowUtcTicks) {
    return GoldVideo.Begin(profile, localDay, nowUtcTicks);
}

bool ProgressionService::CompleteGoldVideoClaim(ProfileData& profile, std::string_view claimId,
                                                const std::string& localDay, std::int64_t nowUtcTicks) {
    return GoldVideo.Complete(profile, claimId, localDay, nowUtcTicks);
}

bool ProgressionService::CanOfferGemsVideo(const ProfileData& profile, const std::string& localDay,
                                           std::int64_t nowUtcTicks) const {
    return GemsVideo.CanOffer(profile, localDay, nowUtcTicks);
}

RewardClaimData ProgressionService::BeginGemsVideoClaim(ProfileData& profile, const std::string& localDay,
                                                        std::int64_t nowUtcTicks) {
    return GemsVideo.Begin(profile, localDay, nowUtcTicks);
}

bool ProgressionService::CompleteGemsVideoClaim(ProfileData& profile, std::string_view claimId,
                                                const std::string& localDay, std::int64_t nowUtcTicks) {
    return GemsVideo.Complete(profile, claimId, localDay, nowUtcTicks);
}

std::int32_t ProgressionService::NextGoldVideo(const ProfileData& profile, const std::string& localDay) {
    // Gives an amount even when no video can be had now; `CanOfferGoldVideo` answers that.
    return GoldVideo.NextAmount(profile, localDay);
}

std::int32_t ProgressionService::NextGemsVideo(const ProfileData& profile, const std::string& localDay) {
    return GemsVideo.NextAmount(profile, localDay);
}

std::int32_t ProgressionService::GoldVideosLeft(const ProfileData& profile, const std::string& localDay) {
    return GoldVideo.Daily.Left(profile, localDay);
}

std::int32_t ProgressionService::GemsVideosLeft(const ProfileData& profile, const std::string& localDay) {
    return GemsVideo.Daily.Left(profile, localDay);
}

bool ProgressionService::GoldVideoOpen(const ProfileData& profile, const std::string& localDay) {
    // Opens on the second club day, or already on the first after enough rewarded matches.
    return ClubDay(profile, localDay) >= 2 || profile.CompletedRewardMatches >= GoldVideoFirstMatches;
}

bool ProgressionService::GemsVideoOpen(const ProfileData& profile, const std::string& localDay) {
    // `FreeVideo::CanOffer` asks `GoldVideoOpen` directly, so a separate rule for gems would have
    // to be put there as well.
    return GoldVideoOpen(profile, localDay);
}

std::int64_t ProgressionService::GoldVideoWaitUntil(const ProfileData& profile, std::int64_t nowUtcTicks) {
    // A 0 means only that no rest is running. The day's limit or another claim can still prevent
    // the offer.
    return GoldVideo.WaitUntil(profile, nowUtcTicks);
}

std::int64_t ProgressionService::GemsVideoWaitUntil(const ProfileData& profile, std::int64_t nowUtcTicks) {
    return GemsVideo.WaitUntil(profile, nowUtcTicks);
}

// --- The daily gift ---

bool ProgressionService::CanOfferGiftDouble(const ProfileData& profile, const std::string& localDay) const {
    ValidateDay(localDay);
    // Only today's gift can be doubled, once, and only if it held something.
    return profile.LastDailyGiftLocalDay == localDay && profile.GiftDoubledLocalDay != localDay &&
           profile.LastGiftGold + profile.LastGiftGems > 0 && !ClaimInFlight(profile);
}

RewardClaimData ProgressionService::BeginGiftDoubleClaim(ProfileData& profile, const std::string& localDay) {
    base::Require(CanOfferGiftDouble(profile, localDay), "The gift cannot be doubled.");
    RewardClaimData claim;
    claim.Credits = profile.LastGiftGold;
    claim.Gems = profile.LastGiftGems;
    return Begin(profile, RewardClaimKind::GiftDouble, localDay, std::move(claim));
}

bool ProgressionService::CompleteGiftDoubleClaim(ProfileData& profile, std::string_view claimId) {
    RewardClaimData* claim = InFlight(profile, claimId, RewardClaimKind::GiftDouble);
    if (!claim) return false;
    // The day comes from the claim. A video finished after midnight marks the gift of the day it
    // began, and leaves the next day's gift free to be doubled.
    if (profile.GiftDoubledLocalDay == claim->StartedLocalDay) return Interrupt(*claim);
    profile.GiftDoubledLocalDay = claim->StartedLocalDay;
    return Award(profile, *claim);
}

// --- The gold of the bag opened last ---

bool ProgressionService::CanOfferBagGoldDouble(const ProfileData& profile, const std::string& localDay) const {
    ValidateDay(localDay);
    return !profile.LastOpenedBagId.empty() && profile.LastOpenedBagGold > 0 &&
           BagGoldDoublesLeft(profile, localDay) > 0 && !ClaimInFlight(profile);
}

RewardClaimData ProgressionService::BeginBagGoldDoubleClaim(ProfileData& profile, const std::string& localDay) {
    base::Require(CanOfferBagGoldDouble(profile, localDay), "The bag's coins cannot be doubled.");
    RewardClaimData claim;
    // The bag's id goes with the gold, so completion can tell if another bag was opened in the
    // meantime.
    claim.BagId = profile.LastOpenedBagId;
    claim.Credits = profile.LastOpenedBagGold;
    return Begin(profile, RewardClaimKind::BagGoldDouble, localDay, std::move(claim));
}

bool ProgressionService::CompleteBagGoldDoubleClaim(ProfileData& profile, std::string_view claimId,
                                                    const std::string& localDay) {
    ValidateDay(localDay);
    RewardClaimData* claim = InFlight(profile, claimId, RewardClaimKind::BagGoldDouble);
    if (!claim) return false;
    const bool room = BagGoldDoubles.HasRoom(profile, *claim, localDay);
    // A full day, another bag opened since, or gold already doubled ends the claim unpaid.
    if (!room || profile.LastOpenedBagId != claim->BagId || profile.LastOpenedBagGold == 0) return Interrupt(*claim);
    // Clearing the gold makes `CanOfferBagGoldDouble` refuse this bag from now on. The payment is
    // not affected, as the claim has its own copy of the amount.
    profile.LastOpenedBagGold = 0;
    ++profile.BagGoldDoublesToday;
    return Award(profile, *claim);
}

std::int32_t ProgressionService::BagGoldDoublesLeft(const ProfileData& profile, const std::string& localDay) {
    return BagGoldDoubles.Left(profile, localDay);
}

// --- All claims ---

void ProgressionService::InterruptRewardClaims(ProfileData& profile) {
    // Interrupted claims can no longer be found by the Complete methods, so a video that reports
    // back late pays nothing.
    for (RewardClaimData& claim : profile.RewardClaims)
        if (claim.State == RewardClaimState::InFlight) Interrupt(claim);
}

// Ends one claim the same way. An unknown id, or a claim that was already awarded, changes
// nothing.
void ProgressionService::CancelRewardClaim(ProfileData& profile, std::string_view id) {
    for (RewardClaimData& claim : profile.RewardClaims)
        if (claim.Id == id && claim.State == RewardClaimState::InFlight) Interrupt(claim);
}

std::int32_t ProgressionService::ClubDay(const ProfileData& profile, const std::string& localDay) {
    if (profile.FirstLocalDay.empty()) return 1;
    // Counts from 1: the first day is 1 and the next is 2. A day before the first, as with a clock
    // turned back, would give 0 or less and is held at 1.
    return std::max(1, base::LocalDay::DaysBetween(profile.FirstLocalDay, localDay) + 1);
}

bool ProgressionService::NoteFirstDay(ProfileData& profile, const std::string& localDay) {
    ValidateDay(localDay);
    // The first day is written once and then stays. True tells the caller that the profile was
    // changed.
    if (!profile.FirstLocalDay.empty()) return false;
    profile.FirstLocalDay = localDay;
    return true;
}

} // namespace app
