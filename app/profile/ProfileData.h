#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "app/profile/ProfileTypes.h"
#include "base/Errors.h"
#include "base/Fields.h"
#include "base/Identifier.h"

/// Everything that a player owns, has earned and has chosen: plain records, listed field by field as they are saved.
///
/// A day is a local calendar day "yyyy-MM-dd" (base/LocalDay.h), empty for none. Ticks are those of base/Clock.h, 0
/// for not set. `Credits` is gold.
namespace app {

/// One level from 0 to 3 for each track.
struct TrainingLevels {
    std::int32_t Reception = 0;
    std::int32_t Precision = 0;
    std::int32_t Coordination = 0;

    std::int32_t Level(TrainingTrack track) const;
    void Set(TrainingTrack track, std::int32_t level);

    BRIMVALE_FIELDS(TrainingLevels, Reception, Precision, Coordination)
    bool operator==(const TrainingLevels&) const = default;
};

struct PlayerPreferences {
    /// The name of a `MatchDifficulty`.
    std::string QuickMatchDifficultyId = "Standard";
    bool Sound = true;
    bool Haptics = true;
    bool ReducedMotion = false;
    bool HideHints = false;
    /// No rule reads it.
    std::int32_t ServeControl = 0;
    /// 0 both, 1 chips, 2 swipes; other values count as 0.
    std::int32_t ControlStyle = 0;
    bool HideSwipeHints = false;
    bool RelaxedTiming = true;
    bool DecisionSlowdown = true;
    /// The name of a `TimingLevel`; empty while none was chosen.
    std::string TimingLevelId;
    /// Empty follows the phone.
    std::string Language;
    bool AnalyticsConsent = false;
    bool CrashReportsConsent = false;
    bool PrivacyChoiceMade = false;
    bool ServeView = true;
    bool Replays = true;
    /// 0 to 2; 2 while the action camera is chosen, else 1.
    std::int32_t CameraView = 1;
    bool ActionCamera = false;
    bool ActionHits = true;
    float MusicVolume = 0.6f;
    float EffectsVolume = 1.0f;
    std::string MusicStyle = "swagger";
    bool LegacySettingsImported = false;

    BRIMVALE_FIELDS(PlayerPreferences, QuickMatchDifficultyId, Sound, Haptics, ReducedMotion, HideHints, ServeControl,
                    ControlStyle, HideSwipeHints, RelaxedTiming, DecisionSlowdown, TimingLevelId, Language,
                    AnalyticsConsent, CrashReportsConsent, PrivacyChoiceMade, ServeView, Replays, CameraView,
                    ActionCamera, ActionHits, MusicVolume, EffectsVolume, MusicStyle, LegacySettingsImported)
    bool operator==(const PlayerPreferences&) const = default;
};

/// The match being played. With an empty `Id` there is none.
struct MatchSessionData {
    std::string Id;
    /// The quick-match draw being played, else empty.
    std::string QuickMatchDrawId;
    AppMatchMode Mode = AppMatchMode::Career;
    std::string FixtureId;
    std::string OpponentId = "local_club";
    /// Empty in every valid session; older saves may name a lesson.
    std::string LessonId;
    MatchDifficulty Difficulty = MatchDifficulty::Introductory;
    std::int64_t Seed = 1;
    TrainingLevels Training;
    bool RelaxedTiming = false;
    bool DecisionSlowdown = false;
    std::string TimingLevelId;
    std::int32_t TeamForm = 0;
    float GameSpeed = 1.0f;
    /// The part of the reaction windows that career restarts leave: 0.5 to 1.
    float ReactionShare = 1.0f;
    /// Levels 0 to 9, athlete by athlete; seven athletes or nobody.
    std::vector<std::int32_t> SkillLevels;
    /// The card levels 0 to 12 of the seven athletes, or nothing.
    std::vector<std::int32_t> PlayerLevels;
    std::vector<std::int32_t> OpponentSkillLevels;
    /// Filled for a daily match only.
    std::string DailyDay;
    std::int32_t RookieHelp = 0;
    bool WomensTeams = false;
    /// Hints that this match showed for the first time.
    std::vector<std::string> HintsShown;

