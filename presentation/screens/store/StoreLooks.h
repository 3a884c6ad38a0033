#pragma once

#include <functional>
#include <string>

#include "app/economy/WeeklyLook.h"
#include "app/profile/ProfileData.h"
#include "presentation/screens/store/SetPieces.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The look of the week, and beside it a collection of the week, as posters; and what their sheets have in common.
class StoreLooks final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    void Build(Element& section);

    // --- For the sheets

    struct PieceRow {
        std::string Name;
        std::string Title;
        /// May be empty.
        std::string Detail;
        bool IsOwned;
        int Price;
    };
    /// Returns where the piece's picture goes.
    Element& AddRow(Element& sheet, const PieceRow& row);

    struct BundlePrice {
        int Gems;
        /// What the missing pieces cost one by one.
        int Separately;
        bool CanPay;

        /// Percent; 0 when the pieces cost no more.
        int Saving() const;
    };
    /// The price with what it saves, and the key that pays it. `words` stands in the key.
    void AddBuy(Element& sheet, std::string_view name, const BundlePrice& price, const std::string& shortKey,
                std::string_view words, std::function<void()> buy);
    static void AddOwned(Element& parent);

    void AddKit(Element& parent, const std::string& prefix, const app::KitDefinition& kit);
    void AddShoe(Element& parent, const std::string& prefix, const app::ShoeDefinition& shoe,
                 const app::KitDefinition& wornWith);
    /// "2 kits and 3 pairs of shoes"
    static std::string Contents(std::size_t kits, std::size_t pairs);
    static BundlePrice PriceOf(const app::ProfileData& profile, const app::WeeklyLook& look);
    static BundlePrice PriceOf(const app::ProfileData& profile, app::KitSet set);

private:
    void WeeklyPoster(Element& row, const app::WeeklyLook& look);
    void SetOfWeekPoster(Element& row, app::KitSet set);
    /// Returns the poster's picture.
    Element& AddPoster(Element& row, const std::string& name, app::KitSet set, std::function<void()> open);
    Element& WeekPieces(Element& tile, app::KitSet set);
    /// Spreads them over as few rows as they need.
    static void BalancePieceRows(Element& pieces);
};

} // namespace presentation
