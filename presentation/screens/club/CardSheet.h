#pragma once

#include <cstdint>
#include <string>

#include "app/economy/CardCatalog.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// A card of tactics, training or a player: what it does now, what the next level brings, and what that costs. Arrows
/// and swipes go on to its neighbours.
class CardSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
    /// The next sheet of this card welcomes its new level.
    void Celebrate(const std::string& cardId) { _upgradedCard = cardId; }

private:
    /// The parts that all cards' sheets have.
    struct Frame {
        Element& Sheet;
        Element& Body;
        /// Stays in view below the body.
        Element& Footer;
    };

    Frame UpgradeSheet(std::string_view title);
    void UpgradeBrowse(const Frame& frame, Element& hero, const app::CardDefinition& card);
    void Step(const app::CardDefinition& card, int by);
    /// Pops up what stands for a card whose upgrade was just saved.
    void Welcome(Element& hero, const app::CardDefinition& card);

    // --- Cards of the whole team

    void TeamCardSheet(const app::CardDefinition& card);
    static void TrainingBenefit(Element& body, const app::CardDefinition& card, std::int32_t level);
    static void FormBenefit(Element& body, std::int32_t level, bool isNext);

    // --- Players (PlayerCardSheet.cpp)

    void PlayerCardSheet(const app::CardDefinition& card);
    /// Champions have the levels above 9 before them.
    void ChampionCardSheet(const app::CardDefinition& card, const app::CardStackData& stack);
    /// The player's card beside his name; `nameless` where that is enough.
    Element& PlayerHero(Element& body, const app::CardDefinition& card, std::string_view levelLine, bool nameless);
    static void PlayerRows(Element& body, int athlete, std::int32_t level, std::int32_t next);
    void ChampionBlock(Element& body, const app::CardDefinition& card, std::int32_t level) const;

    /// -1 or 1: from which side the next hero slides in.
    int _cardSwipe = 0;
    std::string _upgradedCard;
};

} // namespace presentation
