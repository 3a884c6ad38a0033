/*
 * Checks club definitions, looks clubs up, and converts between star ratings and athlete
 * attributes in both directions. Roster starts from the default template and moves its attributes
 * by the club's stars. StarsOf goes back by comparing a roster's means with those that the
 * template has at each star. Both walk the same Ratings table, so they agree on which attribute a
 * star governs. The career list and the table of means are built on first use and then shared.
 */
#include "gameplay/core/TeamCatalog.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "base/Errors.h"
#include "base/Format.h"
#include "base/Numbers.h"
#include "gameplay/core/DefaultRosters.h"

namespace gameplay {

TeamStars::TeamStars(int attack, int defense, int block, int serve, int speed)
    : Attack(attack), Defense(defense), Block(block), Serve(serve), Speed(speed) {
    for (const int star : {attack, defense, block, serve, speed})
        if (star < 1 || star > Max) throw base::ArgumentOutOfRangeError("A star is 1..5");
}

std::string TeamStars::ToString() const {
    return base::Format("{0}/{1}/{2}/{3}/{4}", Attack, Defense, Block, Serve, Speed);
}

TeamDefinition::TeamDefinition(std::string id, std::string name, std::string identity, int league, int slot,
                               TeamTrait trait, TeamStars stars, float jumpBonus, ObjectiveKind objective,
                               gameplay::SkillLine line, std::vector<std::int32_t> skillByLeague,
                               std::vector<std::string> names, OpponentProfile prototype)
    : _id(std::move(id)),
      _displayName(std::move(name)),
      _identity(std::move(identity)),
      _league(league),
      _slot(slot),
      _trait(trait),
      _stars(stars),
      _jumpBonus(jumpBonus),
      _objective(objective),
      _skillLine(line),
      _skillByLeague(std::move(skillByLeague)),
      _names(std::move(names)),
      _prototype(std::move(prototype)) {
    if (league < TeamCatalog::PracticeLeague || league >= TeamCatalog::LeagueCount)
        throw base::ArgumentOutOfRangeError("league");
    if (slot < 0 || slot >= TeamCatalog::TeamsPerLeague) throw base::ArgumentOutOfRangeError("slot");
    // The arguments have already been moved into the members, so the sizes and levels must be read
    // from the members; the parameters no longer hold the lists.
    if (_names.size() != TeamRoster::Size) throw base::ArgumentError("A roster is seven athletes");
    if (_skillByLeague.size() != TeamCatalog::LeagueCount) throw base::ArgumentError("Skill levels are per league");
    for (const std::int32_t level : _skillByLeague)
        if (level < 0 || level > TeamSkillLevels::MaxLevel) throw base::ArgumentOutOfRangeError("skillByLeague");
    // Written as a negated range so that NaN is refused too: every comparison with NaN is false,
    // and a plain test for below or above would let it through.
    if (!(jumpBonus >= 0.0f && jumpBonus <= 0.12f)) throw base::ArgumentOutOfRangeError("jumpBonus");
    // The club's own id, name and trait replace whatever the prototype came with, so the two
    // cannot disagree. This must come before Validate, which then checks the profile in its final
    // form.
    _prototype.Id = _id;
    _prototype.DisplayName = _displayName;
    _prototype.Trait = _trait;
    _prototype.Validate();
}

namespace TeamCatalog {
namespace {

/// The mean of one attribute over the athletes that have one of the roles.
float Mean(const std::vector<RosterAthlete>& athletes, float AthleteAttributes::*field, std::span<const Role> roles) {
    float sum = 0.0f;
    int count = 0;
    for (const RosterAthlete& athlete : athletes) {
        if (std::ranges::find(roles, athlete.Role) == roles.end()) continue;
        sum += athlete.Attributes.*field;
        ++count;
    }
    // At least one athlete must match, or this divides zero by zero and gives NaN. A TeamRoster
    // meets that for each group in Ratings, because its Validate demands every role.
    return sum / static_cast<float>(count);
}

/// What a star rates: an attribute, the roles that it counts for, and the bounds towards which a star moves it.
struct Rating {
    // Pointers to members let one loop read and write whichever attribute and star an entry names.
    float AthleteAttributes::*Field;
    std::span<const Role> Roles;
    std::int32_t TeamStars::*Star;
    float Floor = 0.0f;
    float Ceiling = 1.0f;
};

constexpr std::array Hitters{Role::OutsideHitter, Role::MiddleBlocker, Role::Opposite};
constexpr std::array Passers{Role::OutsideHitter, Role::Libero};
constexpr std::array Everyone{Role::Setter, Role::OutsideHitter, Role::MiddleBlocker, Role::Opposite, Role::Libero};

// The position of an entry here is also its position in StarTables, and StarsOf relies on that.
// Speed alone needs its own bounds, since the others run from 0 to 1.
constexpr std::array<Rating, 5> Ratings{{
    {&AthleteAttributes::Attack, Hitters, &TeamStars::Attack},
    {&AthleteAttributes::Passing, Passers, &TeamStars::Defense},
    {&AthleteAttributes::Block, Hitters, &TeamStars::Block},
    {&AthleteAttributes::Serve, Everyone, &TeamStars::Serve},
    {&AthleteAttributes::Speed, Everyone, &TeamStars::Speed, SpeedFloor, SpeedCeiling},
}};

void Scale(AthleteAttributes& attributes, const Rating& rating, int star) {
    attributes.*rating.Field = Scaled(attributes.*rating.Field, star, rating.Floor, rating.Ceiling);
}

/// The mean that a team of the template has with each star.
using StarTable = std::array<float, TeamStars::Max>;

// Finds the means by applying each star to the template, so the table follows any change to the
// template, StarStep or the bounds.
StarTable TableOf(const Rating& rating) {
    StarTable table{};
    for (int star = 1; star <= TeamStars::Max; ++star) {
        // A fresh template for each star, because Scale overwrites the attributes and a reused one
        // would add each star's shift to the last. The names play no part in a mean, so they stay
        // empty.
        std::vector<RosterAthlete> athletes = DefaultRosters::Template(0, std::array<std::string, TeamRoster::Size>{});
        for (RosterAthlete& athlete : athletes) Scale(athlete.Attributes, rating, star);
        table[static_cast<std::size_t>(star - 1)] = Mean(athletes, rating.Field, rating.Roles);
    }
    return table;
}

const std::array<StarTable, 5>& StarTables() {
    static const std::array<StarTable, 5> tables = [] {
        std::array<StarTable, 5> built{};
        std::ranges::transform(Ratings, built.begin(), TableOf);
        return built;
    }();
    return tables;
}

} // namespace

const std::vector<const TeamDefinition*>& Careers() {
    // Holds the addresses of elements of All(), so that vector must not grow or be rebuilt once
    // this list exists.
    static const std::vector<const TeamDefinition*> careers = [] {
        std::vector<const TeamDefinition*> found;
        for (const TeamDefinition& team : All())
            if (team.InACircuit()) found.push_back(&team);
        // Three leagues of six make 18 clubs. If the count is wrong the exception leaves the
        // static unset, and the next call builds the list again.
        if (found.size() != LeagueCount * TeamsPerLeague)
            throw base::InvalidOperationError(base::Format("The career is {0} teams", LeagueCount * TeamsPerLeague));
        return found;
    }();
    return careers;
}

// A linear search that gives the first match. The pointer leads into All() and is not the caller's
// to delete.
const TeamDefinition* Find(std::string_view id) {
    const auto found = std::ranges::find(All(), id, &TeamDefinition::Id);
    return found == All().end() ? nullptr : &*found;
}

const TeamDefinition& Resolve(std::string_view id) {
    if (const TeamDefinition* team = Find(id)) return *team;
    throw base::ArgumentError("Unknown team " + std::string(id));
}

std::vector<const TeamDefinition*> League(int league) {
    if (league < 0 || league >= LeagueCount) throw base::ArgumentOutOfRangeError("league");
    std::vector<const TeamDefinition*> teams;
    // Keeps the order of All() without sorting, so the clubs come by slot only as far as that list
    // has them so.
    std::ranges::copy_if(Careers(), std::back_inserter(teams),
                         [&](const TeamDefinition* team) { return team->League() == league; });
    return teams;
}

AthleteAttributes Base(int index) { return DefaultRosters::TemplateAttributes(index); }

// With bounds 0 and 1, a value of 0.6 becomes 0.8 at five stars (half of the remaining 0.4 added)
// and 0.3 at one star (half of 0.6 taken off). The shift is at most half the way, so a value
// within its bounds stays there.
float Scaled(float value, int star, float floor, float ceiling) {
    if (star < 1 || star > TeamStars::Max) throw base::ArgumentOutOfRangeError("star");
    if (star == 3) return value;
    const float share = static_cast<float>(std::abs(star - 3)) * StarStep;
    return star < 3 ? value - (value - floor) * share : value + (ceiling - value) * share;
}

TeamRoster Roster(const TeamDefinition& team) {
    std::vector<RosterAthlete> athletes = DefaultRosters::Template(DefaultRosters::OpponentFirstId, team.Names());
    for (RosterAthlete& athlete : athletes) {
        // Every athlete is scaled for every rating, whatever the role; the roles of a Rating
        // matter only when Mean measures a team.
        for (const Rating& rating : Ratings) Scale(athlete.Attributes, rating, team.Stars().*rating.Star);
        // The jump bonus is added apart from the stars, as no Rating covers JumpHeight, so StarsOf
        // does not reflect it.
        athlete.Attributes.JumpHeight += team.JumpBonus();
    }
    return {team.DisplayName(), std::move(athletes)};
}

TeamStars StarsOf(const TeamRoster& roster) {
    // TeamStars has no default constructor, so this starts from the lowest valid ratings; the loop
    // replaces all five.
    TeamStars stars(1, 1, 1, 1, 1);
    for (std::size_t i = 0; i < Ratings.size(); ++i) {
        const Rating& rating = Ratings[i];
        const float mean = Mean(roster.Athletes(), rating.Field, rating.Roles);
        const StarTable& table = StarTables()[i];
        // On a tie min_element keeps the first, so the lower star wins. Tables count from 0 and
        // stars from 1: a nearest entry at index 2 means three stars.
        const auto nearest = std::ranges::min_element(table, {}, [&](float value) { return std::abs(value - mean); });
        stars.*rating.Star = static_cast<std::int32_t>(nearest - table.begin()) + 1;
    }
    return stars;
}

} // namespace TeamCatalog
} // namespace gameplay
