#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "app/profile/ProfileTypes.h"

namespace gameplay {
enum class SkillLine : std::int32_t;
}

namespace app {

struct CardStackData;
struct ProfileData;

enum class CardKind : std::int32_t {
    TeamTactics = 0,
    Training = 1,
    /// Known from older saves only.
    Skill = 2,
    Player = 3,
};

enum class CardRarity : std::int32_t { Common = 0, Rare = 1, Epic = 2 };

/// A card that can be found, bought and levelled.
struct CardDefinition {
    std::string Id;
    /// English; for a player card, the athlete's name.
    std::string Name;
    CardKind Kind = CardKind::Player;
    CardRarity Rarity = CardRarity::Common;
    /// The league in which it is found.
    std::int32_t FoundInChapter = 0;
    std::int32_t MaxLevel = 1;
    /// For training cards.
    TrainingTrack Track = TrainingTrack::Reception;
    /// The place in the roster of a player card's athlete; -1 for other cards.
    std::int32_t AthleteIndex = -1;

    /// In the player's language.
    std::string DisplayName() const;
};

/// All cards, what their levels cost, and how far a profile may raise them. A level of 0 means that the card is not
/// owned. Player cards stop at 9 until the champion stage opens three more levels.
class CardCatalog {
public:
    static constexpr std::string_view TacticsId = "tactics";
    static constexpr std::int32_t SkillMaxLevel = 9;
    static constexpr std::int32_t ChampionLevels = 3;
    static constexpr std::int32_t PlayerMaxLevel = SkillMaxLevel + ChampionLevels;

    /// In the order in which every draw and scan goes through them.
    static const std::vector<CardDefinition>& All();
    /// Null when no card has that id.
    static const CardDefinition* Find(std::string_view id);
    static std::string_view TrainingId(TrainingTrack track);
    static std::string PlayerId(std::int32_t athleteIndex);
    /// The athlete whose skill an old skill card raised; -1 for any other id.
    static std::int32_t LegacySkillAthlete(std::string_view id);
    static std::string LineName(gameplay::SkillLine line);

    /// What the profile holds of a card; null when it is not owned.
    static CardStackData* FindStack(ProfileData& profile, std::string_view cardId);
    static const CardStackData* FindStack(const ProfileData& profile, std::string_view cardId);
    static std::int32_t Level(const ProfileData& profile, std::string_view cardId);

    /// To reach a level, from 2 on, from the one below.
    static std::int32_t CopiesForLevel(const CardDefinition& card, std::int32_t level);
    static std::int32_t GoldForLevel(const CardDefinition& card, std::int32_t level);
    /// To raise an owned card from one level to another.
    static std::int32_t CopiesBetween(const CardDefinition& card, std::int32_t from, std::int32_t to);

    /// The leagues won in a row from the first: 0 to 3.
    static std::int32_t ChaptersCompleted(const ProfileData& profile);
    static std::int32_t Stage(const ProfileData& profile) { return ChaptersCompleted(profile); }
    static std::int32_t FoundAtStage(const CardDefinition& card);
    static bool IsDiscoverable(const ProfileData& profile, const CardDefinition& card);
    static bool ChampionOpen(const ProfileData& profile);
    static std::int32_t StageCap(std::int32_t stage);
    /// How far the card may be raised now.
    static std::int32_t LevelCap(const ProfileData& profile, const CardDefinition& card);
    /// The highest level worth collecting copies for.
    static std::int32_t UsefulTop(const ProfileData& profile, const CardDefinition& card);
    static bool AtTop(const ProfileData& profile, const CardDefinition& card, std::int32_t level);
    static std::int32_t CopiesStillUseful(const ProfileData& profile, const CardDefinition& card);
    /// The frame of a card of that level: 0 to 4.
    static std::int32_t Tier(std::int32_t level);

    static std::string FoundIn(const CardDefinition& card);
    /// What raises the cap next, and what opens the champion stage; empty when nothing does.
    static std::string NextCapStep(const ProfileData& profile);
    static std::string ChampionStep(const ProfileData& profile);

    /// The seven athletes' card levels, or nothing when no player card is owned.
    static std::vector<std::int32_t> PlayerLevels(const ProfileData& profile);
    /// The team's special skills as a session stores them.
    static std::vector<std::int32_t> SkillLevels(const ProfileData& profile);
};

} // namespace app