    BRIMVALE_FIELDS(MatchSessionData, Id, QuickMatchDrawId, Mode, FixtureId, OpponentId, LessonId, Difficulty, Seed,
                    Training, RelaxedTiming, DecisionSlowdown, TimingLevelId, TeamForm, GameSpeed, ReactionShare,
                    SkillLevels, PlayerLevels, OpponentSkillLevels, DailyDay, RookieHelp, WomensTeams, HintsShown)
    bool operator==(const MatchSessionData&) const = default;
};

/// A finished match and what it paid. With an empty `SessionId` there is none.
struct MatchResultData {
    std::string SessionId;
    std::string FixtureId;
    std::string OpponentId;
    std::string QuickMatchDrawId;
    AppMatchMode Mode = AppMatchMode::Career;
    bool HasDifficulty = false;
    MatchDifficulty Difficulty = MatchDifficulty::Introductory;
    std::int32_t UserScore = 0;
    std::int32_t OpponentScore = 0;
    std::int32_t BaseCredits = 0;
    std::int32_t FirstClearCredits = 0;
    std::string DailyDay;
    std::int32_t ReceptionAttempts = 0;
    std::int32_t SuccessfulReceptions = 0;
    std::int32_t MissedTapReceptions = 0;
    std::int32_t AttackPoints = 0;
    std::int32_t BlockPoints = 0;
    float ActiveSeconds = 0.0f;
    /// Whether the five counts from `ReceptionAttempts` on are filled.
    bool MetricsAvailable = false;
    /// Whether the fields from `Aces` to `LongestRallySeconds` are filled.
    bool ExtendedStatsAvailable = false;
    std::int32_t TeamFormBefore = 0;
    std::int32_t TeamFormAfter = 0;
    std::int32_t Aces = 0;
    std::int32_t ServeErrors = 0;
    std::int32_t SpikeKills = 0;
    std::int32_t TipKills = 0;
    /// Attacks of theirs for which the player had chosen whom to block, and those in which that one attacked.
    std::int32_t BlockCommits = 0;
    std::int32_t BlockReadsCorrect = 0;
    std::int32_t FastSetsOffered = 0;
    std::int32_t FastSetsTaken = 0;
    std::int32_t AttacksBlocked = 0;
    float LongestRallySeconds = 0.0f;
    /// The five lists hold seven entries from 0 to 99, in roster order, or none.
    std::vector<std::int32_t> AthleteCredits;
    std::vector<std::int32_t> AthleteKills;
    std::vector<std::int32_t> AthleteBlocks;
    std::vector<std::int32_t> AthleteAces;
    std::vector<std::int32_t> AthleteDigs;
    /// Bags that the result granted.
    std::string BagId;
    std::string PracticeBagId;
    std::string DailyQuickBagId;
    /// Gold instead of a bag, for which there was no slot.
    std::int32_t SlotsFullCredits = 0;
    bool KingBagHeld = false;
    bool SmallBagLimitReached = false;
    bool PracticeBagsFull = false;
    std::int32_t GemCredits = 0;
    /// `CareerStars` of this match, and those of them that the fixture had not earned before.
    std::int32_t StarMask = 0;
    std::int32_t StarCredits = 0;
    std::int32_t FreshStarMask = 0;
    app::SeasonOutcome SeasonOutcome = app::SeasonOutcome::None;

    bool Won() const { return UserScore > OpponentScore; }

