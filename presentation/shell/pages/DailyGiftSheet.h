#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The seven days of gifts, one for each day that the player comes back.
class DailyGiftSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
    /// Home may show the gift by itself now.
    void OfferDailyGift() {}
};

} // namespace presentation
