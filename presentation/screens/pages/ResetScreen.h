#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Asks before the career is deleted.
class ResetScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
};

} // namespace presentation
