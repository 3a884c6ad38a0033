/*
 * Tells when a finished career may start again, resets the profile for the new run and derives
 * from the number of runs how much harder it gets. `Start` depends on `Offered`, which in turn
 * relies on the titles that `AddTitle` and the trophies record. The bonus and reaction functions
 * change nothing: they work from `CareerRuns`, or from a share or card levels passed in.
 */
#include "app/profile/career/CareerRestart.h"

#include <algorithm>
#include <cmath>

#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/rewards/EarnedGems.h"
#include "base/Lists.h"
#include "base/Numbers.h"

namespace app {
namespace {

constexpr std::int32_t MostRivalBonus = 9;
constexpr std::int32_t RivalBonusPerRun = 2;
constexpr std::int32_t RestartGold = 1000;
constexpr std::int32_t RestartGems = 50;

// Has an entry for each playable league even when the profile's own list is shorter.
std::vector<std::int32_t> AllTitles(const ProfileData& profile) {
    std::vector<std::int32_t> titles;
    for (std::int32_t league = 0; league < CareerCatalog::PlayableLeagues; ++league)
        titles.push_back(CareerRestart::Titles(profile, league));
    return titles;
}

/// How much of `from` to `to` the levels cover, for all seven athletes together.
float Progress(const std::vector<std::int32_t>& levels, std::int32_t from, std::int32_t to) {
    std::int32_t sum = 0;
    // Levels outside the range count as its nearer end. Seven cards at level 5 give 35 of 63 from
    // 0 to 9, about 0.56. The divisor assumes seven levels and `to` above `from`.
    for (const std::int32_t level : levels) sum += std::clamp(level, from, to) - from;
    return base::Clamp01(static_cast<float>(sum) / static_cast<float>(7 * (to - from)));
}

} // namespace

// A checkpoint or a waiting result blocks the offer, since both belong to a match of the present
// run.
bool CareerRestart::Offered(const ProfileData& profile) {
    const auto titles = AllTitles(profile);
    return !CareerCatalog::NextFixture(profile) && !profile.HasCheckpoint && !profile.HasPendingResult &&
           std::all_of(titles.begin(), titles.end(), [](std::int32_t won) { return won >= 1; });
}

std::int32_t CareerRestart::Titles(const ProfileData& profile, std::int32_t league) {
    if (league < 0 || league > CareerCatalog::MaxLeague) throw base::ArgumentOutOfRangeError("league");
    const auto index = static_cast<std::size_t>(league);
    const std::int32_t counted = index < profile.LeagueTitles.size() ? profile.LeagueTitles[index] : 0;
    // Trophies are older than the count of titles.
    const bool trophy = base::Contains(profile.EarnedTrophyIds, CareerCatalog::ChapterId(league));
    // The larger of the two, not the sum, so a trophy and its counted title are one win.
    return std::max(counted, trophy ? 1 : 0);
}

// A trophy without a counted title already stands for 1, so this makes it 2; a trophy given for
// the same win before this call would count twice. The list is rebuilt first so that the index
// exists.
void CareerRestart::AddTitle(ProfileData& profile, std::int32_t league) {
    const std::int32_t titles = base::CheckedAdd(Titles(profile, league), 1);
    profile.LeagueTitles = AllTitles(profile);
    profile.LeagueTitles[static_cast<std::size_t>(league)] = titles;
}

void CareerRestart::Start(ProfileData& profile) {
    if (!Offered(profile))
        throw base::InvalidOperationError("The career can start again only once the National League is won.");
    // Rivals are noted while the cleared fixtures are still in the profile; the lines below wipe
    // them.
    for (const CareerFixture& fixture : CareerCatalog::Fixtures())
        if (CareerCatalog::OpponentUnlocked(profile, fixture.OpponentId))
            base::AddOnce(profile.RivalsMet, fixture.OpponentId);
    profile.LeagueTitles = AllTitles(profile);
    profile.ClearedFixtureIds.clear();
    profile.PendingResult = {};
    // Only the stars go, so that they can be earned and paid again. Attempts, wins and best scores
    // stay.
    for (FixtureRecordData& record : profile.FixtureRecords) record.StarMask = 0;
    profile.CareerRuns = base::CheckedAdd(profile.CareerRuns, 1);
    profile.Credits = base::CheckedAdd(profile.Credits, RestartGold);
    EarnedGems::PayRewarded(profile, RestartGems);
}

std::int32_t CareerRestart::RivalBonus(const ProfileData& profile) {
    // One run gives 2, four give 8, and five would give 10 but stop at 9. Limiting the runs first
    // keeps the product from overflowing.
    return std::clamp(RivalBonusPerRun * std::min(profile.CareerRuns, MostRivalBonus), 0, MostRivalBonus);
}

std::int32_t CareerRestart::NextRivalBonus(const ProfileData& profile) {
    return std::clamp(RivalBonusPerRun * std::min(profile.CareerRuns, MostRivalBonus) + RivalBonusPerRun, 0,
                      MostRivalBonus);
}

float CareerRestart::ReactionShare(const ProfileData& profile) { return ReactionShareAfter(profile.CareerRuns); }

float CareerRestart::QuickMatchReactionShare(const ProfileData& profile) {
    // Stays one restart behind the career: after the first restart quick matches still have the
    // full share.
    return ReactionShareAfter(profile.CareerRuns - 1);
}

float CareerRestart::ReactionShareAfter(std::int32_t restarts) {
    if (restarts <= 0) return 1.0f;
    // The single-precision 0.9, widened: the fourth decimal depends on it.
    const double share = 0.75 * std::pow(static_cast<double>(0.9f), std::min(restarts, 64) - 1);
    // The shares run 0.75, 0.675, 0.6075 and 0.5467 for one to four restarts; the fifth would be
    // about 0.492 and is held at 0.5.
    return std::max(LeastReactionShare, static_cast<float>(base::RoundHalfEven(share * 10000.0) / 10000.0));
}

float CareerRestart::PowerFillSpeed(float reactionShare) {
    // A share of 1 gives 1, 0.75 gives 1.25 and 0.5 gives 1.5. Shares outside that range are held
    // at its ends.
    return reactionShare < LeastReactionShare ? 1.5f : 2.0f - std::min(reactionShare, 1.0f);
}

float CareerRestart::CardProgress(const std::vector<std::int32_t>& playerLevels) {
    return Progress(playerLevels, 0, 9);
}

float CareerRestart::ChampionProgress(const std::vector<std::int32_t>& playerLevels) {
    return Progress(playerLevels, 9, 12);
}

float CareerRestart::GiveBack(const std::vector<std::int32_t>& playerLevels) {
    // Seven cards at level 9 give back 0.05, and at level 12 the full 0.1.
    return 0.05f * CardProgress(playerLevels) + 0.05f * ChampionProgress(playerLevels);
}

} // namespace app
