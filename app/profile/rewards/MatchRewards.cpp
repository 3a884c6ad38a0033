/*
 * Decides the gold and bags for a finished match. A win bag goes into a free slot; when the rack
 * is full, a King bag may be owed instead, or gold paid. GrantBags also advances the practice bag
 * count, and GrantHeldKingBag later turns an owed King bag into a real one. Career progress must
 * be applied to the profile and the stored result before bags are granted, because the King bag
 * decision reads both.
 */
#include "app/profile/rewards/MatchRewards.h"

#include <algorithm>

#include "app/economy/BagRules.h"
#include "app/profile/career/CareerCatalog.h"
#include "base/Hash.h"
#include "base/LocalDay.h"
#include "base/Numbers.h"
#include "gameplay/core/ScoringProfile.h"

namespace app {
namespace {

// Mixed into the match seed so that a practice bag does not share the seed of the win bag from the
// same match.
constexpr std::uint64_t PracticeBagSeed = 0xD1B54A32D192ED03u;

bool RackIsFull(const ProfileData& profile) { return BagRules::SlotBags(profile) >= BagRules::Slots; }

bool WonKingBag(const ProfileData& profile, const MatchResultData& stored) {
    // FirstClearCredits above 0 marks a first clear, so replaying a fixture of a finished league
    // earns no further King bag.
    const CareerFixture* fixture = stored.FirstClearCredits > 0 ? CareerCatalog::Find(stored.FixtureId) : nullptr;
    if (!fixture) return false;
    const std::int32_t league = CareerCatalog::LeagueOf(*fixture);
    return CareerCatalog::ChapterComplete(profile, league) && MatchRewards::TrophyPaysKingBag(profile, league);
}

/// False when the bag is a Small one and the day's Small bags are used up.
bool GrantSlotBag(ProfileData& profile, MatchResultData& stored, BagType type, const std::string& day,
                  std::uint64_t seed) {
    if (type == BagType::Small && BagRules::SmallBagsLeftToday(profile, day) == 0) return false;
    stored.BagId = BagRules::Grant(profile, type, stored.SessionId, seed, stored.AthleteCredits);
    // The count selects the next type in the bag cycle, so it rises only once a bag was really
    // granted.
    profile.WinBagsGranted = base::CheckedAdd(profile.WinBagsGranted, 1);
    if (type == BagType::Small) BagRules::CountSmallBag(profile, day);
    return true;
}

} // namespace

void MatchRewards::ValidateDay(const std::string& day) {
    if (!base::LocalDay::IsValid(day)) throw base::ArgumentError("Local reward date must be yyyy-MM-dd.");
}

bool MatchRewards::IsLegalEnd(const MatchResultData& result) {
    // Career and exhibition matches share the quick-match scoring; only the tutorial has its own.
    const auto scoring = result.Mode == AppMatchMode::Tutorial ? gameplay::ScoringProfile::Tutorial()
                                                               : gameplay::ScoringProfile::QuickMatch();
    const auto [lower, higher] = std::minmax(result.UserScore, result.OpponentScore);
    return lower >= 0 && higher <= scoring.HardCap() && scoring.IsOver(result.UserScore, result.OpponentScore);
}

std::int32_t MatchRewards::BaseGold(const MatchResultData& result) {
    return result.Mode == AppMatchMode::Tutorial ? 0 : result.Won() ? WinGold : LossGold;
}

bool MatchRewards::TrophyPaysKingBag(const ProfileData& profile, std::int32_t league) {
    // The last league pays on every run, the earlier ones only while CareerRuns is 0.
    return league == CareerCatalog::MaxLeague || profile.CareerRuns == 0;
}

BagType MatchRewards::WinBagType(const ProfileData& profile, bool completesLeague) {
    return completesLeague ? BagType::King : BagRules::CycleType(profile.WinBagsGranted);
}

void MatchRewards::GrantBags(ProfileData& profile, const MatchSessionData& session, MatchResultData& stored,
                             const std::string& day) {
    const std::uint64_t seed = BagRules::MatchSeed(profile, session.Seed);
    if (stored.Won()) GrantWinBag(profile, stored, day, seed, true);

    // Wins and losses both count. If MatchesPerPracticeBag were 3, a count of 2 would become 3 and
    // go on to the grant.
    if (++profile.MatchesTowardPracticeBag < BagRules::MatchesPerPracticeBag) return;
    if (!BagRules::PracticeRoom(profile)) {
        // The next match tries again.
        profile.MatchesTowardPracticeBag = BagRules::MatchesPerPracticeBag - 1;
        stored.PracticeBagsFull = true;
        return;
    }
    profile.MatchesTowardPracticeBag = 0;
    stored.PracticeBagId =
        BagRules::Grant(profile, BagType::Practice, stored.SessionId, seed ^ PracticeBagSeed, stored.AthleteCredits);
}

void MatchRewards::GrantWinBag(ProfileData& profile, MatchResultData& stored, const std::string& day,
                               std::uint64_t seed, bool payWhenFull) {
    const bool king = WonKingBag(profile, stored);
    // Three outcomes in order: a slot bag if there is room, an owed King bag if that count is
    // below its maximum, then gold if the caller allows it. A King bag beyond the maximum
    // therefore falls through to gold.
    if (!RackIsFull(profile)) {
        stored.SmallBagLimitReached = !GrantSlotBag(profile, stored, WinBagType(profile, king), day, seed);
    } else if (king && profile.KingBagsOwed < BagRules::MostKingBagsOwed) {
        ++profile.KingBagsOwed;
        stored.KingBagHeld = true;
    } else if (payWhenFull) {
        stored.SlotsFullCredits = BagRules::SlotsFullGold;
        profile.Credits = base::CheckedAdd(profile.Credits, BagRules::SlotsFullGold);
    }
}

void MatchRewards::GrantTrainingBag(ProfileData& profile, const MatchSessionData& session, MatchResultData& stored,
                                    const std::string& day) {
    // A profile that has ever been granted a slot bag gets nothing, so repeating the tutorial
    // brings no second one.
    if (profile.SlotBagsGranted > 0 || RackIsFull(profile)) return;
    GrantSlotBag(profile, stored, WinBagType(profile, false), day, BagRules::MatchSeed(profile, session.Seed));
}

void MatchRewards::GrantHeldKingBag(ProfileData& profile) {
    if (profile.KingBagsOwed < 1 || RackIsFull(profile)) return;
    // No match stands behind this bag, so it has no session ID and its seed comes from a new
    // identifier.
    BagRules::Grant(profile, BagType::King, {}, base::Hash64(base::NewIdentifier()), {});
    // An owed bag joins the win count here, not when it was earned. Each call places at most one.
    profile.WinBagsGranted = base::CheckedAdd(profile.WinBagsGranted, 1);
    --profile.KingBagsOwed;
}

} // namespace app
