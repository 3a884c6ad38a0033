#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// What a warm-up series came to, over the court.
class WarmUpSummary final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
};

} // namespace presentation
