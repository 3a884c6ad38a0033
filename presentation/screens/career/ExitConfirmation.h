#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// What leaving the match means, over the court.
class ExitConfirmation final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
};

} // namespace presentation
