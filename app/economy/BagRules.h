#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "app/profile/ProfileTypes.h"

namespace gameplay {
class DeterministicRandom;
}

namespace app {

struct BagData;
struct CardDefinition;
struct ProfileData;

/// How much of a bag's wait gold takes off.
enum class GoldCut : std::int32_t { QuarterHour = 0, Hour = 1, Finish = 2 };

/// What bags hold and how long they take to open. Contents are decided when a bag is granted.
class BagRules {
public:
    static constexpr std::int32_t Slots = 4;
    static constexpr std::int32_t MatchesPerPracticeBag = 3;
    static constexpr std::int32_t SlotsFullGold = 20;
    static constexpr std::int32_t MostKingBagsOwed = 3;
    static constexpr std::int32_t RosterSize = 7;
    /// With so little left, gold cuts are free.
    static constexpr std::int32_t FreeFinishSeconds = 180;
    static constexpr std::int32_t AdCutSeconds = 900;
    static constexpr std::int32_t LegacyAdCutSeconds = 1800;
    static constexpr std::int32_t AdCutsPerDay = 3;
    static constexpr std::int32_t PracticeAdGems = 5;
    static constexpr std::int32_t MostPracticeBagsWaiting = 4;
    static constexpr std::int32_t MostRewardedViewsADay = 99;
    static constexpr std::int32_t MostRewardedGems = 100;
    static constexpr std::int32_t MostRewardedGold = 1000;
    static constexpr std::int32_t MostDoubledBagGold = 5000;
    static constexpr std::int32_t MaxDurationSeconds = 43200;
    static constexpr std::int32_t OverflowGoldPerCopy = 5;
    static constexpr std::int32_t SmallBagsPerDay = 3;
    /// For bags that take their type's full time.
    static constexpr std::int32_t ManySlotBagsBefore = 2147483647;

    /// A new bag, not in the profile yet. `athleteCredits` favour the cards of the seven athletes who earned them, or
    /// are empty. The first two slot bags ever open sooner.
    static BagData Roll(const ProfileData& profile, BagType type, const std::string& bagId,
                        const std::string& sessionId, std::uint64_t seed,
                        const std::vector<std::int32_t>& athleteCredits, std::int32_t slotBagsGrantedBefore);
    /// Every bag of the type that is rolled now lies between these two. What it lacks in cards it has in gold.
    static std::pair<BagData, BagData> FewestAndMostCards(const ProfileData& profile, BagType type);
    /// How many cards the club gets when it opens the bag now. Some may have been finished since it was rolled.
    static std::int32_t UsefulCopies(const ProfileData& profile, const BagData& bag);
    /// Rolls a bag, puts it into the profile and counts it; returns its id.
    static std::string Grant(ProfileData& profile, BagType type, const std::string& sessionId, std::uint64_t seed,
                             const std::vector<std::int32_t>& athleteCredits);
    /// The seed of the next bag that a match grants.
    static std::uint64_t MatchSeed(const ProfileData& profile, std::int64_t sessionSeed);

    static float ChapterScale(const ProfileData& profile);
    static std::int32_t Gold(BagType type);
    static std::int32_t Copies(BagType type);
    static std::int32_t Stacks(BagType type);
    /// A type's gold and copies at the profile's stage of the career.
    static std::int32_t OwnGold(const ProfileData& profile, BagType type);
    static std::int32_t OwnCopies(const ProfileData& profile, BagType type);
    static BagType CycleType(std::int32_t winBagsGranted);
    static std::int32_t DurationSeconds(BagType type);
    static std::int32_t DurationSeconds(BagType type, std::int32_t slotBagsGrantedBefore);
    static std::string DisplayName(BagType type);

    static std::int32_t SmallBagsLeftToday(const ProfileData& profile, const std::string& localDay);
    static void CountSmallBag(ProfileData& profile, const std::string& localDay);
    static std::int32_t PracticeBags(const ProfileData& profile);
    static bool PracticeRoom(const ProfileData& profile);
    static std::int32_t SlotBags(const ProfileData& profile);

    /// An index, drawn with one number in proportion to the weights.
    static std::size_t Pick(const std::vector<float>& weights, gameplay::DeterministicRandom& random);
    /// Among the rare cards of the pool when it has any.
    static std::size_t PickRare(const std::vector<const CardDefinition*>& pool, const std::vector<float>& weights,
                                gameplay::DeterministicRandom& random);

    static std::int32_t RemainingSeconds(const BagData& bag, std::int64_t nowUtcTicks);
    static bool IsOpenable(const BagData& bag, std::int64_t nowUtcTicks);
    /// The one bag whose clock runs, or null.
    static const BagData* Unlocking(const ProfileData& profile, std::int64_t nowUtcTicks);
    /// Keeps the time that bags have waited when the device's clock went back. Call it before anything that depends on
    /// a bag's clock.
    static void Touch(ProfileData& profile, std::int64_t nowUtcTicks);
    static std::int32_t GoldCutSeconds(GoldCut cut, std::int32_t remainingSeconds);
    static std::int32_t GoldCutPrice(GoldCut cut, std::int32_t remainingSeconds);
};

} // namespace app
