#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// A newcomer's way into the warm-up.
class TrainingWelcome final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
};

} // namespace presentation
