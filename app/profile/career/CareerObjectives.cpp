/*
 * Decides which stars a career match earns, stores them by fixture in the profile and words each
 * goal for the screens. `Record` is the path that writes: it asks `Earned` for the stars of the
 * result, merges them into the fixture's record and lets `Credits` price those that are new.
 * `Earned` and the texts draw on one table of tactical goals, reached through the rival's
 * objective, so the rule and its wording share the same thresholds. The star mask in the record is
 * the memory that keeps a star from paying twice.
 */
#include "app/profile/career/CareerObjectives.h"

#include <algorithm>

#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"
#include "base/Numbers.h"
#include "gameplay/core/TeamCatalog.h"
#include "presentation/text/Loc.h"

namespace app {

using gameplay::ObjectiveKind;
using presentation::Loc;

namespace {

// `Count` tests just these bits, so a star that is missing here would be stored but not counted.
constexpr CareerStars AllStars[] = {CareerStars::Win, CareerStars::Margin, CareerStars::Tactical};

bool Holds(CareerStars stars, CareerStars star) { return (stars & star) != CareerStars::None; }

// Picks the text key by count: 1 gives ".once", 2 gives ".twice", and the rest, 0 included, gives
// ".other".
std::string Times(const std::string& key, std::int32_t count) {
    return key + (count == 1 ? ".once" : count == 2 ? ".twice" : ".other");
}

/// By `ObjectiveKind`.
const std::array<CareerObjectives::Tactical, 6>& Tacticals() {
    using Result = const MatchResultData&;
    // `For` indexes these rows by the number of the `ObjectiveKind`, so their order must follow
    // that enum. Each triple holds the thresholds of leagues 0, 1 and 2. In the first row the
    // guard matters: no missed receptions would be easy to reach with hardly any attempts, so at
    // least 5 are needed. The table is static because `For` hands out pointers into it.
    static const std::array<CareerObjectives::Tactical, 6> rows = {{
        {{[](Result r) { return r.MissedTapReceptions; }, true, {0, 0, 0}},
         {{[](Result r) { return r.ReceptionAttempts; }, false, {5, 5, 5}}},
         [](std::int32_t, std::int32_t attempts) { return Loc::F("objective.reception", attempts); }},
        {{[](Result r) { return r.SpikeKills; }, false, {6, 7, 7}},
         {{[](Result r) { return r.AttacksBlocked; }, true, {3, 3, 2}}},
         [](std::int32_t kills, std::int32_t blocked) {
             // The blocked count alone chooses the wording: league 2 has thresholds 7 and 2, so it
             // takes the ".twice" text with both numbers filled in.
             return Loc::F(Times("objective.past-block", blocked), kills, blocked);
         }},
        {{[](Result r) { return r.AttacksBlocked; }, true, {2, 2, 1}},
         {},
         [](std::int32_t blocked, std::int32_t) { return Loc::F(Times("objective.not-blocked", blocked), blocked); }},
        {{[](Result r) { return r.FastSetsTaken; }, false, {2, 3, 3}},
         {},
         [](std::int32_t sets, std::int32_t) { return Loc::F("objective.fast-sets", sets); }},
        {{[](Result r) { return r.BlockReadsCorrect; }, false, {2, 3, 3}},
         {},
         [](std::int32_t reads, std::int32_t) { return Loc::F("objective.read-setter", reads); }},
        {{[](Result r) {
              // The smallest of the three counts reaches 1 only when each of them does: 4 tips, 2
              // blocks and 0 fast sets give 0 and miss the goal.
              return std::min({r.TipKills, r.BlockPoints, r.FastSetsTaken});
          },
          false,
          {1, 1, 1}},
         {},
         [](std::int32_t, std::int32_t) { return Loc::T("objective.full-set"); }},
    }};
    return rows;
}

// Adds an empty record at a fixture's first match. The reference points into the profile's list,
// so use it before another record is added.
FixtureRecordData& RecordOf(ProfileData& profile, const std::string& fixtureId) {
    for (FixtureRecordData& record : profile.FixtureRecords)
        if (record.FixtureId == fixtureId) return record;
    return profile.FixtureRecords.emplace_back(FixtureRecordData{.FixtureId = fixtureId});
}

} // namespace

// The league must be 0 to 2, as it indexes the thresholds unchecked. Six spike kills meet the
// second row's goal in league 0, which asks for 6, but not in league 1, which asks for 7.
bool CareerObjectives::Goal::Met(const MatchResultData& result, std::int32_t league) const {
    const std::int32_t value = Measure(result);
    const std::int32_t threshold = Thresholds[static_cast<std::size_t>(league)];
    return AtMost ? value <= threshold : value >= threshold;
}

bool CareerObjectives::Tactical::Met(const MatchResultData& result, std::int32_t league) const {
    return Main.Met(result, league) && (!Guard || Guard->Met(result, league));
}

// Hands both thresholds to the text, which uses what it needs: the reception text shows only the
// guard's 5, since its main threshold is 0.
std::string CareerObjectives::Tactical::Describe(std::int32_t league) const {
    const auto row = static_cast<std::size_t>(league);
    return Text(Main.Thresholds[row], Guard ? Guard->Thresholds[row] : 0);
}

// The pointer leads into the static table, so callers may keep it and must not free it.
const CareerObjectives::Tactical* CareerObjectives::For(std::string_view rivalId) {
    const gameplay::TeamDefinition* team = gameplay::TeamCatalog::Find(rivalId);
    return team ? &Tacticals()[static_cast<std::size_t>(team->Objective())] : nullptr;
}

// A rival met in no fixture counts as league 0, so its texts show the thresholds of the first
// league.
std::int32_t CareerObjectives::LeagueOf(std::string_view rivalId) { return CareerCatalog::LeagueOfRival(rivalId); }

std::int32_t CareerObjectives::League(const CareerFixture& fixture) { return CareerCatalog::LeagueOf(fixture); }

// Without a win there are no stars, however well the other goals went. A lead of 3 earns the
// margin star, a lead of 2 does not. The tactical star also needs the extended statistics, because
// its goals are measured on detailed counts.
CareerStars CareerObjectives::Earned(const CareerFixture& fixture, const MatchResultData& result) {
    if (result.Mode != AppMatchMode::Career || !result.Won()) return CareerStars::None;
    CareerStars stars = CareerStars::Win;
    if (result.UserScore - result.OpponentScore >= MarginToWinBy) stars = stars | CareerStars::Margin;
    const Tactical* tactical = For(fixture.OpponentId);
    if (result.ExtendedStatsAvailable && tactical && tactical->Met(result, League(fixture)))
        stars = stars | CareerStars::Tactical;
    return stars;
}

// Call it once for each finished match, since every call counts another attempt.
std::int32_t CareerObjectives::Record(ProfileData& profile, const CareerFixture& fixture, MatchResultData& stored) {
    FixtureRecordData& record = RecordOf(profile, fixture.Id);
    const CareerStars earned = Earned(fixture, stored);
    // Must be read before the mask is overwritten below, or no star would look new and none would
    // pay.
    const auto already = static_cast<CareerStars>(record.StarMask);
    record.Attempts = base::CheckedAdd(record.Attempts, 1);
    // Stars add up over matches: a mask of 3 from an earlier win and 5 from this one make 7.
    record.StarMask = static_cast<std::int32_t>(already | earned);
    if (stored.Won()) {
        const std::int32_t margin = stored.UserScore - stored.OpponentScore;
        // The first win is kept whatever its margin, which is why `Wins` is tested before it goes
        // up. Later only a larger margin replaces it; an equal one leaves the older score.
        if (record.Wins == 0 || margin > record.BestMargin) {
            record.BestUserScore = stored.UserScore;
            record.BestOpponentScore = stored.OpponentScore;
            record.BestMargin = margin;
        }
        ++record.Wins;
        record.LossesSinceWin = 0;
    } else {
        // `NextStepAdvisor` reads this run of losses to tell when a player is stuck.
        ++record.LossesSinceWin;
    }
    stored.StarMask = static_cast<std::int32_t>(earned);
    // If the match earned 7 and the record already held 3, the fresh mask is 4 and the credits are
    // 30.
    stored.FreshStarMask = static_cast<std::int32_t>(earned - already);
    stored.StarCredits = Credits(earned, already);
    return stored.StarCredits;
}

// The win star pays nothing here. Margin and tactical together pay 20 + 30, which is
// `MaxStarCredits`.
std::int32_t CareerObjectives::Credits(CareerStars earned, CareerStars already) {
    const CareerStars fresh = earned - already;
    return (Holds(fresh, CareerStars::Margin) ? MarginCredits : 0) +
           (Holds(fresh, CareerStars::Tactical) ? TacticalCredits : 0);
}

CareerStars CareerObjectives::Stars(const ProfileData& profile, std::string_view fixtureId) {
    const FixtureRecordData* record = FindRecord(profile, fixtureId);
    return record ? static_cast<CareerStars>(record->StarMask) : CareerStars::None;
}

const FixtureRecordData* CareerObjectives::FindRecord(const ProfileData& profile, std::string_view fixtureId) {
    for (const FixtureRecordData& record : profile.FixtureRecords)
        if (record.FixtureId == fixtureId) return &record;
    return nullptr;
}

std::int32_t CareerObjectives::Count(CareerStars stars) {
    std::int32_t count = 0;
    for (const CareerStars star : AllStars) count += Holds(stars, star) ? 1 : 0;
    return count;
}

// Counts the present career only, because a restart sets the stored masks to 0.
std::int32_t CareerObjectives::EarnedStars(const ProfileData& profile) {
    std::int32_t count = 0;
    for (const FixtureRecordData& record : profile.FixtureRecords)
        count += Count(static_cast<CareerStars>(record.StarMask));
    return count;
}

std::int32_t CareerObjectives::TotalStars() {
    return StarsPerFixture * static_cast<std::int32_t>(CareerCatalog::Fixtures().size());
}

// Expects a single star; a combined mask matches no case and gives an empty text.
std::string CareerObjectives::Describe(CareerStars star, std::string_view rivalId) {
    switch (star) {
        case CareerStars::Win:
            return Loc::T("objective.win");
        case CareerStars::Margin:
            return Loc::F("objective.margin", MarginToWinBy);
        case CareerStars::Tactical:
            return TacticalText(rivalId);
        case CareerStars::None:
            break;
    }
    return {};
}

std::string CareerObjectives::Caption(CareerStars star, std::string_view rivalId) {
    switch (star) {
        case CareerStars::Win:
            return Loc::T("objective.caption.win");
        case CareerStars::Margin:
            return Loc::F("objective.caption.margin", MarginToWinBy);
        case CareerStars::Tactical:
            return TacticalCaption(rivalId);
        case CareerStars::None:
            break;
    }
    return {};
}

std::string CareerObjectives::TacticalText(std::string_view rivalId) {
    const Tactical* tactical = For(rivalId);
    return tactical ? tactical->Describe(LeagueOf(rivalId)) : std::string();
}

std::string CareerObjectives::TacticalCaption(std::string_view rivalId) {
    const gameplay::TeamDefinition* team = gameplay::TeamCatalog::Find(rivalId);
    if (!team) return Loc::T("objective.caption.goal");
    switch (team->Objective()) {
        case ObjectiveKind::Reception:
            return Loc::T("objective.caption.reception");
        case ObjectiveKind::PastTheWideBlock:
            return Loc::T("objective.caption.past-block");
        case ObjectiveKind::NotBlocked:
            // `For` cannot return null here, as the same lookup has just found the team. The
            // number shown is 2 in leagues 0 and 1, and 1 in league 2.
            return Loc::F("objective.caption.not-blocked",
                          For(rivalId)->Main.Thresholds[static_cast<std::size_t>(LeagueOf(rivalId))]);
        case ObjectiveKind::FastSets:
            return Loc::T("objective.caption.fast-sets");
        case ObjectiveKind::ReadTheSetter:
            return Loc::T("objective.caption.read-setter");
        case ObjectiveKind::FullSet:
            return Loc::T("objective.caption.full-set");
    }
    return {};
}

} // namespace app