    BRIMVALE_FIELDS(MatchResultData, SessionId, FixtureId, OpponentId, QuickMatchDrawId, Mode, HasDifficulty,
                    Difficulty, UserScore, OpponentScore, BaseCredits, FirstClearCredits, DailyDay, ReceptionAttempts,
                    SuccessfulReceptions, MissedTapReceptions, AttackPoints, BlockPoints, ActiveSeconds,
                    MetricsAvailable, ExtendedStatsAvailable, TeamFormBefore, TeamFormAfter, Aces, ServeErrors,
                    SpikeKills, TipKills, BlockCommits, BlockReadsCorrect, FastSetsOffered, FastSetsTaken,
                    AttacksBlocked, LongestRallySeconds, AthleteCredits, AthleteKills, AthleteBlocks, AthleteAces,
                    AthleteDigs, BagId, PracticeBagId, DailyQuickBagId, SlotsFullCredits, KingBagHeld,
                    SmallBagLimitReached, PracticeBagsFull, GemCredits, StarMask, StarCredits, FreshStarMask,
                    SeasonOutcome)
    bool operator==(const MatchResultData&) const = default;
};

struct LifetimeStatsData {
    std::int32_t TrackedMatches = 0;
    std::int32_t Wins = 0;
    std::int32_t Losses = 0;
    std::int32_t PointsScored = 0;
    std::int32_t PointsConceded = 0;
    std::int32_t ReceptionAttempts = 0;
    std::int32_t SuccessfulReceptions = 0;
    std::int32_t MissedTapReceptions = 0;
    std::int32_t AttackPoints = 0;
    std::int32_t BlockPoints = 0;
    std::int32_t SpikeKills = 0;
    std::int32_t TipKills = 0;
    std::int32_t BlockCommits = 0;
    std::int32_t BlockReadsCorrect = 0;
    std::int32_t FastSetsOffered = 0;
    std::int32_t FastSetsTaken = 0;
    std::int32_t AttacksBlocked = 0;
    std::int32_t ServeErrors = 0;
    /// Matches that had extended statistics.
    std::int32_t TrackedDetailMatches = 0;
    float LongestRallySeconds = 0.0f;
    float ActiveSeconds = 0.0f;

    void Add(const MatchResultData& result);
    void Validate() const;

    BRIMVALE_FIELDS(LifetimeStatsData, TrackedMatches, Wins, Losses, PointsScored, PointsConceded, ReceptionAttempts,
                    SuccessfulReceptions, MissedTapReceptions, AttackPoints, BlockPoints, SpikeKills, TipKills,
                    BlockCommits, BlockReadsCorrect, FastSetsOffered, FastSetsTaken, AttacksBlocked, ServeErrors,
                    TrackedDetailMatches, LongestRallySeconds, ActiveSeconds)
    bool operator==(const LifetimeStatsData&) const = default;
};

/// A card that the club owns, with the copies held toward its next level.
struct CardStackData {
    std::string CardId;
    std::int32_t Level = 1;
    std::int32_t Copies = 0;

    BRIMVALE_FIELDS(CardStackData, CardId, Level, Copies)
    bool operator==(const CardStackData&) const = default;
};

struct BagCardData {
    std::string CardId;
    std::int32_t Copies = 0;

    BRIMVALE_FIELDS(BagCardData, CardId, Copies)
    bool operator==(const BagCardData&) const = default;
};

/// A held bag; what is inside was decided when it was granted.
struct BagData {
    std::string Id;
    /// The match that earned it; empty for bags from elsewhere.
    std::string SessionId;
    BagType Type = BagType::Small;
    std::int32_t Gold = 0;
    std::int32_t DurationSeconds = 0;
    /// Seconds taken off the duration, by gold, gems or a video.
    std::int32_t CutSeconds = 0;
    std::vector<BagCardData> Cards;
    std::int64_t UnlockStartedUtcTicks = 0;
    /// When the running clock was last looked at.
    std::int64_t LastSeenUtcTicks = 0;

    bool Started() const { return UnlockStartedUtcTicks != 0; }

    BRIMVALE_FIELDS(BagData, Id, SessionId, Type, Gold, DurationSeconds, CutSeconds, Cards, UnlockStartedUtcTicks,
                    LastSeenUtcTicks)
    bool operator==(const BagData&) const = default;
};

/// A rewarded video, written down before it is shown and paid at most once.
struct RewardClaimData {
    std::string Id;
    /// For claims on a match result.
    std::string SessionId;
    std::string StartedLocalDay;
    RewardClaimState State = RewardClaimState::InFlight;
    std::int32_t Credits = 0;
    RewardClaimKind Kind = RewardClaimKind::ResultCredits;
    /// For claims on a bag.
    std::string BagId;
    std::int32_t CutSeconds = 0;
    std::int32_t Gems = 0;

