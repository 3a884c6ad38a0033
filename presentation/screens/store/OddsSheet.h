#pragma once

#include <memory>

#include "app/economy/BagOdds.h"
#include "app/economy/StoreCatalog.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// What a bag can hold, and how likely; its key buys it. The id is its type; "King:trophy-0" sells it as what the first
/// league's trophy brings.
class OddsSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;

private:
    static void AddStats(Element& sheet, const app::BagOdds::Contents& contents);
    Button& AddBuy(Element& sheet, const app::BagOffer& offer, const app::TrophyOffer* trophy);
    /// Counts sample bags, a few each frame, until the odds can be shown.
    void Calculate(Element& sheet, Element& list, Button& buy, app::BagOdds::Calculation calculation);
    void ShowOdds(Element& list, const app::BagOdds::Odds& odds);
};

} // namespace presentation
