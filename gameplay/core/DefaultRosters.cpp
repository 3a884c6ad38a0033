/*
 * Builds the rosters of both sides from one table of template athletes. The player's club joins
 * the rows with fixed names, while an opponent comes from the team catalog if its profile is
 * listed there and from the template otherwise. The opponent's skills are then scaled by the
 * profile.
 */
#include "gameplay/core/DefaultRosters.h"

#include <array>
#include <utility>

#include "base/Numbers.h"
#include "gameplay/core/TeamCatalog.h"

namespace gameplay::DefaultRosters {
namespace {

// Ids follow the row order, so the setter gets 100 and the libero 106.
constexpr int PlayerFirstId = 100;

// `Word` serves as the athlete's name when the catalog has no team for the profile.
struct TemplateRow {
    gameplay::Role Role;
    float Speed, StandingReach, JumpHeight, Passing, Setting, Attack, Block, Serve;
    const char* Word;
};

// clang-format off
constexpr std::array<TemplateRow, TeamRoster::Size> Rows{{
    // Role               speed reach  jump   pass   set    attack block  serve
    {Role::Setter,        5.4f, 2.32f, 0.60f, 0.55f, 0.85f, 0.35f, 0.40f, 0.60f, "Setter"},
    {Role::OutsideHitter, 5.4f, 2.38f, 0.72f, 0.70f, 0.40f, 0.72f, 0.55f, 0.65f, "Outside 1"},
    {Role::MiddleBlocker, 5.0f, 2.48f, 0.74f, 0.35f, 0.30f, 0.68f, 0.80f, 0.50f, "Middle 1"},
    {Role::Opposite,      5.2f, 2.42f, 0.74f, 0.45f, 0.45f, 0.78f, 0.65f, 0.70f, "Opposite"},
    {Role::OutsideHitter, 5.5f, 2.36f, 0.70f, 0.72f, 0.40f, 0.70f, 0.50f, 0.62f, "Outside 2"},
    {Role::MiddleBlocker, 5.0f, 2.50f, 0.72f, 0.35f, 0.30f, 0.66f, 0.82f, 0.48f, "Middle 2"},
    {Role::Libero,        5.9f, 2.20f, 0.45f, 0.90f, 0.55f, 0.20f, 0.20f, 0.40f, "Libero"},
}};
// clang-format on

const TemplateRow& Row(int index) { return Rows.at(static_cast<std::size_t>(index)); }

} // namespace

// A negative index turns into a huge one in the cast, so `at` raises for it as it does for one
// past the end.
Role TemplateRole(int index) { return Row(index).Role; }

// The table has no column for `AccelerationSeconds` or `Reaction`, which keep their defaults of
// 0.12 and 1.
AthleteAttributes TemplateAttributes(int index) {
    const TemplateRow& row = Row(index);
    AthleteAttributes attributes;
    attributes.Speed = row.Speed;
    attributes.StandingReach = row.StandingReach;
    attributes.JumpHeight = row.JumpHeight;
    attributes.Passing = row.Passing;
    attributes.Setting = row.Setting;
    attributes.Attack = row.Attack;
    attributes.Block = row.Block;
    attributes.Serve = row.Serve;
    return attributes;
}

// `names` needs an entry for each row, in row order, because indexing a span is not checked.
std::vector<RosterAthlete> Template(int firstId, std::span<const std::string> names) {
    std::vector<RosterAthlete> athletes;
    for (int i = 0; i < std::ssize(Rows); ++i)
        athletes.push_back(
            {AthleteId{firstId + i}, names[static_cast<std::size_t>(i)], TemplateRole(i), TemplateAttributes(i)});
    return athletes;
}

TeamRoster PlayerClub() {
    const std::array<std::string, TeamRoster::Size> names{"Kai Maren",    "Dario Venn",  "Leif Okoro", "Mateo Sarr",
                                                          "Jonah Pellew", "Anders Ruud", "Theo Nakai"};
    return {"Harbor Six", Template(PlayerFirstId, names)};
}

std::vector<std::string> OpponentNames(std::string_view profileId) {
    if (const TeamDefinition* team = TeamCatalog::Find(profileId)) return team->Names();
    std::vector<std::string> words;
    for (const TemplateRow& row : Rows) words.emplace_back(row.Word);
    return words;
}

// Works on its own list of athletes, so the scaling does not reach the template rows. Setting,
// speed, reach and jump are left as they are.
TeamRoster Opponent(const OpponentProfile& profile) {
    const TeamDefinition* team = TeamCatalog::Find(profile.Id);
    std::vector<RosterAthlete> athletes =
        team ? TeamCatalog::Roster(*team).Athletes() : Template(OpponentFirstId, OpponentNames(profile.Id));
    for (RosterAthlete& athlete : athletes) {
        AthleteAttributes& skills = athlete.Attributes;
        // Clamping keeps a strong multiplier within the 0..1 that `Validate` accepts: an attack of
        // 0.78 times 1.5 would be 1.17 and becomes 1.
        skills.Passing = base::Clamp01(skills.Passing * profile.PassingMultiplier);
        skills.Attack = base::Clamp01(skills.Attack * profile.AttackMultiplier);
        skills.Block = base::Clamp01(skills.Block * profile.BlockMultiplier);
        skills.Serve = base::Clamp01(skills.Serve * profile.ServeMultiplier);
    }
    // The team is named after the profile, even when its athletes come from the catalog.
    return {profile.DisplayName, std::move(athletes)};
}

} // namespace gameplay::DefaultRosters
