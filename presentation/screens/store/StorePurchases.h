#pragma once

#include <string>
#include <string_view>

#include "app/economy/WeeklyLook.h"
#include "app/profile/ProfileData.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Everything that can be bought, whichever screen asks for it. What is worn is put on at once. A sheet that is open
/// closes.
class StorePurchases final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    // --- For gems. Bags show at once what was in them.

    void BuyBag(app::BagType type);
    void BuyTrophyOffer(int league);
    /// `kit` is the one to put on; empty for none.
    void BuySet(app::KitSet set, const std::string& kit);
    void BuyKit(const std::string& kit);
    void BuyShoe(const std::string& shoe);
    /// A court or a ball.
    void BuyClubLook(const std::string& look);
    /// The look that was shown to the player; once its week is over, it is not sold any more.
    void BuyThisWeeksLook(const app::WeeklyLook& shown);
    /// After a purchase. `tile` is its place in the dressing room; empty for what has none, or several.
    void ShowBought(const std::string& tile);

    // --- For gold

    /// One of the day's card offers.
    void BuyPick(int slot);

    // --- For real money

    struct MoneyPrice {
        /// Empty when there is none to show.
        std::string Text;
        /// It comes from the phone's store, so the thing can be bought.
        bool IsLive;
    };
    MoneyPrice PriceOf(std::string_view productId, std::string_view reference) const;
    MoneyPrice StarterPrice() const;

    static std::int32_t ThisWeek();
    app::WeeklyLook ThisWeeksLook() const;

private:
    using Opening = std::function<std::optional<app::BagData>(app::ProfileData&, std::int64_t now)>;

    void OpenBought(Opening buy, std::string_view refusal, const std::string& bundle);
    void Buy(const std::string& tile, const std::function<void(app::ProfileData&)>& change);
};

} // namespace presentation
