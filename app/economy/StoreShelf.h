#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "app/economy/StoreCatalog.h"

namespace app {

struct ProfileData;
struct ShopOfferData;

/// The numbers and short texts that the store shows beside what it sells.
class StoreShelf {
public:
    struct GiftDay {
        /// The number of the gift, from 0.
        std::int32_t Index;
        std::int32_t Gold;
        std::int32_t Gems;
        bool Claimed;
        bool Today;

        bool operator==(const GiftDay&) const = default;
    };

    enum class PickState : std::int32_t { Progress = 0, LevelUp = 1, NewCard = 2, Full = 3 };

    /// What a card offer does for its card.
    struct PickProgress {
        std::int32_t Have = 0;
        std::int32_t After = 0;
        std::int32_t Need = 0;
        std::int32_t NextLevel = 0;
        PickState State = PickState::Full;

        bool operator==(const PickProgress&) const = default;
    };

    /// A way to earn what the player lacks.
    struct Route {
        /// The name of its icon.
        std::string Symbol;
        std::string Title;
        std::string Note;
        std::int32_t Amount;

        bool operator==(const Route&) const = default;
    };

    /// 0 for a text that is no price.
    static double ReferenceDollars(std::string_view referencePrice);
    /// How much more a pack gives for its price than the base one.
    static std::int32_t ValuePercent(double amount, double price, double baseAmount, double basePrice);
    static std::string ValueTag(std::int32_t percent);
    static std::string TimesValue(double times);
    static double TrophyOfferValue(const TrophyOffer& offer);

    static GiftDay Gift(std::int32_t index, bool claimed, bool today, std::int32_t streak);
    static std::vector<GiftDay> GiftWeek(std::int32_t claimed, bool ready, std::int32_t todayStreak);
    struct GemGift {
        /// -1 when none is near.
        std::int32_t Days;
        std::int32_t Gems;

        bool operator==(const GemGift&) const = default;
    };
    static GemGift NextGemGift(std::int32_t claimed, bool ready);

    static PickProgress Progress(const ProfileData& profile, const ShopOfferData& offer);
    static std::vector<Route> GemRoutes(const ProfileData& profile, bool giftReady);
    static std::vector<Route> GoldRoutes(const ProfileData& profile, bool giftReady);
    /// The smallest pack that covers the shortfall, else the largest.
    static GemPack GemPackFor(std::int32_t shortfall);
    static GoldPack GoldPackFor(std::int32_t shortfall);

    static std::string GoldWorth(std::int32_t gold);
    static std::string GemWorth(std::int32_t gems);
    /// What everything on the look shelf costs: all sets, and the pairs of shoes outside them.
    struct LookShelf {
        std::int32_t SetGems;
        std::int32_t Pairs;
        std::int32_t Gems;
    };
    static LookShelf LookShelfGems();
    static double StarterValue();
    static std::string InDays(std::int32_t days);
};

} // namespace app
