/*
 * Builds the fixed list of cards once and answers questions about it against a profile: what a
 * level costs, how high a card may go and how many copies it can still take. Nothing here changes
 * a profile, though the non-const FindStack returns a pointer through which a caller can. The
 * count of leagues won in a row sets the cap of player cards through StageCap, and ChampionOpen
 * lifts it. Player cards keep roster order, so PlayerLevels and PlayerCards match levels to
 * athletes by position.
 */
#include "app/economy/CardCatalog.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "app/economy/PlayerCards.h"
#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"
#include "base/EnumNames.h"
#include "base/Errors.h"
#include "gameplay/core/DefaultRosters.h"
#include "gameplay/core/TeamSkills.h"
#include "presentation/text/Loc.h"

namespace app {

using gameplay::SkillLine;
using presentation::Loc;

namespace {

/// What each level from 2 on costs.
struct Costs {
    std::vector<std::int32_t> Copies;
    std::vector<std::int32_t> Gold;
};

const Costs& CostsOf(CardKind kind) {
    // Entry 0 is the price of level 2, so each table needs MaxLevel - 1 entries: 5 for tactics, 2
    // for training and 11 for players.
    static const Costs tactics{{2, 2, 2, 2, 2}, {60, 100, 150, 200, 260}};
    static const Costs training{{2, 4}, {100, 180}};
    static const Costs player{{5, 10, 20, 40, 70, 110, 160, 225, 200, 225, 250},
                              {100, 200, 400, 800, 1500, 2500, 3500, 5000, 5000, 6000, 7000}};
    return kind == CardKind::TeamTactics ? tactics : kind == CardKind::Training ? training : player;
}

std::int32_t Cost(const std::vector<std::int32_t>& costs, const CardDefinition& card, std::int32_t level) {
    // Level 1 has no price, as it comes with the first copy. The check keeps the index inside the
    // table: level 12 of a player card reads entry 10.
    if (level < 2 || level > card.MaxLevel) throw base::ArgumentOutOfRangeError("level");
    return costs[static_cast<std::size_t>(level - 2)];
}

std::vector<CardDefinition> Build() {
    std::vector<CardDefinition> cards = {
        {"tactics", "Team Tactics", CardKind::TeamTactics, CardRarity::Epic, 0, 6, TrainingTrack::Reception, -1},
        {"reception", "Reception", CardKind::Training, CardRarity::Common, 0, 3, TrainingTrack::Reception, -1},
        {"precision", "Precision", CardKind::Training, CardRarity::Common, 0, 3, TrainingTrack::Precision, -1},
        {"coordination", "Coordination", CardKind::Training, CardRarity::Common, 0, 3, TrainingTrack::Coordination, -1},
    };
    const gameplay::TeamRoster club = gameplay::DefaultRosters::PlayerClub();
    std::int32_t index = 0;
    for (const gameplay::RosterAthlete& athlete : club.Athletes()) {
        // The id holds the roster index, so reordering the roster would hand a saved player-2
        // stack to another athlete.
        cards.push_back({CardCatalog::PlayerId(index), athlete.Name, CardKind::Player, CardRarity::Common, 0,
                         CardCatalog::PlayerMaxLevel, TrainingTrack::Reception, index});
        ++index;
    }
    return cards;
}

} // namespace

std::string CardDefinition::DisplayName() const {
    return Kind == CardKind::Player ? Name : Loc::TOr("card.name." + Id, Name);
}

const std::vector<CardDefinition>& CardCatalog::All() {
    // Built on the first call and then left unchanged, so pointers from Find stay valid while the
    // program runs.
    static const std::vector<CardDefinition> cards = Build();
    return cards;
}

const CardDefinition* CardCatalog::Find(std::string_view id) {
    for (const CardDefinition& card : All())
        if (card.Id == id) return &card;
    return nullptr;
}

// These ids must match those in Build, or Find returns null for them. A value outside the enum
// throws.
std::string_view CardCatalog::TrainingId(TrainingTrack track) {
    switch (track) {
        case TrainingTrack::Reception:
            return "reception";
        case TrainingTrack::Precision:
            return "precision";
        case TrainingTrack::Coordination:
            return "coordination";
    }
    throw base::ArgumentOutOfRangeError("track");
}

std::string CardCatalog::PlayerId(std::int32_t athleteIndex) { return "player-" + std::to_string(athleteIndex); }

std::int32_t CardCatalog::LegacySkillAthlete(std::string_view id) {
    for (const std::string_view prefix : {"cannon-", "wall-", "dive-", "jumpserve-"}) {
        // Exactly one character may follow the prefix: wall-3 gives 3, while wall-12 and wall-7
        // both end in -1.
        if (!id.starts_with(prefix) || id.size() != prefix.size() + 1) continue;
        const char digit = id.back();
        if (digit >= '0' && digit <= '6') return digit - '0';
    }
    return -1;
}

std::string CardCatalog::LineName(SkillLine line) {
    return Loc::T("card.line." + std::string(base::NameOf(base::IsDefined(line) ? line : SkillLine::DiveSave)));
}

const CardStackData* CardCatalog::FindStack(const ProfileData& profile, std::string_view cardId) {
    for (const CardStackData& stack : profile.Cards)
        if (stack.CardId == cardId) return &stack;
    return nullptr;
}

CardStackData* CardCatalog::FindStack(ProfileData& profile, std::string_view cardId) {
    // Casting const away is allowed because the caller's profile is not const. The pointer leads
    // into profile.Cards and may dangle once that vector grows.
    return const_cast<CardStackData*>(FindStack(std::as_const(profile), cardId));
}

std::int32_t CardCatalog::Level(const ProfileData& profile, std::string_view cardId) {
    const CardStackData* stack = FindStack(profile, cardId);
    return stack ? stack->Level : 0;
}

std::int32_t CardCatalog::CopiesForLevel(const CardDefinition& card, std::int32_t level) {
    return Cost(CostsOf(card.Kind).Copies, card, level);
}

std::int32_t CardCatalog::GoldForLevel(const CardDefinition& card, std::int32_t level) {
    return Cost(CostsOf(card.Kind).Gold, card, level);
}

// The starting level is not charged, the target is: a player card going from 1 to 3 takes 5 + 10 =
// 15. The sum is 0 when from is not below to. Starting from 0 would ask for the price of level 1,
// which throws.
std::int32_t CardCatalog::CopiesBetween(const CardDefinition& card, std::int32_t from, std::int32_t to) {
    std::int32_t copies = 0;
    for (std::int32_t level = from + 1; level <= to; ++level) copies += CopiesForLevel(card, level);
    return copies;
}

std::int32_t CardCatalog::ChaptersCompleted(const ProfileData& profile) {
    // Counting stops at the first league not won, so a win after a gap adds nothing.
    std::int32_t won = 0;
    while (won < CareerCatalog::PlayableLeagues && CareerCatalog::LeagueWon(profile, won)) ++won;
    return won;
}

std::int32_t CardCatalog::FoundAtStage(const CardDefinition& card) { return card.FoundInChapter; }

bool CardCatalog::IsDiscoverable(const ProfileData& profile, const CardDefinition& card) {
    return Stage(profile) >= FoundAtStage(card);
}

bool CardCatalog::ChampionOpen(const ProfileData& profile) {
    // A single unowned player card keeps this false, since its level counts as 0.
    return profile.CareerRuns >= 1 && std::all_of(All().begin(), All().end(), [&](const CardDefinition& card) {
               return card.Kind != CardKind::Player || Level(profile, card.Id) >= SkillMaxLevel;
           });
}

std::int32_t CardCatalog::StageCap(std::int32_t stage) {
    constexpr std::array<std::int32_t, 4> caps = {5, 7, 9, 9};
    // Stages outside 0 to 3 take the nearest entry, which lets NextCapStep ask for stage + 1 at
    // the last stage.
    return caps[static_cast<std::size_t>(std::clamp(stage, 0, 3))];
}

std::int32_t CardCatalog::LevelCap(const ProfileData& profile, const CardDefinition& card) {
    if (card.Kind != CardKind::Player || ChampionOpen(profile)) return card.MaxLevel;
    return std::min(SkillMaxLevel, StageCap(Stage(profile)));
}

// Unlike LevelCap this ignores the stage: at stage 0 a player card stops at 5 but still collects
// copies for the levels up to 9.
std::int32_t CardCatalog::UsefulTop(const ProfileData& profile, const CardDefinition& card) {
    if (card.Kind != CardKind::Player || ChampionOpen(profile)) return card.MaxLevel;
    return std::min(card.MaxLevel, SkillMaxLevel);
}

bool CardCatalog::AtTop(const ProfileData& profile, const CardDefinition& card, std::int32_t level) {
    return level >= UsefulTop(profile, card);
}

std::int32_t CardCatalog::CopiesStillUseful(const ProfileData& profile, const CardDefinition& card) {
    const CardStackData* stack = FindStack(profile, card.Id);
    const std::int32_t level = stack ? stack->Level : 0;
    // An unowned card takes one copy to come into being.
    const std::int32_t first = level == 0 ? 1 : 0;
    // Before the champion stage an unowned player card needs 1 + 640 = 641 copies. One at level 7
    // with 100 copies needs 160 + 225 - 100 = 285. The lower bound of 1 keeps CopiesBetween from
    // pricing level 1.
    const std::int32_t needed = first + CopiesBetween(card, std::max(1, level), UsefulTop(profile, card));
    return std::max(0, needed - (stack ? stack->Copies : 0));
}

std::int32_t CardCatalog::Tier(std::int32_t level) {
    return level <= 0 ? 0 : level <= 3 ? 1 : level <= 6 ? 2 : level <= 9 ? 3 : 4;
}

std::string CardCatalog::FoundIn(const CardDefinition& card) {
    if (card.Kind == CardKind::Player) return Loc::T("card.found.any-bag");
    return Loc::F("card.found.league-bags", CareerCatalog::LeagueName(card.FoundInChapter));
}

std::string CardCatalog::NextCapStep(const ProfileData& profile) {
    const std::int32_t stage = Stage(profile);
    const std::int32_t cap = StageCap(stage);
    // Stages 2 and 3 both allow 9, so nothing is returned from stage 2 on. Before that, the number
    // of leagues won is also the index of the next one to win.
    if (StageCap(stage + 1) <= cap) return {};
    return Loc::F("card.next-cap", CareerCatalog::LeagueName(stage), cap);
}

std::string CardCatalog::ChampionStep(const ProfileData& profile) {
    return ChampionOpen(profile) ? std::string() : Loc::T("card.champion-opens");
}

std::vector<std::int32_t> CardCatalog::PlayerLevels(const ProfileData& profile) {
    std::vector<std::int32_t> levels;
    for (const CardDefinition& card : All())
        if (card.Kind == CardKind::Player) levels.push_back(Level(profile, card.Id));
    // Unowned cards keep their place as 0, so position i stays athlete i. An empty list stands for
    // all zeros.
    const bool any = std::any_of(levels.begin(), levels.end(), [](std::int32_t level) { return level > 0; });
    return any ? levels : std::vector<std::int32_t>();
}

std::vector<std::int32_t> CardCatalog::SkillLevels(const ProfileData& profile) {
    return PlayerCards::SkillLevels(gameplay::DefaultRosters::PlayerClub(), PlayerLevels(profile));
}

} // namespace app
