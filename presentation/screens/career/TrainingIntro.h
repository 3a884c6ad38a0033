#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The lesson card over the court, before the first match.
class TrainingIntro final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
};

} // namespace presentation
