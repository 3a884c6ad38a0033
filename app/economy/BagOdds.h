#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/profile/ProfileData.h"

namespace app {

struct CardDefinition;

/// What a bag of a type would hold for this player now. The chances of the cards are counted over thousands of sample
/// bags, a few each frame.
class BagOdds {
public:
    static constexpr std::int32_t Samples = 4000;

    /// Which cards are drawn decides how much.
    struct Range {
        std::int32_t Least = 0;
        std::int32_t Most = 0;

        /// "45+", or "45" when it is certain.
        std::string Text() const;
        bool operator==(const Range&) const = default;
    };

    struct Contents {
        Range Gold = {};
        Range Copies = {};
        /// Different cards.
        std::int32_t Stacks = 0;
        /// No card has a use for copies any more: all turns into gold.
        bool Complete = false;

        /// In gold, with each copy taken for what it is when no card has a use for it: the same for every draw.
        std::int32_t Worth() const;
        bool operator==(const Contents&) const = default;
    };

    struct CardChance {
        const CardDefinition* Card;
        float Chance;
    };

    struct Odds {
        BagType Type = BagType::Small;
        /// The share of bags with a rare card.
        float RareChance = 0.0f;
        /// The share of bags that hold the card, highest first.
        std::vector<CardChance> Cards;

        bool Complete() const { return Cards.empty(); }
    };

    /// One running count, on a copy of what it needs of the profile.
    class Calculation {
    public:
        void Advance(std::int32_t maxSamples);

        std::int32_t Sampled() const { return _sampled; }
        /// Null until the last sample was counted.
        const std::shared_ptr<const Odds>& Result() const { return _result; }
        bool CacheHit() const { return _cacheHit; }

    private:
        friend class BagOdds;
        Calculation(ProfileData profile, BagType type);
        void Count(const BagData& bag);
        void Complete();

        ProfileData _profile;
        BagType _type;
        std::string _key;
        std::map<std::string, std::int32_t> _counts;
        std::int32_t _rare = 0;
        std::int32_t _sampled = 0;
        std::shared_ptr<const Odds> _result;
        bool _cacheHit = false;
    };

    static BagData Roll(const ProfileData& profile, BagType type, std::int32_t sample);
    static Contents ContentsFor(const ProfileData& profile, BagType type);
    /// Finished already when the same has been counted before.
    static Calculation Begin(const ProfileData& profile, BagType type);
    static std::shared_ptr<const Odds> For(const ProfileData& profile, BagType type);
    /// Equal for profiles whose bags are equal.
    static std::string Key(const ProfileData& profile, BagType type);
};

} // namespace app
