/*
 * Brings profiles from older saves to the present content. `Normalise` fills in empty settings,
 * converts old fixtures and skill cards through `MigrateContent`, and then lets the other services
 * add what is due. The conversion is guarded by `ContentVersion`, which is raised only after its
 * steps are done. `MigrateToSchema3` stands apart: it discards cards and bags and derives new ones
 * from training, cleared fixtures and matches played.
 */
#include <algorithm>
#include <array>

#include "app/catalogues/ClubLooks.h"
#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/BagRules.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/CardStacks.h"
#include "app/economy/StoreService.h"
#include "app/profile/FirstRun.h"
#include "app/profile/ProfileLifecycle.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/matches/TimingLevels.h"
#include "app/profile/save/ProfileRepository.h"
#include "base/EnumNames.h"
#include "base/Hash.h"
#include "base/Lists.h"
#include "base/Numbers.h"

namespace app {
namespace {

/// All eighteen fixtures were one league.
void SplitIntoLeagues(ProfileData& profile) {
    std::vector<std::string> cleared;
    // Old ids that lead to the same new one are kept once, in their first place.
    for (const std::string& id : profile.ClearedFixtureIds)
        base::AddOnce(cleared, CareerCatalog::MigratedFixtureId(id));
    profile.ClearedFixtureIds = std::move(cleared);
    for (FixtureRecordData& record : profile.FixtureRecords)
        record.FixtureId = CareerCatalog::MigratedFixtureId(record.FixtureId);
    profile.PendingResult.FixtureId = CareerCatalog::MigratedFixtureId(profile.PendingResult.FixtureId);
    const MatchSessionData& session = profile.ActiveSession;
    // A career match under way is abandoned if its fixture has a new id; one whose id stays the
    // same goes on.
    if (session.Mode == AppMatchMode::Career &&
        CareerCatalog::MigratedFixtureId(session.FixtureId) != session.FixtureId)
        ProfileLifecycle::AbandonMatch(profile);

    // Must follow the renaming above, so that chapters are judged by the new ids.
    for (std::int32_t league = 0; league < CareerCatalog::PlayableLeagues; ++league) {
        const std::string& chapter = CareerCatalog::ChapterId(league);
        if (CareerCatalog::ChapterComplete(profile, league)) {
            base::AddOnce(profile.EarnedTrophyIds, chapter);
            base::AddOnce(profile.OwnedKitIds, KitCatalog::ChapterKitId(league));
        } else {
            // An incomplete chapter loses its trophy, but a kit already owned is not taken back.
            std::erase(profile.EarnedTrophyIds, chapter);
        }
    }
}

/// What an athlete's skill cards come to as one player card.
struct SkillCards {
    // 0 means that no skill card was found; `Add` raises it to at least 1.
    std::int32_t Level = 0;
    std::int32_t Copies = 0;

