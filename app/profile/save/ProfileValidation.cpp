/*
 * Holds the rules a profile must meet and runs them in a fixed order. ProfileData::Validate looks
 * at the versions first, then at counters, preferences, owned content and career, and at last at
 * sessions, results and reward claims. The first broken rule raises, so later sections do not run.
 * Version mismatches have an exception type of their own, which lets the repository tell an
 * unsupported save from a damaged one. The small helpers at the end are shared by the sections.
 */
#include "app/profile/save/ProfileValidation.h"

#include "app/catalogues/ClubLooks.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/BagRules.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/matches/QuickMatchRules.h"
#include "app/profile/rewards/DailyQuickRewardRules.h"
#include "base/Lists.h"
#include "base/Text.h"
#include "gameplay/core/TeamCatalog.h"

namespace app {

using namespace ProfileValidation;

namespace {

// Up to 64 hints are accepted; the 65th makes the profile invalid.
constexpr std::size_t MostHints = 64;
constexpr std::size_t MostWarmUps = 8;
// The highest value of a single warm-up record, not of their sum.
constexpr std::int32_t BestWarmUp = 10;
constexpr std::size_t MostTitleCounts = 16;
constexpr std::size_t MostRivals = 64;

// One text covers the whole group, so the message does not tell which counter failed. A gift
// streak cannot exceed the gifts claimed: a streak of 5 with 3 gifts is refused.
void CheckCounters(const ProfileData& profile) {
    const bool valid = !IsBlank(profile.ProfileId) && profile.Credits >= 0 && profile.Revision >= 0 &&
                       profile.CompletedRewardMatches >= 0 && profile.CompletedMatches >= 0 &&
                       profile.CareerWins >= 0 && profile.ExhibitionWins >= 0 &&
                       IsWithin(profile.RewardClaimsToday, 0, BagRules::MostRewardedViewsADay) && profile.Gems >= 0 &&
                       profile.GemsPurchasedLifetime >= 0 && profile.DailyGiftsClaimed >= 0 &&
                       IsWithin(profile.GiftStreak, 0, profile.DailyGiftsClaimed);
    Require(valid, "Invalid profile counters or identity.");
}

// Views 0, 1 and 2 pass. Both ends of the volume range are valid, so silence and full volume are
// too.
void CheckPreferences(const PlayerPreferences& preferences) {
    Require(IsWithin(preferences.CameraView, 0, 2), "Invalid camera view.");
    Require(IsWithin(preferences.MusicVolume, 0.0f, 1.0f) && IsWithin(preferences.EffectsVolume, 0.0f, 1.0f),
            "Invalid volume preference.");
}

// Starting shoes must not be listed as owned, and an unknown id passes as bought. A duplicate
// fails even if the id itself is valid.
void CheckShoes(const ProfileData& profile) {
    const auto isBought = [](const std::string& id) {
        const ShoeDefinition* shoe = ShoeCatalog::Find(id);
        return !shoe || shoe->Source != KitSource::Start;
    };
    Require(AreValidOnce(profile.OwnedShoeIds, isBought), "Invalid owned shoes.");
    Require(ShoeCatalog::Owns(profile, profile.EquippedShoeId), "Invalid equipped shoes.");
}

// Unlike shoes, fixtures and rivals have to be in their catalogues, so whatever is removed there
// must first be dropped from the profile by Renew. Titles are limited in number of entries, and no
// entry may be negative.
void CheckCareer(const ProfileData& profile) {
    const auto isFixture = [](const std::string& id) { return CareerCatalog::Find(id) != nullptr; };
    const auto isClub = [](const std::string& id) { return gameplay::TeamCatalog::Find(id) != nullptr; };
    Require(AreValidOnce(profile.ClearedFixtureIds, isFixture), "Invalid career progress.");
    Require(profile.CareerRuns >= 0 && profile.LeagueTitles.size() <= MostTitleCounts &&
                std::all_of(profile.LeagueTitles.begin(), profile.LeagueTitles.end(),
                            [](std::int32_t titles) { return titles >= 0; }),
            "Invalid career titles.");
    Require(profile.RivalsMet.size() <= MostRivals && AreValidOnce(profile.RivalsMet, isClub), "Invalid rivals met.");
}

/// A result, seen or not, belongs to a match that was paid.
bool IsResultCommitted(const ProfileData& profile) {
    // Without a session the flag must be down. With one, the session must be among the processed
    // ones whether the flag is up or not.
    const std::string& session = profile.PendingResult.SessionId;
    if (session.empty()) return !profile.HasPendingResult;
    return base::Contains(profile.ProcessedSessionIds, session);
}

} // namespace

// Both versions must be exactly the current ones, as for a profile about to be written.
void ProfileData::ValidateContentVersions() const {
    if (ContentVersion != CurrentContentVersion) throw UnsupportedProfileVersionException("content", ContentVersion);
    if (RulesVersion != CurrentRulesVersion) throw UnsupportedProfileVersionException("rules", RulesVersion);
}

// Accepts a range of older content, which can still be migrated, but no other rules version, older
// or newer.
void ProfileData::ValidateReadableContentVersions() const {
    if (!IsWithin(ContentVersion, OldestMigratableContentVersion, CurrentContentVersion))
        throw UnsupportedProfileVersionException("content", ContentVersion);
    if (RulesVersion != CurrentRulesVersion) throw UnsupportedProfileVersionException("rules", RulesVersion);
}

void ProfileData::Validate() const {
    // Comes first because the rules below are written for the current layout; an old one should be
    // reported as unsupported, not as broken.
    if (SchemaVersion != CurrentSchemaVersion) throw UnsupportedProfileVersionException(SchemaVersion);
    ValidateContentVersions();
    CheckCounters(*this);
    CheckPreferences(Preferences);
    QuickMatchRules::Validate(*this);
    // One text serves both the limit and the missing day.
    constexpr const char* quickRewards = "Invalid daily Quick reward ledger.";
    Require(IsWithin(QuickBagsEarnedToday, 0, DailyQuickRewardRules::DailyLimit), quickRewards);
    RequireDay(QuickRewardLocalDay, QuickBagsEarnedToday, quickRewards);
    Require(SeenHints.size() <= MostHints, "Invalid hint history.");
    Require(WarmUpBests.size() <= MostWarmUps && AreWithin(WarmUpBests, 0, BestWarmUp), "Invalid warm-up record.");

    CheckTraining(Training);
    CheckCardsAndBags(*this);
    CheckFixtureRecords(*this);
    Lifetime.Validate();
    CheckStore(*this);
    CheckShoes(*this);
    ClubLooks::Validate(*this);
    CheckCareer(*this);

    // Goes one way: a raised flag needs data, but data without the flag passes.
    Require(!HasCheckpoint || !CheckpointJson.empty(), "Checkpoint data is missing.");
    Require(CheckpointRallyId >= 0, "Invalid checkpoint rally.");
    // Either sign of a running match is enough, so a checkpoint without a session id is also put
    // to the session's check.
    if (HasCheckpoint || !ActiveSession.Id.empty()) CheckActiveSession(*this);
    // A repeated id fails as a blank one does, so each processed session is listed once.
    Require(AreValidOnce(ProcessedSessionIds, [](const std::string& id) { return !IsBlank(id); }),
            "Invalid processed session identity.");
    // Asked before the result's own check, so a result of an unprocessed session is refused with
    // this text.
    Require(IsResultCommitted(*this), "Pending result has not been committed.");
    if (!PendingResult.SessionId.empty()) CheckPendingResult(*this);
    RequireDay(LastRewardLocalDay, RewardClaimsToday, "Reward count requires its local day.");
    CheckRewardClaims(*this);
}

// The three levels are checked separately, and 0 to 3 are valid.
void ProfileValidation::CheckTraining(const TrainingLevels& levels) {
    Require(AreWithin({levels.Reception, levels.Precision, levels.Coordination}, 0, 3), "Invalid training level.");
}

void ProfileValidation::RequireDay(const std::string& day) {
    if (!day.empty()) ProfileData::ValidateRewardDay(day);
}

// A count of 2 without a day fails, while a day with a count of 0 passes. A day that is given is
// checked in either case.
void ProfileValidation::RequireDay(const std::string& day, std::int32_t count, const char* problem) {
    Require(!day.empty() || count == 0, problem);
    RequireDay(day);
}

// Text that is nothing but whitespace counts as blank, so it cannot serve as an id.
bool ProfileValidation::IsBlank(std::string_view text) { return base::Trim(text).empty(); }

} // namespace app
