#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "app/economy/BagRules.h"
#include "app/profile/ProfileData.h"

namespace app {

/// What a match can pay, told before it is played.
struct RewardPreview {
    std::int32_t WinCredits = 0;
    std::int32_t LossCredits = 0;
    std::int32_t FirstClearCredits = 0;
    /// For the stars that the fixture has not earned yet.
    std::int32_t StarCredits = 0;
    std::int32_t StarsAvailable = 0;
    bool GrantsBag = false;
    app::BagType BagType = app::BagType::Small;
    /// Paid when there is no slot for the bag.
    std::int32_t SlotsFullCredits = 0;
    bool GrantsPracticeBag = false;
    bool GrantsDailyQuickBag = false;
    bool SmallBagLimitReached = false;
    bool KingBagHeld = false;

    std::int32_t WinTotalCredits() const { return WinCredits + FirstClearCredits + StarCredits + SlotsFullCredits; }
    bool operator==(const RewardPreview&) const = default;
};

/// How matches, bags, cards, equipment and rewarded videos change a profile. Run the changing operations inside
/// `ProfileRepository::TryUpdate`: an error half-way then changes nothing.
///
/// `localDay` is "yyyy-MM-dd"; `nowUtcTicks` are those of base/Clock.h.
class ProgressionService {
public:
    using LocalDaySource = std::function<std::string()>;

    static constexpr std::int32_t ResultDoublesPerDay = 99;
    static constexpr std::int32_t ResultDoubleBonusGemsMin = 1;
    static constexpr std::int32_t ResultDoubleBonusGemsMax = 5;
    static constexpr std::int32_t GoldVideosPerDay = 3;
    static constexpr std::int32_t GoldVideoCooldownSeconds = 1800;
    static constexpr std::int32_t GoldVideoFirstMatches = 1;
    static constexpr std::int32_t GemsVideosPerDay = 3;
    static constexpr std::int32_t GemsVideoCooldownSeconds = 1800;
    static constexpr std::int32_t BagGoldDoublesPerDay = 2;
    /// For the first, second and third video of a day.
    static constexpr std::array<std::int32_t, 3> GoldVideoAmounts = {100, 125, 175};
    static constexpr std::array<std::int32_t, 3> GemsVideoAmounts = {3, 5, 7};

    explicit ProgressionService(LocalDaySource localDay = Today);

    static std::string Today();

    // --- Match results ---

    /// Turns a finished match into rewards; false when this match was applied before. Without a day, the current one.
    bool ApplyResult(ProfileData& profile, const MatchResultData& result, std::optional<std::string> localDay = {});
    /// `newQuick` for a match from a fresh quick-match draw. An empty day is today.
    static RewardPreview PreviewRewards(const ProfileData& profile, AppMatchMode mode, std::string_view fixtureId,
                                        std::string localDay, bool newQuick);
    static std::int32_t MatchGold(const MatchResultData& result);

    // --- Bags, cards, equipment: false when refused, and nothing changes then ---

    static bool CanStartUnlock(const ProfileData& profile, std::string_view bagId, std::int64_t nowUtcTicks);
    bool TryStartUnlock(ProfileData& profile, std::string_view bagId, std::int64_t nowUtcTicks);
    bool TryCutBagWithGold(ProfileData& profile, std::string_view bagId, GoldCut cut, std::int64_t nowUtcTicks);
    bool TryOpenBag(ProfileData& profile, std::string_view bagId, std::int64_t nowUtcTicks);
    bool TryOpenPracticeWithoutAd(ProfileData& profile, std::string_view bagId);
    static bool CanUpgradeCard(const ProfileData& profile, std::string_view cardId);
    bool TryUpgradeCard(ProfileData& profile, std::string_view cardId);
    /// The gold that all levels still to be reached will cost.
    static std::int32_t RemainingUpgradeGold(const ProfileData& profile);
    static float TrainingFactor(std::int32_t level);
    bool TryEquipKit(ProfileData& profile, const std::string& kitId);
    bool TryEquipShoe(ProfileData& profile, const std::string& shoeId);
    bool TryEquipLook(ProfileData& profile, const std::string& lookId);

    // --- Rewarded videos ---
    //
    // In this order: `CanOffer`, begin the claim, save, show the video, then complete or cancel the claim. What a crash
    // left half done is interrupted when the app starts.

