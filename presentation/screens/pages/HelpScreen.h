#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// How to play.
class HelpScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
};

} // namespace presentation
