#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The ladder of the three leagues.
class CareerScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
    /// The league of the next fixture is shown again, wherever the player had looked.
    void ShowNextLeague() {}
};

} // namespace presentation
