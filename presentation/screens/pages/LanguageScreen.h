#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The choice of the language.
class LanguageScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
};

} // namespace presentation