    void Add(const CardStackData& stack) {
        // The best level counts and copies are summed: levels 2 and 4 with 5 and 7 copies become
        // level 4 with 12, if the maximum allows 4. Negative copies count as none.
        Level = std::max(Level, std::clamp(stack.Level, 1, CardCatalog::SkillMaxLevel));
        Copies = base::CheckedAdd(Copies, std::max(0, stack.Copies));
    }
    CardStackData Merged(const CardDefinition& player) const {
        // Keeps only the copies that can still raise the card to the skill maximum. Of 12 copies
        // with 8 useful, the stack gets 8 and `MergeSkillStacks` pays gold for the other 4.
        const std::int32_t useful = CardCatalog::CopiesBetween(player, Level, CardCatalog::SkillMaxLevel);
        return {player.Id, Level, std::min(Copies, useful)};
    }
};

void MergeSkillStacks(ProfileData& profile) {
    std::array<SkillCards, BagRules::RosterSize> athletes;
    // Collects and removes in one pass, which works because the predicate runs exactly once for
    // each stack. The merged stacks are added only after the pass ends.
    std::erase_if(profile.Cards, [&](const CardStackData& stack) {
        const std::int32_t athlete = CardCatalog::LegacySkillAthlete(stack.CardId);
        if (athlete >= 0) athletes[static_cast<std::size_t>(athlete)].Add(stack);
        return athlete >= 0;
    });
    for (std::int32_t athlete = 0; athlete < BagRules::RosterSize; ++athlete) {
        const SkillCards& skills = athletes[static_cast<std::size_t>(athlete)];
        if (skills.Level == 0) continue;
        profile.Cards.push_back(skills.Merged(*CardCatalog::Find(CardCatalog::PlayerId(athlete))));
        const std::int32_t surplus = skills.Copies - profile.Cards.back().Copies;
        profile.Credits = base::CheckedAdd(profile.Credits, CardStacks::SurplusGold(surplus));
    }
}

void MergeSkillCards(BagData& bag) {
    std::vector<BagCardData> merged;
    for (BagCardData card : bag.Cards) {
        const std::int32_t athlete = CardCatalog::LegacySkillAthlete(card.CardId);
        if (athlete >= 0) card.CardId = CardCatalog::PlayerId(athlete);
        const auto earlier = std::find_if(merged.begin(), merged.end(),
                                          [&](const BagCardData& other) { return other.CardId == card.CardId; });
        // Only former skill cards are joined: two of one athlete with 2 and 3 copies become one
        // player card with 5, where the first stood. Other cards that occur twice stay separate.
        if (athlete >= 0 && earlier != merged.end())
            earlier->Copies = base::CheckedAdd(earlier->Copies, card.Copies);
        else
            merged.push_back(std::move(card));
    }
    bag.Cards = std::move(merged);
}

/// Every athlete had a card for each skill.
void PlayerCardsFromSkillCards(ProfileData& profile) {
    MergeSkillStacks(profile);
    for (BagData& bag : profile.Bags) MergeSkillCards(bag);
    // Offers for skill cards are dropped, not turned into offers for players.
    std::erase_if(profile.ShopOffers,
                  [](const ShopOfferData& offer) { return CardCatalog::LegacySkillAthlete(offer.CardId) >= 0; });
}

} // namespace

void ProfileRepository::Normalise(ProfileData& profile) {
    // The pairs hold references, so the loop below writes into the profile itself.
    const std::pair<std::string&, std::string_view> neverEmpty[] = {
        {profile.Preferences.QuickMatchDifficultyId, "Standard"}, {profile.Preferences.MusicStyle, "swagger"},
        {profile.EquippedShoeId, ShoeCatalog::DefaultId},         {profile.EquippedCourtId, ClubLooks::DefaultCourtId},
        {profile.EquippedBallId, ClubLooks::DefaultBallId},
    };
    for (const auto& [text, standard] : neverEmpty)
        if (text.empty()) text = standard;
    // No match could start with it.
    if (!base::FromName<TimingLevel>(profile.Preferences.TimingLevelId)) profile.Preferences.TimingLevelId.clear();
    // Comes before the grants and other steps below, so that they work on converted ids and cards.
    MigrateContent(profile);
    StoreService::GrantStarterDesigns(profile);
    ProfileLifecycle::RetireLessons(profile);
    FirstRun::BringForward(profile);
    Renew(profile);
}

void ProfileRepository::MigrateContent(ProfileData& profile) {
    if (profile.ContentVersion >= ProfileData::CurrentContentVersion) return;
    // Only version 3 has its fixtures split. Every version below the current one has its skill
    // cards merged.
    if (profile.ContentVersion == 3) SplitIntoLeagues(profile);
    PlayerCardsFromSkillCards(profile);
    // Set last, so an exception in a step above leaves the old version in place.
    profile.ContentVersion = ProfileData::CurrentContentVersion;
}

void ProfileLifecycle::MigrateToSchema3(ProfileData& profile) {
    profile.Cards.clear();
    profile.Bags.clear();
    profile.LastAdCutLocalDay.clear();
    profile.BagsGranted = profile.SlotBagsGranted = profile.WinBagsGranted = 0;
    profile.MatchesTowardPracticeBag = profile.AdCutClaimsToday = 0;

    const auto own = [&](std::string_view cardId, std::int32_t level) {
        // Level 0 gives no card; any other level starts with no spare copies.
        if (level > 0) profile.Cards.push_back({std::string(cardId), level, 0});
    };
    for (const TrainingTrack track : {TrainingTrack::Reception, TrainingTrack::Precision, TrainingTrack::Coordination})
        own(CardCatalog::TrainingId(track), profile.Training.Level(track));
    own(CardCatalog::TacticsId,
        CareerCatalog::TeamFormAfterClears(static_cast<std::int32_t>(profile.ClearedFixtureIds.size())));

    // Seeds come from the profile's id, so repeating the migration gives the same ones, and each
    // bag has its own.
    const std::uint64_t seed = base::Hash64(profile.ProfileId);
    // One bag for every ten matches, three at most: 27 matches give 2 and 95 give 3.
    const auto bags = static_cast<std::uint64_t>(std::clamp(profile.CompletedMatches / 10, 0, 3));
    for (std::uint64_t bag = 0; bag < bags; ++bag) BagRules::Grant(profile, BagType::Medium, {}, seed + bag, {});
}

} // namespace app
