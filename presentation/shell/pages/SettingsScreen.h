#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// All that a player can set, in a paused match too.
class SettingsScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
};

} // namespace presentation
