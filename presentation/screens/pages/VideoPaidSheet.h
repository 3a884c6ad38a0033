#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// What a video or a doubled gift has just paid.
class VideoPaidSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;

    struct Payment {
        std::int32_t Gold;
        std::int32_t Gems;
        /// A video brought it, or doubled it.
        bool IsBonus;
        /// The day's gift, which shows the day's total too.
        bool IsGift;
    };
    void Show(const Payment& payment);

private:
    void AddTotal(Element& sheet);

    std::optional<Payment> _payment;
};

} // namespace presentation
