#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The card over a paused match or warm-up.
class PauseScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
};

} // namespace presentation
