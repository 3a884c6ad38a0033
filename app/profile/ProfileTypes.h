#pragma once

#include <cstdint>

/// The enumerations of the profile's records. They are stored as numbers.
namespace app {

/// `Practice` is known from older saves only; no match is played in it.
enum class AppMatchMode : std::int32_t { Career = 0, Exhibition = 1, Tutorial = 2, Practice = 3 };

/// Its number is also that of the league it belongs to.
enum class MatchDifficulty : std::int32_t { Introductory = 0, Standard = 1, Challenging = 2 };

enum class TrainingTrack : std::int32_t { Reception = 0, Precision = 1, Coordination = 2 };

/// `Practice` bags have no clock and take no slot; the others are the slot bags.
enum class BagType : std::int32_t { Small = 0, Medium = 1, Big = 2, King = 3, Practice = 4 };

enum class RewardClaimState : std::int32_t { InFlight = 0, Awarded = 1, Interrupted = 2 };

/// What a rewarded video pays for.
enum class RewardClaimKind : std::int32_t {
    ResultCredits = 0,
    BagCut = 1,
    ResultDouble = 2,
    PracticeOpen = 3,
    GoldVideo = 4,
    GiftDouble = 5,
    BagGoldDouble = 6,
    GemsVideo = 7,
};

enum class SeasonOutcome : std::int32_t {
    None = 0,
    Stayed = 1,
    Promoted = 2,
    Relegated = 3,
    Title = 4,
    FirstTitle = 5
};

enum class ProfileLoadStatus : std::int32_t {
    NewProfile = 0,
    Loaded = 1,
    RecoveredBackup = 2,
    Migrated = 3,
    RecoveryRequired = 4,
    UnsupportedVersion = 5,
};

/// The screens that the app can open on.
enum class AppDestination : std::int32_t {
    Home = 0,
    Career = 1,
    Club = 2,
    Settings = 3,
    Tutorial = 4,
    Resume = 5,
    Results = 6,
    Preview = 7,
    Exhibition = 8,
    Match = 9,
    CareerComplete = 10,
    Store = 11,
};

} // namespace app
