#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Help, privacy, and the way to a new start.
class AboutScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
};

} // namespace presentation
