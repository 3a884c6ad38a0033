/*
 * Fills the upgrade sheet of one teammate card. PlayerCardSheet reads the card's level from the
 * profile and hands over to ChampionCardSheet once that level reaches CardCatalog::SkillMaxLevel.
 * Both fill a frame in the same order: the hero row, the rating rows, the browsing, then the
 * footer; the champion form puts a block about its tiers ahead of the rows. The methods here set
 * no fields, so what a sheet says comes from the profile at the time it is built. What the player
 * can do about the next level is left to CardUpgrade in the footer.
 */
#include <algorithm>

#include "app/catalogues/ClubSquad.h"
#include "app/economy/PlayerCards.h"
#include "app/profile/matches/TimingLevels.h"
#include "base/EnumNames.h"
#include "gameplay/core/DefaultRosters.h"
#include "presentation/screens/club/CardSheet.h"
#include "presentation/screens/club/CardUpgrade.h"
#include "presentation/screens/club/ClubCards.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

using app::CardCatalog;
using app::CardDefinition;
using app::CardStackData;
using app::PlayerCards;
using gameplay::DefaultRosters::TemplateRole;

namespace {

constexpr float SmallestPlayerName = 16.0f;
constexpr float SmallestRowName = 8.0f;

} // namespace

void CardSheet::PlayerCardSheet(const CardDefinition& card) {
    const auto profile = Shell.Profile();
    const CardStackData* const stack = CardCatalog::FindStack(*profile, card.Id);
    const std::int32_t level = stack ? stack->Level : 0;
    // Level 0 also stands for a card without a stack. A level this high therefore means that a
    // stack was found and can be dereferenced, as long as SkillMaxLevel stays above 0.
    if (level >= CardCatalog::SkillMaxLevel) return ChampionCardSheet(card, *stack);

    // Two separate limits: the top of the card, and a cap that depends on the profile. A card
    // below its top may still be unable to rise, and the hero then shows its plain level.
    const bool isAtTop = CardCatalog::AtTop(*profile, card, level);
    const bool canRise = level < CardCatalog::LevelCap(*profile, card);
    const Frame frame = UpgradeSheet(Loc::T("upgrade.teammate-title"));
    frame.Sheet.AddClass("player-sheet");
    Element& hero = PlayerHero(frame.Body, card,
                               level == 0 ? Loc::T("card.not-found")
                               : isAtTop  ? Loc::F("card.level-max", level)
                               : canRise  ? Loc::F("upgrade.level-next", level, level + 1)
                                          : Loc::F("card.level", level),
                               false);
    // The level to compare with. A card not found yet compares 0 with 1, and one at level 3 that
    // can rise compares 3 with 4. At the top or at the cap it equals the level, which makes
    // PlayerRows leave out the next and gain columns.
    const std::int32_t next = level == 0 || isAtTop ? std::max(level, 1) : canRise ? level + 1 : level;
    PlayerRows(frame.Body, card.AthleteIndex, level, next);
    UpgradeBrowse(frame, hero, card);
    Shell.Of<CardUpgrade>().UpgradePurchase(frame.Footer, card, stack);
}

// Expects a level of at least SkillMaxLevel, which PlayerCardSheet checks before it comes here.
void CardSheet::ChampionCardSheet(const CardDefinition& card, const CardStackData& stack) {
    const auto profile = Shell.Profile();
    const std::int32_t level = stack.Level;
    const bool isOpen = CardCatalog::ChampionOpen(*profile);
    const bool isAtTop = CardCatalog::AtTop(*profile, card, level);
    const Frame frame = UpgradeSheet(Loc::T("upgrade.teammate-title"));
    frame.Sheet.AddMarks(".player-sheet.champion-sheet");
    Element& hero = PlayerHero(frame.Body, card,
                               !isAtTop ? Loc::F("upgrade.level-next", level, level + 1)
                               : isOpen ? Loc::F("card.level-max", level)
                                        : Loc::F("card.level", level),
                               true);
    ChampionBlock(frame.Body, card, level);
    // The same level twice, so the ratings stand without a comparison: what the champion tiers
    // bring is told by the block above.
    PlayerRows(frame.Body, card.AthleteIndex, level, level);
    UpgradeBrowse(frame, hero, card);
    // Below the top the footer lists what the next tier asks for, and nothing more is added. At
    // the top the status line depends on isOpen: either the maximum is reached, or ChampionStep
    // words what comes first.
    if (!isAtTop) return Shell.Of<CardUpgrade>().ChampionRequirements(frame.Footer, card, stack);
    AppVisuals::Text(frame.Footer, isOpen ? Loc::T("upgrade.max-reached") : CardCatalog::ChampionStep(*profile), false)
        .AddClass("upgrade-status");
}

// Returns the whole row, not the tile, because the callers pass it on to UpgradeBrowse. `nameless`
// concerns the tile alone; the name is written beside it in either case.
CardSheet::Element& CardSheet::PlayerHero(Element& body, const CardDefinition& card, std::string_view levelLine,
                                          bool nameless) {
    Element& hero = AppVisuals::Row(body, "player-hero").SetName("card-hero");
    Element& tile = Shell.Of<ClubCards>().PlayerCard(hero, card.AthleteIndex, ClubCards::Size::Hero, nameless);
    Element& words = hero.Add(".player-hero-words");
    auto& name = AppVisuals::Text(words, app::ClubSquad::AthleteName(*Shell.Profile(), card.AthleteIndex), true);
    name.AddClass("upgrade-player-name");
    AppVisuals::ShrinkToFit(name, SmallestPlayerName);
    // AthleteIndex counts from 0 and the number shown from 1, so index 4 reads as 5.
    AppVisuals::Text(
        words, Loc::F("card.role-number", ClubCards::RoleName(TemplateRole(card.AthleteIndex)), card.AthleteIndex + 1),
        false)
        .AddClass("player-hero-role");
    AppVisuals::Text(words, levelLine, false).AddClass("upgrade-level");
    Welcome(tile, card);
    return hero;
}

