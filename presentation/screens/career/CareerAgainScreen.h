#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// What a new career gives and takes, and the way into it.
class CareerAgainScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
};

} // namespace presentation
