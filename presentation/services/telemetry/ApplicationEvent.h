#pragma once

#include <cstdint>

namespace presentation {

/// What the player did, for those who agreed to tell. The names go out with the events: new ones come last, and none is
/// ever changed.
enum class ApplicationEvent : std::int32_t {
    TrainingMomentShown,
    TrainingSkipped,
    MatchStarted,
    /// 1 for a win.
    MatchCompleted,
    /// Why: see `Interruption`.
    MatchInterrupted,
    ResultViewed,
    /// The `AppDestination` that follows.
    ResultContinued,
    FirstClear,
    ChapterCompleted,
    /// The `TrainingTrack`.
    TrainingPurchased,
    CosmeticEarned,
    CosmeticEquipped,
    SaveFailed,
    Migration,
    CheckpointOffered,
    CheckpointResumed,
    CheckpointDiscarded,
    /// The `ProfileLoadStatus`.
    LoadingFailed,
    /// Daily gifts claimed so far.
    GiftClaimed,
    /// The bag's type.
    BagOpened,
    /// The card's new level.
    CardUpgraded,
    /// The gems in the wallet.
    StoreViewed,
    ResultShared,
    ClubNamed,
    DailyMatchPlayed,
    ConsentAnswered,
    /// The ads service's own number, and 100 more for one between matches.
    AdLoadFailed,
    /// The `RewardClaimKind`; so for the next three.
    AdOffered,
    AdStarted,
    AdRewarded,
    AdInterrupted,
    DifficultyChosen,
    ControlsChosen,
    /// How many matches it was owed for.
    InterstitialShown,
    /// The day of the club's life.
    InterstitialMissed,
    /// The career's wins.
    ReviewRequested,
    /// 1 when the player saw it through.
    ReviewFlowDone,
    RateTapped,
    FeedbackTapped,
    /// `StoreCatalog::ProductCode`; so for the next.
    PurchaseStarted,
    PurchaseCredited,
    /// The `RewardClaimKind`.
    AdOpportunity,
    /// 1 when a server told the time.
    ServerTimeChecked,
};

} // namespace presentation
