#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// How the match ended, what it earned, and the way on.
class ResultsScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
};

} // namespace presentation