    BRIMVALE_FIELDS(RewardClaimData, Id, SessionId, StartedLocalDay, State, Credits, Kind, BagId, CutSeconds, Gems)
    bool operator==(const RewardClaimData&) const = default;
};

/// What the club has done in one career fixture.
struct FixtureRecordData {
    std::string FixtureId;
    std::int32_t Attempts = 0;
    std::int32_t Wins = 0;
    std::int32_t LossesSinceWin = 0;
    std::int32_t BestUserScore = 0;
    std::int32_t BestOpponentScore = 0;
    std::int32_t BestMargin = 0;
    /// `CareerStars`.
    std::int32_t StarMask = 0;

    BRIMVALE_FIELDS(FixtureRecordData, FixtureId, Attempts, Wins, LossesSinceWin, BestUserScore, BestOpponentScore,
                    BestMargin, StarMask)
    bool operator==(const FixtureRecordData&) const = default;
};

struct DailyDayData {
    std::string Day;
    std::string RivalId;
    std::int32_t Margin = 0;

    BRIMVALE_FIELDS(DailyDayData, Day, RivalId, Margin)
    bool operator==(const DailyDayData&) const = default;
};

struct ShopOfferData {
    std::string CardId;
    std::int32_t Copies = 0;
    std::int32_t TargetLevel = 0;
    std::int32_t GoldPrice = 0;
    bool Purchased = false;

    BRIMVALE_FIELDS(ShopOfferData, CardId, Copies, TargetLevel, GoldPrice, Purchased)
    bool operator==(const ShopOfferData&) const = default;
};

/// A transaction of the platform's store that was credited.
struct GemPurchaseData {
    std::string TransactionId;
    std::string ProductId;
    std::string LocalDay;
    std::int32_t Gems = 0;
    std::int32_t Gold = 0;

    BRIMVALE_FIELDS(GemPurchaseData, TransactionId, ProductId, LocalDay, Gems, Gold)
    bool operator==(const GemPurchaseData&) const = default;
};

/// The rival drawn for the next quick match. With an empty `Id` there is none.
struct QuickMatchDrawData {
    std::string Id;
    std::string OpponentId;
    std::int64_t Seed = 0;
    MatchDifficulty Difficulty = MatchDifficulty::Standard;

    BRIMVALE_FIELDS(QuickMatchDrawData, Id, OpponentId, Seed, Difficulty)
    bool operator==(const QuickMatchDrawData&) const = default;
};

/// A save of a version that this program cannot read, as opposed to a damaged one.
class UnsupportedProfileVersionException : public base::InvalidOperationError {
public:
    explicit UnsupportedProfileVersionException(std::int32_t version)
        : UnsupportedProfileVersionException("save", version) {}
    UnsupportedProfileVersionException(std::string_view kind, std::int32_t version);
};

/// The player's whole saved state. It changes only inside `ProfileRepository::TryUpdate`, whose mutation works on a
/// copy; the rules of app/profile/ and app/economy/ change the profile they are given in place.
struct ProfileData {
    static constexpr std::int32_t CurrentSchemaVersion = 3;
    static constexpr std::int32_t CurrentContentVersion = 5;
    static constexpr std::int32_t CurrentRulesVersion = 1;
    static constexpr std::int32_t OldestMigratableContentVersion = 1;
    static constexpr std::int32_t CurrentTutorialVersion = 2;

