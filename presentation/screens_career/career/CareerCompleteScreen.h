#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The finale after the last trophy.
class CareerCompleteScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
};

} // namespace presentation