    bool CanOfferResultDouble(const ProfileData& profile, const std::string& localDay) const;
    RewardClaimData BeginResultDoubleClaim(ProfileData& profile, const std::string& localDay);
    bool CompleteResultDoubleClaim(ProfileData& profile, std::string_view claimId, const std::string& localDay);

    bool CanOfferBagCut(const ProfileData& profile, std::string_view bagId, const std::string& localDay,
                        std::int64_t nowUtcTicks) const;
    RewardClaimData BeginBagCutClaim(ProfileData& profile, std::string_view bagId, const std::string& localDay,
                                     std::int64_t nowUtcTicks);
    bool CompleteBagCutClaim(ProfileData& profile, std::string_view claimId, const std::string& localDay,
                             std::int64_t nowUtcTicks);

    bool CanOfferPracticeOpen(const ProfileData& profile, std::string_view bagId) const;
    RewardClaimData BeginPracticeOpenClaim(ProfileData& profile, std::string_view bagId, const std::string& localDay);
    bool CompletePracticeOpenClaim(ProfileData& profile, std::string_view claimId);

    bool CanOfferGoldVideo(const ProfileData& profile, const std::string& localDay, std::int64_t nowUtcTicks) const;
    RewardClaimData BeginGoldVideoClaim(ProfileData& profile, const std::string& localDay, std::int64_t nowUtcTicks);
    bool CompleteGoldVideoClaim(ProfileData& profile, std::string_view claimId, const std::string& localDay,
                                std::int64_t nowUtcTicks);

    bool CanOfferGemsVideo(const ProfileData& profile, const std::string& localDay, std::int64_t nowUtcTicks) const;
    RewardClaimData BeginGemsVideoClaim(ProfileData& profile, const std::string& localDay, std::int64_t nowUtcTicks);
    bool CompleteGemsVideoClaim(ProfileData& profile, std::string_view claimId, const std::string& localDay,
                                std::int64_t nowUtcTicks);

    bool CanOfferGiftDouble(const ProfileData& profile, const std::string& localDay) const;
    RewardClaimData BeginGiftDoubleClaim(ProfileData& profile, const std::string& localDay);
    bool CompleteGiftDoubleClaim(ProfileData& profile, std::string_view claimId);

    bool CanOfferBagGoldDouble(const ProfileData& profile, const std::string& localDay) const;
    RewardClaimData BeginBagGoldDoubleClaim(ProfileData& profile, const std::string& localDay);
    bool CompleteBagGoldDoubleClaim(ProfileData& profile, std::string_view claimId, const std::string& localDay);

    void InterruptRewardClaims(ProfileData& profile);
    void CancelRewardClaim(ProfileData& profile, std::string_view id);

    static bool ResultDoubled(const ProfileData& profile);
    static std::int32_t ResultDoubleBonusGems(std::string_view sessionId);
    static std::int32_t ResultDoublesLeft(const ProfileData& profile, const std::string& localDay);
    static std::int32_t BagCutsLeft(const ProfileData& profile, const std::string& localDay);
    static std::int32_t BagGoldDoublesLeft(const ProfileData& profile, const std::string& localDay);
    static constexpr std::int32_t GoldPerVideo() { return GoldVideoAmounts.front(); }
    static constexpr std::int32_t GemsPerVideo() { return GemsVideoAmounts.front(); }
    static std::int32_t NextGoldVideo(const ProfileData& profile, const std::string& localDay);
    static std::int32_t NextGemsVideo(const ProfileData& profile, const std::string& localDay);
    static std::int32_t GoldVideosLeft(const ProfileData& profile, const std::string& localDay);
    static std::int32_t GemsVideosLeft(const ProfileData& profile, const std::string& localDay);
    static bool GoldVideoOpen(const ProfileData& profile, const std::string& localDay);
    static bool GemsVideoOpen(const ProfileData& profile, const std::string& localDay);
    /// The ticks until which the next video has to wait; 0 when it has not.
    static std::int64_t GoldVideoWaitUntil(const ProfileData& profile, std::int64_t nowUtcTicks);
    static std::int64_t GemsVideoWaitUntil(const ProfileData& profile, std::int64_t nowUtcTicks);
    /// The day of the club's life, from 1.
    static std::int32_t ClubDay(const ProfileData& profile, const std::string& localDay);
    static bool NoteFirstDay(ProfileData& profile, const std::string& localDay);

private:
    LocalDaySource _localDay;
};

} // namespace app
