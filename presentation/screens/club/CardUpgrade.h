#pragma once

#include <cstdint>
#include <string>

#include "app/economy/CardCatalog.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// What a card's next level costs, and the key that pays it. When nothing but gold is missing, the key leads to more.
class CardUpgrade final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    /// `stack` is null for a card that was not found yet.
    void UpgradePurchase(Element& footer, const app::CardDefinition& card, const app::CardStackData* stack);
    /// What the levels above 9 ask for, and their key.
    void ChampionRequirements(Element& footer, const app::CardDefinition& card, const app::CardStackData& stack);

    /// The price of the next level; 0 while it is not only gold that it takes.
    static std::int32_t UpgradeGold(const app::ProfileData& profile, const app::CardDefinition& card);
    static bool GoldIsAllItLacks(const app::ProfileData& profile, const app::CardDefinition& card);
    /// Pays, and shows the card at its new level.
    void UpgradeCard(const std::string& id);

private:
    /// What a level needs, of copies or of gold.
    struct Need {
        /// An empty symbol is left out.
        std::string_view Art;
        std::string Name;
        std::int32_t Have;
        std::int32_t Amount;
    };

    static void Requirement(Element& footer, std::string_view name, const Need& need);
    void UpgradeButton(Element& footer, const app::CardDefinition& card, std::int32_t level, bool isReady);
    void BagsLink(Element& footer);
};

} // namespace presentation