    QuickMatchDrawData QuickMatchDraw;
    std::int32_t SchemaVersion = CurrentSchemaVersion;
    std::int32_t ContentVersion = CurrentContentVersion;
    std::int32_t RulesVersion = CurrentRulesVersion;
    /// Raised by every committed change.
    std::int32_t Revision = 0;
    std::string ProfileId = base::NewIdentifier();
    std::string ClubName = "Harbor Six";
    std::string CrestShield;
    std::string CrestEmblem;
    std::string CrestPalette;
    bool ClubIdentityOffered = false;
    bool WomensTeams = false;
    std::int32_t Credits = 0;
    /// Career and exhibition matches; the tutorial does not count.
    std::int32_t CompletedRewardMatches = 0;
    std::int32_t TutorialVersion = CurrentTutorialVersion;
    bool TutorialSkipped = false;
    bool TeachingMatchComplete = false;
    std::int32_t TrainingSkipCount = 0;
    bool FirstRunComplete = false;
    bool PrivacyNoticeAccepted = false;
    std::vector<std::string> CompletedLessonIds;
    std::vector<std::string> SeenHints;
    /// The best result of each warm-up drill, 0 to 10.
    std::vector<std::int32_t> WarmUpBests;
    std::vector<std::string> ClearedFixtureIds;
    /// Matches whose result was applied.
    std::vector<std::string> ProcessedSessionIds;
    std::vector<std::string> OwnedKitIds = {"harbor", "away"};
    std::vector<std::string> EarnedBadgeIds;
    /// Chapter ids of won leagues.
    std::vector<std::string> EarnedTrophyIds;
    /// How often the career was started again.
    std::int32_t CareerRuns = 0;
    std::vector<std::int32_t> LeagueTitles;
    std::vector<std::string> RivalsMet;
    std::string EquippedKitId = "harbor";
    std::string EquippedBadgeId = "harbor";
    std::vector<std::string> OwnedShoeIds;
    std::string EquippedShoeId = "court";
    std::vector<std::string> OwnedLookIds;
    std::string EquippedCourtId = "harbor-court";
    std::string EquippedBallId = "classic-ball";
    /// The store's featured looks, fixed for a week once they were shown; -1 for no week.
    std::int32_t WeeklyLookWeek = -1;
    std::string WeeklyLookSet;
    std::string WeeklyLookCourtId;
    std::string WeeklyLookBallId;
    std::string WeeklySetOfWeek;
    TrainingLevels Training;
    PlayerPreferences Preferences;
    MatchSessionData ActiveSession;
    bool HasCheckpoint = false;
    /// The active match at the start of its current point.
    std::string CheckpointJson;
    std::int32_t CheckpointRallyId = 0;
    /// Whether `PendingResult` still waits to be seen; it is kept afterwards.
    bool HasPendingResult = false;
    MatchResultData PendingResult;
    std::vector<RewardClaimData> RewardClaims;
    /// A day and the count that belongs to it, here and in the pairs below (DayCounts.h).
    std::string LastRewardLocalDay;
    std::int32_t RewardClaimsToday = 0;
    std::int32_t CareerWins = 0;
    std::int32_t ExhibitionWins = 0;
    std::int32_t CompletedMatches = 0;
    std::vector<CardStackData> Cards;
    std::vector<BagData> Bags;
    std::int32_t BagsGranted = 0;
    std::int32_t SlotBagsGranted = 0;
    std::int32_t WinBagsGranted = 0;
    std::int32_t MatchesTowardPracticeBag = 0;
    /// King bags that wait for a free slot.
    std::int32_t KingBagsOwed = 0;
    std::int32_t BagsBought = 0;
    std::string LastAdCutLocalDay;
    std::int32_t AdCutClaimsToday = 0;
    std::string SmallBagLocalDay;
    std::int32_t SmallBagsToday = 0;
    std::vector<FixtureRecordData> FixtureRecords;
    LifetimeStatsData Lifetime;
    std::int32_t Gems = 0;
    std::int32_t GemsPurchasedLifetime = 0;
    std::vector<std::string> BonusPaidProductIds;
    std::vector<GemPurchaseData> GemLedger;
    std::string QuickRewardLocalDay;
    std::int32_t QuickBagsEarnedToday = 0;
    std::int32_t DailyGiftsClaimed = 0;
    std::string LastDailyGiftLocalDay;
    std::int32_t GiftStreak = 0;
    bool StarterPackBought = false;
    std::int32_t WeeklyLookBoughtWeek = 0;
    std::int64_t TrustedUtcTicks = 0;
    std::int32_t WeeklySetBoughtWeek = 0;
    std::vector<std::string> TrophyOffersTaken;
    bool StarterOffered = false;
    std::vector<std::string> TrophyOffersShown;
    std::int32_t GemsEarnedLifetime = 0;
    /// One-time gem rewards that were paid.
    std::vector<std::string> GemGrantIds;
    std::string DailyMatchLocalDay;
    std::int32_t DailyMatchMargin = 0;
    std::int32_t DailyMatchBest = 0;
    std::int32_t DailyMatchesPlayed = 0;
    /// The last seven daily matches, by day.
    std::vector<DailyDayData> DailyHistory;
    std::string ShopLocalDay;
    std::vector<ShopOfferData> ShopOffers;
    std::string FirstLocalDay;
    std::int32_t PurchasesLifetime = 0;
    std::string GoldVideoLocalDay;
    std::int32_t GoldVideosToday = 0;
    std::int64_t GoldVideoNextUtcTicks = 0;
    std::string GemsVideoLocalDay;
    std::int32_t GemsVideosToday = 0;
    std::int64_t GemsVideoNextUtcTicks = 0;
    std::int32_t LastGiftGold = 0;
    std::int32_t LastGiftGems = 0;
    std::string GiftDoubledLocalDay;
    std::int32_t MatchesSinceAd = 0;
    std::string LastOpenedBagId;
    /// What a video may still pay once more.
    std::int32_t LastOpenedBagGold = 0;
    std::string BagGoldDoubleLocalDay;
    std::int32_t BagGoldDoublesToday = 0;