// Needs `next` to be no lower than `level`. When they are equal the table has a single value
// column.
void CardSheet::PlayerRows(Element& body, int athlete, std::int32_t level, std::int32_t next) {
    const gameplay::Role role = TemplateRole(athlete);
    const gameplay::AthleteAttributes own = gameplay::DefaultRosters::TemplateAttributes(athlete);
    // Both sets start from the same template attributes, so what differs between them comes from
    // the card level alone.
    const gameplay::AthleteAttributes now = PlayerCards::Attributes(role, own, level);
    const gameplay::AthleteAttributes then = PlayerCards::Attributes(role, own, next);
    const auto addName = [](Element& row, std::string_view text) {
        auto& name = AppVisuals::Text(row, text, false);
        name.AddClass("upgrade-rating-name");
        AppVisuals::ShrinkToFit(name, SmallestRowName);
    };

    Element& rows = body.Add("#player-rows.player-rows");
    Element& head = AppVisuals::Row(rows, "player-rows-head");
    AppVisuals::Text(head, Loc::T("upgrade.rating"), false).AddClass("upgrade-rating-name");
    AppVisuals::Text(head, Loc::F("upgrade.lv", level), false).AddClass("upgrade-rating-value");
    // The same condition as in the loop below, where rows stop after the first value. The two must
    // change together, or the headings no longer match the columns.
    if (level < next) {
        AppVisuals::Text(head, Loc::F("upgrade.lv", next), false).AddClass("upgrade-rating-value");
        AppVisuals::Text(head, Loc::T("upgrade.gain"), false).AddClass("upgrade-rating-gain");
    }
    for (const app::PlayerStat stat : PlayerCards::Rows(role)) {
        // The gain is taken from the two whole numbers on show, so a row adds up for the reader:
        // 71 and 74 give +3.
        const int before = PlayerCards::Shown(stat, now), after = PlayerCards::Shown(stat, then);
        Element& row = AppVisuals::Row(rows, "player-row").SetName("player-row-" + std::string(base::NameOf(stat)));
        addName(row, PlayerCards::Name(stat));
        AppVisuals::Text(row, std::to_string(before), false).AddClass("upgrade-rating-value");
        if (level >= next) continue;
        AppVisuals::Text(row, std::to_string(after), false).AddMarks(".upgrade-rating-value.upgrade-rating-next");
        AppVisuals::Text(row, "+" + std::to_string(after - before), false).AddClass("upgrade-rating-gain");
    }
    for (const auto& [line, unlock] : PlayerCards::SpecialSkills(role)) {
        Element& row = AppVisuals::Row(rows, "player-row").AddClass("player-skill-row");
        row.SetName("player-skill-" + std::string(base::NameOf(line)));
        addName(row, CardCatalog::LineName(line));
        // A locked skill names the level that unlocks it. With an unlock at 5, level 5 is on,
        // level 4 with next 5 is marked as coming next, and level 3 with next 4 is off.
        AppVisuals::Text(row, level < unlock ? Loc::F("card.level", unlock) : Loc::T("card.skill-on"), false)
            .AddClass("player-skill-state")
            .AddClass(level >= unlock  ? "player-skill-on"
                      : next >= unlock ? "player-skill-next"
                                       : "player-skill-off");
    }
}

void CardSheet::ChampionBlock(Element& body, const CardDefinition& card, std::int32_t level) const {
    // Tiers count from SkillMaxLevel: two levels above it is tier 2. The clamp keeps the title
    // within 0 and ChampionLevels.
    const std::int32_t tier = std::clamp(level - CardCatalog::SkillMaxLevel, 0, CardCatalog::ChampionLevels);
    // Asked for career matches; the chip on the home screen asks for exhibition ones, so the two
    // can differ.
    const bool isSharp =
        app::TimingLevels::Of(*Shell.Profile(), app::AppMatchMode::Career, {}) == app::TimingLevel::Sharp;
    // The suffixes make four possible keys, and their order matters: with both, the key ends in
    // "-sharp-rings". Each of the four needs its own text.
    std::string effect = "card.champion-effect";
    if (isSharp) effect += "-sharp";
    // A libero's champion levels help the player's timing, not the athlete's own reading of the game.
    if (!PlayerCards::ChampionReadsSooner(TemplateRole(card.AthleteIndex))) effect += "-rings";

    Element& block = body.Add("#champion-block.champion-block");
    AppVisuals::Text(block,
                     tier < CardCatalog::ChampionLevels
                         ? Loc::F("card.champion-title", tier, CardCatalog::ChampionLevels)
                         : Loc::T("card.champion-complete"),
                     true)
        .AddClass("champion-title");
    for (const std::string& key : {std::string("card.champion-all100"), effect})
        AppVisuals::Text(block, Loc::T(key), false).AddClass("champion-copy");
}

} // namespace presentation
