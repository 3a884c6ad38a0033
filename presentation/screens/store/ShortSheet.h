#pragma once

#include <functional>
#include <optional>
#include <string>

#include "app/profile/ProfileData.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Helps when the wallet cannot pay: how much is missing, how to earn it, which pack brings it. Once there is enough,
/// it sells the thing. The id says what, as "kit:harbor".
class ShortSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;

private:
    /// What the player wanted.
    struct Item {
        std::string Title;
        int Price;
        bool InGems;
        std::function<void()> Buy;
    };
    using Wanted = std::optional<Item>;

    /// Nothing once it is bought, or not sold any more.
    Wanted ShortItem(const std::string& key);
    // By what follows the colon.
    Wanted SetItem(const std::string& set);
    Wanted ShoeItem(const std::string& shoe);
    Wanted KitItem(const std::string& kit);
    Wanted WeeklyItem(const std::string& set);
    Wanted LookItem(const std::string& look);
    Wanted BagItem(const std::string& type);
    Wanted TrophyItem(const std::string& league);
    Wanted UpgradeItem(const std::string& card);
    Wanted PickItem(const std::string& slot);

    void AddRoutes(Element& sheet, bool inGems);
    /// What can be bought for money to close the gap; nothing where there is no store.
    void AddTopUp(Element& sheet, bool inGems, int missing);
    /// Below its heading.
    static Element& AddOffer(Element& sheet, std::string_view marks);
    // False when it has no price.
    bool AddStarter(Element& sheet, int missing);
    bool AddPack(Element& sheet, bool inGems, int missing);
    static Element& AddWords(Element& route);
};

} // namespace presentation
