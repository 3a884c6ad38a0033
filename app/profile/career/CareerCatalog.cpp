/*
 * Lays out the career as one ordered list of fixtures and answers what a profile has unlocked, how
 * fast a match runs and how strong a rival is. The list is built once from the order of the career
 * teams, and lookups scan it. Progress is worked out on each call from the cleared fixtures,
 * trophies and met rivals in the profile, so nothing here needs updating after a match. Rival
 * strength starts from the team's own profile, takes a step for the difficulty and then a
 * per-rival correction from one of two tables; skill levels are worked out separately.
 */
#include "app/profile/career/CareerCatalog.h"

#include <algorithm>
#include <cstdio>
#include <span>

#include "app/economy/CardCatalog.h"
#include "app/profile/ProfileData.h"
#include "base/Errors.h"
#include "base/Lists.h"
#include "base/Numbers.h"
#include "gameplay/core/DefaultRosters.h"
#include "gameplay/core/TeamCatalog.h"
#include "presentation/text/Loc.h"

namespace app {

using gameplay::OpponentProfile;
using gameplay::Role;
using gameplay::SkillLine;
using gameplay::TeamSkillLevels;
using presentation::Loc;

namespace {

// The number counts from one within its league: league 1 and number 3 give "regional-03". Profiles
// store these ids as cleared fixtures, so another format would lose progress.
std::string FixtureId(std::int32_t league, std::int32_t number) {
    char digits[16];
    std::snprintf(digits, sizeof digits, "-%02d", number);
    return CareerCatalog::ChapterId(league) + digits;
}

std::vector<CareerFixture> BuildFixtures() {
    std::vector<CareerFixture> fixtures;
    for (const std::string& rival : CareerCatalog::ProfileIds()) {
        const auto index = static_cast<std::int32_t>(fixtures.size());
        // The place in the team list alone decides the league, so reordering teams moves them
        // between leagues. Teams beyond the last full league stay in that league, with numbers
        // that run on.
        const std::int32_t league = std::min(index / CareerCatalog::FixturesPerLeague, CareerCatalog::MaxLeague);
        fixtures.push_back({.Id = FixtureId(league, index - CareerCatalog::FixturesPerLeague * league + 1),
                            .ChapterId = CareerCatalog::ChapterId(league),
                            .ChapterName = CareerCatalog::ChapterNames()[static_cast<std::size_t>(league)],
                            .OpponentId = rival,
                            .Index = index,
                            .Difficulty = static_cast<MatchDifficulty>(league)});
    }
    return fixtures;
}

// Having no row is a normal answer and means that the rival needs no correction.
template <typename Row>
std::optional<Row> RowOf(std::span<const std::pair<std::string_view, Row>> rows, std::string_view rivalId) {
    for (const auto& [id, row] : rows)
        if (id == rivalId) return row;
    return std::nullopt;
}

// The clamp applies at each call, so two calls are not one call with the product. A multiplier of
// 1.1 scaled by 1.14 stops at 1.2, and a further 0.9 gives 1.08, not 1.13.
void ScaleSkills(OpponentProfile& rival, float factor) {
    for (const auto multiplier : {&OpponentProfile::PassingMultiplier, &OpponentProfile::AttackMultiplier,
                                  &OpponentProfile::BlockMultiplier, &OpponentProfile::ServeMultiplier})
        rival.*multiplier = base::Clamp(rival.*multiplier * factor, 0.7f, 1.2f);
}

// Positive seconds make the rival slower to react, negative ones quicker, within 0.1 to 0.6.
void Delay(OpponentProfile& rival, float seconds) {
    rival.ReactionDelay = base::Clamp(rival.ReactionDelay + seconds, 0.1f, 0.6f);
}

void ScaleTendency(float& tendency, float factor) { tendency = base::Clamp01(tendency * factor); }

void SoftenForBeginners(OpponentProfile& rival) {
    // A fresh copy of the team's profile, since the one passed in has already been through the
    // difficulty step and is softened below.
    const OpponentProfile own = CareerCatalog::Opponent(rival.Id);
    rival.JumpServes = false;
    rival.SpikePowerScale = 0.85f;
    rival.TipTendency = base::Clamp01(rival.TipTendency + 0.08f);
    const auto balance = CareerCatalog::LocalBalance(rival.Id);
    if (!balance) return;
    // Full power takes back the three softenings above. The slower reaction of the introductory
    // step stays, and the row's own skill and delay still apply.
    if (balance->FullPower) {
        rival.SpikePowerScale = 1.0f;
        rival.JumpServes = own.JumpServes;
        rival.TipTendency = own.TipTendency;
    }
    ScaleSkills(rival, balance->Skill);
    Delay(rival, balance->Read);
    // Comes last so that the cap also holds for a restored tendency. A cap of 1.0 changes nothing
    // for a tendency between 0 and 1; a cap of 0.5 does.
    rival.TipTendency = std::min(rival.TipTendency, balance->MaxTip);
}

// Applied on top of the difficulty step, for a rival met at the level of its own league. Without a
// row, the step alone decides.
void BalanceInOwnLeague(OpponentProfile& rival) {
    const auto balance = CareerCatalog::LeagueBalance(rival.Id);
    if (!balance) return;
    ScaleSkills(rival, balance->Skill);
    Delay(rival, balance->Read);
    rival.BlockCommitEagerness = std::min(rival.BlockCommitEagerness, balance->MaxCommit);
}

} // namespace

const std::vector<CareerFixture>& CareerCatalog::Fixtures() {
    // Built on first use and not changed afterwards, so the pointers that Find, FixturesOf and
    // NextFixture hand out stay valid.
    static const std::vector<CareerFixture> fixtures = BuildFixtures();
    return fixtures;
}

const std::vector<std::string>& CareerCatalog::ChapterIds() {
    // The position is the league number, in step with ChapterNames and MatchDifficulty. The ids
    // also serve as trophy ids in saved profiles, so renaming one would forget its trophies.
    static const std::vector<std::string> ids = {"local", "regional", "national"};
    return ids;
}

const std::vector<std::string>& CareerCatalog::ChapterNames() {
    static const std::vector<std::string> names = {"Local League", "Regional League", "National League"};
    return names;
}

const std::vector<std::string>& CareerCatalog::ProfileIds() {
    static const std::vector<std::string> ids = [] {
        std::vector<std::string> rivals;
        for (const gameplay::TeamDefinition* team : gameplay::TeamCatalog::Careers()) rivals.push_back(team->Id());
        return rivals;
    }();
    return ids;
}

const CareerFixture* CareerCatalog::Find(std::string_view id) {
    for (const CareerFixture& fixture : Fixtures())
        if (fixture.Id == id) return &fixture;
    return nullptr;
}

std::vector<const CareerFixture*> CareerCatalog::FixturesOf(std::int32_t league) {
    std::vector<const CareerFixture*> fixtures;
    for (const CareerFixture& fixture : Fixtures())
        if (LeagueOf(fixture) == league) fixtures.push_back(&fixture);
    return fixtures;
}

std::int32_t CareerCatalog::FixtureCount(std::int32_t league) {
    if (league < 0 || league > MaxLeague) throw base::ArgumentOutOfRangeError("league");
    return FixturesPerLeague;
}

std::int32_t CareerCatalog::LeagueOf(const CareerFixture& fixture) { return LeagueOf(fixture.Difficulty); }

// An unknown rival gives 0, which cannot be told from a rival of the first league.
std::int32_t CareerCatalog::LeagueOfRival(std::string_view rivalId) {
    for (const CareerFixture& fixture : Fixtures())
        if (fixture.OpponentId == rivalId) return LeagueOf(fixture);
    return 0;
}

// Zero-based place within the league; texts add one to it.
std::int32_t CareerCatalog::SlotOf(const CareerFixture& fixture) {
    return fixture.Index - LeagueOf(fixture) * FixturesPerLeague;
}

bool CareerCatalog::IsLeagueFinal(const CareerFixture& fixture) {
    return SlotOf(fixture) + 1 == FixtureCount(LeagueOf(fixture));
}

// Older ids numbered the fixtures of all leagues in one run under "local-". The number just past
// the first league's count becomes "regional-01", while numbers within the first league stay. Ids
// already converted come back unchanged, so running it twice is harmless.
std::string CareerCatalog::MigratedFixtureId(const std::string& id) {
    constexpr std::string_view old = "local-";
    const auto digit = [&](std::size_t i) { return id[i] >= '0' && id[i] <= '9'; };
    // The length is tested before the digits are indexed, and the digits before std::stoi, which
    // would throw on other text.
    if (!id.starts_with(old) || id.size() != old.size() + 2 || !digit(old.size()) || !digit(old.size() + 1)) return id;
    const std::int32_t number = std::stoi(id.substr(old.size()));
    if (number <= FixturesPerLeague || number > FixturesPerLeague * PlayableLeagues) return id;
    const std::int32_t league = (number - 1) / FixturesPerLeague;
    return FixtureId(league, number - FixturesPerLeague * league);
}

std::string CareerCatalog::LeagueName(std::int32_t league) {
    // A league outside the list makes at() throw std::out_of_range; a negative one turns into a
    // huge index and ends the same way.
    return Loc::T("league.name." + ChapterIds().at(static_cast<std::size_t>(league)));
}

std::string CareerCatalog::LeagueName(const CareerFixture& fixture) { return LeagueName(LeagueOf(fixture)); }

std::string CareerCatalog::Competition(std::string_view fixtureId) {
    const CareerFixture* fixture = Find(fixtureId);
    return fixture ? fixture->ChapterName : std::string();
}

std::string CareerCatalog::Round(std::string_view fixtureId) {
    const CareerFixture* fixture = Find(fixtureId);
    if (!fixture) return {};
    return "Match " + std::to_string(SlotOf(*fixture) + 1) + " of " + std::to_string(FixtureCount(LeagueOf(*fixture)));
}

std::string CareerCatalog::RoundText(std::string_view fixtureId) {
    const CareerFixture* fixture = Find(fixtureId);
    return fixture ? Loc::F("league.round", SlotOf(*fixture) + 1, FixtureCount(LeagueOf(*fixture))) : std::string();
}

// The first gap in career order, even when later fixtures are cleared. Null means that the whole
// career is cleared.
const CareerFixture* CareerCatalog::NextFixture(const ProfileData& profile) {
    for (const CareerFixture& fixture : Fixtures())
        if (!IsCleared(profile, fixture)) return &fixture;
    return nullptr;
}

bool CareerCatalog::IsCleared(const ProfileData& profile, const CareerFixture& fixture) {
    return base::Contains(profile.ClearedFixtureIds, fixture.Id);
}

bool CareerCatalog::IsAvailable(const ProfileData& profile, std::string_view id) {
    const CareerFixture* fixture = Find(id);
    if (!fixture) return false;
    // The first fixture is open from the start, cleared ones can be replayed, and others need the
    // one before them, also across a league border. Testing for index 0 first keeps the lookup
    // from reaching before the list.
    return fixture->Index == 0 || IsCleared(profile, *fixture) ||
           IsCleared(profile, Fixtures()[static_cast<std::size_t>(fixture->Index - 1)]);
}

std::int32_t CareerCatalog::ChapterClears(const ProfileData& profile, std::int32_t chapter) {
    if (chapter < 0 || chapter > MaxLeague) throw base::ArgumentOutOfRangeError("chapter");
    return static_cast<std::int32_t>(std::count_if(
        Fixtures().begin(), Fixtures().end(),
        [&](const CareerFixture& fixture) { return LeagueOf(fixture) == chapter && IsCleared(profile, fixture); }));
}

bool CareerCatalog::ChapterComplete(const ProfileData& profile, std::int32_t chapter) {
    // Relies on each league holding exactly FixturesPerLeague fixtures; with fewer career teams a
    // league could not be completed.
    return FixtureCount(chapter) == ChapterClears(profile, chapter);
}

bool CareerCatalog::LeagueWon(const ProfileData& profile, std::int32_t chapter) {
    // The trophy alone is enough, so a league stays won when its cleared fixtures are no longer in
    // the profile.
    return ChapterComplete(profile, chapter) || base::Contains(profile.EarnedTrophyIds, ChapterId(chapter));
}

bool CareerCatalog::OpponentUnlocked(const ProfileData& profile, std::string_view opponent) {
    // The practice club is open to everyone, and the daily match depends on that when it creates
    // its session.
    if (opponent == gameplay::TeamCatalog::PracticeClubId || base::Contains(profile.RivalsMet, opponent)) return true;
    return std::any_of(Fixtures().begin(), Fixtures().end(), [&](const CareerFixture& fixture) {
        return fixture.OpponentId == opponent && IsCleared(profile, fixture);
    });
}

bool CareerCatalog::DifficultyUnlocked(const ProfileData& profile, MatchDifficulty difficulty) {
    switch (difficulty) {
        case MatchDifficulty::Introductory:
        case MatchDifficulty::Standard:
            return true;
        case MatchDifficulty::Challenging:
            // League 1 is the regional league, the one below this difficulty.
            return LeagueWon(profile, 1);
    }
    return false;
}

// Narrower than DifficultyUnlocked: the profile plays no part, and even an unlocked Challenging is
// refused.
bool CareerCatalog::QuickDifficultyAllowed(const ProfileData&, MatchDifficulty difficulty) {
    return difficulty == MatchDifficulty::Standard;
}

std::int32_t CareerCatalog::TeamForm(const ProfileData& profile) {
    return std::min(MaxTeamForm, CardCatalog::Level(profile, CardCatalog::TacticsId));
}

std::int32_t CareerCatalog::TeamFormAfterClears(std::int32_t clearedFixtures) {
    // One point for every two clears, rounded down: 5 clears give 2, unless the cap is lower.
    return std::min(MaxTeamForm, clearedFixtures / 2);
}

// An exhibition runs at the pace of the next career fixture, so it speeds up as the career
// advances. A career match uses the league of the fixture played, and falls back to the next one
// if the id is unknown.
float CareerCatalog::GameSpeed(const ProfileData& profile, AppMatchMode mode, std::string_view fixtureId) {
    if (mode == AppMatchMode::Tutorial) return StageSpeed(0);
    if (mode == AppMatchMode::Practice) return TopSpeed;
    if (mode == AppMatchMode::Exhibition && LeagueWon(profile, MaxLeague)) return TopSpeed;
    const CareerFixture* next = NextFixture(profile);
    // Tested before the played fixture is looked up, so once everything is cleared even a replay
    // from the first league runs at top speed.
    if (!next) return TopSpeed;
    const CareerFixture* played = mode == AppMatchMode::Career ? Find(fixtureId) : nullptr;
    return StageSpeed(LeagueOf(played ? *played : *next));
}

float CareerCatalog::StageSpeed(std::int32_t league) { return league <= 0 ? 0.9f : league == 1 ? 0.95f : TopSpeed; }

// Throws for an unknown id instead of returning an empty profile, so callers that accept unknown
// rivals must check first, as OpponentSkills does.
OpponentProfile CareerCatalog::Opponent(const std::string& id) {
    const gameplay::TeamDefinition* team = gameplay::TeamCatalog::Find(id);
    if (!team) throw base::ArgumentError("Unknown opponent " + id);
    return team->Profile();
}

// Example: a multiplier of 1.0 and a delay of 0.3 become 1.0 and 0.35 at the introductory level,
// 1.14 and 0.27 at standard, 1.08 and 0.26 at challenging. The per-rival tables are tuned against
// these results, so changing a step shifts every rival that has a row.
OpponentProfile CareerCatalog::ConfiguredOpponent(const std::string& id, MatchDifficulty difficulty,
                                                  bool scaleTendencies) {
    struct Step {
        float Skill;
        float Read;
    };
    constexpr Step introductory{1.0f, 0.05f}, standard{1.14f, -0.03f}, challenging{1.08f, -0.04f};
    const bool hardest = difficulty == MatchDifficulty::Challenging;
    const bool easiest = difficulty == MatchDifficulty::Introductory;
    const Step step = easiest ? introductory : hardest ? challenging : standard;

    OpponentProfile rival = Opponent(id);
    Delay(rival, step.Read);
    ScaleSkills(rival, step.Skill);
    const bool bolder = scaleTendencies && hardest;
    // A factor of 1.0 still clamps the tendency to 0 to 1.
    ScaleTendency(rival.QuickTendency, bolder ? 1.2f : 1.0f);
    ScaleTendency(rival.TipTendency, bolder ? 1.15f : 1.0f);
    ScaleTendency(rival.BlockCommitEagerness, bolder ? 1.15f : 1.0f);
    // The introductory level takes the beginner path for every rival, whatever its league. At the
    // other levels only a rival in its own league is corrected; elsewhere the step stands alone.
    if (easiest)
        SoftenForBeginners(rival);
    else if (LeagueOf(difficulty) == LeagueOfRival(id))
        BalanceInOwnLeague(rival);
    rival.Validate();
    return rival;
}

TeamSkillLevels CareerCatalog::OpponentSkills(const std::string& rivalId, std::int32_t league, std::int32_t bonus) {
    if (league < 0 || league > MaxLeague) throw base::ArgumentOutOfRangeError("league");
    if (bonus < 0) throw base::ArgumentOutOfRangeError("bonus");
    const gameplay::TeamDefinition* team = gameplay::TeamCatalog::Find(rivalId);
    if (!team || rivalId == gameplay::TeamCatalog::PracticeClubId) return {};
    // The bonus is added before the cap, so it cannot lift a rival above MaxLevel. The league was
    // range-checked above because it is used as an index here.
    const std::int32_t level =
        std::min(TeamSkillLevels::MaxLevel, bonus + team->SkillByLeague()[static_cast<std::size_t>(league)]);
    if (level <= 0) return {};

    const gameplay::TeamRoster roster = gameplay::DefaultRosters::Opponent(Opponent(rivalId));
    std::vector<std::int32_t> levels;
    // Builds a flat list, athlete by athlete with LineCount entries each, so line l of athlete a
    // sits at a * LineCount + l. Only the team's own line gets the level, and only for roles that
    // can use it; zeros keep the other places.
    for (const gameplay::RosterAthlete& athlete : roster.Athletes())
        for (int line = 0; line < TeamSkillLevels::LineCount; ++line)
            levels.push_back(
                static_cast<SkillLine>(line) == team->SkillLine() && Eligible(athlete.Role, team->SkillLine()) ? level
                                                                                                               : 0);
    return TeamSkillLevels(levels);
}

bool CareerCatalog::Eligible(Role role, SkillLine line) {
    switch (line) {
        case SkillLine::CannonSpike:
            return role != Role::Setter && role != Role::Libero;
        case SkillLine::Wall:
        case SkillLine::JumpServe:
            return role != Role::Libero;
        case SkillLine::SetterTip:
            return role == Role::Setter;
        case SkillLine::DiveSave:
            // Leaves the switch for the last return, which gives this line to everyone but middle
            // blockers.
            break;
    }
    return role != Role::MiddleBlocker;
}

// Corrections for the introductory level only. Each row holds the skill factor, the seconds added
// to the reaction delay, the cap on tips and whether full power is kept. For thunder, a multiplier
// of 1.0 becomes 1.2 and a delay of 0.3 becomes 0.35 by the step and 0.23 by the row.
std::optional<CareerCatalog::LocalStrength> CareerCatalog::LocalBalance(std::string_view rivalId) {
    static constexpr std::pair<std::string_view, LocalStrength> rows[] = {
        {"river_hawks", {1.02f, 0.04f, 1.0f, false}},  {"heavy_hitters", {1.2f, -0.14f, 1.0f, false}},
        {"floor_defense", {1.2f, 0.02f, 1.0f, false}}, {"thunder", {1.2f, -0.12f, 1.0f, false}},
        {"foxes", {1.08f, -0.02f, 1.0f, false}},       {"net_wall", {1.13f, -0.03f, 1.0f, false}},
        {"vipers", {1.2f, -0.06f, 1.0f, false}},       {"guardians", {1.2f, -0.09f, 1.0f, false}},
        {"falcons", {1.2f, -0.08f, 1.0f, false}},      {"storm", {1.2f, -0.15f, 1.0f, false}},
        {"shadows", {1.2f, -0.16f, 0.5f, false}},      {"titans", {1.2f, -0.05f, 1.0f, false}},
        {"phoenix", {0.93f, 0.0f, 1.0f, true}},        {"quick_tempo", {0.87f, 0.0f, 1.0f, true}},
        {"wolves", {0.95f, 0.0f, 1.0f, true}},         {"dragons", {1.0f, 0.0f, 1.0f, true}},
        {"monarchs", {1.0f, 0.0f, 1.0f, true}},        {"balanced_finalist", {0.95f, 0.0f, 1.0f, true}},
    };
    return RowOf<LocalStrength>(rows, rivalId);
}

std::optional<CareerCatalog::LeagueStrength> CareerCatalog::LeagueBalance(std::string_view rivalId) {
    static constexpr std::pair<std::string_view, LeagueStrength> rows[] = {
        {"vipers", {0.9f, 0.0f, 1.0f}},
        {"guardians", {1.0f, 0.08f, 1.0f}},
        {"falcons", {1.04f, 0.0f, 1.0f}},
        {"storm", {1.08f, -0.1f, 1.0f}},
        {"titans", {1.0f, -0.04f, 1.0f}},
        {"phoenix", {0.96f, 0.0f, 1.0f}},
        {"quick_tempo", {0.94f, 0.0f, 1.0f}},
        {"wolves", {0.94f, 0.0f, 1.0f}},
        {"dragons", {1.11f, -0.06f, 1.0f}},
        {"monarchs", {0.96f, 0.0f, 1.0f}},
        {"balanced_finalist", {1.11f, -0.04f, 0.4f}},
    };
    return RowOf<LeagueStrength>(rows, rivalId);
}

} // namespace app