    /// Whether the profile may be committed; raises `InvalidOperationError` with the first broken rule.
    void Validate() const;
    /// The part of `Validate` that asks for the current content and rules.
    void ValidateContentVersions() const;
    /// Whether an older save can be brought to the current content.
    void ValidateReadableContentVersions() const;
    /// Raises "Invalid local reward date." for a text that is no day.
    static void ValidateRewardDay(std::string_view day);

    BRIMVALE_FIELDS(ProfileData, QuickMatchDraw, SchemaVersion, ContentVersion, RulesVersion, Revision, ProfileId,
                    ClubName, CrestShield, CrestEmblem, CrestPalette, ClubIdentityOffered, WomensTeams, Credits,
                    CompletedRewardMatches, TutorialVersion, TutorialSkipped, TeachingMatchComplete, TrainingSkipCount,
                    FirstRunComplete, PrivacyNoticeAccepted, CompletedLessonIds, SeenHints, WarmUpBests,
                    ClearedFixtureIds, ProcessedSessionIds, OwnedKitIds, EarnedBadgeIds, EarnedTrophyIds, CareerRuns,
                    LeagueTitles, RivalsMet, EquippedKitId, EquippedBadgeId, OwnedShoeIds, EquippedShoeId, OwnedLookIds,
                    EquippedCourtId, EquippedBallId, WeeklyLookWeek, WeeklyLookSet, WeeklyLookCourtId, WeeklyLookBallId,
                    WeeklySetOfWeek, Training, Preferences, ActiveSession, HasCheckpoint, CheckpointJson,
                    CheckpointRallyId, HasPendingResult, PendingResult, RewardClaims, LastRewardLocalDay,
                    RewardClaimsToday, CareerWins, ExhibitionWins, CompletedMatches, Cards, Bags, BagsGranted,
                    SlotBagsGranted, WinBagsGranted, MatchesTowardPracticeBag, KingBagsOwed, BagsBought,
                    LastAdCutLocalDay, AdCutClaimsToday, SmallBagLocalDay, SmallBagsToday, FixtureRecords, Lifetime,
                    Gems, GemsPurchasedLifetime, BonusPaidProductIds, GemLedger, QuickRewardLocalDay,
                    QuickBagsEarnedToday, DailyGiftsClaimed, LastDailyGiftLocalDay, GiftStreak, StarterPackBought,
                    WeeklyLookBoughtWeek, TrustedUtcTicks, WeeklySetBoughtWeek, TrophyOffersTaken, StarterOffered,
                    TrophyOffersShown, GemsEarnedLifetime, GemGrantIds, DailyMatchLocalDay, DailyMatchMargin,
                    DailyMatchBest, DailyMatchesPlayed, DailyHistory, ShopLocalDay, ShopOffers, FirstLocalDay,
                    PurchasesLifetime, GoldVideoLocalDay, GoldVideosToday, GoldVideoNextUtcTicks, GemsVideoLocalDay,
                    GemsVideosToday, GemsVideoNextUtcTicks, LastGiftGold, LastGiftGems, GiftDoubledLocalDay,
                    MatchesSinceAd, LastOpenedBagId, LastOpenedBagGold, BagGoldDoubleLocalDay, BagGoldDoublesToday)
    bool operator==(const ProfileData&) const = default;
};

} // namespace app
