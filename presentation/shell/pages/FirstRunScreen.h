#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The three cards before a new player sees anything else.
class FirstRunScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
    bool FirstRunPending() const { return false; }
};

} // namespace presentation
